/*
 * Stores for each talent whether it is open and what was paid, as segments keyed by talent ID.
 * OnSave writes the segments as one array and OnLoad rebuilds them, taking in the older file first
 * if there is no current data. Account data goes out as a map from ID to open state. What comes in
 * is written to that older file, not to the segments in memory, so it takes effect only through
 * LoadBackwardCompatible.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.Progress;

public sealed class TalentSaveSegment : SaveSegment
{
    private const string KEY_TALENT_ID = "id";
    private const string KEY_IS_OPEN = "io";
    private const string KEY_COST_PAID_VALUE = "pv";

    public int TalentID { get; private set; }
    public bool IsOpen { get; private set; }
    public int PaidCostValue { get; private set; }
    /// <summary>
    /// A node that yields no positive ID is not a usable entry, and OnLoad drops it.
    /// </summary>
    public bool IsValid => TalentID > 0;

    public TalentSaveSegment(int talentID, bool isOpen = false, int paidCostValue = 0) =>
        (TalentID, IsOpen, PaidCostValue) = (talentID, isOpen, paidCostValue);

    public TalentSaveSegment(JsonNode? node) => Load(node);

    public void SetOpen(bool isOpen) => IsOpen = isOpen;

    /// <summary>
    /// Adds to what was paid before, so a second call for the same purchase would count it twice.
    /// </summary>
    public void AddPaidCostValue(int paidCostValue) => PaidCostValue = MathUtil.Sum(PaidCostValue, paidCostValue);

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_TALENT_ID] = TalentID,
            [KEY_IS_OPEN] = IsOpen,
            [KEY_COST_PAID_VALUE] = PaidCostValue,
        };

    public override void Load(JsonNode? node) =>
        (TalentID, IsOpen, PaidCostValue) = (node.Int(KEY_TALENT_ID), node.Bool(KEY_IS_OPEN), node.Int(KEY_COST_PAID_VALUE));
}

/// <summary>Which talents are open, and what was paid for them. Other devices' talents come through the file of earlier versions.</summary>
public sealed class TalentSaveData : SaveDataBase
{
    private const string KEY_TALENT_SEGMENT_SET = "t_ss";
    private const string ACC_IS_OPEN = "talent_is_open";
    private const string BACKWARD_COMPATIBLE_FILE_NAME = "talent";
    private const string BACKWARD_COMPATIBLE_KEY_INST_DICT = "inst_list";
    private const string BACKWARD_COMPATIBLE_KEY_IS_OPEN = "key_io";
    private const string BACKWARD_COMPATIBLE_KEY_COST_PAIED_VALUE = "paied_value";

    /// <summary>
    /// The key is the segment's own TalentID wherever one is added, which keeps the IDs sent to the
    /// account unique.
    /// </summary>
    private readonly OrderedDictionary<int, TalentSaveSegment> _talentSegmentSet = [];

    public override string Filename => "talents";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    /// <summary>
    /// Creates a closed segment with nothing paid if there is none. The setters go through here;
    /// GetOpen and GetPaiedCostValue do not, so merely reading adds nothing to the save.
    /// </summary>
    public TalentSaveSegment GetOrNewSegment(int talentID) =>
        _talentSegmentSet.GetOrAdd(talentID, static key => new TalentSaveSegment(key));

    public bool GetOpen(int talentID) => _talentSegmentSet.TryGetValue(talentID, out var segment) && segment.IsOpen;

    public void SetOpen(int talentID, bool isOpen) => GetOrNewSegment(talentID).SetOpen(isOpen);

    public int GetPaiedCostValue(int talentID) => _talentSegmentSet.GetValueOrDefault(talentID)?.PaidCostValue ?? 0;

    public void AddPaidCostValue(int talentID, int paidCostValue) => GetOrNewSegment(talentID).AddPaidCostValue(paidCostValue);

    public override void RegistAccountListener() => HearAccount<Dictionary<string, object>>(ACC_IS_OPEN, Acc_WriteDictToLocal);

    /// <summary>
    /// Builds the map from the segments in memory and does not use the json passed in. Amounts paid
    /// are not sent.
    /// </summary>
    protected override void UpdateDataForAccount(string json) =>
        CloudValues.Update(
            ACC_IS_OPEN,
            _talentSegmentSet.Values.ToDictionary(
                static segment => segment.TalentID.ToString(CultureInfo.InvariantCulture),
                static segment => (object)segment.IsOpen
            )
        );

    protected override void OnSave(JsonObject node) => node[KEY_TALENT_SEGMENT_SET] = SaveSegment.SaveAll(_talentSegmentSet.Values);

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Loading replaces the state in memory; without this, TryAdd below would keep the old
        // segments.
        _talentSegmentSet.Clear();
        if (node is null || loadedVersion < 1)
            LoadBackwardCompatible();
        // The first segment of an ID stays. Later duplicates are ignored, and so are entries whose
        // ID already came from the older file.
        foreach (var element in node.Array(KEY_TALENT_SEGMENT_SET))
            if (new TalentSaveSegment(element) is { IsValid: true } segment)
                _talentSegmentSet.TryAdd(segment.TalentID, segment);
    }

    private void LoadBackwardCompatible()
    {
        var talents = SaveDataJsonReader
            .ReadOldFile(BACKWARD_COMPATIBLE_FILE_NAME, "TalentSaveData - LoadBackwardCompatible")
            .Member(BACKWARD_COMPATIBLE_KEY_INST_DICT);
        // Goes by the sheet and not by the file, so the talent definitions must be loaded first,
        // and old IDs that the sheet lacks are left behind. The key is written in invariant form
        // to match the file's.
        foreach (var def in StaticsTalent.GetAllInSheetOrder())
            if (talents.Member(def.ID.ToString(CultureInfo.InvariantCulture)) is JsonObject old)
                _talentSegmentSet[def.ID] = new TalentSaveSegment(
                    def.ID,
                    old.Bool(BACKWARD_COMPATIBLE_KEY_IS_OPEN),
                    old.Int(BACKWARD_COMPATIBLE_KEY_COST_PAIED_VALUE)
                );
    }

    private static void Acc_WriteDictToLocal(Dictionary<string, object> isOpenByID)
    {
        // Other members of the file are kept and only the talent list is replaced. A missing file
        // starts as an empty object.
        var root = SaveDataJsonReader.ReadOldFile(BACKWARD_COMPATIBLE_FILE_NAME, "TalentManager - Acc_WriteDictToLocal") ?? [];
        var talents = new JsonObject();
        // Open means the boolean true or exactly the text "true"; "True" or 1 counts as closed.
        // Only this flag is written, without an amount paid.
        foreach (var (id, isOpen) in isOpenByID)
            talents[id] = new JsonObject { [BACKWARD_COMPATIBLE_KEY_IS_OPEN] = isOpen is true or "true" };
        root[BACKWARD_COMPATIBLE_KEY_INST_DICT] = talents;
        FileSaveUtil.Save(BACKWARD_COMPATIBLE_FILE_NAME, root.ToJsonString());
    }
}
