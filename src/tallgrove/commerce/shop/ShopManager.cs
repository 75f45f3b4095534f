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

    /// <summary>With this product in view. A product that nobody sells opens nothing.</summary>
    public static void ShowShop(Action? onHide, int productID, string entry) => onHide?.Invoke();
}
