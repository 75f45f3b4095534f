/*
 * Connects the adapters to the network: Init starts it, and when it is up consent is set, the
 * formats begin to load and the rectangle is created. News comes in through OnTold, which passes
 * on revenue and analytics, measures interstitials and videos, and hands each piece to the handler
 * of its format. RequestLoad and Show are the way out to the network for those two formats, and
 * begin the traces that Measure ends. CountVideo moves the time of the last advert, from which the
 * pause before the next one is reckoned.
 */
namespace Tallgrove.Ads;

/// <summary>
/// What both adapters share: the start of the network, consent, offers of the second network, measurements, what was earned, and when the
/// next advert may come.
/// </summary>
public abstract partial class MediationAdapterBase(IAdNetwork network, IBidNetwork? bidder) : IAdapter
{
    private const string KEY_DEBUGGER = "SDK_TEST";
    private const string IS_ITV_A = "IS_ITV_A";
    private const string IS_ITV_A_ON = "IS_ITV_A_ON";
    private const string BID_RESPONSE = "bid_response";
    private const string BID_ERROR = "bid_error";

    /// <summary>
    /// Static, so that a second adapter in the same run does not report again. Restart clears both
    /// marks.
    /// </summary>
    private static bool s_isPreloadFirstSentRV;
    private static bool s_isPreloadFirstSentIS;

    /// <summary>
    /// An error is logged the first time this unit, news and text come together; another text for
    /// the same unit is logged again.
    /// </summary>
    private readonly HashSet<(string, EAdNews, string)> _toldErrors = [];
    private Action<AdManager.RevenuePaidInfo>? _revenuePaidCallback;
    private bool _isInitialized;

    protected IAdNetwork Network { get; } = network;
    /// <summary>
    /// Null until Init has run, so nothing that logs may be called before that.
    /// </summary>
    protected LogClassPrinter Logger { get; private set; } = null!;

    /// <summary>When the last video was handed over to be shown.</summary>
    protected DateTime VideoStart { get; set; } = Time.LocalNow;

    public abstract bool IsInterstitialReady { get; }
    public abstract bool IsRewardedVideoReady { get; }

    static MediationAdapterBase() => Restart.Register(() => (s_isPreloadFirstSentRV, s_isPreloadFirstSentIS) = (false, false));

    public void OnAppPause(bool pauseStatus) { }

    public abstract void LoadInterstitial(string adUnitId);
    public abstract void ShowInterstitial(Action<bool>? callback, string interstitialPlacement, bool waitUntilLoaded, float timeOut);
    public abstract void HideInterstitial();
    public abstract void CancelInterstitial();
    public abstract void ShowRewardedVideo(Action<AdManager.Code>? callback, string placement, bool waitUntilLoaded, float timeOut);
    public abstract void ShowHighestRevenueAd(Action<AdManager.Code>? callback, string placement, bool waitUntilLoaded, float timeOut);

    public void Init(Action<AdManager.RevenuePaidInfo> revenuePaidCallback)
    {
        // A second call changes nothing, and its callback is not kept.
        if (_isInitialized)
            return;
        (_isInitialized, _revenuePaidCallback) = (true, revenuePaidCallback);
        Logger = new LogClassPrinter(GetType().Name, "#afeeee");
        if (BidderNetworkSetting.AppId is { Length: > 0 } appId)
            bidder?.Initialize(appId, BuildSetting.IS_DEV);
        // Subscribed before Initialize, so that news raised during that call is not missed.
        Network.Initialized += OnNetworkInitialized;
        Network.Told += OnTold;
        Network.Initialize(isVerbose: true);
    }

    /// <summary>The formats can load now.</summary>
    protected abstract void OnReady();
    protected abstract void OnInterstitial(EAdNews news, AdInfo ad);
    protected abstract void OnRewarded(EAdNews news, AdInfo ad);

    private void OnNetworkInitialized()
    {
        // Consent has to be known before OnReady starts the first loads.
        Network.SetConsent(UMPHelper.HasConsent, doNotSell: !UMPHelper.HasConsent);
        OnReady();
        InitializeMREC();
        // The debugger opens by itself in development builds, and once only: the mark is stored in
        // the preferences. It is stored even where the test lab keeps the debugger shut.
        if (!BuildSetting.IS_DEV || Preferences.GetInt(KEY_DEBUGGER) != 0)
            return;
        Preferences.Set(KEY_DEBUGGER, 1);
        if (!TestLabManager.IsDisableAds && !TestLabManager.IsDeviceTestLab)
            Network.ShowDebugger();
    }

