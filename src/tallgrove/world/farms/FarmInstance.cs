/*
 * Runs one farm: how much lies in its barn, what it earns, and what its levels and upgrades cost.
 * The lasting state is in FarmSaveSegment; the table rows for the present and the next step are
 * cached by LookUp, which must run after every change of level or grade. Tick turns the time since
 * the last call into stock, and TryCollect pays out whole units. TryLevelUp and TryUpgrade pay
 * first, then write the new step, look up and tick. Views read it all through IFarmViewData.
 */
namespace Tallgrove.World;

/// <summary>A farm, for whoever shows it.</summary>
public interface IFarmViewData
{
    int ID { get; }
    double LastUpdateValue { get; }
    ECurrencyType CurrencyType { get; }
    int Level { get; }
    int Multiplier { get; }
    int CurrentMultiplier { get; }
    CostInfo NextLevelUpCost { get; }
    CostInfo NextLevelUpSubCost { get; }
    bool HasNextLevel { get; }
    float IncreaseValuePerSec { get; }
    int MaxValue { get; }
    int TotalUpgradeCNTInLV { get; }
    int GetUpgradeLevel(EFarmUpgradeType type);
    float NextUpgradeValue(EFarmUpgradeType type);
    CostInfo NextUpgradeCost(EFarmUpgradeType type);
    bool HasNextUpgrade(EFarmUpgradeType type);

    /// <summary>There is another upgrade, but only after the next star.</summary>
    bool WaitsForStar(EFarmUpgradeType type);
    Sprite? LoadTrimmingIcon();
    Sprite? LoadTierIcon();
    Sprite? LoadUpgradeIcon(EFarmUpgradeType type);
}

/// <summary>Fills a barn with one currency, also while the game is closed, until it is full.</summary>
public sealed class FarmInstance : IFarmViewData
{
    /// <summary>From this share of the barn on a harvest counts as large.</summary>
    private const float INTERVAL_AD_TRIGGER_MIN_VALUE_RATIO = 0.05f;

    /// <summary>
    /// Stands for "nothing more to buy"; the amount of -1 keeps it apart from a price of 0.
    /// </summary>
    private static readonly CostInfo s_noCost = new(ECurrencyType.Meat, -1);

    /// <summary>
    /// Gathers what is spent here until SendSpendAnalytics closes the account.
    /// </summary>
    private readonly AnalyticsHelper.ResourcesMeaningful.SpendAnalyticsSender _spent;
    /// <summary>
    /// Level, grades, stock and time are written straight into this segment; the farm keeps no
    /// second copy.
    /// </summary>
    private readonly FarmSaveSegment _segment;
    private readonly FarmDef _def;
    private FarmLevelDef? _levelDef;
    private FarmLevelDef? _nextLevelDef;
    /// <summary>
    /// For each type the row of the present grade and the row one grade higher; either is null when
    /// the table has none.
    /// </summary>
    private readonly Dictionary<EFarmUpgradeType, (FarmUpgradeDef? Now, FarmUpgradeDef? Next)> _upgradeDef = [];

    /// <summary>While it fills, in each frame: what lies in the barn, what fits in, and how full it is.</summary>
    public event Action<double, int, float>? OnUpdate;

    /// <summary>After each harvest: whether it was a large one.</summary>
    public event Action<bool>? OnTryTriggerIntervalAd;

    public int ID => _segment.FarmID;
    public int BuildingId => _def.BuildingID;
    public double LastUpdateValue => _segment.LastUpdateValue;
    public ECurrencyType CurrencyType => _def.CurrencyType;
    public int Level => _segment.Level;
    public int TotalUpgradeCNTInLV => _segment.TotalUpgradeCNTInLV;
    /// <summary>
    /// Without a capacity the share is 0, not a division by zero.
    /// </summary>
    public float Fill => MaxValue > 0 ? (float)(LastUpdateValue / MaxValue) : 0;

    /// <summary>None: it never will be, or is already.</summary>
    public double? SecondsUntilFull =>
        IncreaseValuePerSec > 0 && LastUpdateValue < MaxValue ? (MaxValue - LastUpdateValue) / IncreaseValuePerSec : null;

    /// <summary>
    /// The larger of the two values counts, not their sum: an upgrade worth 3 on a level worth 5
    /// gives 5 a second.
    /// </summary>
    public float IncreaseValuePerSec =>
        MathF.Max(Now(EFarmUpgradeType.IncreaseValuePerSec)?.Value ?? 0, _levelDef?.IncreaseValuePerSec ?? 0);
    public int MaxValue => Math.Max((int)MathF.Round(Now(EFarmUpgradeType.MaxValue)?.Value ?? 0), _levelDef?.MaxValue ?? 0);
    /// <summary>
    /// The multiplier of the next level, or of the present one at the top. CurrentMultiplier is
    /// always the present one.
    /// </summary>
    public int Multiplier => (_nextLevelDef ?? _levelDef)?.Multiplier ?? 0;
    public int CurrentMultiplier => _levelDef?.Multiplier ?? 0;
    public bool HasNextLevel => _nextLevelDef is not null;
    public CostInfo NextLevelUpCost => _nextLevelDef?.Cost ?? s_noCost;
    public CostInfo NextLevelUpSubCost => _nextLevelDef?.SubCost ?? s_noCost;

