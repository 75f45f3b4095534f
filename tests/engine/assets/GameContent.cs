namespace Corvane.Engine.Tests;

internal static class GameContent
{
    /// <summary>That of the game, not of these tests.</summary>
    public static string Folder { get; } = Find(new DirectoryInfo(AppContext.BaseDirectory));

    private static string Find(DirectoryInfo at) =>
        File.Exists(Path.Combine(at.FullName, "Tallgrove.slnx")) ? Path.Combine(at.FullName, "content") : Find(at.Parent!);
}

/// <summary>Loads what the game loads, for the time of a test.</summary>
public abstract class GameContentFixture : IDisposable
{
    private readonly string _before = Assets.Folder;

    protected GameContentFixture() => Assets.Folder = GameContent.Folder;

    public virtual void Dispose() => Assets.Folder = _before;
}
