using System.Collections;
using System.Text;
using System.Text.Json;

namespace Corvane.Engine;

/// <summary>Plain records in JSON. <c>"type"</c> names the class, within them too where it is a derived one.</summary>
internal sealed class SettingsReader(string file, byte[] bytes)
{
    private static readonly JsonReaderOptions s_options = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    public static object Read(AssetFile file)
    {
        var bytes = file.ReadBytes();
        try
        {
            var json = new Utf8JsonReader(bytes, s_options);
            json.Read();
            return new SettingsReader(file.Name, bytes).ReadRecord(ref json, null);
        }
        catch (JsonException error)
        {
            throw new FormatException($"{file.Name}:{error.LineNumber + 1}: {error.Message}");
        }
    }

    private object? ReadValue(ref Utf8JsonReader json, Type type) => json.TokenType switch
    {
        JsonTokenType.Null => null,
        JsonTokenType.StartObject when type.IsAssignableTo(typeof(IDictionary)) => ReadDictionary(ref json, type),
        JsonTokenType.StartObject => ReadRecord(ref json, type),
        JsonTokenType.StartArray => ReadArray(ref json, type),
        JsonTokenType.String => ValueText.Read(type, json.GetString()!),
        _ => ValueText.Read(type, Encoding.UTF8.GetString(json.ValueSpan)),
    };

    private object ReadRecord(ref Utf8JsonReader json, Type? type)
    {
        if (json.TokenType != JsonTokenType.StartObject)
            throw Wrong(json, "a record in { } should stand here");
        var real = FindType(json, type);
        var record = CopyMap.NewRecord(real);
        var members = MemberTable.Of(real);
        while (json.Read() && json.TokenType == JsonTokenType.PropertyName)
        {
            var name = json.GetString()!;
            var member = members.Find(name);
            if (member is null && name != "type")
                Log.Error(Wrong(json, $"{real.Name} has no \"{name}\"").Message);
            json.Read();
            if (member is null)
                json.Skip();
            else
                Set(ref json, record, member);
        }
        return record;
    }

    /// <summary>One wrong value does not spoil the others.</summary>
    private void Set(ref Utf8JsonReader json, object record, Member member)
    {
        var start = json;
        try
        {
            member.Set(record, ReadValue(ref json, member.Type));
        }
        catch (FormatException error)
        {
            Log.Error(Wrong(start, $"{member.Name}: {error.Message}").Message);
            json = start;
            json.Skip();
        }
    }

    /// <summary>The reader is a copy: it may run ahead.</summary>
    private Type FindType(Utf8JsonReader json, Type? expected)
    {
        var start = json;
        var isMember = expected is not null && MemberTable.Of(expected).Find("type") is not null;
        while (!isMember && json.Read() && json.TokenType == JsonTokenType.PropertyName)
        {
            var isType = json.ValueTextEquals("type");
            json.Read();
            if (isType)
                return TypeNames.Find(json.GetString()!, expected ?? typeof(object)) ?? throw Wrong(json, $"there is no class {json.GetString()}");
            json.Skip();
        }
        return expected is { IsAbstract: false } ? expected : throw Wrong(start, "needs a \"type\"");
    }

    private IList ReadArray(ref Utf8JsonReader json, Type type)
    {
        var item = ValueText.ItemType(type) ?? throw new FormatException($"a {type.Name} is no list");
        var items = new List<object?>();
        while (json.Read() && json.TokenType != JsonTokenType.EndArray)
            items.Add(ReadValue(ref json, item));
        return ValueText.MakeList(type, item, items);
    }

    private IDictionary ReadDictionary(ref Utf8JsonReader json, Type type)
    {
        var dictionary = (IDictionary)Activator.CreateInstance(type)!;
        var (key, value) = (type.GenericTypeArguments[0], type.GenericTypeArguments[1]);
        while (json.Read() && json.TokenType == JsonTokenType.PropertyName)
        {
            var name = ValueText.Read(key, json.GetString()!)!;
            json.Read();
            dictionary[name] = ReadValue(ref json, value);
        }
        return dictionary;
    }

    private FormatException Wrong(in Utf8JsonReader json, string message) =>
        new($"{file}:{bytes.AsSpan(0, (int)json.TokenStartIndex).Count((byte)'\n') + 1}: {message}");
}
