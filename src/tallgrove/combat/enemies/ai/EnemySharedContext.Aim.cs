/*
 * Turns the enemy, locks the aim of an attack, shows the warning mark on the ground and works out
 * where the blow lands. An attack can lock its aim with CapturePatternAim and then call
 * UpdatePatternAimFacing repeatedly to turn the body towards it. ShowAreaMarker and its world
 * variants keep one active marker, taken from a pool and given back by HideAreaMarker.
 * CaptureStrikeRange has to run while that marker is still placed, because it copies the marker's
 * position for use after hiding. TryGetRangeToTarget then prefers the marker, next the copy, and
 * last the live direction to the target.
 */
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>Where it looks, what it marks on the ground and where its blow lands. All directions are flat.</summary>
public sealed partial class EnemySharedContext
{
    /// <summary>
    /// Compared with a squared length, so points nearer than about 0.032 on the flat give no
    /// direction.
    /// </summary>
    private const float NO_DIRECTION = 0.001f;
    /// <summary>
    /// Also a squared length: the flat part of the forward vector must be at least 0.001 long.
    /// </summary>
    private const float NO_FORWARD = 1e-6f;
    private const float AIM_AHEAD = 10;

    /// <summary>
    /// Lifts the marks that are placed from the owner 0.2 above its position. Anchors given in
    /// world space are used as they come.
    /// </summary>
    private static readonly Vector3 AreaMarkerPivotLocal = new(0, 0.2f, 0);

    private AreaMarker? _activeAreaMarker;
    private Vector3 _lastRangeOffsetForMarker;
    /// <summary>
    /// Null means half the circle's current width. RotateAreaMarker sets it and HideAreaMarker
    /// clears it, so an angle does not carry over to the next marker.
    /// </summary>
    private float? _areaMarkerCircleEulerZ;
    private float _circleZOffset;
    private bool _hasRetainedStrikeRangeBasis;
    private Vector3 _retainedStrikeAnchorWorld;
    private Vector3 _retainedStrikeFlatForward = Vector3.UnitZ;
    private bool _combatPatternAimActive;
    private bool _combatPatternAimSmoothPending;
    private bool _skipPatternAimFacingRotation;
    /// <summary>
    /// Only meaningful while _combatPatternAimActive is true, since ClearPatternAim leaves the old
    /// point in place.
    /// </summary>
    private Vector3 _combatPatternAimWorld;

    // ---- facing

    public void LookAtTarget()
    {
        if (GetOwner() is { } owner && GetTarget() is { } target && TryGetFlat(owner, target.Transform.Position, out var direction))
            owner.Transform.Rotation = Angles.Towards(direction)!.Value;
    }

    /// <summary>
    /// Turns by one frame's share, so it must be called every frame: 180 degrees per second with a
    /// Time.Delta of 0.02 gives at most 3.6 degrees. A speed of zero or less does not turn at all.
    /// </summary>
    public void UpdateLookAtTargetSmooth(float degreesPerSecond)
    {
        if (
            degreesPerSecond > 0
            && GetOwner() is { } owner
            && GetTarget() is { } target
            && TryGetFlat(owner, target.Transform.Position, out var direction)
        )
            TurnTowards(owner.Transform, Angles.Towards(direction)!.Value, degreesPerSecond * Time.Delta);
    }

    public void CapturePatternAim(bool rotateBodyTowardAim)
    {
        // Clearing first means that the early returns below leave no aim active from an earlier
        // attack.
        ClearPatternAim();
        if (GetOwner() is not { } owner)
            return;
        _skipPatternAimFacingRotation = !rotateBodyTowardAim;
        if (rotateBodyTowardAim)
        {
            // The target's position is copied once, so the aim stays on that spot when the target
            // walks away.
            if (GetTarget() is not { } target)
                return;
            (_combatPatternAimWorld, _combatPatternAimSmoothPending) = (target.Transform.Position, true);
        }
        else
        {
            if (!TryGetForward(owner, out var forward))
                return;
            // Without turning, the aim is a fixed point 10 ahead: an owner at (2, 0, 3) facing +Z
            // aims at (2, 0, 13). Later directions are measured to that point from wherever the
            // owner then stands.
            _combatPatternAimWorld = owner.Transform.Position + forward * AIM_AHEAD;
        }
        _combatPatternAimActive = true;
    }

