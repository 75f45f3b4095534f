/*
 * Runs normal play from each entry into the state until the next change of state. _Start wires the
 * player and the static events through Listen, and _Finish and _Release both undo that through
 * StopListening. In between, events from the field lead on to Fail or LevelUp, or to views on the
 * screen. A coroutine shows what belongs to the first entry and brings the field's treasure box.
 * It is dropped when play is interrupted, and _isFirstEnter and _isBoxThere tell the next _Start
 * how much of it is still to be done.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>Normal play.</summary>
public sealed partial class GameManagerState_InGame() : GameManagerState(GameManagerStateType.InGame)
{
    private const float BOX_DELAY = 5;

    /// <summary>
    /// Turns true when the views of the first entry have been shown, so it is still false during
    /// that entry.
    /// </summary>
    private bool _isFirstEnter;
    /// <summary>
    /// Set when Co_ShowViewsByGameStart has asked for the field box. From then on _Start leaves the
    /// coroutine alone.
    /// </summary>
    private bool _isBoxThere;
    private Routine? _coShowViewsByGameStart;
    private PlayableCharacter? _player;

    protected override void _Start(GameManagerStateType preStateKey, object? startParam)
    {
        GlobalScheduler.SetEnable(true);
        OptionManager.TryResumeLowSpecAtChapterStart();
        // Without a player nothing is wired and no coroutine starts. _Finish can still run after
        // this, since StopListening copes with a null _player.
        if (Player is not { } player)
        {
            Log.Error("[GameManagerState_InGame] - [_Start] 챕터가 null입니다.");
            return;
        }
        _player = player;
        MainScreen.Refresh();
        Listen(player);
        player.Start_InGame();
        // Counted once: a return from LevelUp or a zone unlock finds the count and adds none.
        if (!EventCollector.HasEventCount(EGlobalEventType.GameManager_RegistAction_And_ShowView))
            EventCollector.AddEventCount(EGlobalEventType.GameManager_RegistAction_And_ShowView);
        SyncNearZonesFromPlayerGround(player);
        ReturnCamera();
        TreasureBoxManager.SetIndicatorActivation(true);
        // The first entry skips this, because the coroutine shows the same pop-up later, after the
        // loading screen and the zone view.
        if (_isFirstEnter)
            ChapterDownloadManager.TryShowDownloadPopUpView(useScheduler: true);
        // A run cut short by a change of state starts anew here. If the views were already shown,
        // only the wait of BOX_DELAY, the wait for a free field and the box are left.
        if (!_isBoxThere) // a new level has come before it
            App.SwapCoroutine(ref _coShowViewsByGameStart, Co_ShowViewsByGameStart());
        // Assigned to itself for the sake of the setter. It stands after Listen, so that a
        // level-up request raised here finds OnRequestLevelUpSequence subscribed.
        UserManager.Exp = UserManager.Exp; // what is left over may be a level of its own
        ChainOfferManager.CheckFirstAccessChainOffer();
    }

    protected override void _Update()
    {
        UpdateAutoHunt();
        if (UIManager.Exists(out var screen))
            CargoRVManager.ShowOn(screen.MiddleUIView.ResourcesInfoView);
    }

    protected override void _Finish(GameManagerStateType nextStateKey)
    {
        App.ReleaseCoroutine(ref _coShowViewsByGameStart);
        StopListening();
    }

    protected override void _Release()
    {
        App.ReleaseCoroutine(ref _coShowViewsByGameStart);
        StopListening();
        base._Release();
    }

    /// <summary>
    /// Several of these events are static and outlive this state, so each subscription needs its
    /// counterpart in StopListening. OnPushEggEvent is assigned, not added to, and so has one
    /// receiver at a time.
    /// </summary>
    private void Listen(PlayableCharacter player)
    {
        player.OnDieEvent += OnPlayerDie;
        player.OnTriggerObstacleEvent += OnTriggerObstacle;
        player.OnCriticalDamagedEvent += OnCriticalDamaged;
        CharacterBase.OnDamagedEvent += OnDamaged;
        EggHatcher.OnPushEggEvent = player.PullEgg;
        EggHatcher.OnEnter += OnEnterEggHatcher;
        EggHatcher.OnStay += OnStayInEggHatcher;
        EggHatcher.OnExit += OnExitEggHatcher;
        UserManager.OnLevelUpSequenceEvent += OnRequestLevelUpSequence;
        InitAutoHunt(player);
        InitAutoPlay(player);
    }

    /// <summary>
    /// Can run twice, from _Finish and again from _Release: removing a handler that is not there
    /// does nothing, and _player is null by then.
    /// </summary>
    private void StopListening()
    {
        ReleaseAutoHunt();
        ReleaseAutoPlay();
        if (_player.Exists())
        {
            _player.OnDieEvent -= OnPlayerDie;
            _player.OnTriggerObstacleEvent -= OnTriggerObstacle;
            _player.OnCriticalDamagedEvent -= OnCriticalDamaged;
        }
        _player = null;
        // With the handlers gone, OnExitEggHatcher can no longer clear this, so it is cleared by
        // hand. If the player is still inside when play resumes, the next OnStay sets it again.
        RadiationManager.IsStayingEggHatcher = false;
        EggCollectManager.SetBlockedEggCollectorChat(false); // he may leave his home while nobody listens
        CharacterBase.OnDamagedEvent -= OnDamaged;
        EggHatcher.OnPushEggEvent = null;
        EggHatcher.OnEnter -= OnEnterEggHatcher;
        EggHatcher.OnStay -= OnStayInEggHatcher;
        EggHatcher.OnExit -= OnExitEggHatcher;
        UserManager.OnLevelUpSequenceEvent -= OnRequestLevelUpSequence;
    }

    private static void SyncNearZonesFromPlayerGround(PlayableCharacter player)
    {
        var zone = player.GetCurrentZoneIdentifier();
        // An id of -1 means that the player stands in no zone: the state of being inside is
        // refreshed, and no zone is entered.
        if (zone.zoneId == -1)
        {
            ZoneManager.RefreshPlayerIn(true);
            return;
        }
        ZoneManager.EnableNearZone(zone.zoneId, true);
        // Entering is skipped when the zone is already the current one, as after a level-up on the
        // spot.
        if (ZoneManager.GetCurStage() != zone.zoneId)
            ZoneManager.EnterZone(zone, false, "Other");
    }

    private IEnumerator Co_ShowViewsByGameStart()
    {
        if (!_isFirstEnter)
        {
            yield return CoroutineUtil.WaitWhile(static () => Loading.IsShowing);
            ZoneManager.ForcedShowCurrentZoneEnteringView();
            yield return CoroutineUtil.WaitUntil(static () => ShopManager.IsIAPRestored); // or what the player owns is offered to him
            // Lets at least one frame pass before it looks, even if the field seems free at once.
            do yield return null;
            while (!FieldAttention.IsFree);
            EventCollector.AddEventCount(EGlobalEventType.GameStart);
            ChapterDownloadManager.TryShowDownloadPopUpView(useScheduler: true);
            // Set last, with no yield since the GameStart count. A run stopped earlier repeats the
            // views, but does not count the start twice.
            _isFirstEnter = true;
        }
        yield return CoroutineUtil.WaitForSeconds(BOX_DELAY);
        yield return CoroutineUtil.WaitUntil(static () => FieldAttention.IsFree);
        TreasureBoxManager.RegenTreasureBox(EConditionType.Field, default, 0);
        _isBoxThere = true;
        // Cleared by the coroutine itself, so that _Finish has no ended routine to release.
        _coShowViewsByGameStart = null;
    }

    private void OnPlayerDie(EEnemyType deathCause)
    {
        // Read before CancelRun, while the run can still be seen. No auto hunt at all counts as
        // manual.
        var playtype = _autoHunt is { IsRunning: true } ? "idle" : "manual";
        _autoHunt?.CancelRun("Death");
        ChangeState(GameManagerStateType.Fail, new GameManagerState_Fail.StartParam(deathCause, playtype));
    }

    /// <summary>
    /// The level is not passed on, since the LevelUp state reads UserManager.Level for itself.
    /// </summary>
    private void OnRequestLevelUpSequence(int level) => ChangeState(GameManagerStateType.LevelUp);

    private void OnDamaged(SceneObject target, AttackData data, float scale) =>
        UIManager.Alive()?.TextView.Show_Damage(target, data, scale);

    private void OnTriggerObstacle(Vector3 place, int level) => UIManager.Alive()?.TextView.Show_RequireLevel(place, level);

    /// <summary>Home: cheeks are emptied and wounds heal.</summary>
    private void OnEnterEggHatcher()
    {
        UserManager.ConvertResource(true);
        _player.Alive()?.RestoreHPWithFX(true);
        IntervalAdManager.TryTriggerAd(EInterstitialPlacement.NestInterval, null);
        EggCollectManager.SetBlockedEggCollectorChat(true);
        GeneratorQuestManager.TryFirstShowOffer();
    }

    private static void OnStayInEggHatcher(EggHatcher hatcher) => RadiationManager.IsStayingEggHatcher = true;

    private static void OnExitEggHatcher()
    {
        RadiationManager.IsStayingEggHatcher = false;
        EggCollectManager.SetBlockedEggCollectorChat(false);
        IntervalAdManager.TryTriggerAd(EInterstitialPlacement.NestExitInterval, null);
    }

    private void OnCriticalDamaged() => UIManager.Alive()?.Show_DamageView();
}
