namespace Corvane.Statics;

public class AdSupplyCurrencyData : Data
{
    public int amount_max, amount_min, currency_type, exp_percent, group, level;
    public float rand_weight;
}

public class AdSupplyCurrencySessionData : Data
{
    public int group, rv_waiting_time, session_count;
    public float reward_multiplier;
}

public class AdSupplyEtcData : Data
{
    public int condition_group_id, exp_percent, group_id, level, param, param_group_id, quest_id, reward_type;
}

public class AdSupplyEtcParamData : Data
{
    public int group_id, param_type, value;
}

public class BuffRVData : Data
{
    public int group, order, reward_value;
    public string name_locale = "";
}

public class GemRVData : Data
{
    public int ab_group_id, order, reward_param, reward_type, shop_product_group;
    public long reward_count;
}

public class IngameRVLimitData : Data
{
    public int amber_limit, ancient_upgrade_limit, bot_trial_limit, cargoRV_limit, egg_collector_limit, gemRV_limit, goat_bell_limit, lapis_limit,
        meat_limit, mutant_upgrade_limit, ptero_wing_limit, purple_amber_upgrade_limit, special_upgrade_limit, upgrade_limit;
}

public class InterstitialAdTriggerData : Data
{
    public float egg_prob, elite_enemy_prob, farm_prob, level_up_prob, nest_enter_prob, nest_exit_prob, quest_prob, treasure_box_prob, upgrade_prob;
}

public class ShopCloseRVData : Data
{
    public int amount, currency_type, exp_percent, group, level;
}

public class SkipAllAdsPopupData : Data
{
    public int number_of_show_daily_gamestart, number_of_show_daily_rv, popup_level;
    public float cooltime_gamestart, cooltime_rv, popup_exp;
}

public class SkipAllAdsProductData : Data
{
    public int playday_for_sale, product_after_sale, product_before_sale, product_level, skip_ads_period;
    public float product_exp;
}
