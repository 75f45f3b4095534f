namespace Tallgrove.Analytics;

public enum EAdType { Banner = 0, Interstitial = 1, RewardedVideo = 2, AppOpen = 3, Native = 4 }

/// <summary>One advert that was seen, and what it has earned.</summary>
public sealed record AdRevenuePaidInfo(EAdType AdType, string NetworkName, string AdUnitId, string Placement, string NetworkPlacement, double Revenue,
    string WaterfallName, string AdFormat, string CountryCode);

/// <param name="TokenId">By which the advertisers know the sale.</param>
/// <param name="Receipt">The store's proof. It never enters the log.</param>
public sealed record PaymentPurchaseInfo(string ProductCategory, string ProductId, string TokenId, string CurrencyCode, string DollarPrice, string Receipt);

public sealed class AdEventSender
{
    /// <summary>The player was where such an advert can be had.</summary>
    public void ReachedDisplayPlacement(EAdType adType, string placement, IReadOnlyDictionary<string, string>? extraParams = null, EEventTarget targets = EEventTarget.All) { }
    public void CallAd(EAdType adType, string placement) { }
    public void RevenuePaid(AdRevenuePaidInfo info) { }
}

public sealed class PaymentEventSender
{
    public void Purchase(PaymentPurchaseInfo info) { }
    public void VerbosePurchase(PaymentPurchaseInfo info) { }
}
