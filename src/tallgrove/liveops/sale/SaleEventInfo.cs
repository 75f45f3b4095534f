namespace Tallgrove.LiveOps;

/// <summary>One run of a sale.</summary>
public sealed class SaleEventInfo(long uniqueID, SaleEventDef def, DateTime startDateUTC, DateTime endDateUTC)
{
    public int EventID => def.ID;
    public long UniqueID => uniqueID;
    public SaleEventDef Def => def;
    public DateTime StartDateUTC => startDateUTC;
    public DateTime EndDateUTC => endDateUTC;

    public bool IsRunning => DateTimeHelper.UtcNow is var now && startDateUTC <= now && now < endDateUTC;
    public bool IsEndReady => DateTimeHelper.UtcNow >= endDateUTC;

    public TimeSpan GetRemainTime() => endDateUTC - DateTimeHelper.UtcNow;

    public bool IsSoldOut => ShopManager.IsActiveEventProduct(def.ShopCategory, out _) && Products.All(static product => product.IsSoldOut);
    public bool IsValid => IsRunning && !IsSoldOut;

    /// <summary>What is sold first; 0 when nothing is.</summary>
    public int GetProductId() => Products is [var first, ..] ? first.ProductId : 0;

    /// <summary>
    /// How much more there is for the money, as the first product that boasts of it says at its next price. 0: none does.
    /// </summary>
    public int GetPromotionValue() =>
        Products
            .Where(static product => product.CountOfCostDatas > 0)
            .Select(static product =>
                product.GetCostGroupData(Math.Min(product.NumberOfPurchased, product.CountOfCostDatas - 1))?.PromotionValue ?? 0
            )
            .FirstOrDefault(static value => value > 0);

    private IReadOnlyList<IShopProduct> Products => ShopManager.GetFilteredProducts(def.ShopCategory);
}

/// <summary>Lets the sale's category stand in the shop until the sale ends.</summary>
public sealed class SaleEventShopProductInfo(SaleEventInfo info) : IEventShopProductInfo
{
    public EShopCategory ShopCategoryEnum => info.Def.ShopCategory;
    public bool IsExpired => !info.IsRunning;
    public string PrefabPath => "";
    public bool IsFirstShown { get; private set; }
    public DateTime EndDateUtc => info.EndDateUTC;

    public void SetFirstShown() => IsFirstShown = true;
}
