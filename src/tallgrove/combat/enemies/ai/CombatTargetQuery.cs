/*
 * Finds whom a blow can hit, deals the damage and launches projectiles. CombatTargetQuery fills a
 * set from physics queries by way of two shared buffers, so queries must not run at the same time
 * on several threads. For those found, a blow can ask CombatHitThrottle whether another hit is
 * allowed and then call CombatDamageUtility.Apply, which rolls, damages and adds the status
 * effect. ProjectileService takes its target layer from the same query class.
 */
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>Who of the other side stands in a shape. Everybody counts once.</summary>
public static class CombatTargetQuery
{
    /// <summary>
    /// Counts colliders, not characters: one query yields at most 64 of them.
    /// </summary>
    private const int MAX_RESULTS = 64;

    private static readonly LayerMask _playerLayer = LayerMask.Of("Player");
    private static readonly LayerMask _enemyLayer = LayerMask.Of("Enemy");
    private static readonly Collider[] _overlapBuffer = new Collider[MAX_RESULTS];
    private static readonly RayHit[] _castBuffer = new RayHit[MAX_RESULTS];

    static CombatTargetQuery() =>
        Restart.Register(static () =>
        {
            Array.Clear(_overlapBuffer);
            Array.Clear(_castBuffer);
        });

    /// <summary>Enemies hurt the player's side, everybody else hurts enemies.</summary>
    public static LayerMask GetTargetLayer(ICharacter? owner) =>
        owner.Exists() && owner.CharacterType != ECharacterType.Enemy ? _enemyLayer : _playerLayer;

    /// <summary>
    /// When this is false, target may still hold somebody: the dead or the owner itself.
    /// </summary>
    public static bool TryGetValidTarget(Collider? collider, ICharacter? owner, out ICharacter? target)
    {
        target = CharacterBase.Identify(collider);
        return target is { IsDead: false } && target != owner;
    }

    /// <summary>
    /// Adds to results without clearing them, so a caller can gather several shapes; the set drops
    /// doubles.
    /// </summary>
    public static void CollectSphere(Vector3 center, float radius, ICharacter? owner, HashSet<ICharacter> results)
    {
        if (radius <= 0 || !owner.Exists())
            return;
        var count = Physics.OverlapSphere(center, radius, GetTargetLayer(owner), _overlapBuffer);
        for (var i = 0; i < count; i++)
            TryAdd(_overlapBuffer[i], owner, results);
    }

    /// <summary>Also those whom a fast sphere passed between two ticks.</summary>
    public static void CollectSweptSphere(Vector3 from, Vector3 to, float radius, ICharacter? owner, HashSet<ICharacter> results)
    {
        if (radius <= 0 || !owner.Exists())
            return;
        var way = to - from;
        // A sphere that moved 0.0001 or less has no way to cast along; its end is checked in both
        // cases.
        if (way.Length() is > 0.0001f and var length)
        {
            var count = Physics.SphereCast(from, radius, way, length, GetTargetLayer(owner), _castBuffer);
            for (var i = 0; i < count; i++)
                TryAdd(_castBuffer[i].Collider, owner, results);
        }
        CollectSphere(to, radius, owner, results);
    }

    private static void TryAdd(Collider collider, ICharacter owner, HashSet<ICharacter> results)
    {
        if (TryGetValidTarget(collider, owner, out var target))
            results.Add(target!);
    }
}

public static class CombatDamageUtility
{
    /// <summary>Rolls anew for everybody.</summary>
    public static void Apply(
        ICharacter? target,
        ICharacter? owner,
        CombatDamageSpec spec,
        int statMin,
        int statMax,
        Vector3? sourcePosition = null
    )
    {
        if (!target.Exists() || target.IsDead || !owner.Exists())
            return;
        var damage = spec.CalcDamage(statMin, statMax);
        if (damage < 1)
            return;
        // Borrowed just for the call: TakeDamage must not keep it, since it goes back right after.
        var data = AttackData.Borrow(damage);
        target.TakeDamage(data, owner);
        data.GiveBack();
        // The damage may have killed the target, so it is asked again.
        if (spec.StatusEffectType != EStatusEffectType.None && !target.IsDead)
            target.TryApplyStatusEffect(
                new StatusEffectParams(spec.StatusEffectType, spec.StatusEffectDuration, spec.StatusEffectValue, owner, sourcePosition)
            );
    }
}

/// <summary>Whether somebody may be hit again by the same blow.</summary>
public sealed class CombatHitThrottle
{
    internal const float SHORTEST_INTERVAL = 0.01f;

    private readonly Dictionary<ICharacter, double> _nextHitTimes = [];

    public bool TryConsume(ICharacter? target, ETrackedVolumeHitPolicy policy, float repeatInterval)
    {
        // OncePerWindow refuses anybody already listed until Clear. RepeatInterval refuses until
        // the time is up: hit at 10.0 with 0.5, again from 10.5.
        if (
            !target.Exists()
            || _nextHitTimes.TryGetValue(target, out var next) && (policy == ETrackedVolumeHitPolicy.OncePerWindow || Time.Now < next)
        )
            return false;
        // An interval of 0 or less becomes 0.01 seconds.
        _nextHitTimes[target] = Time.Now + MathF.Max(repeatInterval, SHORTEST_INTERVAL);
        return true;
    }

    public void Clear() => _nextHitTimes.Clear();
}

/// <summary>Somebody who shoots.</summary>
public interface IProjectileSource
{
    Vector3 GetFirePosition();
    ICharacter? GetOwner();
}

public static class ProjectileService
{
    private const float ITS_OWN_SPEED = -1;

    public static void Fire(IProjectileSource? source, EIngameObjectType projectileType, Vector3 targetPosition, int damage)
    {
        if (!source.Exists() || !IngameObjectPool.Get<Projectile>(projectileType).Exists(out var projectile))
            return;
        projectile.Object.Position = source.GetFirePosition();
        // A source without an owner aims at the player's layer, as GetTargetLayer falls back to
        // it.
        projectile.SetShootInfo(
            targetPosition,
            damage,
            CombatTargetQuery.GetTargetLayer(source.GetOwner()),
            source.GetOwner(),
            ITS_OWN_SPEED,
            suppressHitFlash: false
        );
    }
}
