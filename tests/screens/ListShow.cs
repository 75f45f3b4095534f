/*
 * Shows the scrolling lists with made-up rows and swipes through them, to picture how they reuse
 * and cull their cells. Play first fills one long list, then a page with a carousel, a strip and
 * grids. Entry and Card are the small views that the lists bind to an index; both take their signs
 * from s_icons, so what a cell shows follows from its index alone.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>Ten thousand rows, a carousel, a strip with a focus, and a grid in two sections.</summary>
internal static class ListShow
{
    private static readonly string[] s_icons = ["Heart", "Clock", "Gift", "Crown", "Trophy", "Target", "Flag", "Star"];

    /// <summary>
    /// The index wraps around the eight names, so 10 gives number 2, the gift.
    /// </summary>
    private static Sprite Icon(int index) => Assets.Load<Sprite>($"Icons/Signs/{s_icons[index % s_icons.Length]}")!;

    public static IEnumerator Play(Studio studio)
    {
        var list = studio.Show("Samples/LongList").GetInChildren<CustomScrollView>()!;
        // Each row gets the key of its cell: 1, a heading, for rows 0, 10, 20 and so on, and 0, an
        // entry, for the rest. Both keys must be in the dictionary below.
        list.Init(
            [.. Enumerable.Range(0, 10_000).Select(static i => i % 10 == 0 ? 1 : 0)],
            null,
            new() { [0] = MakeCell("Samples/Entry"), [1] = MakeCell("Samples/Heading") }
        );
        yield return studio.Shoot("lists-top");
        yield return Swipe(studio, new Vector2(360, 400), new Vector2(360, 1000));
        yield return studio.Shoot("lists-swiped", frames: 5);
        list.ScrollToIndex(5000);
        yield return studio.Shoot("lists-middle");

        var page = studio.Show("Samples/Pages");
        var carousel = page.GetInChildren<SnapScrollViewV2>()!;
        carousel.Init();
        carousel.ResetItemNormals();
        // Forty zeros stand for forty rows of the one cell kind 0.
        page.GetInChildren<CustomScrollView>()!.Init([.. new int[40]], null, new() { [0] = MakeCell("Samples/Sign") });
        // One pool serves the grids of the page together; its maker copies a card under the page
        // and adds the Card that the binding below casts to.
        var pool = new SectionViewPool(page, () => Assets.Load<SceneObject>("UI/CharacterCard")!.Copy(page).Add<Card>());
        foreach (var grid in page.GetAllInChildren<GridLayout>())
        {
            var section = new VirtualizedGridSection(grid, null, pool, grid.GetInParents<ScrollView>()!.Viewport!);
            section.SetItemSlotCount(30, new VirtualizedGridBindHandlers { OnBindItem = static (card, index) => ((Card)card).Show(index) });
            section.ApplyCullAfterLayout();
        }
        yield return studio.Shoot("lists-pages");
        // The swipes go sideways at two heights and then along the page, so that the parts are
        // moved one by one before the last picture.
        yield return Swipe(studio, new Vector2(500, 1000), new Vector2(300, 1000));
        yield return Swipe(studio, new Vector2(500, 680), new Vector2(200, 680));
        yield return Swipe(studio, new Vector2(360, 100), new Vector2(360, 500));
        yield return studio.Shoot("lists-pages-swiped");
    }

    private static ScrollItemComponent MakeCell(string layout)
    {
        var template = Assets.Load<SceneObject>(layout)!;
        // Entry is put on the loaded layout itself, and only if it is missing, so using a layout
        // again does not add a second one.
        template.GetOrAdd<Entry>();
        return template.Get<ScrollItemComponent>()!;
    }

    private static IEnumerator Swipe(Studio studio, Vector2 from, Vector2 to)
    {
        studio.Hand.Move(from);
        studio.Hand.Press();
        for (var i = 0; i <= 8; i++)
        {
            // Nine moves, one in each frame, lead from the start to the end. Dividing by 8f keeps
            // the fractions; whole numbers would stay at the start until the last step.
            studio.Hand.Move(Vector2.Lerp(from, to, i / 8f));
            yield return null;
        }
        studio.Hand.Release();
        yield return null;
    }

    private sealed class Entry : SceneComponent, IScrollItemView
    {
        public void UpdateData(int dataIndex, object? data)
        {
            // Row 0 reads "No. 1", as the numbers start at one; labels with another name get the
            // name of the sign. Hidden labels are filled too.
            foreach (var label in Object.GetAllInChildren<Label>(includeInactive: true))
                label.Text = label.Name == "TMP_Name" ? $"No. {dataIndex + 1}" : s_icons[dataIndex % s_icons.Length];
            if (Object.GetAllInChildren<Image>(includeInactive: true).Find(static image => image.Name == "IMG_Icon") is { } icon)
                icon.Sprite = Icon(dataIndex);
        }
    }

    private sealed class Card : SceneComponent, IVirtualizedItemView
    {
        public int ItemId { get; private set; }
        public RectTransform RectTransform => Object.Rect!;

        /// <summary>
        /// Nothing has to be given back, because Show overwrites the number and the card at the
        /// next binding.
        /// </summary>
        public void Release() { }

        public void Show(int index)
        {
            ItemId = index;
            // The rarities run from 1 to 6 and begin again: index 5 gives 6, and index 6 gives 1.
            Get<CharacterCard>()!.SetCard((EAllyRarityType)(index % 6 + 1), Icon(index));
        }
    }
}
