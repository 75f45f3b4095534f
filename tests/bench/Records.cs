/*
 * Run compares the game's own parser with a plain JSON tree over the same tables, then times the
 * upload of a thousand documents and the saving of one large one. Tables loads the texts
 * beforehand, so that reading files is in neither time. Walk makes the comparison fair by visiting
 * the whole tree, and Album is a document that exists only to be saved.
 */
using System.Text.Json.Nodes;
using JsonNode = System.Text.Json.Nodes.JsonNode;

namespace Tallgrove.Bench;

/// <summary>What tables and documents cost.</summary>
internal static class Records
{
    private const int Entries = 1000;

    private sealed class Album : SaveDataBase
    {
        public override string Filename => "album";
        public override int Version => 0;

        /// <summary>
        /// Builds the whole tree anew at each call, so the figure for saving includes this and not
        /// only the writing.
        /// </summary>
        protected override void OnSave(JsonObject node)
        {
            var entries = new JsonArray();
            for (var i = 0; i < Entries; i++)
                entries.Add(
                    (JsonNode)
                        new JsonObject
                        {
                            ["type"] = i,
                            ["param"] = -1,
                            ["count"] = i * 17,
                            ["name"] = "Triceratops",
                        }
                );
            node["entries"] = entries;
        }

        protected override void OnLoad(JsonObject? node, int loadedVersion) { }
    }

    public static IEnumerable<Figure> Run()
    {
        using var stage = new Stage();
        var tables = Tables();
        var parser = new Parser();
        // Both sides go through all tables 50 times a round. Only their ratio is reported, so the
        // speed of the machine hardly matters: 1.5 means half as long again as the plain tree.
        var own = Measure.Thread(50, () => tables.ForEach(table => parser.ParseStatic(table.Name, table.Text)));
        var plain = Measure.Thread(50, () => tables.ForEach(static table => Walk(JsonNode.Parse(table.Text))));
        yield return new Figure("all tables read, against parsing them into a tree", own / plain, "times", 1.5);

        var album = new Album();
        album.Load();
        var game = new Services.Cloud.UserData();
        for (var i = 0; i < Entries; i++)
            game.Set($"document {i}", "what it holds");
        yield return new Figure(
            $"an upload of {Entries} documents, as far as the frame waits for it",
            Measure.Thread(
                100,
                () =>
                {
                    // The update is inside the measured action, as the frame has to wait for it as
                    // well as for the conversion.
                    game.Update();
                    game.ConvertToDictionary(onlyChanges: true);
                }
            ),
            "ms",
            2
        );
        yield return new Figure($"saving a document of {Entries} entries", Measure.Thread(100, () => album.Save()), "ms", 2);
    }

    /// <summary>A tree is only there when all its cells have been asked for.</summary>
    private static void Walk(JsonNode? node)
    {
        // Anything else, a plain value or null, ends the descent.
        if (node is JsonArray rows)
            foreach (var row in rows)
                Walk(row);
        else if (node is JsonObject cells)
            foreach (var (_, cell) in cells)
                Walk(cell);
    }

    private static List<(string Name, byte[] Text)> Tables()
    {
        // The index maps the name of each table to its version, and both make up the path: an
        // entry "a" with the value 3 leads to "text/statics/a_3".
        var index = JsonNode.Parse(Assets.Load<RawFile>("text/statics/versions")!.Text)!.AsObject();
        return [.. index.Select(static entry => (entry.Key, Assets.Load<RawFile>($"text/statics/{entry.Key}_{entry.Value}")!.Bytes))];
    }
}
