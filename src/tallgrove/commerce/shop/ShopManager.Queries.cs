namespace Tallgrove.Commerce;

/// <summary>What is on sale for this player right now.</summary>
public sealed partial class ShopManager
{
    private const int EGG_COLLECTOR_OF_RETURNERS = 503;
    private const int CHAPTER_2 = 2;
    private const int PERCENT = 100;

    /// <summary>Packs and eggs come when the player knows their way around: level 2 and a bit, written as level and percentage.</summary>
    private const int PACKS_AND_EGGS_FROM = 210;

    private static readonly ECurrencyType[] s_keys =
    [
        ECurrencyType.Key_Diamond,
        ECurrencyType.Key_Platinum,
        ECurrencyType.Key_Legendary,
        ECurrencyType.Key_Cosmic,
    ];

    // ---- by number and category

    /// <summary>
    /// As it is sold now: remote configuration may have put another product of the store in its place. None: nobody sells it.
    /// </summary>
    public static IShopProduct? GetProduct(int productID)
    {
        var product = GetRegisteredProduct(productID);
        if (
            !ShopHelper.TryGetQuillonLookupKey(product, out var sku)
            || !QuillonManager.TryGetNewSku(sku, ShopHelper.IsQuillonPeriodProduct(product), out var newSku, out var oldSku)
        )
            return product;
        if (newSku.Length == 0)
            return null;
        if (FindProductBySku(newSku) is { } replaced)
            return replaced;
        Instance!.Logger.Warning(
            nameof(GetProduct),
            $"[Check] Quillon new SKU product Find fail productId={productID} lookupSku={sku} new={newSku} old={oldSku}"
        );
        return FindProductBySku(oldSku);
    }

    /// <summary>As the table says.</summary>
    public static IShopProduct? GetRegisteredProduct(int productId) => Instance?._allProducts.GetValueOrDefault(productId);

    /// <summary>What the shop lists there, in its order.</summary>
    public static IReadOnlyList<IShopProduct> GetFilteredProducts(EShopCategory category) =>
        Instance?._filteredProducts.GetValueOrDefault(category) ?? [];

    public static List<IShopProduct> GetProducts(EShopCategory category) =>
        [.. GetFilteredProducts(category).Select(static product => GetProduct(product.ProductId)).OfType<IShopProduct>()];

    public static IShopProduct? GetProductByCategory(EShopCategory category) =>
        GetFilteredProducts(category).FirstOrDefault() is { } first ? GetProduct(first.ProductId) : null;

    public static bool IsProductExposedInCategory(EShopCategory category, int productID) =>
        GetFilteredProducts(category).Any(product => product.ProductId == productID);

    /// <summary>An unknown product is not sold out.</summary>
    public static bool IsSoldOut(int productId) => GetRegisteredProduct(productId)?.IsSoldOut ?? false;

    /// <summary>For a currency of the game its amount. Empty: the store does not say.</summary>
    public static string GetProductPriceText(int productID)
    {
        if (GetProduct(productID)?.GetCostGroupData(0) is not { } cost)
            return "";
        if (cost.CurrencyTypeEnum != ECurrencyType.USD)
            return $"{cost.CurrencyValue}";
        if (cost.IapProduct is not { } store)
            return "";
        return PurchaseHelper.TryGetLocalPrice(store.ProductCategoryEnum, store.ProductNameEnum, out var price) ? price : "";
    }

    private static IShopProduct? FindProductBySku(string sku) =>
        Instance!._allProducts.Values.FirstOrDefault(product => ShopHelper.TryGetQuillonLookupKey(product, out var key) && key == sku);

    // ---- what takes the place of something else

    /// <summary>
    /// Of two products, one for the first purchase and one for all later ones: which one now. None: it is no such product.
    /// </summary>
    public static IShopProduct? GetProductByCheckFirstPurchase(int productID)
    {
        if (Instance is not { } manager || FindPair(productID) is not { } pair)
            return null;
        var first = GetProduct(pair.FirstPurchaseProductId);
        var isOver =
            pair.Category == EShopFirstPurchaseCategory.NoAds
                ? IsFreeOfAds()
                : first is { IsSoldOut: true } || manager._saveData.IsPurchased(first?.ProductId ?? pair.FirstPurchaseProductId);
        return isOver ? GetProduct(pair.NonFirstPurchaseProductId) : first;
    }

    private static bool IsFreeOfAds() =>
        !GetIsEnableIS() || GemSubscriptionManager.HasSubscribedAnyProduct || CheckFirstPurchased(EShopFirstPurchaseCategory.NoAds);

    public static EShopFirstPurchaseCategory GetFirstPurchaseCategory(int productId) => StaticsShopFirstPurchase.GetCategory(productId);

