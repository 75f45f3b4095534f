namespace Tallgrove.Ads;

/// <summary>Decides whether a short advert follows a moment of play. None does yet.</summary>
public static class IntervalAdManager
{
    /// <param name="onResult">Whether an advert follows.</param>
    public static void TryTriggerAd(EInterstitialPlacement placement, Action<bool>? onResult) => onResult?.Invoke(false);
}
