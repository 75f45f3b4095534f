namespace Tallgrove.Ads;

/// <summary>What stands between the game and a network of adverts. There is one for the whole run.</summary>
public interface IAdapter
{
    void OnAppPause(bool pauseStatus);

    /// <param name="revenuePaidCallback">Hears every advert that has earned something.</param>
    void Init(Action<AdManager.RevenuePaidInfo> revenuePaidCallback);

    /// <param name="bannerWidth">None: as wide as it comes.</param>
    void LoadBanner(AdManager.BannerPosiiton position, float? bannerWidth);
    void HideBanner();
    void ShowBanner();

    /// <param name="adUnitId">Empty: its own.</param>
    void LoadInterstitial(string adUnitId);

    /// <param name="callback">Once, from any thread: whether one was shown.</param>
    /// <param name="waitUntilLoaded">When none is there yet: for at most so many seconds of play.</param>
    void ShowInterstitial(Action<bool>? callback, string interstitialPlacement, bool waitUntilLoaded, float timeOut);

    /// <summary>Whoever asked for one hears nothing more.</summary>
    void HideInterstitial();

    /// <summary>Whoever asked for one hears that there was none.</summary>
    void CancelInterstitial();
    bool IsInterstitialReady { get; }
    bool IsRewardedVideoReady { get; }

    /// <param name="callback">Once, from any thread.</param>
    void ShowRewardedVideo(Action<AdManager.Code>? callback, string placement, bool waitUntilLoaded, float timeOut);

    /// <summary>The same, but it may show whatever pays most.</summary>
    void ShowHighestRevenueAd(Action<AdManager.Code>? callback, string placement, bool waitUntilLoaded, float timeOut);
    bool IsMRECReady { get; }
    void ShowMREC();
    void HideMREC();
}
