/*
 * Runs one interstitial and one rewarded video through the network and answers whoever asked for
 * them. A show request sets a flag and keeps the callback; news from the base class then arrives
 * in OnInterstitial or OnRewarded, which closes the request through the matching Dispatch method
 * and loads the next advert. While either flag is set, further requests of both kinds are refused
 * at once. A failed interstitial is loaded again after growing pauses, a failed video after a
 * fixed one.
 */
using System.Collections;

namespace Tallgrove.Ads;

/// <summary>One advert of each kind, loaded again as soon as it has been shown. Only one can be asked for at a time.</summary>
public sealed class MediationAdapter(IAdNetwork network, IBidNetwork? bidder) : MediationAdapterBase(network, bidder)
{
    /// <summary>
    /// Caps the pause between interstitial loads at 1 &lt;&lt; 6 = 64 seconds.
    /// </summary>
    private const int MOST_DOUBLINGS = 6;
    private const float SECONDS_BETWEEN_VIDEO_LOADS = 5;
    private const float LATE_REWARD = 0.5f;
    private const float TIME_OUT = 5;

    private string _interstitialPlacement = "";
    private bool _interstitialShow;
    private bool _rewardedVideoShow;
    private bool _isRewarded;
    /// <summary>
    /// Once true it stays true, so the second network is asked for an interstitial once in the life
    /// of this adapter and later loads go straight to the first. The flag for videos works the same
    /// way.
    /// </summary>
    private bool _interstitialBidUsed;
    private bool _rewardedBidUsed;
    private Action<bool>? _interstitialCallback;
    private Action<AdManager.Code>? _rewardedVideoCallback;
    /// <summary>
    /// Holds the time limit of a caller who waits for a load. OnInterstitial takes anything but
    /// null here to mean that somebody is waiting.
    /// </summary>
    private Routine? _interstitialTimeOut;
    private Routine? _interstitialRetry;
    private int _retryAttempt;
    /// <summary>
    /// Seconds that the next LoadRewardedAd puts off its load: 0 at the start and after a
    /// successful load, otherwise 5.
    /// </summary>
    private float _delayedLoadTimeRewardedVideo;

    private bool HasRequest => _interstitialShow || _rewardedVideoShow;

    public override bool IsInterstitialReady => IsReady(EAdFormat.Interstitial, BuildSetting.INTERSTITIAL_AD_ID);
    public override bool IsRewardedVideoReady => IsReady(EAdFormat.Rewarded, BuildSetting.REWARDED_AD_ID);

    private bool IsReady(EAdFormat format, string unitId) => unitId.Length > 0 && Network.IsReady(format, unitId);

    protected override void OnReady()
    {
        LoadInterstitial("");
        LoadRewardedAd();
    }

    // ---- between two things

    public override void LoadInterstitial(string adUnitId)
    {
        if (BuildSetting.INTERSTITIAL_AD_ID is not { Length: > 0 } unitId)
            Logger.Log(nameof(LoadInterstitial), "There are none.");
        else
            _interstitialBidUsed |= RequestLoad(EAdFormat.Interstitial, unitId, !_interstitialBidUsed);
    }

    public override void ShowInterstitial(Action<bool>? callback, string interstitialPlacement, bool waitUntilLoaded, float timeOut)
    {
        // The refused caller is answered here and the running request keeps its own callback and
        // placement.
        if (HasRequest || BuildSetting.INTERSTITIAL_AD_ID.Length == 0)
        {
            Guard.TellAll(callback, false);
            return;
        }
        (_interstitialPlacement, _interstitialShow, _interstitialCallback) = (interstitialPlacement, true, callback);
        if (IsInterstitialReady)
            Show(EAdFormat.Interstitial, BuildSetting.INTERSTITIAL_AD_ID, interstitialPlacement);
        else if (waitUntilLoaded)
        {
            // Three things can end the wait: a loaded advert is shown, a failed load answers false
            // at once, and the time limit answers false through CancelInterstitial.
            App.SwapCoroutine(ref _interstitialTimeOut, Co_CancelLater(timeOut));
            LoadInterstitial("");
        }
        else
            CancelInterstitial();
    }

    private IEnumerator Co_CancelLater(float seconds)
    {
        yield return CoroutineUtil.WaitForSeconds(seconds);
        CancelInterstitial();
    }

    public override void HideInterstitial()
    {
        // Dropped before the dispatch, so that the dispatch closes the request without telling
        // anybody.
        _interstitialCallback = null;
        DispatchInterstitial(false);
    }

    public override void CancelInterstitial() => DispatchInterstitial(false);

    private void DispatchInterstitial(bool isShowed)
    {
        App.ReleaseCoroutine(ref _interstitialTimeOut);
        // The request is closed before the callback is called, so a callback that asks for another
        // advert at once is not refused by HasRequest.
        var callback = _interstitialCallback;
        (_interstitialCallback, _interstitialShow) = (null, false);
        Guard.TellAll(callback, isShowed);
    }

