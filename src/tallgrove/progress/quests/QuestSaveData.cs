/*
 * Keeps the begun quests with their counts and the numbers of the completed ones in two ordered
 * dictionaries, and carries them to and from JSON. A quest's state is not stored but follows from
 * which dictionary holds it, the completed ones being asked first. Loading without a document
 * falls back to the older file. The condition variant is kept beside them and can be assigned
 * once.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Progress;

/// <summary>A quest that has begun.</summary>
public sealed class QuestActiveSegment : SaveSegment
{
    private const string KEY_ID = "id";
    private const string KEY_PROGRESSION = "progression";

    public int ID { get; private set; } = -1;
    public int Progression { get; set; }

    public QuestActiveSegment(int id, int progression) => (ID, Progression) = (id, progression);

    public QuestActiveSegment(JsonNode? node) => Load(node);

    public override JsonNode Save() => new JsonObject { [KEY_ID] = ID, [KEY_PROGRESSION] = Progression };

    public override void Load(JsonNode? node) => (ID, Progression) = (node.Int(KEY_ID, -1), node.Int(KEY_PROGRESSION));
}

/// <summary>Which quests the player has begun, how far he is, and which are done for good.</summary>
public sealed partial class QuestSaveData : SaveDataBase
{
    private const string KEY_ACTIVE = "active_quest_segment";
    private const string KEY_COMPLETE = "complete_quest_segment";
    private const string KEY_VARIANT_ASSIGNED = "condition_variant_assigned";
    private const string KEY_VARIANT_ID = "condition_variant_id";

    private readonly OrderedDictionary<int, QuestActiveSegment> _active = [];
    private readonly OrderedDictionary<int, bool> _completed = []; // in the order of their completion

    public override string Filename => "quest";
    public override int Version => 0;
    public override bool UseAutoSyncForAccount => true;

    /// <summary>A completed one stays in here.</summary>
    public IEnumerable<int> ActiveQuestIDs => _active.Keys;
    /// <summary>
    /// QuestManager asks this at its start to tell an untouched save from a used one.
    /// </summary>
    public bool HasQuestProgress => _active.Count + _completed.Count > 0;
    public bool IsConditionVariantAssigned { get; private set; }
    public int ConditionVariantId { get; private set; } = -1;

    /// <summary>
    /// The order of the questions matters, because completing a quest does not take it out of
    /// _active. One that is in both dictionaries must read as Completed.
    /// </summary>
    public EQuestState GetQuestState(int id) =>
        _completed.ContainsKey(id) ? EQuestState.Completed
        : _active.ContainsKey(id) ? EQuestState.Activated
        : EQuestState.Deactivated;

    /// <summary>
    /// A count of 0 may mean a quest that never began or one without progress; GetQuestState tells
    /// them apart.
    /// </summary>
    public int GetQuestProgression(int id) => _active.GetValueOrDefault(id)?.Progression ?? 0;

    /// <summary>One that runs keeps its count.</summary>
    public void ActiveQuest(int id, int progression)
    {
        // A completed quest cannot begin again, and TryAdd leaves a running one untouched:
        // beginning quest 7 with 0 when it stands at 3 leaves 3.
        if (!_completed.ContainsKey(id))
            _active.TryAdd(id, new QuestActiveSegment(id, progression));
    }

    /// <summary>
    /// The count replaces the old one and is not added to it: 3 and then 5 leaves 5. A quest that
    /// has not begun is ignored.
    /// </summary>
    public void ProceedQuest(int id, int progression)
    {
        if (_active.TryGetValue(id, out var segment))
            segment.Progression = progression;
    }

    /// <summary>
    /// The quest need not have begun. Completing it twice changes nothing, so it keeps its first
    /// place in the order.
    /// </summary>
    public void CompleteQuest(int id) => _completed.TryAdd(id, true);

    /// <summary>Once and for all.</summary>
    public bool TryAssignConditionVariant(int variantId)
    {
        if (IsConditionVariantAssigned)
            return false;
        (IsConditionVariantAssigned, ConditionVariantId) = (true, variantId);
        return true;
    }

    /// <summary>
    /// The assigned condition variant is not touched.
    /// </summary>
    public void ClearSegment()
    {
        _active.Clear();
        _completed.Clear();
    }

    public void Print()
    {
        foreach (var id in _completed.Keys)
            Log.Info($"QuestCompleteSegment Print : {id}");
    }

    protected override void OnSave(JsonObject node)
    {
        node[KEY_ACTIVE] = SaveSegment.SaveAll(_active.Values);
        node[KEY_COMPLETE] = new JsonArray([.. _completed.Keys.Select(static id => (JsonNode)id)]);
        (node[KEY_VARIANT_ASSIGNED], node[KEY_VARIANT_ID]) = (IsConditionVariantAssigned, ConditionVariantId);
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // The dictionaries are filled with TryAdd, which would keep values from before, so they
        // are emptied first.
        ClearSegment();
        if (node is null)
        {
            LoadOldData();
            return;
        }
        foreach (var element in node.Array(KEY_ACTIVE))
            if (element is not null && new QuestActiveSegment(element) is var segment)
                _active.TryAdd(segment.ID, segment);
        foreach (var element in node.Array(KEY_COMPLETE))
            if (element is not null)
                _completed.TryAdd(element.AsInt(), true);
        IsConditionVariantAssigned = node.Bool(KEY_VARIANT_ASSIGNED);
        // A number without the assigned flag does not count: false with 3 in the document loads as
        // -1.
        ConditionVariantId = IsConditionVariantAssigned ? node.Int(KEY_VARIANT_ID, -1) : -1;
    }
}
