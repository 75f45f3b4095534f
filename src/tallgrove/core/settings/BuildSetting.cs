namespace Tallgrove.Core;

/// <summary>The values of this build: content/Corvane/BuildSetting.</summary>
public sealed class BuildSettings
{
    [Set]
    public string Code = "";

    [Set]
    public bool HasFullLog;

    [Set]
    public string StaticSheetName = "";

    /// <summary>Where newer tables, the start-up request and the player's country are asked for. None: nobody is asked.</summary>
    [Set]
    public string StaticDataServer = "";

    [Set]
    public string StartRequest = "";

    [Set]
    public string CountryService = "";

    /// <summary>Whether measuring runs are still wanted, and where their figures go. None: there are no such runs.</summary>
    [Set]
    public string TestPermission = "";

    [Set]
    public string TestMetrics = "";

    [Set]
    public string ErrorChannel = "";

    [Set]
    public string DeveloperId = "";

    [Set]
    public List<string> MoreDeveloperIds = [];

    [Set]
    public string AttributionKey = "";

    [Set]
    public string AttributionAppId = "";

    [Set]
    public Dictionary<string, string> AdvertIds = [];

    /// <summary>Where players write to. None: nobody can.</summary>
    [Set]
    public string SupportAddress = "";

    /// <summary>Where the store takes complaints about purchases.</summary>
    [Set]
    public string RefundPage = "";

    /// <summary>The maker's pages on Instagram, Youtube and TikTok.</summary>
    [Set]
    public Dictionary<string, string> SocialPages = [];

    /// <summary>32 letters, with which the codes in the table of coupons are made.</summary>
    [Set]
    public string CouponKey = "";

    /// <summary>A second logo on the first screen.</summary>
    [Set]
    public Sprite? PartnerLogo = null;
}

/// <summary>What differs between builds.</summary>
public static class BuildSetting
{
    public const string GAME_ID = "tallgrove";
    public const string GAME_NAME = "Tallgrove";

    public static bool IS_DEV => DeveloperTools.Running is not null;

    public static bool IS_DeployAll => !IS_DEV;

    private static BuildSettings? s_values;

    static BuildSetting() => Restart.Register(() => s_values = null);

    private static BuildSettings Values => s_values ??= Assets.Load<BuildSettings>("Corvane/BuildSetting") ?? new BuildSettings();

    public static bool IS_ON_DEBUGLOG_AT_RELEASEMODE => Values.HasFullLog;
    public static string CODE => Values.Code;
    public static string STATIC_SHEET_NAME => Values.StaticSheetName.Length > 0 ? Values.StaticSheetName : CODE;
    public static string STATIC_DATA_SERVER_URL => Values.StaticDataServer;
    public static string START_REQUEST_URL => Values.StartRequest;
    public static string COUNTRY_SERVICE_URL => Values.CountryService;
    public static string TESTLAB_CHECK_URL => Values.TestPermission;
    public static string TESTLAB_METRICS_URL => Values.TestMetrics;
    public static string SLACK => Values.ErrorChannel;
    public static string DEVELOPER_ID => Values.DeveloperId;
    public static IReadOnlyList<string> EX_DEVELOPER_IDS => Values.MoreDeveloperIds;
    public static string ATTRIBUTION_DEV_KEY => Values.AttributionKey;
    public static string ATTRIBUTION_APP_ID => Values.AttributionAppId;
    public static string REWARDED_AD_ID => Advert("Rewarded");
    public static string INTERSTITIAL_AD_ID => Advert("Interstitial");
    public static string BANNER_AD_ID => Advert("Banner");
    public static string MREC_AD_ID => Advert("Rectangle");
    public static string APPOPEN_AD_ID => Advert("AppOpen");
    public static string MEDIATION_APPOPEN_AD_ID => Advert("MediationAppOpen");
    public static string SECONDARY_REWARDED_AD_ID => Advert("SecondaryRewarded");
    public static string SECONDARY_INTERSTITIAL_AD_ID => Advert("SecondaryInterstitial");
    public static string SECONDARY_BANNER_AD_ID => Advert("SecondaryBanner");
    public static IReadOnlyCollection<string> ADVERT_IDS => Values.AdvertIds.Values;
    public static string SUPPORT_ADDRESS => Values.SupportAddress;
    public static string REFUND_PAGE => Values.RefundPage;
    public static string COUPON_KEY => Values.CouponKey;

    public static string SocialPage(string network) => Values.SocialPages.GetValueOrDefault(network, "");

    public static Sprite? PartnerLogo => Values.PartnerLogo;

    private static string Advert(string kind) => Values.AdvertIds.GetValueOrDefault(kind, "");
}