    protected override void OnInterstitial(EAdNews news, AdInfo ad)
    {
        switch (news)
        {
            case EAdNews.Loaded:
                _retryAttempt = 0;
                if (_interstitialTimeOut is not null) // somebody waits for it
                {
                    App.ReleaseCoroutine(ref _interstitialTimeOut);
                    // The request has to be closed before it is made anew, otherwise
                    // ShowInterstitial would find HasRequest true and answer the waiting caller
                    // with false. The callback and placement are still in their fields and are
                    // handed over again.
                    _interstitialShow = false;
                    ShowInterstitial(_interstitialCallback, _interstitialPlacement, waitUntilLoaded: false, TIME_OUT);
                }
                break;
            case EAdNews.LoadFailed:
                if (_interstitialTimeOut is not null)
                    DispatchInterstitial(false);
                _retryAttempt++;
                // The count is raised first, so the pauses are 2, 4, 8, 16, 32 and then 64 seconds
                // until a load succeeds.
                App.SwapCoroutine(ref _interstitialRetry, Co_LoadLater(1 << Math.Min(MOST_DOUBLINGS, _retryAttempt)));
                break;
            case EAdNews.DisplayFailed:
                DispatchInterstitial(false);
                break;
            case EAdNews.Hidden:
                // The caller hears true when the advert has closed, not when it appears.
                DispatchInterstitial(true);
                LoadInterstitial("");
                User.LastAdTime = Time.LocalNow;
                break;
        }
    }

    private IEnumerator Co_LoadLater(float seconds)
    {
        yield return CoroutineUtil.WaitForSeconds(seconds);
        LoadInterstitial("");
    }

    // ---- videos for a reward

    private void LoadRewardedAd()
    {
        if (BuildSetting.REWARDED_AD_ID.Length == 0)
            return;
        // The old pause is used and the next one set to 5. After a success the pause is 0, so the
        // load that follows a closed video starts at once; after a failure it is still 5, so the
        // retry waits.
        var seconds = _delayedLoadTimeRewardedVideo;
        _delayedLoadTimeRewardedVideo = SECONDS_BETWEEN_VIDEO_LOADS;
        if (seconds > 0)
            App.Coroutine(Co_LoadVideoLater(seconds));
        else
            LoadMediationRewardedAd();
    }

    private IEnumerator Co_LoadVideoLater(float seconds)
    {
        yield return CoroutineUtil.WaitForSeconds(seconds);
        LoadMediationRewardedAd();
    }

    private void LoadMediationRewardedAd() =>
        _rewardedBidUsed |= RequestLoad(EAdFormat.Rewarded, BuildSetting.REWARDED_AD_ID, !_rewardedBidUsed);

    /// <summary>There is only one kind here.</summary>
    public override void ShowHighestRevenueAd(Action<AdManager.Code>? callback, string placement, bool waitUntilLoaded, float timeOut) =>
        ShowRewardedVideo(callback, placement, waitUntilLoaded, timeOut);

    public override void ShowRewardedVideo(Action<AdManager.Code>? callback, string placement, bool waitUntilLoaded, float timeOut)
    {
        if (HasRequest || BuildSetting.REWARDED_AD_ID.Length == 0)
        {
            Guard.TellAll(callback, AdManager.Code.FAIL);
            return;
        }
        (_rewardedVideoShow, _isRewarded, _rewardedVideoCallback) = (true, false, callback);
        if (IsRewardedVideoReady)
            Show(EAdFormat.Rewarded, BuildSetting.REWARDED_AD_ID, placement);
        else if (waitUntilLoaded)
            App.Coroutine(Co_ShowWhenReady(timeOut, placement));
        else
            DispatchRewardedVideo(AdManager.Code.FAIL);
    }

    /// <summary>
    /// Starts no load itself. It counts on the one begun by OnReady or by the news of the video
    /// before.
    /// </summary>
    private IEnumerator Co_ShowWhenReady(float seconds, string placement)
    {
        yield return CoroutineUtil.WaitForSecondsOrUntil(seconds, () => IsRewardedVideoReady);
        // Asked again, because the wait ends both when a video is ready and when the time is up.
        if (IsRewardedVideoReady)
            Show(EAdFormat.Rewarded, BuildSetting.REWARDED_AD_ID, placement);
        else
            DispatchRewardedVideo(AdManager.Code.TIME_OUT);
    }

    private void DispatchRewardedVideo(AdManager.Code code)
    {
        // The reward mark is cleared along with the request, so it cannot count for the next
        // video.
        var callback = _rewardedVideoCallback;
        (_rewardedVideoCallback, _rewardedVideoShow, _isRewarded) = (null, false, false);
        Guard.TellAll(callback, code);
    }

    protected override void OnRewarded(EAdNews news, AdInfo ad)
    {
        switch (news)
        {
            case EAdNews.Loaded:
                _delayedLoadTimeRewardedVideo = 0;
                break;
            case EAdNews.LoadFailed:
                LoadRewardedAd();
                break;
            case EAdNews.Rewarded:
                _isRewarded = true;
                break;
            case EAdNews.DisplayFailed:
                // A reward that was already reported is honoured even if the display then fails.
                DispatchRewardedVideo(_isRewarded ? AdManager.Code.REWARED : AdManager.Code.LOAD_FAIL);
                LoadRewardedAd();
                break;
            case EAdNews.Hidden:
                // The request stays open until this routine has answered, half a second later, so
                // other requests are refused meanwhile. Counting and loading do not wait for it.
                App.Coroutine(Co_TellSoon());
                CountVideo();
                LoadRewardedAd();
                break;
        }
    }

    /// <summary>
    /// Some networks say only after it has closed that the player has seen enough. What lies below is not yet what he will find, so he
    /// presses nothing there.
    /// </summary>
    private IEnumerator Co_TellSoon()
    {
        SimpleLoading.ShowPartsOfScreen();
        yield return CoroutineUtil.WaitForSeconds(LATE_REWARD);
        SimpleLoading.HidePartsOfScreen();
        // The mark is read after the pause, so a reward reported during it still counts. SUCCESS
        // means that the video closed without one.
        DispatchRewardedVideo(_isRewarded ? AdManager.Code.REWARED : AdManager.Code.SUCCESS);
    }
}
