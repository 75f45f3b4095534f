namespace Tallgrove.Tests;

/// <summary>A game that keeps what it saves in a folder of its own, and can be killed and started again.</summary>
public abstract class GameFixture : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;
    private readonly Action<Stage>? _start;

    protected Stage Stage { get; private set; }

    /// <param name="start">Each time: what the tests need of the game.</param>
    protected GameFixture(Action<Stage>? start = null)
    {
        (_start, Stage) = (start, new Stage(_folder));
        start?.Invoke(Stage);
    }

    public void Dispose()
    {
        var isCovered = SimpleLoading.IsVisiblePartsOfScreen || SimpleLoading.IsVisibleFullOfScreen;
        Stage.Dispose();
        Directory.Delete(_folder, recursive: true);
        GC.SuppressFinalize(this);
        Assert.False(isCovered, "the player can press nothing: somebody has covered the screen and left it so");
    }

    /// <summary>Kills the game and starts it again; what was not saved is gone.</summary>
    /// <param name="early">Before anything has been loaded.</param>
    protected void Again(TimeSpan later = default, Action? early = null)
    {
        var now = Time.UtcNow + later;
        Stage.Dispose();
        Stage = new Stage(_folder, utc: now);
        early?.Invoke();
        _start?.Invoke(Stage);
    }

    /// <summary>All tables, documents and managers, without a field.</summary>
    protected static void Load(Stage stage)
    {
        UI.Tables.Load();
        Application.StartRoutine(ProgramLoader.Co_Load());
        Assert.True(stage.PlayUntil(static () => ProgramLoader.IsLoaded, 10));
    }
}
