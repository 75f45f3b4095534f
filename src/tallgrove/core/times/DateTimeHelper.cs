using System.Globalization;

namespace Tallgrove.Core;

/// <summary>The game's clock, which testers can set forward, and its dates and countdowns as texts.</summary>
public static class DateTimeHelper
{
    private const string DOCUMENT_FORMAT = "O";
    private const float MOST_DAYS = 36500; // further away no date is left to count with

    private static readonly CultureInfo s_korean = CultureInfo.GetCultureInfo("ko-KR");

    private static float _adjustDays;
    private static float _adjustHours;
    private static float _adjustMins;

    static DateTimeHelper() => Restart.Register(() => Adjust(0, 0, 0));

    /// <summary>Schedules and countdowns.</summary>
    public static DateTime UtcNow => Adjusted(Time.UtcNow);

    /// <summary>Only to be shown: it jumps when summer time begins and ends.</summary>
    public static DateTime Now => Adjusted(Time.LocalNow);

    /// <summary>By how much the clock is set forward.</summary>
    public static (float Days, float Hours, float Mins) Adjustment => (_adjustDays, _adjustHours, _adjustMins);

    public static void Adjust(float days, float hours, float mins) =>
        (_adjustDays, _adjustHours, _adjustMins) = (Limit(days, MOST_DAYS), Limit(hours, MOST_DAYS * 24), Limit(mins, MOST_DAYS * 24 * 60));

    private static float Limit(float value, float most) => Math.Clamp(value, -most, most);

    /// <summary>The one form in which documents keep dates, whatever the system's region.</summary>
    public static string ToDocumentText(this DateTime time) => time.ToString(DOCUMENT_FORMAT, CultureInfo.InvariantCulture);

    /// <summary>
    /// Also reads what earlier versions wrote in the form of the system's region, where the day may stand before the month.
    /// </summary>
    public static DateTime Date(this System.Text.Json.Nodes.JsonNode? node, string key, DateTime otherwise = default)
    {
        var text = node.Text(key);
        return
            DateTime.TryParseExact(text, DOCUMENT_FORMAT, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out var time)
            || DateTime.TryParse(text, CultureInfo.CurrentCulture, DateTimeStyles.RoundtripKind, out time)
            || TryParseDateTime(text, out time)
            ? time
            : otherwise;
    }

    /// <summary>A text without a zone means UTC.</summary>
    public static bool TryParseUtcDateTime(string? value, out DateTime dateTimeUTC) =>
        DateTime.TryParse(
            value,
            CultureInfo.InvariantCulture,
            DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal,
            out dateTimeUTC
        );

    /// <summary>"11/20" comes back every year, "20" every month.</summary>
    public static bool TryParseCalendarDate(string text, out DateTime dateUTC) =>
        TryParseUtcDateTime(
            LacksYear(text) ? $"{UtcNow.Year}/{text}"
                : text.Length is 1 or 2 ? $"{UtcNow.Year}/{UtcNow.Month}/{text}"
                : text,
            out dateUTC
        );

    public static bool LacksYear(string text) => text.Count(static sign => sign == '/') == 1;

    public static bool TryParseDateTime(string? value, out DateTime dateTime) =>
        DateTime.TryParse(value, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out dateTime);

    public static bool IsInDateTimeNow(DateTime startDate, DateTime endDate) => UtcNow is var now && startDate <= now && now <= endDate;

    /// <summary>As clocks show it today: summer moves them.</summary>
    public static string GetLocalTimeText(int utcHour, int utcMinute) =>
        UtcNow
            .Date.AddMinutes(utcHour * 60 + utcMinute)
            .ToLocalTime()
            .ToString("h:mm tt", GameLanguage.Current == SystemLanguage.Korean ? s_korean : CultureInfo.CurrentCulture);

    /// <summary>The two largest units.</summary>
    public static string GetFormattedTime(this TimeSpan timeSpan) =>
        timeSpan < TimeSpan.Zero ? "00M 00S"
        : timeSpan.TotalDays >= 1 ? $"{timeSpan.Days:D2}D {timeSpan.Hours:D2}H"
        : timeSpan.TotalHours >= 1 ? $"{timeSpan.Hours:D2}H {timeSpan.Minutes:D2}M"
        : $"{timeSpan.Minutes:D2}M {timeSpan.Seconds:D2}S";

    /// <summary>As <see cref="GetFormattedTime"/>, for countdowns: it makes no text, and nothing changes while it says the same.</summary>
    public static void WriteTime(this Label label, TimeSpan left)
    {
        if (left < TimeSpan.Zero)
            left = TimeSpan.Zero;
        if (left.TotalDays >= 1)
            label.Write($"{left.Days:D2}D {left.Hours:D2}H");
        else if (left.TotalHours >= 1)
            label.Write($"{left.Hours:D2}H {left.Minutes:D2}M");
        else
            label.Write($"{left.Minutes:D2}M {left.Seconds:D2}S");
    }

    public static string GetFormattedTime_3Infos(this TimeSpan timeSpan) =>
        timeSpan < TimeSpan.Zero ? "00M 00S"
        : timeSpan.TotalDays >= 1 ? $"{timeSpan.Days:D2}D {timeSpan.Hours:D2}H {timeSpan.Minutes:D2}M"
        : $"{timeSpan.Hours:D2}H {timeSpan.Minutes:D2}M {timeSpan.Seconds:D2}S";

    /// <summary>Days count as hours.</summary>
    public static string GetFormattedTime_Clock(this TimeSpan timeSpan) =>
        $"{(int)timeSpan.TotalHours:D2} : {timeSpan.Minutes:D2} : {timeSpan.Seconds:D2}";

    public static string GetFormattedTime_HHMMSS(this TimeSpan timeSpan) =>
        timeSpan < TimeSpan.Zero ? "00H 00M 00S" : $"{(int)timeSpan.TotalHours:D2}H {timeSpan.Minutes:D2}M {timeSpan.Seconds:D2}S";

    public static string GetFormattedTime_HHMM(this TimeSpan timeSpan) =>
        timeSpan < TimeSpan.Zero ? "00H 00M" : $"{(int)timeSpan.TotalHours:D2}H {timeSpan.Minutes:D2}M";

    public static string GetFormattedTime_MMSS(this TimeSpan timeSpan) =>
        timeSpan < TimeSpan.Zero ? "00:00" : $"{(int)timeSpan.TotalMinutes:D2}:{timeSpan.Seconds:D2}";

    public static string GetFormattedTime_MinuteSecond(this TimeSpan timeSpan) => timeSpan.GetFormattedTime_MMSS();

    public static string GetFormattedTime_MinuteOnly(this TimeSpan timeSpan) =>
        timeSpan < TimeSpan.Zero ? "0M" : $"{Math.Round(timeSpan.TotalMinutes):0}M";

    private static DateTime Adjusted(DateTime time) => time.AddDays(_adjustDays).AddHours(_adjustHours).AddMinutes(_adjustMins);
}
