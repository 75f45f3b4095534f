/*
 * Shows the zones up to the player's level that have not been shown yet, then returns to InGame.
 * FindNext picks the next one, and Co_PlayDirection moves the camera there, opens the zone and
 * plays its film, if it has one. _coPlayDirection tells _Finish whether the tour was cut short,
 * and _filmed tells FinalizeCutscenePlay whether the field is still cleared for a film. Both must
 * be kept exact, or the field stays empty or the zones stay shut.
 */
using System.Collections;

namespace Tallgrove.Game;

/// <summary>Flies to each zone that the player's level has opened, and opens it there.</summary>
public sealed class GameManagerState_ZoneUnlockCatchingUp() : GameManagerState(GameManagerStateType.ZoneUnlockCatchingUp)
{
    private const float CHANGE_TARGET_DELAY = 0.25f;
    private const float UNLOCK_WAIT_TIME = 0.75f;
    private const float LONGEST_UNLOCK = 10;
    private const float FADE_DURATION = 1;

    private readonly CoroutineWaiter _waiter = new();
    private Routine? _coPlayDirection;
    private MainScreen.Hold? _hold;
    /// <summary>
    /// Set from PrepareCutscenePlay to FinalizeCutscenePlay, and null outside a film.
    /// </summary>
    private ZoneDef? _filmed;

    protected override void _Start(GameManagerStateType preStateKey, object? startParam)
    {
        ZoneManager.ChangeMaxZone(UserManager.Level);
        ApplyPlayerView();
        // With nothing to show, neither hold nor coroutine is taken, and _Finish has nothing to
        // undo.
        if (FindNext(1) is null)
        {
            ChangeState(GameManagerStateType.InGame);
            return;
        }
        _hold = MainScreen.Hide();
        _coPlayDirection = StartCoroutine(Co_PlayDirection());
    }

    protected override void _Finish(GameManagerStateType nextStateKey)
    {
        // A tour that ran to its end has set this to null itself. If it is still set, the rest of
        // the zones is opened without the flight, and the camera is brought back.
        if (_coPlayDirection is not null)
        {
            ReleaseCoroutine(ref _coPlayDirection);
            ZoneManager.UnlockZone(UserManager.Level, true, null);
            ReturnCamera();
        }
        GiveBack();
    }

    protected override void _Release()
    {
        GiveBack();
        base._Release();
    }

    private void GiveBack()
    {
        if (_hold is null)
            return;
        _hold.Expire();
        _hold = null;
        // Leaving in the middle of a film also has to bring the field back. Without a film this
        // returns at once.
        FinalizeCutscenePlay();
    }

    /// <summary>From that level on, the first that opens a zone which has not been shown yet.</summary>
    private static (int Level, SceneObject Place)? FindNext(int level)
    {
        // The level is read at each step. At level 6, with zones waiting at 3 and 6, a search from
        // 1 finds 3, from 4 finds 6, and from 7 finds none.
        for (; level <= UserManager.Level; level++)
            if (ZoneManager.GetUnlockCamTf(level).Exists(out var place))
                return (level, place);
        return null;
    }

    private IEnumerator Co_PlayDirection()
    {
        for (var next = FindNext(1); next is var (level, place); next = FindNext(level + 1))
        {
            yield return CoroutineUtil.WaitForSeconds(CHANGE_TARGET_DELAY);
            ZoneManager.ShowZoneByUnlockLevel(level);
            ZoneManager.SetActiveLockIndicator(level, false);
            // Without a camera this yields null, which costs one frame, and the zone is opened all
            // the same.
            yield return Cam.Alive()?.Co_ChangeTarget(place, immediately: false);
            yield return CoroutineUtil.WaitForSeconds(UNLOCK_WAIT_TIME);
            ZoneManager.UnlockZone(level, false, _waiter.Signal);
            // The limit keeps a signal that does not come from holding the player here.
            yield return _waiter.Wait(LONGEST_UNLOCK);
            ZoneManager.RefreshPlayerIn(false);
            yield return Co_PlayUnlockCutscene(StageHelper.GetZoneDefByUnlockLevel(level));
        }
        yield return Cam.Alive()?.Co_ChangeTargetToDefault(immediately: true);
        // Must come before ChangeState, or _Finish would take the tour for an interrupted one.
        _coPlayDirection = null;
        ChangeState(GameManagerStateType.InGame);
    }

    /// <summary>Some zones open with a little film. Whoever lives in the field is away meanwhile.</summary>
    private IEnumerator Co_PlayUnlockCutscene(ZoneDef? zone)
    {
        if (zone is not { HasUnlockCutscene: true } || !CutsceneManager.IsCutsceneLoadable(zone.UnlockCutsceneId))
            yield break;
        CutsceneManager.FadeOut(FADE_DURATION, null);
        // The field is cleared only when the fade has had its time, so that nobody is seen
        // vanishing.
        yield return CoroutineUtil.WaitForSeconds(FADE_DURATION);
        PrepareCutscenePlay(zone);
        // If the film does not start, the darkness is lifted here. Either way the field is
        // restored below.
        if (CutsceneManager.TryPlayCutscene(zone.UnlockCutsceneId, null) == CutsceneEventType.Success)
            yield return CoroutineUtil.WaitWhile(static () => CutsceneManager.IsPlaying);
        else
            CutsceneManager.FadeIn(FADE_DURATION, null);
        FinalizeCutscenePlay();
    }

    private void PrepareCutscenePlay(ZoneDef zone)
    {
        // Noted before anything is hidden, so that FinalizeCutscenePlay also restores a field that
        // was only partly cleared.
        _filmed = zone;
        Field?.Chapter.Alive()?.DisableAllFieldEnemies();
        BuildingManager.SetModelActiveAll(false);
        NpcVisibilityService.BeginHide();
        EggCollectManager.PauseCollecting();
        NestManager.BeginHideAll();
        ZoneManager.SetActiveCutsceneHideObjs(zone.ID, false);
    }

    private void FinalizeCutscenePlay()
    {
        if (_filmed is not { } zone)
            return;
        // Emptied first, so that a second call, from the coroutine or from GiveBack, does not end
        // the hiding twice.
        _filmed = null;
        Field?.Chapter.Alive()?.EnableAllFieldEnemies();
        BuildingManager.SetModelActiveAll(true);
        NpcVisibilityService.EndHide();
        NestManager.EndHideAll();
        EggCollectManager.ResumeCollecting();
        // Uses the zone that was filmed, since these objects were hidden by its ID.
        ZoneManager.SetActiveCutsceneHideObjs(zone.ID, true);
        ZoneManager.RefreshPlayerIn(false);
    }
}
