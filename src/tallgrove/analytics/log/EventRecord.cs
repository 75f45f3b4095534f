/*
 * Turns one event into a single JSON object of UTF-8 bytes. Write is the way in: it empties a
 * static buffer and writer, lets WriteTop add the ids, session and installation and WriteDevice
 * the machine, then lists the event's values and the player's properties as name and value pairs.
 * Buffer and writer are shared by all calls, so two calls must not overlap. Consent decides which
 * ids go in: without it, a random id that is redrawn through Restart stands in for the device's.
 */
using System.Buffers;
using System.Globalization;
using System.Runtime.InteropServices;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Tallgrove.Analytics;

/// <summary>
/// An event as the makers' log keeps it: one line of JSON that says everything about its moment. Whoever has not agreed to be remembered is
/// nobody in particular: no id outlives the run.
/// </summary>
internal static class EventRecord
{
    public const string KEY_ID = "event_id";

    private static readonly string s_system =
        OperatingSystem.IsWindows() ? "Windows"
        : OperatingSystem.IsMacOS() ? "macOS"
        : OperatingSystem.IsAndroid() ? "Android"
        : "Linux";
    private static readonly string s_device = RuntimeInformation.OSDescription;
    /// <summary>
    /// Taken from the culture the system was installed with, not the current one, so a change of
    /// culture during the run leaves it alone.
    /// </summary>
    private static readonly string s_language = $"{FindLanguage(CultureInfo.InstalledUICulture)}".ToLowerInvariant();
    /// <summary>
    /// Must stand above s_writer: static fields are set in the order of the text, and the writer
    /// takes this buffer when it is made.
    /// </summary>
    private static readonly ArrayBufferWriter<byte> s_buffer = new(4096);
    /// <summary>
    /// With SkipValidation the writer does not complain about a missing or surplus end, so each
    /// start below has to be paired by hand. Indentation stays off, which keeps a record on one
    /// line.
    /// </summary>
    private static readonly Utf8JsonWriter s_writer = new(
        s_buffer,
        new JsonWriterOptions { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, SkipValidation = true }
    ); // no web page

    /// <summary>What stands at the top is not said again among the properties.</summary>
    private static readonly HashSet<string> s_topLevel =
    [
        KEY_ID,
        "event_name",
        "user_id",
        "cv_user_id",
        "session_id",
        "session_time",
        "client_time",
        "app_instance_id",
        "appsflyer_id",
        "idfa",
        "gaid",
        "idfv",
        "env",
        "testGroup",
        "schema_version",
        "project_id",
        "app_version",
        "app_build",
        "os",
        "network_type",
        "install_time",
        "install_version",
        "campaign_id",
        "campaign_name",
        "privacy_info",
    ];

    /// <summary>Of this run alone, when the player has not agreed.</summary>
    internal static string UserId => UMPHelper.HasConsent ? Device.Id : s_idOfRun;

    /// <summary>
    /// Not stored anywhere here, so a new process draws another one.
    /// </summary>
    private static string s_idOfRun = Guid.NewGuid().ToString();

    /// <summary>
    /// A restart within the same process would otherwise keep the old id, and events from before
    /// and after it could be joined.
    /// </summary>
    static EventRecord() => Restart.Register(static () => s_idOfRun = Guid.NewGuid().ToString());

    /// <summary>
    /// The three lists of values end up in one array, strings first, then longs, then doubles.
    /// Names are unique only within a list, so a name used in two lists appears twice.
    /// </summary>
    public static byte[] Write(
        string eventName,
        AnalyticsParamSet values,
        IReadOnlyDictionary<string, string> userProperties,
        int projectId
    )
    {
        // Buffer and writer must both start over: the first forgets the bytes of the last event,
        // the second its depth and whether a comma is due.
        s_buffer.ResetWrittenCount();
        s_writer.Reset();
        s_writer.WriteStartObject();
        WriteTop(eventName, projectId, UMPHelper.HasConsent);
        WriteDevice();
        s_writer.WriteStartArray("event_params");
        WriteAll(values.Strings);
        WriteAll(values.Longs);
        WriteAll(values.Doubles);
        s_writer.WriteEndArray();
        s_writer.WriteStartArray("user_properties");
        // A property named "os", for example, is dropped here, since WriteTop has already written
        // that key.
        foreach (var (name, value) in userProperties)
            if (!s_topLevel.Contains(name))
                WritePair(name, value);
        s_writer.WriteEndArray();
        s_writer.WriteEndObject();
        // The writer holds bytes back until it is flushed; without this the buffer would lack the
        // end of the record.
        s_writer.Flush();
        // A copy, because the next call overwrites the buffer.
        return s_buffer.WrittenSpan.ToArray();
    }

    /// <summary>The last pair of brackets holds the id.</summary>
    public static (string Name, string Id) ParseCampaign(string text) =>
        text.LastIndexOf('(') is >= 0 and var open && text.LastIndexOf(')') is var close && open < close
            ? (text[..open].Trim(), text[(open + 1)..close].Trim())
            : (text, "");

