using System.Collections.Immutable;
using System.Reflection;

namespace Corvane.Statics;

/// <summary>
/// The table of texts has a column for each language. The build's own is read with English and the player's language alone, and once more
/// when somebody asks for another: all of them would take more memory than all other tables.
/// </summary>
internal static class LocaleColumns
{
    private static readonly Dictionary<SystemLanguage, FieldInfo> s_columns = new Dictionary<SystemLanguage, string>
    {
        [SystemLanguage.Arabic] = nameof(Locale.ar),
        [SystemLanguage.ChineseSimplified] = nameof(Locale.zh_simp),
        [SystemLanguage.ChineseTraditional] = nameof(Locale.zh_trad),
        [SystemLanguage.English] = nameof(Locale.en),
        [SystemLanguage.French] = nameof(Locale.fr),
        [SystemLanguage.German] = nameof(Locale.de),
        [SystemLanguage.Indonesian] = nameof(Locale.id_),
        [SystemLanguage.Italian] = nameof(Locale.it),
        [SystemLanguage.Japanese] = nameof(Locale.ja),
        [SystemLanguage.Korean] = nameof(Locale.ko),
        [SystemLanguage.Portuguese] = nameof(Locale.po),
        [SystemLanguage.Russian] = nameof(Locale.ru),
        [SystemLanguage.Spanish] = nameof(Locale.es),
        [SystemLanguage.Thai] = nameof(Locale.th),
        [SystemLanguage.Turkish] = nameof(Locale.tu),
    }.ToDictionary(static column => column.Key, static column => typeof(Locale).GetField(column.Value)!);

    private static readonly Lock s_lock = new();
    private static volatile ImmutableHashSet<SystemLanguage> s_leftOut = [];
    private static int s_version;

    static LocaleColumns() => Restart.Register(static () => (s_leftOut, s_version) = ([], 0));

    /// <summary>From now on, until somebody asks for them.</summary>
    public static void LeaveOut(int version)
    {
        s_version = version;
        s_leftOut = [.. s_columns.Keys.Except([SystemLanguage.English, GameLanguage.Current])];
    }

    public static bool IsLeftOut(FieldInfo column) => s_leftOut.Any(language => s_columns[language] == column);

    /// <returns>None: there is no such column.</returns>
    public static string? Get(Locale row, SystemLanguage language)
    {
        if (!s_columns.TryGetValue(language, out var column))
            return null;
        if (s_leftOut.Contains(language))
            lock (s_lock)
                if (s_leftOut.Contains(language))
                    Read(language, column);
        return (string)column.GetValue(row)!;
    }

    private static void Read(SystemLanguage language, FieldInfo column)
    {
        if (Helper.LoadData(nameof(Locale), s_version, out var table))
            new TableReader<Locale>(other => other != column && other.Name != nameof(Locale.key)).Read(
                table,
                row =>
                {
                    if (DataBase.Get<Locale>(row.key) is { } known)
                        column.SetValue(known, column.GetValue(row));
                }
            );
        s_leftOut = s_leftOut.Remove(language);
    }
}
