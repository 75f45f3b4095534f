using System.Numerics;

namespace Tallgrove.Tests.Game;

/// <summary>A real chapter, from the start of the program on.</summary>
public abstract class ChapterFixture : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    protected Stage Stage { get; private set; }
    protected static PlayableCharacter Player => StageHelper.GetPlayer()!;

    protected ChapterFixture()
    {
        Stage = new Stage(_folder);
        Enter();
    }

    public void Dispose()
    {
        Stage.Dispose();
        Directory.Delete(_folder, recursive: true);
        GC.SuppressFinalize(this);
    }

    /// <summary>Kills the game and starts it again; what was not saved is gone.</summary>
    protected void Again(TimeSpan later = default)
    {
        var now = Time.UtcNow + later;
        Stage.Dispose();
        Stage = new Stage(_folder, utc: now);
        Enter();
    }

    protected void Walk(Vector3 place, double seconds = 0.3)
    {
        Assert.True(Player.TryWarp(place));
        Stage.Play(seconds);
    }

    private void Enter()
    {
        GameStart.Begin();
        Assert.True(Stage.PlayUntil(static () => Scenes.Active.Name == "stage" && GameManager.CurrentStateKey == GameManagerStateType.InGame, 90), string.Join('\n', Stage.Errors));
        Stage.Play(0.5);
    }
}
