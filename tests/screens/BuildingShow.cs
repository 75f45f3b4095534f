using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>Pads, buildings that rise, farms and stations, in the real chapter.</summary>
internal static class BuildingShow
{
    private const int Level = 8;

    private static readonly Vector2 BackButton = new(46, 58), CloseButton = new(664, 1076);

    public static IEnumerator Play(Studio studio)
    {
        Files.DataFolder = Directory.CreateTempSubdirectory("tallgrove-show-").FullName;
        GameStart.BeginAt("stage");
        yield return CoroutineUtil.WaitUntil(static () => GameManager.CurrentStateKey == GameManagerStateType.InGame);
        ZoneManager.UnlockZone(Level, immdiate: true, null);
        CurrencyManager.GetSilently(ECurrencyType.Meat, 100000);
        CurrencyManager.GetSilently(ECurrencyType.Amber, 10000);
        EventCollector.AddEventCount(EGlobalEventType.LevelUp, Level);

        yield return Build(studio, "farm", BuildingIds.FARM_MEAT, zone: 3);
        FarmManager.ShowPopUpView(BuildingIds.FARM_MEAT);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("farm-page", 1);
        yield return Press(studio, BackButton);

        yield return Build(studio, "station", BuildingIds.STATION_1_1, zone: 4);
        GeneratorQuestManager.ShowView(100);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("station-page", 1);
        yield return Press(studio, CloseButton);
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot("station-creature", 1);
        yield return CoroutineUtil.WaitForSeconds(3);
        yield return studio.Shoot("station-creature-2", 1);
    }

    private static IEnumerator Press(Studio studio, Vector2 place)
    {
        studio.Hand.Move(place);
        yield return null;
        studio.Hand.Press();
        yield return null;
        studio.Hand.Release();
        yield return CoroutineUtil.WaitForSeconds(0.8);
    }

    private static IEnumerator Build(Studio studio, string name, int id, int zone)
    {
        ZoneManager.EnableNearZone(zone, isHideNotNearZone: false);
        var pad = BuildingManager.GetBuildingTF(id)!.GetInChildren<PurchasePlace>(includeInactive: true)!;
        StageHelper.GetPlayer()!.TryWarp(pad.Object.Position + new Vector3(4, 0, 4));
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot($"{name}-pad", 1);
        StageHelper.GetPlayer()!.TryWarp(pad.Object.Position);
        yield return CoroutineUtil.WaitForSeconds(1.4);
        yield return studio.Shoot($"{name}-paying", 1);
        yield return CoroutineUtil.WaitForSecondsOrUntil(6, () => BuildingManager.IsBuildingActive(id));
        yield return CoroutineUtil.WaitForSeconds(0.25);
        yield return studio.Shoot($"{name}-rises", 1);
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot($"{name}-stands", 1);
    }
}
