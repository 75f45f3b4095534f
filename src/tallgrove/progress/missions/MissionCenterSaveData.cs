/*
 * Keeps the player's mission progress, points and claimed rewards, turns them into JSON and back,
 * and works out what can be claimed. MissionCenterSaveData is the document and owns the two
 * segments, which are changed in place. TurnToToday passes the date of the day being left to the
 * earlier days, along with a MissionDay, which reads and writes that same document and holds no
 * state of its own. MissionCenterInfo stores no mission or reward states: it compares saved counts
 * and points with the definitions on each call, so a change in the document shows in the next
 * answer.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace Tallgrove.Progress;

/// <summary>How far the player is with what is to be done today.</summary>
public sealed class SaveSegment_Mission : SaveSegment
{
    private const string KEY_PROGRESS = "mp";
    private const string KEY_COMPLETED = "cm";

    private readonly Dictionary<int, int> _missionProgress = [];
    private readonly HashSet<int> _completedMissions = [];

    /// <summary>
    /// A mission without an entry counts as 0, so none has to be made before there is progress.
    /// </summary>
    public int GetProgress(int id) => _missionProgress.GetValueOrDefault(id);

    public bool IsCompleted(int id) => _completedMissions.Contains(id);

    /// <summary>
    /// Takes the new total, not an amount to add: 2 and then 3 for the same id leaves 3. Reaching
    /// the needed count does not mark the mission as completed; SetCompleted does that.
    /// </summary>
    public void SetProgress(int id, int count) => _missionProgress[id] = count;

    public void SetCompleted(int id) => _completedMissions.Add(id);

    public void Reset()
    {
        _missionProgress.Clear();
        _completedMissions.Clear();
    }

    /// <summary>
    /// JSON object keys are text, so the ids are written in the invariant culture, the same one
    /// Load parses them with.
    /// </summary>
    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_PROGRESS] = new JsonObject(
                _missionProgress.Select(static pair =>
                    KeyValuePair.Create(pair.Key.ToString(CultureInfo.InvariantCulture), (JsonNode?)pair.Value)
                )
            ),
            [KEY_COMPLETED] = new JsonArray([.. _completedMissions.Select(static id => (JsonNode)id)]),
        };

    public override void Load(JsonNode? node)
    {
        // Loading replaces what was held and does not merge with it, so both collections are
        // emptied first.
        Reset();
        // A key that is no whole number is passed over and the rest still load: from "3" with 2
        // and "x" with 5, only mission 3 gets a count.
        foreach (var (key, count) in node.Member(KEY_PROGRESS) as JsonObject ?? [])
            if (int.TryParse(key, CultureInfo.InvariantCulture, out var id))
                _missionProgress[id] = count.AsInt();
        foreach (var id in node.Array(KEY_COMPLETED))
            _completedMissions.Add(id.AsInt());
    }
}

/// <summary>The points of a day or a week, and which of their presents are taken.</summary>
public sealed class MissionPoints
{
    private readonly HashSet<int> _claimed = [];

    public int Point { get; set; }
    public IEnumerable<int> Claimed => _claimed;

    public bool IsClaimed(int rewardID) => _claimed.Contains(rewardID);

    /// <summary>
    /// Takes nothing off Point and does not check that there is enough; the threshold is compared
    /// in MissionCenterInfo.GetRewardState. Claiming an id twice leaves one entry.
    /// </summary>
    public void Claim(int rewardID) => _claimed.Add(rewardID);

    public void Reset()
    {
        Point = 0;
        _claimed.Clear();
    }
}

public sealed class SaveSegment_Progress : SaveSegment
{
    private const string KEY_DAILY_POINT = "dp";
    private const string KEY_WEEKLY_POINT = "wp";
    private const string KEY_DAILY_CLAIMED = "cd";
    private const string KEY_WEEKLY_CLAIMED = "cw";

    public MissionPoints Daily { get; } = new();
    public MissionPoints Weekly { get; } = new();

    /// <summary>
    /// Any type other than Daily gets the weekly points.
    /// </summary>
    public MissionPoints Of(EMissionCenterProgressionType type) => type == EMissionCenterProgressionType.Daily ? Daily : Weekly;

    /// <summary>
    /// The same amount goes to both tracks. The weekly points therefore gather over the days, as
    /// long as only the daily ones are replaced when a day turns.
    /// </summary>
    public void AddPoint(int amount) =>
        (Daily.Point, Weekly.Point) = (MathUtil.Sum(Daily.Point, amount), MathUtil.Sum(Weekly.Point, amount));

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_DAILY_POINT] = Daily.Point,
            [KEY_WEEKLY_POINT] = Weekly.Point,
            [KEY_DAILY_CLAIMED] = ToArray(Daily),
            [KEY_WEEKLY_CLAIMED] = ToArray(Weekly),
        };

    public override void Load(JsonNode? node)
    {
        LoadDaily(node);
        LoadWeekly(node);
    }

    /// <summary>
    /// Leaves Weekly alone, which lets MissionDay replace the day while the week goes on.
    /// </summary>
    public void LoadDaily(JsonNode? node) => Read(Daily, node.Int(KEY_DAILY_POINT), node.Array(KEY_DAILY_CLAIMED));

    public void LoadWeekly(JsonNode? node) => Read(Weekly, node.Int(KEY_WEEKLY_POINT), node.Array(KEY_WEEKLY_CLAIMED));

    private static JsonArray ToArray(MissionPoints points) => new([.. points.Claimed.Select(static id => (JsonNode)id)]);

    private static void Read(MissionPoints points, int point, JsonArray claimed)
    {
        // Has to come first: Reset also sets Point to 0 and would wipe the value written next.
        points.Reset();
        points.Point = point;
        foreach (var id in claimed)
            points.Claim(id.AsInt());
    }
}

/// <summary>All that a day ends.</summary>
public sealed class MissionDay(MissionCenterSaveData document) : SaveSegment
{
    private const string KEY_MISSION = "sm";
    private const string KEY_PROGRESS = "sp";
    private const string KEY_WEEK = "wsd";

    /// <summary>
    /// Stores the weekly points too, together with the start of their week, because only Load can
    /// tell whether they are needed. The start is written as ticks here, while the main document
    /// writes it as text under the same key name, so the two forms need different readers.
    /// </summary>
    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_MISSION] = document.SegmentMission.Save(),
            [KEY_PROGRESS] = document.SegmentProgress.Save(),
            [KEY_WEEK] = document.WeeklyStartDate.Ticks,
        };

    /// <summary>The week comes back only if it has ended, too: its points go on from day to day.</summary>
    public override void Load(JsonNode? node)
    {
        // With a null node the missions and the daily track are still loaded, from nothing, and
        // the week is kept by the return below.
        document.SegmentMission.Load(node.Member(KEY_MISSION));
        document.SegmentProgress.LoadDaily(node.Member(KEY_PROGRESS));
        // If the stored day and the document both have a week starting on day 1, the current
        // weekly points stay. If the document has moved on to day 8, the stored points and day 1
        // come back together.
        if (node is null || node.Ticks(KEY_WEEK) == document.WeeklyStartDate)
            return;
        document.SegmentProgress.LoadWeekly(node.Member(KEY_PROGRESS));
        // Changed along with the weekly points, so that they match the week they were earned in,
        // and only after the comparison that needs the old value.
        document.WeeklyStartDate = node.Ticks(KEY_WEEK);
    }
}

public sealed class MissionCenterSaveData : SaveDataBase
{
    private const string KEY_IS_ACTIVE = "ia";
    private const string KEY_PROGRESS_GROUP = "pgi";
    private const string KEY_MISSION_GROUP = "mgi";
    private const string KEY_MISSION = "sm";
    private const string KEY_PROGRESS = "sp";
    private const string KEY_WEEK = "wsd";
    private const string KEY_DAY = "ldrd";
    private const string KEY_EARLIER = "ed";

    private readonly EarlierDays _earlier = new();

    public override string Filename => "mission_center";
    public override int Version => 0;
    public override bool UseAutoSyncForAccount => true;

    public bool IsActive { get; set; }
    public int ProgressGroupID { get; set; }
    public int MissionGroupID { get; set; }

    /// <summary>Days in UTC.</summary>
    public DateTime WeeklyStartDate { get; set; }
    public DateTime LastDailyResetDate { get; set; }
    public SaveSegment_Mission SegmentMission { get; } = new();
    public SaveSegment_Progress SegmentProgress { get; } = new();

    public void TurnToToday()
    {
        // Goes first because it needs the date of the day being left, which the next line
        // overwrites.
        _earlier.TryTurn(LastDailyResetDate, new MissionDay(this));
        LastDailyResetDate = GameClock.Today;
    }

    public void ResetAll()
    {
        SegmentMission.Reset();
        // Loading null serves as the reset here: it clears the points and claims of both tracks.
        SegmentProgress.Load(null);
        _earlier.Load(null);
        (IsActive, ProgressGroupID, MissionGroupID, WeeklyStartDate, LastDailyResetDate) = (false, 0, 0, default, default);
    }

    protected override void OnSave(JsonObject node)
    {
        (node[KEY_IS_ACTIVE], node[KEY_PROGRESS_GROUP], node[KEY_MISSION_GROUP]) = (IsActive, ProgressGroupID, MissionGroupID);
        (node[KEY_MISSION], node[KEY_PROGRESS], node[KEY_EARLIER]) = (SegmentMission.Save(), SegmentProgress.Save(), _earlier.Save());
        // A date that was not set is left out instead of being written as a day in the year 1.
        if (WeeklyStartDate != default)
            node[KEY_WEEK] = WeeklyStartDate.ToDocumentText();
        if (LastDailyResetDate != default)
            node[KEY_DAY] = LastDailyResetDate.ToDocumentText();
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        (IsActive, ProgressGroupID, MissionGroupID) = (node.Bool(KEY_IS_ACTIVE), node.Int(KEY_PROGRESS_GROUP), node.Int(KEY_MISSION_GROUP));
        (WeeklyStartDate, LastDailyResetDate) = (node.Date(KEY_WEEK), node.Date(KEY_DAY));
        SegmentMission.Load(node.Member(KEY_MISSION));
        SegmentProgress.Load(node.Member(KEY_PROGRESS));
        _earlier.Load(node.Member(KEY_EARLIER));
    }
}

/// <summary>What is to be done and what it brings, as the popup sees it.</summary>
public sealed class MissionCenterInfo(MissionCenterSaveData saveData)
{
    /// <summary>
    /// Looked up once, when the info is made, whereas GetTrack reads ProgressGroupID on each call.
    /// After MissionGroupID changes, a new MissionCenterInfo is needed.
    /// </summary>
    public MissionCenterMissionGroup? MissionGroup { get; } = StaticsMissionCenterMission.GetGroup(saveData.MissionGroupID);

    public IReadOnlyList<MissionCenterProgressDef> GetTrack(EMissionCenterProgressionType type) =>
        StaticsMissionCenterProgress.GetTypeGroup(saveData.ProgressGroupID, type);

    public int GetPoint(EMissionCenterProgressionType type) => saveData.SegmentProgress.Of(type).Point;

    public int GetMissionProgress(int id) => saveData.SegmentMission.GetProgress(id);

    /// <summary>
    /// Completed wins over the count. For a mission that needs 3, a count of 2 is InProgress and 3
    /// or more is Completable. An id that the group does not have stays InProgress unless it is
    /// marked as completed.
    /// </summary>
    public EMissionState GetMissionState(int id) =>
        saveData.SegmentMission.IsCompleted(id) ? EMissionState.Completed
        : MissionGroup?.GetDefByID(id) is { } def && GetMissionProgress(id) >= def.CompletionCondCount ? EMissionState.Completable
        : EMissionState.InProgress;

    /// <summary>
    /// The var pattern matches whatever Of returns and is there only to name it for the later
    /// branches. For a reward at 40 points, 39 is Locked and 40 is Claimable; once claimed, it
    /// stays Claimed whatever the points.
    /// </summary>
    public EProgressRewardState GetRewardState(MissionCenterProgressDef reward) =>
        saveData.SegmentProgress.Of(reward.ProgressionTypeEnum) is var points && points.IsClaimed(reward.ID) ? EProgressRewardState.Claimed
        : points.Point >= reward.ProgressionPoint ? EProgressRewardState.Claimable
        : EProgressRewardState.Locked;

    /// <summary>Something can be taken.</summary>
    public bool HasNews =>
        (MissionGroup?.GetAllDefs().Any(def => GetMissionState(def.ID) == EMissionState.Completable) ?? false)
        || GetClaimable(EMissionCenterProgressionType.Daily).Any()
        || GetClaimable(EMissionCenterProgressionType.Weekly).Any();

    /// <summary>
    /// The filter runs while the result is being walked, so claiming its rewards changes what a
    /// second walk finds. Take a copy, such as a list, if the same rewards are needed after
    /// claiming.
    /// </summary>
    public IEnumerable<MissionCenterProgressDef> GetClaimable(EMissionCenterProgressionType type) =>
        GetTrack(type).Where(reward => GetRewardState(reward) == EProgressRewardState.Claimable);
}
