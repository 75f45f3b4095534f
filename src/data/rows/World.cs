/*
 * Holds the rows for the world and what stands in it: chapters, zones, farms, generators,
 * sanctuary buffs, bots and treasure boxes, with their costs, upgrades and pictures. Amounts,
 * levels and group numbers are whole numbers, while rates, scales and most effect values are
 * floats. Lists are packed into strings and numbered fields stand in for arrays, so the code that
 * reads a row has to unpack both.
 */
namespace Corvane.Statics;

public class BotAbilityUpgradeData : Data
{
    public int ability_type;
    /// <summary>
    /// Costs come in numbered slots: cost_amount_1 goes with cost_type_1, and 2 with 2. A slot left
    /// out has 0 in both, so an amount of 0 is the plainest sign that there is nothing to pay.
    /// </summary>
    public int cost_amount_1;
    public int cost_amount_2;
    public int cost_type_1;
    public int cost_type_2;
    public int group;
    public int level;
    public float increase_value;
}

public class BotOfferData : Data
{
    public int active_duration;
    public int cool_time;
    public int order;
    public int product_id;
}

/// <summary>
/// BotResourceData, GeneratorQuestResourceData and LiveOpsResourceData look alike but share no type
/// beyond Data, so one can't be passed for another and a field added to one doesn't reach the rest.
/// </summary>
public class BotResourceData : Data
{
    public int index;
    public int resource_key;
    public string prefab_path = "";
}

public class BuildingUnlockData : Data
{
    public int cond;
    public int count;
    public int group;
    public int param;
}

public class ChapterData : Data
{
    public int opening_cutscene_id;
    public int order;
    public string world_prefab_path = "";
}

public class ChapterItemData : Data
{
    public int chapter;
    public int index;
    public int type;
}

public class ChapterPlayerViewData : Data
{
    public int chapter;
    public int stage;
    /// <summary>
    /// The scale factors start at 0 and not at the neutral 1. A row that leaves one out would
    /// shrink to nothing whatever is multiplied by it.
    /// </summary>
    public float ally_model_scale_factor;
    public float cam_tracker_radius_on_move;
    public float cam_traker_radius;
    public float effect_scale_factor;
    public float model_scale_factor;
    public string material_path = "";
}

public class CreateFieldTreasureBoxData : Data
{
    public int alive_time;
    public int chapter;
    public int cool_time;
    public int group;
    /// <summary>
    /// Nothing here keeps level_min at or below level_max. With 10 and 5, a test that a level lies
    /// between them is true for no level.
    /// </summary>
    public int level_max;
    public int level_min;
    public int regen_prob;
    /// <summary>
    /// Boxes and their probabilities are two separate strings, as are points and theirs. If they
    /// are matched by position, both need the same number of entries in the same order, which this
    /// type doesn't check.
    /// </summary>
    public string box_list = "";
    public string box_probs = "";
    public string point_list = "";
    public string point_probs = "";
}

public class CreateTreasureBoxData : Data
{
    public int alive_time;
    public int condition_param;
    public int condition_type;
    public int cool_time;
    public int regen_prob;
    public string box_ids = "";
    /// <summary>
    /// Again a string apart from the ids it belongs to, so an entry added to box_ids calls for one
    /// here as well.
    /// </summary>
    public string box_probs = "";
}

public class FarmData : Data
{
    public int building_id;
    public int currency_type;
    public string capacity_icon_path = "";
    public string income_icon_path = "";
    public string tier_icon_path = "";
    public string trimming_icon_path = "";
}

public class FarmLevelData : Data
{
    public int buy_currency_type;
    public int buy_sub_currency_type;
    public int cost;
    public int farm_id;
    public int group;
    public int level;
    public int max_value;
    public int multiplier;
    public int sub_cost;
    /// <summary>
    /// A float, while max_value and cost are ints. Adding up income in an int would drop the
    /// fraction each time: 0.4 a second, truncated every second, stays 0.
    /// </summary>
    public float increase_value_per_sec;
}

