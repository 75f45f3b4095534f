namespace Corvane.Statics;

public class ChainOfferData : Data
{
    public int end_zone_id, group_id, repeat_offer_group_id, start_zone_id;
    public string seq_offer_group_ids = "";
}

public class ChainOfferGroupData : Data
{
    public int card_color, group_id, order, product_id;
}

public class DISWPData : Data
{
    public int count, day, group, interval, number_of_popup_shown, order, reward_amount;
}

public class IAPProduct : Data
{
    public string category = "", product_name = "";
}

public class PassABGroupData : Data
{
    public int amber_pass_group, battle_pass_group, evolution_pass_group;
}

public class PiggyBankEvent : Data
{
    public int currency_type, min_event_start_amount, min_event_start_level, stage_group_id;
    public float min_event_start_exp;
    public string button_path = "", popup_path = "", show_popup_sound_key = "";
}

public class PromotionalOfferData : Data
{
    public int category, condition_group_id, group_id, product_id, unique_id;
    public string offer_popup_id = "";
}

public class PromotionalOfferPopupData : Data
{
    public int active_level, condition_param, condition_type, cool_time, max_active_level, number_of_show_accum, number_of_show_daily,
        playday_for_reset;
    public float active_exp, max_active_exp;
}

public class SaleEventData : Data
{
    public int active_level, active_max_stage, ally_trial_id, daily_popup_cooltime, daily_popup_max_cnt, label_priority, resource_group_id,
        shop_product_category_id;
    public float active_exp;
    public bool is_black_friday;
}

public class ShopCostABData : Data
{
    public int ab_test_group, category, cost_group_id;
}

public class ShopCostData : Data
{
    public int cooldown_interval, cooltime_type, cost_type, cost_value, expose_style, expose_value, fake_off_percent, group_id, number_of_expose,
        order, promotion_value, purchase_type, purchase_value;
}

public class ShopExposeProductData : Data
{
    public int final_expose_product_id, first_expose_product_id;
    public bool enable;
}

public class ShopFirstPurchaseData : Data
{
    public int first_purchase_category, first_purchase_product_id, non_first_purchase_product_id;
    public bool enable;
}

public class ShopProduct : Data
{
    public int category, item_group_id, number_of_purchases, order_in_category;
    public bool enable;
    public string cost_group_id = "", desc_locale = "", name = "", name_locale = "", thumbnail = "";
}

public class ShopProductCategory : Data
{
    public int order;
    public string name_locale = "";
}

public class ShopProductItem : Data
{
    public int amount, group_id, item_id, item_type, order;
}

public class SubscriptionCurrencyData : Data
{
    public int currency_type;
    public string thumbnail_path = "";
}

public class SubscriptionRewardData : Data
{
    public int amount, group, reward_type, value;
}
