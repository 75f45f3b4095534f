/*
 * Shows the board of daily presents and plays the stamp on the day just claimed. AttendPopup gets
 * its board and the claim flag through Data. TryRefresh fills the view by Prepare, and OnShow
 * starts the moving part by RefreshDays. The view changes no save data: it reports closing and the
 * wish to see the reward as events, which the popup turns into Hide or a call to its context.
 * During the claim animation the close button is hidden, and the routine has to reach its end to
 * bring it back.
 */
using System.Collections;

namespace Tallgrove.Progress;

/// <summary>One day and what it brings.</summary>
public sealed partial class AttendDayElement : UIBase
{
    private static readonly int TRIGGER_CLAIM = Animator.Hash("claim");
    private static readonly int TRIGGER_APPEAR = Animator.Hash("appear");
    /// <summary>
    /// Indexed by the number of EAttendDayState, so the order must stay that of the enum: 0 locked,
    /// 1 claimable, 2 claimed.
    /// </summary>
    private static readonly int[] s_states = [Animator.Hash("locked"), Animator.Hash("claimable"), Animator.Hash("claimed")];

    [Set]
    private Animator _animator = null!;

    [Set]
    private Label _dayText = null!;

    [Set]
    private Label _dayTextClaimable = null!;

    [Set]
    private List<RewardSlot> _rewardSlots = [];

    public void Init(Action<RewardSlot> onItemClicked) => _rewardSlots.ForEach(slot => slot.Init(onItemClicked));

    public void Release() => _rewardSlots.ForEach(static slot => slot.Release());

    public void SetDay(int day) => _dayText.Text = _dayTextClaimable.Text = LocaleKey.ATTEND_DAY.Locale(day);

    /// <summary>
    /// Slots without a reward are hidden: two rewards in three slots leave the third off. Rewards
    /// beyond the last slot are not shown.
    /// </summary>
    public void SetRewards(IReadOnlyList<RewardInfo> rewards)
    {
        for (var i = 0; i < _rewardSlots.Count; i++)
        {
            _rewardSlots[i].Object.SetActive(i < rewards.Count);
            if (i < rewards.Count)
                _rewardSlots[i].Set(rewards[i]);
        }
    }

    public void SetState(EAttendDayState state) => _animator.SetTrigger(s_states[(int)state]);

    public void Appear() => _animator.SetTrigger(TRIGGER_APPEAR);

    public void Claim() => _animator.SetTrigger(TRIGGER_CLAIM);
}

/// <summary>Seven days, seven presents. Today's is stamped before the eyes of the player.</summary>
public sealed partial class AttendPopupView : ScalingPopupView<PopupViewEmptyContext, AttendPopupView.EEventType>
{
    public enum EEventType
    {
        None = 0,
        Click_Close = 1,
        Request_ShowReward = 2,
    }

    private const double APPEAR_DOMINO_INTERVAL = 0.08;
    /// <summary>
    /// Long enough for the domino to finish first: seven days at 0.08 seconds take 0.56. With the
    /// two waits below, a claim lasts 2.8 seconds before the popup can be closed.
    /// </summary>
    private const double CLAIM_ANIM_DOMINO_WAIT = 1.3;
    private const double CLAIM_ANIM_BEFORE_CLAIM = 1;
    private const double CLAIM_ANIM_AFTER_CLAIM = 0.5;
    private const float DOMINO_SFX_VOLUME = 0.7f;
    private const float DOMINO_SFX_INTERVAL = 0.13f;
    private const float DESC_BUBBLE_Y_OFFSET = 160;
    private const int DOMINO_SFX_COUNT = 4;

    [Set]
    private List<AttendDayElement> _dayElements = [];

    [Set]
    private SceneObject _daysContainer = null!;

    [Set]
    private SceneObject _noneDaysContainer = null!;

    [Set]
    private SceneObject _closeButton = null!;

    [Set]
    private Label _remainingNextStepTimeText = null!;

    [Set]
    private RewardTooltip _tooltip = null!;
    /// <summary>
    /// Both routines are kept so that a new run can take the place of the old one when the days are
    /// refreshed again.
    /// </summary>
    private Routine? _coClaim;
    private Routine? _coDomino;

    protected override void OnInit(PopupViewEmptyContext viewContext)
    {
        _dayElements.ForEach(element => element.Init(slot => _tooltip.Show(slot, _tooltip.Object.Parent!.Rect!, DESC_BUBBLE_Y_OFFSET)));
        _tooltip.Hide();
    }

    protected override void OnRelease() => _dayElements.ForEach(static element => element.Release());

    public void OnClickClose()
    {
        _tooltip.Hide();
        DoEvent(EEventType.Click_Close);
    }

    public void OnClickOutside()
    {
        if (_closeButton.ActiveSelf) // before, a present is being taken
            OnClickClose();
    }

    /// <param name="isClaimAnim">Today's present has just been taken.</param>
    public void Prepare(IAttendBoardView board, bool isClaimAnim)
    {
        // When the last day has just been claimed, the board already counts as full. The days must
        // still be shown for the stamp, so the page for a finished board waits until the animation
        // ends.
        RefreshDaysContainer(board.IsAllClaimed && !isClaimAnim);
        SetCloseButtonActive(!isClaimAnim);
        for (var i = 0; i < _dayElements.Count; i++)
        {
            // Days count from 1, the list from 0.
            _dayElements[i].SetDay(i + 1);
            _dayElements[i].SetRewards(board.GetDayRewards(i + 1));
        }
    }

