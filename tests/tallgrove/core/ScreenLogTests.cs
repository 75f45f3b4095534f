/*
 * Checks the two on-screen debugging aids: log lines that share one screen, and a frame rate that
 * is reported only when it changes notably. Both do their work in the stage's frames, so the tests
 * run some before they look.
 */
namespace Tallgrove.Tests.Core;

public sealed class ScreenLogTests : IDisposable
{
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void LinesShowOneBelowTheOtherWhileTheScreenIsOn()
    {
        var printer = ScreenLogPrinter.Instance;
        var line = printer.GetPrinterHandler("advert");
        // Written while "advert" is still empty, yet shown below it: the order is that of the
        // first request for each name.
        printer.GetPrinterHandler("egg").Log = "3";
        Assert.Same(line, printer.GetPrinterHandler("advert"));
        printer.UseDebugLogScreen = false;
        printer.UseDebugLogScreen = true;
        line.Log = "in 5 s";
        _stage.Frame();
        var labels = SceneObject.FindAll<Label>();
        Assert.Equal(["[advert] in 5 s", "[egg] 3"], labels.Select(label => label.Text));
        Assert.True(labels[0].Object.Position.Y > labels[1].Object.Position.Y);
        printer.UseDebugLogScreen = false;
        _stage.Frame();
        Assert.Empty(SceneObject.FindAll<Label>());
    }

    [Fact]
    public void OnlyANotableChangeOfTheFrameRateIsTold()
    {
        var told = new List<float>();
        FrameHelper.AddOnChangeFrameListener(told.Add);
        FrameHelper.Init(useAvg: true, avgCount: 4);
        void Play(int frames, float rate)
        {
            for (var i = 0; i < frames; i++)
                _stage.Frame(1 / rate);
        }

        Play(4, 60);
        Assert.True(FrameHelper.ValidAvgFPS);
        Play(8, 60.5f);
        // Neither filling the window of 4 frames nor a change of 0.5 is told.
        Assert.Empty(told);
        Play(4, 30);
        // Each of the four slow frames moves the average far enough to be told. After the fourth
        // the window holds only frames at 30, so the last value is 30.
        Assert.Equal(4, told.Count);
        Assert.Equal(30, told[^1], 0.1f);
        Assert.Equal(30, FrameHelper.MinFPS, 0.1f);
    }
}
