/*
 * Ties an enemy's senses, state machine and health panel together around one shared _target. The
 * trigger's events lead to Notice and LoseTarget, which change _target and then tell the state
 * machine; that in turn strikes back through the delegates it got in WakeMind. WakeMind must come
 * after the movement module and model are set, for it passes them on as they are at that moment.
 * OpenSenses and CloseSenses belong in pairs, as do WakeMind and SleepMind.
 */
namespace Tallgrove.Combat;

/// <summary>What everybody has whom the player can hunt: senses, legs, a mind, and a panel that shows the health.</summary>
public abstract class EnemyBase : CharacterBase
{
    /// <summary>
    /// How long IsTargetGone keeps a target that is outside the trigger, counted from
    /// _lastDamagedAt: damaged at 10, it gives up from 11.5 on. A dead target is gone at once.
    /// </summary>
    private const float AUTO_LOST_TARGET_INTERVAL_ON_DAMAGED = 1.5f;
    private const float SENSES_INSIDE_RANGE = 1;

    [Set]
    protected TriggerReceiver? _triggerReceiver = null;

    [Set]
    protected SceneObject? _infoViewRootTf = null;

    [Set]
    protected float _infoViewHeightOffsetPerCamHeight = 0.1f;

    [Set]
    protected Particles? _attackPs = null;

    protected EnemyModel? _enemyModel;
    protected EnemyFSMController? _fsmController;
    protected EnemySharedContext? _fsmContext;
    protected MovementModule? _movementModule;
    private protected EnemyInfoPanel? _infoPanel;
    /// <summary>
    /// The lowest double stands for long ago, so an enemy not yet damaged gives up a target outside
    /// its trigger without waiting.
    /// </summary>
    protected double _lastDamagedAt = double.MinValue;
    protected float _recoveryTime;

    public override ECharacterType CharacterType => ECharacterType.Enemy;
    public override bool IsMoving => _movementModule?.IsMoving() ?? false;
    /// <summary>
    /// False also without a movement module, and whenever CanNotice is false.
    /// </summary>
    public bool IsArrived => CanNotice && _movementModule?.IsArrived() == true;

    public override float GetModelScaleFactor() => 1;

    protected virtual bool CanNotice => true;
    protected bool HasTarget => _target.Exists();
    protected abstract StatusEffectResistDef? ResistDef { get; }

    /// <param name="backHpAnim">What is lost slides away.</param>
    protected abstract void ShowInfo(bool backHpAnim);

    protected override IStatusEffectResistProvider? GetResistDef()
    {
        // Null if either the def or the provider is missing.
        if (ResistDef is not { } def || _statusEffectResistProvider is not { } provider)
            return null;
        // Filled afresh on each call, so shares added with AddDef do not outlast the next
        // question: an enemy resists with its def alone.
        provider.ClearAll();
        provider.SetBaseDef(def);
        return provider;
    }

    // ---- mind and senses

    protected void OpenSenses()
    {
        // Each call adds the handlers once more. Opened twice without closing, OnSee would run
        // twice for each collider that enters.
        if (!_triggerReceiver.Exists())
            return;
        _triggerReceiver.OnReceiveTriggerEnter += OnSee;
        _triggerReceiver.OnReceiveTriggerExit += OnLoseSight;
    }

    protected void CloseSenses()
    {
        if (!_triggerReceiver.Exists())
            return;
        _triggerReceiver.OnReceiveTriggerEnter -= OnSee;
        _triggerReceiver.OnReceiveTriggerExit -= OnLoseSight;
    }

    /// <summary>
    /// The trigger ends 1 inside the detect range: a range of 10 gives 9.
    /// </summary>
    protected void SetSight(float detectRange) => _triggerReceiver.Alive()?.SetTriggerRange(detectRange - SENSES_INSIDE_RANGE);

    protected void WakeMind(EEnemyType type, PathHelper.Path? path, Func<EStatType, float> getStat)
    {
        // Ends an earlier mind first, so this can be called again, for example with another type.
        SleepMind();
        var bundle = EnemyPresetBundles.Get(type);
        // Target, self and health go in as delegates, so the mind reads their present values and
        // not those from the time it woke.
        _fsmContext = new EnemySharedContext(
            bundle,
            _movementModule,
            _enemyModel.Alive()?.GetHandler(),
            path,
            getStat,
            () => _target,
            () => this,
            () => _hp,
            DealDamageFromFSM,
            PlayAttackPs,
            StopAttackPs
        );
        _fsmController = new EnemyFSMController(bundle, _fsmContext, new CoroutineHandler(StartRoutine, StopRoutine));
    }

