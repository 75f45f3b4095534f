/*
 * Plays drags, taps and wheel turns on scroll views and checks where their content ends up. View
 * builds a window of 200 x 200 with its content hung from the top left, so a Y of 0 is the top of
 * the list and Y grows as the list scrolls on. The tests steer through Stage: Drag and Tap for
 * whole gestures, Hand and Frame where it matters what falls into which frame, and Play to let
 * time pass.
 */
using System.Numerics;
using static Corvane.Engine.Tests.Screen;

namespace Corvane.Engine.Tests;

public sealed class ScrollTests : IDisposable
{
    /// <summary>
    /// The centre of the 720 x 1280 canvas, which lies within the window that View makes there.
    /// </summary>
    private static readonly Vector2 s_middle = new(360, 640);

    private readonly Screen _screen = new();
    private Stage Stage => _screen.Stage;

    public void Dispose() => _screen.Dispose();

    /// <summary>A window of 200 x 200 over a content of its own size or more.</summary>
    private static ScrollView View(SceneObject parent, Vector2 content, bool isHorizontal = false)
    {
        var view = Element<ScrollView>(parent, new Vector2(200));
        (view.Horizontal, view.Vertical) = (isHorizontal, !isHorizontal);
        var inner = Element(view.Object, content).Rect!;
        inner.AnchorMin = inner.AnchorMax = inner.Pivot = new Vector2(0, 1);
        return view;
    }

    [Fact]
    public void TheContentFollowsTheFingerGlidesAndRests()
    {
        var view = View(_screen.Canvas, new Vector2(200, 1000));
        Assert.Equal(1, view.NormalisedPosition.Y);
        Stage.Drag(s_middle, s_middle + new Vector2(0, 90), seconds: 0.1);
        var dragged = view.Content!.AnchoredPosition.Y;
        Assert.InRange(dragged, 90, 110);
        Stage.Play(3);
        // 800 is the whole way: a content of 1000 less a window of 200. The glide has to carry the
        // content at least 50 past the drag and be over when Play(3) ends.
        Assert.InRange(view.Content.AnchoredPosition.Y, dragged + 50, 800);
        Assert.Equal(Vector2.Zero, view.Velocity);

        view.NormalisedPosition = new Vector2(0, 0);
        Assert.Equal(800, view.Content.AnchoredPosition.Y);
        // 1 is the top and 0 the bottom, so 0.75 is a quarter of the 800 down.
        view.NormalisedPosition = new Vector2(0, 0.75f);
        Assert.Equal(200, view.Content.AnchoredPosition.Y, 2);
    }

    [Fact]
    public void APressOnARowStopsAListThatGlides()
    {
        var view = View(_screen.Canvas, new Vector2(200, 5000));
        var clicks = 0;
        Element<Button>(view.Content!.Object, new Vector2(200, 5000)).Clicked.Add(() => clicks++);
        Stage.Drag(s_middle, s_middle + new Vector2(0, 90), seconds: 0.1);
        Stage.Play(0.2);
        Stage.Tap(s_middle);
        var place = view.Content.AnchoredPosition;
        Stage.Play(0.5);
        // The first tap just stops the glide, without a click or further movement. On the resting
        // list the next one clicks.
        Assert.Equal((0, place), (clicks, view.Content.AnchoredPosition));
        Stage.Tap(s_middle);
        Assert.Equal(1, clicks);
    }

    /// <summary>Where a frame takes long, it has gone all its way before anybody looks.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AQuickDragCountsFromWhereItWasPressed(bool isHeld)
    {
        var view = View(_screen.Canvas, new Vector2(200, 1000));
        view.HasInertia = false;
        Stage.Hand.Move(s_middle);
        Stage.Hand.Press();
        Stage.Frame();
        Stage.Hand.Move(s_middle + new Vector2(0, 150));
        // Held, the move gets a frame of its own; otherwise move and release fall into the same
        // one. Both must give the full 150 from the press, and without inertia nothing is added to
        // it.
        if (isHeld)
            Stage.Frame();
        Stage.Hand.Release();
        Stage.Frame();
        Assert.Equal(150, view.Content!.AnchoredPosition.Y, 1);
    }

