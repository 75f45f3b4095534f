/*
 * Fetches the remote settings once per start and decides from them whether this device logs at all
 * and which address gets the records. Co_FetchRemoteSettings tries the network, then the copy kept
 * from an earlier fetch, then the built-in defaults. Each of these ends in ApplyRemoteSettings,
 * which sets s_remote and so ends the hold in MaySend. The address methods are asked anew for each
 * request, so they follow settings that arrive later.
 */
using System.Collections;

namespace Tallgrove.Analytics;

/// <summary>What the makers can change while the game is out, and where records go.</summary>
public static partial class AWSLogEventSender
{
    private const string RC_KEY_FALLBACK_URL = "CORVANE_LOG_FALLBACK_URL";
    private const string PREFS_KEY_REMOTE_JSON = "Corvane.AWSLog.RemoteSettings.Json";
    private const int MOST_SHOWN = 300;

    /// <summary>None: they have not come yet, or there are none.</summary>
    private static AWSRemoteLogSettings? s_remote;
    /// <summary>
    /// Once set it stays until a restart. SendEvent then takes no more events, and MaySend refuses
    /// while remote settings are in use.
    /// </summary>
    private static bool s_loggingDisabledByRemote;

    /// <summary>
    /// Development and live builds keep separate copies, so neither starts with the settings of the
    /// other.
    /// </summary>
    private static string RemotePrefsKey => PREFS_KEY_REMOTE_JSON + (BuildSetting.IS_DEV ? ".dev" : ".live");

    private static void ForgetRemoteSettings() => (s_remote, s_loggingDisabledByRemote) = (null, false);

    private static IEnumerator Co_FetchRemoteSettings(AWSLogConfig config)
    {
        var log = s_log.GetFuncPrinter(nameof(Co_FetchRemoteSettings));
        // One retry makes two attempts. The second follows at once, without a pause.
        const int attempts = AWSLogConfig.REMOTE_SETTINGS_RETRY_COUNT + 1;
        for (var attempt = 1; attempt <= attempts; attempt++)
        {
            WebAnswer? answer = null;
            yield return MakersService.Ask(
                HttpMethod.Get,
                config.RemoteSettingsUrl,
                null,
                came => answer = came,
                header: ("Cache-Control", "no-cache"),
                longest: AWSLogConfig.REMOTE_SETTINGS_TIMEOUT
            );
            if (answer!.Code != 200)
                log.Warning($"Fetch failed (attempt {attempt}/{attempts}, {Describe(answer)}).");
            else if (TryApplyRemoteSettingsJson(answer.Text, "cdn", log))
            {
                // Kept only after it has parsed, so a broken answer does not replace a good copy.
                Preferences.Set(RemotePrefsKey, answer.Text);
                yield break;
            }
            else
                log.Warning($"Fetched but invalid payload. Body: {answer.Text.Short(MOST_SHOWN)}");
        }
        var kept = Preferences.GetText(RemotePrefsKey);
        if (kept.Length > 0 && TryApplyRemoteSettingsJson(kept, "cache", log))
            yield break;
        log.Warning("No usable remote settings (fetch failed, no valid cache). Using built-in defaults.");
        // Even the defaults have to be applied: while s_remote is null, MaySend holds back every
        // batch.
        ApplyRemoteSettings(new AWSRemoteLogSettings(), "default", log);
    }

    private static bool TryApplyRemoteSettingsJson(string json, string source, FuncLogPrinter log)
    {
        if (!AWSRemoteLogSettings.TryParse(json, out var settings, out var warnings, out var error))
        {
            log.Warning($"Remote settings parse failed ({source}): {error}");
            return false;
        }
        // Warnings are logged but do not reject the document.
        foreach (var warning in warnings)
            log.Warning($"Remote settings ({source}): {warning}");
        ApplyRemoteSettings(settings, source, log);
        return true;
    }

    private static void ApplyRemoteSettings(AWSRemoteLogSettings settings, string source, FuncLogPrinter log)
    {
        s_remote = settings;
        log.Log($"Remote settings applied (from {source}). {settings}");
        // The bucket comes from the device id and is not drawn at random. With a rate of 0.25, a
        // bucket of 0.1 stays in and one of 0.25 is out.
        var bucket = AWSRemoteLogSettings.ComputeSamplingBucket(Device.Id);
        if (!settings.Enabled)
            DisableByRemote("LOG_SERVER_ENABLED=false", log);
        else if (settings.SamplingRate < 1 && bucket >= settings.SamplingRate)
            DisableByRemote($"sampled out (LOG_SAMPLING_RATE={settings.SamplingRate}, bucket={bucket:F4})", log);
        else
            log.Log(
                $"Primary endpoint: {GetPrimaryEndpointUrl()}, fallback: {ResolveFallbackEndpointUrl()}, "
                    + $"trigger failures: {settings.FallbackTriggerFailures}, sampling bucket: {bucket:F4}"
            );
    }

    /// <summary>For the rest of the run.</summary>
    private static void DisableByRemote(string reason, FuncLogPrinter log)
    {
        // Records from earlier runs, and those taken while the settings were on their way, are
        // thrown away too.
        s_loggingDisabledByRemote = true;
        DiscardAll();
        log.Log($"Logging disabled by remote settings: {reason}. Cache discarded; new events will not be queued.");
    }

    /// <summary>
    /// If no fallback address is usable any more, the primary one is used even after the switch.
    /// </summary>
    private static string GetActiveEndpointUrl() =>
        (s_useFallbackEndpoint ? ResolveFallbackEndpointUrl() : null) ?? GetPrimaryEndpointUrl();

    private static string GetPrimaryEndpointUrl() => s_remote?.ServerUrl ?? s_config!.EndpointUrl;

    /// <summary>
    /// The remote settings come first, then Remote Config, then the shipped config. The first
    /// usable address wins, and null means there is none.
    /// </summary>
    private static string? ResolveFallbackEndpointUrl()
    {
        var told = DataBase.GetRemoteConfigValue(RC_KEY_FALLBACK_URL)?.Trim();
        return new[] { s_remote?.FallbackServerUrl, told, s_config!.FallbackEndpointUrl }.FirstOrDefault(MakersService.IsUsable);
    }
}
