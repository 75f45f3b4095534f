/*
 * Counts play time, days of play and sessions in the saved document. StartPlaytime runs at the end
 * of OnPreInit, gives a new profile its first dates and starts a caller that runs UpdatePlaytime.
 * That adds the time passed and, once per interval, looks for a new day and reserves a save. The
 * static setters go through Change, which reserves a save too.
 */
namespace Tallgrove.Player;

public sealed partial class UserManager
{
    private const float PLAYTIME_SAVE_INTERVAL = 60;

    private double _lastSavingTime;
    private FrameCaller? _updater;

    /// <summary>A new day of play has begun.</summary>
    public static event Action? OnChangeDay;

    public static int GetPlayDay() => Instance?._saveData.PlayData.GetPlayDay() ?? 0;

    /// <summary>
    /// Falls back to 1, the same streak CountNewDay gives after a gap.
    /// </summary>
    public static int GetConsecutivePlayDay() => Instance?._saveData.PlayData.GetConsecutivePlayDay() ?? 1;

    public static int GetCalendarDayFromInstall() => Instance?._saveData.PlayData.GetCalendarDayFromInstall() ?? 0;

    public static int GetPlaytime() => Instance?._saveData.PlayData.GetPlaytime() ?? 0;

    public static int GetSessionCount() => Instance?._saveData.PlayData.GetSessionCount() ?? 0;

    public static int GetTotalSessionCount() => Instance?._saveData.PlayData.GetTotalSessionCount() ?? 0;

    public static DateTime GetInstallDateTime() => Instance?._saveData.PlayData.InstallDateTime ?? default;

    public static DateTime GetLastPlayDateTime() => Instance?._saveData.PlayData.LastPlayDateTime ?? default;

    public static void AddPlayDay(int count) => Change(data => data.PlayData.AddPlayDay(count));

    public static void SetConsecutivePlayDay(int count) => Change(data => data.PlayData.SetConsecutivePlayDay(count));

    public static void SetPlaytime(float seconds) => Change(data => data.PlayData.SetPlaytime(seconds));

    public static void SetInstallDateTime(DateTime time) => Change(data => data.PlayData.InstallDateTime = time);

    public static void SetLastPlayDateTime(DateTime time) => Change(data => data.PlayData.LastPlayDateTime = time);

    public static void UpdateSessionCount() => Change(static data => data.PlayData.UpdateSessionCount());

    public static void ClearSessionCount() => Change(static data => data.PlayData.ClearSessionCount());

    private void StartPlaytime()
    {
        _lastSavingTime = Time.Now;
        var days = _saveData.PlayData;
        // An unset install date marks a new profile. Both dates become now, so CountNewDay finds
        // no day passed and raises no event.
        if (days.InstallDateTime == default)
            days.InstallDateTime = days.LastPlayDateTime = DateTimeHelper.Now;
        CountNewDay();
        _updater = FrameCaller.Create("PLAYTIME_DATA_UPDATER", UpdatePlaytime);
    }

    private void UpdatePlaytime()
    {
        _saveData.PlayData.AddPlaytime(Time.Delta);
        if (Time.Now < _lastSavingTime + PLAYTIME_SAVE_INTERVAL)
            return;
        _lastSavingTime = Time.Now;
        // A game left running past midnight gets its new day here, within one interval.
        CountNewDay();
        _saveData.ReserveSave();
    }

    private void CountNewDay()
    {
        var now = DateTimeHelper.Now;
        var days = _saveData.PlayData;
        // Compares calendar dates, not hours: from 23:59 to 00:01 is one day.
        var passed = (now.Date - days.LastPlayDateTime.Date).Days;
        if (passed == 0)
            return;
        // Yesterday adds one to the streak; any other gap, even a negative one, starts it again at
        // 1.
        days.SetConsecutivePlayDay(passed == 1 ? days.GetConsecutivePlayDay() + 1 : 1);
        days.AddPlayDay(1);
        // Set before the event, so the next check finds 0 days passed and listeners read the new
        // date.
        days.LastPlayDateTime = now;
        days.ClearSessionCount();
        _saveData.ReserveSave();
        Guard.TellAll(OnChangeDay);
    }
}
