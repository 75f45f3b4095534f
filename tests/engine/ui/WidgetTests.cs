/*
 * Tests how widgets answer a simulated hand: who hears a press, when a click, drag or double press
 * counts, and how sliders, text fields, rows and lists follow. xUnit makes a new instance for each
 * test, so a test has a Screen of its own, disposed at the end. A test puts elements on the
 * canvas, moves, presses or types through Stage.Hand, lets Stage run frames so that the widgets
 * see it, and then reads their state. View.Heard keeps events in order, so one comparison shows
 * what came and what did not.
 */
using System.Numerics;
using static Corvane.Engine.Tests.Screen;

namespace Corvane.Engine.Tests;

public sealed class WidgetTests : IDisposable
{
    private static readonly Vector2 s_middle = new(360, 640);

    private readonly Screen _screen = new();
    private Stage Stage => _screen.Stage;

    public void Dispose() => _screen.Dispose();

    private sealed class View : UIBase
    {
        public readonly List<string> Heard = [];

        public override void OnButtonEvent(Button button) => Heard.Add(button.Name);

        public override void OnToggleEvent(Toggle toggle) => Heard.Add($"{toggle.Name} {toggle.IsOn}");

        /// <summary>
        /// Reached when a button's Calls names it; the prefix tells this route from OnButtonEvent.
        /// </summary>
        public void OnOther(Button button) => Heard.Add($"other {button.Name}");
    }

    private Button Button(SceneObject parent, string name = "button", float size = 100)
    {
        var element = Element(parent, new Vector2(size), name);
        element.Add<Image>();
        return element.Add<Button>();
    }

    /// <summary>
    /// With Calls set, the second tap goes to OnOther in place of OnButtonEvent; the handler runs
    /// after either. The third tap meets a button that is not interactable and adds nothing. outer
    /// encloses view but stays empty, since the nearest view keeps the event.
    /// </summary>
    [Fact]
    public void APressGoesToTheNearestViewThenToTheHandlers()
    {
        var outer = Element<View>(_screen.Canvas, new Vector2(500));
        var view = Element<View>(outer.Object, new Vector2(400));
        var button = Button(view.Object);
        button.Clicked.Add(() => view.Heard.Add("handler"));

        Stage.Tap(button.Object);
        button.Calls = "OnOther";
        Stage.Tap(button.Object);
        button.Interactable = false;
        Stage.Tap(button.Object);
        Assert.Equal(["button", "handler", "other button", "handler"], view.Heard);
        Assert.Empty(outer.Heard);
    }

    /// <summary>
    /// Six taps at one point leave three entries: above, then below through a group that does not
    /// block, nothing from a group that blocks but does not answer, below once its own canvas lifts
    /// it, and nothing from the last two.
    /// </summary>
    [Fact]
    public void OnlyTheUppermostThatBlocksIsPressed()
    {
        var view = Element<View>(_screen.Canvas, new Vector2(500));
        var below = Button(view.Object, "below");
        var above = Button(view.Object, "above");
        above.Object.SetParent(Element(view.Object, new Vector2(100)));
        var group = above.Object.Parent!.Add<CanvasGroup>();

        Stage.Tap(s_middle);
        group.BlocksInput = false;
        Stage.Frame(1); // else it would be half of a double press
        Stage.Tap(s_middle);
        group.BlocksInput = true;
        group.Interactable = false;
        Stage.Tap(s_middle);
        var lifted = below.Object.Add<Canvas>();
        (lifted.Order, lifted.OverridesOrder) = (5, true);
        Stage.Tap(s_middle);
        lifted.OverridesOrder = false;
        Stage.Tap(s_middle);
        lifted.OverridesOrder = true;
        lifted.Enabled = false; // hides all that is on it
        Stage.Tap(s_middle);
        Assert.Equal(["above", "below", "below"], view.Heard);
    }

