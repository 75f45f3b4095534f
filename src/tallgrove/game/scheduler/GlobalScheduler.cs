namespace Tallgrove.Game;

public enum ESchedulePriority
{
    High = 0,
    Medium = 50,
    Low = 100,
}

/// <summary>What one gets for a presentation: it can be asked about and called off.</summary>
public sealed class ScheduleTicket(long scheduleId)
{
    private bool _isReleased;

    public long ScheduleId => scheduleId;
    public bool IsValid => !_isReleased && GlobalScheduler.IsTicketValid(this);

    public void Cancel()
    {
        if (!_isReleased)
            GlobalScheduler.CancelSchedule(this);
    }

    public void Release() => _isReleased = true;
}

/// <summary>Plays presentations that must not overlap, one after another. Meanwhile nobody takes damage.</summary>
public sealed class GlobalScheduler : ManagerBase<GlobalScheduler>
{
    private const string MONO_NAME = "GlobalSchedulerMono";
    private const double SUSPICIOUSLY_LONG = 60;

    private sealed record ScheduleItem(
        long Id,
        ESchedulePriority Priority,
        Action? Execute,
        Func<bool>? CheckCompleted,
        Func<bool>? CheckWanted = null,
        Func<bool>? MustWait = null
    )
    {
        private bool _wasExecuted;

        public string Owner
        {
            get
            {
                var method = (Execute ?? (Delegate?)CheckCompleted)?.Method;
                var type = method?.DeclaringType;
                while (type is { DeclaringType: { } outer } && type.Name.StartsWith('<')) // the compiler's own, for lambdas
                    type = outer;
                return $"{type?.Name}.{method?.Name}";
            }
        }

        public void Run()
        {
            try
            {
                if (CheckWanted?.Invoke() != false)
                    Execute?.Invoke();
            }
            catch (Exception error)
            {
                Log.Error($"[ScheduleItem] Execute failed: {error}");
            }
            _wasExecuted = true;
        }

        public bool IsCompleted()
        {
            try
            {
                return _wasExecuted && CheckCompleted?.Invoke() != false;
            }
            catch (Exception error)
            {
                Log.Error($"[ScheduleItem] IsCompleted check failed: {error}");
                return true;
            }
        }
    }

    /// <summary>Late in the frame, when everything has moved.</summary>
    private sealed class Mono : SceneComponent
    {
        protected override void OnLateUpdate() => Instance?.OnLateUpdate();
    }

    private static long _lastScheduleId;

    private readonly List<ScheduleItem> _schedules = [];
    private readonly Dictionary<EGlobalEventType, List<ScheduleItem>> _triggeredSchedules = [];
    private readonly List<ScheduleItem> _waiting = []; // beside the queue, where they hold up nobody
    private Mono? _mono;
    private bool _isEnabled;
    private ScheduleItem? _currentSchedule;
    private SimpleRefCounter.Unit? _disableDamageRef;
    private double _playedFor;

    static GlobalScheduler() => Restart.Register(() => _lastScheduleId = 0);

    /// <summary>
    /// For whatever opens without the player's asking. It opens over no other page nor film, and not below the blind of a lesson, where
    /// nobody could close it: those end first.
    /// </summary>
    /// <param name="isStillWanted">Asked when its turn comes.</param>
    public static ScheduleTicket? ScheduleUnasked(Func<bool> isStillWanted, Action show, Func<bool> isOver) =>
        Instance?.OnScheduleUnasked(isStillWanted, show, isOver);

    public static ScheduleTicket? Schedule(
        Action? execute,
        Func<bool>? isCompleted,
        ESchedulePriority priority,
        EGlobalEventType? triggerEvent = null
    ) => Instance?.OnSchedule(execute, isCompleted, priority, triggerEvent);

    /// <summary>
    /// For what happens in the field. Below a page nobody would see it, a film has the camera, and a lesson's blind lets nobody press: until
    /// they are over, it waits beside the queue.
    /// </summary>
    public static ScheduleTicket? ScheduleLook(Action? execute, Func<bool>? isCompleted, ESchedulePriority priority) =>
        Instance?.OnSchedule(execute, isCompleted, priority, triggerEvent: null, static () => IsPlayerTaken);

    /// <summary>For a piece of a lesson, which may come beside the others.</summary>
    public static ScheduleTicket? ScheduleLesson(Action play, Func<bool>? isOver = null) =>
        Instance?.OnSchedule(play, isOver, ESchedulePriority.Low, triggerEvent: null, static () => IsFieldTaken);

    /// <summary>While it plays or waits.</summary>
    public static bool IsTicketValid(ScheduleTicket? ticket) => ticket is not null && (Instance?.Has(ticket.ScheduleId) ?? false);

    public static void CancelSchedule(ScheduleTicket? ticket) => Existing?.OnCancelSchedule(ticket);

    public static void SetEnable(bool isEnabled)
    {
        if (Instance is { } scheduler)
            scheduler._isEnabled = isEnabled;
    }

    /// <summary>What plays there is over. Who waits in the queue, rewards above all, still has his turn.</summary>
    public static void LeaveChapter() => Existing?.StopCurrent();

    /// <summary>What waits for its event, or for the end of a page, a lesson or the loading screen, does not count.</summary>
    public static bool HasSchedule =>
        Instance is { } scheduler && (scheduler._currentSchedule is not null || scheduler._schedules.Count > 0);