    /// <summary>Whether the player owns something of what is better the first time. What can be used up is never owned.</summary>
    public static bool CheckFirstPurchased(EShopFirstPurchaseCategory category) =>
        (StaticsShopFirstPurchase.GetGroup(category) ?? Enumerable.Empty<ShopFirstPurchaseDef>()).Any(static pair =>
            pair.Enable
            && GetProductByExposeCount(pair.FirstPurchaseProductId)?.GetCostGroupData(0)?.IapProduct is { } store
            && PurchaseHelper.IsPurchasedItemAfterRestored(store.ProductCategoryEnum, store.ProductNameEnum)
        );

    private static ShopFirstPurchaseDef? FindPair(int productID) =>
        StaticsShopFirstPurchase
            .GetAll()
            .FirstOrDefault(pair =>
                pair is { Enable: true, Category: EShopFirstPurchaseCategory.NoAds or EShopFirstPurchaseCategory.Gem }
                && (pair.FirstPurchaseProductId == productID || pair.NonFirstPurchaseProductId == productID)
                && GetRegisteredProduct(pair.FirstPurchaseProductId) is not null
                && GetRegisteredProduct(pair.NonFirstPurchaseProductId) is not null
            );

    /// <summary>Or what is shown in its place, once its own time is over.</summary>
    public static IShopProduct? GetProductByExposeCount(int firstProductID)
    {
        if (GetProduct(firstProductID) is not { } product)
            return null;
        if (product.ShopCategoryEnum == EShopCategory.IAP_Egg_Collector)
            return GetEggCollector(product, firstProductID);
        var chain =
            product.ShopCategoryEnum == EShopCategory.IAP_One_Time_Offer
                ? StaticsShopExposeProduct.Get(RemoteConfigCacher.GetInt(RemoteConfig.AB_OTO_GROUP, 0))
                : StaticsShopExposeProduct.GetAll().FirstOrDefault(chain => chain.Enable && chain.FirstExposeProductId == firstProductID);
        if (chain is null || GetProduct(chain.FirstExposeProductId) is not { } first)
            return product;
        return CanExpose(first) ? first : GetProduct(chain.FinalExposeProductId) ?? product;
    }

    /// <summary>On the second shore he costs less for those who have him on the first.</summary>
    private static IShopProduct GetEggCollector(IShopProduct product, int productID)
    {
        if (Chapter.CurrentChapter != CHAPTER_2 || productID != ShopHelper.GetDefaultEggCollectorProductId(CHAPTER_2))
            return product;
        var isOwned =
            PurchaseHelper.IsPurchasedItemAfterRestored(EProductCategory.Nonconsumable, EProductName.eggcollector)
            || PurchaseHelper.IsPurchasedItemAfterRestored(EProductCategory.Nonconsumable, EProductName.eggcollector_t3a);
        return isOwned ? product : GetProduct(EGG_COLLECTOR_OF_RETURNERS) ?? product;
    }

    private static bool CanExpose(IShopProduct product) =>
        product.GetCostGroupData(0) is { } cost
        && (cost.CostExposeStyleEnum != EShopCostExposeStyle.ExposureInPeriodOnly || cost.CanExpose && !ShopExposure.TryEnd(product, cost));

    /// <summary>Whether the pass against all videos has its lower price: for those who watch videos, from a certain level on.</summary>
    public static bool CheckSaleProduct(EShopCategory category)
    {
        if (
            category != EShopCategory.IAP_RV_NoAds
            || EventCollector.GetEventCount(EGlobalEventType.RewardVideo) <= 0 && UserManager.GetPlayDay() < 1
        )
            return false;
        return UserManager.LevelData.HasReached(
                DefineHelper.GetDefineInt(StaticDefine.RN_SALE_LV),
                DefineHelper.GetDefineFloat(StaticDefine.RN_SALE_EXP)
            )
            && StaticsSkipAllAdsProduct.Get(DefineHelper.GetDefineInt(StaticDefine.RN_PRD_AB_VAL)) is { } data
            && GetProduct(data.ProductAfterSale) is { IsSoldOut: false } product
            && CanExpose(product);
    }

    // ---- who may see what

    /// <summary>Adverts come between scenes, and the player has not bought them off.</summary>
    public static bool GetIsEnableIS() =>
        RemoteConfigCacher.GetInt(RemoteConfig.IS_ON, 0) == 1 && !AdsHelper.Interstitial.HasNoAds && !RVNoAdsManager.IsSkipAllAds;

    /// <summary>Eggs and bundles can be bought.</summary>
    public static bool IsActivePackAndEggCategory =>
        UserManager.LevelData is var level && level.CurrLevel * PERCENT + (int)(level.Percent * PERCENT) >= PACKS_AND_EGGS_FROM;

    public static bool CheckActiveCategory(EShopCategory category) =>
        category is not (EShopCategory.Egg_1 or EShopCategory.Egg_2 or EShopCategory.Egg_3) || IsActivePackAndEggCategory;

