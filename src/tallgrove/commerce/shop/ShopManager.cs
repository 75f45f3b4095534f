namespace Tallgrove.Commerce;

public enum EShopProductItemType
{
    Unknown = 0, Currency = 1, Egg = 2, Card_Ally = 3, DynamicCurrency = 10, RefillCurrency = 11, NoAds = 20, RV_NoAds = 21, EggCollector = 30, BattlePass = 40,
    AmberPass = 41, EvolutionPass = 42, EventPass = 50, DailyGemRV = 60,
}

/// <summary>Sells what the tables offer. Its own screen has not opened yet: offers sell for themselves.</summary>
public sealed class ShopManager : ManagerBase<ShopManager>
{
    private const int RESULT_PRIORITY = 9;

    private readonly Dictionary<int, ShopProductInst> _allProducts = [];
    private ShopSaveData _saveData = null!;
    private Action<IShopProduct>? _onPurchaseDone;

    public static bool IsOpened => false;
    public static bool IsVisibleShop => false;

    /// <summary>It has something new, or something free.</summary>
    public static bool CheckEnableRedDot() => false;

    /// <summary>Shows where what is missing can be had. False: nobody sells it.</summary>
    public static bool TryShowCurrencyPopup(int lastButtonID, EShopPurchaseLocation location, List<InsufficientCurrencyTypeSelector.CurrencyInfo> missing, Action? onHide = null) => false;

    /// <summary>The same, or at least a word that something is missing.</summary>
    public static void TellMissing(int lastButtonID, EShopPurchaseLocation location, IEnumerable<CostInfo> missing, Action? onHide = null)
    {
        if (!TryShowCurrencyPopup(lastButtonID, location, [.. missing.Select(static cost => new InsufficientCurrencyTypeSelector.CurrencyInfo(cost.Type, cost.Amount))], onHide))
            IngameToastMessage.Show(LocaleKey.TOAST_NOT_ENOUGH_CURRENCY.Locale());
    }

    /// <summary>What the player chose there the last time no longer counts.</summary>
    public static void ClearCurrencyPopupSelection() { }

    /// <summary>Eggs and bundles can be bought.</summary>
    public static bool IsActivePackAndEggCategory => false;

    /// <summary>What an event sells with this friend in it.</summary>
    public static bool TryGetAdditionalLiveOpsAllyProduct(int allyID, out int productID, out EShopCategory category)
    {
        (productID, category) = (-1, EShopCategory.Unknown);
        return false;
    }

    public static void ShowShop(Action? onHide, EShopCategory category, string entry) => onHide?.Invoke();

    /// <summary>With this product in view. A product that nobody sells opens nothing.</summary>
    public static void ShowShop(Action? onHide, int productID, string entry) => onHide?.Invoke();

    // ---- products

    public static IShopProduct? GetProduct(int productID) => Instance?._allProducts.GetValueOrDefault(productID);

    public static IReadOnlyList<IShopProduct> GetFilteredProducts(EShopCategory category) =>
        [.. Instance?._allProducts.Values.Where(product => product.ShopCategoryEnum == category && product.Enable) ?? []];

    protected override bool OnPreInit()
    {
        if (!SaveDataManager.TryGetData(ref _saveData))
            return false;
        foreach (var def in StaticsShopProduct.GetAll().OrderBy(static def => def.OrderInCategory))
            if (def.Costs.Count == 0)
                Logger.Error(nameof(OnPreInit), $"비용 정보가 하나도 없습니다. id: {def.ID}");
            else if (def.Items.Count == 0 || !def.Items.All(CanHandOver))
                Logger.Error(nameof(OnPreInit), $"{def.ID} is not sold: it holds nothing, or something that nobody could hand over.");
            else
                _allProducts[def.ID] = new ShopProductInst(def, _saveData);
        PurchaseHelper.OnPaid += HandOverPaid;
        return true;
    }

    protected override void OnRelease() => PurchaseHelper.OnPaid -= HandOverPaid;

    // ---- buying

    /// <param name="doneCallback">Once: whether the player has bought it, and has it.</param>
    public static void TryBuyById(int productId, Action<bool> doneCallback) =>
        TryBuyByProduct(GetProduct(productId), GetProduct(productId)?.GetCostGroupData(0), EShopPurchaseLocation.Shop, doneCallback);

    /// <summary>Nothing else can be pressed until the store has answered.</summary>
    /// <param name="doneCallback">Once: whether the player has bought it, and has it.</param>
    public static void TryBuyByProduct(IShopProduct? product, IShopCostData? useCostData, EShopPurchaseLocation location, Action<bool> doneCallback)
    {
        if (Instance is not { } manager || !manager.CanBuy(product, useCostData) || useCostData?.IapProduct is not { } store)
        {
            doneCallback(false);
            return;
        }
        SimpleLoading.ShowPartsOfScreen();
        PurchaseHelper.TryBuy(store.ProductCategoryEnum, store.ProductNameEnum, result =>
        {
            SimpleLoading.HidePartsOfScreen();
            doneCallback(result == EBuyResult.Success);
        });
    }

