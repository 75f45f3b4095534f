namespace Tallgrove.Core;

/// <summary>A row that counts in one variant of the balance.</summary>
public interface IVariantDef : IDef
{
    int Group { get; }
    int AbTestGroup { get; }
}

/// <summary>The rows of one group, once for each variant of the balance.</summary>
public abstract class ABGroupSet<TGroup>(int groupID, Dictionary<int, TGroup> byVariant, Func<ABTestDef, int> variant) where TGroup : class
{
    private int _cachedVariant = int.MinValue;
    private TGroup? _cached;

    public int GroupID => groupID;
    public int Count => byVariant.Count;

    /// <summary>Of the variant that this player plays. None if it has no rows here.</summary>
    public TGroup? Current
    {
        get
        {
            var current = StaticsABTestHelper.GetABTestDef() is { } def ? variant(def) : 0;
            if (current != _cachedVariant)
                (_cachedVariant, _cached) = (current, Get(current));
            return _cached;
        }
    }

    public TGroup? Get(int abTestGroup) => byVariant.GetValueOrDefault(abTestGroup);
}

public static class ABGroupSets
{
    /// <summary>Sorts all rows of a table by group and variant, each in the order of the table.</summary>
    public static bool Fill<TDef, TGroup, TSet>(Dictionary<int, TSet> sets, IEnumerable<TDef> defs, Func<IEnumerable<TDef>, TGroup> makeGroup, Func<int, Dictionary<int, TGroup>, TSet> makeSet)
        where TDef : IVariantDef
    {
        foreach (var group in defs.GroupBy(static def => def.Group))
            sets[group.Key] = makeSet(group.Key, group.GroupBy(static def => def.AbTestGroup).ToDictionary(static rows => rows.Key, rows => makeGroup(rows)));
        return true;
    }
}
