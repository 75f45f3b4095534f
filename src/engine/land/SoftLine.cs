/*
 * Turns a few control points into dense polylines and measures how far a point is from them. Open
 * and Closed differ only in how they answer Smooth for indices past the ends. ToLine and ToShape
 * compare squared distances and take one root at the end.
 */
using System.Numerics;

namespace Corvane.Engine.Landscape;

/// <summary>Round curves through a few points, and signed distances to them (negative inside).</summary>
public static class SoftLine
{
    private const int Steps = 8;

    /// <summary>
    /// Repeats the end points as outer neighbours. Smooth stops short of the last point, so it is
    /// added: 3 points give 17.
    /// </summary>
    public static Vector2[] Open(Vector2[] points) =>
        [.. Smooth(i => points[Math.Clamp(i, 0, points.Length - 1)], points.Length - 1), points[^1]];

    /// <summary>
    /// Adding the length keeps index -1 valid. The first point is not repeated at the end.
    /// </summary>
    public static Vector2[] Closed(Vector2[] points) => [.. Smooth(i => points[(i + points.Length) % points.Length], points.Length)];

    private static IEnumerable<Vector2> Smooth(Func<int, Vector2> at, int spans)
    {
        for (var i = 0; i < spans; i++)
        {
            for (var step = 0; step < Steps; step++)
            {
                var t = step / (float)Steps;
                var (a, b, c, d) = (at(i - 1), at(i), at(i + 1), at(i + 2));
                // A Catmull-Rom curve: t = 0 gives b, and t = 1 would give c, so it passes through
                // the given points.
                yield return .5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
            }
        }
    }

    public static float ToLine(Vector2[] line, Vector2 point)
    {
        var best = float.MaxValue;
        for (var i = 1; i < line.Length; i++)
            best = MathF.Min(best, ToSegment(line[i - 1], line[i], point));
        return MathF.Sqrt(best);
    }

    public static float ToShape(Vector2[] shape, Vector2 point)
    {
        var best = float.MaxValue;
        for (var i = 0; i < shape.Length; i++)
            best = MathF.Min(best, ToSegment(shape, i, point));
        return IsInside(shape, point) ? -MathF.Sqrt(best) : MathF.Sqrt(best);
    }

    public static bool IsInside(Vector2[] shape, Vector2 point)
    {
        var isInside = false;
        for (int i = 0, j = shape.Length - 1; i < shape.Length; j = i++)
        {
            var (a, b) = (shape[i], shape[j]);
            // Counts edges crossed to the right; an odd count is inside. Level edges fail the
            // first test, so nothing divides by zero.
            if (a.Y > point.Y != b.Y > point.Y && point.X < (b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y) + a.X)
                isInside = !isInside;
        }
        return isInside;
    }

    /// <summary>The square of how far it is to the piece that ends at a corner.</summary>
    internal static float ToSegment(Vector2[] line, int corner, Vector2 point) =>
        ToSegment(line[corner], line[corner > 0 ? corner - 1 : line.Length - 1], point);

    private static float ToSegment(Vector2 a, Vector2 b, Vector2 point)
    {
        var way = b - a;
        // The minimum keeps two equal points from dividing by zero.
        var along = Math.Clamp(Vector2.Dot(point - a, way) / MathF.Max(way.LengthSquared(), 1e-6f), 0, 1);
        return (point - a - way * along).LengthSquared();
    }
}
