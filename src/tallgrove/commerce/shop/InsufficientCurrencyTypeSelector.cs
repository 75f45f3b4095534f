namespace Tallgrove.Commerce;

/// <summary>Decides for which of several missing currencies an offer is shown.</summary>
public static class InsufficientCurrencyTypeSelector
{
    private static readonly ECurrencyType[] s_precedence =
    [
        ECurrencyType.Gem,
        ECurrencyType.Meat,
        ECurrencyType.Amber,
        ECurrencyType.PurpleAmber,
        ECurrencyType.MutantMeat,
        ECurrencyType.Lapis,
        ECurrencyType.EvolutionStone,
    ];

    /// <param name="CurrencyAmount">All that is needed.</param>
    public readonly record struct CurrencyInfo(ECurrencyType CurrencyType, int CurrencyAmount);

    /// <returns>Unknown: nobody sells any of them.</returns>
    public static ECurrencyType Select(IReadOnlyCollection<CurrencyInfo> missing) =>
        s_precedence.FirstOrDefault(currency => missing.Any(info => info.CurrencyType == currency), ECurrencyType.Unknown);
}
