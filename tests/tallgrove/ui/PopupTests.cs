/*
 * Checks PopupManager and PopupBase with small popups made for the purpose: their order on screen,
 * their callbacks, failing steps and being taken down at any moment. Box and its subclasses share
 * one view, BoxView, whose layout is written to a bundle before each test. Popups come from
 * Create, which does not show them, or from Showing, which waits until they are open. BoxContext
 * travels from the popup to its view and can make a chosen step throw or leave nothing to show.
 */
using System.Collections;

namespace Tallgrove.Tests.UI;

public sealed class PopupTests : IDisposable
{
    /// <summary>Views load on real time, which passes much more slowly than the stage's.</summary>
    private const double LoadLimit = 2000;

    private readonly Stage _stage = new();
    private readonly BoxContext _context = new();
    private string _story = "";

    /// <summary>
    /// Field initializers run before this body, so the stage is already there when the layout is
    /// written.
    /// </summary>
    public PopupTests() => BoxView.Write();

    public void Dispose() => _stage.Dispose();

    private static T Create<T>(BoxContext? context = null)
        where T : Box, new()
    {
        Assert.True(PopupManager.TryCreatePopup<T>(context ?? new BoxContext(), out var popup));
        return popup;
    }

    /// <summary>
    /// Skipping the animation does not skip the loading of the view, so the stage still has to be
    /// played until OnShow has set IsOpen.
    /// </summary>
    private T Showing<T>(BoxContext? context = null)
        where T : Box, new()
    {
        var popup = Create<T>(context);
        popup.Show(skipAnim: true);
        Assert.True(_stage.PlayUntil(() => popup.IsOpen, LoadLimit));
        return popup;
    }

    /// <summary>
    /// Adds s when told that the popup is shown and h when told that it is hidden; the expected
    /// stories below are sequences of these.
    /// </summary>
    private void Tell(Box popup, bool skipAnim = false) => popup.Show(skipAnim, () => _story += "s", () => _story += "h");

    [Fact]
    public void TheNewestLiesOnTopAndThoseAboveAGapMoveDown()
    {
        var (a, b, c, top) = (Showing<Box>(), Showing<Second>(), Showing<Third>(), Showing<Top>());
        // Ordinary popups are stacked in steps of 50 from 150, while the system popup lies apart
        // at 1500. The inner canvas keeps its own 7 on top of its popup's 250, which gives 257.
        Assert.Equal([150, 200, 250, 1500], new[] { a.Order, b.Order, c.Order, top.Order });
        Assert.Equal(257, c.InnerOrder);

        b.Hide(skipAnim: true);
        // c moves from 250 into the gap at 200, and the system popup stays where it is.
        Assert.Equal([150, 200, 1500], new[] { a.Order, c.Order, top.Order });

        var hidden = new List<IPopup>();
        PopupManager.OnHidePopup += hidden.Add;
        PopupManager.HideAllPopup();
        Assert.Equal([a, c, top], hidden);
        Assert.False(PopupManager.HasShowing);
    }

    /// <summary>Whoever sends him to a page opens another over it: the page must not come down on that.</summary>
    [Fact]
    public void WhoIsAskedLaterLiesOnTopOfWhoTakesLonger()
    {
        // quick has been open once, so its view is ready, while slow has yet to load. slow is
        // asked first and therefore gets 150, although it opens after quick.
        var (slow, quick) = (Create<Box>(), Showing<Second>());
        quick.Hide(skipAnim: true);
        slow.Show(skipAnim: true);
        quick.Show(skipAnim: true);
        Assert.Equal((false, true), (slow.IsOpen, quick.IsOpen));
        Assert.True(_stage.PlayUntil(() => slow.IsOpen, LoadLimit));
        Assert.Equal((150, 200), (slow.Order, quick.Order));
    }

    [Fact]
    public void WhoWaitsIsToldOnceWhateverHappens()
    {
        var popup = Create<Box>(_context);
        Tell(popup);
        Assert.Equal("", _story);
        popup.Hide(); // while its view still loads
        // Only h is told here. The s of this call is still owed and comes with the next opening,
        // which is why two follow at once.
        Assert.Equal("h", _story);

        Tell(popup); // waits for the same view
        Assert.True(_stage.PlayUntil(() => popup.IsOpen, LoadLimit));
        Assert.Equal("hss", _story);

        Tell(popup); // shows already
        popup.Hide();
        Assert.Equal("hsss", _story);
        Tell(popup); // still goes
        _stage.Play(1);
        // Four calls so far, hence four s and four h in all: each call is answered once for each
        // callback.
        Assert.Equal("hsssshhh", _story);

        _context.IsEmpty = true;
        Tell(popup, skipAnim: true);
        Assert.Equal("hsssshhhsh", _story);
        Assert.False(popup.IsShowing || PopupManager.HasShowing);
    }