public class FarmUpgradeData : Data
{
    public int availble_level;
    public int buy_currency_type;
    public int cost;
    public int farm_id;
    public int grade;
    public int group;
    public int type;
    public float value;
}

public class GeneratorBuildingData : Data
{
    public int group_id;
    public int order;
    public int quest_group_id;
    /// <summary>
    /// Three slots of amount and type, matched by their number. A fourth cost would need two new
    /// fields here and a change wherever the slots are read.
    /// </summary>
    public int refine_cost_amount_1;
    public int refine_cost_amount_2;
    public int refine_cost_amount_3;
    public int refine_cost_type_1;
    public int refine_cost_type_2;
    public int refine_cost_type_3;
    public int refine_secs;
    public int reward_ability_type;
    public int value_unit_type;
    public int view_type;
    public float reward_ability_value;
}

public class GeneratorCollectionQuestData : Data
{
    public int condition_collect_amount;
    public int group_id;
    public int order;
    public int reward_amount;
    public int reward_param;
    public int reward_type;
    public int target_enemy_id;
    public int use_path_id;
}

public class GeneratorOfferData : Data
{
    public int condition_order;
    public int group_id;
    public int product_id;
    public int quest_type;
}

public class GeneratorQuestEnemyMoveSpeedData : Data
{
    public int group_id;
    /// <summary>
    /// Each row covers one stretch of hit points, and rows with the same group_id can make up a
    /// whole range. Whether neighbouring stretches meet, overlap or leave a gap isn't checked here.
    /// </summary>
    public int hp_section_max;
    public int hp_section_min;
    public float move_speed;
    public float move_speed_change_sec;
}

public class GeneratorQuestEnemyStatData : Data
{
    public int damage_max;
    public int damage_min;
    public int difficulty_type;
    public int drop_resource_amount;
    public int drop_resource_type;
    public int enemy_type;
    public int exp;
    public int hp;
    /// <summary>
    /// The row has no speed of its own, just this number; the speeds are in
    /// GeneratorQuestEnemyMoveSpeedData, whose rows have a group_id.
    /// </summary>
    public int move_speed_group;
    public int status_effect_resist_id;
    public float attack_delay;
    public float hp_regen_ratio;
    public float hp_regen_sec;
    public float radius;
    public float range;
}

public class GeneratorQuestResourceData : Data
{
    public int index;
    public int resource_key;
    public string prefab_path = "";
}

public class SanctuaryBuffData : Data
{
    public int buff_type;
    public int building_id;
    public int upgrade_group_id;
    public string desc_locale = "";
    public string thumbnail_path = "";
    public string title_locale = "";
}

public class SanctuaryBuffUpgradeData : Data
{
    public int buff_value_type;
    public int cost_amount_1;
    public int cost_amount_2;
    public int cost_amount_3;
    public int cost_type_1;
    public int cost_type_2;
    public int cost_type_3;
    public int duration;
    public int group;
    public float buff_value;
}

public class TreasureBoxData : Data
{
    /// <summary>
    /// Two reward groups stand side by side in one box, so code that follows just one of them sees
    /// part of what the row names.
    /// </summary>
    public int base_reward_group;
    public int box_visual_category;
    public int ex_reward_group;
}

public class TreasureBoxRewardData : Data
{
    public int base_reward_id;
    public int item_id;
    public int reward_group_id;
    public int reward_type;
    public int reward_value;
    public string card_bg_path = "";
    public string thumbnail_path = "";
}

public class TreasureBoxVisualCategory : Data
{
    public string indicator_path = "";
    public string prefabs_path = "";
    public string thumbnail_path = "";
}

public class ZoneData : Data
{
    public int chapter;
    public int expose_level;
    public int stage;
    public int unlock_cutscene_id;
    public int unlock_level;
    public string background_particle_path = "";
    public string name = "";
    public string name_locale = "";
    /// <summary>
    /// Several ids in one string, and empty when there are none. Splitting an empty string in C#
    /// gives one empty entry and not zero entries, so drop empty entries before parsing.
    /// </summary>
    public string near_zone_ids = "";
}
