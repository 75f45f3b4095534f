/*
 * Holds two sets of advert ids, which are loaded from assets on first use and kept in a static
 * field until a restart clears it. For the first, the static properties go through Info, which
 * picks the ids of the running platform, so callers never name a platform themselves. Where an
 * asset is missing, both classes fall back to an instance with empty ids, so Instance is not null
 * and a missing id shows up as empty text.
 */
namespace Tallgrove.Ads;

/// <summary>The places that the second network bids for: content/Corvane/BidderNetworkSetting. Without an id it is not asked.</summary>
public sealed class BidderNetworkSetting
{
    public sealed class SlotIds
    {
        [Set]
        public string Banner = "";

        [Set]
        public string Interstitial = "";

        [Set]
        public string RewardedVideo = "";
    }

    public sealed class PlatformInfo
    {
        [Set]
        public string Id = "";

        [Set]
        public SlotIds SlotIds = new();
    }

    /// <summary>
    /// Kept apart from _instance so that a missing asset still fills the cache: ??= stores this
    /// object, and Assets is not asked again until the next restart.
    /// </summary>
    private static readonly BidderNetworkSetting s_none = new();

    [Set]
    private PlatformInfo _aosPlatformInfo = new();

    [Set]
    private PlatformInfo _iosPlatformInfo = new();

    private static BidderNetworkSetting? _instance;

    public static BidderNetworkSetting Instance =>
        _instance ??= Assets.Load<BidderNetworkSetting>("Corvane/BidderNetworkSetting") ?? s_none;

    public static string AppId => Info.Id;
    public static string BannerSlotId => Info.SlotIds.Banner;
    public static string InterstitialSlotId => Info.SlotIds.Interstitial;
    public static string RewardedVideoSlotId => Info.SlotIds.RewardedVideo;

    /// <summary>
    /// Whatever is not Android reads the iOS ids, a desktop run included.
    /// </summary>
    private static PlatformInfo Info => OperatingSystem.IsAndroid() ? Instance._aosPlatformInfo : Instance._iosPlatformInfo;

    static BidderNetworkSetting() => Restart.Register(() => _instance = null);

    /// <summary>
    /// A format without a slot here gives empty text instead of an exception, so callers test the
    /// id and not the format.
    /// </summary>
    internal static string SlotOf(EAdFormat format) =>
        format switch
        {
            EAdFormat.Banner => BannerSlotId,
            EAdFormat.Interstitial => InterstitialSlotId,
            EAdFormat.Rewarded => RewardedVideoSlotId,
            _ => "",
        };
}

/// <summary>The maker's own adverts: content/Corvane/CvDspSettings. Nobody asks for them yet.</summary>
public sealed class CvDspSettings
{
    public const string ResourcesPath = "Corvane/CvDspSettings";

    [Set]
    public string sdkKey = "";

    [Set]
    public string interstitialUnitAndroid = "";

    [Set]
    public string interstitialUnitIOS = "";

    [Set]
    public string rewardedUnitAndroid = "";

    [Set]
    public string rewardedUnitIOS = "";

    private static CvDspSettings? _instance;

    public static CvDspSettings Instance => _instance ??= Assets.Load<CvDspSettings>(ResourcesPath) ?? new CvDspSettings();

    public string SdkKey => sdkKey;
    public string InterstitialUnitId => interstitialUnitAndroid;
    public string RewardedUnitId => rewardedUnitAndroid;

    /// <summary>
    /// Clears just the cache; the next use of Instance loads the asset again.
    /// </summary>
    static CvDspSettings() => Restart.Register(() => _instance = null);
}
