/*
 * Keeps samples of the space around a walker, one unit apart, and answers what path search asks of
 * them. The constructor measures the area into _land, lowers it around pillars, closes narrow
 * places and then small pockets, and copies the result to _room. From then on Block and Free
 * change _room, while _land stays as what to return to. Room, IsStraight, PushIn and Nearest read
 * _room. Each marks the island numbers as old, and IslandOf works them out again when next asked.
 */
using System.Numerics;

namespace Corvane.Engine;

/// <summary>A turned rectangle that nobody can walk on.</summary>
internal readonly record struct Block(Vector2 Centre, Vector2 Half, Vector2 Along)
{
    /// <summary>
    /// Beyond this circle the block is at least Far away, and as samples are capped at Far - Body
    /// it could lower none of them.
    /// </summary>
    public float Reach => Half.Length() + WalkGrid.Far;

    /// <summary>Negative inside.</summary>
    public float DistanceTo(Vector2 point)
    {
        // The point in the rectangle's own axes, which takes an Along of length one. With Half (2,
        // 1), 5 along and 5 across is (3, 4) outside, so 5 away, and 1 along is -1.
        var way = point - Centre;
        var outside = Vector2.Abs(new Vector2(Vector2.Dot(way, Along), Vector2.Dot(way, new Vector2(-Along.Y, Along.X)))) - Half;
        return Vector2.Max(outside, Vector2.Zero).Length() + MathF.Min(MathF.Max(outside.X, outside.Y), 0);
    }

    public static bool AreNear(in Block a, in Block b) => Vector2.Distance(a.Centre, b.Centre) < a.Reach + b.Reach;
}

/// <summary>How much room there is around a walker, one sample a unit. Below 0 it would touch what is not walkable.</summary>
internal sealed class WalkGrid
{
    /// <summary>What walkers keep to every edge.</summary>
    public const float Body = 1;

    /// <summary>Nobody asks how far edges are beyond this.</summary>
    public const float Far = 8;

    private const int Tile = 6;

    /// <summary>What there has to be beside a walker, or a little farther on.</summary>
    private const float Ease = 0.8f;
    private const float Slack = 0.4f;

    private const float Closed = 0.4f;
    private const int LeastIsland = 40;

    private readonly float[] _land;
    private readonly float[] _room;
    private readonly int[] _islands;
    private bool _areIslandsOld = true;

    public Vector2 Min { get; }
    public int Width { get; }
    public int Height { get; }

    public WalkGrid(IWalkArea area)
    {
        Min = area.Min - Vector2.One;
        var size = area.Max - Min;
        (Width, Height) = ((int)size.X + 3, (int)size.Y + 3);
        (_land, _room, _islands) = (new float[Width * Height], new float[Width * Height], new int[Width * Height]);
        // Each row of tiles writes rows of _land that no other does. area.Room is called from
        // several threads at once and has to bear that.
        Parallel.For(
            0,
            (Height + Tile - 1) / Tile,
            row =>
            {
                for (var left = 0; left < Width; left += Tile)
                    Measure(area, left, row * Tile);
            }
        );
        foreach (var (centre, radius) in area.Pillars)
            Each(
                centre,
                radius + Far,
                (cell, point) => _land[cell] = MathF.Min(_land[cell], Vector2.Distance(centre, point) - radius - Body)
            );
        // Narrow places go first, since closing them is what cuts pockets off. IsPocket() runs
        // ahead of its Close and counts on the land that the first pass left.
        Close(IsNarrow);
        Close(IsPocket());
        _land.CopyTo(_room, 0);
        _areIslandsOld = true;
    }

    private void Close(Predicate<int> isTrap)
    {
        // isTrap reads this copy while _land changes, so no verdict depends on which rows came
        // before.
        _land.CopyTo(_room, 0);
        Parallel.For(
            1,
            Height - 1,
            row =>
            {
                for (var cell = row * Width + 1; cell < (row + 1) * Width - 1; cell++)
                    if (IsOpen(cell) && isTrap(cell))
                        _land[cell] = -Closed;
            }
        );
    }

    /// <summary>Whoever squeezes in between two edges hardly finds out again.</summary>
    private bool IsNarrow(int cell) => _room[cell] is < Ease and var room && !IsEasyNear(PointOf(cell), Ease - room + Slack);

    /// <summary>What is left behind a narrow place can be slipped into by a long stride.</summary>
    private Predicate<int> IsPocket()
    {
        _land.CopyTo(_room, 0);
        FindIslands();
        var sizes = _islands.CountBy(static island => island).ToDictionary();
        return cell => sizes[_islands[cell]] < LeastIsland;
    }

