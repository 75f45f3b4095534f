/*
 * Keeps the state of ally tagging between sessions. Callers talk to AllyTagSaveData, which
 * forwards to two segments: one for the tag, trial and cooltime, one for the daily video count.
 * The setters change memory only; OnSave later gathers the JSON of both segments. OnLoad replaces
 * both, either from that JSON or, when there is none or its version is below 1, from an older file
 * and Preferences keys. Unset times and ally IDs are -1, so that 0 remains a real value.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Allies;

/// <summary>Whom the player becomes, and how far the tag or its cooltime has run.</summary>
public sealed class AllyTagPlaySaveSegment : SaveSegment
{
    /// <summary>
    /// These short keys are the saved format. Renaming one makes Load miss the stored value and
    /// fall back to its default.
    /// </summary>
    private const string TAG_COUNT_KEY = "tc";
    private const string CURR_TAG_ALLY_ID_KEY = "ctai";
    private const string TAGGING_TIME_KEY = "tt";
    private const string IS_ALLY_TRIAL_KEY = "iat";
    private const string TRIAL_TAG_DURATION_KEY = "ttd";
    private const string COOL_TIME_KEY = "ct";
    private const string COOL_TIME_SAVED_AT_KEY = "ctt";
    private const string COOL_TIME_ALLY_ID_KEY = "cta";
    private const string NORMAL_TAGGING_TIME_KEY = "ntt";

    private const string BACKWARD_COMPATIBLE_TAG_COUNT_KEY = "tc_key";
    private const string BACKWARD_COMPATIBLE_CURR_TAG_ALLY_ID_KEY = "ctai_key";

    /// <summary>Begun by the player; trials do not count.</summary>
    public int TagCount { get; private set; }
    /// <summary>
    /// Stays -1 until an ally is set, and falls back to -1 when the key is missing.
    /// </summary>
    public int TagReadyAllyID { get; private set; } = -1;

    /// <summary>Seconds that the trial has run; -1 when there is none, as in all that follow.</summary>
    public float TaggingTime { get; private set; } = -1;
    public bool IsAllyTrial { get; private set; }
    public float TrialTagDuration { get; private set; } = -1;

    /// <summary>Seconds that were left at <see cref="CoolTimeSavedAtTicks"/>.</summary>
    public float CoolTime { get; private set; } = -1;
    /// <summary>
    /// Ticks of GameClock.Now, 100 nanoseconds each; 0 when no cooltime is stored.
    /// </summary>
    public long CoolTimeSavedAtTicks { get; private set; }
    public int CoolTimeAllyID { get; private set; } = -1;
    public float NormalTaggingTime { get; private set; } = -1;

    public AllyTagPlaySaveSegment() { }

    /// <summary>
    /// With isBackwardCompatible the node is ignored, because the older values of this segment lie
    /// in Preferences and not in the old file.
    /// </summary>
    public AllyTagPlaySaveSegment(JsonNode? node, bool isBackwardCompatible)
    {
        if (isBackwardCompatible)
            LoadBackwardCompatible();
        else
            Load(node);
    }

    public override JsonNode Save() =>
        new JsonObject
        {
            [TAG_COUNT_KEY] = TagCount,
            [CURR_TAG_ALLY_ID_KEY] = TagReadyAllyID,
            [TAGGING_TIME_KEY] = TaggingTime,
            [IS_ALLY_TRIAL_KEY] = IsAllyTrial,
            [TRIAL_TAG_DURATION_KEY] = TrialTagDuration,
            [COOL_TIME_KEY] = CoolTime,
            [COOL_TIME_SAVED_AT_KEY] = CoolTimeSavedAtTicks,
            [COOL_TIME_ALLY_ID_KEY] = CoolTimeAllyID,
            [NORMAL_TAGGING_TIME_KEY] = NormalTaggingTime,
        };

    public override void Load(JsonNode? node)
    {
        // Without a node the initial values stand, which is the state of a player who has never
        // tagged.
        if (node is null)
            return;
        TagCount = node.Int(TAG_COUNT_KEY);
        // The explicit -1 matters for saves that lack the key: a fallback of 0 would read as an
        // ally ID or as a time that has run out.
        TagReadyAllyID = node.Int(CURR_TAG_ALLY_ID_KEY, -1);
        TaggingTime = node.Float(TAGGING_TIME_KEY, -1);
        IsAllyTrial = node.Bool(IS_ALLY_TRIAL_KEY);
        TrialTagDuration = node.Float(TRIAL_TAG_DURATION_KEY, -1);
        CoolTime = node.Float(COOL_TIME_KEY, -1);
        CoolTimeSavedAtTicks = node.Long(COOL_TIME_SAVED_AT_KEY);
        CoolTimeAllyID = node.Int(COOL_TIME_ALLY_ID_KEY, -1);
        NormalTaggingTime = node.Float(NORMAL_TAGGING_TIME_KEY, -1);
    }

    /// <summary>
    /// Carries over only the tag count and the chosen ally; the other values keep their defaults.
    /// The keys are deleted after being read, so this works once and the order must stay.
    /// </summary>
    private void LoadBackwardCompatible()
    {
        TagCount = Preferences.GetInt(BACKWARD_COMPATIBLE_TAG_COUNT_KEY);
        TagReadyAllyID = Preferences.GetInt(BACKWARD_COMPATIBLE_CURR_TAG_ALLY_ID_KEY, -1);
        Preferences.Delete(BACKWARD_COMPATIBLE_TAG_COUNT_KEY);
        Preferences.Delete(BACKWARD_COMPATIBLE_CURR_TAG_ALLY_ID_KEY);
    }

    public void AddTagCount() => TagCount++;

    public void SetTagReadyAllyID(int allyID) => TagReadyAllyID = allyID;

    public void SetTaggingTime(float seconds) => TaggingTime = seconds;

    public void ClearTaggingTime() => TaggingTime = -1;

    public void SetIsAllyTrial(bool isTrial) => IsAllyTrial = isTrial;

    public void SetTrialTagDuration(float seconds) => TrialTagDuration = seconds;

    public void ClearTrialTagDuration() => TrialTagDuration = -1;

    /// <summary>
    /// Stores the seconds together with the moment, so that time spent outside the game can be
    /// counted. With 120 set and 50 seconds gone since, 70 are left. The ally is not touched and
    /// needs SetCoolTimeAllyID.
    /// </summary>
    public void SetCoolTime(float seconds) => (CoolTime, CoolTimeSavedAtTicks) = (seconds, GameClock.Now.Ticks);

    public void SetCoolTimeAllyID(int allyID) => CoolTimeAllyID = allyID;

    /// <summary>
    /// Clears the ally along with the time, unlike SetCoolTime, so that no ID is left pointing at a
    /// cooltime that is over.
    /// </summary>
    public void ClearCoolTime() => (CoolTimeSavedAtTicks, CoolTime, CoolTimeAllyID) = (0, -1, -1);

    public void SetNormalTaggingTime(float seconds) => NormalTaggingTime = seconds;

    public void ClearNormalTaggingTime() => NormalTaggingTime = -1;
}

/// <summary>How many videos have ended a cooltime today.</summary>
public sealed class AllyTagRVSaveSegment : SaveSegment
{
    private const string KEY_RV_COUNT = "key_atm_rc";
    private const string KEY_LAST_RV_DATE = "key_atm_lrd";
    private const string OLD_DATE_FORMAT = "yyyy/MM/dd HH:mm:ss";

    public int DailyRVCount
    {
        // The reset at midnight happens on reading: a count of 3 from yesterday reads as 0 today,
        // though the field still holds 3. The test is "later than", not "different from", so a
        // clock set back a day keeps the count.
        get => GameClock.LocalNow.Date > LastDailyRVDate.Date ? 0 : field;
        private set;
    }

    /// <summary>
    /// Compared with GameClock.LocalNow, so it has to be given in local time.
    /// </summary>
    public DateTime LastDailyRVDate { get; private set; }

    public AllyTagRVSaveSegment() { }

    public AllyTagRVSaveSegment(JsonNode? node, bool isBackwardCompatible)
    {
        if (isBackwardCompatible)
            LoadBackwardCompatible(node);
        else
            Load(node);
    }

    /// <summary>
    /// Saves through the getter, so a count from an earlier day is written as 0.
    /// </summary>
    public override JsonNode Save() => new JsonObject { [KEY_RV_COUNT] = DailyRVCount, [KEY_LAST_RV_DATE] = LastDailyRVDate.Ticks };

    public override void Load(JsonNode? node)
    {
        if (node is null)
            return;
        DailyRVCount = node.Int(KEY_RV_COUNT);
        // The DateTime constructor throws on ticks out of range, hence the clamp. A stored -5
        // becomes 0, the year 1, and the count then reads as 0.
        LastDailyRVDate = new DateTime(Math.Clamp(node.Long(KEY_LAST_RV_DATE), 0, DateTime.MaxValue.Ticks));
    }

    /// <summary>
    /// The old format kept both values as text, so they are parsed here and not read as numbers.
    /// </summary>
    private void LoadBackwardCompatible(JsonNode? node)
    {
        DailyRVCount = node.Text(KEY_RV_COUNT).IntValue();
        LastDailyRVDate = node.Text(KEY_LAST_RV_DATE).ToDateTime(OLD_DATE_FORMAT);
    }

    public void SetDailyRVCount(int count) => DailyRVCount = count;

    /// <summary>
    /// Moving the date to today makes the stored count valid again. Read DailyRVCount before this
    /// call: with 3 left from yesterday, reading it afterwards would give 3 and not 0.
    /// </summary>
    public void SetLastDailyRVDate(DateTime date) => LastDailyRVDate = date;
}

public sealed class AllyTagSaveData : SaveDataBase
{
    private const string KEY_RV_SAVE_SEGMENT = "rsst";
    private const string KEY_PLAY_SAVE_SEGMENT = "psst";
    private const string BACKWARD_COMPATIBLE_FILE_NAME = "AllyTag";

    /// <summary>
    /// Never null, so the forwarding members below can be used before anything has been loaded.
    /// </summary>
    private AllyTagRVSaveSegment _rvSaveSegment = new();
    private AllyTagPlaySaveSegment _playSaveSegment = new();

    public override string Filename => "allytag";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    public int TagCount => _playSaveSegment.TagCount;
    public int TagReadyAllyID => _playSaveSegment.TagReadyAllyID;
    public float TaggingTime => _playSaveSegment.TaggingTime;
    public bool IsAllyTrial => _playSaveSegment.IsAllyTrial;
    public float TrialTagDuration => _playSaveSegment.TrialTagDuration;
    public float CoolTime => _playSaveSegment.CoolTime;
    public long CoolTimeSavedAtTicks => _playSaveSegment.CoolTimeSavedAtTicks;
    public int CoolTimeAllyID => _playSaveSegment.CoolTimeAllyID;
    public float NormalTaggingTime => _playSaveSegment.NormalTaggingTime;
    public int DailyRVCount => _rvSaveSegment.DailyRVCount;
    public DateTime LastDailyRVDate => _rvSaveSegment.LastDailyRVDate;

    public void AddTagCount() => _playSaveSegment.AddTagCount();

    public void SetTagReadyAllyID(int allyID) => _playSaveSegment.SetTagReadyAllyID(allyID);

    public void SetTaggingTime(float seconds) => _playSaveSegment.SetTaggingTime(seconds);

    public void ClearTaggingTime() => _playSaveSegment.ClearTaggingTime();

    public void SetIsAllyTrial(bool isTrial) => _playSaveSegment.SetIsAllyTrial(isTrial);

    public void SetTrialTagDuration(float seconds) => _playSaveSegment.SetTrialTagDuration(seconds);

    public void ClearTrialTagDuration() => _playSaveSegment.ClearTrialTagDuration();

    public void SetCoolTime(float seconds) => _playSaveSegment.SetCoolTime(seconds);

    public void SetCoolTimeAllyID(int allyID) => _playSaveSegment.SetCoolTimeAllyID(allyID);

    public void ClearCoolTime() => _playSaveSegment.ClearCoolTime();

    public void SetNormalTaggingTime(float seconds) => _playSaveSegment.SetNormalTaggingTime(seconds);

    public void ClearNormalTaggingTime() => _playSaveSegment.ClearNormalTaggingTime();

    public void SetDailyRVCount(int count) => _rvSaveSegment.SetDailyRVCount(count);

    public void SetLastDailyRVDate(DateTime date) => _rvSaveSegment.SetLastDailyRVDate(date);

    protected override void OnSave(JsonObject node)
    {
        node[KEY_RV_SAVE_SEGMENT] = _rvSaveSegment.Save();
        node[KEY_PLAY_SAVE_SEGMENT] = _playSaveSegment.Save();
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // A missing node is treated like a version below 1: in both cases an older save may still
        // exist.
        if (node is null || loadedVersion < 1)
            LoadBackwardCompatible();
        else
        {
            // Fresh segments are built instead of loading into the present ones, since Load leaves
            // values alone when its node is null and old state would otherwise survive.
            _rvSaveSegment = new(node.Member(KEY_RV_SAVE_SEGMENT), false);
            _playSaveSegment = new(node.Member(KEY_PLAY_SAVE_SEGMENT), false);
        }
    }

    private void LoadBackwardCompatible()
    {
        var old = SaveDataJsonReader.ReadOldFile(BACKWARD_COMPATIBLE_FILE_NAME, "AllyTagSaveData - LoadBackwardCompatible");
        // The old file decides for both segments: without it, both start empty and the Preferences
        // keys are not looked at.
        _rvSaveSegment = old is null ? new() : new(old, true);
        _playSaveSegment = old is null ? new() : new(old, true);
    }
}
