/*
 * Builds and lays out one category's block: an optional title and the cards below it. TryInit runs
 * once, before anything else, and its false tells the owner to throw the block away. Afterwards
 * the owner calls Place with a y whenever the page is arranged, and the returned height tells it
 * where the next block begins. Which cards are made, and how they are set out, is left to
 * ShopCardKind.
 */
using System.Numerics;

namespace Tallgrove.Commerce;

/// <summary>The title and the cards of one category.</summary>
public sealed partial class ShopProductCategoryContentsView : UIBase
{
    private const string TITLE = "Shop/ShopProductCategoryNameView";

    [Set]
    private readonly RectTransform _rtfSelf = null!;

    [Set]
    private readonly Vector2 _padding = new(10);

    private readonly List<ShopProductView> _views = [];
    /// <summary>
    /// Stays null when the category has no name key or the title's template can't be loaded; Place
    /// then keeps no room for it.
    /// </summary>
    private ShopProductCategoryNameView? _nameView;

    public ShopProductCategoryDef Category { get; private set; } = null!;
    public IReadOnlyList<ShopProductView> Cards => _views;
    public float PositionY => _rtfSelf.AnchoredPosition.Y;
    public bool IsFirstShowByAddNewProduct => _views.Exists(static card => card.IsActive && card.IsFirstShowByAddNewProduct);

    /// <param name="viewPath">None: the category's own cards.</param>
    /// <param name="endOfExposeTime">When an event ends, and with it all of this.</param>
    public bool TryInit(
        ShopProductCategoryDef category,
        IReadOnlyList<IShopProduct> products,
        ShopProductViewContext context,
        string? viewPath = null,
        DateTime endOfExposeTime = default
    )
    {
        Category = category;
        // Checked before anything is made, so an unsupported category leaves neither title nor
        // cards.
        if (!ShopCardKind.All.TryGetValue(category.Category, out var kind))
        {
            Log.Error($"[{nameof(ShopProductCategoryContentsView)}] 지원하지 않는 카테고리 입니다. {category.Category}");
            return false;
        }
        if (
            category.NameLocaleKey.Length > 0
            && Assets.Load<ShopProductCategoryNameView>(TITLE + GetTitleKind(category.Category)) is { } title
        )
        {
            _nameView = Templates.Copy(title, Object);
            _nameView.Set(category);
        }
        // A paid product is dropped when a free one has the same OrderInCategory and its first
        // item is the same currency. With a free and a paid product both at order 3 and both
        // giving currency 1, only the free one gets a card.
        _views.AddRange(kind.Make([.. products.Where(product => !HasFreeSibling(product, products))], context, Object, viewPath));
        if (endOfExposeTime != default)
            _views.ForEach(card => card.ChangeExposeTimeForced(endOfExposeTime));
        return _views.Count > 0;
    }

    public void Refresh()
    {
        foreach (var card in _views)
            card.Refresh();
    }

    public void OnShow()
    {
        foreach (var card in _views)
            card.OnShow();
    }

    /// <param name="y">Counted upwards.</param>
    /// <returns>How high it is; 0 when there is nothing to see.</returns>
    public float Place(float y)
    {
        // Set even when the block is then hidden, so PositionY tells where it would stand.
        _rtfSelf.AnchoredPosition = new Vector2(0, y);
        // Cards that exist but are all inactive hide the block too, title included. It comes back
        // at a later Place once a card is active.
        if (!ShopManager.CheckActiveCategory(Category.Category) || !_views.Exists(static card => card.IsActive))
        {
            Object.SetActive(false);
            return 0;
        }
        Object.SetActive(true);
        // The third argument is the room above the cards: a title 60 high with a padding of 10
        // makes them start 70 down, and no title makes it 0.
        return _rtfSelf.Height = ShopCardKind.Arrange(
            _views,
            _rtfSelf.Width,
            _nameView.Exists(out var title) ? title.ViewHeight + _padding.Y : 0,
            _padding
        );
    }

    /// <summary>
    /// The result is added to TITLE to name the template, so a weekly offer loads
    /// Shop/ShopProductCategoryNameView_Timely and other categories without a case load the plain
    /// name.
    /// </summary>
    private static string GetTitleKind(EShopCategory category) =>
        category switch
        {
            EShopCategory.IAP_Weekly_Offer or EShopCategory.IAP_Monthly_Offer => "_Timely",
            EShopCategory.HE_GOAT_GAME_CURRENCY => "_GoatChase",
            EShopCategory.HE_PTERO_GAME_CURRENCY => "_PteroChase",
            _ => "",
        };

    /// <summary>Nobody sells what stands beside it for nothing.</summary>
    private static bool HasFreeSibling(IShopProduct product, IReadOnlyList<IShopProduct> products) =>
        !IsFree(product)
        && GetCurrency(product) is { } currency
        && products.Any(other => IsFree(other) && other.OrderInCategory == product.OrderInCategory && GetCurrency(other) == currency);

    /// <summary>
    /// Only the first cost counts. A product without cost data is not free, as null never equals
    /// Free.
    /// </summary>
    private static bool IsFree(IShopProduct product) => product.GetCostGroupData(0)?.CurrencyTypeEnum == ECurrencyType.Free;

    /// <summary>
    /// Looks at the first item alone. Null means it is no currency, and such a product is never
    /// dropped for a free one.
    /// </summary>
    private static int? GetCurrency(IShopProduct product) =>
        product.GetProductItem(0)?.ToReward() is { Type: ERewardType.Currency } reward ? reward.Param : null;
}
