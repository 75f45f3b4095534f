/*
 * Drives TabViewManager through its public calls and through taps on the strip of tabs it shows.
 * Register gives tabs an open and a close callback that write to _story, and two conditions that
 * read _closed and _dotted. Page is a popup that brings its strip along as it appears, and checks
 * the two together under hasty presses. Other tests cover the announcement of new tabs, the saved
 * document and the order of the table. The constructor loads the tables and registers _document,
 * the instance in which tests look for what has been noted about a tab.
 */
using System.Numerics;
using System.Text;
using static Tallgrove.Game.ETabContentType;

namespace Tallgrove.Tests.UI;

public sealed class TabTests : IDisposable
{
    private readonly Stage _stage = new();
    private readonly TabViewCinematicSaveData _document = new();
    /// <summary>
    /// The conditions look these sets up when they are called, so a test may change them after
    /// Register.
    /// </summary>
    private readonly HashSet<ETabContentType> _closed = [];
    private readonly HashSet<ETabContentType> _dotted = [];
    private string _story = "";

    public TabTests()
    {
        Tables.Load();
        SaveDataManager.TryRegistData(_document);
        _document.Load();
        GlobalScheduler.SetEnable(true);
    }

    public void Dispose() => _stage.Dispose();

    /// <summary>
    /// Looked up afresh on each use, because a strip is destroyed on closing and another may take
    /// its place.
    /// </summary>
    private static TabView Strip => SceneObject.Find<TabView>()!;
    private static List<TabButtonView> Shown => Strip.Object.GetAllInChildren<TabButtonView>();

    private static TabButtonView ButtonOf(ETabContentType tab) => Shown.Find(button => button.ContentType == tab)!;

    private void Register(params ReadOnlySpan<ETabContentType> tabs)
    {
        foreach (var tab in tabs)
            TabViewManager.RegisterTabContext(
                tab,
                done =>
                {
                    _story += $" +{tab}";
                    // The order 200 differs from the 150 the tests start with, so a strip at 201
                    // shows that this callback has run.
                    TabViewManager.Show(tab, 200);
                    done();
                },
                () => _story += $" -{tab}",
                () => !_closed.Contains(tab),
                () => _dotted.Contains(tab)
            );
    }

    private void Tap(SceneObject element)
    {
        // Lets half a second pass first; hasty presses use _stage.Tap directly.
        _stage.Play(0.5);
        _stage.Tap(element);
    }

    [Fact]
    public void AnotherTabOpensBeforeTheOldOneGoes()
    {
        Register(Ally_Cave, Ally_Tag, Ally_Statue);
        _closed.Add(Ally_Tag);
        _dotted.Add(Ally_Statue);
        var handler = TabViewManager.Show(Ally_Cave, 150)!;
        Assert.Equal([Ally_Cave, Ally_Statue], Shown.Select(static button => button.ContentType));
        Assert.Equal([Ally_Statue], Shown.Where(static button => button.GO_RedDot.ActiveSelf).Select(static button => button.ContentType));
        Assert.Equal(151, Strip.Get<Canvas>()!.Order);

        Tap(ButtonOf(Ally_Cave).Object);
        Assert.Equal("", _story);
        Tap(ButtonOf(Ally_Statue).Object);
        Assert.Equal(" +Ally_Statue -Ally_Cave", _story);
        Assert.Equal((Ally_Statue, 201), (handler.GetTabContentType(), Strip.Get<Canvas>()!.Order));
        Assert.Equal([Ally_Statue], Shown.Where(static button => button.GO_TabOn.ActiveSelf).Select(static button => button.ContentType));

        _dotted.Remove(Ally_Statue);
        // Refreshing through one tab updates the whole strip: the dot that goes belongs to
        // Ally_Statue.
        handler.RefreshRedDot(Ally_Cave);
        Assert.DoesNotContain(Shown, static button => button.GO_RedDot.ActiveSelf);

        Tap(Strip.BTN_Close.Object);
        Assert.Equal(" +Ally_Statue -Ally_Cave -Ally_Statue", _story);
        Assert.False(Strip.Exists());
        Assert.Equal(Unknown, handler.GetTabContentType());
    }