    public FarmInstance(FarmSaveSegment segment, FarmDef def)
    {
        (_segment, _def) = (segment, def);
        _spent = AnalyticsHelper.ResourcesMeaningful.CreateSpendAnalyticsSender(ESpendLocationType.farm, ReportedName);
        // Tick does nothing without a level row, so the rows come first. That first Tick then
        // credits the time the game was closed.
        LookUp();
        Tick();
    }

    public int GetUpgradeLevel(EFarmUpgradeType type) => _segment.GetUpgradeLevel(type);

    /// <summary>
    /// The next grade exists and the farm's level allows it. WaitsForStar covers the case where
    /// only the level is missing.
    /// </summary>
    public bool HasNextUpgrade(EFarmUpgradeType type) => Next(type) is { } next && Level >= next.AvailbleLevel;

    public bool WaitsForStar(EFarmUpgradeType type) => Next(type) is { } next && Level < next.AvailbleLevel;

    public float NextUpgradeValue(EFarmUpgradeType type) => Next(type)?.Value ?? 0;

    public CostInfo NextUpgradeCost(EFarmUpgradeType type) => Next(type)?.Cost ?? s_noCost;

    public Sprite? LoadTrimmingIcon() => Assets.Load<Sprite>(_def.TrimmingIconPath);

    public Sprite? LoadTierIcon() => Assets.Load<Sprite>(_def.TierIconPath);

    public Sprite? LoadUpgradeIcon(EFarmUpgradeType type) =>
        Assets.Load<Sprite>(type == EFarmUpgradeType.MaxValue ? _def.CapacityIconPath : _def.IncomeIconPath);

    /// <summary>As the player reads it: the harvest of a minute.</summary>
    public float GetUpgradeStat(EFarmUpgradeType type) =>
        type switch
        {
            EFarmUpgradeType.Level => Level,
            EFarmUpgradeType.IncreaseValuePerSec => IncreaseValuePerSec * FloatExtension.MIN,
            EFarmUpgradeType.MaxValue => MaxValue,
            _ => 0,
        };

    /// <returns>Whether the barn has just become full.</returns>
    public bool Tick()
    {
        if (_levelDef is null)
            return false;
        var elapsed = GameClock.SecondsSince(_segment.LastUpdateDateTime);
        // Moved on even when the barn is full, so time spent full is not paid out after the next
        // harvest.
        _segment.LastUpdateDateTime = GameClock.Now;
        // An already full barn returns false and tells nobody, so true comes only from the call
        // that fills it.
        if (LastUpdateValue >= MaxValue)
            return false;
        // With 90 of 100 stored, a rate of 2 and 10 seconds gone, 110 is cut to 100 and Tick
        // returns true.
        _segment.LastUpdateValue = Math.Clamp(LastUpdateValue + elapsed * IncreaseValuePerSec, 0, MaxValue);
        TellUpdate();
        return LastUpdateValue >= MaxValue;
    }

    public bool TryCollect()
    {
        // Only whole units are taken: of 12.7 the player gets 12, and 0.7 stays for the next time.
        // The stock is that of the last Tick, as none is made here.
        var amount = (int)Math.Floor(LastUpdateValue);
        if (amount < 1)
            return false;
        _segment.LastUpdateValue -= amount; // first: whoever hears of the harvest finds an empty barn
        _segment.ClaimCount++;
        CurrencyHUD.EnableUseAbsorbFx(true);
        CurrencyHUD.SetDefaultSpreadPoint();
        RewardManager.Receive(ERewardType.Currency, (int)CurrencyType, amount, EEarnLocationType.farm, ReportedName, showAllyPopup: true);
        EventCollector.AddEventCount(EGlobalEventType.Earn_Farm, amount, (int)CurrencyType);
        TellUpdate();
        // The bound belongs to the large ones: with room for 1000, a harvest of 50 counts.
        Guard.TellAll(OnTryTriggerIntervalAd, MaxValue * INTERVAL_AD_TRIGGER_MIN_VALUE_RATIO <= amount);
        return true;
    }

