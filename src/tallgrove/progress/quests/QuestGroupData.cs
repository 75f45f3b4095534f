/*
 * Chooses the quests of a player from the tables and sorts out rows that cannot be used.
 * TryInitialize picks the group, TryCreate fills the dictionary with the rows of group 0 and the
 * chosen one, and TryValidateConditions then collects the faulty conditions. That order matters,
 * because the predecessors are looked up in the finished dictionary. Faults become messages and
 * the rest goes on, so TryInitialize can return true together with errors.
 */
namespace Tallgrove.Progress;

/// <summary>
/// The quests of this player: those of everybody, and those of one group. What is wrong in the tables is named and left
/// out, so that all others can be played.
/// </summary>
public sealed class QuestGroupData
{
    private const int EVERYBODY = 0;

    /// <summary>
    /// Keeps the rows in the order in which they were added. The search for circles starts in that
    /// order, so it has a say in which condition of a circle is given up.
    /// </summary>
    private readonly OrderedDictionary<int, RenewalQuestData> _dataByUniqueID = [];
    private readonly HashSet<int> _faultyConditions = [];

    public IReadOnlyDictionary<int, RenewalQuestData> DataByUniqueID => _dataByUniqueID;

    /// <summary>Nobody could ever meet it, so it is not asked.</summary>
    public bool IsFaultyCondition(int conditionId) => _faultyConditions.Contains(conditionId);

    private QuestGroupData() { }

    /// <summary>True when the table is without a fault. There is a group either way.</summary>
    public static bool TryCreate(
        IReadOnlyCollection<RenewalQuestData> rows,
        int selectedGroup,
        out QuestGroupData group,
        out List<string> errors
    )
    {
        group = new QuestGroupData();
        errors = [];
        if (rows.Count == 0)
            errors.Add("퀘스트 시트 데이터가 없습니다.");
        var ids = new HashSet<int>();
        var uniqueIds = new HashSet<(int Group, int Id)>();
        foreach (var row in rows)
        {
            // If the count has grown by the end of the checks, the row has a fault and is not
            // taken. Rows of all groups are checked, so a fault in a group that is not chosen also
            // makes the result false.
            var before = errors.Count;
            if (!ids.Add(row.id))
                errors.Add($"중복 퀘스트 행 ID: {row.id}");
            if (row.unique_id < 1)
                errors.Add($"유효하지 않은 UniqueID: row={row.id}, unique_id={row.unique_id}");
            // The same unique ID may occur in different groups: 101 and 102 may both have a 5.
            // Only group 0 and the chosen group may not share one; there the first row stays and
            // the second is reported below.
            if (!uniqueIds.Add((row.group, row.unique_id)))
                errors.Add($"그룹 내부 UniqueID 중복: group={row.group}, unique_id={row.unique_id}");
            if (!Enum.IsDefined((ERewardType)row.reward_type))
                errors.Add($"row={row.id} has no reward: reward_type={row.reward_type}");
            if (
                errors.Count == before
                && row.group is var own
                && (own == EVERYBODY || own == selectedGroup)
                && !group._dataByUniqueID.TryAdd(row.unique_id, row)
            )
                errors.Add($"공통+선택 그룹 UniqueID 중복: group={selectedGroup}, unique_id={row.unique_id}");
        }
        // An empty table has been reported above, so neither of these two messages is added for
        // it.
        if (rows.Count > 0 && !rows.Any(row => row.group == selectedGroup))
            errors.Add($"선택할 퀘스트 그룹이 없습니다: {selectedGroup}");
        if (rows.Count > 0 && group._dataByUniqueID.Count == 0)
            errors.Add("선택된 퀘스트 데이터가 비어 있습니다.");
        return errors.Count == 0;
    }

    /// <summary>True when each quest can begin one day.</summary>
    public bool TryValidateConditions(IEnumerable<QuestConditionData> rows, out List<string> errors)
    {
        errors = [];
        // A lookup gives an empty sequence for an unknown key, so a quest whose group has no rows
        // simply has no conditions to check.
        var byGroup = rows.ToLookup(static row => row.group);
        var followers = new Dictionary<int, List<(int Quest, int Condition)>>();
        foreach (var quest in _dataByUniqueID.Values)
        {
            // Only a CompleteQuest condition with a known predecessor becomes a link. A row shared
            // by two quests is looked at once for each.
            foreach (var row in byGroup[quest.activation_cond_group])
                if (!Enum.IsDefined((EGlobalEventType)row.condition_type))
                    Leave(row.id, $"유효하지 않은 조건 타입: condition_id={row.id}", errors);
                else if (row.condition_type != (int)EGlobalEventType.CompleteQuest)
                    continue;
                else if (!_dataByUniqueID.ContainsKey(row.param))
                    Leave(row.id, $"선택 그룹에 선행 퀘스트가 없습니다: unique_id={quest.unique_id}, predecessor={row.param}", errors);
                else
                    followers.AddTo(row.param, (quest.unique_id, row.id));
        }

        var isDone = new Dictionary<int, bool>(); // false: on the present way
        foreach (var id in _dataByUniqueID.Keys)
            BreakCircles(id, followers, isDone, errors);
        return errors.Count == 0;
    }

    private void Leave(int condition, string why, List<string> errors)
    {
        _faultyConditions.Add(condition);
        errors.Add(why);
    }

    private void BreakCircles(
        int quest,
        Dictionary<int, List<(int Quest, int Condition)>> followers,
        Dictionary<int, bool> isDone,
        List<string> errors
    )
    {
        // A quest that is not yet in the dictionary has not been visited, and true means that all
        // behind it is finished. If 2 waits for 1, 3 for 2 and 1 for 3, the walk from 1 comes back
        // to 1 while it is still false, and the condition by which 1 waits for 3 is left out.
        if (!isDone.TryAdd(quest, false))
            return;
        foreach (var (next, condition) in followers.GetValueOrDefault(quest) ?? [])
            if (isDone.TryGetValue(next, out var isLeft) && !isLeft)
                Leave(condition, $"CompleteQuest 조건에 순환 연결이 있습니다. condition_id={condition}", errors);
            else
                BreakCircles(next, followers, isDone, errors);
        // From now on another route to this quest is no circle, only a second way in.
        isDone[quest] = true;
    }
}

/// <summary>Finds out which quests the player gets.</summary>
public sealed class QuestConditionOverrideInitializer
{
    public const int DEFAULT_GROUP_ID = 101;

    /// <summary>False: there is nothing to play. With faults in the tables it is what remains without them.</summary>
    public static bool TryInitialize(QuestSaveData? saveData, out QuestGroupData? group, out IReadOnlyList<string> errors)
    {
        group = null;
        if (saveData is null)
        {
            errors = ["Quest save data가 없습니다."];
            return false;
        }
        var rows = DataBase.GetValues<RenewalQuestData>();
        var selected = RemoteConfigCacher.GetInt(RemoteConfig.QUEST_GROUP, DEFAULT_GROUP_ID);
        // A group from the remote config without any row is replaced by the default group. The
        // message about it is put first, before those of the tables.
        var isKnown = rows.Any(row => row.group == selected);
        QuestGroupData.TryCreate(rows, isKnown ? selected : DEFAULT_GROUP_ID, out group, out var inQuests);
        if (!isKnown)
            inQuests.Insert(0, $"선택할 퀘스트 그룹이 없습니다: {selected}. {DEFAULT_GROUP_ID} is played instead");
        group.TryValidateConditions(DataBase.GetValues<QuestConditionData>(), out var inConditions);
        errors = [.. inQuests, .. inConditions];
        return group.DataByUniqueID.Count > 0;
    }
}
