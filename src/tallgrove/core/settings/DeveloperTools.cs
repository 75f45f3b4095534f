using System.Collections;

namespace Tallgrove.Core;

/// <summary>What makers have beside the game: src/developer. This is all that the game knows of it.</summary>
public interface IDeveloperTools
{
    /// <summary>Remote configuration has come, and nobody has read it yet.</summary>
    void Configure();

    /// <summary>Each time that the game begins anew, also within the window.</summary>
    IEnumerator Begin();

    /// <summary>Once the chapter is wired; disposed with it.</summary>
    /// <param name="restart">Leaves the chapter and begins it again.</param>
    IDisposable OpenInChapter(Action restart);

    void ShowMenu();
}

public static class DeveloperTools
{
    /// <summary>None in the game that players have.</summary>
    [Lasting]
    public static IDeveloperTools? Running { get; set; }
}
