/*
 * Holds the step that plays and the steps that are done, and saves both in one node. OnLoad
 * empties them first, then reads the node, or turns to LoadOldData when there is none or its
 * version is below 1.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Progress;

/// <summary>The steps that the player has done, in their order.</summary>
public sealed class CompletedOnboardingSaveSegment : SaveSegment
{
    private const string KEY_IDS = "onb_csi";

    private readonly List<int> _ids = [];

    public IReadOnlyList<int> CompleteStepIds => _ids;

    public bool Contains(int id) => _ids.Contains(id);

    public void Add(int id)
    {
        // Refuses negative ids, NONE among them, and repeats, so callers needn't check. A list
        // rather than a set keeps the order in which steps were done.
        if (id >= 0 && !_ids.Contains(id))
            _ids.Add(id);
    }

    public void Clear() => _ids.Clear();

    public override JsonNode Save() => new JsonObject { [KEY_IDS] = new JsonArray([.. _ids.Select(static id => (JsonNode)id)]) };

    public override void Load(JsonNode? node)
    {
        _ids.Clear();
        // Goes through Add, so the rules hold for stored ids too: [1000, 1000, -1, 1001] loads as
        // 1000, 1001.
        foreach (var id in node.Array(KEY_IDS))
            Add(id.AsInt(-1));
    }
}

/// <summary>How far a new player has been led.</summary>
public sealed partial class OnboardingSaveData : SaveDataBase
{
    public const int NONE = -1;
    private const string KEY_PLAY_STEP = "ps";
    private const string KEY_COMPLETED = "csi";

    private readonly CompletedOnboardingSaveSegment _completed = new();

    public override string Filename => "onboarding";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;
    public int PlayStepID { get; private set; } = NONE;

    public void SetPlayStepID(int stepID) => PlayStepID = stepID;

    public void AddCompleteStepID(int id) => _completed.Add(id);

    public bool ContainsCompleteStepID(int id) => _completed.Contains(id);

    protected override void OnSave(JsonObject node) => (node[KEY_PLAY_STEP], node[KEY_COMPLETED]) = (PlayStepID, _completed.Save());

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Both are reset before either way of loading: LoadOldData only adds steps and may leave
        // PlayStepID untouched, so values from before would remain.
        PlayStepID = NONE;
        _completed.Clear();
        if (node is null || loadedVersion < 1)
            LoadOldData();
        else
        {
            PlayStepID = node.Int(KEY_PLAY_STEP, NONE);
            _completed.Load(node[KEY_COMPLETED]);
        }
    }
}
