/*
 * Declares the row types for egg hatching, gacha chances, pity and nests. GachaEggData refers to
 * other rows by number, through gacha_info_group, pity_group_id and prob_group_id, and carries no
 * rewards itself, so a caller has to collect the rows of each group. The classes neither draw a
 * reward nor check that ranges and chances fit together.
 */
namespace Corvane.Statics;

public class EggHatchingSkipData : Data
{
    public int currency_type;
    public float currency_value;
    public bool is_cost_fixed;
    public bool is_open_now;
}

public class ExtraGachaBonusRewardData : Data
{
    public int ab_test_group;
    public int cost_gem_max;
    public int cost_gem_min;
    public int group;
    public int prob;
    public int reward_count_max;
    public int reward_count_min;
    /// <summary>
    /// A whole list in one string. ParseJson is not overridden here, so the reader gets the raw
    /// text and has to split it.
    /// </summary>
    public string ally_reward_list = "";
}

public class GachaAllyRewardData : Data
{
    public int ally_id;
    public int group_id;
}

public class GachaBonusRewardData : Data
{
    public int ab_test_group;
    public int cost_gem_max;
    public int cost_gem_min;
    public int cost_rv;
    public int group;
    public int prob;
    public int reward_count_max;
    public int reward_count_min;
    public string ally_reward_list = "";
}

public class GachaEggData : Data
{
    public int gacha_info_group;
    public int pity_group_id;
    public int prob_group_id;
    public int type;
    public string gacha_model_path = "";
    public string name_locale = "";
    public string non_outline_sprite_path = "";
    public string outline_sprite_path = "";
}

public class GachaEggTimeData : Data
{
    public int ab_test_group;
    public int type;
    public float hatch_time;
    public float skip_time_on_ads;
    public float spawn_time;
}

public class GachaPickupRewardData : Data
{
    public int ally_id;
    public int group_id;
}

public class GachaPityData : Data
{
    public int group_id;
    public int pickup_group_id;
    public int pity_count;
    public int priority;
    public int reward_group_id;
    public string desc_locale = "";
}

public class GachaProbData : Data
{
    public int ab_test_group_id;
    public int bundle_group;
    public int group_id;
    public int reward_id;
    public int reward_param;
    public int reward_type;
    /// <summary>
    /// Text here, although prob is an int in GachaRewardData, so it must be parsed before it is
    /// compared or summed. Parse with the invariant culture, because "0.5" can be read differently
    /// under a culture with a decimal comma.
    /// </summary>
    public string prob = "";
}

public class GachaRewardData : Data
{
    public int ab_test_group;
    public int bundle_group;
    public int group;
    public int prob;
    public int reward_count_max;
    public int reward_count_min;
    public int reward_id;
    public int reward_type;
}

public class NestData : Data
{
    public int group_id;
    public int index;
    public int zone_id;
    /// <summary>
    /// Kept as raw text; code that splits it should preserve the sequence, which a set or a sort
    /// would lose.
    /// </summary>
    public string egg_id_order_list = "";
}

public class RVEggData : Data
{
    public int ab_group;
    public int chapter;
    public int egg_expire_time;
    public int spawn_group_id;
    public int spawn_interval;
    public int spawn_repeat_index;
}

public class RVEggSpawnData : Data
{
    public int egg_id;
    public int spawn_group;
}
