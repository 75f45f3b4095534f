/*
 * Drives the two snapping card lists, SnapScrollView and SnapScrollViewV2, with simulated drags,
 * wheel turns and direct calls on a test stage. Show builds the list and writes its events into
 * _story: "(" for a scroll that begins, the page number for a change of page and ")" for the end,
 * so one string checks both the events and their order. PlaceOf reads how far the content has
 * moved. Cards are 300 wide with gaps of 20, so page n rests at 320 * n.
 */
using System.Numerics;

namespace Tallgrove.Tests.UI;

public sealed class SnapScrollTests : IDisposable
{
    private readonly Stage _stage = new();
    private readonly SceneObject _canvas = new("Canvas");
    private string _story = "";

    public SnapScrollTests() => _canvas.Add<Canvas>();

    public void Dispose() => _stage.Dispose();

    /// <summary>Five cards of 300 in a window of 400, one of them switched off.</summary>
    private T Show<T>()
        where T : SnapScroll, new()
    {
        var scroll = Lists.MakeScroll(_canvas, isHorizontal: true, width: 400);
        // The padding of 50 is half of what a 300 card leaves free in the 400 window, so page 0 is
        // centred at offset 0. Four visible cards make the content 50 + 4 * 300 + 3 * 20 + 50 =
        // 1360 wide, and the furthest offset is 1360 - 400 = 960, which is page 3.
        var line = scroll.Content!.Object.Add<HorizontalLayout>();
        (line.Spacing, line.Padding) = (20, new Vector4(50, 0, 50, 0));
        scroll.Content.Object.Add(new ContentFitter { FitsWidth = true });
        for (var i = 0; i < 5; i++)
            Lists.MakeElement(new SceneObject("Card", scroll.Content.Object), 300, 600).SetActive(i != 4);
        var snap = scroll.Object.Add<T>();
        snap.RTF_Item = scroll.Content.Object.Children[0].Rect;
        snap.Init();
        snap.ResetItemNormals();
        // The handlers are attached after Init and ResetItemNormals, so nothing raised during
        // set-up gets into _story.
        snap.OnBeginScrollEvent += () => _story += "(";
        snap.OnEndedScrollEvent += () => _story += ")";
        snap.OnChangeItemIndexEvent += index => _story += index;
        return snap;
    }

    /// <summary>
    /// The content moves to the left as the list advances, so the sign is turned to give 320 for
    /// page 1 instead of -320.
    /// </summary>
    private static float PlaceOf(SnapScroll snap) => -snap.Get<ScrollView>()!.Content!.AnchoredPosition.X;

    /// <summary>
    /// Half a page is 160. A slow drag of 180 passes it and turns the page, while a slow one of 100
    /// falls back. The same 100 in 0.05 seconds turns it by speed, and a fast 190 still moves one
    /// page. Dragging right on page 0 has nowhere to go, so the story has no number.
    /// </summary>
    [Theory]
    [InlineData(-100, 0.05, 1, "(1)")] // a swipe
    [InlineData(-190, 0.05, 1, "(1)")]
    [InlineData(100, 0.05, 0, "()")]
    [InlineData(-180, 2, 1, "(1)")] // slowly
    [InlineData(-100, 2, 0, "()")]
    public void OnePageAtATime(float way, double seconds, int index, string story)
    {
        var snap = Show<SnapScrollViewV2>();
        Assert.Equal(4, snap.TotalItemCount);
        // With the time scale at 0 the page can come to rest only if the snap does not depend on
        // scaled time.
        Time.Scale = 0; // a popup is open
        _stage.Drag(Lists.Middle, Lists.Middle + new Vector2(way, 5), seconds);
        _stage.Play(0.3);
        Assert.Equal((index, story), (snap.ItemIndex, _story));
        Assert.Equal(320 * index, PlaceOf(snap), 2);
    }

