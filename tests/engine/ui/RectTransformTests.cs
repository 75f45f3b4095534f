/*
 * Checks the sums that tie a RectTransform's anchors, pivot, offsets and size to its place on the
 * 720 x 1280 canvas. The tests set one side, such as the anchors, the object's local position or
 * the size of the window, and read another. They run no frame in between, so a place must be right
 * as soon as it is read.
 */
using System.Numerics;
using static Corvane.Engine.Tests.Screen;

namespace Corvane.Engine.Tests;

public sealed class RectTransformTests : IDisposable
{
    private readonly Screen _screen = new();

    public void Dispose() => _screen.Dispose();

    /// <summary>
    /// The size is added to the span of the anchors: over the full canvas, -20 -40 gives 700 x
    /// 1240. In the last row the pivot is the top edge, at 1280 - 8 = 1272, so a height of 90 puts
    /// the bottom at 1182.
    /// </summary>
    [Theory]
    [InlineData("0 0", "0 0", "0 0", "10 20", "100 50", "10 20 100 50")]
    [InlineData("1 1", "1 1", "1 1", "-10 -20", "100 50", "610 1210 100 50")]
    [InlineData("0.5 0.5", "0.5 0.5", "0.5 0.5", "0 0", "100 50", "310 615 100 50")]
    [InlineData("0 0", "1 1", "0.5 0.5", "0 0", "-20 -40", "10 20 700 1240")]
    [InlineData("0 1", "1 1", "0.5 1", "0 -8", "0 90", "0 1182 720 90")]
    public void AnchorsHoldAnElement(string min, string max, string pivot, string position, string size, string place)
    {
        var rect = Element(_screen.Canvas).Rect!;
        rect.AnchorMin = Vector(min);
        rect.AnchorMax = Vector(max);
        rect.Pivot = Vector(pivot);
        rect.AnchoredPosition = Vector(position);
        rect.SizeDelta = Vector(size);
        Assert.Equal(place, Place(rect.Object));
    }

    [Fact]
    public void EverythingFollowsAtOnce()
    {
        var panel = Element(_screen.Canvas, new Vector2(200, 100));
        var inner = Element(panel);
        inner.Rect!.Stretch(new Vector4(10, 20, 30, 40));
        Assert.Equal("270 630 160 40", Place(inner));

        panel.Rect!.Width = 300;
        panel.Rect.Pivot = Vector2.Zero;
        // The anchored position stays and the pivot moves onto it, so the panel's lower left
        // corner now stands at 360 640. The margins are left, top, right, bottom, which gives 360
        // + 10 and 640 + 40.
        Assert.Equal("370 680 260 40", Place(inner));

        Interface.Resize(new Vector2(800, 1300), 1);
        Assert.Equal("410 690 260 40", Place(inner));
        Assert.Equal("0 0 800 1300", Place(_screen.Canvas));

        // A size that comes in while the canvas is off must be taken up once it is on again.
        _screen.Canvas.SetActive(false);
        Interface.Resize(new Vector2(720, 1600), 1);
        _screen.Canvas.SetActive(true);
        Assert.Equal("0 0 720 1600", Place(_screen.Canvas));
    }

    [Fact]
    public void ObjectAndRectangleMoveEachOther()
    {
        var panel = Element(_screen.Canvas, new Vector2(200, 100));
        var corner = Element(panel, new Vector2(20, 20)).Rect!;
        corner.AnchorMin = corner.AnchorMax = Vector2.One;
        // The local position counts from the parent's pivot, here its middle; the anchored one
        // counts from the anchor, here the top right corner.
        Assert.Equal(new Vector3(100, 50, 0), corner.Object.LocalPosition);

        corner.Object.LocalPosition = new Vector3(90, 45, 0);
        Assert.Equal(new Vector2(-10, -5), corner.AnchoredPosition);
        corner.Position = new Vector2(360, 640);
        Assert.Equal(new Vector2(-100, -50), corner.AnchoredPosition);

        panel.Rect!.SizeDelta = new Vector2(400, 100);
        Assert.Equal(new Vector2(-100, -50), corner.AnchoredPosition);
        // The anchored position holds, so the element goes along with the panel's right edge,
        // which moves from 460 to 560.
        Assert.Equal(new Vector2(460, 640), corner.Position);
    }

    [Fact]
    public void OffsetsAreTheEdges()
    {
        var rect = Element(_screen.Canvas, new Vector2(100, 100)).Rect!;
        // An uneven pivot shows that the offsets don't depend on it.
        rect.Pivot = new Vector2(0.25f, 1);
        rect.AnchorMin = Vector2.Zero;
        rect.AnchorMax = Vector2.One;
        rect.OffsetMin = new Vector2(10, 20);
        rect.OffsetMax = new Vector2(-30, -40);
        Assert.Equal("10 20 680 1220", Place(rect.Object));
        Assert.Equal((new Vector2(10, 20), new Vector2(-30, -40)), (rect.OffsetMin, rect.OffsetMax));
    }

    [Fact]
    public void CornersTurnWithTheElement()
    {
        var rect = Element(_screen.Canvas, new Vector2(40, 20)).Rect!;
        rect.Object.LocalTurn = new Vector3(0, 0, 90);
        var corners = new Vector3[4];
        rect.GetWorldCorners(corners);
        Assert.Equal(["370 620", "350 620", "350 660", "370 660"], corners.Select(corner => $"{corner.X:0} {corner.Y:0}"));
        // This point lies in the turned shape of 20 x 40 but not in the unturned one; for the next
        // it is the other way round.
        Assert.True(rect.Contains(new Vector2(351, 659)));
        Assert.False(rect.Contains(new Vector2(345, 640)));
    }

    [Fact]
    public void NewParentsKeepThePlaceOrTheAnchors()
    {
        var panel = Element(_screen.Canvas, new Vector2(200, 100));
        panel.Rect!.AnchoredPosition = new Vector2(100, 0);
        var element = Element(_screen.Canvas, new Vector2(10, 10));
        element.SetParent(panel);
        Assert.Equal(new Vector2(-100, 0), element.Rect!.AnchoredPosition);

        var other = Element(_screen.Canvas);
        other.Rect!.Stretch();
        other.SetParent(panel, keepPlace: false);
        // It keeps its anchors instead of its place, so the stretched element takes the panel's
        // whole area.
        Assert.Equal("360 590 200 100", Place(other));
    }

    private static Vector2 Vector(string text) => Node.Parse($"<a v='{text}'/>").Vector2("v");
}
