/*
 * Decides by kind and name whether an event is told. IsEnabled asks the remote overrides first,
 * then the row in the table, and last the keys that code has enabled by default. The first of
 * these that knows the event settles it, so a default key does not bring back an event whose row
 * is switched off. AddOverrideConfig and AddDefaultEnabledKey fill the sets that IsEnabled reads,
 * and count from the next question on.
 */
using System.Globalization;

namespace Tallgrove.Analytics;

/// <summary>
/// The numbers are compared with event_type in the table and the names are parsed from remote
/// texts, so neither can change alone.
/// </summary>
public enum EAnalyticsType
{
    unknown = 0,
    verbose = 1,
    meaningful = 2,
    funnel = 3,
}

public enum ETargetCountry
{
    unknown = 0,
    all = 1,
    us = 2,
}

/// <summary>Which events the game tells at all: those with a row in the table, unless remote configuration says otherwise.</summary>
public static class AnalyticsConfig
{
    public const string REMOTE_PREFIX = "A3C_";

    private readonly record struct Switch(ETargetCountry Country, bool IsOn);

    private static readonly LogClassPrinter s_log = new("AnalyticsV3.AnalyticsConfig", "#ff5588");
    private static readonly Dictionary<(EAnalyticsType, string), Switch> s_overrides = Restart.Emptied(
        new Dictionary<(EAnalyticsType, string), Switch>()
    );
    private static readonly HashSet<(EAnalyticsType, string)> s_defaults = Restart.Emptied(new HashSet<(EAnalyticsType, string)>());
    private static readonly HashSet<string> s_missing = Restart.Emptied(new HashSet<string>());

    public static bool IsEnabled(EAnalyticsType type, string key)
    {
        if (string.IsNullOrEmpty(key))
            return false;
        if (!s_overrides.TryGetValue((type, key), out var found))
        {
            // A row of another kind counts as no row: asked for funnel, a row with event_type 2
            // leads on to the defaults.
            if (DataBase.Get<AnalyticsV3Config>(key) is not { } row || row.event_type != (int)type)
                return s_defaults.Contains((type, key)) || Miss(type, key);
            found = new((ETargetCountry)row.target_country_type, row.enable != 0);
        }
        // A row or override for us needs the country code "US"; a country that is neither all nor
        // us leaves the event off.
        return found.IsOn
            && (found.Country == ETargetCountry.all || found.Country == ETargetCountry.us && DeviceInfoManager.CountryCode == "US");
    }

    /// <summary>Without a row it is told, too.</summary>
    public static void AddDefaultEnabledKey(EAnalyticsType type, string key) => s_defaults.Add((type, key));

    /// <param name="key">"A3C_" and the name of the event.</param>
    /// <param name="paramValue">Country, kind and whether it is told, such as all:meaningful:true.</param>
    public static void AddOverrideConfig(string key, string paramValue)
    {
        // "A3C_level_up" with "us:Funnel:true" switches on (funnel, "level_up") for us. The kind
        // may be in any case, but "US" fails, as the country is matched by case. Anything but
        // three pieces is refused with a warning, and a later text for the same event replaces the
        // earlier.
        if (
            key.StartsWith(REMOTE_PREFIX, StringComparison.Ordinal)
            && paramValue.Split(':') is [var country, var kind, var isOn]
            && Enum.TryParse(country, out ETargetCountry target)
            && Enum.TryParse(kind, ignoreCase: true, out EAnalyticsType type)
            && bool.TryParse(isOn, out var enable)
        )
            s_overrides[(type, key[REMOTE_PREFIX.Length..])] = new(target, enable);
        else
            s_log.Warning(nameof(AddOverrideConfig), $"{key}: '{paramValue}' is not [Target Country]:[Event type]:[Enable]");
    }

    private static bool Miss(EAnalyticsType type, string key)
    {
        // Until the table is loaded a miss says nothing; the test comes first so that such a key
        // is not remembered and can still be warned of later.
        if (DataBase.Initialized && s_missing.Add(key))
            s_log.Warning(
                nameof(IsEnabled),
                string.Create(
                    CultureInfo.InvariantCulture,
                    $"{key} is not told: it needs a row in AnalyticsV3Config with event_type {(int)type}"
                )
            );
        return false;
    }
}
