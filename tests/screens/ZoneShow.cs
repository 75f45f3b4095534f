/*
 * Shows the zones of the world in three ways. Play goes from the opening film to the unlocking of
 * zone 2 and the news of the map, PlayCrossing films how the second chapter begins, and PlayWalk
 * crosses the zones of both chapters on foot. For the walk, the private PlayWalk prepares the
 * player and warps it to the centre of a zone, and Walk then steers it along a path to the next
 * centre. The shows wait for the film or for the InGame state before they go on, because their
 * timings count from there.
 */
using System.Collections;
using System.Numerics;
using Corvane.Engine.Landscape;
using Tallgrove.Tests.Game;

namespace Tallgrove.Screens;

/// <summary>The opening, a zone that opens, the closed edge behind it, and what is announced.</summary>
internal static class ZoneShow
{
    public static IEnumerator Play(Studio studio)
    {
        GameStart.BeginAt("stage");
        // The waits below are measured from the start of the film: the first picture comes 2.8
        // seconds in, the second 6.5 seconds after that.
        yield return CoroutineUtil.WaitUntil(static () => CutsceneManager.IsPlaying);
        yield return CoroutineUtil.WaitForSeconds(2.8);
        yield return studio.Shoot("zone-film", 1);
        yield return CoroutineUtil.WaitForSeconds(6.5);
        yield return studio.Shoot("zone-intro", 1);
        yield return CoroutineUtil.WaitUntil(static () => GameManager.CurrentStateKey == GameManagerStateType.InGame);
        WorldMapManager.ShowWorldMap();
        yield return studio.Shoot("zone-map");
        WorldMapManager.HideWorldMap();

        var camera = CamContainer.GetCamController()!;
        // Brings the camera to zone 2 while it is still closed, so the same view shows it before,
        // during and after the opening.
        yield return camera.Co_ChangeTarget(ZoneManager.GetUnlockCamTf(2), immediately: false);
        yield return studio.Shoot("zone-closed");
        // Not immediate, so that there is an opening to see: one picture after a second, the next
        // 1.5 seconds later.
        ZoneManager.UnlockZone(2, immdiate: false, null);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("zone-opening", 1);
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("zone-open");
        ZoneManager.EnterZone(new ZoneIdentifier(2, EZoneType.Normal), withShowEnteringView: true, "Walk");
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("zone-name", 1);

        ContentUnlockCinematicManager.Play(
            new ContentUnlockCinematicRequest { IconSprite = Assets.Load<Sprite>("Icons/Hud/WorldMap"), LocalizedTitle = "Map" }
        );
        yield return CoroutineUtil.WaitForSeconds(2.5);
        yield return studio.Shoot("zone-news", 1);
    }

    /// <summary>How the second chapter begins.</summary>
    public static IEnumerator PlayCrossing(Studio studio)
    {
        GameStart.BeginAt("Chapter2_stage");
        yield return ShootCrossing(studio);
    }

    internal static IEnumerator ShootCrossing(Studio studio)
    {
        yield return CoroutineUtil.WaitUntil(static () => CutsceneManager.IsPlaying);
        // Ends with the film or after six pictures, whichever comes first. A film of 5 seconds
        // gives three, because it is still running when the third wait begins at 4 seconds.
        for (var i = 1; CutsceneManager.IsPlaying && i <= 6; i++)
        {
            yield return CoroutineUtil.WaitForSeconds(2);
            yield return studio.Shoot($"crossing-{i}", 1);
        }
        yield return CoroutineUtil.WaitForSecondsOrUntil(20, static () => GameManager.CurrentStateKey == GameManagerStateType.InGame);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("crossing-there", 1);
    }

    /// <summary>On foot through all zones, from the middle of each over its border into the next.</summary>
    public static IEnumerator PlayWalk(Studio studio)
    {
        yield return PlayWalk(studio, chapter: 1, level: 24);
        yield return PlayWalk(studio, chapter: 2, level: 50);
    }

    private static IEnumerator PlayWalk(Studio studio, int chapter, int level)
    {
        yield return ChapterShow.Enter(level, chapter);
        AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, EAbilityType.HP, 500); // nobody comes so far without
        var player = StageHelper.GetPlayer()!;
        // Runs beside the walk. To yield it here would never come back, because its loop has no
        // end.
        player.StartRoutine(Co_KeepWell(player));
        // Zones holds the paths of the files in one string, parted by spaces. The list loads each
        // file once, though it is read twice for a leg.
        var zones = SceneObject.Find<Land>()!.Zones.Split(' ').Select(static path => Assets.Load<ZoneFile>(path)!).ToList();
        ZoneManager.UnlockZone(level, immdiate: true, null);
        for (var i = 0; i < zones.Count; i++)
        {
            ZoneManager.EnableNearZone(zones[i].Id, isHideNotNearZone: false);
            player.TryWarp(Plan.ToWorld(zones[i].Centre));
            yield return ChapterShow.Settle();
            // The remainder leads the last zone back to the first: with 5 zones, i = 4 gives (4 +
            // 1) % 5 = 0. As each leg begins with a warp, one that did not arrive does not hold up
            // the next.
            yield return Walk(studio, player, Plan.ToWorld(zones[(i + 1) % zones.Count].Centre), $"walk-{chapter}-{zones[i].Id}");
        }
    }

    private static IEnumerator Co_KeepWell(PlayableCharacter player)
    {
        while (true)
        {
            player.RestoreHPAll();
            yield return null;
        }
    }

    private static IEnumerator Walk(Studio studio, PlayableCharacter player, Vector3 goal, string name)
    {
        var way = new List<Vector3>();
        // Without a path this leg is left out, with no pictures, and the stick is never taken.
        if (!Navigation.FindPath(player.Object.Position, goal, way))
            yield break;
        var stick = player.CreateJoypadInputContext();
        stick.BeginControl();
        // next is the point of the path to head for, and picture counts the pictures. The walk
        // gives up 12 seconds from now. As pictureAt starts at the present, the first picture is
        // due after one frame and the others about two seconds apart.
        var (next, picture, end, pictureAt) = (0, 0, Time.Now + 12, Time.Now);
        while (next < way.Count && Time.Now < end)
        {
            var ahead = way[next] - player.Object.Position;
            // Within 1.5 units a point counts as reached. The stick keeps its direction for that
            // frame, so the player walks on without having to hit the point exactly.
            if (ahead.Length() < 1.5f)
                next++;
            else
                Taps.Push(stick, ahead);
            yield return null;
            if (Time.Now < pictureAt)
                continue;
            Taps.GoOn();
            pictureAt += 2;
            yield return studio.Shoot($"{name}-{++picture:00}", 1);
        }
        // Reached on arrival and when the time is up. The stick must be let go here, or its last
        // push could carry over into the next leg.
        stick.EndControl();
        stick.FinishMoveFactor();
    }
}
