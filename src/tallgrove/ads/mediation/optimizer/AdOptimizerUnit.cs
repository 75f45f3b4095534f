/*
 * Keeps one advert id loaded. The constructor starts the first load; after that Hear drives it,
 * with a failure leading to a longer wait and a closed or failed show to a fresh start. Load
 * decides whether and how long to wait, and the routine OnLoad counts _waitSeconds down and then
 * asks the owner. Load may change _waitSeconds while OnLoad is running, so the two share one wait
 * and one task.
 */
using System.Collections;

namespace Tallgrove.Ads;

/// <summary>
/// One of several adverts of a kind that stand ready side by side. It loads by itself, and waits longer after each failure.
/// </summary>
public abstract class AdOptimizerUnit
{
    private const double STEP = 0.1;

    private readonly MediationOptimizerAdapter _owner;
    private readonly IAdNetwork _network;
    private readonly EAdFormat _format;

    /// <summary>The first load has begun.</summary>
    private bool _isFirstLoad;
    private Routine? _loadTask;
    private double _waitSeconds;
    private double _startInterval;
    private int _retryAttempt;

    /// <summary>What the loaded one would bring.</summary>
    public double Revenue { get; set; }
    public AdOptimizerConfig AdConfig { get; }
    public bool IsLoaded => AdConfig.UnitId.Length > 0 && _network.IsReady(_format, AdConfig.UnitId);

    private MediationOptimizerAdapter.LogType LogType => MediationOptimizerAdapter.LogTypeOf(AdConfig.Type);

    protected AdOptimizerUnit(AdOptimizerConfig config, EAdFormat format, MediationOptimizerAdapter owner, IAdNetwork network)
    {
        (AdConfig, _format, _owner, _network, _startInterval) = (config, format, owner, network, config.StartInterval);
        // The network's key is the opposite of AutoRetries, hence the swapped words. It has to be
        // set before the first load below.
        var areRetriesOff = config.AutoRetries ? "false" : "true";
        MediationOptimizerAdapter.AddLog(LogType, $"disable_auto_retries, {config.UnitId}, {areRetriesOff}");
        network.SetExtra(config.UnitId, "disable_auto_retries", areRetriesOff);
        Load(force: true);
    }

    /// <param name="force">It was shown: the waits begin anew. Whoever has given up stays so.</param>
    public void Load(bool force)
    {
        // With RetryCount 3 and a start at 1, failures raise _retryAttempt to 2, 3 and 4, and a
        // new load follows each. The fourth makes it 5, and as 5 - 1 is more than 3 the unit
        // stops.
        if (
            AdConfig.UnitId.Length == 0
            || IsLoaded
            || AdConfig.RetryCount != -1 && _retryAttempt - AdConfig.StartRetryAttempt > AdConfig.RetryCount
        )
            return;
        // The tuple reads _startInterval before clearing it, so only the first forced load waits
        // it out and later ones begin at once. After a failure the wait is a power of two: attempt
        // 3 gives 8 s, a cap of 6 at most 64 s, and the first of a list, capped at -1, stays at
        // half a second.
        if (force)
            (_waitSeconds, _retryAttempt, _startInterval) = (_startInterval, AdConfig.StartRetryAttempt, 0);
        else
            _waitSeconds = Math.Pow(2, Math.Min(AdConfig.MaxRetryAttempt, _retryAttempt));
        // A task that is still waiting picks up the new _waitSeconds by itself. A second one would
        // ask for the same id twice.
        if (_loadTask is null or { IsOver: true })
            _loadTask = App.Coroutine(OnLoad());
    }

    /// <summary>In real time. A wait can grow or shrink on its way.</summary>
    private IEnumerator OnLoad()
    {
        MediationOptimizerAdapter.AddLog(LogType, $"Wait Time, {AdConfig.UnitId}, {_waitSeconds * 1000}");
        for (var last = Time.Real; _waitSeconds > 0; )
        {
            yield return null;
            if (Time.Real - last < STEP)
                continue;
            _waitSeconds -= Time.Real - last;
            last = Time.Real;
        }
        MediationOptimizerAdapter.AddLog(LogType, $"Load, {AdConfig.UnitId}");
        // True for the first load only, since the field is set right after.
        var mayBid = !_isFirstLoad;
        _isFirstLoad = true;
        _owner.RequestLoad(_format, AdConfig.UnitId, mayBid);
    }

    public void Show(string placement)
    {
        _owner.Show(_format, AdConfig.UnitId, placement);
        // The price belonged to the advert just used. The next Loaded brings a new one.
        Revenue = 0;
    }

    public void Hear(EAdNews news, AdInfo ad)
    {
        switch (news)
        {
            case EAdNews.Loaded:
                Revenue = ad.Revenue;
                break;
            case EAdNews.LoadFailed:
                // Raised before Load, so this failure already lengthens the wait.
                _retryAttempt++;
                Load(force: false);
                break;
            case EAdNews.DisplayFailed or EAdNews.Hidden:
                Load(force: true);
                break;
        }
    }
}

/// <summary>
/// The format given here must match config.Type: loads and shows go by the format, while the
/// adapter chooses units and passes on news by the type.
/// </summary>
public sealed class AdOptimizerInterstitial_Mediation(AdOptimizerConfig config, MediationOptimizerAdapter owner, IAdNetwork network)
    : AdOptimizerUnit(config, EAdFormat.Interstitial, owner, network);

public sealed class AdOptimizerRewarded_Mediation(AdOptimizerConfig config, MediationOptimizerAdapter owner, IAdNetwork network)
    : AdOptimizerUnit(config, EAdFormat.Rewarded, owner, network);
