/*
 * Parses a JSON document into log settings and works out where a player falls in a sample.
 * TryParse starts from an object full of defaults and replaces a value only when its text passes
 * the matching parser, so a bad member costs a warning and falls back to its default. Only a
 * document that SaveDataJsonReader can't read makes TryParse return false. The setters are
 * private, so callers get a finished object. ComputeSamplingBucket needs no parsed document: it
 * places a key on the same scale from 0 to 1 as SamplingRate.
 */
using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;

namespace Tallgrove.Analytics;

/// <summary>What the makers can change about their log while the game is out. A member that makes no sense counts as missing.</summary>
public sealed class AWSRemoteLogSettings
{
    private const int MOST_TRIGGER_FAILURES = 20;
    private const string KEY_SERVER_URL = "LOG_SERVER_URL";
    private const string KEY_SERVER_ENABLED = "LOG_SERVER_ENABLED";
    private const string KEY_FALLBACK_SERVER_URL = "LOG_SERVER_FALLBACK_URL";
    private const string KEY_FALLBACK_TRIGGER_FAILURES = "LOG_FALLBACK_TRIGGER_FAILURES";
    private const string KEY_EVENT_BLOCKLIST = "LOG_EVENT_BLOCKLIST";
    private const string KEY_SAMPLING_RATE = "LOG_SAMPLING_RATE";
    private const string KEY_UPDATED_AT = "UPDATED_AT";

    /// <summary>
    /// Func has no out parameter, so the parsers below share this shape and one Read can serve
    /// them.
    /// </summary>
    private delegate bool Reader<T>(string text, out T value);

    /// <summary>None: the one that came with the game.</summary>
    public string? ServerUrl { get; private set; }
    public bool Enabled { get; private set; } = true;
    public string? FallbackServerUrl { get; private set; }
    public int FallbackTriggerFailures { get; private set; } = AWSLogConfig.FALLBACK_TRIGGER_FAILURES;
    public IReadOnlySet<string> EventBlocklist { get; private set; } = new HashSet<string>();

    /// <summary>The share of all players who send anything.</summary>
    public float SamplingRate { get; private set; } = 1;
    public string UpdatedAt { get; private set; } = "(none)";

    /// <param name="warnings">What was left out, and why.</param>
    /// <param name="error">Why it is no such document.</param>
    public static bool TryParse(string json, out AWSRemoteLogSettings settings, out List<string> warnings, out string error)
    {
        // A local function can't capture an out parameter, so Read adds to the same list through
        // this local.
        List<string> complaints = warnings = [];
        settings = new AWSRemoteLogSettings();
        // On failure the caller still gets the defaults and an empty list of warnings.
        if (SaveDataJsonReader.Parse(json, out error) is not { } members)
            return false;
        settings.ServerUrl = ReadUrl(KEY_SERVER_URL, "asset endpoint");
        settings.Enabled = Read(KEY_SERVER_ENABLED, true, TryParseBool, "is not a boolean", "true");
        settings.FallbackServerUrl = ReadUrl(KEY_FALLBACK_SERVER_URL, "built-in fallback");
        settings.FallbackTriggerFailures = Read(
            KEY_FALLBACK_TRIGGER_FAILURES,
            AWSLogConfig.FALLBACK_TRIGGER_FAILURES,
            TryParseFailures,
            $"must be an integer in [1, {MOST_TRIGGER_FAILURES}]",
            $"{AWSLogConfig.FALLBACK_TRIGGER_FAILURES}"
        );
        // Names are trimmed, blank ones dropped and duplicates merged by the set, so " login ", ""
        // and "login" leave one name. A missing key keeps the empty set without a warning.
        if (members.Member(KEY_EVENT_BLOCKLIST) is JsonArray names)
            settings.EventBlocklist = names.Select(static name => name.AsText().Trim()).Where(static name => name.Length > 0).ToHashSet();
        else if (members.ContainsKey(KEY_EVENT_BLOCKLIST))
            complaints.Add($"{KEY_EVENT_BLOCKLIST} is not an array. Using empty list.");
        settings.SamplingRate = Read(KEY_SAMPLING_RATE, 1f, TryParseShare, "must be a number in [0, 1]", "1");
        settings.UpdatedAt = members.Text(KEY_UPDATED_AT, settings.UpdatedAt).Trim();
        return true;

        // events say much about a player: nobody on the way may read them
        string? ReadUrl(string key, string told) => Read<string?>(key, null, TryParseUrl, "is not an absolute https URL", told);

        T Read<T>(string key, T otherwise, Reader<T> read, string fault, string told)
        {
            // A missing key is no mistake and stays silent. One that is there but fails is
            // reported: a trigger of 25 gives "must be an integer in [1, 20] ('25')".
            if (!members.ContainsKey(key))
                return otherwise;
            var text = members.Text(key).Trim();
            if (read(text, out var value))
                return value;
            complaints.Add($"{key} {fault} ('{text}'). Using {told}.");
            return otherwise;
        }
    }

    /// <summary>
    /// The out value is set even for a refused text, but Read uses it only after true.
    /// </summary>
    private static bool TryParseUrl(string text, out string? url) => MakersService.IsUsable(url = text);

    /// <summary>
    /// TryParse ignores case. When it fails, "1" makes value true, while "0" returns true with
    /// value already false.
    /// </summary>
    private static bool TryParseBool(string text, out bool value) => bool.TryParse(text, out value) || (value = text == "1") || text == "0";

    /// <summary>
    /// "2.5" or a number too big for an int fails in TryParse, 0 and 21 in the range check.
    /// </summary>
    private static bool TryParseFailures(string text, out int count) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out count) && count is >= 1 and <= MOST_TRIGGER_FAILURES;

    /// <summary>
    /// NaN parses as a float but fails the comparisons, so it is refused too.
    /// </summary>
    private static bool TryParseShare(string text, out float share) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out share) && share is >= 0 and <= 1;

    /// <summary>From 0 up to 1, always the same for one player.</summary>
    public static float ComputeSamplingBucket(string samplingKey)
    {
        if (samplingKey.Length == 0)
            return 0;
        // The first four bytes of the hash, read in a fixed byte order, become a fraction of 2^32:
        // 0x80000000 gives 0.5.
        var hash = BinaryPrimitives.ReadUInt32BigEndian(MD5.HashData(Encoding.UTF8.GetBytes(samplingKey)));
        // 0xFFFFFFFF would round up to 1 as a float. The cap, the largest float below 1, keeps the
        // result under 1.
        return (float)Math.Min(hash / (double)(1L << 32), MathF.BitDecrement(1));
    }

    public override string ToString() =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"{KEY_SERVER_URL}={ServerUrl ?? "(asset)"}, {KEY_SERVER_ENABLED}={Enabled}, "
                + $"{KEY_FALLBACK_SERVER_URL}={FallbackServerUrl ?? "(built-in)"}, "
                + $"{KEY_FALLBACK_TRIGGER_FAILURES}={FallbackTriggerFailures}, "
                + $"{KEY_EVENT_BLOCKLIST}=[{string.Join(',', EventBlocklist)}], {KEY_SAMPLING_RATE}={SamplingRate}, "
                + $"{KEY_UPDATED_AT}={UpdatedAt}"
        );
}
