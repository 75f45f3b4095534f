/*
 * Draws one mission of an event with its rewards, progress and button. Init binds the data and the
 * callback and must come first, as Refresh and RefreshTime read Data. Refresh decides from the
 * mission's kind and state which parts are visible, and RefreshTime then only fills in the
 * countdowns. Claiming and watching a video both end in the same callback, which receives the
 * pressed object.
 */
using System.Numerics;

namespace Tallgrove.LiveOps;

/// <summary>One thing to do, and its presents.</summary>
public sealed partial class LiveOpsMissionCellView : UIBase
{
    private const float REWARD_WIDTH = 100;

    private static readonly LogClassPrinter s_logger = new(nameof(LiveOpsMissionCellView), "FFD580");

    [Set]
    private List<RewardView> _rewardViews = [];

    [Set]
    private RVCostView _rvCostView = null!;

    private Action<SceneObject>? _onReceiveClicked;

    public ILiveOpsMissionCellViewData Data { get; private set; } = null!;

    /// <param name="onReceiveClicked">Claimed, or the video is wanted.</param>
    public void Init(ILiveOpsMissionCellViewData data, ERewardedPlacement placement, Action<SceneObject> onReceiveClicked)
    {
        (Data, _onReceiveClicked) = (data, onReceiveClicked);
        _rvCostView.TrackAnalyticsPlacement($"{placement}");
        _rvCostView.SetOnClickListener(() => onReceiveClicked(_rvCostView.Object));
        // Lays the rewards out from the container's left edge, taking its centre as zero. In a
        // container 300 wide they stand at -150, -50 and 50.
        for (var i = 0; i < _rewardViews.Count; i++)
            _rewardViews[i].SelfRTF.AnchoredPosition = new Vector2(i * REWARD_WIDTH - RTF_RewardContainer.Width / 2, 0);
    }

    public void Refresh()
    {
        // A finished mission of type Event disappears; the other types stay, finished or not.
        Object.SetActive(Data.MissionType != EEventMissionType.Event || !Data.IsFinished);
        TMP_MissionDesc.Text = Describe();
        RefreshRewards();
        var (isRepeated, isVideo, canExchange) = (Data.IsRepeated(), Data.IsVideo(), Data.CanExchange());
        // Only a repeated mission can be done and waiting for its reset: a video mission when no
        // videos are left, any other once its reward is taken.
        var isDone = isRepeated && (isVideo ? !Data.HasVideosLeft() : Data.HasRewarded);
        _rvCostView.Object.SetActive(isVideo && !isDone);
        CLS_Reset.GO_Self.SetActive(isDone);
        BTN_Receive.Object.SetActive(canExchange);
        GO_RedDot.SetActive(canExchange);
        // Dimmed means still in progress: nothing to claim, no video to offer, and not waiting for
        // a reset.
        GO_Dimmed.SetActive(!canExchange && !isVideo && !isDone);
        GO_RefreshText.SetActive(isVideo || Data.IsFree());
        GO_MissionGauge.SetActive(!isVideo && !Data.IsFree());
        // The text shows videos left out of the total: with a target of 5 and 2 watched, 3 and 5.
        if (isVideo)
            LocaleHelper.Localize(
                TMP_RefreshDesc,
                LocaleKey.EASTER_REMAIN_COUNT,
                Data.CurTargetCount - Data.CurAdsWatchCount,
                Data.CurTargetCount
            );
        TMP_Gauge.Write($"{Data.CurProgressionCount} / {Data.CurTargetCount}");
        // The cast comes before the division, so 2 of 5 gives 0.4 and not 0. A target of 0 shows a
        // full bar instead of dividing by zero.
        SLD_MissionGauge.Value = Data.CurTargetCount > 0 ? (float)Data.CurProgressionCount / Data.CurTargetCount : 1;
    }

    private string Describe()
    {
        if (Data.CompletionCondType == EGlobalEventType.RewardVideo)
            return LocaleKey.EASTER_MISSION_RV.Locale();
        // With no condition to count, the text depends on the mission type alone.
        if (Data.CompletionCondType == EGlobalEventType.Unknown)
            return Data.MissionType switch
            {
                EEventMissionType.Daily => LocaleKey.EASTER_MISSION_ATTENDANCE.Locale(),
                EEventMissionType.Weekly => LocaleKey.EASTER_WEEKLY_FREE_MISSION.Locale(),
                _ => "-",
            };
        if (StaticsQuestView.Get((int)Data.CompletionCondType) is { } view)
            return QuestHelper.Describe(view, Data.CompletionCondType, Data.CompletionCondParam, Data.CurTargetCount);
        s_logger.Warning(nameof(Describe), $"[{Data.CompletionCondType}] QuestViewDef is null. (ID: {Data.GroupID})");
        return "-";
    }

    private void RefreshRewards()
    {
        // The views are fixed by the layout, and the loop below indexes both lists alike. On a
        // mismatch all rewards are left as they were.
        if (Data.RewardInfos.Count != _rewardViews.Count)
        {
            s_logger.Error(
                nameof(RefreshRewards),
                $"Group({Data.GroupID}, {Data.CompletionCondType})'s _rewardViews.Count={_rewardViews.Count}와 보상 "
                    + $"개수={Data.RewardInfos.Count}가 일치하지 않습니다."
            );
            return;
        }
        for (var i = 0; i < _rewardViews.Count; i++)
            _rewardViews[i].Set(Data.RewardInfos[i]);
    }

    /// <param name="remain">Until the mission comes anew.</param>
    public void RefreshTime(TimeSpan remain)
    {
        if (!Data.IsRepeated())
            return;
        // A video mission uses this label for its count, so the time is written here only for free
        // missions.
        if (Data.IsFree())
            LocaleHelper.Localize(TMP_RefreshDesc, LocaleKey.EASTER_REFRESH_TIME, remain.GetFormattedTime());
        // Refresh switches this panel on, so it has to run before the countdown can appear.
        if (CLS_Reset.GO_Self.ActiveSelf)
            LocaleHelper.Localize(CLS_Reset.TMP_ResetRemainTime, LocaleKey.RESET_REMAIN_TIME, remain.GetFormattedTime());
    }

    /// <summary>
    /// The video button doesn't come through here; it has its own listener from Init.
    /// </summary>
    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_Receive)
            _onReceiveClicked?.Invoke(button.Object);
    }
}