    [Fact]
    public void AClosedStripServesTheNextScreenFromScratch()
    {
        Register(Ability_Normal, Ability_Special, Ability_PurpleAmber, Ability_Mutant, Ability_Ancient, Pass_Battle, Pass_Evolution);
        var old = TabViewManager.Show(Ability_Ancient, 150)!;
        // Leaves the old strip locked, stored away and with its open tab unregistered; none of
        // that may pass to the next one.
        TabViewManager.SetAllTabsInteractable(false);
        TabViewManager.SetAllTabsStore(true, 0);
        _stage.Play(0.3);
        TabViewManager.UnregisterTabContext(Ability_Ancient);
        Strip.BTN_Close.Press();

        Assert.NotNull(TabViewManager.Show(Pass_Battle, 150));
        _stage.Play(0.5);
        Assert.Equal(10, Strip.BTN_Close.Object.Rect!.Bounds.Y); // not tucked away as the last one was
        // A handler whose strip has closed must not move the new one, so the order stays 151.
        old.ResetTabCanvasOrder(Ability_Ancient, 900);
        Assert.Equal(151, Strip.Get<Canvas>()!.Order);
        Assert.Equal([Pass_Battle, Pass_Evolution], Shown.Select(static button => button.ContentType));
        Tap(ButtonOf(Pass_Evolution).Object);
        // Ability_Ancient is missing because it was unregistered before its strip closed.
        Assert.Equal(" +Pass_Evolution -Pass_Battle", _story);

        Assert.NotSame(old, TabViewManager.Show(Ability_Normal, 250)); // both groups at once
        Assert.Equal(2, SceneObject.FindAll<TabView>().Count);
    }

    [Fact]
    public void AStripOfManyTabsBeginsAtTheLeftAndStaysWhereItIs()
    {
        for (var tab = LimitedPass_Awakening; tab <= LimitedPass_Christmas; tab++)
            Register(tab);
        foreach (var open in new[] { LimitedPass_Awakening, LimitedPass_Christmas })
        {
            TabViewManager.Show(open, 150);
            _stage.Play(1);
            // Even with the last tab open the strip is not scrolled: the first is wholly in the
            // window, the last is not.
            Assert.Equal((true, false), (IsInSight(LimitedPass_Awakening), IsInSight(LimitedPass_Christmas)));
        }

        static bool IsInSight(ETabContentType tab)
        {
            var (window, own) = (Strip.SR_Tabs.Object.Rect!.Bounds, ButtonOf(tab).Object.Rect!.Bounds);
            return own.X >= window.X && own.Right <= window.Right;
        }
    }

    [Theory]
    [InlineData("late", 0.1, true)]
    [InlineData("never", 9, true)]
    [InlineData("never", 11, false)]
    [InlineData("fails", 0.1, false)]
    public void TheScreenIsCoveredOnlyWhileATabMayStillCome(string owner, double seconds, bool isCovered)
    {
        // Holds the done callback so that the test decides when the tab reports back.
        Action? answer = null;
        Register(Shop_Gacha);
        TabViewManager.RegisterTabContext(
            Shop_Goods,
            owner == "fails"
                ? static _ => throw new InvalidOperationException()
                : done =>
                {
                    _story += "x";
                    answer = done;
                },
            null
        );
        TabViewManager.Show(Shop_Gacha, 150);
        Tap(ButtonOf(Shop_Goods).Object);
        // A second press while the first is unanswered must not reach the owner, so the story
        // keeps a single x.
        if (owner != "fails")
            _stage.Tap(ButtonOf(Shop_Goods).Object);
        _stage.Play(seconds);
        Assert.Equal((isCovered, owner == "fails" ? "" : "x"), (SimpleLoading.IsVisiblePartsOfScreen, _story));
        // In the case with 11 the cover has gone by itself, and this late answer must not bring it
        // back.
        answer?.Invoke();
        _stage.Frame();
        Assert.False(SimpleLoading.IsVisiblePartsOfScreen);
    }

