/*
 * Draws a row of currency offers by giving one category's products to several child cards. The set
 * passes its whole product list and context to each child in TryDraw; a child picks one product by
 * _productIndex, fills in its amounts and price, and reports whether it is new. The set gathers
 * those flags into its own, while SetSeen runs the other way, from the set down to the children.
 * ShopTwinkles places a child's small lights from OnCreate.
 */
namespace Tallgrove.Commerce;

/// <summary>What a hunt is about, for money: several amounts in a row.</summary>
public sealed partial class ShopProductView_HE_GameCurrencySet : ShopProductView
{
    [Set]
    private List<ShopProductView_HE_GameCurrency> _views = [];

    protected override bool TryDraw()
    {
        foreach (var view in _views)
            view.Init(Products, Context!);
        // Runs after the loop, so it reads children that already have the current products.
        IsFirstShowByAddNewProduct = _views.Exists(static view => view.IsFirstShowByAddNewProduct);
        return Products.Count > 0;
    }

    public override void SetSeen()
    {
        foreach (var view in _views)
            view.SetSeen();
        IsFirstShowByAddNewProduct = false;
    }
}

public sealed partial class ShopProductView_HE_GameCurrency : ShopProductView
{
    /// <summary>Which of the category's products.</summary>
    [Set]
    private int _productIndex = 0;

    /// <summary>
    /// An index past the end of Products gives null instead of an exception, so a short category
    /// leaves the later cards without a product.
    /// </summary>
    protected override IShopProduct? PickSlot() => Products.ElementAtOrDefault(_productIndex);

    protected override bool TryDraw()
    {
        // Item 0 and a store product on cost 0 are required. Items 1 and 2 are optional, and
        // without them their own parts are switched off or emptied.
        if (Product?.GetProductItem(0) is not { } item || Product.GetCostGroupData(0)?.IapProduct is not { } store)
            return false;
        item.Show(IMG_Icon, amount: null);
        TMP_Amount.Text = item.ToReward().Value.ToStringWithUnit();
        var isKnown = PurchaseHelper.TryGetLocalPrice(store.ProductCategoryEnum, store.ProductNameEnum, out var price);
        TMP_Price.Text = isKnown ? price : "";
        GO_Loading.SetActive(!isKnown);
        var bonus = Product.GetProductItem(1);
        IMG_BonusSprtie.Object.SetActive(bonus is not null);
        TMP_BonusCount.Text = bonus?.ToReward().Value.ToStringWithUnit() ?? "";
        var extra = Product.GetProductItem(2);
        GO_Extra.SetActive(extra is not null);
        extra?.Show(IMG_Extra, TMP_Extra, prefix: "+");
        IsFirstShowByAddNewProduct = Product.IsFirstShowByAddNewProduct;
        return true;
    }

    public override void SetSeen()
    {
        Product?.SetIsFirstShowByAddNewProduct(false);
        IsFirstShowByAddNewProduct = false;
    }

    protected override void OnCreate() =>
        ShopTwinkles.Scatter(LIST_CLS_Twincle.Select(static twinkle => (twinkle.GO_Self, twinkle.RTF_Pos)));

    public override void OnButtonEvent(Button button) => Buy(Product, Product?.GetCostGroupData(0), button.Object);
}

/// <summary>Little lights about a picture.</summary>
internal static class ShopTwinkles
{
    private const float LEAST = 35;
    private const float MOST = 55;
    private const float CIRCLE = 360;

    /// <summary>Each has its own part of the circle.</summary>
    public static void Scatter(IEnumerable<(SceneObject Frame, RectTransform Place)> twinkles)
    {
        var all = twinkles.ToArray();
        // With 4 lights a sector is 90, so the light at i = 2 gets a turn between 180 and 270.
        var sector = CIRCLE / Math.Max(1, all.Length);
        for (var i = 0; i < all.Length; i++)
        {
            all[i].Frame.LocalTurn = new(0, 0, Dice.Range(sector * i, sector * (i + 1)));
            all[i].Place.AnchoredPosition = new(Dice.Range(LEAST, MOST), 0);
        }
    }
}
