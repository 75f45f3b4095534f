/*
 * Turns distance functions, negative inside, into triangles for the land, its ledges, its waters
 * and the flat plane far below. Build cuts the land in square chunks on several threads and then
 * adds the other sheets. Each sheet or chunk has its own GroundMesh, because an instance gathers
 * corners in its two lists and serves for a single Cut. Cut samples the corners of all cells,
 * leaves the crossed cells to AddEdge, which clips them and hangs the skirt, and the full ones to
 * AddWhole.
 */
using System.Numerics;

namespace Corvane.Engine.Landscape;

/// <summary>
/// Decides more than the look: Water gets no skirt, and the skirts of the other sheets that are cut
/// become Cliff, whatever their flat part is.
/// </summary>
public enum GroundKind
{
    Top,
    Cliff,
    Water,
    Deep,
}

public readonly record struct GroundVertex(Vector3 At, Vector3 Normal);

/// <summary>Triangles of one kind, three corners each. Nobody draws those that are out of sight.</summary>
public sealed record GroundSheet(GroundKind Kind, GroundVertex[] Corners);

/// <summary>Cuts a flat sheet along a distance field and hangs a rounded skirt from its edge: land, ledges and ponds.</summary>
public sealed class GroundMesh
{
    private const float Cell = 1;
    /// <summary>
    /// Has to be a multiple of Cell. Cut rounds the number of cells up, so that neighbouring chunks
    /// would overlap otherwise.
    /// </summary>
    private const float Chunk = 24;
    private const float Overlap = .01f; // or single pixels between the large pieces stay empty

    /// <summary>
    /// Is also asked up to half a unit outside the area being cut, for the direction of the skirt.
    /// </summary>
    private readonly Func<Vector2, float> _distance;
    private readonly Func<Vector2, float> _bottom;
    private readonly float _top;
    private readonly GroundKind _kind;
    private readonly List<GroundVertex> _flat = [];
    private readonly List<GroundVertex> _skirt = [];

    private GroundMesh(Func<Vector2, float> distance, float top, Func<Vector2, float> bottom, GroundKind kind) =>
        (_distance, _top, _bottom, _kind) = (distance, top, bottom, kind);

    public static List<GroundSheet> Build(Terrain terrain)
    {
        var corners = new List<Vector2>();
        for (var y = terrain.Min.Y; y < terrain.Max.Y; y += Chunk)
        {
            for (var x = terrain.Min.X; x < terrain.Max.X; x += Chunk)
                corners.Add(new Vector2(x, y));
        }

        // One slot for each chunk, so the threads share no list and the order of the sheets does
        // not depend on which is done first.
        var sheets = new GroundSheet[corners.Count][];
        // Land without its water: a point 5 inside the land and 2 inside a pond gives max(-5, 2) =
        // 2, which is outside. So the ground has a hole there, with a skirt around it.
        float Land(Vector2 point) => MathF.Max(terrain.At(terrain.Land, point), -terrain.At(terrain.Water, point));
        // Near water the skirt ends a little below the ground, elsewhere it falls to the plane of
        // Sea.
        float Bottom(Vector2 point) => terrain.At(terrain.Water, point) < 2 ? -1.2f : Terrain.Deep;
        Parallel.For(
            0,
            sheets.Length,
            i => sheets[i] = new GroundMesh(Land, 0, Bottom, GroundKind.Top).Cut(corners[i], corners[i] + new Vector2(Chunk))
        );

        // Waters grow .6 beyond their outline. Their bottom is never read, as only a skirt asks
        // for it.
        return
        [
            .. sheets.SelectMany(sheet => sheet),
            .. terrain.Zones.SelectMany(zone => zone.Ledges).SelectMany(ledge => Build(ledge, 0, GroundKind.Top, 0)),
            .. terrain.Zones.SelectMany(zone => zone.Waters).SelectMany(water => Build(water, water.Height - .1f, GroundKind.Water, .6f)),
            Sea(terrain),
        ];
    }

