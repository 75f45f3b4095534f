/*
 * Keeps a list of countdowns and drives them from one FrameCaller, paced by unscaled time but
 * measured against the UTC clock. Subscribe adds an entry and gives out a token; Unsubscribe and
 * UpdateEndTime find the entry by the token's id. An entry that is over is only marked, and
 * OnUpdate takes it out of the list after its loop, so callbacks may end or add countdowns while
 * it runs.
 */
namespace Tallgrove.Core;

/// <summary>A countdown that runs.</summary>
public sealed record TimerToken(long Id);

/// <summary>Counts down to moments in UTC: about once a second it says how much is left, whatever the game's speed.</summary>
public sealed class GlobalTimer : ManagerBase<GlobalTimer>
{
    private const string MONO_NAME = "GlobalTimeCheckerMono";
    private const float TICK_INTERVAL = 1;

    private sealed class TimerEntry(long id, DateTime endTimeUtc, Action<TimeSpan> onTick, Action? onExpired)
    {
        public long Id => id;
        public DateTime EndTimeUtc = endTimeUtc;
        public bool IsOver;

        public void Tick(DateTime now)
        {
            if (EndTimeUtc > now)
                Guard.TellAll(onTick, EndTimeUtc - now);
            else
                Expire();
        }

        public void Expire()
        {
            // Marked first: a callback that passes its token back finds nothing and cannot expire
            // it again.
            IsOver = true;
            Guard.TellAll(onExpired);
        }
    }

    private static long _nextId; // goes on after a release, or an old token would stop a new countdown

    private readonly List<TimerEntry> _entries = [];
    private FrameCaller? _mono;
    private float _elapsed;

    static GlobalTimer() => Restart.Register(() => _nextId = 0);

    public static TimerToken? Subscribe(DateTime endTimeUtc, Action<TimeSpan>? onTick, Action? onExpired = null)
    {
        if (onTick is null || Instance is not { } timer)
            return null;
        var entry = new TimerEntry(++_nextId, endTimeUtc, onTick, onExpired);
        timer._entries.Add(entry);
        // The first tick comes before the token is returned. An end that has passed expires here,
        // and Find no longer accepts the token.
        entry.Tick(DateTimeHelper.UtcNow);
        return new TimerToken(entry.Id);
    }

    public static void Unsubscribe(TimerToken? handle)
    {
        if (Find(handle) is { } entry)
            entry.IsOver = true;
    }

    public static bool UpdateEndTime(TimerToken? handle, DateTime endTimeUtc)
    {
        if (Find(handle) is not { } entry)
            return false;
        entry.EndTimeUtc = endTimeUtc;
        // A moment already past expires at once; a later one is first told at the next tick.
        if (endTimeUtc <= DateTimeHelper.UtcNow)
            entry.Expire();
        return true;
    }

    protected override bool OnPreInit()
    {
        _mono = FrameCaller.Create(MONO_NAME, OnUpdate);
        return true;
    }

    protected override void OnRelease()
    {
        _mono.Alive()?.Release();
        _entries.Clear();
    }

    private static TimerEntry? Find(TimerToken? handle)
    {
        if (handle is null || !IsInited)
            return null;
        foreach (var entry in Instance!._entries)
            if (entry.Id == handle.Id && !entry.IsOver)
                return entry;
        return null;
    }

    private void OnUpdate()
    {
        _elapsed += Time.UnscaledDelta;
        if (_elapsed < TICK_INTERVAL)
            return;
        // The rest is kept so that ticks do not drift: 1.25 leaves 0.25 for the next.
        _elapsed -= TICK_INTERVAL;
        var now = DateTimeHelper.UtcNow;
        for (var i = _entries.Count - 1; i >= 0 && i < _entries.Count; i--) // those that come meanwhile have had their tick
            if (!_entries[i].IsOver)
                _entries[i].Tick(now);
        _entries.RemoveAll(static entry => entry.IsOver);
    }
}
