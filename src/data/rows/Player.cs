namespace Corvane.Statics;

public class AbilityCostData : Data
{
    public int ab_test_group, cost, currency_type, group, level;
}

public class AbilityData : Data
{
    public int ability_category, ability_cost_group, ability_type, ability_value_group, max_level, unlock_level, use_ads_max_level, value_unit_type;
    public bool always_show;
    public string description = "", description_locale = "", thumbnail_path = "", title = "", title_locale = "";
}

public class AbilityValueData : Data
{
    public int ab_test_group, group, level;
    public float value;
}

public class CurrencyDynamicAmountData : Data
{
    public int amount, currency_type, exp_percent, group, level;
}

public class CurrencyInventoryViewData : Data
{
    public int currency_type, order;
    public bool enable_plus_btn;
}

public class DefeatGuideConditionData : Data
{
    public int condition_type, condition_value, item_group_id, product_id1, product_id2, product_id3;
}

public class DefeatGuideItemData : Data
{
    public int group_id;
    public string desc_locale = "", icon_path = "";
}

public class GradeCostData : Data
{
    public int cost_type, cost_value, group;
}

public class GradeData : Data
{
    public int category, equipment_id, level, max_level_per_ability, tier_cost_data_group, tier_up_stat_id;
    public string description_locale = "", excluded_ability = "", use_ability_ids = "";
}

public class GradeResourceData : Data
{
    public string equipment_path = "", thumbnail_path = "";
}

public class GradeUpStatData : Data
{
    public int group_id, stat_type;
    public float value;
}

public class LevelUpData_Exp : Data
{
    public int group, level, require_exp;
}

public class LevelUpRewardData : Data
{
    public int amount, level, reward_id, reward_type;
}

public class LevelUpStatData : Data
{
    public int level;
    public float capacity, hp, power, range, speed;
}

public class RadiationDebuffData : Data
{
    public int exposure_level, threshold;
    public float debuff_attack, debuff_attack_speed, debuff_defense, debuff_move_speed;
}

public class RefillCurrencyData : Data
{
    public int currency_type, interval, max_amount, refill_amount, regist_mode;
}

public class RewardBuffData : Data
{
    public int buff_type;
    public float duration_sec, rate_value;
    public bool is_permanent, is_sustainable, show_effect;
    public string name = "", name_locale = "";
}

public class RewardInfoData : Data
{
    public int order, param, reward_type, slot_color;
    public string desc_locale = "", name_locale = "", thumbnail_path = "";
}

public class StatusEffectResistData : Data
{
    public int burn_resist, knockback_resist, poison_resist, root_resist, stun_resist;
}

public class TalentData : Data
{
    public int cost_type, cost_value, grade, level, order, talent_type, talent_unit_type;
    public float talent_value;
}

public class TalentTypeData : Data
{
    public int talent_type;
    public string description_locale = "", icon_path = "", talent_name_locale = "";
}