    /// <summary>In a wide window the darkness around a page seems to go on there.</summary>
    [Fact]
    public void BesideThePictureOnlyWhatCoversAllOfItIsPressed()
    {
        var view = Element<View>(_screen.Canvas, new Vector2(500));
        // As wide as the picture but not as high, so a press beside it is not taken. Once the
        // button has the full Interface.Size, it is pressed from both sides.
        var button = Button(view.Object, size: Interface.Size.X);
        Stage.Tap(new Vector2(-50, 640));
        Assert.Empty(view.Heard);
        button.Object.Rect!.SizeDelta = Interface.Size;
        Stage.Tap(new Vector2(-50, 640));
        Stage.Tap(Interface.Size + new Vector2(50, -640));
        Assert.Equal(["button", "button"], view.Heard);
    }

    /// <summary>Nobody who presses twice at once can mean what has come there in between.</summary>
    [Theory]
    [InlineData(0, 0, false)]
    [InlineData(0.3, 0, true)]
    [InlineData(0, 30, true)]
    public void ADoublePressMeansOneThing(double pause, float way, bool isMeant)
    {
        var view = Element<View>(_screen.Canvas, new Vector2(500));
        Button(view.Object, "upgrade");
        Stage.Tap(s_middle);
        Stage.Tap(s_middle);
        // Laid over upgrade, so the third press decides. With no pause and no way it still belongs
        // to the quick series and reaches neither button. After 0.3 seconds, or 30 to the side, it
        // counts for next; 30 is still on the button, which reaches 50 from its middle.
        var next = Button(view.Object, "next");
        Stage.Play(pause);
        Stage.Hand.Move(s_middle + new Vector2(way, 0));
        Stage.Hand.Press();
        Stage.Frame();
        Assert.Equal(isMeant, next.IsHeld);
        Stage.Hand.Release();
        Stage.Frame();
        Assert.Equal(isMeant ? ["upgrade", "upgrade", "next"] : ["upgrade", "upgrade"], view.Heard);
    }

    /// <summary>
    /// The flag turns two quick taps into one event. After 0.3 seconds the next tap counts anew,
    /// hence two.
    /// </summary>
    [Fact]
    public void WhereTheSecondWouldCostTooMuchADoublePressIsOne()
    {
        var view = Element<View>(_screen.Canvas, new Vector2(500));
        Button(view.Object).TakesDoublePressAsOne = true;
        Stage.Tap(s_middle);
        Stage.Tap(s_middle);
        Assert.Single(view.Heard);
        Stage.Play(0.3);
        Stage.Tap(s_middle);
        Assert.Equal(2, view.Heard.Count);
    }

    private sealed class Row : SceneComponent, IClickable
    {
        public bool IsChosen;

        public void OnClick(Pointer pointer) => IsChosen = true;
    }

    /// <summary>A window answers as soon as it stands there, and no longer when it goes.</summary>
    [Theory]
    [InlineData(false, true, false)]
    [InlineData(true, false, false)]
    [InlineData(true, true, true)]
    public void OnlyWhatAnswersFromPressToReleaseIsMeant(bool answersFirst, bool answersThen, bool isMeant)
    {
        // One group governs five elements in the same place. It is set before the press and again
        // before the release, and a click needs it to answer both times.
        var window = Element(_screen.Canvas, new Vector2(500));
        var group = window.Add<CanvasGroup>();
        var view = Element<View>(window, new Vector2(500));
        var button = Button(view.Object);
        var toggle = Element<Toggle>(view.Object, new Vector2(100));
        var row = Element<Image>(view.Object, new Vector2(100)).Object.Add<Row>();
        var (slider, list) = (Element<Slider>(view.Object, new Vector2(100)), Element<Dropdown>(view.Object, new Vector2(100)));
        (list.List, list.Row) = (Element(view.Object), button);
        list.List.SetActive(false);
        var isPressed = false;
        button.Clicked.Add(() => isPressed = true);
        foreach (var element in (SceneComponent[])[button, toggle, row, list, slider])
        {
            // Brings the element to the top, or the press would land on another of the stack.
            element.Object.SetAsLastSibling();
            group.Interactable = answersFirst;
            Stage.Frame(1); // each is a press of its own, not half of a double one
            Stage.Hand.Move(s_middle);
            Stage.Hand.Press();
            Stage.Frame();
            group.Interactable = answersThen;
            // The slider is 100 wide, so 30 to the right takes it from 0.5 to 0.8. For the others
            // the finger stays still.
            Stage.Hand.Move(s_middle + new Vector2(element == slider ? 30 : 0, 0));
            Stage.Frame();
            Stage.Hand.Release();
            Stage.Frame();
        }
        Assert.Equal((isMeant, isMeant, isMeant, isMeant), (isPressed, toggle.IsOn, row.IsChosen, list.List.ActiveSelf));
        // An answered press sets 0.5 at once, and that stays when the group then falls silent,
        // while the move to 0.8 is dropped. A press that was not answered leaves 0, even if the
        // group answers during the move.
        Assert.Equal(
            isMeant ? 0.8f
                : answersFirst ? 0.5f
                : 0,
            slider.Value,
            0.001f
        );
    }

