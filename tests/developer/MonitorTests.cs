/*
 * Drives the performance monitor from two sides. The theory feeds frame rates straight into a
 * PerformanceSession and compares its counters. The other test works the monitor's window on a
 * Stage, pressing buttons by name through Press, then reads the label, the clipboard and a message
 * payload. The constructor opens the tools' layouts first, and Dispose ends the stage.
 */
namespace Tallgrove.Tests.Developer;

public sealed class MonitorTests : IDisposable
{
    private readonly Stage _stage = new();

    public MonitorTests() => Tools.OpenLayouts();

    public void Dispose() => _stage.Dispose();

    /// <summary>
    /// The falls decide: 60 to 45 is 15 and counts, while 60 to 46 to 32 is two falls of 14 and
    /// counts nothing. A fall of 35 counts at both levels. The slow time is counted in the row that
    /// recovers, not in the one that ends low.
    /// </summary>
    [Theory]
    [InlineData("60 45 60", 1, 0, 1)]
    [InlineData("60 25", 1, 1, 0)]
    [InlineData("0 0 0", 0, 0, 0)]
    [InlineData("60 46 32", 0, 0, 0)]
    public void DropsAndSlowTimesAreCounted(string samples, int drops, int deepDrops, int slowTimes)
    {
        var session = new PerformanceSession();
        foreach (var (second, fps) in samples.Split(' ').Index())
            session.UpdateFps(float.Parse(fps), second + 1);
        Assert.Equal((drops, deepDrops, slowTimes), (session.Level1DropCount, session.Level2DropCount, session.LowFpsEvents.Count));
    }

    [Fact]
    public void AMeasurementShowsAndLeavesItsReportInTheClipboard()
    {
        var monitor = PerformanceMonitorManager.Instance;
        monitor.ToggleUI();
        _stage.Frame();
        // Nothing has been measured yet, so this report must leave the clipboard empty.
        Press("BTN_FloatingButton", "BTN_Report");
        Assert.Equal("", _stage.Hand.Clipboard);

        Press("BTN_Start");
        _stage.Play(3.5);
        Assert.Equal(
            "Cur: 60.0 fps",
            SceneObject.FindAll<Label>(includeInactive: false).Single(static label => label.Name == "TMP_CurrentFps").Text
        );
        Press("BTN_Stop", "BTN_Report");
        Assert.Equal("- Avg: 60.0 fps", _stage.Hand.Clipboard.Split('\n').Single(static line => line.StartsWith("- Avg")));
        // Quotes, a line break and a backslash would break JSON if they went in unescaped.
        using var message = System.Text.Json.JsonDocument.Parse(PerformanceMonitorManager.CreateSlackMessagePayload("a \"b\"\n\\"));
        Assert.Equal("```a \"b\"\n\\```", message.RootElement.GetProperty("blocks")[1].GetProperty("text").GetProperty("text").GetString());
        monitor.Release();
        Complaints.None(_stage.Errors);
    }

    private void Press(params ReadOnlySpan<string> names)
    {
        foreach (var name in names)
        {
            SceneObject.FindAll<Button>(includeInactive: false).Single(button => button.Name == name).Press();
            // The frame lets a press take effect before the next button is looked up.
            _stage.Frame();
        }
    }
}