    [Fact]
    public void NewTabsAreAnnouncedOnceAfterTheStripHasClosed()
    {
        var (isButtonThere, arrived) = (false, 0);
        Register(Ally_Cave, Ally_Tag, Ally_Statue);
        TabViewManager.RegisterTabViewCinematic(EIngameButtonType.Cave, null, () => isButtonThere, () => arrived++);
        _closed.Add(Ally_Tag);

        OpenAndClose();
        Assert.Equal((0, false), (arrived, _document.IsUnlock(Ally_Statue)));
        isButtonThere = true;
        TabViewManager.Show(Ally_Cave, 150);
        _stage.Play(1);
        // The open strip has marked Ally_Statue as unlocked, yet the word waits until it closes.
        // Ally_Tag is closed and stays unmarked.
        Assert.Equal((0, true, false), (arrived, _document.IsUnlock(Ally_Statue), _document.IsUnlock(Ally_Tag)));
        OpenAndClose();
        Assert.Equal(1, arrived); // the cave itself needs no word
        OpenAndClose();
        Assert.Equal(1, arrived);
        _closed.Clear();
        TabViewManager.ForcedActiveTab(Ally_Tag); // somebody else has announced it
        OpenAndClose();
        Assert.Equal(1, arrived);

        void OpenAndClose()
        {
            TabViewManager.Show(Ally_Cave, 150);
            Strip.BTN_Close.Press();
            // Gives the announcement time to start; one that plays is answered, and the second
            // wait lets it finish.
            _stage.Play(2.5);
            if (ContentUnlockCinematicManager.IsPlaying)
                ((IAutoPlayable)SceneObject.Find<ContentUnlockCinematicView>()!).AutoPlay(null); // the player taps what is announced
            _stage.Play(2);
        }
    }

    [Fact]
    public void ATabIsAnnouncedAlsoToWhoeverHasOpenedIt()
    {
        Register(Ally_Cave, Ally_Statue);
        TabViewManager.RegisterTabViewCinematic(EIngameButtonType.Cave, null, static () => true, null);
        TabViewManager.Show(Ally_Cave, 150);
        // Opening the new tab itself does not use up its announcement.
        TabViewManager.Show(Ally_Statue, 150);
        Strip.BTN_Close.Press();
        _stage.Play(3);
        Assert.True(ContentUnlockCinematicManager.IsPlaying);
    }

    /// <summary>A popup that is a tab.</summary>
    [Fact]
    public void TheOldScreenHasGoneWhenShowReturns()
    {
        var isBlocked = false; // as a screen does that protects the player while it is open
        foreach (var tab in new[] { Pass_Battle, Pass_Evolution })
            TabViewManager.RegisterTabContext(
                tab,
                done =>
                {
                    TabViewManager.Show(tab, 150);
                    // Set after Show returns. If the old tab's close callback came later than
                    // that, it would clear the flag again and the assertion would fail.
                    isBlocked = true;
                    done();
                },
                () => isBlocked = false
            );
        TabViewManager.Show(Pass_Battle, 150);
        Tap(ButtonOf(Pass_Evolution).Object);
        _stage.Play(0.5);
        Assert.True(isBlocked);

        HashSet<ETabContentType> open = [];
        foreach (var tab in new[] { Ally_Cave, Ally_Tag })
            TabViewManager.RegisterTabContext(tab, static done => done(), () => open.Remove(tab));
        // Ally_Cave comes twice on purpose: a late close of its first visit would remove the entry
        // of the second. Step by step, open holds Cave, then Tag, then Cave.
        foreach (var tab in new[] { Ally_Cave, Ally_Tag, Ally_Cave })
        {
            TabViewManager.Show(tab, 150);
            open.Add(tab);
        }
        _stage.Play(0.5);
        Assert.Equal([Ally_Cave], open);
    }