    private sealed class Broken : SceneComponent, IDraggable
    {
        public bool WantsDrag(Pointer pointer) => throw new InvalidOperationException("no");

        public void OnBeginDrag(Pointer pointer) { }

        public void OnDrag(Pointer pointer) { }

        public void OnEndDrag(Pointer pointer) { }
    }

    /// <summary>
    /// WantsDrag throws while the drag is being decided. The exception must not leave Stage.Drag,
    /// and it has to stand in Stage.Errors just once for the whole drag.
    /// </summary>
    [Fact]
    public void ADragThatFailsStopsNoFrame()
    {
        Element<Image>(_screen.Canvas, new Vector2(100)).Object.Add<Broken>();
        Stage.Drag(s_middle, s_middle + new Vector2(0, 40));
        Assert.Single(Stage.Errors);
    }

    /// <summary>
    /// The button reaches 50 from its middle: a release 100 away is off it, one 30 away is still a
    /// click.
    /// </summary>
    [Fact]
    public void SlidingOffIsNoClick()
    {
        var view = Element<View>(_screen.Canvas, new Vector2(500));
        Button(view.Object);
        Stage.Drag(s_middle, s_middle + new Vector2(100, 0));
        Assert.Empty(view.Heard);
        Stage.Drag(s_middle, s_middle + new Vector2(30, 0));
        Assert.Equal(["button"], view.Heard);
    }

    [Fact]
    public void AButtonSinksAndBouncesBack()
    {
        var button = Button(_screen.Canvas);
        var label = Element(button.Object, new Vector2(10));
        Stage.Hand.Move(s_middle);
        Stage.Hand.Press();
        Stage.Play(0.1);
        // The pressed label is drawn 6 below 640, but its AnchoredPosition stays zero, so sinking
        // does not overwrite the place it was given.
        Assert.Equal(634, label.Rect!.Position.Y, 2);
        Assert.Equal(Vector2.Zero, label.Rect.AnchoredPosition);

        Stage.Hand.Release();
        Stage.Play(0.1);
        // On release the button first grows beyond its size. After 0.3 seconds in all, scale and
        // label must be back exactly, as the comparison has no tolerance.
        Assert.InRange(button.Object.LocalScale.X, 1.15f, 1.21f);
        Stage.Play(0.2);
        Assert.Equal((Vector3.One, s_middle), (button.Object.LocalScale, label.Rect.Position));
    }

