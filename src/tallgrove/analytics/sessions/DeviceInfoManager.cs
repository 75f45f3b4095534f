using System.Globalization;

namespace Tallgrove.Analytics;

/// <summary>What the system says of itself. Nobody else is asked.</summary>
public static class DeviceInfoManager
{
    private const string UNKNOWN = "Unknown";

    /// <summary>The region that the player has set, in two letters.</summary>
    public static string CountryCode { get; } = FindCountry();

    private static string FindCountry()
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
