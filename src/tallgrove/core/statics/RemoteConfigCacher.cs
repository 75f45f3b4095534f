/*
 * Answers lookups of remote settings by key, as text, numbers, flags or dates. A call goes through
 * GetOrCreate, which finds or makes the key's Entry, and the Entry parses its row's text on first
 * demand and keeps the result per type. The entries are shared static state, so a changed row
 * shows up only after they are dropped. The string extensions wrap these lookups with fixed
 * fallbacks of empty text or 0. NetworkHelper stands apart and only translates whether the web can
 * be reached.
 */
using System.Globalization;

namespace Tallgrove.Core;

/// <summary>Remote values by key and type. Each is read and parsed once, until <see cref="Clear"/>.</summary>
public static class RemoteConfigCacher
{
    /// <summary>One key's row, and what it means as each type.</summary>
    private sealed class Entry(RemoteConfig? config)
    {
        /// <summary>
        /// Null means not parsed yet, which is why the value types are nullable here.
        /// </summary>
        private string? _string;
        private int? _int;
        private long? _long;
        private float? _float;
        private double? _double;
        private bool? _bool;
        private DateTime _dateTime;
        /// <summary>
        /// The format under which _dateTime was parsed. It starts as null, so the first request
        /// with a format parses.
        /// </summary>
        private string? _dateTimeFormat;

        /// <summary>
        /// Without a row the caller's fallback is returned and nothing is stored, so two callers
        /// can each get their own.
        /// </summary>
        public string GetString(string fallback) => config is null ? fallback : _string ??= config.value ?? fallback;

        public int GetInt(int fallback) => config is null ? fallback : _int ??= config.value.IntValue(fallback);

        public long GetLong(long fallback) => config is null ? fallback : _long ??= config.value.LongValue(fallback);

        public float GetFloat(float fallback) => config is null ? fallback : _float ??= config.value.FloatValue(fallback);

        public double GetDouble(double fallback) => config is null ? fallback : _double ??= config.value.DoubleValue(fallback);

        public bool GetBool(bool fallback) => config is null ? fallback : _bool ??= ParseBool(config.value, fallback);

        public DateTime GetDateTime(string dateFormat, DateTime fallback)
        {
            if (string.IsNullOrEmpty(config?.value))
                return fallback;
            // Only one format is remembered. Asking with another parses again and replaces the
            // date, so callers that alternate between formats parse each time.
            if (_dateTimeFormat != dateFormat)
                (_dateTime, _dateTimeFormat) = (config.value.ToDateTime(dateFormat), dateFormat);
            return _dateTime;
        }
    }

    private static readonly Dictionary<string, Entry> _entries = Restart.Emptied(new Dictionary<string, Entry>());

    /// <summary>
    /// An entry holds on to the row it was made with, or to the fact that there was none. Call this
    /// after the rows change, or the old answers stay.
    /// </summary>
    public static void Clear() => _entries.Clear();

    public static string GetString(string key, string fallback) => GetOrCreate(key).GetString(fallback);

    public static int GetInt(string key, int fallback) => GetOrCreate(key).GetInt(fallback);

    public static long GetLong(string key, long fallback) => GetOrCreate(key).GetLong(fallback);

    public static float GetFloat(string key, float fallback) => GetOrCreate(key).GetFloat(fallback);

    public static double GetDouble(string key, double fallback) => GetOrCreate(key).GetDouble(fallback);

    public static bool GetBool(string key, bool fallback) => GetOrCreate(key).GetBool(fallback);

    public static DateTime GetDateTime(string key, string? dateFormat, DateTime fallback) =>
        GetOrCreate(key).GetDateTime(dateFormat ?? TimeUtil.DEFAULT_DATE_FORMAT, fallback);

    /// <summary>
    /// A key without a row gets an entry too, so its absence is looked up in the tables just once.
    /// A null key throws in the dictionary.
    /// </summary>
    private static Entry GetOrCreate(string key)
    {
        if (!_entries.TryGetValue(key, out var entry))
            _entries[key] = entry = new Entry(DataBase.Get<RemoteConfig>(key));
        return entry;
    }

    /// <summary>
    /// Takes "true" and "false" in any casing. Other text, such as "1" or nothing, gives the
    /// fallback.
    /// </summary>
    private static bool ParseBool(string? text, bool fallback) => bool.TryParse(text, out var flag) ? flag : fallback;
}

public static class RemoteConfigExtensions
{
    /// <summary>
    /// A hundred years of 365 days. With it as the upper bound, 40000 becomes 36500, and -5 becomes
    /// 0.
    /// </summary>
    private const int MOST_DAYS = 36500;

    /// <summary>
    /// Unlike the conversions below, this one accepts a null or empty key and answers with empty
    /// text.
    /// </summary>
    public static string GetRemoteConfigValue(this string? remoteConfigKey) =>
        string.IsNullOrEmpty(remoteConfigKey) ? "" : RemoteConfigCacher.GetString(remoteConfigKey, "");

    public static string RemoteConfigToString(this string key) => RemoteConfigCacher.GetString(key, "");

    public static int RemoteConfigToInt(this string key) => RemoteConfigCacher.GetInt(key, 0);

    public static long RemoteConfigToLong(this string key) => RemoteConfigCacher.GetLong(key, 0);

    public static float RemoteConfigToFloat(this string key) => RemoteConfigCacher.GetFloat(key, 0);

    public static double RemoteConfigToDouble(this string key) => RemoteConfigCacher.GetDouble(key, 0);

    /// <summary>How long something lasts. Beyond a hundred years no date is left to count with.</summary>
    public static int RemoteConfigToDays(this string key) => Math.Clamp(RemoteConfigCacher.GetInt(key, 0), 0, MOST_DAYS);

    /// <summary>For cells that hold a number, or the remote key under which it is found.</summary>
    public static bool TryResolveConfigInt(string? keyOrValue, out int value)
    {
        value = 0;
        if (string.IsNullOrWhiteSpace(keyOrValue))
            return false;
        var text = keyOrValue.Trim();
        // The key is tried before the number: if "30" were itself a remote key, its value would be
        // used and not 30.
        if (DataBase.ContainsKey<RemoteConfig>(text))
            text = text.GetRemoteConfigValue();
        // Signs and outer spaces are accepted, but "1,000" and "2.5" are not. On failure the
        // result is false and value is 0.
        return int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out value);
    }
}

public static class NetworkHelper
{
    public enum ENetworkState
    {
        Offline,
        Wifi,
        Cellular,
    }

    public static bool IsNetworkAvailable => Web.IsReachable;
    public static bool IsOffline => !IsNetworkAvailable;

    /// <summary>
    /// Reachability is a plain yes or no, so any connection is reported as Wifi.
    /// </summary>
    public static ENetworkState GetNetworkState() => IsNetworkAvailable ? ENetworkState.Wifi : ENetworkState.Offline;
}
