/*
 * Measures one after another what the interface costs in time and memory. Run is an iterator, so a
 * figure is taken only when the caller asks for it. The memory of popups comes first, on a Stage
 * of its own that is disposed before the window opens; the later figures share that window and its
 * canvas. Tables, samples and crowd are made just before the figure that needs them, and Settle
 * lets the window come to rest in between, so the order of the steps matters.
 */
using System.Numerics;
using Corvane.Statics;
using Tallgrove.Common.Statics;
using Tallgrove.UI;

namespace Tallgrove.Bench;

/// <summary>What screens, popups and lists cost.</summary>
internal static class Screens
{
    private const int Images = 250, Texts = 150, Changing = 10;
    private const int Rows = 10_000, FewRows = 20;

    public static IEnumerable<Figure> Run()
    {
        yield return new Figure("kept after a popup has come and gone 1000 times, above ten", KeptByPopups() / 1e3, "kB", 1000);

        using var window = Window.Open("Bench", new Vector2(720, 1280));
        Application.TargetFrameRate = 0;
        var canvas = new SceneObject("Canvas");
        canvas.Add<Canvas>();
        Settle(window);
        // The bare canvas is timed before the crowd exists, because the figure below is the
        // difference between the two.
        var empty = Measure.Thread(60, window.Frame);
        var (crowd, labels) = MakeCrowd(canvas);
        Settle(window);
        var count = 0;
        var full = Measure.Thread(60, () =>
        {
            // Changes labels 0, 15, 30 and so on up to 135. The counter runs on from frame to
            // frame, so a label never gets the text it already has: the first shows 1, then 11,
            // then 21.
            for (var i = 0; i < Changing; i++)
                labels[i * Texts / Changing].Text = $"{++count % 1000}";
            window.Frame();
        });
        crowd.Destroy();
        yield return new Figure($"{Images + Texts} elements with {Texts} texts, {Changing} changing, above none", full - empty, "ms", 1.5);

        LoadTables();
        yield return new Figure("the heaviest popup opens for the first time: longest frame", LongestFrameOfPopup(window), "ms", 50);
        yield return new Figure("it opens again", LongestFrameOfPopup(window), "ms", 16);

        Assets.OpenBundle(Path.Combine(AppContext.BaseDirectory, "samples"));
        _ = Scroll(window, canvas, FewRows); // the first one loads its parts
        var few = Scroll(window, canvas, FewRows);
        var many = Scroll(window, canvas, Rows);
        // A ratio near 1 means that the number of rows does not matter.
        yield return new Figure($"scrolling {Rows} rows, against {FewRows}", many.Time / few.Time, "times", 1.2);
        yield return new Figure($"allocated in 60 frames in which {Rows} rows scroll", many.Allocated, "bytes", 0);
        yield return new Figure($"memory of {Rows} rows, above {FewRows}", (many.Kept - few.Kept) / 1e3, "kB", 200);
    }

    private static void LoadTables()
    {
        Helper.Init(new Parser());
        Helper.Load(static _ => { });
        DataBase.SetInitialized();
    }

    private static void Settle(Window window)
    {
        // At least 60 frames, and more for as long as the window is waiting; there is no upper
        // limit.
        for (var i = 0; i < 60 || window.IsWaiting; i++)
            window.Frame();
    }

    private static (SceneObject, List<Label>) MakeCrowd(SceneObject canvas)
    {
        var (crowd, sprite, labels) = (new SceneObject("Crowd", canvas), Assets.Load<Sprite>("Icons/Signs/Star"), new List<Label>());
        crowd.Add<RectTransform>();
        // Twenty in a row, 35 apart, with the rows 60 apart: element 45 stands in column 5 of row
        // 2, at (-158, -450).
        for (var i = 0; i < Images + Texts; i++)
        {
            var element = new SceneObject("Element", crowd);
            var rect = element.Add<RectTransform>();
            (rect.Width, rect.Height, rect.AnchoredPosition) = (34, 30, new Vector2(i % 20 * 35 - 333, i / 20 * 60 - 570));
            if (i < Images)
                element.Add<Image>().Sprite = sprite;
            else
                labels.Add(element.Add<Label>());
        }
        labels.ForEach(static label => label.Text = "123");
        return (crowd, labels);
    }

    private static double LongestFrameOfPopup(Window window)
    {
        var longest = 0.0;
        CommonGuideManager.ShowStepTutorialPopup(EStepTutorialType.EggPass);
        for (var i = 0; i < 60 || window.IsWaiting; i++)
        {
            var before = Measure.ThreadTime();
            window.Frame();
            longest = Math.Max(longest, Measure.ThreadTime() - before);
        }
        // Put away again, so that the next call measures an opening too.
        PopupManager.HideAllPopup();
        Settle(window);
        return longest;
    }

    private static double KeptByPopups()
    {
        using var stage = new Stage();
        LoadTables();
        // Ten rounds come first, so that whatever is loaded only once is already part of the
        // memory before.
        OpenAndClose(stage, 10);
        var before = GC.GetTotalMemory(forceFullCollection: true);
        OpenAndClose(stage, 990);
        return GC.GetTotalMemory(forceFullCollection: true) - before;
    }

    private static void OpenAndClose(Stage stage, int times)
    {
        const float Long = .1f; // fewer frames, and all motion is there
        for (; times > 0; times--)
        {
            CommonGuideManager.ShowStepTutorialPopup(EStepTutorialType.EggPass);
            // At least ten steps, and on until a popup shows, so that there is something to hide
            // in every round.
            for (var i = 0; i < 10 || !PopupManager.HasShowing; i++)
                stage.Frame(Long);
            PopupManager.HideAllPopup();
            for (var i = 0; i < 10; i++)
                stage.Frame(Long);
        }
    }

    private static (double Time, long Allocated, long Kept) Scroll(Window window, SceneObject canvas, int rows)
    {
        const float Distance = 900, Step = 15;
        // Taken before the page is copied, so that the difference holds the page, its list and its
        // rows.
        var before = GC.GetTotalMemory(forceFullCollection: true);
        var screen = Assets.Load<SceneObject>("Samples/LongList")!.Copy(canvas);
        var (list, scroll) = (screen.GetInChildren<CustomScrollView>()!, screen.GetInChildren<ScrollView>()!);
        // The rows are all zeros, and zero is the key of the one template.
        list.Init([.. new int[rows]], null, new() { [0] = Assets.Load<SceneObject>("Samples/Entry")!.Get<ScrollItemComponent>()! });
        Settle(window);

        var at = 0f;
        void Frame()
        {
            // The offset from the top falls from 900 to 0 and grows again by 15 a frame, so a
            // round takes 120 frames, just as many as are timed. Divided by the height that does
            // not fit the viewport, it becomes a share, and lists of any length move equally far.
            // The content must be taller than the viewport.
            at = (at + Step) % (2 * Distance);
            scroll.NormalisedPosition = new Vector2(0, 1 - MathF.Abs(at - Distance) / (scroll.Content!.Height - scroll.Viewport!.Height));
            window.Frame();
        }
        var time = Measure.Thread(120, Frame);
        var allocated = Measure.Allocated(60, Frame);
        // Counted while the page still stands; destroyed first, it would hardly show.
        var kept = GC.GetTotalMemory(forceFullCollection: true) - before;
        screen.Destroy();
        return (time, allocated, kept);
    }
}
