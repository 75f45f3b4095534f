/*
 * Puts up to three paid products as cards on a screen outside the shop, with an optional video
 * card beside a single one. Make copies the template and fills it through TryInit; it returns null
 * when no card is active, so callers must cope with a missing strip. Purchases go from a card
 * through Buy to ShopManager. Arrange lays out whatever is visible and has to run after each
 * change in the cards, which is why the cards receive it as a callback.
 */
using System.Numerics;

namespace Tallgrove.Commerce;

/// <summary>Up to three products of the shop on another screen. What is free there stays there.</summary>
public sealed partial class ExternalShopCategoryView : UIBase
{
    private const string VIEW_RESOURCE_PATH = "Shop/ExternalShopCategoryView";
    private const int MAX_VIEW_COUNT = 3;

    [Set]
    private readonly RectTransform _rtfSelf = null!;

    [Set]
    private readonly Vector2 _padding = new(10);

    private readonly List<ShopProductView> _views = [];
    private ShopProductView_MeatAndAmber_External? _rvView;
    private Sprite? _thumbnail;

    /// <param name="products">All of one category.</param>
    /// <param name="onBought">Hears of each try.</param>
    /// <returns>None: nobody sells any of them now.</returns>
    public static ExternalShopCategoryView? Make(
        IReadOnlyList<IShopProduct> products,
        SceneObject parent,
        EShopPurchaseLocation location,
        Action<bool>? onBought = null,
        Action<RectTransform, IShopProductItem>? onShowTooltip = null
    )
    {
        if (products.Count == 0 || Assets.Load<ExternalShopCategoryView>(VIEW_RESOURCE_PATH) is not { } template)
            return null;
        var strip = Templates.Copy(template, parent);
        var context = new ShopProductViewContext(location, Buy) { OnShowTooltip = onShowTooltip, OnChangeViewActiveState = strip.Arrange };
        if (strip.TryInit(products, context))
            return strip;
        // The copy is already under the parent, so it has to be removed when it has nothing to
        // show.
        strip.Object.Destroy();
        return null;

        void Buy(IShopProduct product, IShopCostData cost, EShopPurchaseLocation from, Action<bool> done) =>
            ShopManager.TryBuyByProduct(
                product,
                cost,
                from,
                isBought =>
                {
                    // The owner hears before the card does. CurrencyPopup hides itself in this
                    // call, so done can run when the popup is already on its way out.
                    onBought?.Invoke(isBought);
                    done(isBought);
                }
            );
    }

    public void Refresh()
    {
        foreach (var view in _views)
            view.Refresh();
        Arrange();
    }

    /// <summary>Beside a single product, a video that brings a little of the same.</summary>
    /// <param name="amount">0: none.</param>
    public void SetRVReward(int amount, Action onClick)
    {
        // Counts the cards that were made, whether active or not.
        if (amount > 0 && _views.Count == 1)
        {
            if (
                !_rvView.Exists()
                && Assets.Load<ShopProductView_MeatAndAmber_External>("Shop/ShopProductView_MeatAndAmber_External") is { } template
            )
                _rvView = Templates.Copy(template, Object);
            // Runs for an existing card too, so a new amount updates it without a second copy.
            _rvView.Alive()?.InitRV(_thumbnail, amount, onClick);
        }
        else
            _rvView.Alive()?.Object.Destroy();
        Arrange();
    }

    private bool TryInit(IReadOnlyList<IShopProduct> products, ShopProductViewContext context)
    {
        _thumbnail = products[0].ProductThumbnail;
        // The first product decides the kind of card for all. A category without a kind yields no
        // cards, and Make then returns null.
        if (ShopCardKind.All.TryGetValue(products[0].ShopCategoryEnum, out var kind))
        {
            // A product without cost data is kept, because null differs from Free.
            var paid = products.Where(static product => product.GetCostGroupData(0)?.CurrencyTypeEnum != ECurrencyType.Free);
            _views.AddRange(kind.Make([.. paid], context, Object).Take(MAX_VIEW_COUNT));
        }
        Arrange();
        return _views.Exists(static view => view.IsActive);
    }

    /// <summary>In the middle, however many there are.</summary>
    private void Arrange()
    {
        List<ShopProductView> shown = [.. _views.Where(static view => view.IsActive)];
        if (_rvView.Exists(out var video))
            shown.Add(video);
        if (shown.Count == 0)
            return;
        // As many columns as fit, but at least one and no more than there are cards. With a strip
        // 700 wide, cards of 200 and a padding of 10, two cards give 2 columns and a width of 410;
        // each card then moves right by 145.
        var columns = Math.Clamp((int)(_rtfSelf.Width / shown[0].Size.X), 1, shown.Count);
        var width = columns * (shown[0].Size.X + _padding.X) - _padding.X;
        _rtfSelf.Height = ShopCardKind.Arrange(shown, width, 0, _padding);
        foreach (var view in shown)
            view.Object.Rect!.AnchoredPosition += new Vector2((_rtfSelf.Width - width) / 2, 0);
    }
}
