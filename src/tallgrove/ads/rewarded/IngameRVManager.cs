namespace Tallgrove.Ads;

/// <summary>Offers a currency for a video while the player plays. It has no offers yet, and remembers what it must not offer.</summary>
public static class IngameRVManager
{
    private static readonly HashSet<ECurrencyType> s_excluded = Restart.Emptied(new HashSet<ECurrencyType>());

    internal static IReadOnlySet<ECurrencyType> Excluded => s_excluded;

    public static void ExcludeCurrencyType(ECurrencyType currency)
    {
        if (currency != ECurrencyType.Unknown)
            s_excluded.Add(currency);
    }

    public static void IncludeCurrencyType(ECurrencyType currency) => s_excluded.Remove(currency);

    /// <summary>Helpers may come on trial. False: it was not shown, and may be asked again.</summary>
    public static bool ShowBotTrialOffer(AdSupplyEtcDef? def, int chapterId) =>
        !MainScreen.IsHidden && PopupManager.Take<BotTrialPopup, BotTrialPopup.PopupContext>()?.ShowOffer(def, chapterId, ERewardedPlacement.AdSupplyBotRV) == true;
}
