using System.Numerics;

namespace Tallgrove.Tests.Long.Eyes;

/// <summary>On the way to something that he sees.</summary>
internal sealed class Errand
{
    private const double PATIENCE = 12;
    private const float BESIDE = 1.5f;
    private const float A_STEP = 1;

    private readonly List<Vector3> _corners = [];
    private double _givesUpAt;

    public SceneObject? Goal { get; private set; }

    /// <summary>He is there, and it takes a moment to buy or to take it.</summary>
    public bool IsToWaitThere { get; private set; }

    public void Begin(SceneObject goal) => (Goal, _givesUpAt, IsToWaitThere) = (goal, Time.Now + PATIENCE, false);

    public void Drop() => Goal = null;

    /// <returns>Where to push the stick. None: the errand is over.</returns>
    public Vector2? Step(Vector3 place)
    {
        if (
            Goal.Exists(out var goal)
            && goal.ActiveInHierarchy
            && Time.Now < _givesUpAt
            && goal.Get<EnemyCharacter>() is not { IsDead: true }
        )
        {
            if (GoTo(goal.Position, place) is { } way)
                return way;
            IsToWaitThere = goal.Get<EnemyCharacter>() is null;
        }
        Drop();
        return null;
    }

    /// <summary>Around what stands between: he sees that, too.</summary>
    /// <returns>None: he is there.</returns>
    public Vector2? GoTo(Vector3 goal, Vector3 place)
    {
        if (Trip.Distance(goal, place) < BESIDE)
            return null;
        var isPathKnown = Navigation.FindPath(place, NavMeshHelper.Calc_AvailableMovePoint(goal), _corners);
        return Sight.ToStick((isPathKnown ? _corners.Find(corner => Trip.Distance(corner, place) > A_STEP) : goal) - place);
    }
}
