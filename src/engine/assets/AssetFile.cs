using System.Text;

namespace Corvane.Engine;

/// <summary>A file of content, in the folder or in an open bundle.</summary>
/// <param name="path">As game code writes it, without the ending.</param>
/// <param name="name">For messages: with the ending.</param>
public sealed class AssetFile(string path, string name, Func<Stream> open)
{
    public string Path => path;
    public string Name => name;

    public Stream Open() => open();

    public Node ReadXml()
    {
        using var stream = open();
        return Node.Read(stream, name);
    }

    public byte[] ReadBytes()
    {
        using var stream = open();
        if (stream is MemoryStream memory)
            return memory.ToArray();
        var bytes = new byte[stream.Length];
        stream.ReadExactly(bytes);
        return bytes;
    }
}

/// <summary>A file that the game itself understands, such as a table.</summary>
public sealed class RawFile(AssetFile file)
{
    public byte[] Bytes { get; } = file.ReadBytes();
    public string Text => Encoding.UTF8.GetString(Bytes);
}