    public void UpdatePatternAimFacing(float smoothDegreesPerSecond, float snapBelowAngle)
    {
        if (
            !_combatPatternAimActive
            || _skipPatternAimFacingRotation
            || GetOwner() is not { } owner
            || !TryGetFlat(owner, _combatPatternAimWorld, out var direction)
        )
            return;
        var goal = Angles.Towards(direction)!.Value;
        // Turns smoothly until the rest is no more than snapBelowAngle. With 90 degrees to go, 3.6
        // per call and a snap of 5, the 24th call leaves 3.6 and the 25th snaps. A speed of zero
        // or less snaps on the first call.
        if (smoothDegreesPerSecond > 0 && _combatPatternAimSmoothPending && AngleBetween(goal, owner.Transform.Rotation) > snapBelowAngle)
        {
            TurnTowards(owner.Transform, goal, smoothDegreesPerSecond * Time.Delta);
            return;
        }
        // Once snapped, later calls set the rotation directly, even if the owner has moved and the
        // angle is large again.
        _combatPatternAimSmoothPending = false;
        owner.Transform.Rotation = goal;
    }

    public void ClearPatternAim() =>
        (_combatPatternAimActive, _combatPatternAimSmoothPending, _skipPatternAimFacingRotation) = (false, false, false);

    /// <summary>
    /// With a locked aim there is no falling back to the target or to straight ahead: no owner, or
    /// an owner standing on the aim point, gives false and +Z.
    /// </summary>
    public bool TryGetPatternAimDir(out Vector3 direction)
    {
        if (!_combatPatternAimActive)
            return TryGetTargetDir(out direction);
        direction = Vector3.UnitZ;
        return GetOwner() is { } owner && TryGetFlat(owner, _combatPatternAimWorld, out direction);
    }

    /// <summary>Straight ahead when there is no target.</summary>
    public bool TryGetTargetDir(out Vector3 direction)
    {
        direction = Vector3.UnitZ;
        return GetOwner() is { } owner && TryGetXZToTarget(owner, out direction);
    }

    private bool TryGetXZToTarget(ICharacter owner, out Vector3 direction)
    {
        direction = Vector3.UnitZ;
        // The second attempt overwrites the direction left by a failed first one. The whole fails
        // only when the owner's own forward has no flat part either.
        return GetTarget() is { } target && TryGetFlat(owner, target.Transform.Position, out direction)
            || TryGetForward(owner, out direction);
    }

    private static bool TryGetFlat(ICharacter owner, Vector3 point, out Vector3 direction)
    {
        // Height is dropped before the length is tested, so a point straight above counts as no
        // direction. From the origin, (3, 5, 4) becomes (0.6, 0, 0.8).
        var way = (point - owner.Transform.Position) with { Y = 0 };
        var isThere = way.LengthSquared() > NO_DIRECTION;
        direction = isThere ? Vector3.Normalize(way) : Vector3.UnitZ;
        return isThere;
    }

    private static bool TryGetForward(ICharacter owner, out Vector3 direction)
    {
        var forward = owner.Transform.Forward with { Y = 0 };
        var isThere = forward.LengthSquared() >= NO_FORWARD;
        direction = isThere ? Vector3.Normalize(forward) : Vector3.UnitZ;
        return isThere;
    }

