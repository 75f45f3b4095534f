/*
 * Translates currencies into the enums and names used elsewhere, and some of those back into
 * currencies. Conversions that start from a currency look it up in CurrencyKind, while talent
 * costs and resource types go through fixed switches that give Unknown for anything they do not
 * list. GetCurrency and IsConsumable differ from the rest, as they ask CurrencyManager for the
 * present balance.
 */
namespace Tallgrove.Player;

/// <summary>What a currency is called elsewhere.</summary>
public static class CurrencyTypeExtension
{
    public static EItemType ConvertToAbsorbItemType(this ECurrencyType currency) => CurrencyKind.Of(currency).Item;

    public static EDropItemType ConvertToAbsorbDropItemType(this ECurrencyType currency) => CurrencyKind.Of(currency).Drop;

    public static EIngameObjectType ConvertToIngameObjectType(this ECurrencyType currency) => CurrencyKind.Of(currency).Pool;

    /// <summary>What is counted when it is spent or collected. Unknown: nothing.</summary>
    public static EGlobalEventType ConvertToEventType(this ECurrencyType currency, bool isSpendingEvent)
    {
        // A currency missing from the table is logged, and the null kind then falls through to
        // Unknown, so callers need only test for that.
        if (!CurrencyKind.All.TryGetValue(currency, out var kind))
            Log.Error($"해당 타입은 변환을 지원하지 않습니다. {currency}");
        return (isSpendingEvent ? kind?.Spending : kind?.Getting) ?? EGlobalEventType.Unknown;
    }

    /// <summary>
    /// Depends on the balance of the moment and not on the kind of currency, so the answer changes
    /// as the player earns and spends.
    /// </summary>
    public static bool IsConsumable(this ECurrencyType currency) => currency.GetCurrency() > 0;

    /// <summary>How much there is of it.</summary>
    public static int GetCurrency(this ECurrencyType currency) => CurrencyManager.GetCurrencyAmount(currency);

    /// <summary>Empty for those that are never named.</summary>
    public static string ConvertToLocalizedName(this ECurrencyType currency) =>
        CurrencyKind.Of(currency).NameKey is { Length: > 0 } key ? key.Locale() : "";
}

public static class CurrencyTypeConvertHelper
{
    /// <summary>
    /// An unlisted cost becomes Unknown, which CurrencyManager.CanAffordCost treats as affordable,
    /// so a new ETalentCost needs its own line here.
    /// </summary>
    public static ECurrencyType ConvertFromTalentCost(ETalentCost cost) =>
        cost switch
        {
            ETalentCost.Meat => ECurrencyType.Meat,
            ETalentCost.Amber => ECurrencyType.Amber,
            ETalentCost.Gem => ECurrencyType.Gem,
            ETalentCost.RV => ECurrencyType.Ads,
            _ => ECurrencyType.Unknown,
        };

    public static ECurrencyType ConvertFromDropItemType(EDropItemType type)
    {
        // Searches the table backwards, from drop to currency. Only kinds marked IsPaidByDrop
        // count, and if two share a drop, the first in the table's order is returned.
        foreach (var (currency, kind) in CurrencyKind.All)
            if (kind.IsPaidByDrop && kind.Drop == type)
                return currency;
        return ECurrencyType.Unknown;
    }
}

public static class ResourceTypeExtension
{
    public static EIngameObjectType ConvertToIngameObjectType(this EResourceType type) =>
        type switch
        {
            EResourceType.Meat => EIngameObjectType.Pool_Meat_Small,
            EResourceType.Amber => EIngameObjectType.Pool_Amber,
            EResourceType.Gem => EIngameObjectType.Pool_Gem,
            _ => EIngameObjectType.Unknown,
        };
}
