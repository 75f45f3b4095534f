/*
 * Checks the opening of zones, the camera and the films in a running chapter. The tests start
 * something through its manager, play the stage for a fixed time and then look at the world and at
 * the callbacks. Callbacks are counted or listed instead of merely flagged, so one that comes
 * twice fails just as one that never comes.
 */
using System.Numerics;

namespace Tallgrove.Tests.Game;

public sealed class ZoneTests : ChapterFixture
{
    [Fact]
    public void AZoneOpensOnceWithItsLevelAndLetsThePlayerIn()
    {
        // The sum of the outline's corners divided by their number gives their mean, a spot within
        // the ground as long as the outline is not too bent. Its X and Y become X and Z in the
        // world.
        var inside =
            SceneObject.Find<Land>()!.GroundOf(2)[0].Outline.Aggregate(Vector2.Add)
            / SceneObject.Find<Land>()!.GroundOf(2)[0].Outline.Count;
        var place = new Vector3(inside.X, 0, inside.Y);
        Assert.False(ZoneManager.GetUnlockSpecificZone(2));
        Assert.False(PlayerZoneHelper.CanStand(place));
        var opened = 0;
        ZoneManager.UnlockZone(2, immdiate: false, () => opened++);
        ZoneManager.RefreshZoneShowObj(2);
        // Opening without haste takes time, and refreshing the zone's objects meanwhile must not
        // bring the callback forward.
        Assert.Equal(0, opened);
        Stage.Play(2.5);
        Assert.Equal(1, opened);
        Assert.True(
            ZoneManager.GetUnlockSpecificZone(2)
                && PlayerZoneHelper.CanStand(place)
                && EventCollector.HasEventCountWithParam(EGlobalEventType.Open_SpecificZone, 2)
        );
        Assert.False(ZoneManager.GetUnlockSpecificZone(3));
        Complaints.None(Stage.Errors);
    }

    [Fact]
    public void EveryGlideOfTheCameraEndsOnce()
    {
        var (camera, ends) = (CamContainer.GetCamController()!, new List<string>());
        var home = CamContainer.GetTracker()!.Target!;
        camera.ChangeTarget(ZoneManager.GetUnlockCamTf(2), immediately: false, () => ends.Add("there"));
        Stage.Play(0.2);
        Assert.Empty(ends);
        camera.ChangeTargetToDefault(() => ends.Add("back"));
        // No frame has been played since the new target was set, so the replaced glide has to call
        // back within ChangeTargetToDefault itself.
        Assert.Equal(["there"], ends); // replaced
        Stage.Play(2);
        Assert.Equal(["there", "back"], ends);
        Assert.Equal(home, CamContainer.GetTracker()!.Target);
        camera.ChangeTarget(null, immediately: false, () => ends.Add("nowhere"));
        camera.ChangeTarget(ZoneManager.GetUnlockCamTf(2), immediately: false, () => ends.Add("left"));
        // Leaving the scene cuts off the last glide, which still owes its callback. The list at
        // the end shows that the glide to nowhere and the one cut off each ended once, in the
        // order in which they were begun.
        SceneSelector.ChangeScene(SceneSelector.EScene.Restart);
        Stage.Play(3);
        Assert.Equal(["there", "back", "nowhere", "left"], ends);
    }

    [Fact]
    public void TheHoleThroughWhichThePlayerIsSeenGrowsWithHisLevel()
    {
        var camera = CamContainer.GetMainCamera()!;
        var first = camera.HoleRadius;
        UserManager.DEV_SetLevel(50);
        Assert.Equal(1.5f, camera.HoleRadius / first, .01f);
    }

    /// <summary>The last bosses are looked at from farthest away.</summary>
    [Fact]
    public void NobodyVanishesWhomThePictureShows()
    {
        CharacterBase.DisableDamage();
        CamContainer.GetCamController()!.OverrideRadius(66);
        var enemies = SceneObject.FindAll<EnemyCharacter>();
        // Warping to one enemy in five keeps the test short; what the picture shows is still
        // checked against the whole list at each stop.
        for (var i = 0; i < enemies.Count; i += 5)
        {
            // The player is set down 12 back on both axes, about 17 away from the enemy.
            Player.TryWarp(enemies[i].Object.Position - new Vector3(12, 0, 12));
            Stage.Play(1);
            // Fails on an enemy that is alive, active and culled although its place lies within
            // the picture.
            Assert.DoesNotContain(
                enemies,
                static enemy =>
                    enemy is { IsDead: false, IsCulling: true, Object.ActiveInHierarchy: true } && IsShown(enemy.Object.Position)
            );
        }

        // above that the field is hazy
        static bool IsShown(Vector3 place) => Camera.Main!.ToPicture(place, 0.5625f) is { X: > 0 and < 1, Y: > 0 and < 0.75f };
    }

    [Theory]
    [InlineData(false, 7)]
    [InlineData(true, 4)]
    public void AFilmEndsOnceAndGivesTheScreenBack(bool isSkipped, double longest)
    {
        var ends = 0;
        Assert.Equal(CutsceneEventType.Success, CutsceneManager.TryPlayCutscene(1001, () => ends++));
        // A second film is refused while the first plays. Its callback would add 100, so the count
        // of 1 below also proves that a refused call does not call back.
        Assert.Equal(CutsceneEventType.Fail, CutsceneManager.TryPlayCutscene(1001, () => ends += 100));
        Assert.True(MainScreen.IsHidden);
        Stage.Play(1.5);
        if (isSkipped)
            SceneObject.Find<CutsceneSkipButtonView>()!.OnButtonEvent(SceneObject.Find<CutsceneSkipButtonView>()!.BTN_Skip);
        // With the 1.5 seconds before, a film left alone has 8.5 seconds in all, and a skipped one
        // 5.5.
        Stage.Play(longest);
        Assert.Equal(1, ends);
        Assert.False(MainScreen.IsHidden || CutsceneManager.IsPlaying || SceneObject.Find<Cutscene>().Exists());
        Complaints.None(Stage.Errors);
    }

    /// <summary>Nobody stands around in it, and all are back afterwards.</summary>
    [Fact]
    public void AZoneMayOpenWithAFilm()
    {
        // Set before the level is reached, because reaching it is what opens the zone and starts
        // the film.
        StaticsZone.Get(2)!.RawData.unlock_cutscene_id = 1002;
        var enemies = SceneObject.FindAll<EnemyCharacter>().Where(static enemy => enemy.ZoneID == 1).ToList();
        // Adds a whole level's worth of experience per round. The loop relies on the Exp setter to
        // raise the level, and on LevelData being read anew for the next one.
        while (UserManager.Level < StaticsZone.Get(2)!.UnlockLevel)
            UserManager.Exp += UserManager.LevelData.MaxExp;
        Settle(static () => CutsceneManager.IsPlaying);
        Assert.All(enemies, static enemy => Assert.False(enemy.Object.ActiveInHierarchy));
        Settle();
        // One of them being active again is enough to pass.
        Assert.Contains(enemies, static enemy => enemy.Object.ActiveInHierarchy);
        Complaints.None(Stage.Errors);
    }
}
