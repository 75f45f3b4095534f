/*
 * Runs a loop that waits out the interval of the next advert, raises IsIntervalOver and stands
 * until MoveNextInterval lowers it. Init must have returned true before StartUpdate: it reads the
 * saved day and progress, groups the DISWPData rows and puts the day's rows into s_today, which
 * the loop uses without a check. Each finished turn raises Progress, writes the file and looks
 * whether a new day has begun. DISManager polls the flag and has the advert shown; here only time
 * and counts are kept.
 */
using System.Collections;
using System.Globalization;
using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.Ads;

/// <summary>
/// Says when the next advert is due: the more days and the more adverts today, the other the waits. It waits on until somebody
/// reports that the advert has been shown.
/// </summary>
public static class DynamicIntervalManager
{
    private const string FILE_NAME = "cv_ft_di";
    private const string KEY_LAST_DATE = "ld";
    private const string KEY_DAYS = "ds";
    private const string KEY_PROGRESS = "nv";
    private const string DATE_FORMAT = "yyyy/MM/dd HH:mm:ss";
    private const string WAITING_LINE = "DI_WAIT";
    private const int DEFAULT_GROUP = 1;
    private const double STEP = 0.25;

    private static readonly LogClassPrinter _log = new("FT.DISWP.IntervalManager", "#a0522d");
    /// <summary>
    /// Ordered, so that the first entry is the group of the first table row, the one TryLoadToday
    /// falls back on.
    /// </summary>
    private static readonly OrderedDictionary<int, StaticsGroupData> s_groups = [];

    private static StaticsDayData? s_today;
    private static Routine? s_update;
    /// <summary>
    /// In Time.Real, unlike the waits themselves, which run on Time.Now.
    /// </summary>
    private static double s_resetAt;

    public static bool IsInited { get; private set; }
    public static int GroupId { get; private set; }
    public static DateTime LastDate { get; private set; }

    /// <summary>On so many days the game was played, and so many adverts came today.</summary>
    public static int Days { get; private set; }
    public static int Progress { get; private set; }

    /// <summary>Holds the next advert back, not the time.</summary>
    public static bool Paused { get; set; }
    public static bool IsIntervalOver { get; private set; }
    public static IntervalData? CurrentIntervalData { get; private set; }
    public static bool IsOnUpdating => s_update is { IsOver: false };
    public static IStaticDayData? TodayData => s_today;

    private static DateTime Today => Time.LocalNow.Date;

    static DynamicIntervalManager()
    {
        Reset();
        Restart.Register(Reset);
    }

    private static void Reset()
    {
        s_groups.Clear();
        (s_today, s_update, s_resetAt, CurrentIntervalData) = (null, null, 0, null);
        (IsInited, GroupId, LastDate, Days, Progress, Paused, IsIntervalOver) = (false, DEFAULT_GROUP, default, 0, 0, false, false);
    }

    /// <param name="useDebugLogScreen">Developers see how long it still takes.</param>
    public static bool Init(bool useDebugLogScreen)
    {
        // Set before the test, so a later call can still switch the screen although the rest is
        // done only once.
        ScreenLogPrinter.Instance.UseDebugLogScreen = useDebugLogScreen;
        if (IsInited)
            return true;
        // Must precede TryLoadToday, which looks up the rows by Days.
        Read();
        foreach (var row in DataBase.GetValues<DISWPData>())
        {
            if (!s_groups.TryGetValue(row.group, out var group))
                s_groups[row.group] = group = new StaticsGroupData(row.group);
            group.AddData(row);
        }
        GroupId = ReadGroupId();
        IsInited = TryLoadToday();
        return IsInited;
    }

    /// <summary>
    /// A remote value of 0 counts as not set and gives group 1.
    /// </summary>
    private static int ReadGroupId() => RemoteConfig.DISWP_G_ID.RemoteConfigAsInt() is not 0 and var id ? id : DEFAULT_GROUP;

    /// <summary>
    /// On failure s_today stays as it was, so a running loop keeps the rows it had.
    /// </summary>
    private static bool TryLoadToday()
    {
        if (!s_groups.TryGetValue(GroupId, out var group))
        {
            group = s_groups.Count > 0 ? s_groups.GetAt(0).Value : null;
            _log.Log(nameof(TryLoadToday), $"There is no group {GroupId}, the first one counts.");
        }
        if (group?.GetData(Days) is not { } today)
        {
            _log.Error(nameof(TryLoadToday), $"DISWPData has no rows for day {Days}: no adverts come between.");
            return false;
        }
        s_today = today;
        return true;
    }

    public static void StartUpdate()
    {
        if (IsOnUpdating)
            return;
        // The day may have changed since Init or since the last stop.
        RefreshToday();
        s_update = App.Coroutine(Co_Update());
    }

    public static void StopUpdate()
    {
        // With the flag down, the next start waits a whole interval again. Progress is untouched:
        // an advert that was due but not reported does not count.
        App.ReleaseCoroutine(ref s_update);
        (IsIntervalOver, Paused) = (false, false);
    }

    /// <summary>The advert that was due has been shown.</summary>
    public static void MoveNextInterval()
    {
        // A report while none is due is ignored, so it cannot raise Progress.
        if (!IsIntervalOver)
            return;
        IsIntervalOver = false;
        // Does nothing while the loop still runs, which then sees the lowered flag by itself.
        StartUpdate();
    }

