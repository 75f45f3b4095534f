namespace Corvane.Statics;

public class ABTestData : Data
{
    public int ability_cost_group, ability_value_group, ally_atk_group, ally_skill_group, ally_tag_group, ally_upgrade_group, enemy_unit_group,
        gacha_reward_group, level_exp_group, skill_effect_group;
}

public partial class AnalyticsV3Config : Data
{
    public int enable, event_type, target_country_type;
}

public partial class AnalyticsV3RVConfig : Data
{
    public int enable;
}

public class CouponData : Data
{
    public int group_id, reward_group_id;
    public string encrypted_code = "";
}

public class CouponRewardData : Data
{
    public int group_id, reward_amount, reward_param, reward_type;
}

public class EventConditionData : Data
{
    public int event_param, event_type, group_id, min_event_count;
}

public class IngameButtonData : Data
{
    public int button_type, need_level, unlock_condition_param, unlock_condition_value, unlock_condtion_type;
    public float need_exp;
    public bool can_play_cinematic;
    public string icon_path = "", title_locale = "";
}

public class LiveOpsResourceData : Data
{
    public int group_id, index, resource_key;
    public string prefab_path = "";
}

public class Locale : Data
{
    public string en = "", ko = "", ja = "", zh_simp = "", zh_trad = "", de = "", fr = "", es = "", po = "", it = "", ru = "", tu = "", th = "",
        id_ = "", ar = "";
}

public class OnboardingConditionData : Data
{
    public int condition_type, param, value;
    public bool show_on_restart;
}

public partial class RemoteConfig : Data
{
    public string value = "";
}

public partial class SoundData : Data
{
    public string path = "";
}

public class SpeechBubbleData : Data
{
    public int group_id;
    public float active_duration, inactive_duration, random;
    public string locale_key = "";
}

public partial class StaticDefine : Data
{
    public string value = "";
}

public class StepTutorialData : Data
{
    public int type;
    public float first_arrow_x, first_arrow_y, second_arrow_x, seconde_arrow_y;
    public string first_step_path = "", second_step_path = "", theme_color = "", third_step_path = "";
}

public class TabViewData : Data
{
    public int GroupID, button_type, content_type, order;
    public bool use_cinematic;
    public string locale_key = "", off_icon_path = "", on_icon_path = "";
}
