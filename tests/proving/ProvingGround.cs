namespace Tallgrove.Proving;

/// <summary>A field where the whole engine is at work: in a window, without one, and to measure it.</summary>
public static class ProvingGround
{
    /// <summary>Its own scene and templates; all else is the game's.</summary>
    public static string Folder => Path.Combine(AppContext.BaseDirectory, "field");

    /// <summary>How many are there. The first thirty stand in sight.</summary>
    [Lasting]
    public static int Creatures { get; private set; }

    public static void Open(int creatures = 100)
    {
        Creatures = creatures;
        Assets.OpenBundle(Folder);
        Scenes.Load("Proving");
    }
}
