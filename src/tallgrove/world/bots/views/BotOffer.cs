namespace Tallgrove.World;

/// <summary>The button and the popup of what is on offer.</summary>
public sealed class BotViewController_OfferPopup
{
    private const int OFFER_PURCHASE_COUNT = 1;
    private const string PATH_OFFER_BUTTON = "Bot/Prefabs/BotOfferButtonView";

    private Func<IShopProduct?>? _getOfferProduct;
    private Action<IShopProduct>? _onPurchaseOfferProduct;
    private Action? _beforeShowOffer;
    private BotOfferPopup? _offerPopup;
    private BotOfferButtonView? _offerButtonView;

    public bool IsOfferButtonActive => _offerButtonView.Exists();

    public void Init(Func<IShopProduct?> getOfferProduct, Action<IShopProduct> onPurchaseOfferProduct, Action? beforeShowOffer) =>
        (_getOfferProduct, _onPurchaseOfferProduct, _beforeShowOffer) = (getOfferProduct, onPurchaseOfferProduct, beforeShowOffer);

    public void Release()
    {
        DestroyViews();
        (_getOfferProduct, _onPurchaseOfferProduct, _beforeShowOffer) = (null, null, null);
    }

    public void DestroyViews()
    {
        PopupManager.DestroyPopup(ref _offerPopup);
        _offerButtonView.Alive()?.Release();
        _offerButtonView = null;
    }

    public void ShowOfferButton()
    {
        if (!_offerButtonView.Exists() && Assets.Load<BotOfferButtonView>(PATH_OFFER_BUTTON).Exists(out var template))
        {
            _offerButtonView = Templates.Copy(template);
            _offerButtonView.Init(new BotOfferButtonView.IngameButtonContext(() => ShowOfferPopup(false, EOffersShowMethod.icon), () => ShowOfferPopup(true, EOffersShowMethod.icon), () => HideOfferPopup(true)));
        }
        _offerButtonView.Alive()?.Object.SetActive(true);
    }

    public void ShowOfferPopup(bool immediately, EOffersShowMethod showMethod)
    {
        Guard.TellAll(_beforeShowOffer);
        if (_getOfferProduct?.Invoke() is not { } product)
            return;
        var left = OFFER_PURCHASE_COUNT - product.NumberOfPurchased;
        if (left < 1)
        {
            _offerButtonView.Alive()?.Object.SetActive(false);
            return;
        }
        if (_offerPopup is null && !PopupManager.TryCreatePopup(MakeContext(), out _offerPopup) || _offerPopup.IsShowing)
            return;
        (_offerPopup.Data.Product, _offerPopup.Data.PurchaseCount, _offerPopup.Data.ShowMethod) = (product, left, showMethod);
        _offerPopup.Show(immediately);
    }

    public void HideOfferPopup(bool immediately)
    {
        if (_offerPopup is { IsShowing: true })
            _offerPopup.Hide(immediately);
    }

    public void RefreshRemainTime(TimeSpan remainTime)
    {
        _offerButtonView.Alive()?.RefreshRemainTime(remainTime);
        _offerPopup?.RefreshRemainTime(remainTime);
    }

    private BotOfferPopup.PopupContext MakeContext() => new()
    {
        OnBuyDone = product => _onPurchaseOfferProduct?.Invoke(product),
        OnShow = () => _offerButtonView.Alive()?.NotifyShowPopupViewOnNormal(),
        OnHide = () => _offerButtonView.Alive()?.NotifyHidePopupViewOnNormal(),
    };
}

