/*
 * Keeps the saved state of slots and allies as segments that turn themselves into JSON and back.
 * AllyManagementSaveData holds them in two dictionaries, by slot order and by ally ID, whose order
 * is also the order in the file. OnLoad empties both and fills them from the current data, or from
 * the old files if there is none or its version is below 1. The GetOrGenerate methods add a
 * default record where one is missing, and OnSave writes all of them out.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Allies;

/// <summary>
/// A slot made from an order alone starts locked and without an ally.
/// </summary>
public sealed class AllySlotSaveSegment : SaveSegment
{
    /// <summary>
    /// These names are used in the current file, in the old files and for the account lists alike.
    /// Changing one would leave existing saves unread.
    /// </summary>
    internal const string KEY_SLOT_ORDER = "sl_odr";
    internal const string KEY_ALLY_ID = "al_id";
    internal const string KEY_IS_LOCKED = "is_lk";

    public int SlotOrder { get; private set; } = -1;

    /// <summary>-1: nobody.</summary>
    public int AllyID { get; private set; } = -1;
    public bool IsLocked { get; private set; } = true;

    /// <summary>False: nothing stood where it should have been read from.</summary>
    public bool IsValid { get; private set; } = true;

    public AllySlotSaveSegment(int slotOrder) => SlotOrder = slotOrder;

    public AllySlotSaveSegment(JsonNode? node) => Load(node);

    /// <summary>
    /// Does not move the segment within AllyManagementSaveData, which keeps it under the order that
    /// it had when it was added.
    /// </summary>
    public void SetSlotOrder(int slotOrder) => SlotOrder = slotOrder;

    public void SetAllyID(int allyID) => AllyID = allyID;

    public void SetIsLocked(bool isLocked) => IsLocked = isLocked;

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_SLOT_ORDER] = SlotOrder,
            [KEY_ALLY_ID] = AllyID,
            [KEY_IS_LOCKED] = IsLocked,
        };

    public override void Load(JsonNode? node)
    {
        // With a null node the fields below still get their fallback values, but Add sees IsValid
        // and does not store the segment.
        IsValid = node is not null;
        SlotOrder = node.Int(KEY_SLOT_ORDER, -1);
        AllyID = node.Int(KEY_ALLY_ID, -1);
        IsLocked = node.Bool(KEY_IS_LOCKED);
    }
}

/// <summary>
/// An ally made from an ID alone starts at level 1, without cards and not collected. The setters
/// check no range, so limits are up to the caller.
/// </summary>
public sealed class AllySaveSegment : SaveSegment
{
    internal const string KEY_ALLY_ID = "a_id";
    internal const string KEY_LEVEL = "lv";
    internal const string KEY_EXP = "exp";
    internal const string KEY_IS_COLLECTED = "is_cltd";

    public int AllyID { get; private set; } = -1;
    public int Level { get; private set; } = 1;
    public int Exp { get; private set; }
    public bool IsCollected { get; private set; }

    /// <summary>False: nothing stood where it should have been read from.</summary>
    public bool IsValid { get; private set; } = true;

    public AllySaveSegment(int allyID) => AllyID = allyID;

    public AllySaveSegment(JsonNode? node) => Load(node);

    public void SetLevel(int level) => Level = level;

    public void SetExp(int exp) => Exp = exp;

    public void SetIsCollected(bool isCollected) => IsCollected = isCollected;

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_ALLY_ID] = AllyID,
            [KEY_LEVEL] = Level,
            [KEY_EXP] = Exp,
            [KEY_IS_COLLECTED] = IsCollected,
        };

    public override void Load(JsonNode? node)
    {
        IsValid = node is not null;
        AllyID = node.Int(KEY_ALLY_ID, -1);
        // A record without a level reads as level 1, the same as a new one, and not as 0.
        Level = node.Int(KEY_LEVEL, 1);
        Exp = node.Int(KEY_EXP);
        IsCollected = node.Bool(KEY_IS_COLLECTED);
    }
}

/// <summary>The player's friends, and the beds in their cave.</summary>
public sealed partial class AllyManagementSaveData : SaveDataBase
{
    private const string KEY_SLOTS = "al_sl_list";
    /// <summary>
    /// Read as an array through Elements, whatever the name says; each record carries its own ID.
    /// </summary>
    private const string KEY_ALLIES = "al_col_dict";

    private readonly OrderedDictionary<int, AllySlotSaveSegment> _slotSegmentSet = [];
    private readonly OrderedDictionary<int, AllySaveSegment> _allySegmentSet = [];

    public override string Filename => "AllyManagementSaveData";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;
    internal IEnumerable<AllySlotSaveSegment> Slots => _slotSegmentSet.Values;
    internal IEnumerable<AllySaveSegment> Allies => _allySegmentSet.Values;

    /// <summary>
    /// Asking is enough to create a record, which the next save then contains. The segment returned
    /// is the stored one, so changes through its setters are saved as well.
    /// </summary>
    public AllySlotSaveSegment GetOrGenerateSlotSegment(int slotOrder) =>
        _slotSegmentSet.GetOrAdd(slotOrder, static key => new AllySlotSaveSegment(key));

    public AllySaveSegment GetOrGenerateAllySegment(int allyID) => _allySegmentSet.GetOrAdd(allyID, static key => new AllySaveSegment(key));

    protected override void OnSave(JsonObject node)
    {
        node[KEY_SLOTS] = SaveSegment.SaveAll(Slots);
        node[KEY_ALLIES] = SaveSegment.SaveAll(Allies);
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // A load replaces what was there. Without clearing, TryAdd would keep the former records
        // and report the loaded ones as duplicates.
        _slotSegmentSet.Clear();
        _allySegmentSet.Clear();
        if (node is null || loadedVersion < 1)
        {
            LoadBackwardCompatible();
            return;
        }
        // The first record of a slot order wins; a later one is left out with a warning.
        foreach (var element in Elements(node, KEY_SLOTS, $"{Filename}.json"))
            if (!Add(new AllySlotSaveSegment(element)))
                Log.Warning($"{Filename}.json에서 ({KEY_SLOTS})데이터가 중복되었습니다.");
        foreach (var element in Elements(node, KEY_ALLIES, $"{Filename}.json"))
            if (!Add(new AllySaveSegment(element)))
                Log.Warning($"{Filename}.json에서 ({KEY_ALLIES})데이터가 중복되었습니다.");
    }

    private static JsonArray Elements(JsonNode node, string key, string file)
    {
        // Only warns and goes on, so a missing list of slots does not keep the allies from being
        // loaded.
        if (!node.Has(key))
            Log.Warning($"{file}에서 ({key})데이터가 존재하지 않습니다.");
        return node.Array(key);
    }

    /// <summary>
    /// False means only that the key is taken. A segment from a null node gives true without being
    /// stored, so the caller does not report it as a duplicate. Records without an order all share
    /// the key -1, so just the first of them stays.
    /// </summary>
    private bool Add(AllySlotSaveSegment segment) => !segment.IsValid || _slotSegmentSet.TryAdd(segment.SlotOrder, segment);

    private bool Add(AllySaveSegment segment) => !segment.IsValid || _allySegmentSet.TryAdd(segment.AllyID, segment);
}
