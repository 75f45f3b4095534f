namespace Tallgrove.Boot;

/// <summary>What the program has to know before the first scene.</summary>
public static class GameStart
{
    private const string First = "Splash";

    /// <summary>Reads the first scene while the window opens.</summary>
    public static void Prepare()
    {
        Scenes.Prepare(First);
        CodeReady.CompileInBackground();
    }

    public static void Begin()
    {
        NameScenes();
        Scenes.Load(0);
    }

    /// <summary>Opens a scene without what comes before it.</summary>
    public static void BeginAt(string scene)
    {
        NameScenes();
        if (!DataBase.Initialized)
        {
            Helper.Init(new Parser());
            Helper.Load(static _ => { });
            DataBase.SetInitialized();
        }
        Application.StartRoutine(ProgramLoader.Co_Load());
        Scenes.Load(scene);
    }

    private static void NameScenes() => Scenes.Names = [First, "FirstRun", "Empty", "stage", "Chapter2_stage", "Restart"];
}
