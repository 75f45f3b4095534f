/*
 * Plays adverts without any network: a show waits one second in Co_Show and then reports success,
 * while loading, hiding and banners do nothing. The two sealed classes differ only in what they
 * say about readiness, which the show methods do not consult.
 */
using System.Collections;

namespace Tallgrove.Ads;

/// <summary>Every advert is over after a second, and every video was seen to its end. For trying out what comes behind them.</summary>
public abstract class SimulatedAdapter : IAdapter
{
    public virtual bool IsInterstitialReady => false;
    public virtual bool IsRewardedVideoReady => false;
    public bool IsMRECReady => false;

    public void OnAppPause(bool pauseStatus) { }

    public void Init(Action<AdManager.RevenuePaidInfo> revenuePaidCallback) { }

    public void LoadBanner(AdManager.BannerPosiiton position, float? bannerWidth) { }

    public void HideBanner() { }

    public void ShowBanner() { }

    public void LoadInterstitial(string adUnitId) { }

    public void HideInterstitial() { }

    public void CancelInterstitial() { }

    public void ShowMREC() { }

    public void HideMREC() { }

    /// <summary>
    /// Placement, waiting and time-out have no effect, and nothing holds back a second call: each
    /// waits its own second and tells its own callback.
    /// </summary>
    public void ShowInterstitial(Action<bool>? callback, string interstitialPlacement, bool waitUntilLoaded, float timeOut) =>
        App.Coroutine(Co_Show(() => Guard.TellAll(callback, true)));

    public void ShowHighestRevenueAd(Action<AdManager.Code>? callback, string placement, bool waitUntilLoaded, float timeOut) =>
        ShowRewardedVideo(callback, placement, waitUntilLoaded, timeOut);

    public void ShowRewardedVideo(Action<AdManager.Code>? callback, string placement, bool waitUntilLoaded, float timeOut) =>
        App.Coroutine(
            Co_Show(() =>
            {
                // Set before the callback, so that whatever runs in it already sees the new time.
                User.LastAdTime = Time.LocalNow;
                Guard.TellAll(callback, AdManager.Code.REWARED);
            })
        );

    private static IEnumerator Co_Show(Action done)
    {
        yield return CoroutineUtil.WaitForSeconds(1);
        done();
    }
}

/// <summary>Never ready, and shows all the same.</summary>
public sealed class DummyAdapter : SimulatedAdapter;

/// <summary>
/// Says that it is ready at all times, so callers that check first get through to the simulated
/// advert.
/// </summary>
public sealed class EditorAdapter : SimulatedAdapter
{
    public override bool IsInterstitialReady => true;
    public override bool IsRewardedVideoReady => true;
}
