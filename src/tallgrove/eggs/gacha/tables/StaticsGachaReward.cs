/*
 * Reads what eggs hold and draws from it. Rows are sorted by group, variant and bundle;
 * GetABRewardGroup picks the current variant, and GetRandomRewardDefs draws from its bundles by
 * weight. A drawn row is only a definition: when it names an ally group, the ally itself comes
 * from a second draw without weights, in GachaAllyRewardGroup.
 */
namespace Tallgrove.Eggs;

/// <summary>
/// The names are parsed from the reward_type column. The numbers differ from those of
/// EGachaProbType, where Currency is 3 and not 2, so a cast between the two would change the
/// meaning.
/// </summary>
public enum EGachaRewardType
{
    Unknown = 0,
    AllyRewardGroup = 1,
    Currency = 2,
    Currency_Dynamic = 3,
    Select_Pickup = 4,
}

public sealed class GachaRewardDef(GachaRewardData rawData) : DefBase<GachaRewardData>(rawData), IVariantDef, IWeightedDef
{
    public int GroupID => _rawData.group;
    public int ABGroupID => _rawData.ab_test_group;
    public int BundleGroupID => _rawData.bundle_group;
    public int Probability => _rawData.prob;
    public EGachaRewardType RewardType { get; } = ReadType(rawData);

    /// <summary>The friends' group or the currency; nothing for all others.</summary>
    public int RewardID => _rawData.reward_id;

    /// <summary>For amounts that grow with the player, both are groups of them.</summary>
    public int MinCount => _rawData.reward_count_min;
    public int MaxCount => _rawData.reward_count_max;

    int IVariantDef.Group => GroupID;
    int IVariantDef.AbTestGroup => ABGroupID;

    private static EGachaRewardType ReadType(GachaRewardData row)
    {
        // A row whose type cannot be read is logged and kept, so it still takes part in the draw
        // with its weight.
        if (!EnumExtension.TryParse<EGachaRewardType>(row.reward_type, out var type))
            Log.Error($"[GachaRewardDef] Failed to parse reward_type. ID: {row.id}, reward_type: {row.reward_type}");
        return type;
    }
}

