using System.Numerics;

namespace Corvane.Engine;

/// <summary>
/// The ways from one walker to whatever others ask for. They share one search, which goes on a little in each frame and only
/// until the last who asks has his way: many goals cost no more than the farthest of them.
/// </summary>
public sealed class Footpaths
{
    private const int LeastCells = 5000; // about a third of a millisecond

    /// <summary>In few long frames a search takes no longer than in many short ones: the walker would leave its start far behind.</summary>
    private const float CellsPerSecond = 60 * LeastCells;

    /// <summary>
    /// So far he may go before it is searched again. Once a second has passed it is as little as a step: he may have stopped on the other
    /// side of something.
    /// </summary>
    private const float Stale = 6;
    private const float Step = 1;

    private readonly WayFinder _finder = new(Navigation.Ease);
    private Vector2 _start;
    private double _startedAt;
    private int _version = -1;
    private int _frame = -1;
    private bool _isAwaited;

    /// <summary>Rises when the walker has left the place where the last ways begin: whoever knows one should ask again.</summary>
    public int Round { get; private set; }

    /// <summary>Before anybody asks. More than once in a frame does no harm.</summary>
    public void Follow(Vector3 walker)
    {
        if (_frame == Time.Frame || Navigation.Grid is not { } grid)
            return;
        var (place, isStillAwaited) = (Navigation.Flat(walker), _isAwaited && _frame == Time.Frame - 1);
        _frame = Time.Frame;
        if (
            _version != Navigation.Version
            || !isStillAwaited && Vector2.Distance(place, _start) > (Time.Now - _startedAt < 1 ? Stale : Step)
        )
        {
            (_start, _startedAt, _version) = (place, Time.Now, Navigation.Version);
            _finder.LookAround(grid, place);
            Round++;
        }
        else if (_isAwaited)
            LookFarther();
        _isAwaited = false;
    }

    /// <summary>For whoever can't wait. False: all has been seen.</summary>
    public bool LookFarther() =>
        Navigation.Grid is { } grid && _finder.LookFarther(grid, Math.Max(LeastCells, (int)(CellsPerSecond * Time.UnscaledDelta)));

    /// <summary>Infinite where no way leads. None: not known yet, so ask again in the next frame.</summary>
    public float? DistanceTo(Vector3 goal) => Find(goal, out _, out _);

    /// <summary>
    /// Fills the corners of the way, or none where there is no way. False: not known yet, so ask again in the next frame.
    /// </summary>
    public bool TryFindWay(Vector3 goal, List<Vector3> corners)
    {
        if (Find(goal, out var grid, out var end) is not { } distance)
            return false;
        corners.Clear();
        if (!float.IsFinite(distance))
            return true;
        _finder.TakeWay(grid!, end);
        foreach (var corner in _finder.Corners)
            corners.Add(Navigation.Upright(corner));
        return true;
    }

    private float? Find(Vector3 goal, out WalkGrid? grid, out int end)
    {
        (grid, end) = (Navigation.Grid, -1);
        if (grid is null || _version != Navigation.Version || _finder.FindEnd(grid, Navigation.Flat(goal)) is not { } cell)
            return float.PositiveInfinity;
        end = cell;
        var distance = _finder.DistanceTo(end);
        _isAwaited |= distance is null;
        return distance;
    }
}
