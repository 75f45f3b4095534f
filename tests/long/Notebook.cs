/*
 * Saves one rising number to notebooks of three sizes until the process is killed, so that loading
 * them again shows whether a save was cut in two.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Tests.Long;

/// <summary>One number on many pages: torn when two pages differ.</summary>
internal sealed class Notebook(string name, int pages) : SaveDataBase
{
    public int Number { get; private set; }
    public bool IsWhole { get; private set; } = true;

    public override string Filename => name;
    public override int Version => 1;

    public static List<Notebook> LoadAll()
    {
        List<Notebook> all = [new("small", 1), new("middle", 1000), new("large", 30_000)];
        all.ForEach(notebook => notebook.Load());
        return all;
    }

    public static int WriteUntilKilled(string folder)
    {
        Files.DataFolder = folder;
        var all = LoadAll();
        // Goes on above the highest number: after a kill that left 8, 8 and 7, the next is 9.
        for (var number = all.Max(notebook => notebook.Number) + 1; ; number++)
        {
            foreach (var notebook in all)
            {
                notebook.Number = number;
                if (!notebook.Save())
                    return 1;
            }
            // Printed only once all three saves have succeeded.
            Console.WriteLine(number);
        }
    }

    /// <summary>
    /// Each page needs a JsonNode of its own, since a node can have only one parent.
    /// </summary>
    protected override void OnSave(JsonObject node) =>
        node["pages"] = new JsonArray([.. Enumerable.Repeat(0, pages).Select(_ => (JsonNode)Number)]);

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        var numbers = node.Array("pages").Select(page => page.AsInt()).ToList();
        Number = numbers.FirstOrDefault();
        // Compares with Number, which must be set first.
        IsWhole = loadedVersion < 0 || numbers.Count == pages && numbers.TrueForAll(number => number == Number);
    }
}
