/*
 * Joins static definitions with saved segments, and answers what can be asked about a region or a
 * team: state, remaining time, duration, price and rewards. Both classes read through to their
 * segment instead of keeping copies, so a change to the segment shows at the next read. Nothing
 * here moves a journey on by itself. The manager does that by storing rewards in the segment, and
 * GetState follows from what it finds there.
 */
namespace Tallgrove.Progress;

public enum EExpeditionRegionState
{
    RegionLocked = 0,
    Available = 1,
    DailyExhausted = 2,
}

/// <summary>On its way, or back with presents.</summary>
public enum EExpeditionSlotState
{
    Empty = 0,
    InProgress = 1,
    RewardConfirmed = 2,
}

/// <summary>A place as the player knows it.</summary>
public sealed class ExpeditionRegionInfo(ExpeditionRegionDef def, ExpeditionRegionSegment segment, ZoneDef zone)
{
    /// <summary>
    /// Stands for "no limit", both as the daily limit and as what remains of it. Test the remainder
    /// against 0, not for being below 1. With a real limit it cannot fall below 0: limit 3 and 5
    /// journeys counted gives 0.
    /// </summary>
    public const int DAILY_UNLIMITED_COUNT = -1;
    /// <summary>
    /// Must match the clamp in CalculateExpeditionDurationSec, where the surplus is full at twice
    /// the required power.
    /// </summary>
    private const float DEFAULT_MAX_POWER_RATIO = 2;

    public int RegionId => def.ID;
    public int RegionKey => def.RegionKey;
    public int ZoneId => def.ZoneId;
    public int Chapter => zone.Chapter;
    public int Stage => zone.Stage;

    /// <summary>What the player reads.</summary>
    public string LocaleKey => def.RegionName;

    /// <summary>What reports call it.</summary>
    public string Name => zone.Name;
    public int RequiredPower => def.RequiredPower;
    public int BaseDurationSec => def.BaseDurationSec;
    public int RewardGroupId => def.RewardGroupId;
    public int UnlockConditionType => def.UnlockConditionType;
    public int UnlockConditionParam => def.UnlockConditionParam;
    public int UnlockConditionValue => def.UnlockConditionValue;
    public int QuestProgress => segment.QuestProgress;
    public bool IsRegionUnlocked => segment.Unlocked;
    /// <summary>
    /// A type or value below 1 leaves nothing to fulfil. The manager opens such a region when it
    /// creates the infos, without listening for events.
    /// </summary>
    public bool IsImmediateUnlockRegion => UnlockConditionType < 1 || UnlockConditionValue < 1;

    /// <summary>
    /// Locked wins over exhausted. An unlimited region has -1 left, not 0, and so stays Available.
    /// </summary>
    public EExpeditionRegionState GetState() =>
        !IsRegionUnlocked ? EExpeditionRegionState.RegionLocked
        : GetRemainDailyCount() == 0 ? EExpeditionRegionState.DailyExhausted
        : EExpeditionRegionState.Available;

    /// <summary>What opens it. Empty when nothing is missing.</summary>
    public string GetUnlockQuestDescription()
    {
        if (IsImmediateUnlockRegion)
            return "";
        // Without a quest view the text is empty as well, so an empty text does not prove that the
        // region is open.
        if (StaticsQuestView.Get(UnlockConditionType) is { } view)
            return QuestHelper.Describe(view, (EGlobalEventType)UnlockConditionType, UnlockConditionParam, UnlockConditionValue);
        Log.Warning(
            $"[{nameof(ExpeditionRegionInfo)} - {nameof(GetUnlockQuestDescription)}] QuestViewDef is null. (RegionId: {RegionId}, UnlockConditionType: {UnlockConditionType})"
        );
        return "";
    }

    public static int GetDailyLimit() => DefineHelper.GetDefineInt(StaticDefine.EXPEDITION_DAILY_LIMIT);

    /// <summary>How many teams may still leave today.</summary>
    public int GetRemainDailyCount() =>
        GetDailyLimit() is not DAILY_UNLIMITED_COUNT and var limit ? Math.Max(0, limit - segment.DailyCount) : DAILY_UNLIMITED_COUNT;

