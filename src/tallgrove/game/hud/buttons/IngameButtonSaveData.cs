using System.Text.Json.Nodes;

namespace Tallgrove.Game;

/// <summary>Whether the player has earned a button, and has been told so.</summary>
public sealed class IngameButtonSaveSegment : SaveSegment
{
    private const string KEY_ID = "id", KEY_IS_PLAYED_CINEMATIC = "ipc", KEY_IS_UNLOCK = "iuk";

    public int ID { get; private set; } = -1;
    public bool IsPlayedCinematic { get; set; }
    public bool IsUnlock { get; set; }

    public IngameButtonSaveSegment(int id) => ID = id;
    public IngameButtonSaveSegment(JsonNode? node) => Load(node);

    public override JsonNode Save() => new JsonObject { [KEY_ID] = ID, [KEY_IS_PLAYED_CINEMATIC] = IsPlayedCinematic, [KEY_IS_UNLOCK] = IsUnlock };

    public override void Load(JsonNode? node) =>
        (ID, IsPlayedCinematic, IsUnlock) = (node.Int(KEY_ID, -1), node.Bool(KEY_IS_PLAYED_CINEMATIC), node.Bool(KEY_IS_UNLOCK));
}

public sealed class IngameButtonSaveData : SaveDataBase
{
    private const string KEY_SEGMENT_SET = "ss";
    private const string OLD_FILE_NAME = "lb_btn_acs", OLD_KEY_IS_PLAYED_CINEMATIC = "is_pl_cm", OLD_KEY_IS_UNLOCK = "is_unlock";

    private readonly OrderedDictionary<int, IngameButtonSaveSegment> _segmentSet = [];

    public override string Filename => "ingamebutton";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    public bool IsPlayedCinematic(int id) => _segmentSet.TryGetValue(id, out var segment) && segment.IsPlayedCinematic;
    public bool IsUnlock(int id) => _segmentSet.TryGetValue(id, out var segment) && segment.IsUnlock;
    public void SetPlayedCinematic(int id, bool value) => Segment(id).IsPlayedCinematic = value;
    public void SetUnlock(int id, bool value) => Segment(id).IsUnlock = value;

    protected override void OnSave(JsonObject node) => node[KEY_SEGMENT_SET] = SaveSegment.SaveAll(_segmentSet.Values);

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        _segmentSet.Clear();
        if (node is null || loadedVersion < 1)
            LoadBackwardCompatible();
        else
            foreach (var element in node.Array(KEY_SEGMENT_SET))
                Add(new IngameButtonSaveSegment(element));
    }

    private void LoadBackwardCompatible()
    {
        foreach (var (key, value) in SaveDataJsonReader.ReadOldFile(OLD_FILE_NAME, "IngameButtonSaveData - LoadBackwardCompatible") ?? [])
            if (value is JsonObject old && int.TryParse(key, out var id))
                Add(new IngameButtonSaveSegment(id) { IsPlayedCinematic = old.Bool(OLD_KEY_IS_PLAYED_CINEMATIC), IsUnlock = old.Bool(OLD_KEY_IS_UNLOCK) });
    }

    private void Add(IngameButtonSaveSegment segment)
    {
        if (!_segmentSet.TryAdd(segment.ID, segment))
            Log.Warning($"[IngameButtonSaveData] 중복 키({segment.ID})를 건너뜁니다.");
    }

    private IngameButtonSaveSegment Segment(int id) => _segmentSet.GetOrAdd(id, static key => new IngameButtonSaveSegment(key));
}
