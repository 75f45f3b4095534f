/*
 * Lists the shop products that have an in-app purchase behind them, over all categories, each in a
 * row with a buy button. Init fills the rows from ShopManager, and a row sends its purchase
 * through the context's OnTryBuy and redraws itself on the answer. Place sums the heights of the
 * shown rows, so it belongs after Init.
 */
using System.Numerics;

namespace Tallgrove.Commerce;

/// <summary>For testers: everything that is sold for money, in one list.</summary>
public sealed partial class ShopDevView : UIBase
{
    private const float HEAD = 100;

    [Set]
    private readonly RectTransform _rtfSelf = null!;

    [Set]
    private readonly ShopDevProductView _productView = null!;

    private Rows<ShopDevProductView>? _rows;

    public void Init(ShopProductViewContext context)
    {
        _rows = new Rows<ShopDevProductView>(_productView, RTF_Rows.Object);
        // This filter is what allows a row to use the first cost group and its IapProduct without
        // a null check.
        _rows.Show(
            Enum.GetValues<EShopCategory>()
                .SelectMany(ShopManager.GetFilteredProducts)
                .Where(static product => product.GetCostGroupData(0)?.IapProduct is not null),
            (row, product) => row.Init(product, context)
        );
    }

    /// <returns>How high it is.</returns>
    public float Place(float y)
    {
        _rtfSelf.AnchoredPosition = new Vector2(0, y);
        // Three rows of 80 give 340; before Init the height is HEAD alone.
        return _rtfSelf.Height = HEAD + (_rows?.Shown.Sum(static row => row.Object.Rect!.Height) ?? 0);
    }
}

public sealed partial class ShopDevProductView : UIBase
{
    private IShopProduct _product = null!;
    private ShopProductViewContext _context = null!;

    public void Init(IShopProduct product, ShopProductViewContext context)
    {
        (_product, _context) = (product, context);
        TMP_ProductTitle.Text = $"{product.GetCostGroupData(0)!.IapProduct!.ProductNameEnum}";
        TMP_Price.Text = product.LocalPrice;
        Refresh();
    }

    /// <summary>
    /// The result is ignored, because Refresh reads IsSoldOut anew either way.
    /// </summary>
    public override void OnButtonEvent(Button button) =>
        _context.OnTryBuy(_product, _product.GetCostGroupData(0)!, EShopPurchaseLocation.Dev, _ => Refresh());

    private void Refresh()
    {
        BTN_Buy.Object.SetActive(!_product.IsSoldOut);
        GO_Purchased.SetActive(_product.IsSoldOut);
    }
}
