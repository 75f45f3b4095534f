using System.Diagnostics;
using System.Numerics;

namespace Tallgrove.Bench;

/// <summary>From the program's first breath to the chapter. Must run in a process of its own.</summary>
internal static class Start
{
    private const double Frame = 1000 / 60.0, Longest = 60_000;
    private const int FramesOfFading = 40;

    public static IEnumerable<Figure> Run()
    {
        var begun = Process.GetCurrentProcess().StartTime;
        Files.DataFolder = Directory.CreateTempSubdirectory("tallgrove-bench-").FullName;
        GameStart.Prepare();
        using var window = Window.Open("Bench", new Vector2(720, 1280));
        Graphics.Quality = Quality.Low;
        GameStart.Begin();
        window.Frame();
        yield return new Figure("start: the first picture, after", (DateTime.Now - begun).TotalSeconds, "s", 1);

        var (heldUp, longest, busiest) = ((DateTime.Now - begun).TotalMilliseconds, 0.0, 0.0);
        var watch = Stopwatch.StartNew();
        for (; (Scenes.Active.Name != "stage" || Loading.IsShowing) && watch.ElapsedMilliseconds < Longest; heldUp += Math.Max(0, Step() - Frame)) { }
        yield return new Figure("start: all beside its fixed waits", heldUp / 1000, "s", 2.5);
        var there = watch.Elapsed.TotalSeconds;
        for (var i = 0; i < FramesOfFading; i++)
            Step();
        yield return new Figure("start: the longest frame of the loading screen", longest, "ms", 100);
        yield return new Figure("the same in processor time of its thread", busiest, "ms", 100);
        yield return new Figure("start: until the chapter is there", there, "s", 20);

        double Step()
        {
            var (isLoading, clock, work) = (Loading.IsShowing || Scenes.Active.Name == "stage", watch.Elapsed.TotalMilliseconds, Measure.ThreadTime());
            window.Frame();
            var took = watch.Elapsed.TotalMilliseconds - clock;
            if (isLoading)
                (longest, busiest) = (Math.Max(longest, took), Math.Max(busiest, Measure.ThreadTime() - work));
            return took;
        }
    }
}