    protected override bool OnPreInit()
    {
        _mono = new SceneObject(MONO_NAME).Add<Mono>();
        _mono.Object.KeepWhenScenesChange();
        return true;
    }

    protected override void OnRelease()
    {
        foreach (var type in _triggeredSchedules.Keys)
            EventCollector.UnregistListener(type, OnGlobalEventTriggered);
        _mono.Alive()?.Object.Destroy();
        _disableDamageRef?.Expire();
    }

    private ScheduleTicket OnSchedule(
        Action? execute,
        Func<bool>? isCompleted,
        ESchedulePriority priority,
        EGlobalEventType? triggerEvent,
        Func<bool>? mustWait = null
    )
    {
        var item = new ScheduleItem(++_lastScheduleId, priority, execute, isCompleted, MustWait: mustWait);
        if (triggerEvent is { } type)
        {
            if (!_triggeredSchedules.ContainsKey(type))
                EventCollector.RegistListener(type, OnGlobalEventTriggered);
            _triggeredSchedules.AddTo(type, item);
        }
        else
        {
            Enqueue(item);
            TryPlayNext();
        }
        return new ScheduleTicket(item.Id);
    }

    private ScheduleTicket OnScheduleUnasked(Func<bool> isStillWanted, Action show, Func<bool> isOver)
    {
        var item = new ScheduleItem(++_lastScheduleId, ESchedulePriority.Low, show, isOver, isStillWanted, static () => IsPlayerTaken);
        _waiting.Add(item); // whoever offers it has its ticket before it shows
        return new ScheduleTicket(item.Id);
    }

    /// <summary>Behind all that are as urgent.</summary>
    private void Enqueue(ScheduleItem item)
    {
        var place = _schedules.FindIndex(other => other.Priority > item.Priority);
        _schedules.Insert(place < 0 ? _schedules.Count : place, item);
    }

    private void TryPlayNext()
    {
        while (_isEnabled && _currentSchedule is null && _schedules.Count > 0)
        {
            var next = _schedules[0];
            _schedules.RemoveAt(0);
            if (MustWait(next))
                _waiting.Add(next);
            else
                Play(next);
        }
    }

    private static bool IsFieldTaken => FieldAttention.IsCovered || FieldAttention.HasFilm;
    private static bool IsPlayerTaken => IsFieldTaken || RenewOnboardingManager.HasUiGuide;

    /// <summary>Nothing plays below the loading screen, where nobody would see it.</summary>
    private static bool MustWait(ScheduleItem item) => Loading.IsShowing || item.MustWait?.Invoke() == true;

    private void CallWaiting()
    {
        for (var i = 0; i < _waiting.Count; i++)
            if (_waiting[i] is var item && !MustWait(item))
            {
                _waiting.RemoveAt(i--);
                Enqueue(item);
            }
    }

    private void Play(ScheduleItem item)
    {
        _currentSchedule = item;
        _playedFor = 0;
        _disableDamageRef?.Expire();
        _disableDamageRef = CharacterBase.DisableDamage();
        item.Run();
    }

    private void OnLateUpdate()
    {
        if (!_isEnabled)
            return;
        if (_currentSchedule is not null)
        {
            if (!_currentSchedule.IsCompleted())
            {
                WatchOver(_currentSchedule);
                return;
            }
            StopCurrent();
        }
        UserManager.StartPendingLevelUpSequence(); // what has come while nobody listened, or during a lesson, has its turn first
        CallWaiting();
        TryPlayNext();
    }

    /// <summary>A page may wait for its player as long as it likes. Without one, somebody forgot to say that it is over.</summary>
    private void WatchOver(ScheduleItem item)
    {
        var before = _playedFor;
        _playedFor = FieldAttention.HasPage ? 0 : before + Time.UnscaledDelta;
        if (before < SUSPICIOUSLY_LONG && _playedFor >= SUSPICIOUSLY_LONG)
            Logger.Warning(nameof(WatchOver), $"{item.Owner} has played for {SUSPICIOUSLY_LONG} s without a page");
    }

    private void StopCurrent()
    {
        _currentSchedule = null;
        _disableDamageRef?.Expire();
        _disableDamageRef = null;
    }

    /// <summary>Somebody who waits may ask in each frame.</summary>
    private bool Has(long id)
    {
        if (_currentSchedule?.Id == id || Holds(_schedules, id) || Holds(_waiting, id))
            return true;
        foreach (var items in _triggeredSchedules.Values)
            if (Holds(items, id))
                return true;
        return false;
    }

    private static bool Holds(List<ScheduleItem> items, long id)
    {
        foreach (var item in items)
            if (item.Id == id)
                return true;
        return false;
    }

    private void OnCancelSchedule(ScheduleTicket? ticket)
    {
        if (ticket is null)
            return;
        if (_currentSchedule?.Id == ticket.ScheduleId)
        {
            StopCurrent();
            TryPlayNext();
            return;
        }
        _schedules.RemoveAll(item => item.Id == ticket.ScheduleId);
        _waiting.RemoveAll(item => item.Id == ticket.ScheduleId);
        foreach (var items in _triggeredSchedules.Values)
            items.RemoveAll(item => item.Id == ticket.ScheduleId);
    }

    private void OnGlobalEventTriggered(IEventInfo info)
    {
        if (!_triggeredSchedules.TryGetValue(info.GlobalEventType, out var items) || items.Count == 0)
            return;
        foreach (var item in items)
            Enqueue(item);
        items.Clear();
        TryPlayNext();
    }
}
