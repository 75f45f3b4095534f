namespace Tallgrove.Eggs;

public abstract class GachaGroup<T>(int groupID, IEnumerable<T> items) : DefGroup<T>(items)
    where T : class
{
    public int GroupID => groupID;
}

public interface IWeightedDef
{
    int Probability { get; }
}

/// <summary>Rows of which one is drawn, as often as its weight says.</summary>
public abstract class WeightedGachaGroup<T> : GachaGroup<T>
    where T : class, IWeightedDef
{
    private readonly WeightedRandomPicker<T> _picker = new();

    protected WeightedGachaGroup(int groupID, IEnumerable<T> rows)
        : base(groupID, rows)
    {
        foreach (var row in this)
            _picker.Add(row, row.Probability);
    }

    /// <summary>Nothing when no row has a weight.</summary>
    protected T? Draw() => _picker.RandomPick();
}
