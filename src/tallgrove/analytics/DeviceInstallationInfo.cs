/*
 * Cuts the acquisition campaign name into two pieces of at most 36 characters; 40 characters give
 * 36 and 4.
 */
namespace Tallgrove.Analytics;

/// <summary>How the game came to this device.</summary>
public static class DeviceInstallationInfo
{
    public static string UserAcquisitionCampaign => "";
    public static string UserAcquisitionCampaign1 => UserAcquisitionCampaign is { Length: > 36 } name ? name[..36] : UserAcquisitionCampaign;
    /// <summary>
    /// Characters beyond the 72nd are dropped.
    /// </summary>
    public static string UserAcquisitionCampaign2 => UserAcquisitionCampaign is { Length: > 36 } name ? name[36..Math.Min(name.Length, 72)] : "";
}
