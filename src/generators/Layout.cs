using System.Collections.Immutable;
using System.Xml;
using System.Xml.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Corvane.Generators;

/// <summary>One layout file. <see cref="Path"/> is its name in the content folder, as game code writes it.</summary>
internal sealed class Layout
{
    public const string Extension = ".view.xml";

    private readonly string _file;
    private readonly SourceText _text;

    public string Path { get; }
    public XElement? Root { get; }
    public Fault? Unreadable { get; }

    /// <summary>Empty for a fragment: its elements belong to the view that uses it.</summary>
    public string Class => Root?.Attribute("class")?.Value ?? "";

    private Layout(string file, string path, SourceText text)
    {
        (_file, Path, _text) = (file, path, text);
        try
        {
            Root = XDocument.Parse(text.ToString(), LoadOptions.SetLineInfo).Root;
        }
        catch (XmlException error)
        {
            Unreadable = new Fault(At(error.LineNumber, error.LinePosition, 1), error.Message);
        }
    }

    public static Layout Read(AdditionalText file, string root, CancellationToken stop)
    {
        var path = file.Path.Replace('\\', '/');
        var name = (path.StartsWith(root, StringComparison.Ordinal) ? path.Substring(root.Length) : path).TrimStart('/');
        if (name.StartsWith("bundles/", StringComparison.Ordinal)) // once a bundle is open, its layouts are like all others
            name = string.Join("/", name.Split('/').Skip(2));
        return new Layout(file.Path, name.Substring(0, name.Length - Extension.Length), file.GetText(stop) ?? SourceText.From(""));
    }

    public Fault Wrong(XObject place, string message)
    {
        var at = (IXmlLineInfo)place;
        var length = place is XAttribute attribute ? attribute.ToString().Length : ((XElement)place).Name.LocalName.Length;
        return new Fault(At(at.LineNumber, at.LinePosition, length), message);
    }

    private Location At(int line, int column, int length)
    {
        var start = new LinePosition(Math.Max(line - 1, 0), Math.Max(column - 1, 0));
        var end = new LinePosition(start.Line, start.Character + length);
        var offset = Math.Min(_text.Lines[Math.Min(start.Line, _text.Lines.Count - 1)].Start + start.Character, _text.Length);
        return Location.Create(_file, new TextSpan(offset, Math.Min(length, _text.Length - offset)), new LinePositionSpan(start, end));
    }
}

/// <summary>All layouts in the order of their paths.</summary>
internal sealed class Library(ImmutableArray<Layout> layouts)
{
    private readonly ILookup<string, Layout> _byPath = layouts.ToLookup(layout => layout.Path); // two bundles may bring the same

    public IEnumerable<Layout> All { get; } = layouts.OrderBy(layout => layout.Path, StringComparer.Ordinal).ToList();

    public Layout? Find(string path) => _byPath[path].FirstOrDefault();
}
