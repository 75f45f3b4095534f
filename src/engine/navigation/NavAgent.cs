using System.Numerics;

namespace Corvane.Engine;

/// <summary>Walks its object over the walkable area. Agents pass through each other.</summary>
public sealed class NavAgent : SceneComponent
{
    private const float LongestStretch = 5; // beyond it another way may be shorter

    private readonly List<Vector2> _corners = [];
    private Vector2 _goal;
    private Vector2 _foundGoal;
    private float _speed;
    private int _next;
    private int _version;

    [Set]
    public float Speed { get; set; } = 3.5f;

    [Set]
    public float Acceleration { get; set; } = 40;

    /// <summary>Degrees a second.</summary>
    [Set]
    public float TurnSpeed { get; set; } = 720;

    /// <summary>At 0 it ends exactly on its goal.</summary>
    [Set]
    public float StoppingDistance { get; set; }

    [Set]
    public bool TurnsItself { get; set; } = true;

    /// <summary>Exactly 0 when it has arrived or has nowhere to go.</summary>
    public Vector3 Velocity { get; private set; }
    public bool HasPath => _next < _corners.Count;
    public bool IsPathPending { get; private set; }
    public bool IsOnArea => Navigation.IsOnArea(Place);

    /// <summary>Waits where it is, and keeps its path.</summary>
    [Set]
    public bool IsStopped { get; set; }

    /// <summary>Along its path. 0 without one, without end while it waits for one.</summary>
    public float RemainingDistance
    {
        get
        {
            if (!HasPath)
                return IsPathPending ? float.PositiveInfinity : 0;
            var length = 0f;
            for (var (i, from) = (_next, Place); i < _corners.Count; from = _corners[i++])
                length += Vector2.Distance(from, _corners[i]);
            return length;
        }
    }

    private Vector2 Place => Navigation.Flat(Object.Position);

    /// <summary>Does nothing for an agent that is switched off or stands beside the area.</summary>
    public bool SetDestination(Vector3 goal)
    {
        if (!IsActiveAndEnabled || Navigation.FindBack(Place) is null)
            return false;
        var isOld = HasPath && _goal == Navigation.Flat(goal);
        _goal = Navigation.Flat(goal);
        if (!isOld && !StretchesWay())
            FindWay();
        return true;
    }

    /// <summary>Whoever chases sets a new goal in every frame: most of the time the end of the old way leads there too.</summary>
    private bool StretchesWay()
    {
        if (
            _corners.Count - _next < 2
            || _version != Navigation.Version
            || Vector2.Distance(_goal, _foundGoal) > LongestStretch
            || Navigation.IsStraight(Place, _goal)
            || !Navigation.IsStraight(_corners[^2], _goal)
        )
            return false;
        _corners[^1] = _goal;
        return true;
    }

    private void FindWay()
    {
        IsPathPending = !Navigation.TryFindWay(Place, _goal, _corners);
        if (IsPathPending)
            return;
        (_version, _foundGoal) = (Navigation.Version, _goal);
        if (_corners.Count == 0)
            ResetPath(); // nothing leads there
        else
            _next = Vector2.Distance(_corners[0], Place) < 0.01f ? 1 : 0;
    }

    public void ResetPath()
    {
        _corners.Clear();
        (_next, _speed, IsPathPending, Velocity) = (0, 0, false, default);
    }

    /// <summary>Puts it there, or on the nearest point of the area. False when there is none.</summary>
    public bool Warp(Vector3 position)
    {
        ResetPath();
        var place = Navigation.FindBack(Navigation.Flat(position));
        Object.Position = place is { } there ? new Vector3(there.X, position.Y, there.Y) : position;
        return place is not null;
    }

    /// <summary>One step by hand, kept on the area.</summary>
    public void Move(Vector3 offset)
    {
        if (!IsActiveAndEnabled || offset == default || Navigation.FindBack(Place) is null)
            return;
        GoTo(Navigation.Slide(Place, Navigation.Flat(offset)));
    }

    /// <summary>On the spot, as far as it turns in a frame.</summary>
    public void TurnTowards(Vector3 place) => TurnTowards(Navigation.Flat(place) - Place, TurnSpeed * Time.Delta);

    protected override void OnDisable() => ResetPath();

    protected override void OnUpdate()
    {
        if (IsPathPending || HasPath && _version != Navigation.Version)
            FindWay();
        if (HasPath)
            Walk(Time.Delta);
    }

    private void Walk(float seconds)
    {
        if (seconds <= 0)
            return;
        var remaining = RemainingDistance - StoppingDistance;
        var wanted = IsStopped ? 0 : MathF.Min(Speed, MathF.Sqrt(2 * Acceleration * MathF.Max(remaining, 0)));
        _speed =
            _speed < wanted ? MathF.Min(_speed + Acceleration * seconds, wanted) : MathF.Max(_speed - 2 * Acceleration * seconds, wanted);

        var from = Place;
        var (place, way) = (from, MathF.Min(_speed * seconds, MathF.Max(remaining, 0)));
        while (way > 0 && HasPath)
        {
            var ahead = Vector2.Distance(place, _corners[_next]);
            if (ahead > way)
            {
                place += (_corners[_next] - place) * (way / ahead);
                break;
            }
            place = _corners[_next++];
            way -= ahead;
        }

        var isThere = !IsStopped && remaining - _speed * seconds < 0.01f;
        if (isThere && StoppingDistance == 0)
            place = _corners[^1];
        GoTo(place);
        if (TurnsItself && place != from)
            TurnTowards(place - from, TurnSpeed * seconds);
        if (isThere)
            ResetPath();
        else
            Velocity = new Vector3(place.X - from.X, 0, place.Y - from.Y) / seconds;
    }

    private void GoTo(Vector2 place)
    {
        var position = Object.Position;
        Object.Position = new Vector3(place.X, position.Y, place.Y);
    }

    private void TurnTowards(Vector2 way, float most)
    {
        var wanted = float.RadiansToDegrees(MathF.Atan2(way.X, way.Y));
        var turn = Object.Turn;
        var rest = MathF.IEEERemainder(wanted - turn.Y, 360);
        Object.Turn = turn with { Y = turn.Y + Math.Clamp(rest, -most, most) };
    }
}
