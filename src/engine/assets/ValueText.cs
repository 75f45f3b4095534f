/*
 * Parses a text by the type of the member it is meant for. Read chooses the parser and calls
 * itself for each item of a list or an array, so items follow the same rules as single values.
 * Numbers are read in the invariant culture, so a file means the same on every machine. Classes
 * with no parser of their own are taken as paths of assets.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Corvane.Engine;

/// <summary>Turns what files write into the value of a member. Throws a <see cref="FormatException"/> with the reason.</summary>
internal static class ValueText
{
    public static object? Read(Type type, string text)
    {
        // A boxed float also fits a float?, so the inner type is enough.
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string))
            return text;
        // bool is a primitive as well; left to ReadNumber, "True" would pass too.
        if (type == typeof(bool))
            return text switch
            {
                "true" => true,
                "false" => false,
                _ => throw new FormatException($"\"{text}\" is neither true nor false"),
            };
        if (type.IsEnum)
            return ReadEnum(type, text);
        if (type.IsPrimitive)
            return ReadNumber(type, text);
        if (type == typeof(Vector2))
            return new Vector2(Numbers(text, 2));
        if (type == typeof(Vector3))
            return new Vector3(Numbers(text, 3));
        if (type == typeof(Vector4))
            return new Vector4(Numbers(text, 4));
        // Written as three angles, not as the four parts of the quaternion.
        if (type == typeof(Quaternion))
            return Angles.ToRotation(new Vector3(Numbers(text, 3)));
        if (type == typeof(Colour))
            return Colour.Parse(text);
        if (type == typeof(LayerMask))
            return ReadLayers(text);
        if (type == typeof(Curve))
            return Curve.TryParse(text, out var curve)
                ? curve
                : throw new FormatException($"\"{text}\" is no curve such as \"0,1 0.5,1.2 1,1\"");
        // Must come before the last step: lists and arrays are classes and would be looked up as
        // assets.
        if (ItemType(type) is { } item)
            return ReadList(type, item, text);
        return type.IsValueType ? throw new FormatException($"{type.Name} cannot be written as a text") : ReadAsset(type, text);
    }

    /// <summary>Of a list or an array.</summary>
    public static Type? ItemType(Type type) =>
        type.IsArray ? type.GetElementType()
        : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GenericTypeArguments[0]
        : null;

    /// <summary>A list or an array, whichever is asked for.</summary>
    public static IList MakeList(Type type, Type item, IReadOnlyList<object?> items)
    {
        // SetValue turns a null into the default of a value type, so a missing number becomes 0.
        var array = Array.CreateInstance(item, items.Count);
        for (var i = 0; i < items.Count; i++)
            array.SetValue(items[i], i);
        // The variable is typed Array, so it reaches the constructor of the list as one argument
        // instead of being spread over several.
        return type.IsArray ? array : (IList)Activator.CreateInstance(type, array)!;
    }

    /// <summary>Blanks part what is one word each, commas all else.</summary>
    public static string[] Parts(string text) =>
        text.Split(text.Contains(',') ? ',' : ' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);

    /// <summary>
    /// Items that contain blanks need a comma: "0 1 0, 1 0 0" gives two vectors, and "0 1 0," gives
    /// one because empty parts are dropped. An empty text gives an empty list.
    /// </summary>
    private static IList ReadList(Type type, Type item, string text) =>
        MakeList(type, item, [.. Parts(text).Select(part => Read(item, part))]);

    private static object ReadAsset(Type type, string path) =>
        Assets.Find(path, type, out _) ?? throw new FormatException($"there is no {type.Name} \"{path}\"");

    /// <summary>
    /// Blanks become commas, which Enum.TryParse takes as several names to combine: "Left Right" is
    /// read as Left | Right. Upper and lower case are alike.
    /// </summary>
    private static object ReadEnum(Type type, string text)
    {
        // numbers are refused: what they mean may change
        if (
            text.Length > 0
            && !char.IsDigit(text[0])
            && text[0] != '-'
            && Enum.TryParse(type, text.Replace(' ', ','), ignoreCase: true, out var value)
        )
            return value;
        throw new FormatException($"\"{text}\" is none of {string.Join(", ", Enum.GetNames(type))}");
    }

    /// <summary>
    /// "2.5" for an int and "300" for a byte fail in Convert with different exceptions; both leave
    /// here as a FormatException.
    /// </summary>
    private static object ReadNumber(Type type, string text)
    {
        try
        {
            return Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
        }
        catch (Exception error) when (error is FormatException or OverflowException)
        {
            throw new FormatException(
                $"\"{text}\" is no {(type == typeof(float) || type == typeof(double) ? "number" : "whole number that fits")}"
            );
        }
    }

    /// <summary>
    /// Sets one bit for each name: layers 3 and 5 give 8 | 32 = 40. A negative index from
    /// Layers.Find means the name is unknown. "All" counts only when it is the whole text, and an
    /// empty text gives an empty mask.
    /// </summary>
    private static LayerMask ReadLayers(string text)
    {
        if (text == "All")
            return LayerMask.All;
        var mask = 0;
        foreach (var name in Parts(text))
            mask |= Layers.Find(name) is >= 0 and var layer ? 1 << layer : throw new FormatException($"there is no layer \"{name}\"");
        return mask;
    }

    /// <summary>
    /// Too few numbers are refused like too many; nothing is filled up with zeros.
    /// </summary>
    private static float[] Numbers(string text, int count) =>
        Numbers(text) is var numbers && numbers.Length == count
            ? numbers
            : throw new FormatException($"\"{text}\" should be {count} numbers");

    /// <summary>
    /// Only blanks separate here. A comma is no part of a number in this style, so "1,2" is refused
    /// instead of being read as 12.
    /// </summary>
    private static float[] Numbers(string text) =>
        [
            .. text.Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .Select(part =>
                    float.TryParse(part, NumberStyles.Float, CultureInfo.InvariantCulture, out var number)
                        ? number
                        : throw new FormatException($"\"{part}\" is no number")
                ),
        ];
}
