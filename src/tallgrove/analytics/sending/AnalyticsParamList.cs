using System.Globalization;

namespace Tallgrove.Analytics;

/// <summary>One named value of an event.</summary>
public readonly record struct AnalyticsParam<T>(string Key, T Value);

/// <summary>
/// Named values of one event, in their order. Keep it, clear it and fill it again: whoever sends it does not hold on to it.
/// </summary>
public abstract class AnalyticsParamList<T>
{
    private readonly OrderedDictionary<string, T> _values = [];

    public int Count => _values.Count;

    /// <summary>The first ones are the same in most events: a log writes them only when they have changed.</summary>
    public int CommonCount { get; private set; }

    public AnalyticsParam<T> this[int index] => _values.GetAt(index) is var (key, value) ? new(key, value) : default;

    public void Clear()
    {
        _values.Clear();
        CommonCount = 0;
    }

    /// <summary>The first value of a name counts.</summary>
    public void Add(string key, T value) => _values.TryAdd(key, value);

    /// <summary>With what the others know of being common.</summary>
    public void AddRange(AnalyticsParamList<T>? others)
    {
        var isCommon = CommonCount == Count;
        for (var i = 0; i < others?.Count; i++)
        {
            Add(others[i].Key, others[i].Value);
            if (isCommon && i < others.CommonCount)
                EndCommon();
        }
    }

    /// <summary>What is in the list now describes the player, what follows the event.</summary>
    public void EndCommon() => CommonCount = Count;

    public bool ContainsKey(string key) => _values.ContainsKey(key);

    /// <summary>Whether there is something to tell.</summary>
    public virtual bool IsValidValue(T value) => true;

    /// <summary>All values that say something, as texts.</summary>
    public void CopyTo(IDictionary<string, string> texts)
    {
        foreach (var (key, value) in _values)
            if (IsValidValue(value))
                texts[key] = ToText(value);
    }

    public string GetText(int index) => ToText(_values.GetAt(index).Value);

    /// <summary>The same on every device, whatever its language.</summary>
    protected abstract string ToText(T value);
}

public sealed class AnalyticsStringParamList : AnalyticsParamList<string?>
{
    public override bool IsValidValue(string? value) => !string.IsNullOrEmpty(value);

    protected override string ToText(string? value) => value ?? "";
}

public sealed class AnalyticsLongParamList : AnalyticsParamList<long>
{
    protected override string ToText(long value) => value.ToString(CultureInfo.InvariantCulture);
}

public sealed class AnalyticsDoubleParamList : AnalyticsParamList<double>
{
    protected override string ToText(double value) => value.ToString("G15", CultureInfo.InvariantCulture);
}

/// <summary>All values of one event. None: it has no such values.</summary>
public readonly record struct AnalyticsParamSet(
    AnalyticsStringParamList? Strings,
    AnalyticsLongParamList? Longs = null,
    AnalyticsDoubleParamList? Doubles = null
);
