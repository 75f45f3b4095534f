using static Tallgrove.Analytics.AnalyticsHelper;

namespace Tallgrove.Commerce;

/// <summary>
/// How a purchase with money goes: from here to <see cref="PurchaseHelper"/> (does the player own it?), <see cref="PaymentManager"/> (is
/// this version new enough?), <see cref="IapManager"/> and the player's store, <see cref="Phone.Purchases"/>. What has been paid for is
/// then among its orders, and <see cref="HandOverPaid"/> hands it over, now or after the next start.
/// </summary>
public sealed partial class ShopManager
{
    private const float TOAST_SECONDS = 2;

    /// <summary>What is being paid with money right now.</summary>
    private Delivery? _running;

    /// <summary>
    /// Under which action of the player the last purchase was told. None: the store has given back what was bought before.
    /// </summary>
    public static string? LastCompletedPurchaseOpId { get; private set; }

    static ShopManager() => Restart.Register(static () => LastCompletedPurchaseOpId = null);

    /// <param name="doneCallback">Once: whether the player has bought it, and has it.</param>
    public static void TryBuyById(int productId, Action<bool> doneCallback) =>
        TryBuyByProduct(
            GetRegisteredProduct(productId),
            GetRegisteredProduct(productId)?.GetCostGroupData(0),
            EShopPurchaseLocation.Shop,
            doneCallback
        );

    /// <summary>Whatever it is paid with. Nothing else can be pressed until the store has answered.</summary>
    /// <param name="useCostData">One of the product's.</param>
    /// <param name="doneCallback">Once: whether the player has bought it, and has it.</param>
    public static void TryBuyByProduct(
        IShopProduct? product,
        IShopCostData? useCostData,
        EShopPurchaseLocation location,
        Action<bool> doneCallback
    )
    {
        if (Instance is { } manager && manager.CanBuy(product, useCostData))
            manager.Buy(product!, useCostData!, location, doneCallback);
        else
            doneCallback(false);
    }

    /// <summary>Only what stands in the table, at the price that stands there.</summary>
    private bool CanBuy(IShopProduct? product, IShopCostData? cost)
    {
        if (
            product is null
            || cost is null
            || _allProducts.GetValueOrDefault(product.ProductId) != product
            || !product.Costs.Contains(cost)
        )
            Logger.Error(nameof(TryBuyByProduct), "product 혹은 useCostData 정보가 null 입니다.");
        else if (product.IsSoldOut || !cost.IsPurchasable || cost.IsInCooldown)
            Logger.Error(nameof(TryBuyByProduct), $"구매 가능 회수를 넘어섰습니다. productId: {product.ProductId}");
        else if (!CanKeep(product))
        {
            Logger.Warning(nameof(TryBuyByProduct), $"Nothing that {product.ProductId} brings could be kept.");
            IngameToastMessage.Show(LocaleKey.TOAST_PURCHASE_FAIL.Locale(), TOAST_SECONDS);
        }
        else if (
            product.ShopCategoryEnum
            is EShopCategory.Unknown
                or EShopCategory.GemSubscription
                or EShopCategory.NoAdsDesc
                or EShopCategory.Ally_Slot
        )
        {
            Logger.Error(
                nameof(TryBuyByProduct),
                $"지원하지 않는 카테고리 타입 입니다. productId: {product.ProductId},  category: {product.ShopCategoryEnum}"
            );
            IngameToastMessage.Show("Not Supported Category", TOAST_SECONDS);
        }
        else
            return true;
        return false;
    }

    private void Buy(IShopProduct product, IShopCostData cost, EShopPurchaseLocation location, Action<bool> doneCallback)
    {
        var record = Shop.Purchase.Begin(
            product.ProductId,
            $"{location}",
            cost.CurrencyTypeEnum,
            cost.CurrencyValue,
            OfferAnalyticsHelper.GetAnalyticsOfferId(product)
        );
        var delivery = new Delivery(record.OpId, record.OpId, product)
        {
            Cost = cost,
            From = location,
            Record = record,
        };
        switch (cost.CurrencyTypeEnum)
        {
            case ECurrencyType.USD:
                BuyWithMoney(record, delivery, Answer);
                break;
            case ECurrencyType.Ads when cost.CurrencyValue > 0:
                BuyWithVideo(record, delivery, Answer);
                break;
            case ECurrencyType.Free or ECurrencyType.Ads:
                Deliver(delivery);
                Answer(EBuyResult.Success);
                break;
            default:
                Answer(TryBuyWithCurrency(record, delivery) ? EBuyResult.Success : EBuyResult.Fail);
                break;
        }

        void Answer(EBuyResult result)
        {
            if (result == EBuyResult.Success)
            {
                record.SendTry("Free"); // nothing has been paid
                record.Complete(delivery.Receipt.CostTypeCount ?? 0);
                if (location == EShopPurchaseLocation.Death)
                    OfferAnalyticsHelper.NotifyOfferPurchase(product);
            }
            if (result != EBuyResult.Fail)
                LastCompletedPurchaseOpId = result == EBuyResult.Success ? record.OpId : null;
            doneCallback(result != EBuyResult.Fail);
        }
    }

