/*
 * Reads an event's calendar slots from the remote configuration and answers whether a moment lies
 * within them. LoadSlots builds each slot through Load, which gives Empty when its dates cannot be
 * read, and keeps those that are valid. LiveOpsEvent holds the result and derives from it whether
 * it runs.
 */
namespace Tallgrove.LiveOps;

/// <summary>When which event runs.</summary>
public interface ILiveOpsEventInfo
{
    int EventID { get; }
    int Priority { get; }
    DateTime StartDateUTC { get; }

    /// <summary>The first moment after it.</summary>
    DateTime EndDateUTC { get; }
    bool IsEnable { get; }
}

/// <summary>One of an event's two places in the calendar, as the remote configuration fills it.</summary>
public sealed class LiveOpsEventRemoteConfig(int priority, int eventID, int enable, DateTime startDateUTC, DateTime endDateUTC)
    : ILiveOpsEventInfo
{
    private const int SLOTS = 2;

    /// <summary>
    /// Marks a slot without usable data. It counts as enabled, so IsValid has to be asked, not
    /// IsEnable.
    /// </summary>
    public static readonly LiveOpsEventRemoteConfig Empty = new(-1, -1, 1, default, default);

    private static readonly LogClassPrinter s_logger = new(nameof(LiveOpsEventRemoteConfig), "13af32");

    public int EventID => eventID;
    public int Priority => priority;
    public DateTime StartDateUTC => startDateUTC;
    public DateTime EndDateUTC => endDateUTC;
    public bool IsEnable => enable != 0;

    /// <summary>It also says something when it is switched off.</summary>
    public bool IsValid =>
        priority != Empty.Priority && eventID != Empty.EventID && startDateUTC != Empty.StartDateUTC && endDateUTC != Empty.EndDateUTC;

    /// <param name="maxPeriodDays">Nothing starts later than so many days after the first.</param>
    public bool IsOpen(DateTime now, int maxPeriodDays) => IsEnable && this.IsIn(now) && now < startDateUTC.AddDays(maxPeriodDays);

    /// <summary>
    /// Gives no, one or two entries; the slot number becomes the Priority.
    /// </summary>
    public static IReadOnlyList<LiveOpsEventRemoteConfig> LoadSlots(string prefix) =>
        [.. Enumerable.Range(1, SLOTS).Select(slot => Load(prefix, slot)).Where(static config => config.IsValid)];

    private static LiveOpsEventRemoteConfig Load(string prefix, int slot)
    {
        var eventID = Value("ID").IntValue(0);
        var (start, end) = (Value("SD"), Value("ED"));
        if (Value("ID") + start + end == "")
            return Empty;
        if (!DateTimeHelper.TryParseCalendarDate(start, out var startDateUTC))
            return Fail(start);
        if (!DateTimeHelper.TryParseCalendarDate(end, out var endDateUTC))
            return Fail(end);
        // Dates without a year can come out the wrong way round: 20 December to 5 January. On 2
        // January the end is still ahead, so the start moves back a year; on 22 December the end
        // moves forward. Both give the same start, and so the same UID on either side of New Year.
        // Dates with a year are left as they are.
        if (endDateUTC < startDateUTC && DateTimeHelper.LacksYear(start) && DateTimeHelper.LacksYear(end)) // it goes on beyond New Year
            (startDateUTC, endDateUTC) =
                DateTimeHelper.UtcNow < endDateUTC ? (startDateUTC.AddYears(-1), endDateUTC) : (startDateUTC, endDateUTC.AddYears(1));
        return new LiveOpsEventRemoteConfig(slot, eventID, Value("ON").IntValue(0), startDateUTC, endDateUTC);

        string Value(string suffix) => $"AB_{prefix}{slot}_{suffix}".GetRemoteConfigValue();

        LiveOpsEventRemoteConfig Fail(string text)
        {
            s_logger.Error(nameof(Load), $"날짜 데이터 파싱 실패, 이벤트 ID : {eventID}, 실패한 문자열 : {text}");
            return Empty;
        }
    }
}

public static class LiveOpsEventInfoExtension
{
    /// <summary>
    /// The end is excluded, so of two runs where one ends as the other starts, only the later
    /// contains that moment.
    /// </summary>
    public static bool IsIn(this ILiveOpsEventInfo info, DateTime now) => info.StartDateUTC <= now && now < info.EndDateUTC;

    public static long GenerateUID(this ILiveOpsEventInfo info) => LiveOpsEvent.GenerateUID(info.EventID, info.StartDateUTC);
}
