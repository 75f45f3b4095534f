/*
 * Measures play time and counts sessions, and keeps both in a JSON file through SessionData.
 * Initialize loads the file and begins a session; Tick then adds whole seconds, notices a long gap
 * or a new day, and saves now and then. Pause and Resume keep time away out of the count, and Quit
 * notes the end. Two kinds of session run side by side: StartSession serves the shorter timeout,
 * RefreshGaSession the longer one. Time.Real measures the play, while UTC time measures gaps and
 * dates.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace Tallgrove.Analytics;

/// <summary>What is known of the player's sessions. Durations are seconds of play; times are UTC.</summary>
internal sealed class SessionData
{
    /// <summary>
    /// Loaded again from the file and not renewed by StartSession, so it outlives a single session.
    /// </summary>
    public string SessionId = Guid.NewGuid().ToString();
    public string CurrentDate = "";
    public DateTime SessionStartTime;
    public DateTime LastSessionEndTime;
    public DateTime GaLastActiveTime;
    public TimeSpan ElapsedTime;
    public TimeSpan TodayPlayTime;
    public TimeSpan TotalPlayTime;
    public TimeSpan UserTotalPlayTime;
    public TimeSpan LastSessionPlayTime;
    /// <summary>
    /// Sessions of the current day: Initialize sets it back to 0 when the stored date is not
    /// today's.
    /// </summary>
    public int SessionCount;
    public int GaSessionNumber;
    public long GaSessionId;

    /// <summary>
    /// With no file there is nothing to read, and the first session starts from zeros and a new id.
    /// </summary>
    public static SessionData Load(JsonNode? node) =>
        node is null
            ? new()
            : new()
            {
                SessionId = node.Text("sessionId", Guid.NewGuid().ToString()),
                CurrentDate = node.Text("currentDate"),
                SessionStartTime = node.Date("sessionStartTime"),
                LastSessionEndTime = node.Date("lastSessionEndTime"),
                GaLastActiveTime = node.Date("gaLastActiveTime"),
                ElapsedTime = Duration(node, "elapsedTime"),
                TodayPlayTime = Duration(node, "todayPlayTime"),
                TotalPlayTime = Duration(node, "totalPlayTime"),
                UserTotalPlayTime = Duration(node, "userTotalPlayTime"),
                LastSessionPlayTime = Duration(node, "lastSessionPlayTime"),
                SessionCount = node.Int("sessionCount"),
                GaSessionNumber = node.Int("gaSessionNumber"),
                GaSessionId = node.Long("gaSessionId"),
            };

    /// <summary>
    /// The keys must match those in Load: one that differs would be read as missing, and its count
    /// would begin again.
    /// </summary>
    public JsonObject Save() =>
        new()
        {
            ["sessionStartTime"] = SessionStartTime.ToDocumentText(),
            ["elapsedTime"] = Text(ElapsedTime),
            ["sessionCount"] = SessionCount,
            ["sessionId"] = SessionId,
            ["todayPlayTime"] = Text(TodayPlayTime),
            ["totalPlayTime"] = Text(TotalPlayTime),
            ["userTotalPlayTime"] = Text(UserTotalPlayTime),
            ["currentDate"] = CurrentDate,
            ["lastSessionEndTime"] = LastSessionEndTime.ToDocumentText(),
            ["lastSessionPlayTime"] = Text(LastSessionPlayTime),
            ["gaSessionId"] = GaSessionId,
            ["gaSessionNumber"] = GaSessionNumber,
            ["gaLastActiveTime"] = GaLastActiveTime.ToDocumentText(),
        };

    /// <summary>
    /// The constant format, which Duration parses exactly: an hour and five minutes is "01:05:00".
    /// </summary>
    private static string Text(TimeSpan duration) => duration.ToString("c", CultureInfo.InvariantCulture);

    /// <summary>What cannot be read counts from 0, and costs nothing else.</summary>
    private static TimeSpan Duration(JsonNode node, string key) =>
        TimeSpan.TryParseExact(node.Text(key), "c", CultureInfo.InvariantCulture, out var duration) && duration > TimeSpan.Zero
            ? duration
            : TimeSpan.Zero;
}

/// <summary>
/// How long and how often the game is played. A session ends with five minutes away; another count, for the makers' log, with thirty.
/// Before <see cref="Initialize"/> all answers are 0.
/// </summary>
public static class SessionTimeTracker
{
    private const double SessionTimeoutMinutes = 5;
    private const double GaSessionTimeoutMinutes = 30;
    private const double SECONDS_BETWEEN_SAVES = 10;

    private static readonly InfoFile s_file = new("session_data.json");
    /// <summary>
    /// Answers the getters before Initialize and is never written to.
    /// </summary>
    private static readonly SessionData s_none = new();
    private static SessionData? s_data;
    /// <summary>
    /// UTC time of the last tick that counted. Resume leaves it alone, so that the next Tick sees
    /// how long the player was away.
    /// </summary>
    private static DateTime s_lastTick;
    /// <summary>
    /// The point on Time.Real up to which play has been counted.
    /// </summary>
    private static double s_counted;
    private static double s_saved;
    private static bool s_isPaused;

    /// <summary>On the main thread.</summary>
    public static event Action? OnSessionStarted;

    /// <summary>
    /// Listeners are dropped as well, so they have to subscribe again after a restart.
    /// </summary>
    static SessionTimeTracker() =>
        Restart.Register(() =>
        {
            (s_data, s_isPaused, OnSessionStarted) = (null, false, null);
            (s_lastTick, s_counted, s_saved) = (default, 0, 0);
        });

    private static SessionData Data => s_data ?? s_none;
    private static string Today => Time.UtcNow.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    public static int GetSessionCount() => Data.SessionCount;

    public static double GetTotalPlayTimeSeconds() => Data.TotalPlayTime.TotalSeconds;

    public static double GetUserTotalPlayTimeSeconds() => Data.UserTotalPlayTime.TotalSeconds;

    public static double GetTodayPlayTimeSeconds() => Data.TodayPlayTime.TotalSeconds;

    public static DateTime GetSessionStartTimeDateTime() => Data.SessionStartTime;

    /// <summary>
    /// Asks s_data and not Data, because s_none carries a random id of its own that must not be
    /// given out.
    /// </summary>
    public static string GetSessionId() => s_data?.SessionId ?? "";

    public static string GetGaSessionId() => Data.GaSessionId > 0 ? Data.GaSessionId.ToString(CultureInfo.InvariantCulture) : "";

    public static int GetGaSessionNumber() => Data.GaSessionNumber;

    public static double GetElapsedTimeSeconds() => Data.ElapsedTime.TotalSeconds;

    public static double GetLastSessionPlayTimeSeconds() => Data.LastSessionPlayTime.TotalSeconds;

    public static void Initialize()
    {
        if (s_data is not null)
            return;
        s_data = SessionData.Load(s_file.Load());
        // Has to come before StartSession, which adds one: the first session of a day is then
        // number 1.
        if (s_data.CurrentDate != Today)
            (s_data.CurrentDate, s_data.TodayPlayTime, s_data.SessionCount) = (Today, TimeSpan.Zero, 0);
        // A launch begins a session however short the break was. The play time loaded from the
        // file becomes that of the last session.
        StartSession(s_data);
        // Compares with the last active time from the file, so a quick relaunch goes on with the
        // same longer session.
        RefreshGaSession(s_data);
        (s_lastTick, s_counted) = (Time.UtcNow, Time.Real);
        Save();
    }

    /// <summary>Every frame; it counts whole seconds.</summary>
    internal static void Tick()
    {
        if (s_data is null || s_isPaused || Time.Real - s_counted < 1)
            return;
        var now = Time.UtcNow;
        // The gap counts in both directions, so a clock set back by more than five minutes starts
        // a session too. This also catches a long pause, at the first counted second after Resume.
        if ((now - s_lastTick).Duration().TotalMinutes > SessionTimeoutMinutes)
        {
            StartSession(s_data);
            // Leaves one second to count, whatever the length of the gap.
            s_counted = Time.Real - 1; // the machine slept, and so did the player
        }
        // Comes before the adding, so the seconds of this tick go to the new day.
        if (now.Date != s_lastTick.Date)
            (s_data.CurrentDate, s_data.TodayPlayTime) = (Today, TimeSpan.Zero);
        // Fractions are carried over: at 12.7 with 10.0 counted, 2 seconds are added, s_counted
        // becomes 12.0 and 0.7 waits for the next round.
        var played = TimeSpan.FromSeconds(Math.Floor(Time.Real - s_counted));
        s_counted += played.TotalSeconds;
        s_data.ElapsedTime += played;
        s_data.TodayPlayTime += played;
        s_data.TotalPlayTime += played;
        s_data.UserTotalPlayTime += played;
        s_data.GaLastActiveTime = s_lastTick = now;
        if (Time.Real - s_saved >= SECONDS_BETWEEN_SAVES)
            Save();
    }

    public static void Pause()
    {
        if (s_data is null)
            return;
        // Stops Tick. The save follows at once, without waiting for the ten seconds.
        s_isPaused = true;
        s_data.GaLastActiveTime = Time.UtcNow;
        Save();
    }

    public static void Resume()
    {
        if (s_data is null)
            return;
        // Judged here, while GaLastActiveTime still holds the moment of the pause; the next Tick
        // that counts overwrites it. Moving s_counted up to now keeps the pause out of the play
        // time.
        RefreshGaSession(s_data);
        (s_isPaused, s_counted) = (false, Time.Real);
    }

    public static void Quit()
    {
        if (s_data is null)
            return;
        s_data.LastSessionEndTime = s_data.GaLastActiveTime = Time.UtcNow;
        Save();
    }

    /// <summary>
    /// The right side of the assignment is read in full first, so the old elapsed time is handed on
    /// before it becomes zero. Listeners are told last and find the new session in place.
    /// </summary>
    private static void StartSession(SessionData data)
    {
        (data.LastSessionPlayTime, data.ElapsedTime, data.SessionStartTime) = (data.ElapsedTime, TimeSpan.Zero, Time.UtcNow);
        data.SessionCount++;
        Guard.TellAll(OnSessionStarted);
    }

    private static void RefreshGaSession(SessionData data)
    {
        var now = Time.UtcNow;
        // An id below 1 means there was none yet. After 31 minutes away the number goes up and the
        // id becomes the new start in Unix seconds; after 12 both stay.
        if (data.GaSessionId < 1 || (now - data.GaLastActiveTime).TotalMinutes > GaSessionTimeoutMinutes)
        {
            data.GaSessionId = new DateTimeOffset(now).ToUnixTimeSeconds();
            data.GaSessionNumber++;
        }
        data.GaLastActiveTime = now;
    }

    private static void Save()
    {
        // Set before the writing, so that a file that cannot be written is tried again after ten
        // seconds and not with each tick. Callers make sure that s_data is there.
        s_saved = Time.Real;
        s_file.Save(s_data!.Save());
    }
}
