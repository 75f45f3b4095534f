namespace Corvane.Statics;

/// <summary>All rows of all tables, by id and by key.</summary>
public static class DataBase
{
    public enum TYPE_BY
    {
        ID,
        KEY,
    }

    /// <summary>One row type's rows. A later row takes the place of an earlier one.</summary>
    private static class Rows<T>
        where T : Data
    {
        public static readonly Dictionary<int, T> ById = Restart.Emptied(new Dictionary<int, T>(), isLast: true);
        public static readonly Dictionary<string, T> ByKey = Restart.Emptied(new Dictionary<string, T>(), isLast: true);
    }

    private static readonly Dictionary<string, string> remote_config_cache = Restart.Emptied(new Dictionary<string, string>());

    private static readonly HashSet<Type> s_whole = Restart.Emptied(new HashSet<Type>());

    public static bool Initialized { get; private set; }

    /// <summary>Fetched values have come. The build's own may still stand where none was sent.</summary>
    public static bool IsRemoteConfigFetched { get; set; }

    static DataBase() => Restart.Register(() => (Initialized, IsRemoteConfigFetched) = (false, false));

    public static void SetInitialized() => Initialized = true;

    public static void Parse<T>(ReadOnlySpan<byte> json)
        where T : Data, new()
    {
        var (byId, byKey) = (Rows<T>.ById, Rows<T>.ByKey);
        var table = new TableReader<T>(typeof(T) == typeof(Locale) ? LocaleColumns.IsLeftOut : null);
        var count = table.Read(
            json,
            row =>
            {
                if (table.HasIds && row.id > 0)
                    byId[row.id] = row;
                if (table.HasKeys && row.key.Length > 0)
                    byKey[row.key] = row;
                row.ParseJson();
            }
        );
        if (count == 0)
            Log.Error($"Static - {typeof(T).Name}이 비어있습니다.");
        else if (json.TrimEnd(" \t\r\n"u8) is [.., (byte)']'])
            s_whole.Add(typeof(T));
    }

    /// <summary>Its text has come to its end. One without rows, or whose file was cut short, is not.</summary>
    internal static bool IsWhole(Type table) => s_whole.Contains(table);

    public static T? Get<T>(int id)
        where T : Data => Rows<T>.ById.GetValueOrDefault(id);

    public static T? Get<T>(string key)
        where T : Data => Rows<T>.ByKey.GetValueOrDefault(key);

    public static bool ContainsKey<T>(string key)
        where T : Data => Rows<T>.ByKey.ContainsKey(key);

    public static int GetCount<T>()
        where T : Data => Rows<T>.ById.Count;

    public static int[] GetIds<T>()
        where T : Data => [.. Rows<T>.ById.Keys];

    public static string[] GetKeys<T>()
        where T : Data => [.. Rows<T>.ByKey.Keys];

    public static T[] GetValues<T>(TYPE_BY by = TYPE_BY.ID)
        where T : Data =>
        by switch
        {
            TYPE_BY.ID => [.. Rows<T>.ById.Values],
            TYPE_BY.KEY => [.. Rows<T>.ByKey.Values],
            _ => [],
        };

    public static List<T> GetValuesToList<T>(TYPE_BY by = TYPE_BY.ID)
        where T : Data => [.. GetValues<T>(by)];

    /// <summary>For fetched values whose keys no row has.</summary>
    public static void AddRemoteConfig(string? key, string? value)
    {
        if (!string.IsNullOrEmpty(key))
            remote_config_cache[key] = value ?? "";
    }

    public static bool RemoveRemoteConfig(string key) => remote_config_cache.Remove(key);

    /// <summary>All keys and their values, also those for which the game has no row.</summary>
    public static IEnumerable<(string Key, string Value)> GetRemoteConfigs() =>
        remote_config_cache
            .Select(static pair => (pair.Key, pair.Value))
            .Concat(GetValues<RemoteConfig>(TYPE_BY.KEY).Select(static row => (row.key, row.value)));

    public static bool ContainsRemoteConfigKey(string key) => remote_config_cache.ContainsKey(key);

    public static string? GetRemoteConfigValue(string key) => remote_config_cache.GetValueOrDefault(key);
}
