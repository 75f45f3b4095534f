/*
 * Finds colliders in a circle, sector or box and deals damage, plus an optional status effect, to
 * the valid targets among them. Every query writes into one shared static buffer and returns a
 * count; ApplyDamageToOverlap then walks that many entries. The ApplyArea methods do both steps in
 * one call, while TryOverlapValidTargets and ApplyDamageToOverlapResult split them so that a
 * caller can act in between. No other query may run between those two.
 */
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>Hurts everybody in an area, once for each collider.</summary>
public static class AreaDamageHelper
{
    private const int MAX_OVERLAP_RESULTS = 32;
    /// <summary>
    /// Half the height of the box, which therefore reaches 0.45 above and below the given centre.
    /// </summary>
    private const float FlatRectOverlapHalfExtentY = 0.45f;

    /// <summary>
    /// Only the entries below the latest count mean anything; those behind it may be left over from
    /// earlier queries.
    /// </summary>
    private static readonly Collider[] _overlapBuffer = new Collider[MAX_OVERLAP_RESULTS];

    /// <summary>
    /// Drops the references to old colliders on a restart, since a static array would otherwise
    /// keep them.
    /// </summary>
    static AreaDamageHelper() => Restart.Register(() => Array.Clear(_overlapBuffer));

    public static int OverlapCircle(Vector3 center, float radius, ICharacter? owner) =>
        Physics.OverlapSphere(center, radius, CombatTargetQuery.GetTargetLayer(owner), _overlapBuffer);

    public static bool HasValidTarget(int count, ICharacter? owner)
    {
        for (var i = 0; i < count; i++)
            if (CombatTargetQuery.TryGetValidTarget(_overlapBuffer[i], owner, out _))
                return true;
        return false;
    }

    /// <summary>Whom it found stays for <see cref="ApplyDamageToOverlapResult"/>, which must come next.</summary>
    public static bool TryOverlapValidTargets(Vector3 center, float radius, ICharacter owner, out int hitCount)
    {
        hitCount = OverlapCircle(center, radius, owner);
        return HasValidTarget(hitCount, owner);
    }

    public static void ApplyDamageToOverlapResult(
        int hitCount,
        int damage,
        ICharacter owner,
        EStatusEffectType type,
        float duration,
        float value
    ) => ApplyDamageToOverlap(hitCount, damage, owner, type, duration, value, null);

    public static void ApplyAreaDamage(
        Vector3 center,
        float radius,
        int damage,
        ICharacter? owner,
        EStatusEffectType type,
        float duration,
        float value
    )
    {
        // Damage below 1 skips the query as well, and with it the status effect.
        if (damage >= 1)
            ApplyDamageToOverlap(OverlapCircle(center, radius, owner), damage, owner, type, duration, value, center);
    }

    public static void ApplySectorAreaDamage(
        Vector3 center,
        Vector3 centerDirection,
        float sectorAngle,
        float radius,
        int damage,
        ICharacter? owner,
        EStatusEffectType type,
        float duration,
        float value
    )
    {
        if (damage < 1)
            return;
        var hitCount = FilterSector(OverlapCircle(center, radius, owner), center, centerDirection, sectorAngle);
        ApplyDamageToOverlap(hitCount, damage, owner, type, duration, value, center);
    }

    /// <param name="center">The middle of the near edge.</param>
    public static void ApplyRectAreaDamage(
        Vector3 center,
        Vector3 forward,
        float width,
        float distance,
        int damage,
        ICharacter? owner,
        EStatusEffectType type,
        float duration,
        float value
    )
    {
        // Without a usable direction there is no rotation for the box, so nothing is hit.
        if (damage < 1 || Angles.Towards(forward) is not { } turn)
            return;
        // The box is placed by its middle, hence the shift by half the distance. With width 2 and
        // distance 6 it sits 3 ahead, has half extents of 1 and 3, and covers 0 to 6 in front of
        // the centre.
        var count = Physics.OverlapBox(
            center + forward.Normalised() * (distance / 2),
            new Vector3(width / 2, FlatRectOverlapHalfExtentY, distance / 2),
            turn,
            CombatTargetQuery.GetTargetLayer(owner),
            _overlapBuffer
        );
        ApplyDamageToOverlap(count, damage, owner, type, duration, value, center);
    }

    public static void ApplyDamageToOverlap(
        int hitCount,
        int damage,
        ICharacter? owner,
        EStatusEffectType type,
        float duration,
        float value,
        Vector3? sourcePosition
    )
    {
        if (hitCount < 1 || damage < 1)
            return;
        // One borrowed object serves all targets and goes back after the loop, so nothing should
        // hold on to it past TakeDamage.
        var data = AttackData.Borrow(damage);
        for (var i = 0; i < hitCount; i++)
        {
            if (!CombatTargetQuery.TryGetValidTarget(_overlapBuffer[i], owner, out var target))
                continue;
            target!.TakeDamage(data, owner);
            if (type != EStatusEffectType.None)
                target.TryApplyStatusEffect(new StatusEffectParams(type, duration, value, owner, sourcePosition));
        }
        data.GiveBack();
    }

    /// <summary>Moves those within the angle to the front of the buffer.</summary>
    private static int FilterSector(int count, Vector3 center, Vector3 direction, float sectorAngle)
    {
        // Never runs ahead of i, so writing to the front overwrites only entries that have already
        // been read.
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            var collider = _overlapBuffer[i];
            // Measures to the collider's centre with the height removed: one that merely reaches
            // into the sector with its edge is left out.
            var way = (collider.Object.ToWorld(collider.Centre) - center) with { Y = 0 };
            // A sectorAngle of 90 keeps up to 45 degrees on either side. A centre almost on top of
            // the origin has no direction to measure and is kept.
            if (way.LengthSquared() <= 1e-6f || Angles.Between(direction, way) <= sectorAngle / 2)
                _overlapBuffer[kept++] = collider;
        }
        return kept;
    }
}
