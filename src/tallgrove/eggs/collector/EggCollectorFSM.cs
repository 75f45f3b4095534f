/*
 * Decides when the egg collector does what; how he does it lies behind IEggCollectorFSM. A job
 * runs from MovingToNest through Collecting and MovingToEggHatcher to MovingForCare and Caring,
 * and then by MovingToIdle to Idle. The moving states share one base, which asks for a step at
 * each update and changes to the next state on arrival. Idle has no update of its own, so he stays
 * there until ChangeState is called from outside.
 */
namespace Tallgrove.Eggs;

/// <summary>Where the egg collector may be sent.</summary>
public enum EMoveTarget
{
    EggHatcher = 0,
    EggHatcherCarePosition = 1,
    Nest = 2,
    IdlePosition = 3,
}

/// <summary>What he can do, for the states that decide when he does it.</summary>
public interface IEggCollectorFSM
{
    /// <summary>One step on the way. True: he is there.</summary>
    bool MoveAndCheckFinished(EMoveTarget target);
    /// <summary>
    /// Asked on the way, to notice that somebody was quicker, and while caring, to notice that the
    /// egg is gone.
    /// </summary>
    bool IsEggInEggHatcher();
    void CarryEggFromNest();
    void PullEggToHatcher();
    void StartCaring();
    void StopCaring();
    void SetAnimData(AnimData data);
    IEggHatcherBehaviourHandler? FindAnotherEmptyEggHatcher();
    bool ChangeEggHatcherTarget(IEggHatcherBehaviourHandler? hatcher);
    void EndCollecting();
}

/// <summary>From his seat to a nest, to a hatcher, beside its egg, and back.</summary>
public sealed class EggCollectorFSM : SimpleStateMachine<EggCollectorStateBase.StateType>
{
    /// <summary>
    /// Builds one object per state and keeps it for good, so fields in a state outlast a visit to
    /// it.
    /// </summary>
    public void Init(EggCollector collector)
    {
        EggCollectorStateBase[] states =
        [
            new EggCollectorIdleState(),
            new EggCollectorCaringState(),
            new EggCollectorMovingToNestState(),
            new EggCollectorCollectingState(),
            new EggCollectorMovingToEggHatcherState(),
            new EggCollectorMovingForCareState(),
            new EggCollectorMovingToIdleState(),
        ];
        // The collector is handed on as the parameter that _Init casts to IEggCollectorFSM.
        Init(
            states.ToDictionary(static state => state.StateKey, static SimpleState<EggCollectorStateBase.StateType> (state) => state),
            collector,
            collector
        );
    }

    /// <summary>
    /// The states without a job. MovingForCare is not among them, so he reaches the egg before he
    /// takes new work.
    /// </summary>
    public bool CanStartCollecting =>
        CurrentStateKey
            is EggCollectorStateBase.StateType.Idle
                or EggCollectorStateBase.StateType.Caring
                or EggCollectorStateBase.StateType.MovingToIdle;

    public void StartCollecting()
    {
        if (CanStartCollecting)
            ChangeState(EggCollectorStateBase.StateType.MovingToNest);
    }
}

public abstract class EggCollectorStateBase(EggCollectorStateBase.StateType key) : SimpleState<EggCollectorStateBase.StateType>
{
    public enum StateType
    {
        Unknown = 0,
        Idle = 1,
        Caring = 2,
        MovingToNest = 3,
        Collecting = 4,
        MovingToEggHatcher = 5,
        MovingForCare = 6,
        MovingToIdle = 7,
    }

    private const float MOVE_ANIM_SPEED = 10;

    /// <summary>
    /// Set by _Init, and not to be used before it.
    /// </summary>
    protected IEggCollectorFSM FSM { get; private set; } = null!;

    public override StateType StateKey => key;

    protected override void _Init(object? initParam) => FSM = (IEggCollectorFSM)initParam!;

    protected void Run() => FSM.SetAnimData(AnimData.CreateFloat(EAnimType.MoveSpeed, MOVE_ANIM_SPEED));

    protected void Stand() => FSM.SetAnimData(AnimData.CreateFloat(EAnimType.MoveSpeed, 0));
}