    /// <summary>
    /// The player has just seen another one: the wait begins anew. The time that it took counts, too, though the game stood still.
    /// </summary>
    public static void ResetInterval() => s_resetAt = Time.Real;

    private static IEnumerator Co_Update()
    {
        while (true)
        {
            // Progress counts adverts already shown: after two today, the entry for the third is
            // asked for.
            CurrentIntervalData = s_today!.GetIntervalData(Progress + 1);
            Print(
                "DI-INFO",
                $"grp: {CurrentIntervalData.Group},  day: {CurrentIntervalData.Day},  cnt: {CurrentIntervalData.Count},  prs: {Progress}"
            );
            // Both start equal, so without a reset the difference below is 0 and no extra wait
            // follows.
            var begin = s_resetAt = Time.Real;
            yield return Wait("Waiting interval", CurrentIntervalData.Interval);
            // Adds what the reset took away. With an interval of 60 begun at 100 and a reset at
            // 140, the first wait ends at 160 and 40 more lead to 200, which is 60 after the
            // reset. Of several resets in the first wait the last one counts.
            if (Math.Ceiling(s_resetAt - begin) is > 0 and var more)
                yield return Wait("Waiting ex-interval", more);
            Print(WAITING_LINE, "Waiting Pause");
            // Looked at before the flag goes up; a pause that begins later does not take back an
            // advert already due.
            yield return CoroutineUtil.WaitWhile(static () => Paused);
            Print(WAITING_LINE, "Waiting interaction");
            IsIntervalOver = true;
            while (IsIntervalOver)
                yield return CoroutineUtil.WaitForSeconds(STEP);
            Progress++;
            // Written before the day is looked at, so an advert that ran past midnight counts for
            // the day on which its wait began.
            Write();
            RefreshToday();
        }
    }

    /// <summary>At one go, unless somebody looks on.</summary>
    private static IEnumerator Wait(string what, double seconds)
    {
        // The end is fixed once, so pauses that last too long do not add up. Zero or fewer seconds
        // end at once.
        for (var end = Time.Now + seconds; end - Time.Now is > 0 and var left; )
        {
            Print(WAITING_LINE, string.Create(CultureInfo.InvariantCulture, $"{what}. {left:0} seconds"));
            // With the screen shown it wakes every 0.25 s to print what is left; otherwise it
            // sleeps through the whole rest.
            yield return CoroutineUtil.WaitForSeconds(ScreenLogPrinter.Instance.IsShown ? Math.Min(left, STEP) : left);
        }
    }

    internal static void Print(string line, string text)
    {
        if (ScreenLogPrinter.Instance.IsShown)
            ScreenLogPrinter.Instance.GetPrinterHandler(line).Log = text;
    }

    public static bool OverrideGroupID(int groupId)
    {
        if (!IsInited)
        {
            _log.Log(nameof(OverrideGroupID), "Manager is not initialized.");
            return false;
        }
        // Kept because TryLoadToday reads GroupId itself: the new id must be in place for the
        // attempt and go back if it fails.
        var before = GroupId;
        GroupId = groupId;
        if (TryLoadToday())
            return true;
        GroupId = before;
        return false;
    }

    public static bool RefreshGroupIDFromRemoteConfig() => OverrideGroupID(ReadGroupId());

    // ---- which day it is: that of the device

    private static void RefreshToday()
    {
        // A clock set back during play starts no new day.
        if (Today <= LastDate)
            return;
        (LastDate, Progress, Days) = (Today, 0, Days + 1);
        // The new day is not written here. If the game ends before the next advert, Read finds the
        // older date and counts the day then, with the same result.
        TryLoadToday();
    }

    private static void Read()
    {
        (LastDate, Days, Progress) = (Today, 1, 0);
        var text = FileSaveUtil.Load(FILE_NAME);
        // No file, unreadable text or an empty date leaves the values of a first day: day 1, no
        // adverts yet.
        if (text.Length == 0 || SaveDataJsonReader.Parse(text, out _) is not { } file || file.Text(KEY_LAST_DATE).Length == 0)
            return;
        // Days start at 1, so a stored 0 is lifted to it.
        Days = Math.Max(1, file.Int(KEY_DAYS));
        if (file.Text(KEY_LAST_DATE).ToDateTime(DATE_FORMAT).Date == Today)
        {
            Progress = file.Int(KEY_PROGRESS);
            return;
        }
        // Only days played count: day 4 stored a week ago becomes day 5, with Progress still 0
        // from above. Writing at once keeps a second start today from counting the day again.
        Days++;
        Write();
    }

    /// <summary>
    /// The invariant culture matters for the date: the slashes and colons in the format would
    /// otherwise turn into the separators of the device's language, and Read expects them as they
    /// stand.
    /// </summary>
    private static void Write()
    {
        var document = new JsonObject
        {
            [KEY_LAST_DATE] = LastDate.ToString(DATE_FORMAT, CultureInfo.InvariantCulture),
            [KEY_DAYS] = Days.ToString(CultureInfo.InvariantCulture),
            [KEY_PROGRESS] = Progress.ToString(CultureInfo.InvariantCulture),
        };
        FileSaveUtil.Save(FILE_NAME, SaveDataJsonWriter.ToSaveJson(document));
    }
}
