/*
 * Stores which sales are under way and which are over, as two JSON arrays of small segments.
 * SaleEventManager changes the lists in memory and asks for a save afterwards with ReserveSave;
 * the methods here don't do so themselves. A started segment carries all that is needed to rebuild
 * the sale plus its popup history, while an ended one only serves to recognise a unique ID. When a
 * sale ends, its ID moves from the first list to the second.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.LiveOps;

/// <summary>A sale under way.</summary>
public sealed class StartedEventSegment : SaveSegment
{
    /// <summary>
    /// These keys are part of the stored format. After a change, values in existing saves would no
    /// longer be found and would read as their fallbacks.
    /// </summary>
    private const string KEY_EVENT_ID = "k_ei";
    private const string KEY_UNIQUE_ID = "k_ui";
    private const string KEY_START = "k_sd";
    private const string KEY_END = "k_ed";
    private const string KEY_SHOWN_COUNT = "k_spsc";
    private const string KEY_LAST_SHOWN = "k_lpst";

    public int EventID { get; private set; }
    public long UniqueID { get; private set; }
    public DateTime StartedDateUTC { get; private set; }
    public DateTime EndDateUTC { get; private set; }
    public int StartPopupShownCount { get; private set; }
    public DateTime LastPopupShownTimeUTC { get; private set; }

    public StartedEventSegment(int eventID, long uniqueID, DateTime startedDateUTC, DateTime endDateUTC) =>
        (EventID, UniqueID, StartedDateUTC, EndDateUTC) = (eventID, uniqueID, startedDateUTC, endDateUTC);

    public StartedEventSegment(JsonNode? node) => Load(node);

    /// <summary>
    /// Count and time change together, as the manager judges the daily limit by both.
    /// </summary>
    public void RecordStartPopupShown() =>
        (StartPopupShownCount, LastPopupShownTimeUTC) = (StartPopupShownCount + 1, DateTimeHelper.UtcNow);

    /// <summary>
    /// Puts both back to what they are in a new segment: 0 and DateTime.MinValue.
    /// </summary>
    public void ResetStartPopupShown() => (StartPopupShownCount, LastPopupShownTimeUTC) = (0, default);

    /// <summary>
    /// Dates go out as ticks, which carry no time zone, so they have to be UTC when written and be
    /// taken as UTC when read.
    /// </summary>
    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_EVENT_ID] = EventID,
            [KEY_UNIQUE_ID] = UniqueID,
            [KEY_START] = StartedDateUTC.Ticks,
            [KEY_END] = EndDateUTC.Ticks,
            [KEY_SHOWN_COUNT] = StartPopupShownCount,
            [KEY_LAST_SHOWN] = LastPopupShownTimeUTC.Ticks,
        };

    /// <summary>
    /// A missing ID becomes -1. The manager drops a started sale whose event ID has no definition.
    /// </summary>
    public override void Load(JsonNode? node)
    {
        (EventID, UniqueID) = (node.Int(KEY_EVENT_ID, -1), node.Long(KEY_UNIQUE_ID, -1));
        (StartedDateUTC, EndDateUTC) = (node.Ticks(KEY_START), node.Ticks(KEY_END));
        (StartPopupShownCount, LastPopupShownTimeUTC) = (node.Int(KEY_SHOWN_COUNT), node.Ticks(KEY_LAST_SHOWN));
    }
}

/// <summary>A sale that is over.</summary>
public sealed class EndedEventSegment : SaveSegment
{
    /// <summary>
    /// The same key names as in StartedEventSegment, without a clash, as each kind has its own
    /// array.
    /// </summary>
    private const string KEY_EVENT_ID = "k_ei";
    private const string KEY_UNIQUE_ID = "k_ui";

    public int EventID { get; private set; }
    public long UniqueID { get; private set; }

    public EndedEventSegment(int eventID, long uniqueID) => (EventID, UniqueID) = (eventID, uniqueID);

    public EndedEventSegment(JsonNode? node) => Load(node);

    public override JsonNode Save() => new JsonObject { [KEY_EVENT_ID] = EventID, [KEY_UNIQUE_ID] = UniqueID };

    public override void Load(JsonNode? node) => (EventID, UniqueID) = (node.Int(KEY_EVENT_ID, -1), node.Long(KEY_UNIQUE_ID, -1));
}

public sealed class SaleEventSaveData : SaveDataBase
{
    private const string KEY_STARTED = "sesd_kse";
    private const string KEY_ENDED = "sesd_kee";

    private readonly List<StartedEventSegment> _startedEvent = [];
    private readonly List<EndedEventSegment> _endedEvents = [];

    public override string Filename => "sale_event";
    public override int Version => 0;
    public override bool UseAutoSyncForAccount => true;

    /// <summary>
    /// The live list and not a copy: whoever removes entries while walking it must copy it first.
    /// </summary>
    public IReadOnlyList<StartedEventSegment> StartedEvents => _startedEvent;

    /// <summary>
    /// Doesn't look for duplicates. The caller checks the UID beforehand, because lookup and
    /// removal only reach the first match.
    /// </summary>
    public void AddStartedEvent(int eventID, long uniqueID, DateTime startedDateUTC, DateTime endDateUTC) =>
        _startedEvent.Add(new StartedEventSegment(eventID, uniqueID, startedDateUTC, endDateUTC));

    public void AddEndedEvent(int eventID, long uniqueID) => _endedEvents.Add(new EndedEventSegment(eventID, uniqueID));

    /// <summary>
    /// Compares the unique ID and not the event ID, so the same event can run again under another
    /// UID.
    /// </summary>
    public bool ContainsUIDFromEndedEvent(long uniqueID) => _endedEvents.Exists(ended => ended.UniqueID == uniqueID);

    public StartedEventSegment? GetStartedEventSegment(long uniqueID) => _startedEvent.Find(started => started.UniqueID == uniqueID);

    /// <summary>
    /// An unknown UID changes nothing.
    /// </summary>
    public void RemoveStartedEvent(long uniqueID)
    {
        if (GetStartedEventSegment(uniqueID) is { } started)
            _startedEvent.Remove(started);
    }

    public void ClearStartedSegment() => _startedEvent.Clear();

    public void ClearEndedSegment() => _endedEvents.Clear();

    protected override void OnSave(JsonObject node) =>
        (node[KEY_STARTED], node[KEY_ENDED]) = (SaveSegment.SaveAll(_startedEvent), SaveSegment.SaveAll(_endedEvents));

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Both lists are emptied first, so that loading again replaces the entries instead of
        // adding them a second time.
        ClearStartedSegment();
        ClearEndedSegment();
        _startedEvent.AddRange(node.Array(KEY_STARTED).Select(static element => new StartedEventSegment(element)));
        _endedEvents.AddRange(node.Array(KEY_ENDED).Select(static element => new EndedEventSegment(element)));
    }
}
