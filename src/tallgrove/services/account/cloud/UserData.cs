using System.Collections;

namespace Tallgrove.Services.Cloud;

/// <summary>The game as the cloud keeps it: what each document has written last, under its name.</summary>
public sealed class UserData : ISyncData
{
    private const string LAST_UPDATE = "last_update";

    private readonly HashSet<string> _changedKeySet = [];
    private readonly HashSet<string> _onTheWay = [];
    private Dictionary<string, object?> _data = [];

    public string CollectionName => "user_data";

    /// <summary>There is a game in it.</summary>
    public bool HasGame => _data.Keys.Any(static key => key != LAST_UPDATE);
    public bool HasChanges => _changedKeySet.Count > 0 || _onTheWay.Count > 0;
    public IReadOnlyDictionary<string, object?> Values => _data;

    /// <returns>Whether it is something new.</returns>
    public bool Set(string category, object value)
    {
        if (_data.TryGetValue(category, out var old) && IsSame(old, value))
            return false;
        _data[category] = value;
        _changedKeySet.Add(category);
        return true;
    }

    /// <summary>The same list again may have other elements.</summary>
    private static bool IsSame(object? old, object value) =>
        value is IEnumerable elements and not string and not IDictionary
            ? !ReferenceEquals(old, value) && old is IEnumerable others && elements.Cast<object>().SequenceEqual(others.Cast<object>())
            : value is not IDictionary && value.Equals(old);

    /// <summary>What is then written belongs to the next upload.</summary>
    public void Update()
    {
        _data[LAST_UPDATE] = SyncTime.Now;
        _onTheWay.UnionWith(_changedKeySet);
        _changedKeySet.Clear();
    }

    public Dictionary<string, object?> ConvertToDictionary(bool onlyChanges = false) =>
        new(onlyChanges ? _data.Where(value => value.Key == LAST_UPDATE || _onTheWay.Contains(value.Key)) : _data);

    public void ClearChangedKeySet() => _onTheWay.Clear();

    public void Fetch(Dictionary<string, object?> fetchData) => _data = fetchData;
}
