/*
 * Takes events from the game, gives each an id and holds them in a queue in memory that mirrors
 * the file on the disk. Initialize has to succeed first: until s_config is set, SendEvent drops
 * what it is given. Begin restores what earlier runs left, creates the hook that drives Tick and,
 * if asked to, fetches the remote settings. Records leave the queue through RemoveBatch or
 * DiscardAll, which change memory and disk together.
 */
using System.Globalization;

namespace Tallgrove.Analytics;

/// <summary>
/// The makers' own log. A record is kept on the disk until their server has taken it. One that is sent twice, since an answer was lost,
/// has the same id both times.
/// </summary>
public static partial class AWSLogEventSender
{
    private const string CONFIG_PATH = "Corvane/AWSLogConfig";

    private static readonly LogClassPrinter s_log = new("AnalyticsV3.AWS", "#ff8855");

    /// <summary>The oldest first, as on the disk.</summary>
    private static readonly List<PendingEvent> s_eventQueue = Restart.Emptied(new List<PendingEvent>());

    /// <summary>None: there is no log.</summary>
    private static AWSLogConfig? s_config;

    static AWSLogEventSender() =>
        Restart.Register(static () =>
        {
            (s_config, s_idOfRun) = (null, Guid.NewGuid().ToString());
            ForgetSending();
            ForgetRemoteSettings();
        });

    public static void Initialize() => Initialize(Assets.Load<AWSLogConfig>(CONFIG_PATH));

    /// <summary>
    /// A second call changes nothing. After a missing or invalid config s_config stays null, so a
    /// later call can still succeed.
    /// </summary>
    internal static void Initialize(AWSLogConfig? config)
    {
        var log = s_log.GetFuncPrinter(nameof(Initialize));
        if (s_config is not null)
            log.Log("Already initialized.");
        else if (config is null)
            log.Warning($"Failed to load AWSLogConfig from Resources/{CONFIG_PATH}");
        else if (!config.IsValid())
            log.Warning("AWSLogConfig is not valid. Check endpoint URL and API key.");
        else
            Begin(config, log);
    }

    private static void Begin(AWSLogConfig config, FuncLogPrinter log)
    {
        log.Log($"AWSLogConfig loaded successfully. Endpoint: {config.EndpointUrl}");
        // Loaded before s_config is set, so the restored records stand ahead of new ones.
        s_eventQueue.AddRange(AWSEventQueueStore.LoadAll());
        if (s_eventQueue.Count > 0)
            log.Log($"Restored {s_eventQueue.Count} pending event(s) from storage.");
        (s_config, s_initializedAt, s_lastReachability) = (config, Time.Real, Web.IsReachable);
        AWSEventLifecycleHook.AutoCreate();
        if (config.IsRemoteSettingsMisconfigured)
            log.Warning(
                "Remote settings toggle is ON but the settings URL for this environment is empty or not https. Remote settings are NOT used."
            );
        if (!config.UseRemoteSettings)
            return;
        log.Log($"Remote settings enabled. Fetching: {config.RemoteSettingsUrl}");
        App.Coroutine(Co_FetchRemoteSettings(config));
    }

    /// <param name="userProperties">Who the player is just now.</param>
    public static void SendEvent(string eventName, AnalyticsParamSet paramSet, OrderedDictionary<string, string> userProperties)
    {
        if (s_config is null || s_loggingDisabledByRemote || s_remote?.EventBlocklist.Contains(eventName) == true)
            return;
        // A null rate does not match, so nothing is added before the settings have come. The rate
        // goes into the caller's own dictionary, written with a point whatever the player's
        // language: "0.25".
        if (s_remote?.SamplingRate is < 1 and var rate)
            userProperties["sampling_rate"] = rate.ToString(CultureInfo.InvariantCulture);
        var id = Guid.NewGuid().ToString();
        var json = SerializeSingleEvent(id, eventName, paramSet, userProperties);
        AWSEventQueueStore.Append(id, json);
        s_eventQueue.Add(new PendingEvent(id, json));
        EnforceQueueLimit();
        // Lets the next Tick look at once instead of after its interval. A back-off still holds,
        // as Tick checks that separately.
        if (!s_isSending && s_eventQueue.Count >= AWSLogConfig.SEND_THRESHOLD)
            s_nextTickAllowedTime = 0;
        s_log.Log(nameof(SendEvent), $"Event persisted & queued. Queue size: {s_eventQueue.Count}");
    }

    private static void EnforceQueueLimit()
    {
        // With 1003 records in the queue, the three oldest go.
        var surplus = s_eventQueue.Count - AWSLogConfig.MAX_QUEUE_SIZE;
        if (surplus <= 0)
            return;
        RemoveBatch(s_eventQueue.GetRange(0, surplus));
        s_log.Warning(nameof(EnforceQueueLimit), $"Queue exceeded {AWSLogConfig.MAX_QUEUE_SIZE}. Dropped {surplus} oldest event(s).");
    }

    private static void RemoveBatch(List<PendingEvent> batch)
    {
        // Records are compared by value, so it does no harm if some of the batch have already left
        // the queue.
        s_eventQueue.RemoveAll(batch.Contains);
        AWSEventQueueStore.RemoveByIds(batch.ConvertAll(static one => one.EventId));
        // An empty queue is a cheap moment to rewrite the file, without waiting for the tombstone
        // threshold.
        if (s_eventQueue.Count == 0)
            AWSEventQueueStore.CompactNow();
    }

    private static void DiscardAll()
    {
        // Both have to go: records left on the disk would return at the next start.
        s_eventQueue.Clear();
        AWSEventQueueStore.Clear();
    }
}
