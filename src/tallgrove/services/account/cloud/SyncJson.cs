using System.Collections;
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tallgrove.Services.Cloud;

/// <summary>Values of the account as JSON and back.</summary>
public static class SyncJson
{
    /// <param name="asTexts">Every single value becomes a text.</param>
    public static JsonNode? Write(object? value, bool asTexts) =>
        value switch
        {
            IReadOnlyDictionary<string, object?> table => new JsonObject(
                table.Select(pair => KeyValuePair.Create(pair.Key, Write(pair.Value, asTexts)))
            ),
            string text => text,
            IEnumerable elements => new JsonArray([.. elements.Cast<object?>().Select(element => Write(element, asTexts))]),
            null => asTexts ? "null" : null,
            bool flag when !asTexts => flag,
            int or long or float or double when !asTexts => JsonSerializer.SerializeToNode(value, value.GetType()),
            bool flag => flag ? "true" : "false",
            _ => Convert.ToString(value, CultureInfo.InvariantCulture),
        };

    public static Dictionary<string, object?> ReadTable(JsonObject table) =>
        table.ToDictionary(static pair => pair.Key, static pair => Read(pair.Value));

    /// <summary>Texts stay texts, also those that look like numbers: only who wants the value knows what it is.</summary>
    private static object? Read(JsonNode? node) =>
        node switch
        {
            null => null,
            JsonObject table => ReadTable(table),
            JsonArray elements => elements.Select(Read).ToList(),
            _ => node.GetValueKind() switch
            {
                JsonValueKind.True => true,
                JsonValueKind.False => false,
                JsonValueKind.Number => node.AsValue().TryGetValue<long>(out var whole) ? whole : node.GetValue<double>(),
                _ => node.GetValue<string>(),
            },
        };
}
