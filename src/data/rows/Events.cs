/*
 * Declares the row types for the awakening, Easter and hunting events and the seven-day carnival.
 * AwakeningEventData, EasterEventData and HuntingEventData are the entry rows and hold group
 * numbers instead of lists. A caller follows such a number to the rows that carry it, for example
 * from mission_group_id to the group_id of AwakeningEventMissionData. Reward columns come in sets
 * of type, param and amount or count that only make sense together.
 */
namespace Corvane.Statics;

public class AwakeningEventConfigData : Data
{
    public int active_unlock_zone;
    public int daily_attempts;
    public int highest_temp;
    public int instant_product_cooltime;
    public int instant_product_max_temp;
    public int instant_product_min_temp;
    /// <summary>
    /// The normal_ and premium_ columns mirror each other: a cost, and a minimum and maximum for
    /// both attempts and increase. A column added to one set needs its partner if code treats the
    /// two alike.
    /// </summary>
    public int normal_cost;
    public int normal_max_attempts;
    public int normal_max_increase;
    public int normal_min_attempts;
    public int normal_min_increase;
    public int premium_cost;
    public int premium_max_attempts;
    public int premium_max_increase;
    public int premium_min_attempts;
    public int premium_min_increase;
}

public class AwakeningEventData : Data
{
    public int config_id;
    public int hatching_group_id;
    /// <summary>
    /// A second group number beside hatching_group_id. Both are plain ints, so the compiler does
    /// not notice if they are swapped: this one belongs to AwakeningEventHatchingSectionData, the
    /// other to AwakeningEventHatchingRewardData.
    /// </summary>
    public int hatching_section_group_id;
    public int mission_group_id;
    public int pass_group_id;
    public int shop_group_id;
}

public class AwakeningEventHatchingRewardData : Data
{
    public int ally_id;
    public int ally_trial_id;
    public int group_id;
    public int order;
    public int reward_amount_max;
    public int reward_amount_min;
    public string egg_prefab_path = "";
    public string egg_sprite_path = "";
    public string reward_instant_sprite_path = "";
}

public class AwakeningEventHatchingSectionData : Data
{
    public int group_id;
    public int hatch_rate;
    public float hatch_value;
    public float temp_section;
}

public class AwakeningEventMissionData : Data
{
    public int completion_cond_count;
    public int completion_cond_param;
    public int completion_cond_type;
    public int detail_group_id;
    public int group_id;
    public int mission_step;
    public int mission_type;
    public int order;
    public int reward_group_id;
    /// <summary>
    /// False when the column is unset, so completion_cond_param applies unless a row says
    /// otherwise.
    /// </summary>
    public bool ignore_param;
    public bool is_progress_accumulated;
}

public class AwakeningEventMissionRewardData : Data
{
    public int group_id;
    public int reward_count;
    public int reward_param;
    public int reward_type;
}

public class AwakeningEventShopData : Data
{
    public int category;
    public int group_id;
    public int order;
    public int purchase_count;
    /// <summary>
    /// Separate from purchase_count. EasterEventShopData has no such column, so code shared by the
    /// two shops cannot expect it.
    /// </summary>
    public int purchase_limit_count;
    public int reset_type;
    public int shop_product_id;
    public string reward_thumbnail = "";
    public string reward_thumbnail_2 = "";
    public string view_path = "";
}

public class EasterEventData : Data
{
    public int active_level;
    public int currency_type;
    public int event_shop_product_category_id;
    public int exchange_group_id;
    public int locale_group_id;
    public int mission_group_id;
    public int nest_group_id;
    public int pass_group_id;
    public int pass_level;
    public int pass_type;
    public int resource_group_id;
    public int rv_egg_group_id;
    public int shop_group_id;
    public float active_exp;
}

public class EasterEventExchangeData : Data
{
    public int cost_amount;
    public int cost_type;
    /// <summary>
    /// The group column is called event_group_id here and in EasterEventShopData but group_id in
    /// EasterEventLocaleData, so a lookup by column name has to allow for both.
    /// </summary>
    public int event_group_id;
    public int exchange_limit_count;
    public int order;
    public int reset_type;
    public int reward_amount;
    public int reward_param;
    public int reward_type;
    /// <summary>
    /// Tells how to read reward_ability_value. EValueUnit has no member at 0, so an unset column
    /// gives no unit.
    /// </summary>
    public int value_unit_type;
    public float reward_ability_value;
}

public class EasterEventLocaleData : Data
{
    public int group_id;
    public int resource_key;
    public string locale_key = "";
}

public class EasterEventShopData : Data
{
    public int category;
    public int event_group_id;
    public int order;
    public int purchase_count;
    public int reset_type;
    public int shop_product_id;
    /// <summary>
    /// Numbered from 1 here, while AwakeningEventShopData has reward_thumbnail and
    /// reward_thumbnail_2, so the two classes cannot share one list of column names.
    /// </summary>
    public string reward_thumbnail_1 = "";
    public string reward_thumbnail_2 = "";
    public string view_path = "";
}

