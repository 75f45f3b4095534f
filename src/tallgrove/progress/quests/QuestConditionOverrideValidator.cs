/*
 * Checks one quest condition variant against the quest tables and collects what is wrong as
 * messages. Validate returns at once when the catalog or the variant is null; otherwise four
 * checks append to one shared list, so a single run can report many faults. The first three look
 * at single entries: duplicates, absent rows, unusable overrides. CheckChain comes last and looks
 * at the whole: it asks QuestConditionOverrideResolver for the conditions that the variant leaves,
 * and walks the links they form between quests.
 */
namespace Tallgrove.Progress;

/// <summary>Finds what is wrong with a variant before a player meets it.</summary>
public static class QuestConditionOverrideValidator
{
    /// <summary>The main line stands above it on the list.</summary>
    public const int MAIN_QUEST_PRIORITY = 90000;

    public const int CHAIN_START_QUEST_ID = 10;
    public const int CHAIN_END_QUEST_ID = 20;

    /// <summary>Empty: nothing is wrong.</summary>
    public static List<string> Validate(QuestConditionOverrideCatalog? catalog, QuestConditionVariant? variant)
    {
        if (catalog is null)
            return ["QuestConditionOverrideCatalog이 없습니다."];
        if (variant is null)
            return ["선택된 Quest condition variant가 없습니다."];
        var errors = new List<string>();
        CheckCatalog(catalog, errors);
        CheckDisabledQuests(variant, errors);
        CheckOverrides(variant, errors);
        CheckChain(variant, errors);
        return errors;
    }

    private static void CheckCatalog(QuestConditionOverrideCatalog catalog, List<string> errors)
    {
        // The first holder of an ID passes and each later one is reported: 1, 2, 1 gives one
        // message. An empty entry has no ID to name, so its index is given.
        var ids = new HashSet<int>();
        for (var i = 0; i < catalog.Variants.Count; i++)
            if (catalog.Variants[i] is not { } variant)
                errors.Add($"비어 있는 variant가 있습니다. index={i}");
            else if (!ids.Add(variant.VariantId))
                errors.Add($"variant ID가 중복되었습니다. variantId={variant.VariantId}");
    }

    private static void CheckDisabledQuests(QuestConditionVariant variant, List<string> errors)
    {
        // The two tests do not exclude each other. An ID that is not in the table and is listed
        // twice gives three messages: twice absent, once duplicate.
        var ids = new HashSet<int>();
        foreach (var questId in variant.DisabledQuestIds)
        {
            if (StaticsQuest.Get(questId) is null)
                errors.Add($"비활성 quest가 시트에 없습니다. questId={questId}");
            if (!ids.Add(questId))
                errors.Add($"비활성 quest가 중복되었습니다. questId={questId}");
        }
    }

    private static void CheckOverrides(QuestConditionVariant variant, List<string> errors)
    {
        var taken = new HashSet<string>();
        for (var i = 0; i < variant.Overrides.Count; i++)
            if (variant.Overrides[i] is not { } change)
                errors.Add($"비어 있는 override가 있습니다. index={i}");
            else if (StaticsQuest.Get(change.QuestId) is not { } quest)
                errors.Add($"override 대상 quest가 시트에 없습니다. questId={change.QuestId}");
            else
                CheckOverride(variant, change, quest, taken, errors);
    }

