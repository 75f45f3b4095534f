using System.Text.Json.Nodes;

namespace Tallgrove.Player;

/// <summary>One refill of the player: when it last paid, and how often.</summary>
public sealed class RefillCurrencySaveSegment : SaveSegment
{
    private const string KEY_DEFINITION_ID = "did", KEY_LAST_REWARDED = "lrt", KEY_CURRENT_STEP = "cs";

    public int DefinitionId { get; private set; }
    public DateTime LastRewardedDate { get; private set; }
    public int CurrentStep { get; private set; }
    public bool IsValid => DefinitionId > 0;

    public RefillCurrencySaveSegment(int definitionId, DateTime lastRewardedDate) => (DefinitionId, LastRewardedDate) = (definitionId, lastRewardedDate);
    public RefillCurrencySaveSegment(JsonNode? node) => Load(node);

    /// <summary>Whole days in UTC count: what was paid a minute before midnight is due again at midnight.</summary>
    public DateTime GetNextRewardTime(int interval) => (DateTime.MaxValue - LastRewardedDate.Date).TotalDays <= interval ? DateTime.MaxValue : LastRewardedDate.Date.AddDays(interval);
    public bool CanClaim(int interval) => DateTimeHelper.UtcNow.Date >= GetNextRewardTime(interval);
    public void Claim() => (LastRewardedDate, CurrentStep) = (DateTimeHelper.UtcNow, CurrentStep + 1);

    public override JsonNode Save() =>
        new JsonObject { [KEY_DEFINITION_ID] = DefinitionId, [KEY_LAST_REWARDED] = LastRewardedDate.Ticks, [KEY_CURRENT_STEP] = CurrentStep };

    public override void Load(JsonNode? node) =>
        (DefinitionId, LastRewardedDate, CurrentStep) = (node.Int(KEY_DEFINITION_ID), node.PastTicks(KEY_LAST_REWARDED), node.Int(KEY_CURRENT_STEP));
}

public sealed class RefillCurrencySaveData : SaveDataBase
{
    private const string KEY_SEGMENTS = "ss";

    private readonly OrderedDictionary<int, RefillCurrencySaveSegment> _segments = [];

    public override string Filename => "refill_currency";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    public RefillCurrencySaveSegment? GetSegment(int definitionId) => _segments.GetValueOrDefault(definitionId);
    public void RemoveSegment(int definitionId) => _segments.Remove(definitionId);

    /// <summary>A new one is due at once.</summary>
    public void CreateSegmentIfNotExists(int definitionId, int interval) =>
        _segments.TryAdd(definitionId, new RefillCurrencySaveSegment(definitionId, DateTimeHelper.UtcNow.AddDays(-interval)));

    protected override void OnSave(JsonObject node) => node[KEY_SEGMENTS] = SaveSegment.SaveAll(_segments.Values);

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        _segments.Clear();
        if (loadedVersion < 1)
            return;
        foreach (var element in node.Array(KEY_SEGMENTS))
            if (new RefillCurrencySaveSegment(element) is { IsValid: true } segment)
                _segments.TryAdd(segment.DefinitionId, segment);
    }
}
