/*
 * Drives states that a subclass supplies through GetOrCreateState and picks through
 * TryDecideNextState. Each Update runs OnPreUpdate, then the current state, and then asks for the
 * next key, unless the state refuses to be left. ChangeState makes and initialises a state at its
 * first use and keeps it in a cache until Release, so a state's fields outlive its Exit. Init has
 * to come first, for without the cache no state can be entered.
 */
using System.Collections;

namespace Tallgrove.Core;

/// <summary>Makes its states when they are first needed, and decides the next one itself, once a tick.</summary>
public abstract class StateMachineBase<TStateKey, TState, TStateContext>
    where TStateKey : struct, Enum
    where TState : StateBase<TStateKey, TStateContext>
    where TStateContext : class
{
    private static readonly EqualityComparer<TStateKey> _stateKeyComparer = EqualityComparer<TStateKey>.Default;

    private CoroutineHandler? _coroutineHandler;
    private Dictionary<TStateKey, TState>? _cachedStateSet;
    private TState? _currentState;

    protected TStateContext? _context { get; private set; }

    public TStateKey CurrentStateKey => _currentState?.StateKey ?? default;
    /// <summary>
    /// False also when there is no state, although Update then goes on to decide on a first one.
    /// </summary>
    public bool CanExitByCurrenctState => _currentState?.CanExit ?? false;
    public virtual bool AllowSameStateReenter => false;

    protected virtual void OnInit() { }

    protected virtual void OnRelease() { }

    protected virtual void OnPreUpdate() { }

    protected virtual void OnAbort() { }

    protected abstract bool TryDecideNextState(out TStateKey nextStateKey);
    protected abstract TState? GetOrCreateState(TStateKey stateKey);

    public void Init(TStateContext context, CoroutineHandler? coroutineHandler)
    {
        (_context, _coroutineHandler) = (context, coroutineHandler);
        _cachedStateSet = new Dictionary<TStateKey, TState>(_stateKeyComparer);
        // Context and cache already stand, so OnInit may enter the first state with ChangeState.
        OnInit();
    }

    public void Update()
    {
        OnPreUpdate();
        _currentState?.Update();
        if (_cachedStateSet is null || _currentState is { CanExit: false }) // it may have released the machine
            return;
        if (TryDecideNextState(out var next))
            ChangeState(next);
    }

    /// <summary>
    /// Does not ask CanExit: only Update respects it, and a direct call leaves a state that would
    /// rather stay.
    /// </summary>
    public void ChangeState(TStateKey nextStateKey)
    {
        if (_cachedStateSet is null)
        {
            Log.Error("사용할 상태가 하나도 없습니다.");
            return;
        }
        if (!_cachedStateSet.TryGetValue(nextStateKey, out var next))
        {
            next = GetOrCreateState(nextStateKey);
            if (next is null)
            {
                Log.Error($"변경할 상태를 찾을 수 없습니다. 변경할 상태: {nextStateKey}");
                return;
            }
            // Filed before its Init, so a change to the same key from within OnInit finds this
            // state and makes no second one.
            _cachedStateSet[nextStateKey] = next;
            next.Init(_context, _coroutineHandler);
        }
        if (_currentState is not null)
        {
            // The same key again normally means nothing happens, neither Exit nor Enter; a
            // subclass can therefore return the running key from TryDecideNextState on each tick
            // without restarting it.
            if (_stateKeyComparer.Equals(_currentState.StateKey, nextStateKey) && !AllowSameStateReenter)
                return;
            _currentState.Exit();
        }
        // Set before Enter, so that a change made from within OnEnter exits this state and not the
        // previous one.
        _currentState = next;
        next.Enter();
    }

    /// <summary>
    /// Leaves the current state whatever its CanExit says, but keeps the cache and context: the
    /// next Update may decide on a state again.
    /// </summary>
    public void Abort()
    {
        _currentState?.Exit();
        _currentState = null;
        OnAbort();
    }

    /// <summary>
    /// The current state gets Release without Exit. The context is already null when OnRelease
    /// runs, here and in the states, so neither can use it for cleaning up.
    /// </summary>
    public void Release()
    {
        (_context, _coroutineHandler, _currentState) = (null, null, null);
        foreach (var state in _cachedStateSet?.Values ?? Enumerable.Empty<TState>())
            state.Release();
        _cachedStateSet = null;
        OnRelease();
    }
}

/// <summary>What the states of one machine share.</summary>
public interface IStateContext
{
    bool IsExpired { get; }
    void Release();
}

public abstract class StateBase<TStateKey, TStateContext>
    where TStateKey : struct, Enum
    where TStateContext : class
{
    protected TStateContext? _context { get; private set; }
    private CoroutineHandler? _coroutineHandler;

    public abstract TStateKey StateKey { get; }
    public virtual bool CanExit => true;

    protected abstract void OnInit();
    protected abstract void OnRelease();
    protected abstract void OnEnter();
    protected abstract void OnUpdate();
    protected abstract void OnExit();

    public void Init(TStateContext? context, CoroutineHandler? coroutineHandler)
    {
        (_context, _coroutineHandler) = (context, coroutineHandler);
        OnInit();
    }

    public void Release()
    {
        (_context, _coroutineHandler) = (null, null);
        OnRelease();
    }

    public void Enter() => OnEnter();

    public void Update() => OnUpdate();

    public void Exit() => OnExit();

    /// <summary>
    /// Without a handler nothing starts and the result is null, with no error logged.
    /// </summary>
    protected Routine? StartCoroutine(IEnumerator routine) => _coroutineHandler?.StartCoroutine(routine);

    protected void StopCoroutine(Routine? routine) => _coroutineHandler?.StopCoroutine(routine);
}
