/*
 * Draws the shop cards that sell currency: for money, for another currency or free, and, outside
 * the shop, for a video. Each TryDraw returns false when the product lacks what the card needs,
 * and otherwise fills the view; a press leads to Buy with the first cost of the product. The
 * external card has two modes, and _onClickRV decides between them: if it is set, the card shows
 * the video offer and doesn't need a product.
 */
namespace Tallgrove.Commerce;

/// <summary>Gems or stones for money. The first time there may be more of them.</summary>
public sealed partial class ShopProductView_IAP_Gems : ShopProductView
{
    /// <summary>Where picture and amount stand.</summary>
    private sealed class PositionInfo
    {
        [Set]
        public EShopFirstPurchaseCategory FirstPurchaseCategory;

        /// <summary>
        /// Serves as a marker: TryDraw copies its position to the real view, and likewise for the
        /// amount below.
        /// </summary>
        [Set]
        public RectTransform RTF_View = null!;

        [Set]
        public RectTransform RTF_AmountTMP = null!;
    }

    [Set]
    private readonly RectTransform _rtfAmountTMP = null!;

    [Set]
    private readonly ShopFirstPurchaseView? _firstPurchseView = null;

    [Set]
    private readonly List<PositionInfo> _positionInfos = [];

    protected override bool TryDraw()
    {
        // The first cost must be in USD and known to the store table, or IapProduct is null and
        // the card isn't drawn.
        if (Product?.GetProductItem(0) is not { } item || Product.GetCostGroupData(0)?.IapProduct is not { } store)
            return false;
        var category = ShopManager.GetFirstPurchaseCategory(Product.ProductId);
        IMG_Icon.Sprite = Product.ProductThumbnail;
        TMP_Amount.Text = item.ToReward().Value.ToStringWithUnit();
        var isKnown = PurchaseHelper.TryGetLocalPrice(store.ProductCategoryEnum, store.ProductNameEnum, out var price);
        // While the store hasn't told the price, the text stays empty and the loading sign stands
        // in for it.
        TMP_Price.Text = isKnown ? price : "";
        GO_Loading.SetActive(!isKnown);
        // Without an entry for this category the views stay where they are.
        if (_positionInfos.Find(info => info.FirstPurchaseCategory == category) is { } place)
        {
            RTF_View.AnchoredPosition = place.RTF_View.AnchoredPosition;
            _rtfAmountTMP.AnchoredPosition = place.RTF_AmountTMP.AnchoredPosition;
        }
        // The second item of the product is the extra of the first purchase; without one the
        // amount is 0.
        _firstPurchseView.Alive()?.Refresh(category, Product.GetProductItem(1)?.Amount ?? 0);
        return true;
    }

    protected override void OnCreate() =>
        ShopTwinkles.Scatter(LIST_CLS_Twincle.Select(static twinkle => (twinkle.GO_Self, twinkle.RTF_Pos)));

    public override void OnButtonEvent(Button button) => Buy(Product, Product?.GetCostGroupData(0), button.Object);
}

/// <summary>An amount of one currency for another, or for nothing once in a while.</summary>
public partial class ShopProductView_MeatAndAmber : ShopProductView
{
    [Set]
    private protected ShopProductCurrencyView _currencyView = null!;

    protected IShopCostData? Cost => Product?.GetCostGroupData(0);

    protected override bool TryDraw()
    {
        if (Product?.GetProductItem(0) is not { } item || Cost is not { } cost || !ShopHelper.IsForPlayer(Product))
            return false;
        var (isFree, isReady) = (cost.CurrencyTypeEnum == ECurrencyType.Free, cost.IsReady());
        Draw(Product.ProductThumbnail, item.ToReward().Value, isReady);
        _currencyView.Refresh(cost);
        // The red dot is for a free product that can be taken now, not for one that costs
        // something or is still cooling down.
        IsFirstShowByAddNewProduct = isFree && isReady;
        IMG_RedDot.Object.SetActive(IsFirstShowByAddNewProduct);
        // Only a cost that isn't ready has an end of cooldown to count down to.
        if (!isReady)
            CountDown(cost.GetEndOfCooltime(), left => TMP_RemainTime.Text = left.GetFormattedTime());
        return true;
    }

    protected void Draw(Sprite? picture, int amount, bool isReady)
    {
        TMP_Amount.Text = amount.ToStringWithUnit();
        IMG_Icon.Sprite = picture;
        IMG_btnBg.Object.SetActive(isReady);
        IMG_btnBgOff.Object.SetActive(!isReady);
        BTN_Self.Sound = isReady ? "" : AudioHelper.SILENT_BUTTON;
    }

    public override void OnButtonEvent(Button button)
    {
        // Asked again at the press, because the cost may have changed since it was drawn. Without
        // a product the comparison is false and nothing happens.
        if (Cost?.IsReady() == true)
            Buy(Product, Cost, button.Object);
    }
}

/// <summary>The same outside the shop. It can also be a video that brings what is missing.</summary>
public sealed partial class ShopProductView_MeatAndAmber_External : ShopProductView_MeatAndAmber
{
    [Set]
    private readonly float _rvCurrencySpacing = 7;

    private readonly AdOfferExposure _adOfferExposure = new();
    private Sprite? _rvThumbnail;
    private int _rvAmount;
    private Action? _onClickRV;

    /// <summary>
    /// The fields must be set before Init, since TryDraw looks at _onClickRV to choose its mode.
    /// The product list is empty and the buy handler answers false, as a press goes to onClick
    /// instead.
    /// </summary>
    public void InitRV(Sprite? thumbnail, int amount, Action onClick)
    {
        (_rvThumbnail, _rvAmount, _onClickRV) = (thumbnail, amount, onClick);
        Init([], new ShopProductViewContext(EShopPurchaseLocation.RV, static (_, _, _, done) => done(false)));
    }

    protected override bool TryDraw()
    {
        if (_onClickRV is null)
            return base.TryDraw();
        Draw(_rvThumbnail, _rvAmount, isReady: true);
        _currencyView.Refresh(ECurrencyType.Ads, LocaleKey.SHOP_PRICE_FREE.Locale());
        _currencyView.SetSpacing(_rvCurrencySpacing);
        IMG_RedDot.Object.SetActive(false);
        // The offer counts as shown only while the card is active; OnDisable hides it again.
        if (IsActiveAndEnabled)
            _adOfferExposure.Show($"{ERewardedPlacement.CurrencyRefillRV}", isInteractable: true);
        return true;
    }

    /// <summary>Whoever cannot pay this either is shown where the price can be had.</summary>
    public override void OnButtonEvent(Button button)
    {
        // Three cases: a video runs its callback; a cost that is ready but too high leads to
        // TellMissing; the rest goes to the base, which ignores costs that aren't ready.
        // TellMissing gets the whole price, not the gap: at a price of 100 with 30 in hand, it is
        // 100.
        if (_onClickRV is not null)
            _onClickRV();
        else if (Cost is { } cost && cost.IsReady() && !cost.CanAfford())
            ShopManager.TellMissing(Product!.ProductId, Context!.Location, [new CostInfo(cost.CurrencyTypeEnum, cost.CurrencyValue)]);
        else
            base.OnButtonEvent(button);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        _adOfferExposure.Hide();
    }
}
