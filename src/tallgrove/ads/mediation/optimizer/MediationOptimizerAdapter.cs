/*
 * Chooses among the loaded units of a kind the one with the highest revenue and reports to the
 * caller how its show ended. OnReady builds the units from remote lists, and each begins to load
 * as it is created. A show opens a Request, which either goes to the best unit at once, waits for
 * a load, or is cancelled. News comes in through OnInterstitial and OnRewarded, which first pass
 * it to the unit and then end the request. At most one request is open at a time, over both kinds
 * together.
 */
using System.Collections;
using System.Globalization;
using AdType = Tallgrove.Ads.AdOptimizerConfig.AdType;

namespace Tallgrove.Ads;

/// <summary>Several adverts of each kind stand ready, and the one that pays most is shown.</summary>
public sealed partial class MediationOptimizerAdapter(IAdNetwork network, IBidNetwork? bidder) : MediationAdapterBase(network, bidder)
{
    private const float TIME_OUT = 5;

    /// <summary>Somebody who has asked for an advert, and whether it is still awaited or on the screen already.</summary>
    private sealed class Request<T>
    {
        public Action<T>? Callback;
        public string Placement = "";
        public bool IsPending;
        public bool IsWaiting;
        public Routine? TimeOut;

        public void Begin(Action<T>? callback, string placement) => (Callback, Placement, IsPending) = (callback, placement, true);

        /// <summary>
        /// Hands the callback out and clears it, so it can be told only once and a new request may
        /// begin from within it. The clock is released too, or it could cancel the next request.
        /// Placement is left as it was, because the show after a wait still reads it.
        /// </summary>
        public Action<T>? End()
        {
            var callback = Callback;
            App.ReleaseCoroutine(ref TimeOut);
            (Callback, IsPending, IsWaiting) = (null, false, false);
            return callback;
        }
    }

    private readonly Request<bool> _interstitial = new();
    private readonly Request<AdManager.Code> _rewarded = new();
    private OrderedDictionary<string, AdOptimizerUnit>? _optimizerUnits;
    private bool _isRewarded;

    public override bool IsInterstitialReady => BestOf(AdType.Interstitial) is not null;
    public override bool IsRewardedVideoReady => BestOf(AdType.Rewarded) is not null;

    /// <summary>
    /// False before OnReady and while a request of either kind waits or is on the screen. The
    /// caller is then told of failure at once.
    /// </summary>
    private bool CanAsk => _optimizerUnits is not null && !_interstitial.IsPending && !_rewarded.IsPending;

    protected override void OnReady()
    {
        Instance = this;
        AddLog(LogType.All, "Initialized");
        _optimizerUnits = [];
        // The rewarded list goes first, and this order counts: an id in both lists becomes a
        // rewarded unit, and when BestOf looks at both kinds, the rewarded one wins at equal
        // revenue.
        ConfigureAdOptimizer(GetRemoteConfigValue(RemoteConfig.AD_OPTIMIZER_AOS_REWARD), AdType.Rewarded);
        ConfigureAdOptimizer(GetRemoteConfigValue(RemoteConfig.AD_OPTIMIZER_AOS_INTER), AdType.Interstitial);
    }

    private void ConfigureAdOptimizer(string ids, AdType type)
    {
        // An empty list still yields one entry with an empty id. Its unit never loads and never
        // counts as loaded.
        var configs = AdOptimizerConfig.Read(
            ids,
            type,
            ParseRemoteConfigValue(RemoteConfig.AD_OPTIMIZER_RETRY_COUNT),
            ParseRemoteConfigValue(RemoteConfig.AD_OPTIMIZER_RETRY_ATTEMPT_START),
            ParseRemoteConfigValue(RemoteConfig.AD_OPTIMIZER_RETRY_ATTEMPT_MAX)
        );
        foreach (var config in configs)
        {
            AddLog(LogTypeOf(type), $"{type}, {config.UnitId}");
            if (_optimizerUnits!.ContainsKey(config.UnitId))
                Logger.Warning(nameof(ConfigureAdOptimizer), $"The id {config.UnitId} stands twice in the lists; the first counts.");
            else
                _optimizerUnits[config.UnitId] =
                    type == AdType.Rewarded
                        ? new AdOptimizerRewarded_Mediation(config, this, Network)
                        : new AdOptimizerInterstitial_Mediation(config, this, Network);
        }
    }

