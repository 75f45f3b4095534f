/*
 * Shows the unclaimed gifts of a chain as a row of cards and passes a claim on to the popup's
 * owner. TryRefresh pushes the offer and the stored remaining time into the view, which fills its
 * cards and sends taps back through DoEvent to OnEvent. OnEvent lets a claim through only for the
 * gift that the offer itself names as claimable. A finished claim is shown by PlayClaimAnim, which
 * plays the clip over the old cards and then refreshes, so the offer must already be up to date by
 * the time the clip ends.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Commerce;

/// <summary>The gifts that are left, in the order of the chain. Only the first can be taken.</summary>
public sealed class ChainOfferPopup
    : PopupBase<
        ChainOfferPopup.PopupContext,
        ChainOfferPopupView,
        PopupViewEmptyContext,
        ChainOfferPopupView.EEventType,
        ChainOfferPopup.PopupData
    >,
        IAutoPlayable
{
    /// <summary>
    /// Kept even while the popup is hidden: the time is handed over before the popup is shown, and
    /// TryRefresh draws it from here.
    /// </summary>
    private TimeSpan _remainTime;

    public sealed class PopupContext : PopupContextBase
    {
        /// <summary>Takes the gift of that number, and says whether it worked.</summary>
        public required Action<int, Action<bool>> OnClaim { get; init; }
    }

    public sealed class PopupData : IPopupData
    {
        /// <summary>
        /// Has to be set before the popup is shown. Without it TryRefresh returns false and OnEvent
        /// drops every claim.
        /// </summary>
        public ChainOfferInst? ChainOfferInst { get; set; }

        public void Clear() => ChainOfferInst = null;
    }

    protected override string ViewPrefabPath => "ChainOffer/ChainOfferPopupView";

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        // The pattern fails for a missing offer and for an expired one alike, and then the view
        // keeps what it drew last.
        if (Data.ChainOfferInst is not { IsExpired: false } offer)
            return false;
        View.UpdateOffers(offer);
        View.UpdateRemainTime(_remainTime);
        return true;
    }

    public void UpdateRemainTime(TimeSpan remainTime)
    {
        _remainTime = remainTime;
        // Without a hierarchy there is no label to write to. The stored value waits for the next
        // TryRefresh.
        if (IsShowing && HasHierarchy)
            View.UpdateRemainTime(remainTime);
    }

    /// <summary>The first card goes, and the others move up.</summary>
    public void PlayClaimAnim() => View.PlayClaimAnim(() => TryRefresh());

    protected override void OnEvent(ChainOfferPopupView.EEventType eventType, object? param)
    {
        // Apart from the close button, what counts is the number in param, not the event type. If
        // gift 4 is claimable, a late tap on the card of gift 3 sends 3, does not match and is
        // dropped. With no offer or no claimable gift the left side is null, which equals no
        // number.
        if (eventType == ChainOfferPopupView.EEventType.Click_Close)
            Hide();
        // the card of a gift that was taken goes slowly
        else if (param is int chainOfferDefId && Data.ChainOfferInst?.GetClaimableProductInst()?.ChainOfferDefId == chainOfferDefId)
            Context.OnClaim(
                chainOfferDefId,
                static success =>
                {
                    // Success needs nothing here, because the cards move only when PlayClaimAnim
                    // is called from outside.
                    if (!success)
                        SimpleToastMessage.Show(LocaleKey.TOAST_PURCHASE_FAIL.Locale());
                }
            );
    }
}

public sealed partial class ChainOfferPopupView : PopupViewBase<PopupViewEmptyContext, ChainOfferPopupView.EEventType>
{
    public enum EEventType
    {
        None = 0,
        Click_Close = 1,
        /// <summary>
        /// Carries the ChainOfferDefId of the card's gift as its param.
        /// </summary>
        Click_Claim = 2,
    }

    /// <summary>
    /// Set as a trigger, like the names below. It brings the animator back to rest after a claim or
    /// when the popup closes.
    /// </summary>
    private const string IDLE_ANIM_NAME = "Idle";
    private const string CLAIM_TRIGGER_NAME = "Claim";
    private const string CLAIM_LAST_FIVE_TRIGGER_NAME = "LastFive";
    private const string CLAIM_LAST_THREE_TRIGGER_NAME = "LastThree";
    private const string CLAIM_LAST_ONE_TRIGGER_NAME = "LastOne";
    /// <summary>
    /// Unscaled seconds that Co_Claim waits before it redraws the cards. It does not ask the
    /// animator whether the clip has ended, so a clip whose length changes needs its number here
    /// changed too.
    /// </summary>
    private const float CLAIM_WAIT_TIME = 2;
    private const float CLAIM_LAST_FIVE_WAIT_TIME = 1.7f;
    private const float CLAIM_LAST_THREE_WAIT_TIME = 1.4f;
    private const float CLAIM_LAST_ONE_WAIT_TIME = 0.5f;
    private const float SHOW_PLAY_TIME = 0.4f;
    private const float HIDE_PLAY_TIME = 0.2f;

    /// <summary>
    /// The length of this list limits how many gifts are seen at once. Gifts beyond it stay in
    /// _left and move onto a card as earlier ones are claimed.
    /// </summary>
    [Set]
    private List<ChainOfferCardView> _cardViews = [];

    [Set]
    private Animator _claimAnimator = null!;

    [Set]
    private Label _timerText = null!;

    [Set]
    private SceneObject _OfferCardContainer = null!;

    [Set]
    private SceneObject _NoneOfferGuide = null!;

    [Set]
    private CanvasGroup _cvgContents = null!;

    [Set]
    private CanvasGroup _cvgDimd = null!;

    [Set]
    private RectTransform _rtfContents = null!;

    [Set]
    private Curve _showPopupAnimCurve = new(new(0, 0), new(1, 1));

    [Set]
    private Curve _hidePopupAnimCurve = new(new(0, 0), new(1, 1));

    /// <summary>
    /// Rebuilt only by UpdateOffers, so Co_Claim counts the gifts as they were last drawn, with the
    /// one just taken still among them if nothing has been redrawn since.
    /// </summary>
    private List<ChainOfferProductInst> _left = [];
    /// <summary>
    /// Held so that a new claim replaces the running animation and closing the popup can stop it.
    /// </summary>
    private Routine? _coClaim;

    protected override ITransitionAnim? TransitionAnim => null;

    public void UpdateRemainTime(TimeSpan remainTime) => _timerText.Text = remainTime.GetFormattedTime();

    public void UpdateOffers(ChainOfferInst offer)
    {
        // Where keeps the order of the chain, so the first card is the earliest gift that is not
        // yet claimed.
        _left = [.. offer.ProductInsts.Where(static step => step.State != ChainOfferProductInst.EState.Claimed)];
        _OfferCardContainer.SetActive(_left.Count > 0);
        _NoneOfferGuide.SetActive(_left.Count == 0);
        // Goes through the cards, not the gifts. With 5 cards and 2 gifts left, cards 0 and 1 are
        // drawn and cards 2 to 4 are hidden.
        for (var i = 0; i < _cardViews.Count; i++)
        {
            // Declared inside the loop so that each click handler keeps its own gift. Declared
            // outside, all the handlers would share one variable and send whatever it held last.
            var step = _left.ElementAtOrDefault(i);
            _cardViews[i].Object.SetActive(step is not null);
            if (step is not null)
                _cardViews[i].UpdateChainOfferCard(step, () => DoEvent(EEventType.Click_Claim, step.ChainOfferDefId));
        }
    }

    /// <param name="onComplete">The cards stand where they were when it began: draw them anew.</param>
    public void PlayClaimAnim(Action onComplete) => this.SwapCoroutine(ref _coClaim, Co_Claim(onComplete));

    private IEnumerator Co_Claim(Action onComplete)
    {
        // The arms are tried from the top, so each takes what the one above left over: 1 gift
        // gives LastOne and 0.5 seconds, 3 give LastThree and 1.4, 4 give LastFive and 1.7, and 6
        // give Claim and 2.
        var (trigger, seconds) = _left.Count switch
        {
            <= 1 => (CLAIM_LAST_ONE_TRIGGER_NAME, CLAIM_LAST_ONE_WAIT_TIME),
            <= 3 => (CLAIM_LAST_THREE_TRIGGER_NAME, CLAIM_LAST_THREE_WAIT_TIME),
            <= 5 => (CLAIM_LAST_FIVE_TRIGGER_NAME, CLAIM_LAST_FIVE_WAIT_TIME),
            _ => (CLAIM_TRIGGER_NAME, CLAIM_WAIT_TIME),
        };
        _claimAnimator.SetTrigger(trigger);
        yield return CoroutineUtil.WaitForSecondsUnscaled(seconds);
        // Redraws before the return to idle, with no yield between them, so that no frame shows
        // the old gifts back in their resting places.
        onComplete();
        _claimAnimator.SetTrigger(IDLE_ANIM_NAME);
    }

    /// <summary>
    /// The last step sets the scale to exactly 1, so a curve that does not end at 1 cannot leave
    /// the popup slightly too large or too small.
    /// </summary>
    public override IEnumerator Co_Appear() =>
        ViewUtil.Run(SHOW_PLAY_TIME, share => Set(share, share < 1 ? _showPopupAnimCurve.At(share) : 1));

    public override void AppearWithSkip() => Set(1, 1);

    public override IEnumerator Co_Disappear()
    {
        // Both values run backwards: a quarter of the way through, alpha is 0.75, and the scale is
        // 1 less the curve's value there.
        yield return ViewUtil.Run(HIDE_PLAY_TIME, share => Set(1 - share, 1 - _hidePopupAnimCurve.At(share)));
        DisappearWithSkip();
    }

    /// <summary>
    /// Also the last step of Co_Disappear, so both ways of closing clean up alike. A claim
    /// animation that is stopped here does not reach its onComplete, and the idle trigger keeps the
    /// next opening from starting in the middle of a clip.
    /// </summary>
    public override void DisappearWithSkip()
    {
        this.ReleaseCoroutine(ref _coClaim);
        _claimAnimator.SetTrigger(IDLE_ANIM_NAME);
    }

    private void Set(float alpha, float scale)
    {
        _cvgDimd.Alpha = _cvgContents.Alpha = alpha;
        _rtfContents.Object.LocalScale = new Vector3(scale, scale, 1);
    }

    public void OnClickClose() => DoEvent(EEventType.Click_Close);

    // ---- called by the clip of a gift that is taken

    public void PlaySound01() => AudioHelper.PlaySFX(SoundData.ChainOffer_01);

    public void PlaySound02() => AudioHelper.PlaySFX(SoundData.ChainOffer_02);

    public void PlaySound03() => AudioHelper.PlaySFX(SoundData.ChainOffer_03);

    public void PlayUnlockSound() => AudioHelper.PlaySFX(SoundData.LP_Unlock_Cell);
}

/// <summary>One gift: what it is, and what it costs.</summary>
public sealed partial class ChainOfferCardView : UIBase
{
    /// <summary>
    /// Must not exceed the length of the two tables below, which are indexed by the number of
    /// rewards less one. A fourth reward would read past their end.
    /// </summary>
    private const int MAX_REWARD_COUNT = 3;

    /// <summary>For one reward, two and three.</summary>
    private static readonly float[] s_rewardScales = [1, 0.9f, 0.7f];
    /// <summary>
    /// Goes with s_rewardScales entry by entry: the more rewards there are, the smaller they get
    /// and the closer they stand.
    /// </summary>
    private static readonly float[] s_rewardSpacings = [0, -50, -76];

    [Set]
    private List<RewardView> _rewardViews = [];

    [Set]
    private List<SceneObject> _cardObjGroubByColorType = [];

    /// <summary>Free, and all else.</summary>
    [Set]
    private List<Sprite> _buttonSpritesByPrice = [];

    [Set]
    private Image _cardImage = null!;

    [Set]
    private Animator _RedDotAnimator = null!;

    [Set]
    private RVCostView _rvCostView = null!;

    [Set]
    private SceneObject _rvLock = null!;

    /// <summary>
    /// Replaced on each draw, because the same card shows another gift after a claim.
    /// </summary>
    private Action? _onClickClaim;

    public void UpdateChainOfferCard(ChainOfferProductInst step, Action onClickClaim)
    {
        // Has to come before UpdateClaimButton, which hands this field to the video button.
        _onClickClaim = onClickClaim;
        SetRewards([.. step.Product.Items.Select(static item => item.ToReward()).Take(MAX_REWARD_COUNT)]);
        // The list must follow the numeric order of the ColorType values. A value beyond its end
        // hides all the backgrounds.
        for (var i = 0; i < _cardObjGroubByColorType.Count; i++)
            _cardObjGroubByColorType[i].SetActive(i == (int)step.ColorType);
        UpdateClaimButton(step, isLocked: step.State == ChainOfferProductInst.EState.Locked);
    }

    private void SetRewards(List<RewardInfo> rewards)
    {
        // Three rewards give index 2 and a spacing of -76. An empty list would give index -1, so
        // Math.Max holds it at 0.
        HLG_Rewards.Spacing = s_rewardSpacings[Math.Max(rewards.Count - 1, 0)];
        for (var i = 0; i < _rewardViews.Count; i++)
            if (i < rewards.Count)
            {
                // No guard is needed for the index here: i is below rewards.Count, so there is at
                // least one reward.
                _rewardViews[i].Object.LocalScale = new Vector3(s_rewardScales[rewards.Count - 1], s_rewardScales[rewards.Count - 1], 1);
                _rewardViews[i].Set(rewards[i]);
            }
            else
                _rewardViews[i].Hide();
    }

    private void UpdateClaimButton(ChainOfferProductInst step, bool isLocked)
    {
        var (isVideo, isFree) = (step.CostType == ECurrencyType.Ads, step.CostType == ECurrencyType.Free);
        // The card has two buttons and shows one: the video button for a gift paid with an advert,
        // this one for the rest. Text and sprite are set in either case, but stay hidden with the
        // button.
        BTN_ClaimButton.Object.SetActive(!isVideo);
        BTN_ClaimButton.Interactable = !isLocked;
        GO_Lock.SetActive(isLocked && !isVideo);
        TMP_CostText.Text = isFree ? LocaleKey.FREE.Locale() : step.Product.LocalPrice;
        _cardImage.Sprite = _buttonSpritesByPrice[isFree ? 0 : 1];

        _rvCostView.Object.SetActive(isVideo);
        _rvCostView.SetInteractable(!isLocked);
        // The card is reused, so a gift without a video passes null here and does not leave the
        // previous gift's handler in place.
        _rvCostView.SetOnClickListener(isVideo ? _onClickClaim : null);
        _rvCostView.TrackAnalyticsPlacement(isVideo ? $"{ERewardedPlacement.ChainOfferRV}" : null);
        _rvLock.SetActive(isLocked && isVideo);

        GO_RedDot.SetActive(isFree && !isLocked);
        if (isFree && !isLocked)
            _RedDotAnimator.SetTrigger("Play");
    }

    public override void OnButtonEvent(Button button)
    {
        // Only the ordinary button comes this way. The video button calls _onClickClaim through
        // its own listener.
        if (button == BTN_ClaimButton)
            Guard.TellAll(_onClickClaim);
    }
}
