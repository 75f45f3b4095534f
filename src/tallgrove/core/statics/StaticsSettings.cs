/*
 * Supplies the names of the columns whose values must be unique in a table. GetUniqueColumns joins
 * the fixed names with those from a settings asset, which is loaded on first use and again after a
 * restart.
 */
namespace Corvane.Statics;

/// <summary>Which columns hold no value twice, for whoever checks a table.</summary>
public sealed class StaticsSettings
{
    public sealed class TableRule
    {
        [Set]
        public string tableName = "";

        [Set]
        public List<string> uniqueColumns = [];
    }

    public const string RESOURCE_PATH = "Corvane/StaticsSettings";

    private static readonly string[] REQUIRED_UNIQUE_COLUMNS = ["id", "key"];
    /// <summary>
    /// Remembers a missing asset as well: a null result is kept until the restart puts a new Lazy
    /// here.
    /// </summary>
    private static Lazy<StaticsSettings?> s_instance = Found();

    [Set]
    public List<string> commonUniqueColumns = [];

    [Set]
    public List<TableRule> tableRules = [];

    static StaticsSettings() => Restart.Register(() => s_instance = Found());

    public static StaticsSettings? Instance => s_instance.Value;

    /// <summary>
    /// Gives a new list at each call. "id" and "key" are in it even without settings, and several
    /// rules for the same table add up.
    /// </summary>
    public static List<string> GetUniqueColumns(string? tableName)
    {
        var columns = new List<string>();
        AppendColumns(columns, REQUIRED_UNIQUE_COLUMNS);
        AppendColumns(columns, Instance?.commonUniqueColumns);
        foreach (var rule in Instance?.tableRules ?? [])
            if (!string.IsNullOrEmpty(tableName) && rule.tableName == tableName)
                AppendColumns(columns, rule.uniqueColumns);
        return columns;
    }

    private static void AppendColumns(List<string> result, IEnumerable<string?>? columns)
    {
        // Names are trimmed, and blank or repeated ones dropped. Casing counts, so "ID" would
        // stand beside "id".
        foreach (var column in columns ?? [])
            if (column?.Trim() is { Length: > 0 } name && !result.Contains(name))
                result.Add(name);
    }

    private static Lazy<StaticsSettings?> Found() => new(static () => Assets.Load<StaticsSettings>(RESOURCE_PATH));
}
