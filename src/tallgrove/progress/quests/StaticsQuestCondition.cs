using System.Collections;

namespace Tallgrove.Progress;

/// <summary>Something that must have happened before a quest begins.</summary>
public sealed class QuestConditionDef : DefBase<QuestConditionData>
{
    public EGlobalEventType ConditionType { get; }
    public int Param => _rawData.param;
    public int Count => _rawData.count;
    public int GroupID => _rawData.group;

    public QuestConditionDef(QuestConditionData rawData) : base(rawData)
    {
        if (Enum.IsDefined((EGlobalEventType)rawData.condition_type))
            ConditionType = (EGlobalEventType)rawData.condition_type;
        else
            Log.Info($"[{nameof(QuestConditionDef)}] ConditionType is not defined. (ConditionType: {rawData.condition_type})");
    }
}

/// <summary>All that one quest waits for.</summary>
public sealed class QuestConditionGroup(int groupID, IEnumerable<QuestConditionDef> defs) : IEnumerable<QuestConditionDef>
{
    private readonly List<QuestConditionDef> _defs = [.. defs];

    public int GroupID => groupID;
    public int Count => _defs.Count;
    public QuestConditionDef? this[int index] => index >= 0 && index < _defs.Count ? _defs[index] : null;

    public void Release() => _defs.Clear();

    public IEnumerator<QuestConditionDef> GetEnumerator() => _defs.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

public sealed class StaticsQuestCondition : StaticsBase<StaticsQuestCondition, QuestConditionDef, QuestConditionData>
{
    private readonly Dictionary<int, QuestConditionGroup> _groups = [];

    /// <summary>None: nothing is asked.</summary>
    public static QuestConditionGroup? GetGroup(int groupID) => Instance._groups.GetValueOrDefault(groupID);

    protected override QuestConditionDef GenerateDef(QuestConditionData rawData) => new(rawData);
    protected override void OnGenerateFields() => _groups.Clear();

    protected override bool OnInit()
    {
        foreach (var defs in OnGetAll(DataBase.TYPE_BY.ID).GroupBy(static def => def.GroupID))
            _groups[defs.Key] = new QuestConditionGroup(defs.Key, defs);
        return true;
    }

    protected override void OnRelease()
    {
        foreach (var group in _groups.Values)
            group.Release();
        _groups.Clear();
    }
}