    private static void CheckOverride(
        QuestConditionVariant variant,
        QuestConditionOverrideEntry change,
        QuestDef quest,
        HashSet<string> taken,
        List<string> errors
    )
    {
        var questId = change.QuestId;
        var operation = change.Operation;
        var original = change.OriginalConditionDataId;
        var condition = change.ToSnapshot(0);
        if (variant.IsQuestDisabled(questId))
            errors.Add($"비활성 quest에 override가 설정되었습니다. questId={questId}");
        // Without a known operation nobody can say whether an original row or a new condition is
        // needed, so the remaining checks are skipped.
        if (!Enum.IsDefined(operation))
        {
            errors.Add($"지원하지 않는 override operation입니다. questId={questId}, operation={operation}");
            return;
        }
        var isAdded = operation == EQuestConditionOverrideOperation.Add;
        // An Add has no original row; counting it as 1 lets it pass both tests below. For the
        // others the matching rows in the quest's activation group are counted, and a group that
        // does not exist counts as 0.
        var found = isAdded ? 1 : StaticsQuestCondition.GetGroup(quest.ActivationCondGroupID)?.Count(def => def.ID == original) ?? 0;
        if (found == 0)
            errors.Add($"교체/제거할 원본 condition row가 대상 quest에 없습니다. questId={questId}, conditionId={original}");
        else if (found > 1)
            errors.Add($"교체/제거할 원본 condition row가 대상 quest에 중복되었습니다. questId={questId}, conditionId={original}");
        // A Remove brings no condition of its own, so its type is not looked at.
        if (operation != EQuestConditionOverrideOperation.Remove && !Enum.IsDefined(condition.Type))
            errors.Add($"추가/교체할 condition event type이 유효하지 않습니다. questId={questId}, type={condition.Type}");
        // Replace and Remove share one key for each target: for quest 5 and row 7 both make
        // "5:Target:7" and collide. Two Adds collide only when type, param and count are all
        // equal.
        if (!taken.Add(isAdded ? $"{questId}:Add:{condition.Type}:{condition.Param}:{condition.Count}" : $"{questId}:Target:{original}"))
            errors.Add($"override가 중복되거나 충돌합니다. questId={questId}, operation={operation}, conditionId={original}");
    }

    /// <summary>The main line must lead from its first quest to its last, and never round in a circle.</summary>
    private static void CheckChain(QuestConditionVariant variant, List<string> errors)
    {
        var rows = DataBase.GetValues<RenewalQuestData>();
        if (rows.Length == 0)
        {
            errors.Add("퀘스트 시트가 없어 condition override graph를 검증할 수 없습니다.");
            return;
        }
        var resolver = new QuestConditionOverrideResolver(variant);
        var followers = new Dictionary<int, List<int>>();
        // Each CompleteQuest condition becomes a link from the quest in its param to the quest
        // that waits. Rows with a priority of 90000 or more and disabled quests get no links of
        // their own.
        foreach (var row in rows)
            if (row.priority < MAIN_QUEST_PRIORITY && resolver.IsQuestEnabled(row.id))
                foreach (var condition in resolver.CreateEffectiveConditionSnapshots(row.id, row.activation_cond_group))
                    if (condition.Type == EGlobalEventType.CompleteQuest)
                        Link(condition.Param, row.id);
        var (reached, isRound) = (new HashSet<int>(), false);
        Follow(CHAIN_START_QUEST_ID, [], reached);
        // This has to be asked before the loop below, because reached holds only what the start
        // quest leads to until then.
        if (!reached.Contains(CHAIN_END_QUEST_ID))
            errors.Add($"Effective graph에서 {CHAIN_START_QUEST_ID}부터 {CHAIN_END_QUEST_ID}까지 도달할 수 없습니다.");
        // Finds circles that the start quest does not lead to. Quests already walked return at
        // once.
        foreach (var quest in followers.Keys)
            Follow(quest, [], reached);
        if (isRound)
            errors.Add("Effective CompleteQuest graph에 순환 연결이 있습니다.");

        void Link(int predecessor, int questId)
        {
            if (predecessor == questId)
                errors.Add($"quest가 자기 자신의 완료를 활성 조건으로 사용합니다. questId={questId}");
            if (!resolver.IsQuestEnabled(predecessor))
                errors.Add($"활성 quest가 비활성 predecessor를 참조합니다. questId={questId}, predecessor={predecessor}");
            followers.AddTo(predecessor, questId);
        }

        void Follow(int quest, HashSet<int> way, HashSet<int> done)
        {
            // The way is the present path, done is everything visited. A quest on the path is also
            // in done, so this test must come first. With 10→11→10 the second 10 is on the way: a
            // circle. With 10→11→13 and 10→12→13 the second 13 is only in done: no circle.
            if (way.Contains(quest))
                isRound = true;
            if (!done.Add(quest))
                return;
            way.Add(quest);
            foreach (var next in followers.GetValueOrDefault(quest) ?? [])
                Follow(next, way, done);
            way.Remove(quest);
        }
    }
}
