namespace Tallgrove.Ads;

/// <summary>The pass that stands for every video. Nobody sells it yet.</summary>
public static class RVNoAdsManager
{
    public static bool IsSkipAllAds => false;
}
