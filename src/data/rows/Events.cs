namespace Corvane.Statics;

public class AwakeningEventConfigData : Data
{
    public int active_unlock_zone, daily_attempts, highest_temp, instant_product_cooltime, instant_product_max_temp, instant_product_min_temp,
        normal_cost, normal_max_attempts, normal_max_increase, normal_min_attempts, normal_min_increase, premium_cost, premium_max_attempts,
        premium_max_increase, premium_min_attempts, premium_min_increase;
}

public class AwakeningEventData : Data
{
    public int config_id, hatching_group_id, hatching_section_group_id, mission_group_id, pass_group_id, shop_group_id;
}

public class AwakeningEventHatchingRewardData : Data
{
    public int ally_id, ally_trial_id, group_id, order, reward_amount_max, reward_amount_min;
    public string egg_prefab_path = "", egg_sprite_path = "", reward_instant_sprite_path = "";
}

public class AwakeningEventHatchingSectionData : Data
{
    public int group_id, hatch_rate;
    public float hatch_value, temp_section;
}

public class AwakeningEventMissionData : Data
{
    public int completion_cond_count, completion_cond_param, completion_cond_type, detail_group_id, group_id, mission_step, mission_type, order,
        reward_group_id;
    public bool ignore_param, is_progress_accumulated;
}

public class AwakeningEventMissionRewardData : Data
{
    public int group_id, reward_count, reward_param, reward_type;
}

public class AwakeningEventShopData : Data
{
    public int category, group_id, order, purchase_count, purchase_limit_count, reset_type, shop_product_id;
    public string reward_thumbnail = "", reward_thumbnail_2 = "", view_path = "";
}

public class EasterEventData : Data
{
    public int active_level, currency_type, event_shop_product_category_id, exchange_group_id, locale_group_id, mission_group_id, nest_group_id,
        pass_group_id, pass_level, pass_type, resource_group_id, rv_egg_group_id, shop_group_id;
    public float active_exp;
}

public class EasterEventExchangeData : Data
{
    public int cost_amount, cost_type, event_group_id, exchange_limit_count, order, reset_type, reward_amount, reward_param, reward_type,
        value_unit_type;
    public float reward_ability_value;
}

public class EasterEventLocaleData : Data
{
    public int group_id, resource_key;
    public string locale_key = "";
}

public class EasterEventShopData : Data
{
    public int category, event_group_id, order, purchase_count, reset_type, shop_product_id;
    public string reward_thumbnail_1 = "", reward_thumbnail_2 = "", view_path = "";
}

public class HuntingEnemyStageData : Data
{
    public int amount_in_stage, group_id, regen_cooltime, stage_id;
}

public class HuntingEnemyStatData : Data
{
    public int enemy_type, event_currency_amount, event_currency_piece_count, exp, group_id, max_stage_id, meat_amount, meat_piece_count,
        status_effect_resist_id;
    public float basic_speed, hp_percent_at_max_speed, hp_regen_ratio, hp_regen_sec, max_damage_percent_by_ally, max_damage_percent_by_player,
        max_speed, min_damage_percent_by_ally, min_damage_percent_by_player;
}

public class HuntingEventData : Data
{
    public int active_level, currency_type, enemy_stage_group_id, enemy_stat_group_id, event_shop_product_category_id, gold_boss_stat_group_id,
        gold_enemy_stat_group_id, incorporation_days, incorporation_group, piggy_bank_id, progress_group_id, ranking_group_id,
        ranking_refresh_interval, repeat_count, resource_group_id, skip_level, special_offer_group_id;
    public float active_exp, gold_boss_cooltime, gold_boss_first_cooltime, gold_enemy_cooltime, gold_enemy_first_cooltime, skip_exp;
}

public class HuntingFieldRushRVData : Data
{
    public int group_id, phase, spawn_amount;
    public float spawn_duration, spawn_interval;
}

public class HuntingProgressData : Data
{
    public int building_level, group_id, need_currency_amount, reward_ability_type, reward_count, reward_param, reward_type, value_unit_type;
    public float reward_ability_value;
}

public class HuntingRankingTierData : Data
{
    public int bottom_gap, bottom_max_currency_increase_amount, bottom_min_currency_increase_amount, bottom_rank, extra_reward_count,
        extra_reward_param, extra_reward_type, group_id, initial_currency_amount, normal_currency_increase_sec, normal_max_currency_increase_amount,
        normal_min_currency_increase_amount, reward_count, reward_param, reward_type, sub_reward_count, sub_reward_param, sub_reward_type, top_gap,
        top_max_currency_increase_amount, top_min_currency_increase_amount;
}

public class SevenDayCarnivalMissionData : Data
{
    public int day_number, group_id, mission_goal_count, mission_param, mission_type, order;
    public bool is_collect_accumulation, is_collect_after_day, is_treasure_box;
    public string reward_ids = "";
}

public class SevenDayCarnivalRewardData : Data
{
    public int order, reward_amount, reward_param, reward_type;
}

public class SevenDayCarnivalScheduleData : Data
{
    public int main_order, mission_group_id, sub_order;
}
