using static Tallgrove.Analytics.AnalyticsHelper;

namespace Tallgrove.Commerce;

/// <summary>
/// There is one way on which goods reach the player: what is paid, counted and handed over is written together, or not at all.
/// </summary>
public sealed partial class ShopManager
{
    private const int RESULT_PRIORITY = 9;

    private Action<IShopProduct>? _onPurchaseDone;
    private bool _isIAPRestored;

    /// <param name="orderID">By which the shop knows what is still owed.</param>
    /// <param name="opID">Under which the makers hear of it.</param>
    private sealed class Delivery(string orderID, string opID, IShopProduct product)
    {
        public string OrderID => orderID;

        /// <summary>No store knows of it, or ever asks for it again.</summary>
        public bool IsOurs => orderID == opID;
        public IShopProduct Product => product;

        /// <summary>None: the store has not sold it just now.</summary>
        public PaidOrder? Sale { get; init; }

        /// <summary>None: nobody knows any more how it was paid for.</summary>
        public IShopCostData? Cost { get; init; }
        public EShopPurchaseLocation From { get; init; } = EShopPurchaseLocation.Shop;

        /// <summary>What the makers hear of it. None: the player has not just asked for it.</summary>
        public Shop.Purchase? Record { get; init; }

        /// <summary>None: it has been paid for already.</summary>
        public Func<CurrencyChange>? Pay { get; set; }
        public Ad.Result? Video { get; set; }

        /// <summary>The player has owned it before, perhaps on another device.</summary>
        public bool IsRestored { get; init; }

        public string Detail => GiftDetail ?? $"{Product.ProductId}";
        public RewardReceipt Receipt => field ??= RewardReceipt.ForSource($"{Location}", Detail, opID, null);
        public EEarnLocationType Location =>
            IsRestored
                ? EEarnLocationType.restore
                : Cost?.CurrencyTypeEnum switch
                {
                    ECurrencyType.USD => EEarnLocationType.iap_purchase,
                    ECurrencyType.Ads => EEarnLocationType.ads,
                    ECurrencyType.Free => From == EShopPurchaseLocation.ChainOffer ? EEarnLocationType.chain_offer : EEarnLocationType.free,
                    _ => EEarnLocationType.field_egg_event_purchase,
                };

        /// <summary>A chain's gifts are told as such. None: it is something else.</summary>
        private string? GiftDetail =>
            From != EShopPurchaseLocation.ChainOffer
                ? null
                : Cost?.CurrencyTypeEnum switch
                {
                    ECurrencyType.Ads => $"{EEarnLocationType.chain_offer}",
                    ECurrencyType.Free => "free",
                    _ => null,
                };

        /// <summary>What the makers' reports call the way on which it came.</summary>
        public string EarnDetail =>
            GiftDetail
            ?? Cost switch
            {
                { CurrencyTypeEnum: ECurrencyType.USD, IapProduct: { } store } => store.ProductName,
                { CurrencyTypeEnum: ECurrencyType.Ads } => $"{ShopHelper.GetPlacement(Cost, From)}",
                { CurrencyTypeEnum: ECurrencyType.Free } => ShopHelper.GetFreeDetail(Product) ?? Product.ProductName,
                _ => Product.ProductName,
            };
    }

    /// <summary>
    /// Hears of what has just been handed over, also of what an earlier run has left, or comes back from the store. What it changes is kept
    /// together with the goods.
    /// </summary>
    public static void RegistPurchaseDone(Action<IShopProduct> listener) => Instance?._onPurchaseDone += listener;

    public static void UnregistPurchaseDone(Action<IShopProduct> listener) => Existing?._onPurchaseDone -= listener;

    // ---- orders

    /// <summary>What has been paid for and not been handed over, perhaps because the game was killed in between.</summary>
    public static void TryHandOverPaid() => Instance?.HandOverPaid();

    private void HandOverPaid()
    {
        if (_saveData.IsClosed)
            return;
        foreach (var order in Phone.Purchases.PaidOrders.ToArray())
            if (FindSold(order.ProductId) is { Product: { } product, Cost: var cost })
            {
                var asked = product == _running?.Product ? _running : null;
                var delivery = new Delivery(order.Id, asked?.OrderID ?? Ids.New(), product)
                {
                    Cost = cost,
                    Sale = order,
                    From = asked?.From ?? EShopPurchaseLocation.Shop,
                };
                if (
                    HasAlready(cost) && _saveData.GetOwed(order.Id).Length == 0
                    || Deliver(delivery) && _saveData.GetOwed(order.Id).Length == 0
                )
                    PurchaseHelper.Finish(order);
            }
            else if (!GemSubscriptionManager.Sells(order.ProductId))
                Logger.Warning(
                    nameof(HandOverPaid),
                    $"{order.ProductId} has been paid for, and nobody sells it. It waits for whoever does."
                );
        var paidOrders = Phone.Purchases.PaidOrders.Select(static order => order.Id).ToHashSet();
        foreach (var (orderID, productID) in _saveData.GetUnsettledOrders())
            if (!paidOrders.Contains(orderID) && _allProducts.GetValueOrDefault(productID) is { } product)
                Deliver(new Delivery(orderID, Ids.New(), product));
        _saveData.KeepOrders(paidOrders);
    }

