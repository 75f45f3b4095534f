/*
 * Lets a peaceful enemy idle, stroll around a remembered position or follow a path. The sub-FSM
 * makes the state for a key, and each state sets itself up on entry and tells through CanExit when
 * it may be left. Both moving states rest on PeacefulWalk: Walk starts the movement, OnUpdate
 * looks for the arrival, and OnArrived lets the path state move on to its next point.
 */
using System.Numerics;

namespace Tallgrove.Combat;

public sealed class EnemySubFSM_Peaceful : EnemySelectorSubFSM<EPeacefulSubStateType>
{
    /// <summary>
    /// Each call makes a new state, so the remembered position and path index live only as long as
    /// that object.
    /// </summary>
    protected override StateBase<EPeacefulSubStateType, EnemySubStateContext>? GetOrCreateState(EPeacefulSubStateType stateKey) =>
        stateKey switch
        {
            EPeacefulSubStateType.Idle => new PeacefulState_Idle(),
            EPeacefulSubStateType.AreaMove => new PeacefulState_AreaMove(),
            EPeacefulSubStateType.PathMove => new PeacefulState_PathMove(),
            _ => null,
        };
}

/// <summary>Stands about for a while.</summary>
public sealed class PeacefulState_Idle : EnemySubStateBase<EPeacefulSubStateType>
{
    /// <summary>
    /// Must match the order in which IdleSubStateSerializedData hands over its numbers: minimum,
    /// then maximum.
    /// </summary>
    private const int PARAM_INDEX_IDLE_TIME_MIN = 0;
    private const int PARAM_INDEX_IDLE_TIME_MAX = 1;

    private double _idleEndTime;

    public override EPeacefulSubStateType StateKey => EPeacefulSubStateType.Idle;
    public override bool CanExit => Time.Now >= _idleEndTime;

    protected override void OnEnterSetup()
    {
        // Drawn once per entry: with 2 and 5, entered at time 10, the state may be left from some
        // moment between 12 and 15.
        _idleEndTime = Time.Now + Dice.Range(GetParam(PARAM_INDEX_IDLE_TIME_MIN), GetParam(PARAM_INDEX_IDLE_TIME_MAX));
        _context!.StopMovement();
    }
}

/// <summary>Walks to one point, and looks ten times a second whether it is there.</summary>
public abstract class PeacefulWalk : EnemySubStateBase<EPeacefulSubStateType>
{
    private const double ARRIVAL_CHECK_INTERVAL = 0.1;

    private double _lastArrivalCheckTime;
    /// <summary>
    /// While this is false CanExit is true, so a state that could not start a walk does not hold
    /// the enemy.
    /// </summary>
    private bool _isMoving;

    public sealed override bool CanExit => !_isMoving;

    protected virtual void OnArrived() { }

    protected void Walk(Vector3 destination)
    {
        _context!.MoveDestination(MovementModule.EMovementType.Walk, destination, _context.GetStatValue(EStatType.Move_Speed));
        (_isMoving, _lastArrivalCheckTime) = (true, Time.Now);
    }

    protected sealed override void OnUpdate()
    {
        if (!_isMoving || Time.Now - _lastArrivalCheckTime < ARRIVAL_CHECK_INTERVAL)
            return;
        _lastArrivalCheckTime = Time.Now;
        if (!_context!.IsArrived())
            return;
        // Stopping first keeps a new Walk begun in an OnArrived override from being cancelled
        // here.
        Stop();
        OnArrived();
    }

    protected sealed override void OnExit()
    {
        // Leaving in mid-walk skips OnArrived, so a path state heads for the same point when
        // entered again.
        Stop();
        base.OnExit();
    }

    protected override void OnRelease()
    {
        _isMoving = false;
        base.OnRelease();
    }

    private void Stop()
    {
        if (_isMoving)
            _context?.StopMovement();
        _isMoving = false;
    }
}

/// <summary>Strolls around the place where it first did so.</summary>
public sealed class PeacefulState_AreaMove : PeacefulWalk
{
    private const int PARAM_INDEX_MOVE_RANGE_MIN = 0;
    private const int PARAM_INDEX_MOVE_RANGE_MAX = 1;

    private Vector3 _spawnPosition;

    public override EPeacefulSubStateType StateKey => EPeacefulSubStateType.AreaMove;

    protected override void OnInit() => _spawnPosition = _context?.GetOwner() is { } owner ? owner.Transform.Position : default;

    protected override void OnEnterSetup()
    {
        // The angle gives a flat direction of length 1: angle 0 and a drawn distance of 3 lead 3
        // units along X from the remembered position.
        var (sin, cos) = MathF.SinCos(Dice.Range(0, MathF.Tau));
        Walk(
            _spawnPosition
                + new Vector3(cos, 0, sin) * Dice.Range(GetParam(PARAM_INDEX_MOVE_RANGE_MIN), GetParam(PARAM_INDEX_MOVE_RANGE_MAX))
        );
    }
}

/// <summary>Goes to the next point of its path.</summary>
public sealed class PeacefulState_PathMove : PeacefulWalk
{
    private PathHelper.Path? _path;
    /// <summary>
    /// Not reset on entry, so the path goes on where the last arrival left it.
    /// </summary>
    private int _pathIndex;
    private int _pathPointCount;

    public override EPeacefulSubStateType StateKey => EPeacefulSubStateType.PathMove;

    protected override void OnInit()
    {
        _path = _context?.GetMovePath();
        _pathPointCount = _path?.Points.Count ?? 0;
    }

    protected override void OnRelease()
    {
        _path = null;
        base.OnRelease();
    }

    protected override void OnEnterSetup()
    {
        if (_pathPointCount < 1)
            Log.Error("[PeacefulState_PathMove] Path가 유효하지 않습니다.");
        else if (FindPathPoint() is { } point)
            Walk(point.Position + _context!.GetPathOffset());
        else
            Log.Error(
                $"[PeacefulState_PathMove] PathPoint가 null입니다. (pathId={_path!.PathID}, index={_pathIndex}, count={_pathPointCount})"
            );
    }

    /// <summary>
    /// Wraps round: with 3 points the index runs 0, 1, 2, 0. The count must not be zero, which
    /// OnEnterSetup checks before any walk.
    /// </summary>
    protected override void OnArrived() => _pathIndex = (_pathIndex + 1) % _pathPointCount;

    /// <summary>Some may be gone.</summary>
    private SceneObject? FindPathPoint()
    {
        // Passes over missing points by moving the index itself, at most one full round. With 4
        // points, index 2 and that point gone, it returns point 3 and leaves the index at 3.
        for (var i = 0; i < _pathPointCount; i++)
        {
            if (_path!.Points[_pathIndex].Exists(out var point))
                return point;
            OnArrived();
        }
        return null;
    }
}
