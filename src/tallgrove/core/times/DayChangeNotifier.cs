/*
 * Asks GameClock for the day about once a second of unscaled time and calls the subscribers when
 * it differs from the day seen last. OnPreInit notes the first day and has FrameCaller run
 * OnUpdate until OnRelease. The same checks reserve a save of the clock's data about once a minute
 * and at each change of day.
 */
namespace Tallgrove.Core;

/// <summary>Tells when <see cref="GameClock.Today"/> has changed while the game runs, also back to a day that had not ended.</summary>
public sealed class DayChangeNotifier : ManagerBase<DayChangeNotifier>
{
    private const float CHECK_INTERVAL = 1;
    private const float KEEP_INTERVAL = 60;

    private FrameCaller? _behaviour;
    private DateTime _lastCheckedDate;
    private float _elapsed;
    private float _sinceKept;
    private Action? _onDayChanged;

    public static void Subscribe(Action? callback)
    {
        if (Instance is not { } notifier)
            return;
        // Taken off first, so subscribing the same callback again does not have it called twice.
        notifier._onDayChanged -= callback;
        notifier._onDayChanged += callback;
    }

    public static void Unsubscribe(Action? callback)
    {
        if (IsInited) // not to be made anew while the game is taken down
            Instance!._onDayChanged -= callback;
    }

    protected override bool OnPreInit()
    {
        _lastCheckedDate = GameClock.Today;
        _behaviour = FrameCaller.Create("DayChangeNotifierBehaviour", OnUpdate);
        return true;
    }

    protected override void OnRelease() => _behaviour.Alive()?.Release();

    private void OnUpdate()
    {
        _elapsed += Time.UnscaledDelta;
        if (_elapsed < CHECK_INTERVAL)
            return;
        _sinceKept += _elapsed;
        _elapsed = 0;
        var today = GameClock.Today;
        var hasChanged = today != _lastCheckedDate;
        if (hasChanged || _sinceKept >= KEEP_INTERVAL)
            KeepClock();
        if (!hasChanged)
            return;
        // Noted before the callbacks run, so one change is told once.
        _lastCheckedDate = today;
        Guard.TellAll(_onDayChanged);
    }

    private void KeepClock()
    {
        _sinceKept = 0;
        SaveDataManager.GetData<GameClockSaveData>()?.ReserveLoosySave();
    }
}