    private static float AngleBetween(Quaternion a, Quaternion b)
    {
        // A quaternion and its negative are the same rotation, so the sign of the dot product is
        // ignored. Without that, equal rotations could seem 360 degrees apart.
        var dot = MathF.Abs(Quaternion.Dot(a, b));
        // Rotations closer than about 0.16 degrees count as equal.
        return dot > 0.999999f ? 0 : float.RadiansToDegrees(2 * MathF.Acos(MathF.Min(dot, 1)));
    }

    private static void TurnTowards(SceneObject body, Quaternion goal, float degrees)
    {
        var angle = AngleBetween(body.Rotation, goal);
        // An angle of zero would mean dividing by zero, so the goal is set outright. Otherwise the
        // share is capped at 1 and cannot overshoot: 3.6 of 90 degrees is a share of 0.04.
        body.Rotation = angle == 0 ? goal : Quaternion.Slerp(body.Rotation, goal, MathF.Min(degrees / angle, 1));
    }

    // ---- the mark

    public static EUIPoolType GetAreaMarkerPoolType(EAreaMarkerType shape) =>
        shape switch
        {
            EAreaMarkerType.Circle => EUIPoolType.Pool_AreaMarker_Circle,
            EAreaMarkerType.Rectangle => EUIPoolType.Pool_AreaMarker_Rectangle,
            _ => EUIPoolType.Unknown,
        };

    /// <summary>
    /// A circle's angle counts from one edge of its sector, so half the width is added: 60 wide and
    /// turned by 10 gives 40. Other shapes take the degrees unchanged.
    /// </summary>
    public static float SweepInputToEulerZ(EAreaMarkerType shape, float width, float degrees) =>
        (shape == EAreaMarkerType.Circle ? width / 2 : 0) + degrees;

    /// <summary>Before the owner, in the direction of its aim.</summary>
    /// <param name="width">Of a circle: degrees.</param>
    /// <param name="distance">Of a circle: the radius.</param>
    public void ShowAreaMarker(EAreaMarkerType shape, float width, float distance, Vector3 rangeOffsetLocal, float circleZOffset)
    {
        if (!TryPrepareAreaMarker(shape, width, distance, circleZOffset))
            return;
        _lastRangeOffsetForMarker = rangeOffsetLocal;
        if (
            GetOwner() is { } owner
            && (_combatPatternAimActive && TryGetPatternAimDir(out var forward) || TryGetXZToTarget(owner, out forward))
        )
            Place(_activeAreaMarker!, AnchorOf(owner, forward, _lastRangeOffsetForMarker), forward, CirclePlaceEulerZ);
        _activeAreaMarker!.SetProgress(0);
    }

    public void ShowAreaMarkerWorld(
        EAreaMarkerType shape,
        float width,
        float distance,
        Vector3 anchorWorld,
        Vector3 forwardWorld,
        float circleZOffset
    )
    {
        if (!TryPrepareAreaMarker(shape, width, distance, circleZOffset))
            return;
        Place(_activeAreaMarker!, anchorWorld, forwardWorld, CirclePlaceEulerZ);
        _activeAreaMarker!.SetProgress(0);
    }

    public void ShowDashLaneMarkerWorld(float width, float clippedDistance, Vector3 laneBackWorld, Vector3 laneForwardWorld) =>
        ShowAreaMarkerWorld(EAreaMarkerType.Rectangle, width, clippedDistance, laneBackWorld, laneForwardWorld, 0);

    public void SetAreaMarkerProgress(float progress) => _activeAreaMarker.Alive()?.SetProgress(progress);

    /// <summary>
    /// Does not place the marker again. Unless RotateAreaMarker has set an angle, the next
    /// placement of a circle works out its half width anew.
    /// </summary>
    public void SetAreaMarkerWidth(float width) => _activeAreaMarker.Alive()?.SetWidth(width);