/// <summary>Gives at most one reward.</summary>
public sealed class GachaRewardBundleGroup(int bundleGroupID, IEnumerable<GachaRewardDef> rows)
    : WeightedGachaGroup<GachaRewardDef>(bundleGroupID, rows)
{
    public int BundleGroupID => GroupID;

    public bool TryGetRandomRewardDef([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out GachaRewardDef? def) =>
        (def = Draw()) is not null;

    /// <summary>
    /// The type has to match as well, because the same number can be an ally group in one row and a
    /// currency in another.
    /// </summary>
    public bool IsContains(EGachaRewardType type, int rewardID) => this.Any(def => def.RewardType == type && def.RewardID == rewardID);
}

/// <summary>What an egg holds in one variant of the balance. Each of its bundles is drawn from.</summary>
public sealed class GachaABRewardGroup(IReadOnlyList<GachaRewardDef> rows)
    : GachaGroup<GachaRewardBundleGroup>(
        rows[0].GroupID,
        rows.Where(static def => def.BundleGroupID >= 0)
            .GroupBy(static def => def.BundleGroupID)
            .Select(static bundle => new GachaRewardBundleGroup(bundle.Key, bundle))
    )
{
    /// <summary>
    /// Null until GetAllyRarities is first called, then kept. The ally tables must be loaded by
    /// that call, since later changes to them do not show here.
    /// </summary>
    private HashSet<EAllyRarityType>? _allyRarities;

    /// <summary>
    /// Taken from the rows before negative bundles are left out, so there must be at least one row,
    /// but there may be no bundle.
    /// </summary>
    public int ABGroupID { get; } = rows[0].ABGroupID;

    public List<GachaRewardDef> GetRandomRewardDefs()
    {
        var drawn = new List<GachaRewardDef>();
        // Each bundle is drawn by itself: three bundles give between zero and three rows. Nothing
        // is used up, so the next call has the same chances.
        foreach (var bundle in this)
            if (bundle.TryGetRandomRewardDef(out var def))
                drawn.Add(def);
        return drawn;
    }

    /// <summary>
    /// Looks at the rows and not at their weights, so an ally behind a row of weight 0 counts too.
    /// </summary>
    public bool HasAllyReward(int allyID) => allyID > 0 && AllyGroups.Any(group => group.HasAllyReward(allyID));

    /// <summary>Of all friends who can come.</summary>
    public IReadOnlySet<EAllyRarityType> GetAllyRarities() =>
        _allyRarities ??= [
            .. AllyGroups
                .SelectMany(static group => group)
                .Select(static row => StaticsAlly.GetDef(row.AllyId))
                .OfType<AllyDef>()
                .Select(static ally => ally.Rarity),
        ];

    /// <summary>
    /// Runs afresh at each use and skips rows whose ally group does not exist. A group named by two
    /// rows comes up twice, which changes nothing for a search or a set but would matter for a
    /// count.
    /// </summary>
    private IEnumerable<GachaAllyRewardGroup> AllyGroups =>
        from bundle in this
        from def in bundle
        where def.RewardType == EGachaRewardType.AllyRewardGroup && StaticsGachaAllyReward.GetGroup(def.RewardID) is not null
        select StaticsGachaAllyReward.GetGroup(def.RewardID);
}

/// <summary>What an egg holds. A player whose variant has no rows here gets nothing.</summary>
public sealed class GachaRewardGroup(int groupID, Dictionary<int, GachaABRewardGroup> byVariant)
    : ABGroupSet<GachaABRewardGroup>(groupID, byVariant, static def => def.GachaRewardGroup)
{
    public GachaABRewardGroup? GetABRewardGroup() => Current;
}

public sealed class StaticsGachaReward
    : StaticsBaseWithVariants<StaticsGachaReward, GachaRewardDef, GachaRewardData, GachaABRewardGroup, GachaRewardGroup>
{
    /// <summary>
    /// A negative id means no group and is not looked up; zero is.
    /// </summary>
    public static new GachaRewardGroup? GetGroup(int groupID) => groupID < 0 ? null : GetGroupSet(groupID);

    /// <summary>
    /// Takes the variant from the caller instead of the current setting.
    /// </summary>
    public static GachaABRewardGroup? GetGroup(int groupID, int abGroupID) => GetGroup(groupID)?.Get(abGroupID);

    protected override GachaRewardDef GenerateDef(GachaRewardData rawData) => new(rawData);

    protected override GachaABRewardGroup GenerateGroup(IEnumerable<GachaRewardDef> defs) => new([.. defs]);

    protected override GachaRewardGroup GenerateGroupSet(int groupID, Dictionary<int, GachaABRewardGroup> byVariant) =>
        new(groupID, byVariant);
}

public sealed class GachaAllyRewardDef(GachaAllyRewardData rawData) : DefBase<GachaAllyRewardData>(rawData)
{
    public int GroupId => _rawData.group_id;
    public int AllyId => _rawData.ally_id;
}

/// <summary>Friends who come equally often.</summary>
public sealed class GachaAllyRewardGroup(int groupID, IEnumerable<GachaAllyRewardDef> rows) : GachaGroup<GachaAllyRewardDef>(groupID, rows)
{
    /// <summary>
    /// Count is the end that is left out, so the index runs from 0 to Count - 1. An ally with two
    /// rows has two places.
    /// </summary>
    public GachaAllyRewardDef? GetRandomAlly() => this[Dice.Range(0, Count)];

    public bool HasAllyReward(int allyID) => allyID > 0 && this.Any(def => def.AllyId == allyID);
}

public sealed class StaticsGachaAllyReward
    : StaticsBaseWithGroups<StaticsGachaAllyReward, GachaAllyRewardDef, GachaAllyRewardData, GachaAllyRewardGroup>
{
    protected override GachaAllyRewardDef GenerateDef(GachaAllyRewardData rawData) => new(rawData);

    protected override int GroupOf(GachaAllyRewardDef def) => def.GroupId;

    protected override GachaAllyRewardGroup GenerateGroup(int groupID, IEnumerable<GachaAllyRewardDef> defs) => new(groupID, defs);
}
