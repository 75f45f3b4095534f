/*
 * Checks RecyclingScrollView, which shows many rows with a few row objects that it moves and
 * refills. Rows are 100 high and 105 apart, below a margin of 15, in a window 600 high. Tests fill
 * the list through Init, scroll it directly or by its focus methods, and read Shown, the data of
 * the row views from top to bottom. After a direct change of the content's position a frame must
 * pass before the rows follow; the focus methods without a glide act at once.
 */
using System.Numerics;

namespace Tallgrove.Tests.UI;

public sealed class RecyclingScrollViewTests : IDisposable
{
    private sealed class Row : SceneComponent, IRecyclingScrollElementView<int>
    {
        public int Data;
        public float Height => Object.Rect!.Height;

        /// <summary>
        /// Anchors and pivot at the top centre make yPos the distance of the row's upper edge from
        /// the top of the content, negative downwards.
        /// </summary>
        public void Init() => Object.Rect!.AnchorMin = Object.Rect.AnchorMax = Object.Rect.Pivot = new Vector2(0.5f, 1);

        public void Set(float yPos, int data) => (Object.Rect!.AnchoredPosition, Data) = (new Vector2(0, yPos), data);

        public void Refresh() { }
    }

    private readonly Stage _stage = new();
    private readonly ScrollView _scroll;
    private readonly RecyclingScrollView<Row, int> _list;

    public RecyclingScrollViewTests()
    {
        new SceneObject("App").Add<App>();
        var canvas = new SceneObject("Canvas");
        canvas.Add<Canvas>();
        _scroll = Lists.MakeScroll(canvas);
        _list = new RecyclingScrollView<Row, int>(_scroll, Lists.MakeTemplate<Row>(200, 100));
    }

    public void Dispose() => _stage.Dispose();

    private string Shown => string.Join(' ', _list.ElementViews.Select(static row => row.Data));

    [Fact]
    public void RowsComeBackAtTheOtherEnd()
    {
        _list.Init(Enumerable.Range(0, 50));
        // The height is 15 + 50 * 100 + 49 * 5 + 10 = 5270. Six rows reach into the window, and a
        // seventh is kept ready below it.
        Assert.Equal((5270, "0 1 2 3 4 5 6"), (_scroll.Content!.Height, Shown));
        var first = _list.ElementViews.First();
        _scroll.Content.AnchoredPosition = new Vector2(0, 15 + 105 * 2);
        _stage.Frame();
        Assert.Equal("2 3 4 5 6 7 8", Shown);
        Assert.Equal(8, _list.ElementViews.Last().Data);
        Assert.All(_list.ElementViews, row => Assert.Equal(_list.GetYPos(row.Data), row.Object.Rect!.AnchoredPosition.Y));
        _list.SetFocusAtLast();
        Assert.Equal("43 44 45 46 47 48 49", Shown);
        // From the end at 5270 - 600 = 4670 this goes back to 4355, which lies within row 41.
        _scroll.Content.AnchoredPosition -= new Vector2(0, 105 * 3);
        _stage.Frame();
        Assert.Equal("41 42 43 44 45 46 47", Shown);
        _list.SetFocus(0);
        Assert.Equal("0 1 2 3 4 5 6", Shown);
        Assert.Equal(7, _scroll.Content.Object.Children.Count);
        // The same row object is still in use after scrolling to the end and back, so it was
        // reused and not replaced.
        Assert.Contains(first, _list.ElementViews);
        Assert.Null(_list.GetVisibleElement(7));
        // Row 6 begins at 645, below the window's edge, but counts as visible because it has a
        // view.
        Assert.Equal(6, _list.GetVisibleElement(6)!.Data);
    }

    [Fact]
    public void TheLastOneMayStandAtTheTop()
    {
        // Bottom up, the last index takes the place at -15 and index 0 lies 49 steps further down.
        _list.Init(Enumerable.Range(0, 50), isTopDown: false);
        Assert.Equal("49 48 47 46 45 44 43", Shown);
        Assert.Equal((-15, -15 - 105 * 49 - 50), (_list.GetYPos(49), _list.GetYCenterPos(0)));
        _list.SetYCenter(_list.GetYCenterPos(20));
        Assert.Equal(_list.GetYCenterPos(20), _list.CenterYPos, 2);
    }

    [Fact]
    public void ItGlidesToARowUnlessThePlayerTakesOver()
    {
        _list.Init(Enumerable.Range(0, 50));
        _list.SetFocusGradually(30, 1);
        _stage.Play(0.5);
        Assert.InRange(_scroll.Content!.AnchoredPosition.Y, 1000, 2000);
        _stage.Play(0.6);
        // Row 30 does not stop at the upper edge: it begins at 3165, which is 215 below the final
        // position of 2950.
        Assert.Equal(15 + 105 * 28 - 5, _scroll.Content.AnchoredPosition.Y, 2);

        _list.Init(Enumerable.Range(100, 50)); // other data at the same place
        // Init keeps the scroll position, so the new data begins at index 27, that is 127.
        Assert.Equal("127 128 129 130 131 132 133", Shown);

        _list.SetFocusGradually(0, 1);
        _stage.Drag(Lists.Middle, Lists.Middle + new Vector2(0, 50));
        _stage.Play(2);
        // The glide would have reached row 0 by now; staying far from it shows that the drag ended
        // it.
        Assert.InRange(_scroll.Content.AnchoredPosition.Y, 1000, 4000);
    }

    [Fact]
    public void ATallerWindowGetsMoreRowsAndAReleasedListNone()
    {
        _list.Init(Enumerable.Range(0, 50));
        _list.SetFocusAtLast();
        // Setting the height alone is followed by a resize, after which the list has rows for 800:
        // eight that reach into the window and one more.
        _scroll.Object.Rect!.Height = 800;
        Interface.Resize(new Vector2(720, 1400), 1);
        Assert.Equal("41 42 43 44 45 46 47 48 49", Shown);
        _list.Release();
        _stage.Frame();
        // Neither scrolling nor RefreshAll may bring rows back or raise an error once the list is
        // released.
        _scroll.Content!.AnchoredPosition = Vector2.Zero;
        _stage.Frame();
        Assert.Equal(("", 0), (Shown, _scroll.Content.Object.Children.Count));
        _list.RefreshAll();
        Complaints.None(_stage.Errors);
    }
}
