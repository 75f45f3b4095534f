/*
 * Answers two shop queries without needing a manager instance.
 */
namespace Tallgrove.Commerce;

public sealed partial class ShopManager
{
    /// <summary>
    /// Either exemption alone makes this false.
    /// </summary>
    public static bool GetIsEnableIS() => !User.NoAds && !RVNoAdsManager.IsSkipAllAds;
    public static List<int>? GetCurrencyProductIDList(ECurrencyType currency, int neededAmount) => null;
}
