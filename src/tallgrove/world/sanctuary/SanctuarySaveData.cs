/*
 * Keeps, for each building, the level of its blessing and what is left of a running one, and turns
 * both to and from JSON. Running blessings are written as SanctuaryActivationSaveSegment, one for
 * each building; levels go into a list of their own. The setters change only memory, and OnSave
 * writes when the owner saves or reserves a save. Entries without a usable building ID are dropped
 * on loading.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.World;

/// <summary>A blessing that was at work when the game was saved.</summary>
public sealed class SanctuaryActivationSaveSegment : SaveSegment
{
    private const string KEY_BUILDING_ID = "building_id";
    private const string KEY_ZONE_ID = "zone_id";
    private const string KEY_REMAINING_TIME = "rm_tm";
    private const string KEY_LEVEL_AT_ACTIVATE = "lv_act";

    public int BuildingID { get; private set; } = -1;
    public int ZoneID { get; private set; } = -1;

    /// <summary>In seconds of play.</summary>
    public float RemainingTime { get; private set; }
    public int LevelAtActivate { get; private set; }
    /// <summary>
    /// Load falls back to -1 for a missing ID, so such a segment is invalid; 0 is a good ID. ZoneID
    /// is not checked.
    /// </summary>
    public bool IsValid => BuildingID >= 0;

    public SanctuaryActivationSaveSegment(int buildingID, int zoneID, float remainingTime, int levelAtActivate) =>
        (BuildingID, ZoneID, RemainingTime, LevelAtActivate) = (buildingID, zoneID, remainingTime, levelAtActivate);

    public SanctuaryActivationSaveSegment(JsonNode? node) => Load(node);

    public void SetRemainingTime(float seconds) => RemainingTime = seconds;

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_BUILDING_ID] = BuildingID,
            [KEY_ZONE_ID] = ZoneID,
            [KEY_REMAINING_TIME] = RemainingTime,
            [KEY_LEVEL_AT_ACTIVATE] = LevelAtActivate,
        };

    public override void Load(JsonNode? node)
    {
        BuildingID = node.Int(KEY_BUILDING_ID, -1);
        ZoneID = node.Int(KEY_ZONE_ID, -1);
        RemainingTime = node.Float(KEY_REMAINING_TIME);
        LevelAtActivate = node.Int(KEY_LEVEL_AT_ACTIVATE);
    }
}

/// <summary>How far each sanctuary has been raised, and which are at work.</summary>
public sealed class SanctuarySaveData : SaveDataBase
{
    private const string KEY_BUFFS = "bd";
    private const string KEY_ACTIVATIONS = "act";
    private const string KEY_BUILDING_ID = "building_id";
    private const string KEY_LEVEL = "level";

    private readonly OrderedDictionary<int, int> _buffDict = [];
    private readonly OrderedDictionary<int, SanctuaryActivationSaveSegment> _activationSegments = [];

    public override string Filename => "sanctuary";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    public int GetBuffLevel(int buildingID) => _buffDict.GetValueOrDefault(buildingID);

    /// <summary>
    /// A view of the dictionary, not a copy: adding or removing a segment while walking it makes
    /// the walk throw.
    /// </summary>
    public IReadOnlyCollection<SanctuaryActivationSaveSegment> GetActivationSegments() => _activationSegments.Values;

    public void RemoveActivationSegment(int buildingID) => _activationSegments.Remove(buildingID);

    /// <summary>It knows no highest level.</summary>
    public bool TryIncreaseBuffLevel(int buildingID)
    {
        // A building without an entry counts as 0 and goes to 1. TryUpgrade checks IsMaxLevel
        // before it comes here.
        SetBuffLevel(buildingID, GetBuffLevel(buildingID) + 1);
        return true;
    }

    public void SetActivationSegment(SanctuaryActivationSaveSegment segment)
    {
        if (segment.IsValid)
            _activationSegments[segment.BuildingID] = segment;
    }

    internal void SetBuffLevel(int buildingID, int level) => _buffDict[buildingID] = Math.Max(level, 0);

    protected override void OnSave(JsonObject node)
    {
        node[KEY_BUFFS] = new JsonArray([
            .. _buffDict.Select(static pair => new JsonObject { [KEY_BUILDING_ID] = pair.Key, [KEY_LEVEL] = pair.Value }),
        ]);
        // Segments with no time left are not written, even if still held in memory.
        node[KEY_ACTIVATIONS] = SaveSegment.SaveAll(_activationSegments.Values.Where(static segment => segment.RemainingTime > 0));
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Emptied first, so a second load leaves nothing of the earlier one.
        _buffDict.Clear();
        _activationSegments.Clear();
        foreach (var element in node.Array(KEY_BUFFS))
            LoadBuff(element);
        // Below version 1 the levels are read but activations are not.
        if (loadedVersion < 1)
            return;
        foreach (var element in node.Array(KEY_ACTIVATIONS))
            if (new SanctuaryActivationSaveSegment(element) is { RemainingTime: > 0 } segment)
                SetActivationSegment(segment);
    }

    private void LoadBuff(JsonNode? element)
    {
        // A missing field reads as -1 and is reported, while a null element is passed over in
        // silence. Level 0 is valid, and of two entries for one building the last counts.
        var (buildingID, level) = (element.Int(KEY_BUILDING_ID, -1), element.Int(KEY_LEVEL, -1));
        if (buildingID >= 0 && level >= 0)
            _buffDict[buildingID] = level;
        else if (element is not null)
            Log.Error("[SanctuarySaveData - LoadBuffDict] Has invalid data !");
    }
}
