namespace Tallgrove.Progress;

/// <summary>A quest as it is written.</summary>
public sealed class QuestDef(RenewalQuestData rawData) : DefBase<RenewalQuestData>(rawData)
{
    /// <summary>By this number everybody knows the quest; the id only names its row.</summary>
    public int UniqueID => _rawData.unique_id;
    public int ActivationCondGroupID => _rawData.activation_cond_group;
    public int CompletionCondTypeValue => _rawData.completion_cond_type;
    public int CompletionCondParam => _rawData.completion_cond_param;
    public int CompletionCondCount => _rawData.completion_cond_count;

    /// <summary>False: what was done before it began counts too.</summary>
    public bool CountSinceActivation => _rawData.count_since_activation;

    /// <summary>Pays as soon as it is fulfilled. Others wait for their player.</summary>
    public bool AutoComplete => _rawData.auto_complete;
    public int RewardTypeValue => _rawData.reward_type;
    public int RewardParam => _rawData.reward_param;
    public int RewardValue => _rawData.reward_value;

    /// <summary>Who hands it out. 0 or less: nobody.</summary>
    public int OwnerNpcID => _rawData.owner_npc_id;

    /// <summary>The smallest stands first.</summary>
    public int Priority => _rawData.priority;
    public bool FocusTargetOnActivate => _rawData.focus_target_on_activate;
    public bool ShowPathOnActivate => _rawData.show_path_on_activate;
    public bool ShowPopupOnActivate => _rawData.show_popup_on_activate;
    public bool UseGuide => _rawData.use_guide;
    public bool UseHandOnboarding => _rawData.use_hand_onboarding;
    public string MainLocaleKey => _rawData.main_locale;
    public string SubLocaleKey => _rawData.sub_locale;
    public string DetailLocaleKey => _rawData.detail_locale;
    public string ThumbnailPath => _rawData.thumbnail_path;
}

public sealed class StaticsQuest : StaticsBase<StaticsQuest, QuestDef, RenewalQuestData>
{
    protected override QuestDef GenerateDef(RenewalQuestData rawData) => new(rawData);
}

/// <summary>How a kind of goal is described. Its id is the kind of event.</summary>
public sealed class QuestViewDef(QuestViewData rawData) : DefBase<QuestViewData>(rawData)
{
    /// <summary>{0} stands for how many, {1} for what.</summary>
    public string DescLocaleKey => _rawData.desc_locale;

    /// <summary>The same for a goal that any of the kind fulfils. None: one text says both.</summary>
    public string AnyDescLocaleKey => _rawData.any_desc_locale;
    public string ThumbnailPath => _rawData.thumbnail_path;
    public bool UseThumbnailByParam => _rawData.use_thumbnail_by_param;
}

public sealed class StaticsQuestView : StaticsBase<StaticsQuestView, QuestViewDef, QuestViewData>
{
    protected override QuestViewDef GenerateDef(QuestViewData rawData) => new(rawData);
}
