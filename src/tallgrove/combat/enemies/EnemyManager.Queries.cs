/*
 * Finds enemies for other systems by kind, by instance, by distance or by criteria. The filtered
 * queries go through CollectFilteredCandidates, which fills two shared lists, and then choose from
 * them by chance or by rank and distance. GetNearestCharacter goes over all registered enemies
 * directly and uses neither list.
 */
using System.Numerics;

namespace Tallgrove.Combat;

public sealed partial class EnemyManager
{
    /// <summary>
    /// Runs parallel to _candidateSnapshots: the same index means the same enemy. Each filtered
    /// query refills both, so a CustomFilter or Comparer must not start another one.
    /// </summary>
    private readonly List<EnemyCharacter> _candidates = [];
    private readonly List<EnemySnapshot> _candidateSnapshots = [];

    /// <summary>
    /// Null for a kind that has no registered enemies; otherwise the manager's own list, not a
    /// copy.
    /// </summary>
    public IReadOnlyList<EnemyCharacter>? GetEnemies(EEnemyType type) => _enemyDict.GetValueOrDefault(type);

    public bool IsAliveAny(EEnemyType type)
    {
        foreach (var enemy in GetEnemies(type) ?? [])
            if (enemy is { IsDead: false })
                return true;
        return false;
    }

    public ICharacter? GetCharacterByInstanceId(int instanceId) =>
        _enemys.Find(enemy => enemy.Exists() && enemy.Object.InstanceId == instanceId);

    public ICharacter? TryGetRandomFilteredCharacter(EnemyQueryCriteria criteria)
    {
        CollectFilteredCandidates(criteria);
        return _candidates.Count == 0 ? null : _candidates[Dice.Range(0, _candidates.Count)];
    }

    /// <summary>
    /// The comparer ranks first and distance only breaks ties. With ranks 2, 1, 1 at distances 3,
    /// 9, 5, the third wins, although the first is nearer. Without a comparer, distance alone
    /// decides; without candidates the answer is null.
    /// </summary>
    public ICharacter? TryGetNearestFilteredCharacter(EnemyQueryCriteria criteria, Vector3 origin)
    {
        CollectFilteredCandidates(criteria);
        var best = 0;
        for (var i = 1; i < _candidates.Count && criteria.Comparer is not null; i++)
            if (criteria.Comparer(_candidateSnapshots[i], _candidateSnapshots[best]) < 0)
                best = i;
        var (nearest, least) = ((EnemyCharacter?)null, float.MaxValue);
        for (var i = 0; i < _candidates.Count; i++)
            if (criteria.Comparer is null || criteria.Comparer(_candidateSnapshots[i], _candidateSnapshots[best]) == 0)
                TakeNearer(_candidates[i], origin, ref nearest, ref least);
        return nearest;
    }

    /// <summary>
    /// Two places matter: origin and radius decide who may be chosen, targetPosition decides who is
    /// nearest. A null filter lets everybody pass.
    /// </summary>
    public ICharacter? GetNearestCharacter(Vector3 origin, float radius, Vector3 targetPosition, Predicate<ICharacter>? filter)
    {
        var (nearest, least) = ((EnemyCharacter?)null, float.MaxValue);
        foreach (var enemy in _enemys)
            if (
                enemy.Exists()
                && enemy.Object.ActiveInHierarchy
                && !enemy.IsDead
                && StageHelper.IsAtLeastZoneId(enemy.ZoneID)
                && Vector3.DistanceSquared(enemy.Object.Position, origin) <= radius * radius
                && filter?.Invoke(enemy) != false
            )
                TakeNearer(enemy, targetPosition, ref nearest, ref least);
        return nearest;
    }

    private static void TakeNearer(EnemyCharacter enemy, Vector3 place, ref EnemyCharacter? nearest, ref float least)
    {
        var distance = Vector3.DistanceSquared(enemy.Object.Position, place);
        // Strictly less, so of two equally near the earlier one stays.
        if (distance < least)
            (nearest, least) = (enemy, distance);
    }

    /// <summary>Into the lists that all queries share. Who drops nothing is of no use to anybody.</summary>
    private void CollectFilteredCandidates(EnemyQueryCriteria criteria)
    {
        // With quest targets allowed the set is not refreshed, and the snapshots' quest flag tells
        // what the last refresh found.
        if (!criteria.IncludeQuestTarget)
            RefreshQuestTargets();
        _candidates.Clear();
        _candidateSnapshots.Clear();
        foreach (var (type, enemies) in _enemyDict)
        {
            var isQuestTarget = _tempTargetEnemies.Contains(type);
            if (
                isQuestTarget && !criteria.IncludeQuestTarget
                || StaticsEnemyUnit.GetDataByType(type) is not { DropItemGroup: { } drops } def
                || drops[0] is not { } drop
            )
                continue;
            var representative = new DroppedItemInfo(CurrencyTypeConvertHelper.ConvertFromDropItemType(drop.Type), drop.TotalValue);
            foreach (var enemy in enemies)
            {
                // The dead are not dropped here as long as they are active: the snapshot carries
                // IsDead, and CustomFilter decides.
                if (!enemy.Exists() || !enemy.Object.ActiveInHierarchy)
                    continue;
                var snapshot = new EnemySnapshot(
                    enemy.Object.InstanceId,
                    type,
                    def.Rarity,
                    enemy.ZoneID,
                    def.IsOfflineRegen,
                    isQuestTarget,
                    representative,
                    drops.Self!,
                    enemy.IsDead
                );
                if (!criteria.CustomFilter(snapshot))
                    continue;
                _candidates.Add(enemy);
                _candidateSnapshots.Add(snapshot);
            }
        }
    }
}