    /// <summary>Twice the power that is asked for saves the most time. More saves no more.</summary>
    public float CalculateExpeditionDurationSec(float teamPower)
    {
        // Keeps the division below from meeting a zero, and gives a team that is too weak the full
        // duration.
        if (RequiredPower < 1 || teamPower < RequiredPower)
            return BaseDurationSec;
        // Required 100, team 150, base 3600 and a rate of 0.4: the surplus is 0.5, the cut 0.2,
        // the result 2880 seconds. The clamp on the rate keeps the duration from going below zero.
        var surplus = Math.Clamp(teamPower / RequiredPower - 1, 0, 1);
        return (1 - surplus * Math.Clamp(DefineHelper.GetDefineFloat(StaticDefine.EXPEDITION_MAX_TIME_REDUCTION_RATE), 0, 1))
            * BaseDurationSec;
    }

    public DateTime CalculateExpeditionEndTimestamp(float teamPower) => GameClock.Now.AddSeconds(CalculateExpeditionDurationSec(teamPower));

    public bool IsMaxExpeditionTimeReductionReached(float teamPower) =>
        RequiredPower >= 1 && teamPower / RequiredPower >= DEFAULT_MAX_POWER_RATIO;

    /// <summary>A little of everything that there is.</summary>
    public List<RewardInfo> BuildRewardInfosForReceive()
    {
        // Rolls anew at each call, so the caller has to store the result. An unknown reward group
        // gives an empty list, which TryConfirmSlotRewards takes as a failure.
        var rewards = new List<RewardInfo>();
        foreach (var row in StaticsExpeditionReward.GetGroup(RewardGroupId) ?? Enumerable.Empty<ExpeditionRewardDef>())
        {
            var amount = Dice.Range(row.MinAmount, MathUtil.Sum(row.MaxAmount, 1));
            var reward = new RewardInfo(row.RewardType, row.RewardParam, amount);
            if (reward is { IsValid: true, Value: > 0 })
                rewards.Add(reward);
        }
        return rewards;
    }
}

/// <summary>A team that is away, or back.</summary>
public sealed class ExpeditionSlotInfo(ExpeditionSlotSegment segment)
{
    private const int SECONDS_PER_MINUTE = 60;
    private const int MIN_GEM_COST = 1;

    /// <summary>
    /// Changes to a journey go through this segment, the same object that StartExpedition hands to
    /// the save data.
    /// </summary>
    internal ExpeditionSlotSegment Segment => segment;

    /// <summary>The phone's message that they are back. -1: there will be none.</summary>
    internal int PushMsgKey { get; set; } = -1;

    public int RegionKey => segment.RegionKey;
    public IReadOnlyList<int> AllyIds => segment.AllyIds;
    public IReadOnlyList<RewardInfo> Rewards => segment.Rewards;
    public DateTime StartTimestamp => segment.StartTimestamp;
    public DateTime EndTimestamp => segment.EndTimestamp;

    /// <summary>
    /// Only stored rewards tell a team that is back from one that is away. When the end time
    /// passes, the state stays InProgress until the manager has confirmed the rewards.
    /// </summary>
    public EExpeditionSlotState GetState() =>
        segment.IsEmpty ? EExpeditionSlotState.Empty
        : Rewards.Count > 0 ? EExpeditionSlotState.RewardConfirmed
        : EExpeditionSlotState.InProgress;

    public TimeSpan GetRemainingTime() => EndTimestamp - GameClock.Now is var left && left > TimeSpan.Zero ? left : TimeSpan.Zero;

    /// <summary>By the minute, begun or not.</summary>
    public int GetGemCostForInstantReturn()
    {
        // Rounds up: 61 seconds are 2 minutes.
        var minutes = Math.Ceiling(GetRemainingTime().TotalSeconds / SECONDS_PER_MINUTE);
        // The product is cut to a whole number and then raised to the minimum. 2 minutes at 0.3
        // gems make 0.6, cut to 0, so the price is 1. A price of 0 means that no time is left.
        return minutes <= 0
            ? 0
            : Math.Max((int)((float)minutes * DefineHelper.GetDefineFloat(StaticDefine.EXPEDITION_GEM_COST_PER_MIN)), MIN_GEM_COST);
    }
}
