/*
 * Deals damage and pushes to one character for the effects it has, and works out how far a push
 * may go. A push first asks GetAllowedMoveDistance, which shortens the way by closed zones and
 * missing ground for a player, and by navigation for everybody; the result is then walked in steps
 * through TryMoveAlong. Once Release has been called, IsExpired stays true, and effects that hold
 * this context count as expired from then on.
 */
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>What effects may do to the character that has them.</summary>
public sealed class StatusEffectContext(ICharacter target)
{
    private const float RAY_HEIGHT = 1;
    private const float STAND_RAY_DISTANCE = 5;
    private const float LEAST = 1e-5f;
    private const float LEAST_GAP = 0.02f;
    private const float SHOULDER = 0.03f;
    private const int HALVINGS = 7;

    private static readonly int s_lockLayer = Layers.Find("LockZone");
    private static readonly int s_groundLayer = Layers.Find("Ground");
    /// <summary>
    /// Static fields are set in the order they are written, so both masks must stay below the layer
    /// numbers they shift by.
    /// </summary>
    private static readonly LayerMask s_lockMask = 1 << s_lockLayer;
    private static readonly LayerMask s_standMask = 1 << s_lockLayer | 1 << s_groundLayer;

    private readonly AttackData _atkData = new();

    public ICharacter? Target => target;
    public bool IsExpired { get; private set; }

    /// <summary>
    /// Null when the target is destroyed, dead, or has no enabled agent; TryMoveAlong then answers
    /// false and GetAllowedMoveDistance 0.
    /// </summary>
    private NavAgent? Agent => target is CharacterBase { IsDestroyed: false, IsDead: false, Agent: { Enabled: true } agent } ? agent : null;

    public void Release() => IsExpired = true;

    /// <summary>A hit like any other, also when its source has gone by now.</summary>
    public void TakeDamage(float damage, ICharacter? source)
    {
        // The negated comparison also turns away NaN, which a test for damage <= 0 would let
        // through. A null source means no hit at all.
        if (!(damage > 0) || source is not { } attacker || !target.Exists() || target.IsDead)
            return;
        _atkData.SetDamage(damage);
        target.TakeDamage(_atkData, attacker);
    }

    public bool TryMoveAlong(Vector3 dir, float distance)
    {
        if (Agent is not { } agent)
            return false;
        var way = (dir with { Y = 0 }).Normalised();
        if (distance > 0 && way != Vector3.Zero)
            agent.Move(way * distance);
        // True says that there was an agent, not that it moved: a zero distance or direction gives
        // true as well.
        return true;
    }

    /// <summary>How far a push can go before a wall, a closed zone or the end of the ground.</summary>
    public float GetAllowedMoveDistance(Vector3 dir, float intendedDistance)
    {
        var way = (dir with { Y = 0 }).Normalised();
        if (!(intendedDistance > 0) || way == Vector3.Zero || Agent is not { } agent)
            return 0;
        var start = agent.Object.Position;
        var distance = intendedDistance;
        // The zone limit comes first, because FarthestStand begins by testing the very end of the
        // distance it is given.
        if (target.CharacterType == ECharacterType.Player)
            distance = FarthestStand(start, way, MathF.Min(distance, DistanceToLock(start, way, distance)));
        if (distance <= LEAST)
            return 0;
        // The start is lifted to the height of the hit, so that only the level distance counts. A
        // wall 1.5 away allows 1.48.
        return Navigation.RayCast(start, start + way * distance, out var blockedAt)
            ? MathF.Max(Vector3.Distance(start with { Y = blockedAt.Y }, blockedAt) - LEAST_GAP, 0)
            : distance;
    }

    /// <summary>Three rays side by side, so that no shoulder gets into a closed zone.</summary>
    private static float DistanceToLock(Vector3 start, Vector3 way, float distance)
    {
        var side = new Vector3(way.Z, 0, -way.X) * SHOULDER;
        // Stays infinite when no ray hits, and the caller's Min then keeps the full distance.
        var nearest = float.PositiveInfinity;
        for (var i = -1; i <= 1; i++)
            if (
                Physics.RayCast(start + new Vector3(0, RAY_HEIGHT, 0) + side * i, way, distance, s_lockMask, out var hit)
                && Vector3.Dot(hit.Point - start, way) is >= 0 and var ahead
            )
                nearest = MathF.Min(nearest, ahead);
        return MathF.Max(nearest - LEAST_GAP, 0);
    }

    private static float FarthestStand(Vector3 start, Vector3 way, float distance)
    {
        if (distance <= LEAST || CanStand(start + way * distance))
            return distance;
        // near is the farthest place known to hold, beginning with the start itself, which is not
        // tested. With distance 4 and ground up to 2.7 it tries 2 (holds), 3 (fails), 2.5 (holds)
        // and so on; seven halvings leave a gap of 4/128, about 0.03, and the result falls on the
        // near side of the edge.
        var (near, far) = (0f, distance);
        for (var i = 0; i < HALVINGS; i++)
        {
            var middle = (near + far) / 2;
            if (CanStand(start + way * middle))
                near = middle;
            else
                far = middle;
        }
        return near;
    }

    /// <summary>
    /// The ray starts 1 above the point and is 5 long, so it finds ground down to 4 below. If it
    /// reports a closed zone instead, nobody can stand there.
    /// </summary>
    private static bool CanStand(Vector3 point) =>
        Physics.RayCast(point + new Vector3(0, RAY_HEIGHT, 0), -Vector3.UnitY, STAND_RAY_DISTANCE, s_standMask, out var hit)
        && hit.Collider.Object.Layer == s_groundLayer;
}
