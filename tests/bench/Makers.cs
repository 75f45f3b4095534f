/*
 * Run takes the time of a quiet frame first, then opens the performance monitor and the log
 * console one after the other and measures each. The monitor and the closed tools are given as
 * what they add to the quiet frame, the console as the whole frame. Each tool is ended before the
 * next measurement, or its cost would count there too.
 */
using System.Numerics;
using Tallgrove.Developer;

namespace Tallgrove.Bench;

/// <summary>What the makers' tools cost while they are open.</summary>
internal static class Makers
{
    private const int Rounds = 3000;

    public static IEnumerable<Figure> Run()
    {
        using var stage = new Stage();
        Tools.OpenLayouts();
        stage.Play(1);
        // Taken with the layouts open but neither tool started; two figures below are measured
        // against it.
        var quiet = Measure.Thread(Rounds, stage.Frame);

        var monitor = PerformanceMonitorManager.Instance;
        monitor.ShowView();
        SceneObject.Find<PerformanceMonitorView>()!.GetInChildren<Button>()!.Press();
        monitor.StartMeasurement();
        stage.Play(3);
        yield return new Figure(
            "the monitor while it measures: a frame without drawing",
            Measure.Thread(Rounds, stage.Frame) - quiet,
            "ms",
            0.2
        );
        monitor.Release();

        RuntimeDebugLogger.Open();
        // Writes as many lines as MaxLogCount, so that the console is measured with a long log.
        for (var i = 0; i < LogModel.MaxLogCount; i++)
            Log.Info($"[Quest] step {i} is done");
        stage.Play(1);
        var list = SceneObject.Find<LogConsoleLayout>()!.GetInChildren<ScrollView>()!;
        // The place goes from 0 to 1 and back in steps of 0.01, about 200 frames for both ways.
        var (place, step) = (0f, 0.01f);
        yield return new Figure(
            "the console with 2,000 lines: a frame of scrolling without drawing",
            Measure.Thread(
                Rounds,
                () =>
                {
                    if (place + step is < 0 or > 1)
                        step = -step;
                    list.NormalisedPosition = new Vector2(0, place += step);
                    stage.Frame();
                }
            ),
            "ms",
            1
        );
        yield return new Figure(
            "the console with 2,000 lines: a frame in which ten more come",
            Measure.Thread(
                100,
                () =>
                {
                    // Five rounds of 100 frames add 5000 lines to the log that was filled above.
                    for (var i = 0; i < 10; i++)
                        Log.Info("[Quest] one more");
                    stage.Frame();
                }
            ),
            "ms",
            4
        );
        RuntimeDebugLogger.Stop();
        // One frame passes first, so that work left over from closing isn't measured.
        stage.Frame();
        yield return new Figure("the makers' tools when they are closed: a frame", Measure.Thread(Rounds, stage.Frame) - quiet, "ms", 0.01);
    }
}
