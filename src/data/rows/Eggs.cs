namespace Corvane.Statics;

public class EggHatchingSkipData : Data
{
    public int currency_type;
    public float currency_value;
    public bool is_cost_fixed, is_open_now;
}

public class ExtraGachaBonusRewardData : Data
{
    public int ab_test_group, cost_gem_max, cost_gem_min, group, prob, reward_count_max, reward_count_min;
    public string ally_reward_list = "";
}

public class GachaAllyRewardData : Data
{
    public int ally_id, group_id;
}

public class GachaBonusRewardData : Data
{
    public int ab_test_group, cost_gem_max, cost_gem_min, cost_rv, group, prob, reward_count_max, reward_count_min;
    public string ally_reward_list = "";
}

public class GachaEggData : Data
{
    public int gacha_info_group, pity_group_id, prob_group_id, type;
    public string gacha_model_path = "", name_locale = "", non_outline_sprite_path = "", outline_sprite_path = "";
}

public class GachaEggTimeData : Data
{
    public int ab_test_group, type;
    public float hatch_time, skip_time_on_ads, spawn_time;
}

public class GachaPickupRewardData : Data
{
    public int ally_id, group_id;
}

public class GachaPityData : Data
{
    public int group_id, pickup_group_id, pity_count, priority, reward_group_id;
    public string desc_locale = "";
}

public class GachaProbData : Data
{
    public int ab_test_group_id, bundle_group, group_id, reward_id, reward_param, reward_type;
    public string prob = "";
}

public class GachaRewardData : Data
{
    public int ab_test_group, bundle_group, group, prob, reward_count_max, reward_count_min, reward_id, reward_type;
}

public class NestData : Data
{
    public int group_id, index, zone_id;
    public string egg_id_order_list = "";
}

public class RVEggData : Data
{
    public int ab_group, chapter, egg_expire_time, spawn_group_id, spawn_interval, spawn_repeat_index;
}

public class RVEggSpawnData : Data
{
    public int egg_id, spawn_group;
}
