/*
 * Keeps the start time of each running enemy countdown, grouped by kind, and saves them all as one
 * flat array. OnLoad rebuilds the groups from that array, and reads the older files first when
 * there is no node or its version is below 1. Both ways end in Add, which drops invalid records.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Combat;

/// <summary>A countdown that runs: of one kind, since then.</summary>
public sealed class EnemyRegenSaveSegment : SaveSegment
{
    private const string KEY_TYPE = "t";
    private const string KEY_START_REGEN_TIME = "srt";

    public EEnemyType Type { get; private set; } = EEnemyType.Unknown;
    public DateTime StartRegenTime { get; private set; }
    public bool IsValid => Type != EEnemyType.Unknown && StartRegenTime != default;

    public EnemyRegenSaveSegment(EEnemyType type, DateTime startRegenTime) => (Type, StartRegenTime) = (type, startRegenTime);

    public EnemyRegenSaveSegment(JsonNode? node) => Load(node);

    /// <summary>
    /// Only the ticks are written, so the Kind of the DateTime is not kept.
    /// </summary>
    public override JsonNode Save() => new JsonObject { [KEY_TYPE] = (int)Type, [KEY_START_REGEN_TIME] = StartRegenTime.Ticks };

    public override void Load(JsonNode? node) =>
        (Type, StartRegenTime) = ((EEnemyType)node.Int(KEY_TYPE, (int)EEnemyType.Unknown), node.Ticks(KEY_START_REGEN_TIME));
}

/// <summary>Who is beaten and comes back later, also while the game is closed.</summary>
public sealed partial class EnemySaveData : SaveDataBase
{
    private const string KEY_REGEN_SEGMENT_SET = "rss";

    private readonly Dictionary<EEnemyType, List<EnemyRegenSaveSegment>> _regenDataSet = [];

    public override string Filename => "enemy";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    /// <summary>
    /// Null when the kind has no list, but an empty list once its last record was removed.
    /// </summary>
    public IReadOnlyList<EnemyRegenSaveSegment>? GetRegenDatas(EEnemyType type) => _regenDataSet.GetValueOrDefault(type);

    public void AddRegenData(EEnemyType type, DateTime startRegenTime) => Add(new EnemyRegenSaveSegment(type, startRegenTime));

    /// <summary>The oldest of its kind.</summary>
    public void RemoveRegenData(EEnemyType type)
    {
        // The earliest start goes first: of 10:00 and 10:05, the one of 10:00. The pattern keeps
        // MinBy from an empty list, where it would give null.
        if (_regenDataSet.GetValueOrDefault(type) is { Count: > 0 } records)
            records.Remove(records.MinBy(static record => record.StartRegenTime)!);
    }

    private void Add(EnemyRegenSaveSegment record)
    {
        if (record.IsValid)
            _regenDataSet.AddTo(record.Type, record);
    }

    protected override void OnSave(JsonObject node) =>
        node[KEY_REGEN_SEGMENT_SET] = SaveSegment.SaveAll(_regenDataSet.Values.SelectMany(static records => records));

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Without this, a second load would add every record again to those already held.
        _regenDataSet.Clear();
        if (node is null || loadedVersion < 1)
            LoadBackwardCompatible();
        foreach (var record in node.Array(KEY_REGEN_SEGMENT_SET))
            Add(new EnemyRegenSaveSegment(record));
    }
}