    [Fact]
    public void AScrolledTabIsNotCovered()
    {
        List<ETabContentType> opened = [];
        for (var tab = LimitedPass_Awakening; tab <= LimitedPass_Christmas; tab++)
        {
            // A for loop has one variable for its whole run, so each callback needs a copy of its
            // own.
            var own = tab;
            TabViewManager.RegisterTabContext(
                tab,
                done =>
                {
                    opened.Add(own);
                    done();
                },
                static () => { }
            );
        }
        TabViewManager.Show(LimitedPass_Christmas, 150);
        _stage.Play(1);
        var last = ButtonOf(LimitedPass_Christmas).Object.Rect!.Bounds;
        var cut = Shown.Select(static button => button.Object.Rect!.Bounds).First(static bounds => bounds.X + bounds.Width > 100);
        // Start and end are the same point, so this is a short press, 10 inside the right edge of
        // the button. It must open one tab and not hit something laid over it.
        _stage.Drag(
            new Vector2(cut.X + cut.Width - 10, cut.Y + cut.Height * 0.5f),
            new Vector2(cut.X + cut.Width - 10, cut.Y + cut.Height * 0.5f),
            0.05
        );
        _stage.Play(0.5);
        Assert.True(Strip.Exists() && opened.Count == 1, $"{cut} {last} {string.Join(' ', opened)}");
    }

    private abstract class Page(ETabContentType tab) : Box
    {
        /// <summary>
        /// Null until the page first appears and again after it hides, hence the null check in
        /// OnSetupCanvas.
        /// </summary>
        private TabViewHandler? _strip;

        protected override void OnPrepareAppear(bool skipAnim) => _strip = TabViewManager.Show(tab, Order, this);

        protected override void OnSetupCanvas(int sortingOrder) => _strip?.ResetTabCanvasOrder(tab, sortingOrder);

        protected override void OnHide(bool skipAnim)
        {
            base.OnHide(skipAnim);
            _strip = null;
        }

        /// <summary>
        /// Ally_Tag hides with its animation and the others at once, so changes of tab meet both
        /// kinds of closing.
        /// </summary>
        public void Register() =>
            TabViewManager.RegisterTabContext(tab, done => Show(skipAnim: true, done), () => Hide(skipAnim: tab != Ally_Tag));
    }

    private sealed class Cave() : Page(Ally_Cave);

    private sealed class Friends() : Page(Ally_Statue);

    private sealed class Tag() : Page(Ally_Tag);

    [Fact]
    public void HastyPressesLeaveOneScreenWithItsStripJustAbove()
    {
        BoxView.Write();
        PopupManager.TryCreatePopup<Cave>(new BoxContext(), out var cave);
        PopupManager.TryCreatePopup<Friends>(new BoxContext(), out var friends);
        PopupManager.TryCreatePopup<Tag>(new BoxContext(), out var tag);
        Page[] pages = [cave!, friends!, tag!];
        foreach (var page in pages)
            page.Register();
        cave!.Show();
        Assert.True(_stage.PlayUntil(() => cave.IsOpen, 2000));

        for (var round = 0; round < 60; round++)
        {
            // One to five presses with pauses of up to 0.1, short enough that some may land while
            // a change of tab is still going on.
            for (var press = Dice.Range(1, 6); press > 0; press--)
            {
                _stage.Tap(Shown[Dice.Range(0, Shown.Count)].Object);
                _stage.Play(Dice.Range(0f, 0.1f));
            }
            // Waits until just one page shows and the cover is gone; the further 0.3 would bring
            // out a change that comes late.
            Assert.True(
                _stage.PlayUntil(() => pages.Count(static page => page.IsShowing) == 1 && !SimpleLoading.IsVisiblePartsOfScreen, 2000)
            );
            _stage.Play(0.3);
            var open = Assert.Single(pages, static page => page.IsShowing);
            Assert.Equal((150, 151), (open.Order, Strip.Get<Canvas>()!.Order));
            Assert.True(
                ButtonOf(
                    open == cave ? Ally_Cave
                    : open == friends ? Ally_Statue
                    : Ally_Tag
                ).GO_TabOn.ActiveSelf
            );
        }
        Tap(Strip.BTN_Close.Object);
        _stage.Play(0.5);
        Assert.False(PopupManager.HasShowing || Strip.Exists());
    }

