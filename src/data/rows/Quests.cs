namespace Corvane.Statics;

public class AttendRewardData : Data
{
    public int day, reward_amount, reward_param, reward_type, step;
}

public class AttendStepABData : Data
{
    public int endless_step;
    public string step_list = "";
}

public class CodexData : Data
{
    public int goal_count, group, order_in_group, reward_amount, reward_param, reward_type, step, type, unit_id;
    public bool show_drop_amount;
}

public class CodexProgressData : Data
{
    public int goal_count, reward_amount, reward_param, reward_type, step;
}

public class MissionCenterMissionData : Data
{
    public int completion_cond_count, completion_cond_param, completion_cond_type, group_id, order, reward_point_amount;
}

public class MissionCenterProgressData : Data
{
    public int group_id, progression_point, progression_type, reward_amount, reward_param, reward_type;
}

public class QuestConditionData : Data
{
    public int condition_type, count, group, param;
}

public class QuestViewData : Data
{
    public bool use_thumbnail_by_param;
    public string any_desc_locale = "", desc_locale = "", detail_locale = "", main_locale = "", sub_locale = "", thumbnail_path = "";
}

public class RenewalQuestData : Data
{
    public int activation_cond_group, completion_cond_count, completion_cond_param, completion_cond_type, group, owner_npc_id, priority,
        reward_param, reward_type, reward_value, unique_id;
    public bool auto_complete, count_since_activation, focus_target_on_activate, show_path_on_activate, show_popup_on_activate, use_guide,
        use_hand_onboarding;
    public string detail_locale = "", main_locale = "", sub_locale = "", thumbnail_path = "";
}
