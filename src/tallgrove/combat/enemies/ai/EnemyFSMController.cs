/*
 * Decides which main state an enemy is in and runs it. EnemyFSMController passes ticks and events
 * to its EnemyMainFSMs; each asks an EnemyMainStateDecider, which tries dead, combat, detect and
 * peaceful in that order. A change that the current state does not allow yet is kept and made
 * before a later update, but death goes through at once. Each main state owns a sub-machine that
 * picks the actual behaviour, and aborts it on entry and exit. Call Release at the end; after it
 * the controller does nothing.
 */
namespace Tallgrove.Combat;

/// <summary>An enemy's mind. Its owner ticks it and tells it what happens; it decides by itself what to do.</summary>
public sealed class EnemyFSMController
{
    /// <summary>
    /// Null after a failed construction or Release, and the loops below then end at once, since a
    /// comparison with a null count is false.
    /// </summary>
    private List<EnemyMainFSM>? _mainFSMs;

    public EnemyFSMController(IEnemyPresetBundle? bundle, EnemySharedContext? context, CoroutineHandler? coroutineHandler)
    {
        if (context is null)
            Log.Error("전달 받은 컨텍스트가 null입니다.");
        else if (coroutineHandler is null)
            Log.Error("전달 받은 코루틴 핸들러가 null입니다.");
        else if (bundle is null)
            Log.Error("전달 받은 프리셋이 null입니다.");
        else if (!bundle.IsValid)
            Log.Error("프리셋이 유효하지 않습니다.");
        else if (bundle.Presets is null)
            Log.Error("프리셋이 null입니다.");
        else
        {
            _mainFSMs = [];
            foreach (var _ in bundle.Presets)
            {
                var machine = new EnemyMainFSM();
                machine.Init(context, coroutineHandler);
                _mainFSMs.Add(machine);
            }
        }
    }

    public void Update()
    {
        for (var i = 0; i < _mainFSMs?.Count; i++)
            _mainFSMs[i].Update();
    }

    public void DoEvent(EEnemyEvent enemyEvent)
    {
        for (var i = 0; i < _mainFSMs?.Count; i++)
            _mainFSMs[i].DoEvent(enemyEvent);
    }

    public bool IsInState(EEnemyMainStateType state)
    {
        for (var i = 0; i < _mainFSMs?.Count; i++)
            if (_mainFSMs[i].CurrentStateKey == state)
                return true;
        return false;
    }

    /// <summary>Also in the middle of a blow, which takes its marks and effects along. The next update decides anew.</summary>
    public void Abort()
    {
        for (var i = 0; i < _mainFSMs?.Count; i++)
            _mainFSMs[i].Abort();
    }

    public void Release()
    {
        Abort();
        var machines = _mainFSMs;
        // Cleared before the machines are released, so a call that comes back in the meantime
        // finds none.
        _mainFSMs = null;
        for (var i = 0; i < machines?.Count; i++)
            machines[i].Release();
    }
}

