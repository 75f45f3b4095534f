/*
 * Follows one start of the game from the birth of the process to the first picture, through the
 * loading screen and into two chapters. Run drives the window itself: Step plays a frame and keeps
 * the worst times in variables that it shares with Run, and Play takes the same set of figures in
 * each chapter. The chapters come last, because the times of the start can be had only once in a
 * process.
 */
using System.Diagnostics;
using System.Numerics;

namespace Tallgrove.Bench;

/// <summary>From the program's first breath to the chapter. Must run in a process of its own.</summary>
internal static class Start
{
    /// <summary>
    /// Milliseconds that a frame may take at 60 a second; only what goes beyond them counts as
    /// holding up the start.
    /// </summary>
    private const double Frame = 1000 / 60.0;
    private const double Longest = 60_000;
    private const int FramesOfFading = 40;
    private const int Frames = 30;
    private const double Settling = 8;

    public static IEnumerable<Figure> Run()
    {
        // The start time of the process, not the present one, so that loading the runtime counts
        // too.
        var begun = Process.GetCurrentProcess().StartTime;
        GameStart.Prepare();
        using var window = Window.Open("Bench", new Vector2(720, 1280));
        Graphics.Quality = Quality.Low;
        GameStart.Begin();
        window.Frame();
        yield return new Figure("start: the first picture, after", (DateTime.Now - begun).TotalSeconds, "s", 1);

        // Starts with all the time up to here. After that a step of 50 ms adds 33.3 and one of 10
        // ms adds nothing, so quiet waiting stays out of the sum.
        var (heldUp, longest, busiest) = ((DateTime.Now - begun).TotalMilliseconds, 0.0, 0.0);
        var watch = Stopwatch.StartNew();
        for (
            ;
            (Scenes.Active.Name != "stage" || Loading.IsShowing) && watch.ElapsedMilliseconds < Longest;
            heldUp += Math.Max(0, Step() - Frame)
        ) { }
        // mostly .NET loading types and the window opening: 2.4 to 2.6 without a graphics card
        yield return new Figure("start: all beside its fixed waits", heldUp / 1000, "s", 2.8);
        // Read before the extra frames below, which would otherwise lengthen the way to the
        // chapter.
        var there = watch.Elapsed.TotalSeconds;
        // The first frames of the stage still go into the longest and the busiest one.
        for (var i = 0; i < FramesOfFading; i++)
            Step();
        yield return new Figure("start: the longest frame of the loading screen", longest, "ms", 100);
        yield return new Figure("the same in processor time of its thread", busiest, "ms", 100);
        yield return new Figure("start: until the chapter is there", there, "s", 20);
        foreach (var figure in Play(window, "chapter 1"))
            yield return figure;
        SceneSelector.ChangeScene(SceneSelector.EScene.Chapter2);
        PlayUntil(window, static () => Scenes.Active.Name == "Chapter2_stage");
        foreach (var figure in Play(window, "chapter 2"))
            yield return figure;

        double Step()
        {
            // Looked up before the frame, since the frame itself may end the loading.
            var isLoading = Loading.IsShowing || Scenes.Active.Name == "stage";
            var clock = watch.Elapsed.TotalMilliseconds;
            var work = Measure.ThreadTime();
            window.Frame();
            var took = watch.Elapsed.TotalMilliseconds - clock;
            if (isLoading)
                (longest, busiest) = (Math.Max(longest, took), Math.Max(busiest, Measure.ThreadTime() - work));
            return took;
        }
    }

    /// <summary>The real game, with everything that a player sees in it.</summary>
    private static IEnumerable<Figure> Play(Window window, string chapter)
    {
        PlayUntil(window, static () => GameManager.CurrentStateKey == GameManagerStateType.InGame);
        var begun = Time.Now;
        // Settling counts in the game's time but PlayUntil gives up by the real clock, so a very
        // slow machine may settle for less.
        PlayUntil(window, () => Time.Now > begun + Settling);
        yield return new Figure($"{chapter}: a frame, all threads", Measure.Processor(Frames, window.Frame), "ms", 150);
        (var display, Loop.Display) = (Loop.Display, null);
        // The display is detached here, so the loop is stepped directly; it has to be back before
        // window.Frame is used again.
        yield return new Figure($"{chapter}: a frame without drawing", Measure.Thread(Frames, static () => Loop.Frame(1 / 60f)), "ms", 4);
        Loop.Display = display;
        // Measured gives the sum over all 30 frames, hence the division; as a double it keeps 45
        // bytes as 1.5.
        yield return new Figure($"{chapter}: allocated in a frame", Measure.Allocated(Frames, window.Frame) / (double)Frames, "bytes", 0);
        yield return new Figure($"{chapter}: objects of the game itself", GC.GetTotalMemory(forceFullCollection: true) / 1e6, "MB", 200);
        yield return new Figure($"{chapter}: memory of the process", Environment.WorkingSet / 1e6, "MB", 600);
    }

    /// <summary>
    /// Asks before the first frame, so nothing is played if it is done already. After a minute it
    /// returns without a word, and a caller that must know has to ask again.
    /// </summary>
    public static void PlayUntil(Window window, Func<bool> isDone)
    {
        for (var watch = Stopwatch.StartNew(); !isDone() && watch.ElapsedMilliseconds < Longest; )
            window.Frame();
    }
}
