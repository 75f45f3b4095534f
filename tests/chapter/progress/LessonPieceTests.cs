/*
 * Builds little lessons and plays them through RenewOnboardingManager. Some come from XML
 * templates, which Place writes to a temporary folder and loads like ordinary assets; another is
 * put together from run-time tasks that Add registers; the camera is also driven directly. The
 * tasks carry the id STEP, and TryPlay(STEP) sets them going, so they must exist before that call.
 * Tasks of the same order run side by side, and the next order begins when the one before is
 * finished.
 */
using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Progress;

/// <summary>What a maker can put together to a lesson.</summary>
public sealed class LessonPieceTests : ChapterFixture
{
    private const int STEP = 1009;

    /// <summary>A signpost comes, the mark over it makes room for the arrow, and the camera shows it.</summary>
    [Fact]
    public void AThingIsPointedOutInTheField()
    {
        // Names with # refer to objects within the template, so the post that starts out inactive
        // is switched on by the lesson itself. Mark, arrow and activation share order 1, while the
        // camera waits with order 2.
        var lesson = Place(
            $"""
            <Object name="Lesson">
              <OnboardingMonoTask_ActiveObj _stepID="{STEP}" _order="1" _go="#Post" />
              <OnboardingMonoTask_PlaceExclamationMark _stepID="{STEP}" _order="1" _target="#Post" _showExclamationMarkType="ChangePosYByNearArrow" />
              <OnboardingMonoTask_NavigateArrow _stepID="{STEP}" _order="1" _target="#Post" />
              <OnboardingMonoTask_Camera _stepID="{STEP}" _order="2" _targetForMove="#Post" _targetWaitTime="1" />
              <Object name="Post" />
            </Object>
            """
        );
        // At 30 away the arrow is not near, and the mark stays at height 0.
        lesson.Position = Player.Object.Position + new Vector3(30, 0, 0);
        var post = lesson.Children[0];
        Assert.False(post.ActiveSelf);

        Assert.True(RenewOnboardingManager.TryPlay(STEP));
        Stage.Play(0.5);
        var mark = post.GetInChildren<EffectObject>()!;
        Assert.Equal((true, 0), (post.ActiveSelf, mark.Object.LocalPosition.Y));
        // At 4 away the arrow has come close, and the mark has to rise to 2.
        lesson.Position = Player.Object.Position + new Vector3(4, 0, 0);
        Stage.Play(0.5);
        Assert.Equal(2, mark.Object.LocalPosition.Y, 3);

        // Far off again, so that the camera has a way to go and the player is out of its sight
        // until it returns.
        lesson.Position = Player.Object.Position + new Vector3(60, 0, 0);
        // Ends what keeps order 1 going. The mark must be gone at once, without a frame in
        // between, and the camera then sets out by itself.
        lesson.Get<OnboardingMonoTask_NavigateArrow>()!.CompleteForced();
        Assert.Null(post.GetInChildren<EffectObject>());
        Assert.True(Stage.PlayUntil(static () => RenewOnboardingManager.IsFocusingOnboardingTarget, 5));
        // The focus may end before the screen is given back, so both are waited for.
        Assert.True(Stage.PlayUntil(static () => !RenewOnboardingManager.IsFocusingOnboardingTarget && !MainScreen.IsHidden, 20));
        Assert.True(TakenPlaces.IsSeen(Player.Object.Position, out _));

        var (isThere, isDone) = (false, false);
        RenewOnboardingManager.PlayCameraSession(() => isThere = true, null, post, () => isDone = true);
        Assert.True(Stage.PlayUntil(() => isDone, 10));
        // The wait above looks at isDone alone; this makes sure that the callback for the arrival
        // has been called by then, too, and that the player is in view again.
        Assert.True(isThere && TakenPlaces.IsSeen(Player.Object.Position, out _));
    }

    [Fact]
    public void TheCameraCanGoOnFromOnePlaceToTheNext()
    {
        Settle();
        CameraViewPoint PlaceAt(float x) =>
            new SceneObject("Place") { Position = Player.Object.Position + new Vector3(x, 0, 0) }.Add<CameraViewPoint>();
        // The two places lie 40 to either side of the player, 80 apart.
        var (first, next) = (PlaceAt(40), PlaceAt(-40));
        var isNext = false;
        RenewOnboardingManager.FocusOnboardingTarget(
            first,
            null,
            () =>
            {
                isNext = true;
                // The next focus begins inside the callback of the first. The first must not clear
                // the state of its successor when it finishes, or the check after the wait would
                // find no focus at all.
                RenewOnboardingManager.FocusOnboardingTarget(next, null, null);
            }
        );
        Settle(() => isNext);
        Assert.True(RenewOnboardingManager.IsFocusingOnboardingTarget);
        Settle(static () => !RenewOnboardingManager.IsFocusingOnboardingTarget);
        Assert.False(MainScreen.IsHidden);
    }

