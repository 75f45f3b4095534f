/*
 * Moves a character by handing goals to a navigation agent, or, in the agentless subclass, by
 * shifting the scene object directly, and passes the pace on to the model's animation. With an
 * agent, an order wakes it, snaps the goal to the walkable area and stores the goal and the
 * starting distance, which the progress queries read later. Without one, an order only stores goal
 * and speed, and UpdateMove does the travelling, so it has to be called in each frame. Release
 * drops the owner, agent and model references that the methods test before use.
 */
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>Walks a character over the walkable area, and lets its model show how fast.</summary>
public class MovementModule
{
    /// <summary>Each is also the value that the model's clips know it by.</summary>
    public enum EMovementType
    {
        Stop = 0,
        Walk = 1,
        Run = 2,
    }

    /// <summary>
    /// How far a wanted goal may lie from the walkable area and still be moved onto it.
    /// </summary>
    private const float NAVMESH_SAMPLEPOS_MAX_DIST = 30;
    /// <summary>
    /// Much shorter than the search for goals: a character standing further than this from the area
    /// is warned about and not pulled across the map.
    /// </summary>
    private const float LONGEST_PUSH = 5;
    private const int IDLE_ANIM_COUNT = 3;

    private static readonly LogClassPrinter _logger = new("MovementModule", "c2cf65");

    protected SceneObject? _ownerTf;
    protected NavAgent? _agent;
    protected CharacterModel.Handler? _modelHandler;
    /// <summary>
    /// Straight line from the owner to the requested goal when the order was given; 0 without an
    /// owner, which makes the progress query answer 0.
    /// </summary>
    protected float _totalDistance;
    /// <summary>
    /// The goal after snapping, needed for a distance while the path is still being worked out.
    /// </summary>
    private Vector3 _lastNavDestination;
    private bool _hasWarned;

    public MovementModule(SceneObject? ownerTf, NavAgent? agent, CharacterModel.Handler? modelHandler) =>
        (_ownerTf, _agent, _modelHandler) = (ownerTf, agent, modelHandler);

    /// <summary>
    /// Only looks. Unlike TryWakeAgent it does not enable the agent, and unlike TryReturnToArea it
    /// does not move it.
    /// </summary>
    private bool IsUsable => _agent.Exists() && _agent.Enabled && _agent.IsOnArea;

    public void SetModelHandler(CharacterModel.Handler? handler)
    {
        // A null or expired handler is ignored, so the one already held stays.
        if (handler is { IsExpired: false })
            _modelHandler = handler;
    }

    public virtual void Release() => (_ownerTf, _agent, _modelHandler) = (null, null, null);

    /// <summary>
    /// Not a pure query: an agent that has left the area is warped back on the way. An agent
    /// without a path that stands still counts as arrived, even if it was never sent anywhere.
    /// </summary>
    public virtual bool IsArrived() =>
        _agent.Exists()
        && _agent.Enabled
        && TryReturnToArea(nameof(IsArrived))
        && _agent is { IsPathPending: false, HasPath: false }
        && _agent.Velocity == Vector3.Zero;

    public virtual bool IsMoving() => IsUsable && _agent is { IsStopped: false } && _agent.Velocity != Vector3.Zero;

    /// <summary>The part of the way that is already behind it, despite the name.</summary>
    public virtual float GetRemainDistPercent() => IsUsable && _totalDistance > 0 ? 1 - _agent!.RemainingDistance / _totalDistance : 0;

    public virtual void Warp(Vector3 position) => _agent.Alive()?.Warp(position);

    public virtual void MoveDestination(EMovementType movementType, Vector3 destination, float moveSpeed)
    {
        // A refused order leaves the clips as they were, so the model does not walk on the spot.
        if (TrySetDestination(destination, moveSpeed, nameof(MoveDestination)))
            ShowMovement(movementType);
    }

    /// <summary>Without a word to the model, whose clips somebody else leads.</summary>
    public virtual void MoveDestinationNavOnly(Vector3 destination, float moveSpeed) =>
        TrySetDestination(destination, moveSpeed, nameof(MoveDestinationNavOnly));

    public virtual void SetNavMoveSpeed(float moveSpeed)
    {
        // A negative speed becomes 0; whether the agent is stopped does not change.
        if (_agent.Exists())
            _agent.Speed = MathF.Max(moveSpeed, 0);
    }

