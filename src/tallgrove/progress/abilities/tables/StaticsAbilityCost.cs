/*
 * Holds the prices of ability levels, found by cost group, level and currency. StaticsAbilityCost
 * makes a definition of each row, an AbilityCostGroup sorts its rows by level, and an
 * AbilityCostABGroup keeps the test variants of one group number. The static lookups go from the
 * group to the level and then to the currency, and give null as soon as one of them is missing.
 */
namespace Tallgrove.Progress;

public sealed class AbilityCostDef(AbilityCostData rawData) : DefBase<AbilityCostData>(rawData), IVariantDef
{
    public int GroupId => _rawData.group;
    public int AbTestGroup => _rawData.ab_test_group;

    /// <summary>The level that is left for the price.</summary>
    public int Level => _rawData.level;
    public ECurrencyType CurrencyType { get; } = EnumExtension.Find(rawData.currency_type, ECurrencyType.Unknown);
    public int Cost => _rawData.cost;

    int IVariantDef.Group => GroupId;
}

/// <summary>What each level of an ability costs, one price in each currency.</summary>
public sealed class AbilityCostGroup
{
    private readonly Dictionary<int, List<AbilityCostDef>> _levels = [];

    public int Count => _levels.Count;

    public AbilityCostGroup(IEnumerable<AbilityCostDef> defs)
    {
        foreach (var def in defs)
        {
            _levels.AddTo(def.Level, def);
            var costs = _levels[def.Level];
            // The row just added stands last, so a smaller place means an earlier price in the
            // same currency. Remove runs before the assignment and takes that last entry; the
            // other way round it would meet the new row at place and delete it there. With A 100,
            // B 5 and then A 120, the list ends as A 120, B 5.
            if (costs.FindIndex(other => other.CurrencyType == def.CurrencyType) is var place && place < costs.Count - 1)
                (costs[place], _) = (def, costs.Remove(def)); // the later price of a currency counts
        }
    }

    public IReadOnlyList<AbilityCostDef>? GetLevelGroup(int level) => _levels.GetValueOrDefault(level);

    public AbilityCostDef? GetData(int level, ECurrencyType currency) =>
        _levels.GetValueOrDefault(level)?.Find(def => def.CurrencyType == currency);
}

/// <summary>
/// The lambda names the test's number for prices. Values read another one, so the two can vary
/// apart.
/// </summary>
public sealed class AbilityCostABGroup(int groupID, Dictionary<int, AbilityCostGroup> byVariant)
    : ABGroupSet<AbilityCostGroup>(groupID, byVariant, static test => test.AbilityCostGroup);

public sealed class StaticsAbilityCost
    : StaticsBaseWithVariants<StaticsAbilityCost, AbilityCostDef, AbilityCostData, AbilityCostGroup, AbilityCostABGroup>
{
    /// <summary>None: that level is for nobody to leave.</summary>
    public static IReadOnlyList<AbilityCostDef>? GetLevelGroup(int groupID, int level) => GetGroup(groupID)?.GetLevelGroup(level);

    public static AbilityCostDef? GetData(int groupID, int level, ECurrencyType currency) => GetGroup(groupID)?.GetData(level, currency);

    protected override AbilityCostDef GenerateDef(AbilityCostData rawData) => new(rawData);

    protected override AbilityCostGroup GenerateGroup(IEnumerable<AbilityCostDef> defs) => new(defs);

    protected override AbilityCostABGroup GenerateGroupSet(int groupID, Dictionary<int, AbilityCostGroup> byVariant) =>
        new(groupID, byVariant);
}
