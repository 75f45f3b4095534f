namespace Tallgrove.Core;

/// <summary>A row that counts in one variant of the balance.</summary>
public interface IVariantDef : IDef
{
    int Group { get; }
    int AbTestGroup { get; }
}

/// <summary>The rows of one group, once for each variant of the balance.</summary>
public abstract class ABGroupSet<TGroup>(int groupID, Dictionary<int, TGroup> byVariant, Func<ABTestDef, int> variant)
    where TGroup : class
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

/// <summary>A table whose groups have other rows in each variant of the balance.</summary>
public abstract class StaticsBaseWithVariants<Statics, Def, Data, Group, GroupSet> : StaticsBase<Statics, Def, Data>
    where Statics : StaticsBaseWithVariants<Statics, Def, Data, Group, GroupSet>, new()
    where Def : class, IVariantDef
    where Data : Corvane.Statics.Data
    where Group : class
    where GroupSet : ABGroupSet<Group>
{
    private readonly Dictionary<int, GroupSet> _groupSets = [];

    public static GroupSet? GetGroupSet(int groupID) => Instance._groupSets.GetValueOrDefault(groupID);

    /// <summary>As this player plays it.</summary>
    public static Group? GetGroup(int groupID) => GetGroupSet(groupID)?.Current;

    /// <param name="defs">In the order of the table.</param>
    protected abstract Group GenerateGroup(IEnumerable<Def> defs);
    protected abstract GroupSet GenerateGroupSet(int groupID, Dictionary<int, Group> byVariant);

    protected override void OnGenerateFields() => _groupSets.Clear();

    protected override bool OnInit()
    {
        foreach (var group in OnGetAll(DataBase.TYPE_BY.ID).GroupBy(static def => def.Group))
            _groupSets[group.Key] = GenerateGroupSet(
                group.Key,
                group.GroupBy(static def => def.AbTestGroup).ToDictionary(static rows => rows.Key, GenerateGroup)
            );
        return true;
    }
}
