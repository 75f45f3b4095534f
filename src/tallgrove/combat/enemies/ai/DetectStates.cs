/*
 * Holds what an enemy does after it has noticed somebody and when it is dead. The two selector
 * machines make a new state for a key, or give null for one they do not know. DetectRun fixes
 * speed and settings on entry, plays the detect clip, and stops clip and movement on exit;
 * DetectState_Chase runs after the target until within range, and DetectState_Flee runs away from
 * it for a set time. DeadState_Dead stops and plays the death clip.
 */
using System.Numerics;

namespace Tallgrove.Combat;

public sealed class EnemySubFSM_Detect : EnemySelectorSubFSM<EDetectSubStateType>
{
    protected override StateBase<EDetectSubStateType, EnemySubStateContext>? GetOrCreateState(EDetectSubStateType stateKey) =>
        stateKey switch
        {
            EDetectSubStateType.Flee => new DetectState_Flee(),
            EDetectSubStateType.Chase => new DetectState_Chase(),
            _ => null,
        };
}

public sealed class EnemySubFSM_Dead : EnemySelectorSubFSM<EDeadSubStateType>
{
    protected override StateBase<EDeadSubStateType, EnemySubStateContext>? GetOrCreateState(EDeadSubStateType stateKey) =>
        stateKey == EDeadSubStateType.Dead ? new DeadState_Dead() : null;
}

/// <summary>Runs, and shows why.</summary>
public abstract class DetectRun : EnemySubStateBase<EDetectSubStateType>
{
    private float _moveSpeed;
    protected DetectSubStateParams? _detectParams;

    protected override void OnEnterSetup()
    {
        // Read once, so a change of the stat during the run has no effect on it.
        _moveSpeed = GetMoveSpeedScale() * _context!.GetStatValue(EStatType.Move_Speed);
        _detectParams = GetSubStateParams() as DetectSubStateParams;
        if (_detectParams is { HasDetectAnim: true })
            _context.PlayCustomAttack(_detectParams.DetectAnimHash);
    }

    protected override void OnExit()
    {
        if (_detectParams is { HasDetectAnim: true })
            _context?.StopCustomAttack(_detectParams.DetectAnimHash);
        _context?.StopMovement();
        // Cleared after the lines above have used it; subclasses must read it before they call
        // base.OnExit.
        _detectParams = null;
        base.OnExit();
    }

    protected void Run(Vector3 destination) => _context!.MoveDestination(MovementModule.EMovementType.Run, destination, _moveSpeed);
}

public sealed class DetectState_Chase : DetectRun
{
    private float _sqrAttackRange;

    public override EDetectSubStateType StateKey => EDetectSubStateType.Chase;
    /// <summary>
    /// Holds the enemy in the chase while it has a target out of range.
    /// </summary>
    public override bool CanExit => _context is not { } context || !context.GetTarget().Exists() || CheckArrived();

    protected override void OnEnterSetup()
    {
        base.OnEnterSetup();
        var hasTarget = _context!.GetTarget().Exists(out var target);
        // A Range of 2 and a Radius of 0.5 give 2.5, kept as 6.25. Without a target it is 0, and
        // CheckArrived stays false.
        var range = hasTarget ? _context.GetStatValue(EStatType.Range) + target!.Radius : 0;
        _sqrAttackRange = range * range;
        if (_detectParams is { ChaseAimAnimHash: not 0 })
            _context.PlayCustomAttack(_detectParams.ChaseAimAnimHash);
        if (hasTarget)
            Run(target!.Transform.Position);
    }

    protected override void OnUpdate()
    {
        // The target moves, so its place is sent anew each tick.
        if (_context?.GetTarget() is { } target && !CheckArrived())
            Run(target.Transform.Position);
    }

    protected override void OnExit()
    {
        if (_detectParams is { ChaseAimAnimHash: not 0 })
            _context?.StopCustomAttack(_detectParams.ChaseAimAnimHash);
        base.OnExit();
    }

    private bool CheckArrived() =>
        _context?.GetTarget() is { } target
        && _context.GetOwner() is { } owner
        && Vector3.DistanceSquared(owner.Transform.Position, target.Transform.Position) < _sqrAttackRange;
}

public sealed class DetectState_Flee : DetectRun
{
    /// <summary>
    /// Both the distance to run and the length of the ray that looks for obstacles.
    /// </summary>
    private const float FLEE_POS_FACTOR = 10;
    private const string OBSTACLE_LAYER_NAME = "EnemyObstacle";

    private static readonly LayerMask s_obstacles = LayerMask.Of(OBSTACLE_LAYER_NAME);
    private double _endTime;

    public override EDetectSubStateType StateKey => EDetectSubStateType.Flee;
    /// <summary>
    /// Time alone decides; reaching a destination just picks the next.
    /// </summary>
    public override bool CanExit => Time.Now >= _endTime;

    protected override void OnEnterSetup()
    {
        base.OnEnterSetup();
        _endTime = Time.Now + GetDuration();
        Run(GetFleeDest());
    }

    protected override void OnUpdate()
    {
        if (_context!.IsArrived())
            Run(GetFleeDest());
    }

    private Vector3 GetFleeDest() =>
        _context!.GetOwner() is { } owner
            ? owner.Transform.Position + AdjustDirectionByObstacle(owner, GetFleeDirection(owner)) * FLEE_POS_FACTOR
            : default;

    /// <summary>
    /// Without a target it runs the way it faces.
    /// </summary>
    private Vector3 GetFleeDirection(ICharacter owner) =>
        _context!.GetTarget() is { } target ? FlatAway(owner, target.Transform.Position) : owner.Transform.Forward;

    /// <summary>Back past itself, when something stands in the way.</summary>
    private static Vector3 AdjustDirectionByObstacle(ICharacter owner, Vector3 direction) =>
        Physics.RayCast(owner.Transform.Position + Vector3.UnitY, direction, FLEE_POS_FACTOR, s_obstacles, out var hit)
            ? FlatAway(owner, hit.Point)
            : direction;

    /// <summary>
    /// Height is dropped after normalising, so the result is level but can be shorter than 1: (3,
    /// 4, 0) becomes (0.6, 0, 0), and the run is then 6 long.
    /// </summary>
    private static Vector3 FlatAway(ICharacter owner, Vector3 from) => (owner.Transform.Position - from).Normalised() with { Y = 0 };
}

/// <summary>Lies there until somebody gives it health again.</summary>
public sealed class DeadState_Dead : EnemySubStateBase<EDeadSubStateType>
{
    private static readonly AnimData _dieAnimData = AnimData.CreateTrigger(EAnimType.Die);

    public override EDeadSubStateType StateKey => EDeadSubStateType.Dead;
    /// <summary>
    /// Holds within EnemySubFSM_Dead; EnemyMainState_Dead does not pass it on, so the main machine
    /// is not bound by it.
    /// </summary>
    public override bool CanExit => false;

    protected override void OnEnterSetup()
    {
        _context!.StopMovement();
        _context.PlayAnimation(_dieAnimData);
    }
}
