/*
 * Builds the shop's products from the static tables at start, indexes them and ties the shop to
 * payments and analytics. OnPreInit needs the save data first, because every product and cost
 * reads its counts from it; then it fills _allProducts by ID and, out of that, _filteredProducts
 * by category. OnRelease undoes the hooks and takes down the popups. ResetPurchaseCount is the
 * entry from outside that starts a category's counts over.
 */
namespace Tallgrove.Commerce;

/// <summary>Sells what the tables offer.</summary>
public sealed partial class ShopManager : ManagerBase<ShopManager>
{
    private const string USER_PROPERTY_ADS_SKIP_NAME = "ads_skip";
    private const string USER_PROPERTY_FIRST_PURCHASE_PRICE = "first_purchase_value";

    private readonly Dictionary<int, IShopProduct> _allProducts = [];
    /// <summary>
    /// Holds enabled, complete products of the chosen group. A category left with none gets no key,
    /// so a lookup must expect a miss.
    /// </summary>
    private readonly Dictionary<EShopCategory, List<IShopProduct>> _filteredProducts = [];
    private ShopSaveData _saveData = null!;

    /// <summary>Who raises it lets everybody buy once more what is better the first time.</summary>
    private static int VersionedProductResetVersion => RemoteConfigCacher.GetInt(RemoteConfig.AB_VP_R_V, 0);

    protected override bool OnPreInit()
    {
        if (!SaveDataManager.TryGetData(ref _saveData))
            return false;
        CreateProductInstances();
        // With 2 saved, a remote value of 3 resets and a value of 2 or less does nothing. The
        // products may exist already, since they read their counts from the save data and keep no
        // copy.
        if (VersionedProductResetVersion > _saveData.LastPurchasedVersion)
            ResetFirstPurchases();
        PurchaseHelper.OnPaid += HandOverPaid;
        // A subscription wins: whoever has one reports "1", even with ads removed in another way
        // too.
        AnalyticsHelper.CommonMeaningful.SetCustomUserPropertyFunction(
            USER_PROPERTY_ADS_SKIP_NAME,
            static () =>
                GemSubscriptionManager.HasSubscribedAnyProduct ? "1"
                : User.NoAds || RVNoAdsManager.IsSkipAllAds ? "2"
                : "0"
        );
        AnalyticsHelper.CommonMeaningful.SetCustomUserPropertyFunction(
            USER_PROPERTY_FIRST_PURCHASE_PRICE,
            () => $"{_saveData.FirstPurchasePrice}"
        );
        return true;
    }

    protected override void OnRelease()
    {
        PurchaseHelper.OnPaid -= HandOverPaid;
        AnalyticsHelper.CommonMeaningful.SetCustomUserPropertyFunction(USER_PROPERTY_ADS_SKIP_NAME, null);
        // The price function captures this manager, so leaving it registered would keep a released
        // one reachable.
        AnalyticsHelper.CommonMeaningful.SetCustomUserPropertyFunction(USER_PROPERTY_FIRST_PURCHASE_PRICE, null);
        ReleaseShopPopups();
    }

    private void ResetFirstPurchases()
    {
        _saveData.ResetVersionedProductSegment(VersionedProductResetVersion);
        foreach (var pair in StaticsShopFirstPurchase.GetGroup(EShopFirstPurchaseCategory.Gem) ?? Enumerable.Empty<ShopFirstPurchaseDef>())
            _saveData.SetNumberOfPurchased(pair.FirstPurchaseProductId, 0);
        _saveData.ReserveSave();
    }

    private void CreateProductInstances()
    {
        // Must come before the groups, which only look products up by ID. What IsComplete turns
        // away is missing here, comes back as null below and is dropped by OfType.
        foreach (var def in StaticsShopProduct.GetAll())
            if (IsComplete(def))
                _allProducts[def.ID] = new ShopProductInst(def, _saveData);
        foreach (var group in StaticsShopProduct.GetAllGroups())
        {
            var category = (EShopCategory)group.Category;
            var products = group
                .GetFiltered(GetABGroupValue(category))
                .Where(static def => def.Enable)
                .Select(def => _allProducts.GetValueOrDefault(def.ID))
                .OfType<IShopProduct>()
                .ToList();
            if (products.Count > 0)
                _filteredProducts[category] = products;
        }
    }

    private static int GetABGroupValue(EShopCategory category) =>
        category == EShopCategory.IAP_ChapterPack ? RemoteConfigCacher.GetInt(RemoteConfig.CHAP_PACK_GROUP, 0) : -1;

    /// <summary>
    /// Logs the first check that fails and keeps the product out. One USD cost without its store
    /// item is enough, even when another cost of the same product is free.
    /// </summary>
    private bool IsComplete(ShopProductDef def)
    {
        if (def.Costs is not { Count: > 0 } costs)
            Logger.Error(nameof(IsComplete), $"비용 정보가 하나도 없습니다. id: {def.ID}");
        else if (
            costs.FirstOrDefault(static cost => cost.CurrencyType == ECurrencyType.USD && cost.IapProduct?.Item is null) is { } unknown
        )
            Logger.Error(
                nameof(IsComplete),
                $"인앱 상품 정보를 가져오지 못했습니다. productId: {def.ID},  costId: {unknown.ID}, costValue: {unknown.CurrencyValue}"
            );
        else if (def.Items.Count == 0 || def.Items.Any(static item => !ProductItemKind.All.ContainsKey(item.ItemType)))
            Logger.Error(nameof(IsComplete), $"아이템 정보가 하나도 없습니다. id: {def.ID} itemGroupID : {def.ItemGroupId}");
        else
            return true;
        return false;
    }

    /// <summary>Its event begins anew: all of it can be bought as often as at first.</summary>
    public static void ResetPurchaseCount(EShopCategory category)
    {
        if (Instance is not { } manager || !manager._filteredProducts.ContainsKey(category))
            return;
        // Taken from all products, so those that are disabled or outside the player's group are
        // reset as well.
        var products = manager._allProducts.Values.Where(product => product.ShopCategoryEnum == category).OfType<ShopProductInst>();
        foreach (var product in products)
        {
            (product.GetCostGroupData(0) as ShopProductCostInst)?.ResetPurchaseCount();
            product.ResetNumberOfPurchased();
        }
        manager._saveData.ReserveSave();
    }
}
