/*
 * Keeps the guests of a visit: it picks a place and a kind, takes the enemy from a pool, and
 * measures the wait for the next one. TrySpawnEnemy lists an enemy once it stands in the world;
 * its defeat takes it off the list and calls onDie, and its second callback hands it back to the
 * pool. Timers run beside this: Update, to be called regularly, removes those due and reports
 * their ids through onReadySpawn. Release ends the timers, the spawn points and the pool together.
 */
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>Calls back once, when so much time has passed in the world, whether somebody played or not.</summary>
public sealed class SpawnDateTimer(long uid, DateTime startDate, float interval, Action<long> onTimerDone)
{
    public long UID => uid;
    public DateTime StartDate => startDate;
    public DateTime EndDate { get; } = startDate.AddSeconds(interval);
    public bool IsDone { get; private set; }

    public void Update()
    {
        // EndDate itself counts as due: a start at 12:00:00 with interval 90 is done from 12:01:30
        // on. IsDone goes up before the call, so a callback that leads back here cannot fire the
        // timer twice.
        if (IsDone || GameClock.Now < EndDate)
            return;
        IsDone = true;
        onTimerDone(uid);
    }
}

/// <summary>The guests of one visit to a chapter.</summary>
/// <param name="onDie">One of them was beaten.</param>
/// <param name="onReadySpawn">So long after a defeat the next one may come.</param>
public sealed class SuddenEnemyController(SuddenEnemyGroup? group, Action onDie, Action<long> onReadySpawn)
{
    private const string PATH_SPAWN_POINT_CONTAINER = "SuddenEnemy/SpawnPointContainer";

    private readonly Dictionary<long, SpawnDateTimer> _spawnDateTimers = [];
    private readonly List<SpawnDateTimer> _due = [];
    private readonly List<SuddenEnemy> _enemies = [];
    private readonly EnemyPool _enemyPool = new();
    private readonly SpawnPointContainer? _spawnPointContainer = LoadSpawnPointContainer();

    public int EnemyCount => _enemies.Count;
    public SuddenEnemyDef? LastSpawnedEnemyDef { get; private set; }

    public void NotifyPlayerRevived(PlayableCharacter? player)
    {
        foreach (var enemy in _enemies)
            enemy.Alive()?.TryReacquireAfterRevive(player);
    }

    /// <summary>
    /// The list is in order of arrival, so its last entry is the newest guest still unbeaten; null
    /// if there is none or its object is gone.
    /// </summary>
    public SceneObject? GetEnemyTfLastSpawned() => _enemies.Count > 0 ? _enemies[^1].Alive()?.Object : null;

    /// <summary>
    /// The name carries the chapter, so chapter 3 loads SuddenEnemy/SpawnPointContainer_3. Without
    /// that asset the controller still exists, but TrySpawnEnemy fails at PickSpawnPoint.
    /// </summary>
    private static SpawnPointContainer? LoadSpawnPointContainer()
    {
        if (!Assets.Load<SpawnPointContainer>($"{PATH_SPAWN_POINT_CONTAINER}_{Chapter.CurrentChapter}").Exists(out var template))
        {
            Log.Error($"[SuddenEnemyController.LoadSpawnPointContainer] SpawnPointContainer is null / chapter: {Chapter.CurrentChapter}");
            return null;
        }
        var container = Templates.Copy(template);
        container.Init();
        return container;
    }

    public void Release()
    {
        ClearDateTimers();
        _spawnPointContainer.Alive()?.Release();
        _spawnPointContainer.Alive()?.Object.Destroy();
        // The list only refers to enemies that the pool holds; the pool releases them in the next
        // step.
        _enemies.Clear();
        _enemyPool.Release();
    }

    // ---- when

    public void CreateDateTimer(long uid, DateTime startDate, float interval) =>
        _spawnDateTimers.TryAdd(uid, new SpawnDateTimer(uid, startDate, interval, onReadySpawn));

    public void RemoveDateTimer(long uid) => _spawnDateTimers.Remove(uid);

    public void ClearDateTimers() => _spawnDateTimers.Clear();

    /// <summary>Once a second. Whoever is told may bring new timers.</summary>
    public void Update()
    {
        // Due timers are gathered first, since a callback may add to the dictionary, and adding
        // during its enumeration throws.
        _due.Clear();
        foreach (var timer in _spawnDateTimers.Values)
            if (GameClock.Now >= timer.EndDate)
                _due.Add(timer);
        foreach (var timer in _due)
        {
            // Gone before it fires, so that the callback can set a new timer under the same id.
            RemoveDateTimer(timer.UID);
            timer.Update();
        }
    }