/// <summary>Grazes, notices, fights or is dead.</summary>
public sealed class EnemyMainFSM
    : StateMachineBase<EEnemyMainStateType, StateBase<EEnemyMainStateType, EnemySharedContext>, EnemySharedContext>
{
    private EnemyMainStateDecider? _stateDecider;

    /// <summary>Decided while the current state could not be left.</summary>
    private EEnemyMainStateType? _pendingMainStateKey;

    /// <summary>
    /// Takes the first preset; null if there is no context, bundle or preset.
    /// </summary>
    internal static EnemyStatePreset? PresetOf(EnemySharedContext? context) =>
        context?.StateBundle?.Presets is { Count: > 0 } presets ? presets[0] : null;

    /// <summary>
    /// The decider must exist first, as TryDecideNextState asks it and gives false without one.
    /// </summary>
    protected override void OnInit()
    {
        _stateDecider = new EnemyMainStateDecider(_context, PresetOf(_context)?.EntryConditionSet);
        if (TryDecideNextState(out var state))
            ChangeState(state);
        else
            Log.Error("stateKey이 Unknown입니다.");
    }

    protected override void OnRelease()
    {
        _pendingMainStateKey = null;
        _stateDecider?.Release();
        _stateDecider = null;
    }

    /// <summary>
    /// Makes the change that DoEvent had to put off, as soon as the current state can be left.
    /// </summary>
    protected override void OnPreUpdate()
    {
        if (_pendingMainStateKey is not { } pending || !CanExitByCurrenctState)
            return;
        _pendingMainStateKey = null;
        ChangeState(pending);
    }

    public void DoEvent(EEnemyEvent enemyEvent)
    {
        if (_stateDecider is null)
            return;
        var next = _stateDecider.DecideState(enemyEvent, CurrentStateKey);
        // No change leaves an earlier pending one standing.
        if (next == EEnemyMainStateType.Unknown || next == CurrentStateKey)
            return;
        // Death breaks into a blow. Another change, say to Peaceful in mid-blow, waits in the
        // field until the blow allows it, and a later decision replaces it.
        if (next == EEnemyMainStateType.Dead || CanExitByCurrenctState)
        {
            _pendingMainStateKey = null;
            ChangeState(next);
        }
        else
            _pendingMainStateKey = next;
    }

    /// <summary>
    /// Passes no event, so Combat or Detect can be newly chosen just if their EventCondition is
    /// None. Without a decider the key is Unknown and the answer false.
    /// </summary>
    protected override bool TryDecideNextState(out EEnemyMainStateType nextStateKey)
    {
        nextStateKey = _stateDecider?.DecideState(EEnemyEvent.None, CurrentStateKey) ?? EEnemyMainStateType.Unknown;
        return nextStateKey != EEnemyMainStateType.Unknown;
    }

    protected override StateBase<EEnemyMainStateType, EnemySharedContext>? GetOrCreateState(EEnemyMainStateType stateKey) =>
        stateKey switch
        {
            EEnemyMainStateType.Peaceful => new EnemyMainState_Peaceful(),
            EEnemyMainStateType.Detect => new EnemyMainState_Detect(),
            EEnemyMainStateType.Combat => new EnemyMainState_Combat(),
            EEnemyMainStateType.Dead => new EnemyMainState_Dead(),
            _ => null,
        };
}

public sealed class EnemyMainStateDecider(
    EnemySharedContext? context,
    IReadOnlyDictionary<EEnemyMainStateType, MainStateEntryCondition>? entryConditions
)
{
    private readonly EnemyConditionChecker _conditionChecker = new(context);

    /// <summary>
    /// After this DecideState logs an error and returns Unknown, for the context is gone.
    /// </summary>
    public void Release()
    {
        (context, entryConditions) = (null, null);
        _conditionChecker.Release();
    }

    public EEnemyMainStateType DecideState(EEnemyEvent currentEvent, EEnemyMainStateType currentStateKey)
    {
        if (context is null or { IsExpired: true })
        {
            Log.Error(context is null ? "_context가 null입니다." : "_context가 만료되었습니다.");
            return EEnemyMainStateType.Unknown;
        }
        if (context.IsOwnerDead)
            return EEnemyMainStateType.Dead;
        // Range alone is not enough, nor are the conditions: Combat needs both. Peaceful has no
        // conditions and is what remains.
        if (context.CheckTargetInAttackRange() && CheckCondition(EEnemyMainStateType.Combat, currentEvent, currentStateKey))
            return EEnemyMainStateType.Combat;
        return CheckCondition(EEnemyMainStateType.Detect, currentEvent, currentStateKey)
            ? EEnemyMainStateType.Detect
            : EEnemyMainStateType.Peaceful;
    }

    /// <summary>
    /// A state missing from the set is refused. The current state is judged by its stay conditions
    /// without regard to the event, another by its entry conditions.
    /// </summary>
    public bool CheckCondition(EEnemyMainStateType mainState, EEnemyEvent currentEvent, EEnemyMainStateType currentStateKey) =>
        entryConditions?.TryGetValue(mainState, out var condition) == true
        && (mainState == currentStateKey ? CheckStayCondition(condition) : CheckEntryCondition(condition, currentEvent));

    /// <summary>
    /// An EventCondition of None admits any event.
    /// </summary>
    public bool CheckEntryCondition(MainStateEntryCondition condition, EEnemyEvent currentEvent) =>
        (condition.EventCondition == EEnemyEvent.None || condition.EventCondition == currentEvent) && Passes(condition.StateConditions);

    public bool CheckStayCondition(MainStateEntryCondition condition) => Passes(condition.StayConditions);

    /// <summary>
    /// No conditions means passed, so Detect without stay conditions does not fall back to Peaceful
    /// by itself.
    /// </summary>
    private bool Passes(IReadOnlyList<EnemyStateConditionData>? conditions) =>
        conditions is not { Count: > 0 } || _conditionChecker.CheckConditionDatas(conditions);
}

