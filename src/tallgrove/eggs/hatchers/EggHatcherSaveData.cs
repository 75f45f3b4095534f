/*
 * Keeps which egg lies in which hatcher and since when, and counts the videos left today. One
 * EggHathcerSaveSegment per hatcher ID sits in _saveSegments; the setters create it on first use,
 * while the getters answer with defaults. OnSave writes the segments alone, and OnLoad rebuilds
 * them or hands over to LoadBackwardCompatible. The video count lives in memory and is renewed by
 * comparing LastAdWatchTime with the current day.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Eggs;

/// <summary>What lies in one hatcher, and since when.</summary>
public sealed class EggHathcerSaveSegment : SaveSegment
{
    /// <summary>
    /// These keys are part of the stored data: after a renaming, ID, chapter and egg of existing
    /// saves would read as -1.
    /// </summary>
    private const string KEY_ID = "id";
    private const string KEY_CHAPTER = "ch";
    private const string KEY_EGG_ID = "ei";
    private const string KEY_EGG_START_DATE_TIME = "esdt";

    public int ID { get; private set; } = -1;
    public int Chapter { get; private set; } = -1;
    public int EggID { get; set; } = -1;
    public DateTime StartDateTime { get; set; }

    public EggHathcerSaveSegment(int id, int chapter) => (ID, Chapter) = (id, chapter);

    public EggHathcerSaveSegment(JsonNode node) => Load(node);

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_ID] = ID,
            [KEY_CHAPTER] = Chapter,
            [KEY_EGG_ID] = EggID,
            [KEY_EGG_START_DATE_TIME] = StartDateTime.Ticks,
        };

    public override void Load(JsonNode? node)
    {
        (ID, Chapter, EggID) = (node.Int(KEY_ID, -1), node.Int(KEY_CHAPTER, -1), node.Int(KEY_EGG_ID, -1));
        StartDateTime = node.PastTicks(KEY_EGG_START_DATE_TIME);
    }
}

/// <summary>Eggs hatch while the game is closed.</summary>
public sealed partial class EggHatcherSaveData : SaveDataBase
{
    private const string KEY_EGG_HATCHER_SAVE_SEGMENTS = "ehss";

    private readonly Dictionary<int, EggHathcerSaveSegment> _saveSegments = [];

    public override string Filename => "egghatcher";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;
    public IEnumerable<EggHathcerSaveSegment> SaveSegments => _saveSegments.Values;

    /// <summary>How many videos a day may shorten the wait; below 0 as many as the player likes.</summary>
    public int RemoteConfigRVCount { get; private set; } = -1;
    /// <summary>
    /// Loading the current format does not touch this or LastAdWatchTime, so on a new object they
    /// are 0 and DateTime.MinValue until RefillAdWatches or a setter changes them.
    /// </summary>
    public int RemainAdWatchCount { get; private set; }
    public DateTime LastAdWatchTime { get; private set; }

    public void SetRemainAdWatchCount(int count) => RemainAdWatchCount = count;

    /// <summary>The videos of a new day.</summary>
    public void RefillAdWatches()
    {
        if (GetRemainTimeToRVReset() <= TimeSpan.Zero)
            RemainAdWatchCount = RemoteConfigRVCount;
    }

    /// <summary>It may have begun yesterday.</summary>
    public void CountAdWatch()
    {
        // The refill has to come before the time is set to today, or yesterday's count would last
        // all day. With 5 a day and 0 left yesterday, this makes 5 and then 4. A count of 0 or
        // below is not lowered, so -1 stays unlimited.
        RefillAdWatches();
        (RemainAdWatchCount, LastAdWatchTime) = (RemainAdWatchCount > 0 ? RemainAdWatchCount - 1 : RemainAdWatchCount, GameClock.Today);
    }

    public void SetLastAdWatchTime(DateTime time) => LastAdWatchTime = time;

    /// <summary>0 or less: all videos of a day are there again.</summary>
    public TimeSpan GetRemainTimeToRVReset() =>
        GameClock.IsNewDay(LastAdWatchTime) ? TimeSpan.Zero : GameClock.DayEndsAtUtc - DateTimeHelper.UtcNow;

    /// <summary>
    /// The chapter counts just when the segment is created; a known ID keeps the chapter it has.
    /// </summary>
    public EggHathcerSaveSegment GetOrGenerateSaveSegment(int id, int chapter)
    {
        if (!_saveSegments.TryGetValue(id, out var segment))
            _saveSegments[id] = segment = new EggHathcerSaveSegment(id, chapter);
        return segment;
    }

    public void SetEggData(int id, int chapter, int eggID) => GetOrGenerateSaveSegment(id, chapter).EggID = eggID;

    /// <summary>
    /// Empties the hatcher but leaves its start time, which ResetStartDateTime clears separately.
    /// </summary>
    public void ResetEggData(int id, int chapter) => SetEggData(id, chapter, -1);

    public void SetStartDateTime(int id, int chapter, DateTime startDateTime) =>
        GetOrGenerateSaveSegment(id, chapter).StartDateTime = startDateTime;

    public void ResetStartDateTime(int id, int chapter) => SetStartDateTime(id, chapter, DateTime.MinValue);

    /// <summary>
    /// Reading creates no segment, so an unknown hatcher and an empty one both give -1.
    /// </summary>
    public int GetEggID(int id) => _saveSegments.GetValueOrDefault(id)?.EggID ?? -1;

    public DateTime GetStartDateTime(int id) => _saveSegments.GetValueOrDefault(id)?.StartDateTime ?? DateTime.MinValue;

    /// <summary>Not the videos of the day: whoever starts the game anew has them all again.</summary>
    protected override void OnSave(JsonObject node) => node[KEY_EGG_HATCHER_SAVE_SEGMENTS] = SaveSegment.SaveAll(_saveSegments.Values);

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // TryAdd below keeps what is already there, so segments left from an earlier load would
        // win over the loaded ones.
        _saveSegments.Clear();
        // Must precede the branch, since LoadBackwardCompatible falls back on this count.
        RemoteConfigRVCount = RemoteConfig.FIELD_EGG_SKIP_COUNT.RemoteConfigAsInt();
        // A player with no save at all takes this way too, and then gets the defaults for the
        // videos.
        if (node is null || loadedVersion < 1)
        {
            LoadBackwardCompatible();
            return;
        }
        // Of two elements with the same ID the first stays. Elements without an ID all read as -1,
        // so one of them at most is kept.
        foreach (var element in node.Array(KEY_EGG_HATCHER_SAVE_SEGMENTS))
            if (element is not null && new EggHathcerSaveSegment(element) is var segment)
                _saveSegments.TryAdd(segment.ID, segment);
    }
}