    /// <summary>Without its country.</summary>
    internal static SystemLanguage FindLanguage(CultureInfo culture)
    {
        SystemLanguage language;
        // Goes from the culture to its parents, comparing letters only: "English (United States)"
        // is tried as "EnglishUnitedStates", then the parent as "English". The empty name marks
        // the invariant culture, which is its own parent, so the loop has to stop there.
        for (var kind = culture; kind.Name.Length > 0; kind = kind.Parent)
            if (Enum.TryParse(string.Concat(kind.EnglishName.Where(char.IsLetter)), ignoreCase: true, out language))
                return language;
        // Last attempt with the first word alone: "Norwegian Bokmål (Norway)" is tried as
        // "Norwegian".
        return Enum.TryParse(culture.EnglishName.Split(' ')[0], out language) ? language : SystemLanguage.Unknown;
    }

    private static void WriteTop(string eventName, int projectId, bool hasConsent)
    {
        // "Summer (EU) (123)" gives the name "Summer (EU)" and the id "123". Text without a closed
        // pair, such as "Summer", is the name as a whole, and the empty id is written as null
        // below.
        var (campaign, campaignId) = ParseCampaign(DeviceInstallationInfo.UserAcquisitionCampaign);
        s_writer.WriteString(KEY_ID, Guid.NewGuid());
        s_writer.WriteString("event_name", eventName);
        s_writer.WriteString("user_id", UserId);
        s_writer.WriteNull("cv_user_id");
        s_writer.WriteString("session_id", hasConsent ? SessionTimeTracker.GetGaSessionId() : UserId); // a session can outlive the run
        // The cast cuts off the fraction: 59.9 seconds become 59.
        s_writer.WriteNumber("session_time", (long)SessionTimeTracker.GetElapsedTimeSeconds());
        s_writer.WriteNumber("client_time", new DateTimeOffset(Time.UtcNow).ToUnixTimeMilliseconds());
        WriteText("app_instance_id", hasConsent ? DeviceInstallationInfo.AnalyticsInstanceId : "");
        s_writer.WriteNull("appsflyer_id");
        s_writer.WriteNull("idfa");
        s_writer.WriteNull("gaid");
        s_writer.WriteNull("idfv");
        s_writer.WriteString("env", BuildSetting.IS_DEV ? "dev" : "prod");
        WriteText("testGroup", AnalyticsManager.Instance.TestGroup);
        s_writer.WriteString("schema_version", EventLogConfig.SchemaVersion);
        s_writer.WriteNumber("project_id", projectId);
        s_writer.WriteString("app_version", Application.Version);
        s_writer.WriteNumber("app_build", 0);
        s_writer.WriteString("os", s_system);
        s_writer.WriteString("network_type", EventLog.IsReachable ? "unknown" : "offline");
        // Universal time comes first, because Date keeps that kind and DateTimeOffset then takes
        // the offset as zero. Without consent 14:20 becomes 00:00 of the same UTC day.
        var installed = DeviceInstallationInfo.InstallationDate.ToUniversalTime();
        // to the moment it is as good as an id
        s_writer.WriteNumber("install_time", new DateTimeOffset(hasConsent ? installed : installed.Date).ToUnixTimeMilliseconds());
        WriteText("install_version", DeviceInstallationInfo.FirstInstallVersion);
        WriteText("campaign_id", campaignId);
        WriteText("campaign_name", campaign);
        s_writer.WriteStartObject("privacy_info");
        s_writer.WriteString("analytics_storage", hasConsent ? "Yes" : "No");
        s_writer.WriteString("ads_storage", hasConsent ? "Yes" : "No");
        s_writer.WriteString("uses_transient_token", "No");
        s_writer.WriteEndObject();
    }

    private static void WriteDevice()
    {
        s_writer.WriteStartObject("device");
        s_writer.WriteString("category", "desktop");
        // The first word of the description: "Linux 6.1" gives "Linux". With no space, or one at
        // the very start, the whole text is used.
        s_writer.WriteString("mobile_brand_name", s_device.AsSpan(0, s_device.IndexOf(' ') is > 0 and var end ? end : s_device.Length));
        s_writer.WriteString("mobile_model_name", s_device);
        s_writer.WriteString("operating_system_version", s_device);
        s_writer.WriteString("language", s_language);
        s_writer.WriteString("is_limited_ad_tracking", "False");
        // The offset of this moment, summer time included: 5 hours 30 minutes ahead of UTC is
        // 19800.
        s_writer.WriteNumber("time_zone_offset_seconds", TimeZoneInfo.Local.GetUtcOffset(Time.UtcNow).TotalSeconds);
        s_writer.WriteEndObject();
    }

    /// <summary>
    /// A missing list writes nothing, as comparing with a null count is false. Numbers go out as
    /// texts through GetText, and empty strings are kept, unlike in CopyTo.
    /// </summary>
    private static void WriteAll<T>(AnalyticsParamList<T>? values)
    {
        for (var i = 0; i < values?.Count; i++)
            WritePair(values[i].Key, values.GetText(i));
    }

    private static void WritePair(string name, string value)
    {
        s_writer.WriteStartObject();
        s_writer.WriteString("name", name);
        s_writer.WriteString("value", value);
        s_writer.WriteEndObject();
    }

    /// <summary>
    /// Keeps the key in the record even when there is nothing to say: empty text becomes null. The
    /// text itself must not be null.
    /// </summary>
    private static void WriteText(string key, string text)
    {
        if (text.Length > 0)
            s_writer.WriteString(key, text);
        else
            s_writer.WriteNull(key);
    }
}
