/*
 * Links the quests to the older save file and to the account. Lists that arrive from the account
 * are written into the old file, where LoadOldData finds them when OnLoad gets no document.
 * UpdateDataForAccount goes the other way and publishes the quests in memory. Active numbers and
 * counts travel as two separate lists matched by position, so their order must agree.
 */
using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.Progress;

/// <summary>Quests in the file of earlier versions, through which they also come from the player's other devices.</summary>
public sealed partial class QuestSaveData
{
    private const string OLD_FILE = "save_quest_user_data";
    private const string OLD_ACTIVE = "ActiveQuestID";
    private const string OLD_PROGRESSION = "ActiveQuestProgression";
    private const string OLD_COMPLETED = "CompletedQuestID";
    private const string ACC_ACTIVE = "quest_active_id";
    private const string ACC_PROGRESSION = "quest_active_prog";
    private const string ACC_COMPLETED = "quest_comp_id";

    public override void RegistAccountListener()
    {
        // Each listener replaces its own member of the file and leaves the other two alone.
        HearAccount<List<int>>(ACC_ACTIVE, static ids => WriteListToLocal(OLD_ACTIVE, ids));
        HearAccount<List<int>>(ACC_PROGRESSION, static counts => WriteListToLocal(OLD_PROGRESSION, counts));
        HearAccount<List<int>>(ACC_COMPLETED, static ids => WriteListToLocal(OLD_COMPLETED, ids));
    }

    protected override void UpdateDataForAccount(string json)
    {
        // Both lists come from the same ordered dictionary with no change between, so the count at
        // a position belongs to the number at that position.
        CloudValues.Update(ACC_ACTIVE, (List<int>)[.. _active.Keys]);
        CloudValues.Update(ACC_PROGRESSION, (List<int>)[.. _active.Values.Select(static segment => segment.Progression)]);
        CloudValues.Update(ACC_COMPLETED, (List<int>)[.. _completed.Keys]);
    }

    /// <summary>It counts at the next start without a document of its own.</summary>
    private static void WriteListToLocal(string member, List<int> values)
    {
        // The file is read first so that its other members survive the write. If nothing can be
        // read, an empty object is the start.
        var root = SaveDataJsonReader.ReadOldFile(OLD_FILE, $"{nameof(QuestSaveData)} - Acc_WriteListToLocal") ?? [];
        root[member] = new JsonArray([.. values.Select(static value => (JsonNode)value)]);
        FileSaveUtil.Save(OLD_FILE, root.ToJsonString());
    }

    private void LoadOldData()
    {
        var root = SaveDataJsonReader.ReadOldFile(OLD_FILE, $"{nameof(QuestSaveData)} - {nameof(LoadOldData)}");
        foreach (var id in root.Array(OLD_COMPLETED))
            _completed.TryAdd(id.AsInt(), true);
        // Zip ends with the shorter list: numbers 11, 12, 13 with counts 4, 7 give (11, 4) and
        // (12, 7), and 13 is not loaded.
        var quests = root.Array(OLD_ACTIVE).Zip(root.Array(OLD_PROGRESSION), static (id, count) => (id.AsInt(), count.AsInt()));
        foreach (var (id, progression) in quests)
        {
            var quest = $"ActiveQuestID: {id}, Progression: {progression}";
            if (_active.TryAdd(id, new QuestActiveSegment(id, progression)))
                Log.Info($"[OldQuestSaveData] {quest}");
            else
                Log.Warning($"[OldQuestSaveData] 중복된 ActiveQuestID 는 첫 값만 씁니다. {quest}");
        }
    }
}
