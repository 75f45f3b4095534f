/*
 * Checks that lessons, announcements, pages and looks of the camera take turns instead of covering
 * one another. Begin brings the player to the lesson about the CombatBuff button and waits for its
 * blind. PrepareBuildingLesson registers a lesson that a Move_to_Building event for building 41
 * sets off later, at a moment the test chooses. Most of what is checked here goes through
 * GlobalScheduler, so a lesson that never ends would hold up whatever waits behind it.
 */
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Progress;

/// <summary>Lessons and announcements, and what else may happen meanwhile.</summary>
public sealed class LessonTests : ChapterFixture
{
    private const int BUILDING_LESSON = 1041;

    [Fact]
    public void WhoeverTakesTheBlindEndsTheLessonThatWaitsForIt()
    {
        Begin();
        // The blind goes without having been pressed. The lesson that waits for the press must
        // notice this and end, or the queue never empties.
        RenewOnboardingManager.Blind!.Disappear();
        EndsByItself();
    }

    /// <summary>One after the other.</summary>
    [Fact]
    public void ABuildingIsExplainedInTheSameSecond()
    {
        PrepareBuildingLesson();
        EventCollector.AddEventCount(EGlobalEventType.Move_to_Building, 1, 41);
        // Both lessons are now due without a frame between them, so one has to wait for the other
        // and still get its turn.
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.CombatBuff);
        EndsByItself();
    }

    [Fact]
    public void NoLessonPointsThroughAPageAtAButtonBelow()
    {
        PrepareBuildingLesson();
        OptionManager.ShowOptionPopup(onRebootGame: null);
        // The event comes while the options page is open. The lesson may not be lost, just put
        // off: no guide in 3 seconds, then one within 5 after the page is closed.
        EventCollector.AddEventCount(EGlobalEventType.Move_to_Building, 1, 41);
        Stage.Play(3);
        Assert.False(RenewOnboardingManager.HasUiGuide);
        PopupManager.HideAllPopup();
        Assert.True(Stage.PlayUntil(static () => RenewOnboardingManager.HasUiGuide, 5));
    }

    /// <summary>Below its blind he could not press away the word about it.</summary>
    [Fact]
    public void TheCameraLeavesNobodyInTheMiddleOfALesson()
    {
        PrepareBuildingLesson();
        EventCollector.AddEventCount(EGlobalEventType.Move_to_Building, 1, 41);
        Assert.True(Stage.PlayUntil(static () => RenewOnboardingManager.Blind is { IsVisible: true }, 10));
        var isShown = false;
        // The look is asked for while the blind is visible, and may run only after the press below
        // has ended the lesson.
        GlobalScheduler.ScheduleLook(() => isShown = true, null, ESchedulePriority.Medium);
        Stage.Play(1);
        Assert.False(isShown);
        RenewOnboardingManager.Blind!.SetAsClick();
        Assert.True(Stage.PlayUntil(() => isShown, 5));
    }

    /// <summary>Whoever closes the page before its hand has come finds none on the field.</summary>
    [Fact]
    public void NoHandIsLeftBehind()
    {
        Begin();
        RenewOnboardingManager.Blind!.SetAsClick();
        Assert.True(Stage.PlayUntil(static () => SceneObject.Find<RVBuffPopupView>() is { Object.ActiveInHierarchy: true }, 10));
        // Long enough for the page to be open, but too short for its hand to have come.
        Stage.Play(0.3);
        SceneObject.Find<RVBuffPopupView>()!.OnClickClose();
        Stage.Play(3);
        // Three seconds later a belated hand would have shown itself, and a lesson still waiting
        // for the page would be left in the queue.
        Assert.Equal((false, false), (RenewOnboardingManager.GuideHands!.IsShowing, GlobalScheduler.HasSchedule));
    }

    /// <summary>Else he would have pressed in vain.</summary>
    [Fact]
    public void TheNextLessonWaitsForThePageThatTheLastOneOpens()
    {
        Begin();
        var isNextHere = false;
        GlobalScheduler.ScheduleLook(() => isNextHere = true, null, ESchedulePriority.Medium);
        RenewOnboardingManager.Blind!.SetAsClick();
        Assert.True(Stage.PlayUntil(static () => SceneObject.Find<RVBuffPopupView>() is { Object.ActiveInHierarchy: true }, 10));
        // Checked in the very moment the page appears: a look that slipped in between the press
        // and the page would have set the flag already.
        Assert.False(isNextHere);
    }

    /// <summary>What he has earned is announced when he has closed his page.</summary>
    [Fact]
    public void NothingIsAnnouncedOverAPage()
    {
        OptionManager.ShowOptionPopup(onRebootGame: null);
        UserManager.DEV_SetLevel(2);
        EventCollector.AddEventCount(EGlobalEventType.EnterZone, 1, 2);
        // PlayUntil has to run out here, so the full 5 seconds pass without an announcement.
        Assert.False(Stage.PlayUntil(static () => ContentUnlockCinematicManager.IsPlaying, 5));
        PopupManager.HideAllPopup();
        Assert.True(Taps.GoOnUntil(Stage, () => ContentUnlockCinematicManager.IsPlaying, 30));
    }

    /// <summary>The cave is announced, and only then somebody says what it is for.</summary>
    [Fact]
    public void NothingIsAnnouncedOverAGuide()
    {
        const int CAVE = 13;
        Settle();
        EventCollector.AddEventCount(EGlobalEventType.Build, 1, CAVE);
        EventCollector.AddEventCount(EGlobalEventType.Move_to_Building, 1, CAVE);
        Assert.True(Stage.PlayUntil(static () => ContentUnlockCinematicManager.IsPlaying, 10));
        Stage.Play(3);
        // Three seconds into the announcement the guide must not have begun with its words about
        // the cave; they may come only once the announcement is over.
        Assert.NotEqual("ONBOARDING_NIBS".Locale(), RenewOnboardingManager.Message!.TMP_Text.Text);
        Assert.True(Taps.GoOnUntil(Stage, static () => RenewOnboardingManager.Message!.TMP_Text.Text == "ONBOARDING_NIBS".Locale(), 20));
        Assert.False(ContentUnlockCinematicManager.IsPlaying);
    }

    /// <summary>He would lie on the button that takes a monthly card's present.</summary>
    [Fact]
    public void TheGuideDoesNotSpeakOverAPageThatIsNoPopup()
    {
        var message = RenewOnboardingManager.Message!;
        message.Show("Look!", null);
        Stage.Play(1);
        Assert.Equal(1, message.CVG_Self.Alpha);
        // A bare object with a FieldCover is enough to stand for such a page. The message must
        // fall from alpha 1 to 0 within a single frame.
        new SceneObject("Present").Add<FieldCover>();
        Stage.Frame();
        Assert.Equal(0, message.CVG_Self.Alpha);
    }

    /// <summary>Whoever has paid for it stands before its door.</summary>
    [Fact]
    public void TheCaveIsAnnouncedBeforeItsLesson()
    {
        Settle();
        BuildingManager.DEV_Unlock(BuildingIds.CAVE);
        // Lets whatever the unlocking sets off run its course, so that what is seen later comes
        // from the purchase.
        Settle();
        // Enough to pay with, since walking to the purchase place is what buys the cave.
        CurrencyManager.GetSilently(ECurrencyType.Meat, 10000);
        Walk(BuildingManager.GetBuildingTF(BuildingIds.CAVE)!.GetInChildren<PurchasePlace>()!.Object.Position);
        // Waits for whichever of the two comes first and then asks which it was, so a wrong order
        // fails at once and not by running out of time.
        Assert.True(Stage.PlayUntil(static () => ContentUnlockCinematicManager.IsPlaying || RenewOnboardingManager.HasUiGuide, 20));
        Assert.True(ContentUnlockCinematicManager.IsPlaying);
        Assert.True(Taps.GoOnUntil(Stage, static () => RenewOnboardingManager.HasUiGuide, 20));
    }

    private void Begin()
    {
        GrowUp();
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.CombatBuff);
        Assert.True(Stage.PlayUntil(static () => RenewOnboardingManager.Blind is { IsVisible: true }, 20));
        Stage.Play(1);
    }

    private void PrepareBuildingLesson()
    {
        GrowUp();
        // Any active button that can be pressed will do as a target; what it does is of no matter
        // to these tests.
        var button = SceneObject.FindAll<Button>().First(static one => one.Object.ActiveInHierarchy && one.IsInteractable);
        OnboardingRunTimeTask_GuideBtn.RegistFirst(BUILDING_LESSON, new OnboardingInfo(button));
    }

    /// <summary>
    /// Reaching level 7 sets off things of its own. Settling lets them pass before a test starts
    /// what it wants to watch.
    /// </summary>
    private void GrowUp()
    {
        UserManager.DEV_SetLevel(7);
        Settle();
    }

    /// <summary>
    /// Plays 120 rounds of a second each, going on wherever something waits for a tap, and does not
    /// stop early. What counts is that the queue is empty at the end, whatever was shown on the
    /// way.
    /// </summary>
    private void EndsByItself()
    {
        for (var i = 0; i < 120; i++)
        {
            Taps.GoOn();
            Stage.Play(1);
        }
        Assert.False(GlobalScheduler.HasSchedule, "two minutes later the queue still waits");
    }
}
