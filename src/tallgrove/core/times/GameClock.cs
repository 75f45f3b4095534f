using System.Text.Json.Nodes;

namespace Tallgrove.Core;

/// <summary>
/// The one answer to what day it is and how much time has gone. The system's clock may be wrong for a moment, or set on purpose: that takes
/// nothing from the player for good and pays nothing twice. What stands until a date that others have set (an event, a season) asks
/// <see cref="DateTimeHelper.UtcNow"/>.
/// </summary>
public static class GameClock
{
    private const int REMEMBERED_DAYS = 100;
    private const int REMEMBERED_STEPS = 20;
    private const long LONGEST_STEP = TimeSpan.TicksPerDay * 365 * 100;
    private const string KEY_LAST = "ls";
    private const string KEY_STEPS_BACK = "sb";
    private const string KEY_DAYS = "ds";
    private const string KEY_DATE = "d";
    private const string KEY_COUNTS_AS = "c";

    /// <summary>
    /// In the order in which they came. A date that came only because the clock was set back is the day before it once more.
    /// </summary>
    private static readonly List<(DateTime Date, DateTime CountsAs)> s_days = [];

    /// <summary>By how much the system's clock was set back each time, as long as it has not leapt ahead as far again.</summary>
    private static readonly List<TimeSpan> s_stepsBack = [];

    private static DateTime s_last;
    private static TimeSpan s_ahead; // the sum of the steps

    static GameClock() => Restart.Register(() => Load(null));

    /// <summary>
    /// For all that takes time: what begins on this clock ends on it. It never goes back, and time that has gone once does not go again
    /// when a clock that was set back is put right. It can be ahead of the date: show how long something still takes, never when it ends.
    /// </summary>
    public static DateTime Now => Look() + s_ahead;

    /// <summary>As <see cref="Now"/>, where the player is: for what he may do until his own midnight.</summary>
    public static DateTime LocalNow => Now.ToLocalTime();

    /// <summary>The day in UTC that counts now, for what the player gets or may do once a day. Keep it with what was done.</summary>
    public static DateTime Today
    {
        get
        {
            Look();
            return s_days[Find(s_last.Date)].CountsAs;
        }
    }

    /// <summary>When the next day begins, for countdowns.</summary>
    public static DateTime DayEndsAtUtc => DateTimeHelper.UtcNow.Date.AddDays(1);

    /// <summary>
    /// Whether a day has begun that the player has not had yet when that one counted. Each day is new once, however the clock is set.
    /// </summary>
    public static bool IsNewDay(DateTime since) => since.Date != Today && Order(since.Date) < Order(Today);

    /// <summary>Seconds on <see cref="Now"/>; 0 for what another clock has put into the future.</summary>
    public static double SecondsSince(DateTime start) => Math.Max((Now - start).TotalSeconds, 0);

    /// <summary>
    /// For what was bought or given for some days, from its date in UTC; zero when it is over. Ask each time and keep the date:
    /// when a wrong clock is put right, it stands again.
    /// </summary>
    public static TimeSpan TimeLeft(DateTime startUtc, TimeSpan length)
    {
        var left = startUtc - DateTimeHelper.UtcNow + length;
        return left <= TimeSpan.Zero ? TimeSpan.Zero
            : left < length ? left
            : length;
    }

    internal static JsonObject Save()
    {
        Look();
        return new JsonObject
        {
            [KEY_LAST] = s_last.Ticks,
            [KEY_STEPS_BACK] = new JsonArray([.. s_stepsBack.Select(static step => (JsonNode)step.Ticks)]),
            [KEY_DAYS] = new JsonArray([
                .. s_days.Select(static day => new JsonObject { [KEY_DATE] = day.Date.Ticks, [KEY_COUNTS_AS] = day.CountsAs.Ticks }),
            ]),
        };
    }

    internal static void Load(JsonNode? node)
    {
        s_last = Utc(node, KEY_LAST);
        s_stepsBack.Clear();
        foreach (var step in node.Array(KEY_STEPS_BACK))
            s_stepsBack.Add(TimeSpan.FromTicks(Math.Clamp(step.AsLong(), 0, LONGEST_STEP)));
        SumUp();
        s_days.Clear();
        foreach (var day in node.Array(KEY_DAYS))
            s_days.Add((Utc(day, KEY_DATE).Date, Utc(day, KEY_COUNTS_AS).Date));
        if (s_days.Count == 0 || Find(s_last.Date) >= 0)
            return;
        s_days.Clear(); // nobody could say what day it is
        Add(s_last.Date, isBack: false);
    }

    private static DateTime Utc(JsonNode? node, string key) => DateTime.SpecifyKind(node.Ticks(key), DateTimeKind.Utc);

    /// <summary>What the system's clock says, after taking in how it has moved.</summary>
    private static DateTime Look()
    {
        var now = DateTimeHelper.UtcNow;
        if (now == s_last)
            return now;
        if (now < s_last)
            StepBack(s_last - now);
        else
            MakeUp(now - s_last);
        if (s_days.Count == 0 || now.Date != s_last.Date && Find(now.Date) < 0)
            Add(now.Date, isBack: now < s_last);
        return s_last = now;
    }

    private static void StepBack(TimeSpan by)
    {
        s_stepsBack.Add(by);
        if (s_stepsBack.Count > REMEMBERED_STEPS)
        {
            s_stepsBack[1] += s_stepsBack[0];
            s_stepsBack.RemoveAt(0);
        }
        SumUp();
    }

    /// <summary>A leap as long as a step back puts the clock right: only what it leaps beyond that has gone by.</summary>
    private static void MakeUp(TimeSpan leap)
    {
        var count = s_stepsBack.Count;
        for (; s_stepsBack.Count > 0 && s_stepsBack[^1] <= leap; s_stepsBack.RemoveAt(s_stepsBack.Count - 1))
            leap -= s_stepsBack[^1];
        if (count != s_stepsBack.Count)
            SumUp();
    }

    private static void SumUp()
    {
        s_ahead = default;
        foreach (var step in s_stepsBack)
            s_ahead += step;
    }

    private static void Add(DateTime date, bool isBack)
    {
        s_days.Add((date, isBack && Find(s_last.Date) is >= 0 and var last ? s_days[last].CountsAs : date));
        if (s_days.Count > REMEMBERED_DAYS)
            s_days.RemoveAt(0);
    }

    private static int Find(DateTime date)
    {
        for (var i = s_days.Count - 1; i >= 0; i--)
            if (s_days[i].Date == date)
                return i;
        return -1;
    }

    /// <summary>-1 for one of long ago.</summary>
    private static int Order(DateTime date) => Find(date) is >= 0 and var at ? Find(s_days[at].CountsAs) : -1;
}

public sealed class GameClockSaveData : SaveDataBase
{
    private const string KEY_CLOCK = "gc";

    public override string Filename => "game_clock";
    public override int Version => 0;
    public override bool UseAutoSyncForAccount => true;

    protected override void OnSave(JsonObject node) => node[KEY_CLOCK] = GameClock.Save();

    protected override void OnLoad(JsonObject? node, int loadedVersion) => GameClock.Load(node.Member(KEY_CLOCK));
}
