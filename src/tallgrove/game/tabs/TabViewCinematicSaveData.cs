using System.Text.Json.Nodes;

namespace Tallgrove.Game;

/// <summary>Whether the player may open a tab, and has been told so.</summary>
public sealed class TabViewCinematicSaveSegment : SaveSegment
{
    private const string KEY_IS_PLAYED_CINEMATIC = "ipc", KEY_IS_UNLOCK = "iuk", KEY_CONTENT_TYPE = "ct";

    public ETabContentType ContentType { get; private set; } = ETabContentType.Unknown;
    public bool IsPlayedCinematic { get; set; }
    public bool IsUnlock { get; set; }

    public TabViewCinematicSaveSegment(ETabContentType contentType) => ContentType = contentType;
    public TabViewCinematicSaveSegment(JsonNode? node) => Load(node);

    public override JsonNode Save() =>
        new JsonObject { [KEY_IS_PLAYED_CINEMATIC] = IsPlayedCinematic, [KEY_IS_UNLOCK] = IsUnlock, [KEY_CONTENT_TYPE] = (int)ContentType };

    public override void Load(JsonNode? node) => (ContentType, IsPlayedCinematic, IsUnlock) =
        ((ETabContentType)node.Int(KEY_CONTENT_TYPE, -1), node.Bool(KEY_IS_PLAYED_CINEMATIC), node.Bool(KEY_IS_UNLOCK));
}

public sealed class TabViewCinematicSaveData : SaveDataBase
{
    private const string KEY_SEGMENT_SET = "ss";
    private const string BACKWARD_COMPATIBLE_FILE_NAME = "tab_view_cinematic_save_data";
    private const string JNN_IS_PLAYED_CINEMATIC = "is_played_cinematic", JNN_IS_UNLOCK = "is_unlock";

    private readonly OrderedDictionary<ETabContentType, TabViewCinematicSaveSegment> _segmentSet = [];

    public override string Filename => "tabviewcinematic";
    public override int Version => 0;
    public override bool UseAutoSyncForAccount => true;

    public bool IsPlayedCinematic(ETabContentType contentType) => _segmentSet.TryGetValue(contentType, out var segment) && segment.IsPlayedCinematic;
    public bool IsUnlock(ETabContentType contentType) => _segmentSet.TryGetValue(contentType, out var segment) && segment.IsUnlock;
    public void SetPlayedCinematic(ETabContentType contentType, bool value) => Segment(contentType).IsPlayedCinematic = value;
    public void SetUnlock(ETabContentType contentType, bool value) => Segment(contentType).IsUnlock = value;

    protected override void OnSave(JsonObject node) => node[KEY_SEGMENT_SET] = SaveSegment.SaveAll(_segmentSet.Values);

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        _segmentSet.Clear();
        if (node is null || loadedVersion < 0)
        {
            LoadBackwardCompatible();
            return;
        }
        foreach (var element in node.Array(KEY_SEGMENT_SET))
            Add(new TabViewCinematicSaveSegment(element));
    }

    private void LoadBackwardCompatible()
    {
        if (SaveDataJsonReader.ReadOldFile(BACKWARD_COMPATIBLE_FILE_NAME, "TabViewCinematicSaveData - LoadBackwardCompatible") is not { } root)
            return;
        foreach (var tab in StaticsTabView.GetAll())
            if (root[$"{tab.ID}"] is JsonObject old)
                Add(new TabViewCinematicSaveSegment(tab.ContentType) { IsPlayedCinematic = old.Bool(JNN_IS_PLAYED_CINEMATIC), IsUnlock = old.Bool(JNN_IS_UNLOCK) });
    }

    private void Add(TabViewCinematicSaveSegment segment)
    {
        if (!_segmentSet.TryAdd(segment.ContentType, segment))
            Log.Warning($"[TabViewCinematicSaveData] 중복 키({segment.ContentType})를 건너뜁니다.");
    }

    private TabViewCinematicSaveSegment Segment(ETabContentType contentType) => _segmentSet.GetOrAdd(contentType, static key => new TabViewCinematicSaveSegment(key));
}