public class HuntingEnemyStageData : Data
{
    public int amount_in_stage;
    public int group_id;
    public int regen_cooltime;
    public int stage_id;
}

public class HuntingEnemyStatData : Data
{
    public int enemy_type;
    public int event_currency_amount;
    public int event_currency_piece_count;
    public int exp;
    public int group_id;
    public int max_stage_id;
    public int meat_amount;
    public int meat_piece_count;
    public int status_effect_resist_id;
    public float basic_speed;
    public float hp_percent_at_max_speed;
    public float hp_regen_ratio;
    public float hp_regen_sec;
    /// <summary>
    /// Allies and the player each have their own minimum and maximum, so tuning one pair leaves the
    /// other as it was.
    /// </summary>
    public float max_damage_percent_by_ally;
    public float max_damage_percent_by_player;
    public float max_speed;
    public float min_damage_percent_by_ally;
    public float min_damage_percent_by_player;
}

public class HuntingEventData : Data
{
    public int active_level;
    public int currency_type;
    public int enemy_stage_group_id;
    public int enemy_stat_group_id;
    public int event_shop_product_category_id;
    public int gold_boss_stat_group_id;
    /// <summary>
    /// One of three stat groups in the row, with enemy_stat_group_id and gold_boss_stat_group_id.
    /// Since all are ints, picking the wrong one compiles and only shows as wrong stats in play.
    /// </summary>
    public int gold_enemy_stat_group_id;
    public int incorporation_days;
    public int incorporation_group;
    public int piggy_bank_id;
    public int progress_group_id;
    public int ranking_group_id;
    public int ranking_refresh_interval;
    public int repeat_count;
    public int resource_group_id;
    public int skip_level;
    public int special_offer_group_id;
    public float active_exp;
    public float gold_boss_cooltime;
    /// <summary>
    /// Kept apart from gold_boss_cooltime. The row has no record of earlier spawns, so the caller
    /// has to know whether this is the first one.
    /// </summary>
    public float gold_boss_first_cooltime;
    public float gold_enemy_cooltime;
    public float gold_enemy_first_cooltime;
    public float skip_exp;
}

public class HuntingFieldRushRVData : Data
{
    public int group_id;
    public int phase;
    public int spawn_amount;
    public float spawn_duration;
    public float spawn_interval;
}

public class HuntingProgressData : Data
{
    public int building_level;
    public int group_id;
    public int need_currency_amount;
    /// <summary>
    /// Goes with reward_ability_value and value_unit_type, while reward_type, reward_param and
    /// reward_count form the other set, so a row has columns for both an ability and a counted
    /// reward.
    /// </summary>
    public int reward_ability_type;
    public int reward_count;
    public int reward_param;
    public int reward_type;
    public int value_unit_type;
    public float reward_ability_value;
}

public class HuntingRankingTierData : Data
{
    public int bottom_gap;
    /// <summary>
    /// Increase amounts come in three sets, bottom_, normal_ and top_, each with its own minimum
    /// and maximum. Only bottom_ and top_ also have a gap column.
    /// </summary>
    public int bottom_max_currency_increase_amount;
    public int bottom_min_currency_increase_amount;
    public int bottom_rank;
    /// <summary>
    /// A row has room for three rewards, under reward_, sub_reward_ and extra_reward_, each with a
    /// type, param and count. Code that grants rewards has to go through all three sets.
    /// </summary>
    public int extra_reward_count;
    public int extra_reward_param;
    public int extra_reward_type;
    public int group_id;
    public int initial_currency_amount;
    public int normal_currency_increase_sec;
    public int normal_max_currency_increase_amount;
    public int normal_min_currency_increase_amount;
    public int reward_count;
    public int reward_param;
    public int reward_type;
    public int sub_reward_count;
    public int sub_reward_param;
    public int sub_reward_type;
    public int top_gap;
    public int top_max_currency_increase_amount;
    public int top_min_currency_increase_amount;
}

public class SevenDayCarnivalMissionData : Data
{
    public int day_number;
    public int group_id;
    public int mission_goal_count;
    public int mission_param;
    public int mission_type;
    public int order;
    public bool is_collect_accumulation;
    public bool is_collect_after_day;
    public bool is_treasure_box;
    /// <summary>
    /// Raw text, so it must be split and its parts parsed before a lookup.
    /// SevenDayCarnivalRewardData has no group column, so its rows cannot be collected by group as
    /// in the other events.
    /// </summary>
    public string reward_ids = "";
}

public class SevenDayCarnivalRewardData : Data
{
    public int order;
    public int reward_amount;
    public int reward_param;
    public int reward_type;
}

public class SevenDayCarnivalScheduleData : Data
{
    /// <summary>
    /// Sort by this first and by sub_order within it: 1 with sub_order 9 comes before 2 with
    /// sub_order 1.
    /// </summary>
    public int main_order;
    public int mission_group_id;
    public int sub_order;
}