    private static string GetRemoteConfigValue(string key) => DataBase.Get<RemoteConfig>(key)?.value ?? "";

    /// <summary>
    /// AdOptimizerConfig.Read takes -1 as no limit for the retry count, and as a sign to use its
    /// own figures for the start and the highest attempt.
    /// </summary>
    private static int ParseRemoteConfigValue(string key) => GetRemoteConfigValue(key).IntValue(-1);

    /// <summary>The one that pays most, of those that are loaded.</summary>
    /// <param name="type">None: of both kinds.</param>
    private AdOptimizerUnit? BestOf(AdType? type)
    {
        AdOptimizerUnit? best = null;
        for (var i = 0; i < _optimizerUnits?.Count; i++)
        {
            var unit = _optimizerUnits.GetAt(i).Value;
            // Comparing with a missing best gives false, so the negation accepts the first loaded
            // unit even at revenue 0. Later ones must pay strictly more: of 0.02, 0.05 and 0.05
            // the second is chosen.
            if ((type ?? unit.AdConfig.Type) == unit.AdConfig.Type && unit.IsLoaded && !(unit.Revenue <= best?.Revenue))
                best = unit;
        }
        return best;
    }

    private void Load(AdType type, string adUnitId)
    {
        AddLog(LogTypeOf(type), $"{type} Load, {(adUnitId.Length == 0 ? "ALL" : adUnitId)}");
        for (var i = 0; i < _optimizerUnits?.Count; i++)
        {
            var unit = _optimizerUnits.GetAt(i).Value;
            // An empty id means all units of the type. A given id is matched alone, whatever its
            // type.
            if (adUnitId.Length == 0 ? unit.AdConfig.Type == type : unit.AdConfig.UnitId == adUnitId)
                unit.Load(force: false);
        }
    }

    // ---- between two things

    public override void LoadInterstitial(string adUnitId) => Load(AdType.Interstitial, adUnitId);

    public override void ShowInterstitial(Action<bool>? callback, string interstitialPlacement, bool waitUntilLoaded, float timeOut)
    {
        if (!CanAsk)
        {
            Guard.TellAll(callback, false);
            return;
        }
        var best = BestOf(AdType.Interstitial);
        AddLog(LogType.I, $"Interstitial Show, {best?.AdConfig.UnitId}");
        _interstitial.Begin(callback, interstitialPlacement);
        if (best is not null)
            best.Show(interstitialPlacement);
        else if (waitUntilLoaded)
            Wait(_interstitial, timeOut, AdType.Interstitial, CancelInterstitial);
        else
            CancelInterstitial();
    }

    /// <summary>
    /// Drops the request without telling its callback, unlike CancelInterstitial.
    /// </summary>
    public override void HideInterstitial() => _interstitial.End();

    public override void CancelInterstitial() => Guard.TellAll(_interstitial.End(), false);

    private void Wait<T>(Request<T> request, float seconds, AdType type, Action giveUp)
    {
        // From now on a Loaded of this kind ends the wait and shows the advert. If none comes,
        // giveUp ends the request after the given seconds.
        request.IsWaiting = true;
        Load(type, "");
        App.SwapCoroutine(ref request.TimeOut, Co_Wait());

        IEnumerator Co_Wait()
        {
            yield return CoroutineUtil.WaitForSeconds(seconds);
            giveUp();
        }
    }

    protected override void OnInterstitial(EAdNews news, AdInfo ad)
    {
        // The unit must hear the news first: a Loaded sets its Revenue, and the show below chooses
        // by that.
        Forward(AdType.Interstitial, news, ad);
        switch (news)
        {
            case EAdNews.Loaded when _interstitial.IsWaiting:
                // Arguments are evaluated from left to right, so End has closed the old request by
                // the time the show checks CanAsk; otherwise it would refuse. The new show takes
                // the best loaded unit, which need not be the one that has just loaded.
                ShowInterstitial(_interstitial.End(), _interstitial.Placement, waitUntilLoaded: false, TIME_OUT);
                break;
            // The condition belongs to this label alone. While somebody waits, the first failed
            // load of any unit ends the wait; a failed display ends the request in any case.
            case EAdNews.LoadFailed when _interstitial.IsWaiting:
            case EAdNews.DisplayFailed:
                CancelInterstitial();
                break;
            case EAdNews.Hidden:
                Guard.TellAll(_interstitial.End(), true);
                User.LastAdTime = Time.LocalNow;
                break;
        }
    }

