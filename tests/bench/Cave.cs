/*
 * Measures the friends' page and the list of travellers in a real window: memory allocated while
 * scrolling, the time to open again, cameras left running, and the time of a frame. Run is an
 * iterator, so each step happens only when the next figure is asked for, and the window lives
 * until the enumeration ends. The order matters, because each figure builds on the page that the
 * steps before it opened or closed.
 */
using System.Numerics;

namespace Tallgrove.Bench;

/// <summary>The page of the friends, with all who can join.</summary>
internal static class Cave
{
    private const int Frames = 60;
    private const int Step = 12;

    public static IEnumerable<Figure> Run()
    {
        using var window = Window.Open("Bench", new Vector2(720, 1280));
        Application.TargetFrameRate = 0;
        Tests.UI.Tables.Load();
        EffectPool.Init();
        IngameObjectPool.Init();
        UIPool.Init();
        Application.StartRoutine(ProgramLoader.Co_Load());
        while (!ProgramLoader.IsLoaded)
            window.Frame();
        foreach (var friend in StaticsAlly.GetAll())
            AllyManagementManager.TryAddAllyExp(friend.ID, 30, EEarnLocationType.free, null, -1, autoCollect: true, receipt: null);
        CombatStatToastViewManager.SetEnabled(true); // comes with the chapter
        // The result is dropped; only the frames are wanted, so that the start settles before
        // anything is measured.
        Measure.Thread(Frames, window.Frame);

        Open(window); // what the first time costs is measured in the running game, which has drawn much already
        // Taken on the open page as the base: if standing still costs 4000 bytes and scrolling
        // 4600, the figure is 600.
        var still = Measure.Allocated(Frames, window.Frame);
        yield return new Figure(
            "allocated in a second of scrolling, beyond one of standing still",
            Measure.Allocated(Frames, Scroll(window)) - still,
            "bytes",
            0
        );
        Close(window);
        yield return new Figure("the friends' page opens again", Open(window), "ms", 16);
        Close(window);
        // Counted after the page has closed, so a camera that still films into a picture shows up
        // here.
        yield return new Figure(
            "stages that are filmed while nobody looks",
            SceneObject.FindAll<Camera>().Count(static camera => camera.Enabled && camera.Picture != ""),
            "",
            0
        );
        ShowTravellers(window);
        yield return new Figure("scrolling through all who could travel: a frame", Measure.Thread(Frames, Scroll(window)), "ms", 16);
    }

    /// <summary>
    /// Each press needs the frames after it, for the next Find relies on the view that the press
    /// brings up.
    /// </summary>
    private static void ShowTravellers(Window window)
    {
        ExpeditionManager.DEV_ForceUnlockContent();
        ExpeditionManager.Loaded!.MarkPopupEntered();
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.Expedition);
        SceneObject.Find<ExpeditionBtnView>()!.Button!.Press();
        Measure.Thread(Frames, window.Frame);
        SceneObject.Find<ExpeditionRegionView>()!.BTN_Dispatch.Press();
        Measure.Thread(Frames, window.Frame);
    }

    private static double Open(Window window) => Measure.Opening(window, static () => AllyManagementManager.ShowView());

    private static void Close(Window window)
    {
        SceneObject.Find<TabView>()!.Onboarding_CloseButton.OnClick();
        Measure.Thread(Frames, window.Frame);
    }

    private static Action Scroll(Window window)
    {
        // The scroll view with the tallest content is taken for the list. It is sought before the
        // measuring starts, so the search is not counted.
        var list = SceneObject.FindAll<ScrollView>().MaxBy(static scroll => scroll.Content!.Height)!;
        var (step, longest) = (Step, list.Content!.Height - list.Object.Rect!.Height);
        return () =>
        {
            // Turns round at either end: with 1200 to scroll, 1194 + 12 would pass it, so the list
            // goes back to 1182.
            if (list.Content.AnchoredPosition.Y + step is var y && (y < 0 || y > longest))
                step = -step;
            list.Content.AnchoredPosition += new Vector2(0, step);
            window.Frame();
        };
    }
}
