namespace Tallgrove.Ads;

/// <summary>
/// The time of a balloon. That of the currencies comes by itself, waits for a while, and the next takes its time. Any other comes with
/// <see cref="BeginEtcDisplay"/>. The time runs only while somebody calls <see cref="Update"/>.
/// </summary>
public sealed class RVRewardInst
{
    public enum EState
    {
        Stopped = 0,
        InitialWait = 1,
        Displaying = 3,
        Interval = 4,
    }

    private const float LEAST_WAIT = 1; // the next choice must not come in the same frame again and again

    private readonly Func<AdSupplyCurrencyDef?>? _choose;
    private readonly AdSupplyJitter.Range? _rewardJitter;
    private readonly AdSupplyJitter.Range? _intervalJitter;
    private float _elapsed;
    private float _baseWait;
    private float _wait;
    private float _nextInterval;

    /// <summary>For balloons that somebody else brings.</summary>
    public RVRewardInst() { }

    /// <param name="choose">What the next one brings. None: it does not come, and its time passes all the same.</param>
    /// <param name="rewardJitter">None: the table decides, without an experiment.</param>
    public RVRewardInst(
        float startWaitDuration,
        float activeDuration,
        Func<AdSupplyCurrencyDef?> choose,
        AdSupplyJitter.Range? rewardJitter,
        AdSupplyJitter.Range? intervalJitter
    )
    {
        (ActiveDuration, _choose, _rewardJitter, _intervalJitter) = (activeDuration, choose, rewardJitter, intervalJitter);
        Wait(EState.InitialWait, startWaitDuration);
    }

    public EState State { get; private set; }
    public bool IsActive => State == EState.Displaying;
    public float ActiveDuration { get; private set; }
    public float SecondsLeft => Math.Max(0, ActiveDuration - _elapsed);
    public float ActiveElapsedPercent => ActiveDuration <= 0 ? 1 : Math.Clamp(_elapsed / ActiveDuration, 0, 1);
    public ECurrencyType RewardCurrencyType { get; private set; } = ECurrencyType.Unknown;
    public int RewardCurrenctAmount { get; private set; }

    /// <summary>What it would have been without the experiment: the amount, and the time before this balloon.</summary>
    public int BaseRewardAmount { get; private set; }
    public float BaseIntervalSec { get; private set; }
    public float IntervalSec { get; private set; }

    /// <returns>Whether a balloon has just come or gone.</returns>
    public bool Update(float seconds)
    {
        if (State == EState.Stopped || (_elapsed += seconds) < (IsActive ? ActiveDuration : _wait))
            return false;
        if (IsActive)
            CompleteDisplay();
        else if (_choose is not null)
            RequestShow(_choose);
        else
            State = EState.Stopped;
        return true;
    }

    /// <param name="intervalDuration">Until another may come.</param>
    /// <returns>False: one is there, or it is too soon.</returns>
    public bool BeginEtcDisplay(float activeDuration, float intervalDuration)
    {
        if (State != EState.Stopped)
            return false;
        (State, _elapsed, ActiveDuration, _nextInterval) = (EState.Displaying, 0, activeDuration, intervalDuration);
        return true;
    }

    /// <summary>It has been paid, or its time is over.</summary>
    public void CompleteDisplay()
    {
        if (IsActive)
            Wait(EState.Interval, _nextInterval);
    }

    private void RequestShow(Func<AdSupplyCurrencyDef?> choose)
    {
        (BaseIntervalSec, IntervalSec) = (_baseWait, _wait);
        var session = StaticsAdSupplyCurrencySession.GetSessionDefByCount(SessionTimeTracker.GetSessionCount());
        _nextInterval = session?.RVNextShowTime ?? 0;
        if (session is null || choose() is not { } def)
        {
            Wait(EState.Interval, _nextInterval);
            _elapsed = -ActiveDuration;
            return;
        }
        BaseRewardAmount = AdSupplyJitter.GetBaseRewardAmount(def.AmountMin, def.AmountMax, session.RewardMultiplier);
        var amount = Math.Max(1, def.GetRandomAmount());
        RewardCurrenctAmount = _rewardJitter is { } range
            ? AdSupplyJitter.GetRewardAmount(BaseRewardAmount, range)
            : Math.Max(amount, (int)MathF.Round(amount * session.RewardMultiplier));
        (RewardCurrencyType, State, _elapsed) = (def.CurrencyTypeEnum, EState.Displaying, 0);
    }

    private void Wait(EState state, float seconds)
    {
        State = state;
        _elapsed = 0;
        _baseWait = seconds;
        _wait = Math.Max(LEAST_WAIT, _intervalJitter is { } range ? AdSupplyJitter.GetInterval(seconds, range) : seconds);
    }
}
