/*
 * Shows the egg collector of the current chapter with up to three ways to get him: the onboarding
 * run, a rewarded video or a purchase. TryRefresh reads the state from RVController and
 * ShopManager and pushes it into the view; the view sends taps back as events, which OnEvent turns
 * into a purchase, a trial request or a close. The product last shown stays in _offered, which the
 * purchase and the analytics use until OnHide clears it. Other code reaches the popup through
 * Instance, set between OnInit and OnRelease.
 */
namespace Tallgrove.Commerce;

/// <summary>Lends the egg collector: once for nothing, later for a video. Whoever buys him keeps him in this chapter.</summary>
public sealed class EggCollectorPopup
    : PopupBase<
        EggCollectorPopup.PopupContext,
        EggCollectorPopupView,
        PopupViewEmptyContext,
        EggCollectorPopupView.EEventType,
        EggCollectorPopup.PopupData
    >,
        IAutoPlayable,
        IPromotionalOfferPopup
{
    private const float TOAST_SECONDS = 2;

    /// <summary>
    /// Static, so they can be set before a popup exists and stay when it is released. A restart
    /// clears them.
    /// </summary>
    private static Action<bool>? _onShowCallback;
    private static Action<bool>? _onHideCallback;

    /// <summary>Who was shown. He may be bought by now.</summary>
    private IShopProduct? _offered;

    public sealed class PopupContext : PopupContextBase
    {
        /// <summary>The first eggs have been carried.</summary>
        public required Func<bool> IsOnboardingFinished { get; init; }
        /// <summary>
        /// Called when the onboarding button is tapped while onboarding is unfinished, just before
        /// the popup hides.
        /// </summary>
        public required Action StartOnboarding { get; init; }
        public required EggCollectRVController RVController { get; init; }
    }

    public sealed class PopupData : IPopupData
    {
        public ERewardedPlacement RewardedPlacement { get; set; } = ERewardedPlacement.EggCollectorRV;
        public EOffersShowMethod ShowMethod { get; set; } = EOffersShowMethod.offer;

        /// <summary>
        /// Must restore the same values as the initialisers above, or a later show would begin with
        /// other defaults than the first.
        /// </summary>
        public void Clear() => (RewardedPlacement, ShowMethod) = (ERewardedPlacement.EggCollectorRV, EOffersShowMethod.offer);
    }

    private bool IsOnboarding => !Context.IsOnboardingFinished();

    /// <summary>He can also be had for a video.</summary>
    private static bool IsV2 =>
        RemoteConfigCacher.GetInt(RemoteConfig.EC_RV_POP_ON, 0) == 1
        || StaticsAdSupplyEtc.IsOn
            && StaticsAdSupplyEtc
                .GetAll()
                .Any(static def => def.Group == StaticsAdSupplyEtc.SelectedGroupId && def.RewardType == ERewardType.EggCollector);

    /// <summary>The collector of this chapter. None: the store does not sell him now.</summary>
    private static IShopProduct? Product =>
        ShopManager.GetProductByExposeCount(ShopHelper.GetDefaultEggCollectorProductId(Chapter.CurrentChapter))
            is { IsSoldOut: false } product
            ? product
            : null;

    public static EggCollectorPopup? Instance { get; private set; }

    static EggCollectorPopup() => Restart.Register(static () => (Instance, _onShowCallback, _onHideCallback) = (null, null, null));

    protected override string ViewPrefabPath => "Shop/EggCollectorPopupView";
    protected override string[] AutoPlayButtons => ["BTN_NoThanks", "BTN_Onboarding"];

    /// <summary>Each hears whether it came or went without a movement. They take the place of those before.</summary>
    public static void AddOnCallback(Action<bool> onShow, Action<bool> onHide) => (_onShowCallback, _onHideCallback) = (onShow, onHide);

    public static void ShowForced(bool skipAnim)
    {
        // The pattern fails both when there is no popup and when it is already showing, so either
        // case ends here.
        if (Instance is not { IsShowing: false } popup)
            return;
        popup.Data.ShowMethod = EOffersShowMethod.icon;
        popup.Show(skipAnim);
    }

    public static void HideForced(bool skipAnim)
    {
        if (Instance is { IsShowing: true })
            Instance.Hide(skipAnim);
    }

    /// <summary>
    /// The data is set before Show because TryRefresh and OnShow read it, for the placement and for
    /// the analytics session.
    /// </summary>
    public void Show(ERewardedPlacement rewardedPlacement, EOffersShowMethod showMethod = EOffersShowMethod.offer)
    {
        (Data.RewardedPlacement, Data.ShowMethod) = (rewardedPlacement, showMethod);
        Show();
    }

    /// <param name="productID">Whichever it is: he is always that of this chapter.</param>
    public void Show(int productID, Action? onShow, Action? onHide) => Show(onShow: onShow, onHide: onHide);

    protected override void OnInit()
    {
        Instance = this;
        // Paired with OnRelease. The controller is handed in from outside, and a handler left on
        // it would keep calling a released popup.
        Context.RVController.Changed += OnChangedTrial;
    }

    protected override void OnRelease()
    {
        Context.RVController.Changed -= OnChangedTrial;
        Instance = null;
    }

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    /// <summary>
    /// Fills the page from the current state. During onboarding neither the video nor the product
    /// is filled in, because SetOnboarding turns both blocks off.
    /// </summary>
    public override bool TryRefresh()
    {
        var (trials, chapter) = (Context.RVController, Chapter.CurrentChapter);
        // Read anew at each refresh, so that Buy takes the product the page was last filled with.
        _offered = Product;
        View.SetInfo(chapter);
        if (IsOnboarding)
            View.SetOnboarding();
        else
        {
            // When IsV2 is false the remaining count is passed as 0, which hides the video block
            // whatever the controller says.
            View.SetTrial(
                trials.CanUse(chapter),
                trials.IsInProgress(chapter),
                IsV2 ? trials.GetRemainingDailyCount(chapter) : 0,
                trials.DailyRewardedLimit,
                EggCollectRVController.GetDisplayCollectAmount(),
                trials.GetRemainingEggCount(chapter),
                Data.RewardedPlacement
            );
            // Must come after SetTrial, which turns the buy block on; SetProduct turns it off
            // again when there is nothing to sell.
            View.SetProduct(_offered);
        }
        return true;
    }

    protected override void OnShow(bool skipAnim)
    {
        OfferAnalyticsHelper.BeginOfferSession(_offered, Data.ShowMethod, emitVerbose: true);
        Guard.TellAll(_onShowCallback, skipAnim);
    }

    protected override void OnHide(bool skipAnim)
    {
        // Sent before _offered is cleared, since the analytics need the product.
        OfferAnalyticsHelper.SendOfferAnalytics(_offered);
        _offered = null;
        base.OnHide(skipAnim);
        Guard.TellAll(_onHideCallback, skipAnim);
    }

    protected override void OnEvent(EggCollectorPopupView.EEventType eventType, object? param)
    {
        if (eventType == EggCollectorPopupView.EEventType.Touch_RewardedTrial)
            RequestRewardedTrial();
        else if (eventType == EggCollectorPopupView.EEventType.Touch_Buy)
            Buy();
        else
        {
            // Checked again at the tap, because onboarding may have finished since the page was
            // filled. The popup hides either way.
            if (eventType == EggCollectorPopupView.EEventType.Touch_Onboarding && IsOnboarding)
                Context.StartOnboarding();
            Hide();
        }
    }

    /// <summary>
    /// Buys what the page showed. The product is kept in a local, because a refresh or OnHide may
    /// change _offered before the store answers.
    /// </summary>
    private void Buy()
    {
        if (_offered is not { } product)
            return;
        ShopManager.TryBuyByProduct(
            product,
            product.GetCostGroupData(0),
            EShopPurchaseLocation.None,
            isBought =>
            {
                AudioHelper.PlaySFX(isBought ? SoundData.upgrade_0 : SoundData.Button_Click);
                if (!isBought)
                    return;
                // Told before Hide, so that the purchase is known when OnHide sends the offer's
                // analytics.
                OfferAnalyticsHelper.NotifyOfferPurchase(product);
                // The player may have closed the popup while the store was working.
                if (IsShowing)
                    Hide();
            }
        );
    }

    /// <summary>
    /// A trial already running gives a toast and no second request. Otherwise the popup stays open
    /// until the answer comes, and hides if the trial started.
    /// </summary>
    private void RequestRewardedTrial()
    {
        if (Context.RVController.IsInProgress(Chapter.CurrentChapter))
            IngameToastMessage.Show(LocaleKey.SHOP_EGG_COLLECTOR_RV_TOAST.Locale(), TOAST_SECONDS);
        else
            Context.RVController.RequestRewardedTrial(
                Chapter.CurrentChapter,
                EggCollectRVController.GetDisplayCollectAmount(),
                Data.RewardedPlacement,
                isStarted =>
                {
                    if (isStarted && IsShowing)
                        Hide();
                }
            );
    }

    private void OnChangedTrial(int chapterID)
    {
        // Changes in other chapters do not touch this page, and a hidden popup has nothing to
        // redraw.
        if (IsShowing && HasHierarchy && chapterID == Chapter.CurrentChapter)
            TryRefresh();
    }
}

