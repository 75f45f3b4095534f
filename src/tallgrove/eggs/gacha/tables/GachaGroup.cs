using System.Collections;

namespace Tallgrove.Eggs;

/// <summary>Rows that belong together, in the order in which they count. A place outside holds nothing.</summary>
public abstract class GachaGroup<T>(int groupID, IEnumerable<T> items) : IEnumerable<T> where T : class
{
    private readonly List<T> _items = [.. items];

    public int GroupID => groupID;
    public int Count => _items.Count;
    public T? this[int index] => index >= 0 && index < _items.Count ? _items[index] : null;

    public List<T>.Enumerator GetEnumerator() => _items.GetEnumerator();
    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

public interface IWeightedDef
{
    int Probability { get; }
}

/// <summary>Rows of which one is drawn, as often as its weight says.</summary>
public abstract class WeightedGachaGroup<T> : GachaGroup<T> where T : class, IWeightedDef
{
    private readonly WeightedRandomPicker<T> _picker = new();

    public int TotalProbability { get; }

    protected WeightedGachaGroup(int groupID, IEnumerable<T> rows) : base(groupID, rows)
    {
        foreach (var row in this)
        {
            _picker.Add(row, row.Probability);
            TotalProbability += row.Probability;
        }
    }

    /// <summary>Nothing when no row has a weight.</summary>
    protected T? Draw() => TotalProbability > 0 ? _picker.RandomPick() : null;
}
