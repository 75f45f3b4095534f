namespace Corvane.Statics;

public class BotAbilityUpgradeData : Data
{
    public int ability_type, cost_amount_1, cost_amount_2, cost_type_1, cost_type_2, group, level;
    public float increase_value;
}

public class BotOfferData : Data
{
    public int active_duration, cool_time, order, product_id;
}

public class BotResourceData : Data
{
    public int index, resource_key;
    public string prefab_path = "";
}

public class BuildingUnlockData : Data
{
    public int cond, count, group, param;
}

public class ChapterData : Data
{
    public int opening_cutscene_id, order;
    public string world_prefab_path = "";
}

public class ChapterItemData : Data
{
    public int chapter, index, type;
}

public class ChapterPlayerViewData : Data
{
    public int chapter, stage;
    public float ally_model_scale_factor, cam_tracker_radius_on_move, cam_traker_radius, effect_scale_factor, model_scale_factor;
    public string material_path = "";
}

public class CreateFieldTreasureBoxData : Data
{
    public int alive_time, chapter, cool_time, group, level_max, level_min, regen_prob;
    public string box_list = "", box_probs = "", point_list = "", point_probs = "";
}

public class CreateTreasureBoxData : Data
{
    public int alive_time, condition_param, condition_type, cool_time, regen_prob;
    public string box_ids = "", box_probs = "";
}

public class FarmData : Data
{
    public int building_id, currency_type;
    public string capacity_icon_path = "", income_icon_path = "", tier_icon_path = "", trimming_icon_path = "";
}

public class FarmLevelData : Data
{
    public int buy_currency_type, buy_sub_currency_type, cost, farm_id, group, level, max_value, multiplier, sub_cost;
    public float increase_value_per_sec;
}

public class FarmUpgradeData : Data
{
    public int availble_level, buy_currency_type, cost, farm_id, grade, group, type;
    public float value;
}

public class GeneratorBuildingData : Data
{
    public int group_id, order, quest_group_id, refine_cost_amount_1, refine_cost_amount_2, refine_cost_amount_3, refine_cost_type_1,
        refine_cost_type_2, refine_cost_type_3, refine_secs, reward_ability_type, value_unit_type, view_type;
    public float reward_ability_value;
}

public class GeneratorCollectionQuestData : Data
{
    public int condition_collect_amount, group_id, order, reward_amount, reward_param, reward_type, target_enemy_id, use_path_id;
}

public class GeneratorOfferData : Data
{
    public int condition_order, group_id, product_id, quest_type;
}

public class GeneratorQuestEnemyMoveSpeedData : Data
{
    public int group_id, hp_section_max, hp_section_min;
    public float move_speed, move_speed_change_sec;
}

public class GeneratorQuestEnemyStatData : Data
{
    public int damage_max, damage_min, difficulty_type, drop_resource_amount, drop_resource_type, enemy_type, exp, hp, move_speed_group,
        status_effect_resist_id;
    public float attack_delay, hp_regen_ratio, hp_regen_sec, radius, range;
}

public class GeneratorQuestResourceData : Data
{
    public int index, resource_key;
    public string prefab_path = "";
}

public class SanctuaryBuffData : Data
{
    public int buff_type, building_id, upgrade_group_id;
    public string desc_locale = "", thumbnail_path = "", title_locale = "";
}

public class SanctuaryBuffUpgradeData : Data
{
    public int buff_value_type, cost_amount_1, cost_amount_2, cost_amount_3, cost_type_1, cost_type_2, cost_type_3, duration, group;
    public float buff_value;
}

public class TreasureBoxData : Data
{
    public int base_reward_group, box_visual_category, ex_reward_group;
}

public class TreasureBoxRewardData : Data
{
    public int base_reward_id, item_id, reward_group_id, reward_type, reward_value;
    public string card_bg_path = "", thumbnail_path = "";
}

public class TreasureBoxVisualCategory : Data
{
    public string indicator_path = "", prefabs_path = "", thumbnail_path = "";
}

public class ZoneData : Data
{
    public int chapter, expose_level, stage, unlock_cutscene_id, unlock_level;
    public string background_particle_path = "", name = "", name_locale = "", near_zone_ids = "";
}
