/*
 * Turns the tables of bonus rewards, extra bonus rewards and bonus limits into lookups by variant,
 * and draws offers from them. A caller takes a group from GetGroup and asks it for a reward; the
 * group draws a row by weight, and the row then picks an ally, a count and the costs. Both reward
 * tables share the base row and the group class, and differ in how they price an offer. The
 * lookups read dictionaries filled in OnInit, so that must have run first.
 */
namespace Tallgrove.Eggs;

/// <summary>More cards of somebody, offered when the eggs are open.</summary>
public interface IBonusRewardDef : IVariantDef, IWeightedDef
{
    /// <summary>
    /// False means that no reward was made. True does not promise a price: the costs are empty when
    /// no amount is above zero.
    /// </summary>
    bool TryGenerateRandomRewardInfo(out RewardInfo reward, out List<CostInfo> costs);
}

public abstract class BonusRewardDef<T>(T rawData) : DefBase<T>(rawData), IBonusRewardDef
    where T : Data
{
    /// <summary>
    /// Stays null until the first draw, so StaticsAlly need not be loaded when the rows are built.
    /// An empty list is kept too and not searched for again.
    /// </summary>
    private List<AllyDef>? _allyRewardDataList;

    public abstract int ABGroupID { get; }
    public abstract int GroupID { get; }
    public abstract int Probability { get; }
    protected abstract string AllyList { get; }
    protected abstract int MinCount { get; }
    protected abstract int MaxCount { get; }

    int IVariantDef.Group => GroupID;
    int IVariantDef.AbTestGroup => ABGroupID;

    protected abstract IEnumerable<CostInfo> GetCosts(AllyDef ally, int count);

    public bool TryGenerateRandomRewardInfo(out RewardInfo reward, out List<CostInfo> costs)
    {
        (reward, costs) = (default, []);
        _allyRewardDataList ??= FindAllies();
        if (_allyRewardDataList.Count == 0)
        {
            Log.Error($"[{GetType().Name}] AllyRewardDataList is empty. ID: {ID}");
            return false;
        }
        // Dice.Range leaves out its upper end, hence the plain Count here and MaxCount + 1 below:
        // for 2 to 5 cards the call is Range(2, 6).
        var ally = _allyRewardDataList[Dice.Range(0, _allyRewardDataList.Count)];
        var count = Dice.Range(MinCount, MaxCount + 1);
        reward = new RewardInfo(ERewardType.Ally, ally.ID, count);
        // A cost of zero is dropped rather than offered for free, so a cost_rv of 0 takes away the
        // way to pay by videos.
        costs.AddRange(GetCosts(ally, count).Where(static cost => cost.Amount > 0));
        return true;
    }

    private List<AllyDef> FindAllies()
    {
        // An id without an ally is logged and left out, and the others still count. An id listed
        // twice is kept twice: 7, 7, 9 gives ally 7 two places of three.
        var allies = new List<AllyDef>();
        foreach (var id in AllyList.ToIntList())
            if (StaticsAlly.GetDef(id) is { } ally)
                allies.Add(ally);
            else
                Log.Error($"[{GetType().Name}] {(id < 1 ? "Invalid ally ID." : "Failed to get AllyDef.")} ID: {ID}, allyId: {id}");
        return allies;
    }
}

public sealed class GachaBonusRewardDef : BonusRewardDef<GachaBonusRewardData>
{
    private readonly bool _isUsable;

    public GachaBonusRewardDef(GachaBonusRewardData rawData)
        : base(rawData)
    {
        // A faulty row is logged but not thrown out. It stays in its group, and _isUsable keeps
        // its own ally list from being read. The list is first needed at a draw, long after this
        // flag is set.
        var fault = FaultOf(rawData);
        _isUsable = fault is null;
        if (!_isUsable)
            Log.Error($"[GachaBonusRewardDef] {fault}. ID: {rawData.id}");
    }

    public override int ABGroupID => _rawData.ab_test_group;
    public override int GroupID => _rawData.group;
    public override int Probability => _rawData.prob;
    protected override string AllyList => _isUsable ? _rawData.ally_reward_list : "";
    protected override int MinCount => _rawData.reward_count_min;
    protected override int MaxCount => _rawData.reward_count_max;

