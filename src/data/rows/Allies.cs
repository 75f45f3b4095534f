/*
 * Declares the row types for allies, their skills, tags, statues, trials, upgrades and
 * expeditions. AllyData holds group numbers such as attack_damage_group and upgrade_group instead
 * of the rows themselves, so a caller has to look up the rows with that group. The classes hold
 * data only, and the caller works out totals, prices and buffs.
 */
namespace Corvane.Statics;

public class AllyAttackDamageData : Data
{
    /// <summary>
    /// Part of the lookup beside group and level: rows can agree on those two and differ only here,
    /// so a search that leaves it out may find more than one row.
    /// </summary>
    public int ab_test_group;
    public int group;
    public int level;
    public float attack_damage;
}

public class AllyData : Data
{
    public int attack_damage_group;
    public int attack_particle_type;
    /// <summary>
    /// Kept as int. EAllyRarityType starts at 1 for Common, so an unset 0 is no named rarity.
    /// </summary>
    public int rarity;
    public int skill_group;
    public int status_effect_resist_id;
    public int upgrade_group;
    public float attack_distance;
    public float move_speed;
    public string btn_thumbnail_path = "";
    public string gacha_direct_set_path = "";
    public string model_path = "";
    public string name = "";
    public string name_locale = "";
    public string thumbnail_path = "";
}

public class AllySkillData : Data
{
    public int ab_test_group;
    public int active_condition_type;
    public int group;
    public int highlight_desc_type;
    public int require_level;
    public int skill_id;
    public int skill_key;
    /// <summary>
    /// Has no meaning without active_condition_type, so read the two together.
    /// </summary>
    public float condition_value;
    public string main_desc_locale = "";
}

public class AllySlotData : Data
{
    public int location_index;
    public int order;
    public int price;
    /// <summary>
    /// price is only an amount; this column tells what it is paid in, so a change to one usually
    /// needs a look at the other.
    /// </summary>
    public int price_type;
    public int unlock_condition;
    public bool is_popup_active;
}

public class AllyStatueBuffData : Data
{
    public int buff_type;
    public int group;
    public int order;
    public float value;
}

public class AllyStatueGradeData : Data
{
    public int ally_lv_sum;
    public int grade;
    public int group;
    public int tier;
}

public class AllyStatueMatData : Data
{
    public int mat;
    public int tier;
}

public class AllyStatueViewData : Data
{
    public string desc_locale = "";
}

public class AllyTagData : Data
{
    public int ab_test_group;
    public int ally_id;
    public int tag_cooltime;
    public int tag_duration;
    /// <summary>
    /// A step per level, stored apart from the base atk_dmg_buff_value. The row does not combine
    /// them, so the caller has to bring in the ally's level.
    /// </summary>
    public float atk_buff_per_level;
    public float atk_dmg_buff_value;
    public float atk_spd_buff_per_level;
    public float atk_spd_buff_value;
    public float attack_distance;
    public float move_spd_buff_value;
    public float status_effect_resist_value;
    public float tag_cooltime_reduce_ratio_per_level;
}

public class AllyTrialData : Data
{
    public int ally_id;
    public float trial_duration;
    public bool is_rv_enabled;
    public bool start_by_hatcher;
    public string behaviour_path = "";
    public string button_path = "";
    public string popup_path = "";
}

public class AllyUpgradeData : Data
{
    public int ab_test_group;
    public int exp;
    public int group;
    public int level;
    public int price;
    public int price_type;
}

public class ExpeditionRegionData : Data
{
    public int base_duration_sec;
    public int group_id;
    public int region_key;
    public int required_power;
    public int reward_group_id;
    public int unlock_condition_param;
    public int unlock_condition_value;
    /// <summary>
    /// The column must be spelled exactly like this field, unlock_condtion_type, for the value to
    /// arrive; rename both or neither.
    /// </summary>
    public int unlock_condtion_type;
    public int zone_id;
    public string region_name = "";
}

public class ExpeditionRewardData : Data
{
    public int group_id;
    /// <summary>
    /// Both bounds are stored as given, and the row does not draw an amount between them. The
    /// caller does that and decides whether the maximum is included.
    /// </summary>
    public int max_amount;
    public int min_amount;
    public int reward_param;
    public int reward_type;
}

public class SkillData : Data
{
    public int skill_anim_type;
    public int skill_effect_info_group;
    public bool is_blend_anim_player;
    public string main_desc_locale = "";
    public string name_locale = "";
    public string thumbnail_path = "";
}

public class SkillEffectInfo : Data
{
    public int ab_test_group;
    public int effect_type;
    public int group;
    public int order;
    /// <summary>
    /// Needed to read effect_value: in EValueUnit, 10 is Value and 20 is Percent, so the same 5 can
    /// be a flat amount or a share.
    /// </summary>
    public int value_unit_type;
    public float duration;
    public float effect_value;
}

public class SkillLocaleTypeData : Data
{
    public bool is_relative;
}
