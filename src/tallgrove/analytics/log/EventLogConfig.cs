namespace Tallgrove.Analytics;

/// <summary>
/// Where the makers' own log of events lives: content/Corvane/EventLogConfig. Without an address nothing is kept and nothing is sent.
/// </summary>
public sealed class EventLogConfig
{
    public const string SchemaVersion = "1.1.0";

    [Set]
    public string DevEndpointUrl = "";

    [Set]
    public string DevApiKey = "";

    [Set]
    public string LiveEndpointUrl = "";

    [Set]
    public string LiveApiKey = "";

    /// <summary>
    /// Takes over for the rest of a run when the first address keeps failing. It has to do without a key, unless it is the same host.
    /// </summary>
    [Set]
    public string FallbackEndpointUrl = "";

    /// <summary>A small document that can change some of this while the game is out: see <see cref="RemoteLogSettings"/>.</summary>
    [Set]
    public string DevRemoteSettingsUrl = "";

    [Set]
    public string LiveRemoteSettingsUrl = "";

    [Set]
    public int ProjectId;

    public string EndpointUrl => BuildSetting.IS_DEV ? DevEndpointUrl : LiveEndpointUrl;
    public string ApiKey => BuildSetting.IS_DEV ? DevApiKey : LiveApiKey;
    public string RemoteSettingsUrl => BuildSetting.IS_DEV ? DevRemoteSettingsUrl : LiveRemoteSettingsUrl;

    /// <summary>Events say much about a player: nobody on the way may read them. Only a server on this machine does without.</summary>
    public static Uri? ToAddress(string? text) =>
        Uri.TryCreate(text?.Trim(), UriKind.Absolute, out var address)
        && (address.Scheme == Uri.UriSchemeHttps || address.Scheme == Uri.UriSchemeHttp && address.IsLoopback)
            ? address
            : null;
}
