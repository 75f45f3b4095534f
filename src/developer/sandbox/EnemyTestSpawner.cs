/*
 * Spawns an enemy from the catalog and keeps at most one as the current one. Init has to come
 * first, since Spawn refuses every index without a catalog. A new enemy is fully set up and
 * checked before the old one goes, so a failed spawn leaves the field as it was. Listeners to
 * Changed hear of a spawn only after Current and CurrentIndex have been updated.
 */
using System.Numerics;

namespace Tallgrove.Developer;

/// <summary>Keeps one enemy in the field.</summary>
public sealed class EnemyTestSpawner
{
    private const float OVERKILL = 10;

    private static readonly Vector3 s_ahead = new(0, 0, 8);

    private EnemyTestCatalog? _catalog;
    private SceneObject? _spawnPoint;
    private PlayableCharacter? _player;
    private EnemyCharacter? _current;

    public event Action<EnemyCharacter, int>? Changed;

    public EnemyCharacter? Current => _current.Alive();
    /// <summary>
    /// Stays at -1 until the first spawn. ReleaseCurrent leaves it alone, so a respawn still knows
    /// which enemy to make.
    /// </summary>
    public int CurrentIndex { get; private set; } = -1;
    public IReadOnlyList<EnemyTestCatalog.Entry>? Entries => _catalog?.Entries;

    public void Init(EnemyTestCatalog catalog, SceneObject? spawnPoint, PlayableCharacter player) =>
        (_catalog, _spawnPoint, _player) = (catalog, spawnPoint, player);

    /// <returns>False: the one before stays.</returns>
    public bool Spawn(int index)
    {
        if (Entries is not { } entries || index < 0 || index >= entries.Count)
            return false;
        var entry = entries[index];
        if (!EnemyGroup.Make(entry.EnemyType, -1, null, _spawnPoint.Alive()?.Position ?? s_ahead).Exists(out var enemy))
        {
            Log.Error($"[EnemyTestSpawner] Prefab is missing at index {index}.");
            return false;
        }
        enemy.Object.Name = $"[TEST] {entry.DisplayName}";
        // The target is taken at the enemy's own height, so it turns towards the player without
        // tilting.
        if (_player.Exists())
            enemy.Object.LookAt(_player.Object.Position with { Y = enemy.Object.Position.Y });
        enemy.ConfigureRuntimeOptions(EnemyCharacterRuntimeOptions.Sandbox);
        enemy.Init();
        // The enemy isn't current yet, so it must be removed here; ReleaseCurrent would not find
        // it.
        if (enemy.MaxHP <= 0 || enemy.IsDead)
        {
            Log.Error($"[EnemyTestSpawner] Failed to initialize {entry.DisplayName} ({entry.EnemyType}).");
            Remove(enemy);
            return false;
        }
        ReleaseCurrent();
        (_current, CurrentIndex) = (enemy, index);
        Guard.TellAll(Changed, enemy, index);
        Log.Info($"[EnemyTestSpawner] Spawned {entry.DisplayName} ({entry.EnemyType}).");
        return true;
    }

    /// <summary>
    /// Before any spawn, -1 becomes 0 and the first entry is made.
    /// </summary>
    public bool RespawnCurrent() => Spawn(Math.Max(CurrentIndex, 0));

    public void KillCurrent()
    {
        if (Current is not { IsDead: false } enemy || !_player.Exists())
            return;
        var blow = new AttackData();
        // Ten times full health: an enemy with 500 takes 5000, which leaves room for reductions.
        blow.SetDamage(MathF.Max(enemy.MaxHP * OVERKILL, 1));
        enemy.TakeDamage(blow, _player);
    }

    public void ReleaseCurrent()
    {
        if (_current.Exists())
            Remove(_current);
        _current = null;
    }

    public void Release()
    {
        ReleaseCurrent();
        (Changed, _catalog, _spawnPoint, _player) = (null, null, null, null);
    }

    private static void Remove(EnemyCharacter enemy)
    {
        enemy.Release();
        enemy.Object.Destroy();
    }
}
