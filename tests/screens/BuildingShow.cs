using System.Collections;

namespace Tallgrove.Screens;

/// <summary>Pads, buildings that rise, farms and stations, in the real chapter.</summary>
internal static class BuildingShow
{
    private const int Level = 8;

    public static IEnumerator Play(Studio studio)
    {
        Files.DataFolder = Directory.CreateTempSubdirectory("tallgrove-show-").FullName;
        GameStart.BeginAt("stage");
        yield return CoroutineUtil.WaitUntil(() => GameManager.CurrentStateKey == GameManagerStateType.InGame);
        CurrencyManager.GetSilently(ECurrencyType.Meat, 100000);
        CurrencyManager.GetSilently(ECurrencyType.Amber, 10000);
        EventCollector.AddEventCount(EGlobalEventType.LevelUp, Level);
        EventCollector.AddEventCount(EGlobalEventType.CompleteQuest, 1, 14);
        yield return CoroutineUtil.WaitForSeconds(0.5);

        foreach (var (name, id) in new[] { ("cave", BuildingIds.CAVE), ("farm", BuildingIds.FARM_MEAT) })
        {
            var place = BuildingManager.GetBuildingTF(id)!;
            ZoneManager.EnableNearZone(id == BuildingIds.CAVE ? 1 : 3, isHideNotNearZone: false);
            var pad = place.GetInChildren<PurchasePlace>()!;
            StageHelper.GetPlayer()!.TryWarp(pad.Object.Position);
            yield return CoroutineUtil.WaitForSeconds(0.6);
            yield return studio.Shoot($"{name}-pad", 1);
            yield return CoroutineUtil.WaitForSeconds(0.7);
            yield return studio.Shoot($"{name}-paying", 1);
            yield return CoroutineUtil.WaitForSecondsOrUntil(6, () => BuildingManager.IsBuildingActive(id));
            yield return CoroutineUtil.WaitForSeconds(0.25);
            yield return studio.Shoot($"{name}-rises", 1);
            yield return CoroutineUtil.WaitForSeconds(1.5);
            yield return studio.Shoot($"{name}-stands", 1);
        }
        FarmManager.ShowPopUpView(BuildingIds.FARM_MEAT);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("farm-page", 1);
    }
}
