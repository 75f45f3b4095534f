/*
 * Moves a group of enemies along a path by shifting a formation of places from point to point.
 * Init pairs each enemy with a place, gives it the path with its own offset and starts the state
 * machine, which OnUpdate then ticks. The states reach the swarm only through IEnemySwarmActions.
 * Idle waits for IdleDuration; Move waits until a living enemy has arrived, and on leaving it
 * shifts the formation. Where Form is used, it must come before Init.
 */
namespace Tallgrove.Combat;

public enum EEnemySwarmStateType
{
    Unknown = -1,
    Idle = 1,
    Move = 2,
}

/// <summary>What the states of a swarm see of it.</summary>
public interface IEnemySwarmActions
{
    PathHelper.Path? OwnPath { get; }
    float IdleDuration { get; }
    bool IsArrived { get; }
    void SetSwarmState(EEnemySwarmStateType state);
    void SetPoint(SceneObject? pointTf);
}

/// <summary>Enemies who walk one way side by side.</summary>
public sealed class EnemySwarm : BehaviourBase, IEnemySwarmActions
{
    [Set]
    private List<EnemyCharacter> _enemies = [];

    /// <summary>A place for each of them.</summary>
    [Set]
    private List<SceneObject> _formations = [];

    [Set]
    private SceneObject? _rootFormation = null;

    [Set]
    private int _pathID = -1;

    [Set]
    private float _idleDuration = 0;

    private EnemySwarmFSM? _fsm;
    private PathHelper.Path? _path;

    public PathHelper.Path? OwnPath => _path;
    public float IdleDuration => _idleDuration;

    /// <summary>One of them is there.</summary>
    public bool IsArrived
    {
        get
        {
            // One living arrival is enough for the whole swarm. The dead are passed over, so a
            // body lying at its place does not send the others on.
            foreach (var enemy in _enemies)
                if (enemy is { IsDead: false, IsArrived: true })
                    return true;
            return false;
        }
    }

    /// <summary>As they stand now, so they walk.</summary>
    public void Form(List<EnemyCharacter> enemies, int pathID)
    {
        (_enemies, _pathID, _rootFormation) = (enemies, pathID, new SceneObject("Formation"));
        _rootFormation.SetParent(Object, keepPlace: false);
        _formations = enemies.ConvertAll(enemy =>
        {
            var place = new SceneObject("Place");
            place.SetParent(_rootFormation, keepPlace: false);
            // The places are made in the order of the enemies, which is how Init pairs them again.
            place.LocalPosition = enemy.Object.LocalPosition;
            return place;
        });
    }

    public void Init()
    {
        if (_fsm is not null)
            return;
        // Zip stops at the shorter list and would leave some enemies without a place. After any of
        // these errors _fsm stays null, so OnUpdate does nothing and Init can be tried again.
        if (_enemies.Count != _formations.Count)
            Log.Error(
                $"[EnemySwarm] enemies/formations count mismatch. pathID={_pathID}, hierarchy={Object.Path}, enemies={_enemies.Count}, formations={_formations.Count}"
            );
        else if (!PathHelper.TryGetPath(_pathID, out _path) || _path is null)
            Log.Error($"[EnemySwarm] path not found. pathID={_pathID}, hierarchy={Object.Path}");
        else
        {
            // Offsets are measured from here: with the centre at (10, 0, 0), a place at (12, 0, 1)
            // walks the path shifted by (2, 0, 1).
            var centre = (_rootFormation.Alive() ?? Object).Position;
            foreach (var (enemy, place) in _enemies.Zip(_formations))
                if (enemy.Exists() && place.Exists())
                {
                    // The target is the place itself, not its position now, so in a swarm made by
                    // Form it moves along when SetPoint shifts the root.
                    enemy.SetTarget(place);
                    enemy.OverridePath(_path, place.Position - centre);
                }
            _fsm = new EnemySwarmFSM();
            _fsm.Init(this, this);
        }
    }

    public void Release()
    {
        _fsm?.Release();
        (_fsm, _path) = (null, null);
        // Form keeps the caller's list and not a copy, so this empties that list too.
        _enemies.Clear();
    }

