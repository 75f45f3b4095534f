/*
 * Plays the game into a chapter and checks that a zone opening, a camera glide and a cutscene each
 * report their end exactly once. xUnit builds a new instance, and so a new stage, for each test;
 * the test calls EnterChapter first, acts through the game's static managers and lets stage time
 * pass with Play. The callbacks count or list their calls, so a missing, doubled or misplaced one
 * shows.
 */
using System.Numerics;

namespace Tallgrove.Tests;

public sealed class ZoneTests : IDisposable
{
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    /// <summary>
    /// Waits for the scene and then for the in-game state, because the tests look up scene objects
    /// and managers right afterwards. The stage's errors become the failure message when a wait
    /// runs out.
    /// </summary>
    private void EnterChapter()
    {
        GameStart.Begin();
        Assert.True(_stage.PlayUntil(() => Scenes.Active.Name == "stage", 40), string.Join('\n', _stage.Errors));
        Assert.True(_stage.PlayUntil(() => GameManager.CurrentStateKey == GameManagerStateType.InGame, 40), string.Join('\n', _stage.Errors));
    }

    [Fact]
    public void AZoneOpensOnceWithItsLevelAndLetsThePlayerIn()
    {
        EnterChapter();
        // The mean of the corners serves as a point inside zone 2: (0,0), (4,0), (4,2), (0,2)
        // would give (2,1). That is certain only for a convex outline. The outline's Y becomes the
        // world's Z below.
        var inside = SceneObject.Find<Land>()!.GroundOf(2)[0].Outline.Aggregate(Vector2.Add) / SceneObject.Find<Land>()!.GroundOf(2)[0].Outline.Count;
        var place = new Vector3(inside.X, 0, inside.Y);
        Assert.False(ZoneManager.GetUnlockSpecificZone(2));
        Assert.False(PlayerZoneHelper.CanStand(place));
        var opened = 0;
        ZoneManager.UnlockZone(2, immdiate: false, () => opened++);
        ZoneManager.RefreshZoneShowObj(2);
        Assert.Equal(0, opened);
        _stage.Play(2.5);
        Assert.Equal(1, opened);
        Assert.True(ZoneManager.GetUnlockSpecificZone(2) && PlayerZoneHelper.CanStand(place) && EventCollector.HasEventCountWithParam(EGlobalEventType.Open_SpecificZone, 2));
        Assert.False(ZoneManager.GetUnlockSpecificZone(3));
        Assert.Empty(_stage.Errors);
    }

    [Fact]
    public void EveryGlideOfTheCameraEndsOnce()
    {
        EnterChapter();
        var (camera, ends) = (CamContainer.GetCamController()!, new List<string>());
        var home = CamContainer.GetTracker()!.Target!;
        camera.ChangeTarget(ZoneManager.GetUnlockCamTf(2), immediately: false, () => ends.Add("there"));
        _stage.Play(0.2);
        Assert.Empty(ends);
        // Turning back after 0.2 seconds ends the first glide early, and its callback must run
        // inside this call, before more time is played.
        camera.ChangeTargetToDefault(() => ends.Add("back"));
        Assert.Equal(["there"], ends); // replaced
        _stage.Play(2);
        Assert.Equal(["there", "back"], ends);
        Assert.Equal(home, CamContainer.GetTracker()!.Target);
        camera.ChangeTarget(null, immediately: false, () => ends.Add("nowhere"));
        camera.ChangeTarget(ZoneManager.GetUnlockCamTf(2), immediately: false, () => ends.Add("left"));
        SceneSelector.ChangeScene(SceneSelector.EScene.Restart);
        _stage.Play(3);
        Assert.Equal(["there", "back", "nowhere", "left"], ends);
    }

    [Theory]
    [InlineData(false, 7)]
    [InlineData(true, 4)]
    public void AFilmEndsOnceAndGivesTheScreenBack(bool isSkipped, double longest)
    {
        EnterChapter();
        var ends = 0;
        Assert.Equal(CutsceneEventType.Success, CutsceneManager.TryPlayCutscene(1001, () => ends++));
        // A call while the film runs is refused and its callback dropped; had it run, ends would
        // be off by 100.
        Assert.Equal(CutsceneEventType.Fail, CutsceneManager.TryPlayCutscene(1001, () => ends += 100));
        Assert.True(MainScreen.IsHidden);
        _stage.Play(1.5);
        if (isSkipped)
            SceneObject.Find<CutsceneSkipButtonView>()!.OnButtonEvent(SceneObject.Find<CutsceneSkipButtonView>()!.BTN_Skip);
        _stage.Play(longest);
        Assert.Equal(1, ends);
        Assert.False(MainScreen.IsHidden || CutsceneManager.IsPlaying || SceneObject.Find<Cutscene>().Exists());
        Assert.Empty(_stage.Errors);
    }
}