    /// <summary>
    /// Taking grow from the distance moves the edge outwards. The margin of 2 must stay larger than
    /// grow, or the sheet would end at the box, where no edge is found.
    /// </summary>
    private static GroundSheet[] Build(Sheet sheet, float bottom, GroundKind kind, float grow) =>
        new GroundMesh(point => SoftLine.ToShape(sheet.Points, point) - grow, sheet.Height, _ => bottom, kind).Cut(
            sheet.Points.Aggregate(Vector2.Min) - Vector2.One * 2,
            sheet.Points.Aggregate(Vector2.Max) + Vector2.One * 2
        );

    /// <summary>The clouds far below.</summary>
    private static GroundSheet Sea(Terrain terrain)
    {
        var (min, max) = (terrain.Min - new Vector2(200), terrain.Max + new Vector2(200));
        // The two triangles have the same order of corners as those of AddWhole, so they face the
        // same way.
        GroundVertex Corner(float x, float y) => new(Plan.ToWorld(new Vector2(x, y), Terrain.Deep), Vector3.UnitY);
        return new GroundSheet(
            GroundKind.Deep,
            [
                Corner(min.X, min.Y),
                Corner(min.X, max.Y),
                Corner(max.X, max.Y),
                Corner(min.X, min.Y),
                Corner(max.X, max.Y),
                Corner(max.X, min.Y),
            ]
        );
    }

    private GroundSheet[] Cut(Vector2 min, Vector2 max)
    {
        int columns = (int)MathF.Ceiling((max.X - min.X) / Cell);
        int rows = (int)MathF.Ceiling((max.Y - min.Y) / Cell);
        // One more sample than cells in each direction, since cells share their corners.
        var distances = new float[(columns + 1) * (rows + 1)];
        for (var i = 0; i < distances.Length; i++)
            distances[i] = _distance(min + new Vector2(i % (columns + 1), i / (columns + 1)) * Cell);

        var isWhole = new bool[columns * rows];
        for (var y = 0; y < rows; y++)
        {
            for (var x = 0; x < columns; x++)
            {
                var i = y * (columns + 1) + x;
                // Round the cell in the order in which AddEdge lists its corners; both must change
                // together. A distance of exactly 0 counts as outside.
                var corners = new Vector4(distances[i], distances[i + columns + 1], distances[i + columns + 2], distances[i + 1]);
                if (corners is { X: < 0, Y: < 0, Z: < 0, W: < 0 })
                    isWhole[y * columns + x] = true;
                else if (corners.X < 0 || corners.Y < 0 || corners.Z < 0 || corners.W < 0)
                    AddEdge(min + new Vector2(x, y) * Cell, corners);
            }
        }
        AddWhole(min, columns, rows, isWhole);
        var sheets = new List<GroundSheet>();
        if (_flat.Count > 0)
            sheets.Add(new GroundSheet(_kind, [.. _flat]));
        if (_skirt.Count > 0)
            sheets.Add(new GroundSheet(GroundKind.Cliff, [.. _skirt]));
        return [.. sheets];
    }

    /// <summary>As few large pieces as possible.</summary>
    private void AddWhole(Vector2 min, int columns, int rows, bool[] isWhole)
    {
        for (var y = 0; y < rows; y++)
        {
            for (var x = 0; x < columns; x++)
            {
                // Goes right as far as cells are full, then down while the entire width is. Rows
                // with 3, 3 and 2 full cells give one piece of 3 by 2 and one of 2 by 1.
                int width = 0;
                int height = 1;
                while (x + width < columns && isWhole[y * columns + x + width])
                    width++;
                if (width == 0)
                    continue;
                while (y + height < rows && !isWhole.AsSpan((y + height) * columns + x, width).Contains(false))
                    height++;
                // Used cells are cleared, or the next rows would cover them again. The array is
                // empty afterwards.
                for (var row = y; row < y + height; row++)
                    isWhole.AsSpan(row * columns + x, width).Clear();
                var from = min + new Vector2(x, y) * Cell - new Vector2(Overlap);
                var to = min + new Vector2(x + width, y + height) * Cell + new Vector2(Overlap);
                AddTop(from, new Vector2(from.X, to.Y), to);
                AddTop(from, to, new Vector2(to.X, from.Y));
            }
        }
    }

