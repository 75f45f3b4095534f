/*
 * Wraps an XML element so that readers get its attributes as flags, numbers, vectors or colours.
 * The typed methods go through Find, which notes the name in a set; Unasked and Finish hold that
 * set against the attributes present, so a misspelt one comes to light. A reader therefore asks
 * for what it knows first, and calls Finish or goes through Unasked last. Wrong content becomes a
 * FormatException with file and line.
 */
using System.Globalization;
using System.Numerics;
using System.Xml;
using System.Xml.Linq;

namespace Corvane.Engine;

/// <summary>An element of a content file, read from any thread. An attribute that nobody asked for is a mistake in the file.</summary>
public sealed class Node(XElement element, string file)
{
    private readonly HashSet<string> _asked = [];

    public string Kind => element.Name.LocalName;
    public string File => file;
    public int Line => ((IXmlLineInfo)element).LineNumber;
    /// <summary>
    /// Makes new nodes on each enumeration, with nothing asked for yet. Keep the same child while
    /// reading it, or its Unasked starts over.
    /// </summary>
    public IEnumerable<Node> Children => element.Elements().Select(child => new Node(child, file));
    public IEnumerable<string> Names => element.Attributes().Select(attribute => attribute.Name.LocalName);

    /// <summary>Attributes that nobody has asked for yet.</summary>
    public IEnumerable<string> Unasked => Names.Where(name => !IsAsked(name));

    public static Node Read(Stream stream, string file)
    {
        try
        {
            return new Node(XDocument.Load(stream, LoadOptions.SetLineInfo).Root!, file);
        }
        catch (XmlException error)
        {
            throw new FormatException($"{file}:{error.LineNumber}: {error.Message}");
        }
    }

    public static Node Parse(string text, string file = "text") => Read(new MemoryStream(System.Text.Encoding.UTF8.GetBytes(text)), file);

    public string? Find(string name)
    {
        // Noted even if the attribute is missing, as Unasked looks only at those present. The lock
        // is for several threads asking the same node.
        lock (_asked)
            _asked.Add(name);
        return element.Attribute(name)?.Value;
    }

    private bool IsAsked(string name)
    {
        lock (_asked)
            return _asked.Contains(name);
    }

    public string Text(string name) => Find(name) ?? throw Error($"needs '{name}'");

    public string Text(string name, string otherwise) => Find(name) ?? otherwise;

    /// <summary>
    /// Only the exact words count: "True" or an empty text throws. The default is for a missing
    /// attribute alone.
    /// </summary>
    public bool Flag(string name, bool otherwise = false) =>
        Find(name) switch
        {
            null => otherwise,
            "true" => true,
            "false" => false,
            var text => throw Error($"'{name}' is neither true nor false but '{text}'"),
        };

    public int Whole(string name, int otherwise = 0) =>
        Find(name) is not { } text ? otherwise
        : int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number
        : throw Error($"'{text}' is no whole number");

    public float Number(string name, float otherwise = 0) => Find(name) is { } text ? Numbers(text, 1)[0] : otherwise;

    public Vector2 Vector2(string name, Vector2 otherwise = default) => Find(name) is { } text ? new Vector2(Numbers(text, 2)) : otherwise;

    public Vector3 Vector(string name, Vector3? otherwise = null) =>
        Find(name) is { } text ? new Vector3(Numbers(text, 3)) : otherwise ?? throw Error($"needs '{name}'");

    /// <summary>
    /// The type needs its namespace here, because the bare name would mean this method.
    /// </summary>
    public Colour Colour(string name, Colour otherwise) =>
        Find(name) is not { } text ? otherwise
        : Engine.Colour.TryParse(text, out var colour) ? colour
        : throw Error($"'{text}' is no colour such as #FFC42E");

    /// <summary>One or two numbers; a single one counts twice.</summary>
    public (float, float) Pair(string name)
    {
        // "3" gives (3, 3) and "3 5" gives (3, 5); an empty text gives no numbers and is refused.
        var numbers = Numbers(name, Text(name));
        return numbers.Length is 1 or 2 ? (numbers[0], numbers[^1]) : throw Error($"'{name}' should be one or two numbers");
    }

    /// <summary>As many as there are.</summary>
    public float[] Numbers(string name) => Find(name) is { } text ? Numbers(name, text) : [];

    public void Finish()
    {
        foreach (var unknown in Unasked)
            throw Error($"has no '{unknown}'");
    }

    /// <summary>To be thrown, or only logged where the file is good without it.</summary>
    public FormatException Error(string message) => new($"{file}:{Line}: <{Kind}> {message}");

    private float[] Numbers(string text, int count)
    {
        var numbers = Numbers(Kind, text);
        return numbers.Length == count ? numbers : throw Error($"'{text}' should be {(count == 1 ? "one number" : $"{count} numbers")}");
    }

    private float[] Numbers(string name, string text)
    {
        var numbers = new List<float>();
        // Two spaces in a row leave an empty part, which does not parse and is passed over: "1  2"
        // gives 1 and 2.
        foreach (var part in text.AsSpan().Split(' '))
            if (float.TryParse(text.AsSpan()[part], NumberStyles.Float, CultureInfo.InvariantCulture, out var number))
                numbers.Add(number);
            else if (!text.AsSpan()[part].IsEmpty)
                throw Error($"'{name}' has '{text[part]}', which is no number");
        return [.. numbers];
    }
}
