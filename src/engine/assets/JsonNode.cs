using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Corvane.Engine;

/// <summary>A value in a content file of JSON, with its line. A member that nobody asked for is a mistake in the file.</summary>
internal sealed class JsonNode
{
    private readonly List<JsonNode> _children = [];
    private readonly string _file;

    /// <summary>The file up to here. Its lines are counted when somebody has to be told.</summary>
    private readonly ReadOnlyMemory<byte> _before;
    private readonly JsonTokenType _kind;
    private readonly string _text = "";
    private bool _wasAsked;

    /// <summary>Of a member; empty in a list.</summary>
    public string Name { get; }
    public bool IsText => _kind == JsonTokenType.String;
    public bool IsList => _kind == JsonTokenType.StartArray;
    public bool IsRecord => _kind == JsonTokenType.StartObject;
    public bool IsNull => _kind == JsonTokenType.Null;
    public bool IsFlag => _kind is JsonTokenType.True or JsonTokenType.False;

    /// <summary>As it stands in the file, without quotes.</summary>
    public string Text => IsList || IsRecord ? throw Error("should be one value") : _text;
    public bool Flag => IsFlag ? _kind == JsonTokenType.True : throw Error("should be true or false");
    public float Number =>
        float.TryParse(Text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number)
            ? number
            : throw Error($"'{_text}' is no number");

    /// <summary>All members or items, which count as asked for.</summary>
    public IReadOnlyList<JsonNode> Children
    {
        get
        {
            foreach (var child in _children)
                child._wasAsked = true;
            return _children;
        }
    }

    /// <summary>Members that nobody has asked for yet.</summary>
    public IEnumerable<JsonNode> Unasked => _children.Where(child => !child._wasAsked);

    private JsonNode(ref Utf8JsonReader json, string name, string file, ReadOnlyMemory<byte> bytes)
    {
        (Name, _file, _kind, _before) = (name, file, json.TokenType, bytes[..(int)json.TokenStartIndex]);
        if (!IsRecord && !IsList)
            _text = IsText ? json.GetString()! : Encoding.UTF8.GetString(json.ValueSpan);
        else
            while (json.Read() && json.TokenType is not (JsonTokenType.EndObject or JsonTokenType.EndArray))
            {
                var child = "";
                if (IsRecord)
                {
                    child = json.GetString()!;
                    json.Read();
                }
                _children.Add(new JsonNode(ref json, child, file, bytes));
            }
    }

    public static JsonNode Read(ReadOnlyMemory<byte> bytes, string file)
    {
        if (bytes.Span.StartsWith(Encoding.UTF8.Preamble)) // as some editors save it
            bytes = bytes[Encoding.UTF8.Preamble.Length..];
        try
        {
            var json = new Utf8JsonReader(
                bytes.Span,
                new JsonReaderOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true }
            );
            json.Read();
            return new JsonNode(ref json, "", file, bytes);
        }
        catch (JsonException error)
        {
            throw new FormatException($"{file}:{error.LineNumber + 1}: {error.Message}");
        }
    }

    public static JsonNode Read(AssetFile file) => Read(file.ReadBytes(), file.Name);

    public JsonNode? Find(string name)
    {
        foreach (var child in _children)
            if (child.Name == name)
            {
                child._wasAsked = true;
                return child;
            }
        return null;
    }

    public JsonNode Get(string name) => Find(name) ?? throw Error($"needs '{name}'");

    public void Finish()
    {
        foreach (var child in _children)
            if (!child._wasAsked)
                throw child.Error("nobody knows this member");
    }

    /// <summary>To be thrown, or only logged where the file is good without it.</summary>
    public FormatException Error(string message) =>
        new($"{_file}:{_before.Span.Count((byte)'\n') + 1}: {(Name == "" ? "" : $"\"{Name}\" ")}{message}");
}
