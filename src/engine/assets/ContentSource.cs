/*
 * Looks up content by slash-separated name in a directory tree or a zip. A lookup yields only an
 * opener, or null when the name is absent; bytes are read when that opener is called.
 */
using System.IO.Compression;

namespace Corvane.Engine;

/// <summary>Where files of content lie. Their names have slashes and endings.</summary>
internal interface IContentSource : IDisposable
{
    Func<Stream>? Find(string name);
    IEnumerable<string> Names { get; }
}

internal sealed class ContentFolder(string folder) : IContentSource
{
    public Func<Stream>? Find(string name)
    {
        var file = Path.Combine(folder, name);
        return File.Exists(file) ? () => File.OpenRead(file) : null;
    }

    /// <summary>
    /// Where the separator is a backslash, bundles\a\x.svg becomes bundles/a/x.svg, the form
    /// Assets.Check splits.
    /// </summary>
    public IEnumerable<string> Names =>
        from file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories)
        select Path.GetRelativePath(folder, file).Replace('\\', '/');

    public void Dispose() { }
}

internal sealed class ContentZip : IContentSource
{
    private readonly ZipArchive _zip;
    private readonly Dictionary<string, ZipArchiveEntry> _entries;

    public ContentZip(string file)
    {
        _zip = ZipFile.OpenRead(file);
        // Two entries with one name throw ArgumentException, which OpenBundle logs before
        // returning false.
        _entries = _zip.Entries.ToDictionary(entry => entry.FullName);
    }

    public IEnumerable<string> Names => _entries.Keys;

    public Func<Stream>? Find(string name) => _entries.TryGetValue(name, out var entry) ? () => Read(entry) : null;

    public void Dispose() => _zip.Dispose();

    /// <summary>
    /// Unpacks the whole entry before the lock is released, so the returned stream no longer
    /// touches the archive.
    /// </summary>
    private MemoryStream Read(ZipArchiveEntry entry)
    {
        lock (_zip) // its entries share one position in the file
        {
            using var packed = entry.Open();
            var bytes = new MemoryStream();
            packed.CopyTo(bytes);
            bytes.Position = 0;
            return bytes;
        }
    }
}
