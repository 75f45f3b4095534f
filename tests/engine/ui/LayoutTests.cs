/*
 * Checks where layout groups, fitters and layout elements put their children and how large they
 * make them. Line builds a group with three equal children, and Places runs a frame and lists the
 * active ones in child order; other tests call Interface.RebuildNow to lay out at once. Several
 * tests go on with the same group step by step, so an expected text also rests on the settings
 * made before it.
 */
using System.Numerics;
using static Corvane.Engine.Tests.Screen;

namespace Corvane.Engine.Tests;

public sealed class LayoutTests : IDisposable
{
    private readonly Screen _screen = new();

    public void Dispose() => _screen.Dispose();

    /// <summary>Three children of 50 x 20 in a row of 300 x 100 at 210 590.</summary>
    private T Line<T>()
        where T : LayoutGroup, new()
    {
        var line = Element<T>(_screen.Canvas, new Vector2(300, 100));
        for (var i = 0; i < 3; i++)
            Element(line.Object, new Vector2(50, 20));
        return line;
    }

    private string Places(LayoutGroup group)
    {
        _screen.Stage.Frame();
        return string.Join(", ", group.Object.Children.Where(child => child.ActiveSelf).Select(Place));
    }

    [Fact]
    public void ARowPlacesItsChildren()
    {
        var row = Line<HorizontalLayout>();
        row.Spacing = 10;
        row.Padding = new Vector4(5, 6, 7, 8);
        // Padding is left, top, right, bottom: 210 + 5 = 215 across and 690 - 6 - 20 = 664 up.
        Assert.Equal("215 664 50 20, 275 664 50 20, 335 664 50 20", Places(row));

        row.ChildAlign = new Vector2(1, 0);
        // Children and gaps take 170, so at the right they start at 510 - 7 - 170 = 333, and at
        // the bottom they stand on 590 + 8 = 598.
        Assert.Equal("333 598 50 20, 393 598 50 20, 453 598 50 20", Places(row));

        row.Padding = default;
        row.FillsWidth = true;
        // FillsWidth alone shares out the room without resizing: (300 - 2 * 10) / 3 = 93.3 each,
        // with the child at the right of its share, 210 + 93.3 - 50 = 253.3. With SetsWidth,
        // below, the children grow to their share.
        Assert.Equal("253.3 590 50 20, 356.7 590 50 20, 460 590 50 20", Places(row));

        row.SetsWidth = row.SetsHeight = row.FillsHeight = true;
        Assert.Equal("210 590 93.3 100, 313.3 590 93.3 100, 416.7 590 93.3 100", Places(row));
    }

    [Fact]
    public void AColumnGoesDown()
    {
        var column = Line<VerticalLayout>();
        column.Spacing = 5;
        column.ChildAlign = new Vector2(0.5f, 1);
        Assert.Equal("335 670 50 20, 335 645 50 20, 335 620 50 20", Places(column));
        column.IsReversed = true;
        // The block stays where it is; the first child now has the lowest place.
        Assert.Equal("335 620 50 20, 335 645 50 20, 335 670 50 20", Places(column));
    }

    /// <summary>
    /// Three cells of 100 with gaps of 10 need 320 of the 300 there are, so without a fixed count
    /// two stand in a row. A fixed number of rows fills downwards first. Cells may pass the group's
    /// lower edge at 590, as the one at 520 does.
    /// </summary>
    [Theory]
    [InlineData(0, 0, "210 640 100 50, 320 640 100 50, 210 580 100 50")]
    [InlineData(1, 0, "210 640 100 50, 210 580 100 50, 210 520 100 50")]
    [InlineData(0, 2, "210 640 100 50, 210 580 100 50, 320 640 100 50")]
    public void AGridHasCells(int columns, int rows, string places)
    {
        var grid = Line<GridLayout>();
        (grid.CellSize, grid.Spacing, grid.Columns, grid.Rows) = (new Vector2(100, 50), new Vector2(10), columns, rows);
        Assert.Equal(places, Places(grid));
    }