    /// <summary>What lasts is sold once. The player may have it already, because the store has first said that it is his.</summary>
    private bool HasAlready(IShopCostData? cost) =>
        cost?.IapProduct is { ProductCategoryEnum: EProductCategory.Nonconsumable } store
        && _saveData.IsContainsRestoredProductName(store.ProductNameEnum);

    /// <summary>Monthly cards hand over their goods themselves.</summary>
    private (IShopProduct? Product, IShopCostData? Cost) FindSold(string storeProductID) =>
        (
            from product in _allProducts.Values
            where product.ShopCategoryEnum != EShopCategory.GemSubscription
            from cost in product.Costs
            where cost.IapProduct?.Item?.ProductId == storeProductID
            select (product, cost)
        ).FirstOrDefault();

    // ---- what the player owns

    /// <summary>The store has said what the player owns, or was silent for too long.</summary>
    public static bool IsIAPRestored => IsInited && Instance!._isIAPRestored;

    /// <summary>
    /// Asks the store what the player owns, and hands over what is not here: after a new installation, or on another device.
    /// </summary>
    /// <param name="force">Also when it has answered before.</param>
    /// <param name="doneCallback">Once, after a few seconds even if the store is silent.</param>
    public static void TryRestoreIAPProducts(bool force, Action? doneCallback) =>
        PurchaseHelper.TryRestore(
            () =>
            {
                Guard.Try(TryHandOverPaid); // whoever waits for the rest must not wait for a broken store
                Instance?.TryHandOverOwned();
                Instance?.RestoreNoAds();
                Instance?._isIAPRestored = true;
                Guard.TellAll(doneCallback);
            },
            force
        );

    /// <summary>The player's profile is a file of its own, and may be younger than what was bought.</summary>
    private void RestoreNoAds()
    {
        if (
            User.NoAds
            || !_allProducts.Values.Any(product =>
                product.IsContainItem(EShopProductItemType.NoAds)
                && product.Costs.Any(cost => cost.IapProduct is { } store && _saveData.IsContainsRestoredProductName(store.ProductNameEnum))
            )
        )
            return;
        User.NoAds = true;
        User.Save();
    }

    /// <summary>Subscriptions come back on a way of their own.</summary>
    /// <returns>Whether there was anything.</returns>
    private bool TryHandOverOwned()
    {
        var missing = (
            from info in PurchaseHelper.PurchasedInfos
            where info.CategoryEnum == EProductCategory.Nonconsumable && !_saveData.IsContainsRestoredProductName(info.NameEnum)
            let sold = FindSold(PurchaseItem.Find(info.CategoryEnum, info.NameEnum)?.ProductId ?? "")
            where sold.Product is not null && CanKeep(sold.Product)
            select (info.NameEnum, Sold: sold)
        ).ToList();
        foreach (var (name, (product, cost)) in missing)
            Deliver(new Delivery($"restored {name}", Ids.New(), product!) { Cost = cost, IsRestored = true });
        if (missing.Count == 0)
            return false;
        IngameToastMessage.Show(LocaleKey.TOAST_RESTORED.Locale(), TOAST_SECONDS);
        return true;
    }

    // ---- handing over

    /// <summary>Else its goods would be gone with the next start, and nobody would know that they were paid for.</summary>
    private bool CanKeep(IShopProduct product) =>
        !_saveData.IsClosed && product.Items.All(static item => ProductItemKind.All[item.ItemTypeEnum].CanKeep(item));

