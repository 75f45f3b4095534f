/*
 * Keeps what the analytics code must remember between sessions: keys already sent, run ids,
 * counters, start times, and the zones and chapters entered. Callers get it through Loaded, which
 * can be null, then ask or mark by key or number. A change that matters reserves a save, with
 * ReserveSave for sent keys and run ids and ReserveLoosySave for the rest. OnSave writes the
 * collections to JSON, and OnLoad empties and refills them from the same keys.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Analytics;

/// <summary>What has been told already, and since when something lasts. Times are those of play: whoever is away is not waiting.</summary>
public sealed class AnalyticsHelperSaveData : SaveDataBase
{
    /// <summary>
    /// OnSave writes and OnLoad reads under these short keys. Change one, and what was saved under
    /// the old key is no longer found.
    /// </summary>
    private const string KEY_LAST_DAILY_SNAP_DATE = "dsd";
    private const string KEY_START_TIMES = "ut";
    private const string KEY_ENTERED_ZONES = "ez";
    private const string KEY_ENTERED_CHAPTERS = "ec";
    private const string KEY_LAST_CHAPTER_NO = "lc";
    private const string KEY_VALUES = "vals";
    private const string KEY_RUN_IDS = "runs";
    private const string KEY_SENT_EVENTS = "sent";

    /// <summary>
    /// Play seconds at the moment of marking, not a duration.
    /// </summary>
    private readonly Dictionary<string, long> _startTimes = [];
    private readonly Dictionary<string, long> _values = [];
    private readonly Dictionary<string, string> _runIds = [];
    private readonly HashSet<string> _sentEvents = [];
    private readonly HashSet<int> _enteredZones = [];
    private readonly HashSet<int> _enteredChapters = [];
    private string _lastDailySnapUtcDate = "";
    /// <summary>
    /// The chapter entered last, not the highest: TryMarkChapterEntered moves it up or down,
    /// SeedEntered only up.
    /// </summary>
    private int _lastChapterNo;

    /// <summary>None before the game has loaded.</summary>
    public static AnalyticsHelperSaveData? Loaded => SaveDataManager.GetData<AnalyticsHelperSaveData>();

    public override string Filename => "analyticsV61";
    public override int Version => 0;

    // ---- once only

    public bool HasSent(string key) => _sentEvents.Contains(key);

    /// <returns>It is the first time.</returns>
    public bool MarkSent(string key)
    {
        // Add gives false for a key already there, so asking and marking are one step and a repeat
        // reserves no save.
        if (!_sentEvents.Add(key))
            return false;
        ReserveSave();
        return true;
    }

    /// <summary>The same for all events of one run, also after a restart.</summary>
    public string GetRunId(string key)
    {
        if (_runIds.TryGetValue(key, out var known))
            return known;
        ReserveSave();
        return _runIds[key] = AnalyticsHelper.Ids.New();
    }

    // ---- counters

    public bool TryGetValue(string key, out long value) => _values.TryGetValue(key, out value);

    public void SetValue(string key, long value)
    {
        // An equal value costs no save. The key must exist for that: setting 0 under a missing key
        // does store it, and TryGetValue then returns true.
        if (_values.TryGetValue(key, out var known) && known == value)
            return;
        _values[key] = value;
        ReserveLoosySave();
    }

    public void AddValue(string key, long delta)
    {
        // A missing key counts as 0: adding 5 stores 5, then adding -5 stores 0 and keeps the key.
        // A delta of 0 creates nothing.
        if (delta != 0)
            SetValue(key, _values.GetValueOrDefault(key) + delta);
    }

    public void RemoveValue(string key)
    {
        if (_values.Remove(key))
            ReserveLoosySave();
    }

    // ---- how long something takes

    public bool HasStartTime(string key) => _startTimes.ContainsKey(key);

    public void MarkStartTime(string key)
    {
        // Without a play time nothing is marked and an older mark stays. With one, marking again
        // starts the count anew.
        if (!AnalyticsHelper.PlayTime.TryGetSeconds(out var now))
            return;
        _startTimes[key] = now;
        ReserveLoosySave();
    }

    /// <returns>False: nobody has marked when it began.</returns>
    public bool TryConsumeElapsedSeconds(string key, out int elapsed)
    {
        elapsed = 0;
        // When only the clock is lacking, the mark is kept, so a later call can still measure from
        // it.
        if (!_startTimes.TryGetValue(key, out var start) || !AnalyticsHelper.PlayTime.TryGetSeconds(out var now))
            return false;
        // One mark yields one duration: the next call returns false until MarkStartTime has run
        // again.
        _startTimes.Remove(key);
        ReserveLoosySave();
        // Start 100 and now 160 give 60. A now of 40 gives 0, not a negative time, and the upper
        // bound keeps the cast from overflowing.
        elapsed = (int)Math.Clamp(now - start, 0, int.MaxValue);
        return true;
    }

    // ---- where the player has been

    /// <returns>It is new.</returns>
    public bool TryMarkZoneEntered(int zoneId)
    {
        if (!_enteredZones.Add(zoneId))
            return false;
        ReserveLoosySave();
        return true;
    }

    /// <returns>It is new.</returns>
    public bool TryMarkChapterEntered(int chapterNo, out int previousChapterNo)
    {
        // Read before the field changes. With last chapter 3, a first entry into 5 gives previous
        // 3 and true; going back to 3 gives previous 5 and false, yet 3 is stored as the last.
        previousChapterNo = _lastChapterNo;
        var isNew = _enteredChapters.Add(chapterNo);
        if (isNew || chapterNo != _lastChapterNo)
        {
            _lastChapterNo = chapterNo;
            ReserveLoosySave();
        }
        return isNew;
    }

    /// <summary>Before this was kept.</summary>
    public void SeedEntered(int zoneId, int chapterNo)
    {
        var isNew = _enteredChapters.Add(chapterNo);
        if (zoneId >= 1)
            isNew |= _enteredZones.Add(zoneId);
        // With last chapter 4, seeding a new chapter 2 adds it to the set and saves, but the last
        // chapter stays 4.
        if (!isNew && chapterNo <= _lastChapterNo)
            return;
        _lastChapterNo = Math.Max(_lastChapterNo, chapterNo);
        ReserveLoosySave();
    }

    /// <returns>It is the first time today.</returns>
    public bool TryMarkDailySnap(string utcDate)
    {
        // Compared for equality, not order: a date other than the stored one counts as new and
        // replaces it.
        if (utcDate == _lastDailySnapUtcDate)
            return false;
        _lastDailySnapUtcDate = utcDate;
        ReserveLoosySave();
        return true;
    }

    // ----

    protected override void OnSave(JsonObject node)
    {
        (node[KEY_LAST_DAILY_SNAP_DATE], node[KEY_LAST_CHAPTER_NO]) = (_lastDailySnapUtcDate, _lastChapterNo);
        node[KEY_SENT_EVENTS] = new JsonArray([.. _sentEvents.Select(static key => (JsonNode)key)]);
        node[KEY_RUN_IDS] = new JsonObject(_runIds.Select(static run => KeyValuePair.Create(run.Key, (JsonNode?)run.Value)));
        node[KEY_START_TIMES] = ToNode(_startTimes);
        node[KEY_VALUES] = ToNode(_values);
        node[KEY_ENTERED_ZONES] = new JsonArray([.. _enteredZones.Select(static zone => (JsonNode)zone)]);
        node[KEY_ENTERED_CHAPTERS] = new JsonArray([.. _enteredChapters.Select(static chapter => (JsonNode)chapter)]);
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        (_lastDailySnapUtcDate, _lastChapterNo) = (node.Text(KEY_LAST_DAILY_SNAP_DATE), node.Int(KEY_LAST_CHAPTER_NO));
        Read(_startTimes, node, KEY_START_TIMES, static value => value.AsLong());
        Read(_values, node, KEY_VALUES, static value => value.AsLong());
        Read(_runIds, node, KEY_RUN_IDS, static value => value.AsText());
        Read(_sentEvents, node, KEY_SENT_EVENTS, static value => value.AsText());
        Read(_enteredZones, node, KEY_ENTERED_ZONES, static value => value.AsInt());
        Read(_enteredChapters, node, KEY_ENTERED_CHAPTERS, static value => value.AsInt());
    }

    private static JsonObject ToNode(Dictionary<string, long> values) =>
        new(values.Select(static one => KeyValuePair.Create(one.Key, (JsonNode?)one.Value)));

    private static void Read<T>(Dictionary<string, T> values, JsonObject? node, string key, Func<JsonNode?, T> read)
    {
        // Emptied first, so that loading replaces what is in memory and does not mix with it. A
        // member that is no JSON object leaves the dictionary empty.
        values.Clear();
        foreach (var (name, value) in node.Member(key) as JsonObject ?? [])
            values[name] = read(value);
    }

    private static void Read<T>(HashSet<T> values, JsonObject? node, string key, Func<JsonNode?, T> read)
    {
        values.Clear();
        values.UnionWith(node.Array(key).Select(read));
    }
}
