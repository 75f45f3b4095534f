/*
 * Reads the log's remote settings from JSON and places players in sampling buckets. TryParse
 * begins with an object full of defaults and lets the local Read hand each member's text to a
 * small function that checks and stores it. What is refused leaves its default in place and adds a
 * warning, so one bad member does not spoil the others. Only text that cannot be parsed as a whole
 * gives null.
 */
using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;

namespace Tallgrove.Analytics;

/// <summary>What the makers can change about their log while the game is out. A member that makes no sense counts as missing.</summary>
public sealed class RemoteLogSettings
{
    public const int FALLBACK_TRIGGER_FAILURES = 3;

    private const int MOST_TRIGGER_FAILURES = 20;
    private const string KEY_SERVER_URL = "LOG_SERVER_URL";
    private const string KEY_SERVER_ENABLED = "LOG_SERVER_ENABLED";
    private const string KEY_FALLBACK_SERVER_URL = "LOG_SERVER_FALLBACK_URL";
    private const string KEY_FALLBACK_TRIGGER_FAILURES = "LOG_FALLBACK_TRIGGER_FAILURES";
    private const string KEY_EVENT_BLOCKLIST = "LOG_EVENT_BLOCKLIST";
    private const string KEY_SAMPLING_RATE = "LOG_SAMPLING_RATE";
    private const string KEY_UPDATED_AT = "UPDATED_AT";

    /// <summary>None: the one that came with the game.</summary>
    public Uri? ServerUrl { get; private set; }
    public Uri? FallbackServerUrl { get; private set; }
    public bool Enabled { get; private set; } = true;
    public int FallbackTriggerFailures { get; private set; } = FALLBACK_TRIGGER_FAILURES;
    public IReadOnlySet<string> EventBlocklist { get; private set; } = new HashSet<string>();

    /// <summary>The share of all players who send anything.</summary>
    public float SamplingRate { get; private set; } = 1;
    public string UpdatedAt { get; private set; } = "";

    /// <param name="warnings">What was left out, and why.</param>
    /// <returns>None when the text is no such document.</returns>
    public static RemoteLogSettings? TryParse(string json, out List<string> warnings)
    {
        // Two names for one list: the local function below cannot capture an out parameter, so it
        // adds to this variable instead.
        List<string> complaints = warnings = [];
        if (SaveDataJsonReader.Parse(json, out var fault) is not { } members)
        {
            complaints.Add($"invalid JSON: {fault}");
            return null;
        }
        var settings = new RemoteLogSettings();
        // The function given to Read must return true exactly when it has stored the value. The
        // assignment sits inside the condition, after the checks, so a refused text never reaches
        // the property.
        Read(
            KEY_SERVER_URL,
            "is not an absolute https URL",
            "asset endpoint",
            text => EventLogConfig.ToAddress(text) is { } address && (settings.ServerUrl = address) is not null
        );
        // The "|| true" matters for "false": the assignment itself yields false, and a valid value
        // would otherwise be reported as a fault.
        Read(
            KEY_SERVER_ENABLED,
            "is not a boolean",
            "true",
            text => TryParseBool(text, out var isEnabled) && ((settings.Enabled = isEnabled) || true)
        );
        Read(
            KEY_FALLBACK_SERVER_URL,
            "is not an absolute https URL",
            "built-in fallback",
            text => EventLogConfig.ToAddress(text) is { } address && (settings.FallbackServerUrl = address) is not null
        );
        // "20" is taken; "0", "21" and "2.5" are refused and leave 3.
        Read(
            KEY_FALLBACK_TRIGGER_FAILURES,
            $"must be an integer in [1, {MOST_TRIGGER_FAILURES}]",
            $"{FALLBACK_TRIGGER_FAILURES}",
            text =>
                int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var count)
                && count is >= 1 and <= MOST_TRIGGER_FAILURES
                && (settings.FallbackTriggerFailures = count) > 0
        );
        // Both ends count: "0" and "1" are taken. "1.5" and "NaN" fail the range, and "0,5" fails
        // to parse, whatever the device's language.
        Read(
            KEY_SAMPLING_RATE,
            "must be a number in [0, 1]",
            "1",
            text =>
                float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var rate)
                && rate is >= 0 and <= 1
                && (settings.SamplingRate = rate) >= 0
        );
        // Names are trimmed, empty ones dropped and doubles merged. Upper and lower case stay
        // distinct, so a name has to match exactly.
        if (members.Member(KEY_EVENT_BLOCKLIST) is JsonArray names)
            settings.EventBlocklist = names.Select(static name => name.AsText().Trim()).Where(static name => name.Length > 0).ToHashSet();
        else if (members.ContainsKey(KEY_EVENT_BLOCKLIST))
            complaints.Add($"{KEY_EVENT_BLOCKLIST} is not an array. Using empty list.");
        settings.UpdatedAt = members.Text(KEY_UPDATED_AT).Trim();
        return settings;

        // A missing key is passed over without a warning, since defaults are normal there. The
        // trimmed text is what gets checked and what the warning quotes.
        void Read(string key, string fault, string otherwise, Func<string, bool> take)
        {
            if (members.ContainsKey(key) && members.Text(key).Trim() is var text && !take(text))
                complaints.Add($"{key} {fault} ('{text}'). Using {otherwise}.");
        }
    }

    /// <summary>
    /// Takes "true" and "false" in any case, and "1" and "0". When the first parse fails, value is
    /// set by comparing with "1"; "0" therefore leaves it false yet returns true, while "yes"
    /// returns false.
    /// </summary>
    private static bool TryParseBool(string text, out bool value) => bool.TryParse(text, out value) || (value = text == "1") || text == "0";

    /// <summary>From 0 up to 1, always the same for one player.</summary>
    public static float ComputeSamplingBucket(string samplingKey)
    {
        if (samplingKey.Length == 0)
            return 0;
        // The first four bytes of the hash as one number, read in a fixed byte order so that each
        // processor gets the same bucket. Changing hash, encoding or order would move players to
        // other buckets.
        var hash = BinaryPrimitives.ReadUInt32BigEndian(MD5.HashData(Encoding.UTF8.GetBytes(samplingKey)));
        // Divides by 2 to the 32nd: 2147483648 gives 0.5. The largest hash would round up to 1 as
        // a float, so the result is capped at the float just below 1.
        return (float)Math.Min(hash / (double)(1L << 32), MathF.BitDecrement(1));
    }

    /// <summary>
    /// Shows only the host of an address, not its path or query.
    /// </summary>
    public override string ToString() =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"{KEY_SERVER_URL}={ServerUrl?.Host ?? "(asset)"}, {KEY_SERVER_ENABLED}={Enabled}, "
                + $"{KEY_FALLBACK_SERVER_URL}={FallbackServerUrl?.Host ?? "(built-in)"}, "
                + $"{KEY_FALLBACK_TRIGGER_FAILURES}={FallbackTriggerFailures}, "
                + $"{KEY_EVENT_BLOCKLIST}=[{string.Join(',', EventBlocklist)}], {KEY_SAMPLING_RATE}={SamplingRate}, "
                + $"{KEY_UPDATED_AT}={UpdatedAt}"
        );
}
