/*
 * Tests the log console from its model up to its screen. Say and EnqueueLog feed LogModel, whose
 * lines become rows once ProcessPendingLogs has run, and Rows turns these into short text for
 * comparison. The later tests start RuntimeDebugLogger and work its real layout with a simulated
 * hand, through Find and Hold, a frame being played after most actions so that the layout can
 * follow.
 */
using System.Numerics;

namespace Tallgrove.Tests.Developer;

public sealed class LogConsoleTests : IDisposable
{
    private readonly Stage _stage = new();
    private readonly LogModel _model = new();

    public void Dispose() => _stage.Dispose();

    private IEnumerable<string> Rows =>
        _model.FilteredEntries.Select(static row => row.Count > 1 ? $"{row.FirstLine} x{row.Count}" : row.FirstLine);

    private void Say(params ReadOnlySpan<string> lines)
    {
        // The text picks the level: an exclamation mark makes an error, a question mark a warning,
        // the rest is info. A line that starts with "traced" also gets a stack trace for the
        // search to find.
        foreach (var line in lines)
            _model.EnqueueLog(
                line,
                line.StartsWith("traced") ? "at Nest.Hatch" : "",
                line.Contains('!') ? LogLevel.Error
                    : line.Contains('?') ? LogLevel.Warning
                    : LogLevel.Info
            );
        _model.ProcessPendingLogs();
    }

    [Fact]
    public void TheOldestLinesGoAndIdsGoOn()
    {
        for (var i = 1; i <= LogModel.MaxLogCount + 1; i++)
            _model.EnqueueLog($"{i}", null, LogLevel.Info);
        // The count returned includes the line that is pushed out again: one more than the limit
        // is processed, and ids 2 to the limit plus one remain.
        Assert.Equal(LogModel.MaxLogCount + 1, _model.ProcessPendingLogs());
        Assert.Equal((2, LogModel.MaxLogCount + 1), (_model.GetFilteredEntry(0).Id, _model.FilteredEntries[^1].Id));
        Assert.False(_model.TryGetEntryById(1, out _));

        // This line is cleared while still waiting and uses up no id, so "next" takes the one
        // right after the last row.
        _model.EnqueueLog("never seen", null, LogLevel.Info);
        _model.ClearAll();
        Say("next");
        Assert.Equal(LogModel.MaxLogCount + 2, Assert.Single(_model.FilteredEntries).Id);
    }

    /// <summary>
    /// The three a's share the row of the first although other lines lie between them. "NEST"
    /// occurs only in the trace and in another case, and a row shows just the first line of its
    /// text.
    /// </summary>
    [Theory]
    [InlineData("", "a x3|b?|traced|bad!")]
    [InlineData("NEST", "traced")]
    [InlineData("B", "b?|bad!")]
    public void SameLinesShareARowAndTheSearchKnowsTraces(string search, string rows)
    {
        _model.SetCollapseEnabled(true);
        _model.SetSearchText(search);
        Say("a", "b?", "a", "traced\nmore", "a", "bad!");
        Assert.Equal(rows.Split('|'), Rows);

        _model.SetFilterEnabled(ELogFilter.Verbose, false);
        Assert.Equal(rows.Split('|').Where(static row => row.EndsWith('?') || row.EndsWith('!')), Rows);
    }

    [Fact]
    public void AFilterThatStaysTellsNobody()
    {
        var told = 0;
        _model.OnFilterChanged += () => told++;
        // Errors are shown from the start and a null search equals an empty one, so neither call
        // changes anything.
        _model.SetFilterEnabled(ELogFilter.Error, true);
        _model.SetSearchText(null);
        Assert.Equal(0, told);
    }

    /// <summary>
    /// A shorter file name will do, as DroidSans for DroidSansFallback, and so will a name spread
    /// over folder and file with spaces and other capitals. Sharing no more than the kind of font
    /// is not enough.
    /// </summary>
    [Theory]
    [InlineData("NotoSansKR", "/fonts/Roboto-Regular.ttf", null)]
    [InlineData("NotoSansCJK", "/fonts/NotoSansCJK-Regular.ttc", "/fonts/NotoSansCJK-Regular.ttc")]
    [InlineData("DroidSansFallback", "/fonts/DroidSans.ttf", "/fonts/DroidSans.ttf")]
    [InlineData("NanumGothic", "/fonts/nanum gothic/bold.ttf", "/fonts/nanum gothic/bold.ttf")]
    public void AFontIsFoundByItsNameMoreOrLess(string wanted, string file, string? found) =>
        Assert.Equal(found, RuntimeDebugLoggerFontFactory.FindPath(wanted, [file]));

