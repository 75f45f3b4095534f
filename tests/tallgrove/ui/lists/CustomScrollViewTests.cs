/*
 * Checks CustomScrollView and the layout arithmetic of CustomScrollViewUtility behind it. The
 * constructor puts the list on a scroll view 600 high, and Init fills it with items of type 0, 100
 * high, and type 1, 50 high. Tests then edit, scroll, tap or drag, and compare Shown, which lists
 * the data of active cells from top to bottom with the depth of their centres. Scrolling by hand
 * takes effect with the next frame, while edits through the list show at once.
 */
using System.Numerics;

namespace Tallgrove.Tests.UI;

public sealed class CustomScrollViewTests : IDisposable
{
    private sealed class Cell : SceneComponent, IScrollItemView
    {
        public object? Data;

        /// <summary>
        /// A cell given "tall" changes its own height while it is being filled, so the list learns
        /// its real size only after placing it.
        /// </summary>
        public void UpdateData(int dataIndex, object? data)
        {
            Data = data;
            if (data is "tall")
                Object.Rect!.Height = 200;
        }
    }

    private readonly Stage _stage = new();
    private readonly SceneObject _canvas = new("Canvas");
    private readonly CustomScrollView _list;
    private readonly ScrollView _scroll;
    private string _story = "";

    public CustomScrollViewTests()
    {
        _canvas.Add<Canvas>();
        _scroll = Lists.MakeScroll(_canvas);
        _list = _scroll.Object.Add<CustomScrollView>();
    }

    public void Dispose() => _stage.Dispose();

    /// <summary>
    /// Without a data function each item's data is its own index, which makes the order in Shown
    /// easy to read.
    /// </summary>
    private void Init(List<int> types, Func<int, object?>? data = null) =>
        _list.Init(types, data ?? (static index => index), new() { [0] = MakeCell(100), [1] = MakeCell(50) });

    private static ScrollItemComponent MakeCell(float height)
    {
        var cell = Lists.MakeTemplate<ScrollItemComponent>(200, height);
        cell.Object.Add<Cell>();
        return cell;
    }

    /// <summary>Data and depth of what is seen.</summary>
    private string Shown =>
        string.Join(
            ' ',
            _scroll
                .Content!.Object.Children.Where(static cell => cell.ActiveSelf)
                .OrderByDescending(static cell => cell.Rect!.AnchoredPosition.Y)
                .Select(static cell => FormattableString.Invariant($"{cell.Get<Cell>()!.Data}@{-cell.Rect!.AnchoredPosition.Y:0}"))
        );

    /// <summary>
    /// Positions are centres, and the first item is centred in the window: 400 / 2 = 200. The next
    /// follow at 200 + 50 + 10 + 25 = 285 and 285 + 25 + 10 + 50 = 370, and the length of 570
    /// leaves 150 free at both ends. In the grid a row is as high as its highest item, so the
    /// second row is at 200 + 50 + 10 + 50 = 310. Its lone item is centred under the two columns,
    /// also when these stand at the left edge.
    /// </summary>
    [Theory]
    [InlineData(false, 0, "0:-200 0:-285 0:-370", 570)]
    [InlineData(false, -1, "-200:-200 -200:-285 -200:-370", 570)]
    [InlineData(true, 0, "-55:-200 55:-200 0:-310", 510)]
    [InlineData(true, -1, "-200:-200 -90:-200 -145:-310", 510)]
    public void Places(bool isGrid, int align, string expected, float length)
    {
        var config = new ScrollLayoutConfig
        {
            ScrollAxisItemSize = 100,
            CrossAxisItemSize = 100,
            PrimarySpacing = 10,
            SecondarySpacing = 10,
            IsGridMode = isGrid,
            GridColumnCount = 2,
            CrossAxisAlignment = (ECrossAxisAlignment)(align + 1),
            ViewportCrossAxisSize = 500,
            ViewportScrollAxisSize = 400,
        };
        var sizes = MakeSizes(new(100, 100), new(100, 50), new(100, 100));
        List<ScrollRun> rows = [];
        CustomScrollViewUtility.CalculateRows(rows, sizes, config);
        var places = Enumerable.Range(0, 3).Select(i => CustomScrollViewUtility.CalculateItemPosition(i, rows, sizes, config));
        Assert.Equal(expected, string.Join(' ', places.Select(place => $"{place.X}:{place.Y}")));
        Assert.Equal(new Vector2(500, length), CustomScrollViewUtility.CalculateTotalContentSize(1, rows, sizes, config));
    }

