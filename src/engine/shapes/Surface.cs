/*
 * Collects a mesh as it is built: Point returns an index, and Triangle and Quad join points that
 * are already there. Points and normals share their indices, and triangles are stored as runs of
 * three. Lathe builds round shapes out of these steps, and Upright supplies a matrix to stand them
 * between two places.
 */
using System.Numerics;

namespace Corvane.Engine.Shapes;

/// <summary>Points with normals and the triangles between them.</summary>
public sealed class Surface
{
    private readonly List<Vector3> _points = [];
    private readonly List<Vector3> _normals = [];
    private readonly List<int> _triangles = [];

    public int Count => _points.Count;
    public IReadOnlyList<Vector3> Points => _points;
    public IReadOnlyList<Vector3> Normals => _normals;
    public IReadOnlyList<int> Triangles => _triangles;

    public int Point(Vector3 at, Vector3 normal)
    {
        _points.Add(at);
        _normals.Add(normal);
        return _points.Count - 1;
    }

    /// <summary>Turns itself to the side its normals point to, so nobody has to think about winding.</summary>
    public void Triangle(int a, int b, int c)
    {
        var facing = Vector3.Cross(_points[b] - _points[a], _points[c] - _points[a]);
        // Drops triangles without area, such as those at the poles of a lathed ball. Right-angled
        // legs of .0003 give 8.1e-15 and are dropped.
        if (facing.LengthSquared() < 1e-14f)
            return;
        var outward = Vector3.Dot(facing, _normals[a] + _normals[b] + _normals[c]) >= 0;
        _triangles.AddRange(outward ? [a, b, c] : [a, c, b]);
    }

    public void Quad(int a, int b, int c, int d)
    {
        // The corners have to follow each other round the edge. If two of them coincide, one half
        // is dropped and the other stays.
        Triangle(a, b, c);
        Triangle(a, c, d);
    }

    /// <summary>Turns a profile (distance from the axis, height) around the y axis.</summary>
    public void Lathe(ReadOnlySpan<Vector2> profile, ReadOnlySpan<Vector2> profileNormals, int sides, Matrix4x4 place)
    {
        Matrix4x4.Invert(place, out var inverse);
        // The transposed inverse keeps normals square to the surface when the place scales
        // unevenly.
        var normalPlace = Matrix4x4.Transpose(inverse);
        var first = Count;
        for (var side = 0; side < sides; side++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * side / sides);
            for (var i = 0; i < profile.Length; i++)
            {
                var (at, normal) = (profile[i], profileNormals[i]);
                Point(
                    Vector3.Transform(new Vector3(at.X * cos, at.Y, at.X * sin), place),
                    Vector3.Normalize(Vector3.TransformNormal(new Vector3(normal.X * cos, normal.Y, normal.X * sin), normalPlace))
                );
            }
        }

        for (var side = 0; side < sides; side++)
        {
            var here = first + side * profile.Length;
            // The last side joins the first, so no points are doubled at the seam: with 4 sides,
            // side 3 goes on to side 0.
            var next = first + (side + 1) % sides * profile.Length;
            for (var i = 0; i + 1 < profile.Length; i++)
                Quad(here + i, next + i, next + i + 1, here + i + 1);
        }
    }

    /// <summary>Stands the y axis on <paramref name="from"/> so that it _points at <paramref name="to"/>.</summary>
    public static Matrix4x4 Upright(Vector3 from, Vector3 to)
    {
        var up = Vector3.Normalize(to - from);
        // The helper axis must not run along up, or the cross product would shrink to nothing; a
        // direction close to z therefore takes x. The two ends have to differ.
        var right = Vector3.Normalize(Vector3.Cross(up, MathF.Abs(up.Z) > .9f ? Vector3.UnitX : Vector3.UnitZ));
        var forward = Vector3.Cross(right, up);
        return Matrix4x4.Create(new(right, 0), new(up, 0), new(forward, 0), new(from, 1));
    }
}