    [Fact]
    public void WhoeverClosesAPageTakesItsStripAway()
    {
        BoxView.Write();
        PopupManager.TryCreatePopup<Cave>(new BoxContext(), out var cave);
        cave!.Register();
        // The second round shows the same popup again, which must bring a strip after the first
        // was taken away.
        for (var round = 0; round < 2; round++)
        {
            cave.Show();
            Assert.True(_stage.PlayUntil(() => cave.IsOpen && Strip.Exists(), 2000));
            PopupManager.HideAllPopup();
            // No frame is played in between: page and strip must be gone when HideAllPopup
            // returns.
            Assert.False(PopupManager.HasShowing || Strip.Exists());
        }
    }

    [Fact]
    public void WhatThePlayerKnowsOutlivesTheGame()
    {
        _document.SetUnlock(Ally_Tag, true);
        _document.SetPlayedCinematic(Ally_Cave, true);
        _document.Save();
        // A second instance reads what was saved. Each tab has only one of its two flags set, so a
        // mix-up of flags or tabs would show.
        var again = new TabViewCinematicSaveData();
        again.Load();
        Assert.Equal(
            (true, false, false, true),
            (again.IsUnlock(Ally_Tag), again.IsPlayedCinematic(Ally_Tag), again.IsUnlock(Ally_Cave), again.IsPlayedCinematic(Ally_Cave))
        );
    }

    [Theory]
    [InlineData("""{"14":{"is_unlock":true,"is_played_cinematic":"true"},"13":{"is_unlock":"false"},"999":{"is_unlock":true}}""", true)]
    [InlineData("{\"12\":", false)]
    public void TheOldFileCountsUntilThereIsANewOne(string old, bool isKnown)
    {
        // In the first case entry 14 has one flag as a boolean and one as text, both of which
        // count, and the number 999 is passed over without an error. The second text is broken
        // off: the flags stay false and an error is reported.
        Corvane.Core.FileSaveUtil.Save("tab_view_cinematic_save_data", old);
        _document.Load();
        Assert.Equal(
            (isKnown, isKnown, false),
            (_document.IsUnlock(Ally_Statue), _document.IsPlayedCinematic(Ally_Statue), _document.IsUnlock(Ally_Tag))
        );
        Assert.Equal(isKnown, !_stage.Errors.Any());
    }

    [Fact]
    public void TabsStandInTheOrderOfTheirTable()
    {
        // The first row gives types and the other three are data. Their order values 3, 1 and 2
        // put the ids in the sequence 2, 3, 1.
        new Parser().ParseStatic(
            "TabViewData",
            Encoding.UTF8.GetBytes(
                """[{"id":"int"},{"id":1,"GroupID":99,"content_type":1,"order":3},{"id":2,"GroupID":99,"content_type":2,"order":1},{"id":3,"GroupID":99,"content_type":3,"order":2}]"""
            )
        );
        StaticsTabView.TryRelease();
        Assert.Equal([2, 3, 1], StaticsTabView.GetGroup(99)!.Tabs.Select(static tab => tab.ID));
        Assert.Null(TabViewManager.Show(Unknown, 150));
    }
}
