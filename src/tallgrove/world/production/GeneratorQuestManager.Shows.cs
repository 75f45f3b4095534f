/*
 * Plays the camera shows for a filled collection, for finished brews and for the ship. Play hides
 * the main screen and runs the show as a coroutine; EndShow, reached at its end or when the
 * manager is released, gives the screen back and tells whoever waits. IsWatchedDirect is set and
 * saved before the pictures start, so a show that is cut short is not repeated. Stations and the
 * ship signal their own end, and each wait for them is limited by LONGEST_SHOW.
 */
using System.Collections;

namespace Tallgrove.World;

/// <summary>
/// What the player sees when a station or the ship wakes up. One show at a time; whoever waits for it is always told, once.
/// </summary>
public sealed partial class GeneratorQuestManager
{
    private const float CAM_WAIT_TIME = 0.5f;
    private const float SHIP_REFINE_WAIT_TIME = 1.2f;
    private const float LONGEST_SHOW = 30;
    private const int SHIP_ZONE = 4;

    private Routine? _coDirect;
    private MainScreen.Hold? _hold;
    private Action? _onShowDone;

    public static bool IsPlayingDirect => Instance?._coDirect is { IsOver: false };

    /// <summary>All that has not been shown yet, one after the other.</summary>
    public static bool TryPlayDirect(int chapter, Action? done) => Instance?.OnTryPlayDirect(chapter, done) ?? false;

    private bool OnTryPlayDirect(int chapter, Action? done)
    {
        // The callback is told here as well, so false means that nothing was started, not that the
        // caller still has to go on by itself.
        if (IsPlayingDirect || _questInfosByChapter.GetValueOrDefault(chapter) is not { IsWatchedDirect: false } quest || !HasUnseen(quest))
        {
            done?.Invoke();
            return false;
        }
        Play(Co_DirectCompleteRefine(quest), done);
        return true;
    }

    private static bool HasUnseen(GeneratorQuestInfo quest)
    {
        foreach (var building in quest.BuildingInfos)
            if (building is { IsRewarded: true, IsWatchedDirect: false })
                return true;
        // True even when each station has been seen but the ship has not: with 3 of 3 rewarded,
        // its lift-off is still to come. The caller has ruled out a quest whose own show was
        // watched.
        return quest.GetBuildingRewardedCount() >= quest.BuildingInfosCount;
    }

    private void PlayDirectCompleteCollection(GeneratorCollectionQuestInfo quest, Action done)
    {
        if (IsPlayingDirect || quest.Segment.IsWatchedDirect)
            done();
        else
            Play(Co_DirectCompleteCollection(quest), done);
    }

    private void Play(IEnumerator show, Action? done)
    {
        // Overwrites callback and hold, so callers must check IsPlayingDirect first.
        _onShowDone = done;
        _hold = MainScreen.Hide(withTopBar: true);
        _coDirect = App.Coroutine(Co_Play(show));
    }

    private IEnumerator Co_Play(IEnumerator show)
    {
        yield return show;
        // Puts the zones back around the player after the camera has been to others.
        ZoneManager.RefreshPlayerIn(hideNotNearZones: true);
        EndShow();
    }

    private void EndShow()
    {
        // Also called on release, when there may be no show, hence the null checks. Routine and
        // hold are cleared before the callback, so that it finds IsPlayingDirect false and may
        // start the next show.
        _coDirect?.Stop();
        _coDirect = null;
        _hold?.Expire();
        _hold = null;
        Guard.TellOnce(ref _onShowDone);
    }

    private IEnumerator Co_DirectCompleteCollection(GeneratorCollectionQuestInfo quest)
    {
        quest.Segment.IsWatchedDirect = true;
        ReserveSave();
        if (!_handlersByBuildingID.TryGetValue(quest.Building.ID, out var station))
            yield break;
        yield return Wait(done => station.PlayQuestReward(quest, done));
    }

    private IEnumerator Co_DirectCompleteRefine(GeneratorQuestInfo quest)
    {
        var eye = CamContainer.GetCamController();
        foreach (var building in quest.BuildingInfos)
        {
            if (!building.IsRewarded || building.IsWatchedDirect)
                continue;
            // This also moves the quest on: CurrentBuilding picks the first station without this
            // mark, so the next one is current while the show still runs.
            building.Segment.IsWatchedDirect = true;
            ReserveSave();
            if (_handlersByBuildingID.TryGetValue(building.ID, out var station))
            {
                // The station may stand far from the player, so its zone is woken before the
                // camera goes there.
                ZoneManager.KeepAwake(GetZoneID(building));
                yield return eye.Alive()?.Co_ChangeTarget(station.Tf, immediately: false);
                yield return Wait(done => station.PlayRefineReward(building, done));
            }
            if (_shipHandler is not { } ship)
                continue;
            ZoneManager.KeepAwake(SHIP_ZONE);
            yield return eye.Alive()?.Co_ChangeTarget(ship.BatteryTf, immediately: false);
            yield return Wait(done => ship.PlayRefineReward(building, done));
        }
        // Stands outside the loop, so the ship also lifts off when the stations were all seen on
        // an earlier occasion.
        if (quest.GetBuildingRewardedCount() >= quest.BuildingInfosCount)
            yield return Co_DirectCompleteRefineAll(quest);
        yield return eye.Alive()?.Co_ChangeTargetToDefault(immediately: false);
        yield return CoroutineUtil.WaitForSeconds(CAM_WAIT_TIME);
    }

    /// <summary>All stations run: the ship lifts off.</summary>
    private IEnumerator Co_DirectCompleteRefineAll(GeneratorQuestInfo quest)
    {
        quest.Segment.IsWatchedDirect = true;
        ReserveSave();
        if (_shipHandler is not { } ship)
            yield break;
        yield return CoroutineUtil.WaitForSeconds(CAM_WAIT_TIME);
        var waiter = new CoroutineWaiter();
        // The lift-off starts while the camera still rests on its last target. After 1.2 seconds
        // the camera turns to the ship, and then the show waits for the signal, at most 30
        // seconds.
        ship.PlayRefineShip(waiter.Signal);
        yield return CoroutineUtil.WaitForSeconds(SHIP_REFINE_WAIT_TIME);
        yield return CamContainer.GetCamController().Alive()?.Co_ChangeTarget(ship.ShipTf, immediately: false);
        yield return waiter.Wait(LONGEST_SHOW);
    }

    /// <summary>A thing that vanishes in the middle of its show must not keep the player's stick.</summary>
    private static IEnumerator Wait(Action<Action> play)
    {
        var waiter = new CoroutineWaiter();
        // This method is no iterator: the animation starts as soon as it is called, and just the
        // waiting is handed back to the coroutine.
        play(waiter.Signal);
        return waiter.Wait(LONGEST_SHOW);
    }
}
