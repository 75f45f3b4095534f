/*
 * Projects a lengthening breath from an anchor on the body, tested as a row of spheres.
 * ShowChargeRangeMarker finds the anchor and fixes the flat direction while the line is marked; if
 * either is missing, the attack does nothing. During the attack the clip's time sets the reach,
 * CollectAlong fills the shared target set, and the throttle decides who may be hurt now.
 */
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>A breath that grows along a marked line. Its origin goes with the head, its direction stays.</summary>
public sealed class CombatState_ProgressiveBreathAttack : ChargePatternCombatStateBase
{
    private const int MAX_SAMPLES = 32;

    private readonly HashSet<ICharacter> _targets = [];
    private readonly CombatHitThrottle _hitThrottle = new();
    private SceneObject? _originAnchor;
    private Vector3? _chargeForward;

    public override EEnemyCombatSubStateType StateKey => EEnemyCombatSubStateType.ProgressiveBreathAttack;

    protected override void ShowChargeRangeMarker()
    {
        (_originAnchor, _chargeForward) = (null, null);
        if (CombatParams is not ProgressiveBreathAttackParams breath || _context!.GetOwner() is not { } owner)
            return;
        if (!_context.TryGetCombatVolumeAnchor(breath.OriginAnchorKey, out _originAnchor))
        {
            TellMissingAnchor(owner, breath.OriginAnchorKey);
            return;
        }
        _chargeForward = FindForward(breath, owner);
        // The mark takes in the round ends of the row. With radii 1 and 2 and a distance of 10 it
        // is 4 wide and 13 long, and starts 1 behind the origin.
        if (_chargeForward is { } forward)
            _context.ShowAreaMarkerWorld(
                EAreaMarkerType.Rectangle,
                2 * MathF.Max(breath.StartRadius, breath.EndRadius),
                breath.StartRadius + breath.MaxDistance + breath.EndRadius,
                OriginOf(breath, owner) - forward * breath.StartRadius,
                forward,
                circleZOffset: 0
            );
    }

    private Vector3? FindForward(ProgressiveBreathAttackParams breath, ICharacter owner)
    {
        var frame =
            breath.UseOwnerForward && _context!.TryGetPatternAimDir(out var aim) ? Angles.Towards(aim)!.Value
            : breath.UseOwnerForward ? owner.Transform.Rotation
            : _originAnchor!.Rotation;
        var forward = Vector3.Transform(breath.LocalForward, frame) with { Y = 0 };
        // A direction that is almost vertical has no usable flat part, so null calls off both mark
        // and damage.
        return forward.LengthSquared() < 1e-4f ? null : Vector3.Normalize(forward);
    }

    private Vector3 OriginOf(ProgressiveBreathAttackParams breath, ICharacter owner) =>
        _originAnchor!.ToWorld(breath.LocalOffset) with
        {
            Y = owner.Transform.Position.Y,
        };

    /// <summary>
    /// Forgets the hits of an earlier attack, which would otherwise hold back the first touch of
    /// this one.
    /// </summary>
    protected override void OnAttackEnter() => _hitThrottle.Clear();

    protected override void OnAttackUpdate()
    {
        if (
            CombatParams is not ProgressiveBreathAttackParams breath
            || _context!.GetOwner() is not { IsDead: false } owner
            || !_originAnchor.Exists()
            || _chargeForward is not { } forward
        )
            return;
        var time = _context.GetAnimNormalizedTime();
        if (time < breath.StartNormalizedTime)
            return;
        var window = breath.EndNormalizedTime - breath.StartNormalizedTime;
        // An empty window would divide by zero, so progress stays 0. After the window it stays 1
        // and the breath keeps its full length.
        var progress = window == 0 ? 0 : Math.Clamp((time - breath.StartNormalizedTime) / window, 0, 1);
        _targets.Clear();
        // The exponent bends the growth: at half progress an exponent of 2 gives a quarter of the
        // distance.
        CollectAlong(breath, OriginOf(breath, owner), forward, breath.MaxDistance * MathF.Pow(progress, breath.ExpansionExponent), owner);
        // TryConsume is asked once per target per update, since the set holds nobody twice even
        // where spheres overlap.
        _targets.RemoveWhere(target => !_hitThrottle.TryConsume(target, breath.HitPolicy, breath.RepeatInterval));
        HurtAll(_targets, breath.Damage);
    }

    /// <summary>A row of spheres that touch each other.</summary>
    private void CollectAlong(ProgressiveBreathAttackParams breath, Vector3 origin, Vector3 forward, float reach, ICharacter owner)
    {
        // Spacing follows the smaller radius so that neighbours overlap. Radii 1 and 2 with a
        // reach of 6 give steps of 0.75 and 9 spheres; MAX_SAMPLES caps the row.
        var step = MathF.Max(MathF.Min(breath.StartRadius, breath.EndRadius) * 0.75f, 0.25f);
        var count = Math.Clamp((int)MathF.Ceiling(reach / step) + 1, 1, MAX_SAMPLES);
        for (var i = 0; i < count; i++)
        {
            var way = count == 1 ? 0 : reach * i / (count - 1);
            // Size depends on the share of the full distance, not of the current reach, so a given
            // spot keeps its radius while the breath grows.
            var share = breath.MaxDistance <= 0.001f ? 0 : Math.Clamp(way / breath.MaxDistance, 0, 1);
            CombatTargetQuery.CollectSphere(
                origin + forward * way,
                float.Lerp(breath.StartRadius, breath.EndRadius, share),
                owner,
                _targets
            );
        }
    }

    protected override void OnAttackExit() => (_originAnchor, _chargeForward) = (null, null);
}
