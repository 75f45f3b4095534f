/*
 * Fills a quest page with texts, pictures, progress and reward, and turns its clicks into events.
 * SetQuestPopupInfo is the way in: it stores what later clicks need, then draws. A click goes
 * through DoEvent to the popup's OnEvent, which calls Answer with the quest's ID and hides the
 * page. Only the guide event does more than close: it runs the callback that the popup got in its
 * context.
 */
namespace Tallgrove.Progress;

/// <summary>A page of a picture book: who asks, what to do, and what it brings.</summary>
public sealed partial class QuestPopupViewV2 : ScalingPopupView<PopupViewEmptyContext, QuestPopupViewV2.EEvent>, IQuestPopupView
{
    public enum EEvent
    {
        None = 0,
        Click_Guide = 1,
        Click_Close = 3,
    }

    [Set]
    private RewardTooltip? _rewardTooltip = null;
    /// <summary>
    /// Kept with the reward type from the last SetQuestPopupInfo, because the click handlers run
    /// later and do not get the quest.
    /// </summary>
    private bool _withForcedGuide;
    private ERewardType _rewardType = ERewardType.None;

    public void SetQuestPopupInfo(QuestInst quest, bool withForcedGuide)
    {
        (_withForcedGuide, _rewardType) = (withForcedGuide, quest.Reward.Type);
        ShowTexts(quest);
        ShowPictures(quest);
        var hasGuide = QuestHelper.HasAvailableGuide(quest);
        BTN_Guide.Interactable = hasGuide;
        GO_GuideIcon.SetActive(hasGuide);
        // IsRune reads _rewardType, so the fields must be set before this step. Rewards other than
        // the two rune kinds have no tooltip, and their button does not react.
        BTN_RewardTooltip.Interactable = IsRune;
        // The tooltip may still be open from the quest shown before.
        HideTooltip();
    }

    public void OnClickGuide() => DoEvent(EEvent.Click_Guide);

    /// <summary>
    /// With a forced guide the close button counts as the guide button, so closing still leads to
    /// the place. A click outside does not.
    /// </summary>
    public void OnClickClose() => DoEvent(_withForcedGuide ? EEvent.Click_Guide : EEvent.Click_Close);

    /// <summary>Sends him nowhere.</summary>
    public void OnClickOutside() => DoEvent(EEvent.Click_Close);

    public void OnClickRewardTooltip()
    {
        if (_rewardType == ERewardType.Stone)
            _rewardTooltip.Alive()?.Show(LocaleKey.ITEM_RUNESTONE_1, LocaleKey.ITEM_RUNESTONE_1_DESC);
        else if (_rewardType == ERewardType.ChapterItem)
            _rewardTooltip.Alive()?.Show(LocaleKey.ITEM_RUNESTONE_2, LocaleKey.ITEM_RUNESTONE_2_DESC);
    }

    public void HideTooltip() => _rewardTooltip.Alive()?.Hide();

    private bool IsRune => _rewardType is ERewardType.Stone or ERewardType.ChapterItem;

    private void ShowTexts(QuestInst quest)
    {
        // A kind without a row gives null here, and the texts then rest on the quest's own keys
        // alone.
        var kind = StaticsQuestView.Get((int)quest.CompletionType)?.RawData;
        TMP_MainTitle.Text = Text(quest.MainLocaleKey, kind?.main_locale);
        TMP_SubTitle.Text = SubTitle(quest, kind?.sub_locale);
        TMP_Detail.Text = Text(quest.DetailLocaleKey, kind?.detail_locale);
        TMP_GoalDescription.Text = quest.CommonDescription;
        var land = QuestHelper.DescribeLand(quest);
        // The place is left blank when the description already contains the land's name, so that
        // it is not told twice.
        TMP_Place.Text = quest.CommonDescription.Contains(land, StringComparison.Ordinal) ? "" : land;
        TMP_RewardCount.Text = $"x{quest.Reward.Value.ToStringWithUnit()}";
        TMP_Progress.Text = $"{quest.CompletionProgressionCount}/{quest.CompletionFulfillmentCount}";
        // A goal below 1 would mean dividing by zero, so the bar stays empty. The cast keeps the
        // fraction: 3 of 4 fills 0.75, where whole numbers would give 0.
        IMG_Progress.FillAmount =
            quest.CompletionFulfillmentCount < 1 ? 0 : (float)quest.CompletionProgressionCount / quest.CompletionFulfillmentCount;
        LocaleHelper.Localize(TMP_Button, LocaleKey.QUEST_OK);
    }

    private void ShowPictures(QuestInst quest)
    {
        var goal = QuestUIHelper.GetThumbnail(quest.CompletionType, quest.CompletionParam);
        IMG_GoalIcon.Sprite = goal;
        // The goal's picture stands in both when the quest names no picture of its own and when
        // the named one does not load.
        IMG_QuestIcon.Sprite = quest.ThumbnailPath == "" ? goal : Assets.Load<Sprite>(quest.ThumbnailPath) ?? goal;
        IMG_RewardIcon.Sprite = QuestUIHelper.GetRewardThumbnail(quest.Reward.Type, quest.Reward.Param);
    }

    /// <summary>
    /// The quest's own key goes first, then the key of its kind; with neither the text is blank.
    /// </summary>
    private static string Text(string own, string? kind) =>
        own != "" ? own.Locale()
        : string.IsNullOrEmpty(kind) ? ""
        : kind.Locale();

    /// <summary>Whom or what it is about.</summary>
    private static string SubTitle(QuestInst quest, string? kind) =>
        quest.SubLocaleKey != ""
            ? quest.SubLocaleKey.Locale()
            : quest.CompletionType switch
            {
                EGlobalEventType.Collect
                or EGlobalEventType.Move_to_Building
                or EGlobalEventType.Kill_SpecificEnemy
                or EGlobalEventType.Upgrade_SpecificAbility
                or EGlobalEventType.Build
                or EGlobalEventType.FindNPC => quest.CompletionType.GetParamAsDescStr(quest.CompletionParam),
                EGlobalEventType.Farm_UpgradeAnyBySpecificFarm => DataBase.Get<FarmData>(quest.CompletionParam) is { } farm
                && DataBase.Get<BuildingData>(farm.building_id) is { } building
                    ? building.name_locale.Locale()
                    : "",
                _ => Text("", kind),
            };
}

public sealed class QuestPopupV2 : QuestPopupBase<QuestPopupV2.PopupContext, QuestPopupViewV2, QuestPopupViewV2.EEvent>
{
    public sealed class PopupContext(Action<int> onClickGuide) : PopupContextBase
    {
        public Action<int> OnClickGuide => onClickGuide;
    }

    protected override string ViewPrefabPath => "Prefab/UI/QuestPopupViewV2";

    /// <summary>
    /// Other events need no answer here, since the base hides the popup after each one.
    /// </summary>
    protected override void Answer(QuestPopupViewV2.EEvent eventType, int questID)
    {
        if (eventType == QuestPopupViewV2.EEvent.Click_Guide)
            Context.OnClickGuide(questID);
    }
}
