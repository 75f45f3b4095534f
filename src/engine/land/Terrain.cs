using System.Numerics;

namespace Corvane.Engine.Landscape;

/// <summary>
/// Distances to everything that is painted, planted or walked on, for all zones of a chapter on one grid.
/// Painting, planting and the walkable area read the same numbers, so they always agree.
/// </summary>
public sealed class Terrain
{
    public const float PerUnit = 2;
    public const float Deep = -16; // the sea of clouds under everything
    public const float Verge = 1.5f; // the stones along a border stand outside of it: beside it one sees more room than there is

    private const float Margin = 60;
    private const float Far = 60;
    private const float HalfBridge = 3.2f;
    private const float Near = 12; // nobody asks how far things are beyond this
    private const float Bay = 22; // how far two lands reach out for each other
    private const int Coarse = 4; // borders are long and soft: every fourth sample is enough

    private readonly float[][] _toZone; // coarse
    private readonly int _columns;
    private readonly int _rows;

    public ZoneFile[] Zones { get; }
    public Vector2 Min { get; }
    public int Width { get; }
    public int Height { get; }
    public Vector2 Max => Min + new Vector2(Width - 1, Height - 1) / PerUnit;

    // Negative inside. A chapter has more than a million samples of each, and nobody sees a hundredth of a unit.
    public Half[] Path { get; }
    public Half[] Water { get; }
    public Half[] Ledge { get; }
    public Half[] Border { get; }
    public Half[] Land { get; }
    public Half[] Patch { get; }

    public Terrain(params ZoneFile[] zones)
    {
        Zones = zones;
        Min = zones.Select(zone => zone.Centre - zone.Size / 2).Aggregate(Vector2.Min) - new Vector2(Margin);
        var size = zones.Select(zone => zone.Centre + zone.Size / 2).Aggregate(Vector2.Max) + new Vector2(Margin) - Min;
        (Width, Height) = ((int)(size.X * PerUnit) + 1, (int)(size.Y * PerUnit) + 1);
        var (path, water, ledge, border, land, patch) = (Grid(), Grid(), Grid(), Grid(), Grid(), Grid());
        (_columns, _rows) = ((Width - 1) / Coarse + 2, (Height - 1) / Coarse + 2);
        _toZone = [.. zones.Select(_ => Grid(_columns * _rows))];

        var fine = new DistanceGrid(Width, Height, Min, 1 / PerUnit, Near);
        var coarse = new DistanceGrid(_columns, _rows, Min, Coarse / PerUnit, Far);
        Parallel.Invoke(
            () => Parallel.For(0, zones.Length, i => coarse.Add(_toZone[i], zones[i].Border, isClosed: true)),
            () => Each(zone => zone.Paths, way => fine.Add(path, way.Points, isClosed: false, way.Radius, 3)),
            () => Each(zone => zone.Waters, pool => fine.Add(water, pool.Points, isClosed: true)),
            () => Each(zone => zone.Ledges, edge => fine.Add(ledge, edge.Points, isClosed: true)),
            () => Each(zone => zone.Spots.Where(spot => !spot.IsBare), spot => fine.Add(patch, spot, 2))
        );
        Each(zone => zone.Spots.Where(spot => spot.IsBare), spot => fine.Add(path, spot, 3));
        Parallel.For(0, Height, y => MeasureBorders(y, path, border, land));
        float[][] grids = [path, water, ledge, border, land, patch];
        var packed = new Half[grids.Length][];
        Parallel.For(0, grids.Length, i => packed[i] = Array.ConvertAll(grids[i], static distance => (Half)distance));
        (Path, Water, Ledge, Border, Land, Patch) = (packed[0], packed[1], packed[2], packed[3], packed[4], packed[5]);
    }

    private void Each<T>(Func<ZoneFile, IEnumerable<T>> things, Action<T> add)
    {
        foreach (var thing in Zones.SelectMany(things))
            add(thing);
    }

    private void MeasureBorders(int y, float[] path, float[] border, float[] land)
    {
        for (var (x, i) = (0, y * Width); x < Width; x++, i++)
        {
            for (var zone = 0; zone < Zones.Length; zone++)
            {
                var distance = ToZone(zone, x, y);
                border[i] = MathF.Min(border[i], distance);
                land[i] = Join(land[i], distance - Zones[zone].Land);
            }
            border[i] = MathF.Min(border[i], path[i] - 1); // a path that crosses a border opens it
        }
    }

