namespace Corvane.Statics;

public class AllyAttackDamageData : Data
{
    public int ab_test_group, group, level;
    public float attack_damage;
}

public class AllyData : Data
{
    public int attack_damage_group, attack_particle_type, rarity, skill_group, status_effect_resist_id, upgrade_group;
    public float attack_distance, move_speed;
    public string btn_thumbnail_path = "", gacha_direct_set_path = "", model_path = "", name = "", name_locale = "", thumbnail_path = "";
}

public class AllySkillData : Data
{
    public int ab_test_group, active_condition_type, group, highlight_desc_type, require_level, skill_id, skill_key;
    public float condition_value;
    public string main_desc_locale = "";
}

public class AllySlotData : Data
{
    public int location_index, order, price, price_type, unlock_condition;
    public bool is_popup_active;
}

public class AllyStatueBuffData : Data
{
    public int buff_type, group, order;
    public float value;
}

public class AllyStatueGradeData : Data
{
    public int ally_lv_sum, grade, group, tier;
}

public class AllyStatueMatData : Data
{
    public int mat, tier;
}

public class AllyStatueViewData : Data
{
    public string desc_locale = "";
}

public class AllyTagData : Data
{
    public int ab_test_group, ally_id, tag_cooltime, tag_duration;
    public float atk_buff_per_level, atk_dmg_buff_value, atk_spd_buff_per_level, atk_spd_buff_value, attack_distance, move_spd_buff_value,
        status_effect_resist_value, tag_cooltime_reduce_ratio_per_level;
}

public class AllyTrialData : Data
{
    public int ally_id;
    public float trial_duration;
    public bool is_rv_enabled, start_by_hatcher;
    public string behaviour_path = "", button_path = "", popup_path = "";
}

public class AllyUpgradeData : Data
{
    public int ab_test_group, exp, group, level, price, price_type;
}

public class ExpeditionRegionData : Data
{
    public int base_duration_sec, group_id, region_key, required_power, reward_group_id, unlock_condition_param, unlock_condition_value,
        unlock_condtion_type, zone_id;
    public string region_name = "";
}

public class ExpeditionRewardData : Data
{
    public int group_id, max_amount, min_amount, reward_param, reward_type;
}

public class SkillData : Data
{
    public int skill_anim_type, skill_effect_info_group;
    public bool is_blend_anim_player;
    public string main_desc_locale = "", name_locale = "", thumbnail_path = "";
}

public class SkillEffectInfo : Data
{
    public int ab_test_group, effect_type, group, order, value_unit_type;
    public float duration, effect_value;
}

public class SkillLocaleTypeData : Data
{
    public bool is_relative;
}
