using System.Globalization;

namespace Tallgrove.Commerce;

/// <summary>The signs of currencies, such as $ for USD.</summary>
public static class IapCurrencyInfoManager
{
    /// <summary>What the platform does not know is learned from the store's prices.</summary>
    [Lasting]
    private static Dictionary<string, string>? s_signs;

    /// <param name="localizedPrice">As the store writes it.</param>
    public static string GetSign(string currencyCode, string localizedPrice)
    {
        s_signs ??= CollectCurrencyInfo();
        if (!s_signs.TryGetValue(currencyCode, out var sign))
            s_signs[currencyCode] = sign = string.Concat(
                localizedPrice.Where(static letter => !char.IsDigit(letter) && !char.IsWhiteSpace(letter) && letter is not (',' or '.'))
            );
        return sign;
    }

    /// <summary>The first country with a currency decides.</summary>
    private static Dictionary<string, string> CollectCurrencyInfo()
    {
        var signs = new Dictionary<string, string>();
        foreach (var culture in CultureInfo.GetCultures(CultureTypes.SpecificCultures))
            try
            {
                var region = new RegionInfo(culture.Name);
                signs.TryAdd(region.ISOCurrencySymbol, region.CurrencySymbol);
            }
            catch (ArgumentException)
            {
                // a language without a country
            }
        return signs;
    }
}
