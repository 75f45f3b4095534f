namespace Tallgrove.Combat;

/// <summary>One blow after another, in the order of the list, each with its pause.</summary>
public sealed class EnemySubFSM_Combat : EnemySubFSMBase<EEnemyCombatSubStateType>
{
    private enum ECombatPhase { Ready = 0, Attacking = 1, Cooldown = 2 }

    private const float CombatPatternResumeValiditySeconds = 10;

    private ECombatPhase _phase;
    private int _sequenceIndex;
    private double _cooldownEndTime;

    /// <summary>The same kind of blow may come twice.</summary>
    public override bool AllowSameStateReenter => true;

    /// <summary>Between two blows. Whoever runs off now is run after, and not bitten from afar when the pause is over.</summary>
    public bool IsResting => _phase == ECombatPhase.Cooldown;
    private int Count => _stateConfigs?.Count ?? 0;
    private EnemyStateConfig LastBlow => _stateConfigs![(Count + _sequenceIndex - 1) % Count];

    protected override void OnInit() => OnAbort();
    protected override void OnAbort() => (_phase, _sequenceIndex, _cooldownEndTime) = (ECombatPhase.Ready, 0, 0);

    /// <summary>A charge has passed its target.</summary>
    protected override void OnPreUpdate()
    {
        if (_phase == ECombatPhase.Cooldown)
            _sharedContext!.UpdateLookAtTargetSmooth(CombatSubStateBase.COMBAT_LOOK_AT_DEG_PER_SEC);
    }

    protected override bool TryDecideNextState(out EEnemyCombatSubStateType nextStateKey)
    {
        nextStateKey = default;
        if (Count == 0)
            return false;
        switch (_phase)
        {
            case ECombatPhase.Ready:
                var config = _stateConfigs![_sequenceIndex];
                (_phase, _sequenceIndex) = (ECombatPhase.Attacking, (_sequenceIndex + 1) % Count);
                return TrySelect(config, out nextStateKey);
            case ECombatPhase.Attacking:
                Rest(LastBlow);
                return false;
            default:
                if (Time.Now >= _cooldownEndTime)
                    _phase = ECombatPhase.Ready;
                return false;
        }
    }

    private void Rest(EnemyStateConfig last)
    {
        StopAttackAnimForConfig(last);
        var cooldown = GetCooldownFromConfig(last);
        _phase = cooldown > 0 ? ECombatPhase.Cooldown : ECombatPhase.Ready;
        if (cooldown <= 0)
            return;
        _cooldownEndTime = Time.Now + cooldown;
        _sharedContext!.StopMovement();
    }

    /// <summary>Who knows a single blow also waits for its attack delay.</summary>
    private float GetCooldownFromConfig(EnemyStateConfig config) => ((config.SubStateParams as CombatSubStateParams)?.CooldownTime ?? 0)
        + (Count == 1 ? MathF.Max(_sharedContext!.GetStatValue(EStatType.Attack_Delay), 0) : 0);

    private void StopAttackAnimForConfig(EnemyStateConfig config)
    {
        if (config.SubStateParams is RangedAttackParams { UsesAimFireSplit: true, KeepAimThroughCooldown: true } ranged)
            _sharedContext!.StopCustomAttack(ranged.FireAnimHash);
        else if (config.SubStateParams is CombatSubStateParams combat)
            _sharedContext!.StopCustomAttack(combat.AttackAnimHash);
    }

    /// <summary>Also the pause after a blow: whoever steps out of a mark is not bitten for it.</summary>
    public void SaveCombatPatternResume()
    {
        if (Count == 0 || _sharedContext is not { IsOwnerDead: false })
            return;
        if (_phase == ECombatPhase.Attacking)
            Rest(LastBlow);
        _sharedContext.RestsUntil = _cooldownEndTime;
        _sharedContext.RecordCombatPatternResume(_sequenceIndex, CombatPatternResumeValiditySeconds);
    }

    public void RestoreCombatPatternResume()
    {
        if (Count > 0 && _sharedContext!.TryConsumeCombatPatternResume(out var next))
            (_phase, _sequenceIndex, _cooldownEndTime) = (ECombatPhase.Cooldown, next % Count, _sharedContext.RestsUntil);
    }

    protected override StateBase<EEnemyCombatSubStateType, EnemySubStateContext>? GetOrCreateState(EEnemyCombatSubStateType stateKey) => stateKey switch
    {
        EEnemyCombatSubStateType.NormalAttack => new CombatState_NormalAttack(),
        EEnemyCombatSubStateType.AreaAttack => new CombatState_AreaAttack(),
        EEnemyCombatSubStateType.DashAttack => new CombatState_DashAttack(),
        EEnemyCombatSubStateType.RangedAttack => new CombatState_RangedAttack(),
        EEnemyCombatSubStateType.BreathAttack => new CombatState_BreathAttack(),
        EEnemyCombatSubStateType.TrackedVolumeAttack => new CombatState_TrackedVolumeAttack(),
        EEnemyCombatSubStateType.ProgressiveBreathAttack => new CombatState_ProgressiveBreathAttack(),
        EEnemyCombatSubStateType.RandomAreaBurstAttack => new CombatState_RandomAreaBurstAttack(),
        _ => null,
    };
}
