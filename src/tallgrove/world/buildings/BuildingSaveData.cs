using System.Text.Json.Nodes;

namespace Tallgrove.World;

/// <summary>How far one building is.</summary>
public sealed class BuildingSaveSegment : SaveSegment
{
    private const string KEY_ID = "id";
    private const string KEY_UNLOCKED = "iu";
    private const string KEY_ACTIVE = "ia";
    private const string KEY_REMAINING_COST = "rc";

    public int ID { get; private set; }
    public bool IsUnlocked { get; set; }
    public bool IsActive { get; set; }

    /// <summary>What has not left the player's purse yet. Below 0: nobody knows.</summary>
    public int RemainingCost { get; set; }

    public BuildingSaveSegment(int id, bool isUnlocked, bool isActive, int remainingCost) =>
        (ID, IsUnlocked, IsActive, RemainingCost) = (id, isUnlocked, isActive, remainingCost);

    public BuildingSaveSegment(JsonNode? node) => Load(node);

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_ID] = ID,
            [KEY_UNLOCKED] = IsUnlocked,
            [KEY_ACTIVE] = IsActive,
            [KEY_REMAINING_COST] = RemainingCost,
        };

    public override void Load(JsonNode? node)
    {
        ID = node.Int(KEY_ID);
        IsUnlocked = node.Bool(KEY_UNLOCKED);
        IsActive = node.Bool(KEY_ACTIVE);
        RemainingCost = node.Int(KEY_REMAINING_COST, -1);
    }
}

/// <summary>Which buildings may be built, which stand, and what each still costs.</summary>
public sealed partial class BuildingSaveData : SaveDataBase
{
    private const string KEY_SEGMENTS = "bsg";

    private readonly OrderedDictionary<int, BuildingSaveSegment> _segmentSet = [];

    public override string Filename => "building";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    public bool IsContains(int id) => _segmentSet.ContainsKey(id);

    public BuildingSaveSegment? GetSegment(int id) => _segmentSet.GetValueOrDefault(id);

    public void AddSegment(int id, bool isUnlocked, bool isActive, int remainingCost) =>
        _segmentSet.Add(id, new BuildingSaveSegment(id, isUnlocked, isActive, remainingCost));

    public void SetIsUnlocked(int id, bool isUnlocked) => GetSegment(id)?.IsUnlocked = isUnlocked;

    public void SetIsActive(int id, bool isActive) => GetSegment(id)?.IsActive = isActive;

    public void SetRemainingCost(int id, int remainingCost) => GetSegment(id)?.RemainingCost = remainingCost;

    protected override void OnSave(JsonObject node) => node[KEY_SEGMENTS] = SaveSegment.SaveAll(_segmentSet.Values);

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        _segmentSet.Clear();
        if (node is null || loadedVersion < 1)
        {
            LoadBackwardCompatible();
            return;
        }
        if (node.Has(KEY_SEGMENTS) && node.Member(KEY_SEGMENTS) is not JsonArray)
            Log.Warning("배열 변환에 실패했습니다.");
        foreach (var element in node.Array(KEY_SEGMENTS))
            if (element is not null)
                Add(new BuildingSaveSegment(element), nameof(OnLoad));
    }

    private void Add(BuildingSaveSegment segment, string function)
    {
        if (!_segmentSet.TryAdd(segment.ID, segment))
            Log.Warning($"[BuildingSaveData - {function}] 중복 건물 ID({segment.ID})를 건너뜁니다.");
    }
}
