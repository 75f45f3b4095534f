/*
 * Reads the tables that versions.json lists as plain JSON, once for the whole test run, and hands
 * them out by name in All, with Cells and ColumnsWhere to search them.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Tests.Tables;

/// <summary>A table as it is written, for checks that the game itself has no need of.</summary>
public sealed record Table(string Name, string Text, JsonObject Columns, JsonObject[] Rows)
{
    /// <summary>
    /// Has to stand above All: static fields are filled from top to bottom, and Read needs the
    /// folder.
    /// </summary>
    private static readonly string s_folder = Path.Combine(Assets.Folder, "text/statics");

    public static readonly Dictionary<string, Table> All = JsonNode
        .Parse(File.ReadAllText(Path.Combine(s_folder, "versions.json")))!
        .AsObject()
        .ToDictionary(table => table.Key, table => Read(table.Key));

    /// <summary>All filled cells of a column.</summary>
    public IEnumerable<string> Cells(string column) => Rows.Select(row => row[column]?.ToString() ?? "").Where(text => text.Length > 0);

    /// <summary>
    /// Goes by the declared columns, not by what the rows happen to hold.
    /// </summary>
    public static IEnumerable<(Table Table, string Column)> ColumnsWhere(Func<string, bool> isWanted) =>
        from table in All.Values
        from column in table.Columns
        where isWanted(column.Key)
        select (table, column.Key);

    private static Table Read(string name)
    {
        var text = File.ReadAllText(Path.Combine(s_folder, $"{name}_1.json"));
        var elements = JsonNode.Parse(text)!.AsArray().Select(element => element!.AsObject()).ToArray();
        // The first element declares the columns: [{"id":"int"},{"id":7}] gives the column id of
        // kind int and one row. An empty array throws.
        return new Table(name, text, elements[0], elements[1..]);
    }
}