    public void RotateAreaMarker(float degrees)
    {
        if (!_activeAreaMarker.Exists())
            return;
        if (_activeAreaMarker.AreaKind != EAreaMarkerType.Circle)
        {
            _activeAreaMarker.Rotate(degrees);
            return;
        }
        // The angle is set and not added up: for a circle 60 wide, 10 and then 20 degrees give 40
        // and then 50. _circleZOffset is added only on placing.
        _areaMarkerCircleEulerZ = SweepInputToEulerZ(EAreaMarkerType.Circle, _activeAreaMarker.CurrentWidth, degrees);
        SyncAreaMarkerToTarget();
    }

    /// <summary>Places it where it was, and does not follow anybody.</summary>
    public void SyncAreaMarkerToTarget()
    {
        if (_activeAreaMarker.Exists() && _activeAreaMarker.TryGetPlacedWorld(out var anchor, out var forward))
            Place(_activeAreaMarker, anchor, forward, CirclePlaceEulerZ);
    }

    /// <summary>
    /// Leaves a captured strike range alone, so the mark can vanish before the blow lands.
    /// </summary>
    public void HideAreaMarker()
    {
        if (_activeAreaMarker.Exists())
            ReturnAreaMarker(_activeAreaMarker);
        (_activeAreaMarker, _areaMarkerCircleEulerZ, _circleZOffset, _lastRangeOffsetForMarker) = (null, null, 0, default);
    }

    /// <summary>Another one, which belongs to the caller.</summary>
    public AreaMarker? RentAreaMarkerWorld(
        EAreaMarkerType shape,
        float width,
        float distance,
        Vector3 anchorWorld,
        Vector3 forwardWorld,
        float circleZOffset
    )
    {
        if (Rent(shape, width, distance) is not { } marker)
            return null;
        // The marker is never stored in _activeAreaMarker, so HideAreaMarker does not return it
        // and the caller must pass it to ReturnAreaMarker. For the same reason the angle is worked
        // out here and not taken from CirclePlaceEulerZ.
        Place(marker, anchorWorld, forwardWorld, width / 2 + circleZOffset);
        marker.SetProgress(0);
        return marker;
    }

    public void ReturnAreaMarker(AreaMarker? marker)
    {
        // Null, destroyed markers and shapes without a pool are passed over. The pool is found
        // from the marker's own shape, by the same mapping that Rent uses.
        if (marker.Exists() && GetAreaMarkerPoolType(marker.AreaKind) is not EUIPoolType.Unknown and var type)
            UIPool.Return(type, marker);
    }

    private float CirclePlaceEulerZ => (_areaMarkerCircleEulerZ ?? _activeAreaMarker!.CurrentWidth / 2) + _circleZOffset;

    private static AreaMarker? Rent(EAreaMarkerType shape, float width, float distance)
    {
        var type = GetAreaMarkerPoolType(shape);
        // Gives null for a shape without a pool, or when the pool yields no living AreaMarker.
        // Callers test for this before placing.
        if (type == EUIPoolType.Unknown || !(UIPool.Get(type) as AreaMarker).Exists(out var marker))
            return null;
        marker.Object.SetActive(true);
        marker.SetWidth(width);
        marker.SetDistance(distance);
        return marker;
    }

    private bool TryPrepareAreaMarker(EAreaMarkerType shape, float width, float distance, float circleZOffset)
    {
        // A new mark makes the old strike range void, even when renting the new marker then fails.
        _hasRetainedStrikeRangeBasis = false;
        HideAreaMarker();
        _activeAreaMarker = Rent(shape, width, distance);
        // Must follow HideAreaMarker, which sets the offset to zero.
        _circleZOffset = shape == EAreaMarkerType.Circle ? circleZOffset : 0;
        return _activeAreaMarker.Exists();
    }

    private static void Place(AreaMarker marker, Vector3 anchor, Vector3 forward, float circleEulerZ)
    {
        if (marker.AreaKind == EAreaMarkerType.Circle)
            marker.PlaceCircleInWorld(anchor, forward, circleEulerZ);
        else
            marker.PlaceRectangleInWorld(anchor, forward);
    }

