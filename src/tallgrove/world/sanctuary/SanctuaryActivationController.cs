/*
 * Keeps the running blessings, keyed by building, and counts them down. LoadFromSegments restores
 * them, TryActivate adds one, and Tick shortens all and removes those that reach 0. Saving is left
 * to the callbacks: starts and ends are reported at once, but the time that passes in between is
 * not. Queries filter by zone, while the countdown does not.
 */
namespace Tallgrove.World;

/// <summary>A blessing at work. What it gives stays as it was when it was woken.</summary>
public sealed class SanctuaryActivationInst(int buildingID, int zoneID, float remainSeconds, int levelAtActivate)
{
    public int BuildingID => buildingID;

    /// <summary>Only there it helps.</summary>
    public int ZoneID => zoneID;
    public float RemainSeconds { get; set; } = remainSeconds;
    public int LevelAtActivate => levelAtActivate;
    public bool IsActive => RemainSeconds > 0;
    public string TimerText => TimeSpan.FromSeconds(RemainSeconds).GetFormattedTime_MinuteSecond();
}

/// <summary>
/// Which blessings are at work, at most one of each sanctuary. They count down in seconds of play, wherever the player is.
/// </summary>
/// <param name="onSyncSegment">Writes one down.</param>
/// <param name="onRemoveSegment">One is over.</param>
public sealed class SanctuaryActivationController(
    Action<SanctuaryActivationInst> onSyncSegment,
    Action<int> onRemoveSegment,
    Action onReserveSave
)
{
    private const float DEFAULT_DURATION = 300;

    private readonly LogClassPrinter _logPrinter = new(nameof(SanctuaryActivationController), "6b8e23");
    /// <summary>
    /// New entries go to the end, so walking by index meets the oldest first. A building blessed
    /// again after its end moves to the back.
    /// </summary>
    private readonly OrderedDictionary<int, SanctuaryActivationInst> _sessions = [];
    /// <summary>
    /// Filled and emptied within one Tick, and kept to be used again.
    /// </summary>
    private readonly List<int> _ended = [];

    public bool HasAnyActiveSession => _sessions.Count > 0;

    public void LoadFromSegments(IEnumerable<SanctuaryActivationSaveSegment> segments)
    {
        _sessions.Clear();
        foreach (var segment in segments)
            if (segment is { IsValid: true, RemainingTime: > 0 })
                _sessions[segment.BuildingID] = new SanctuaryActivationInst(
                    segment.BuildingID,
                    segment.ZoneID,
                    segment.RemainingTime,
                    segment.LevelAtActivate
                );
    }

    public bool TryActivate(int buildingID, int level, int zoneID, float duration)
    {
        if (buildingID < 0)
            return false;
        // A running blessing is neither lengthened nor raised to a new level; it has to end first.
        if (_sessions.ContainsKey(buildingID))
        {
            _logPrinter.Warning(nameof(TryActivate), $"buildingID {buildingID} is already active.");
            return false;
        }
        var session = _sessions[buildingID] = new SanctuaryActivationInst(
            buildingID,
            zoneID,
            duration > 0 ? duration : DEFAULT_DURATION,
            level
        );
        onSyncSegment(session);
        onReserveSave();
        return true;
    }

    /// <param name="onEnded">Hears of each building whose blessing is over.</param>
    public void Tick(float seconds, Action<int> onEnded)
    {
        if (seconds <= 0 || !HasAnyActiveSession)
            return;
        // Only collects here, because removing during the walk would shift the entries and skip
        // one. With 0.3 seconds left, a step of 0.5 stops at 0 and ends the blessing.
        for (var i = 0; i < _sessions.Count; i++)
            if (_sessions.GetAt(i).Value is var session && (session.RemainSeconds = Math.Max(session.RemainSeconds - seconds, 0)) <= 0)
                _ended.Add(session.BuildingID);
        if (_ended.Count == 0)
            return;
        foreach (var buildingID in _ended)
        {
            // The session goes before the callbacks, so onEnded already finds no blessing on that
            // building.
            _sessions.Remove(buildingID);
            onRemoveSegment(buildingID);
            onEnded(buildingID);
        }
        _ended.Clear();
        onReserveSave();
    }

    public SanctuaryActivationInst? GetActiveSession(int buildingID) => _sessions.GetValueOrDefault(buildingID);

    public bool HasActiveSession(int zoneID)
    {
        for (var i = 0; i < _sessions.Count; i++)
            if (_sessions.GetAt(i).Value.ZoneID == zoneID)
                return true;
        return false;
    }

    /// <summary>The sum of what a zone's blessings give.</summary>
    /// <param name="resolve">What one gives.</param>
    public float GetActiveBuffValue<T>(int zoneID, T type, Func<SanctuaryActivationInst, T, float> resolve)
    {
        var sum = 0f;
        for (var i = 0; i < _sessions.Count; i++)
            if (_sessions.GetAt(i).Value is var session && session.ZoneID == zoneID)
                sum += resolve(session, type);
        // A negative sum counts as no blessing: 5 and -8 give 0, not -3.
        return Math.Max(sum, 0);
    }

    /// <summary>Adds the zone's blessings to the list, the oldest first.</summary>
    public int CollectActiveSessions(int zoneID, List<SanctuaryActivationInst> sessions, int maximum)
    {
        var count = 0;
        // The list is added to, not cleared, so whoever reuses it empties it first. The maximum
        // counts only what this call adds.
        for (var i = 0; i < _sessions.Count && count < maximum; i++)
            if (_sessions.GetAt(i).Value is var session && session.ZoneID == zoneID)
            {
                sessions.Add(session);
                count++;
            }
        return count;
    }

    public void SyncActiveSegments()
    {
        // Tick changes RemainSeconds without reporting it, so this has to run before a save if the
        // saved times are to be current.
        foreach (var session in _sessions.Values)
            onSyncSegment(session);
    }
}