    [Fact]
    public void MeasuringStopsNothing()
    {
        var snap = Show<SnapScrollViewV2>();
        snap.GoItemPos(1, immediate: false);
        _stage.Play(0.05);
        snap.ResetItemNormals();
        _stage.Play(0.5);
        // A move started by code raises no "(", but it does report its page and its end, even
        // though it was measured again on the way.
        Assert.Equal((1, "1)"), (snap.ItemIndex, _story));

        snap.GoItemPos(0, immediate: true);
        snap.OnChangeItemIndexEvent += _ => snap.ResetItemNormals(); // as a shop that fills its page anew
        _stage.Drag(Lists.Middle, Lists.Middle + new Vector2(-180, 0), 2);
        _stage.Frame();
        // One frame after release at about 180 the content must still be travelling. A measurement
        // that jumped to the page would already read 320.
        Assert.InRange(PlaceOf(snap), 150, 300);
        _stage.Play(0.5);
        Assert.Equal((1, 320f), (snap.ItemIndex, MathF.Round(PlaceOf(snap))));
    }

    [Fact]
    public void TheWheelTurnsAPage()
    {
        var snap = Show<SnapScrollViewV2>();
        _stage.Hand.Move(Lists.Middle);
        foreach (var (turn, index) in (ReadOnlySpan<(float, int)>)[(-1, 1), (-1, 2), (1, 1), (1, 0), (1, 0)])
        {
            _stage.Hand.Wheel = new Vector2(0, turn);
            _stage.Frame();
            // The wheel is cleared after one frame, or the frames played next would see the same
            // turn again.
            _stage.Hand.Wheel = default;
            _stage.Play(0.4);
            Assert.Equal((index, 320 * index), (snap.ItemIndex, (int)MathF.Round(PlaceOf(snap))));
        }
    }

    [Fact]
    public void TheOlderOneCoastsOverSeveral()
    {
        var snap = Show<SnapScrollView>();
        _stage.Drag(Lists.Middle + new Vector2(150, 0), Lists.Middle - new Vector2(150, 0), 0.1);
        _stage.Play(3);
        Assert.Equal(3, snap.ItemIndex);
        Assert.Equal(960, PlaceOf(snap), 2);
        // The coast passes pages 1 and 2, but the one number in the story is the page where it
        // stops.
        Assert.Equal("(3)", _story);
        snap.GoItemPos(1, immediate: true);
        _stage.Play(1);
        Assert.Equal("(3)1", _story);

        _stage.Drag(Lists.Middle, Lists.Middle - new Vector2(100, 0), 0.1);
        snap.Object.SetActive(false); // closed while it coasts
        snap.Object.SetActive(true);
        Assert.Equal(320 * snap.ItemIndex, PlaceOf(snap), 2);
    }

    [Fact]
    public void ItGoesWhereItIsSent()
    {
        var snap = Show<SnapScrollViewV2>();
        snap.GoItemPos(4, true);
        snap.GoItemPos(2, true);
        // Pages 0 to 3 exist, so the request for page 4 leaves no trace in the story.
        Assert.Equal((640, "2"), (PlaceOf(snap), _story));
        snap.GoItemPos(0, false);
        _stage.Play(0.1);
        snap.Object.SetActive(false); // closed on its way
        snap.Object.SetActive(true);
        Assert.Equal(320 * snap.ItemIndex, PlaceOf(snap), 2);
        Assert.False(snap.IsAnimating);

        snap.GoItemPos(3, true);
        foreach (var card in snap.Get<ScrollView>()!.Content!.Object.Children.Skip(2))
            card.SetActive(false);
        snap.ResetItemNormals(); // the card in the middle has gone
        // Two cards remain, so page 3 is gone and the index falls back to the last one, 1, with
        // the content placed to match.
        Assert.Equal((1, 320), (snap.ItemIndex, PlaceOf(snap)));

        _story = "";
        snap.DragLock = true;
        var place = PlaceOf(snap);
        _stage.Drag(Lists.Middle, Lists.Middle + new Vector2(100, 0));
        Assert.Equal((place, ""), (PlaceOf(snap), _story));
    }
}
