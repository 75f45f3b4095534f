using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tallgrove.Analytics;

/// <summary>A few facts in a file of the data folder that anybody can read.</summary>
internal sealed class InfoFile(string name)
{
    private static readonly JsonSerializerOptions s_indented = new() { WriteIndented = true };

    private string Path => System.IO.Path.Combine(Files.DataFolder, name);

    /// <summary>None: it begins anew.</summary>
    public JsonObject? Load()
    {
        try
        {
            if (!File.Exists(Path))
                return null;
            var facts = JsonNode.Parse(File.ReadAllText(Path)) as JsonObject;
            _ = facts?.Count; // a member that stands twice shows only now
            return facts;
        }
        catch (Exception error) when (error is JsonException or ArgumentException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{name} cannot be read and begins anew: {error.Message}");
            return null;
        }
    }

    public void Save(JsonObject facts)
    {
        try
        {
            Files.WriteWhole(Path, facts.ToJsonString(s_indented));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{name} is not kept: {error.Message}");
        }
    }
}
