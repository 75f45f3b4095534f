/*
 * Sets up a zone with the helper shop and the hangar, then shows carriers, hunters and helpers on
 * trial in three parts that run one after another. The parts build on each other: the meat given
 * in Carry is still there for the purchases in Hunt, and each of these two hands the camera back
 * before the next begins. The methods follow the helpers by polling their state, mostly with a
 * time limit, so that a state which never comes delays the run but doesn't hang it. Short fixed
 * waits after a change of state let the movement get far enough to be seen.
 */
using System.Collections;

namespace Tallgrove.Screens;

/// <summary>Helpers at work: they come out of the hangar, carry meat home, hunt, and park again; others come on trial.</summary>
internal static class BotShow
{
    private const int Level = 8;
    private const int Shop = 60;
    private const int Hangar = 61;
    private const int Zone = 4;

    public static IEnumerator Play(Studio studio)
    {
        yield return ChapterShow.Enter(Level);
        // Opens zones 2 to 8 in rising order before the highest zone is set to 8. The zone entered
        // afterwards is 4, where the shop and the hangar are used.
        for (var level = 2; level <= Level; level++)
            ZoneManager.UnlockZone(level, immdiate: true, null);
        ZoneManager.ChangeMaxZone(Level);
        ZoneManager.EnterZone(new ZoneIdentifier(Zone, EZoneType.Normal), withShowEnteringView: false, "Show");
        // Counts one kill of the shop's barrier without a fight.
        EventCollector.AddEventCount(EGlobalEventType.Kill_SpecificEnemy, 1, (int)EEnemyType.Bot_Shop_Barrier);
        BuildingManager.ForcedActiveBuilding(Shop);
        BuildingManager.ForcedActiveBuilding(Hangar);
        var player = StageHelper.GetPlayer()!;
        var hangar = BuildingManager.GetBuildingTF(Hangar)!;
        // Reckoned from the hangar's own axes, so the player stands 12 ahead of it and 4 to its
        // right whichever way it is turned.
        player.TryWarp(hangar.Position + hangar.Forward * 12 + hangar.Right * 4);
        // Pictures start when nothing is scheduled and no popup is showing, so that none of these
        // gets in the way.
        yield return ChapterShow.Watch(static () => !GlobalScheduler.HasSchedule && !PopupManager.HasShowing);

        yield return Carry(studio);
        yield return Hunt(studio);
        yield return Try(studio);
    }

    private static IEnumerator Carry(Studio studio)
    {
        CurrencyManager.GetSilently(ECurrencyType.Meat, 100000);
        Buy(EBotAbilityType.CargoBot_Count, 2);
        yield return ChapterShow.Settle(); // something is offered
        yield return studio.Shoot("bots-new", 1);
        // Index 0 needs at least one carrier, so the purchase above must have gone through. The
        // rest of the method follows this same carrier.
        var carrier = SceneObject.FindAll<CargoBot>(includeInactive: true)[0]; // it may have parked already
        yield return CoroutineUtil.WaitForSecondsOrUntil(30, () => carrier.State == EBotStateType.EnterHangar);
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot("bots-park", 1);
        // A parked carrier is recognised by its object being switched off; coming out again is the
        // reverse.
        yield return CoroutineUtil.WaitForSecondsOrUntil(30, () => !carrier.Object.ActiveSelf);

        // Meat in the player's cargo is the work that brings the carrier out. The amount of 60 is
        // given whatever the cargo limit is.
        UserManager.AddCargoAmount(ECurrencyType.Meat, 60, useLimit: false);
        yield return CoroutineUtil.WaitForSecondsOrUntil(5, () => carrier.Object.ActiveSelf);
        yield return CoroutineUtil.WaitForSeconds(0.8);
        yield return studio.Shoot("bots-come-out", 1);
        yield return CoroutineUtil.WaitForSecondsOrUntil(20, () => carrier.IsHandingOver);
        yield return CoroutineUtil.WaitForSeconds(0.5);
        yield return studio.Shoot("bots-take", 1);
        // IsHandingOver is true both when the carrier takes the meat and when it delivers it.
        // Without waiting for it to turn false here, the wait for the delivery would end at once
        // on the taking.
        yield return CoroutineUtil.WaitForSecondsOrUntil(5, () => !carrier.IsHandingOver);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("bots-carry", 1);
        yield return CamContainer.GetCamController()!.Co_ChangeTarget(carrier.Object, immediately: false);
        yield return CoroutineUtil.WaitForSecondsOrUntil(60, () => carrier.IsHandingOver);
        yield return CoroutineUtil.WaitForSeconds(0.4);
        yield return studio.Shoot("bots-deliver", 1);
        yield return CamContainer.GetCamController()!.Co_ChangeTargetToDefault(immediately: true);
    }

