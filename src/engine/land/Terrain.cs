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

    private const float Margin = 60, Far = 60;
    private const float Near = 12; // nobody asks how far things are beyond this
    private const int Coarse = 4;  // borders are long and soft: every fourth sample is enough

    private readonly float[][] _toZone;

    public ZoneFile[] Zones { get; }
    public Vector2 Min { get; }
    public int Width { get; }
    public int Height { get; }
    public Vector2 Max => Min + new Vector2(Width - 1, Height - 1) / PerUnit;

    // Negative inside.
    public float[] Path { get; }
    public float[] Water { get; }
    public float[] Ledge { get; }
    public float[] Border { get; }
    public float[] Land { get; }
    public float[] Patch { get; }

    public Terrain(params ZoneFile[] zones)
    {
        Zones = zones;
        Min = zones.Select(zone => zone.Centre - zone.Size / 2).Aggregate(Vector2.Min) - new Vector2(Margin);
        var size = zones.Select(zone => zone.Centre + zone.Size / 2).Aggregate(Vector2.Max) + new Vector2(Margin) - Min;
        (Width, Height) = ((int)(size.X * PerUnit) + 1, (int)(size.Y * PerUnit) + 1);
        (Path, Water, Ledge, Border, Land, Patch) = (Grid(), Grid(), Grid(), Grid(), Grid(), Grid());
        _toZone = [.. zones.Select(_ => Grid())];

        Parallel.For(0, zones.Length, i => MeasureBorder(zones[i], _toZone[i]));
        Parallel.Invoke(
            () => Each(zone => zone.Paths, path => path.Points, Path, (path, point) => SoftLine.ToLine(path.Points, point) - path.Radius, 3),
            () => Each(zone => zone.Waters, water => water.Points, Water, (water, point) => SoftLine.ToShape(water.Points, point), 0),
            () => Each(zone => zone.Ledges, ledge => ledge.Points, Ledge, (ledge, point) => SoftLine.ToShape(ledge.Points, point), 0));
        Each(zone => zone.Spots.Where(spot => spot.IsBare), Corners, Path, ToSpot, 3);
        Each(zone => zone.Spots.Where(spot => !spot.IsBare), Corners, Patch, ToSpot, 2);

        for (var i = 0; i < Path.Length; i++)
        {
            for (var zone = 0; zone < zones.Length; zone++)
            {
                Border[i] = MathF.Min(Border[i], _toZone[zone][i]);
                Land[i] = MathF.Min(Land[i], _toZone[zone][i] - zones[zone].Land);
            }
            Border[i] = MathF.Min(Border[i], Path[i] - 1); // a path that crosses a border opens it
        }
    }

    private float[] Grid()
    {
        var grid = new float[Width * Height];
        Array.Fill(grid, Far);
        return grid;
    }

    private Vector2 Point(int x, int y) => Min + new Vector2(x, y) / PerUnit;

    private void MeasureBorder(ZoneFile zone, float[] grid)
    {
        int columns = (Width - 1) / Coarse + 2, rows = (Height - 1) / Coarse + 2;
        var coarse = new float[columns * rows];
        for (var i = 0; i < coarse.Length; i++)
            coarse[i] = MathF.Min(Far, SoftLine.ToShape(zone.Border, Point(i % columns * Coarse, i / columns * Coarse)));
        for (var y = 0; y < Height; y++)
            for (var x = 0; x < Width; x++)
                grid[y * Width + x] = Blend(coarse, columns, (float)x / Coarse, (float)y / Coarse);
    }

    private void Each<T>(Func<ZoneFile, IEnumerable<T>> things, Func<T, Vector2[]> points, float[] grid, Func<T, Vector2, float> distance, float soft)
    {
        foreach (var thing in Zones.SelectMany(things))
        {
            var outline = points(thing);
            var from = (outline.Aggregate(Vector2.Min) - new Vector2(Near) - Min) * PerUnit;
            var to = (outline.Aggregate(Vector2.Max) + new Vector2(Near) - Min) * PerUnit;
            int left = Math.Max(0, (int)from.X), right = Math.Min(Width - 1, (int)to.X);
            Parallel.For(Math.Max(0, (int)from.Y), Math.Min(Height, (int)to.Y + 1), y =>
            {
                for (var x = left; x <= right; x++)
                    if (distance(thing, Point(x, y)) is var far && far < Near)
                        grid[y * Width + x] = Join(grid[y * Width + x], far, soft);
            });
        }
    }

    private static Vector2[] Corners(Spot spot) => [spot.At - spot.Radius, spot.At + spot.Radius];

    private static float ToSpot(Spot spot, Vector2 point) =>
        (((point - spot.At) / spot.Radius).Length() - 1) * MathF.Min(spot.Radius.X, spot.Radius.Y);

    private static float Join(float a, float b, float soft)
    {
        if (soft == 0)
            return MathF.Min(a, b);
        var near = MathF.Max(soft - MathF.Abs(a - b), 0) / soft;
        return MathF.Min(a, b) - near * near * soft / 4;
    }

    public float At(float[] grid, Vector2 point)
    {
        var place = Vector2.Clamp((point - Min) * PerUnit, Vector2.Zero, new Vector2(Width - 1.001f, Height - 1.001f));
        return Blend(grid, Width, place.X, place.Y);
    }

    private static float Blend(float[] grid, int width, float x, float y)
    {
        int column = (int)x, row = (int)y, i = row * width + column;
        float u = x - column, v = y - row;
        return (grid[i] * (1 - u) + grid[i + 1] * u) * (1 - v) + (grid[i + width] * (1 - u) + grid[i + width + 1] * u) * v;
    }

    /// <summary>How far it is to where nobody can walk; negative there.</summary>
    public float Room(Vector2 point)
    {
        var room = MathF.Min(-At(Border, point), MathF.Min(At(Ledge, point), -At(Land, point)));
        var water = At(Water, point);
        return water < room && !OnBridge(point) ? water : room;
    }

    private bool OnBridge(Vector2 point)
    {
        foreach (var zone in Zones)
            foreach (var place in zone.Places)
                if (place.Kind == "Bridge" && Vector2.DistanceSquared(place.At, point) < place.Radius * place.Radius)
                    return true;
        return false;
    }

    /// <summary>How much of each zone is at a sample; blends over a few units at a border.</summary>
    public void Shares(int sample, Span<float> shares, float width = 3)
    {
        var nearest = Far;
        foreach (var distances in _toZone)
            nearest = MathF.Min(nearest, distances[sample]);
        var sum = 0f;
        for (var zone = 0; zone < shares.Length; zone++)
            sum += shares[zone] = MathF.Exp((nearest - _toZone[zone][sample]) / width);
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

    public float ToZone(int zone, Vector2 point) => At(_toZone[zone], point);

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