    protected void SleepMind()
    {
        // The context goes after the controller, which still uses it. Both are null at the end, so
        // a second call does nothing.
        _fsmController?.Release(); // it may have to end a blow first, and needs its body for that
        _fsmContext?.HideAreaMarker();
        _fsmContext?.Release();
        (_fsmContext, _fsmController) = (null, null);
    }

    public void PlayAttackPs() => _attackPs.Alive()?.Play();

    public void StopAttackPs() => _attackPs.Alive()?.Stop();

    // ---- whom it is after: always the player

    private void OnSee(Collider col)
    {
        if (!IsDead && CanNotice && Identify(col) is PlayableCharacter { IsDead: false } player)
            Notice(player);
    }

    /// <summary>The player stands up again, perhaps right in front of it.</summary>
    public virtual void TryReacquireAfterRevive(PlayableCharacter? player)
    {
        // OnSee hears only of colliders that enter. Somebody who revives inside the trigger has
        // not entered anew, so the trigger is asked directly.
        if (!IsDead && player is { IsDead: false } && _triggerReceiver.Alive()?.IsWorldPointInsideTrigger(player.Object) == true)
            Notice(player);
    }

    private void OnLoseSight(Collider col)
    {
        // A dead enemy drops its target without telling the mind. A living one reacts only when
        // the collider belongs to its present target, not to somebody else who leaves.
        if (IsDead)
            _target = null;
        else if (_target.Exists(out var target) && Identify(col) == target)
            LoseTarget();
    }

    protected void Notice(PlayableCharacter player)
    {
        // Without this, a target seen again would send DetectTarget each time.
        if (player == _target)
            return;
        // Set before the event, because the mind looks up the target through its delegate while it
        // handles it. LoseTarget keeps the same order.
        _target = player;
        _fsmController?.DoEvent(EEnemyEvent.DetectTarget);
    }

    protected virtual void LoseTarget()
    {
        _target = null;
        _fsmController?.DoEvent(EEnemyEvent.LostTarget);
    }

    /// <summary>Somebody has fallen, bit it from afar, or was carried off.</summary>
    protected bool IsTargetGone =>
        _target.Exists(out var target)
        && (target.IsDead || _triggerReceiver is { IsIn: false } && Time.Now - _lastDamagedAt >= AUTO_LOST_TARGET_INTERVAL_ON_DAMAGED);

    private void DealDamageFromFSM(int damage)
    {
        // The target may have gone between the start of a blow and its landing; then nothing is
        // hit.
        if (!_target.Exists(out var target))
            return;
        _attackData.SetDamage(damage);
        target.TakeDamage(_attackData, this);
        // A target that dies is let go here at once, without waiting for it to leave the trigger.
        if (!target.IsDead)
            return;
        LoseTarget();
        ShowInfo(backHpAnim: true);
    }

    // ---- health

    /// <summary>Then nothing may hide how it goes.</summary>
    protected virtual bool IsGreatFight => true;

    /// <summary>It is after him, and a match for him.</summary>
    internal bool IsRivalOf(PlayableCharacter player) => IsGreatFight && !IsDead && _target == player;

    /// <summary>The first blow opens the panel.</summary>
    protected void OpenInfo()
    {
        if (_infoPanel is { IsShown: true })
            return;
        // Made on first need and then kept, so an enemy that is not fought has no panel.
        _infoPanel ??= new EnemyInfoPanel();
        _infoPanel.Show(_infoViewRootTf.Alive() ?? Object, _infoViewHeightOffsetPerCamHeight, IsGreatFight);
        ShowInfo(backHpAnim: false);
    }

    protected void Recover(float seconds, float most, float everySeconds, float ratio)
    {
        if (_hp > most && most > 0)
            _hp = most; // the player has weakened it since
        // At full health the clock stands still, because the left side of the test already ends
        // it. Time gathered before is kept.
        if (_hp >= most || (_recoveryTime += seconds) < everySeconds)
            return;
        // Rounded up, so a small share still heals at least 1. With most 250 and ratio 0.03 it
        // gains 8 rather than 7.5, and from 245 it stops at 250.
        _hp = MathF.Min(_hp + MathF.Ceiling(most * ratio), most);
        _recoveryTime = 0;
        ShowRecovery();
    }

    protected virtual void ShowRecovery() => ShowInfo(backHpAnim: true);
}
