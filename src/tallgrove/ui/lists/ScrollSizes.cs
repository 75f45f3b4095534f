using System.Numerics;

namespace Tallgrove.UI;

/// <summary>Breadth and length of each item: those of its kind, unless it turned out otherwise once it was seen.</summary>
public sealed class ScrollSizes(List<int> itemTypes)
{
    private readonly Dictionary<int, Vector2> _ofTypes = [];
    private Dictionary<int, Vector2> _ofItems = [];

    public int Count => itemTypes.Count;

    public Vector2 this[int index]
    {
        get => _ofItems.TryGetValue(index, out var size) ? size : _ofTypes[itemTypes[index]];
        set
        {
            if (_ofTypes[itemTypes[index]] == value)
                _ofItems.Remove(index);
            else
                _ofItems[index] = value;
        }
    }

    public bool Knows(int itemType) => _ofTypes.ContainsKey(itemType);

    public void SetType(int itemType, Vector2 size) => _ofTypes[itemType] = size;

    /// <summary>An item came before that index, or the one there went.</summary>
    public void Shift(int index, int by)
    {
        if (by < 0)
            _ofItems.Remove(index);
        _ofItems = _ofItems.ToDictionary(pair => pair.Key < index ? pair.Key : pair.Key + by, static pair => pair.Value);
    }
}
