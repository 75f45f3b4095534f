/*
 * Reads the pity rules and the allies that a player can pick from, each gathered by group id. A
 * rule may point to a reward group, a pickup group or both, and looks them up in their tables when
 * asked. In both tables GenerateDef wraps a row, GroupOf names its group and GenerateGroup
 * collects the rows.
 */
namespace Tallgrove.Eggs;

/// <summary>After so many eggs without it, its reward comes for sure.</summary>
public sealed class GachaPityDef(GachaPityData rawData) : DefBase<GachaPityData>(rawData)
{
    public int GroupId => _rawData.group_id;
    public int PityCount => _rawData.pity_count;

    /// <summary>Of several that are due, the lowest wins.</summary>
    public int Priority => _rawData.priority;
    public string DescLocale => _rawData.desc_locale;
    /// <summary>
    /// Zero and below mean no reward group, while an egg's pity and odds ids use -1 alone for that.
    /// </summary>
    public GachaRewardGroup? GachaRewardGroup =>
        _rawData.reward_group_id > 0 ? StaticsGachaReward.GetGroup(_rawData.reward_group_id) : null;

    /// <summary>Friends of whom the player chooses the one to come.</summary>
    public GachaPickupRewardGroup? PickupRewardGroup =>
        _rawData.pickup_group_id > 0 ? StaticsGachaPickupReward.GetGroup(_rawData.pickup_group_id) : null;
    /// <summary>
    /// Asks for the group and not just for the id, so a positive id whose lookup gives null counts
    /// as no pickup.
    /// </summary>
    public bool HasPickupReward => PickupRewardGroup is not null;
}

public sealed class GachaPityGroup(int groupID, IEnumerable<GachaPityDef> rows) : GachaGroup<GachaPityDef>(groupID, rows);

public sealed class StaticsGachaPity : StaticsBaseWithGroups<StaticsGachaPity, GachaPityDef, GachaPityData, GachaPityGroup>
{
    protected override GachaPityDef GenerateDef(GachaPityData rawData) => new(rawData);

    protected override int GroupOf(GachaPityDef def) => def.GroupId;

    protected override GachaPityGroup GenerateGroup(int groupID, IEnumerable<GachaPityDef> defs) => new(groupID, defs);
}

public sealed class GachaPickupRewardDef(GachaPickupRewardData rawData) : DefBase<GachaPickupRewardData>(rawData)
{
    public int GroupId => _rawData.group_id;
    public int AllyId => _rawData.ally_id;
}

public sealed class GachaPickupRewardGroup : GachaGroup<GachaPickupRewardDef>
{
    /// <summary>
    /// Gathered once when the group is made, so reading it builds no new list.
    /// </summary>
    public IReadOnlyList<int> AllyIDs { get; }

    /// <summary>
    /// Reads the ids from this group and not from the rows, which works because the base
    /// constructor has stored them by then.
    /// </summary>
    public GachaPickupRewardGroup(int groupID, IEnumerable<GachaPickupRewardDef> rows)
        : base(groupID, rows) => AllyIDs = [.. this.Select(static def => def.AllyId)];
}

public sealed class StaticsGachaPickupReward
    : StaticsBaseWithGroups<StaticsGachaPickupReward, GachaPickupRewardDef, GachaPickupRewardData, GachaPickupRewardGroup>
{
    protected override GachaPickupRewardDef GenerateDef(GachaPickupRewardData rawData) => new(rawData);

    protected override int GroupOf(GachaPickupRewardDef def) => def.GroupId;

    protected override GachaPickupRewardGroup GenerateGroup(int groupID, IEnumerable<GachaPickupRewardDef> defs) => new(groupID, defs);
}
