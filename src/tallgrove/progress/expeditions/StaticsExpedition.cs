/*
 * Wraps the raw table rows of expedition regions and of their rewards in definitions, and gathers
 * these into groups. The two Statics classes tell their base how to wrap a row, to which group a
 * definition belongs and how to build that group. On the way some numbers are put in order, so
 * that readers need not check them: power and duration do not fall below 0, and the bounds of an
 * amount stand the right way round.
 */
namespace Tallgrove.Progress;

/// <summary>A place where friends can go: what it asks for, and what they bring.</summary>
public sealed class ExpeditionRegionDef(ExpeditionRegionData rawData) : DefBase<ExpeditionRegionData>(rawData)
{
    /// <summary>By it documents know the place. Below 1: nobody can go there.</summary>
    public int RegionKey => _rawData.region_key;
    public int ZoneId => _rawData.zone_id;

    /// <summary>Players see the places of one group.</summary>
    public int GroupId => _rawData.group_id;
    public string RegionName => _rawData.region_name;
    /// <summary>
    /// Calculated once, when the definition is built, while the plain properties read the row at
    /// each call. A row with -5 gives 0.
    /// </summary>
    public int RequiredPower { get; } = Math.Max(rawData.required_power, 0);
    /// <summary>
    /// Held at 0 or above in the same way, so a time derived from it does not start out negative.
    /// </summary>
    public int BaseDurationSec { get; } = Math.Max(rawData.base_duration_sec, 0);
    public int RewardGroupId => _rawData.reward_group_id;
    public int UnlockConditionType => _rawData.unlock_condtion_type;
    public int UnlockConditionParam => _rawData.unlock_condition_param;
    public int UnlockConditionValue => _rawData.unlock_condition_value;
}

/// <summary>In the order of their rows.</summary>
public sealed class ExpeditionRegionGroup(int groupID, IEnumerable<ExpeditionRegionDef> rows) : DefGroup<ExpeditionRegionDef>(rows)
{
    public int GroupID => groupID;
}

public sealed class StaticsExpeditionRegion
    : StaticsBaseWithGroups<StaticsExpeditionRegion, ExpeditionRegionDef, ExpeditionRegionData, ExpeditionRegionGroup>
{
    protected override ExpeditionRegionDef GenerateDef(ExpeditionRegionData rawData) => new(rawData);

    /// <summary>
    /// Rows with the same group_id end up in one ExpeditionRegionGroup.
    /// </summary>
    protected override int GroupOf(ExpeditionRegionDef def) => def.GroupId;

    protected override ExpeditionRegionGroup GenerateGroup(int groupID, IEnumerable<ExpeditionRegionDef> defs) => new(groupID, defs);
}

/// <summary>Something that a team always brings; only how much is drawn.</summary>
public sealed class ExpeditionRewardDef(ExpeditionRewardData rawData) : DefBase<ExpeditionRewardData>(rawData)
{
    public int GroupId => _rawData.group_id;
    /// <summary>
    /// A plain cast: the number in the row is not checked against the names of ERewardType.
    /// </summary>
    public ERewardType RewardType => (ERewardType)_rawData.reward_type;
    public int RewardParam => _rawData.reward_param;
    /// <summary>
    /// The smaller of the two columns, whichever that is. A row with min 10 and max 4 gives 4 here
    /// and 10 in MaxAmount, so MinAmount is never above MaxAmount.
    /// </summary>
    public int MinAmount { get; } = Math.Min(rawData.min_amount, rawData.max_amount);
    public int MaxAmount { get; } = Math.Max(rawData.min_amount, rawData.max_amount);
    /// <summary>
    /// Built anew at each read, from the bounds already put in order.
    /// </summary>
    public RewardRangeInfo Range => new(RewardType, RewardParam, MinAmount, MaxAmount);
}

/// <summary>All that a place gives.</summary>
public sealed class ExpeditionRewardGroup(int groupID, IEnumerable<ExpeditionRewardDef> rows) : DefGroup<ExpeditionRewardDef>(rows)
{
    public int GroupID => groupID;
}

public sealed class StaticsExpeditionReward
    : StaticsBaseWithGroups<StaticsExpeditionReward, ExpeditionRewardDef, ExpeditionRewardData, ExpeditionRewardGroup>
{
    protected override ExpeditionRewardDef GenerateDef(ExpeditionRewardData rawData) => new(rawData);

    protected override int GroupOf(ExpeditionRewardDef def) => def.GroupId;

    protected override ExpeditionRewardGroup GenerateGroup(int groupID, IEnumerable<ExpeditionRewardDef> defs) => new(groupID, defs);
}
