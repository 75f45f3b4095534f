/*
 * Sorts a table's definitions into groups while the table initialises, and offers rows that can be
 * walked in order. The base class loads the definitions, then OnInit asks GroupOf for each one's
 * group and GenerateGroup for the group object. GroupedStatics derives both from PlaceOf, so its
 * subclasses state only a group number and an order. DefGroup is a separate base for group objects
 * that carry more than their rows.
 */
using System.Collections;

namespace Tallgrove.Core;

/// <summary>A table whose rows belong together in groups.</summary>
public abstract class StaticsBaseWithGroups<Statics, Def, Data, TKey, Group> : StaticsBase<Statics, Def, Data>
    where Statics : StaticsBaseWithGroups<Statics, Def, Data, TKey, Group>, new()
    where Def : class, IDef
    where Data : Corvane.Statics.Data
    where TKey : notnull
    where Group : class
{
    private readonly OrderedDictionary<TKey, Group> _groups = [];

    public static Group? GetGroup(TKey groupID) => Instance._groups.GetValueOrDefault(groupID);

    /// <summary>
    /// A live view of the dictionary, not a copy. Groups stand in the order of their lowest id.
    /// </summary>
    public static IReadOnlyList<Group> GetAllGroups() => Instance._groups.Values;

    protected abstract TKey GroupOf(Def def);

    /// <param name="defs">In the order of their ids.</param>
    protected abstract Group GenerateGroup(TKey groupID, IEnumerable<Def> defs);

    protected override void OnGenerateFields() => _groups.Clear();

    protected override bool OnInit()
    {
        // Takes the definitions by id, so those without a positive id join no group. With ids 1,
        // 2, 3 in groups 7, 3, 7, group 7 comes first with 1 and 3, then group 3 with 2. An
        // override has to call this, or there are no groups.
        foreach (var defs in OnGetAll(DataBase.TYPE_BY.ID).OrderBy(static def => def.ID).GroupBy(GroupOf))
            _groups[defs.Key] = GenerateGroup(defs.Key, defs);
        return true;
    }
}

/// <summary>Its groups have numbers.</summary>
public abstract class StaticsBaseWithGroups<Statics, Def, Data, Group> : StaticsBaseWithGroups<Statics, Def, Data, int, Group>
    where Statics : StaticsBaseWithGroups<Statics, Def, Data, Group>, new()
    where Def : class, IDef
    where Data : Corvane.Statics.Data
    where Group : class;

/// <summary>Its groups are their rows, in an order of their own.</summary>
public abstract class GroupedStatics<Statics, Def, Data> : StaticsBaseWithGroups<Statics, Def, Data, IReadOnlyList<Def>>
    where Statics : GroupedStatics<Statics, Def, Data>, new()
    where Def : class, IDef
    where Data : Corvane.Statics.Data
{
    /// <summary>Empty when nobody has that number.</summary>
    public static new IReadOnlyList<Def> GetGroup(int groupID) =>
        StaticsBaseWithGroups<Statics, Def, Data, int, IReadOnlyList<Def>>.GetGroup(groupID) ?? [];

    protected abstract (int Group, int Order) PlaceOf(Def def);

    protected sealed override int GroupOf(Def def) => PlaceOf(def).Group;

    /// <summary>
    /// The sort is stable, so rows with the same order stay in the order of their ids.
    /// </summary>
    protected sealed override IReadOnlyList<Def> GenerateGroup(int groupID, IEnumerable<Def> defs) =>
        [.. defs.OrderBy(def => PlaceOf(def).Order)];
}

/// <summary>Rows that belong together, in the order in which they count. A place outside holds nothing.</summary>
public abstract class DefGroup<T>(IEnumerable<T> rows) : IEnumerable<T>
    where T : class
{
    /// <summary>
    /// Copied at construction, so a lazy sequence is run through only once.
    /// </summary>
    private readonly List<T> _rows = [.. rows];

    public int Count => _rows.Count;
    public T? this[int index] => index >= 0 && index < _rows.Count ? _rows[index] : null;

    /// <summary>
    /// Returns the list's own struct, so a foreach over the group allocates nothing; through the
    /// interfaces below it is boxed.
    /// </summary>
    public List<T>.Enumerator GetEnumerator() => _rows.GetEnumerator();

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
