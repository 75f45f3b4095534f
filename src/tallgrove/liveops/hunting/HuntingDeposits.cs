/*
 * Two static links through which other code reaches the running hunt without holding it. The hunt
 * registers its callbacks when it begins and clears them when it is forgotten. In between, calls
 * are passed on; without callbacks they do nothing, and the multiplier is 1.
 */
namespace Tallgrove.LiveOps;

/// <summary>Lets the hunting event multiply what is brought home.</summary>
public static class HuntingNestDepositGate
{
    private static Func<ECurrencyType, int>? _mul;
    private static Action? _onNestDepositPersist;

    /// <summary>
    /// Runs on the first use of the class, so a restart drops callbacks that would otherwise keep
    /// the former hunt alive.
    /// </summary>
    static HuntingNestDepositGate() => Restart.Register(Clear);

    public static void Register(Func<ECurrencyType, int> mul) => _mul = mul;

    public static void RegisterNestDepositPersist(Action onPersist) => _onNestDepositPersist = onPersist;

    public static void Clear() => (_mul, _onNestDepositPersist) = (null, null);

    /// <summary>
    /// 1 leaves a deposit as it is, so callers can multiply without asking whether a hunt is on.
    /// </summary>
    public static int Mul(ECurrencyType type) => _mul?.Invoke(type) ?? 1;

    public static void NotifyNestDepositPersist() => _onNestDepositPersist?.Invoke();
}

/// <summary>Tells the hunting event where its currency came from.</summary>
public static class HuntingEventCurrencyEarnBridge
{
    private static Action<ECurrencyType, int, int>? _onNestSplit;
    private static Action<int>? _onAdSupply;
    private static Action<int, EShopCategory>? _onIap;

    static HuntingEventCurrencyEarnBridge() => Restart.Register(Clear);

    public static void Register(Action<ECurrencyType, int, int> onNestSplit, Action<int> onAdSupply, Action<int, EShopCategory> onIap) =>
        (_onNestSplit, _onAdSupply, _onIap) = (onNestSplit, onAdSupply, onIap);

    public static void Clear() => (_onNestSplit, _onAdSupply, _onIap) = (null, null, null);

    public static void RecordNestSplit(ECurrencyType currencyType, int baseCargo, int mul)
    {
        // Amounts or multipliers below 1 are dropped here, so the callback gets positive numbers.
        if (baseCargo >= 1 && mul >= 1)
            _onNestSplit?.Invoke(currencyType, baseCargo, mul);
    }

    public static void RecordAdSupply(int amount)
    {
        if (amount >= 1)
            _onAdSupply?.Invoke(amount);
    }

    public static void RecordIap(int amount, EShopCategory shopCategory)
    {
        if (amount >= 1)
            _onIap?.Invoke(amount, shopCategory);
    }
}
