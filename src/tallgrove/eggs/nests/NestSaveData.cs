/*
 * Holds what the nests save: for each nest a segment with its order and date, collected by egg
 * group, and the egg that the player carries. NestManager builds its data from the segments and
 * later writes through GetGroupSegment, which leads to a nest's segment and makes it on the first
 * change. The date doubles as the state, the earliest one standing for a full nest. Changes here
 * touch memory alone, so NestManager calls ReserveSave after them.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Eggs;

/// <summary>Where one nest stands in its row of eggs, and since when it has been empty.</summary>
public sealed class EggGenerateSegment : SaveSegment
{
    /// <summary>
    /// These keys are in the players' saves: under another name the old values would no longer be
    /// found.
    /// </summary>
    private const string KEY_NEST_INDEX = "egs_ni";
    private const string KEY_ORDER_INDEX = "egs_egoi";
    private const string KEY_STARTED_DATE = "egs_sd";

    public int NestIndex { get; private set; } = -1;
    public int EggGenerateOrderIndex { get; private set; } = -1;

    /// <summary>The earliest date: an egg lies there, or is due.</summary>
    public DateTime StartedDateUtc { get; private set; }
    /// <summary>
    /// DateTime.MinValue equals default, so ChangeStartedDateUtcToMin makes this true; in the save
    /// it is 0 ticks.
    /// </summary>
    public bool IsFull => StartedDateUtc == default;

    /// <summary>
    /// Until a change this reads as full with order -1, so callers of GetOrAdd set date and order
    /// at once.
    /// </summary>
    public EggGenerateSegment(int nestIndex) => NestIndex = nestIndex;

    public EggGenerateSegment(JsonNode? node) => Load(node);

    public void ChangeStartedDateUtcToNow(int order) => (StartedDateUtc, EggGenerateOrderIndex) = (GameClock.Now, order);

    public void ChangeStartedDateUtcToMin(int order) => (StartedDateUtc, EggGenerateOrderIndex) = (DateTime.MinValue, order);

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_NEST_INDEX] = NestIndex,
            [KEY_ORDER_INDEX] = EggGenerateOrderIndex,
            [KEY_STARTED_DATE] = StartedDateUtc.Ticks,
        };

    public override void Load(JsonNode? node)
    {
        NestIndex = node.Int(KEY_NEST_INDEX, -1);
        EggGenerateOrderIndex = node.Int(KEY_ORDER_INDEX);
        StartedDateUtc = node.PastTicks(KEY_STARTED_DATE);
    }
}

public sealed class EggGenerateGroupSegment : SaveSegment
{
    private const string KEY_GROUP_ID = "eggs_gi";
    private const string KEY_SEGMENTS = "eggs_egss";

    private readonly Dictionary<int, EggGenerateSegment> _segments = [];

    public int GroupID { get; private set; } = -1;

    public EggGenerateGroupSegment(int groupID) => GroupID = groupID;

    public EggGenerateGroupSegment(JsonNode? node) => Load(node);

    /// <summary>
    /// Null for a nest that has no segment yet; a NestDataInst built from that starts at order 0.
    /// </summary>
    public EggGenerateSegment? GetSegment(int nestIndex) => _segments.GetValueOrDefault(nestIndex);

    public void ChangeStartedDateUtcToNow(int nestIndex, int eggGenerateOrder) =>
        GetOrAdd(nestIndex).ChangeStartedDateUtcToNow(eggGenerateOrder);

    public void ChangeStartedDateUtcToMin(int nestIndex, int eggGenerateOrder) =>
        GetOrAdd(nestIndex).ChangeStartedDateUtcToMin(eggGenerateOrder);

    public override JsonNode Save() => new JsonObject { [KEY_GROUP_ID] = GroupID, [KEY_SEGMENTS] = SaveSegment.SaveAll(_segments.Values) };

    public override void Load(JsonNode? node)
    {
        GroupID = node.Int(KEY_GROUP_ID, -1);
        // If two saved segments share a nest index, the first is kept.
        foreach (var element in node.Array(KEY_SEGMENTS))
            if (element is not null && new EggGenerateSegment(element) is var segment)
                _segments.TryAdd(segment.NestIndex, segment);
    }

    private EggGenerateSegment GetOrAdd(int nestIndex) => _segments.GetOrAdd(nestIndex, static key => new EggGenerateSegment(key));
}

/// <summary>Eggs ripen while the game is closed.</summary>
public sealed class NestSaveData : SaveDataBase
{
    private const string KEY_GROUPS = "nsd_egg";
    private const string KEY_CARRIED_EGG = "nsd_ce";

    private readonly Dictionary<int, EggGenerateGroupSegment> _groups = [];

    public override string Filename => "nest";
    public override int Version => 0;
    public override bool UseAutoSyncForAccount => true;

    /// <summary>On the player's back; -1 for none.</summary>
    public int CarriedEggID { get; set; } = -1;

    /// <summary>Made when it is missing.</summary>
    public EggGenerateGroupSegment GetGroupSegment(int groupID) =>
        _groups.GetOrAdd(groupID, static key => new EggGenerateGroupSegment(key));

    /// <summary>
    /// Drops the group with all its nests; GetGroupSegment makes an empty one when next asked.
    /// </summary>
    public void ClearSegment(int groupID) => _groups.Remove(groupID);

    protected override void OnSave(JsonObject node)
    {
        node[KEY_GROUPS] = SaveSegment.SaveAll(_groups.Values);
        node[KEY_CARRIED_EGG] = CarriedEggID;
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Without clearing, groups from before the load would stay, as TryAdd does not replace
        // them.
        _groups.Clear();
        foreach (var element in node.Array(KEY_GROUPS))
            if (element is not null && new EggGenerateGroupSegment(element) is var group)
                _groups.TryAdd(group.GroupID, group);
        CarriedEggID = node.Int(KEY_CARRIED_EGG, -1);
    }
}