    /// <param name="missing">What the player has too little of. None when something else is in the way.</param>
    public bool TryLevelUp(out List<CostInfo>? missing)
    {
        missing = null;
        // Paying stands last, so nothing is taken when there is no next level or too few upgrades
        // were bought in this one. In both cases missing stays null.
        if (
            _nextLevelDef is not { } next
            || TotalUpgradeCNTInLV < StaticsFarmUpgrade.GetUpgradeCNTByLevel(ID, Level)
            || TryPay([next.Cost, next.SubCost], out missing) is not { } paid
        )
            return false;
        // Kept for the report, because Level reads the segment that the next line changes.
        var previous = Level;
        (_segment.Level, _segment.TotalUpgradeCNTInLV) = (next.Level, 0);
        // Without this the farm would go on earning and offering prices by the old rows. The Tick
        // after it credits the time since the last one at the new rate.
        LookUp();
        Tick();
        AnalyticsHelper.Facility.SendEvent_FarmUpgrade(paid.OpId, ID, "Lv", previous, Level, paid.Result.CostTypeCount);
        return true;
    }

    public bool TryUpgrade(EFarmUpgradeType type, out List<CostInfo>? missing)
    {
        missing = null;
        // HasNextUpgrade also checks the level, so a grade that waits for a star is refused before
        // anything is paid.
        if (!HasNextUpgrade(type) || Next(type) is not { } next || TryPay([next.Cost], out missing) is not { } paid)
            return false;
        var previous = GetUpgradeLevel(type);
        _segment.SetUpgradeLevel(type, next.Grade);
        // Counts towards what TryLevelUp asks for; a new level starts again at 0.
        _segment.TotalUpgradeCNTInLV++;
        LookUp();
        Tick();
        AnalyticsHelper.Facility.SendEvent_FarmUpgrade(
            paid.OpId,
            ID,
            type == EFarmUpgradeType.MaxValue ? "Capacity" : "Income",
            previous,
            next.Grade,
            paid.Result.CostTypeCount
        );
        return true;
    }

    /// <summary>What the player has spent on it since the last time.</summary>
    public void SendSpendAnalytics() => _spent.Finish();

    public void Release()
    {
        // Closes the spending account, then lets go of the listeners, so a released farm holds
        // none of them.
        SendSpendAnalytics();
        (OnUpdate, OnTryTriggerIntervalAd) = (null, null);
    }

    private string ReportedName =>
        CurrencyType switch
        {
            ECurrencyType.Meat => "meat_farm",
            ECurrencyType.Amber => "amber_farm",
            ECurrencyType.PurpleAmber => "purple_amber_farm",
            ECurrencyType.EvolutionStone => "evolution_farm",
            ECurrencyType.MutantMeat => "mutant_farm",
            _ => "",
        };

    /// <summary>
    /// A type that LookUp does not cover, such as Level, gives an empty pair and so null.
    /// </summary>
    private FarmUpgradeDef? Now(EFarmUpgradeType type) => _upgradeDef.GetValueOrDefault(type).Now;

    private FarmUpgradeDef? Next(EFarmUpgradeType type) => _upgradeDef.GetValueOrDefault(type).Next;

    private void TellUpdate() => OnUpdate?.Invoke(LastUpdateValue, MaxValue, Fill);

    private void LookUp()
    {
        StaticsFarmLevel.TryGet(ID, Level, out _levelDef);
        // At the highest level there is no such row, and the null left here is what HasNextLevel
        // reads.
        StaticsFarmLevel.TryGet(ID, Level + 1, out _nextLevelDef);
        foreach (var type in (ReadOnlySpan<EFarmUpgradeType>)[EFarmUpgradeType.IncreaseValuePerSec, EFarmUpgradeType.MaxValue])
        {
            StaticsFarmUpgrade.TryGet(ID, type, GetUpgradeLevel(type), out var now);
            StaticsFarmUpgrade.TryGet(ID, type, GetUpgradeLevel(type) + 1, out var next);
            _upgradeDef[type] = (now, next);
        }
    }

    /// <summary>The price is written with what it buys.</summary>
    /// <returns>None: nothing was paid.</returns>
    private (string OpId, UseResult Result)? TryPay(CostInfo[] costs, out List<CostInfo>? missing)
    {
        // Fills missing for the caller. Use can still fail afterwards, and then the list does not
        // tell why.
        if (!CurrencyManager.CanAffordCost(costs, out missing))
            return null;
        // One id goes into both the payment and the upgrade report, so the two can be matched.
        var opId = AnalyticsHelper.Ids.New();
        // Not saved at once: the level or grade is written only after this returns, and a save in
        // between would hold the payment without what it bought.
        var result = CurrencyManager.Use(
            costs,
            new UseSource(ESpendLocationType.farm, $"{ID}", opId) { SpendType = ECurrencySpendType.Farm },
            isSaveImmediately: false
        );
        if (!result.Success)
            return null;
        // Noted only after the payment went through, so a failed one does not show up as spent.
        foreach (var cost in costs)
            _spent.AddSpendInfo(cost.Type, cost.Amount);
        return (opId, result);
    }
}