    /// <returns>Whether it is on the disk.</returns>
    private bool Deliver(Delivery delivery)
    {
        if (!CanKeep(delivery.Product))
            return false;
        var receipt = delivery.Receipt;
        var (shown, isNew) = (new List<RewardInfo>(), false);
        var isKept = SaveDataManager.SaveTogether(() =>
        {
            isNew = _saveData.AddOrder(delivery.OrderID, delivery.Product.ProductId, delivery.Product.CountOfItems);
            if (isNew)
                receipt.CostTypeCount = delivery.Pay?.Invoke().IsCost == true ? 1 : delivery.Video?.CostTypeCount ?? 0;
            HandOverOwed(delivery, shown);
            if (isNew)
                Count(delivery);
            if (delivery.IsOurs)
                _saveData.ForgetOrder(delivery.OrderID);
            _saveData.ReserveSave();
        });
        if (isNew && delivery.Sale is { } sale)
        {
            if (delivery.Product == _running?.Product)
                _running.Record!.TransactionId = sale.Id;
            PaymentManager.TellSale(sale);
        }
        receipt.SendEvent_RewardClaim();
        delivery.Video?.RecordRewards(receipt);
        if (shown.Count > 0)
            Show(delivery, shown);
        if (delivery.Product.ShopCategoryEnum == EShopCategory.Egg_1)
            PlanEggMessages();
        RefreshShop();
        return isKept;
    }

    /// <summary>
    /// Each thing is paid and struck off as one. One that fails stays owed until the next purchase or start, and what came with it is not
    /// paid again.
    /// </summary>
    private void HandOverOwed(Delivery delivery, List<RewardInfo> shown)
    {
        var grant = new GrantContext(delivery.Product, delivery.Location, delivery.Detail, delivery.Receipt)
        {
            Cost = delivery.Cost,
            VideoMethod = delivery.Video?.Method,
            HasEntranceAtOnce = delivery.From == EShopPurchaseLocation.OfferPopup,
        };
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
        var (product, cost) = (delivery.Product, delivery.Cost);
        if (delivery.IsRestored)
            product.EnsureNumberOfPurchased(
                1 + product.Costs.TakeWhile(other => other != cost).Count(static other => other.CurrencyTypeEnum == ECurrencyType.USD)
            );
        else
        {
            product.UpdateNumberOfPurchased();
            (cost as ShopProductCostInst)?.Use();
        }
        if (cost is { CurrencyTypeEnum: ECurrencyType.USD, IapProduct: { } store })
            CountMoney(delivery, store);
        if (
            cost?.CurrencyTypeEnum == ECurrencyType.Free
            && product.ShopCategoryEnum == EShopCategory.Egg_1
            && !_saveData.IsBuyFreePlatinumEgg
        )
        {
            _saveData.IsBuyFreePlatinumEgg = true;
            ProgressMeaningful.SendSpecificCaseEvent(ProgressMeaningful.ESpecificCaseEvent.FreeEggFromShop);
        }
        KeepPairInStep(product);
        _saveData.GetOffer(product.ShopCategoryEnum)?.IncreaseCurrentPurchaseCount();
        _hasBoughtInShop = true;
        Guard.TellAll(_onPurchaseDone, product);
    }

    private void CountMoney(Delivery delivery, IAPProductDef store)
    {
        ShopMeaningful.AddIAPPurchasedEventCount();
        _saveData.AddEarnProductName(store.ProductNameEnum);
        if (delivery.IsRestored)
            return;
        EventCollector.AddEventCount(EGlobalEventType.PurchaseIAP);
        if (PurchaseHelper.TryGetFloatPrice(store.ProductCategoryEnum, store.ProductNameEnum, out var price))
            _saveData.SetFirstPurchasePrice(price);
    }

    /// <summary>A product for the first purchase and the one that follows it count as one.</summary>
    private void KeepPairInStep(IShopProduct product)
    {
        if (FindPair(product.ProductId) is not { } pair)
            return;
        var other = pair.FirstPurchaseProductId == product.ProductId ? pair.NonFirstPurchaseProductId : pair.FirstPurchaseProductId;
        GetRegisteredProduct(other)?.EnsureNumberOfPurchased(product.NumberOfPurchased);
        _saveData.Purchase(product.ProductId, VersionedProductResetVersion);
    }

    private static void Show(Delivery delivery, List<RewardInfo> rewards)
    {
        SendEarnAnalytics(delivery.Location, delivery.EarnDetail, rewards);
        if (
            delivery.From == EShopPurchaseLocation.OfferPopup
            && rewards.Find(static reward => reward.Type == ERewardType.Ally) is { IsValid: true } friend
        )
            GachaEggManager.TryShowGachaView(friend.Param, friend.Value, () => RewardResultView.Show(rewards, null), isFirstObtain: false);
        else if (
            delivery.From is EShopPurchaseLocation.RV or EShopPurchaseLocation.OfferPopup or EShopPurchaseLocation.ChainOffer
            && !RewardResultView.IsShowing
            && !GachaEggManager.IsGachaPopupShowing // a new friend makes his entrance first
        )
            RewardResultView.Show(rewards, null);
        else
            RewardHelper.ReserveShowResultView(rewards, RESULT_PRIORITY, null);
    }
}
