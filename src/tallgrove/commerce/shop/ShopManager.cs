namespace Tallgrove.Commerce;

public enum EShopProductItemType
{
    Unknown = 0, Currency = 1, Egg = 2, Card_Ally = 3, DynamicCurrency = 10, RefillCurrency = 11, NoAds = 20, RV_NoAds = 21, EggCollector = 30, BattlePass = 40,
    AmberPass = 41, EvolutionPass = 42, EventPass = 50, DailyGemRV = 60,
}

/// <summary>The shop has not opened yet.</summary>
public static class ShopManager
{
    public static bool IsOpened => false;
    public static bool IsVisibleShop => false;

    /// <summary>It has something new, or something free.</summary>
    public static bool CheckEnableRedDot() => false;

    /// <summary>Shows where what is missing can be had. False: nobody sells it.</summary>
    public static bool TryShowCurrencyPopup(int lastButtonID, EShopPurchaseLocation location, List<InsufficientCurrencyTypeSelector.CurrencyInfo> missing, Action? onHide = null) => false;

    /// <summary>What the player chose there the last time no longer counts.</summary>
    public static void ClearCurrencyPopupSelection() { }

    /// <summary>Eggs and bundles can be bought.</summary>
    public static bool IsActivePackAndEggCategory => false;
    public static IReadOnlyList<IShopProduct> GetFilteredProducts(EShopCategory category) => [];
    public static IShopProduct? GetProduct(int productID) => null;

    /// <param name="done">Once: whether it has been bought.</param>
    public static void TryBuyByProduct(IShopProduct product, EShopPurchaseLocation location, Action<bool> done) => done(false);

    /// <summary>What an event sells with this friend in it.</summary>
    public static bool TryGetAdditionalLiveOpsAllyProduct(int allyID, out int productID, out EShopCategory category)
    {
        (productID, category) = (-1, EShopCategory.Unknown);
        return false;
    }

    public static void ShowShop(Action? onHide, EShopCategory category, string entry) => onHide?.Invoke();

    /// <summary>With this product in view. A product that nobody sells opens nothing.</summary>
    public static void ShowShop(Action? onHide, int productID, string entry) => onHide?.Invoke();
}

/// <summary>Decides for which of several missing currencies an offer is shown.</summary>
public sealed class InsufficientCurrencyTypeSelector
{
    /// <param name="CurrencyAmount">All that is needed.</param>
    public readonly record struct CurrencyInfo(ECurrencyType CurrencyType, int CurrencyAmount);
}