    /// <summary>
    /// The first two items fill the width exactly, 100 + 10 + 100 = 210, and still share a row. The
    /// third is wider than the window and gets a row of its own, not none.
    /// </summary>
    [Fact]
    public void ARowTakesWhatFits()
    {
        var config = new ScrollLayoutConfig
        {
            ScrollAxisItemSize = 10,
            SecondarySpacing = 10,
            IsDynamicColumnMode = true,
            ViewportCrossAxisSize = 210,
        };
        List<ScrollRun> rows = [];
        CustomScrollViewUtility.CalculateRows(rows, MakeSizes(new(100, 10), new(100, 10), new(300, 10), new(50, 10)), config);
        Assert.Equal(
            "0 2, 2 1, 3 1",
            string.Join(
                ", ",
                rows.SelectMany(static run => Enumerable.Range(0, run.Count).Select(place => run[place]))
                    .Select(static row => $"{row.First} {row.Columns}")
            )
        );
    }

    /// <summary>
    /// Sizes belong to types, not to items, so each item gets a type of its own here to have its
    /// own size.
    /// </summary>
    private static ScrollSizes MakeSizes(params Vector2[] all)
    {
        var sizes = new ScrollSizes([.. Enumerable.Range(0, all.Length)]);
        for (var i = 0; i < all.Length; i++)
            sizes.SetType(i, all[i]);
        return sizes;
    }

    [Fact]
    public void TenThousandRowsCostWhatTwentyCost()
    {
        Init([.. Enumerable.Repeat(0, 20)]);
        _stage.Frame();
        var few = _scroll.Content!.Object.Children.Count;
        // The data function returns null because boxing an index would allocate and spoil the
        // count of zero below.
        Init([.. Enumerable.Range(0, 10000).Select(static i => i % 2)], static _ => null);
        // Cells are made and filled before measuring, so that the loop shows the cost of scrolling
        // alone.
        _stage.Play(0.1);
        var before = GC.GetTotalMemory(true);
        Assert.Equal(
            0,
            Allocations.Of(() =>
            {
                // Items take 85 on average with their spacing, so a step of 130 brings new ones
                // into the window and forces cells to be reused.
                for (var i = 0; i < 20; i++)
                {
                    _scroll.Content!.AnchoredPosition += new Vector2(0, 130);
                    _stage.Frame();
                }
            })
        );
        Assert.InRange(_scroll.Content!.Object.Children.Count, few, few * 4); // twice as many fit, of two kinds
        Assert.InRange(GC.GetTotalMemory(true) - before, -100_000, 100_000);
        _list.ScrollToBottom();
        Assert.InRange(_list.VisibleItemCount, 3, 8);
    }

    [Fact]
    public void EditsAreSeenAtOnce()
    {
        List<string> data = ["a", "b", "c"];
        Init([0, 1, 0], index => data[index]);
        Assert.Equal("a@300 b@385 c@470", Shown);
        // The data changes before the list is told, because the list asks for it during the call.
        data.Insert(1, "new");
        _list.InsertItem(1, 1);
        Assert.Equal("a@300 new@385 b@445 c@530", Shown);
        data.RemoveAt(0);
        _list.RemoveItem(0);
        Assert.Equal("new@300 b@360 c@445", Shown);
        data.Add("tall");
        _list.AddItem(0);
        // The new cell is first placed as 100 high. The frame lets the list measure 200 and move
        // the centre to 445 + 50 + 10 + 100 = 605.
        _stage.Frame();
        Assert.Equal("new@300 b@360 c@445 tall@605", Shown);
        // Both calls are refused and leave the count at 4, so the data gets no new entry either.
        _list.InsertItem(9, 0);
        _list.AddItem(7);
        Assert.Equal(4, _list.TotalItemCount);
        Assert.Equal("[InfiniteScrollView] 범위를 벗어난 인덱스: 9 (0~4)", _stage.Warnings.Single());
        Assert.Equal("[InfiniteScrollView] ItemType 7의 프리팹이 등록되지 않았습니다.", _stage.Errors.Single());
        _list.RegisterTemplate(7, MakeCell(70));
        data.Add("later");
        _list.AddItem(7);
        _list.ScrollToBottom();
        Assert.Contains("later", Shown);
        _list.ClearAll();
        Assert.Equal(("", 0), (Shown, _list.VisibleItemCount));
    }

