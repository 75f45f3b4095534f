/*
 * Tests small interface widgets one by one on a stage with a single canvas. Callbacks made by Tell
 * append a letter or word to _story, so the final string shows which of them ran, how often and in
 * what order. The test framework builds a new instance per case, so the story starts empty each
 * time.
 */
using System.Numerics;

namespace Tallgrove.Tests.UI;

public sealed class SmallWidgetTests : IDisposable
{
    private readonly Stage _stage = new();
    private readonly SceneObject _canvas = new("Canvas");
    private string _story = "";

    public SmallWidgetTests() => _canvas.Add<Canvas>();

    public void Dispose() => _stage.Dispose();

    private T Show<T>(string path)
        where T : SceneComponent => Templates.Copy(Assets.Load<T>(path)!, _canvas);

    /// <summary>
    /// Brackets stand for the font tags, so [12] means 12 wrapped in the font x. Separators between
    /// digits stay inside the run, and digits within a colour tag are left alone.
    /// </summary>
    [Theory]
    [InlineData("Lv.12 (3,500.5)", "Lv.[12] ([3,500.5])")]
    [InlineData("1.", "[1.]")]
    [InlineData("<color=#FF0000>7</color> < 8", "<color=#FF0000>[7]</color> < [8]")]
    [InlineData("", "")]
    public void NumbersGetTheirFont(string text, string expected) =>
        Assert.Equal(expected.Replace("[", "<font=\"x\">").Replace("]", "</font>"), new PopupNumberFont("x").PreprocessText(text));

    [Fact]
    public void ABarShowsWhatFits()
    {
        var bar = Show<ProgressView>("UI/ProgressView");
        bar.Progress = 1.7f;
        Assert.Equal((1, 1), (bar.Progress, bar.IMG_Fill.FillAmount));
        bar.Progress = -0.2f;
        Assert.Equal((0, 0), (bar.Progress, bar.IMG_Fill.FillAmount));
        bar.Text = null;
        Assert.Equal("", bar.Text);
    }

