/*
 * Gives the game static calls for adverts and passes them to the adapter that Init chose. A
 * rewarded video or an advert in between becomes a Request, held in s_rewarded or s_interstitial,
 * and while it is held a second one of its kind is refused. The adapter answers the request,
 * OnUpdate picks the answer up, and UpdateNotice may put a version popup before the caller is
 * told. Banners and MREC go to the adapter without a request. Init must come first: before it
 * there is no adapter and Enable is false.
 */
namespace Tallgrove.Ads;

/// <summary>
/// The one way to the network of adverts. Whatever an adapter answers, and on whatever thread, reaches the game in the next
/// frame, once.
/// </summary>
public sealed partial class AdManager : SceneComponent
{
    /// <summary>Only REWARED has earned the reward.</summary>
    public enum Code
    {
        NONE = 0,
        REWARED = 1,
        SUCCESS = 2,
        FAIL = 3,
        CANCEL = 4,
        LOAD_FAIL = 5,
        TIME_OUT = 6,
    }

    public enum BannerPosiiton
    {
        TOP = 0,
        BOTTOM = 1,
        TOP_LEFT = 2,
        TOP_RIGHT = 3,
        BOTTOM_LEFT = 4,
        BOTTOM_RIGHT = 5,
    }

    /// <summary>One advert that was seen and paid for.</summary>
    public sealed record RevenuePaidInfo(
        EAdType AdType,
        string AdUnitId,
        string Placement,
        string NetworkPlacement,
        string AdFormat,
        double Revenue
    );

    /// <summary>Somebody waits for the end of an advert. The second answer counts nothing.</summary>
    private sealed class Request<T>(Action<T>? callback)
    {
        private T _result = default!;
        private int _answers;
        private volatile bool _isAnswered;

        public void Answer(T result)
        {
            // If a time-out is followed by a late success, the second answer counts 2 and is
            // dropped. Interlocked keeps this true when the two come from different threads.
            if (Interlocked.Increment(ref _answers) > 1)
                return;
            _result = result;
            _isAnswered = true;
        }

        /// <summary>
        /// True once for a request. It stays in its static field while the version popup is open,
        /// and if the flag were not cleared each frame would tell the result again.
        /// </summary>
        public bool TryTake(out T result)
        {
            result = _result;
            var isNews = _isAnswered;
            _isAnswered = false;
            return isNews;
        }

        public void Tell(T result) => Guard.TellAll(callback, result);
    }

    private static AdManager? singleton;
    private static Request<Code>? s_rewarded;
    private static Request<bool>? s_interstitial;

    private IAdapter? _adapter;

    public static event Action<RevenuePaidInfo>? OnRevenuePaid;

    /// <summary>Adverts may be asked for.</summary>
    public static bool Enable { get; private set; }

    /// <summary>One may come when the player returns from elsewhere.</summary>
    public static bool EnablePauseAd { get; set; }
    /// <summary>
    /// What was last asked for, not what the adapter has on screen.
    /// </summary>
    public static bool IsVisibleBanner { get; private set; }
    public static bool IsInterstitialReady => Adapter?.IsInterstitialReady ?? false;
    public static bool IsRewardedAdReady => Enable && (Adapter?.IsRewardedVideoReady ?? false);
    public static bool IsMRECReady => Adapter?.IsMRECReady ?? false;

    /// <summary>
    /// Null until Init and again after a restart, hence the null checks of the callers.
    /// </summary>
    private static IAdapter? Adapter => singleton.Alive()?._adapter;
    private static bool CanShow => Adapter is not null && Enable && !TestLabManager.IsDisableAds;

    /// <summary>
    /// Static fields outlive a restart of the game, so they are set back by hand. OnRevenuePaid
    /// loses its listeners, who must subscribe again, and the window of the cap begins anew.
    /// </summary>
    static AdManager() =>
        Restart.Register(() =>
        {
            (singleton, s_rewarded, s_interstitial, OnRevenuePaid) = (null, null, null, null);
            (Enable, EnablePauseAd, IsVisibleBanner, PrevTime, CurrentAdCounter) = (false, false, false, default, 0);
        });

