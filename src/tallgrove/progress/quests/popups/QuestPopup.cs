/*
 * Shows a single quest with its goal, progress and reward, and turns a tap into an event.
 * SetQuestPopupInfo fills the view and keeps two flags, OnClickClose picks the event from them,
 * and QuestPopup.Answer hands it to the callbacks in PopupContext. The info has to be set before a
 * tap, as the flags decide what the tap means.
 */
namespace Tallgrove.Progress;

/// <summary>One quest on one page: whom, how often, what for.</summary>
public sealed partial class QuestPopupView : ScalingPopupView<PopupViewEmptyContext, QuestPopupView.EEvent>, IQuestPopupView
{
    public enum EEvent
    {
        None = 0,
        Click_Guide = 1,
        Click_Complete = 2,
        Click_Close = 3,
    }

    [Set]
    private Sprite _completeSprite = null!;

    [Set]
    private Sprite _okSprite = null!;

    [Set]
    private ProgressView _progressView = null!;

    [Set]
    private Image _buttonImage = null!;
    private bool _withForcedGuide;
    /// <summary>
    /// Taken when the page is filled. Progress made while it is open changes neither the button nor
    /// the event until SetQuestPopupInfo runs again.
    /// </summary>
    private bool _achieved;

    public void SetQuestPopupInfo(QuestInst quest, bool withForcedGuide)
    {
        (_withForcedGuide, _achieved) = (withForcedGuide, quest.CompletionFulfilled);
        IMG_ConditionIcon.Sprite = QuestUIHelper.GetThumbnail(quest.CompletionType, quest.CompletionParam);
        IMG_RewardIcon.Sprite = QuestUIHelper.GetRewardThumbnail(quest.Reward.Type, quest.Reward.Param);
        TMP_ConditionTitle.Text = quest.Title;
        TMP_ConditionDesc.Text = quest.Description;
        TMP_RewardCount.Text = $"x{quest.Reward.Value}";
        _progressView.Text = $"{quest.CompletionProgressionCount}/{quest.CompletionFulfillmentCount}";
        // 3 of 5 gives 0.6. Max keeps a needed count of 0 from dividing by zero: 0 of 0 gives 0.
        _progressView.Progress = (float)quest.CompletionProgressionCount / Math.Max(quest.CompletionFulfillmentCount, 1);
        LocaleHelper.Localize(TMP_Button, _achieved ? LocaleKey.QUEST_COMPLETE : LocaleKey.QUEST_OK);
        _buttonImage.Sprite = _achieved ? _completeSprite : _okSprite;
        BTN_Guide.Object.SetActive(QuestHelper.HasGuide(quest.CompletionType));
    }

    public void OnClickGuide() => DoEvent(EEvent.Click_Guide);

    /// <summary>
    /// A fulfilled quest is claimed even if a guide is forced. A forced guide turns closing an
    /// unfinished quest into a click on the guide.
    /// </summary>
    public void OnClickClose() =>
        DoEvent(
            _achieved ? EEvent.Click_Complete
            : _withForcedGuide ? EEvent.Click_Guide
            : EEvent.Click_Close
        );
}

public sealed class QuestPopup : QuestPopupBase<QuestPopup.PopupContext, QuestPopupView, QuestPopupView.EEvent>
{
    public sealed class PopupContext(Action<int> onClickGuide, Action<int> onClickComplete, Action<int> onRemoveQuestCard)
        : PopupContextBase
    {
        public Action<int> OnClickGuide => onClickGuide;
        public Action<int> OnClickComplete => onClickComplete;
        public Action<int> OnRemoveQuestCard => onRemoveQuestCard;
    }

    protected override string ViewPrefabPath => "Prefab/UI/QuestPopupView";

    /// <summary>
    /// Click_Close has no branch, so closing an unfinished quest calls none of the callbacks.
    /// </summary>
    protected override void Answer(QuestPopupView.EEvent eventType, int questID)
    {
        if (eventType == QuestPopupView.EEvent.Click_Guide)
            Context.OnClickGuide(questID);
        else if (eventType == QuestPopupView.EEvent.Click_Complete)
        {
            // The claim comes before the removal, so the card is still in place while
            // OnClickComplete begins.
            Context.OnClickComplete(questID);
            Context.OnRemoveQuestCard(questID);
        }
    }
}
