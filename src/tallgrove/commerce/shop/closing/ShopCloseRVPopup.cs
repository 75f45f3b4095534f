/*
 * Offers two rewards, each for a video, and passes the chosen one to whoever opened the popup.
 * TryRefresh hands the rewards and chapter from Data to the view, which draws them and ties one to
 * each video button. A press comes back through DoEvent to OnEvent, which reports a chosen reward
 * and hides the popup. On appearing, the view runs its own movement and fade beside the usual
 * transition.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Commerce;

/// <summary>Somebody leaves the shop with empty paws: one of two things for a video.</summary>
public sealed class ShopCloseRVPopup
    : PopupBase<
        ShopCloseRVPopup.PopupContext,
        ShopCloseRVPopupView,
        PopupViewEmptyContext,
        ShopCloseRVPopupView.EEventType,
        ShopCloseRVPopup.PopupData
    >,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase
    {
        /// <summary>
        /// Called with the chosen reward, before the popup hides. Closing without a choice does not
        /// call it.
        /// </summary>
        public required Action<RewardInfo> OnSelectShopCloseRVData { get; init; }
    }

    public sealed class PopupData : IPopupData
    {
        public List<RewardInfo> Rewards { get; set; } = [];
        public int Chapter { get; set; }

        /// <summary>
        /// Puts a new list in place instead of emptying the old one, so whoever still holds the old
        /// list keeps its rewards.
        /// </summary>
        public void Clear() => (Rewards, Chapter) = ([], 0);
    }

    protected override string ViewPrefabPath => "Shop/ShopCloseRV/ShopCloseRVPopupView";
    protected override string[] AutoPlayButtons => ["BTN_Close"];

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        // Exactly two rewards are needed. With none, one or three the view is left untouched and
        // the answer is false.
        if (Data.Rewards is not [var left, var right])
            return false;
        View.RefreshData(left, right, Data.Chapter);
        return true;
    }

    protected override void OnEvent(ShopCloseRVPopupView.EEventType eventType, object? param)
    {
        // Only Click_Ad carries a reward; Close comes with no param, so the cast has to stay
        // behind this check.
        if (eventType == ShopCloseRVPopupView.EEventType.Click_Ad)
            Context.OnSelectShopCloseRVData((RewardInfo)param!);
        // A choice hides the popup at once, while a plain close plays its animation.
        Hide(skipAnim: eventType == ShopCloseRVPopupView.EEventType.Click_Ad);
    }
}

/// <summary>One of two things to choose from.</summary>
public sealed partial class ShopCloseRVButton : UIBase
{
    [Set]
    private readonly RewardView RTV_Currency = null!;

    public void Set(RewardInfo reward)
    {
        TMP_Amount.Text = reward.Value.ToStringWithUnit();
        RTV_Currency.Set(reward);
    }
}

public sealed partial class ShopCloseRVPopupView : PopupViewBase<PopupViewEmptyContext, ShopCloseRVPopupView.EEventType>
{
    public enum EEventType
    {
        Close = 0,
        Click_Ad = 1,
    }

    private const float TOP_SHIFT = 200;
    /// <summary>
    /// A share of the duration, not seconds: 0.25 * 0.75 gives the leaves 0.1875.
    /// </summary>
    private const float LEAF_DELAY = 0.75f;

    [Set]
    private readonly RVCostView _rvCostViewLeft = null!;

    [Set]
    private readonly RVCostView _rvCostViewRight = null!;

    [Set]
    private readonly ShopCloseRVButton CLS_Button_Left = null!;

    [Set]
    private readonly ShopCloseRVButton CLS_Button_Right = null!;

    [Set]
    private readonly List<LeafDecoAni> _leafDecoAnis = [];

    [Set]
    private readonly List<CanvasGroup> _canvasGroups = [];

    /// <summary>
    /// Should end at 1, or the top part comes to rest away from its place.
    /// </summary>
    [Set]
    private readonly Curve _curveShowDirecting = new(new(0, 0), new(1, 1));

    [Set]
    private readonly float _showDirectingDuration = 0.25f;

    [Set]
    private readonly TransitionAnim_Animator _transitionAnim = null!;

    protected override ITransitionAnim? TransitionAnim => _transitionAnim;

    protected override void OnInit(PopupViewEmptyContext viewContext)
    {
        // Both buttons report the same placement, whatever they offer, so once at the start is
        // enough.
        foreach (var cost in (RVCostView[])[_rvCostViewLeft, _rvCostViewRight])
            cost.TrackAnalyticsPlacement($"{ERewardedPlacement.ShopCloseRV}");
    }

    /// <summary>Each button pays what stands above it.</summary>
    public void RefreshData(RewardInfo left, RewardInfo right, int chapter)
    {
        CLS_Button_Left.Set(left);
        CLS_Button_Right.Set(right);
        // The listener holds the reward given in this call, so it must be set on each refresh
        // along with the picture.
        _rvCostViewLeft.SetOnClickListener(() => DoEvent(EEventType.Click_Ad, left));
        _rvCostViewRight.SetOnClickListener(() => DoEvent(EEventType.Click_Ad, right));
        (SceneObject, SceneObject)[] pictures = [(GO_Chatracter_Chapter1, GO_Chatracter_Chapter2), (GO_Bg_Chapter1, GO_Bg_Chapter2)];
        foreach (var (first, later) in pictures)
        {
            // Any chapter but 1 gets the later pictures, even the 0 that Clear leaves.
            first.SetActive(chapter == 1);
            later.SetActive(chapter != 1);
        }
    }

    /// <summary>
    /// The video buttons answer through their own listeners; a button that arrives here closes,
    /// whichever it is.
    /// </summary>
    public override void OnButtonEvent(Button button) => DoEvent(EEventType.Close);

    public override IEnumerator Co_Appear()
    {
        // Started as a routine of its own, so it runs alongside the base transition. Only the base
        // one is waited for.
        StartRoutine(Co_Leaf());
        yield return base.Co_Appear();
    }

    private IEnumerator Co_Leaf()
    {
        LeafDecoAni.ShowAll(_leafDecoAnis, _showDirectingDuration * LEAF_DELAY);
        yield return ViewUtil.Run(
            _showDirectingDuration,
            share =>
            {
                // Slides from 200 to 0: where the curve gives 0.5, the top stands at 100. The fade
                // below follows the plain share, not the curve.
                RTF_Top.AnchoredPosition = new Vector2(0, TOP_SHIFT * (1 - _curveShowDirecting.At(share)));
                foreach (var group in _canvasGroups)
                    group.Alpha = share;
            }
        );
    }

    // ---- called by the clip that shows it

    public void PlayTitleAppearSound1() => AudioHelper.PlaySFX(SoundData.Skill_Spike_Hit, 0.8f);

    public void PlayTitleAppearSound2() => AudioHelper.PlaySFX(SoundData.BuyButtonAnimate, 0.8f);

    public void PlayUpAppearSound1() => AudioHelper.PlaySFX(SoundData.Skill_Swing, 0.6f);

    public void PlayUpAppearSound2() => AudioHelper.PlaySFX(SoundData.HE_PteroSingleProduct, 0.6f);

    /// <summary>
    /// Gives no volume, unlike the four above, so the default of PlaySFX applies.
    /// </summary>
    public void PlayButtonShine() => AudioHelper.PlaySFX(SoundData.BuyButtonShine);
}
