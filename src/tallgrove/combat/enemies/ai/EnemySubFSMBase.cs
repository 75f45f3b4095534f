/*
 * Chooses what an enemy does next within a main state and hands the chosen config to the state
 * that runs. For a decision by weight, the selector has the evaluator check conditions group by
 * group and draws one of the candidates. TrySelect stores the winner and turns its number into an
 * enum value; the entered state then fetches the config through the context's delegate and keeps
 * it until it exits. Init has to come first, as it supplies the shared context and the configs on
 * which the choice rests.
 */
using System.Runtime.CompilerServices;

namespace Tallgrove.Combat;

/// <summary>What an enemy does within one main state.</summary>
public abstract class EnemySubFSMBase<TSubStateType>
    : StateMachineBase<TSubStateType, StateBase<TSubStateType, EnemySubStateContext>, EnemySubStateContext>
    where TSubStateType : struct, Enum
{
    /// <summary>
    /// Turns a config's plain number into the enum without boxing. BitCast demands equal sizes, so
    /// the enum must have a four-byte base, and two names with one value would make ToDictionary
    /// throw on the duplicate key.
    /// </summary>
    private static readonly Dictionary<int, TSubStateType> _cachedStateTypeSet = Enum.GetValues<TSubStateType>()
        .ToDictionary(static type => Unsafe.BitCast<TSubStateType, int>(type));

    protected EnemySharedContext? _sharedContext;
    protected List<EnemyStateConfig>? _stateConfigs;
    private EnemyStateConfig? _selectedConfig;

    public void Init(CoroutineHandler? coroutineHandler, EnemySharedContext? context, List<EnemyStateConfig>? stateConfigs)
    {
        if (context is null || coroutineHandler is null || stateConfigs is null)
        {
            Log.Error($"{(context is null ? "context" : coroutineHandler is null ? "coroutineHandler" : "stateConfigs")}가 null입니다.");
            return;
        }
        (_sharedContext, _stateConfigs) = (context, stateConfigs);
        // Comes after the fields are set, because OnInit overrides read them without a null check.
        // The context gets the method rather than a config, so it reports the selection of the
        // moment.
        Init(new EnemySubStateContext(context, GetStateConfig), coroutineHandler);
    }

    public EnemyStateConfig? GetStateConfig() => _selectedConfig;

    protected override void OnRelease() => (_sharedContext, _stateConfigs, _selectedConfig) = (null, null, null);

    /// <summary>The state that is entered next reads it.</summary>
    protected bool TrySelect(EnemyStateConfig config, out TSubStateType state)
    {
        // Stored before the lookup, so it changes even when the number is unknown; a running state
        // keeps the reference it took on entry.
        _selectedConfig = config;
        return _cachedStateTypeSet.TryGetValue(config.SubStateTypeID, out state);
    }
}

/// <summary>Draws the next state among those whose conditions hold.</summary>
public abstract class EnemySelectorSubFSM<TSubStateType> : EnemySubFSMBase<TSubStateType>
    where TSubStateType : struct, Enum
{
    private EnemySubStateSelector? _selector;

    protected override void OnInit() => _selector = new EnemySubStateSelector(_sharedContext!, _stateConfigs!);

    protected override void OnRelease()
    {
        _selector = null;
        base.OnRelease();
    }

    protected override bool TryDecideNextState(out TSubStateType nextStateKey)
    {
        nextStateKey = default;
        return _selector?.Select() is { } config && TrySelect(config, out nextStateKey);
    }
}

public sealed class EnemySubStateSelector(EnemySharedContext context, List<EnemyStateConfig> stateConfigs)
{
    private readonly EnemySubStateEvaluator _evaluator = new(context, stateConfigs);

    /// <summary>None when nothing may be done now: then all stays as it is.</summary>
    public EnemyStateConfig? Select() => SelectByWeight(_evaluator.Evaluate());

    private static EnemyStateConfig? SelectByWeight(List<EnemyStateConfig> candidates)
    {
        // A lone candidate wins without a draw, whatever its weight.
        if (candidates.Count <= 1)
            return candidates.Count == 0 ? null : candidates[0];
        var total = 0;
        foreach (var candidate in candidates)
            total += candidate.Weight;
        if (total < 1)
            return candidates[Dice.Range(0, candidates.Count)];
        // With weights 10, 30 and 60, a roll of 25 leaves 15 after the first and -15 after the
        // second, so the second wins. A candidate of weight 0 is passed over here, since it cannot
        // take the rest below 0.
        var rest = Dice.Range(0, total);
        foreach (var candidate in candidates)
            if ((rest -= candidate.Weight) < 0)
                return candidate;
        return candidates[0];
    }
}

