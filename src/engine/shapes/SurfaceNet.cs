/*
 * Turns a SoftBody into a mesh by sampling its distance on a grid. Cover first lays a coarse grid
 * to estimate the surface, then a second one with cells sized for the wanted number of triangles.
 * Build puts one point into each cell that the surface passes, then makes a quad round each
 * crossed grid edge from the four cells that share it. Both steps read the samples taken in the
 * constructor.
 */
using System.Numerics;

namespace Corvane.Engine.Shapes;

/// <summary>
/// Covers a soft body with even quads: a grid is laid over it, every cell that the surface passes
/// gets one point, and neighbouring points are joined.
/// </summary>
public sealed class SurfaceNet
{
    private const int CoarseCells = 26;

    private readonly SoftBody _body;
    private readonly float _cell;
    private readonly Vector3 _origin;
    private readonly int _width;
    private readonly int _height;
    private readonly int _depth;
    private readonly float[] _values;

    private SurfaceNet(SoftBody body, float cell)
    {
        _body = body;
        _cell = cell;
        // The margin keeps the surface off the outermost grid points, where ForEachCrossing starts
        // no edges.
        var bounds = body.Bounds.Grown(_cell * 1.5f);
        _origin = bounds.Low;
        // One more for the part of a cell cut off by rounding, and one because points outnumber
        // cells: 10.4 cells give 12 points, which span 11 cells.
        _width = (int)(bounds.Size.X / _cell) + 2;
        _height = (int)(bounds.Size.Y / _cell) + 2;
        _depth = (int)(bounds.Size.Z / _cell) + 2;
        _values = new float[_width * _height * _depth];
        // Each z writes only its own layer of the array, so no lock is needed.
        Parallel.For(
            0,
            _depth,
            z =>
            {
                for (var y = 0; y < _height; y++)
                {
                    for (var x = 0; x < _width; x++)
                        _values[Index(x, y, z)] = _body.Distance(_origin + new Vector3(x, y, z) * _cell);
                }
            }
        );
    }

    public static Surface Cover(SoftBody body, int triangles)
    {
        var size = body.Bounds.Size;
        var coarse = new SurfaceNet(body, MathF.Max(size.X, MathF.Max(size.Y, size.Z)) / CoarseCells);
        // Each crossing becomes a quad of two triangles, and their number falls with the square of
        // the cell. If the coarse grid has 2000 crossings and 1000 triangles are wanted, the cell
        // doubles. The result comes near that number but seldom meets it.
        return new SurfaceNet(body, coarse._cell * MathF.Sqrt(2f * coarse.Crossings() / triangles)).Build();
    }

    private Surface Build()
    {
        var surface = new Surface();
        // Cells without a crossing keep 0, which is not read: the four cells round a crossed edge
        // all contain that edge and so have a point.
        var points = new int[_values.Length];
        for (var z = 0; z < _depth - 1; z++)
        {
            for (var y = 0; y < _height - 1; y++)
            {
                for (var x = 0; x < _width - 1; x++)
                    if (Crossing(x, y, z) is { } at)
                    {
                        var normal = _body.Normal(at, _cell * .3f);
                        // The mean of the crossings lies a little off a curved surface, so the
                        // point moves along the normal by its distance. The limit stops it from
                        // straying far from its cell where the distance is inexact.
                        var shift = Math.Clamp(_body.Distance(at), -_cell * .4f, _cell * .4f);
                        points[Index(x, y, z)] = surface.Point(at - normal * shift, normal);
                    }
            }
        }

        ForEachCrossing(
            (x, y, z, axis) =>
            {
                // The two steps lead along the other two axes, to the four cells round the edge in
                // turn. Their winding is left to Triangle.
                var (dx, dy, dz) = axis switch
                {
                    0 => (0, 1, 0),
                    1 => (0, 0, 1),
                    _ => (1, 0, 0),
                };
                var (ex, ey, ez) = axis switch
                {
                    0 => (0, 0, 1),
                    1 => (1, 0, 0),
                    _ => (0, 1, 0),
                };
                surface.Quad(
                    points[Index(x, y, z)],
                    points[Index(x - dx, y - dy, z - dz)],
                    points[Index(x - dx - ex, y - dy - ey, z - dz - ez)],
                    points[Index(x - ex, y - ey, z - ez)]
                );
            }
        );
        return surface;
    }

    private int Crossings()
    {
        var count = 0;
        ForEachCrossing((_, _, _, _) => count++);
        return count;
    }

    private void ForEachCrossing(Action<int, int, int, int> visit)
    {
        // Starts at 1 because Build also looks at the cells one step back, and ends early because
        // each point looks one step ahead. Looking ahead only, it visits an edge once.
        for (var z = 1; z < _depth - 1; z++)
        {
            for (var y = 1; y < _height - 1; y++)
            {
                for (var x = 1; x < _width - 1; x++)
                {
                    var inside = _values[Index(x, y, z)] < 0;
                    if (inside != _values[Index(x + 1, y, z)] < 0)
                        visit(x, y, z, 0);
                    if (inside != _values[Index(x, y + 1, z)] < 0)
                        visit(x, y, z, 1);
                    if (inside != _values[Index(x, y, z + 1)] < 0)
                        visit(x, y, z, 2);
                }
            }
        }
    }

    /// <summary>The middle of the places where the surface cuts a cell's edges.</summary>
    private Vector3? Crossing(int x, int y, int z)
    {
        var sum = Vector3.Zero;
        var count = 0;
        for (var edge = 0; edge < 12; edge++)
        {
            // The upper bits choose the axis and the lower two the edge's place across it: edge 6
            // runs along y from (0, 0, 1) to (0, 1, 1).
            int axis = edge >> 2;
            int u = edge & 1;
            int v = edge >> 1 & 1;
            var (fromX, fromY, fromZ) = axis switch
            {
                0 => (0, u, v),
                1 => (u, 0, v),
                _ => (u, v, 0),
            };
            var (toX, toY, toZ) = axis switch
            {
                0 => (1, u, v),
                1 => (u, 1, v),
                _ => (u, v, 1),
            };
            var from = _values[Index(x + fromX, y + fromY, z + fromZ)];
            var to = _values[Index(x + toX, y + toY, z + toZ)];
            // The same test as in ForEachCrossing, with exactly 0 as outside, so both agree on
            // which edges are crossed. It also keeps from - to below from being 0.
            if (from < 0 == to < 0)
                continue;
            // Distances of -.1 and .3 put the cut at -.1 / -.4 = .25 of the edge.
            sum += Vector3.Lerp(new Vector3(fromX, fromY, fromZ), new Vector3(toX, toY, toZ), from / (from - to));
            count++;
        }
        return count == 0 ? null : _origin + (new Vector3(x, y, z) + sum / count) * _cell;
    }

    private int Index(int x, int y, int z) => (z * _height + y) * _width + x;
}
