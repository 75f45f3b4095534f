/*
 * Holds two attacks driven by the hit times of their clip. The first hands its timeline to a
 * single phase and needs no state of its own. The second keeps one fired flag per hit, reset on
 * entering the fire phase, and launches a projectile once the clip reaches that hit's time. If the
 * params ask for a split, a timed aim phase comes first, and the custom clip is started on
 * entering the fire phase and stopped on leaving it.
 */
namespace Tallgrove.Combat;

/// <summary>Bites the target: each hit lands at its moment of the clip.</summary>
public sealed class CombatState_NormalAttack : CombatSubStateBase
{
    public override EEnemyCombatSubStateType StateKey => EEnemyCombatSubStateType.NormalAttack;

    protected override AttackPhase[] BuildPhases(CombatSubStateParams combatParams) =>
        [new AttackPhase().WithAnimName(combatParams.AttackAnimName).WithHitTimeline(combatParams, true)];
}

/// <summary>Shoots at the middle of the target at each hit's moment, after it has aimed if it has a clip for that.</summary>
public sealed class CombatState_RangedAttack : CombatSubStateBase
{
    private bool[] _projectileFired = [];

    public override EEnemyCombatSubStateType StateKey => EEnemyCombatSubStateType.RangedAttack;

    protected override AttackPhase[] BuildPhases(CombatSubStateParams combatParams)
    {
        var fire = new AttackPhase()
            .WithHitTimeline(combatParams, false)
            .WithOnPhaseEnter(OnFirePhaseEnter)
            .WithOnPhaseUpdate(OnAttackUpdate);
        if (combatParams is not RangedAttackParams { UsesAimFireSplit: true } ranged)
            return [fire.WithCrossFade(combatParams.AttackAnimName)];
        return
        [
            new AttackPhase().WithSoundTrack(ECombatSoundTrack.ChargeStart).WithDuration(ranged.AimHoldSeconds),
            fire.WithCrossFade(ranged.FireCrossFadeStateName).WithOnPhaseExit(() => _context!.StopCustomAttack(ranged.FireAnimHash)),
        ];
    }

    private void OnFirePhaseEnter()
    {
        // One cleared flag per hit must be ready before the first update, which indexes this array
        // up to HitCount.
        Clear(ref _projectileFired, CombatParams!.HitCount);
        if (CombatParams is RangedAttackParams { UsesAimFireSplit: true } ranged)
            _context!.PlayCustomAttack(ranged.FireAnimHash);
    }

    private void OnAttackUpdate()
    {
        var progress = _context!.GetAnimNormalizedTime();
        // Each hit is checked on its own, so their order does not matter and several can fire in
        // one frame.
        for (var i = 0; i < CombatParams!.HitCount; i++)
            if (!_projectileFired[i] && progress >= CombatParams.Hits[i].NormalizedTime)
            {
                // Marked before the shot, so a hit without target, source or damage is spent and
                // not tried again.
                _projectileFired[i] = true;
                FireProjectileAtHitIndex(i);
            }
    }

    private void FireProjectileAtHitIndex(int hitIndex)
    {
        if (
            _context!.GetOwner() is not IProjectileSource source
            || _context.GetTarget() is not { } target
            || CombatParams is not RangedAttackParams ranged
        )
            return;
        var damage = CalcDamageFromParams(hitIndex);
        if (damage > 0)
            _context.FireProjectile(source, ranged.ProjectileType, target.Center, damage);
    }
}