    [Fact]
    public void WithNothingToShowItIsNotLeftAmongThoseThatShow()
    {
        var popup = Create<Box>(_context);
        // Loads the view without showing it, so what follows is not held up by loading.
        popup.EnsureHierarchy(_ => { });
        Assert.True(_stage.PlayUntil(() => popup.HasHierarchy, LoadLimit));
        Tell(popup);
        popup.Hide(); // before it was there
        _context.IsEmpty = true;
        Tell(popup);
        Assert.False(popup.IsShowing || popup.IsVisible || PopupManager.HasShowing);
    }

    [Fact]
    public void WithoutMotionAllIsDoneWhenTheCallReturns()
    {
        // The first round gets the view loaded. After that each call must finish by itself, as no
        // frame is played before the checks.
        var popup = Showing<Box>();
        popup.Hide(skipAnim: true);
        Assert.False(popup.IsShowing || PopupManager.HasShowing);
        Tell(popup, skipAnim: true);
        Assert.Equal("s", _story);
        popup.Hide(skipAnim: true);
        Assert.Equal("sh", _story);
    }

    [Theory]
    [InlineData("prepare")]
    [InlineData("refresh")]
    [InlineData("appear")]
    [InlineData("show")]
    [InlineData("disappear")]
    [InlineData("hide")]
    public void AFailingStepLeavesNothingHalfOpen(string step)
    {
        var popup = Create<Box>(_context);
        _context.FailsAt = step;
        Tell(popup);
        Assert.True(_stage.PlayUntil(() => _story != "", LoadLimit));
        // A failure while opening may already have closed the popup. The steps disappear and hide
        // are only reached by hiding it here.
        if (popup.IsShowing)
            popup.Hide();
        _stage.Play(1);

        Assert.Equal("sh", _story);
        Assert.False(popup.IsShowing || PopupManager.HasShowing);
        // Check throws with the step's name as its message, so the log must contain it.
        Assert.Contains(_stage.Errors, line => line.Contains(step));
    }

    [Fact]
    public void AListenerMayCloseWhatOpens()
    {
        var popup = Create<Box>();
        // Closes the popup from within the event that announces it. Its s is then not told, only
        // the h.
        PopupManager.OnShowPopup += shown => shown.Hide(skipAnim: true);
        Tell(popup);
        Assert.True(_stage.PlayUntil(() => _story != "", LoadLimit));
        Assert.False(popup.IsShowing || popup.IsVisible || PopupManager.HasShowing);
        Assert.Equal("h", _story);
    }

    [Fact]
    public void TheEndOfOnePopupDoesNotStopTheOthers()
    {
        var (other, popup) = (Showing<Second>(), Showing<Box>());
        // This popup is still on its way out when the other is destroyed; it must go on to tell
        // both s and h.
        other.Hide();
        PopupManager.DestroyPopup(ref popup!);
        Tell(other);
        _stage.Play(1);
        Assert.Equal("sh", _story);
        Assert.False(PopupManager.HasShowing);
        // Destroying a popup frees its kind, so another Box can be created, which is refused while
        // one exists.
        Showing<Box>();
    }

    [Fact]
    public void AViewCanBeTakenDownAtAnyMoment()
    {
        var popup = Create<Box>();
        // The frame counts reach different moments, from straight after the call to a second's
        // worth of frames later. Each time both callbacks must have been told when the call
        // returns.
        foreach (var frames in (ReadOnlySpan<int>)[0, 1, 3, 8, 60])
        {
            _story = "";
            Tell(popup);
            for (var i = 0; i < frames; i++)
                _stage.Frame();
            popup.DestoryHierarchy();
            Assert.Equal("sh", _story);
            Assert.False(popup.HasHierarchy || popup.IsShowing || PopupManager.HasShowing);
        }
        _stage.Play(1);
        // Played on first, so that a load which ends after its popup was taken down would show up
        // as a view left over.
        Assert.Empty(SceneObject.FindAll<BoxView>(includeInactive: true));
    }

    /// <summary>Features show, hide and take down popups whenever they like, also from what popups tell them.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void WhateverIsAskedOfThemAllGoInTheEnd(int seed)
    {
        var random = new Random(seed);
        Box[] popups = [Create<Box>(), Create<Second>(), Create<Third>(), Create<Top>()];
        // One counter for each call of Show, raised by its hide callback; at the end each must
        // stand at exactly 1.
        List<int> goodbyes = [];
        // Hiding may show the same popup again from within the event, in about one of eight cases.
        PopupManager.OnHidePopup += popup => Sometimes(() => Show((Box)popup));

        for (var round = 0; round < 400; round++)
        {
            var popup = popups[random.Next(4)];
            switch (random.Next(5))
            {
                case 0:
                    popup.Hide(skipAnim: random.Next(2) == 0);
                    break;
                case 1:
                    popup.DestoryHierarchy();
                    break;
                // Three of the five numbers end here, so showing is asked for more often than
                // hiding or taking down.
                default:
                    Show(popup);
                    break;
            }
            _stage.Play(random.NextDouble() * 0.1);
        }
        // Hiding can show others through the callbacks, so one pass may not be enough. Each pass
        // waits until whatever is showing is also visible before it hides it.
        for (var i = 0; i < 100 && popups.Any(static popup => popup.IsShowing); i++)
        {
            Assert.True(_stage.PlayUntil(() => popups.All(static popup => !popup.IsShowing || popup.IsVisible), LoadLimit));
            foreach (var popup in popups.Where(static popup => popup.IsShowing))
                popup.Hide();
            _stage.Play(0.5);
        }
        Assert.False(PopupManager.HasShowing);
        Assert.All(goodbyes, static count => Assert.Equal(1, count));

        void Show(Box popup)
        {
            // The index is kept for this call alone, so its callback raises its own counter
            // however many calls come in between.
            var place = goodbyes.Count;
            goodbyes.Add(0);
            popup.Show(
                random.Next(2) == 0,
                () => Sometimes(() => popups[random.Next(4)].Hide()),
                () =>
                {
                    goodbyes[place]++;
                    Sometimes(() => Show(popups[random.Next(4)]));
                }
            );
        }

        void Sometimes(Action act)
        {
            if (random.Next(8) == 0)
                act();
        }
    }