    public virtual float GetRemainingNavDistance()
    {
        if (!IsUsable || !_ownerTf.Exists())
            return 0;
        // While a path is pending, the straight line to the snapped goal is the answer, in place
        // of the agent's own figure.
        return _agent!.IsPathPending ? Vector3.Distance(_ownerTf.Position, _lastNavDestination) : MathF.Max(_agent.RemainingDistance, 0);
    }

    public virtual void StopMovement()
    {
        if (!_agent.Exists() || !_agent.Enabled || !TryReturnToArea(nameof(StopMovement)))
            return;
        _agent.ResetPath();
        // The path is dropped on each call, but speed and clips change only on the first, so
        // repeated stops do not draw a new idle clip.
        if (_agent.IsStopped)
            return;
        (_agent.Speed, _agent.IsStopped) = (0, true);
        ShowStop();
    }

    /// <summary>For those who have no agent to do it.</summary>
    public virtual void UpdateMove() { }

    /// <param name="direction">This frame's step, in units of the field.</param>
    public virtual void MoveByDirection(EMovementType movementType, Vector3 direction, float moveSpeed)
    {
        if (!TryWakeAgent())
            return;
        // Drops any earlier goal, so that the agent does not follow its old path while it is being
        // pushed by hand.
        _agent!.ResetPath();
        (_agent.IsStopped, _agent.Speed) = (false, moveSpeed);
        // The step is applied as it is given. The speed is only stored on the agent and does not
        // scale it.
        _agent.Move(direction);
        ShowMovement(movementType);
    }

    public virtual bool TryWarp(Vector3 target) => TryWarp(target, NAVMESH_SAMPLEPOS_MAX_DIST, areaMask: -1);

    /// <param name="areaMask">There is only one kind of area.</param>
    public virtual bool TryWarp(Vector3 target, float maxDistance, int areaMask)
    {
        if (!_agent.Exists())
            return false;
        if (Navigation.Nearest(target, maxDistance) is not { } place)
        {
            _logger.Warning(
                nameof(TryWarp),
                $"이름 : {_ownerTf.Alive()?.Name}, 목표 위치 근처 NavMesh 샘플 실패. target={target}, maxDistance={maxDistance}"
            );
            return false;
        }
        (_agent.Enabled, _agent.IsStopped) = (true, false);
        // Takes X and Z from the area but keeps the requested height: a target of (3, 2, 40) whose
        // nearest point is (4, 0, 38) warps to (4, 2, 38).
        return _agent.Warp(place with { Y = target.Y });
    }

    protected void ShowMovement(EMovementType movementType) => Tell(AnimData.CreateFloat(EAnimType.MoveSpeed, (float)movementType));

    protected void ShowStop()
    {
        ShowMovement(EMovementType.Stop);
        Tell(AnimData.CreateFloat(EAnimType.Idle, Dice.Range(0, IDLE_ANIM_COUNT)));
    }

    private void Tell(AnimData data)
    {
        if (_modelHandler is { IsExpired: false })
            _modelHandler.SetAnimationParams(data);
    }

    private bool TryWakeAgent()
    {
        if (!_agent.Exists())
            return false;
        _agent.Enabled = true;
        return _agent.IsOnArea;
    }

    private bool TrySetDestination(Vector3 destination, float moveSpeed, string caller)
    {
        if (!TryWakeAgent())
            return false;
        _agent!.IsStopped = false;
        // With no area in reach, the previous path, speed and stored distances stay in force.
        if (Navigation.Nearest(destination, NAVMESH_SAMPLEPOS_MAX_DIST) is not { } place)
            return WarnOffArea(caller, "에이전트가");
        _agent.Speed = moveSpeed;
        _agent.SetDestination(place);
        _lastNavDestination = place;
        // Progress is measured against this: an order over 10 units with 4 left gives 1 - 4 / 10 =
        // 0.6.
        _totalDistance = _ownerTf.Exists() ? Vector3.Distance(_ownerTf.Position, destination) : 0;
        return true;
    }

    /// <summary>Whoever was pushed off the area goes back to its nearest point. Whose whole land is still shut stays there.</summary>
    private bool TryReturnToArea(string caller)
    {
        if (_agent!.IsOnArea)
            return true;
        if (!_ownerTf.Exists() || Navigation.Nearest(_ownerTf.Position, LONGEST_PUSH) is not { } place)
            return WarnOffArea(caller, "_agent가");
        _agent.Warp(place);
        return _agent.IsOnArea;
    }

