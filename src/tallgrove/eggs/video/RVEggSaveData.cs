/*
 * Keeps what has to outlast a session: for each chapter and egg group a segment with the state of
 * its egg, and the number obtained on the last day. RVEggSaveData holds the segments and writes
 * them as one JSON array per chapter, while each segment reads and writes its own fields.
 * AddGetSegment hands out the stored objects themselves, which change through Spawn, Pass and End.
 * Those changes don't save anything, so the caller has to ask for it afterwards.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Eggs;

/// <summary>The golden egg of one chapter: where it lies, or since when there is none.</summary>
public sealed class RVEggSaveSegment : SaveSegment
{
    /// <summary>
    /// These names are the stored format: after a change, values saved under the old name are no
    /// longer found.
    /// </summary>
    private const string KEY_GROUP_ID = "group_id";
    private const string KEY_IS_SPAWNED = "is_spawned";
    private const string KEY_SPAWNED_INDEX = "spawned_index";
    private const string KEY_SPAWNED_POINT_INDEX = "spawned_point_index";
    private const string KEY_REMAIN_EXPIRE_TIME = "remain_expire_time";
    private const string KEY_LAST_EGG_EXPIRED = "last_egg_expired_ticks";

    /// <summary>
    /// -1 also stands in when a saved segment names no group.
    /// </summary>
    public int GroupID { get; private set; } = -1;
    public bool IsSpawned { get; private set; }

    /// <summary>Which egg of its row lies there, or comes next.</summary>
    public int SpawnedIndex { get; private set; }

    /// <summary>In which nest.</summary>
    public int SpawnedPointIndex { get; private set; }

    /// <summary>Seconds of play that it stays.</summary>
    public float RemainExpireTime { get; private set; }
    public DateTime LastEggExpiredAtUTC { get; private set; }

    public RVEggSaveSegment(int groupID) => GroupID = groupID;

    public RVEggSaveSegment(JsonNode? node) => Load(node);

    /// <summary>
    /// SpawnedIndex is left alone, since End chose it when the last egg went; a new segment starts
    /// at 0.
    /// </summary>
    public void Spawn(int pointIndex, float seconds) => (IsSpawned, SpawnedPointIndex, RemainExpireTime) = (true, pointIndex, seconds);

    /// <summary>
    /// Doesn't stop at zero. Whoever calls it has to look at the rest and call End.
    /// </summary>
    public void Pass(float seconds) => RemainExpireTime -= seconds;

    /// <summary>It is gone, and the next one is on its way.</summary>
    public void End(int nextIndex) =>
        (IsSpawned, SpawnedPointIndex, RemainExpireTime, LastEggExpiredAtUTC, SpawnedIndex) = (false, -1, 0, GameClock.Now, nextIndex);

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_GROUP_ID] = GroupID,
            [KEY_IS_SPAWNED] = IsSpawned,
            [KEY_SPAWNED_INDEX] = SpawnedIndex,
            [KEY_SPAWNED_POINT_INDEX] = SpawnedPointIndex,
            [KEY_REMAIN_EXPIRE_TIME] = RemainExpireTime,
            [KEY_LAST_EGG_EXPIRED] = LastEggExpiredAtUTC.Ticks,
        };

    public override void Load(JsonNode? node)
    {
        (GroupID, IsSpawned, SpawnedIndex) = (node.Int(KEY_GROUP_ID, -1), node.Bool(KEY_IS_SPAWNED), node.Int(KEY_SPAWNED_INDEX));
        SpawnedPointIndex = node.Int(KEY_SPAWNED_POINT_INDEX);
        RemainExpireTime = node.Float(KEY_REMAIN_EXPIRE_TIME);
        LastEggExpiredAtUTC = node.PastTicks(KEY_LAST_EGG_EXPIRED);
    }
}

public sealed class RVEggSaveData : SaveDataBase
{
    private const string KEY_OBTAINED_COUNT = "obtained_count";
    private const string KEY_LAST_OBTAINED = "last_obtained_ticks";
    private const string KEY_SEGMENTS = "segment_dict_by_chapter";

    /// <summary>
    /// The place in the list is the chapter number less one, so chapters without eggs need their
    /// empty list too.
    /// </summary>
    private readonly List<List<RVEggSaveSegment>> _segmentsByChapter = []; // the first chapter's first

    public override string Filename => "rv_egg";
    public override int Version => 0;
    public override bool UseAutoSyncForAccount => true;

    /// <summary>On the day of the last one.</summary>
    public int ObtainedCount { get; private set; }
    public DateTime LastObatainedAtUTC { get; private set; }

    /// <summary>
    /// The stored count isn't reset when the day changes; it merely stops counting, and the next
    /// AddObtained replaces it.
    /// </summary>
    public int ObtainedToday => GameClock.IsNewDay(LastObatainedAtUTC) ? 0 : ObtainedCount;

    /// <summary>
    /// The right side is worked out before either value is set, so ObtainedToday still sees the old
    /// date: 3 from yesterday become 1, not 4.
    /// </summary>
    public void AddObtained() => (ObtainedCount, LastObatainedAtUTC) = (ObtainedToday + 1, GameClock.Today);

    public RVEggSaveSegment AddGetSegment(int chapter, int groupID)
    {
        // Chapters count from 1, and a smaller number would fail at the index below. With one list
        // stored, chapter 3 adds two empty ones and uses index 2.
        while (_segmentsByChapter.Count < chapter)
            _segmentsByChapter.Add([]);
        var segments = _segmentsByChapter[chapter - 1];
        if (segments.Find(segment => segment.GroupID == groupID) is { } known)
            return known;
        segments.Add(new RVEggSaveSegment(groupID));
        return segments[^1];
    }

    /// <summary>
    /// Empties the inner lists without removing them, so the chapters keep their places. Segments
    /// already handed out live on unsaved, so their holders must drop them as well.
    /// </summary>
    public void ClearSegmentFromGroup(int groupID) =>
        _segmentsByChapter.ForEach(segments => segments.RemoveAll(segment => segment.GroupID == groupID));

    protected override void OnSave(JsonObject node)
    {
        node[KEY_OBTAINED_COUNT] = ObtainedCount;
        node[KEY_LAST_OBTAINED] = LastObatainedAtUTC.Ticks;
        // Empty chapters are written as empty arrays, or the later ones would move up when loaded.
        node[KEY_SEGMENTS] = new JsonArray([
            .. _segmentsByChapter.Select(static segments => new JsonArray([.. segments.Select(static segment => segment.Save())])),
        ]);
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        (ObtainedCount, LastObatainedAtUTC) = (node.Int(KEY_OBTAINED_COUNT), node.Ticks(KEY_LAST_OBTAINED));
        _segmentsByChapter.Clear();
        // A chapter that isn't an array becomes an empty list, which keeps the later chapters in
        // place; empty elements within a chapter are left out.
        foreach (var chapter in node.Array(KEY_SEGMENTS))
            _segmentsByChapter.Add([
                .. (chapter as JsonArray ?? [])
                    .Where(static element => element is not null)
                    .Select(static element => new RVEggSaveSegment(element)),
            ]);
    }
}
