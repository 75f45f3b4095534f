using System.Numerics;

namespace Corvane.Engine;

/// <summary>Finds ways over the grid (A*) and pulls them straight. Reused, so that finding allocates nothing.</summary>
/// <param name="ease">How much room its ways leave on both sides, except where there is none.</param>
internal sealed class WayFinder(float ease = 0)
{
    private const float StartReach = 6;
    private const float GoalReach = 12;

    /// <summary>How much longer a way may be that leaves room.</summary>
    private const float Detour = 2;

    private static readonly float Slanted = MathF.Sqrt(2);

    private readonly CellQueue _open = new();
    private readonly List<int> _cells = [];
    private int[] _round = [];
    private int[] _before = [];
    private float[] _cost = [];
    private int _thisRound;
    private int _first;
    private Vector2? _goal;
    private Vector2 _start;
    private float _seen;

    public List<Vector2> Corners { get; } = [];

    /// <summary>How much work it was.</summary>
    public int Visited { get; private set; }

    /// <summary>Before the first way is looked for.</summary>
    public void MakeRoom(WalkGrid grid)
    {
        var size = grid.Width * grid.Height;
        if (_round.Length < size)
            (_round, _before, _cost, _thisRound) = (new int[size], new int[size], new float[size], 0);
    }

    /// <param name="mayFallShort">Whether the way may end at the point nearest to a goal that cannot be reached.</param>
    public bool Find(WalkGrid grid, Vector2 from, Vector2 to, bool mayFallShort)
    {
        Corners.Clear();
        Visited = 1;
        if (grid.Nearest(from, mayFallShort ? StartReach : 1) is not { } start)
            return false;
        if (grid.Room(to) >= 0 && grid.IsStraight(start, to, out _, ease))
        {
            Corners.Add(start);
            Corners.Add(to);
            return true;
        }
        if (NearestOpen(grid, start) is not { } first)
            return false;
        var island = grid.IslandOf(first);
        var last = grid.CellAt(to);
        var goal = to;
        if (grid.Room(to) < 0 || !grid.IsOpen(last) || grid.IslandOf(last) != island)
        {
            if (grid.Nearest(to, mayFallShort ? GoalReach : Slanted, island) is not { } near)
                return false;
            (goal, last) = (grid.Room(to) >= 0 && grid.IsStraight(near, to, out _) ? to : near, grid.CellAt(near));
        }
        if (!Search(grid, first, last))
            return false;
        Pull(grid, start, goal, last);
        return true;
    }

    private static int? NearestOpen(WalkGrid grid, Vector2 point)
    {
        var cell = grid.CellAt(point);
        return grid.IsOpen(cell) ? cell : grid.OpenCellNear(point, 3);
    }

    private bool Search(WalkGrid grid, int first, int last)
    {
        Begin(grid, first, grid.PointOf(last));
        return GoOn(grid, int.MaxValue, last);
    }

    /// <param name="goal">None: to look around in all directions.</param>
    private void Begin(WalkGrid grid, int first, Vector2? goal)
    {
        _thisRound++;
        _open.Clear();
        (_goal, _seen) = (goal, 0);
        Reach(grid, first, -1, 0);
    }

    private bool GoOn(WalkGrid grid, int cells, int last)
    {
        for (; cells > 0 && _open.TryDequeue(out var cell, out var sum); cells--)
        {
            Visited++;
            if (cell == last)
                return true;
            var cost = _cost[cell];
            if (sum > cost + Estimate(grid, cell) + 0.01f)
                continue; // there was a shorter way
            _seen = cost;
            for (var y = -1; y <= 1; y++)
            {
                for (var x = -1; x <= 1; x++)
                {
                    var next = cell + y * grid.Width + x;
                    if (
                        next == cell
                        || !grid.IsOpen(next)
                        || x != 0 && y != 0 && !(grid.IsOpen(cell + x) && grid.IsOpen(cell + y * grid.Width))
                    )
                        continue;
                    Reach(grid, next, cell, cost + (x != 0 && y != 0 ? Slanted : 1) * (grid.IsRoomy(next, ease) ? 1 : Detour));
                }
            }
        }
        return false;
    }

    private void Reach(WalkGrid grid, int cell, int before, float cost)
    {
        if (_round[cell] == _thisRound && _cost[cell] <= cost)
            return;
        (_round[cell], _before[cell], _cost[cell]) = (_thisRound, before, cost);
        _open.Enqueue(cell, cost + Estimate(grid, cell));
    }

    private float Estimate(WalkGrid grid, int cell)
    {
        if (_goal is not { } goal)
            return 0;
        var way = Vector2.Abs(goal - grid.PointOf(cell));
        return MathF.Max(way.X, way.Y) + (Slanted - 1) * MathF.Min(way.X, way.Y);
    }

    // ---- from one place to many goals

    /// <summary>Begins a search in all directions, which goes on with <see cref="LookFarther"/>.</summary>
    public void LookAround(WalkGrid grid, Vector2 from)
    {
        MakeRoom(grid);
        _start = grid.Nearest(from, StartReach) ?? from;
        _first = NearestOpen(grid, _start) ?? grid.CellAt(_start);
        Begin(grid, _first, goal: null);
    }

    /// <summary>False: all has been seen.</summary>
    public bool LookFarther(WalkGrid grid, int cells)
    {
        GoOn(grid, cells, last: -1);
        return _open.Count > 0;
    }

    /// <summary>Where a way to that point can end.</summary>
    public int? FindEnd(WalkGrid grid, Vector2 to) => grid.OpenCellNear(to, GoalReach, grid.IslandOf(_first));

    /// <summary>None: the search has not come there yet.</summary>
    public float? DistanceTo(int cell) =>
        _round[cell] == _thisRound && _cost[cell] <= _seen ? _cost[cell]
        : _open.Count == 0 ? float.PositiveInfinity
        : null;

    /// <summary>To where the search has come.</summary>
    public void TakeWay(WalkGrid grid, int last)
    {
        Corners.Clear();
        Pull(grid, _start, grid.PointOf(last), last);
    }

    /// <summary>Keeps only the corners where the straight way would be blocked.</summary>
    private void Pull(WalkGrid grid, Vector2 start, Vector2 goal, int last)
    {
        _cells.Clear();
        for (var cell = last; cell >= 0; cell = _before[cell])
            _cells.Add(cell);
        Corners.Add(start);
        var from = start;
        var seen = start;
        for (var i = _cells.Count - 1; i >= -1; i--)
        {
            var point = i < 0 ? goal : grid.PointOf(_cells[i]);
            var isNarrow = !grid.IsRoomy(_cells[Math.Max(i, 0)], ease);
            if (!grid.IsStraight(from, point, out _, isNarrow ? 0 : ease) && seen != from)
            {
                Corners.Add(seen);
                from = seen;
            }
            seen = point;
        }
        Corners.Add(goal);
    }
}