    [Fact]
    public void ALineIsReadCopiedAndFoundWhileTheGameStandsStill()
    {
        // With game time at a standstill, opening, scrolling, holding and searching must still
        // work.
        Time.Scale = 0;
        RuntimeDebugLogger.Start();
        _stage.Frame();
        _stage.Tap(Find("FloatingButton"));
        for (var i = 0; i < 2500; i++)
            Log.Info($"line {i}");
        _stage.Frame();
        var list = Find("LogScrollView").Get<ScrollView>()!;
        // The 2500 lines share a few row objects, so the list must not grow with the log.
        Assert.InRange(list.Content!.Object.Children.Count, 16, 30);

        list.NormalisedPosition = default;
        _stage.Frame();
        // Rows are picked by their height on the screen, not by their place among the children.
        var last = list.Content.Object.Children.Where(static row => row.ActiveSelf).MinBy(static row => row.Rect!.Position.Y)!;
        Assert.Equal("line 2499", last.GetInChildren<Label>()!.Text);
        _stage.Tap(last);
        Assert.StartsWith("line 2499\n\n", Find("DetailText").Get<Label>()!.Text);
        Assert.Contains(nameof(ALineIsReadCopiedAndFoundWhileTheGameStandsStill), Find("DetailText").Get<Label>()!.Text);

        Hold(Find("DetailPanel").Rect!.Centre, 1.1);
        Assert.StartsWith("line 2499", _stage.Hand.Clipboard);

        _stage.Tap(Find("SearchInputField"));
        _stage.Hand.Type("NE 77");
        _stage.Frame();
        Assert.Equal(
            ["line 770", "line 771"],
            list.Content.Object.Children.Where(static row => row.ActiveSelf)
                .OrderByDescending(static row => row.Rect!.Position.Y)
                .Take(2)
                .Select(static row => row.GetInChildren<Label>()!.Text)
        );

        RuntimeDebugLogger.Stop();
        Assert.False(RuntimeDebugLogger.IsActive);
        Complaints.None(_stage.Errors);
    }

    [Fact]
    public void ItsSizeIsDraggedWithinLimitsAndItsButtonOnlyWhenHeld()
    {
        RuntimeDebugLogger.Start();
        _stage.Frame();
        var button = Find("FloatingButton");
        var start = button.Rect!.Centre;
        _stage.Drag(start, start + new Vector2(-200, 200));
        Assert.True(Vector2.Distance(start, button.Rect.Centre) < 5);
        // A quick drag left the button where it was; after half a second's hold it follows. The
        // target lies far beyond the left edge, where the button must stop with a small gap.
        Hold(start, 0.5, start + new Vector2(-5000, 300));
        // it was larger while it was held
        Assert.InRange(button.Rect.AnchoredPosition.X + button.Parent!.Rect!.Width - button.Rect.Width, 8, 20);
        Assert.Null(SceneObject.Find<LogConsoleLayout>());

        RuntimeDebugLogger.Open();
        _stage.Frame();
        var panel = Find("ConsolePanel").Rect!;
        Assert.Equal(1440, panel.Height, 1f);
        // From 1440 a pull of 2000 up stops at 1872, and one of 2000 down from there stops at 320.
        // The handle moves with the panel, so it is looked up anew in both rounds.
        foreach (var (way, height) in new[] { (2000, 1872f), (-2000, 320f) })
        {
            var handle = Find("TopResizeHandle").Rect!.Centre;
            _stage.Drag(handle, handle + new Vector2(0, way));
            Assert.Equal(height, panel.Height, 1f);
        }
    }

    private static SceneObject Find(string name) =>
        SceneObject.FindAll<RectTransform>(includeInactive: false).First(rect => rect.Name == name).Object;

    private void Hold(Vector2 at, double seconds, Vector2? to = null)
    {
        _stage.Hand.Move(at);
        _stage.Hand.Press();
        // The time passes before the hand moves, so that the press counts as a hold and not as a
        // drag. Without a target the hand stays where it is.
        _stage.Play(seconds);
        _stage.Hand.Move(to ?? at);
        _stage.Frame();
        _stage.Frame();
        _stage.Hand.Release();
        _stage.Play(0.1);
    }
}
