namespace Tallgrove.Analytics;

public enum EAdType { Banner = 0, Interstitial = 1, RewardedVideo = 2, AppOpen = 3, Native = 4 }

/// <summary>One advert that was seen, and what it has earned.</summary>
public sealed record AdRevenuePaidInfo(EAdType AdType, string NetworkName, string AdUnitId, string Placement, string NetworkPlacement, double Revenue,
    string WaterfallName, string AdFormat, string CountryCode);

public static partial class AnalyticsHelper
{
    public static partial class Ad
    {
        public static void CallAd(EAdType type, string placement) { }

        /// <summary>A moment has come after which an advert may follow.</summary>
        public static void ReachedDisplayPlacement(EInterstitialPlacement placement) { }
        public static void RevenuePaid(AdRevenuePaidInfo info) { }
        public static void SendEvent_AdPreloadFirst(string adType, string network, string adUnitId, double revenue, double ecpm, double elapsedSeconds) { }

        /// <param name="attemptId">None when a ticket has paid.</param>
        public static void SendEvent_AdRewarded(ERewardedPlacement placement, string benefitId, Result result, string? attemptId) { }
    }

    /// <summary>One try to show an advert, from the request until it has closed.</summary>
    /// <param name="type">"Rv" or "Is".</param>
    public sealed class AdAttempt(string type, string placement)
    {
        public string Id { get; } = Ids.New();
        public string Type => type;
        public string Placement => placement;

        public void RewardEligible() { }
        public void FailedBeforeDisplay() { }
        public void StopObservingIfNotDisplayed() { }
    }
}

/// <summary>How long something takes on the players' devices. Nobody measures it yet.</summary>
public static class PerformanceTrace
{
    public static void StartTrace(string name) { }
    public static void PutAttribute(string name, string attribute, string value) { }
    public static void StopTrace(string name) { }
}