    [Fact]
    public void ADirectorGoesThereAndBackAndTellsEachOnce()
    {
        var director = _canvas.Add<ShowHideDirector>();
        // With game time stopped, the callbacks come only if the director does not depend on it.
        Time.Scale = 0;
        director.Show(Tell("a"));
        // A second Show while the first is under way is dropped along with its callback.
        director.Show(Tell("never"));
        _stage.Play(0.1);
        director.Hide(Tell("b"));
        Assert.Equal("a", _story);
        _stage.Play(0.4);
        // An immediate Show has told its callback before it returns; no frame is played before the
        // check.
        director.Show(Tell("c"), isImmediately: true);
        Assert.Equal("abc", _story);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void APanelThatWasOffIsThereInFull(bool wasOnTheWay)
    {
        var panel = new SceneObject("Panel", _canvas);
        var group = panel.Add<CanvasGroup>();
        var director = panel.Add<ShowHideDirector>();
        director._canvasGroupList = [group];
        director.Init();
        // Both calls carry the same letter, so a single x in the end means that only one of them
        // was told.
        if (wasOnTheWay)
            director.Show(Tell("x"));
        panel.SetActive(false);
        director.Show(Tell("x"));
        panel.SetActive(true);
        Assert.Equal((1, true, "x"), (group.Alpha, group.Interactable, _story));
    }

    [Fact]
    public void AFastButtonActsOnThePressAndTwiceASecondAtMost()
    {
        var element = new SceneObject("Fast", _canvas);
        element.Add<Image>();
        element.GetOrAdd<RectTransform>().Stretch();
        element.Add<FastButton>().Clicked.Add(Tell("x"));
        _stage.Tap(element);
        Assert.Equal("", _story); // a press left over from the start
        foreach (var seconds in (ReadOnlySpan<double>)[0.6, 0.3, 0.6])
        {
            _stage.Play(seconds);
            _stage.Hand.Press();
            _stage.Frame();
            // The bar marks the press that comes only 0.3 after the one before. It must add
            // nothing, or the story would have a second x beside the bar.
            _story += seconds == 0.3 ? "|" : "";
            _stage.Hand.Release();
            _stage.Frame();
        }
        Assert.Equal("x|x", _story);
    }

    [Fact]
    public void LinksRunWhatBelongsToThem()
    {
        var element = new SceneObject("Text", _canvas);
        element.GetOrAdd<RectTransform>().Stretch();
        element.Add(new Label { Text = "<link=burn>Burning hot</link>" });
        var links = element.Add<LinkTriggerReceiver>();
        links.RegisterLinkAction("burn", Tell<string>("old"));
        // Registering the same id again replaces the earlier action, so "old" must not show up.
        links.RegisterLinkAction("burn", id => _story += id);
        _stage.Frame();
        _stage.Tap(element);
        // The element fills the canvas, but a press away from the linked words must run nothing.
        _stage.Tap(new Vector2(5, 5));
        Assert.Equal("burn", _story);
    }

    [Fact]
    public void TheEdgeOfAWindowIsNotSeen()
    {
        var window = new SceneObject("Window", _canvas).Add<RectTransform>();
        var inside = new SceneObject("Inside", _canvas).Add<RectTransform>();
        (window.Width, window.Height, inside.Width, inside.Height) = (100, 100, 50, 50);
        // The half widths are 50 and 25, so the two meet at a distance of 75. At 74 they still
        // overlap by 1; at 75 they only touch, which counts as not visible.
        foreach (var x in (ReadOnlySpan<float>)[0, 74, 75, 76])
        {
            inside.AnchoredPosition = new Vector2(x, 0);
            UICullingHelper.CheckVisibility(inside, window, isVisible => _story += isVisible ? "+" : "-");
        }
        Assert.Equal("++--", _story);
    }

    private sealed class Culler : UICuller
    {
        public string Story = "";
        public override RectTransform? RTF => Object.Rect;
        protected override RectTransform? Viewport => Object.Parent!.Rect;

        protected override void OnChangeVisible(bool isVisible) => Story += isVisible ? "+" : "-";
    }

    [Fact]
    public void AnElementHearsWhenItComesIntoItsWindow()
    {
        var window = new SceneObject("Window", _canvas).Add<RectTransform>();
        var element = new SceneObject("Inside", window.Object).Add<RectTransform>();
        (window.Width, element.Width, element.AnchoredPosition) = (100, 50, new Vector2(80, 0));
        (window.Height, element.Height) = (100, 50);
        // The element stands 80 from the middle of a window that reaches it only up to 75, so it
        // begins out of sight, and that is not reported.
        var culler = element.Object.Add<Culler>();
        _stage.Frame();
        Assert.Equal("", culler.Story);
        // Now 100 + 25 exceeds 80, so the element comes into sight without having moved.
        window.Width = 200;
        _stage.Frame();
        Assert.Equal("+", culler.Story);
        element.AnchoredPosition = new Vector2(500, 0);
        _stage.Frame();
        // Half of 2000 plus half of 200 is 1100, which reaches across the distance of 500.
        element.Width = 2000;
        _stage.Frame();
        Assert.Equal("+-+", culler.Story);
    }

    [Fact]
    public void NumbersArePrintedWithPictures()
    {
        var page = Assets.Load<SceneObject>("UI/ProgressView")!.Copy(_canvas);
        var printer = page.Add<PrintImageText>();
        printer._needComma = printer._needSign = true;
        printer.PrintText(1234567);
        Assert.Equal("Plus 1 Comma 2 3 4 Comma 5 6 7", Printed(page));
        printer.PrintText(-12.05f);
        Assert.Equal("Minus 1 2 Period 0 5", Printed(page));
        printer.PrintText(0);
        Assert.Equal("Plus 0", Printed(page));
    }

    /// <summary>
    /// Reads the number back from the sprite file names; glyphs that are switched off do not count.
    /// </summary>
    private static string Printed(SceneObject page) =>
        string.Join(
            ' ',
            page.Children.Where(static child => child is { Name: "Glyph", ActiveSelf: true })
                .Select(static child => Path.GetFileName(child.Get<Image>()!.Sprite!.Path))
        );

    private Action Tell(string text) => () => _story += text;

    private Action<T> Tell<T>(string text) => _ => _story += text;
}