/// <summary>Finds the first group in which something may be done.</summary>
public sealed class EnemySubStateEvaluator(EnemySharedContext context, List<EnemyStateConfig> stateConfigs)
{
    private readonly EnemyConditionChecker _conditionChecker = new(context);
    /// <summary>
    /// Grouped once, so configs added to the list later are not seen. Groups keep the order of
    /// first appearance and are not sorted by number: priorities 5, 1, 5 give group 5 with two
    /// configs, then group 1.
    /// </summary>
    private readonly EnemyStateConfig[][] _evaluatedStateConfigsByPriority =
    [
        .. stateConfigs.GroupBy(config => config.Priority).Select(group => group.ToArray()),
    ];
    /// <summary>
    /// One list serves all calls: the next Evaluate empties it, so a caller must not keep the
    /// result.
    /// </summary>
    private readonly List<EnemyStateConfig> _evaluatedStateConfigs = [];

    public List<EnemyStateConfig> Evaluate()
    {
        _evaluatedStateConfigs.Clear();
        foreach (var group in _evaluatedStateConfigsByPriority)
        {
            foreach (var config in group)
                if (_conditionChecker.CheckConditionDatas(config.ConditionDatas))
                    _evaluatedStateConfigs.Add(config);
            // Later groups are not even checked once this one has a candidate, so weights compete
            // only within a group.
            if (_evaluatedStateConfigs.Count > 0)
                break;
        }
        return _evaluatedStateConfigs;
    }
}

public sealed class EnemyConditionChecker(EnemySharedContext? context)
{
    public void Release() => context = null;

    /// <summary>One of them is enough.</summary>
    public bool CheckConditionDatas(IReadOnlyList<EnemyStateConditionData> defs)
    {
        for (var i = 0; i < defs.Count; i++)
            if (CheckCondition(defs[i]))
                return true;
        // An empty list ends here as unmet; EnemyStateConfig avoids that by putting a default
        // condition in its place.
        return false;
    }

    public bool CheckCondition(EnemyStateConditionData data)
    {
        if (context is null)
        {
            Log.Error("_context가 null입니다.");
            return false;
        }
        switch (data.ConditionType)
        {
            case EEnemyStateConditionType.None:
                return true;
            case EEnemyStateConditionType.HpPercentGreaterOrEqual:
                return context.GetHpPercent() >= data.ConditionValue;
            case EEnemyStateConditionType.HpPercentLessOrEqual:
                return context.GetHpPercent() <= data.ConditionValue;
            case EEnemyStateConditionType.HasPath:
                return HasPathPoints(context.GetMovePath());
            case EEnemyStateConditionType.HasTarget:
                return context.HasTarget;
            default:
                Log.Error($"type이 {data.ConditionType}인 조건을 체크할 수 없습니다.");
                return false;
        }
    }

    public static bool HasPathPoints(PathHelper.Path? path)
    {
        for (var i = 0; i < path?.Points.Count; i++)
            if (path.Points[i].Exists())
                return true;
        return false;
    }
}

/// <summary>One thing an enemy does. It keeps the settings it was entered with.</summary>
public abstract class EnemySubStateBase<TStateType> : StateBase<TStateType, EnemySubStateContext>
    where TStateType : struct, Enum
{
    /// <summary>
    /// Held apart from the machine's selection, which may move on while this state still runs.
    /// </summary>
    private EnemyStateConfig? _stateConfig;

    protected virtual void OnEnterSetup() { }

    protected override void OnInit() { }

    protected override void OnRelease() => _stateConfig = null;

    protected override void OnUpdate() { }

    /// <summary>
    /// From here on the getters below return 0 or null, so an override that needs them must read
    /// them before calling this.
    /// </summary>
    protected override void OnExit() => _stateConfig = null;

    protected override void OnEnter()
    {
        if (_context is null)
            return;
        _stateConfig = _context.GetStateConfig();
        OnEnterSetup();
    }

    protected float GetParam(int index) => _stateConfig?.GetParam(index) ?? 0;

    protected float GetDuration() => GetSubStateParams()?.Duration ?? 0;

    protected float GetMoveSpeedScale() => GetSubStateParams()?.MoveSpeedScale ?? 0;

    protected EnemySubStateParams? GetSubStateParams() => _stateConfig?.SubStateParams;
}
