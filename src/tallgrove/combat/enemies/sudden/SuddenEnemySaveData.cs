/*
 * Stores the day's number of beaten guests and one segment for each that is still awaited, keyed
 * by uid. AddSpawnDate raises the count with each new segment, while RemoveSpawnDate leaves it
 * alone, so after three defeats with one wait still running there are one segment and a count of
 * 3. That is why the count is saved apart from the segments and not worked out from them.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Combat;

/// <summary>A guest who comes again, so long after that moment.</summary>
public interface ISpwanDateData
{
    long UID { get; }
    DateTime LastKilledDateUTC { get; }
}

public sealed class SpawnDateSaveSegment : SaveSegment, ISpwanDateData
{
    private const string KEY_UID = "uid";
    private const string KEY_LAST_KILLED_DATE = "lkdt";

    public long UID { get; private set; }
    public DateTime LastKilledDateUTC { get; private set; }

    public SpawnDateSaveSegment(long uid, DateTime killedAt) => (UID, LastKilledDateUTC) = (uid, killedAt);

    public SpawnDateSaveSegment(JsonNode? node) => Load(node);

    /// <summary>
    /// The time is written as ticks, a plain number, and read back from the same key.
    /// </summary>
    public override JsonNode Save() => new JsonObject { [KEY_UID] = UID, [KEY_LAST_KILLED_DATE] = LastKilledDateUTC.Ticks };

    public override void Load(JsonNode? node) => (UID, LastKilledDateUTC) = (node.Long(KEY_UID), node.PastTicks(KEY_LAST_KILLED_DATE));
}

/// <summary>How many guests were sent home today, and who comes again when.</summary>
public sealed class SuddenEnemySaveData : SaveDataBase
{
    private const string KEY_SEGMENTS = "sdss";
    private const string KEY_KILLED_DAILY_COUNT = "kdec";
    private const string KEY_LAST_MAX_KILLED_DATE = "lmdutc";

    private readonly OrderedDictionary<long, SpawnDateSaveSegment> _spawnDateSaveSegments = [];

    public override string Filename => "sudden_enemy";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;
    public int KilledDailyEnemyCount { get; private set; }

    /// <summary>Of the last new day, or of the last guest of a full day.</summary>
    public DateTime LastMaxKilledDateUTC { get; set; }

    public IEnumerable<ISpwanDateData> GetSpawnDateDatas() => _spawnDateSaveSegments.Values;

    public int GetSpawnDateTimerCount() => _spawnDateSaveSegments.Count;

    public void Clear()
    {
        KilledDailyEnemyCount = 0;
        _spawnDateSaveSegments.Clear();
    }

    /// <summary>
    /// A uid already there changes neither its date nor the count, so a repeated call does not use
    /// up the day's allowance.
    /// </summary>
    public void AddSpawnDate(long uid, DateTime killedAt)
    {
        if (_spawnDateSaveSegments.TryAdd(uid, new SpawnDateSaveSegment(uid, killedAt)))
            KilledDailyEnemyCount++;
    }

    public void RemoveSpawnDate(long uid) => _spawnDateSaveSegments.Remove(uid);

    protected override void OnSave(JsonObject node)
    {
        node[KEY_SEGMENTS] = SaveSegment.SaveAll(_spawnDateSaveSegments.Values);
        node[KEY_KILLED_DAILY_COUNT] = KilledDailyEnemyCount;
        node[KEY_LAST_MAX_KILLED_DATE] = LastMaxKilledDateUTC.Ticks;
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Emptied first, so that a missing node or a version below 1 leaves a blank state and not
        // that of an earlier load.
        Clear();
        LastMaxKilledDateUTC = default;
        if (node is null || loadedVersion < 1)
            return;
        // The var pattern always matches; it is there to name the segment.
        foreach (var element in node.Array(KEY_SEGMENTS))
            if (new SpawnDateSaveSegment(element) is var segment)
                _spawnDateSaveSegments.TryAdd(segment.UID, segment); // the first of an id counts
        KilledDailyEnemyCount = node.Int(KEY_KILLED_DAILY_COUNT);
        LastMaxKilledDateUTC = node.Ticks(KEY_LAST_MAX_KILLED_DATE);
    }
}