    /// <summary>
    /// The offset is given in the owner's frame and turned to face forward: (0, 0, 2) becomes (0,
    /// 0.2, 2) before the turn.
    /// </summary>
    private static Vector3 AnchorOf(ICharacter owner, Vector3 forward, Vector3 rangeOffsetLocal) =>
        owner.Transform.Position + Vector3.Transform(rangeOffsetLocal + AreaMarkerPivotLocal, Angles.Towards(forward)!.Value);

    // ---- the blow

    /// <summary>From now on the blow lands where the mark is, whoever moves.</summary>
    public void CaptureStrikeRange() =>
        _hasRetainedStrikeRangeBasis =
            _activeAreaMarker.Exists()
            && _activeAreaMarker.TryGetPlacedWorld(out _retainedStrikeAnchorWorld, out _retainedStrikeFlatForward);

    /// <summary>
    /// After this, and with no marker up, TryGetRangeToTarget follows the live positions again.
    /// </summary>
    public void ClearStrikeRange() => _hasRetainedStrikeRangeBasis = false;

    public bool TryGetRangeToTarget(Vector3 rangeOffsetLocal, out Vector3 anchorWorld, out Vector3 flatForward)
    {
        (anchorWorld, flatForward) = (Vector3.Zero, Vector3.UnitZ);
        if (_activeAreaMarker.Exists() && _activeAreaMarker.TryGetPlacedWorld(out anchorWorld, out flatForward))
            return true;
        if (_hasRetainedStrikeRangeBasis)
        {
            (anchorWorld, flatForward) = (_retainedStrikeAnchorWorld, _retainedStrikeFlatForward);
            return true;
        }
        // Only this last case uses rangeOffsetLocal, as the marker and the copy already contain
        // theirs. It goes by the target or straight ahead, not by the locked aim.
        if (GetOwner() is not { } owner || !TryGetXZToTarget(owner, out flatForward))
            return false;
        anchorWorld = AnchorOf(owner, flatForward, rangeOffsetLocal);
        return true;
    }

    /// <summary>As far as one can walk that way.</summary>
    public float CalcNavMeshClampedDistance(Vector3 origin, Vector3 direction, float maxDistance) =>
        Navigation.RayCast(origin, origin + direction.Normalised() * maxDistance, out var blockedAt)
            ? MathF.Min(Vector3.Distance(origin with { Y = 0 }, blockedAt with { Y = 0 }), maxDistance)
            : maxDistance;

    /// <summary>
    /// Passes the position on as given; neither the marker nor the captured range plays a part
    /// here.
    /// </summary>
    public void FireProjectile(IProjectileSource source, EIngameObjectType projectileType, Vector3 targetPosition, int damage) =>
        ProjectileService.Fire(source, projectileType, targetPosition, damage);

    /// <summary>
    /// The owner is looked up at the moment of the blow and may be null if it is gone by then.
    /// </summary>
    public void ApplyAreaDamage(Vector3 center, float radius, int damage, EStatusEffectType type, float duration, float value) =>
        AreaDamageHelper.ApplyAreaDamage(center, radius, damage, GetOwner(), type, duration, value);

    public void ApplySectorAreaDamage(
        Vector3 center,
        Vector3 centerDirection,
        float sectorAngle,
        float radius,
        int damage,
        EStatusEffectType type,
        float duration,
        float value
    ) => AreaDamageHelper.ApplySectorAreaDamage(center, centerDirection, sectorAngle, radius, damage, GetOwner(), type, duration, value);

    public void ApplyRectAreaDamage(
        Vector3 center,
        Vector3 forward,
        float width,
        float distance,
        int damage,
        EStatusEffectType type,
        float duration,
        float value
    ) => AreaDamageHelper.ApplyRectAreaDamage(center, forward, width, distance, damage, GetOwner(), type, duration, value);
}
