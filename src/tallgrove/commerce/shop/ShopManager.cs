namespace Tallgrove.Commerce;

/// <summary>Sells what the tables offer. Its own screen has not opened yet: offers sell for themselves.</summary>
public sealed partial class ShopManager : ManagerBase<ShopManager>
{
    private readonly Dictionary<int, IShopProduct> _allProducts = [];
    private ShopSaveData _saveData = null!;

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
        [.. (Instance?._allProducts.Values ?? Enumerable.Empty<IShopProduct>()).Where(product => product.ShopCategoryEnum == category && product.Enable).OrderBy(static product => product.OrderInCategory)];

    protected override bool OnPreInit()
    {
        if (!SaveDataManager.TryGetData(ref _saveData))
            return false;
        foreach (var def in StaticsShopProduct.GetAll())
            if (!IsAwaited(def) && IsComplete(def))
                _allProducts[def.ID] = new ShopProductInst(def, _saveData);
        PurchaseHelper.OnPaid += HandOverPaid;
        return true;
    }

    protected override void OnRelease() => PurchaseHelper.OnPaid -= HandOverPaid;

    /// <summary>Its goods have no feature yet, or the store does not know it.</summary>
    private static bool IsAwaited(ShopProductDef def) => def.Items.Any(static item => ProductItemKind.Awaited.Contains(item.ItemType))
        || def.Costs?.Any(static cost => cost.IapProduct is { Item: null }) == true;

    private bool IsComplete(ShopProductDef def)
    {
        if (def.Costs is not { Count: > 0 })
            Logger.Error(nameof(IsComplete), $"비용 정보가 하나도 없습니다. id: {def.ID}");
        else if (def.Items.Count == 0 || def.Items.Any(static item => !ProductItemKind.All.ContainsKey(item.ItemType)))
            Logger.Error(nameof(IsComplete), $"아이템 정보가 하나도 없습니다. id: {def.ID} itemGroupID : {def.ItemGroupId}");
        else
            return true;
        return false;
    }
}

/// <summary>Decides for which of several missing currencies an offer is shown.</summary>
public sealed class InsufficientCurrencyTypeSelector
{
    /// <param name="CurrencyAmount">All that is needed.</param>
    public readonly record struct CurrencyInfo(ECurrencyType CurrencyType, int CurrencyAmount);
}
