using System.Globalization;

namespace Tallgrove.Analytics;

/// <summary>Where the device is.</summary>
public static class DeviceInfoManager
{
    private const string UNKNOWN = "Unknown";

    private static string? s_found;

    static DeviceInfoManager() => Restart.Register(static () => s_found = null);

    /// <summary>In two letters: where the country service finds the player, else the region that he has set.</summary>
    public static string CountryCode => s_found ?? SystemRegion;

    private static string SystemRegion { get; } = FindRegion();

    /// <summary>Without a country service in the settings nobody is asked.</summary>
    internal static void Initialize()
    {
        if (BuildSetting.COUNTRY_SERVICE_URL.Length > 0)
            CountryUtil.TryGetCurrentCountry(static country => s_found = CountryUtil.ToCode(country));
    }

    private static string FindRegion()
    {
        try
        {
            return RegionInfo.CurrentRegion.TwoLetterISORegionName is { Length: 2 } code and not "IV" ? code : UNKNOWN;
        }
        catch (ArgumentException) // a system without a region
        {
            return UNKNOWN;
        }
    }
}
