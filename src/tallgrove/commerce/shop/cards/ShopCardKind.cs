using System.Numerics;

namespace Tallgrove.Commerce;

/// <summary>Which cards show the products of a category.</summary>
/// <param name="ProductsOnCard">0: one card for all of them, and also for none: some only explain.</param>
/// <param name="Views">More than one: each gets all products, and shows its own.</param>
public sealed record ShopCardKind(int ProductsOnCard, params string[] Views)
{
    private const string PATH = "Shop/ShopProductView_";

    /// <summary>On other screens.</summary>
    public int ProductsInStrip { get; init; } = ProductsOnCard;
    public Func<IShopProduct, string>? InStrip { get; init; }

    /// <summary>A row for each category that the shop has cards for.</summary>
    public static readonly IReadOnlyDictionary<EShopCategory, ShopCardKind> All = new Dictionary<EShopCategory, ShopCardKind>
    {
        [EShopCategory.IAP_Gems] = new(1, "IAP_Gems"),
        [EShopCategory.IAP_ChapterPack] = new(0, "ChapterPackScrollView")
        {
            ProductsInStrip = 1,
            InStrip = static product => $"ChapterPack_{ShopHelper.GetChapterPackCardNumber(product.OrderInCategory)}",
        },
        [EShopCategory.IAP_Legendary_Vivedodo_Pack] = new(1, "LegendaryVivedodoPack"),
        [EShopCategory.IAP_Legendary_Vivedodo_Pack_Electro] = new(1, "LegendaryVivedodoPack_Electro"),
        [EShopCategory.IAP_EvoStone] = new(1, "IAP_Gems"),
        [EShopCategory.IAP_Ally_Growth_Pack] = new(0, "GrowthPackScrollView", "GrowthPackScrollView_Epic")
        {
            ProductsInStrip = 1,
            InStrip = static _ => "GrowthPack",
        },
        [EShopCategory.Egg_1] = new(2, "Egg1") { ProductsInStrip = 1 },
        [EShopCategory.Egg_2] = new(2, "Egg2"),
        [EShopCategory.Egg_3] = new(2, "Egg3"),
        [EShopCategory.Game_Currency] = new(1, "MeatAndAmber") { InStrip = static _ => "MeatAndAmber_External" },
        [EShopCategory.Game_Currency_EvoStone] = new(1, "MeatAndAmber") { InStrip = static _ => "MeatAndAmber_External" },
        [EShopCategory.IAP_One_Time_Offer] = new(0, "OneTimeOffer"),
        [EShopCategory.IAP_RV_NoAds] = new(0, "RV_NoAds"),
        [EShopCategory.IAP_Egg_Collector] = new(0, "EggCollector"),
        [EShopCategory.IAP_Ads_Skip_Lite] = new(0, "RVSkipTicket"),
        [EShopCategory.IAP_Weekly_Offer] = new(1, "TimelyPackage"),
        [EShopCategory.IAP_Monthly_Offer] = new(1, "TimelyPackage"),
        [EShopCategory.IAP_Legendary_Bundle_Pack_BF] = new(0, "LegendaryVivedodoPackScrollView"),
        [EShopCategory.IAP_Legendary_Bundle_Pack_Common] = new(0, "LegendaryVivedodoPackScrollView"),
        [EShopCategory.DAILY_GEM_RV] = new(0, "DailyCrystalTrain"),
        [EShopCategory.HE_GOAT_GAME_CURRENCY] = new(0, "HE_GameCurrencySet"),
        [EShopCategory.HE_PTERO_GAME_CURRENCY] = new(0, "HE_GameCurrencySet"),
        [EShopCategory.IAP_Legendary_Vivedodo_Pack_Vampi] = new(1, "LegendaryVivedodoPack_Vampi"),
        [EShopCategory.IAP_Legendary_Vivedodo_Pack_Christmas] = new(1, "LegendaryVivedodoPack_Christmas"),
        [EShopCategory.IAP_Mythic_Vivedodo_Pack_Azak] = new(1, "MythicVivedodoPack_Azak"),
        [EShopCategory.GemSubscription] = new(0, "Subscription_Gem"),
        [EShopCategory.NoAdsDesc] = new(0, "NoAdsDesc"),
    };

    /// <summary>Reads the layouts of all cards in the shop beside the game, which would stand still for them.</summary>
    public static void LoadAhead()
    {
        var views = All.SelectMany(static kind => kind.Value.GetViews(ShopManager.GetFilteredProducts(kind.Key))).Distinct().ToList();
        Assets.LoadInBackground(() => views.ConvertAll(static view => Assets.Load<ShopProductView>(PATH + view)), static _ => { });
    }

    /// <summary>With those that one card shows beside each other.</summary>
    private IEnumerable<string> GetViews(IEnumerable<IShopProduct> products) =>
        ProductsOnCard == 0 && InStrip is not null ? Views.Concat(products.Select(InStrip)) : Views;

    /// <summary>One layout is missing: its products are left out, with one line.</summary>
    public IEnumerable<ShopProductView> Make(
        IReadOnlyList<IShopProduct> products,
        ShopProductViewContext context,
        SceneObject parent,
        string? viewPath = null
    )
    {
        var isStrip = !context.IsShop;
        foreach (var view in isStrip ? Views[..1] : Views)
        {
            var count = isStrip ? ProductsInStrip : ProductsOnCard;
            IEnumerable<IReadOnlyList<IShopProduct>> bundles = count > 0 ? products.Chunk(count) : [products];
            foreach (var bundle in bundles)
            {
                var path = viewPath ?? PATH + (isStrip ? InStrip?.Invoke(bundle[0]) ?? view : view);
                if (Make(path, bundle, context, parent) is { } card)
                    yield return card;
            }
        }
    }

    public static ShopProductView? Make(
        string path,
        IReadOnlyList<IShopProduct> products,
        ShopProductViewContext context,
        SceneObject parent
    )
    {
        if (Assets.Load<ShopProductView>(path) is not { } template)
        {
            Log.Error($"프리팹을 로드하지 못했습니다. path: {path}");
            return null;
        }
        var card = Templates.Copy(template, parent);
        card.Init(products, context);
        return card;
    }

    /// <summary>Beside and below each other, in the middle of what they stand on. Those that hide leave no gap.</summary>
    /// <param name="top">How far down they begin.</param>
    /// <returns>How far down they end.</returns>
    public static float Arrange(IEnumerable<ShopProductView> cards, float width, float top, Vector2 padding)
    {
        var (column, columns, left, rowHeight) = (0, 1, 0f, 0f);
        foreach (var card in cards.Where(static card => card.IsActive))
        {
            var size = card.Size;
            if (column == 0)
            {
                columns = Math.Max(1, (int)(width / size.X));
                left = (width - size.X * columns - padding.X * (columns - 1)) / 2;
            }
            card.SetPosition(left + column * (size.X + padding.X), top);
            rowHeight = Math.Max(rowHeight, size.Y);
            if (++column < columns)
                continue;
            top += rowHeight + padding.Y;
            (column, rowHeight) = (0, 0);
        }
        return column == 0 ? top : top + rowHeight + padding.Y;
    }
}
