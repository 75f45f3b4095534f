/*
 * Keeps a countdown for the gold animal and another for the gold boss, and asks the HuntingSpawner
 * for one when its countdown ends. Tick has to be called with the time passed. A kind that is out
 * does not count down; OnGone, handed along with the spawn, frees it and starts its full cooltime.
 */
using SpawnPoint = Tallgrove.World.SpawnPoint;

namespace Tallgrove.LiveOps;

/// <summary>Now and then a golden animal, or a golden boss. Never two of one kind.</summary>
public sealed class HuntingGoldEnemySpawner(
    HuntingEventDef def,
    HuntingSpawner spawner,
    Func<EHuntingEnemyType, IReadOnlyList<SpawnPoint>> getSpawnPoints
)
{
    private sealed class Kind(EHuntingEnemyType type, float firstCooltime, float cooltime)
    {
        public readonly SpawnPointPicker Picker = new();
        /// <summary>
        /// A first cooltime of 0 or less means the usual one: 10 and 60 bring the first after 10 s,
        /// 0 and 60 after 60 s.
        /// </summary>
        public float Remain = firstCooltime > 0 ? firstCooltime : cooltime;
        public bool IsActive;
        public bool IsToldMissing;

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
        // The subtraction stands last, so time runs only for a kind that is not out. A Cooltime of
        // 0 turns the kind off, even if it has a first cooltime.
        foreach (var kind in _kinds)
            if (!kind.IsActive && kind.Cooltime > 0 && (kind.Remain -= deltaTime) <= 0)
                Spawn(kind);
    }

    /// <summary>
    /// Works at the next Tick, and only for a kind that is not out; for the other, OnGone
    /// overwrites the 0 with the full cooltime.
    /// </summary>
    public void DEV_ResetSpawnCooltime()
    {
        foreach (var kind in _kinds)
            kind.Remain = 0;
    }

    /// <summary>If it cannot come it is tried again in the next frame. What is missing is told once.</summary>
    private void Spawn(Kind kind)
    {
        var points = getSpawnPoints(kind.Type);
        var place = kind.Picker.Pick(points, points.Count);
        kind.IsActive = place is not null && spawner.Spawn(kind.Type, place.point!.Position, place.path, OnGone).Exists();
        if (kind.IsActive || kind.IsToldMissing)
            return;
        kind.IsToldMissing = true;
        Log.Error(
            place is null
                ? $"황금 몬스터({kind.Type}) 스폰 포인트가 없습니다."
                : $"황금 몬스터({kind.Type}): there are no figures for zone {StageHelper.GetMaxZoneId()}, or no animal in the pool."
        );

        void OnGone(HuntingEventEnemy _) => (kind.IsActive, kind.Remain) = (false, kind.Cooltime);
    }
}
