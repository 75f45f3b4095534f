using System.Globalization;

namespace Tallgrove.Analytics;

/// <summary>Who plays, and where. The system is asked and nobody else.</summary>
public static class DeviceInfoManager
{
    private const string UNKNOWN = "Unknown";

    /// <summary>The region that the player has set, in two letters.</summary>
    public static string CountryCode { get; } = FindCountry();

    private static string s_idOfRun = Guid.NewGuid().ToString("N");

    static DeviceInfoManager() => Restart.Register(static () => s_idOfRun = Guid.NewGuid().ToString("N"));

    /// <summary>By chance, and never that of an account. Whoever has not agreed to be remembered is somebody else in each run.</summary>
    public static string UserId => UMPHelper.HasConsent ? Device.Id : s_idOfRun;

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
