/*
 * Ranks the device twice: by what its adverts are likely to earn, looked up by model in a map from
 * Remote Config or a bundled asset, and by speed, from points for its memory, graphics, shader
 * level and cores. Initialize does the work once: it takes the banner interval, fills the map,
 * works out both tiers and marks itself done. Until then both tiers are Unknown and the interval
 * is -1. Reset brings that state back and is registered with Restart, so that Initialize can run
 * again afterwards.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Tallgrove.Ads;

/// <summary>What can be expected of this device: of its adverts, going by its model, and of its speed, going by its parts.</summary>
public static partial class DeviceTierConfig
{
    public enum Tier
    {
        /// <summary>
        /// Also the answer for a model that is not in the map. Reset has to set it by hand, because
        /// the default value of the enum is Low.
        /// </summary>
        Unknown = -1,
        Low = 0,
        Mid = 1,
        High = 2,
        Premium = 3,
    }

    private const int BANNER_INTERVAL_DEFAULT = -1;
    /// <summary>
    /// A smaller remote value is passed over: 4 leaves the interval at -1, 5 is taken.
    /// </summary>
    private const int LEAST_BANNER_INTERVAL = 5;
    private const string ECPM_REMOTE_KEY = "DEVICE_TIER_ECPM_DATA";
    private const string BANNER_INTERVAL_REMOTE_KEY = "DEVICE_TIER_BANNER_INTERVAL";
    private const string MAP_PATH = "DeviceTier/device_tier_map";

    /// <summary>
    /// The keys are in small letters, because NormalizeManufacturer lowers the name before it looks
    /// here. Without an entry "tcl" would become "Tcl".
    /// </summary>
    private static readonly Dictionary<string, string> s_spelling = new()
    {
        ["at&t"] = "AT&T",
        ["att"] = "AT&T",
        ["onn"] = "ONN",
        ["t-mobile"] = "T-Mobile",
        ["tcl"] = "TCL",
    };

    /// <summary>
    /// Keys read "maker|model", values are the letters that ParseTier knows. The order counts,
    /// since ResolveEcpm takes the first similar entry.
    /// </summary>
    private static readonly OrderedDictionary<string, string> s_android = new(StringComparer.OrdinalIgnoreCase);

    public static Tier CurrentEcpmTier { get; private set; }
    public static Tier CurrentDeviceTier { get; private set; }
    public static string DetectedDevice { get; private set; } = "";
    public static string DeviceTierReport { get; private set; } = "";
    public static bool IsInitialized { get; private set; }

    /// <summary>Seconds between two banners. -1: as the banner likes.</summary>
    public static int BannerInterval { get; private set; }

    static DeviceTierConfig()
    {
        Reset();
        Restart.Register(Reset);
    }

    private static void Reset()
    {
        // ParseJson adds and overwrites but removes nothing, so old entries would outlive a
        // restart without this.
        s_android.Clear();
        CurrentEcpmTier = Tier.Unknown;
        CurrentDeviceTier = Tier.Unknown;
        DetectedDevice = "";
        DeviceTierReport = "";
        IsInitialized = false;
        BannerInterval = BANNER_INTERVAL_DEFAULT;
    }

    public static void Initialize() => Initialize(Device.Figures);

    internal static void Initialize(DeviceFigures device)
    {
        if (IsInitialized)
            return;
        DetectedDevice = device.Model;
        if (LooseValue(BANNER_INTERVAL_REMOTE_KEY).IntValue() is >= LEAST_BANNER_INTERVAL and var interval)
            BannerInterval = interval;
        else
            Log.Info($"[DeviceTier] Banner interval Remote Config not found, using default: {BannerInterval}");
        // The map has to be filled before ResolveEcpm looks into it, else the model comes out as
        // Unknown.
        ParseJson(ReadMap());
        CurrentEcpmTier = ResolveEcpm(DetectedDevice);
        CurrentDeviceTier = ResolveDeviceTier(device);
        Log.Info($"[DeviceTier] '{DetectedDevice}' → eCPM:{CurrentEcpmTier} / Device:{CurrentDeviceTier}");
        // Set last, so that a call broken off by an exception can be made again.
        IsInitialized = true;
    }

    /// <summary>
    /// The second source is asked when the first has no entry or a null value. An empty text counts
    /// as found.
    /// </summary>
    private static string? LooseValue(string key) => DataBase.Get<RemoteConfig>(key)?.value ?? DataBase.GetRemoteConfigValue(key);

    private static string ReadMap()
    {
        if (LooseValue(ECPM_REMOTE_KEY) is { } text and not ("" or "null" or "0"))
            return text;
        Log.Info($"[DeviceTier] Remote Config value not found, fallback to local asset: {ECPM_REMOTE_KEY}");
        return Assets.Load<RawFile>(MAP_PATH)?.Text ?? "";
    }

    /// <summary>Whatever can be read of a damaged map counts, and of what stands twice the last.</summary>
    private static void ParseJson(string json)
    {
        // Without an "android" section the match is empty and nothing is added. The indexer lets a
        // repeated key overwrite, where Add would throw.
        foreach (Match pair in TextPair.Matches(AndroidSection.Match(json).Value))
            s_android[pair.Groups[1].Value] = pair.Groups[2].Value;
        Log.Info($"[DeviceTier] JSON loaded: Android={s_android.Count}");
    }

    /// <summary>
    /// Takes what lies between the brace after "android" and the next closing brace, so the section
    /// must be flat. If the closing brace is missing, it runs to the end of the text.
    /// </summary>
    [GeneratedRegex(@"(?<=""android""\s*:\s*\{)[^}]*")]
    private static partial Regex AndroidSection { get; }

    /// <summary>
    /// A backslash takes the next character with it, so an escaped quote does not end the text.
    /// Pairs whose value is not in quotes are skipped.
    /// </summary>
    [GeneratedRegex(@"""((?:[^""\\]|\\.)*)""\s*:\s*""((?:[^""\\]|\\.)*)""")]
    private static partial Regex TextPair { get; }

    /// <summary>The model itself, else the first of the same maker whose name is part of it, or the other way round.</summary>
    internal static Tier ResolveEcpm(string device)
    {
        var (maker, model) = SplitDeviceModel(device);
        // Null means that nothing similar was met yet. A similar entry with an unknown letter
        // still counts as the first.
        Tier? similar = null;
        // The loop goes on after a similar entry, because the exact one may come later: with
        // "Acme|One" as M before "Acme|One Pro" as H, the device "Acme One Pro" gets High.
        foreach (var (key, code) in s_android)
        {
            if (key.Split('|') is not [var otherMaker, var otherModel] || !Equals(otherMaker, maker))
                continue;
            if (Equals(otherModel, model))
                return ParseTier(code);
            if (Contains(model, otherModel) || Contains(otherModel, model))
                similar ??= ParseTier(code);
        }
        return similar ?? Tier.Unknown;

        static bool Equals(string a, string b) => a.Equals(b, StringComparison.OrdinalIgnoreCase);
        static bool Contains(string whole, string part) => whole.Contains(part, StringComparison.OrdinalIgnoreCase);
    }

    private static Tier ParseTier(string code) =>
        code switch
        {
            "P" => Tier.Premium,
            "H" => Tier.High,
            "M" => Tier.Mid,
            "L" => Tier.Low,
            _ => Tier.Unknown,
        };

    /// <summary>Without a blank the whole name stands for both.</summary>
    private static (string Maker, string Model) SplitDeviceModel(string raw) =>
        raw.IndexOf(' ') is > 0 and var blank
            ? (NormalizeManufacturer(raw[..blank]), raw[blank..].Trim())
            : (NormalizeManufacturer(raw), raw);

    private static string NormalizeManufacturer(string name)
    {
        // Lowered first, because ToTitleCase leaves words in capitals as they are: "ACME" becomes
        // "acme", then "Acme".
        var lower = name.Trim().ToLowerInvariant();
        return s_spelling.GetValueOrDefault(lower) ?? CultureInfo.InvariantCulture.TextInfo.ToTitleCase(lower);
    }

    private static Tier ResolveDeviceTier(DeviceFigures device)
    {
        // A limit has to be passed, not just reached: 6999 gives one point, 7000 gives two.
        var ram = Points(device.SystemMemory, 3499, 6999, 10999);
        var graphics = device.GraphicsMemory < 1 ? 1 : Points(device.GraphicsMemory, 1999, 3999); // not reported: neither good nor bad
        var shader = Points(device.ShaderLevel, 49);
        var cores = Points(device.ProcessorCount, 7);
        // System memory counts double, so the total runs from 0 to 10. Memory 8000, graphics 3000,
        // shader 50 and 8 cores give 1 + 2*2 + 1 + 1 = 7, which is Premium; with memory 6000 it is
        // 5, which is High.
        var total = graphics + 2 * ram + shader + cores;
        var tier = total switch
        {
            > 6 => Tier.Premium,
            > 4 => Tier.High,
            > 2 => Tier.Mid,
            _ => Tier.Low,
        };
        DeviceTierReport =
            $"ram:{device.SystemMemory}({ram}) gpuMem:{device.GraphicsMemory}({graphics}) shader:{device.ShaderLevel}({shader}) "
            + $"cores:{device.ProcessorCount}({cores}) total:{total} tier:{tier}";
        return tier;
    }

    /// <summary>One for each limit that is passed.</summary>
    private static int Points(int value, params ReadOnlySpan<int> limits)
    {
        var points = 0;
        foreach (var limit in limits)
            points += value > limit ? 1 : 0;
        return points;
    }
}