    [Fact]
    public void ThereIsOneOfEachKindAndAMissingViewIsNoEnd()
    {
        Create<Box>();
        // Refused because a Box exists already; the next line is refused for its missing context.
        Assert.False(PopupManager.TryCreatePopup<Box>(new BoxContext(), out _));
        Assert.False(PopupManager.TryCreatePopup<Second>(null, out _));

        // The view cannot be loaded, yet whoever waits is still told both s and h.
        Tell(Create<Lost>());
        Assert.True(_stage.PlayUntil(() => _story != "", LoadLimit));
        Assert.Equal("sh", _story);
        Assert.Contains("[Lost] Failed to load popup view prefab: UI/Popups/Nowhere", _stage.Errors);
    }
}

public enum BoxEvent
{
    Close,
}

public sealed class BoxContext : PopupContextBase
{
    public bool IsEmpty { get; set; }
    public string FailsAt { get; set; } = "";

    /// <summary>
    /// Throws when the popup or view reaches the step named in FailsAt. The steps pass names with
    /// text in them, so the empty default stops none.
    /// </summary>
    public void Check(string step)
    {
        if (step == FailsAt)
            throw new InvalidOperationException(step);
    }
}

/// <summary>
/// A popup that reports its steps to the context, so that a test can make any of them fail, and
/// shows its state through public properties.
/// </summary>
public class Box : PopupBase<BoxContext, BoxView, PopupViewEmptyContext, BoxEvent>
{
    public int Order => View.SortingOrder;
    public int InnerOrder => View.Object.Children[0].Get<Canvas>()!.Order;
    /// <summary>
    /// HasHierarchy is asked first, so View is only touched while there is one.
    /// </summary>
    public bool IsVisible => HasHierarchy && View.Object.ActiveInHierarchy;
    public bool IsOpen { get; private set; }

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        Context.Check("refresh");
        // The view reads this context when it appears and disappears, so it must be handed over
        // before either animation. Returning false for an empty context keeps the popup from
        // showing.
        View.Context = Context;
        return !Context.IsEmpty;
    }

    protected override void OnPrepareAppear(bool skipAnim) => Context.Check("prepare");

    protected override void OnShow(bool skipAnim)
    {
        // Set before the check, so that it changes even when this step is made to fail.
        IsOpen = true;
        Context.Check("show");
    }

    protected override void OnHide(bool skipAnim)
    {
        IsOpen = false;
        Context.Check("hide");
    }

    protected override void OnEvent(BoxEvent eventType, object? param) => Hide();
}

/// <summary>
/// Differs from Box only in type, which is enough because the manager allows one popup of each
/// type.
/// </summary>
public sealed class Second : Box;

public sealed class Third : Box;

public sealed class Top : Box
{
    public override bool IsSystemPopup => true;
}

public sealed class Lost : Box
{
    protected override string ViewPrefabPath => "UI/Popups/Nowhere";
}

public sealed class BoxView : PopupViewBase<PopupViewEmptyContext, BoxEvent>
{
    public BoxContext Context { get; set; } = null!;

    /// <summary>
    /// The folder has to exist before the file is written, and the bundle is opened last, when the
    /// layout is in it. The group's order of 7 is what InnerOrder shows added to that of the popup.
    /// </summary>
    public static void Write()
    {
        var folder = Path.Combine(Files.DataFolder, "bundle", "UI", "Popups");
        Directory.CreateDirectory(folder);
        File.WriteAllText(
            Path.Combine(folder, "BoxView.view.xml"),
            "<View class=\"BoxView\"><Canvas order=\"3\" overridesOrder=\"true\" /><Group order=\"7\" /></View>"
        );
        Assets.OpenBundle(Path.Combine(Files.DataFolder, "bundle"));
    }

    public override IEnumerator Co_Appear() => Move("appear");

    public override IEnumerator Co_Disappear() => Move("disappear");

    /// <summary>
    /// The check comes after a wait of 0.1 seconds, so a failure arises in the middle of the
    /// animation and not in the call that starts it.
    /// </summary>
    private IEnumerator Move(string name)
    {
        yield return CoroutineUtil.WaitForSeconds(0.1);
        Context.Check(name);
    }
}
