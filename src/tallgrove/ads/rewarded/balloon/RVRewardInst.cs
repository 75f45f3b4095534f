namespace Tallgrove.Ads;

/// <summary>
/// The time of the balloons: one comes, waits for a while, and the next takes its time. It runs only while somebody calls
/// <see cref="Update"/>.
/// </summary>
public sealed class RVRewardInst(float startWaitDuration, float activeDuration, Func<AdSupplyCurrencyDef?> choose, AdSupplyJitter.Range? rewardJitter,
    AdSupplyJitter.Range? intervalJitter)
{
    public enum EState { InitialWait = 1, Displaying = 3, Interval = 4 }

    private const float LEAST_WAIT = 1; // the next choice must not come in the same frame again and again

    private float _elapsed;
    private float _waitDuration = Math.Max(startWaitDuration, LEAST_WAIT);

    public EState State { get; private set; } = EState.InitialWait;
    public bool IsActive => State == EState.Displaying;
    public float SecondsLeft => Math.Max(0, activeDuration - _elapsed);
    public float ActiveElapsedPercent => activeDuration <= 0 ? 1 : Math.Clamp(_elapsed / activeDuration, 0, 1);
    public ECurrencyType RewardCurrencyType { get; private set; } = ECurrencyType.Unknown;
    public int RewardCurrenctAmount { get; private set; }

    /// <returns>Whether a balloon has just come or gone.</returns>
    public bool Update(float seconds)
    {
        _elapsed += seconds;
        if (_elapsed < (IsActive ? activeDuration : _waitDuration))
            return false;
        if (IsActive)
            CompleteDisplay();
        else
            Choose();
        return true;
    }

    /// <summary>It has been paid, or its time is over.</summary>
    public void CompleteDisplay()
    {
        if (IsActive)
            Begin(EState.Interval);
    }

    private void Choose()
    {
        var session = StaticsAdSupplyCurrencySession.GetSessionDefByCount(UserManager.GetTotalSessionCount());
        _waitDuration = Math.Max(LEAST_WAIT, (session?.RVNextShowTime ?? activeDuration) * (intervalJitter is { } interval ? AdSupplyJitter.GetRate(interval) : 1));
        if (session is null || choose() is not { } def)
        {
            Begin(EState.Interval);
            return;
        }
        var amount = Math.Max(1, def.GetRandomAmount());
        amount = Math.Max(amount, (int)MathF.Round(amount * session.RewardMultiplier));
        (RewardCurrencyType, RewardCurrenctAmount) = (def.CurrencyTypeEnum, rewardJitter is { } range ? AdSupplyJitter.GetRewardAmount(amount, range) : amount);
        Begin(EState.Displaying);
    }

    private void Begin(EState state) => (State, _elapsed) = (state, 0);
}