    // ---- where and who

    public bool TrySpawnEnemy()
    {
        if (PickSpawnPoint() is not { } point)
            Log.Error("[SuddenEnemyInst.SpawnEnemy] PickSpawnPoint is null");
        else if (PickRandomEnemy(point.Position) is not { } enemy)
            Log.Error("[SuddenEnemyInst.SpawnEnemy] PickRandomEnemy is null");
        else
        {
            _enemies.Add(enemy);
            return true;
        }
        return false;
    }

    private SpawnPointContainer.SpawnPoint? PickSpawnPoint()
    {
        if (!_spawnPointContainer.Exists(out var points))
            return null;
        // The player's highest zone caps the choice but never pushes it below LeastStage. Stages 3
        // to 10 with zone 5 give Range(3, 6); with zone 1, last is 1, is raised to 3 and gives
        // Range(3, 4).
        var last = Math.Min(StageHelper.GetMaxZoneId(), points.MaxStage);
        return points.GetRandomSpawnPoint(Dice.Range(points.LeastStage, Math.Max(last, points.LeastStage) + 1));
    }

    private SuddenEnemy? PickRandomEnemy(Vector3 place)
    {
        var maxStage = Math.Min(StageHelper.GetMaxZoneId(), _spawnPointContainer.Alive()?.MaxStage ?? int.MaxValue);
        if (group is null)
            return null;
        if (group.GetRandomEnemyDef(maxStage) is not { } def)
        {
            Log.Error($"[SuddenEnemyInst.PickRandomEnemy] RandomEnemyDef is null / maxStage: {maxStage}");
            return null;
        }
        if (_enemyPool.Get(def.TypeEnum) is not { } enemy)
        {
            Log.Error($"[SuddenEnemyInst.PickRandomEnemy] Enemy is null / typeEnum: {def.TypeEnum}");
            return null;
        }
        // Warp comes first because ExcutePostProcessing records the place as OriginPos.
        enemy.Warp(place);
        enemy.ExcutePostProcessing(def.StatDef, def.DropItemGroup, OnDie, _enemyPool.Return);
        LastSpawnedEnemyDef = def;
        return enemy;
    }

    private void OnDie(SuddenEnemy enemy)
    {
        // A second report for the same enemy finds nothing to remove and is not passed on. The
        // removal comes before onDie, whose receiver asks for the guests that are left.
        if (_enemies.Remove(enemy))
            onDie();
    }

    /// <summary>One of each kind, kept between its visits.</summary>
    public sealed class EnemyPool
    {
        private const string ROOT_NAME = "SuddenEnemyPool";

        private readonly Dictionary<EEnemyType, SuddenEnemy> _enemyPool = [];
        private readonly SceneObject _root = new(ROOT_NAME);

        /// <summary>None while the one of this kind is still about.</summary>
        public SuddenEnemy? Get(EEnemyType type)
        {
            // A kind is made at its first request, and again if its object has been destroyed
            // meanwhile.
            if (!_enemyPool.TryGetValue(type, out var enemy) || !enemy.Exists())
            {
                if (Create(type) is not { } made)
                    return null;
                _enemyPool[type] = enemy = made;
            }
            // Active means in use; a beaten guest still blocks its kind until Return switches it
            // off.
            if (enemy.Object.ActiveSelf)
                return null;
            enemy.Object.SetActive(true);
            return enemy;
        }

        public void Return(SuddenEnemy? enemy)
        {
            if (!enemy.Exists())
                return;
            enemy.Object.SetActive(false);
            enemy.Object.SetParent(_root);
        }

        public void Release()
        {
            foreach (var enemy in _enemyPool.Values)
                enemy.Alive()?.Release();
            _enemyPool.Clear();
            _root.Destroy();
        }

        private SuddenEnemy? Create(EEnemyType type)
        {
            if (StaticsEnemyResource.GetDataByType(type) is not { PrefabPath.Length: > 0 } def)
                Log.Error($"[SuddenEnemyPool] EnemyResourceData has no template for {type}");
            else if (!Assets.Load<SuddenEnemy>(def.PrefabPath).Exists(out var template))
                Log.Error($"[SuddenEnemyPool] {def.PrefabPath} is no SuddenEnemy");
            else
            {
                var enemy = Templates.Copy(template, _root);
                enemy.Init();
                // Off from the start, or Get would take the new copy for one in use and refuse it.
                enemy.Object.SetActive(false);
                return enemy;
            }
            return null;
        }
    }
}
