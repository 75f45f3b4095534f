/*
 * Holds the registered events in order of priority and takes them through four steps: start, end,
 * show views and load their part of the field. Each step is a Flow whose coroutine visits one
 * event at a time and waits for its callback; IsFree decides beforehand whether the step may
 * begin, and a refused step still calls back. Besides that, UpdateEvents passes the frame on at a
 * slower pace, and the remaining static methods ask all events, or the running ones, and merge the
 * answers. Events must be registered before a step begins in order to take part in it.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Tallgrove.LiveOps;

/// <summary>Keeps all events, leads them through their steps one after another, and answers for all of them together.</summary>
public sealed class LiveOpsEventManager : ManagerBase<LiveOpsEventManager>
{
    private const float UPDATE_INTERVAL = 0.5f;
    private const float LONGEST_SILENCE = 8;

    /// <summary>One step that all events take.</summary>
    private sealed class Flow(string name)
    {
        public string Name => name;
        /// <summary>
        /// IsFree reads this to keep steps apart; the Routine is only kept so that OnRelease can
        /// stop it.
        /// </summary>
        public bool IsRunning { get; set; }
        public Routine? Routine { get; set; }
    }

    /// <summary>
    /// Sorted by Priority, smallest first. Steps, sums and lookups all walk it in this order.
    /// </summary>
    private readonly List<ILiveOpsEvent> _managedEvents = [];
    /// <summary>
    /// The same events by their runtime class. A lookup by a base class or an interface therefore
    /// finds nothing.
    /// </summary>
    private readonly Dictionary<Type, ILiveOpsEvent> _managedEventDict = [];
    /// <summary>
    /// One list, refilled by each GetStatDetailInfos, so a caller that wants to keep the result
    /// must copy it.
    /// </summary>
    private readonly List<PlayerStatDetailInfo> _statDetailInfos = [];
    private readonly Flow _coStartEvent = new("이벤트 시작 플로우");
    private readonly Flow _coEndEvent = new("이벤트 종료 플로우");
    private readonly Flow _coShowViewsIfNeeded = new("이벤트 상품 노출 플로우");
    private readonly Flow _coLoadBehaviourHandler = new("이벤트 비헤이비어 로드 플로우");
    private double _lastUpdateTime;

    protected override void OnRelease()
    {
        // The flows stop first, so that none goes on to visit an event that has been released.
        foreach (var flow in (Flow[])[_coStartEvent, _coEndEvent, _coShowViewsIfNeeded, _coLoadBehaviourHandler])
            flow.Routine?.Stop();
        foreach (var target in _managedEvents)
            Guard.Try(target.Release);
        _managedEvents.Clear();
        _managedEventDict.Clear();
    }

    /// <summary>One of each class.</summary>
    public static void RegistEvents(IEnumerable<ILiveOpsEvent?>? targetEvents) => Instance?.OnRegistEvents(targetEvents);

    private void OnRegistEvents(IEnumerable<ILiveOpsEvent?>? targetEvents)
    {
        if (targetEvents is null)
        {
            Logger.Error(nameof(RegistEvents), "등록하고자 하는 이벤트들이 null입니다.");
            return;
        }
        foreach (var target in targetEvents.OfType<ILiveOpsEvent>())
        {
            if (_managedEventDict.ContainsKey(target.GetType()))
            {
                Logger.Warning(nameof(OnRegistEvents), $"이벤트 클래스 타입({target.GetType()})이 이미 추가되어 있습니다.");
                continue;
            }
            // An event whose Init failed is registered all the same and takes part in the steps.
            Guard.Try(target.Init); // one that fails must not take the others with it
            _managedEventDict[target.GetType()] = target;
            // Goes in before the first event with a larger priority; equals keep the order of
            // registration. With 1, 3, 3 in the list, a 2 lands at place 1 and another 3 at the
            // end. The place is never worked out again, so Priority must not change afterwards.
            var place = _managedEvents.FindIndex(other => other.Priority > target.Priority);
            _managedEvents.Insert(place < 0 ? _managedEvents.Count : place, target);
        }
    }

    // ---- the four steps

    /// <param name="doneCallback">Once, also when nothing was done because another step runs.</param>
    public static void StartEvents(Action doneCallback)
    {
        // Before the remote configuration has arrived, events could not know their dates, so
        // nothing is visited and the caller simply goes on.
        if (Instance is { } manager && App.IsDoneRemoteConfig)
            manager.OnStartEvents(doneCallback);
        else
            doneCallback();
    }

    /// <summary>
    /// Unlike StartEvents, this and the two methods below need an existing Instance.
    /// </summary>
    public static void EndEvents(Action doneCallback) => Instance!.OnEndEvents(doneCallback);

    public static void ShowViewsIfNeeded(Action doneCallback) => Instance!.OnShowViewsIfNeeded(doneCallback);

    /// <param name="doneCallback">Hears who has something in the field; nothing when no event runs.</param>
    public static void LoadEventBehaviour(Action<IReadOnlyList<ILiveOpsEventBehaviourHandler?>?> doneCallback) =>
        Instance!.OnLoadEventBehaviour(doneCallback);

    private void OnStartEvents(Action doneCallback)
    {
        // Starting and ending shut out each other and themselves, but do not wait for views or
        // loading. Those two are stricter and begin only when none of the four steps runs.
        if (IsFree(nameof(OnStartEvents), _coStartEvent, _coEndEvent, _coStartEvent))
            Run(_coStartEvent, static _ => true, static (target, done) => target.StartEvent(done), doneCallback);
        else
            doneCallback();
    }

    private void OnEndEvents(Action doneCallback)
    {
        if (IsFree(nameof(OnEndEvents), _coEndEvent, _coStartEvent, _coEndEvent))
            Run(_coEndEvent, static _ => true, static (target, done) => target.EndEvent(done), doneCallback);
        else
            doneCallback();
    }

    private void OnShowViewsIfNeeded(Action doneCallback)
    {
        if (IsFree(nameof(OnShowViewsIfNeeded), null, _coStartEvent, _coEndEvent, _coShowViewsIfNeeded, _coLoadBehaviourHandler))
            Run(
                _coShowViewsIfNeeded,
                static target => target.IsRunning,
                static (target, done) => target.ShowViewsIfNeeded(done),
                doneCallback
            );
        else
            doneCallback();
    }

    private void OnLoadEventBehaviour(Action<IReadOnlyList<ILiveOpsEventBehaviourHandler?>?> doneCallback)
    {
        // Stays null until the first running event answers. An event without anything in the field
        // adds a null entry, so the receiver must expect nulls inside the list as well as a null
        // list.
        List<ILiveOpsEventBehaviourHandler?>? handlers = null;
        if (_managedEvents.Count == 0)
            Logger.Error(nameof(OnLoadEventBehaviour), "관리되고 있는 이벤트들이 없습니다.");
        else if (IsFree(nameof(OnLoadEventBehaviour), null, _coStartEvent, _coEndEvent, _coShowViewsIfNeeded, _coLoadBehaviourHandler))
        {
            Run(
                _coLoadBehaviourHandler,
                static target => target.IsRunning,
                (target, done) =>
                    target.LoadEventBehaviourHandler(handler =>
                    {
                        (handlers ??= []).Add(handler);
                        done();
                    }),
                () => doneCallback(handlers)
            );
            // The flow calls back at its end; falling through would call back a second time.
            return;
        }
        doneCallback(null);
    }

    /// <param name="own">Named as one that runs already.</param>
    private bool IsFree(string function, Flow? own, params ReadOnlySpan<Flow> others)
    {
        foreach (var other in others)
            if (other.IsRunning)
            {
                Logger.Warning(function, $"{other.Name}가 {(other == own ? "이미 " : "")}진행 중입니다.");
                return false;
            }
        return true;
    }

    private void Run(Flow flow, Func<ILiveOpsEvent, bool> isConcerned, Action<ILiveOpsEvent, Action> visit, Action doneCallback)
    {
        // Raised before the coroutine exists: if that got to its end within the call, raising the
        // flag afterwards would leave it up and block later steps.
        flow.IsRunning = true;
        flow.Routine = App.Coroutine(Co_Run(flow, isConcerned, visit, doneCallback));
    }

    private IEnumerator Co_Run(Flow flow, Func<ILiveOpsEvent, bool> isConcerned, Action<ILiveOpsEvent, Action> visit, Action doneCallback)
    {
        // Walks a copy, since events may be registered while the flow waits between frames.
        // Whether an event is concerned is asked only when its turn comes, so what earlier visits
        // changed counts.
        foreach (var target in _managedEvents.ToArray())
            if (isConcerned(target))
                yield return Co_Visit(flow, target, visit);
        // Lowered before the callback, so that the callback itself may begin the next step.
        flow.IsRunning = false;
        doneCallback();
    }

    /// <summary>Whoever forgets to answer holds up nobody for long. While the player looks at a popup it may take its time.</summary>
    private IEnumerator Co_Visit(Flow flow, ILiveOpsEvent target, Action<ILiveOpsEvent, Action> visit)
    {
        var isAnswered = false;
        try
        {
            // Only the call itself stands in the try, because C# allows no yield return inside a
            // try with a catch. An event that calls back and then throws, as LiveOpsEvent.Answer
            // does when its step fails, is logged here and the flow moves on.
            visit(target, () => isAnswered = true);
        }
        catch (Exception error)
        {
            Logger.Error(nameof(Co_Visit), $"{target.GetType().Name} has failed ({flow.Name}): {error}");
            yield break;
        }
        // An event that answers within the call skips the loop. Otherwise unscaled time adds up,
        // but only in frames without a popup or a schedule: after 3 seconds alone and 30 behind a
        // popup, silence is still 3 and about 5 more are left.
        for (var silence = 0f; !isAnswered; silence += PopupManager.HasShowing || GlobalScheduler.HasSchedule ? 0 : Time.UnscaledDelta)
        {
            if (silence > LONGEST_SILENCE)
            {
                Logger.Error(nameof(Co_Visit), $"{target.GetType().Name} has not called back ({flow.Name}). The next one goes on.");
                yield break;
            }
            yield return null;
        }
    }

    // ---- in play

    /// <summary>In each frame; the events hear of it twice a second.</summary>
    public static void UpdateEvents()
    {
        if (Existing is not { } manager || Time.Now - manager._lastUpdateTime < UPDATE_INTERVAL)
            return;
        manager._lastUpdateTime = Time.Now;
        // The list itself is walked here, not a copy, so an event must not register others from
        // its UpdateEvent.
        foreach (var target in manager._managedEvents)
            Guard.Tell(target, 0, static (target, _) => target.UpdateEvent());
    }

    public static bool CanEndEvents()
    {
        if (Existing is { } manager)
            foreach (var target in manager._managedEvents)
                if (target.CanEndEvent)
                    return true;
        return false;
    }

    // ---- of all events together

    public static float Calc_ObtainedStat(EStatType statType)
    {
        // Events that are not running are asked too, so each must return 0 itself when it has
        // nothing to give.
        var sum = 0f;
        if (Existing is { } manager)
            foreach (var target in manager._managedEvents)
                sum += target.Calc_ObtainedStat(statType);
        return sum;
    }

    public static IEnumerable<(EAbilityType Type, float Value)>? Calc_ObatainedTotalAbilities()
    {
        // Adds up per type: 5 and 3 of one type from two events come out as a single entry of 8.
        var sums = (Existing?._managedEvents ?? [])
            .SelectMany(static target => target.Calc_ObtainedTotalAbilities() ?? [])
            .GroupBy(static ability => ability.Type, static (type, abilities) => (type, abilities.Sum(static ability => ability.Value)))
            .ToList();
        return sums.Count > 0 ? sums : null;
    }

    /// <summary>Valid until the next call.</summary>
    public static IReadOnlyList<PlayerStatDetailInfo> GetStatDetailInfos(EStatType statType)
    {
        if (Existing is not { } manager)
            return [];
        // Each registered event gives one entry, also when its value is 0.
        manager._statDetailInfos.Clear();
        foreach (var target in manager._managedEvents)
            manager._statDetailInfos.Add(target.GetStatDetailInfo(statType));
        return manager._statDetailInfos;
    }

    /// <summary>Nothing: no event runs.</summary>
    public static IReadOnlyList<IEventShopProductInfo>? GetShopProductInfos()
    {
        var running = (Existing?._managedEvents ?? []).Where(static target => target.IsRunning).ToList();
        // An empty list means that events run but offer nothing, which differs from the null for
        // no running event.
        return running.Count > 0 ? [.. running.SelectMany(static target => target.GetShopProductInfos() ?? [])] : null;
    }

    public static bool TryGetObtainAllyProvider(int allyID, [NotNullWhen(true)] out ILiveOpsObtainAllyProvider? provider)
    {
        // If several running events can lead to the friend, the one with the smallest Priority is
        // taken. An ID of 0 or less finds none.
        provider =
            allyID <= 0 || !IsInited
                ? null
                : Instance!
                    ._managedEvents.Where(static target => target.IsRunning)
                    .OfType<ILiveOpsObtainAllyProvider>()
                    .FirstOrDefault(candidate => candidate.CanGuideToObtainAlly(allyID));
        return provider is not null;
    }

    public static void ClearEvent() => Existing?._managedEvents.ForEach(static target => target.ClearEvent());

    public static int GetCurrentEventWeek(Type type) => Existing?._managedEventDict.GetValueOrDefault(type)?.GetCurrentEventWeek() ?? 0;

    public static void UpdateAccountData() => Existing?._managedEvents.ForEach(static target => target.UpdateAccountData());

    /// <summary>Nothing and a line in the log when it was never registered.</summary>
    public static T? GetEvent<T>()
        where T : class, ILiveOpsEvent => Instance?.OnGetEvent<T>();

    public static bool TryGetEvent<T>([NotNullWhen(true)] out T? result)
        where T : class, ILiveOpsEvent
    {
        // The quiet counterpart of GetEvent: a missing event is an ordinary answer and is not
        // logged.
        result = IsInited ? Instance!._managedEventDict.GetValueOrDefault(typeof(T)) as T : null;
        return result is not null;
    }

    private T? OnGetEvent<T>()
        where T : class, ILiveOpsEvent
    {
        if (_managedEventDict.GetValueOrDefault(typeof(T)) is T target)
            return target;
        Logger.Error(nameof(OnGetEvent), $"타입({typeof(T)})에 해당하는 이벤트가 존재하지 않습니다.");
        return null;
    }
}
