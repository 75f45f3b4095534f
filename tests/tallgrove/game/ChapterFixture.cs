using System.Numerics;

namespace Tallgrove.Tests.Game;

/// <summary>A real chapter, from the start of the program on.</summary>
public abstract class ChapterFixture() : GameFixture(Enter)
{
    protected static PlayableCharacter Player => StageHelper.GetPlayer()!;

    protected void Walk(Vector3 place, double seconds = 0.3)
    {
        Assert.True(Player.TryWarp(place));
        Stage.Play(seconds);
    }

    private static void Enter(Stage stage)
    {
        GameStart.Begin();
        Assert.True(stage.PlayUntil(static () =>
        {
            Taps.GoOn();
            return Scenes.Active.Name == "stage" && GameManager.CurrentStateKey == GameManagerStateType.InGame;
        }, 90), string.Join('\n', stage.Errors));
        stage.Play(0.5);
    }
}
