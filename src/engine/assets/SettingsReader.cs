/*
 * Builds records from a JSON tree. ReadRecord picks the class, makes an instance and fills it
 * through its MemberTable; ReadValue turns each child into a value and comes back to ReadRecord
 * for records within. A wrong member is logged and left out, while a wrong "type" fails its whole
 * record: within another record that costs one member, at the root it reaches the caller of Read.
 */
using System.Collections;

namespace Corvane.Engine;

/// <summary>Plain records in JSON. <c>"type"</c> names the class, within them too where it is a derived one.</summary>
internal static class SettingsReader
{
    public static object Read(AssetFile file) => ReadRecord(JsonNode.Read(file), typeof(object));

    private static object ReadRecord(JsonNode node, Type type)
    {
        // Where the class has a member "type" of its own, the word is left to that member.
        // Otherwise Find marks it as asked for, which keeps it out of the loop below.
        if (MemberTable.Of(type).Find("type") is null && node.Find("type") is { } name)
            type = TypeNames.Find(name.Text, type) ?? throw name.Error($"\"{name.Text}\" is no class that fits");
        else if (type == typeof(object) || type.IsAbstract)
            throw node.Error("needs a \"type\"");

        var record = CopyMap.NewRecord(type);
        foreach (var child in node.Unasked)
            try // one wrong value does not spoil the others
            {
                var member = MemberTable.Of(type).Find(child.Name) ?? throw child.Error($"is no member of {type.Name}");
                // Set before the paths are checked, so a missing file is told but the value stays.
                member.Set(record, ReadValue(child, member.Type));
                foreach (var text in child.IsList ? child.Children : [child])
                    if (text.IsText && member.MissingPath(text.Text) is { } path)
                        throw text.Error($"there is no \"{path}\"");
            }
            catch (FormatException error)
            {
                Log.Error(error.Message);
            }
        return record;
    }

    private static object? ReadValue(JsonNode node, Type type)
    {
        // Must come before Text, which would give the word null as if it were a value.
        if (node.IsNull)
            return null;
        if (node.IsRecord)
            return type.IsAssignableTo(typeof(IDictionary)) ? ReadDictionary(node, type) : ReadRecord(node, type);
        if (node.IsList)
        {
            var item = ValueText.ItemType(type) ?? throw node.Error($"should be one {type.Name}");
            return ValueText.MakeList(type, item, [.. node.Children.Select(child => ReadValue(child, item))]);
        }
        try
        {
            return ValueText.Read(type, node.Text);
        }
        catch (FormatException error)
        {
            throw node.Error(error.Message);
        }
    }

    private static IDictionary ReadDictionary(JsonNode node, Type type)
    {
        var dictionary = (IDictionary)Activator.CreateInstance(type)!;
        // A key that comes twice keeps its last value. One bad entry fails the whole dictionary,
        // since the errors are caught only around the member that holds it.
        foreach (var child in node.Children)
            dictionary[ValueText.Read(type.GenericTypeArguments[0], child.Name)!] = ReadValue(child, type.GenericTypeArguments[1]);
        return dictionary;
    }
}