public sealed partial class EggCollectorPopupView : PopupViewBase<PopupViewEmptyContext, EggCollectorPopupView.EEventType>
{
    public enum EEventType
    {
        Touch_NoThanks = 0,
        Touch_Buy = 1,
        Touch_RewardedTrial = 2,
        Touch_Onboarding = 3,
    }

    [Set]
    private TransitionAnim_Animator? _transitionAnim = null;

    [Set]
    private RVCostView _rvCostView = null!;

    protected override ITransitionAnim? TransitionAnim => _transitionAnim.Alive();

    /// <summary>
    /// The cost view reports its click through a listener of its own and not through OnButtonEvent,
    /// so it is joined to the same event here and let go in OnRelease.
    /// </summary>
    protected override void OnInit(PopupViewEmptyContext viewContext) =>
        _rvCostView.SetOnClickListener(() => DoEvent(EEventType.Touch_RewardedTrial));

    protected override void OnRelease() => _rvCostView.SetOnClickListener(null);

    public void SetInfo(int chapter)
    {
        TMP_Chapter.Text = LocaleKey.CHAPTER.Locale(chapter);
        TMP_Benefits.Text = LocaleKey.SHOP_EGG_COLLECTOR_BENEFITS.Locale(chapter);
        // The define holds the share of hatching time that remains, the text the share saved: 60
        // gives 40.
        TMP_MeatDesc.Text = LocaleKey.SHOP_EGG_COLLECTOR_DESC3.Locale(
            100 - DefineHelper.GetDefineInt(StaticDefine.EGGCOLLECTOR_HATCHING_TIME_PERC)
        );
        GO_Sooner.SetActive(!EggCollectManager.IsBought); // both hold in all chapters
        GO_Unlock.SetActive(!EggCollectManager.IsBought);
    }