    protected override void OnUpdate() => _fsm?.Update();

    public void SetSwarmState(EEnemySwarmStateType state)
    {
        foreach (var enemy in _enemies)
            enemy.Alive()?.SetSwarmState(state);
    }

    public void SetPoint(SceneObject? pointTf)
    {
        if (!_rootFormation.Exists())
            Log.Error($"[EnemySwarm] _rootFormation is null. pathID={_pathID}, hierarchy={Object.Path}");
        else if (pointTf.Exists())
            _rootFormation.Position = pointTf.Position;
    }
}

/// <summary>Rests, walks on, rests.</summary>
public sealed class EnemySwarmFSM : SimpleStateMachine<EEnemySwarmStateType>
{
    public void Init(SceneComponent host, IEnemySwarmActions actions)
    {
        Init(
            new Dictionary<EEnemySwarmStateType, SimpleState<EEnemySwarmStateType>>
            {
                [EEnemySwarmStateType.Idle] = new EnemySwarmState_Idle(),
                [EEnemySwarmStateType.Move] = new EnemySwarmState_Move(),
            },
            host,
            actions
        );
        // A start in Move shifts nothing yet: the formation stays where it is until that first
        // Move ends.
        ChangeState(Dice.Range(0, 2) == 0 ? EEnemySwarmStateType.Idle : EEnemySwarmStateType.Move);
    }
}

public abstract class EnemySwarmState : SimpleState<EEnemySwarmStateType>
{
    protected IEnemySwarmActions? _actions;
    protected double _startedAt;

    /// <summary>
    /// Anything that is not an IEnemySwarmActions becomes null, and the states then do nothing to a
    /// swarm.
    /// </summary>
    protected override void _Init(object? initParam) => _actions = initParam as IEnemySwarmActions;

    protected override void _Release() => _actions = null;

    protected override void _Start(EEnemySwarmStateType preStateKey, object? startParam)
    {
        // Taken anew on every entry, since Idle and Move both measure their wait from it.
        _startedAt = Time.Now;
        _actions.Alive()?.SetSwarmState(StateKey);
    }
}

public sealed class EnemySwarmState_Idle : EnemySwarmState
{
    public override EEnemySwarmStateType StateKey => EEnemySwarmStateType.Idle;

    protected override void _Update()
    {
        // With a duration of 0 the rest ends at the first update.
        if (Time.Now - _startedAt >= (_actions.Alive()?.IdleDuration ?? 0))
            ChangeState(EEnemySwarmStateType.Move);
    }
}

public sealed class EnemySwarmState_Move : EnemySwarmState
{
    /// <summary>
    /// Seconds after entry in which arrivals are not heeded, so an IsArrived still true from the
    /// last stop cannot end the move at once.
    /// </summary>
    private const double WAIT_DEALY_TIME = 0.05;

    /// <summary>
    /// Kept from one Move to the next, because the machine holds on to its state objects. It is
    /// raised before use, so the first point set is number 1 if there are several.
    /// </summary>
    private int _pathIndex;

    public override EEnemySwarmStateType StateKey => EEnemySwarmStateType.Move;

    protected override void _Update()
    {
        if (Time.Now - _startedAt >= WAIT_DEALY_TIME && _actions.Alive()?.IsArrived == true)
            ChangeState(EEnemySwarmStateType.Idle);
    }

    /// <summary>The formation goes on to the next point.</summary>
    protected override void _Finish(EEnemySwarmStateType nextStateKey)
    {
        if (!_actions.Exists(out var swarm))
            return;
        if (swarm.OwnPath?.Points is not { Count: > 0 } points)
        {
            Log.Error($"[EnemySwarmState_Move] path points is empty. pathID={swarm.OwnPath?.PathID}, pathIndex={_pathIndex}");
            return;
        }
        // Wraps at the end: three points are taken as 1, 2, 0, 1. As this happens on leaving Move,
        // the swarm rests with its places already at the next point.
        _pathIndex = (_pathIndex + 1) % points.Count;
        swarm.SetPoint(points[_pathIndex]);
    }
}