    /// <summary>More than the button lies in the light, and its page takes a while to open.</summary>
    [Fact]
    public void AButtonIsShownWithWhatBelongsToIt()
    {
        // The page starts with its CanvasGroup switched off, and _waitUntilInteractable names that
        // page. The light falls on the whole page, while the button within it takes the press.
        var page = Place(
            $"""
            <Fragment name="Lesson" size="600 400">
              <CanvasGroup Interactable="false" />
              <OnboardingMonoTask_GuideBtnSeparateBlind _stepID="{STEP}" _order="1" _RTF_Blind="#Lesson" _RTF_Button="#Yes" _BTN_Button="#Yes" _waitUntilInteractable="#Lesson" />
              <Button name="Yes" size="200 80" at="centre" />
            </Fragment>
            """,
            SceneObject.Find<UIManager>()!.Object
        );
        Assert.True(RenewOnboardingManager.TryPlay(STEP));
        Stage.Play(1);
        // A second has passed, but a page that takes no input must not get a hand yet.
        Assert.False(RenewOnboardingManager.GuideHands!.IsShowing);
        page.Get<CanvasGroup>()!.Interactable = true;
        Assert.True(Stage.PlayUntil(static () => RenewOnboardingManager.Blind is { IsReady: true }, 5));
        // The blind has to frame the page and not just the button.
        Assert.Same(page.Rect, RenewOnboardingManager.Blind!.Target);
        RenewOnboardingManager.Blind.AutoPlay(null);
        Stage.Play(1);
        Assert.Equal((true, false), (RenewOnboardingManager.IsComplete(STEP), RenewOnboardingManager.HasUiGuide));
    }

    /// <summary>First something is said, then a place lies in the light: both wait for him.</summary>
    [Fact]
    public void AThingIsExplainedOnTheScreen()
    {
        var place = SceneObject.Find<CombatInfoView>()!.BTN_PlayerStats.Object.Rect!;
        var pressed = 0;
        // The bubble and the hand share order 1, and the highlighted area follows with order 2.
        // The bubble gets its place through its constructor, so none is passed to Add.
        Add(new OnboardingRunTimeTask_MessageBubble(place, 40, "Look!", "Yes", isShowCloseBtn: true), 1, null);
        Add(new OnboardingRunTimeTask_Hand(), 1, place);
        Add(new OnboardingRunTimeTask_AreaHighlight(null), 2, place, () => pressed++);

        Assert.True(RenewOnboardingManager.TryPlay(STEP));
        Stage.Play(1);
        Assert.True(RenewOnboardingManager.GuideHands!.IsShowing);
        var hand = RenewOnboardingManager.GuideHands.GetInChildren<GuideHand>()!.Object.Rect!;
        Assert.True(place.Contains(hand.Position));
        // A new window size moves the button, and the hand has to follow within a tenth of a
        // second instead of keeping its old position.
        Interface.Resize(new Vector2(960, 1280), 1);
        Stage.Play(0.1);
        Assert.True(place.Contains(hand.Position), "the hand stays behind when the window changes");
        // Closing the bubble ends order 1: the hand goes in the same call, and the blind of order
        // 2 comes after it.
        RenewOnboardingManager.View!.MessageBubble.BTN_Close.Press();
        Assert.False(RenewOnboardingManager.GuideHands.IsShowing);
        Assert.True(Stage.PlayUntil(static () => RenewOnboardingManager.Blind is { IsReady: true }, 5));
        RenewOnboardingManager.Blind!.AutoPlay(null);
        Stage.Play(1);
        // The one press counted comes from AutoPlay, which also completes the step.
        Assert.Equal((1, true, false), (pressed, RenewOnboardingManager.IsComplete(STEP), RenewOnboardingManager.HasUiGuide));
    }

    /// <summary>
    /// Place and callback travel in the task's data, not in the task, so the data must be filled
    /// before the task is registered.
    /// </summary>
    private static void Add(OnboardingRunTimeTask task, int order, RectTransform? place, Action? onClick = null)
    {
        var data = new OnboardingTaskData(STEP, order);
        data.SetData(place, onClick);
        RenewOnboardingManager.RegistTask(task, data);
    }

    /// <summary>
    /// Assets.Folder is shared, so it points to the temporary folder just for the loading and is
    /// set back before the stage plays on. Without a parent the template is written as an object,
    /// with one as a view; the asset's name is Lesson either way. The short play at the end lets
    /// the copy start up before a test uses it.
    /// </summary>
    private SceneObject Place(string template, SceneObject? parent = null)
    {
        var (usual, content) = (Assets.Folder, Directory.CreateTempSubdirectory());
        File.WriteAllText(Path.Combine(content.FullName, parent is null ? "Lesson.object.xml" : "Lesson.view.xml"), template);
        Assets.Folder = content.FullName;
        var lesson = Templates.Copy(Assets.Load<SceneObject>("Lesson")!, parent);
        Assets.Folder = usual;
        content.Delete(recursive: true);
        Stage.Play(0.2);
        return lesson;
    }
}
