/*
 * Presses and drags at random for a given number of real minutes, then checks that the game can
 * still be played. Both public methods run the same private Play with a different length. PlaceFor
 * chooses where to press and Drag does the pressing. Once a minute the state is printed and a
 * picture taken. At the end the game gets time to settle, and four drags must move the player, or
 * an error is logged.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>
/// A quarter of an hour, or a whole one, of presses and drags anywhere, half of them on buttons. At the end the dinosaur must still run.
/// </summary>
internal static class CarelessShow
{
    /// <summary>
    /// A fixed seed repeats the same random numbers, though what they hit also depends on which
    /// buttons are there at that moment.
    /// </summary>
    private const int Seed = 7;
    private const int Level = 6;
    private const double LongestWay = 1.5;
    private const double LongestRecovery = 90;
    private const double Run = 0.7;

    /// <summary>
    /// Four directions, so that a wall on one side doesn't pass for a game that is stuck.
    /// </summary>
    private static readonly Vector2[] s_ways = [new(0, 100), new(100, 0), new(0, -100), new(-100, 0)];

    public static IEnumerator Play(Studio studio) => Play(studio, minutes: 15);

    public static IEnumerator PlayHour(Studio studio) => Play(studio, minutes: 60);

    private static IEnumerator Play(Studio studio, int minutes)
    {
        Graphics.Quality = Quality.Low; // as many presses as can be
        yield return ChapterShow.Enter(Level);
        var (random, picture, start) = (new Random(Seed), 0, Time.Real);
        while (Time.Real < start + minutes * 60)
        {
            // Next(3) gives 0, 1 or 2, so two in three are plain presses. A drag goes up to 250
            // either way on both axes: 0.9 gives (0.9 - 0.5) * 500 = 200.
            var way = random.Next(3) > 0 ? Vector2.Zero : new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * 500;
            yield return Drag(studio, PlaceFor(random), way, way == Vector2.Zero ? 0 : random.NextDouble() * LongestWay);
            // The first report comes at once, as picture is 0, and the next when 60 seconds have
            // passed.
            if (Time.Real < start + picture * 60)
                continue;
            Console.WriteLine(
                $"minute {picture}: {Environment.WorkingSet / 1e6:0} MB, {GameManager.CurrentStateKey}, at "
                    + $"{StageHelper.GetPlayer()?.Object.Position:0}, pages: "
                    + $"{string.Join(", ", PopupManager.GetShowingAutoPlayables().Select(static page => page.GetType().Name))}"
            );
            yield return studio.Shoot($"careless-{picture++:00}", 1);
        }
        yield return ChapterShow.Watch(
            static () =>
                GameManager.CurrentStateKey == GameManagerStateType.InGame
                && !MainScreen.IsHidden
                && !PopupManager.HasShowing
                && !GlobalScheduler.HasSchedule,
            LongestRecovery
        );
        yield return studio.Shoot("careless-end", 1);
        var place = StageHelper.GetPlayer()?.Object.Position ?? default;
        // The greatest distance from the starting place after any of the four drags, so running
        // back again doesn't undo it. A missing player counts as not having moved, which gives 0
        // and ends in the error.
        var farthest = 0f;
        foreach (var way in s_ways)
        {
            yield return Drag(studio, Interface.Size * new Vector2(0.5f, 0.35f), way, Run);
            farthest = MathF.Max(farthest, Vector3.Distance(place, StageHelper.GetPlayer()?.Object.Position ?? place));
        }
        if (farthest < 1)
            Log.Error($"Nobody can play on: {GameManager.CurrentStateKey}, {string.Join(", ", PopupManager.GetShowingAutoPlayables())}");
    }

    /// <summary>Whoever only pressed anywhere would stay on one page for half the time.</summary>
    private static Vector2 PlaceFor(Random random) =>
        random.Next(2) == 0 && SceneObject.FindAll<Button>() is { Count: > 0 } buttons
            ? buttons[random.Next(buttons.Count)].Object.Rect!.Centre
            : new Vector2(random.NextSingle(), random.NextSingle()) * Interface.Size;

    /// <summary>
    /// The press gets a frame of its own before the hand moves. With zero seconds it is still held
    /// for a few frames. Unscaled time keeps the drag from hanging when the game is paused.
    /// </summary>
    private static IEnumerator Drag(Studio studio, Vector2 from, Vector2 way, double seconds)
    {
        studio.Hand.Move(from);
        studio.Hand.Press();
        yield return null;
        studio.Hand.Move(from + way);
        yield return CoroutineUtil.WaitForSecondsUnscaled((float)seconds);
        yield return null;
        studio.Hand.Release();
        yield return null;
    }
}
