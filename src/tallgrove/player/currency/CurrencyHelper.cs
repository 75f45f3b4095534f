using Tallgrove.Combat.Stats;

namespace Tallgrove.Player;

public static class CurrencyHelper
{
    /// <summary>These share the player's cheeks until they are brought home.</summary>
    public static readonly ECurrencyType[] CARGO_OCCUPYING_CURRENCIES = [ECurrencyType.Meat, ECurrencyType.MutantMeat];
    public static readonly ECurrencyType[] EVENT_CURRENCIES =
        [ECurrencyType.EasterCandy, ECurrencyType.Obsidian, ECurrencyType.Ornament, ECurrencyType.DragonStone, ECurrencyType.InfernoStone];

    public static bool IsCargoOccupied(ECurrencyType currency) => CARGO_OCCUPYING_CURRENCIES.Contains(currency);
    public static bool IsEventCurrency(ECurrencyType currency) => EVENT_CURRENCIES.Contains(currency);
    public static IReadOnlyList<ECurrencyType> GetCargoOccupyingCurrencies() => CARGO_OCCUPYING_CURRENCIES;

    /// <summary>What costs a video is free here.</summary>
    public static UseResult UseCurrency(ECurrencyType currency, int price, UseSource source, bool autoSendEvent)
    {
        if (currency == ECurrencyType.Ads)
            return new UseResult(true, 0);
        if (!CurrencyManager.CanAffordCost(currency, price))
            return default;
        var change = CurrencyManager.Use(currency, price, source, isSaveImmediately: true, autoSendEvent);
        return new UseResult(true, change.IsCost ? 1 : 0);
    }

    public static void GetCurrency(ECurrencyType currency, int amount, GetSource source)
    {
        if (currency != ECurrencyType.Ads)
            CurrencyManager.Get(currency, amount, source, isSaveImmediately: true);
    }

    public static string GetCurrencyLocale(ECurrencyType currency) => currency.ConvertToLocalizedName();

    /// <summary>How much more of it comes home than was carried.</summary>
    public static float GetCurrencyAcquisitionStat(ECurrencyType currency) => currency switch
    {
        ECurrencyType.Meat => PlayerStat(EStatType.Meat_Acquisition_Up),
        ECurrencyType.MutantMeat => PlayerStat(EStatType.Mutant_MutantMeat_Acquisition_Up),
        _ => 1,
    };

    private static float PlayerStat(EStatType stat) => StatCalculator.CalculatePlayerStat(EPlayerStatCalculateCategory.Player, (int)stat);
}