    /// <summary>
    /// Looks at sixteen points of a circle. A cell with room 0.3 asks 0.9 away: beside one edge
    /// some direction leads to about 1.2, but midway between two edges each step from one nears the
    /// other.
    /// </summary>
    private bool IsEasyNear(Vector2 point, float reach)
    {
        for (var turn = 0; turn < 16; turn++)
        {
            var (sin, cos) = MathF.SinCos(turn * MathF.Tau / 16);
            if (Room(point + new Vector2(cos, sin) * reach) >= Ease)
                return true;
        }
        return false;
    }

    /// <summary>Where no edge is near, one sample tells of the whole tile.</summary>
    private void Measure(IWalkArea area, int left, int top)
    {
        // Corner is about 3.55, just over the way from the middle to a corner sample. With 11.55
        // of room in the middle every sample has at least 8, if area.Room changes by no more than
        // one a unit, and is cut to Far anyway.
        const float Middle = (Tile - 1) / 2f;
        const float Corner = Middle * 1.42f;
        var room = area.Room(Min.X + left + Middle, Min.Y + top + Middle);
        var isAlike = MathF.Abs(room) >= Far + Corner;
        for (var y = top; y < Math.Min(top + Tile, Height); y++)
        {
            // The rim is closed whatever the area says, so the neighbours of an open cell can be
            // read without a bounds check.
            for (var x = left; x < Math.Min(left + Tile, Width); x++)
                _land[y * Width + x] =
                    x == 0 || y == 0 || x == Width - 1 || y == Height - 1
                        ? -Body
                        : MathF.Min(isAlike ? room : area.Room(Min.X + x, Min.Y + y), Far) - Body;
        }
    }

    public Vector2 PointOf(int cell) => Min + new Vector2(cell % Width, cell / Width);

    public bool IsOpen(int cell) => _room[cell] >= 0;

    public bool IsRoomy(int cell, float ease) => _room[cell] >= ease;

    public int CellAt(Vector2 point)
    {
        // Half a unit more turns the cut to int into rounding: 2.6 becomes 3.1, then 3. Points
        // outside land on the rim, which is never open.
        var place = Vector2.Clamp(point - Min + new Vector2(0.5f), Vector2.Zero, new Vector2(Width - 1, Height - 1));
        return (int)place.Y * Width + (int)place.X;
    }

    public float Room(Vector2 point)
    {
        var place = point - Min;
        // Negated so that NaN counts as outside too. The last row and column are left out because
        // the blend needs a sample on both sides.
        if (!(place.X >= 0 && place.Y >= 0 && place.X < Width - 1 && place.Y < Height - 1))
            return -Far;
        var (x, y) = ((int)place.X, (int)place.Y);
        var (u, v, i) = (place.X - x, place.Y - y, y * Width + x);
        return (_room[i] * (1 - u) + _room[i + 1] * u) * (1 - v) + (_room[i + Width] * (1 - u) + _room[i + Width + 1] * u) * v;
    }

    public void Block(Block block) =>
        Each(block.Centre, block.Reach, (cell, point) => _room[cell] = MathF.Min(_room[cell], block.DistanceTo(point) - Body));

    /// <summary>
    /// Bare land comes back in the whole square, so other blocks that had lowered cells there must
    /// be laid again.
    /// </summary>
    public void Free(Block block) => Each(block.Centre, block.Reach, (cell, _) => _room[cell] = _land[cell]);

    private void Each(Vector2 centre, float reach, Action<int, Vector2> change)
    {
        var from = Vector2.Max(centre - new Vector2(reach) - Min, Vector2.Zero);
        var to = Vector2.Min(centre + new Vector2(reach) - Min, new Vector2(Width - 1, Height - 1));
        for (var y = (int)from.Y; y <= to.Y; y++)
        {
            for (var x = (int)from.X; x <= to.X; x++)
                change(y * Width + x, Min + new Vector2(x, y));
        }
        _areIslandsOld = true;
    }