    [Theory]
    [InlineData(ScrollEnd.Elastic, -70, -40)]
    [InlineData(ScrollEnd.Clamped, 0, 0)]
    [InlineData(ScrollEnd.Unbound, -110, -110)]
    public void BeyondItsEnd(ScrollEnd end, float least, float most)
    {
        var view = View(_screen.Canvas, new Vector2(200, 1000));
        view.End = end;
        view.HasInertia = false;
        Stage.Hand.Move(s_middle);
        Stage.Hand.Press();
        Stage.Frame();
        // The pull goes down from the top of the list, so Y can turn negative. Unbound follows the
        // whole 110, Clamped stays at 0, and Elastic gives way by part of it and springs back
        // after the release.
        Stage.Hand.Move(s_middle - new Vector2(0, 10));
        Stage.Frame();
        Stage.Hand.Move(s_middle - new Vector2(0, 110));
        Stage.Frame();
        Assert.InRange(view.Content!.AnchoredPosition.Y, least, most);
        Stage.Hand.Release();
        Stage.Play(1);
        Assert.Equal(end == ScrollEnd.Unbound ? -110 : 0, view.Content.AnchoredPosition.Y, 1);
    }

    [Fact]
    public void DragsAcrossPassToTheViewAround()
    {
        var outer = View(_screen.Canvas, new Vector2(200, 1000));
        var inner = View(outer.Content!.Object, new Vector2(600, 200), isHorizontal: true);
        // Left in the middle of a content of 1000, the inner window would span 400 to 600 from the
        // top, out of the finger's reach.
        inner.Object.Rect!.AnchorMin = inner.Object.Rect.AnchorMax = inner.Object.Rect.Pivot = new Vector2(0, 1);
        var clicks = 0;
        var button = Element<Button>(inner.Content!.Object, new Vector2(600, 200));
        button.Clicked.Add(() => clicks++);

        // 60 up against 5 across goes to the upright outer view, though the press lands on the
        // inner one. The second drag has the 60 across, and the inner view keeps it.
        Stage.Drag(s_middle, s_middle + new Vector2(5, 60));
        Assert.True(outer.Content.AnchoredPosition.Y > 40);
        Assert.Equal(0, inner.Content.AnchoredPosition.X);

        Stage.Play(3);
        var rest = outer.Content.AnchoredPosition.Y;
        // Put back after the glide has ended, so that a Y other than 0 below could come just from
        // the second drag.
        outer.Content.AnchoredPosition = Vector2.Zero;
        Stage.Drag(s_middle, s_middle - new Vector2(60, 5));
        Assert.True(inner.Content.AnchoredPosition.X < -40);
        Assert.Equal(0, outer.Content.AnchoredPosition.Y);
        Assert.Equal(0, clicks);
    }

    [Fact]
    public void ARowLeavesTheWheelToTheListAroundIt()
    {
        var outer = View(_screen.Canvas, new Vector2(200, 1000));
        var inner = View(outer.Content!.Object, new Vector2(600, 200), isHorizontal: true);
        inner.Object.Rect!.AnchorMin = inner.Object.Rect.AnchorMax = inner.Object.Rect.Pivot = new Vector2(0, 1);
        Stage.Hand.Move(s_middle);
        Stage.Hand.Wheel = new Vector2(0, -1);
        Stage.Frame();
        Assert.Equal((0, 120), (inner.Content!.AnchoredPosition.X, outer.Content.AnchoredPosition.Y));
        (outer.Content.AnchoredPosition, outer.Enabled) = (Vector2.Zero, false);
        // The wheel isn't set again, so its value has to last into this frame. With the outer view
        // off, the row takes the upright turn itself and moves sideways.
        Stage.Frame();
        Assert.Equal(-120, inner.Content.AnchoredPosition.X);
    }

    [Fact]
    public void AShortListBeginsAtTheTop()
    {
        var canvas = new SceneObject("Canvas");
        canvas.Add<Canvas>();
        var window = new SceneObject("Window", canvas).Add<RectTransform>();
        var content = new SceneObject("Content", window.Object).Add<RectTransform>();
        (window.Width, window.Height, content.Width, content.Height) = (100, 300, 100, 100);
        window.Object.Add<ScrollView>();
        Stage.Play(2);
        // Unlike in View, nothing anchors the content to the top, so the scroll view must bring it
        // there. Both tops are measured from the window's pivot.
        Assert.Equal(window.Rect.Top, content.Object.LocalPosition.Y + content.Rect.Top, 0.5f);
    }
}