    /// <summary>Once: whoever lost its ground asks again in each frame.</summary>
    private bool WarnOffArea(string caller, string who)
    {
        // The flag is not reset, so a module warns once in its life, whichever caller came first.
        // The result is false either way, so callers can return it directly.
        if (_hasWarned)
            return false;
        _hasWarned = true;
        _logger.Warning(
            caller,
            $"이름 : {_ownerTf.Alive()?.Name}, {who} NavMesh 위에 있지 않습니다. 오브젝트 배치 및 NavMesh를 확인해주세요."
        );
        return false;
    }
}

/// <summary>Goes straight ahead through everything, for characters without an agent. Their owner calls <see cref="UpdateMove"/>.</summary>
public sealed class FreeMovementModule(SceneObject? ownerTf, CharacterModel.Handler? modelHandler)
    : MovementModule(ownerTf, null, modelHandler)
{
    /// <summary>
    /// Squared, so arrival means within 0.5 units.
    /// </summary>
    private const float FREE_MOVE_ARRIVED_SQR_DIST = 0.25f;
    private const float FREE_MOVE_ROTATE_SPEED = 10;

    private Vector3 _freeMoveDestination;
    private float _freeMoveSpeed;
    private bool _isFreeMoveActive;

    /// <summary>
    /// Height is left out, so it neither delays arrival nor changes during the walk.
    /// </summary>
    private Vector3 Way => _ownerTf.Exists() ? (_freeMoveDestination - _ownerTf.Position) with { Y = 0 } : default;

    public override void Release()
    {
        _isFreeMoveActive = false;
        base.Release();
    }

    /// <summary>
    /// With no move under way it counts as arrived; with one under way but no owner it does not.
    /// </summary>
    public override bool IsArrived() => !_isFreeMoveActive || _ownerTf.Exists() && Way.LengthSquared() <= FREE_MOVE_ARRIVED_SQR_DIST;

    public override bool IsMoving() => _isFreeMoveActive;

    public override float GetRemainDistPercent() =>
        !_isFreeMoveActive ? 1
        : _ownerTf.Exists() && _totalDistance > 0 ? 1 - Way.Length() / _totalDistance
        : 0;

    public override float GetRemainingNavDistance() => _isFreeMoveActive ? Way.Length() : 0;

    public override void SetNavMoveSpeed(float moveSpeed) => _freeMoveSpeed = MathF.Max(moveSpeed, 0);

    public override void Warp(Vector3 position)
    {
        if (_ownerTf.Exists())
            _ownerTf.Position = position;
    }

    public override void MoveDestination(EMovementType movementType, Vector3 destination, float moveSpeed)
    {
        MoveDestinationNavOnly(destination, moveSpeed);
        ShowMovement(movementType);
    }

    public override void MoveDestinationNavOnly(Vector3 destination, float moveSpeed)
    {
        (_freeMoveDestination, _freeMoveSpeed, _isFreeMoveActive) = (destination, moveSpeed, true);
        _totalDistance = _ownerTf.Exists() ? Vector3.Distance(_ownerTf.Position, destination) : 0;
    }

    public override void StopMovement()
    {
        (_isFreeMoveActive, _freeMoveSpeed) = (false, 0);
        ShowStop();
    }

    public override void UpdateMove()
    {
        if (!_isFreeMoveActive || !_ownerTf.Exists())
            return;
        var way = Way;
        if (way.LengthSquared() <= FREE_MOVE_ARRIVED_SQR_DIST)
        {
            // Arrival only ends the move. The model keeps its moving clip until StopMovement is
            // called.
            _isFreeMoveActive = false;
            return;
        }
        // The step is capped by the way left, so it cannot overshoot: at speed 6 and a frame of
        // 0.1 s the step would be 0.6, but with 0.55 left it moves 0.55.
        _ownerTf.Position += way.Normalised() * MathF.Min(_freeMoveSpeed * Time.Delta, way.Length());
        // Turns by a share of the angle left: 0.2 of it in a frame of 0.02 s, and all of it from
        // 0.1 s upwards.
        if (Angles.Towards(way) is { } turn)
            _ownerTf.Rotation = Quaternion.Slerp(_ownerTf.Rotation, turn, Math.Clamp(Time.Delta * FREE_MOVE_ROTATE_SPEED, 0, 1));
    }
}
