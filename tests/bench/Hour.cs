/*
 * Run lets a GuidedPlayer play the game for an hour of real time, one step before each frame.
 * After each minute it reads the memory of the process and prints a line of progress. The two
 * figures come from these readings: the highest one, and the growth since minute 30.
 */
using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Bench;

/// <summary>The first hour as a new player lives it, to see whether the memory grows. Only on request.</summary>
internal static class Hour
{
    private const int Minutes = 60;
    private const int Settled = 30;

    public static IEnumerable<Figure> Run()
    {
        GameStart.Prepare();
        using var window = Window.Open("Bench", new Vector2(720, 1280));
        Graphics.Quality = Quality.Low;
        var player = new GuidedPlayer();
        GameStart.Begin();
        var (start, settled, most) = (Time.Real, 0L, 0L);
        for (var minute = 1; minute <= Minutes; minute++)
        {
            // Counted from the start and not from the last minute, so that a late frame doesn't
            // add up: minute 3 ends 180 seconds after the start.
            while (Time.Real < start + minute * 60)
            {
                player.Step();
                window.Frame();
            }
            // The reading of minute 30 stays in settled; before that it is 0.
            var memory = Environment.WorkingSet;
            (settled, most) = (minute == Settled ? memory : settled, Math.Max(most, memory));
            Console.WriteLine(
                $"minute {minute}: {memory / 1e6:0} MB, of them {GC.GetGCMemoryInfo().HeapSizeBytes / 1e6:0} MB objects; level "
                    + $"{UserManager.Level}, {EventCollector.GetEventCount(EGlobalEventType.Kill)} bites, "
                    + $"{EventCollector.GetEventCount(EGlobalEventType.OpenFieldEgg)} eggs"
            );
        }
        yield return new Figure("an hour of play: most memory of the process", most / 1e6, "MB", 650);
        yield return new Figure("the same: grown in its second half", (Environment.WorkingSet - settled) / 1e6, "MB", 20);
    }
}
