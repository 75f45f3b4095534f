/*
 * Turns the rows of quest conditions into typed definitions and gathers them by group number, so
 * that QuestManager can fetch all conditions of a quest through its activation group.
 */
namespace Tallgrove.Progress;

/// <summary>Something that must have happened before a quest begins.</summary>
public sealed class QuestConditionDef : DefBase<QuestConditionData>
{
    public EGlobalEventType ConditionType { get; }
    public int Param => _rawData.param;
    public int Count => _rawData.count;
    public int GroupID => _rawData.group;

    public QuestConditionDef(QuestConditionData rawData)
        : base(rawData)
    {
        // The number is checked because a cast to an enum accepts any integer. An unknown one is
        // logged and leaves ConditionType at the enum's zero value, while the definition itself
        // still exists and joins its group.
        if (Enum.IsDefined((EGlobalEventType)rawData.condition_type))
            ConditionType = (EGlobalEventType)rawData.condition_type;
        else
            Log.Info($"[{nameof(QuestConditionDef)}] ConditionType is not defined. (ConditionType: {rawData.condition_type})");
    }
}

/// <summary>All that one quest waits for.</summary>
public sealed class QuestConditionGroup(int groupID, IEnumerable<QuestConditionDef> defs) : DefGroup<QuestConditionDef>(defs)
{
    public int GroupID => groupID;
}

public sealed class StaticsQuestCondition
    : StaticsBaseWithGroups<StaticsQuestCondition, QuestConditionDef, QuestConditionData, QuestConditionGroup>
{
    protected override QuestConditionDef GenerateDef(QuestConditionData rawData) => new(rawData);

    /// <summary>
    /// This number has to match ActivationCondGroupID of the quest that waits for the group.
    /// </summary>
    protected override int GroupOf(QuestConditionDef def) => def.GroupID;

    protected override QuestConditionGroup GenerateGroup(int groupID, IEnumerable<QuestConditionDef> defs) => new(groupID, defs);
}
