/*
 * Gathers rows that serve the game as a whole: test groups, analytics switches, coupons, event
 * conditions, buttons and tabs, translations, tutorials and settings held as text. They are
 * independent of one another in code, with no references between the types and no behaviour of
 * their own. Changing the type of a field therefore affects the code that reads it, but no other
 * row here.
 */
namespace Corvane.Statics;

public class ABTestData : Data
{
    public int ability_cost_group;
    public int ability_value_group;
    public int ally_atk_group;
    public int ally_skill_group;
    public int ally_tag_group;
    public int ally_upgrade_group;
    public int enemy_unit_group;
    public int gacha_reward_group;
    public int level_exp_group;
    public int skill_effect_group;
}

public partial class AnalyticsV3Config : Data
{
    /// <summary>
    /// A number and not a bool, so C# won't take it as a condition by itself; a reader has to
    /// compare it, and decide what values other than 0 and 1 mean.
    /// </summary>
    public int enable;
    public int event_type;
    public int target_country_type;
}

public partial class AnalyticsV3RVConfig : Data
{
    public int enable;
}

public class CouponData : Data
{
    public int group_id;
    public int reward_group_id;
    /// <summary>
    /// Kept exactly as it was put in; this type neither decrypts nor checks it.
    /// </summary>
    public string encrypted_code = "";
}

public class CouponRewardData : Data
{
    public int group_id;
    public int reward_amount;
    public int reward_param;
    public int reward_type;
}

public class EventConditionData : Data
{
    public int event_param;
    public int event_type;
    public int group_id;
    public int min_event_count;
}

public class IngameButtonData : Data
{
    public int button_type;
    public int need_level;
    public int unlock_condition_param;
    public int unlock_condition_value;
    public int unlock_condtion_type;
    public float need_exp;
    public bool can_play_cinematic;
    public string icon_path = "";
    public string title_locale = "";
}

public class LiveOpsResourceData : Data
{
    public int group_id;
    public int index;
    public int resource_key;
    public string prefab_path = "";
}

/// <summary>
/// One row holds a text in all its languages, one field for each. A missing translation is empty
/// and not null, so a fallback written with ?? would never be taken; test for an empty string
/// instead.
/// </summary>
public class Locale : Data
{
    public string en = "";
    public string ko = "";
    public string ja = "";
    public string zh_simp = "";
    public string zh_trad = "";
    public string de = "";
    public string fr = "";
    public string es = "";
    public string po = "";
    public string it = "";
    public string ru = "";
    public string tu = "";
    public string th = "";
    public string id_ = "";
    public string ar = "";
}

public class OnboardingConditionData : Data
{
    public int condition_type;
    public int param;
    public int value;
    public bool show_on_restart;
}

public partial class RemoteConfig : Data
{
    /// <summary>
    /// Text whatever it stands for: a number or a flag has to be parsed by the reader, best with a
    /// fixed culture so that 0.5 means the same on every machine.
    /// </summary>
    public string value = "";
}

public partial class SoundData : Data
{
    public string path = "";
}

public class SpeechBubbleData : Data
{
    public int group_id;
    public float active_duration;
    public float inactive_duration;
    public float random;
    public string locale_key = "";
}

public partial class StaticDefine : Data
{
    public string value = "";
}

public class StepTutorialData : Data
{
    public int type;
    public float first_arrow_x;
    public float first_arrow_y;
    public float second_arrow_x;
    public float seconde_arrow_y;
    public string first_step_path = "";
    public string second_step_path = "";
    public string theme_color = "";
    public string third_step_path = "";
}

public class TabViewData : Data
{
    /// <summary>
    /// Cased unlike the group_id of other rows here, and C# tells the two spellings apart.
    /// </summary>
    public int GroupID;
    public int button_type;
    public int content_type;
    public int order;
    public bool use_cinematic;
    public string locale_key = "";
    public string off_icon_path = "";
    public string on_icon_path = "";
}
