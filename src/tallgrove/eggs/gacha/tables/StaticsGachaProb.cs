/*
 * Reads the odds shown to players and sorts them by group, variant and bundle. GetGroup gives the
 * set of variants, and GetABGroup picks the current one from it. The variant is chosen by the same
 * GachaRewardGroup setting as the rewards, so both follow one balance. The odds are text; draws
 * use the weights of the reward table instead.
 */
namespace Tallgrove.Eggs;

public enum EGachaProbType
{
    Unknown = 0,
    AllyGrade = 1,
    Ally = 2,
    Currency = 3,
    Select_Pickup = 4,
}

/// <summary>A line of the odds that players read.</summary>
public sealed class GachaProbDef(GachaProbData rawData) : DefBase<GachaProbData>(rawData), IVariantDef
{
    public int GroupId => _rawData.group_id;
    public int AbTestGroupId => _rawData.ab_test_group_id;
    public int BundleGroupId => _rawData.bundle_group;
    public int RewardId => _rawData.reward_id;

    /// <summary>The rarity, for friends.</summary>
    public int RewardParam => _rawData.reward_param;
    /// <summary>
    /// A name that matches no member becomes Unknown, and the row is kept.
    /// </summary>
    public EGachaProbType RewardType { get; } = EnumExtension.Find(rawData.reward_type, EGachaProbType.Unknown);
    public string ProbStr => _rawData.prob;

    int IVariantDef.Group => GroupId;
    int IVariantDef.AbTestGroup => AbTestGroupId;
}

public sealed class GachaProbBundleGroup(int bundleID, IEnumerable<GachaProbDef> rows) : GachaGroup<GachaProbDef>(bundleID, rows)
{
    public int BundleID => GroupID;
}

/// <summary>
/// Needs at least one row. Group and variant are read from the first alone, so the rows passed in
/// must share both.
/// </summary>
public sealed class GachaABProbGroup(IReadOnlyList<GachaProbDef> rows)
    : GachaGroup<GachaProbBundleGroup>(
        rows[0].GroupId,
        rows.GroupBy(static def => def.BundleGroupId).Select(static bundle => new GachaProbBundleGroup(bundle.Key, bundle))
    )
{
    public int ABGroupID { get; } = rows[0].AbTestGroupId;
}

public sealed class GachaProbGroup(int groupID, Dictionary<int, GachaABProbGroup> byVariant)
    : ABGroupSet<GachaABProbGroup>(groupID, byVariant, static def => def.GachaRewardGroup)
{
    public GachaABProbGroup? GetABGroup() => Current;
}

public sealed class StaticsGachaProb
    : StaticsBaseWithVariants<StaticsGachaProb, GachaProbDef, GachaProbData, GachaABProbGroup, GachaProbGroup>
{
    /// <summary>
    /// Hides the GetGroup of the base class, so callers receive the whole set of variants.
    /// </summary>
    public static new GachaProbGroup? GetGroup(int groupID) => GetGroupSet(groupID);

    protected override GachaProbDef GenerateDef(GachaProbData rawData) => new(rawData);

    protected override GachaABProbGroup GenerateGroup(IEnumerable<GachaProbDef> defs) => new([.. defs]);

    protected override GachaProbGroup GenerateGroupSet(int groupID, Dictionary<int, GachaABProbGroup> byVariant) => new(groupID, byVariant);
}
