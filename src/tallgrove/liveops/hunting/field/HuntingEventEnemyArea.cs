using SpawnPoint = Tallgrove.World.SpawnPoint;

namespace Tallgrove.LiveOps;

/// <summary>Keeps some animals in a zone, once the player has come so far.</summary>
public sealed class HuntingEventEnemyArea : BehaviourBase
{
    [Set]
    private int _stageID = -1;

    [Set]
    private List<SpawnPoint> _spawnPoints = [];

    private readonly SpawnPointPicker _picker = new();
    private HuntingEnemyStageDef? _stageDef;
    private HuntingSpawner? _spawner;
    private double _nextGenTime;
    private int _count;

    public int StageID => _stageID;
    public IReadOnlyList<SpawnPoint> SpawnPoints => _spawnPoints;
    public bool IsOpen => StageHelper.IsAtLeastZoneId(_stageID);

    /// <summary>The further the player has come, the more of its places are used.</summary>
    public int UsablePoints => Math.Min(Math.Max(StageHelper.GetMaxZoneId(), 1), _spawnPoints.Count);

    public void Init(HuntingEnemyStageDef stageDef, HuntingSpawner spawner) => (_stageDef, _spawner) = (stageDef, spawner);

    /// <summary>In each frame.</summary>
    public void UpdateArea()
    {
        if (_stageDef is not { } def || _spawner is null || _count >= def.AmountInStage || Time.Now < _nextGenTime || !IsOpen)
            return;
        _nextGenTime = Time.Now + def.RegenCoolTime; // also for who could not come
        if (_picker.Pick(_spawnPoints, UsablePoints) is not { } place)
        {
            Log.Error($"{Name}: 스폰 포인트가 없어 스폰을 할 수 없습니다.");
            return;
        }
        if (_spawner.Spawn(EHuntingEnemyType.Normal, place.point!.Position, place.path, OnDieDone).Exists(out var enemy))
        {
            _count++;
            enemy.EnableCull(); // it wakes when somebody sees it
        }
    }

    public void Release() => (_stageDef, _spawner) = (null, null);

    private void OnDieDone(HuntingEventEnemy enemy)
    {
        if (_stageDef is { } def && _count-- == def.AmountInStage)
            _nextGenTime = Time.Now + def.RegenCoolTime;
    }
}
