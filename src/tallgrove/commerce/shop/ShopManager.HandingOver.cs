namespace Tallgrove.Commerce;

/// <summary>There is one way on which goods reach the player: what is paid, counted and handed over is written together, or not at all.</summary>
public sealed partial class ShopManager
{
    private const int RESULT_PRIORITY = 9;

    private Action<IShopProduct>? _onPurchaseDone;

    private sealed record Delivery(string OrderID, IShopProduct Product)
    {
        /// <summary>None: nobody knows any more how it was paid for.</summary>
        public IShopCostData? Cost { get; init; }
        public EShopPurchaseLocation From { get; init; } = EShopPurchaseLocation.Shop;

        /// <summary>None: it has been paid for already.</summary>
        public Func<CurrencyChange>? Pay { get; init; }
        public AnalyticsHelper.Ad.Result? Video { get; init; }

        public EEarnLocationType Location => Cost?.CurrencyTypeEnum switch
        {
            ECurrencyType.USD => EEarnLocationType.iap_purchase,
            ECurrencyType.Ads => EEarnLocationType.ads,
            ECurrencyType.Free => EEarnLocationType.free,
            _ => EEarnLocationType.field_egg_event_purchase,
        };
    }

    /// <summary>Hears of what has just been handed over, also of what an earlier run has left. What it changes is kept together with the goods.</summary>
    public static void RegistPurchaseDone(Action<IShopProduct> listener) => Instance?._onPurchaseDone += listener;

    public static void UnregistPurchaseDone(Action<IShopProduct> listener)
    {
        if (IsInited)
            Instance!._onPurchaseDone -= listener;
    }

    /// <summary>What has been paid for and not been handed over, perhaps because the game was killed in between.</summary>
    public static void TryHandOverPaid() => Instance?.HandOverPaid();

    private void HandOverPaid()
    {
        foreach (var order in Phone.Purchases.PaidOrders.ToArray())
            if (FindSold(order.ProductId) is not { Product: { } product, Cost: var cost })
                Logger.Error(nameof(HandOverPaid), $"{order.ProductId} has been paid for, and no product sells it. It waits until one does.");
            else if (Deliver(new Delivery(order.Id, product) { Cost = cost }) && _saveData.GetOwed(order.Id).Length == 0)
                Phone.Purchases.Finish(order.Id);
        var paidOrders = Phone.Purchases.PaidOrders.Select(static order => order.Id).ToHashSet();
        foreach (var (orderID, productID) in _saveData.GetUnsettledOrders())
            if (!paidOrders.Contains(orderID) && _allProducts.GetValueOrDefault(productID) is { } product)
                Deliver(new Delivery(orderID, product));
        _saveData.KeepOrders(paidOrders);
    }

    private (IShopProduct? Product, IShopCostData? Cost) FindSold(string storeProductID) =>
        (from IShopProduct product in _allProducts.Values from cost in product.Costs where cost.IapProduct?.Item?.ProductId == storeProductID select (product, cost)).FirstOrDefault();

    /// <returns>Whether it is on the disk.</returns>
    private bool Deliver(Delivery delivery)
    {
        var receipt = AnalyticsHelper.RewardReceipt.ForSource($"{delivery.Location}", $"{delivery.Product.ProductId}", delivery.OrderID, null);
        var shown = new List<RewardInfo>();
        var isKept = SaveDataManager.SaveTogether(() =>
        {
            var isNew = _saveData.AddOrder(delivery.OrderID, delivery.Product.ProductId, delivery.Product.CountOfItems);
            if (isNew)
                receipt.CostTypeCount = delivery.Pay?.Invoke().IsCost == true ? 1 : delivery.Video?.CostTypeCount ?? 0;
            HandOverOwed(delivery, receipt, shown);
            if (isNew)
                Count(delivery);
            _saveData.ReserveSave();
        });
        receipt.SendEvent_RewardClaim();
        delivery.Video?.RecordRewards(receipt);
        if (shown.Count > 0)
            RewardHelper.ReserveShowResultView(shown, RESULT_PRIORITY, null);
        return isKept;
    }

    /// <summary>Each thing is paid and struck off as one. One that fails stays owed until the next purchase or start, and what came with it is not paid again.</summary>
    private void HandOverOwed(Delivery delivery, AnalyticsHelper.RewardReceipt receipt, List<RewardInfo> shown)
    {
        var grant = new GrantContext(delivery.Product, delivery.OrderID, delivery.Location, receipt) { Cost = delivery.Cost, VideoMethod = delivery.Video?.Method };
        foreach (var place in _saveData.GetOwed(delivery.OrderID))
            Guard.Try(() =>
            {
                if (delivery.Product.GetProductItem(place) is { } item)
                {
                    var kind = ProductItemKind.All[item.ItemTypeEnum];
                    var reward = kind.Shown?.Invoke(item);
                    kind.HandOver(item, grant);
                    if (reward is { IsValid: true } valid)
                        shown.Add(valid);
                }
                _saveData.Settle(delivery.OrderID, place);
            });
    }

    private void Count(Delivery delivery)
    {
        delivery.Product.UpdateNumberOfPurchased();
        (delivery.Cost as ShopProductCostInst)?.Use();
        if (delivery.Cost?.CurrencyTypeEnum == ECurrencyType.USD)
            EventCollector.AddEventCount(EGlobalEventType.PurchaseIAP);
        Guard.TellAll(_onPurchaseDone, delivery.Product);
    }
}