    [Fact]
    public void WhoIsGoneOffOrIgnoredTakesNoRoom()
    {
        var row = Line<HorizontalLayout>();
        // Taken now, as the indexes shift once a child is destroyed or moved.
        var (first, second, third) = (row.Object.Children[0], row.Object.Children[1], row.Object.Children[2]);
        first.SetActive(false);
        Assert.Equal("210 670 50 20, 260 670 50 20", Places(row));

        second.Destroy();
        Interface.RebuildNow(row.Object.Rect!);
        Assert.Equal("210 670 50 20", Place(third));

        first.SetActive(true);
        third.Add<LayoutElement>().IsIgnored = true;
        third.Rect!.AnchoredPosition = Vector2.Zero;
        // In front, third would push first to 260 if it still counted.
        third.SetAsFirstSibling();
        Interface.RebuildNow(row.Object.Rect!);
        Assert.Equal("210 670 50 20", Place(first));
    }

    [Fact]
    public void FittersGrowFromTheInside()
    {
        var outer = Element<VerticalLayout>(_screen.Canvas);
        outer.Padding = new Vector4(10);
        Fit(outer);
        var inner = Element<HorizontalLayout>(outer.Object);
        Fit(inner);
        var leaf = Element(inner.Object, new Vector2(30, 40));
        Element(inner.Object, new Vector2(20, 10));
        Interface.RebuildNow(outer.Object.Rect!);
        // The leaves make 30 + 20 = 50 by 40, and padding of 10 all round makes 70 x 60, so the
        // inner size has to be settled before the outer one.
        Assert.Equal("325 610 70 60", Place(outer.Object));
        Assert.Equal("335 620 50 40", Place(inner.Object));

        leaf.Rect!.Width = 130;
        Interface.RebuildNow(outer.Object.Rect!);
        Assert.Equal("275 610 170 60", Place(outer.Object));

        outer.Object.SetActive(false);
        leaf.Rect.Width = 30;
        // RebuildNow lays out a group that is switched off, too.
        Interface.RebuildNow(outer.Object.Rect!);
        Assert.Equal("325 610 70 60", Place(outer.Object));

        static void Fit(LayoutGroup group)
        {
            var fitter = group.Object.Add<ContentFitter>();
            fitter.FitsWidth = fitter.FitsHeight = true;
        }
    }

    [Fact]
    public void ATextThatBreaksIsNoWiderThanItsLines()
    {
        var text = Element<Label>(_screen.Canvas);
        var fitter = text.Object.Add<ContentFitter>();
        (text.Text, fitter.FitsWidth, fitter.FitsHeight, fitter.Most) = ("Say hello to Granny Fern", true, true, new Vector2(280, 0));
        Interface.RebuildNow(text.Object.Rect!);
        Assert.InRange(text.Object.Rect!.Width, 100, 200);
        // Line counts from 0. The text breaks at 280, yet the width has to shrink to that of its
        // longer line.
        Assert.Equal(2, text.Glyphs[^1].Line + 1);
    }

    [Fact]
    public void ElementsSayWhatTheyWant()
    {
        var row = Line<HorizontalLayout>();
        row.SetsWidth = true;
        var (first, second) = (row.Object.Children[0].Add<LayoutElement>(), row.Object.Children[1].Add<LayoutElement>());
        first.Preferred = new Vector2(80, -1);
        second.Flexible = new Vector2(1, -1);
        // The first gets its 80 and the flexible second the other 220; the third states no wish
        // and gets 0.
        Assert.Equal("210 670 80 20, 290 670 220 20, 510 670 0 20", Places(row));

        row.Object.Rect!.Width = 60;
        first.Least = new Vector2(50, -1);
        // 60 lies between the least 50 and the preferred 80 of the first, so it takes all of it.
        Assert.Equal("330 670 60 20, 390 670 0 20, 390 670 0 20", Places(row));
    }

    private sealed class Ear : SceneComponent
    {
        public int Heard;

        /// <summary>
        /// Asks for a layout from within the call, which would go round without end if that were
        /// reported as a new size again.
        /// </summary>
        protected override void OnRectChanged()
        {
            Heard++;
            Interface.RebuildNow(Object.Rect!); // as lists do that make more rows
        }
    }

    [Fact]
    public void WhoListensHearsOfANewSizeOnce()
    {
        var ear = Element<Ear>(_screen.Canvas);
        _screen.Stage.Frame();
        ear.Heard = 0;
        ear.Object.Rect!.Width = 5;
        ear.Object.Rect.Height = 5;
        ear.Object.Rect.AnchoredPosition = new Vector2(5);
        _screen.Stage.Frame();
        _screen.Stage.Frame();
        Assert.Equal(1, ear.Heard);
    }
}
