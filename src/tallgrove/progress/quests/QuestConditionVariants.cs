/*
 * Holds the variants of the quest conditions and works out what a quest waits for under one of
 * them. The catalog finds a variant by its ID; the variant lists disabled quests and, in order,
 * its overrides. The resolver starts from the table rows of a condition group and applies the
 * overrides of the asked quest one after another. Without a variant every quest is enabled and the
 * table rows come out unchanged.
 */
namespace Tallgrove.Progress;

public enum EQuestConditionOverrideOperation
{
    Add = 0,
    Replace = 1,
    Remove = 2,
}

/// <summary>Changes what one quest waits for.</summary>
public sealed class QuestConditionOverrideEntry
{
    [Set]
    private int _questId = 0;

    [Set]
    private EQuestConditionOverrideOperation _operation = EQuestConditionOverrideOperation.Replace;

    [Set]
    private int _originalConditionDataId = 0;

    [Set]
    private EGlobalEventType _conditionType = EGlobalEventType.CompleteQuest;

    [Set]
    private int _param = 0;

    [Set]
    private int _count = 1;

    public int QuestId => _questId;
    public EQuestConditionOverrideOperation Operation => _operation;

    /// <summary>The row of the condition that it takes away.</summary>
    public int OriginalConditionDataId => _originalConditionDataId;

    /// <summary>
    /// The caller names the source row: the resolver passes 0 for an added condition and the
    /// original's ID for a replacement.
    /// </summary>
    public QuestConditionSnapshot ToSnapshot(int sourceDataId) => new(sourceDataId, _conditionType, _param, _count);
}

/// <summary>Another way through the quests, for some players.</summary>
public sealed class QuestConditionVariant
{
    [Set]
    private int _variantId = 0;

    [Set]
    private string _name = "";

    [Set]
    private List<int> _disabledQuestIds = [];

    [Set]
    private List<QuestConditionOverrideEntry> _overrides = [];

    public int VariantId => _variantId;
    public string Name => _name;
    public IReadOnlyList<int> DisabledQuestIds => _disabledQuestIds;
    public IReadOnlyList<QuestConditionOverrideEntry> Overrides => _overrides;

    public bool IsQuestDisabled(int questId) => _disabledQuestIds.Contains(questId);
}

public sealed class QuestConditionOverrideCatalog
{
    public const string RESOURCE_PATH = "Quest/ConditionOverride/QuestConditionOverrideCatalog";

    [Set]
    private List<QuestConditionVariant> _variants = [];

    public IReadOnlyList<QuestConditionVariant> Variants => _variants;

    public bool TryGetVariant(int variantId, out QuestConditionVariant? variant)
    {
        // Empty entries are passed over, since null equals no number. If an ID occurs twice, the
        // first one wins.
        variant = _variants.Find(candidate => candidate?.VariantId == variantId);
        return variant is not null;
    }
}

/// <param name="SourceDataId">The row that it comes from. 0: a variant has added it.</param>
public sealed record QuestConditionSnapshot(int SourceDataId, EGlobalEventType Type, int Param, int Count);

/// <summary>What quests wait for in a variant. Quests go by the number of their row here.</summary>
public sealed class QuestConditionOverrideResolver(QuestConditionVariant? variant)
{
    public int VariantId => variant?.VariantId ?? -1;

    /// <summary>
    /// Without a variant the left side is null, which is not true either, so the quest counts as
    /// enabled.
    /// </summary>
    public bool IsQuestEnabled(int questId) => variant?.IsQuestDisabled(questId) != true;

    public List<Condition> CreateActivationConditions(int questId, int groupId) =>
        [
            .. CreateEffectiveConditionSnapshots(questId, groupId)
                .Select(static snapshot => new Condition(snapshot.Type, snapshot.Param, snapshot.Count)),
        ];

    /// <summary>Each change sees what the ones before it have left.</summary>
    public List<QuestConditionSnapshot> CreateEffectiveConditionSnapshots(int questId, int groupId)
    {
        var conditions = new List<QuestConditionSnapshot>();
        // A group that does not exist gives an empty start, to which overrides can still add.
        foreach (var def in StaticsQuestCondition.GetGroup(groupId) ?? Enumerable.Empty<QuestConditionDef>())
            conditions.Add(new QuestConditionSnapshot(def.ID, def.ConditionType, def.Param, def.Count));
        foreach (var change in variant?.Overrides ?? [])
        {
            // An empty entry gives null here, which differs from any ID, so it is skipped as well.
            if (change?.QuestId != questId)
                continue;
            // The search runs over the present list, not over the table. After a Remove of row 7 a
            // later Replace of row 7 finds -1 and does nothing. A replacement keeps the ID and the
            // place of row 7, so a second Replace finds it again. Add does not use the place.
            var place = conditions.FindIndex(condition => condition.SourceDataId == change.OriginalConditionDataId);
            if (change.Operation == EQuestConditionOverrideOperation.Add)
                conditions.Add(change.ToSnapshot(0));
            else if (place >= 0 && change.Operation == EQuestConditionOverrideOperation.Replace)
                conditions[place] = change.ToSnapshot(change.OriginalConditionDataId);
            else if (place >= 0 && change.Operation == EQuestConditionOverrideOperation.Remove)
                conditions.RemoveAt(place);
        }
        return conditions;
    }
}
