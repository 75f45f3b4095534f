namespace Tallgrove.Commerce;

public static partial class ShopHelper
{
    private static readonly Dictionary<int, int> PRODUCT_ID_TO_CHAPTER_ID_MAP = new()
    {
        [501] = 1,
        [502] = 2,
        [503] = 2,
        [100000501] = 1,
        [100000502] = 2,
        [100000503] = 2,
    };
    private static readonly Dictionary<int, int> CHAPTER_ID_TO_EGC_DEFAULT_PRODUCT_ID_MAP = new() { [1] = 501, [2] = 502 };

    /// <summary>For which chapter this egg collector is; 0 for all else.</summary>
    public static int GetChapterIdByProductId(int productId) => PRODUCT_ID_TO_CHAPTER_ID_MAP.GetValueOrDefault(productId);

    public static int GetDefaultEggCollectorProductId(int chapter) => CHAPTER_ID_TO_EGC_DEFAULT_PRODUCT_ID_MAP.GetValueOrDefault(chapter);

    /// <summary>"Chapter 1 + 2 for good": where this egg collector works.</summary>
    public static string GetEggCollectorChapters(IShopProduct product, string formKey) =>
        formKey.Locale(string.Join(" + ", product.Items.Select(static item => item.ItemId)));

    public static RewardInfo GetRewardInfo(IShopProductItem? item) =>
        item is null ? new RewardInfo(ERewardType.None, 0, 0) : new RewardInfo(item.ItemTypeEnum.GetRewardType(), item.ItemId, item.Amount);

    public static List<RewardInfo> GetRewardInfos(IShopProduct? product) => [.. (product?.Items ?? []).Select(GetRewardInfo)];

    /// <summary>Nobody sells what the player has never seen.</summary>
    public static bool IsForPlayer(IShopProduct product) =>
        product.ShopCategoryEnum switch
        {
            EShopCategory.Egg_1 or EShopCategory.Egg_2 or EShopCategory.Egg_3 => ShopManager.IsActivePackAndEggCategory,
            EShopCategory.Game_Currency => product.GetProductItem(0) is not { } item
                || CurrencyKind.Of((ECurrencyType)item.ToReward().Param).Zone is var zone
                    && (zone == 0 || ZoneManager.GetUnlockSpecificZone(zone)),
            EShopCategory.IAP_ChapterPack => IsChapterPackUnlocked(product.OrderInCategory),
            EShopCategory.IAP_Ally_Growth_Pack => product.Items.All(static item =>
                item.ItemTypeEnum != EShopProductItemType.Card_Ally || AllyManagementManager.IsCollected(item.ItemId)
            ),
            _ => true,
        };

    /// <summary>For nothing, or for a video. None: these are only sold.</summary>
    public static DateTime? GetNextFreeEgg(IEnumerable<IShopProduct> eggs) =>
        eggs.SelectMany(static egg => egg.Costs)
            .Where(static cost => cost.CurrencyTypeEnum is ECurrencyType.Free or ECurrencyType.Ads)
            .Min(static cost => (DateTime?)cost.GetEndOfCooltime());

    /// <returns>False: nobody sells one of them.</returns>
    public static bool TryGetProducts(IReadOnlyList<int>? productIds, out List<IShopProduct> products, out int failedProductId)
    {
        (products, failedProductId) = ([], 0);
        foreach (var id in productIds ?? [])
        {
            if (ShopManager.GetProduct(id) is not { } product)
            {
                failedProductId = id;
                return false;
            }
            products.Add(product);
        }
        return productIds is not null;
    }

    // ---- products of the store that take the place of others

    /// <summary>It is offered for a while, and stays what it is for that long.</summary>
    public static bool IsQuillonPeriodProduct(IShopProduct? product, int costGroupIndex = 0) =>
        product?.GetCostGroupData(costGroupIndex) is { } cost
        && (
            cost.ExposeValue >= 1
            || cost.CostExposeStyleEnum is EShopCostExposeStyle.ExposureWithInterval or EShopCostExposeStyle.ExposureInPeriodOnly
        );

    /// <param name="lookupKey">The name of what the store sells.</param>
    public static bool TryGetQuillonLookupKey(IShopProduct? product, out string lookupKey, int costGroupIndex = 0) =>
        (lookupKey = product?.GetCostGroupData(costGroupIndex)?.IapProduct?.ProductName ?? "").Length > 0;

    /// <summary>Its offer is over, or bought: from now on it is what the configuration says.</summary>
    public static void TryRemoveQuillonHold(IShopProduct? product)
    {
        if (IsQuillonPeriodProduct(product) && TryGetQuillonLookupKey(product, out var lookupKey))
            QuillonManager.TryRemoveHoldByLookupSku(lookupKey);
    }

    public static void TryRemoveQuillonHolds(IReadOnlyList<IShopProduct>? products)
    {
        foreach (var product in products ?? [])
            TryRemoveQuillonHold(product);
    }

    public static void TryRemoveQuillonHolds(EShopCategory category) => TryRemoveQuillonHolds(ShopManager.GetFilteredProducts(category));

    /// <summary>An offer begins: all of it stays what it is now.</summary>
    public static void FetchQuillonHolds(EShopCategory category) => ShopManager.GetProducts(category);

    /// <param name="resolved">What the store sells in its place, or the product itself.</param>
    /// <returns>False: it is unknown, or withdrawn.</returns>
    public static bool TryResolveQuillonIap(int iapProductId, bool useHold, out IAPProductDef? resolved, out string lookupKey)
    {
        resolved = StaticsIAPProduct.Get(iapProductId);
        lookupKey = resolved?.ProductName ?? "";
        if (lookupKey.Length > 0 && QuillonManager.TryGetNewSku(lookupKey, useHold, out var newSku, out var oldSku))
            resolved = newSku.Length == 0 ? null : StaticsIAPProduct.GetByProductName(newSku) ?? StaticsIAPProduct.GetByProductName(oldSku);
        return lookupKey.Length > 0 && resolved is not null;
    }
}
