/*
 * Turns the rows of two mission tables into definitions and gathers them for lookup. Missions are
 * collected by group id into groups sorted by their order. Rewards are collected by group id and
 * progression type into tracks sorted by the points they ask for. OnInit fills these tracks, so
 * until it has run GetTypeGroup gives an empty list and HasGroup gives false.
 */
namespace Tallgrove.Progress;

public enum EMissionState
{
    InProgress = 0,
    Completable = 1,
    Completed = 2,
}

public enum EProgressRewardState
{
    Locked = 0,
    Claimable = 1,
    Claimed = 2,
}

public enum EMissionCenterProgressionType
{
    None = 0,
    Daily = 1,
    Weekly = 2,
}

/// <summary>Something to do today.</summary>
public sealed class MissionCenterMissionDef(MissionCenterMissionData rawData) : DefBase<MissionCenterMissionData>(rawData)
{
    public int GroupId => _rawData.group_id;
    public int Order => _rawData.order;
    public EGlobalEventType CompletionCondTypeEnum => (EGlobalEventType)_rawData.completion_cond_type;

    /// <summary>0: whatever the event is about.</summary>
    public int CompletionCondParam => _rawData.completion_cond_param;
    public int CompletionCondCount => _rawData.completion_cond_count;
    public int RewardPointAmount => _rawData.reward_point_amount;
}

/// <summary>All that is to be done on one day, in its order.</summary>
public sealed class MissionCenterMissionGroup(int groupID, IEnumerable<MissionCenterMissionDef> defs)
{
    /// <summary>
    /// Sorted once, into a list of its own. The sort is stable, so missions with the same order
    /// stay in the sequence in which they came.
    /// </summary>
    private readonly List<MissionCenterMissionDef> _defs = [.. defs.OrderBy(static def => def.Order)];

    public int GroupID => groupID;
    /// <summary>
    /// Added up again at each read; an empty group gives 0, and a sum beyond int throws instead of
    /// wrapping round.
    /// </summary>
    public int TotalRewardPoint => _defs.Sum(static def => def.RewardPointAmount);

    public IReadOnlyList<MissionCenterMissionDef> GetAllDefs() => _defs;

    /// <summary>
    /// Null for a mission of another group: only the missions of this one are searched.
    /// </summary>
    public MissionCenterMissionDef? GetDefByID(int id) => _defs.Find(def => def.ID == id);
}

public sealed class StaticsMissionCenterMission
    : StaticsBaseWithGroups<StaticsMissionCenterMission, MissionCenterMissionDef, MissionCenterMissionData, MissionCenterMissionGroup>
{
    protected override MissionCenterMissionDef GenerateDef(MissionCenterMissionData rawData) => new(rawData);

    protected override int GroupOf(MissionCenterMissionDef def) => def.GroupId;

    protected override MissionCenterMissionGroup GenerateGroup(int groupID, IEnumerable<MissionCenterMissionDef> defs) =>
        new(groupID, defs);
}

/// <summary>What so many points are worth.</summary>
public sealed class MissionCenterProgressDef(MissionCenterProgressData rawData) : DefBase<MissionCenterProgressData>(rawData)
{
    public int GroupId => _rawData.group_id;
    /// <summary>
    /// The cast rejects nothing: a number without a member in the enum passes through and gets a
    /// track under its own key.
    /// </summary>
    public EMissionCenterProgressionType ProgressionTypeEnum => (EMissionCenterProgressionType)_rawData.progression_type;
    public int ProgressionPoint => _rawData.progression_point;
    public RewardInfo Reward => new((ERewardType)_rawData.reward_type, _rawData.reward_param, _rawData.reward_amount);
}

public sealed class StaticsMissionCenterProgress
    : StaticsBase<StaticsMissionCenterProgress, MissionCenterProgressDef, MissionCenterProgressData>
{
    private readonly Dictionary<(int Group, EMissionCenterProgressionType Type), MissionCenterProgressDef[]> _tracks = [];

    /// <summary>The presents of a day or a week, the cheapest first.</summary>
    public static IReadOnlyList<MissionCenterProgressDef> GetTypeGroup(int groupID, EMissionCenterProgressionType type) =>
        Instance._tracks.GetValueOrDefault((groupID, type)) ?? [];

    /// <summary>
    /// The type is part of the key, so a group alone can't be looked up and the keys are walked.
    /// One track of whatever type is enough.
    /// </summary>
    public static bool HasGroup(int groupID) => Instance._tracks.Keys.Any(key => key.Group == groupID);

    protected override MissionCenterProgressDef GenerateDef(MissionCenterProgressData rawData) => new(rawData);

    /// <summary>
    /// OnInit only sets keys and removes none, so without this a track whose rows are gone would
    /// outlive a new filling.
    /// </summary>
    protected override void OnGenerateFields() => _tracks.Clear();

    protected override bool OnInit()
    {
        // Rows of one group and type with 50, 10 and 30 points become a single array of 10, 30,
        // 50; the same group's rows of another type go into a separate one.
        foreach (var defs in OnGetAll(DataBase.TYPE_BY.ID).GroupBy(static def => (def.GroupId, def.ProgressionTypeEnum)))
            _tracks[defs.Key] = [.. defs.OrderBy(static def => def.ProgressionPoint)];
        return true;
    }
}
