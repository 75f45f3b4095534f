/*
 * Two records that ExpeditionSaveData keeps: a journey and a region. Each writes itself to JSON in
 * Save and reads the same keys back in Load, which the constructor taking a node also uses. Their
 * setters change memory alone, so whoever calls them must see to it that a save is reserved. A
 * journey is on its way while its reward list is empty, and its end time may be moved forward to
 * now; a region pairs its quest progress with the condition it was earned for.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Progress;

/// <summary>One journey, from the farewell until its presents are taken.</summary>
public sealed class ExpeditionSlotSegment : SaveSegment
{
    /// <summary>
    /// The names in the saved file, shared by Save and Load; a change on one side alone would lose
    /// the value.
    /// </summary>
    private const string KEY_REGION_KEY = "ri";
    private const string KEY_ALLY_IDS = "ai";
    private const string KEY_START_TIMESTAMP = "st";
    private const string KEY_END_TIMESTAMP = "et";
    private const string KEY_TEAM_POWER = "tp";
    private const string KEY_GEM_TIMESKIP = "gts";
    private const string KEY_AD_TIMESKIP_SEC = "rts";
    private const string KEY_REWARDS = "rw";
    private const string KEY_REWARD_TYPE = "t";
    private const string KEY_REWARD_PARAM = "p";
    private const string KEY_REWARD_VALUE = "v";
    private const string KEY_DISPATCH_ID = "analyticsDispatchId";
    private const string KEY_SLOT_NO = "analyticsSlotNo";
    private const string KEY_DURATION_SEC = "analyticsDurationSec";
    private const string KEY_RETURN_OP_ID = "analyticsReturnOpId";
    private const string KEY_RETURN_COST = "analyticsReturnCost";

    private readonly List<int> _allyIds = [];
    private readonly List<RewardInfo> _rewards = [];

    /// <summary>Below 1: nobody is on the way.</summary>
    public int RegionKey { get; private set; }

    /// <summary>On <see cref="GameClock.Now"/>, as all times here.</summary>
    public DateTime StartTimestamp { get; private set; }
    /// <summary>
    /// Skips move this and leave StartTimestamp alone, so the span between them can be shorter than
    /// at departure.
    /// </summary>
    public DateTime EndTimestamp { get; private set; }
    /// <summary>
    /// Fixed at departure, so friends who grow stronger on the way do not change it.
    /// </summary>
    public float TeamPower { get; private set; }

    /// <summary>Gems have called them home.</summary>
    public bool GemTimeskip { get; private set; }

    /// <summary>How much videos have saved them.</summary>
    public int AdTimeskipSec { get; private set; }
    public IReadOnlyList<int> AllyIds => _allyIds;

    /// <summary>Drawn when they come home: as long as there are none, they travel.</summary>
    public IReadOnlyList<RewardInfo> Rewards => _rewards;
    public bool IsEmpty => RegionKey < 1;

    /// <summary>
    /// A new id is made before the constructor body runs. Load replaces it if the node holds one,
    /// so a journey stored without an id still gets its own.
    /// </summary>
    public string AnalyticsDispatchId { get; private set; } = AnalyticsHelper.Ids.New();
    public int AnalyticsSlotNo { get; set; }
    public int AnalyticsDurationSec { get; set; }
    public string AnalyticsReturnOpId { get; private set; } = "";
    public int AnalyticsReturnCost { get; private set; }

    public ExpeditionSlotSegment(int regionKey, DateTime start, DateTime end, IEnumerable<int> allyIds, float teamPower)
    {
        (RegionKey, StartTimestamp, EndTimestamp, TeamPower) = (regionKey, start, end, Math.Max(teamPower, 0));
        // Empty places are dropped: 4, 0 and 9 become 4 and 9, so there may be fewer ids than
        // places in the team.
        _allyIds.AddRange(allyIds.Where(static id => id > 0));
    }

    public ExpeditionSlotSegment(JsonNode? node) => Load(node);

    public void SetRewards(IEnumerable<RewardInfo> rewards)
    {
        // The list is emptied before the new rewards are read, so do not pass this segment's own
        // Rewards. If none passes the filter, the list stays empty and the journey still counts as
        // under way.
        _rewards.Clear();
        _rewards.AddRange(rewards.Where(static reward => reward is { IsValid: true, Value: > 0 }));
    }

    /// <summary>They come home sooner, at best now.</summary>
    public void ReduceRemainingTime(TimeSpan time)
    {
        // A negative time would put the end off, and an end that was not set cannot be moved back
        // any further without an exception.
        if (time <= TimeSpan.Zero || EndTimestamp == default)
            return;
        // With the end at 12:00 and now 11:40, ten minutes give 11:50, while thirty would give
        // 11:30 and so become 11:40.
        var (end, now) = (EndTimestamp - time, GameClock.Now);
        EndTimestamp = end > now ? end : now;
    }

    /// <summary>
    /// Keeps the tally alone; ReduceRemainingTime is what moves the end. Negative seconds add
    /// nothing.
    /// </summary>
    public void AddAdTimeskipSec(int seconds) => AdTimeskipSec += Math.Max(seconds, 0);

    /// <summary>
    /// Records that gems were used, with the operation and its cost. EndTimestamp is not touched
    /// here.
    /// </summary>
    public void SetGemTimeskip(string operationId, int cost) =>
        (GemTimeskip, AnalyticsReturnOpId, AnalyticsReturnCost) = (true, operationId, cost);

    /// <summary>
    /// The reward type is written as its number, so renaming a type leaves saves readable, but
    /// renumbering would turn stored rewards into others.
    /// </summary>
    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_DISPATCH_ID] = AnalyticsDispatchId,
            [KEY_SLOT_NO] = AnalyticsSlotNo,
            [KEY_DURATION_SEC] = AnalyticsDurationSec,
            [KEY_RETURN_OP_ID] = AnalyticsReturnOpId,
            [KEY_RETURN_COST] = AnalyticsReturnCost,
            [KEY_REGION_KEY] = RegionKey,
            [KEY_START_TIMESTAMP] = StartTimestamp.ToDocumentText(),
            [KEY_END_TIMESTAMP] = EndTimestamp.ToDocumentText(),
            [KEY_TEAM_POWER] = TeamPower,
            [KEY_GEM_TIMESKIP] = GemTimeskip,
            [KEY_AD_TIMESKIP_SEC] = AdTimeskipSec,
            [KEY_ALLY_IDS] = new JsonArray([.. _allyIds.Select(static id => (JsonNode)id)]),
            [KEY_REWARDS] = new JsonArray([
                .. _rewards.Select(static reward => new JsonObject
                {
                    [KEY_REWARD_TYPE] = (int)reward.Type,
                    [KEY_REWARD_PARAM] = reward.Param,
                    [KEY_REWARD_VALUE] = reward.Value,
                }),
            ]),
        };

    public override void Load(JsonNode? node)
    {
        if (node.Text(KEY_DISPATCH_ID) is { Length: > 0 } dispatchId)
            AnalyticsDispatchId = dispatchId;
        (AnalyticsSlotNo, AnalyticsDurationSec) = (node.Int(KEY_SLOT_NO), node.Int(KEY_DURATION_SEC));
        (AnalyticsReturnOpId, AnalyticsReturnCost) = (node.Text(KEY_RETURN_OP_ID), node.Int(KEY_RETURN_COST));
        RegionKey = node.Int(KEY_REGION_KEY);
        // A number above 0 is read as Unix seconds, so 86400 becomes 2 January 1970, 00:00 UTC.
        // Numbers too large for a date, which would throw in the conversion, and all else go to
        // the date reader.
        StartTimestamp = LoadTimestamp(node, KEY_START_TIMESTAMP);
        EndTimestamp = LoadTimestamp(node, KEY_END_TIMESTAMP);
        (TeamPower, GemTimeskip, AdTimeskipSec) = (node.Float(KEY_TEAM_POWER), node.Bool(KEY_GEM_TIMESKIP), node.Int(KEY_AD_TIMESKIP_SEC));
        // Cleared first, so that a second Load does not join two teams.
        _allyIds.Clear();
        _allyIds.AddRange(node.Array(KEY_ALLY_IDS).Select(static id => id.AsInt()));
        // Goes through SetRewards so that stored rewards that are invalid or worth nothing are
        // dropped here too.
        SetRewards(
            node.Array(KEY_REWARDS)
                .Select(static reward => new RewardInfo(
                    (ERewardType)reward.Int(KEY_REWARD_TYPE),
                    reward.Int(KEY_REWARD_PARAM),
                    reward.Int(KEY_REWARD_VALUE)
                ))
        );
    }

    /// <summary>Earlier versions have written seconds since 1970.</summary>
    private static DateTime LoadTimestamp(JsonNode? node, string key) =>
        node.Long(key) is > 0 and var seconds && seconds < DateTimeOffset.MaxValue.ToUnixTimeSeconds()
            ? DateTimeOffset.FromUnixTimeSeconds(seconds).UtcDateTime
            : node.Date(key);
}

/// <summary>A place: whether friends may go there, and how often they have today.</summary>
public sealed class ExpeditionRegionSegment : SaveSegment
{
    private const string KEY_UNLOCKED = "ul";
    private const string KEY_DAILY_COUNT = "dc";
    private const string KEY_QUEST_PROGRESS = "qp";
    private const string KEY_UNLOCK_CONDITION_TYPE = "uct";
    private const string KEY_UNLOCK_CONDITION_PARAM = "ucp";
    private const string KEY_UNLOCK_CONDITION_VALUE = "ucv";

    public bool Unlocked { get; private set; }
    public int DailyCount { get; private set; }

    /// <summary>How much of the condition below is done. Another condition begins anew.</summary>
    public int QuestProgress { get; private set; }
    /// <summary>
    /// Type, param and value together identify the condition; if one differs, IsSameUnlockCondition
    /// takes it for another.
    /// </summary>
    public int UnlockConditionType { get; private set; }
    public int UnlockConditionParam { get; private set; }
    public int UnlockConditionValue { get; private set; }

    /// <summary>
    /// A new region is locked, with no visits, no progress and the condition (0, 0, 0).
    /// </summary>
    public ExpeditionRegionSegment() { }

    public ExpeditionRegionSegment(JsonNode? node) => Load(node);

    /// <summary>
    /// No method here locks a region again; apart from this, Load alone sets the flag.
    /// </summary>
    public void SetUnlocked() => Unlocked = true;

    public void SetQuestProgress(int progress) => QuestProgress = Math.Max(progress, 0);

    /// <summary>
    /// Goes through SetQuestProgress, so the floor holds here as well: 3 done and -5 added give 0,
    /// not -2.
    /// </summary>
    public void AddQuestProgress(int progress) => SetQuestProgress(MathUtil.Sum(QuestProgress, progress));

    public void IncrementDailyCount() => DailyCount++;

    public void ResetDailyCount() => DailyCount = 0;

    public bool IsSameUnlockCondition(int type, int param, int value) =>
        (type, param, value) == (UnlockConditionType, UnlockConditionParam, UnlockConditionValue);

    /// <summary>
    /// Leaves QuestProgress as it is. Load depends on that, having read the progress just before,
    /// while TryRefreshRegionUnlockCondition sets it to 0 itself.
    /// </summary>
    public void SetUnlockCondition(int type, int param, int value) =>
        (UnlockConditionType, UnlockConditionParam, UnlockConditionValue) = (type, param, value);

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_UNLOCKED] = Unlocked,
            [KEY_DAILY_COUNT] = DailyCount,
            [KEY_QUEST_PROGRESS] = QuestProgress,
            [KEY_UNLOCK_CONDITION_TYPE] = UnlockConditionType,
            [KEY_UNLOCK_CONDITION_PARAM] = UnlockConditionParam,
            [KEY_UNLOCK_CONDITION_VALUE] = UnlockConditionValue,
        };

    public override void Load(JsonNode? node)
    {
        (Unlocked, DailyCount, QuestProgress) = (node.Bool(KEY_UNLOCKED), node.Int(KEY_DAILY_COUNT), node.Int(KEY_QUEST_PROGRESS));
        SetUnlockCondition(node.Int(KEY_UNLOCK_CONDITION_TYPE), node.Int(KEY_UNLOCK_CONDITION_PARAM), node.Int(KEY_UNLOCK_CONDITION_VALUE));
    }
}
