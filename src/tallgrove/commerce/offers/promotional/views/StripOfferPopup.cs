/*
 * Shows one or more shop products as cards in a popup, and reports to analytics what becomes of
 * them. TryRefresh resolves the product IDs and has the view build a card for each; OnShow relies
 * on the list it leaves behind. A purchase travels from the card through the view's callback to
 * OnBought, which either closes the popup or updates the remaining count. Subclasses change the
 * products, the location, the analytics key and the rule for closing.
 */
namespace Tallgrove.Commerce;

/// <summary>An offer made of the shop's own cards. Whoever wants none of it says no.</summary>
public abstract class StripOfferPopup : PromotionalOfferPopup<StripOfferPopupView, StripOfferPopupView.EEventType>
{
    /// <summary>What it offers now, in the place of the product that it was shown for.</summary>
    protected IReadOnlyList<IShopProduct> Products { get; private set; } = [];
    protected virtual IEnumerable<int> ProductIDs => [Data.ProductID];
    protected virtual EShopPurchaseLocation Location => EShopPurchaseLocation.OfferPopup;

    /// <summary>The player has bought something, and there is nothing left to buy.</summary>
    protected virtual bool IsOver => Products.All(static product => product.IsSoldOut);

    /// <summary>Under which all of them are told as one. Empty: it is always a single one.</summary>
    protected virtual string OfferKey => "";
    protected override string[] AutoPlayButtons => ["BTN_NoThanks"];

    public override bool TryRefresh()
    {
        // An ID may resolve to nothing or to a product that is sold out, and two IDs may lead to
        // the same product; all of these are removed, so that no card is empty or doubled. The
        // order of ProductIDs is kept, and the first product left is the one whose purchase limit
        // is shown.
        Products =
        [
            .. ProductIDs
                .Select(ShopManager.GetProductByExposeCount)
                .OfType<IShopProduct>()
                .Where(static product => !product.IsSoldOut)
                .DistinctBy(static product => product.ProductId),
        ];
        if (Products.Count == 0)
            Log.Error($"[{GetType().Name} - Refresh] 상품을 가져올 수 없습니다. _productID: {Data.ProductID}");
        else if (!View.TrySetProducts(Products, Location, OnBought))
            Log.Error($"[{GetType().Name} - Refresh] 뷰 생성이 실패했습니다. _productID: {Data.ProductID}");
        else
            return true;
        return false;
    }

    protected override void OnShow(bool skipAnim)
    {
        // Products[0] exists only because TryRefresh refuses an empty list.
        if (OfferKey.Length == 0)
            OfferAnalyticsHelper.BeginOfferSession(Products[0], EOffersShowMethod.offer, emitVerbose: true);
        else
            OfferAnalyticsHelper.BeginOfferGroup(Products, EOffersShowMethod.offer, OfferKey);
    }

    protected override void OnHide(bool skipAnim)
    {
        base.OnHide(skipAnim);
        // Products still holds the list that OnShow began with, so what was opened there is
        // reported here, bought or not.
        foreach (var product in Products)
            OfferAnalyticsHelper.SendOfferAnalytics(product);
    }

    protected override void OnEvent(StripOfferPopupView.EEventType eventType, object? param) => Hide();

    private void OnBought(IShopProduct product)
    {
        // Told before Hide, because OnHide sends the analytics and the purchase has to be known by
        // then. It is also told when the purchase completes after the popup has closed, where the
        // view must be left alone.
        OfferAnalyticsHelper.NotifyOfferPurchase(product);
        if (!IsShowing)
            return;
        if (IsOver)
            Hide();
        else
            View.SetPurchaseLimit(Products[0]);
    }
}

public abstract class StripOfferPopupView : PopupViewBase<PopupViewEmptyContext, StripOfferPopupView.EEventType>
{
    public enum EEventType
    {
        Touch_NoThanks = 0,
    }

    [Set]
    private protected TransitionAnim_Animator _transitionAnim = null!;

    /// <summary>Where the cards hang, one in each place.</summary>
    [Set]
    private protected List<RectTransform> _products = [];

    /// <summary>
    /// Optional: a prefab without this label simply shows no limit.
    /// </summary>
    [Set]
    private protected Label? TMP_PurchaseLimitValue = null;

    [Set]
    private protected RewardTooltip _tooltip = null!;

    private readonly List<ExternalShopCategoryView> _shopCategoryViews = [];

    protected override ITransitionAnim? TransitionAnim => _transitionAnim;

    /// <returns>False: one of them has no card.</returns>
    public virtual bool TrySetProducts(IReadOnlyList<IShopProduct> products, EShopPurchaseLocation location, Action<IShopProduct> onBought)
    {
        _tooltip.Hide();
        // The view owns the cards it made, and a refresh builds new ones, so the old must go first
        // or they would pile up in the same places.
        _shopCategoryViews.ForEach(static strip => strip.Object.Destroy());
        _shopCategoryViews.Clear();
        // Zip stops at the shorter list. Two products with one place give one card, and the count
        // at the end then returns False; spare places just stay empty.
        foreach (var (place, product) in _products.Zip(products))
        {
            var strip = ExternalShopCategoryView.Make(
                [product],
                place.Object,
                location,
                isBought =>
                {
                    // A purchase that did not go through changes nothing, and the popup stays
                    // open.
                    if (isBought)
                        onBought(product);
                },
                (source, item) => _tooltip.Show(item, source, Object.Rect!)
            );
            if (strip.Exists())
                _shopCategoryViews.Add(strip);
        }
        SetPurchaseLimit(products[0]);
        return _shopCategoryViews.Count == products.Count;
    }

    /// <summary>
    /// Shows what is left out of the whole: 3 allowed and 1 bought gives "2/3".
    /// </summary>
    public void SetPurchaseLimit(IShopProduct product) =>
        TMP_PurchaseLimitValue.Alive()?.Text = $"{product.NumberOfPurchases - product.NumberOfPurchased}/{product.NumberOfPurchases}";

    /// <summary>
    /// The button is not examined, so any that reaches this method counts as a refusal and closes
    /// the popup.
    /// </summary>
    public override void OnButtonEvent(Button button) => DoEvent(EEventType.Touch_NoThanks);
}