    private static IEnumerator Hunt(Studio studio)
    {
        // No money is given here, so what Carry left has to be enough for all eleven levels.
        Buy(EBotAbilityType.HunterBot_Count, 1);
        Buy(EBotAbilityType.HunterBot_Power, 5);
        Buy(EBotAbilityType.HunterBot_Capacity, 5);
        yield return CoroutineUtil.WaitForSecondsOrUntil(5, static () => SceneObject.Find<HunterBot>().Exists());
        var hunter = SceneObject.Find<HunterBot>()!;
        yield return CamContainer.GetCamController()!.Co_ChangeTarget(hunter.Object, immediately: false);
        // The attack is awaited twice, first its start and then its end, so that one picture shows
        // the blow and the next the prey. The hunter counts as loaded once its cargo is no longer
        // empty.
        yield return CoroutineUtil.WaitForSecondsOrUntil(30, () => hunter.Model.IsAttackPlaying);
        yield return CoroutineUtil.WaitForSeconds(0.3);
        yield return studio.Shoot("bots-hunt", 1);
        yield return CoroutineUtil.WaitForSecondsOrUntil(30, () => !hunter.Model.IsAttackPlaying);
        yield return CoroutineUtil.WaitForSeconds(1.4);
        yield return studio.Shoot("bots-prey", 1);
        yield return CoroutineUtil.WaitForSecondsOrUntil(30, () => !hunter.Context.IsCargoEmpty(hunter));
        yield return studio.Shoot("bots-loaded", 1);
        yield return CamContainer.GetCamController()!.Co_ChangeTargetToDefault(immediately: true);
    }

    private static IEnumerator Try(Studio studio)
    {
        BotManager.TryStartTrial(StaticsAdSupplyEtc.GetDef(ERewardType.BotTrial), 1, null);
        yield return CoroutineUtil.WaitForSeconds(3);
        yield return studio.Shoot("trial-arrives", 1);
        // The main screen is hidden while helpers arrive and again while they leave, so its return
        // marks the end of either scene.
        yield return CoroutineUtil.WaitForSecondsOrUntil(20, static () => !MainScreen.IsHidden);
        UserManager.AddCargoAmount(ECurrencyType.Meat, 60, useLimit: false);
        yield return CoroutineUtil.WaitForSeconds(6);
        yield return studio.Shoot("trial-works", 1);
        // Leaves a tenth of a second on the trial, so that the leaving scene follows without the
        // full time having to pass.
        SaveDataManager.GetData<BotSaveData>()!.GetTrialSegment(1)!.SetRemainingSeconds(0.1f);
        yield return CoroutineUtil.WaitForSecondsOrUntil(10, static () => MainScreen.IsHidden);
        yield return CoroutineUtil.WaitForSeconds(2.2);
        yield return studio.Shoot("trial-leaves", 1);
        yield return CoroutineUtil.WaitForSecondsOrUntil(15, static () => !MainScreen.IsHidden);
        yield return studio.Shoot("trial-over", 1);
    }

    /// <summary>
    /// Upgrades by direct calls without opening the shop, then reports the popup as closed once,
    /// after the last level.
    /// </summary>
    private static void Buy(EBotAbilityType type, int levels)
    {
        for (; levels > 0; levels--)
            BotManager.OnClickUpgrade(type);
        BotManager.OnCloseUpgradePopup();
    }
}
