namespace Tallgrove.Analytics;

/// <summary>
/// Where the makers' own log of events lives: content/Corvane/AWSLogConfig. Without an address nothing is kept and nothing is sent.
/// </summary>
public sealed class AWSLogConfig
{
    public const string SCHEMA_VERSION = "1.1.0";
    public const float RETRY_INTERVAL = 5;
    public const int MAX_BATCH_SIZE = 30;
    public const int SEND_THRESHOLD = 10;

    /// <summary>Some 6 MB in memory, and 8 on the disk.</summary>
    public const int MAX_QUEUE_SIZE = 1000;
    public const float REQUEST_TIMEOUT = 10;
    public const float RC_GATE_TIMEOUT_SECONDS = 60;
    public const int FALLBACK_TRIGGER_FAILURES = 3;
    public const float REMOTE_SETTINGS_TIMEOUT = 5;
    public const int REMOTE_SETTINGS_RETRY_COUNT = 1;

    public static readonly float[] BACKOFF_STEPS_SECONDS = [5, 15, 30, 60, 300, 900];

    [Set]
    public string devEndpointUrl = "";

    [Set]
    public string devApiKey = "";

    [Set]
    public string liveEndpointUrl = "";

    [Set]
    public string liveApiKey = "";

    /// <summary>Takes over for the rest of a run when the first address keeps failing. Another host has to do without the key.</summary>
    [Set]
    public string devFallbackUrl = "";

    [Set]
    public string liveFallbackUrl = "";

    /// <summary>A small document that can change some of this while the game is out: see <see cref="AWSRemoteLogSettings"/>.</summary>
    [Set]
    public bool useRemoteSettings;

    [Set]
    public string devRemoteSettingsUrl = "";

    [Set]
    public string liveRemoteSettingsUrl = "";

    [Set]
    public int projectId;

    public string EndpointUrl => BuildSetting.IS_DEV ? devEndpointUrl : liveEndpointUrl;
    public string ApiKey => BuildSetting.IS_DEV ? devApiKey : liveApiKey;
    public string FallbackEndpointUrl => BuildSetting.IS_DEV ? devFallbackUrl : liveFallbackUrl;
    public string RemoteSettingsUrl => BuildSetting.IS_DEV ? devRemoteSettingsUrl : liveRemoteSettingsUrl;
    public bool UseRemoteSettings => useRemoteSettings && MakersService.IsUsable(RemoteSettingsUrl);
    public bool IsRemoteSettingsMisconfigured => useRemoteSettings && !UseRemoteSettings;

    /// <summary>Says what is missing.</summary>
    public bool IsValid()
    {
        Log.Info($"[AWSLogConfig] {EndpointUrl} Endpoint URL!");
        var fault =
            EndpointUrl.Length == 0 ? "Endpoint URL is empty!"
            : !MakersService.IsUsable(EndpointUrl) ? "Endpoint URL is not https!"
            : ApiKey.Length == 0 ? "API Key is empty!"
            : "";
        if (fault.Length > 0)
            Log.Warning($"[AWSLogConfig] {(BuildSetting.IS_DEV ? "Dev" : "Live")} {fault}");
        return fault.Length == 0;
    }
}