    /// <summary>Once is enough.</summary>
    public static void Init(Action? doneCallback)
    {
        Log.Info("[Corvane.Admanager.Init] Begin");
        if (singleton.Exists())
            Log.Info("[Corvane.Admanager.Init] Stop. already inited");
        else
            Use(
                DataBase.Get<RemoteConfig>(RemoteConfig.AD_OPTIMIZER_ENABLED)?.value == "1"
                    ? new MediationOptimizerAdapter(new PhoneAdNetwork(), null)
                    : new MediationAdapter(new PhoneAdNetwork(), null)
            );
        // Told also when an earlier call has already set things up, so a caller may wait for it
        // each time.
        Guard.TellAll(doneCallback);
    }

    internal static void Use(IAdapter adapter)
    {
        singleton = new SceneObject("AdManager").Add<AdManager>();
        singleton._adapter = adapter;
        // OnUpdate of this object delivers the answers; if it went with its scene, open requests
        // would never be told.
        singleton.Object.KeepWhenScenesChange();
        Enable = true;
        // The singleton, its adapter and Enable are set by now, so whatever Init calls back finds
        // them ready.
        adapter.Init(InvokeRevenuePaid);
        Application.Paused += adapter.OnAppPause;
    }

    public static void InvokeRevenuePaid(RevenuePaidInfo? info)
    {
        if (info is not null)
            Guard.TellAll(OnRevenuePaid, info);
    }

    public static void ShowRewardedVideo(Action<Code>? callback, string placement, bool waitUntilLoaded, float timeOut) =>
        ShowRewarded(
            nameof(ShowRewardedVideo),
            callback,
            placement,
            (adapter, answer) => adapter.ShowRewardedVideo(answer, placement, waitUntilLoaded, timeOut)
        );

    /// <summary>A video, or whatever else pays more for the same reward.</summary>
    public static void ShowHighestRevenueAd(Action<Code>? callback, string placement, bool waitUntilLoaded, float timeOut)
    {
        // Only 1 switches the choice off; a missing value comes back as an empty string and leaves
        // it on.
        if (GetRemoteConfigValue(RemoteConfig.MULTIFORMAT_ADS_DISABLED) == "1")
        {
            Log.Info(
                $"[Corvane.Admanager.ShowHighestRevenueAd] FALLBACK | placement: {placement}, MULTIFORMAT_ADS_DISABLED == 1 -> ShowRewardedVideo"
            );
            ShowRewardedVideo(callback, placement, waitUntilLoaded, timeOut);
            return;
        }
        ShowRewarded(
            nameof(ShowHighestRevenueAd),
            callback,
            placement,
            (adapter, answer) => adapter.ShowHighestRevenueAd(answer, placement, waitUntilLoaded, timeOut)
        );
    }

    private static void ShowRewarded(string operation, Action<Code>? callback, string placement, Action<IAdapter, Action<Code>> show)
    {
        Log.Info($"[Corvane.Admanager.{operation}] BEGIN | placement: {placement}");
        // The adapter is looked at first, for without one CanShow is false too and the log would
        // give the wrong reason. The text about enable also covers adverts disabled by
        // TestLabManager.
        var reason =
            Adapter is null ? ", error singleton"
            : !CanShow ? ", false == enable"
            : s_rewarded is not null ? ", another one runs"
            : null;
        if (reason is not null)
        {
            Log.Info($"[Corvane.Admanager.{operation}] STOP | placement: {placement}{reason}");
            Guard.TellAll(callback, Code.FAIL);
            return;
        }
        // Takes the place before the adapter is called, so that a second call made meanwhile is
        // refused. Only an answer or a restart frees it, so an adapter has to answer in every
        // case, failure included.
        var request = s_rewarded = new Request<Code>(callback);
        AnalyticsHelper.Ad.CallAd(EAdType.RewardedVideo, placement);
        show(Adapter!, request.Answer);
        Log.Info($"[Corvane.Admanager.{operation}] END | placement: {placement}");
    }

    /// <summary>The fetched value, else the build's own, and a line that tells which.</summary>
    private static string GetRemoteConfigValue(string key)
    {
        var row = DataBase.Get<RemoteConfig>(key);
        // An empty value in the row is not null, so it wins over the second source.
        var value = row?.value ?? DataBase.GetRemoteConfigValue(key);
        if (string.IsNullOrEmpty(value) && row is null)
            return "";
        Log.Info(
            $"[Corvane.Admanager.GetRemoteConfigValue] key='{key}', source={(row is null ? "RemoteConfigCache" : "Sheet")}, value='{value}'"
        );
        return value ?? "";
    }

    public static void LoadBanner(BannerPosiiton position, float? bannerWidth = null)
    {
        if (Enable)
            Adapter?.LoadBanner(position, bannerWidth);
    }

