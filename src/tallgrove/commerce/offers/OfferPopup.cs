namespace Tallgrove.Commerce;

/// <summary>Sells one product for real money. Each offer has a kind of its own, and brings its layout.</summary>
public abstract class OfferPopup : PopupBase<OfferPopup.PopupContext, OfferPopupView, PopupViewEmptyContext, OfferPopupView.EEventType, OfferPopup.PopupData>, IAutoPlayable
{
    private TimeSpan _remainTime;

    /// <summary>It is handed on when the popup has gone: then the next product may come.</summary>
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
        public EOffersShowMethod ShowMethod { get; set; } = EOffersShowMethod.offer;

        public void Clear() => (Product, ShowMethod) = (null, EOffersShowMethod.offer);
    }

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        if (Data.Product is not { } product)
            return false;
        View.SetOfferData(product);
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

    protected override void OnShow(bool skipAnim)
    {
        base.OnShow(skipAnim);
        OfferAnalyticsHelper.BeginOfferSession(Data.Product, Data.ShowMethod, emitVerbose: true);
    }

    protected override void OnHide(bool skipAnim)
    {
        OfferAnalyticsHelper.SendOfferAnalytics(Data.Product);
        base.OnHide(skipAnim);
        if (_pendingBuyDoneProduct is not { } product)
            return;
        _pendingBuyDoneProduct = null;
        Context.OnBuyDone(product);
    }

    protected override void OnEvent(OfferPopupView.EEventType eventType, object? param)
    {
        if (eventType == OfferPopupView.EEventType.Click_Close)
            Hide();
        else if (Data.Product is { } product)
            Buy(product);
    }

    private void Buy(IShopProduct product) => ShopManager.TryBuyByProduct(product, product.GetCostGroupData(0), EShopPurchaseLocation.None, isBought =>
    {
        if (!isBought)
        {
            IngameToastMessage.Show(LocaleKey.TOAST_PURCHASE_FAIL.Locale());
            return;
        }
        OfferAnalyticsHelper.NotifyOfferPurchase(product);
        _pendingBuyDoneProduct = product;
        if (IsShowing)
            Hide();
    });
}

public sealed partial class OfferPopupView : PopupViewBase<PopupViewEmptyContext, OfferPopupView.EEventType>
{
    public enum EEventType { Click_Close = 0, Click_Buy = 1 }

    [Set] private TransitionAnim_Animator _transitionAnim = null!;
    [Set] private List<RewardView> _rewards = [];
    [Set] private string _showSound = "";

    protected override ITransitionAnim? TransitionAnim => _transitionAnim;

    public void SetOfferData(IShopProduct product)
    {
        TMP_Price.Text = product.LocalPrice;
        LocaleHelper.Localize(TMP_PurchaseDesc, LocaleKey.PURCHASE_COUNT_DESC, product.NumberOfPurchases - product.NumberOfPurchased);
        if (product.CountOfItems > _rewards.Count)
            Log.Error($"필요한 RewardView의 갯수가 부족합니다. rewardCount={product.CountOfItems}, _rewards.Count={_rewards.Count}");
        for (var i = 0; i < _rewards.Count; i++)
            if (product.GetProductItem(i) is { } item)
                _rewards[i].Set(new RewardInfo(item.ItemTypeEnum.GetRewardType(), item.ItemId, item.Amount));
            else
                _rewards[i].Hide();
    }

    public void RefreshRemainTime(TimeSpan remainTime) => TMP_RemainTime.Text = $"{LocaleKey.SPECIAL_OFFER_TIME.Locale()} {remainTime.GetFormattedTime()}";

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_Buy)
            CurrencyHUD.SetSpreadPoint(BTN_Buy.Object.Position);
        DoEvent(button == BTN_Buy ? EEventType.Click_Buy : EEventType.Click_Close);
    }

    // ---- called by the clip that shows it

    public void PlayShow() => AudioHelper.PlaySFX(_showSound);
    public void PlaySingleRewardAppear() => AudioHelper.PlaySFX(SoundData.Offer_SingleRewardAppear);
    public void PlayShowBuyButton() => AudioHelper.PlaySFX(SoundData.BuyButtonAppear);
    public void PlayAnimateBuyButton() => AudioHelper.PlaySFX(SoundData.BuyButtonAnimate);
    public void PlayShineBuyButton() => AudioHelper.PlaySFX(SoundData.BuyButtonShine);
}
