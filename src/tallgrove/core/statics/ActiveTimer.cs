/*
 * Answers whether a moment lies in a window, reading the time from the clock function it was
 * given. The factories build a timer from remote values, or return the shared MIN_TIMER when the
 * feature is off. SetEnd and ForceActive_ForCheat move the window of a live timer in place, so its
 * holders see the change at once.
 */
namespace Corvane.Statics;

/// <summary>A time window that remote values open and close, with a while of grace behind it.</summary>
public sealed class ActiveTimer(DateTime start, DateTime end, long extraEndMinutes, Func<DateTime> getLocalNow)
{
    /// <summary>For what is switched off. Nobody can change it.</summary>
    public static readonly ActiveTimer MIN_TIMER = new(DateTime.MinValue, DateTime.MinValue, static () => DateTime.MaxValue);

    private DateTime _start = start;
    private DateTime _end = end;
    /// <summary>
    /// With an end at 12:00 and 30 extra minutes the grace runs until 12:30.
    /// </summary>
    private DateTime _extraEnd = end.AddMinutes(extraEndMinutes);

    public ActiveTimer(DateTime start, DateTime end, Func<DateTime> getLocalNow)
        : this(start, end, 0, getLocalNow) { }

    public static ActiveTimer CreateFromRemoteConfig(
        string enableKey,
        string startDateKey,
        string endDateKey,
        Func<DateTime> getLocalNow
    ) => CreateFromRemoteConfig(enableKey, startDateKey, endDateKey, "", getLocalNow);

    public static ActiveTimer CreateFromRemoteConfig(
        string enableKey,
        string startDateKey,
        string endDateKey,
        string extraEndKey,
        Func<DateTime> getLocalNow
    )
    {
        // A missing or unreadable value counts as 0, and thus as switched off.
        if (enableKey.RemoteConfigAsInt() != 1)
            return MIN_TIMER;
        var (start, end) = (startDateKey.RemoteConfigAsDateTime(), endDateKey.RemoteConfigAsDateTime());
        return new ActiveTimer(start, end, extraEndKey.RemoteConfigAsLong(), getLocalNow);
    }

    /// <summary>
    /// Both ends count as inside. The clock is read once, so both comparisons see the same moment.
    /// </summary>
    public bool IsLivePeriod() => getLocalNow() is var now && _start <= now && now <= _end;

    /// <summary>
    /// Counts from the start and not from the end, so it is also true during the live period.
    /// </summary>
    public bool IsGracePeriod() => getLocalNow() is var now && _start <= now && now <= _extraEnd;

    /// <summary>
    /// Negative once the end has passed.
    /// </summary>
    public TimeSpan RemainTime() => _end - getLocalNow();

    public void SetEnd()
    {
        // MIN_TIMER is one instance for everything that is switched off; a change to it would
        // reach all its holders.
        if (this != MIN_TIMER)
            _start = _end = _extraEnd = DateTime.MinValue;
    }

    public void ForceActive_ForCheat()
    {
        if (this == MIN_TIMER)
            return;
        var now = getLocalNow();
        (_start, _end, _extraEnd) = (now.AddDays(-1), now.AddDays(5), now.AddDays(6));
        Log.Warning($"ActiveTimer - _start : {_start} / _end : {_end} / _extraEnd : {_extraEnd}");
    }
}