    [Fact]
    public void WhatGrowsMovesTheRest()
    {
        Init([0, 0, 0]);
        _scroll.Content!.Object.Children.First(static cell => cell.Get<Cell>()!.Data is 0).Rect!.Height = 200;
        // The first item stays centred at 300 while the next moves to 300 + 100 + 10 + 50 = 460.
        _stage.Frame();
        Assert.Equal("0@300 1@460 2@570", Shown);
    }

    [Fact]
    public void ItTellsWhatHappens()
    {
        // Handlers are attached before Init so that the first items to appear are reported too.
        _list.OnItemBecameVisible += index => _story += $"+{index}";
        _list.OnItemBecameInvisible += index => _story += $"-{index}";
        _list.OnItemClicked += index => _story += $"!{index}";
        _list.OnScrollStarted += () => _story += "(";
        _list.OnScrollEnded += () => _story += ")";
        Init([.. Enumerable.Repeat(0, 100)]);
        _stage.Play(0.1);
        Assert.Equal("+0+1+2+3", _story);
        _story = "";
        _stage.Tap(Lists.Middle);
        // The window now covers 440 to 1040. Item 1 still reaches down to 460 and stays visible,
        // while item 7 begins at 1020 and just comes in.
        _scroll.Content!.AnchoredPosition = new Vector2(0, 440);
        _stage.Play(0.1);
        Assert.Equal("!0(-0+4+5+6+7)", _story);
    }

    /// <summary>
    /// Items are 110 apart, so 90 is nearest to item 1 and 350 to item 3. Pulling beyond the start
    /// returns to item 0.
    /// </summary>
    [Theory]
    [InlineData(90, 1)]
    [InlineData(350, 3)]
    [InlineData(-200, 0)]
    public void TheNearestComesToTheMiddle(float way, int index)
    {
        _list._enableSnap = true;
        Init([.. Enumerable.Repeat(0, 20)]);
        _stage.Frame();
        _stage.Drag(Lists.Middle, Lists.Middle + new Vector2(0, way));
        _stage.Play(1);
        Assert.Equal(110 * index, _scroll.Content!.AnchoredPosition.Y, 2);
        _list.ScrollToIndex(5, animated: true);
        _stage.Play(0.1);
        Assert.NotEqual(550, _scroll.Content.AnchoredPosition.Y, 2);
        _stage.Play(0.3);
        Assert.Equal(550, _scroll.Content.AnchoredPosition.Y, 2);
    }

    [Fact]
    public void ALoopBeginsAnewWithoutEnd()
    {
        _list._enableDynamicContentExpansion = true;
        Init([0, 0, 0, 0, 0]);
        for (var i = 0; i < 100; i++)
        {
            _scroll.Content!.AnchoredPosition += new Vector2(0, 55);
            _stage.Frame();
        }
        // After 100 steps of 55 the window begins at 5500. The depth goes on growing while the
        // data repeats: the centre at 5800 is place (5800 - 300) / 110 = 50, and 50 % 5 = 0.
        Assert.Equal("2@5470 3@5580 4@5690 0@5800 1@5910 2@6020 3@6130", Shown);
    }

    [Theory]
    [InlineData(0, 100)]
    [InlineData(100, 0)]
    public void WhatCannotBeShownIsNamed(float width, int templates)
    {
        var broken = _scroll.Object.Add(new CustomScrollView { _defaultItemWidth = width }) as CustomScrollView;
        broken!.Init([0], null, templates == 0 ? [] : new() { [0] = MakeCell(100) });
        Assert.Single(_stage.Warnings);
        // An Init that was refused with a warning leaves the list as if it had not been called, so
        // adding an item is an error.
        broken.AddItem(0);
        Assert.Equal("[InfiniteScrollView] Init() 호출이 필요합니다.", _stage.Errors.Last());
    }
}
