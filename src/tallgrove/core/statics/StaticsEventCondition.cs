/*
 * Checks whether a game event fulfils one of a group of conditions. StaticsEventCondition builds a
 * definition per row and gathers those with the same group_id into an EventConditionGroup, whose
 * IsMatched is then asked about each event.
 */
namespace Tallgrove.Core;

/// <summary>So many events of a type with a parameter.</summary>
public sealed class EventConditionDef(EventConditionData rawData) : DefBase<EventConditionData>(rawData)
{
    /// <summary>
    /// Parsed once at construction, so that matching compares enum values and not text.
    /// </summary>
    public EGlobalEventType ConditionType { get; } = EnumExtension.Parse<EGlobalEventType>(rawData.event_type);
    public int GroupID => _rawData.group_id;
    public int Param => _rawData.event_param;
    public int MinTriggerCount => _rawData.min_event_count;
}

/// <summary>One of these is enough.</summary>
public sealed class EventConditionGroup(int groupID, IEnumerable<EventConditionDef> defs)
{
    private readonly EventConditionDef[] _list = [.. defs.OrderBy(static def => def.ID)];

    public int GroupID => groupID;
    public int Count => _list.Length;
    /// <summary>
    /// Null for a place outside the list, negative ones included.
    /// </summary>
    public EventConditionDef? this[int index] => _list.ElementAtOrDefault(index);

    /// <summary>
    /// Worked out anew at each enumeration, with each type once.
    /// </summary>
    public IEnumerable<EGlobalEventType> Types => _list.Select(static def => def.ConditionType).Distinct();

    public bool IsMatched(IEventInfo? eventInfo)
    {
        if (eventInfo is null)
            return false;
        // Type and parameter must be equal, while the count is a lower bound: with a minimum of 3,
        // a count of 2 fails and 3 or 10 passes. A group without rows matches nothing.
        foreach (var def in _list)
            if (
                def.ConditionType == eventInfo.GlobalEventType
                && def.Param == eventInfo.EventParam
                && eventInfo.AccumulatedCount >= def.MinTriggerCount
            )
                return true;
        return false;
    }
}

public sealed class StaticsEventCondition
    : StaticsBaseWithGroups<StaticsEventCondition, EventConditionDef, EventConditionData, EventConditionGroup>
{
    protected override EventConditionDef GenerateDef(EventConditionData rawData) => new(rawData);

    protected override int GroupOf(EventConditionDef def) => def.GroupID;

    protected override EventConditionGroup GenerateGroup(int groupID, IEnumerable<EventConditionDef> defs) => new(groupID, defs);
}
