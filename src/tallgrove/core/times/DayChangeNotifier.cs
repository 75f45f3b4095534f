namespace Tallgrove.Core;

/// <summary>Tells when a new day has begun in UTC while the game runs.</summary>
public sealed class DayChangeNotifier : ManagerBase<DayChangeNotifier>
{
    private const float CHECK_INTERVAL = 1;

    private FrameCaller? _behaviour;
    private DateTime _lastCheckedDate;
    private float _elapsed;
    private Action? _onDayChanged;

    public static void Subscribe(Action? callback)
    {
        if (Instance is not { } notifier)
            return;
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
        _lastCheckedDate = DateTimeHelper.UtcNow.Date;
        _behaviour = FrameCaller.Create("DayChangeNotifierBehaviour", OnUpdate);
        return true;
    }

    protected override void OnRelease() => _behaviour.Alive()?.Release();

    private void OnUpdate()
    {
        _elapsed += Time.UnscaledDelta;
        if (_elapsed < CHECK_INTERVAL)
            return;
        _elapsed = 0;
        var today = DateTimeHelper.UtcNow.Date;
        if (today == _lastCheckedDate)
            return;
        _lastCheckedDate = today;
        Guard.TellAll(_onDayChanged);
    }
}
