/*
 * Declares the row types for advert rewards, limits and popups, as public fields with no code of
 * their own. A row inherits id and key from Data and, since no class here overrides ParseJson,
 * that hook leaves it as it was filled. Fields are sorted by name within each type, which puts
 * amount_max before amount_min, so match values by name and not by position.
 */
namespace Corvane.Statics;

public class AdSupplyCurrencyData : Data
{
    public int amount_max;
    public int amount_min;
    /// <summary>
    /// A number of ECurrencyType kept as int. An unset column stays 0, which has no name in that
    /// enum.
    /// </summary>
    public int currency_type;
    public int exp_percent;
    public int group;
    public int level;
    public float rand_weight;
}

public class AdSupplyCurrencySessionData : Data
{
    public int group;
    public int rv_waiting_time;
    public int session_count;
    /// <summary>
    /// A float, so multiplying an int amount gives a fraction that the caller has to round: 25 *
    /// 1.5f is 37.5.
    /// </summary>
    public float reward_multiplier;
}

public class AdSupplyEtcData : Data
{
    public int condition_group_id;
    public int exp_percent;
    public int group_id;
    public int level;
    public int param;
    public int param_group_id;
    public int quest_id;
    public int reward_type;
}

public class AdSupplyEtcParamData : Data
{
    public int group_id;
    public int param_type;
    public int value;
}

public class BuffRVData : Data
{
    public int group;
    public int order;
    public int reward_value;
    public string name_locale = "";
}

public class GemRVData : Data
{
    public int ab_group_id;
    public int order;
    public int reward_param;
    public int reward_type;
    public int shop_product_group;
    /// <summary>
    /// This count is a long, so keep sums in long too; an int cannot hold amounts above
    /// 2,147,483,647.
    /// </summary>
    public long reward_count;
}

public class IngameRVLimitData : Data
{
    public int amber_limit;
    public int ancient_upgrade_limit;
    public int bot_trial_limit;
    public int cargoRV_limit;
    public int egg_collector_limit;
    public int gemRV_limit;
    public int goat_bell_limit;
    public int lapis_limit;
    public int meat_limit;
    public int mutant_upgrade_limit;
    public int ptero_wing_limit;
    public int purple_amber_upgrade_limit;
    public int special_upgrade_limit;
    public int upgrade_limit;
}

public class InterstitialAdTriggerData : Data
{
    /// <summary>
    /// The chances are independent columns, and nothing here scales them or makes them add up to a
    /// fixed total.
    /// </summary>
    public float egg_prob;
    public float elite_enemy_prob;
    public float farm_prob;
    public float level_up_prob;
    public float nest_enter_prob;
    public float nest_exit_prob;
    public float quest_prob;
    public float treasure_box_prob;
    public float upgrade_prob;
}

public class ShopCloseRVData : Data
{
    public int amount;
    public int currency_type;
    public int exp_percent;
    public int group;
    public int level;
}

public class SkipAllAdsPopupData : Data
{
    public int number_of_show_daily_gamestart;
    public int number_of_show_daily_rv;
    public int popup_level;
    public float cooltime_gamestart;
    public float cooltime_rv;
    public float popup_exp;
}

public class SkipAllAdsProductData : Data
{
    public int playday_for_sale;
    public int product_after_sale;
    public int product_before_sale;
    public int product_level;
    public int skip_ads_period;
    public float product_exp;
}
