using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>Where every feature finds the enemies of the chapter.</summary>
public interface IEnemyDataProvider
{
    ICharacter? TryGetRandomFilteredCharacter(EnemyQueryCriteria criteria);

    /// <summary>The best that the criteria know; of several such the nearest.</summary>
    ICharacter? TryGetNearestFilteredCharacter(EnemyQueryCriteria criteria, Vector3 origin);
    ICharacter? GetCharacterByInstanceId(int instanceId);

    /// <summary>Alive, within the radius of one point, and nearest to the other.</summary>
    ICharacter? GetNearestCharacter(Vector3 origin, float radius, Vector3 targetPosition, Predicate<ICharacter>? filter);
    IReadOnlyList<EnemyCharacter>? GetEnemies(EEnemyType type);
    bool IsAliveAny(EEnemyType type);
}

/// <summary>Whom one looks for.</summary>
/// <param name="filter">None keeps everybody.</param>
/// <param name="comparer">Below 0: the first one is the better one.</param>
/// <param name="includeQuestTarget">Also those that a quest asks for.</param>
public struct EnemyQueryCriteria(Predicate<EnemySnapshot>? filter, Comparison<EnemySnapshot>? comparer, bool includeQuestTarget)
{
    private static readonly Predicate<EnemySnapshot> s_keepAll = static _ => true;

    public Predicate<EnemySnapshot> CustomFilter = filter ?? s_keepAll;
    public Comparison<EnemySnapshot>? Comparer = comparer;
    public bool IncludeQuestTarget = includeQuestTarget;
}

public readonly record struct DroppedItemInfo(ECurrencyType CurrencyType, int Count);

/// <summary>An enemy at the moment in which somebody asks.</summary>
/// <param name="RepresentativeDropItem">The first thing that it leaves behind.</param>
public readonly record struct EnemySnapshot(
    int InstanceId,
    EEnemyType EnemyType,
    EEnemyRarityType EnemyRarityType,
    int BelongZoneID,
    bool IsOfflineRegen,
    bool IsQuestTarget,
    DroppedItemInfo? RepresentativeDropItem,
    IReadOnlyList<DropItemInfo> DropItems,
    bool IsDead
);
