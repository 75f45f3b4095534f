/*
 * Puts the creature of a collection quest into the field and takes it back into its pool.
 * LoadBehaviour has to run first, because the spawn points come from the chapter's resource.
 * StartQuset then finds the creature's def and spawn point, takes a creature from the pool of its
 * type, wires its events and sends it on its path. It goes back to the pool when its death is done
 * or when CompleteQuest is called.
 */
namespace Tallgrove.World;

/// <summary>Where a creature comes from, and the way it goes.</summary>
public sealed class SpawnPoint
{
    [Set]
    public int id = 0;

    [Set]
    public SceneObject? point = null;

    [Set]
    public PathHelper.Path? path = null;
}

/// <summary>The ways of the creatures of one chapter.</summary>
public sealed class GeneratorChapterResource : BehaviourBase
{
    [Set]
    private List<SpawnPoint> _spawnPoints = [];

    /// <summary>
    /// Null when no point has this id. Of two with the same id the first in the list is taken.
    /// </summary>
    public SpawnPoint? GetPoint(int pointID) => _spawnPoints.Find(point => point.id == pointID);
}

/// <summary>Brings the one creature that a station asks for, and takes it away again.</summary>
public sealed class GeneratorEnemyBehaviour : BehaviourBase
{
    private const string PATH_ENEMY_POOL = "GeneratorQuest/Prefabs/GeneratorEnemyPool";
    private const string PATH_CHAPTER_RESOURCE = "GeneratorQuest/Prefabs/GeneratorChapterResource";

    private readonly Dictionary<EGeneratorEnemyType, GeneratorQuestEnemyPool> _enemyPoolSet = [];
    private GeneratorChapterResource? _chapterResource;
    private GeneratorQuestEnemy? _enemy;

    /// <summary>The player has left a fight with the creature, or has lost it.</summary>
    public event Action<GeneratorQuestEnemy>? OnLostTarget;
    /// <summary>
    /// It is the creature's target that has died, not the creature.
    /// </summary>
    public event Action<GeneratorQuestEnemy>? OnDieTarget;

    public GeneratorQuestEnemy? Enemy => _enemy.Alive();
    public GeneratorCollectionQuestInfo? Info { get; private set; }

    public void LoadBehaviour(int chapterID)
    {
        // While a chapter resource exists, a further call returns here whatever chapterID it
        // brings.
        if (_chapterResource.Exists())
            return;
        if (Assets.Load<GeneratorChapterResource>($"{PATH_CHAPTER_RESOURCE}_{chapterID}").Exists(out var template))
            _chapterResource = Templates.Copy(template, Object);
        else
            Log.Error($"올바르지 않은 경로입니다. path : {PATH_CHAPTER_RESOURCE}_{chapterID}");
    }

    /// <summary>Nothing while another creature is about.</summary>
    /// <param name="creature">None: the one that the station asks for.</param>
    public void StartQuset(GeneratorCollectionQuestInfo info, GeneratorQuestEnemyStatDef? creature = null)
    {
        if (!_chapterResource.Exists() || _enemy.Exists())
            return;
        Info = info;
        if (
            (creature ?? info.Def.TargetEnemyDef) is not { } def
            || _chapterResource.GetPoint(info.Def.UsePathID) is not { point: { } point } spawn
        )
        {
            Log.Error($"생성포인트가 null 입니다. path ID : {info.Def.UsePathID}");
            return;
        }
        if (!GetPool(def.EnemyTypeEnum).Exists(out var pool) || !pool.Get().Exists(out var enemy))
            return;
        _enemy = enemy;
        // This hands over the listeners present now. One who subscribes to this behaviour later is
        // not heard for a creature that is already out, so subscribe before StartQuset.
        enemy.OnLostTarget += OnLostTarget;
        enemy.OnDieTarget += OnDieTarget;
        enemy.OnDieDone += _ => ReturnEnemy(); // another may come
        // Warp comes before ExcutePostProcessing, which leaves a spino's senses at the place where
        // it stands.
        enemy.Warp(point.Position);
        enemy.ExcutePostProcessing(def, spawn.path);
    }

    /// <summary>It is no longer needed.</summary>
    public void CompleteQuest()
    {
        ReturnEnemy();
        Info = null;
    }

    /// <summary>
    /// The pool is looked up by the creature's own type, while StartQuset chose it by the def's
    /// type. The two must agree, or the creature is not given back. _enemy is cleared in either
    /// case, which lets StartQuset bring the next one.
    /// </summary>
    private void ReturnEnemy()
    {
        if (_enemy.Exists(out var enemy) && _enemyPoolSet.TryGetValue(enemy.EnemyTypeEnum, out var pool))
            pool.Return(enemy);
        _enemy = null;
    }

    private GeneratorQuestEnemyPool? GetPool(EGeneratorEnemyType type)
    {
        if (_enemyPoolSet.TryGetValue(type, out var pool))
            return pool;
        var path = StaticsGeneratorQuestResource.GetDefByEnemyType(type)?.Path ?? "";
        if (
            !Assets.Load<GeneratorQuestEnemyPool>(PATH_ENEMY_POOL).Exists(out var template)
            || !Assets.Load<GeneratorQuestEnemy>(path).Exists(out var enemyTemplate)
        )
        {
            Log.Error($"올바르지 않은 경로입니다. path : {path}");
            return null;
        }
        // Stored after both templates have loaded, so a failed load leaves no entry and is tried
        // again at the next call.
        pool = _enemyPoolSet[type] = Templates.Copy(template, Object);
        pool.Init(enemyTemplate);
        return pool;
    }
}