    private void OnTold(EAdNews news, AdInfo ad, string error)
    {
        if (error.Length > 0 && _toldErrors.Add((ad.UnitId, news, error))) // a network without adverts says so every few seconds
            Logger.Log(nameof(OnTold), $"{ad.Format} {ad.UnitId}, {news}: {error}");
        // Revenue of rectangles is not passed on; the other three formats go to analytics and to
        // the callback given to Init.
        if (news == EAdNews.RevenuePaid && ad.Format != EAdFormat.Rectangle)
            ForwardRevenue(ad);
        // Hears the news before the handlers below, which may start the next load or show within
        // this same call.
        AnalyticsHelper.AdAttempt.Hear(news, ad, error);
        switch (ad.Format)
        {
            case EAdFormat.Banner:
                OnBanner(news);
                break;
            case EAdFormat.Rectangle:
                OnMREC(news, ad);
                break;
            default:
                Measure(news, ad, error);
                if (ad.Format == EAdFormat.Interstitial)
                    OnInterstitial(news, ad);
                else
                    OnRewarded(news, ad);
                break;
        }
    }

    private void ForwardRevenue(AdInfo ad)
    {
        // The last arm is for rewarded videos, since OnTold keeps rectangles out.
        var type = ad.Format switch
        {
            EAdFormat.Banner => EAdType.Banner,
            EAdFormat.Interstitial => EAdType.Interstitial,
            _ => EAdType.RewardedVideo,
        };
        var paid = new AdRevenuePaidInfo(
            type,
            ad.NetworkName,
            ad.UnitId,
            ad.Placement,
            ad.NetworkPlacement,
            ad.Revenue,
            ad.Format == EAdFormat.Banner ? "" : ad.WaterfallName,
            ad.Format.ToString(),
            Network.CountryCode
        );
        AnalyticsHelper.Ad.RevenuePaid(paid);
        Guard.TellAll(
            _revenuePaidCallback,
            new AdManager.RevenuePaidInfo(type, ad.UnitId, ad.Placement, ad.NetworkPlacement, ad.Format.ToString(), ad.Revenue)
        );
    }

    // ---- loading

    /// <summary>Asks the second network for an offer first, if it has a place for this format.</summary>
    /// <param name="mayBid">It is asked once for each place.</param>
    /// <returns>Whether it was asked.</returns>
    internal bool RequestLoad(EAdFormat format, string unitId, bool mayBid)
    {
        var slotId = BidderNetworkSetting.SlotOf(format);
        // With any of these missing, the first network loads at once and the caller may still bid
        // another time.
        if (!mayBid || bidder is null || BidderNetworkSetting.AppId.Length == 0 || slotId.Length == 0)
        {
            Load();
            return false;
        }
        // The time of the offer is measured apart: this trace ends when the answer comes, and the
        // one for loading begins after that.
        var trace = AdTraces.Of(format).Bid;
        AdTraces.Begin(trace, ("AdUnitId", slotId));
        Bid(
            format,
            slotId,
            unitId,
            error =>
            {
                AdTraces.End(trace, error is null ? [] : [("Error", error)]);
                Load();
            }
        );
        // Says that the question was put, not that an offer came. The load itself follows with the
        // answer.
        return true;

        void Load()
        {
            AdTraces.Begin(AdTraces.Of(format).Load, ("AdUnitId", unitId));
            Network.Load(format, unitId);
        }
    }

    /// <param name="goOn">Whatever it answers: what went wrong, if anything did.</param>
    private void Bid(EAdFormat format, string slotId, string unitId, Action<string?> goOn)
    {
        var (width, height) = format == EAdFormat.Banner ? (320, 50) : (320, 480);
        // Callers must have checked that there is a second network; both do so before they come
        // here.
        bidder!.Request(
            format,
            slotId,
            width,
            height,
            offer =>
            {
                // The offer or the error has to be attached before goOn, because it travels with
                // the load that goOn starts.
                Network.SetLocalExtra(unitId, BID_RESPONSE, offer);
                goOn(null);
            },
            (error, message) =>
            {
                Network.SetLocalExtra(unitId, BID_ERROR, error);
                goOn(message);
            }
        );
    }

    internal void Show(EAdFormat format, string unitId, string placement)
    {
        // CountVideo needs the start to know how long the video took, so interstitials leave it
        // alone.
        if (format == EAdFormat.Rewarded)
            VideoStart = Time.LocalNow;
        AdTraces.Begin(AdTraces.Of(format).Show, ("Placement", placement), ("AdUnitId", unitId));
        Network.Show(format, unitId, placement);
    }

    /// <summary>
    /// Closes what RequestLoad and Show have begun. Load runs until the advert is loaded or has
    /// failed, Show until it appears or fails to, and Complete from its appearance until it is
    /// hidden.
    /// </summary>
    private static void Measure(EAdNews news, AdInfo ad, string error)
    {
        var traces = AdTraces.Of(ad.Format);
        switch (news)
        {
            case EAdNews.Loaded:
                SendPreloadFirst(ad);
                AdTraces.End(traces.Load, ad);
                break;
            case EAdNews.LoadFailed:
                AdTraces.End(traces.Load, ("AdUnitId_", ad.UnitId), ("Error", error));
                break;
            case EAdNews.Displayed:
                AdTraces.End(traces.Show, ad);
                AdTraces.Begin(traces.Complete, ("AdUnitId", ad.UnitId), ("Network", ad.NetworkName), ("Placement", ad.NetworkPlacement));
                break;
            case EAdNews.DisplayFailed:
                AdTraces.End(traces.Show, ad, error);
                break;
            case EAdNews.Hidden:
                AdTraces.End(traces.Complete, ad);
                break;
        }
    }