    private void AddEdge(Vector2 at, Vector4 distances)
    {
        ReadOnlySpan<Vector2> corners = [at, at + new Vector2(0, Cell), at + new Vector2(Cell), at + new Vector2(Cell, 0)];
        // Six points are the most there can be: two opposite corners inside and four crossings.
        Span<Vector2> loop = stackalloc Vector2[8];
        int count = 0;
        int leaves = -1;
        for (var i = 0; i < 4; i++)
        {
            var next = (i + 1) % 4;
            var (here, there) = (distances[i], distances[next]);
            if (here < 0)
                loop[count++] = corners[i];
            if (here < 0 == there < 0)
                continue;
            // Remembers the place of the crossing that is added next. If only the last corner is
            // inside, that is entry 2 of 3, and the point after it is entry 0, hence the remainder
            // below.
            if (here < 0)
                leaves = count;
            // Where the distance would be 0 if it changed evenly: from -1 to 3 that is a quarter
            // of the way. The signs differ, so the divisor is never 0.
            loop[count++] = Vector2.Lerp(corners[i], corners[next], here / (here - there));
        }
        for (var i = 2; i < count; i++)
            AddTop(loop[0], loop[i - 1], loop[i]);
        // the edge runs from the point where the loop leaves the sheet to the next one, where it comes back
        if (leaves >= 0 && _kind != GroundKind.Water)
            AddSkirt(loop[leaves], loop[(leaves + 1) % count]);
    }

    private void AddTop(Vector2 a, Vector2 b, Vector2 c)
    {
        foreach (var point in (ReadOnlySpan<Vector2>)[a, b, c])
            _flat.Add(new GroundVertex(Plan.ToWorld(point, _top), Vector3.UnitY));
    }

    private void AddSkirt(Vector2 a, Vector2 b)
    {
        var (outA, outB) = (Outwards(a), Outwards(b));
        // With a fall of 1.2 the last two rings are .224 out and .5 down, then .272 out and 1.2
        // down.
        var fall = _top - _bottom(a);
        // out, down, how far the normal still looks up
        ReadOnlySpan<Vector3> rings =
        [
            new(0, 0, 1),
            new(.1f, .03f, .9f),
            new(.2f, .14f, .35f),
            new(.2f + fall * .02f, MathF.Min(.5f, fall * .5f), .05f),
            new(.2f + fall * .06f, fall, 0),
        ];
        for (var i = 1; i < rings.Length; i++)
        {
            var (a0, a1) = (OnSkirt(a, outA, rings[i - 1]), OnSkirt(a, outA, rings[i]));
            var (b0, b1) = (OnSkirt(b, outB, rings[i - 1]), OnSkirt(b, outB, rings[i]));
            // Two triangles between each pair of rings, so 24 corners for each piece of edge.
            _skirt.AddRange([a0, a1, b1, a0, b1, b0]);
        }
    }

    /// <summary>
    /// The normal turns from straight up at the flat sheet, where the light must not jump, to level
    /// at the foot. Plan.ToWorld is used for a direction here, so it may turn but not shift.
    /// </summary>
    private GroundVertex OnSkirt(Vector2 point, Vector2 outwards, Vector3 ring) =>
        new(Plan.ToWorld(point + outwards * ring.X, _top - ring.Y), Vector3.Normalize(Plan.ToWorld(outwards * (1 - ring.Z), ring.Z)));

    /// <summary>
    /// The distance grows fastest straight away from the edge. The result depends on the point
    /// alone, so neighbouring pieces lean the same way where they meet.
    /// </summary>
    private Vector2 Outwards(Vector2 point)
    {
        const float Step = .5f;
        var slope = new Vector2(
            _distance(point + new Vector2(Step, 0)) - _distance(point - new Vector2(Step, 0)),
            _distance(point + new Vector2(0, Step)) - _distance(point - new Vector2(0, Step))
        );
        // Where the distance is level there is no direction, and normalizing zero would give NaN.
        return slope.LengthSquared() < 1e-8f ? Vector2.UnitX : Vector2.Normalize(slope);
    }
}
