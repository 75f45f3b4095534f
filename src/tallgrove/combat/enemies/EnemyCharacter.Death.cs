/*
 * Takes an enemy out of the fight when it dies, pays out for the kill, and brings it back at home
 * after its delay. OnDie notes _regenStartTime and calls TryStartRegen, which revives it at once
 * if the delay has passed, or else lets Co_Regen wait. Disabling stops the wait but keeps the
 * start time, so OnEnable can pick it up again and the time in between counts. Both ways end in
 * ApplyRegenComplete. ShowDelayTime enters the same path with a given start time.
 */
using System.Collections;

namespace Tallgrove.Combat;

/// <summary>From the last blow until it stands there again, also while the game is closed.</summary>
public sealed partial class EnemyCharacter
{
    private const float REGEN_DISAPPEAR_WAIT_SEC = 5;
    private const float DEAD_SFX_VOLUME = 0.4f;
    private const string PATH_FOOTBOARD_TIMER = "Pool/UI/Footboard_Timer";

    private Routine? _coRegen;
    private Footboard_Timer? _footboardTimer;
    /// <summary>
    /// Read from GameClock and not summed up over frames, so the delay runs on while no routine
    /// does.
    /// </summary>
    private DateTime _regenStartTime;

    protected override void OnDie(ICharacter? killer)
    {
        LeaveFight();
        // An older wait has to go first, because TryStartRegen does nothing while one is still
        // running.
        StopRegen();
        if (_def is not null && _runtimeOptions.AutoRegen)
        {
            _regenStartTime = GameClock.Now;
            TryStartRegen();
        }
        // Sound and kill events need a player or an ally as killer. The die event and the drops
        // below do not.
        if (killer is { CharacterType: ECharacterType.Player or ECharacterType.Ally })
        {
            if (_deadSFX != "")
                AudioHelper.PlaySFX(_deadSFX, DEAD_SFX_VOLUME);
            if (_runtimeOptions.EmitProgressEvents)
                SendKillEvent();
        }
        Guard.TellAll(OnDieEvent, this, killer);
        if (_runtimeOptions.EmitDrops)
            EmitDropItem(killer);
    }

    private void LeaveFight()
    {
        _fxExclamation.Alive()?.Object.SetActive(false);
        // The mind hears of the death while _target is still set. It is then cleared directly and
        // not through LoseTarget, so no LostTarget follows Dead.
        _fsmController?.DoEvent(EEnemyEvent.Dead);
        _target = null;
        _movementModule?.StopMovement();
        _infoPanel?.Hide();
        _gunController.Alive()?.SetOutline(false);
        _enemyModel.Alive()?.StopHitFlash();
    }

    private void SendKillEvent()
    {
        EventCollector.AddEventCount(EGlobalEventType.Kill);
        EventCollector.AddEventCount(EGlobalEventType.UnlockZone_Kill);
        EventCollector.AddEventCount(EGlobalEventType.Kill_SpecificEnemy, 1, (int)_type);
        EventCollector.AddEventCount(EGlobalEventType.Kill_SpecificEnemy_CurrLv, 1, (int)_type);
        // Counts once for each rarity from its own down to 1, so that a count for a lower one
        // includes it: rarity 3 adds to 3, 2 and 1. Rarity 0 adds nothing.
        for (var rarity = (int)Rarity; rarity > 0; rarity--)
            EventCollector.AddEventCount(EGlobalEventType.Kill_RareOrHigher, 1, rarity);
        EventCollector.AddEventCount(EGlobalEventType.Kill_EnemyInZone, 1, _def?.ZoneID ?? -1);
        if (_type is EEnemyType.Evolution_Stone_Armadilo_1 or EEnemyType.Evolution_Stone_Armadilo_2)
            EventCollector.AddEventCount(EGlobalEventType.Kill_EvoEnemy);
    }

    private void EmitDropItem(ICharacter? killer)
    {
        // Without drops it ends here, before the treasure box as well.
        if (_def?.DropItemGroup is not { Count: > 0 } drops)
            return;
        var centre = (_resourceTf.Alive() ?? Object).Position;
        foreach (var drop in drops.Self)
            DropItemEmitter.EmitItemAsCornShape(drop, centre, killer);
        // The box is brought back before it is looked up, and is then placed where the drops fall.
        TreasureBoxManager.RegenTreasureBox(EConditionType.BossKill, Object.Position, (int)_type);
        if (TreasureBoxManager.TryGetTreasureBoxObj(EConditionType.BossKill, (int)_type).Exists(out var box))
            DropItemEmitter.EmitItemPositionOnly(box, centre);
    }

    // ---- and back

    protected override void OnEnable()
    {
        _lastCulledUpdateAt = Time.Now;
        // With a delay of 60 seconds and 70 spent disabled, it stands there again at once.
        if (IsInited && IsDead)
            TryStartRegen();
    }

