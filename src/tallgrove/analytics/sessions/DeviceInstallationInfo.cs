/*
 * Keeps lasting facts about the installation in one JSON file. The first access to Facts loads it,
 * and Load writes date and version if they are not there yet; after that the object in memory
 * answers the questions. Changes go through Set or RecordAccessDate, which alter that object and
 * save it whole at once. A restart drops the object, and the next access reads the file again.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace Tallgrove.Analytics;

/// <summary>Since when the game is on this device, on which days it was opened, and how the player came to it.</summary>
public static class DeviceInstallationInfo
{
    /// <summary>
    /// The most characters in one piece of the campaign's name.
    /// </summary>
    private const int PROPERTY = 36;
    private const string UNKNOWN = "Unknown";
    private const string DATE = "yyyy-MM-dd";
    private const string KEY_CHANNEL = "userAcquisitionChannel";
    private const string KEY_CAMPAIGN = "userCampaign";
    private const string KEY_DATE = "installationDate";
    private const string KEY_VERSION = "firstInstallVersion";
    private const string KEY_INSTALLATION = "installationsId";
    private const string KEY_INSTANCE = "analyticsInstanceId";
    private const string KEY_DAYS = "accessedDates";

    private static readonly InfoFile s_file = new("device_installation_info.json");
    private static JsonObject? s_facts;

    static DeviceInstallationInfo() => Restart.Register(() => s_facts = null);

    public static DateTime InstallationDate => Facts.Date(KEY_DATE, Time.UtcNow);
    public static string FirstInstallVersion => Facts.Text(KEY_VERSION);
    public static string InstallationsId => Facts.Text(KEY_INSTALLATION);
    public static string AnalyticsInstanceId => Facts.Text(KEY_INSTANCE);
    public static string UserAcquisitionChannel => Facts.Text(KEY_CHANNEL);
    public static string UserAcquisitionCampaign => Facts.Text(KEY_CAMPAIGN);

    /// <summary>In two pieces: a property has room for so much.</summary>
    public static string UserAcquisitionCampaign1 =>
        UserAcquisitionCampaign is { Length: > PROPERTY } name ? name[..PROPERTY] : UserAcquisitionCampaign;
    /// <summary>
    /// Of a name with 80 characters the first piece holds 36, this one the next 36, and the last 8
    /// are dropped. With 50 it holds 14: Math.Min keeps the range within the text.
    /// </summary>
    public static string UserAcquisitionCampaign2 =>
        UserAcquisitionCampaign is { Length: > PROPERTY } name ? name[PROPERTY..Math.Min(name.Length, 2 * PROPERTY)] : "";

    private static JsonObject Facts => s_facts ??= Load();
    private static string Today => Time.UtcNow.ToString(DATE, CultureInfo.InvariantCulture);

    public static void SetInstallationsId(string id) => Set(KEY_INSTALLATION, id);

    public static void SetAnalyticsInstanceId(string id) => Set(KEY_INSTANCE, id);

    /// <summary>The first answer stays.</summary>
    public static void SetUserAcquisitionChannel(string channel, string campaign)
    {
        // "Unknown" counts as no answer and gives way to a later one. Channel and campaign are
        // judged apart, so one can still be filled in when the other stands.
        if (UserAcquisitionChannel is "" or UNKNOWN)
            Set(KEY_CHANNEL, channel);
        if (UserAcquisitionCampaign.Length == 0)
            Set(KEY_CAMPAIGN, campaign);
    }

    /// <summary>
    /// Adds a UTC day at most once, however often the game is opened on it. GetActiveDaysCount
    /// rests on that, as it takes the length of the list less one.
    /// </summary>
    public static void RecordAccessDate()
    {
        if (Facts.Array(KEY_DAYS) is var days && days.Any(static day => day.AsText() == Today))
            return;
        days.Add((JsonNode)Today);
        // Puts the list into the facts if they had none; otherwise the day was added to the list
        // already there.
        Facts[KEY_DAYS] ??= days;
        s_file.Save(Facts);
    }

    /// <summary>
    /// Counts UTC dates, not spans of 24 hours: installed at 23:50 and asked at 00:10, it gives 1.
    /// </summary>
    public static int GetDaysSinceInstallation() => (Time.UtcNow.Date - InstallationDate.Date).Days;

    /// <summary>0 on the first day.</summary>
    public static int GetActiveDaysCount() => Facts.Array(KEY_DAYS).Count - 1;

    private static void Set(string key, string value)
    {
        // An empty text never wipes a known fact, and an unchanged one costs no write.
        if (value.Length == 0 || Facts.Text(key) == value)
            return;
        Facts[key] = value;
        s_file.Save(Facts);
    }

    private static JsonObject Load()
    {
        var facts = s_file.Load() ?? [];
        // If either is missing both are set anew, so that date and version belong together. Other
        // facts in the file stay.
        if (facts.Date(KEY_DATE) != default && facts.Text(KEY_VERSION).Length > 0)
            return facts;
        facts[KEY_DATE] = Time.UtcNow.ToDocumentText();
        facts[KEY_VERSION] = Application.Version;
        s_file.Save(facts);
        return facts;
    }
}
