/*
 * Measures the proving ground in a real window at low quality: frame rate, processor time, memory,
 * and the cost of drawing against the bare library's calls. Run yields its figures lazily and in
 * order. The comparison comes last, because it switches the signs off for good.
 */
using System.Numerics;
using Tallgrove.Proving;

namespace Tallgrove.Bench;

/// <summary>What the real window costs, beside the bare library with the same meshes.</summary>
internal static class Drawing
{
    private const int Frames = 60;

    public static IEnumerable<Figure> Run()
    {
        using var window = Window.Open("Bench", new Vector2(720, 1280));
        Graphics.Quality = Quality.Low;
        ProvingGround.Open();
        Application.TargetFrameRate = 0;
        // At least 60 frames, and more for as long as the window is still waiting, so that loading
        // is not measured.
        for (var i = 0; i < 60 || window.IsWaiting; i++)
            window.Frame();

        // Clock time becomes a rate: 40 ms a frame are 25 fps, the least that passes.
        for (var run = 1; run <= 3; run++)
            yield return new Figure(
                $"proving ground at low, run {run}",
                1000 / Measure.Clock(Frames, window.Frame),
                "fps",
                25,
                IsAtLeast: true
            );
        yield return new Figure(
            "the same in processor time, which other programs hardly change",
            Measure.Processor(Frames, window.Frame),
            "ms",
            120
        );
        yield return new Figure("memory of the process", Environment.WorkingSet / 1e6, "MB", 500);

        foreach (var sign in SceneObject.FindAll<WorldView>())
            sign.Object.SetActive(false);
        var (own, bare) = (0.0, 0.0);
        for (var round = 0; round < 5; round++) // by turns, so that a busy machine slows both
        {
            own += Measure.Processor(Frames / 4, ((IDisplay)window).Draw);
            bare += Measure.Processor(Frames / 4, window.Repeat);
        }
        yield return new Figure("the field drawn, against nothing but the library's calls", own / bare, "times", 1.3);
    }
}
