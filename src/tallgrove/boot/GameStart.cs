namespace Tallgrove.Boot;

/// <summary>What the program has to know before the first scene.</summary>
public static class GameStart
{
    private const string First = "Splash";

    /// <summary>Reads the first scene while the window opens.</summary>
    public static void Prepare() => Task.Run(static () => Assets.Load<SceneObject>($"Scenes/{First}"));

    public static void Begin()
    {
        Scenes.Names = [First, "FirstRun", "Empty", "stage", "Chapter2_stage", "Restart"];
        Scenes.Load(0);
    }
}
