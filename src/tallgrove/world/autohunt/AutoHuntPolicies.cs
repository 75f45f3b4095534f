/*
 * Decides whom a running hunt goes after and where it stands for the bite. AutoHuntTargetPolicy
 * filters candidates by CanChase when it looks for the nearest, and puts an attacker to a lighter
 * test in TryPickOnDamaged. AutoHuntDestPolicy turns the chosen target into a point to walk to.
 * Neither orders any movement; they only answer.
 */
using System.Numerics;

namespace Tallgrove.World;

/// <summary>The nearest enemy to which there is a way.</summary>
/// <param name="leavesBosses">A victory over them belongs to the player.</param>
public sealed class AutoHuntTargetPolicy(IEnemyDataProvider? enemyProvider, bool leavesBosses = false) : IAutoHuntTargetPolicy
{
    public ICharacter? FindNearest(Vector3 origin, float range, Vector3 playerPosition) =>
        enemyProvider?.GetNearestCharacter(origin, range, playerPosition, candidate => CanChase(candidate, playerPosition));

    /// <summary>Whoever bites comes first.</summary>
    public bool TryPickOnDamaged(ICharacter? current, ICharacter attacker, Vector3 origin, float range, ref ICharacter? selected)
    {
        selected = null;
        // Whether there is a way to the attacker is not asked here. The current target is refused,
        // so its own bites do not start the chase on it anew.
        if (
            attacker.IsDead
            || attacker == current
            || IsLeft(attacker)
            || !attacker.Transform.Exists()
            || !CircleBounds.Contains(origin, range, attacker.Transform.Position)
        )
            return false;
        selected = attacker;
        return true;
    }

    public bool CanChase(ICharacter target, Vector3 playerPosition) =>
        !IsLeft(target) && target.Transform.Exists() && PlayerZoneHelper.CanReach(playerPosition, target.Transform.Position);

    private bool IsLeft(ICharacter target) => leavesBosses && target is EnemyCharacter { Rarity: EEnemyRarityType.Champion };
}

/// <summary>On the near side of the enemy, well within reach. Who only ever flees is run after.</summary>
public sealed class AutoHuntDestPolicy(Func<ICharacter, float> getAttackReach) : IAutoHuntDestPolicy
{
    private const float ENGAGE_RATIO = 0.7f;

    private readonly Dictionary<EEnemyType, bool> _fleeOnlyCache = [];

    public Vector3 GetChaseDestination(IAutoHuntContext context, ICharacter target)
    {
        var place = target.Transform!.Position;
        if (target is EnemyCharacter enemy && IsFleeOnly(enemy.EnemyType))
            return place;
        // Height is dropped, so the point lies level with the enemy. With a reach of 2 it is 1.4
        // away, on the player's side. Almost on top of the enemy there is no direction to
        // normalise, and UnitZ takes its place.
        var way = (context.Position - place) with { Y = 0 };
        return place + (way.LengthSquared() < 0.001f ? Vector3.UnitZ : Vector3.Normalize(way)) * getAttackReach(target) * ENGAGE_RATIO;
    }

    private bool IsFleeOnly(EEnemyType type)
    {
        if (_fleeOnlyCache.TryGetValue(type, out var isKnown))
            return isKnown;
        var (flees, chases) = (false, false);
        foreach (var preset in EnemyPresetBundles.Get(type)?.Presets ?? [])
        {
            foreach (var config in preset.StateConfigSet.GetValueOrDefault(EEnemyMainStateType.Detect) ?? [])
            {
                flees |= config.SubStateTypeID == (int)EDetectSubStateType.Flee;
                chases |= config.SubStateTypeID == (int)EDetectSubStateType.Chase;
            }
        }
        // One Chase entry in any preset is enough for false, and so is having no presets. The
        // answer is kept per type for the life of this policy.
        return _fleeOnlyCache[type] = flees && !chases;
    }
}
