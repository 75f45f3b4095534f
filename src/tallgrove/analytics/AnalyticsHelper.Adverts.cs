namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    public static partial class Ad
    {
        public static void CallAd(EAdType type, string placement) => AnalyticsManager.Instance.AdEvent.CallAd(type, placement);

        /// <summary>A moment has come after which an advert may follow.</summary>
        public static void ReachedDisplayPlacement(EInterstitialPlacement placement) =>
            AnalyticsManager.Instance.AdEvent.ReachedDisplayPlacement(EAdType.Interstitial, placement.ToString());
        public static void RevenuePaid(AdRevenuePaidInfo info) => AnalyticsManager.Instance.AdEvent.RevenuePaid(info);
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