    /// <summary>Whoever buys him may get him for more chapters than whoever watches a video.</summary>
    public void SetProduct(IShopProduct? product)
    {
        // Hidden for no product as well as for the price "-": a null product fails the pattern
        // too.
        CVG_Buy.Object.SetActive(product is { LocalPrice: not "-" });
        if (product is not null)
        {
            TMP_Term.Text = ShopHelper.GetEggCollectorChapters(product, LocaleKey.SHOP_EGG_COLLECTOR_TERM);
            TMP_Price.Text = product.LocalPrice;
        }
    }

    public void SetOnboarding()
    {
        Show(isOnboarding: true);
        // Show does not touch this label, so text from an earlier SetTrial would stay.
        TMP_ADGuide.Text = "";
    }

    public void SetTrial(
        bool canUse,
        bool isInProgress,
        int remainingCount,
        int dailyLimit,
        int collectAmount,
        int remainingEggCount,
        ERewardedPlacement placement
    )
    {
        // First the common layout, then the details: Show turns the video block on, and the lines
        // below may turn it off again.
        Show(isOnboarding: false);
        TMP_ADGuide.Text = LocaleKey.SHOP_EGG_COLLECTOR_RV_GUIDE.Locale(collectAmount);
        CVG_RV.Object.SetActive(remainingCount > 0);
        // This button and the cost view take turns. While a trial runs it is on, and its tap leads
        // to the toast in RequestRewardedTrial.
        BTN_RV_InActive.Object.SetActive(isInProgress);
        TMP_Collecting.Text = LocaleKey.SHOP_EGG_COLLECTOR_RV_COLLECTING.Locale(remainingEggCount);
        _rvCostView.Object.SetActive(!isInProgress);
        // No placement is tracked while the cost view is hidden by a running trial.
        _rvCostView.TrackAnalyticsPlacement(isInProgress ? null : placement.ToString());
        _rvCostView.SetInteractable(canUse);
        // With 2 of 3 left it reads "2/3".
        _rvCostView.SetRemainCountText($"{remainingCount}/{dailyLimit}");
    }

    /// <summary>
    /// Switches between the two layouts. Callers narrow it afterwards, so it has to run before they
    /// set single blocks.
    /// </summary>
    private void Show(bool isOnboarding)
    {
        CVG_Onboarding.Object.SetActive(isOnboarding);
        CVG_ProductActions.Object.SetActive(!isOnboarding);
        CVG_RV.Object.SetActive(!isOnboarding);
        CVG_Buy.Object.SetActive(!isOnboarding);
        BTN_NoThanks.Object.SetActive(!isOnboarding);
    }

    public override void OnButtonEvent(Button button)
    {
        // Sends the same event as the cost view; the popup decides between toast and request.
        if (button == BTN_RV_InActive)
            DoEvent(EEventType.Touch_RewardedTrial);
        else if (button == BTN_Buy)
            DoEvent(EEventType.Touch_Buy);
        else if (button == BTN_Onboarding)
            DoEvent(EEventType.Touch_Onboarding);
        else if (button == BTN_NoThanks)
            DoEvent(EEventType.Touch_NoThanks);
    }
}
