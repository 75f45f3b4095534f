using System.Collections;

namespace Tallgrove.Screens;

/// <summary>The opening, a zone that opens, the closed edge behind it, and what is announced.</summary>
internal static class ZoneShow
{
    public static IEnumerator Play(Studio studio)
    {
        Files.DataFolder = Directory.CreateTempSubdirectory("tallgrove-show-").FullName;
        GameStart.BeginAt("stage");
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
        yield return camera.Co_ChangeTarget(ZoneManager.GetUnlockCamTf(2), immediately: false);
        yield return studio.Shoot("zone-closed");
        ZoneManager.UnlockZone(2, immdiate: false, null);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("zone-opening", 1);
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("zone-open");
        ZoneManager.EnterZone(new ZoneIdentifier(2, EZoneType.Normal), withShowEnteringView: true, "Walk");
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("zone-name", 1);

        ContentUnlockCinematicManager.Play(new ContentUnlockCinematicRequest { IconSprite = Assets.Load<Sprite>("Icons/Hud/WorldMap"), LocalizedTitle = "Map" });
        yield return CoroutineUtil.WaitForSeconds(2.5);
        yield return studio.Shoot("zone-news", 1);
    }

    /// <summary>How the second chapter begins.</summary>
    public static IEnumerator PlayCrossing(Studio studio)
    {
        Files.DataFolder = Directory.CreateTempSubdirectory("tallgrove-show-").FullName;
        GameStart.BeginAt("Chapter2_stage");
        yield return CoroutineUtil.WaitUntil(static () => CutsceneManager.IsPlaying);
        for (var i = 1; CutsceneManager.IsPlaying && i <= 6; i++)
        {
            yield return CoroutineUtil.WaitForSeconds(2);
            yield return studio.Shoot($"crossing-{i}", 1);
        }
        yield return CoroutineUtil.WaitForSecondsOrUntil(20, static () => GameManager.CurrentStateKey == GameManagerStateType.InGame);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("crossing-there", 1);
    }
}
