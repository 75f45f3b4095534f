/*
 * Gives typed access to the two tables behind the book: the steps of each enemy, grouped by unit
 * ID, and the chests, grouped by step. CodexEntry asks a StaticsCodexGroup for its current row and
 * for the goals before it; CodexProgress asks StaticsCodexProgress the same about chests. Goals
 * are stored per step, so a running total has to be reduced by the goals of the steps before.
 */
namespace Tallgrove.Progress;

public enum ECodexType
{
    None = 0,
    Enemy = 1,
}

/// <summary>A step of an entry: so many more kills, and what they bring.</summary>
public sealed class StaticsCodexDef(CodexData rawData) : DefBase<CodexData>(rawData)
{
    public int UnitID => _rawData.unit_id;
    public ECodexType CodexType => (ECodexType)_rawData.type;

    /// <summary>Below 1: it belongs to no place.</summary>
    public int Group => _rawData.group;
    public int OrderInGroup => _rawData.order_in_group;
    public int Step => _rawData.step;

    /// <summary>Beyond those of the steps before.</summary>
    public int GoalCount => _rawData.goal_count;
    public RewardInfo Reward => new((ERewardType)_rawData.reward_type, _rawData.reward_param, _rawData.reward_amount);
    public bool ShowDropAmount => _rawData.show_drop_amount;
}

/// <summary>All steps of one entry. Behind the last comes the last again.</summary>
public sealed class StaticsCodexGroup(int unitID, IEnumerable<StaticsCodexDef> rows)
{
    /// <summary>
    /// Sorted, because the indexer and the totals go by position and not by the Step value: rows
    /// with steps 1, 2, 3 stand at 0, 1, 2.
    /// </summary>
    private readonly List<StaticsCodexDef> _rows = [.. rows.OrderBy(static def => def.Step)];

    public int UnitID => unitID;
    public int Count => _rows.Count;
    /// <summary>
    /// With three rows, step 3 gives the row at 2 again. At least one row is required, since Clamp
    /// throws when its upper bound is -1.
    /// </summary>
    public StaticsCodexDef this[int step] => _rows[Math.Clamp(step, 0, Count - 1)];

    /// <summary>
    /// With goals 10, 20, 30, step 0 gives 0 and step 2 gives 30; step 5 stops at the last row and
    /// gives 60.
    /// </summary>
    public int GetTotalGoalCount_BeforeStep(int step)
    {
        var total = 0;
        for (var i = 0; i < step && i < Count; i++)
            total += _rows[i].GoalCount;
        return total;
    }
}

public sealed class StaticsCodex : StaticsBaseWithGroups<StaticsCodex, StaticsCodexDef, CodexData, StaticsCodexGroup>
{
    public static IReadOnlyList<StaticsCodexGroup> GetGroups() => GetAllGroups();

    protected override StaticsCodexDef GenerateDef(CodexData rawData) => new(rawData);

    protected override int GroupOf(StaticsCodexDef def) => def.UnitID;

    protected override StaticsCodexGroup GenerateGroup(int unitID, IEnumerable<StaticsCodexDef> defs) => new(unitID, defs);
}

/// <summary>One present in a chest that opens after so many steps.</summary>
public sealed class StaticsCodexProgressDef(CodexProgressData rawData) : DefBase<CodexProgressData>(rawData)
{
    public int Step => _rawData.step;
    public int GoalCount => _rawData.goal_count;
    public RewardInfo Reward => new((ERewardType)_rawData.reward_type, _rawData.reward_param, _rawData.reward_amount);
}

public sealed class StaticsCodexProgress : StaticsBase<StaticsCodexProgress, StaticsCodexProgressDef, CodexProgressData>
{
    /// <summary>
    /// Sorted by step, which GetNextProgressStep relies on when it takes the first larger key.
    /// </summary>
    private SortedDictionary<int, List<StaticsCodexProgressDef>> _groups = [];

    /// <summary>Empty behind the last chest.</summary>
    public static IReadOnlyList<StaticsCodexProgressDef> GetGroup(int step) => Instance._groups.GetValueOrDefault(step, []);

    /// <summary>
    /// One goal per chest: three presents at a step with goal 5 add 5, not 15.
    /// </summary>
    public static int GetTotalGoalCount_BeforeStep(int step) =>
        Instance._groups.Where(group => group.Key < step).Sum(static group => group.Value[0].GoalCount);

    /// <summary>
    /// Steps may have gaps: with keys 1 and 3, 1 leads to 3. From 3 nothing larger is left, so it
    /// gives 4, whose group is empty, and that ends the chests.
    /// </summary>
    public static int GetNextProgressStep(int step) => Instance._groups.Keys.Where(next => next > step).DefaultIfEmpty(step + 1).First();

    protected override StaticsCodexProgressDef GenerateDef(CodexProgressData rawData) => new(rawData);

    protected override bool OnInit()
    {
        // Rows keep their order within a step, and the first of them supplies the chest's goal.
        _groups = new(
            OnGetAll(DataBase.TYPE_BY.ID)
                .GroupBy(static def => def.Step)
                .ToDictionary(static rows => rows.Key, static rows => rows.ToList())
        );
        return true;
    }
}