    /// <summary>To the one of this id, if it is of this kind.</summary>
    private void Forward(AdType type, EAdNews news, AdInfo ad)
    {
        AddLog(LogTypeOf(type), string.Create(CultureInfo.InvariantCulture, $"{type} {news}, {ad.UnitId}, {ad.Revenue}"));
        // News of an unknown id, or of one held by the other kind, is logged and goes to no unit.
        if (_optimizerUnits?.GetValueOrDefault(ad.UnitId) is { } unit && unit.AdConfig.Type == type)
            unit.Hear(news, ad);
    }

    // ---- for a reward

    public override void ShowRewardedVideo(Action<AdManager.Code>? callback, string placement, bool waitUntilLoaded, float timeOut)
    {
        if (!CanAsk)
        {
            Guard.TellAll(callback, AdManager.Code.FAIL);
            return;
        }
        var best = BestOf(AdType.Rewarded);
        AddLog(LogType.R, $"Rewarded Show, {best?.AdConfig.UnitId}");
        // A reward from an earlier video must not count for this one.
        _isRewarded = false;
        _rewarded.Begin(callback, placement);
        if (best is not null)
            best.Show(placement);
        else if (waitUntilLoaded)
            Wait(_rewarded, timeOut, AdType.Rewarded, () => CancelRewardedVideo(AdManager.Code.TIME_OUT));
        else
            CancelRewardedVideo(AdManager.Code.FAIL);
    }

    /// <summary>One that comes between can earn the reward, too.</summary>
    public override void ShowHighestRevenueAd(Action<AdManager.Code>? callback, string placement, bool waitUntilLoaded, float timeOut)
    {
        var best = BestOf(null);
        LogRevenues();
        AddLog(LogType.R, $"Highest Revenue Ad, {best?.AdConfig.UnitId}");
        // Nothing loaded means failure at once, even with waitUntilLoaded. Otherwise the show
        // called below searches again within its kind and finds the same unit, as the best of all
        // is also the best of its kind.
        if (best is null)
            Guard.TellAll(callback, AdManager.Code.FAIL);
        else if (best.AdConfig.Type == AdType.Rewarded)
            ShowRewardedVideo(callback, placement, waitUntilLoaded, timeOut);
        else
            ShowInterstitial(
                isShown => callback?.Invoke(isShown ? AdManager.Code.REWARED : AdManager.Code.FAIL),
                placement,
                waitUntilLoaded,
                timeOut
            );
    }

    private void CancelRewardedVideo(AdManager.Code code) => Guard.TellAll(_rewarded.End(), code);

    protected override void OnRewarded(EAdNews news, AdInfo ad)
    {
        Forward(AdType.Rewarded, news, ad);
        switch (news)
        {
            // A failed load does not end the wait here: other units may still deliver until the
            // clock runs out with TIME_OUT.
            case EAdNews.Loaded when _rewarded.IsWaiting:
                ShowRewardedVideo(_rewarded.End(), _rewarded.Placement, waitUntilLoaded: false, TIME_OUT);
                break;
            case EAdNews.DisplayFailed:
                CancelRewardedVideo(AdManager.Code.LOAD_FAIL);
                break;
            case EAdNews.Rewarded:
                // Only noted, as the advert is still on the screen. The callback is told at
                // Hidden, so the reward has to be reported before that.
                _isRewarded = true;
                break;
            case EAdNews.Hidden:
                // REWARED if a reward came during this show, SUCCESS if the video was closed
                // without one. The video is counted either way.
                CancelRewardedVideo(_isRewarded ? AdManager.Code.REWARED : AdManager.Code.SUCCESS);
                CountVideo();
                break;
        }
    }
}
