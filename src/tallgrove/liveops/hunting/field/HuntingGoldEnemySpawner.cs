using SpawnPoint = Tallgrove.World.SpawnPoint;

namespace Tallgrove.LiveOps;

/// <summary>Now and then a golden animal, or a golden boss. Never two of one kind.</summary>
public sealed class HuntingGoldEnemySpawner(HuntingEventDef def, HuntingSpawner spawner, Func<EHuntingEnemyType, IReadOnlyList<SpawnPoint>> getSpawnPoints)
{
    private sealed class Kind(EHuntingEnemyType type, float firstCooltime, float cooltime)
    {
        public readonly SpawnPointPicker Picker = new();
        public float Remain = firstCooltime > 0 ? firstCooltime : cooltime;
        public bool IsActive;

        public EHuntingEnemyType Type => type;
        public float Cooltime => cooltime;
    }

    private readonly Kind[] _kinds =
    [
        new(EHuntingEnemyType.GoldNormal, def.GoldEnemyFirstCooltime, def.GoldEnemyCooltime),
        new(EHuntingEnemyType.GoldBoss, def.GoldBossEnemyFirstCooltime, def.GoldBossEnemyCooltime),
    ];

    public void Tick(float deltaTime)
    {
        foreach (var kind in _kinds)
            if (!kind.IsActive && kind.Cooltime > 0 && (kind.Remain -= deltaTime) <= 0)
                Spawn(kind);
    }

    public void DEV_ResetSpawnCooltime()
    {
        foreach (var kind in _kinds)
            kind.Remain = 0;
    }

    /// <summary>If it cannot come it is not tried again before the next time.</summary>
    private void Spawn(Kind kind)
    {
        kind.Remain = kind.Cooltime;
        var points = getSpawnPoints(kind.Type);
        if (kind.Picker.Pick(points, points.Count) is not { } place)
            Log.Error($"황금 몬스터({kind.Type}) 스폰 포인트가 없습니다.");
        else
            kind.IsActive = spawner.Spawn(kind.Type, place.point!.Position, place.path, _ => kind.IsActive = false).Exists();
    }
}
