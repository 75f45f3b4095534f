/*
 * Answers questions about a currency from its row in CurrencyKind, and charges or pays it through
 * CurrencyManager. Ads is treated apart: using it succeeds without a charge, getting it does
 * nothing, and its price reads as free. The two currency arrays are filled once from
 * CurrencyKind.All, and icon paths are cached per currency after their first use.
 */
namespace Tallgrove.Player;

public static class CurrencyHelper
{
    /// <summary>These share the player's cheeks until they are brought home.</summary>
    public static readonly ECurrencyType[] CARGO_OCCUPYING_CURRENCIES = Where(static kind => kind.IsInCheeks);
    /// <summary>
    /// Follows the IsOfEvent flag, in the order of the rows. GoatBell and PteroWing are not in it:
    /// they carry EHomecoming.OfEvent, which is a separate property.
    /// </summary>
    public static readonly ECurrencyType[] EVENT_CURRENCIES = Where(static kind => kind.IsOfEvent);

    private static readonly Dictionary<ECurrencyType, string> s_thumbnailPaths = Restart.Emptied(new Dictionary<ECurrencyType, string>());

    public static bool IsCargoOccupied(ECurrencyType currency) => CurrencyKind.Of(currency).IsInCheeks;

    public static bool IsEventCurrency(ECurrencyType currency) => CurrencyKind.Of(currency).IsOfEvent;

    public static IReadOnlyList<ECurrencyType> GetCargoOccupyingCurrencies() => CARGO_OCCUPYING_CURRENCIES;

    /// <summary>What costs a video is free here. The price is written with what was bought for it.</summary>
    public static UseResult UseCurrency(ECurrencyType currency, int price, UseSource source)
    {
        if (currency == ECurrencyType.Ads)
            return new UseResult(true, 0);
        // When the player cannot afford the price, the default result goes back and nothing is
        // charged.
        if (!CurrencyManager.CanAffordCost(currency, price))
            return default;
        // The charge is not saved at once, unlike a payment in GetCurrency; saving is left to what
        // follows.
        var change = CurrencyManager.Use(currency, price, source, isSaveImmediately: false);
        return new UseResult(true, change.IsCost ? 1 : 0);
    }

    /// <summary>Pays it to the player.</summary>
    public static void GetCurrency(ECurrencyType currency, int amount, GetSource source)
    {
        if (currency != ECurrencyType.Ads)
            CurrencyManager.Get(currency, amount, source, isSaveImmediately: true);
    }

    /// <summary>A price as it is written. A video has none.</summary>
    public static string ToPriceText(ECurrencyType currency, int price) =>
        currency == ECurrencyType.Ads ? LocaleKey.FREE.Locale() : price.ToStringWithUnit();

    public static string GetCurrencyLocale(ECurrencyType currency) => currency.ConvertToLocalizedName();

    /// <summary>How much more of it comes home than was carried.</summary>
    public static float GetCurrencyAcquisitionStat(ECurrencyType currency) =>
        CurrencyKind.Of(currency).Growth is { } stat
            ? StatCalculator.CalculatePlayerStat(EPlayerStatCalculateCategory.Player, (int)stat)
            : 1;

    /// <summary>The currency's icon.</summary>
    public static Sprite? LoadThumbnail(ECurrencyType currency)
    {
        if (StaticsRewardInfo.GetDef(ERewardType.Currency) is not { } def)
        {
            Log.Error("[CurrencyHelper - LoadThumbnail] RewardInfoDef(Currency, param 0) 데이터가 존재하지 않습니다.");
            return null;
        }
        // One reward definition serves all currencies: {0} in its path becomes the enum name, such
        // as "Amber" for ECurrencyType.Amber. Renaming an enum member therefore changes the path
        // its icon is looked up by.
        if (!s_thumbnailPaths.TryGetValue(currency, out var path))
            s_thumbnailPaths[currency] = path = def.ThumbnailPath.Replace("{0}", currency.ToString(), StringComparison.Ordinal);
        var thumbnail = SimpleResourcePool<Sprite>.GetResource(path);
        if (thumbnail is null)
            Log.Error($"[CurrencyHelper - LoadThumbnail] 해당 경로에 파일이 존재하지 않습니다. 경로 : {path}");
        return thumbnail;
    }

    /// <summary>
    /// Searches the rows in order; the first match wins, and null means there is none.
    /// </summary>
    public static CurrencyInventoryViewDef? GetCurrencyInventoryViewData(ECurrencyType currency) =>
        StaticsCurrencyInventoryView.GetAll().FirstOrDefault(def => def.CurrencyTypeValue == currency);

    private static ECurrencyType[] Where(Func<CurrencyKind, bool> isWanted) =>
        [.. CurrencyKind.All.Where(row => isWanted(row.Value)).Select(static row => row.Key)];
}
