using System.Text.Json.Nodes;

namespace Tallgrove.Game;

public sealed class ChapterItemSaveData : SaveDataBase
{
    private const string BACKWARD_COMPATIBLE_FILE_NAME = "ci", KEY_OLD_IDS = "ActivatedItemIds", KEY_IDS = "ids";

    private readonly HashSet<int> _activatedItemIds = [];

    public override string Filename => "ChpaterItem";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    public bool IsActivated(int id) => _activatedItemIds.Contains(id);
    public bool Activate(int id) => _activatedItemIds.Add(id);

    protected override void OnSave(JsonObject node) => node[KEY_IDS] = new JsonArray([.. _activatedItemIds.Select(static id => (JsonNode)id)]);

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        _activatedItemIds.Clear();
        if (node is null || loadedVersion < 1)
            LoadBackwardCompatible();
        else
            Add(node.Array(KEY_IDS));
    }

    private void LoadBackwardCompatible() =>
        Add(SaveDataJsonReader.ReadOldFile(BACKWARD_COMPATIBLE_FILE_NAME, "ChapterItemSaveData - LoadBackwardCompatible").Array(KEY_OLD_IDS));

    private void Add(IEnumerable<JsonNode?> ids)
    {
        foreach (var node in ids)
            if (node is JsonValue value && value.TryGetValue<int>(out var id) && id != -1)
                _activatedItemIds.Add(id);
    }
}