    protected override void OnDisable()
    {
        // Before it is set up there may be no home position to go to.
        if (!IsInited)
            return;
        if (IsDead)
        {
            WaitAtHome();
            return;
        }
        if (_fsmController?.IsInState(EEnemyMainStateType.Combat) == true)
            _fsmController.Abort();
        (_target, Object.Position) = (null, _originPos); // who has left its zone would stand there unseen
    }

    /// <summary>Who fell far away would come back only when somebody looks there again.</summary>
    private void WaitAtHome()
    {
        // Stops the routine but leaves _regenStartTime alone, from which OnEnable goes on.
        StopRegen();
        SetActiveModel(false);
        Object.Position = _originPos;
    }

    private void TryStartRegen()
    {
        // The last test keeps a second wait from starting beside a running one.
        if (!_runtimeOptions.AutoRegen || _def is not { CanAutoRegen: true } || !IsDead || _coRegen is { IsOver: false })
            return;
        if (GameClock.SecondsSince(_regenStartTime) >= _def.GenDelaySec)
            ApplyRegenComplete();
        else if (!_isCulling && Object.ActiveInHierarchy)
            _coRegen = StartRoutine(Co_Regen(_regenStartTime, _def));
    }

    private void StopRegen()
    {
        this.ReleaseCoroutine(ref _coRegen);
        HideTimer();
    }

    /// <summary>It waits for the next time.</summary>
    private void HideTimer() => _footboardTimer.Alive()?.Hide();

    private IEnumerator Co_Regen(DateTime startRegenTime, EnemyUnitDef def)
    {
        // The timer is made once, only for enemies that show their delay, and used again at later
        // deaths.
        if (
            def is { IsOfflineRegen: true, ShowDelayTime: true }
            && !_footboardTimer.Exists()
            && Assets.Load<WorldView>(PATH_FOOTBOARD_TIMER).Exists(out var template)
        )
            _footboardTimer = Templates.Copy(template).Object.GetInChildren<Footboard_Timer>();
        _footboardTimer.Alive()?.Show(Object.Position, def.NameLocale.Locale());
        // The body stays for 5 seconds from the start of this routine, not from the death. -1
        // differs from any real count, so the first pass always refreshes the timer.
        var (hideAt, shownSeconds) = (Time.Now + REGEN_DISAPPEAR_WAIT_SEC, -1);
        while (GameClock.SecondsSince(startRegenTime) is var elapsed && elapsed < def.GenDelaySec)
        {
            if (hideAt > 0 && Time.Now >= hideAt)
            {
                SetActiveModel(false);
                // Zero marks the body as hidden, so this is done only once.
                hideAt = 0;
            }
            // Cut to whole seconds, and passed on only when it changes: with a delay of 30 and 4.2
            // gone, it shows 25 until the next second is over.
            var left = (int)(def.GenDelaySec - elapsed);
            if (left != shownSeconds && _footboardTimer.Exists())
                _footboardTimer.Refresh(left);
            shownSeconds = left;
            yield return null;
        }
        ApplyRegenComplete();
    }

    private void ApplyRegenComplete()
    {
        _movementModule?.StopMovement();
        // Warp is used only when TryWarp says no. Without a movement module neither happens, since
        // null is not false.
        if (_movementModule?.TryWarp(_originPos) == false)
            _movementModule.Warp(_originPos);
        // Health comes back before the Regen event, because the mind reads _hp through its
        // delegate.
        RestoreHPAll();
        _fsmController?.DoEvent(EEnemyEvent.Regen);
        SetActiveModel(true);
        if (_isCulling)
            _enemyModel.Alive()?.EnableCull();
        // Listeners are told last, when place, health, mind and model are all back.
        OnRegenComplete();
        HideTimer();
    }

    public void OnRegenComplete() => Guard.TellAll(OnRegenCompleteEvent, this);

    /// <summary>It was beaten before the game was closed, and has not come back yet. Nobody is paid for it again.</summary>
    public void ShowDelayTime(DateTime startRegenTime)
    {
        // Needs a mind that is awake, so WakeMind has to come first.
        if (_def is not { IsOfflineRegen: true, CanAutoRegen: true } || _fsmController is null)
            return;
        StopRegen();
        // TryStartRegen goes on only for the dead, so the health must be gone before it is called.
        // OnDie is passed by, and with it sounds, kill events and drops.
        _hp = 0;
        LeaveFight();
        _enemyModel.Alive()?.RefreshHP(0);
        SetActiveModel(false);
        _regenStartTime = startRegenTime;
        // If the delay has already passed since the given time, the enemy is back before this
        // returns.
        TryStartRegen();
    }
}
