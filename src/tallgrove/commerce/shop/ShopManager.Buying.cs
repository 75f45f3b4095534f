namespace Tallgrove.Commerce;

public sealed partial class ShopManager
{
    private const float TOAST_SECONDS = 2;

    /// <param name="doneCallback">Once: whether the player has bought it, and has it.</param>
    public static void TryBuyById(int productId, Action<bool> doneCallback) =>
        TryBuyByProduct(GetProduct(productId), GetProduct(productId)?.GetCostGroupData(0), EShopPurchaseLocation.Shop, doneCallback);

    /// <summary>Whatever it is paid with. Nothing else can be pressed until the store has answered.</summary>
    /// <param name="useCostData">One of the product's.</param>
    /// <param name="doneCallback">Once: whether the player has bought it, and has it.</param>
    public static void TryBuyByProduct(IShopProduct? product, IShopCostData? useCostData, EShopPurchaseLocation location, Action<bool> doneCallback)
    {
        if (Instance is { } manager && manager.CanBuy(product, useCostData))
            manager.Buy(product!, useCostData!, location, doneCallback);
        else
            doneCallback(false);
    }

    /// <summary>Only what stands in the table, at the price that stands there.</summary>
    private bool CanBuy(IShopProduct? product, IShopCostData? cost)
    {
        if (product is null || cost is null || _allProducts.GetValueOrDefault(product.ProductId) != product || !product.Costs.Contains(cost))
            Logger.Error(nameof(TryBuyByProduct), "product 혹은 useCostData 정보가 null 입니다.");
        else if (product.IsSoldOut || !cost.IsPurchasable || cost.IsInCooldown)
            Logger.Error(nameof(TryBuyByProduct), $"구매 가능 회수를 넘어섰습니다. productId: {product.ProductId}");
        else if (cost.CurrencyTypeEnum == ECurrencyType.USD && cost.IapProduct is null)
            Logger.Error(nameof(TryBuyByProduct), $"인앱 상품 정보를 가져오지 못했습니다. productId: {product.ProductId},  costId: {cost.Id}, costValue: {cost.CurrencyValue}");
        else
            return true;
        return false;
    }

    private void Buy(IShopProduct product, IShopCostData cost, EShopPurchaseLocation location, Action<bool> doneCallback)
    {
        switch (cost.CurrencyTypeEnum)
        {
            case ECurrencyType.USD:
                BuyWithMoney(cost.IapProduct!, doneCallback);
                break;
            case ECurrencyType.Ads:
                BuyWithVideo(product, cost, location, doneCallback);
                break;
            case ECurrencyType.Free:
                doneCallback(Deliver(new Delivery(AnalyticsHelper.Ids.New(), product) { Cost = cost, From = location }));
                break;
            default:
                doneCallback(BuyWithCurrency(product, cost, location));
                break;
        }
    }

    /// <summary>What has been paid for is handed over before anybody hears of it, also if it is paid for long after.</summary>
    private static void BuyWithMoney(IAPProductDef store, Action<bool> doneCallback)
    {
        SimpleLoading.ShowPartsOfScreen();
        PurchaseHelper.TryBuy(store.ProductCategoryEnum, store.ProductNameEnum, result =>
        {
            SimpleLoading.HidePartsOfScreen();
            doneCallback(result == EBuyResult.Success);
        });
    }

    private void BuyWithVideo(IShopProduct product, IShopCostData cost, EShopPurchaseLocation location, Action<bool> doneCallback)
    {
        if (!AdsHelper.RewardedVideo.IsAdReady)
        {
            IngameToastMessage.Show(LocaleKey.TOAST_ADS_NOT_AVAILABLE.Locale(), TOAST_SECONDS);
            doneCallback(false);
            return;
        }
        AdsHelper.RewardedVideo.ShowWithResult(ERewardedPlacement.Shop, video =>
        {
            if (!video.Success)
                IngameToastMessage.Show(LocaleKey.TOAST_ADS_FAIL.Locale(), TOAST_SECONDS);
            doneCallback(video.Success && Deliver(new Delivery(video.OperationId, product) { Cost = cost, From = location, Video = video }));
        }, costSource: ESpendLocationType.store, costDetail: $"{product.ProductId}");
    }

    private bool BuyWithCurrency(IShopProduct product, IShopCostData cost, EShopPurchaseLocation location)
    {
        var (currency, price) = (cost.CurrencyTypeEnum, cost.CurrencyValue);
        if (!CurrencyManager.CanAffordCost(currency, price))
        {
            IngameToastMessage.Show(LocaleKey.TOAST_NOT_ENOUGH_CURRENCY.Locale(), TOAST_SECONDS);
            return false;
        }
        var order = AnalyticsHelper.Ids.New();
        return Deliver(new Delivery(order, product)
        {
            Cost = cost, From = location,
            Pay = () => CurrencyManager.Use(currency, price, new UseSource(ESpendLocationType.store, $"{product.ProductId}", order), isSaveImmediately: true),
        });
    }
}
