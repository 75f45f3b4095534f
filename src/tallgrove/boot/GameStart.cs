namespace Tallgrove.Boot;

/// <summary>What the program has to know before the first scene.</summary>
public static class GameStart
{
    public static void Begin()
    {
        Scenes.Names = ["Splash", "FirstRun", "Empty", "stage", "Chapter2_stage", "Restart"];
        Scenes.Load(0);
    }
}
