using System.Numerics;
using Tallgrove.Proving;

namespace Tallgrove.Bench;

/// <summary>What the player gains by a plainer picture, and that he may change his mind as often as he likes.</summary>
internal static class Qualities
{
    private const int Frames = 20;
    private const int Changes = 100;

    public static IEnumerable<Figure> Run()
    {
        using var window = Window.Open("Bench", new Vector2(720, 1280));
        Graphics.Quality = Quality.Low;
        ProvingGround.Open();
        Application.TargetFrameRate = 0;
        var (low, high) = (FrameAt(Quality.Low), FrameAt(Quality.High));
        yield return new Figure("a frame at low, of one at high", low / high, "times", 2d / 3);

        // each change may leave 0.2 MB; besides, the graphics driver keeps a picture of 28 MB more or less at times
        var before = ChangeOften();
        ChangeOften();
        yield return new Figure($"the quality was changed {Changes} times: memory grew by", (ChangeOften() - before) / 2, "MB", 20);

        // the least on the way, as the driver lets go of each picture some frames later
        double ChangeOften()
        {
            var least = double.MaxValue;
            for (var i = 0; i < Changes; i++)
            {
                Change(i);
                if (i >= Changes / 2)
                    least = Math.Min(least, Measure.Held());
            }
            return least;
        }

        void Change(int number)
        {
            QualityHelper.SetQualityLevel((EQualityLevel)(number % 3));
            Application.TargetFrameRate = 0;
            window.Frame();
        }

        double FrameAt(Quality quality)
        {
            Graphics.Quality = quality;
            for (var i = 0; i < Frames || window.IsWaiting; i++)
                window.Frame();
            return Measure.Processor(Frames, window.Frame);
        }
    }
}