/// <summary>Shows helpers' goods for real money.</summary>
public sealed class BotOfferPopup
    : PopupBase<BotOfferPopup.PopupContext, BotOfferPopupView, PopupViewEmptyContext, BotOfferPopupView.EEventType, BotOfferPopup.PopupData>, IAutoPlayable
{
    private const float TOAST_SECONDS = 2;

    private TimeSpan _remainTime;

    /// <summary>It is handed on when the popup has gone: then the next one of the chain may come.</summary>
    private IShopProduct? _pendingBuyDoneProduct;

    public sealed class PopupContext : PopupContextBase
    {
        public required Action<IShopProduct> OnBuyDone { get; init; }

        /// <summary>It came or went before the player's eyes.</summary>
        public required Action OnShow { get; init; }
        public required Action OnHide { get; init; }
    }

    public sealed class PopupData : IPopupData
    {
        public IShopProduct? Product { get; set; }
        public int PurchaseCount { get; set; }
        public EOffersShowMethod ShowMethod { get; set; } = EOffersShowMethod.offer;

        public void Clear() => (Product, PurchaseCount, ShowMethod) = (null, 0, EOffersShowMethod.offer);
    }

    protected override string ViewPrefabPath => "Bot/Prefabs/BotOfferPopupView";
    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        if (Data.Product is not { } product)
            return false;
        View.SetOfferData(Data.PurchaseCount, product.LocalPrice, product);
        RefreshRemainTime(_remainTime);
        return true;
    }

    public void RefreshRemainTime(TimeSpan remainTime)
    {
        _remainTime = remainTime;
        if (HasHierarchy)
            View.Alive()?.RefreshRemainTime(remainTime);
    }

    protected override void OnPrepareAppear(bool skipAnim)
    {
        if (!skipAnim)
            Guard.TellAll(Context.OnShow);
    }

    protected override void OnPrepareDisappear(bool skipAnim)
    {
        if (!skipAnim)
            Guard.TellAll(Context.OnHide);
    }

    protected override void OnHide(bool skipAnim)
    {
        if (Data.Product is { } offered)
            AnalyticsHelper.ShopMeaningful.SendEvent_Offer(offered.ProductId, Data.ShowMethod, _pendingBuyDoneProduct is not null);
        base.OnHide(skipAnim);
        if (_pendingBuyDoneProduct is not { } product)
            return;
        _pendingBuyDoneProduct = null;
        Context.OnBuyDone(product);
    }

    protected override void OnEvent(BotOfferPopupView.EEventType eventType, object? param)
    {
        if (eventType == BotOfferPopupView.EEventType.Click_Close)
            Hide();
        else if (Data.Product is { } product)
            Buy(product);
    }

    private void Buy(IShopProduct product)
    {
        SimpleLoading.ShowPartsOfScreen();
        ShopManager.TryBuyByProduct(product, product.GetCostGroupData(0), EShopPurchaseLocation.None, isBought =>
        {
            SimpleLoading.HidePartsOfScreen();
            if (!isBought)
            {
                IngameToastMessage.Show(LocaleKey.TOAST_PURCHASE_FAIL.Locale(), TOAST_SECONDS);
                return;
            }
            _pendingBuyDoneProduct = product;
            if (IsShowing)
                Hide();
        });
    }
}

public sealed partial class BotOfferPopupView : PopupViewBase<PopupViewEmptyContext, BotOfferPopupView.EEventType>
{
    public enum EEventType { Click_Close = 0, Click_Buy = 1 }

    [Set] private TransitionAnim_Animator _transitionAnim = null!;
    [Set] private List<RewardView> _rewardViews = [];

    protected override ITransitionAnim? TransitionAnim => _transitionAnim;

    public void SetOfferData(int purchaseCount, string price, IShopProduct product)
    {
        TMP_Price.Text = price;
        LocaleHelper.Localize(TMP_PurchaseDesc, LocaleKey.PURCHASE_COUNT_DESC, purchaseCount);
        if (product.CountOfItems > _rewardViews.Count)
            Log.Error("rewardInfos의 갯수가 _rewardViews보다 많습니다.");
        for (var i = 0; i < _rewardViews.Count; i++)
            if (product.GetProductItem(i) is { } item)
                _rewardViews[i].Set(new RewardInfo(item.ItemTypeEnum.GetRewardType(), item.ItemId, item.Amount));
            else
                _rewardViews[i].Hide();
    }

    public void RefreshRemainTime(TimeSpan remainTime) => TMP_RemainTime.Text = $"{LocaleKey.SPECIAL_OFFER_TIME.Locale()} {remainTime.GetFormattedTime()}";

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_Buy)
            CurrencyHUD.SetSpreadPoint(BTN_Buy.Object.Position);
        DoEvent(button == BTN_Buy ? EEventType.Click_Buy : EEventType.Click_Close);
    }

    // ---- called by the clip that shows it

    public void PlayShow() => AudioHelper.PlaySFX(SoundData.Offer_Show_Bot);
    public void PlaySingleRewardAppear() => AudioHelper.PlaySFX(SoundData.Offer_SingleRewardAppear);
    public void PlayShowBuyButton() => AudioHelper.PlaySFX(SoundData.BuyButtonAppear);
    public void PlayAnimateBuyButton() => AudioHelper.PlaySFX(SoundData.BuyButtonAnimate);
    public void PlayShineBuyButton() => AudioHelper.PlaySFX(SoundData.BuyButtonShine);
}

/// <summary>On the main screen for as long as the offer stands.</summary>
public sealed partial class BotOfferButtonView : IngameButtonBase<BotOfferButtonView.IngameButtonContext>
{
    public sealed class IngameButtonContext(Action? onClickCallback, Action? showPopupViewImmediately, Action? hidePopupViewImmediately)
        : IngameButtonContextBase(onClickCallback, showPopupViewImmediately, hidePopupViewImmediately);

    public override EButtonAlignType ButtonAlignType => EButtonAlignType.LeftTop;
    public override int RowIndex => 5;
    public override int ColIndex => 1;
    public override int PriorityOnStacked => 20;

    public void RefreshRemainTime(TimeSpan remainTime) => TMP_Period.Text = remainTime.GetFormattedTime();
}
