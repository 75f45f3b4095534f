/*
 * Describes what the shop sells and how it is offered: products and their items, costs, chain and
 * promotional offers, sale events, passes and subscriptions. Rows point at one another by plain id
 * and group numbers instead of object references, so the compiler can't tell a valid number from
 * one that matches no row. Code that joins them has to cope with a number that finds nothing, or
 * finds several rows.
 */
namespace Corvane.Statics;

public class ChainOfferData : Data
{
    public int end_zone_id;
    public int group_id;
    public int repeat_offer_group_id;
    public int start_zone_id;
    /// <summary>
    /// Several ids in one string, unlike the single numbers beside it. It has to be split and
    /// parsed before an id can be compared with an int group_id.
    /// </summary>
    public string seq_offer_group_ids = "";
}

public class ChainOfferGroupData : Data
{
    public int card_color;
    public int group_id;
    public int order;
    public int product_id;
}

public class DISWPData : Data
{
    public int count;
    public int day;
    public int group;
    public int interval;
    public int number_of_popup_shown;
    public int order;
    public int reward_amount;
}

public class IAPProduct : Data
{
    /// <summary>
    /// Text here, whereas ShopProduct and PromotionalOfferData keep their category as an int, so
    /// the two kinds can't be compared directly.
    /// </summary>
    public string category = "";
    public string product_name = "";
}

public class PassABGroupData : Data
{
    public int amber_pass_group;
    public int battle_pass_group;
    public int evolution_pass_group;
}

public class PiggyBankEvent : Data
{
    public int currency_type;
    public int min_event_start_amount;
    public int min_event_start_level;
    public int stage_group_id;
    public float min_event_start_exp;
    public string button_path = "";
    public string popup_path = "";
    public string show_popup_sound_key = "";
}

public class PromotionalOfferData : Data
{
    public int category;
    public int condition_group_id;
    public int group_id;
    public int product_id;
    public int unique_id;
    public string offer_popup_id = "";
}

public class PromotionalOfferPopupData : Data
{
    public int active_level;
    public int condition_param;
    public int condition_type;
    public int cool_time;
    public int max_active_level;
    public int number_of_show_accum;
    public int number_of_show_daily;
    public int playday_for_reset;
    /// <summary>
    /// The experience bounds are floats beside whole-number levels, so a fraction such as 0.5 fits.
    /// Nothing checks that the lower bound is below the upper one.
    /// </summary>
    public float active_exp;
    public float max_active_exp;
}

public class SaleEventData : Data
{
    public int active_level;
    public int active_max_stage;
    public int ally_trial_id;
    public int daily_popup_cooltime;
    public int daily_popup_max_cnt;
    public int label_priority;
    public int resource_group_id;
    public int shop_product_category_id;
    public float active_exp;
    public bool is_black_friday;
}

/// <summary>
/// Two rows may carry the same ab_test_group and category, as nothing here forbids it; a lookup by
/// that pair has to settle which one counts.
/// </summary>
public class ShopCostABData : Data
{
    public int ab_test_group;
    public int category;
    public int cost_group_id;
}

public class ShopCostData : Data
{
    public int cooldown_interval;
    public int cooltime_type;
    public int cost_type;
    public int cost_value;
    public int expose_style;
    public int expose_value;
    public int fake_off_percent;
    public int group_id;
    public int number_of_expose;
    public int order;
    public int promotion_value;
    public int purchase_type;
    public int purchase_value;
}

public class ShopExposeProductData : Data
{
    public int final_expose_product_id;
    public int first_expose_product_id;
    /// <summary>
    /// Starts as false, so a row that doesn't set it reads as not enabled.
    /// </summary>
    public bool enable;
}

public class ShopFirstPurchaseData : Data
{
    public int first_purchase_category;
    public int first_purchase_product_id;
    public int non_first_purchase_product_id;
    public bool enable;
}

public class ShopProduct : Data
{
    public int category;
    public int item_group_id;
    public int number_of_purchases;
    public int order_in_category;
    public bool enable;
    /// <summary>
    /// A string, while group_id in ShopCostData is an int: "12" has to be parsed, or 12 formatted,
    /// before the two can match.
    /// </summary>
    public string cost_group_id = "";
    public string desc_locale = "";
    public string name = "";
    public string name_locale = "";
    public string thumbnail = "";
}

public class ShopProductCategory : Data
{
    public int order;
    public string name_locale = "";
}

public class ShopProductItem : Data
{
    public int amount;
    public int group_id;
    public int item_id;
    public int item_type;
    public int order;
}

public class SubscriptionCurrencyData : Data
{
    public int currency_type;
    public string thumbnail_path = "";
}

public class SubscriptionRewardData : Data
{
    public int amount;
    public int group;
    public int reward_type;
    public int value;
}