    /// <summary>The free egg of the first day is still there.</summary>
    public static bool IsFreePlatinumEgg => IsActivePackAndEggCategory && !IsBuyFreePlatinumEgg;
    public static bool IsBuyFreePlatinumEgg => Instance?._saveData.IsBuyFreePlatinumEgg ?? false;

    /// <summary>An egg can be had for nothing, or for a key that the player has.</summary>
    public static bool CheckEnableEgg() =>
        IsActivePackAndEggCategory && (CanTakeNow(EShopCategory.Egg_1) || CanTakeNow(EShopCategory.Egg_2));

    private static bool CanTakeNow(EShopCategory category) =>
        GetFilteredProducts(category).Any(static product => !product.IsSoldOut && product.Costs.Any(IsFreeOrForKey));

    private static bool IsFreeOrForKey(IShopCostData cost) =>
        cost is { IsPurchasable: true, IsInCooldown: false }
        && (cost.CurrencyTypeEnum == ECurrencyType.Free || s_keys.Contains(cost.CurrencyTypeEnum) && CheckPurchasable(cost));

    /// <summary>The player can pay it.</summary>
    public static bool CheckPurchasable(IShopCostData? cost) =>
        cost is not null && CurrencyManager.CanAffordCost(cost.CurrencyTypeEnum, cost.CurrencyValue);

    /// <summary>On another screen the latest travel pack that can be bought, or else gems.</summary>
    /// <returns>None: there is nothing.</returns>
    public static ExternalShopCategoryView? PlaceRecommendedProductView(SceneObject parent, EShopPurchaseLocation location)
    {
        var pack = GetProducts(EShopCategory.IAP_ChapterPack)
            .Where(static product => !product.IsSoldOut && ShopHelper.IsChapterPackUnlocked(product.OrderInCategory))
            .MaxBy(static product => ShopHelper.GetChapterPackPlace(product.OrderInCategory));
        if (location == EShopPurchaseLocation.Death)
            OfferAnalyticsHelper.BeginOfferSession(pack, EOffersShowMethod.death, emitVerbose: true);
        return ExternalShopCategoryView.Make(pack is not null ? [pack] : GetProducts(EShopCategory.IAP_Gems), parent, location);
    }

    // ---- where a currency is sold

    /// <summary>Unknown: nowhere.</summary>
    public static EShopCategory GetShopCategory(ECurrencyType currency) => CurrencyKind.Of(currency).SoldIn;

    /// <summary>The smallest product that covers what is missing, or else the largest there is.</summary>
    /// <param name="neededAmount">With what the player has.</param>
    public static List<int>? GetCurrencyProductIDList(ECurrencyType currencyType, int neededAmount)
    {
        var missing = Math.Max(neededAmount - CurrencyManager.GetCurrencyAmount(currencyType), 0);
        var sold = GetFilteredProducts(GetShopCategory(currencyType))
            .Where(static product =>
                ShopHelper.IsForPlayer(product) && product.GetCostGroupData(0) is { CurrencyTypeEnum: not ECurrencyType.Free }
            )
            .Select(product => (Product: product, Amount: GetAmount(product, currencyType)))
            .Where(static one => one.Amount > 0)
            .ToList();
        if (sold.Count == 0)
            return null;
        var enough = sold.Where(one => one.Amount >= missing).ToList();
        var best = (enough.Count > 0 ? enough.MinBy(static one => one.Amount) : sold.OrderBy(static one => one.Amount).Last()).Product;
        return [GetProduct(best.ProductId)?.ProductId ?? best.ProductId];
    }

    /// <summary>All that bring this currency.</summary>
    public static List<int>? GetCurrencyProductIDList(ECurrencyType currencyType) =>
        GetFilteredProducts(GetShopCategory(currencyType)) is { Count: > 0 } products
            ?
            [
                .. products
                    .Where(product => ShopHelper.IsForPlayer(product) && GetAmount(product, currencyType) > 0)
                    .Select(static product => GetProduct(product.ProductId)?.ProductId ?? product.ProductId),
            ]
            : null;

    /// <summary>0: it brings none.</summary>
    public static int GetAmount(IShopProduct product, ECurrencyType currency) =>
        product.Items.FirstOrDefault(item => GetCurrency(item) == currency)?.Amount ?? 0;

    private static ECurrencyType GetCurrency(IShopProductItem item) =>
        item.ItemTypeEnum switch
        {
            EShopProductItemType.Currency => (ECurrencyType)item.ItemId,
            EShopProductItemType.DynamicCurrency => RewardManager.GetDynamicDef(item.ItemId)?.CurrencyType ?? ECurrencyType.Unknown,
            _ => ECurrencyType.Unknown,
        };
}
