/*
 * Checks that a virtualized grid puts cards only into the cells near the window and takes them
 * back into a shared pool. The constructor builds a scroll view 300 wide, the pool and the bind
 * handlers, and MakeSection adds a grid of a given length to the content. Shown lists the indices
 * of the cards now standing in the content, while _made and _refreshed count created and refreshed
 * cards. Cells are 100 by 150, so a row holds three.
 */
using System.Numerics;

namespace Tallgrove.Tests.UI;

public sealed class VirtualizedGridTests : IDisposable
{
    private sealed class Card : SceneComponent, IVirtualizedItemView
    {
        public int ItemId { get; set; } = -1;
        public RectTransform RectTransform => Object.Rect!;

        /// <summary>
        /// A released card gets the id -1, so one that Shown still found would appear as -1001 and
        /// spoil the expected text.
        /// </summary>
        public void Release() => ItemId = -1;
    }

    private readonly Stage _stage = new();
    private readonly ScrollView _scroll;
    private readonly SectionViewPool _pool;
    private readonly VirtualizedGridBindHandlers _handlers;
    private int _made;
    private int _refreshed;

    public VirtualizedGridTests()
    {
        var canvas = new SceneObject("Canvas");
        canvas.Add<Canvas>();
        _scroll = Lists.MakeScroll(canvas, width: 300);
        _scroll.Content!.Object.Add<VerticalLayout>();
        _scroll.Content.Object.Add(new ContentFitter { FitsHeight = true });
        var root = new SceneObject("Pool");
        // Cards are created under this root, and because it is switched off they do not show while
        // they wait there.
        root.SetActive(false);
        _pool = new SectionViewPool(
            root,
            () =>
            {
                _made++;
                return Lists.MakeElement(new SceneObject("Card", root), 10, 10).Add<Card>();
            }
        );
        // Ids are the index plus 1000, so code that confuses an id with an index fails the tests.
        _handlers = new VirtualizedGridBindHandlers
        {
            ResolveItemIdByIndex = static index => 1000 + index,
            OnBindItem = static (view, index) => ((Card)view).ItemId = 1000 + index,
            OnRefreshItem = (_, _) => _refreshed++,
        };
    }

    public void Dispose() => _stage.Dispose();

    private VirtualizedGridSection MakeSection(int count)
    {
        var grid = Lists.MakeElement(new SceneObject("Grid", _scroll.Content!.Object), 300, 0).Add<GridLayout>();
        grid.CellSize = new Vector2(100, 150);
        grid.Object.Add(new ContentFitter { FitsHeight = true });
        var section = new VirtualizedGridSection(grid, null, _pool, _scroll.Viewport!);
        section.SetItemSlotCount(count, _handlers);
        // The frame lets the layout place the cells first. Culling compares their positions with
        // the window, so it has to come after.
        _stage.Frame();
        section.ApplyCullAfterLayout();
        return section;
    }

    private string Shown =>
        string.Join(
            ' ',
            _scroll.GetInChildren<VerticalLayout>()!.Object.GetAllInChildren<Card>().Select(static card => card.ItemId - 1000)
        );

    [Fact]
    public void CardsStandOnlyWhereTheyAreSeen()
    {
        var section = MakeSection(120);
        Assert.Equal("0 1 2 3 4 5 6 7 8 9 10 11", Shown);
        _scroll.Content!.AnchoredPosition = new Vector2(0, 150);
        _stage.Play(0.1);
        Assert.Equal("3 4 5 6 7 8 9 10 11 12 13 14", Shown);
        // Scrolling down by one row releases cards 0 to 2 and reuses them for 12 to 14. No card is
        // made beyond the first 12, and refreshes come to 12 + 3.
        Assert.Equal((12, 15), (_made, _refreshed));
        section.Refresh();
        Assert.Equal(27, _refreshed);
        // Id 1100 is index 100, which is in row 33 at three to a row, and its centre lies half a
        // cell below that row's top. The shell is found although no card stands in it.
        Assert.Equal(-150 * 33 - 75, section.FindShellByItemId(1100)!.Rect.AnchoredPosition.Y);
        Assert.Null(section.FindShellByItemId(100));
    }

    [Fact]
    public void AShorterListLetsItsCardsGo()
    {
        var section = MakeSection(10);
        section.SetItemSlotCount(4, _handlers);
        section.ApplyCullAfterLayout();
        _stage.Frame();
        Assert.Equal("0 1 2 3", Shown);
        section.ReleaseAllBindings();
        _pool.ReleaseAll();
        Assert.Equal("", Shown);
    }

    [Fact]
    public void SectionsShareTheirCards()
    {
        MakeSection(12);
        MakeSection(12);
        Assert.Equal("0 1 2 3 4 5 6 7 8 9 10 11", Shown);
        _scroll.Content!.AnchoredPosition = new Vector2(0, 300);
        _stage.Play(0.1);
        Assert.Equal("6 7 8 9 10 11 0 1 2 3 4 5", Shown);
        _scroll.Content.AnchoredPosition = new Vector2(0, 600);
        _stage.Play(0.1);
        // Twelve cells are four rows, 600 high, so the last scroll brings the second grid to the
        // top. Without sharing, the two grids would need 24 cards. Up to 18 allows for six made
        // before the first grid gives its own back.
        Assert.InRange(_made, 12, 18);
    }

    [Fact]
    public void AGridThatWasOffShowsItsCardsWhenItComes()
    {
        _scroll.Object.SetActive(false);
        MakeSection(12);
        _scroll.Object.SetActive(true);
        // The grid was culled while it was off, so the cards must come from the activation and
        // this frame, with no further call from the test.
        _stage.Frame();
        Assert.Equal("0 1 2 3 4 5 6 7 8 9 10 11", Shown);
    }
}
