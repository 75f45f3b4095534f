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
            if (!HasAllTables())
                return;
            DataBase.SetInitialized();
        }
        DeveloperTools.Running?.Configure();
        Application.StartRoutine(ProgramLoader.Co_Load());
        Scenes.Load(scene);
    }

    /// <summary>
    /// After a parcel that was only half unpacked some are missing. Whoever played like that would save a game without its quests.
    /// </summary>
    internal static bool HasAllTables()
    {
        var index = SaveDataJsonReader.Parse(Helper.staticVersions, out _) ?? [];
        var damaged = index
            .Select(static table => table.Key)
            .Where(static name => Parser.RowType(name) is { } type && !DataBase.IsWhole(type))
            .ToList();
        if (index.Count > 0 && damaged.Count == 0)
            return true;
        Log.Error(
            $"Nobody can play, and nothing is saved: in text/statics {(index.Count == 0 ? "the index of tables" : string.Join(", ", damaged))} is missing or damaged. Unpack or install the game again"
        );
        return false;
    }

    private static void NameScenes() => Scenes.Names = [First, "FirstRun", "Empty", "stage", "Chapter2_stage", "Restart"];
}
