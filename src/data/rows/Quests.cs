/*
 * Holds the rows for attendance rewards, codex goals, mission centre progress, quests and their
 * conditions, as plain types derived from Data. There is no method here that checks, links or
 * changes a value, so every rule about them has to be kept by the code that fills and reads the
 * rows. A number left out stays 0, a bool false and a text empty, so such a field can't be told
 * from one set to that value.
 */
namespace Corvane.Statics;

public class AttendRewardData : Data
{
    public int day;
    public int reward_amount;
    public int reward_param;
    public int reward_type;
    public int step;
}

public class AttendStepABData : Data
{
    public int endless_step;
    /// <summary>
    /// One string stands for the whole list. Splitting it is the reader's work, and so is deciding
    /// what an empty one means.
    /// </summary>
    public string step_list = "";
}

public class CodexData : Data
{
    public int goal_count;
    public int group;
    public int order_in_group;
    public int reward_amount;
    public int reward_param;
    public int reward_type;
    public int step;
    public int type;
    public int unit_id;
    public bool show_drop_amount;
}

public class CodexProgressData : Data
{
    public int goal_count;
    public int reward_amount;
    public int reward_param;
    public int reward_type;
    public int step;
}

public class MissionCenterMissionData : Data
{
    public int completion_cond_count;
    public int completion_cond_param;
    public int completion_cond_type;
    public int group_id;
    public int order;
    public int reward_point_amount;
}

public class MissionCenterProgressData : Data
{
    public int group_id;
    public int progression_point;
    public int progression_type;
    public int reward_amount;
    public int reward_param;
    public int reward_type;
}

/// <summary>
/// Nothing makes group unique, so several rows can carry the same number and be read together as
/// one set.
/// </summary>
public class QuestConditionData : Data
{
    public int condition_type;
    public int count;
    public int group;
    public int param;
}

public class QuestViewData : Data
{
    public bool use_thumbnail_by_param;
    public string any_desc_locale = "";
    public string desc_locale = "";
    public string detail_locale = "";
    public string main_locale = "";
    public string sub_locale = "";
    public string thumbnail_path = "";
}

public class RenewalQuestData : Data
{
    /// <summary>
    /// Activation is held as a group number, completion as one type, param and count in the row
    /// itself, so a row has room for just one completion condition.
    /// </summary>
    public int activation_cond_group;
    public int completion_cond_count;
    public int completion_cond_param;
    public int completion_cond_type;
    public int group;
    public int owner_npc_id;
    public int priority;
    public int reward_param;
    public int reward_type;
    public int reward_value;
    public int unique_id;
    public bool auto_complete;
    public bool count_since_activation;
    public bool focus_target_on_activate;
    public bool show_path_on_activate;
    public bool show_popup_on_activate;
    public bool use_guide;
    public bool use_hand_onboarding;
    public string detail_locale = "";
    public string main_locale = "";
    public string sub_locale = "";
    public string thumbnail_path = "";
}
