/*
 * Turns the raw tables of the daily presents into what the manager and the board ask for. Reward
 * rows are grouped by step and then by day into an AttendRewardStep. AttendStepABDef reads a
 * group's order of steps from comma-separated text, and the manager follows that order before it
 * falls back on the endless step.
 */
using System.Globalization;

namespace Tallgrove.Progress;

public sealed class AttendRewardDef(AttendRewardData rawData) : DefBase<AttendRewardData>(rawData)
{
    public int Step => _rawData.step;
    public int Day => _rawData.day;
    public RewardInfo Reward => new((ERewardType)_rawData.reward_type, _rawData.reward_param, _rawData.reward_amount);
}

/// <summary>A board of daily presents: what each of its days brings.</summary>
public sealed class AttendRewardStep(int step, IEnumerable<AttendRewardDef> defs)
{
    /// <summary>
    /// Several rows with the same day become one day with several rewards.
    /// </summary>
    private readonly Dictionary<int, List<RewardInfo>> _days = defs.GroupBy(static def => def.Day)
        .ToDictionary(static day => day.Key, static day => day.Select(static def => def.Reward).ToList());

    public int Step => step;
    /// <summary>
    /// Counts different days, not rows: two rows for day 1 and one for day 2 give 2. The board is
    /// full at this many claims, so the days should run from 1 without a gap.
    /// </summary>
    public int DayCount => _days.Count;

    /// <summary>
    /// A day without rows gives an empty list, never null, and the manager does not claim such a
    /// day.
    /// </summary>
    public IReadOnlyList<RewardInfo> GetDay(int day) => _days.GetValueOrDefault(day) ?? [];
}

public sealed class StaticsAttendReward : StaticsBaseWithGroups<StaticsAttendReward, AttendRewardDef, AttendRewardData, AttendRewardStep>
{
    public static AttendRewardStep? GetStep(int step) => GetGroup(step);

    protected override AttendRewardDef GenerateDef(AttendRewardData rawData) => new(rawData);

    protected override int GroupOf(AttendRewardDef def) => def.Step;

    protected override AttendRewardStep GenerateGroup(int step, IEnumerable<AttendRewardDef> defs) => new(step, defs);
}

/// <summary>Which boards a player gets, one after another.</summary>
public sealed class AttendStepABDef : DefBase<AttendStepABData>
{
    public IReadOnlyList<int> StepList { get; }

    /// <summary>Comes again and again when all others are done.</summary>
    public int EndlessStep => _rawData.endless_step;

    public AttendStepABDef(AttendStepABData rawData)
        : base(rawData)
    {
        var steps = new List<int>();
        // One bad token discards the whole list, so that no board is skipped unnoticed: "1,x,3"
        // gives no steps, not 1 and 3. A comma at the end does the same, as it leaves an empty
        // token. The manager then stays on the saved step.
        foreach (var token in rawData.step_list.Split(',', StringSplitOptions.TrimEntries))
            if (int.TryParse(token, CultureInfo.InvariantCulture, out var step))
                steps.Add(step);
            else
            {
                Log.Error(
                    $"[StaticsAttendStepAB - GetStepList] 스태틱 시트 데이터가 정확하지 않습니다. id={rawData.id}, raw=\"{rawData.step_list}\", invalid token=\"{token}\""
                );
                steps.Clear();
                break;
            }
        StepList = steps;
    }
}

public sealed class StaticsAttendStepAB : StaticsBase<StaticsAttendStepAB, AttendStepABDef, AttendStepABData>
{
    protected override AttendStepABDef GenerateDef(AttendStepABData rawData) => new(rawData);
}