    /// <summary>Only what stands in the table, at the price that stands there.</summary>
    private bool CanBuy(IShopProduct? product, IShopCostData? cost)
    {
        if (product is null || cost is null || _allProducts.GetValueOrDefault(product.ProductId) != product || !Enumerable.Range(0, product.CountOfCostDatas).Any(i => product.GetCostGroupData(i) == cost))
            Logger.Error(nameof(TryBuyByProduct), "product 혹은 useCostData 정보가 null 입니다.");
        else if (product.IsSoldOut)
            Logger.Error(nameof(TryBuyByProduct), $"구매 가능 회수를 넘어섰습니다. productId: {product.ProductId}");
        else if (cost.IapProduct is null)
            Logger.Error(nameof(TryBuyByProduct), $"인앱 상품 정보를 가져오지 못했습니다. productId: {product.ProductId},  costId: {cost.Id}, costValue: {cost.CurrencyValue}");
        else
            return true;
        return false;
    }

    // ---- handing over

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
            if (FindProduct(order.ProductId) is not { } product)
                Logger.Error(nameof(HandOverPaid), $"{order.ProductId} has been paid for, and no product sells it. It waits until one does.");
            else if (SaveDataManager.SaveTogether(() => HandOver(product, order)) && _saveData.GetOwed(order.Id).Length == 0)
                Phone.Purchases.Finish(order.Id);
        _saveData.KeepOrders(Phone.Purchases.PaidOrders.Select(static order => order.Id));
    }

    private ShopProductInst? FindProduct(string storeProductID) => _allProducts.Values.FirstOrDefault(product =>
        Enumerable.Range(0, product.CountOfCostDatas).Any(i => product.GetCostGroupData(i)?.IapProduct?.Item?.ProductId == storeProductID));

    /// <summary>
    /// Each thing is paid and struck off as one. One that fails stays owed until the next purchase or start, and what came
    /// with it is not paid again.
    /// </summary>
    private void HandOver(ShopProductInst product, PaidOrder order)
    {
        var isNew = _saveData.AddOrder(order.Id, product.CountOfItems);
        if (_saveData.GetOwed(order.Id) is not { Length: > 0 } owed)
            return;
        var (rewards, detail) = (new List<RewardInfo>(), $"{product.ProductId}");
        var receipt = AnalyticsHelper.RewardReceipt.ForSource($"{EEarnLocationType.iap_purchase}", detail, null, null);
        foreach (var item in owed)
            Guard.Try(() =>
            {
                Pay(product.GetProductItem(item), detail, receipt, rewards);
                _saveData.Settle(order.Id, item);
            });
        _saveData.ReserveSave();
        receipt.SendEvent_RewardClaim();
        if (rewards.Count > 0)
            RewardHelper.ReserveShowResultView(rewards, RESULT_PRIORITY, null);
        if (!isNew)
            return;
        _saveData.AddPurchase(product.ProductId);
        EventCollector.AddEventCount(EGlobalEventType.PurchaseIAP);
        Guard.TellAll(_onPurchaseDone, product);
    }

    private static bool CanHandOver(IShopProductItem? item) => item?.ItemTypeEnum is
        EShopProductItemType.Currency or EShopProductItemType.DynamicCurrency or EShopProductItemType.Card_Ally or EShopProductItemType.RefillCurrency
        or EShopProductItemType.EggCollector;

    /// <param name="rewards">Grows by what does not show itself.</param>
    private static void Pay(IShopProductItem? item, string detail, AnalyticsHelper.RewardReceipt receipt, List<RewardInfo> rewards)
    {
        if (!CanHandOver(item))
            throw new InvalidOperationException($"Product {detail} holds something that nobody can hand over. It waits until somebody can.");
        if (item!.ItemTypeEnum == EShopProductItemType.RefillCurrency)
            RefillCurrencyManager.Register(item.ItemId, null, EEarnLocationType.iap_purchase, detail);
        else if (item.ItemTypeEnum == EShopProductItemType.EggCollector)
            EggCollectManager.Purchase(item.ItemId);
        else
        {
            RewardHelper.GetFinal(new RewardInfo(item.ItemTypeEnum.GetRewardType(), item.ItemId, item.Amount), out var type, out var param, out var value);
            var reward = new RewardInfo(type, param, value);
            RewardManager.Apply(reward, EEarnLocationType.iap_purchase, detail, receipt, showAllyPopup: true);
            rewards.Add(reward);
        }
    }
}

/// <summary>Decides for which of several missing currencies an offer is shown.</summary>
public sealed class InsufficientCurrencyTypeSelector
{
    /// <param name="CurrencyAmount">All that is needed.</param>
    public readonly record struct CurrencyInfo(ECurrencyType CurrencyType, int CurrencyAmount);
}