    [Fact]
    public void WhoeverTurnsToAnotherWindowHasPressedNothing()
    {
        var clicks = 0;
        var button = Element<Button>(_screen.Canvas, new Vector2(200, 100));
        button.Clicked.Add(() => clicks++);
        Stage.Hand.Move(s_middle);
        Stage.Hand.Press();
        Stage.Frame();
        // Losing the focus ends the press, so the release that follows finds nothing held and
        // gives no click.
        Application.SetFocus(false);
        Stage.Hand.Release();
        Stage.Frame();
        Assert.Equal((0, false), (clicks, button.IsHeld));
        Stage.Tap(s_middle); // it need not be in front
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void ASwitchTellsItsViewAndOnlyWhenItChanges()
    {
        var view = Element<View>(_screen.Canvas, new Vector2(500));
        var toggle = Element<Toggle>(view.Object, new Vector2(100), "toggle");
        Stage.Tap(toggle.Object);
        toggle.IsOn = true;
        Stage.Tap(toggle.Object);
        Assert.Equal(["toggle True", "toggle False"], view.Heard);
    }

    /// <summary>
    /// The slider spans 240 to 480 and the knob is 40 wide, so the knob's middle runs from 260 to
    /// 460: 200 for ten steps, or 20 a step. A finger at 413 gives 10 + 153 / 20 = 17.65, rounded
    /// to 18, and the knob snaps to 260 + 8 * 20 = 420.
    /// </summary>
    [Fact]
    public void ASliderFollowsTheFinger()
    {
        var slider = Element<Slider>(_screen.Canvas, new Vector2(240, 40));
        slider.Knob = Element(slider.Object, new Vector2(40)).Rect;
        (slider.Least, slider.Most, slider.Step) = (10, 20, 1);
        Stage.Drag(new Vector2(260, 640), new Vector2(413, 640));
        Assert.Equal(18, slider.Value);
        Assert.Equal(420, slider.Knob!.Position.X, 2);
        Stage.Drag(new Vector2(413, 640), new Vector2(700, 640));
        Assert.Equal(20, slider.Value);
        // A smaller Most limits what is read, but the 20 is remembered and comes back when Most
        // grows.
        slider.Most = 15;
        Assert.Equal(15, slider.Value);
        slider.Most = 30;
        Assert.Equal(20, slider.Value); // layouts may name value and ends in any order
    }

    /// <summary>
    /// At scale zero a window has no size to divide a movement by, which could turn a value
    /// infinite or undefined. The scale is changed in the middle of a drag, first for the slider,
    /// then for the list.
    /// </summary>
    [Fact]
    public void AWindowMayCloseUnderTheFinger()
    {
        var window = Element(_screen.Canvas, new Vector2(400));
        var slider = Element<Slider>(window, new Vector2(400, 20));
        var list = Element<ScrollView>(_screen.Canvas, new Vector2(400));
        var content = Element(list.Object, new Vector2(400, 1000)).Rect!;
        list.Object.SetParent(window);
        // Puts the list behind the slider. The slider is 20 high, so a start in the middle meets
        // it and a start 50 higher meets the list.
        list.Object.SetAsFirstSibling();

        foreach (var (from, way) in new[] { (s_middle, Vector2.UnitX), (s_middle + new Vector2(0, 50), Vector2.UnitY) })
        {
            Move(from);
            Stage.Hand.Press();
            Stage.Frame();
            Move(from + way * 20);
            window.LocalScale = Vector3.Zero;
            Move(from + way * 30);
            Stage.Hand.Release();
            Stage.Frame();
            window.LocalScale = Vector3.One;
            Stage.Play(1);
        }
        Assert.True(float.IsFinite(slider.Value) && float.IsFinite(content.AnchoredPosition.Y));

        void Move(Vector2 to)
        {
            Stage.Hand.Move(to);
            Stage.Frame();
        }
    }

    [Fact]
    public void ALongTextFollowsItsCaret()
    {
        var window = Element<ScrollView>(_screen.Canvas, new Vector2(300, 100));
        window.End = ScrollEnd.Clamped;
        var field = Element<InputField>(window.Object, new Vector2(300, 400));
        // The upper edge of the field, 640 - 150 + 200 = 690, meets that of the window, 640 + 50,
        // so the text starts at its top and has to scroll to show the caret in the last line.
        field.Object.Rect!.AnchoredPosition = new Vector2(0, -150);
        field.HasManyLines = true;
        var text = Element<Label>(field.Object, new Vector2(300, 400));
        (text.Align, text.IsAutoSized) = (new Vector2(0, 1), false);
        field.Text = string.Join('\n', Enumerable.Range(0, 10));
        field.Enter();
        Stage.Frame();
        Assert.True(window.NormalisedPosition.Y < 0.6f);
        foreach (var key in (Key[])[Key.Up, Key.Up, Key.Down])
        {
            Stage.Hand.Hold(key);
            Stage.Frame();
            Stage.Hand.Let(key);
            Stage.Frame();
        }
        Stage.Hand.Type("x");
        Stage.Frame();
        Assert.EndsWith("7\n8x\n9", field.Text);
    }

    [Fact]
    public void WritingGoesToTheChosenField()
    {
        var field = Element<InputField>(_screen.Canvas, new Vector2(200, 50));
        field.Object.Add<Image>();
        field.Longest = 5;
        var ended = new List<string>();
        field.Ended.Add(ended.Add);
        // No field is chosen yet, so these letters must not turn up later.
        Type("lost");
        Stage.Tap(s_middle);
        // The emoji with its skin tone takes four UTF-16 units. After ab that makes six, more than
        // Longest allows, so it is left out whole, and so is the c behind it, though that alone
        // would fit.
        Type("ab👍🏽cdefg"); // no half letter
        Assert.Equal("ab", field.Text);
        Press(Key.Backspace);
        // One letter and four units are just 5, so the emoji fits and the rest is cut. The next
        // Backspace takes all four units at once.
        Type("👍🏽cdefg");
        Assert.Equal("a👍🏽", field.Text);
        Press(Key.Backspace);
        Type("bc");
        Press(Key.Left);
        Type("-");
        Assert.Equal("ab-c", field.Text);
        // A tap elsewhere ends the writing: Ended tells the text once, and what is typed
        // afterwards is lost.
        Stage.Tap(new Vector2(10));
        Type("lost");
        Assert.Equal(["ab-c"], ended);

        field.Text = "";
        Stage.Tap(s_middle);
        Stage.Hand.Clipboard = "CODE\r\n"; // a whole line
        Stage.Hand.Hold(Key.Control);
        Press(Key.V);
        Assert.Equal("CODE", field.Text);

        void Type(string text)
        {
            Stage.Hand.Type(text);
            Stage.Frame();
        }
        void Press(Key key)
        {
            Stage.Hand.Hold(key);
            Stage.Frame();
            Stage.Hand.Let(key);
            Stage.Frame();
        }
    }

    /// <summary>
    /// Rows are kept for reuse. After three things the list has four children, one of them switched
    /// off even then; fewer things hide the spare rows, so the count stays 4.
    /// </summary>
    [Fact]
    public void ThereAreAsManyRowsAsThings()
    {
        var list = Element(_screen.Canvas, new Vector2(200, 200));
        var rows = new Rows<Label>(Element<Label>(list));
        string Texts() => string.Join(' ', list.Children.Where(static row => row.ActiveSelf).Select(static row => row.Get<Label>()!.Text));

        rows.Show([1, 2, 3], static (row, number) => row.Text = $"{number}");
        Assert.Equal("1 2 3", Texts());
        rows.Show([7], static (row, number) => row.Text = $"{number}");
        Assert.Equal(("7", 1, 4), (Texts(), rows.Shown.Count, list.Children.Count));
        rows.Show([4, 5], static (row, number) => row.Text = $"{number}");
        Assert.Equal(("4 5", 4), (Texts(), list.Children.Count));
    }

    [Fact]
    public void AChoiceIsMadeFromAList()
    {
        var chooser = Element<Dropdown>(_screen.Canvas, new Vector2(200, 50));
        chooser.Options = ["low", "high"];
        chooser.Label = Element<Label>(chooser.Object);
        chooser.List = Element(chooser.Object, new Vector2(200, 200));
        var rows = chooser.List.Add<VerticalLayout>();
        chooser.Row = Button(chooser.List, "row", 50);
        chooser.List.SetActive(false);

        Stage.Tap(s_middle);
        // The template is in the list too, but switched off; the two active rows carry its name.
        Assert.Equal(["row", "row"], rows.Object.Children.Where(row => row.ActiveSelf).Select(row => row.Name));
        // The last child is the row of the last option, index 1. Choosing it also closes the list.
        Stage.Tap(rows.Object.Children[^1]);
        Assert.Equal((1, "high", false), (chooser.Chosen, chooser.Label.Text, chooser.List.ActiveSelf));
        chooser.Open();
        Stage.Tap(new Vector2(262, 640)); // beside the rows
        Assert.False(chooser.List.ActiveSelf);
    }
}
