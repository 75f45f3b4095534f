/*
 * Sorts a table's rows into groups once, when the table is initialised, so that GetGroup is a
 * plain lookup. A subclass names each row's group and order through PlaceOf.
 */
namespace Tallgrove.Core;

/// <summary>Tables whose rows come in groups, each in its own order.</summary>
public abstract class GroupedStatics<Statics, Def, Data> : StaticsBase<Statics, Def, Data>
    where Statics : GroupedStatics<Statics, Def, Data>, new()
    where Def : class, IDef
    where Data : Corvane.Statics.Data
{
    private readonly Dictionary<int, List<Def>> _groupDict = [];

    protected abstract (int Group, int Order) PlaceOf(Def def);

    /// <summary>Empty when nobody has that number.</summary>
    public static IReadOnlyList<Def> GetGroup(int groupID) => Instance._groupDict.GetValueOrDefault(groupID) ?? [];

    protected override void OnGenerateFields() => _groupDict.Clear();

    protected override bool OnInit()
    {
        // The ID settles equal orders: IDs 10, 11 and 12 with orders 2, 1 and 1 come out as 11,
        // 12, 10.
        foreach (var group in OnGetAll(DataBase.TYPE_BY.ID).GroupBy(def => PlaceOf(def).Group))
            _groupDict[group.Key] = [.. group.OrderBy(def => PlaceOf(def).Order).ThenBy(static def => def.ID)];
        return true;
    }
}