    /// <summary>Gems by the number of cards; whoever is rare comes for gems alone.</summary>
    protected override IEnumerable<CostInfo> GetCosts(AllyDef ally, int count)
    {
        // Allies up to and including Rare can be paid for with videos too; a rarity above it
        // leaves gems as the single price. The comparison relies on enum values that rise with
        // rarity.
        if (ally.Rarity <= EAllyRarityType.Rare)
            yield return new CostInfo(ECurrencyType.Ads, _rawData.cost_rv);
        // For 10 to 30 cards, a count of 15 gives (15 - 10) / 20 = 0.25, a quarter of the way from
        // the lowest gem price to the highest. The cast keeps the division from being cut to whole
        // numbers. Equal bounds would divide by zero, so they take the highest price.
        var share = MaxCount > MinCount ? (float)(count - MinCount) / (MaxCount - MinCount) : 1;
        yield return new CostInfo(ECurrencyType.Gem, MathUtil.Lerp(_rawData.cost_gem_min, _rawData.cost_gem_max, share));
    }

    /// <summary>
    /// Names the first fault only, so a row with several shows the next once that one is mended.
    /// Null means usable; zero passes for counts, prices and weight.
    /// </summary>
    private static string? FaultOf(GachaBonusRewardData row) =>
        row.reward_count_min < 0 ? "reward_count_min cannot be negative"
        : row.reward_count_max < row.reward_count_min ? "reward_count_max must be greater than or equal to reward_count_min"
        : row.cost_gem_min < 0 ? "cost_gem_min cannot be negative"
        : row.cost_gem_max < row.cost_gem_min ? "cost_gem_max must be greater than or equal to cost_gem_min"
        : row.prob < 0 ? "Probability cannot be negative"
        : row.cost_rv < 0 ? "cost_rv cannot be negative"
        : null;
}

/// <summary>A second friend for the same price, while the egg collector works.</summary>
public sealed class ExtraGachaBonusRewardDef(ExtraGachaBonusRewardData rawData) : BonusRewardDef<ExtraGachaBonusRewardData>(rawData)
{
    public override int ABGroupID => _rawData.ab_test_group;
    public override int GroupID => _rawData.group;
    public override int Probability => _rawData.prob;
    protected override string AllyList => _rawData.ally_reward_list;
    protected override int MinCount => _rawData.reward_count_min;
    protected override int MaxCount => _rawData.reward_count_max;

    /// <summary>
    /// The price is drawn by itself and does not depend on the count, unlike that of
    /// GachaBonusRewardDef. Both ends of the range can come up.
    /// </summary>
    protected override IEnumerable<CostInfo> GetCosts(AllyDef ally, int count) =>
        [new CostInfo(ECurrencyType.Gem, Dice.Range(_rawData.cost_gem_min, _rawData.cost_gem_max + 1))];
}

/// <summary>What an egg's bonus can be, in one variant of the balance.</summary>
public sealed class GachaBonusRewardGroup(int groupID, int abGroupID, IEnumerable<IBonusRewardDef> rows)
    : WeightedGachaGroup<IBonusRewardDef>(groupID, rows)
{
    public int ABGroupID => abGroupID;

    public bool TryGenerateRandomRewardInfo(out RewardInfo reward, out List<CostInfo> costs)
    {
        (reward, costs) = (default, []);
        // Without a drawn row the defaults set above go back to the caller with false. A drawn row
        // that fails also ends in false; no other row is tried.
        return Draw()?.TryGenerateRandomRewardInfo(out reward, out costs) ?? false;
    }

    /// <summary>By variant and group.</summary>
    internal static Dictionary<(int, int), GachaBonusRewardGroup> Sort(IEnumerable<IBonusRewardDef> rows) =>
        rows.Where(static def => def.AbTestGroup >= 0)
            .GroupBy(static def => (def.AbTestGroup, def.Group))
            .ToDictionary(
                static group => group.Key,
                static group => new GachaBonusRewardGroup(group.Key.Group, group.Key.AbTestGroup, group)
            );
}

