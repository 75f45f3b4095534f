/*
 * Shows one quest as a pooled card that slides in, follows its place in the list, fills its bar
 * and finally turns into a present to be claimed. Init binds a quest and the list's callbacks, and
 * Release stops all movement and unbinds them. The coroutine fields also serve as state: a running
 * slide or fade decides what other movements may do. ShowComplete makes the card claimable, Claim
 * locks it and plays it out, and the callbacks tell the list when each step has ended. Older and
 * second version share the code and differ through _isUIV2, above all in when the quest is paid.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>What a card tells the list that it lies in. All speak of a quest by its number.</summary>
public sealed record QuestCardCallbacks(
    Action<int> OnClickActive,
    Action<int>? OnClickPopup,
    Action<int> OnFadeOutDone,
    Action<int> OnComplete,
    Action<int> OnSlideInDone,
    Action<int> OnCompleteQuestDEV,
    Action<int> OnShowCompleteDone,
    Action<int> OnReceiveStartedV2
);

/// <summary>One quest on the main screen: what to do and how far it is. Once it is done the card is its present.</summary>
public sealed partial class QuestCard : UIBase, IAutoPlayable, IPoolObject
{
    private const float SLIDE_IN_TIME = 0.3f;
    private const float SLIDE_IN_DONE_WAIT_TIME = 1;
    private const float V2_SLIDE_IN_DONE_WAIT_TIME = 0.15f;
    private const float MOVE_TO_TIME = 0.6f;
    private const float REFRESH_PROGRESS_TIME = 0.3f;
    private const float COMPLETE_TIME = 1;
    private const float FADE_OUT_TIME = 0.2f;
    private const float V2_SCALE_CHANGE_TIME = 0.2f;
    private const float DEV_DOUBLE_CLICK_TIME = 0.5f;

    private static readonly int IS_RECEIVED = Animator.Hash("IsReceived");

    [Set]
    private ProgressView _progressView = null!;

    [Set]
    private OnboardingGuideHands? _guideHand = null;

    [Set]
    private Button? _buttonGuide = null;

    [Set]
    private Animator? _animator = null;

    [Set]
    private bool _isUIV2 = false;

    [Set]
    private float _receiveAnimationTime = 0.92f;

    [Set]
    private Vector2 _subQuestScale = new(0.9f);

    [Set]
    private Vector2 _mainQuestScale = new(1.07f, 1.15f);

    [Set]
    private Curve _slideCurve = null!;

    [Set]
    private Curve _moveToCurve = null!;

    [Set]
    private Curve _refreshProgressCurve = null!;

    [Set]
    private Curve _fadeOutCurve = null!;

    [Set]
    private Curve _completeCanvasGroupAlphaCurve = null!;

    [Set]
    private Curve _completeTextScaleCurve = null!;

    [Set]
    private Curve _checkScaleCurve = null!;

    [Set]
    private Curve _receiveAlphaCurve = null!;

    /// <summary>
    /// Null while the card is not bound to a quest; the number then reads -1.
    /// </summary>
    private IQuestViewInst? _viewInst;
    private QuestCardCallbacks? _callbacks;
    /// <summary>
    /// The count last written on the label, by which RefreshProgress sees whether anything has
    /// changed.
    /// </summary>
    private int _progressionCount;
    /// <summary>
    /// Set by the claim and cleared by the next Init, so a claimed card takes no further press.
    /// </summary>
    private bool _isLockButton;
    private bool _isExpanded;
    /// <summary>
    /// Where the scale is heading, not where it is now. The heights below use it, so the list can
    /// lay out the final size while the card still grows.
    /// </summary>
    private Vector2 _targetScale = Vector2.One;
    /// <summary>
    /// Read anew at each step of the slide, so MoveTo can redirect a card on its way.
    /// </summary>
    private Vector2 _slideTargetPosition;
    private Routine? _coMoveTo;
    private Routine? _coSlideIn;
    private Routine? _coRefreshProgress;
    private Routine? _coShowComplete;
    private Routine? _coFadeOut;
    private Routine? _coChangeScale;
    private double DEV_lastClickTime;

    // ---- what the list asks

    public bool IsValid => _viewInst is not null;
    public int UniqueID => _viewInst?.UniqueID ?? -1;
    /// <summary>
    /// The quest's own priority without the card's state. A quest of priority 30 that can be
    /// claimed has -1 as Priority but still 30 here. An unbound card goes last.
    /// </summary>
    public int BasePriority => _viewInst?.Priority ?? int.MaxValue;

    /// <summary>The smallest stands first: who comes in, then who can be claimed.</summary>
    public int Priority =>
        _viewInst is null ? 0
        : IsSlidingIn ? -2
        : IsClaimable ? -1
        : _viewInst.Priority;

    public EGlobalEventType CompletionType => _viewInst?.CompletionType ?? EGlobalEventType.Unknown;
    public int CompletionParam => _viewInst?.CompletionParam ?? -1;
    /// <summary>
    /// Follows from ShowComplete and not from the quest, so a quest can be fulfilled a little
    /// before its card is claimable.
    /// </summary>
    public bool IsClaimable { get; private set; }
    /// <summary>
    /// Stays true during the wait after the card has arrived, until the list is told.
    /// </summary>
    public bool IsSlidingIn => _coSlideIn is not null;
    public bool IsGuideHandShowing => _guideHand is { IsShowing: true };

    /// <summary>Newcomers see at once where a present is taken.</summary>
    public bool WantsHandAtOnce => _viewInst is { Use_Hand_Onboarding: true };
    public float ActiveHeight => RTF_Active.Height * _targetScale.Y;
    public float CompleteHeight => RTF_Complete.Height * _targetScale.Y;

    public OnboardingInfo GetOnboardingInfo() => new(RTF_SpreadPoint, BTN_Complete.Press);

    // ---- a quest comes and goes

    public void Init(IQuestViewInst quest, QuestCardCallbacks callbacks)
    {
        (_viewInst, _callbacks, IsClaimable, _isLockButton, _isExpanded) = (quest, callbacks, false, false, false);
        // A card from the pool may still show the present of its last quest, so both faces are put
        // back.
        BTN_Active.Object.SetActive(true);
        BTN_Complete.Object.SetActive(false);
        ShowDetails();
        CVG_Self.Alpha = CVG_Complete.Alpha = 1;
        SetScale(_isUIV2 ? _subQuestScale : Vector2.One);
        ShowPictures(quest);
        WriteProgress(quest);
        // Set directly, so that the bar does not run from the last quest's value to this one's.
        _progressView.Progress = Share(quest);
        TMP_DevID.Object.SetActive(BuildSetting.IS_DEV);
        TMP_DevID.Text = $"ID : {quest.UniqueID}";
        if (_buttonGuide.Exists())
        {
            // Removing first keeps it at one listener, even if Init runs twice without a Release
            // between.
            _buttonGuide.Clicked.Remove(OnClickGuide);
            _buttonGuide.Clicked.Add(OnClickGuide);
        }
        HideGuideHand();
    }

    public void Release()
    {
        // Stopped before quest and callbacks are dropped, so no movement goes on for an unbound
        // card. A second call finds nothing left to stop.
        ReadOnlySpan<Routine?> routines = [_coMoveTo, _coSlideIn, _coRefreshProgress, _coShowComplete, _coFadeOut, _coChangeScale];
        foreach (var routine in routines)
            routine?.Stop();
        (_coMoveTo, _coSlideIn, _coRefreshProgress, _coShowComplete, _coFadeOut, _coChangeScale) = (null, null, null, null, null, null);
        _buttonGuide.Alive()?.Clicked.Remove(OnClickGuide);
        HideGuideHand();
        (_viewInst, _callbacks) = (null, null);
    }

    private void ShowPictures(IQuestViewInst quest)
    {
        TMP_ConditionDesc.Text = quest.CommonDescription;
        var target = QuestUIHelper.GetThumbnail(quest.CompletionType, quest.CompletionParam);
        // Without a picture for the goal the present sprite stays, so the image is not emptied.
        IMG_QuestTargetActive.Sprite = target ?? IMG_QuestTargetActive.Sprite;
        var reward = quest.Reward.IsValid ? QuestUIHelper.GetRewardThumbnail(quest.Reward.Type, quest.Reward.Param) : null;
        // The second version prefers the reward's picture. If there is none, the goal's is taken,
        // and after that the sprite already there.
        IMG_QuestTargetComplete.Sprite = (_isUIV2 ? reward : null) ?? target ?? IMG_QuestTargetComplete.Sprite;
        // An amount of 1 is left unwritten; 5 is shown.
        TMP_RewardCount.Text = _isUIV2 && quest.Reward.Value > 1 ? RewardView.GetAmountText(quest.Reward.Type, quest.Reward.Value) : "";
    }

    /// <summary>The pin says that a tap leads somewhere.</summary>
    private void ShowDetails() => GO_ShowDetails.SetActive(!_isUIV2 || QuestHelper.HasAvailableGuide(_viewInst));

    /// <summary>
    /// A goal that asks for nothing counts as full, which also avoids a division by zero. 3 of 4
    /// gives 0.75.
    /// </summary>
    private static float Share(IQuestViewInst quest) =>
        quest.CompletionFulfillmentCount < 1 ? 1 : (float)quest.CompletionProgressionCount / quest.CompletionFulfillmentCount;

    // ---- how it moves

    /// <summary>From the edge of the screen.</summary>
    public void SlideIn(Vector2 target)
    {
        // A card that is fading out is on its way back and must not come in again.
        if (_coFadeOut is not null)
            return;
        // Both movements write the same position and would pull against each other.
        this.ReleaseCoroutine(ref _coMoveTo);
        _slideTargetPosition = target;
        // Starts one card's width to the right of its place: with a target X of 0 and a width of
        // 300 it begins at 300.
        this.SwapCoroutine(ref _coSlideIn, Co_SlideIn(target with { X = target.X + RTF_Self.Width }));
    }

    public void MoveTo(Vector2 target)
    {
        // During a slide the second version changes the slide's target, while the older one keeps
        // to the first and ignores the call.
        if (IsSlidingIn)
            _slideTargetPosition = _isUIV2 ? target : _slideTargetPosition;
        else if (_coFadeOut is null && RTF_Self.AnchoredPosition != target)
            this.SwapCoroutine(ref _coMoveTo, Co_MoveTo(target));
    }

    private IEnumerator Co_SlideIn(Vector2 start)
    {
        RTF_Self.AnchoredPosition = start;
        yield return null;
        // The last step uses exactly 1 instead of the curve, so the card lands on its target
        // whatever the curve's end value.
        yield return ViewUtil.Run(
            SLIDE_IN_TIME,
            share => RTF_Self.AnchoredPosition = start + (_slideTargetPosition - start) * (share < 1 ? _slideCurve.At(share) : 1)
        );
        // Unscaled time lets the wait end even when game time is slowed or stopped.
        yield return CoroutineUtil.WaitForSecondsUnscaled(_isUIV2 ? V2_SLIDE_IN_DONE_WAIT_TIME : SLIDE_IN_DONE_WAIT_TIME);
        // Cleared before the callback, so that the list already sees the usual Priority and can
        // move the card.
        _coSlideIn = null;
        _callbacks?.OnSlideInDone(UniqueID);
    }

    private IEnumerator Co_MoveTo(Vector2 target)
    {
        // Each step starts from where the card is now, not from where it began, so the curve gives
        // the part of the remaining way. From 0 to 100, two steps of 0.5 lead to 50 and then 75; a
        // value of 1 at the end brings it home.
        yield return ViewUtil.Run(
            MOVE_TO_TIME,
            share => RTF_Self.AnchoredPosition = Vector2.Lerp(RTF_Self.AnchoredPosition, target, Math.Clamp(_moveToCurve.At(share), 0, 1))
        );
        _coMoveTo = null;
    }

    /// <summary>The first thing to do is the largest.</summary>
    public void SetExpanded(bool isExpanded)
    {
        // Asking for the same state again must not restart a running change.
        if (!_isUIV2 || _isExpanded == isExpanded)
            return;
        _isExpanded = isExpanded;
        _targetScale = isExpanded ? _mainQuestScale : _subQuestScale;
        // Taken from the current scale, so a change that interrupts another goes on without a
        // jump.
        var start = RTF_Self.Object.LocalScale;
        // The polynomial starts and ends gently: a share of 0.25 gives about 0.16, and 0.5 gives
        // 0.5.
        this.SwapCoroutine(
            ref _coChangeScale,
            ViewUtil.Run(
                V2_SCALE_CHANGE_TIME,
                share => RTF_Self.Object.LocalScale = Vector3.Lerp(start, new Vector3(_targetScale, 1), share * share * (3 - 2 * share))
            )
        );
    }

    public void SetExpandedImmediate()
    {
        if (!_isUIV2)
            return;
        // Noted here too, so that a following SetExpanded(true) has nothing to do.
        _isExpanded = true;
        SetScale(_mainQuestScale);
    }

    private void SetScale(Vector2 scale)
    {
        _targetScale = scale;
        RTF_Self.Object.LocalScale = new Vector3(scale, 1);
    }

    // ---- how far it is

    private void WriteProgress(IQuestViewInst quest)
    {
        _progressionCount = quest.CompletionProgressionCount;
        _progressView.Label.Alive()?.Write($"{_progressionCount}/{quest.CompletionFulfillmentCount}");
    }

    public void RefreshProgress()
    {
        if (_viewInst is not { } quest)
            return;
        // Whether a guide is available can change without the count, so this comes before the
        // comparison. A claimable card has hidden its pin and must not get it back.
        if (!IsClaimable)
            ShowDetails();
        if (_progressionCount == quest.CompletionProgressionCount)
            return;
        WriteProgress(quest);
        // The bar starts from what it shows now, so a new count during the animation continues
        // smoothly.
        var (start, end) = (_progressView.Progress, Share(quest));
        // A card that is not active gets the end value at once instead of an animation.
        if (IsActiveAndEnabled)
            this.SwapCoroutine(
                ref _coRefreshProgress,
                ViewUtil.Run(
                    REFRESH_PROGRESS_TIME,
                    share => _progressView.Progress = float.Lerp(start, end, _refreshProgressCurve.At(share))
                )
            );
        else
            _progressView.Progress = end;
    }

    /// <summary>From now on it can be claimed.</summary>
    public void ShowComplete()
    {
        // Later calls do nothing, so jingle and animation play once for each quest.
        if (IsClaimable)
            return;
        // Set before the animation starts, so the card is sorted to the front right away.
        IsClaimable = true;
        AudioHelper.PlaySFX(SoundData.Positive_jingle);
        this.SwapCoroutine(ref _coShowComplete, Co_ShowComplete());
    }

    private IEnumerator Co_ShowComplete()
    {
        yield return null;
        GO_ShowDetails.SetActive(false);
        BTN_Complete.Object.SetActive(true);
        if (_animator.Exists())
        {
            // The animator is rewound and held at speed 0, so that it does not play while the
            // curves bring in the present. It is let go when they are done.
            _animator.Rebind();
            _animator.Speed = 0;
        }
        yield return ViewUtil.Run(COMPLETE_TIME, ShowPresent);
        // The quest's face stays beneath until the present has fully appeared.
        BTN_Active.Object.SetActive(false);
        _animator.Alive()?.Speed = 1;
        _coShowComplete = null;
        _callbacks?.OnShowCompleteDone(UniqueID);
    }

    /// <summary>
    /// Also called by Co_Receive with the value 1 to jump to the final look.
    /// </summary>
    private void ShowPresent(float share)
    {
        CVG_Complete.Alpha = _completeCanvasGroupAlphaCurve.At(share);
        RTF_CompleteText.Object.LocalScale = new Vector3(_completeTextScaleCurve.At(share));
        RTF_Check.Object.LocalScale = new Vector3(_checkScaleCurve.At(share));
    }

    // ---- the hand that reminds of it

    public void ShowGuideHand()
    {
        if (!IsClaimable || _isLockButton || IsGuideHandShowing)
            return;
        // Newcomers get a large hand at the centre. Others get a small, turned one near the left
        // edge: bounds with X 100 and a centre Y of 50 put it at (120, 65).
        var place = RTF_Self.Bounds;
        if (WantsHandAtOnce)
            _guideHand.Alive()?.ShowHand(EGuideHandType.Normal, new Vector3(place.Centre, 0), 22, new Vector3(0.7f));
        else
            _guideHand.Alive()?.ShowHand(EGuideHandType.Normal, new Vector3(place.X + 20, place.Centre.Y + 15, 0), -90, new Vector3(0.4f));
    }

    public void HideGuideHand() => _guideHand.Alive()?.HideHand();

    // ---- presses

    public override void OnButtonEvent(Button button)
    {
        if (_isLockButton || _viewInst is null || _callbacks is null)
            return;
        // The present goes first. With the cheat on, a tap on the quest's face serves the double
        // click and no longer opens anything; otherwise the popup is preferred and the direct
        // action is used where there is none.
        if (button == BTN_Complete)
            Claim(_callbacks);
        else if (button == BTN_Active && QuestManager.DEV_EnableQuestCheat)
            DEV_ClickTwice(_callbacks);
        else if (button == BTN_Active)
            (_callbacks.OnClickPopup ?? _callbacks.OnClickActive)(UniqueID);
    }

    /// <summary>
    /// Goes straight to the action, even where a tap on the card would open the popup.
    /// </summary>
    private void OnClickGuide()
    {
        if (!_isLockButton && !IsClaimable && _viewInst is not null)
            _callbacks?.OnClickActive(UniqueID);
    }

    private void DEV_ClickTwice(QuestCardCallbacks callbacks)
    {
        // Taps at 10.0 and 10.3 make a pair. The time then returns to 0, so a third tap at 10.4
        // begins a new pair and does not complete again.
        var isSecond = Time.Now - DEV_lastClickTime < DEV_DOUBLE_CLICK_TIME;
        DEV_lastClickTime = isSecond ? 0 : Time.Now;
        if (isSecond)
            callbacks.OnCompleteQuestDEV(UniqueID);
    }

    /// <summary>What it pays flies from here into the counters.</summary>
    private void Claim(QuestCardCallbacks callbacks)
    {
        // Locked before anything else, so a second press during the callbacks or the animation
        // cannot claim twice.
        _isLockButton = true;
        HideGuideHand();
        callbacks.OnReceiveStartedV2(UniqueID);
        // Set before the quest is completed, because the rewards take their starting point from
        // it.
        SetSpreadPoint(new Vector3(RTF_SpreadPoint.Centre, 0));
        AudioHelper.PlaySFX(SoundData.Heal_3);
        // The older card pays at once and fades afterwards. The second version pays at the end of
        // Co_Receive, so stopping that routine early would leave the quest unpaid.
        if (!_isUIV2)
            callbacks.OnComplete(UniqueID);
        this.SwapCoroutine(ref _coFadeOut, _isUIV2 ? Co_Receive(callbacks) : Co_FadeOut(callbacks));
    }

    private static void SetSpreadPoint(Vector3 place)
    {
        CurrencyHUD.EnableUseAbsorbFx(true);
        CurrencyHUD.SetSpreadPoint(place);
        KeyEffector.SetSpreadPoint(place);
        ExpHUD.EnableUseAbsorbFxAll(true);
        ExpHUD.SetSpreadQuestPos(place);
    }

    private IEnumerator Co_FadeOut(QuestCardCallbacks callbacks)
    {
        var id = UniqueID;
        yield return ViewUtil.Co_SetAlpha(CVG_Self, CVG_Self.Alpha, 0, FADE_OUT_TIME, _fadeOutCurve);
        _coFadeOut = null;
        callbacks.OnFadeOutDone(id);
    }

    private IEnumerator Co_Receive(QuestCardCallbacks callbacks)
    {
        // Kept from the start, as UniqueID reads -1 once the card is released, and two callbacks
        // still need the number.
        var id = UniqueID;
        // The player may claim while the present is still appearing. That animation is stopped and
        // its final look set, so both do not write the same alpha.
        this.ReleaseCoroutine(ref _coShowComplete);
        BTN_Active.Object.SetActive(false);
        ShowPresent(COMPLETE_TIME);
        _animator.Alive()?.Speed = 1;
        _animator.Alive()?.SetTrigger(IS_RECEIVED);
        // This curve is read in seconds, not in shares: halfway through 0.92 seconds it is asked
        // for 0.46.
        yield return ViewUtil.Run(
            _receiveAnimationTime,
            share => CVG_Complete.Alpha = _receiveAlphaCurve.At(share * _receiveAnimationTime)
        );
        (CVG_Complete.Alpha, CVG_Self.Alpha, _coFadeOut) = (0, 0, null);
        // The quest is completed before the list hears that the card is gone.
        callbacks.OnComplete(id);
        callbacks.OnFadeOutDone(id);
    }

    // ---- for those who play by themselves

    private bool CanBuyUpgrade =>
        !RenewOnboardingManager.HasUiGuide
        && _viewInst is { CompletionFulfilled: false } quest
        && !IsClaimable
        && !IsSlidingIn
        && quest.CompletionType switch
        {
            EGlobalEventType.Upgrade => AbilityManager.HasAutoPlayPurchasableAbility(EAbilityCategory.Normal),
            EGlobalEventType.Upgrade_SpecificAbility => Enum.IsDefined((EAbilityType)quest.CompletionParam)
                && AbilityManager.CanAutoPlayPurchase(EAbilityCategory.Normal, (EAbilityType)quest.CompletionParam),
            _ => false,
        };

    private Button PlayButton => IsClaimable ? BTN_Complete : BTN_Active;

    /// <summary>
    /// The lowest order stands for nothing to press here.
    /// </summary>
    public int GetOrder() => IsClaimable || CanBuyUpgrade ? AutoPlayButtonUtil.GetSortingOrder(PlayButton, int.MinValue) : int.MinValue;

    /// <summary>
    /// A claimable card is always a candidate. One that offers a purchase must also be the card
    /// that QuestManager picks, so that several upgrade quests do not compete.
    /// </summary>
    public bool IsActive =>
        IsActiveAndEnabled
        && _viewInst is not null
        && !_isLockButton
        && (IsClaimable || CanBuyUpgrade && QuestManager.IsAutoPlayTargetQuestCard(this));
    /// <summary>
    /// While the present is still appearing, automatic play waits, though the card already counts
    /// as active.
    /// </summary>
    public bool IsReady => IsActive && _coShowComplete is null && AutoPlayButtonUtil.IsReady(PlayButton);

    public void AutoPlay(Action? onDone) => AutoPlayButtonUtil.Click(PlayButton, onDone);

    // ---- its pool

    public IPoolBase? OwnPool { get; set; }

    public void OnGenerate() { }

    /// <summary>
    /// Nothing to do here, since Init sets up the card for its quest.
    /// </summary>
    public void OnGet() { }

    public void OnReturn() => Release();

    public void OnTerminate() => Release();
}
