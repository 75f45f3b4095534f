namespace Tallgrove.Proving;

/// <summary>A field where the whole engine is at work: in a window, without one, and to measure it.</summary>
public static class ProvingGround
{
    /// <summary>Its own scene and templates; all else is the game's.</summary>
    public static string Folder => Path.Combine(AppContext.BaseDirectory, "field");

    public static void Open()
    {
        Assets.OpenBundle(Folder);
        Scenes.Load("Proving");
    }
}
