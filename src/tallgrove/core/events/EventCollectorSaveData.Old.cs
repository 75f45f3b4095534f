/*
 * Reads event counts from files of the old layout and exchanges counts with the account. They go
 * out as parallel lists of numbers, in which one position belongs to one entry; lists that come in
 * are written into the old files, one member at a time. When OnLoad gets no node, it calls
 * LoadOldData, which fills the two dictionaries from those files. What the account sent thus
 * reaches the counts by way of a file, not directly.
 */
using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.Core;

/// <summary>Counts in the files of earlier versions, through which they also come from the player's other devices.</summary>
public sealed partial class EventCollectorSaveData
{
    /// <summary>
    /// These names are used on disk and in the account, so a changed one no longer finds what was
    /// stored under it before.
    /// </summary>
    private const string OLD_KEY_VERSION = "KEY_VERSION";
    private const string OLD_SAVE_EVENT_COLLECTOR_DATA = "event_collector_data";
    private const string OLD_KEY_COLLECTED_EVENT = "KEY_COLLECTED_EVENT";
    private const string OLD_KEY_EVENT_LIST = "KEY_EVENT_LIST";
    internal const string OLD_USER_FILE = "PlayerData";
    internal const string OLD_KEY_CURR_LEVEL = "curr_level_key";
    private const string OPENING_DATA_FILE_NAME = "GameManagerState_Opening";
    private const string KEY_IS_OPENING_PLAYED = "opening_is_played";
    private const string QUEST_SAVE_DATA = "save_quest_user_data";

    private const string ACC_SAVE_EVENT_COLLECTOR_DATA_TYPE = "ev_col_data_type";
    private const string ACC_SAVE_EVENT_COLLECTOR_DATA_VALUE = "ev_col_data_val";
    private const string ACC_KEY_COLLECTED_EVENT_TYPE = "ev_type";
    private const string ACC_KEY_COLLECTED_EVENT_PARAM = "ev_param";
    private const string ACC_KEY_LAST_INCREASED_COUNT = "ev_last_inc_cnt";
    private const string ACC_KEY_ACCUMULATED_COUNT = "ev_acc_cnt";

    /// <summary>
    /// Each list has its own handler, which replaces only its own member in the file and keeps the
    /// others, so no handler has to wait for another.
    /// </summary>
    public override void RegistAccountListener()
    {
        // Totals store their type by name, because LoadOldData reads it with Enum.TryParse; the
        // entries by parameter store the number, which ReadType casts back.
        HearAccount<List<int>>(
            ACC_SAVE_EVENT_COLLECTOR_DATA_TYPE,
            static types => WriteTotals("EventType", types, static type => ((EGlobalEventType)type).ToString())
        );
        HearAccount<List<int>>(
            ACC_SAVE_EVENT_COLLECTOR_DATA_VALUE,
            static counts => WriteTotals("EventCount", counts, static count => count)
        );
        HearAccount<List<int>>(ACC_KEY_COLLECTED_EVENT_TYPE, static values => WriteCounted(KEY_EVENT_TYPE, values));
        HearAccount<List<int>>(ACC_KEY_COLLECTED_EVENT_PARAM, static values => WriteCounted(KEY_EVENT_PARAM, values));
        HearAccount<List<int>>(ACC_KEY_LAST_INCREASED_COUNT, static values => WriteCounted(KEY_LAST_INCREASED_COUNT, values));
        HearAccount<List<int>>(ACC_KEY_ACCUMULATED_COUNT, static values => WriteCounted(KEY_ACCUMULATED_COUNT, values));
    }

    protected override void UpdateDataForAccount(string json)
    {
        // Keys and values of an unchanged dictionary come in the same order, which is what makes
        // the positions of these lists match. The same holds for the four walks over AllCounted,
        // so no count may be added in between.
        CloudValues.Update(ACC_SAVE_EVENT_COLLECTOR_DATA_TYPE, (List<int>)[.. _eventNonParamSet.Keys.Select(static type => (int)type)]);
        CloudValues.Update(ACC_SAVE_EVENT_COLLECTOR_DATA_VALUE, (List<int>)[.. _eventNonParamSet.Values]);
        CloudValues.Update(ACC_KEY_COLLECTED_EVENT_TYPE, (List<int>)[.. AllCounted().Select(static counted => (int)counted.Type)]);
        CloudValues.Update(ACC_KEY_COLLECTED_EVENT_PARAM, (List<int>)[.. AllCounted().Select(static counted => counted.Param)]);
        CloudValues.Update(ACC_KEY_LAST_INCREASED_COUNT, (List<int>)[.. AllCounted().Select(static counted => counted.LastIncreased)]);
        CloudValues.Update(ACC_KEY_ACCUMULATED_COUNT, (List<int>)[.. AllCounted().Select(static counted => counted.Accumulated)]);
    }

