/*
 * Keeps what is remembered about hunts between sessions: the one that is on, those that are over,
 * and currency sold too late for its hunt. A hunt enters through CreateStartedSegment; when it
 * ends, callers record it with AddEndedEvent and drop the running segment with
 * ClearStartedSegment, two separate steps. OnSave and OnLoad turn this state into JSON and back,
 * and the account methods tie the same data to one cloud key. Loading replaces the segment
 * objects, so a reference taken earlier no longer reaches what is saved.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.LiveOps;

/// <summary>A hunt that is over. What its steps have added to the player stays.</summary>
public sealed class EndedSaveSegment : SaveSegment
{
    /// <summary>
    /// These three keys are spelled as in StartedSaveSegment. Changing one makes existing saves
    /// read as -1.
    /// </summary>
    private const string KEY_EVENT_ID = "sssg_k_ei";
    private const string KEY_UNIQUE_ID = "sssg_k_ui";
    private const string KEY_CLAIM_INDEX = "sssg_k_ci";

    public int EventID { get; private set; }
    public long UniqueID { get; private set; }
    public int ClaimIndex { get; private set; }

    public EndedSaveSegment(int eventID, long uniqueID, int claimIndex) =>
        (EventID, UniqueID, ClaimIndex) = (eventID, uniqueID, claimIndex);

    public EndedSaveSegment(JsonNode? node) => Load(node);

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_EVENT_ID] = EventID,
            [KEY_UNIQUE_ID] = UniqueID,
            [KEY_CLAIM_INDEX] = ClaimIndex,
        };

    public override void Load(JsonNode? node) =>
        (EventID, UniqueID, ClaimIndex) = (node.Int(KEY_EVENT_ID, -1), node.Long(KEY_UNIQUE_ID, -1), node.Int(KEY_CLAIM_INDEX, -1));
}

public sealed class HuntingEventSaveData : SaveDataBase
{
    private const string ACC_EVENT_DATA = "hunting_event_data";
    private const string KEY_STARTED_EVENT = "hesd_kse";
    private const string KEY_ENDED_EVENTS = "hesd_kee";
    private const string KEY_SOLD_LATE = "hesd_sl";

    private readonly List<EndedSaveSegment> _endedEvents = [];
    private readonly Dictionary<ECurrencyType, int> _soldLate = [];
    private StartedSaveSegment? _startedEvent;

    public override string Filename => "hunting_event";
    public override int Version => 0;
    public override bool UseAutoSyncForAccount => true;

    public IReadOnlyList<EndedSaveSegment> EndedEvents => _endedEvents;

    /// <summary>
    /// While a hunt is on, its segment is returned and the arguments are ignored, even for another
    /// event. ClearStartedSegment must come first to begin a new one.
    /// </summary>
    public StartedSaveSegment CreateStartedSegment(int eventID, long uniqueID, DateTime startDateUtc, DateTime endDateUtc) =>
        _startedEvent ??= new StartedSaveSegment(eventID, uniqueID, startDateUtc, endDateUtc);

    /// <summary>None: no hunt is on.</summary>
    public StartedSaveSegment? GetStartedSegment() => _startedEvent;

    public void ClearStartedSegment() => _startedEvent = null;

    public bool ContainsUIDFromEndedEvent(long uniqueID) => _endedEvents.Exists(ended => ended.UniqueID == uniqueID);

    /// <summary>
    /// One EventID can be in the list several times, once per run that was added, while
    /// ContainsUIDFromEndedEvent looks for a single run.
    /// </summary>
    public int GetEndedEventCount(int eventID) => _endedEvents.Count(ended => ended.EventID == eventID);

    /// <summary>
    /// Adds without looking for duplicates; a run added twice also counts twice in
    /// GetEndedEventCount.
    /// </summary>
    public void AddEndedEvent(int eventID, long uniqueID, int claimIndex) =>
        _endedEvents.Add(new EndedSaveSegment(eventID, uniqueID, claimIndex));

    public void ClearEndedEvent() => _endedEvents.Clear();

    /// <summary>Of the balance, what the shop has handed over too late for its hunt. It is for the next one.</summary>
    public int GetSoldLate(ECurrencyType type) => _soldLate.GetValueOrDefault(type);

    public void AddSoldLate(ECurrencyType type, int amount) => _soldLate[type] = MathUtil.Sum(GetSoldLate(type), amount);

    /// <summary>
    /// Reads and empties in one step, so the amount can be handed out once: after 30 and 20 were
    /// added, the first call gives 50 and the next 0.
    /// </summary>
    public int TakeSoldLate(ECurrencyType type)
    {
        _soldLate.Remove(type, out var amount);
        return amount;
    }

    /// <summary>
    /// Must listen on the key that UpdateDataForAccount writes, or uploaded data would not come
    /// back.
    /// </summary>
    public override void RegistAccountListener() => HearAccount<string>(ACC_EVENT_DATA, FetchDataFromAccount);

    protected override void UpdateDataForAccount(string json) => CloudValues.Update(ACC_EVENT_DATA, json);

    protected override void OnSave(JsonObject node)
    {
        node[KEY_STARTED_EVENT] = _startedEvent?.Save();
        node[KEY_ENDED_EVENTS] = SaveSegment.SaveAll(_endedEvents);
        // Currency types are stored by number, so members of the enum may be renamed but not
        // renumbered.
        node[KEY_SOLD_LATE] = new JsonObject(
            _soldLate.Select(static sold => KeyValuePair.Create($"{(int)sold.Key}", (JsonNode?)sold.Value))
        );
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // With no hunt on, OnSave writes null here, which is not an object and so loads as none.
        _startedEvent = node.Member(KEY_STARTED_EVENT) is JsonObject started ? new StartedSaveSegment(started) : null;
        _endedEvents.Clear();
        _endedEvents.AddRange(node.Array(KEY_ENDED_EVENTS).Select(static element => new EndedSaveSegment(element)));
        // Needed before the loop, since AddSoldLate adds to what is there and a second load would
        // double the amounts.
        _soldLate.Clear();
        foreach (var (type, amount) in node.Member(KEY_SOLD_LATE) as JsonObject ?? [])
            AddSoldLate((ECurrencyType)type.IntValue(), amount.AsInt());
    }
}