    /// <summary>How long the first of each kind took, once a run.</summary>
    private static void SendPreloadFirst(AdInfo ad)
    {
        // The local stands for the static field itself, so setting it below marks the right kind
        // as sent.
        ref var isSent = ref s_isPreloadFirstSentIS;
        if (ad.Format == EAdFormat.Rewarded)
            isSent = ref s_isPreloadFirstSentRV;
        if (isSent)
            return;
        isSent = true;
        // The revenue is sent both for one view and for a thousand: 0.012 also goes out as 12. An
        // unknown revenue stays -1 and is not multiplied.
        AnalyticsHelper.Ad.SendEvent_AdPreloadFirst(
            ad.Format == EAdFormat.Rewarded ? "rv" : "is",
            ad.NetworkName,
            ad.UnitId,
            ad.Revenue,
            ad.Revenue >= 0 ? ad.Revenue * 1000 : -1,
            Math.Round(Time.Real, 2)
        );
    }

    // ---- when the next one may come between

    /// <summary>
    /// After a video the player is left alone as after any advert. In the other style he only gains the time that the video took,
    /// or what <see cref="IS_ITV_A"/> leaves him if the last one was long ago.
    /// </summary>
    protected void CountVideo()
    {
        var now = Time.LocalNow;
        // The other style needs both the interval key to be present and the switch to be 1.
        var isOtherStyle = DataBase.ContainsKey<RemoteConfig>(IS_ITV_A) && IS_ITV_A_ON.RemoteConfigAsInt() == 1;
        if (!isOtherStyle)
        {
            User.LastAdTime = now;
            return;
        }
        var interval = RemoteConfig.IS_INTERVAL.RemoteConfigAsInt();
        // Seconds between the last advert and the start of the video, without the video itself; 0
        // if the clock puts the start earlier.
        var elapsed = Math.Max(0, (VideoStart - User.LastAdTime).TotalSeconds);
        // Take an interval of 60 and an IS_ITV_A of 20. If the last advert was 40 seconds before
        // the video, more than half the interval, the time becomes 40 seconds ago, which leaves
        // 20. If it was 10 seconds before a video of 30, the time moves on by 30, so that 10
        // seconds have passed, as when the video began.
        User.LastAdTime =
            elapsed > interval * 0.5 ? now.AddSeconds(IS_ITV_A.RemoteConfigAsInt() - interval) : User.LastAdTime + (now - VideoStart);
    }
}

/// <summary>Stretches of an advert's life that are measured.</summary>
internal sealed record AdTraces(string Bid, string Load, string Show, string Complete)
{
    private static readonly AdTraces s_interstitial = new("CV_IS_LOAD_AZ", "CV_IS_LOAD", "CV_IS_SHOW", "CV_IS_COMPLETE");
    private static readonly AdTraces s_rewarded = new("CV_RV_LOAD_AZ", "CV_RV_LOAD", "CV_RV_SHOW", "CV_RV_COMPLETE");

    /// <summary>
    /// Anything but Rewarded gets the set for interstitials, so banners and rectangles should not
    /// be measured through it.
    /// </summary>
    public static AdTraces Of(EAdFormat format) => format == EAdFormat.Rewarded ? s_rewarded : s_interstitial;

    public static void Begin(string trace, params ReadOnlySpan<(string Name, string Value)> attributes)
    {
        PerformanceTrace.StartTrace(trace);
        Put(trace, attributes);
    }

    /// <summary>
    /// Attributes are put while the trace is still running, before it is stopped.
    /// </summary>
    public static void End(string trace, params ReadOnlySpan<(string Name, string Value)> attributes)
    {
        Put(trace, attributes);
        PerformanceTrace.StopTrace(trace);
    }

    public static void End(string trace, AdInfo ad, string? error = null)
    {
        Put(trace, [("AdUnitId_", ad.UnitId), ("Network_", ad.NetworkName), ("Placement_", ad.NetworkPlacement)]);
        // Goes to the other End, which adds the error, if there is one, and stops the trace.
        End(trace, error is null ? [] : [("Error", error)]);
    }

    /// <summary>
    /// Empty values are left out, so an advert without a placement has no such attribute.
    /// </summary>
    private static void Put(string trace, ReadOnlySpan<(string Name, string Value)> attributes)
    {
        foreach (var (name, value) in attributes)
            if (value.Length > 0)
                PerformanceTrace.PutAttribute(trace, name, value);
    }
}
