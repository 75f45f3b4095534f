/*
 * Plays one clip in which a sector marker first fills over the ready time, and then a narrower
 * breath swings inside that sector and hurts at intervals. OnBreathClipUpdate runs it all:
 * warning, a one-time start, an optional early end, then the sweep and the damage check. The sweep
 * angle is updated before the damage check, which compares the target's bearing with it. OnExit
 * stops effects and markers however far the attack got.
 */
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>Marks a sector, and then lets a narrower breath swing to and fro within it.</summary>
public sealed class CombatState_BreathAttack : CombatSubStateBase
{
    private const float USUAL_DAMAGE_CYCLE = 0.5f;

    private float _currentSweepAngle;
    private double _sweepStartTime;
    private double _nextDamageTime;
    private bool _sweepPhaseStarted;
    private bool _breathEffectsEndedByNorm;

    public override EEnemyCombatSubStateType StateKey => EEnemyCombatSubStateType.BreathAttack;
    protected override float SweepAngle => _currentSweepAngle;
    private BreathAttackParams? BreathParams => CombatParams as BreathAttackParams;

    protected override AttackPhase[] BuildPhases(CombatSubStateParams combatParams)
    {
        if (combatParams is not BreathAttackParams)
            return PlainPhases(combatParams);
        return
        [
            new AttackPhase()
                .WithCrossFade(combatParams.AttackAnimName)
                .WithSoundTrack(ECombatSoundTrack.ChargeStart)
                .WithShowRange()
                .WithOnPhaseEnter(OnBreathClipEnter)
                .WithOnPhaseUpdate(OnBreathClipUpdate),
        ];
    }

    protected override void OnExit()
    {
        // This may already have run at the early end, so the calls in it have to bear being
        // repeated.
        StopBreathFirePresentation();
        base.OnExit();
    }

    private void StopBreathFirePresentation()
    {
        _context!.BreathAttackPsStop();
        _context.HideAreaMarker();
        _context.ClearStrikeRange();
    }

    private void OnBreathClipEnter()
    {
        (_sweepPhaseStarted, _breathEffectsEndedByNorm, _currentSweepAngle) = (false, false, 0);
        // The warning covers the whole angle the breath can reach. The narrower mark replaces it
        // once the sweep starts.
        ShowMark(BreathParams!.TotalAngle);
    }

    private void ShowMark(float angle) =>
        _context!.ShowAreaMarker(EAreaMarkerType.Circle, angle, BreathParams!.Distance, BreathParams.RangeOffsetLocal, 0);

    private void OnBreathClipUpdate()
    {
        var breath = BreathParams!;
        var ready = ReadyDurationOf(breath);
        if (PhaseTime < ready)
        {
            _context!.SetAreaMarkerProgress(PhaseTime / ready);
            return;
        }
        // Runs once per clip. Setting _nextDamageTime to now lets the first damage check happen in
        // this same update.
        if (!_sweepPhaseStarted)
        {
            (_sweepPhaseStarted, _sweepStartTime, _nextDamageTime) = (true, Time.Now, Time.Now);
            StartSoundTrack(ECombatSoundTrack.AttackStart);
            _context!.BreathAttackPsPlay();
            ShowMark(breath.SweepAngle);
            _context.SetAreaMarkerProgress(1);
        }
        // A BreathFireEndNormalized of 0 or less turns the early end off. Once reached, the flag
        // stays set, so sweep and damage rest while the clip plays out.
        if (
            !_breathEffectsEndedByNorm
            && breath.BreathFireEndNormalized > 0
            && _context!.GetAnimNormalizedTime() >= breath.BreathFireEndNormalized
        )
        {
            _breathEffectsEndedByNorm = true;
            StopBreathFirePresentation();
        }
        if (_breathEffectsEndedByNorm)
            return;
        UpdateSweep(breath);
        TryApplyBreathDamage(breath);
    }

    /// <summary>From the left edge to the right one and back.</summary>
    private void UpdateSweep(BreathAttackParams breath)
    {
        // The swing is limited so that the breath's edges stay within the mark: a total of 120 and
        // a breath of 40 give 40 to each side. If the breath is as wide as the mark, the angle
        // stays 0.
        var half = (breath.TotalAngle - breath.SweepAngle) / 2;
        if (half <= 0)
            return;
        // A triangle wave. With half at 40, way runs from 0 to 160: 0 gives -40, 80 gives 40, and
        // 120 gives 0 on the way back.
        var way = (float)MathUtil.Repeat((Time.Now - _sweepStartTime) * breath.SweepSpeed, 4 * half);
        _currentSweepAngle = half - MathF.Abs(way - 2 * half);
        _context!.RotateAreaMarker(_currentSweepAngle);
    }

    private void TryApplyBreathDamage(BreathAttackParams breath)
    {
        if (Time.Now < _nextDamageTime)
            return;
        // Counted from the last due time, not from now, so late frames do not stretch the rhythm.
        // The tick is used up even if the target is outside.
        _nextDamageTime += breath.DamageCycleTime > 0 ? breath.DamageCycleTime : USUAL_DAMAGE_CYCLE;
        if (IsTargetInBreathArea(breath) && CalcDamageFromParams(0) is > 0 and var damage)
            _context!.ApplyDamage(damage);
    }

    private bool IsTargetInBreathArea(BreathAttackParams breath)
    {
        if (
            _context!.GetTarget() is not { } target
            || !_context.TryGetRangeToTarget(breath.RangeOffsetLocal, out var anchor, out var direction)
        )
            return false;
        var way = (target.Transform.Position - anchor) with { Y = 0 };
        if (way.LengthSquared() > breath.Distance * breath.Distance)
            return false;
        // Signed angle about the vertical axis, positive to the right, so it can be compared
        // directly with the sweep angle.
        var angle = float.RadiansToDegrees(MathF.Atan2(Vector3.Cross(direction, way).Y, Vector3.Dot(direction, way)));
        return MathF.Abs(angle - _currentSweepAngle) <= breath.SweepAngle / 2;
    }
}
