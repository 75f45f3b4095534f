/*
 * Checks the guide popups, the simple question with two answers and the tutorial in steps, through
 * CommonGuideManager on a simulated stage. Open asks a question and plays the stage until its view
 * can be pressed; the tests then tap its buttons or hide all popups. Answers and hide callbacks
 * append to _story, so its text shows both what was called and in which order. The tables are
 * loaded before each test.
 */
namespace Tallgrove.Tests.UI;

public sealed class GuideTests : IDisposable
{
    private readonly Stage _stage = new();
    private string _story = "";

    public GuideTests() => Tables.Load();

    public void Dispose() => _stage.Dispose();

    private static T View<T>()
        where T : SceneComponent => SceneObject.Find<T>()!;

    /// <summary>
    /// The left answer returns closes, which decides whether the popup goes away. The right one
    /// returns false and the popup closes all the same, as the first test shows.
    /// </summary>
    private void Ask(string desc, bool closes = true, ECurrencyType currency = ECurrencyType.Unknown) =>
        CommonGuideManager.ShowSimpleChoicePopup(
            () => Answer("left", closes),
            () => Answer("right", false),
            "Title",
            desc,
            onHide: () => _story += " hidden",
            currencyType: currency
        );

    private bool Answer(string text, bool closes)
    {
        _story += " " + text;
        return closes;
    }

    /// <summary>
    /// Waiting for the view to exist is not enough: its group must also be interactable before a
    /// tap can count. The same view serves later questions too.
    /// </summary>
    private SimpleChoicePopupView Open(string desc, bool closes = true, ECurrencyType currency = ECurrencyType.Unknown)
    {
        Ask(desc, closes, currency);
        Assert.True(
            _stage.PlayUntil(
                static () => SceneObject.Find<SimpleChoicePopupView>().Exists(out var view) && view.Get<CanvasGroup>()!.Interactable,
                2000
            )
        );
        return View<SimpleChoicePopupView>();
    }

    [Fact]
    public void TheShownQuestionKeepsItsAnswers()
    {
        var view = Open("First", closes: false);
        // Asked while the first question is showing, so neither its texts nor its answers may take
        // over. Its hide callback is still called, together with that of the first.
        CommonGuideManager.ShowSimpleChoicePopup(() => Answer("wrong", true), null, "Title", "Second", onHide: () => _story += " second");
        Assert.Equal(("First", "OK", "Not now"), (view.TMP_Desc.Text, view.TMP_Left.Text, view.TMP_Right.Text));

        // This answer returns false, so the popup stays open and the right button can still be
        // tapped.
        _stage.Tap(view.BTN_Left.Object);
        _stage.Play(1);
        Assert.Equal(" left", _story);
        _stage.Tap(view.BTN_Right.Object);
        _stage.Play(1);
        Assert.Equal(" left right hidden second", _story);
        Assert.False(CommonGuideManager.IsShowingSimpleChoicePopup);
    }

    [Fact]
    public void WhoeverHearsThatAQuestionHasGoneMayAskTheNext()
    {
        var view = Open("First");
        // The story is still empty here because this event comes before the question's own hide
        // callback. The check lets the second question be asked only once; on the next hide the
        // story has text.
        PopupManager.OnHidePopup += _ =>
        {
            if (_story == "")
                Ask("Second");
        };
        PopupManager.HideAllPopup();
        _stage.Play(1);
        Assert.Equal((" hidden", "Second"), (_story, view.TMP_Desc.Text));
        _stage.Tap(view.BTN_Left.Object);
        _stage.Play(1);
        Assert.Equal(" hidden left hidden", _story);
        Assert.False(PopupManager.HasShowing);
    }

    [Fact]
    public void OnlyAPriceShowsTheLineOfCosts()
    {
        var view = Open("Free");
        Assert.False(Cost(view));
        PopupManager.HideAllPopup();
        // The view from the first question is checked again below, so the line of costs must be
        // switched on in a view that was already used without it.
        Open("Dear", currency: ECurrencyType.Gem);
        Assert.True(Cost(view));
    }

    /// <summary>
    /// Inactive children are included because the line is switched off when there is no price, and
    /// a plain search would then find nothing to ask.
    /// </summary>
    private static bool Cost(SimpleChoicePopupView view) =>
        view.Object.GetInChildren<CurrencyView>(includeInactive: true)!.Object.ActiveSelf;

    [Fact]
    public void ATutorialShowsItsThreeStepsEachTime()
    {
        // The second round shows that steps do not pile up: each container must again hold exactly
        // one text, not two.
        for (var i = 0; i < 2; i++)
        {
            CommonGuideManager.ShowStepTutorialPopup(EStepTutorialType.Expedition);
            Assert.True(_stage.PlayUntil(static () => SceneObject.Find<StepTutorialPopupView>().Exists(), 2000));
            Assert.All(
                View<StepTutorialPopupView>().LIST_GO_StepContainer,
                static step => Assert.Single(step.GetAllInChildren<LocaleInfo>())
            );
            PopupManager.HideAllPopup();
            _stage.Frame();
        }
        // There is nothing to show for None, so the callback runs within the call, without any
        // frame being played.
        CommonGuideManager.ShowStepTutorialPopup(EStepTutorialType.None, () => _story += "nothing");
        Assert.Equal("nothing", _story);
    }

    [Fact]
    public void AThousandTutorialsLeaveNothingBehind()
    {
        // Both kinds of popup are used before measuring, so that what is made once and kept does
        // not count as a leak.
        Open("First");
        PopupManager.HideAllPopup();
        Show(20);
        // a leak shows each time, what others still make only once
        Assert.InRange(Enumerable.Range(0, 3).Min(_ => Grow()), long.MinValue, 200_000);

        // Returns the bytes still held after a thousand shows, which may be negative. The limit of
        // 200,000 allows about 200 bytes a show, and the smallest of three runs is the one that
        // counts.
        long Grow()
        {
            var before = GC.GetTotalMemory(forceFullCollection: true);
            Show(1000);
            return GC.GetTotalMemory(forceFullCollection: true) - before;
        }

        void Show(int times)
        {
            for (var i = 0; i < times; i++)
            {
                CommonGuideManager.ShowStepTutorialPopup(EStepTutorialType.AllyTag);
                Assert.True(_stage.PlayUntil(static () => SceneObject.Find<StepTutorialPopupView>().Exists(), 2000));
                PopupManager.HideAllPopup();
                _stage.Frame();
            }
        }
    }

    [Fact]
    public void EveryTutorialHasItsRow()
    {
        // A type without a row fails on the dereference, and a row with a wrong path fails on
        // Assets.Has. None is left out because it shows nothing.
        foreach (var type in Enum.GetValues<EStepTutorialType>())
            if (type != EStepTutorialType.None)
                Assert.All(
                    [StaticsStepTutorial.Get((int)type)!.FirstStepPath, StaticsStepTutorial.Get((int)type)!.ThirdStepPath],
                    static path => Assert.True(Assets.Has(path))
                );
    }
}
