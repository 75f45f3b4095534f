/*
 * Gathers texts about the player and keeps them for the length of one event. EventTargets.Send
 * calls Forget before it serves its targets, so the first reader of Current fills s_values through
 * Collect and later readers of the same event get the same entries. Tell passes on to the phone's
 * service what has changed, and the log sender is handed Current itself. TryGet shields callers
 * from a getter that throws, here and for the report parameters in EventTargets.
 */
using System.Globalization;

namespace Tallgrove.Analytics;

/// <summary>Who the player is just now, in texts: how long he plays, how far he is, what he has paid.</summary>
internal static class UserProperties
{
    private static readonly (string Name, Func<string?> Get)[] s_common =
    [
        ("install_date", static () => DeviceInstallationInfo.InstallationDate.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture)),
        ("install_version", static () => DeviceInstallationInfo.FirstInstallVersion),
        ("transactions", static () => Text(User.PurchaseCount)),
        ("total_iap_rev", static () => Text(User.TotalIapRev)),
        ("total_ads_rev", static () => Text(User.TotalIaaRev)),
        ("rv_counts", static () => Text(User.RvImpressionCount)),
        ("is_counts", static () => Text(User.IsImpressionCount)),
        ("cohort", static () => Text(DeviceInstallationInfo.GetDaysSinceInstallation())),
        ("cohort_day", static () => Text(DeviceInstallationInfo.GetActiveDaysCount())),
        ("total_play_time", static () => Text(Math.Floor(SessionTimeTracker.GetUserTotalPlayTimeSeconds()))),
        ("traffic_source", static () => DeviceInstallationInfo.UserAcquisitionChannel),
        ("ab_config", static () => AnalyticsManager.Instance.ABTestConfig),
        ("lv_current", static () => Text(User.Level)),
        ("stage_current", static () => Text(User.CurStage)),
        ("stage_max", static () => Text(User.Stage)),
        ("avg_ecpm", static () => Text(User.TotalAdRvRev)),
        ("last_ecpm", static () => Text(User.LastRvRev)),
        ("installations_id", static () => UMPHelper.HasConsent ? DeviceInstallationInfo.InstallationsId : ""),
        ("rc_fetch_status", static () => App.RemoteConfigFetchStatus),
        ("log_last_hold", static () => AWSLogEventSender.LastHoldReason),
        ("log_endpoint", static () => AWSLogEventSender.ActiveEndpointName),
        ("log_sent_ok", static () => AWSLogEventSender.SentOkThisSession),
        ("ecpm_tier", static () => DeviceTierConfig.CurrentEcpmTier.ToString()),
        ("device_tier", static () => DeviceTierConfig.CurrentDeviceTier.ToString()),
    ];

    /// <summary>
    /// Current hands out this very instance, not a copy: whoever keeps it past the event sees it
    /// emptied by the next Forget.
    /// </summary>
    [Lasting]
    private static readonly OrderedDictionary<string, string> s_values = [];
    /// <summary>
    /// The last value told for a name. Values in Current are not empty, so a name without an entry
    /// here differs from null and is told.
    /// </summary>
    private static readonly Dictionary<string, string> s_told = Restart.Emptied(new Dictionary<string, string>());
    private static readonly HashSet<string> s_failed = Restart.Emptied(new HashSet<string>());

    /// <summary>Found out once for each event, however many want to know it. What features tell goes before what is known here.</summary>
    public static OrderedDictionary<string, string> Current => s_values.Count > 0 ? s_values : Collect();

    /// <summary>Something has happened since.</summary>
    public static void Forget() => s_values.Clear();

    private static OrderedDictionary<string, string> Collect()
    {
        foreach (var (name, get) in s_common)
            Add(name, get);
        // Runs after the common ones, so that a feature's value under the same name replaces the
        // common one; the entry keeps its place in the order.
        foreach (var (name, get) in AnalyticsManager.Instance.UserPropertyFuncs)
            Add(name, get);
        return s_values;
    }

    /// <summary>To the phone's service, as far as it does not know it yet.</summary>
    public static void Tell()
    {
        // When a purchase takes the count from 0 to 1, "transactions" is told as "1", while a
        // "cohort" that still has its old value is passed over. A property that has become empty
        // is missing from Current, so the service keeps what it was told last.
        foreach (var (name, value) in Current)
            if (s_told.GetValueOrDefault(name) != value)
                Phone.Reports.SetProperty(name, s_told[name] = value);
    }

    private static void Add(string name, Func<string?> get)
    {
        // Null and empty count alike as nothing to tell. A feature that returns "" for a common
        // name therefore leaves the common value standing.
        if (TryGet(name, get) is { Length: > 0 } value)
            s_values[name] = value;
    }

    /// <summary>A text that cannot be had is left out, and the others are told.</summary>
    internal static string? TryGet(string name, Func<string?> get)
    {
        try
        {
            return get();
        }
        catch (Exception error)
        {
            // Getters run again with the next event, so without this set a broken one would fill
            // the log.
            if (s_failed.Add(name))
                Log.Warning($"Skip property '{name}': {error.Message}");
            return null;
        }
    }

    /// <summary>
    /// Invariant, so that 1.5 is "1.5" also on a device that writes decimals with a comma.
    /// </summary>
    private static string Text(IFormattable number) => number.ToString(null, CultureInfo.InvariantCulture);
}