    /// <summary>The shorter of two distances; where two lands meet at an angle, their edge is round.</summary>
    private static float Join(float a, float b)
    {
        var near = MathF.Max(Bay - MathF.Abs(a - b), 0);
        return MathF.Min(a, b) - near * near / (4 * Bay);
    }

    private float[] Grid() => Grid(Width * Height);

    private static float[] Grid(int samples)
    {
        var grid = new float[samples];
        Array.Fill(grid, Far);
        return grid;
    }

    public float At(Half[] grid, Vector2 point)
    {
        var place = Vector2.Clamp((point - Min) * PerUnit, Vector2.Zero, new Vector2(Width - 1.001f, Height - 1.001f));
        int column = (int)place.X;
        int row = (int)place.Y;
        int i = row * Width + column;
        return Blend(
            (float)grid[i],
            (float)grid[i + 1],
            (float)grid[i + Width],
            (float)grid[i + Width + 1],
            place.X - column,
            place.Y - row
        );
    }

    private static float Blend(float a, float b, float c, float d, float u, float v) =>
        (a * (1 - u) + b * u) * (1 - v) + (c * (1 - u) + d * u) * v;

    /// <summary>How far it is to where nobody can walk; negative there.</summary>
    /// <param name="verge">How far beyond the borders it still counts as free.</param>
    public float Room(Vector2 point, float verge = 0)
    {
        var room = MathF.Min(verge - At(Border, point), MathF.Min(At(Ledge, point), -At(Land, point)));
        var water = At(Water, point);
        if (water >= room)
            return room;
        var bridge = RoomOnBridge(point);
        // to the corners between both
        return MathF.Min(room, water > 0 && bridge > 0 ? new Vector2(water, bridge).Length() : MathF.Max(water, bridge));
    }

    /// <summary>The way over a bridge leads up the plan, between its railings; a ford is round.</summary>
    private float RoomOnBridge(Vector2 point)
    {
        var room = float.NegativeInfinity;
        foreach (var zone in Zones)
        {
            foreach (var place in zone.Places)
                if (place.Kind == "Bridge")
                    room = MathF.Max(
                        room,
                        MathF.Min(
                            place.Radius - Vector2.Distance(place.At, point),
                            place.Model == "" ? Far : HalfBridge * place.Size - MathF.Abs(place.At.X - point.X)
                        )
                    );
        }
        return room;
    }

    /// <summary>How much of each zone is at a sample; blends over a few units at a border.</summary>
    public void Shares(int sample, Span<float> shares, float width = 3)
    {
        var nearest = Far;
        for (var zone = 0; zone < shares.Length; zone++)
            nearest = MathF.Min(nearest, shares[zone] = ToZone(zone, sample % Width, sample / Width));
        var sum = 0f;
        foreach (ref var share in shares)
            sum += share = MathF.Exp((nearest - share) / width);
        foreach (ref var share in shares)
            share /= sum;
    }

    /// <summary>Light and haze where the player stands; they change over some fifteen units.</summary>
    public Mood MoodAt(Vector2 point)
    {
        var place = Vector2.Clamp((point - Min) * PerUnit, Vector2.Zero, new Vector2(Width - 1, Height - 1));
        Span<float> shares = stackalloc float[Zones.Length];
        Shares((int)place.Y * Width + (int)place.X, shares, 4);
        var mood = Zones[0].Mood * shares[0];
        for (var zone = 1; zone < shares.Length; zone++)
            mood += Zones[zone].Mood * shares[zone];
        return mood;
    }

    public float ToZone(int zone, Vector2 point)
    {
        var place = Vector2.Clamp((point - Min) * PerUnit, Vector2.Zero, new Vector2(Width - 1, Height - 1));
        return ToZone(zone, place.X, place.Y);
    }

    private float ToZone(int zone, float x, float y)
    {
        var grid = _toZone[zone];
        int column = (int)(x / Coarse);
        int row = (int)(y / Coarse);
        int i = row * _columns + column;
        return Blend(grid[i], grid[i + 1], grid[i + _columns], grid[i + _columns + 1], x / Coarse - column, y / Coarse - row);
    }

    /// <summary>Which one it is or lies next to.</summary>
    public int ZoneAt(Vector2 point)
    {
        var best = 0;
        for (var zone = 1; zone < Zones.Length; zone++)
            if (ToZone(zone, point) < ToZone(best, point))
                best = zone;
        return best;
    }
}
