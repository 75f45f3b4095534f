/*
 * Fetches remote values, writes them into the RemoteConfig rows and tells listeners.
 * InitRemoteConfig sends the rows' present values along as defaults; the answer goes through
 * TryUpdateRemoteConfig, then MarkRemoteConfigDone, then the caller's callback. The tables must be
 * loaded first, since both the defaults and the updates live there. ForgetRemoteConfig puts the
 * static state back, including some that the start sequence uses.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Boot;

/// <summary>Lays fetched values over those that came with the build.</summary>
public sealed partial class App
{
    public static event Action? OnChangedRemoteConfig;
    public static event Action? OnRemoteConfigFetchStatusChanged;

    /// <summary>The fetch is over, however it went.</summary>
    public static bool IsRemoteConfigDone { get; private set; }
    public static bool IsDoneRemoteConfig => IsRemoteConfigDone;

    /// <summary>"none", "pending", then "success", "exception", "failure", "throttled" or "timeout".</summary>
    public static string RemoteConfigFetchStatus { get; private set; } = "none";

    public static void MarkRemoteConfigDone(string status)
    {
        // Status and flag are set before the listeners hear of it, so they can read both.
        RemoteConfigFetchStatus = status;
        IsRemoteConfigDone = true;
        // Stays true once a fetch has brought values, even if applying them failed; a later
        // timeout does not take it back.
        DataBase.IsRemoteConfigFetched |= status is "success" or "exception";
        _log.Log(nameof(MarkRemoteConfigDone), $"status: {status}");
        Guard.TellAll(OnRemoteConfigFetchStatusChanged);
    }

    public static void InitRemoteConfig(Action doneCallback)
    {
        (IsRemoteConfigDone, RemoteConfigFetchStatus) = (false, "pending");
        // ToDictionary throws on a key that stands twice, so keys must be unique among the rows.
        var defaults = DataBase.GetValues<RemoteConfig>(DataBase.TYPE_BY.KEY).ToDictionary(static row => row.key, static row => row.value);
        Phone.RemoteConfig.Fetch(
            defaults,
            (result, values) =>
            {
                MarkRemoteConfigDone(
                    result switch
                    {
                        RemoteConfigResult.Success => TryUpdateRemoteConfig(values) ? "success" : "exception",
                        RemoteConfigResult.Throttled => "throttled",
                        _ => "failure",
                    }
                );
                doneCallback();
            }
        );
    }

    private static bool TryUpdateRemoteConfig(IReadOnlyDictionary<string, string> values)
    {
        // An exception gives false, and with it the status "exception". Rows changed before it
        // keep their new values.
        try
        {
            return UpdateRemoteConfig(values);
        }
        catch (Exception error)
        {
            Log.Error("[UpdateRemoteConfig]", error);
            return false;
        }
    }

    private static bool UpdateRemoteConfig(IReadOnlyDictionary<string, string> values)
    {
        foreach (var (key, value) in values)
            if (DataBase.Get<RemoteConfig>(key) is { } row)
            {
                Log.Info($"Update Remote {key} : {value}");
                // A null from the fetch leaves the row's value as it was.
                row.value = value ?? row.value;
            }
            else
            {
                Log.Info($"Adding new key to Remote Config cache: {key} with value: {value}");
                DataBase.AddRemoteConfig(key, value);
            }
        foreach (var (key, value) in values)
            if (key.StartsWith(AnalyticsConfig.REMOTE_PREFIX, StringComparison.Ordinal))
                AnalyticsConfig.AddOverrideConfig(key, value ?? "");
        var isComplete = TryReportTestGroup(values);
        // Asks the table and not the fetched values, so a value that came with the build counts
        // when the fetch has none. Text that is neither true nor false changes nothing.
        if (bool.TryParse(DataBase.GetRemoteConfigValue("MUTE_OTHER_AUDIO"), out var isMuting))
            AudioManager.SetMixWithOthers(!isMuting);
        // During a fetch this comes before MarkRemoteConfigDone, so listeners here still find
        // IsRemoteConfigDone false and the status "pending".
        Guard.TellAll(OnChangedRemoteConfig);
        return isComplete;
    }

    /// <summary>Which test the player is part of: "AB_TEST" names the key that holds it, "cfg_testing" may say otherwise.</summary>
    private static bool TryReportTestGroup(IReadOnlyDictionary<string, string> values)
    {
        // With AB_TEST = "shop" and shop = "B" the status "B" is reported under "shop". A missing
        // key or an empty value reports nothing.
        Report(values.GetValueOrDefault("AB_TEST"));
        var text = values.GetValueOrDefault(RemoteConfig.cfg_testing);
        if (string.IsNullOrEmpty(text))
            return true;
        try
        {
            // JSON that is no object is logged but still counts as complete; text that cannot be
            // parsed gives false, and the fetch ends as "exception".
            if (JsonNode.Parse(text) is not JsonObject group)
            {
                Log.Error($"[UpdateRemoteConfig] ABTest Failed Override - remoteValue_TestGroup: {text}");
                return true;
            }
            if (group.Text("testGroup") is { Length: > 0 } name)
                AnalyticsManager.Instance.SetTestGroup(name);
            Report(group.Text("AB_TEST"));
            return true;
        }
        // the latter for a member that stands twice
        catch (Exception error) when (error is System.Text.Json.JsonException or ArgumentException)
        {
            Log.Error($"[UpdateRemoteConfig] ABTest - {error.Message}\n\n{error.StackTrace}");
            return false;
        }

        void Report(string? key)
        {
            if (!string.IsNullOrEmpty(key) && values.GetValueOrDefault(key) is { Length: > 0 } value)
                AnalyticsManager.Instance.SetABStatus(key, value);
        }
    }

    private static void ForgetRemoteConfig()
    {
        (IsRemoteConfigDone, RemoteConfigFetchStatus, IsInitedServices, IsWaitingConsent, s_patience) = (false, "none", false, false, 0);
        (OnChangedRemoteConfig, OnRemoteConfigFetchStatusChanged) = (null, null);
    }
}
