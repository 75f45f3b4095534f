using System.Numerics;
using SpawnPoint = Tallgrove.World.SpawnPoint;

namespace Tallgrove.LiveOps;

/// <summary>
/// Lets animals come, whoever asks for them. How they are depends on how far the player has come, not on where they stand.
/// </summary>
public sealed class HuntingSpawner(
    HuntingEventInst inst,
    LiveOpsResourceGroup resources,
    Func<EHuntingEnemyType, HuntingEventEnemyPool?> getPool
)
{
    private readonly EDropItemType _eventDropItemTypeEnum = GetDropItemType(inst.Def.CurrencyType);

    private HuntingEnemyGroup? GetStatGroup(EHuntingEnemyType type) =>
        type switch
        {
            EHuntingEnemyType.GoldNormal => inst.Def.GoldEnemyStatGroup,
            EHuntingEnemyType.GoldBoss => inst.Def.GoldBossEnemyStatGroup,
            _ => inst.Def.EnemyStatGroup,
        };

    /// <returns>None: something is missing, and the log says what. No animal was taken.</returns>
    /// <param name="onDieDone">It has gone, whatever became of it.</param>
    public HuntingEventEnemy? Spawn(
        EHuntingEnemyType type,
        Vector3 position,
        PathHelper.Path? path,
        Action<HuntingEventEnemy>? onDieDone,
        EHuntingEventEnemySpawnSource source = EHuntingEventEnemySpawnSource.Normal
    )
    {
        if (
            GetStatGroup(type)?[StageHelper.GetMaxZoneId()] is not { } def
            || !getPool(type).Exists(out var pool)
            || !pool.Get().Exists(out var enemy)
        )
            return null;
        enemy.Warp(position);
        enemy.ExcutePostProcessing(def, path, def.CreateDropItemInfos(_eventDropItemTypeEnum), resources, source, OnDie, onDieDone);
        return enemy;
    }

    private void OnDie(HuntingEventEnemy enemy) => inst.OnHuntingEnemyKilled(enemy.EnemyType);

    private static EDropItemType GetDropItemType(ECurrencyType currency)
    {
        if (CurrencyKind.Of(currency).Drop is { } drop and not EDropItemType.None)
            return drop;
        Log.Error($"정의되지 않은 드랍아이템입니다. Currency Type Enum : {currency}");
        return EDropItemType.None;
    }
}

/// <summary>Draws places so that the same one does not come twice in a row.</summary>
public sealed class SpawnPointPicker
{
    private int _last = -1;

    /// <param name="count">Only the first of them.</param>
    public SpawnPoint? Pick(IReadOnlyList<SpawnPoint> points, int count)
    {
        count = Math.Min(count, points.Count);
        if (count <= 0)
            return null;
        var canAvoid = count > 1 && _last >= 0 && _last < count;
        var next = Dice.Range(0, canAvoid ? count - 1 : count);
        _last = canAvoid && next >= _last ? next + 1 : next;
        return points[_last].point.Exists() ? points[_last] : null;
    }
}
