/*
 * Runs a two-step area attack: a ready phase fills a ground marker, then a strike phase deals
 * damage as the clip passes each hit's moment. BuildPhases wires the callbacks, and params of
 * another kind get PlainPhases instead. The strike phase's enter callback rewinds
 * _nextAreaHitIndex, which OnAttackUpdate then walks forward. The shape picks one of three damage
 * calls: rectangle, sector or full circle.
 */
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>Marks the ground, and strikes what is still there when the mark is full.</summary>
public sealed class CombatState_AreaAttack : CombatSubStateBase
{
    /// <summary>Who stands on the rim is safe.</summary>
    internal const float DamageExtentScale = 0.9f;

    private int _nextAreaHitIndex;

    public override EEnemyCombatSubStateType StateKey => EEnemyCombatSubStateType.AreaAttack;
    /// <summary>
    /// With area params, particles wait for IsStriking, so none show while the marker is filling.
    /// </summary>
    protected override bool AllowParticles => AreaParams is null || IsStriking;
    private AreaAttackParams? AreaParams => CombatParams as AreaAttackParams;

    protected override AttackPhase[] BuildPhases(CombatSubStateParams combatParams)
    {
        if (combatParams is not AreaAttackParams area)
            return PlainPhases(combatParams);
        return
        [
            new AttackPhase()
                .WithCrossFade("AreaAttack.Ready")
                .WithSoundTrack(ECombatSoundTrack.ChargeStart)
                .WithDuration(ReadyDurationOf(area))
                .WithTailLoopHold(area.ReadyLoopStart)
                .WithShowRange()
                .WithOnPhaseEnter(OnReadyEnter)
                .WithOnPhaseUpdate(OnReadyUpdate),
            new AttackPhase()
                .WithCrossFade("AreaAttack.Strike")
                .WithOnPhaseEnter(() => _nextAreaHitIndex = 0)
                .WithOnPhaseUpdate(OnAttackUpdate),
        ];
    }

    private void OnReadyEnter()
    {
        var area = AreaParams!;
        _context!.ShowAreaMarker(area.AreaShape, area.AreaWidth, area.AreaDistance, area.RangeOffsetLocal, area.CircleZOffset);
    }

    private void OnReadyUpdate() => _context!.SetAreaMarkerProgress(Math.Clamp(PhaseTime / CurrentPhase!.Duration, 0, 1));

    private void OnAttackUpdate()
    {
        if (!IsStriking)
            return;
        var progress = _context!.GetAnimNormalizedTime();
        // A long frame can pass several moments at once, so the loop lands each of them. Hits must
        // be in ascending time order, since a later one waits behind the one before it. The index
        // moves on even if the blow finds no target.
        while (AreaParams is { } area && _nextAreaHitIndex < area.HitCount && progress >= area.Hits[_nextAreaHitIndex].NormalizedTime)
            ApplyAreaDamageByShape(area, _nextAreaHitIndex++);
    }

    private void ApplyAreaDamageByShape(AreaAttackParams area, int hitIndex)
    {
        if (!_context!.TryGetRangeToTarget(area.RangeOffsetLocal, out var anchor, out var direction))
            return;
        // Height is dropped so that the shape lies flat. A target straight above or below leaves
        // no direction, and the hit is skipped.
        direction = (direction with { Y = 0 }).Normalised();
        var damage = CalcDamageFromParams(hitIndex);
        if (damage < 1 || direction == Vector3.Zero)
            return;
        var hit = area.Hits[hitIndex];
        var (type, duration, value) = (hit.StatusEffectType, hit.StatusEffectDuration, hit.StatusEffectValue);
        // With an AreaDistance of 5 the marker reaches 5 but the damage only 4.5.
        var radius = area.AreaDistance * DamageExtentScale;
        if (area.AreaShape != EAreaMarkerType.Circle)
            _context.ApplyRectAreaDamage(anchor, direction, area.AreaWidth * DamageExtentScale, radius, damage, type, duration, value);
        else if (area.AreaWidth is > 0 and < 360)
        {
            // For a circle AreaWidth is an angle, and a sector's middle is turned about the
            // vertical axis by CircleZOffset. A width of 0, or of 360 and more, falls through to
            // the full circle.
            var middle = Vector3.Transform(direction, Angles.ToRotation(new Vector3(0, area.CircleZOffset, 0)));
            _context.ApplySectorAreaDamage(anchor, middle, area.AreaWidth, radius, damage, type, duration, value);
        }
        else
            _context.ApplyAreaDamage(anchor, radius, damage, type, duration, value);
    }
}
