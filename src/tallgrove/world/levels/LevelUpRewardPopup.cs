/*
 * Shows the currencies of a new level as cards and lets the player take them or ask for a video
 * that multiplies them. LevelUpRewardManager fills PopupData and shows the popup, TryRefresh
 * passes the data to the view, and the view's buttons come back through OnEvent. Nothing is paid
 * here: OnEvent calls OnTake or OnPlayVideo and hides the popup afterwards. The view switches on
 * one card per reward, and each card runs its own delayed entrance.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.World;

/// <summary>The currencies of a new level.</summary>
public sealed class LevelUpRewardPopup
    : PopupBase<
        LevelUpRewardPopup.PopupContext,
        LevelUpRewardView,
        PopupViewEmptyContext,
        LevelUpRewardView.EEvent,
        LevelUpRewardPopup.PopupData
    >,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase;

    public sealed class PopupData : IPopupData
    {
        public List<CostInfo> Rewards { get; set; } = [];

        /// <summary>What a video makes of them.</summary>
        public int Multiplier { get; set; } = 1;
        public Action? OnTake { get; set; }

        /// <summary>Calls back whether it was watched.</summary>
        public Action<Action<bool>>? OnPlayVideo { get; set; }

        /// <summary>
        /// The callbacks go too, so the data no longer holds on to whoever supplied them.
        /// </summary>
        public void Clear() => (Rewards, Multiplier, OnTake, OnPlayVideo) = ([], 1, null, null);
    }

    private bool _isVideoPlaying;

    protected override string ViewPrefabPath => "LevelUp/LevelUpRewardView";
    /// <summary>
    /// These names must match the view's buttons. SetRewards shows just one of the two, depending
    /// on the pass that skips ads.
    /// </summary>
    protected override string[] AutoPlayButtons => ["BTN_Claim", "BTN_PlayRV_SkipAllAds"];

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    /// <summary>
    /// The view is filled even from an empty list; the result says whether there is at least one
    /// reward.
    /// </summary>
    public override bool TryRefresh()
    {
        View.SetRewards(Data.Rewards, Data.Multiplier);
        return Data.Rewards.Count > 0;
    }

    protected override void OnPrepareAppear(bool skipAnim) => View.PopCardsUp();

    /// <summary>
    /// A flag left set from an earlier showing would make OnEvent swallow every click.
    /// </summary>
    protected override void OnShow(bool skipAnim) => _isVideoPlaying = false;

    protected override void OnEvent(LevelUpRewardView.EEvent eventType, object? param)
    {
        // While a video is on offer, claiming is blocked as well, so the same reward cannot be
        // taken both ways.
        if (_isVideoPlaying)
            return;
        if (eventType == LevelUpRewardView.EEvent.Click_Claim)
        {
            // OnTake runs while the popup still shows. The manager's coroutine waits for it to
            // close and then tells whatever is left, which by then is nothing.
            Data.OnTake?.Invoke();
            Hide();
            return;
        }
        // Set before the call, because a callback that came at once would clear it first and the
        // buttons would then stay dead.
        _isVideoPlaying = true;
        Data.OnPlayVideo?.Invoke(isWatched =>
        {
            _isVideoPlaying = false;
            // If the video was not watched, the popup stays open and the buttons work again. It
            // may also have been hidden meanwhile by EndClaim, hence the look at IsShowing.
            if (isWatched && IsShowing)
                Hide();
        });
    }
}

public sealed partial class LevelUpRewardView : ScalingPopupView<PopupViewEmptyContext, LevelUpRewardView.EEvent>
{
    public enum EEvent
    {
        None = 0,
        Click_Claim = 1,
        Click_PlayVideo = 2,
    }

    private const float SHOW_TIME_PER_CARD = 0.1f;
    private const float SHOW_CARD_START_DELAY = 0.433f;

    [Set]
    private List<RewardCard> _rewardCards = [];

    [Set]
    private RVCostView _rvCostView = null!;

    protected override void OnInit(PopupViewEmptyContext viewContext)
    {
        _rvCostView.TrackAnalyticsPlacement($"{ERewardedPlacement.LevelUpRewardRV}");
        _rvCostView.SetOnClickListener(() => DoEvent(EEvent.Click_PlayVideo));
    }

    public void SetRewards(List<CostInfo> rewards, int multiplier)
    {
        LocaleHelper.Localize(TMP_Title, LocaleKey.LEVEL_UP_REWARD_TITLE, UserManager.Level);
        var hasPass = RVNoAdsManager.IsSkipAllAds;
        BTN_Claim.Object.SetActive(!hasPass);
        _rvCostView.Object.SetActive(!hasPass);
        BTN_PlayRV_SkipAllAds.Object.SetActive(hasPass);
        TMP_ClaimXN.Object.SetActive(!hasPass);
        TMP_ClaimXN.Text = TMP_ClaimXN_SkipAllAds.Text = $"{LocaleKey.LEVEL_UP_CLAIM.Locale()} x{multiplier}";
        // With three rewards and five cards, cards 0 to 2 are filled and 3 and 4 are switched off.
        for (var i = 0; i < _rewardCards.Count; i++)
        {
            _rewardCards[i].Object.SetActive(i < rewards.Count);
            if (i < rewards.Count)
                _rewardCards[i].Set(rewards[i].Type, rewards[i].Amount);
        }
    }

    /// <summary>One after another.</summary>
    public void PopCardsUp()
    {
        // SetRewards must have run before, since the cards it switched off are skipped here. The
        // third card, i = 2, starts after 0.433 + 0.1 * 2 = 0.633 seconds.
        for (var i = 0; i < _rewardCards.Count; i++)
            if (_rewardCards[i].Object.ActiveInHierarchy)
                _rewardCards[i].PopUp(SHOW_CARD_START_DELAY + SHOW_TIME_PER_CARD * i);
    }

    /// <summary>
    /// The button for holders of the pass also ends up as Click_PlayVideo, so it takes the same
    /// path and gets the multiplied reward.
    /// </summary>
    public override void OnButtonEvent(Button button) => DoEvent(button == BTN_Claim ? EEvent.Click_Claim : EEvent.Click_PlayVideo);
}

/// <summary>A currency and how much of it. It pops up with its sound.</summary>
public sealed partial class RewardCard : UIBase
{
    private const float SHOW_TIME = 0.2f;
    private const float SFX_VOLUME = 0.53f;
    private const float GLITTER_VOLUME = 0.08f;

    [Set]
    private Curve _showAnimCurve = ViewUtil.ShowCurve;

    private ECurrencyType _type;
    private Routine? _coShow;

    public void Set(ECurrencyType type, int amount)
    {
        _type = type;
        IMG_icon.Sprite = CurrencyHelper.LoadThumbnail(type);
        TMP_amount.Text = amount.ToStringWithUnit();
    }

    public void PopUp(float delay)
    {
        // Two routines at once would both set the scale of this card.
        _coShow?.Stop();
        _coShow = StartRoutine(Co_Show(delay));
    }

    private IEnumerator Co_Show(float delay)
    {
        // Scale 0 keeps the card out of sight during its delay. The wait is unscaled, so it does
        // not depend on the speed of game time.
        Scale(0);
        yield return CoroutineUtil.WaitForSecondsUnscaled(delay);
        // Other currencies appear without a sound. Amber plays two: this one and the quieter one
        // below.
        if (_type is ECurrencyType.Meat or ECurrencyType.Amber)
            AudioHelper.PlaySFX(
                _type == ECurrencyType.Meat ? SoundData.Offer_SingleRewardAppear : SoundData.HE_PteroSingleProduct,
                SFX_VOLUME
            );
        if (_type == ECurrencyType.Amber)
            AudioHelper.PlaySFX(SoundData.Heal_0, GLITTER_VOLUME);
        yield return ViewUtil.Run(SHOW_TIME, share => Scale(_showAnimCurve.At(share)));
    }

    private void Scale(float scale) => Object.LocalScale = new Vector3(scale, scale, 1);
}
