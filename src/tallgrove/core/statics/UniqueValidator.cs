/*
 * Reports repeated values in the columns that must be unique. It takes the column names from
 * StaticsSettings, keeps those in the table's header, collects the row numbers for each value and
 * lists the values with more than one row. Text that is no JSON array counts as having no
 * duplicates.
 */
using System.Globalization;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Corvane.Statics;

/// <summary>Finds values that a table may hold only once and holds twice.</summary>
public static class UniqueValidator
{
    private sealed record ColumnInfo(string name, bool isInteger)
    {
        public readonly Dictionary<string, List<int>> rowsByValue = [];
    }

    /// <summary>
    /// Compared with the header's cell for a column, which holds its type, after trimming and
    /// lowering the case.
    /// </summary>
    private static readonly string[] INTEGER_TYPES = ["int", "long", "short", "byte", "uint", "ulong"];

    public static bool HasDuplicates(string tableName, string? text, out string? report) =>
        HasDuplicates(tableName, Parse(text), out report);

    public static bool HasDuplicates(string tableName, JsonArray? table, out string? report)
    {
        report = null;
        // Needs the header and at least one row.
        if (table is not { Count: > 1 } || table[0] is not JsonObject header)
            return false;
        var columns = StaticsSettings
            .GetUniqueColumns(tableName)
            .Where(header.ContainsKey)
            .Select(name => new ColumnInfo(name, INTEGER_TYPES.Contains(TextOf(header[name]).Trim().ToLowerInvariant())))
            .ToList();

        // Element 0 is the header, so the reported numbers begin at 1 with the first row.
        for (var i = 1; i < table.Count; i++)
        {
            foreach (var column in columns)
                if (table[i] is JsonObject row && TryGetValue(row, column, out var value))
                    column.rowsByValue.AddTo(value, i);
        }

        var lines = new StringBuilder();
        // A line reads "  id = 7 (row 2, 5)". The report stays null if there is none, and that
        // decides the result.
        foreach (var column in columns)
        {
            foreach (var (value, rows) in column.rowsByValue)
                if (rows.Count > 1)
                    lines.Append(CultureInfo.InvariantCulture, $"  {column.name} = {value} (row {string.Join(", ", rows)})\n");
        }
        if (lines.Length > 0)
            report = $"[{tableName}]\n{lines}";
        return report is not null;
    }

    /// <summary>007 and 7 are one number; nothing and numbers below 1 are no value.</summary>
    private static bool TryGetValue(JsonObject row, ColumnInfo column, out string value)
    {
        value = TextOf(row[column.name]);
        // Text is compared as it stands, so "a" and "a " are two values.
        if (!column.isInteger)
            return value.Length > 0;
        // " 007 " becomes "7". Empty text, 0, -1 and numbers too large for a long are passed over.
        var isNumber = long.TryParse(value.Trim(), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number);
        value = number.ToString(CultureInfo.InvariantCulture);
        return isNumber && number > 0;
    }

    /// <summary>
    /// A missing cell and a JSON null both arrive here as null and give empty text.
    /// </summary>
    private static string TextOf(JsonNode? cell) => cell?.ToString() ?? "";

    private static JsonArray? Parse(string? text)
    {
        try
        {
            return text is null ? null : JsonNode.Parse(text) as JsonArray;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