    /// <summary>What has been paid for is handed over before anybody hears of it, also if it is paid for long after.</summary>
    private void BuyWithMoney(Shop.Purchase record, Delivery delivery, Action<EBuyResult> done)
    {
        var product = delivery.Product;
        if (delivery.Cost!.IapProduct is not { } store || _running is not null)
        {
            done(EBuyResult.Fail);
            return;
        }
        var before = product.NumberOfPurchased;
        _running = delivery;
        if (HasCome())
        {
            record.SendTry("Iap");
            Answer(EBuyResult.Success);
            return;
        }
        SimpleLoading.ShowPartsOfScreen();
        PurchaseHelper.TryBuy(
            store.ProductCategoryEnum,
            store.ProductNameEnum,
            result =>
            {
                SimpleLoading.HidePartsOfScreen();
                if (result != EBuyResult.Success && HasCome())
                    result = EBuyResult.Success;
                if (result is EBuyResult.Restored or EBuyResult.AlreadyHas && !TryHandOverOwned())
                    SimpleToastMessage.Show(LocaleKey.TOAST_ALREADY_PURCHASED.Locale());
                Answer(result);
            },
            () => record.SendTry("Iap")
        );

        // the store may have written down what was paid, and its answer be late or lost: nobody pays for it again
        bool HasCome()
        {
            HandOverPaid();
            return product.NumberOfPurchased > before;
        }

        void Answer(EBuyResult result)
        {
            _running = null;
            done(result);
        }
    }

    private void BuyWithVideo(Shop.Purchase record, Delivery delivery, Action<EBuyResult> done) =>
        AdsHelper.RewardedVideo.Offer(
            ShopHelper.GetPlacement(delivery.Cost!, delivery.From),
            video =>
            {
                delivery.Video = video;
                Deliver(delivery);
                done(EBuyResult.Success);
            },
            () => done(EBuyResult.Fail),
            record.OpId,
            record.SendTry,
            ESpendLocationType.store,
            delivery.Detail
        );

    private bool TryBuyWithCurrency(Shop.Purchase record, Delivery delivery)
    {
        var (currency, price) = (delivery.Cost!.CurrencyTypeEnum, delivery.Cost.CurrencyValue);
        if (!CurrencyManager.CanAffordCost(currency, price))
        {
            // elsewhere the page is about what is missing
            if (delivery.From == EShopPurchaseLocation.Shop || GetEggDetail(delivery.Product) is not null)
                IngameToastMessage.Show(LocaleKey.TOAST_NOT_ENOUGH_CURRENCY.Locale(), TOAST_SECONDS);
            return false;
        }
        record.SendTry("Cur");
        delivery.Pay = () =>
            CurrencyManager.Use(
                currency,
                price,
                new UseSource(ESpendLocationType.store, delivery.Detail, record.OpId),
                isSaveImmediately: true
            );
        Deliver(delivery);
        var egg = GetEggDetail(delivery.Product);
        SendSpendAnalytics(
            egg is null ? ESpendLocationType.store : ESpendLocationType.egg,
            egg ?? delivery.Product.ProductName,
            [new CostInfo(currency, price)]
        );
        return true;
    }

    /// <summary>"Platinum", or "Platinum10" for ten at once. None: it is no egg.</summary>
    private static string? GetEggDetail(IShopProduct product) =>
        product.GetProductItem(0) is { ItemTypeEnum: EShopProductItemType.Egg } item && StaticsGachaEgg.Get(item.ItemId) is { } egg
            ? $"{egg.EggType}{(item.Amount == 10 ? "10" : "")}"
            : null;
}
