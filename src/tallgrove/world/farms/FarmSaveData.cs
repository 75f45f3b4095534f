/*
 * Keeps the player's farms, one FarmSaveSegment per farm id, and turns them into JSON and back.
 * GetOrGenerateSegment adds a farm the first time its id is asked for, and OnSave writes the whole
 * set under one key. OnLoad empties the set and fills it again, from the old file too if there is
 * no new save or its version is below 1.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.World;

/// <summary>One farm of the player.</summary>
public sealed class FarmSaveSegment : SaveSegment
{
    private const string KEY_ID = "id";
    private const string KEY_LEVEL = "lv";
    private const string KEY_UPGRADES_IN_LEVEL = "cil";
    private const string KEY_VALUE = "v";
    private const string KEY_CLAIMS = "cc";
    private const string KEY_LAST_UPDATE = "lud";
    private const string KEY_UPGRADES = "us";
    private const string KEY_UPGRADE_TYPE = "ut";

    private readonly OrderedDictionary<EFarmUpgradeType, int> _upgradeSegmentSet = [];

    public int FarmID { get; private set; }
    public int Level { get; set; } = 1;

    /// <summary>Since the last star.</summary>
    public int TotalUpgradeCNTInLV { get; set; }

    /// <summary>What lies in the barn.</summary>
    public double LastUpdateValue { get; set; }
    public int ClaimCount { get; set; }

    /// <summary>Until when it has been counted. That of a new farm lies far back: its barn is full.</summary>
    public DateTime LastUpdateDateTime { get; set; }

    public FarmSaveSegment(int farmID) => FarmID = farmID;

    /// <summary>
    /// Field initializers run before this body, so Load finds the upgrade set ready to be filled.
    /// </summary>
    public FarmSaveSegment(JsonNode? node) => Load(node);

    /// <summary>
    /// A type that was never set reads as 0.
    /// </summary>
    public int GetUpgradeLevel(EFarmUpgradeType type) => _upgradeSegmentSet.GetValueOrDefault(type);

    public void SetUpgradeLevel(EFarmUpgradeType type, int grade) => _upgradeSegmentSet[type] = grade;

    /// <summary>
    /// Upgrade types are written as numbers, so renumbering EFarmUpgradeType would misread existing
    /// saves. The level key serves twice: for the farm's stars, and inside each upgrade for its
    /// grade.
    /// </summary>
    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_ID] = FarmID,
            [KEY_LEVEL] = Level,
            [KEY_UPGRADES_IN_LEVEL] = TotalUpgradeCNTInLV,
            [KEY_VALUE] = LastUpdateValue,
            [KEY_CLAIMS] = ClaimCount,
            [KEY_LAST_UPDATE] = LastUpdateDateTime.Ticks,
            [KEY_UPGRADES] = new JsonArray([
                .. _upgradeSegmentSet.Select(static one => new JsonObject { [KEY_UPGRADE_TYPE] = (int)one.Key, [KEY_LEVEL] = one.Value }),
            ]),
        };

    /// <summary>
    /// A farm without an id gets -1, and an absent level or step count becomes 1. A negative barn
    /// value is raised to 0.
    /// </summary>
    public override void Load(JsonNode? node)
    {
        (FarmID, Level, TotalUpgradeCNTInLV) = (node.Int(KEY_ID, -1), node.Int(KEY_LEVEL, 1), node.Int(KEY_UPGRADES_IN_LEVEL, 1));
        (LastUpdateValue, ClaimCount) = (Math.Max(node.Double(KEY_VALUE), 0), node.Int(KEY_CLAIMS));
        LastUpdateDateTime = UserSaveData.ReadTicks(node, KEY_LAST_UPDATE);
        foreach (var upgrade in node.Array(KEY_UPGRADES))
        {
            var type = (EFarmUpgradeType)upgrade.Int(KEY_UPGRADE_TYPE);
            // An undefined number, say 7, is logged and skipped so that the other upgrades still
            // load. It is not kept, so the next save no longer holds it.
            if (Enum.IsDefined(type))
                SetUpgradeLevel(type, upgrade.Int(KEY_LEVEL));
            else
                Log.Error($"농장 업그레이드 타입을 불러올 수 없습니다. type : {(int)type}");
        }
    }
}

public sealed partial class FarmSaveData : SaveDataBase
{
    private const string KEY_FARMS = "fl";

    private readonly OrderedDictionary<int, FarmSaveSegment> _segmentSet = [];

    public override string Filename => "FarmSaveData";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;
    public IReadOnlyDictionary<int, FarmSaveSegment> SegmentSet => _segmentSet;

    /// <summary>
    /// Even a mere question about an unknown id puts a farm into the set, and the next save writes
    /// it.
    /// </summary>
    public FarmSaveSegment GetOrGenerateSegment(int farmID) => _segmentSet.GetOrAdd(farmID, static key => new FarmSaveSegment(key));

    protected override void OnSave(JsonObject node) => node[KEY_FARMS] = SaveSegment.SaveAll(_segmentSet.Values);

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        _segmentSet.Clear();
        if (node is null || loadedVersion < 1)
            LoadBackwardCompatible();
        // This runs after the old file has been read, so where both hold the same id the farm of
        // the new list wins. Within the list, the later of two equal ids stays. The "is var"
        // pattern matches whatever it gets and only names the value.
        foreach (var farm in node.Array(KEY_FARMS))
            if (farm is not null && new FarmSaveSegment(farm) is var segment)
                _segmentSet[segment.FarmID] = segment;
    }
}
