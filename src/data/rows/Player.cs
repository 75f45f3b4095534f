/*
 * Declares the row types for the player's growth: abilities, grades, levels, talents, currencies
 * and buffs. AbilityData reaches its price and its strength through ability_cost_group and
 * ability_value_group, and the rows there also carry level and ab_test_group, so one entry is
 * found by all three numbers. The rows hold settings only, so the player's current level or
 * balance has to come from the caller.
 */
namespace Corvane.Statics;

public class AbilityCostData : Data
{
    public int ab_test_group;
    public int cost;
    public int currency_type;
    public int group;
    public int level;
}

public class AbilityData : Data
{
    public int ability_category;
    public int ability_cost_group;
    /// <summary>
    /// Kept as int. EAbilityType starts at 100 apart from Unknown at -1, so an unset 0 is no named
    /// ability.
    /// </summary>
    public int ability_type;
    public int ability_value_group;
    public int max_level;
    public int unlock_level;
    public int use_ads_max_level;
    public int value_unit_type;
    public bool always_show;
    public string description = "";
    public string description_locale = "";
    public string thumbnail_path = "";
    public string title = "";
    public string title_locale = "";
}

public class AbilityValueData : Data
{
    public int ab_test_group;
    public int group;
    public int level;
    public float value;
}

public class CurrencyDynamicAmountData : Data
{
    public int amount;
    public int currency_type;
    public int exp_percent;
    public int group;
    public int level;
}

public class CurrencyInventoryViewData : Data
{
    public int currency_type;
    public int order;
    public bool enable_plus_btn;
}

public class DefeatGuideConditionData : Data
{
    public int condition_type;
    public int condition_value;
    public int item_group_id;
    /// <summary>
    /// Three fixed columns instead of a list, so a row can name at most three products; an unset
    /// one is 0, which the caller has to tell from a real id.
    /// </summary>
    public int product_id1;
    public int product_id2;
    public int product_id3;
}

public class DefeatGuideItemData : Data
{
    public int group_id;
    public string desc_locale = "";
    public string icon_path = "";
}

public class GradeCostData : Data
{
    public int cost_type;
    public int cost_value;
    public int group;
}

public class GradeData : Data
{
    public int category;
    public int equipment_id;
    public int level;
    public int max_level_per_ability;
    public int tier_cost_data_group;
    public int tier_up_stat_id;
    public string description_locale = "";
    public string excluded_ability = "";
    /// <summary>
    /// Raw text like excluded_ability; both need splitting before an ability can be looked for in
    /// them, since a plain Contains for "10" also finds "100".
    /// </summary>
    public string use_ability_ids = "";
}

public class GradeResourceData : Data
{
    public string equipment_path = "";
    public string thumbnail_path = "";
}

public class GradeUpStatData : Data
{
    public int group_id;
    public int stat_type;
    public float value;
}

public class LevelUpData_Exp : Data
{
    public int group;
    public int level;
    /// <summary>
    /// An int for one level. A running total over many levels can pass 2,147,483,647 and wrap
    /// without an error in unchecked code, so add up in long.
    /// </summary>
    public int require_exp;
}

public class LevelUpRewardData : Data
{
    public int amount;
    public int level;
    public int reward_id;
    public int reward_type;
}

public class LevelUpStatData : Data
{
    public int level;
    public float capacity;
    public float hp;
    public float power;
    public float range;
    public float speed;
}

public class RadiationDebuffData : Data
{
    public int exposure_level;
    /// <summary>
    /// The row does not know its neighbours. With thresholds of 10 and 50, a value of 60 reaches
    /// both, so the caller has to take the highest one reached and not the first found.
    /// </summary>
    public int threshold;
    public float debuff_attack;
    public float debuff_attack_speed;
    public float debuff_defense;
    public float debuff_move_speed;
}

public class RefillCurrencyData : Data
{
    public int currency_type;
    public int interval;
    /// <summary>
    /// Not applied here: with 95 held, a maximum of 100 and a refill_amount of 10, plain addition
    /// gives 105, so the caller has to cap the sum.
    /// </summary>
    public int max_amount;
    public int refill_amount;
    public int regist_mode;
}

public class RewardBuffData : Data
{
    public int buff_type;
    public float duration_sec;
    public float rate_value;
    /// <summary>
    /// duration_sec keeps whatever number it was given even when this is true, so test this flag
    /// before starting a timer.
    /// </summary>
    public bool is_permanent;
    public bool is_sustainable;
    public bool show_effect;
    public string name = "";
    public string name_locale = "";
}

public class RewardInfoData : Data
{
    public int order;
    public int param;
    public int reward_type;
    public int slot_color;
    public string desc_locale = "";
    public string name_locale = "";
    public string thumbnail_path = "";
}

public class StatusEffectResistData : Data
{
    public int burn_resist;
    public int knockback_resist;
    public int poison_resist;
    public int root_resist;
    public int stun_resist;
}

public class TalentData : Data
{
    public int cost_type;
    public int cost_value;
    public int grade;
    public int level;
    public int order;
    public int talent_type;
    /// <summary>
    /// Read it together with talent_value, which is a bare float and does not show whether it is a
    /// flat amount or a share.
    /// </summary>
    public int talent_unit_type;
    public float talent_value;
}

public class TalentTypeData : Data
{
    public int talent_type;
    public string description_locale = "";
    public string icon_path = "";
    public string talent_name_locale = "";
}