    private static void WriteTotals(string member, List<int> values, Func<int, JsonNode> convert)
    {
        var root = Read(OLD_SAVE_EVENT_COLLECTOR_DATA) ?? [];
        root[member] = new JsonArray([.. values.Select(convert)]);
        Write(OLD_SAVE_EVENT_COLLECTOR_DATA, member, root);
    }

    /// <summary>
    /// Lays one list as a column over the array of entries. With three entries in the file, five
    /// values add two empty objects, and two values remove the last entry. Other members of the
    /// remaining entries stay.
    /// </summary>
    private static void WriteCounted(string member, List<int> values)
    {
        var root = Read(OLD_KEY_COLLECTED_EVENT) ?? [];
        if (root[OLD_KEY_EVENT_LIST] is not JsonArray list)
            root[OLD_KEY_EVENT_LIST] = list = [];
        while (list.Count < values.Count)
            list.Add((JsonNode)new JsonObject());
        while (list.Count > values.Count) // of an earlier visit to another device
            list.RemoveAt(list.Count - 1);
        for (var i = 0; i < values.Count; i++)
            list[i]![member] = values[i];
        Write(OLD_KEY_COLLECTED_EVENT, $"{OLD_KEY_EVENT_LIST} - {member}", root);
    }

    private static void Write(string file, string changed, JsonObject root)
    {
        var text = root.ToJsonString();
        FileSaveUtil.Save(file, text);
        Log.Info($"Write List To Local - {file} - {changed}: {text.Length} letters");
    }

    private void LoadOldData()
    {
        var isFirstVersion = FileSaveUtil.Load(OLD_KEY_VERSION).IntValue() < 1;
        // Without totals nothing is loaded at all. Without a list of entries the totals stay, but
        // CatchUp is left out.
        if (Read(OLD_SAVE_EVENT_COLLECTOR_DATA) is not { } totals)
            return;
        var (types, counts) = (totals.Array("EventType"), totals.Array("EventCount"));
        // The shorter array sets the end, so a type without a count is ignored. A type named twice
        // adds up: Kill with 3 and Kill with 4 give 7.
        for (var i = 0; i < types.Count && i < counts.Count; i++)
        {
            if (Enum.TryParse<EGlobalEventType>(types[i].AsText(), out var type) && type != EGlobalEventType.Unknown)
                _eventNonParamSet[type] = MathUtil.Sum(_eventNonParamSet.GetValueOrDefault(type), counts[i].AsInt());
            else
                Log.Info($"[EventCollector] {types[i].AsText()}에 해당하는 이벤트 타입이 없습니다.");
        }
        if (Read(OLD_KEY_COLLECTED_EVENT) is not { } collected)
            return;
        if (!collected.Has(OLD_KEY_EVENT_LIST))
        {
            Log.Info("[EventCollector] jsonArray가 Null 혹은 Empty입니다.");
            return;
        }
        // Old entries have the same members as those in the present format, so one reader serves
        // both. CatchUp must come after it, because it adds only what these counts lack.
        ReadCounted(collected.Array(OLD_KEY_EVENT_LIST));
        if (isFirstVersion)
            CatchUp();
    }

    /// <summary>Counts what still older versions did not: levels and quests. Counts from the account have them already.</summary>
    private void CatchUp()
    {
        if (Read(OPENING_DATA_FILE_NAME).Bool(KEY_IS_OPENING_PLAYED))
        {
            // from the file: the player's manager would be made here for good, without its document
            var level = Read(OLD_USER_FILE).Int(OLD_KEY_CURR_LEVEL, 1);
            // Brings the total of LevelUp up to the level: at level 12 with 9 counted, 3 are added
            // under the parameter -1. A total that is already higher stays.
            var missing = level - GetCount(EGlobalEventType.LevelUp);
            if (missing > 0)
                AddCount(EGlobalEventType.LevelUp, -1, missing);
        }
        var quests = Read(QUEST_SAVE_DATA);
        // A completed quest has also been received, so it counts for both types; an active one
        // counts as received only.
        foreach (var quest in quests.Array("CompletedQuestID"))
        {
            CountOnce(EGlobalEventType.ReceiveQuest, quest.AsInt());
            CountOnce(EGlobalEventType.CompleteQuest, quest.AsInt());
        }
        foreach (var quest in quests.Array("ActiveQuestID"))
            CountOnce(EGlobalEventType.ReceiveQuest, quest.AsInt());
    }

    /// <summary>
    /// A quest that is counted already, or stands in both lists, stays at 1. Unlike the method of
    /// the same name in EventCollector, this one reserves no save and tells no listener.
    /// </summary>
    private void CountOnce(EGlobalEventType type, int quest)
    {
        if (GetCountWithParam(type, quest) == 0)
            AddCount(type, quest, 1);
    }

    private static JsonObject? Read(string file) => SaveDataJsonReader.ReadOldFile(file, "EventCollectorSaveData - LoadOldData");
}
