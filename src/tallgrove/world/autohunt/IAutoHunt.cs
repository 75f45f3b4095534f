using System.Numerics;

namespace Tallgrove.World;

/// <summary>The player's creature, for those who steer it while nobody touches the stick.</summary>
public interface IAutoHuntContext
{
    /// <summary>Not while it carries an egg.</summary>
    bool CanAutoHunt { get; }
    float LastDealDamageTime { get; }
    int LastDealDamageTargetId { get; }
    Vector3 Position { get; }

    /// <summary>Where the egg belongs that it carries.</summary>
    SceneObject? CarryDestination { get; }
    bool IsArrived { get; }
    bool IsMoving { get; }
    bool IsInAttackRange(ICharacter? target);
    float GetAttackReach(ICharacter? target);
    void MoveToDestination(Vector3 destination);
    void StopMovement();
}

/// <summary>Whom to hunt.</summary>
public interface IAutoHuntTargetPolicy
{
    ICharacter? FindNearest(Vector3 origin, float range, Vector3 playerPosition);
    bool TryPickOnDamaged(ICharacter? current, ICharacter attacker, Vector3 origin, float range, ref ICharacter? selected);
    bool CanChase(ICharacter target, Vector3 playerPosition);
}

/// <summary>Where to stand for a fight.</summary>
public interface IAutoHuntDestPolicy
{
    Vector3 GetChaseDestination(IAutoHuntContext context, ICharacter target);
}
