/*
 * Stores a tester's values for remote configuration keys in the preferences and writes them into
 * the rows of the table. Init has to run once the database is ready: it puts back the rows changed
 * earlier, loads the stored values and writes them over the rows. Later changes go through Change,
 * which saves them and clears the cache. When configuration arrives late, OnFetchedLate writes the
 * overrides over it again.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Tallgrove.Developer;

/// <summary>A dictionary as it is stored: the value of each key stands in the same place of the other list.</summary>
public sealed class SerializableDictionary<TKey, TValue>
    where TKey : notnull
{
    /// <summary>
    /// System.Text.Json leaves fields out unless they are marked. The field names are also the
    /// names in the stored text, so renaming one makes older text unreadable.
    /// </summary>
    [JsonInclude]
    public List<TKey> keys = [];

    [JsonInclude]
    public List<TValue> values = [];

    public SerializableDictionary() { }

    public SerializableDictionary(IReadOnlyDictionary<TKey, TValue> from) => (keys, values) = ([.. from.Keys], [.. from.Values]);

    /// <summary>
    /// Zip alone would stop at the shorter list, so two keys with one value would quietly lose the
    /// second. The exception is one that Load catches.
    /// </summary>
    [JsonIgnore]
    public IEnumerable<(TKey Key, TValue Value)> Pairs =>
        keys is not null && keys.Count == values?.Count ? keys.Zip(values) : throw new JsonException("its keys and values do not match");
}

/// <summary>
/// A tester's own values of the remote configuration. They last from run to run, and win over what was fetched. One that was taken back
/// still holds until the game starts anew.
/// </summary>
public sealed class RemoteConfigOverrideManager
{
    private const string KEY_LOCAL_STORAGE = "RemoteConfig_LocalStorage";

    /// <summary>What a row held before a tester changed it: the tables outlive a restart within the window.</summary>
    private static readonly Dictionary<string, string> s_usual = Restart.Emptied(new Dictionary<string, string>());
    /// <summary>
    /// Null until Init has succeeded and again after a restart; queries then answer as if there
    /// were no overrides.
    /// </summary>
    private static RemoteConfigOverrideManager? s_instance;

    private readonly OrderedDictionary<string, string> _localStorage = [];

    static RemoteConfigOverrideManager() => Restart.Register(static () => s_instance = null);

    /// <summary>What was fetched is there, and nobody has read it yet.</summary>
    public static void Init()
    {
        if (!DataBase.Initialized)
        {
            Log.Error("Database initialization is required before using this feature.");
            return;
        }
        // Must come before WriteRows. With a fetched "1" and an override "5", the row still holds
        // "5" after a restart; without this step "5" would be taken for the usual value.
        foreach (var (key, value) in s_usual)
            DataBase.Get<RemoteConfig>(key)?.value = value;
        s_usual.Clear();
        s_instance = new RemoteConfigOverrideManager();
        s_instance.Load();
        s_instance.WriteRows();
        // Taking off a handler that is not there does nothing, so repeated calls to Init leave one
        // subscription.
        App.OnChangedRemoteConfig -= OnFetchedLate;
        App.OnChangedRemoteConfig += OnFetchedLate;
    }

    /// <summary>
    /// A key without a row is stored all the same, and dropped by WriteRows at the next Init.
    /// </summary>
    public static void ApplyOverride(string key, string value) =>
        Change(storage =>
        {
            storage[key] = value;
            if (DataBase.Get<RemoteConfig>(key) is { } row)
                Write(row, value);
        });

    /// <summary>
    /// Only the stored value goes. HasOverride is false at once, while GetValue still returns the
    /// row's overridden text until the next Init.
    /// </summary>
    public static void RevertOverride(string key) => Change(storage => storage.Remove(key));

    public static void ClearAll() => Change(static storage => storage.Clear());

    public static bool HasOverride(string key) => s_instance?._localStorage.ContainsKey(key) ?? false;

    /// <summary>Null: there is no such key.</summary>
    public static string? GetValue(string key)
    {
        if (!IsThere())
            return null;
        if (DataBase.Get<RemoteConfig>(key) is { } row)
            return row.value;
        Log.Warning("Not Found RemoteConfig : " + key);
        return null;
    }

    public static string GetFormattedOverrides() =>
        s_instance?._localStorage.Count is > 0 and var count ? $"{count} overrides" : "No overrides";

    public static void ForEachOverride(Action<string, string>? callback)
    {
        if (callback is null)
            return;
        // Goes through a copy, so the callback may add or remove overrides.
        foreach (var (key, value) in s_instance?._localStorage.ToArray() ?? [])
            callback(key, value);
    }

    private static void Change(Action<OrderedDictionary<string, string>> change)
    {
        if (!IsThere())
            return;
        change(s_instance!._localStorage);
        s_instance.Save();
        // Comes last, when the row already has its new value.
        RemoteConfigCacher.Clear();
    }

    private static bool IsThere()
    {
        if (s_instance is null)
            Log.Warning("This feature is only available in dev environment.");
        return s_instance is not null;
    }

    private static void OnFetchedLate()
    {
        ForEachOverride(
            static (key, value) =>
            {
                // The row no longer holds the override, so a fetch has replaced it. With usual
                // "1", override "5" and a fetched "2", "1" is forgotten here and WriteRows then
                // notes "2" before writing "5".
                if (DataBase.Get<RemoteConfig>(key)?.value != value)
                    s_usual.Remove(key); // there is a newer one
            }
        );
        s_instance?.WriteRows();
    }

    private static void Write(RemoteConfig row, string value)
    {
        // TryAdd keeps the first value noted, so a second override does not record the first one
        // as usual.
        s_usual.TryAdd(row.key, row.value);
        row.value = value;
    }

    /// <summary>The game has to start, whatever somebody has written there.</summary>
    private void Load()
    {
        var text = Preferences.GetText(KEY_LOCAL_STORAGE);
        if (text.Length == 0)
            return;
        try
        {
            // Add throws on a repeated key, unlike the indexer, so such a text is discarded as a
            // whole, just like broken JSON.
            foreach (var (key, value) in JsonSerializer.Deserialize<SerializableDictionary<string, string>>(text)?.Pairs ?? [])
                _localStorage.Add(key, value ?? "");
        }
        catch (Exception error) when (error is JsonException or ArgumentException)
        {
            Log.Warning("Failed to load localStorage from file: " + error.Message);
            _localStorage.Clear();
        }
    }

    private void WriteRows()
    {
        var count = _localStorage.Count;
        // A copy, since the loop removes keys that have no row.
        foreach (var (key, value) in _localStorage.ToArray())
            if (DataBase.Get<RemoteConfig>(key) is { } row)
            {
                Log.Info($"Update Remote {key} : {value}");
                Write(row, value);
            }
            else
            {
                Log.Warning("Not Found RemoteConfig : " + key);
                _localStorage.Remove(key);
            }
        if (_localStorage.Count < count)
            Save();
    }

    private void Save()
    {
        Preferences.Set(KEY_LOCAL_STORAGE, JsonSerializer.Serialize(new SerializableDictionary<string, string>(_localStorage)));
        Preferences.Save();
    }
}