/// <summary>On the way to somewhere, where the next state begins.</summary>
public abstract class EggCollectorMovingState(EggCollectorStateBase.StateType key, EMoveTarget target, EggCollectorStateBase.StateType next)
    : EggCollectorStateBase(key)
{
    protected override void _Start(StateType preStateKey, object? startParam) => Run();

    /// <summary>
    /// The legs stop however the state ends, also when a new job interrupts the walk.
    /// </summary>
    protected override void _Finish(StateType nextStateKey) => Stand();

    protected override void _Update()
    {
        if (!FSM.MoveAndCheckFinished(target))
            return;
        // Before the change of state, so that the egg lies in the hatcher when MovingForCare
        // begins.
        OnArrived();
        ChangeState(next);
    }

    protected virtual void OnArrived() { }
}

public sealed class EggCollectorMovingToNestState()
    : EggCollectorMovingState(StateType.MovingToNest, EMoveTarget.Nest, StateType.Collecting);

public sealed class EggCollectorMovingForCareState()
    : EggCollectorMovingState(StateType.MovingForCare, EMoveTarget.EggHatcherCarePosition, StateType.Caring);

public sealed class EggCollectorMovingToIdleState()
    : EggCollectorMovingState(StateType.MovingToIdle, EMoveTarget.IdlePosition, StateType.Idle);

/// <summary>
/// Care follows at the same hatcher, because PullEggToHatcher frees the reservation but keeps the
/// target.
/// </summary>
public sealed class EggCollectorMovingToEggHatcherState()
    : EggCollectorMovingState(StateType.MovingToEggHatcher, EMoveTarget.EggHatcher, StateType.MovingForCare)
{
    /// <summary>The player may have been quicker: then another hatcher will do, and without one he keeps the egg.</summary>
    protected override void _Update()
    {
        // Checked at each update, since the hatcher can be filled while he is walking.
        if (!FSM.IsEggInEggHatcher())
        {
            base._Update();
            return;
        }
        // No step is taken in this update. The next one finds the new hatcher empty and walks
        // there.
        if (FSM.ChangeEggHatcherTarget(FSM.FindAnotherEmptyEggHatcher()))
            return;
        // Frees the hatcher he could not use. He goes to his idle place with the egg, and
        // StartCollecting may send him on from there.
        FSM.EndCollecting();
        ChangeState(StateType.MovingToIdle);
    }

    protected override void OnArrived() => FSM.PullEggToHatcher();
}

public sealed class EggCollectorIdleState() : EggCollectorStateBase(StateType.Idle)
{
    protected override void _Start(StateType preStateKey, object? startParam) => Stand();
}

/// <summary>Takes the egg, and a breath.</summary>
public sealed class EggCollectorCollectingState() : EggCollectorStateBase(StateType.Collecting)
{
    private const double WAIT_DURATION = 0.5;

    private double _waitStartTime;

    protected override void _Start(StateType preStateKey, object? startParam)
    {
        // Noted first, as CarryEggFromNest may change the state itself when there is no egg to be
        // had.
        _waitStartTime = Time.Now;
        FSM.CarryEggFromNest();
    }

    protected override void _Update()
    {
        // Begun at 20.0, the wait ends at the first update after 20.5.
        if (Time.Now > _waitStartTime + WAIT_DURATION)
            ChangeState(StateType.MovingToEggHatcher);
    }
}

/// <summary>Stays with the egg until it is gone.</summary>
public sealed class EggCollectorCaringState() : EggCollectorStateBase(StateType.Caring)
{
    private const double EGG_CHECK_INTERVAL = 1;

    /// <summary>
    /// The lowest value lets the first check happen at once. It is not reset between visits, so the
    /// checks keep their distance across them.
    /// </summary>
    private double _lastEggCheckTime = double.MinValue;

    protected override void _Start(StateType preStateKey, object? startParam)
    {
        Stand();
        FSM.StartCaring();
    }

    /// <summary>
    /// Runs on each way out, so the caring pose also ends when a new job calls him away.
    /// </summary>
    protected override void _Finish(StateType nextStateKey) => FSM.StopCaring();

    protected override void _Update()
    {
        // Checked at 12.0, the egg is looked at again after 13.0, not in each frame. He may
        // therefore sit there for about a second after it is gone.
        if (Time.Now <= _lastEggCheckTime + EGG_CHECK_INTERVAL)
            return;
        _lastEggCheckTime = Time.Now;
        if (!FSM.IsEggInEggHatcher())
            ChangeState(StateType.MovingToIdle);
    }
}
