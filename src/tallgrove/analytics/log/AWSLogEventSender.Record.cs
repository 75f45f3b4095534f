/*
 * Turns one event into the JSON text that is both stored and sent. SendEvent calls
 * SerializeSingleEvent when the event happens, so the text shows that moment and not the time of
 * sending. CollectTopLevel and its helpers gather the fields, and consent decides which ids and
 * how exact an installation time go in. SerializeBatch later joins the finished texts without
 * parsing them again. The config, the id of the run and the last seen network state are shared
 * with the rest of the class.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tallgrove.Analytics;

/// <summary>
/// An event as it is kept and sent: one line of JSON that says everything about its moment. Whoever has not agreed to be remembered is
/// nobody in particular: no id outlives the run.
/// </summary>
public static partial class AWSLogEventSender
{
    private static readonly string s_system =
        OperatingSystem.IsWindows() ? "Windows"
        : OperatingSystem.IsMacOS() ? "macOS"
        : OperatingSystem.IsAndroid() ? "Android"
        : "Linux";
    /// <summary>
    /// The language the system was installed with, as a lower-case name without its country:
    /// "English (United States)" becomes "english".
    /// </summary>
    private static readonly string s_language = $"{FindLanguage(CultureInfo.InstalledUICulture)}".ToLowerInvariant();
    private static readonly JsonSerializerOptions s_format = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping }; // no web page

    /// <summary>
    /// Drawn anew on a restart. Without consent it serves as both user_id and session_id.
    /// </summary>
    private static string s_idOfRun = Guid.NewGuid().ToString();

    /// <summary>Of this run alone, when the player has not agreed.</summary>
    internal static string UserId =>
        !UMPHelper.HasConsent ? s_idOfRun
        : User.AUTH_UID is { Length: > 0 } known ? known
        : Device.Id;

    internal static string SerializeSingleEvent(
        string eventId,
        string eventName,
        AnalyticsParamSet paramSet,
        IReadOnlyDictionary<string, string> userProperties
    )
    {
        var record = CollectTopLevel(eventId, eventName, UMPHelper.HasConsent);
        // This has to come before the sections below are added. User properties that share a name
        // with a top-level field, such as "user_id", are left out, so the field wins.
        var properties = SerializeNameValueArray(userProperties.Where(pair => !record.ContainsKey(pair.Key)));
        record["device"] = CollectDeviceInfo();
        // Texts come first, then whole numbers, then fractions. Every value is written as a JSON
        // string, numbers too.
        record["event_params"] = SerializeNameValueArray([
            .. TextsOf(paramSet.Strings),
            .. TextsOf(paramSet.Longs),
            .. TextsOf(paramSet.Doubles),
        ]);
        record["user_properties"] = properties;
        return record.ToJsonString(s_format);
    }

    /// <summary>
    /// Each record is already JSON, so commas and brackets are enough: two records give
    /// [{...},{...}].
    /// </summary>
    private static string SerializeBatch(List<PendingEvent> batch) => $"[{string.Join(',', batch.Select(static one => one.Json))}]";

    private static JsonObject CollectTopLevel(string eventId, string eventName, bool hasConsent)
    {
        // "Summer (EU) (123)" gives the name "Summer (EU)" and the id "123". Without a closed pair
        // of brackets the whole text is the name, and the empty id is sent as null.
        var (campaign, campaignId) = ParseCampaign(DeviceInstallationInfo.UserAcquisitionCampaign);
        var installed = DeviceInstallationInfo.InstallationDate.ToUniversalTime();
        // Fields without a value are written as null and not left out, so each record has the same
        // keys. network_type is what Begin or Tick last saw, not a fresh look. Without consent, an
        // installation at 14:37 UTC is sent as 00:00 of that day.
        return new JsonObject
        {
            ["event_id"] = eventId,
            ["event_name"] = eventName,
            ["user_id"] = UserId,
            ["cv_user_id"] = null,
            ["session_id"] = hasConsent ? SessionTimeTracker.GetGaSessionId() : UserId, // a session can outlive the run
            ["session_time"] = (long)SessionTimeTracker.GetElapsedTimeSeconds(),
            ["client_time"] = ToMilliseconds(Time.UtcNow),
            ["app_instance_id"] = hasConsent ? NullIfEmpty(DeviceInstallationInfo.AnalyticsInstanceId) : null,
            ["appsflyer_id"] = null,
            ["idfa"] = null,
            ["gaid"] = null,
            ["idfv"] = null,
            ["env"] = BuildSetting.IS_DEV ? "dev" : "prod",
            ["testGroup"] = NullIfEmpty(AnalyticsManager.Instance.TestGroup),
            ["schema_version"] = AWSLogConfig.SCHEMA_VERSION,
            ["project_id"] = s_config?.projectId ?? 0,
            ["app_version"] = Application.Version,
            ["app_build"] = 0,
            ["os"] = s_system,
            ["network_type"] = s_lastReachability ? "unknown" : "offline",
            ["install_time"] = ToMilliseconds(hasConsent ? installed : installed.Date), // to the moment it is as good as an id
            ["install_version"] = NullIfEmpty(DeviceInstallationInfo.FirstInstallVersion),
            ["campaign_id"] = NullIfEmpty(campaignId),
            ["campaign_name"] = NullIfEmpty(campaign),
            ["privacy_info"] = CollectPrivacyInfo(hasConsent),
        };
    }

    private static JsonObject CollectPrivacyInfo(bool hasConsent) =>
        new()
        {
            ["analytics_storage"] = YesNo(hasConsent),
            ["ads_storage"] = YesNo(hasConsent),
            ["uses_transient_token"] = YesNo(false),
        };

    /// <summary>
    /// The first word of the system's description serves as brand, and the whole of it as model and
    /// version. The offset includes daylight saving: two hours ahead of UTC gives 7200.
    /// </summary>
    private static JsonObject CollectDeviceInfo()
    {
        var system = RuntimeInformation.OSDescription;
        return new JsonObject
        {
            ["category"] = "desktop",
            ["mobile_brand_name"] = system.Split(' ')[0],
            ["mobile_model_name"] = system,
            ["operating_system_version"] = system,
            ["language"] = s_language,
            ["is_limited_ad_tracking"] = "False",
            ["time_zone_offset_seconds"] = TimeZoneInfo.Local.GetUtcOffset(Time.UtcNow).TotalSeconds,
        };
    }

    /// <summary>The last pair of brackets holds the id.</summary>
    private static (string Name, string Id) ParseCampaign(string text) =>
        text.LastIndexOf('(') is >= 0 and var open && text.LastIndexOf(')') is var close && open < close
            ? (text[..open].Trim(), text[(open + 1)..close].Trim())
            : (text, "");

    /// <summary>Without its country.</summary>
    internal static SystemLanguage FindLanguage(CultureInfo culture)
    {
        SystemLanguage language;
        // Goes from the exact culture to its parents until the letters of an English name match a
        // member, so the closest match wins. "EnglishUnitedStates" fails, then its parent
        // "English" fits. The invariant culture has an empty name and ends the loop.
        for (var kind = culture; kind.Name.Length > 0; kind = kind.Parent)
            if (Enum.TryParse(string.Concat(kind.EnglishName.Where(char.IsLetter)), ignoreCase: true, out language))
                return language;
        // The last try is the first word alone, so "Norwegian Bokmål" is looked up as "Norwegian".
        return Enum.TryParse(culture.EnglishName.Split(' ')[0], out language) ? language : SystemLanguage.Unknown;
    }

    private static IEnumerable<KeyValuePair<string, string>> TextsOf<T>(AnalyticsParamList<T>? values)
    {
        // A missing list gives nothing, since comparing with a null count is false.
        for (var i = 0; i < values?.Count; i++)
            yield return new(values[i].Key, values.GetText(i));
    }

    private static JsonArray SerializeNameValueArray(IEnumerable<KeyValuePair<string, string>> pairs) =>
        [.. pairs.Select(static pair => new JsonObject { ["name"] = pair.Key, ["value"] = pair.Value })];

    private static string YesNo(bool value) => value ? "Yes" : "No";

    private static string? NullIfEmpty(string text) => text.Length > 0 ? text : null;

    /// <summary>
    /// The kind of the time matters: an unspecified one would be read as local time. The callers
    /// pass UTC, and cutting a time to its Date keeps that kind.
    /// </summary>
    private static long ToMilliseconds(DateTime utc) => new DateTimeOffset(utc).ToUnixTimeMilliseconds();
}
