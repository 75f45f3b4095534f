using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>An egg on its way from a nest to whoever is in it, the one who carries eggs for a living, and a golden egg.</summary>
internal static class NestShow
{
    public static IEnumerator Play(Studio studio)
    {
        Files.DataFolder = Directory.CreateTempSubdirectory("tallgrove-show-").FullName;
        GameStart.BeginAt("stage");
        yield return CoroutineUtil.WaitForSecondsOrUntil(40, static () => GameManager.CurrentStateKey == GameManagerStateType.InGame);
        yield return CoroutineUtil.WaitForSeconds(0.5);
        var player = StageHelper.GetPlayer()!;
        var nest = NestManager.GetNest(2)!;
        player.TryWarp(nest.Object.Position + new Vector3(-5, 0, 2));
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("nest-egg", 1);
        player.TryWarp(nest.Object.Position);
        yield return CoroutineUtil.WaitForSeconds(0.4);
        yield return studio.Shoot("nest-flight", 1);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("nest-empty", 1);

        var hatcher = EggHatcherManager.GetEggHatchers().First(static hatcher => hatcher.ID == 101);
        player.TryWarp(hatcher.CareTransform.Position);
        yield return CoroutineUtil.WaitForSeconds(2.2);
        yield return studio.Shoot("hatcher-panel", 1);
        DateTimeHelper.Adjust(0, 0, 3);
        player.TryWarp(hatcher.CareTransform.Position + new Vector3(4, 0, 4));
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("hatcher-ready", 1);
        player.TryWarp(hatcher.CareTransform.Position);
        yield return CoroutineUtil.WaitForSeconds(0.5);
        yield return studio.Shoot("hatcher-crack", 1);
        DateTimeHelper.Adjust(0, 0, 0);

        yield return Hire(studio, player);
        yield return FindGoldenEgg(studio, player);
    }

    private static IEnumerator Hire(Studio studio, PlayableCharacter player)
    {
        UserManager.DEV_SetLevel(6);
        yield return ChapterShow.Watch(static () => MainScreen.IsHidden && SceneObject.Find<EggCollectorSeller>().Exists() && !PopupManager.HasShowing);
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("seller-comes", 1);
        yield return ChapterShow.Watch(static () => !GlobalScheduler.HasSchedule);
        player.TryWarp(SceneObject.Find<EggCollectorSeller>()!.Object.Position + new Vector3(2, 0, -2));
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("seller-offers", 1);
        EggCollectorPopup.ShowForced(skipAnim: false);
        yield return studio.Shoot("seller-popup", 40);
        EggCollectorPopup.HideForced(skipAnim: true);
        EggCollectManager.StartOnboardingFromPopup();
        yield return ChapterShow.Watch(static () => !GlobalScheduler.HasSchedule);
        yield return CoroutineUtil.WaitForSeconds(2);
        var collector = SceneObject.Find<EggCollector>()!;
        var camera = CamContainer.GetCamController()!;
        yield return camera.Co_ChangeTarget(collector.Object, immediately: false);
        yield return studio.Shoot("collector-walks", 1);
        yield return CoroutineUtil.WaitForSecondsOrUntil(20, () => collector.Object.GetInChildren<Egg>().Exists());
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("collector-carries", 10);
        yield return camera.Co_ChangeTargetToDefault(immediately: true);
    }

    private static IEnumerator FindGoldenEgg(Studio studio, PlayableCharacter player)
    {
        SuddenEnemyManager.SetVisibleUI(false);
        yield return studio.Shoot("golden-arrow", 30);
        var nest = SceneObject.FindAll<RVEggNest>(includeInactive: true).First(static nest => nest.HasSpawnedEgg);
        player.TryWarp(nest.Object.Position + new Vector3(-2, 0, -1.5f));
        yield return CoroutineUtil.WaitForSeconds(0.8);
        yield return studio.Shoot("golden-egg", 1);
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("golden-popup", 20);
    }
}
