/*
 * Gives developers static switches for short journeys, open regions and fresh counters. The
 * methods act on the current Instance and do nothing while there is none. Unlocking all regions
 * and both resets save at once.
 */
namespace Tallgrove.Progress;

/// <summary>For the developer's menu.</summary>
public sealed partial class ExpeditionManager
{
    private const int DEV_INSTANT_EXPEDITION_DURATION_SEC = 5;

    /// <summary>All journeys take five seconds.</summary>
    public static bool DEV_InstantExpedition
    {
        // Reads false outside developer builds, whatever was set.
        get => BuildSetting.IS_DEV && field;
        set;
    }

    /// <summary>
    /// A static value would otherwise outlive a restart within the same process.
    /// </summary>
    static ExpeditionManager() => Restart.Register(static () => DEV_InstantExpedition = false);

    public static void DEV_ForceUnlockContent() => Instance?.UnlockContent();

    public static void DEV_UnlockAllRegions()
    {
        // Without an Instance the list is empty, so the loop body can rely on it.
        foreach (var region in Instance?._regionInfos ?? [])
            Instance!.TryUnlockRegion(region);
        Instance?._saveData.Save();
    }

    public static void DEV_ResetAllDailyCounts()
    {
        Instance?._saveData.ResetDailyCounts();
        Instance?._saveData.Save();
        Instance?.NotifyViewRefresh();
    }

    public static void DEV_ResetOnboarding()
    {
        Instance?._saveData.SetEnteredPopup(false);
        Instance?._saveData.Save();
        Instance?._viewController?.RefreshExpeditionButtonGuideHand();
    }
}
