namespace Tallgrove.Ads;

/// <summary>Moments after which a short advert may follow.</summary>
public enum EInterstitialPlacement { Unknown = -1, EliteEnemyInterval = 5 }

/// <summary>Decides whether one does. None does yet.</summary>
public static class IntervalAdManager
{
    /// <param name="onResult">Whether an advert follows.</param>
    public static void TryTriggerAd(EInterstitialPlacement placement, Action<bool>? onResult) => onResult?.Invoke(false);
}