    public void RefreshDays(IAttendBoardView board, bool isClaimAnim)
    {
        // The save already has today's present as claimed, so the board would show it stamped. It
        // is drawn as locked for now and the animation leads it through the other states. The -1
        // matches no day.
        var claimed = isClaimAnim ? board.CurrentDay : -1;
        for (var i = 0; i < _dayElements.Count; i++)
            _dayElements[i].SetState(i + 1 == claimed ? EAttendDayState.Locked : board.GetDayState(i + 1));
        if (isClaimAnim)
            this.SwapCoroutine(ref _coClaim, Co_ClaimAnim(board));
        // On a finished board the days are hidden and there is nothing to let appear.
        if (_daysContainer.ActiveSelf)
            this.SwapCoroutine(ref _coDomino, Co_DominoAppear());
    }

    public void RefreshDaysContainer(bool isAllClaimed)
    {
        _daysContainer.SetActive(!isAllClaimed);
        _noneDaysContainer.SetActive(isAllClaimed);
    }

    public void SetCloseButtonActive(bool isActive) => _closeButton.SetActive(isActive);

    public void UpdateNextStepTimerText(TimeSpan left) =>
        _remainingNextStepTimeText.Text = LocaleKey.ATTEND_TIME_RESET.Locale(left.GetFormattedTime());

    private IEnumerator Co_DominoAppear()
    {
        StartRoutine(AudioHelper.Co_PlayRow(SoundData.ChainOffer_03, DOMINO_SFX_VOLUME, DOMINO_SFX_COUNT, DOMINO_SFX_INTERVAL));
        foreach (var element in _dayElements)
        {
            element.Appear();
            yield return CoroutineUtil.WaitForSecondsUnscaled(APPEAR_DOMINO_INTERVAL);
        }
    }

    private IEnumerator Co_ClaimAnim(IAttendBoardView board)
    {
        // A day beyond the elements, such as day 8 with seven of them, has nothing to stamp. The
        // steps after this block still run, or the close button would never return.
        if (board.CurrentDay <= _dayElements.Count)
        {
            var element = _dayElements[board.CurrentDay - 1];
            yield return CoroutineUtil.WaitForSecondsUnscaled(CLAIM_ANIM_DOMINO_WAIT);
            // Last among its siblings, the element is drawn over its neighbours while it moves.
            element.Object.SetAsLastSibling();
            element.SetState(EAttendDayState.Claimable);
            AudioHelper.PlaySFX(SoundData.HE_PteroSingleProduct);
            yield return CoroutineUtil.WaitForSecondsUnscaled(CLAIM_ANIM_BEFORE_CLAIM);
            element.Claim();
            AudioHelper.PlaySFX(SoundData.Button_Click);
            yield return CoroutineUtil.WaitForSecondsUnscaled(CLAIM_ANIM_AFTER_CLAIM);
            element.SetState(EAttendDayState.Claimed);
        }
        _tooltip.Hide();
        // Now the page for a finished board may take the place of the days, if this was the last
        // one.
        RefreshDaysContainer(board.IsAllClaimed);
        SetCloseButtonActive(true);
        DoEvent(EEventType.Request_ShowReward);
    }
}

public sealed class AttendPopup
    : PopupBase<AttendPopup.PopupContext, AttendPopupView, PopupViewEmptyContext, AttendPopupView.EEventType, AttendPopup.PopupData>,
        IAutoPlayable
{
    public sealed class PopupContext(Action onRequestShowReward) : PopupContextBase
    {
        public Action OnRequestShowReward => onRequestShowReward;
    }

    /// <summary>
    /// Set by the manager before each Show. TryRefresh refuses to draw as long as there is no
    /// board.
    /// </summary>
    public sealed class PopupData : IPopupData
    {
        public IAttendBoardView? AttendBoardView { get; set; }
        public bool IsClaimAnim { get; set; }

        public void Clear() => (AttendBoardView, IsClaimAnim) = (null, false);
    }

    private TimerToken? _nextStepTimerToken;

    protected override string ViewPrefabPath => "Attend/AttendPopupView";
    protected override string[] AutoPlayButtons => ["_closeButton"];

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        if (Data.AttendBoardView is not { } board)
            return false;
        View.Prepare(board, Data.IsClaimAnim);
        // The old timer goes before a new one is made, so repeated refreshes do not leave two
        // running. On a full board the new one counts down to the end of the day and then calls
        // OnClickOutside, which does not close the popup while a claim is being played.
        StopTimer();
        if (board.IsAllClaimed)
            // the next present comes when this page has gone
            _nextStepTimerToken = GlobalTimer.Subscribe(GameClock.DayEndsAtUtc, View.UpdateNextStepTimerText, View.OnClickOutside);
        return true;
    }

    protected override void OnPrepareAppear(bool skipAnim) => AudioHelper.PlaySFX(SoundData.CardGather1);

    /// <summary>
    /// The animations start here and not in TryRefresh, so a refresh alone does not play the stamp
    /// again.
    /// </summary>
    protected override void OnShow(bool skipAnim)
    {
        if (Data.AttendBoardView is { } board)
            View.RefreshDays(board, Data.IsClaimAnim);
    }

    protected override void OnHide(bool skipAnim)
    {
        StopTimer();
        base.OnHide(skipAnim);
    }

    protected override void OnRelease() => StopTimer();

    /// <summary>
    /// The reward request leaves the popup open behind the result; any other event closes it.
    /// </summary>
    protected override void OnEvent(AttendPopupView.EEventType eventType, object? param)
    {
        if (eventType == AttendPopupView.EEventType.Request_ShowReward)
            Context.OnRequestShowReward();
        else
            Hide();
    }

    /// <summary>
    /// Also called when no timer is running; the token is then null already.
    /// </summary>
    private void StopTimer()
    {
        GlobalTimer.Unsubscribe(_nextStepTimerToken);
        _nextStepTimerToken = null;
    }
}
