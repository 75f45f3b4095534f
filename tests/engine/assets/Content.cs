/*
 * Gives a test a temporary content folder by pointing Assets.Folder at it; Dispose puts back the
 * folder saved when the object was made, then deletes the temporary one with all it holds.
 */
namespace Corvane.Engine.Tests;

/// <summary>A content folder of its own, for the time of a test.</summary>
internal sealed class Content : IDisposable
{
    private readonly string _before = Assets.Folder;

    public string Folder { get; } = Directory.CreateTempSubdirectory("tallgrove-content-").FullName;

    public Content() => Assets.Folder = Folder;

    public void Write(string name, string text)
    {
        var file = Path.Combine(Folder, name);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    public void Dispose()
    {
        Assets.Folder = _before;
        Directory.Delete(Folder, recursive: true);
    }
}
