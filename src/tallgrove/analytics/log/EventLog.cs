/*
 * Connects the game to a single EventLogUploader, which stores and sends records on its own
 * thread. Initialize checks the configuration, creates the uploader and hooks it to pausing,
 * quitting and the game's remote configuration. Without an uploader Send drops events and the
 * status properties give defaults. Send asks whether an event is wanted before it builds the
 * record. Close runs on quitting or a restart and clears the state, so that Initialize can create
 * an uploader again.
 */
namespace Tallgrove.Analytics;

/// <summary>The makers' own log. Without an address in its settings there is none, and nothing gathers on the disk.</summary>
public static class EventLog
{
    private const string PATH_CONFIG = "Corvane/EventLogConfig";
    private const string FOLDER = "events";
    private const string RC_KEY_LOG_DISABLED = "CORVANE_LOG_DISABLED";
    private const string RC_KEY_FALLBACK_URL = "CORVANE_LOG_FALLBACK_URL";
    private const string PREFS_KEY_REMOTE_JSON = "Corvane.AWSLog.RemoteSettings.Json";

    private static EventLogUploader? s_uploader;
    private static int s_projectId;

    static EventLog() => Restart.Register(Close);

    /// <summary>
    /// Separate keys keep a document fetched by a dev build from being used by a live one.
    /// </summary>
    private static string RemotePrefsKey => PREFS_KEY_REMOTE_JSON + (BuildSetting.IS_DEV ? ".dev" : ".live");

    public static string LastHoldReason => s_uploader?.LastHoldReason ?? "none";
    public static string ActiveEndpointName => s_uploader?.ActiveEndpointName ?? "primary";
    public static string SentOkThisSession => s_uploader?.HasSent == true ? "1" : "0";

    /// <summary>As it was when somebody last looked.</summary>
    internal static bool IsReachable => s_uploader?.WasReachable ?? true;

    public static void Initialize() => Initialize(Assets.Load<EventLogConfig>(PATH_CONFIG) ?? new EventLogConfig());

    internal static void Initialize(EventLogConfig config)
    {
        // An empty address is a choice and stays silent; an unusable one, or a missing key, earns
        // the warning below.
        if (s_uploader is not null || config.EndpointUrl.Length == 0)
            return;
        if (EventLogConfig.ToAddress(config.EndpointUrl) is not { } endpoint || config.ApiKey.Length == 0)
        {
            Log.Warning("[EventLogConfig] Nothing is sent: the log needs an https address and a key.");
            return;
        }
        s_projectId = config.ProjectId;
        // KeepRemoteSettings is called on the uploader's thread, so the write to Preferences is
        // queued for the main thread.
        s_uploader = new EventLogUploader(
            new EventLogUploaderSettings(endpoint, config.ApiKey, Path.Combine(Files.DataFolder, FOLDER), Device.Id)
            {
                Fallback = EventLogConfig.ToAddress(config.FallbackEndpointUrl),
                RemoteSettings = EventLogConfig.ToAddress(config.RemoteSettingsUrl),
                IsReachable = Web.Reachability,
                KeptRemoteSettings = Preferences.GetText(RemotePrefsKey),
                KeepRemoteSettings = static text => MainThreadDispatcher.Enqueue(() => Preferences.Set(RemotePrefsKey, text)),
            }
        );
        Application.Paused += Hurry;
        Application.Quitting += Close;
        App.OnRemoteConfigFetchStatusChanged += ReadRemoteConfig;
        // Checked after subscribing, so a fetch that was done earlier isn't missed.
        if (App.IsDoneRemoteConfig)
            ReadRemoteConfig();
    }

    public static void Send(string eventName, AnalyticsParamSet values)
    {
        if (s_uploader?.IsWanted(eventName) != true)
            return;
        var properties = UserProperties.Current;
        // Only a rate below 1 is written, such as "0.25"; without it the rate was 1.
        if (s_uploader.SamplingRate is < 1 and var rate)
            properties["sampling_rate"] = rate.ToString(System.Globalization.CultureInfo.InvariantCulture);
        s_uploader.Send(EventRecord.Write(eventName, values, properties, s_projectId));
    }

    /// <summary>
    /// An unusable address becomes null, for which Open takes the configured one.
    /// </summary>
    private static void ReadRemoteConfig() =>
        s_uploader?.Open(
            RC_KEY_LOG_DISABLED.RemoteConfigAsString() == "1",
            EventLogConfig.ToAddress(RC_KEY_FALLBACK_URL.RemoteConfigAsString())
        );

    private static void Hurry(bool isPaused) => s_uploader?.Hurry();

    /// <summary>
    /// Dispose can hold the game up for a second while the last records are stored.
    /// </summary>
    private static void Close()
    {
        s_uploader?.Dispose();
        (s_uploader, s_projectId) = (null, 0);
    }
}