    public static void ShowBanner()
    {
        Log.Info("[CV.AdManager.ShowBanner] BEGIN");
        if (!Enable || IsVisibleBanner)
        {
            Log.Info($"[CV.AdManager.ShowBanner] STOP | enable: {Enable},  IsVisibleBanner: {IsVisibleBanner}");
            return;
        }
        IsVisibleBanner = true;
        Adapter?.ShowBanner();
        Log.Info("[CV.AdManager.ShowBanner] END");
    }

    public static void HideBanner()
    {
        Log.Info("[CV.AdManager.HideBanner] BEGIN");
        // Enable is not asked here, unlike in ShowBanner, so a banner that is up can still be
        // hidden.
        if (!IsVisibleBanner)
        {
            Log.Info("[CV.AdManager.HideBanner] STOP | false == IsVisibleBanner");
            return;
        }
        IsVisibleBanner = false;
        Adapter?.HideBanner();
        Log.Info("[CV.AdManager.HideBanner] END");
    }

    public static void ShowMREC() => Adapter?.ShowMREC();

    public static void HideMREC() => Adapter?.HideMREC();

    protected override void OnDestroy()
    {
        // Undoes the subscription made in Use; otherwise Application would hold the adapter and go
        // on calling it after the object is gone.
        if (_adapter is not null)
            Application.Paused -= _adapter.OnAppPause;
    }

    protected override void OnUpdate()
    {
        // Taken here so that callers hear the result in the frame loop and not on the adapter's
        // thread.
        if (s_rewarded is { } rewarded && rewarded.TryTake(out var code))
            InvokeCallback_ShowRewardedVideo(rewarded, code);
        if (s_interstitial is { } interstitial && interstitial.TryTake(out var isShown))
            InvokeCallback_Interstitial(interstitial, isShown);
    }

    private static void InvokeCallback_ShowRewardedVideo(Request<Code> request, Code code)
    {
        Log.Info($"[Corvane.Admanager.InvokeCallback_ShowRewardedVideo] BEGIN | code: {code}");
        UpdateNotice.ShowFirst(() =>
        {
            s_rewarded = null; // whoever hears it may ask for the next one
            request.Tell(code);
        });
    }

    private static void InvokeCallback_Interstitial(Request<bool> request, bool isShown) =>
        UpdateNotice.ShowFirst(() =>
        {
            // HideInterstitial may have cleared the place while the version popup was open, and a
            // new request may hold it now; that one must stay.
            if (s_interstitial == request)
                s_interstitial = null;
            request.Tell(isShown);
        });

    /// <summary>
    /// After an advert is a good moment to say that there is a newer version. Whatever the player does then, the result is told.
    /// </summary>
    private static class UpdateNotice
    {
        public static void ShowFirst(Action tell)
        {
            var (least, store) = (RemoteConfig.ADS_NR.RemoteConfigAsString(), RemoteConfig.USPATH_A.RemoteConfigAsString());
            // No popup comes if either value is empty or 0, if the version is not older, or if
            // IsIBID holds for the device; the result is then told at once, in the same frame.
            if (
                least is "" or "0"
                || store is "" or "0"
                || !IsOlder(Application.Version, least)
                || AppUpdateNotifyManager.IsIBID(Device.Id)
            )
            {
                tell();
                return;
            }
            Action? once = tell;
            AppUpdateNotifyManager.ShowPopup(
                RemoteConfig.MVF_ON.RemoteConfigAsString() == "1",
                result =>
                {
                    if (result == AppUpdateNotifyManager.EResult.Update)
                        Application.OpenLink(store);
                    Guard.TellOnce(ref once); // a forced notice stays, and tells each press
                }
            );
        }
    }

    /// <summary>A part that is no number counts as newer than any.</summary>
    internal static bool IsOlder(string version, string least)
    {
        var (own, other) = (version.Split('.'), least.Split('.'));
        // Compares the parts as numbers, and the first difference decides: 1.9.0 against 1.10.0
        // comes to 9 < 10 and is older, where comparing text would say newer. Parts beyond those
        // of least are not looked at, so 1.2.5 is not older than 1.2.
        for (var i = 0; i < other.Length; i++)
        {
            if (i >= own.Length)
                return false;
            if (!int.TryParse(own[i], out var a) || !int.TryParse(other[i], out var b))
                return true;
            if (a != b)
                return a < b;
        }
        return false;
    }
}
