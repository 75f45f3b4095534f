using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Long;

/// <summary>From the start of the program into the chapter.</summary>
internal static class Arrival
{
    /// <summary>A download takes its real time, while hours pass here.</summary>
    public const double LONGEST = 3600;

    /// <returns>Why the chapter does not begin. Null when it has begun.</returns>
    public static string? Begin(Stage stage, GuidedPlayer player) =>
        Begin(
            stage,
            () =>
            {
                player.Step();
                Chores.TakePresentOfCard();
            }
        );

    /// <param name="play">Each frame: something may have to be read first.</param>
    /// <returns>Why the chapter does not begin. Null when it has begun.</returns>
    public static string? Begin(Stage stage, Action play)
    {
        Boot.GameStart.Begin();
        bool HasBegun()
        {
            play();
            return GameManager.CurrentStateKey == GameManagerStateType.InGame;
        }
        if (!stage.PlayUntil(HasBegun, LONGEST))
            return $"the chapter does not begin: {GameManager.CurrentStateKey}, {FirstHour.Where}\n  "
                + $"{string.Join("\n  ", stage.Lines.TakeLast(12).Select(static line => line.Text))}";
        // the other shore is here already
        Portal.OnEnterPlace += static scene => SceneObject.Find<GameManager>()?.ChangeChapterScene(scene);
        return null;
    }
}