    /// <summary>Strides as far as there is room. Otherwise <paramref name="end"/> is the last free point.</summary>
    /// <param name="ease">How much room there has to be on the way. Towards both ends less will do.</param>
    public bool IsStraight(Vector2 from, Vector2 to, out Vector2 end, float ease = 0)
    {
        var way = to - from;
        var length = way.Length();
        var direction = length > 0 ? way / length : default;
        end = from;
        for (var gone = 0f; ; )
        {
            var point = from + direction * gone;
            var room = Room(point);
            // With an ease of 1, half a unit will do one unit from either end, and the full 1 is
            // asked from two units on. The 0.01 forgives rounding.
            if (room < MathF.Min(ease, MathF.Min(gone, length - gone) / 2) - 0.01f)
                return false;
            end = point;
            if (gone >= length)
                return true;
            gone = MathF.Min(gone + MathF.Max(room - ease - 0.5f, 0.25f), length);
        }
    }

    /// <summary>Up the slope of the field until there is room.</summary>
    public Vector2 PushIn(Vector2 point)
    {
        // Each round moves by what is missing and 0.01 more, so 0.51 where room is -0.5. It may
        // stop short of room, so the caller has to ask again.
        for (var i = 0; i < 6 && Room(point) is < 0 and var room; i++)
        {
            var slope = new Vector2(
                Room(point + new Vector2(0.3f, 0)) - Room(point - new Vector2(0.3f, 0)),
                Room(point + new Vector2(0, 0.3f)) - Room(point - new Vector2(0, 0.3f))
            );
            if (slope.LengthSquared() < 1e-6f)
                break;
            point += Vector2.Normalize(slope) * (0.01f - room);
        }
        return point;
    }

    private static Vector2 Round(Vector2 place) => new(MathF.Round(place.X), MathF.Round(place.Y));

    public Vector2? Nearest(Vector2 point, float reach, int island = 0)
    {
        if (island == 0 && Room(point) >= 0)
            return point;
        if (island == 0 && PushIn(point) is var edge && Room(edge) >= 0 && Vector2.Distance(edge, point) <= MathF.Min(reach, 2))
            return edge;
        return OpenCellNear(point, reach, island) is { } cell ? PointOf(cell) : null;
    }

    /// <summary>From where a search can begin: between the cells there may be room though none beside it has any.</summary>
    public int? OpenCellNear(Vector2 point, float reach, int island = 0)
    {
        var middle = Vector2.Clamp(Round(point - Min), Vector2.Zero, new Vector2(Width - 1, Height - 1));
        // least is a squared distance that shrinks with each find. The first find does not end it:
        // a corner of ring 3 is 4.2 away, a side of ring 4 only 4.
        var (best, least, away) = (-1, reach * reach, Vector2.DistanceSquared(middle + Min, point));
        for (var ring = 0; ring <= Math.Max(Width, Height) && away + (ring - 1) * (ring - 1) <= least; ring++)
        {
            for (var y = -ring; y <= ring; y++)
            {
                // Rows between top and bottom are visited at both ends. Ring 0 counts as a top
                // row, so its step is 1; a step of 0 would never end.
                for (var x = -ring; x <= ring; x += Math.Abs(y) == ring ? 1 : 2 * ring)
                {
                    var (column, row) = ((int)middle.X + x, (int)middle.Y + y);
                    if (column < 0 || row < 0 || column >= Width || row >= Height)
                        continue;
                    var cell = row * Width + column;
                    if (!IsOpen(cell) || island != 0 && IslandOf(cell) != island)
                        continue;
                    if (Vector2.DistanceSquared(PointOf(cell), point) is var far && far <= least)
                        (best, least) = (cell, far);
                }
            }
        }
        return best < 0 ? null : best;
    }

    /// <summary>Cells with the same number can reach each other. 0 is no land at all.</summary>
    public int IslandOf(int cell)
    {
        if (_areIslandsOld)
            FindIslands();
        return _islands[cell];
    }

    private void FindIslands()
    {
        _areIslandsOld = false;
        Array.Clear(_islands);
        // Four neighbours are enough, as WayFinder goes diagonally only where both cells beside
        // the step are open. A cell is numbered when pushed, so none is pushed twice.
        var (island, open) = (0, new Stack<int>());
        for (var start = 0; start < _islands.Length; start++)
        {
            if (!IsOpen(start) || _islands[start] != 0)
                continue;
            _islands[start] = ++island;
            open.Push(start);
            while (open.TryPop(out var cell))
            {
                // the outermost cells are never open
                foreach (var next in (ReadOnlySpan<int>)[cell - 1, cell + 1, cell - Width, cell + Width])
                    if (IsOpen(next) && _islands[next] == 0)
                    {
                        _islands[next] = island;
                        open.Push(next);
                    }
            }
        }
    }
}
