/*
 * Translates reward types for the shop and for pictures. GetRewardType turns a shop item's type
 * into the reward it pays, and GetParamAsString turns a reward's parameter into text. Both answer
 * unlisted input with a neutral value, None or an empty string, instead of throwing.
 */
using System.Globalization;

namespace Tallgrove.Player;

public static class RewardTypeExtension
{
    public static ERewardType GetRewardType(this EShopProductItemType itemType) =>
        itemType switch
        {
            EShopProductItemType.Currency => ERewardType.Currency,
            EShopProductItemType.Egg => ERewardType.Egg,
            EShopProductItemType.Card_Ally => ERewardType.Ally,
            EShopProductItemType.DynamicCurrency => ERewardType.Currency_Dynamic,
            EShopProductItemType.NoAds => ERewardType.NoAds_IS,
            EShopProductItemType.RV_NoAds => ERewardType.NoAds_All,
            EShopProductItemType.EggCollector => ERewardType.EggCollector,
            _ => ERewardType.None,
        };

    /// <summary>The part of a picture's path that names this one reward.</summary>
    public static string GetParamAsString(this ERewardType type, int param)
    {
        switch (type)
        {
            case ERewardType.Currency:
                return NameOf<ECurrencyType>(param);
            case ERewardType.Egg:
                return NameOf<EEggType>(param);
            case ERewardType.Ally:
                return AllyManagementManager.GetAlly(param)?.LocalizedName ?? "";
            case ERewardType.Stone or ERewardType.ChapterItem:
                return param.ToString(CultureInfo.InvariantCulture);
            case ERewardType.Key:
                // Counts backwards from B: parameter 1 gives "A" and 0 gives "B".
                return ((char)('B' - param)).ToString();
            case ERewardType.Currency_Dynamic:
                // The parameter is a group, so its currency is looked up at the player's present
                // level.
                return RewardManager.GetDynamicDef(param)?.CurrencyType.ToString() ?? "";
            case ERewardType.Ability:
                return ((EAbilityType)param).ToString();
            default:
                return "";
        }
    }

    /// <summary>
    /// A number that cannot be parsed into the enum gives an empty string, where a plain cast would
    /// print its digits.
    /// </summary>
    private static string NameOf<T>(int value)
        where T : struct, Enum => EnumExtension.TryParse<T>(value, out var member) ? member.ToString() : "";
}
