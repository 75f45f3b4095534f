/*
 * Runs one state at a time out of a fixed set that Init receives. Init hands each state the
 * machine's ChangeState as a callback, so a state can ask for its own successor; a change finishes
 * the old state and starts the new one within the same call. Update only passes the tick on to the
 * current state. Init starts no state: until the first ChangeState there is none, and Update does
 * nothing.
 */
using System.Collections;

namespace Tallgrove.Core;

/// <summary>Has all its states from the start. Whoever asks for a change gets it at once.</summary>
public class SimpleStateMachine<TKey>
    where TKey : struct, Enum
{
    private Dictionary<TKey, SimpleState<TKey>>? _stateSet;

    public bool IsInited { get; private set; }
    public virtual SimpleState<TKey>? CurrentState { get; private set; }
    /// <summary>
    /// Without a current state this is the enum's zero value, the same as for a state whose key is
    /// zero; CurrentState tells the two apart.
    /// </summary>
    public virtual TKey CurrentStateKey => CurrentState?.StateKey ?? default;

    public virtual void Init(Dictionary<TKey, SimpleState<TKey>>? stateSet, SceneComponent? coroutineOwner, object? initParam = null)
    {
        stateSet = stateSet is null ? null : new(stateSet); // the release empties the old one, which may be the same
        // Comes before the checks, so an Init that fails leaves the machine empty and not with its
        // former states.
        Release();
        if (stateSet is null)
        {
            Log.Error("[SimpleFSM.SimpleStateMachine.Init] 사용할 상태가 하나도 없습니다.");
            return;
        }
        if (!coroutineOwner.Exists())
        {
            Log.Error("[SimpleFSM.SimpleStateMachine.Init] coroutineOwner 가 없습니다. 상태 내부에서 코루틴을 사용하지 못할 수 있습니다.");
            return;
        }
        _stateSet = stateSet;
        foreach (var state in stateSet.Values)
            state?.Init(coroutineOwner, ChangeState, initParam);
        IsInited = true;
    }

    public virtual void Update() => CurrentState?.Update();

    public virtual void Release()
    {
        IsInited = false;
        // The running state gets no Finish here, only Release; what must be undone in either case
        // belongs in both hooks.
        CurrentState = null;
        if (_stateSet is null)
            return;
        foreach (var state in _stateSet.Values)
            state?.Release();
        _stateSet.Clear();
        _stateSet = null;
    }

    public virtual void ChangeState(TKey key, object? param = null)
    {
        if (_stateSet is null)
        {
            Log.Error("[SimpleFSM.SimpleStateMachine.ChangeState] 사용할 상태가 하나도 없습니다.");
            return;
        }
        if (!_stateSet.TryGetValue(key, out var next))
        {
            Log.Error($"[SimpleFSM.SimpleStateMachine.ChangeState] 변경할 상태를 찾을 수 없습니다. 변경할 상태: {key}");
            return;
        }
        if (next is null)
        {
            Log.Error($"[SimpleFSM.SimpleStateMachine.ChangeState] 변경할 상태가 정상이 아닙니다. 변경할 상태: {key}");
            return;
        }
        var previous = CurrentStateKey;
        // A change to the key that already runs is not skipped: the same state is finished and
        // started again.
        CurrentState?.Finish(next.StateKey);
        // Set before Start, so that a state which asks for another change while starting is itself
        // the one that gets finished.
        CurrentState = next;
        next.Start(previous, param);
    }
}

public abstract class SimpleState<TKey>
    where TKey : struct, Enum
{
    private SceneComponent? _coroutineOwner;
    private Action<TKey, object?>? _onChangeState;

    public abstract TKey StateKey { get; }

    protected virtual void _Init(object? initParam) { }

    protected virtual void _Release() { }

    protected virtual void _Start(TKey preStateKey, object? startParam) { }

    protected virtual void _Finish(TKey nextStateKey) { }

    protected virtual void _Update() { }

    public void Init(SceneComponent coroutineOwner, Action<TKey, object?> onChangeState, object? initParam)
    {
        // Hence _Release also runs before the first _Init, and must cope with a state that has set
        // nothing up yet.
        Release();
        (_coroutineOwner, _onChangeState) = (coroutineOwner, onChangeState);
        _Init(initParam);
    }

    /// <summary>
    /// The owner and callback are gone before _Release runs: there ChangeState does nothing, and
    /// StartCoroutine logs an error and returns null. Routines are not stopped here; a state that
    /// keeps one has to stop it in its own hook.
    /// </summary>
    public void Release()
    {
        (_coroutineOwner, _onChangeState) = (null, null);
        _Release();
    }

    public void Start(TKey preStateKey, object? startParam) => _Start(preStateKey, startParam);

    public void Finish(TKey nextStateKey) => _Finish(nextStateKey);

    public void Update() => _Update();

    protected void ChangeState(TKey key, object? param = null) => _onChangeState?.Invoke(key, param);

    protected Routine? StartCoroutine(IEnumerator routine)
    {
        if (_coroutineOwner.Exists())
            return _coroutineOwner.StartRoutine(routine);
        Log.Error("[SimpleFSM.SimpleState.StartCoroutine] 코루틴을 사용할 수 있는 상태가 아닙니다.");
        return null;
    }

    protected void SwapCoroutine(ref Routine? slot, IEnumerator? routine)
    {
        if (_coroutineOwner.Exists())
            _coroutineOwner.SwapCoroutine(ref slot, routine);
        else
            Log.Error("[SimpleFSM.SimpleState.SwapCoroutine] 코루틴을 사용할 수 있는 상태가 아닙니다.");
    }

    protected void StopCoroutine(Routine? routine) => routine?.Stop();

    protected void ReleaseCoroutine(ref Routine? slot)
    {
        slot?.Stop();
        slot = null;
    }
}
