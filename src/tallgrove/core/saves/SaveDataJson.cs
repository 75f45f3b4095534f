using System.Buffers;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.Core;

/// <summary>
/// The text of a document. Every value is written as a text, whatever it is. Compiled well from the first save on, since
/// few games last until the runtime would do so by itself.
/// </summary>
public static class SaveDataJsonWriter
{
    private static readonly StringBuilder _sharedBuilder = new(4096);

    /// <summary>What most texts are made of. All else is looked at letter by letter.</summary>
    private static readonly SearchValues<char> s_plain = SearchValues.Create([
        .. Enumerable.Range(' ', '~' - ' ' + 1).Select(static letter => (char)letter).Except("\"\\"),
    ]);

    static SaveDataJsonWriter() => Restart.Register(() => _sharedBuilder.Clear());

    public static string ToSaveJson(JsonNode? root)
    {
        _sharedBuilder.Clear();
        if (root is not null)
            Write(root);
        return _sharedBuilder.ToString();
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void Write(JsonNode? node)
    {
        switch (node)
        {
            case JsonObject members:
                _sharedBuilder.Append('{');
                var isFirst = true;
                foreach (var (key, value) in members)
                {
                    if (!isFirst)
                        _sharedBuilder.Append(", ");
                    isFirst = false;
                    _sharedBuilder.Append('"');
                    Escape(key);
                    _sharedBuilder.Append("\":");
                    Write(value);
                }
                _sharedBuilder.Append('}');
                break;
            case JsonArray elements:
                _sharedBuilder.Append("[ ");
                for (var i = 0; i < elements.Count; i++)
                {
                    if (i > 0)
                        _sharedBuilder.Append(", ");
                    Write(elements[i]);
                }
                _sharedBuilder.Append(" ]");
                break;
            default:
                _sharedBuilder.Append('"');
                WriteValue(node as JsonValue);
                _sharedBuilder.Append('"');
                break;
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void WriteValue(JsonValue? value)
    {
        if (value is null)
            return; // read back as the empty text
        if (value.TryGetValue<int>(out var number))
            _sharedBuilder.Append(CultureInfo.InvariantCulture, $"{number}");
        else if (value.TryGetValue<string>(out var text))
            Escape(text);
        else if (value.TryGetValue<bool>(out var flag))
            _sharedBuilder.Append(flag ? "true" : "false");
        else if (value.TryGetValue<long>(out var big))
            _sharedBuilder.Append(CultureInfo.InvariantCulture, $"{big}");
        else if (value.TryGetValue<float>(out var single))
            _sharedBuilder.Append(CultureInfo.InvariantCulture, $"{single:R}");
        else if (value.TryGetValue<double>(out var real))
            _sharedBuilder.Append(CultureInfo.InvariantCulture, $"{real:R}");
        else
            Escape(value.ToString());
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void Escape(string text)
    {
        var start = 0;
        for (var i = 0; i < text.Length; i++)
        {
            var plain = text.AsSpan(i).IndexOfAnyExcept(s_plain);
            if (plain < 0)
                break;
            i += plain;
            var escaped = text[i] switch
            {
                '\b' => "\\b",
                '\t' => "\\t",
                '\n' => "\\n",
                '\f' => "\\f",
                '\r' => "\\r",
                '"' => "\\\"",
                '\\' => "\\\\",
                < ' ' => $"\\u{(int)text[i]:x4}",
                _ when IsHalf(text, i) => "\ufffd", // of a name that was cut short: nobody could read the document with it
                _ => null,
            };
            if (escaped is null)
                continue;
            _sharedBuilder.Append(text, start, i - start).Append(escaped);
            start = i + 1;
        }
        _sharedBuilder.Append(text, start, text.Length - start);
    }

    /// <summary>Half a character, without the other half.</summary>
    private static bool IsHalf(string text, int at) =>
        char.IsSurrogate(text[at])
        && !(at + 1 < text.Length && char.IsSurrogatePair(text[at], text[at + 1]))
        && !(at > 0 && char.IsSurrogatePair(text[at - 1], text[at]));
}

/// <summary>Reads members of a document: what is missing or of another kind gives the other value.</summary>
public static class SaveDataJsonReader
{
    private const int SHOWN_OF_DAMAGED = 100;

    public static bool Has(this JsonNode? node, string key) => (node as JsonObject)?.ContainsKey(key) ?? false;

    public static JsonNode? Member(this JsonNode? node, string key) => (node as JsonObject)?[key];

    public static string Text(this JsonNode? node, string key, string otherwise = "") => node.Member(key).AsText(otherwise);

    public static int Int(this JsonNode? node, string key, int otherwise = 0) => node.Member(key).AsInt(otherwise);

    public static long Long(this JsonNode? node, string key, long otherwise = 0) => node.Member(key).AsLong(otherwise);

    public static float Float(this JsonNode? node, string key, float otherwise = 0) => (float)node.Member(key).AsDouble(otherwise);

    public static double Double(this JsonNode? node, string key, double otherwise = 0) => node.Member(key).AsDouble(otherwise);

    public static bool Bool(this JsonNode? node, string key, bool otherwise = false) => node.Member(key).AsBool(otherwise);

    /// <summary>A date as its ticks. The earliest one when there is none.</summary>
    public static DateTime Ticks(this JsonNode? node, string key) => new(Math.Clamp(node.Long(key), 0, DateTime.MaxValue.Ticks));

    /// <summary>
    /// When something happened. It cannot lie ahead of <see cref="GameClock.Now"/>: what another device has dated counts from now on.
    /// </summary>
    public static DateTime PastTicks(this JsonNode? node, string key) =>
        node.Ticks(key) is var time && time < GameClock.Now ? time : GameClock.Now;

    /// <summary>The elements of an array; none when there is no array.</summary>
    public static JsonArray Array(this JsonNode? node, string key) => node.Member(key) as JsonArray ?? [];

    public static string AsText(this JsonNode? node, string otherwise = "")
    {
        if (node is not JsonValue value)
            return otherwise;
        return value.TryGetValue<string>(out var text) ? text : value.ToString();
    }

    public static int AsInt(this JsonNode? node, int otherwise = 0) =>
        node.AsLong(otherwise) is >= int.MinValue and <= int.MaxValue and var number ? (int)number : otherwise;

    public static long AsLong(this JsonNode? node, long otherwise = 0) =>
        node is not JsonValue ? otherwise
        : long.TryParse(node.AsText(), NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number
        : double.TryParse(node.AsText(), NumberStyles.Float, CultureInfo.InvariantCulture, out var real) && Math.Abs(real) < 9e18
            ? (long)real
        : 0;

    public static double AsDouble(this JsonNode? node, double otherwise = 0) =>
        node is not JsonValue ? otherwise
        : double.TryParse(node.AsText(), NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && double.IsFinite(number)
            ? number
        : 0;

    public static bool AsBool(this JsonNode? node, bool otherwise = false) =>
        node is not JsonValue ? otherwise
        : bool.TryParse(node.AsText(), out var flag) ? flag
        : node.AsText().Length > 0 && node.AsText() != "0";

    /// <summary>A file of earlier versions. None when it is missing, or nobody can read it.</summary>
    internal static JsonObject? ReadOldFile(string fileName, string reader, bool isEncoded = true) =>
        ReadOld<JsonObject>(fileName, reader, isEncoded);

    /// <summary>One that is a list. Empty when it is missing, or nobody can read it.</summary>
    internal static JsonArray ReadOldList(string fileName, string reader) => ReadOld<JsonArray>(fileName, reader, isEncoded: true) ?? [];

    private static T? ReadOld<T>(string fileName, string reader, bool isEncoded)
        where T : JsonNode
    {
        var text = FileSaveUtil.Load(fileName, isEncoded, isEncoded);
        if (text.Length == 0)
            return null;
        var root = Parse<T>(text, out var fault);
        if (root is null)
            Log.Error($"[{reader}] {fault}\n{(text.Length > SHOWN_OF_DAMAGED ? text[..SHOWN_OF_DAMAGED] : text)}");
        return root;
    }

    /// <summary>None, with the reason, for what is no whole object.</summary>
    internal static JsonObject? Parse(string json, out string fault) => Parse<JsonObject>(json, out fault);

    private static T? Parse<T>(string json, out string fault)
        where T : JsonNode
    {
        try
        {
            fault = $"it is no {typeof(T).Name}";
            var root = JsonNode.Parse(json) as T;
            _ = (root as JsonObject)?.Count; // members that stand twice show only now
            return root;
        }
        catch (Exception error) when (error is JsonException or ArgumentException)
        {
            fault = error.Message;
            return null;
        }
    }
}