/// <summary>A main state leaves the work to a machine of its own, which begins anew each time.</summary>
public abstract class EnemyMainStateBase<TSubStateType, TSubFSM> : StateBase<EEnemyMainStateType, EnemySharedContext>
    where TSubStateType : struct, Enum
    where TSubFSM : EnemySubFSMBase<TSubStateType>
{
    /// <summary>
    /// Stays null if the preset has no settings for this state; the state then does nothing.
    /// </summary>
    protected TSubFSM? _subFSM;

    protected abstract TSubFSM CreateSubFSM();

    protected override void OnInit()
    {
        // The comparison with true covers both a missing preset, which gives null, and a missing
        // key.
        if (EnemyMainFSM.PresetOf(_context)?.StateConfigSet.TryGetValue(StateKey, out var stateConfigs) != true)
            return;
        var handler = new CoroutineHandler(StartCoroutine, StopCoroutine);
        _subFSM = CreateSubFSM();
        _subFSM.Init(handler, _context, stateConfigs);
    }

    /// <summary>
    /// The sub-machine outlives a visit, so what the last one left is dropped before it runs again.
    /// </summary>
    protected override void OnEnter() => _subFSM?.Abort();

    protected override void OnUpdate() => _subFSM?.Update();

    protected override void OnExit() => _subFSM?.Abort();

    protected override void OnRelease()
    {
        _subFSM?.Release();
        _subFSM = null;
    }
}

public sealed class EnemyMainState_Peaceful : EnemyMainStateBase<EPeacefulSubStateType, EnemySubFSM_Peaceful>
{
    public override EEnemyMainStateType StateKey => EEnemyMainStateType.Peaceful;

    protected override EnemySubFSM_Peaceful CreateSubFSM() => new();
}

public sealed class EnemyMainState_Detect : EnemyMainStateBase<EDetectSubStateType, EnemySubFSM_Detect>
{
    public override EEnemyMainStateType StateKey => EEnemyMainStateType.Detect;
    public override bool CanExit => _subFSM?.CanExitByCurrenctState ?? true;

    protected override EnemySubFSM_Detect CreateSubFSM() => new();
}

public sealed class EnemyMainState_Combat : EnemyMainStateBase<EEnemyCombatSubStateType, EnemySubFSM_Combat>
{
    public override EEnemyMainStateType StateKey => EEnemyMainStateType.Combat;
    /// <summary>
    /// A running blow holds the main state until its phases are done; without a sub-machine nothing
    /// does.
    /// </summary>
    public override bool CanExit => _subFSM?.CanExitByCurrenctState ?? true;

    protected override EnemySubFSM_Combat CreateSubFSM() => new();

    protected override void OnEnter()
    {
        base.OnEnter();
        // Comes after the abort in base.OnEnter, which would otherwise fall on what was just
        // restored.
        _subFSM?.RestoreCombatPatternResume();
    }

    protected override void OnExit()
    {
        // Saved while the sub-machine still runs; base.OnExit aborts it.
        _subFSM?.SaveCombatPatternResume();
        base.OnExit();
    }
}

public sealed class EnemyMainState_Dead : EnemyMainStateBase<EDeadSubStateType, EnemySubFSM_Dead>
{
    public override EEnemyMainStateType StateKey => EEnemyMainStateType.Dead;

    protected override EnemySubFSM_Dead CreateSubFSM() => new();

    protected override void OnEnter()
    {
        // A dead enemy forgets its place in the pattern, so it does not take it up again after a
        // revival.
        _context?.ClearCombatPatternResume();
        base.OnEnter();
    }
}
