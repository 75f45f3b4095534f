/*
 * Keeps items with weights of zero or more beside a running total, and draws one by walking the
 * weights in a row until their sum passes a chosen point. Add, ModifyWeight and Remove change the
 * dictionary and the total together, which the draw relies on. A call they refuse logs an error
 * and changes neither.
 */
namespace Tallgrove.Core;

/// <summary>Draws items as often as their weights say.</summary>
public sealed class WeightedRandomPicker<T>
    where T : notnull
{
    private static readonly LogClassPrinter _log = new("WeightedRandomPicker", "acs463");

    private readonly Dictionary<T, double> _dict = [];
    private double _sumOfWeights;

    public void Add(T item, double weight)
    {
        if (_dict.ContainsKey(item))
            _log.Error(nameof(Add), $"item({item})은 이미 포함되어있습니다.");
        else if (weight < 0)
            _log.Error(nameof(Add), $"가중치({weight})를 0보다 작게 둘 수 없습니다.");
        else
        {
            _dict[item] = weight;
            _sumOfWeights += weight;
        }
    }

    public void ModifyWeight(T item, double weight)
    {
        if (!_dict.TryGetValue(item, out var old))
            _log.Error(nameof(ModifyWeight), $"item({item})은 포함되어있지 않습니다.");
        else if (weight < 0)
            _log.Error(nameof(ModifyWeight), $"가중치({weight})를 0보다 작게 수정할 수 없습니다.");
        else
        {
            _dict[item] = weight;
            _sumOfWeights += weight - old;
        }
    }

    public void Remove(T item)
    {
        if (_dict.Remove(item, out var weight))
            _sumOfWeights -= weight;
        else
            _log.Error(nameof(Remove), $"item({item})은 포함되어 있지 않습니다.");
    }

    public void Clear()
    {
        _dict.Clear();
        _sumOfWeights = 0;
    }

    public T? RandomPick() => RandomPick(Dice.Share * _sumOfWeights);

    /// <summary>What lies at this point of all weights in a row. None when nothing has a weight.</summary>
    public T? RandomPick(double rand)
    {
        // The point is kept just below the total, so a value at or beyond the end still falls on
        // an item. With weights 1 and 3, 0.5 gives the first and 1 the second. An item of weight 0
        // is passed over, since it adds no room.
        rand = Math.Max(0, Math.Min(rand, Math.BitDecrement(_sumOfWeights)));
        var sum = 0.0;
        foreach (var (item, weight) in _dict)
            if (rand < (sum += weight))
                return item;
        return default;
    }
}
