using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>Hurts everybody in an area, each once however many colliders one has.</summary>
public static class AreaDamageHelper
{
    private const int MAX_OVERLAP_RESULTS = 32;

    private static readonly LayerMask s_playerLayer = LayerMask.Of("Player"), s_enemyLayer = LayerMask.Of("Enemy");
    private static readonly Collider[] _overlapBuffer = new Collider[MAX_OVERLAP_RESULTS];
    private static readonly HashSet<ICharacter> s_hit = Restart.Emptied(new HashSet<ICharacter>());

    static AreaDamageHelper() => Restart.Register(() => Array.Clear(_overlapBuffer));

    public static int OverlapCircle(Vector3 center, float radius, ICharacter owner) =>
        Physics.OverlapSphere(center, radius, owner.CharacterType == ECharacterType.Enemy ? s_playerLayer : s_enemyLayer, _overlapBuffer);

    public static bool HasValidTarget(int count, ICharacter owner)
    {
        for (var i = 0; i < count; i++)
            if (FindTarget(_overlapBuffer[i], owner).Exists())
                return true;
        return false;
    }

    /// <summary>Whom it found stays for <see cref="ApplyDamageToOverlapResult"/>, which must come next.</summary>
    public static bool TryOverlapValidTargets(Vector3 center, float radius, ICharacter owner, out int hitCount)
    {
        hitCount = OverlapCircle(center, radius, owner);
        return HasValidTarget(hitCount, owner);
    }

    public static void ApplyDamageToOverlapResult(int hitCount, int damage, ICharacter owner, EStatusEffectType type, float duration, float value) =>
        ApplyDamageToOverlap(hitCount, damage, owner, type, duration, value, null);

    public static void ApplyDamageToOverlap(int hitCount, int damage, ICharacter owner, EStatusEffectType type, float duration, float value, Vector3? sourcePosition)
    {
        if (hitCount < 1 || damage < 1)
            return;
        var data = new AttackData();
        data.SetDamage(damage);
        s_hit.Clear();
        for (var i = 0; i < hitCount; i++)
        {
            if (FindTarget(_overlapBuffer[i], owner) is not { } target || !s_hit.Add(target))
                continue;
            target.TakeDamage(data, owner);
            if (type != EStatusEffectType.None)
                target.TryApplyStatusEffect(new StatusEffectParams(type, duration, value, owner, sourcePosition));
        }
    }

    private static CharacterBase? FindTarget(Collider collider, ICharacter owner) =>
        CharacterBase.Identify(collider) is { IsDead: false } target && target != owner ? target : null;
}
