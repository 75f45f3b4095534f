/*
 * Remembers which chapter items have been activated, as a set of ids. OnLoad fills the set from
 * the save node or, for saves without one, from an older file. Account data takes a detour:
 * Acc_FetchChapterItem merges the fetched ids into that older file and leaves the set in memory
 * alone, so they come in only when LoadBackwardCompatible reads it.
 */
using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.Game;

public sealed class ChapterItemSaveData : SaveDataBase
{
    private const string BACKWARD_COMPATIBLE_FILE_NAME = "ci";
    private const string KEY_OLD_IDS = "ActivatedItemIds";
    private const string KEY_IDS = "ids";
    private const string ACC_SAVE_KEY = "ci";

    private readonly HashSet<int> _activatedItemIds = [];

    public override string Filename => "ChpaterItem";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    public override void RegistAccountListener() => HearAccount<List<int>>(ACC_SAVE_KEY, Acc_FetchChapterItem);

    protected override void UpdateDataForAccount(string json)
    {
        // An empty set is not sent, so having nothing activated here does not replace the
        // account's list.
        if (_activatedItemIds.Count > 0)
            CloudValues.Update(ACC_SAVE_KEY, _activatedItemIds.ToList());
    }

    public bool IsActivated(int id) => _activatedItemIds.Contains(id);

    /// <summary>
    /// False when the id was already there, so a caller can tell a first activation from a repeat.
    /// </summary>
    public bool Activate(int id) => _activatedItemIds.Add(id);

    protected override void OnSave(JsonObject node) =>
        node[KEY_IDS] = new JsonArray([.. _activatedItemIds.Select(static id => (JsonNode)id)]);

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        _activatedItemIds.Clear();
        if (node is null || loadedVersion < 1)
            LoadBackwardCompatible();
        else
            Add(node.Array(KEY_IDS));
    }

    private void LoadBackwardCompatible() =>
        Add(
            SaveDataJsonReader.ReadOldFile(BACKWARD_COMPATIBLE_FILE_NAME, "ChapterItemSaveData - LoadBackwardCompatible").Array(KEY_OLD_IDS)
        );

    private static void Acc_FetchChapterItem(List<int> ids)
    {
        var root = SaveDataJsonReader.ReadOldFile(BACKWARD_COMPATIBLE_FILE_NAME, "ChapterItemManager - Acc_FetchChapterItem") ?? [];
        // Union drops duplicates and loses nothing: 1, 2 in the file and 2, 5 from the account
        // give 1, 2, 5.
        root[KEY_OLD_IDS] = new JsonArray([
            .. root.Array(KEY_OLD_IDS).Select(static id => id.AsInt()).Union(ids).Select(static id => (JsonNode)id),
        ]);
        FileSaveUtil.Save(BACKWARD_COMPATIBLE_FILE_NAME, SaveDataJsonWriter.ToSaveJson(root));
    }

    private void Add(IEnumerable<JsonNode?> ids)
    {
        // The fallback -1 marks an unreadable entry and is skipped, so -1 cannot serve as an item
        // id.
        foreach (var node in ids)
            if (node.AsInt(-1) is not -1 and var id)
                _activatedItemIds.Add(id);
    }
}
