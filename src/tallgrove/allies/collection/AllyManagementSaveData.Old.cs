/*
 * Reads and writes the two older save files, which also receive what comes from the account. There
 * each field of a slot or ally travels as a list of its own, and the two tables say which file,
 * array and element a list belongs to. Acc_WriteListToLocal puts received lists into the old files
 * by position, and LoadBackwardCompatible turns those files into segments when OnLoad finds no
 * current data. UpdateDataForAccount goes the other way, from the segments to lists.
 */
using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.Allies;

/// <summary>The two files of earlier versions, through which friends also come from the player's other devices.</summary>
public sealed partial class AllyManagementSaveData
{
    private const string OLD_SLOTS = "al_sl";
    private const string OLD_ALLIES = "al_col";

    /// <summary>What goes up and comes back as a list of its own: where it is kept, and how it is read from a record.</summary>
    private static readonly (string Category, string File, string Array, string Element)[] s_lists =
    [
        ("al_sl_odr", OLD_SLOTS, KEY_SLOTS, AllySlotSaveSegment.KEY_SLOT_ORDER),
        ("al_sl_ally_id", OLD_SLOTS, KEY_SLOTS, AllySlotSaveSegment.KEY_ALLY_ID),
        ("al_ally_id", OLD_ALLIES, KEY_ALLIES, AllySaveSegment.KEY_ALLY_ID),
        ("al_ally_level", OLD_ALLIES, KEY_ALLIES, AllySaveSegment.KEY_LEVEL),
        ("al_ally_exp", OLD_ALLIES, KEY_ALLIES, AllySaveSegment.KEY_EXP),
    ];

    /// <summary>
    /// Kept apart from s_lists because these values travel as List&lt;bool&gt; and not as
    /// List&lt;int&gt;.
    /// </summary>
    private static readonly (string Category, string File, string Array, string Element)[] s_flagLists =
    [
        ("al_sl_is_lk", OLD_SLOTS, KEY_SLOTS, AllySlotSaveSegment.KEY_IS_LOCKED),
        ("al_ally_is_collected", OLD_ALLIES, KEY_ALLIES, AllySaveSegment.KEY_IS_COLLECTED),
    ];

    /// <summary>
    /// A received list changes only the old file, not the segments in memory. They take it in when
    /// OnLoad next goes through LoadBackwardCompatible.
    /// </summary>
    public override void RegistAccountListener()
    {
        foreach (var (category, file, array, element) in s_lists)
            HearAccount<List<int>>(
                category,
                list => Acc_WriteListToLocal(file, array, element, list.ConvertAll(static value => (JsonNode)value))
            );
        foreach (var (category, file, array, element) in s_flagLists)
            HearAccount<List<bool>>(
                category,
                list => Acc_WriteListToLocal(file, array, element, list.ConvertAll(static value => (JsonNode)value))
            );
    }

    protected override void UpdateDataForAccount(string json)
    {
        // Each list of one file is made from the same sequence of records, so position i means the
        // same slot or ally in all of them. The receiving side relies on this to put the fields
        // together again.
        var slots = Slots.Select(static segment => segment.Save()).ToList();
        var allies = Allies.Select(static segment => segment.Save()).ToList();
        foreach (var (category, file, _, element) in s_lists)
            CloudValues.Update(category, (file == OLD_SLOTS ? slots : allies).ConvertAll(record => record.Int(element)));
        foreach (var (category, file, _, element) in s_flagLists)
            CloudValues.Update(category, (file == OLD_SLOTS ? slots : allies).ConvertAll(record => record.Bool(element)));
    }

    /// <summary>Lists of different lengths never mix.</summary>
    private static void Acc_WriteListToLocal(string file, string arrayKey, string elementKey, List<JsonNode> list)
    {
        var root = SaveDataJsonReader.ReadOldFile(file, $"{nameof(AllyManagementSaveData)} - {nameof(Acc_WriteListToLocal)}") ?? [];
        if (root[arrayKey] is not JsonArray array)
            root[arrayKey] = array = [];
        // The first list to reach an empty array sets its length, and later ones must match it.
        // With 5 records and 4 received values nothing is written, as value i might belong to
        // another record.
        if (array.Count > 0 && array.Count != list.Count)
        {
            Log.Error(
                $"[{nameof(AllyManagementSaveData)} - {nameof(Acc_WriteListToLocal)}] 목록 길이 불일치로 기록을 건너뜁니다. "
                    + $"file={file}, key={arrayKey}/{elementKey}, 기존={array.Count}, 수신={list.Count}"
            );
            return;
        }
        for (var i = 0; i < list.Count; i++)
        {
            // The cast picks Add(JsonNode) over the generic Add. Into an empty array, a list of 3
            // IDs adds 3 objects, and the level list that follows fills the same 3.
            if (i >= array.Count)
                array.Add((JsonNode)new JsonObject());
            // An entry that is not an object is passed over, but still uses up its position, so
            // the later values stay with their records.
            if (array[i] is JsonObject record)
                record[elementKey] = list[i];
        }
        FileSaveUtil.Save(file, root.ToJsonString());
    }

    /// <summary>Beds stand in their order; what stands elsewhere is damaged.</summary>
    public void LoadBackwardCompatible()
    {
        var slots = ReadOld(OLD_SLOTS, KEY_SLOTS);
        // The order must be the position plus 1: the third entry is kept with order 3 and dropped
        // with order 5. A missing order reads as -1 and never fits.
        for (var i = 0; i < slots.Count; i++)
            if (slots[i].Int(AllySlotSaveSegment.KEY_SLOT_ORDER, -1) == i + 1)
                Add(new AllySlotSaveSegment(slots[i]));
        // Of two records with the same ID the first is kept, and the second only leaves a warning.
        foreach (var element in ReadOld(OLD_ALLIES, KEY_ALLIES))
            if (!Add(new AllySaveSegment(element)))
                Log.Warning($"{OLD_ALLIES}.json에서 ({KEY_ALLIES})데이터가 중복되었습니다.");
    }

    /// <summary>
    /// A file that cannot be read gives an empty array, so the loops above simply add nothing.
    /// </summary>
    private static JsonArray ReadOld(string file, string key) =>
        SaveDataJsonReader.ReadOldFile(file, $"{nameof(AllyManagementSaveData)} - {nameof(LoadBackwardCompatible)}") is { } root
            ? Elements(root, key, $"{file}.json")
            : [];
}