public sealed class StaticsGachaBonusReward : StaticsBase<StaticsGachaBonusReward, GachaBonusRewardDef, GachaBonusRewardData>
{
    /// <summary>
    /// Keyed by variant first, then group. Sort leaves out rows with a negative variant, so they
    /// are not found here.
    /// </summary>
    private Dictionary<(int, int), GachaBonusRewardGroup> _groups = [];

    /// <summary>
    /// Null when the variant has no rows for this group; no other variant steps in.
    /// </summary>
    public static GachaBonusRewardGroup? GetGroup(int abGroupID, int groupID) => Instance._groups.GetValueOrDefault((abGroupID, groupID));

    protected override GachaBonusRewardDef GenerateDef(GachaBonusRewardData rawData) => new(rawData);

    protected override bool OnInit()
    {
        _groups = GachaBonusRewardGroup.Sort(OnGetAll(DataBase.TYPE_BY.ID));
        return true;
    }
}

public sealed class StaticsExtraGachaBonusReward
    : StaticsBase<StaticsExtraGachaBonusReward, ExtraGachaBonusRewardDef, ExtraGachaBonusRewardData>
{
    /// <summary>
    /// Separate from the dictionary of StaticsGachaBonusReward, so the same pair of ids can name a
    /// group in each.
    /// </summary>
    private Dictionary<(int, int), GachaBonusRewardGroup> _groups = [];

    public static GachaBonusRewardGroup? GetGroup(int abGroupID, int groupID) => Instance._groups.GetValueOrDefault((abGroupID, groupID));

    protected override ExtraGachaBonusRewardDef GenerateDef(ExtraGachaBonusRewardData rawData) => new(rawData);

    protected override bool OnInit()
    {
        _groups = GachaBonusRewardGroup.Sort(OnGetAll(DataBase.TYPE_BY.ID));
        return true;
    }
}

public sealed class GachaBonusLimitDef(GachaBonusLimitData rawData) : DefBase<GachaBonusLimitData>(rawData)
{
    public int ABGroupID => _rawData.ab_test_group;
    public int LimitCount => _rawData.gachabonus_limit;
    /// <summary>
    /// Any negative number lifts the limit, not just -1; zero is still a limit.
    /// </summary>
    public bool IsUnlimited => LimitCount < 0;
}

/// <summary>How many bonuses there are a day.</summary>
public sealed class StaticsGachaBonusLimit : StaticsBase<StaticsGachaBonusLimit, GachaBonusLimitDef, GachaBonusLimitData>
{
    private readonly Dictionary<int, GachaBonusLimitDef> _dictByAB = [];

    public static GachaBonusLimitDef? GetGroup(int abGroupID) => Instance._dictByAB.GetValueOrDefault(abGroupID);

    /// <summary>
    /// The variant is read from the remote config at each call, so the answer can change with it. A
    /// variant without a row is logged and gives null, which callers have to handle.
    /// </summary>
    public static GachaBonusLimitDef? GetCurrent()
    {
        var group = RemoteConfig.AB_GBLD_GR.GetRemoteConfigValue().IntValue();
        if (GetGroup(group) is { } def)
            return def;
        Log.Error($"[{nameof(StaticsGachaBonusLimit)} - {nameof(GetCurrent)}] abValue({group})에 데이터가 없습니다.");
        return null;
    }

    protected override GachaBonusLimitDef GenerateDef(GachaBonusLimitData rawData) => new(rawData);

    /// <summary>
    /// Has to come before OnInit on a reload: the dictionary lives on, and TryAdd would otherwise
    /// keep the old definitions and report the new ones as duplicates.
    /// </summary>
    protected override void OnGenerateFields() => _dictByAB.Clear();

    protected override bool OnInit()
    {
        // The first row of a variant stays. Later ones are logged and ignored, and loading still
        // succeeds.
        foreach (var def in OnGetAll(DataBase.TYPE_BY.ID))
            if (!_dictByAB.TryAdd(def.ABGroupID, def))
                Log.Error(
                    $"[StaticsGachaBonusLimit - TryGenerateABGroupDict] Duplicate ABGroup found! ABGroup: {def.ABGroupID}, Existing Def ID: {_dictByAB[def.ABGroupID].ID}, New Def ID: {def.ID}"
                );
        return true;
    }
}
