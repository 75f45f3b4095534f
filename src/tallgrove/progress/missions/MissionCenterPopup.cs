/*
 * Shows the day's missions and the daily and weekly reward tracks, and passes the player's clicks
 * on to callbacks. MissionCenterPopup takes a MissionCenterInfo from its Data, hands it to
 * View.Refresh and keeps one countdown subscription for each track. The view draws rows and bars
 * from that info, so Refresh has to run before its other drawing methods. Clicks come back through
 * DoEvent to OnEvent, which runs the matching callback. A claimed reward is followed by a full
 * TryRefresh, while a completed mission redraws the rows only and leaves the bars to a coroutine.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>Today above, the week below it, then what to do.</summary>
public sealed partial class MissionCenterPopupView : ScalingPopupView<PopupViewEmptyContext, MissionCenterPopupView.EEventType>
{
    public enum EEventType
    {
        None = 0,
        Click_Close = 1,
        Click_CompleteMission = 2,
        Click_ClaimProgressReward = 3,
        Click_InfoButton = 4,
    }

    private const string MISSION_PATH = "MissionCenter/MissionCenterMission";
    private const string POINT_ICON_PATH = "Icons/Signs/MissionPoint";
    /// <summary>
    /// Used for the icons of each effector and for the row of sounds alike, so that the two stay in
    /// step.
    /// </summary>
    private const int CURRENCY_EFFECT_COUNT = 5;
    private const int WEEKLY_CYCLE_DAYS = 7;
    private const float PROGRESS_ANIM_DURATION = 0.5f;
    private const float DESC_BUBBLE_Y_OFFSET = 40;
    private const float GAUGE_SFX_VOLUME = 0.8f;
    private const float POINT_SFX_VOLUME = 0.6f;
    private const float POINT_SFX_DELAY = 0.5f;
    private const float POINT_SFX_INTERVAL = 0.1f;
    /// <summary>
    /// Counted from the start of the coroutine in unscaled time. The bars then move for
    /// PROGRESS_ANIM_DURATION, so they come to rest about 1.2 seconds after PlayProgress.
    /// </summary>
    private const double PROGRESS_ANIM_DELAY = 0.7;

    private static readonly Vector2 CURRENCY_EFFECT_ICON_SIZE = new(32);

    [Set]
    private MissionCenterProgress _dailyProgress = null!;

    [Set]
    private MissionCenterProgress _weeklyProgress = null!;

    [Set]
    private RectTransform _missionContents = null!;

    [Set]
    private RectTransform _dailyAbsorbTarget = null!;

    [Set]
    private RectTransform _weeklyAbsorbTarget = null!;

    [Set]
    private CurrencyEffector _dailyEffector = null!;

    [Set]
    private CurrencyEffector _weeklyEffector = null!;

    [Set]
    private RewardTooltip _tooltip = null!;

    private Rows<MissionCenterMission> _missions = null!;
    private MissionCenterInfo _info = null!;
    /// <summary>
    /// The bar animation that is under way, or null once it has run to its end. It is kept so that
    /// Refresh and PlayProgress can deal with one that has not finished.
    /// </summary>
    private Routine? _coProgress;

    public MissionCenterProgress DailyRewardProgress => _dailyProgress;
    public MissionCenterProgress WeeklyRewardProgress => _weeklyProgress;

    protected override void OnInit(PopupViewEmptyContext viewContext)
    {
        _missions = new Rows<MissionCenterMission>(Assets.Load<MissionCenterMission>(MISSION_PATH)!, _missionContents.Object);
        _dailyEffector.Init();
        _weeklyEffector.Init();
        _tooltip.Hide();
    }

    public void Refresh(MissionCenterInfo info)
    {
        _info = info;
        // An animation still running would go on writing its in-between points over those that
        // ShowPoints sets below.
        this.ReleaseCoroutine(ref _coProgress);
        // Without a mission group the best is 0. A day worth 100 points ends the daily bar at 100
        // and the weekly bar at 100 * 7 = 700.
        var best = info.MissionGroup?.TotalRewardPoint ?? 0;
        _dailyProgress.Init(info.GetTrack(EMissionCenterProgressionType.Daily), best, OnClickReward);
        _weeklyProgress.Init(info.GetTrack(EMissionCenterProgressionType.Weekly), best * WEEKLY_CYCLE_DAYS, OnClickReward);
        // Has to follow both Init calls: SetPoint works out the fill from the track and maximum
        // stored there, and RefreshRewards walks the rows shown there.
        ShowPoints();
        RefreshMissionCellStates();
    }

    /// <summary>First what can be claimed, last what is done.</summary>
    public void RefreshMissionCellStates()
    {
        var missions = _info.MissionGroup?.GetAllDefs().Select(def => (Def: def, State: _info.GetMissionState(def.ID))) ?? [];
        // OrderBy is stable, so missions of equal rank keep the order of the group: in progress,
        // completed, completable, in progress is shown as third, first, fourth, second.
        _missions.Show(
            missions.OrderBy(static mission =>
                mission.State switch
                {
                    EMissionState.Completable => 0,
                    EMissionState.InProgress => 1,
                    _ => 2,
                }
            ),
            (row, mission) => row.Set(mission.Def, mission.State, _info.GetMissionProgress(mission.Def.ID), OnClickCompleteMission)
        );
    }

    /// <summary>Points fly into both bars, which then grow.</summary>
    public void PlayProgress(Vector3 from)
    {
        // Both effects start from the same place, because a mission's points count for the day and
        // for the week.
        Fly(_dailyEffector, _dailyAbsorbTarget, from);
        Fly(_weeklyEffector, _weeklyAbsorbTarget, from);
        StartRoutine(
            AudioHelper.Co_PlayRow(SoundData.BuyButtonAnimate, POINT_SFX_VOLUME, CURRENCY_EFFECT_COUNT, POINT_SFX_INTERVAL, POINT_SFX_DELAY)
        );
        // The bars still show the old points here; the coroutine takes them from there to the
        // points in _info.
        this.SwapCoroutine(ref _coProgress, Co_ProgressAnim());
    }

    public void OnClickClose()
    {
        _tooltip.Hide();
        DoEvent(EEventType.Click_Close);
    }

    public void OnClickInfoButton() => DoEvent(EEventType.Click_InfoButton);

    private void OnClickCompleteMission(MissionCenterMission row)
    {
        AudioHelper.PlaySFX(SoundData.BestBubbleAppear);
        DoEvent(EEventType.Click_CompleteMission, row);
    }

    /// <summary>
    /// Checks the state at the moment of the click, not the one last drawn. The event carries no
    /// reward, so the callback is not told which one was clicked. Locked and claimed rewards both
    /// open the tooltip.
    /// </summary>
    private void OnClickReward(MissionCenterReward reward)
    {
        if (_info.GetRewardState(reward.Def) == EProgressRewardState.Claimable)
            DoEvent(EEventType.Click_ClaimProgressReward);
        else
            _tooltip.Show(reward.Slot, _tooltip.Object.Parent!.Rect!, DESC_BUBBLE_Y_OFFSET);
    }

    /// <summary>
    /// Puts points and reward states in place at once, straight from _info. It serves a plain
    /// refresh and is also the last step of the animation.
    /// </summary>
    private void ShowPoints()
    {
        _dailyProgress.SetPoint(_info.GetPoint(EMissionCenterProgressionType.Daily));
        _weeklyProgress.SetPoint(_info.GetPoint(EMissionCenterProgressionType.Weekly));
        _dailyProgress.RefreshRewards(_info);
        _weeklyProgress.RefreshRewards(_info);
    }

    private static void Fly(CurrencyEffector effector, RectTransform target, Vector3 from)
    {
        effector.SetAbsorbPoint_FromUI(target.Object.Position);
        effector.SetSpreadPoint_FromUI(from);
        effector.Play(Assets.Load<Sprite>(POINT_ICON_PATH), CURRENCY_EFFECT_ICON_SIZE, CURRENCY_EFFECT_COUNT);
    }

    private IEnumerator Co_ProgressAnim()
    {
        yield return CoroutineUtil.WaitForSecondsUnscaled(PROGRESS_ANIM_DELAY);
        AudioHelper.PlaySFX(SoundData.LP_Gauge, GAUGE_SFX_VOLUME);
        // Read after the wait, so the bars set out from what they show at that moment. With 20
        // shown and 50 in _info, a share of 0.5 gives 35.
        var (daily, weekly) = (_dailyProgress.DisplayedPoint, _weeklyProgress.DisplayedPoint);
        yield return ViewUtil.Run(
            PROGRESS_ANIM_DURATION,
            share =>
            {
                // The goal is read again in each step, so points that are added while the bar
                // moves are taken in.
                _dailyProgress.SetPoint((int)MathF.Round(float.Lerp(daily, _info.GetPoint(EMissionCenterProgressionType.Daily), share)));
                _weeklyProgress.SetPoint((int)MathF.Round(float.Lerp(weekly, _info.GetPoint(EMissionCenterProgressionType.Weekly), share)));
                // Needs the SetPoint calls above, since thresholds are compared with
                // DisplayedPoint.
                _dailyProgress.LightReached();
                _weeklyProgress.LightReached();
            }
        );
        ShowPoints();
        _coProgress = null;
    }
}

public sealed class MissionCenterPopup
    : PopupBase<
        MissionCenterPopup.PopupContext,
        MissionCenterPopupView,
        PopupViewEmptyContext,
        MissionCenterPopupView.EEventType,
        MissionCenterPopup.PopupData
    >,
        IAutoPlayable
{
    /// <param name="onCompleteMission">False: it is not to be claimed.</param>
    public sealed class PopupContext(Func<int, bool> onCompleteMission, Action onClaimProgressReward, Action onClickInfoButton)
        : PopupContextBase
    {
        public Func<int, bool> OnCompleteMission => onCompleteMission;
        public Action OnClaimProgressReward => onClaimProgressReward;
        public Action OnClickInfoButton => onClickInfoButton;
    }

    public sealed class PopupData : IPopupData
    {
        /// <summary>
        /// While this is null, TryRefresh returns false and leaves the view and the timers as they
        /// are.
        /// </summary>
        public MissionCenterInfo? Info { get; set; }
        public DateTime WeeklyResetDate { get; set; }

        public void Clear() => (Info, WeeklyResetDate) = (null, default);
    }

    private TimerToken? _dailyResetTimerToken;
    private TimerToken? _weeklyResetTimerToken;

    protected override string ViewPrefabPath => "MissionCenter/MissionCenterPopupView";

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        if (Data.Info is not { } info)
            return false;
        View.Refresh(info);
        // TryRefresh runs again after a claim, so the old subscriptions go first; otherwise each
        // claim would add two more to the same labels.
        StopResetTimers();
        _dailyResetTimerToken = GlobalTimer.Subscribe(GameClock.DayEndsAtUtc, View.DailyRewardProgress.UpdateResetTimerText);
        _weeklyResetTimerToken = GlobalTimer.Subscribe(Data.WeeklyResetDate, View.WeeklyRewardProgress.UpdateResetTimerText);
        return true;
    }

    protected override void OnPrepareAppear(bool skipAnim) => AudioHelper.PlaySFX(SoundData.CardGather1);

    protected override void OnHide(bool skipAnim)
    {
        StopResetTimers();
        base.OnHide(skipAnim);
    }

    protected override void OnRelease() => StopResetTimers();

    protected override void OnEvent(MissionCenterPopupView.EEventType eventType, object? param)
    {
        switch (eventType)
        {
            case MissionCenterPopupView.EEventType.Click_Close:
                Hide();
                break;
            case MissionCenterPopupView.EEventType.Click_InfoButton:
                Context.OnClickInfoButton();
                break;
            case MissionCenterPopupView.EEventType.Click_ClaimProgressReward:
                Context.OnClaimProgressReward();
                // The claim changes reward states but plays no flight of points, so everything is
                // simply drawn again.
                TryRefresh();
                break;
            // The guard itself runs the callback, so the mission is completed while the case is
            // being chosen. If it returns false, no other case matches and the view stays
            // unchanged.
            case MissionCenterPopupView.EEventType.Click_CompleteMission
                when param is MissionCenterMission row && Context.OnCompleteMission(row.Def.ID):
                var from = row.RewardIconRTF.Object.Position;
                // The icon's position is taken before this call, because the rows are sorted anew
                // and the clicked one may then show another mission. A full Refresh here would set
                // the bars to the new points at once and leave nothing to animate.
                View.RefreshMissionCellStates();
                View.PlayProgress(from);
                break;
        }
    }

    /// <summary>
    /// Clears the tokens after use, so that OnRelease following OnHide does not hand in the same
    /// ones again.
    /// </summary>
    private void StopResetTimers()
    {
        GlobalTimer.Unsubscribe(_dailyResetTimerToken);
        GlobalTimer.Unsubscribe(_weeklyResetTimerToken);
        (_dailyResetTimerToken, _weeklyResetTimerToken) = (null, null);
    }
}
