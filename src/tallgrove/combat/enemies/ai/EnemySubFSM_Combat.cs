/*
 * Runs an enemy's blows as a fixed cycle, without drawing by weight or checking conditions. A
 * request for the next state is answered by phase: Ready starts a blow, Attacking takes the
 * request as the blow's end and begins its pause, and Cooldown waits for the clock. The place in
 * the cycle can be saved to the shared context before the machine is released, and taken up again
 * after it is set up anew.
 */
namespace Tallgrove.Combat;

/// <summary>One blow after another, in the order of the list, each with its pause.</summary>
public sealed class EnemySubFSM_Combat : EnemySubFSMBase<EEnemyCombatSubStateType>
{
    private enum ECombatPhase
    {
        Ready = 0,
        Attacking = 1,
        Cooldown = 2,
    }

    private const float CombatPatternResumeValiditySeconds = 10;

    private ECombatPhase _phase;
    /// <summary>
    /// The blow to start next, not the one that is running.
    /// </summary>
    private int _sequenceIndex;
    private double _cooldownEndTime;

    /// <summary>The same kind of blow may come twice.</summary>
    public override bool AllowSameStateReenter => true;

    private int Count => _stateConfigs?.Count ?? 0;

    protected override void OnInit() => OnAbort();

    protected override void OnAbort() => (_phase, _sequenceIndex, _cooldownEndTime) = (ECombatPhase.Ready, 0, 0);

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
                // Phase and index have moved on already, so a config with an unknown number is
                // passed over at the next request and its pause still applies.
                return TrySelect(config, out nextStateKey);
            case ECombatPhase.Attacking:
                // The index points one ahead, so this steps back to the blow just done; with three
                // blows, index 0 gives (3 + 0 - 1) % 3 = 2.
                Rest(_stateConfigs![(Count + _sequenceIndex - 1) % Count]);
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
        // A lone blow with CooldownTime 1.5 and Attack_Delay 0.5 rests for 2; as one of two it
        // would rest for 1.5.
        var cooldown = GetCooldownFromConfig(last);
        _phase = cooldown > 0 ? ECombatPhase.Cooldown : ECombatPhase.Ready;
        if (cooldown <= 0)
            return;
        _cooldownEndTime = Time.Now + cooldown;
        _sharedContext!.StopMovement();
    }

    /// <summary>Who knows a single blow also waits for its attack delay.</summary>
    private float GetCooldownFromConfig(EnemyStateConfig config) =>
        ((config.SubStateParams as CombatSubStateParams)?.CooldownTime ?? 0)
        + (Count == 1 ? MathF.Max(_sharedContext!.GetStatValue(EStatType.Attack_Delay), 0) : 0);

    private void StopAttackAnimForConfig(EnemyStateConfig config)
    {
        // Asked first, since such a blow is stopped by FireAnimHash and not by AttackAnimHash.
        if (config.SubStateParams is RangedAttackParams { UsesAimFireSplit: true, KeepAimThroughCooldown: true } ranged)
            _sharedContext!.StopCustomAttack(ranged.FireAnimHash);
        else if (config.SubStateParams is CombatSubStateParams combat)
            _sharedContext!.StopCustomAttack(combat.AttackAnimHash);
    }

    public void SaveCombatPatternResume()
    {
        // Needs the context and the configs, so it has to run before OnRelease; a dead owner saves
        // nothing.
        if (Count > 0 && _sharedContext is { IsOwnerDead: false })
            _sharedContext.RecordCombatPatternResume(_sequenceIndex, CombatPatternResumeValiditySeconds);
    }

    public void RestoreCombatPatternResume()
    {
        // Has to follow OnInit, which sets the index back to 0. The remainder keeps a place saved
        // with a longer list in range: 4 in a list of three becomes 1.
        if (Count > 0 && _sharedContext!.TryConsumeCombatPatternResume(out var next))
            _sequenceIndex = next % Count;
    }

    protected override StateBase<EEnemyCombatSubStateType, EnemySubStateContext>? GetOrCreateState(EEnemyCombatSubStateType stateKey) =>
        stateKey switch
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
