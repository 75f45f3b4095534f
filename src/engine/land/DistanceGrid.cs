/*
 * Merges signed distances to lines, outlines and spots into a grid of floats that the caller owns;
 * inside a shape they are negative. Both Add methods give EachBlock the bounds of their shape, it
 * widens them by the reach and hands out blocks of samples on several threads, and Keep merges
 * each result into its sample. The blocks of one call never overlap, so no lock is needed, but two
 * calls must not write to the same grid at once. The grid needs large start values, since Keep can
 * only lower a sample.
 */
using System.Numerics;

namespace Corvane.Engine.Landscape;

/// <summary>Measures how far each sample is from lines, shapes and spots. What is beyond their reach is left out unseen.</summary>
internal sealed class DistanceGrid(int width, int height, Vector2 min, float step, float reach)
{
    private const int Block = 8; // samples a side that are looked at together

    /// <summary>The grid keeps the nearest of all that are added.</summary>
    /// <param name="soft">Within how many units two of them flow together.</param>
    public void Add(float[] grid, Vector2[] line, bool isClosed, float radius = 0, float soft = 0) =>
        EachBlock(
            line.Aggregate(Vector2.Min),
            line.Aggregate(Vector2.Max),
            (left, top, right, bottom) =>
            {
                var middle = Point(left, top) + new Vector2(Block - 1) * step / 2;
                // Half the diagonal of a block, rounded up: with a step of 1 it is 4.95, so no
                // sample lies further from the middle.
                var half = (Block - 1) * step * .7072f;
                var far = isClosed ? MathF.Abs(SoftLine.ToShape(line, middle)) : SoftLine.ToLine(line, middle);
                // If the outline is further away than any sample, it cannot cross the block and
                // one test serves for all. With null each sample is tested by itself.
                bool? isInside =
                    !isClosed ? false
                    : far > half ? SoftLine.IsInside(line, middle)
                    : null;
                // A block deep inside is measured however far the edge is, for its samples must
                // become negative.
                if (far - half - radius > reach && isInside is not true)
                    return;
                // only these can be the nearest ones of any sample in the block
                Span<int> near = line.Length <= 512 ? stackalloc int[line.Length] : new int[line.Length];
                var count = 0;
                // ToSegment gives squares, so the limit is squared too. Segment 0 closes the
                // outline, and an open line has none.
                for (var i = isClosed ? 0 : 1; i < line.Length; i++)
                    if (SoftLine.ToSegment(line, i, middle) <= (far + 2 * half) * (far + 2 * half) + .001f)
                        near[count++] = i;
                for (var y = top; y < bottom; y++)
                {
                    for (var x = left; x < right; x++)
                    {
                        var (point, best) = (Point(x, y), float.MaxValue);
                        foreach (var i in near[..count])
                            best = MathF.Min(best, SoftLine.ToSegment(line, i, point));
                        Keep(
                            grid,
                            x,
                            y,
                            (isInside ?? SoftLine.IsInside(line, point) ? -MathF.Sqrt(best) : MathF.Sqrt(best)) - radius,
                            soft
                        );
                    }
                }
            }
        );

    public void Add(float[] grid, Spot spot, float soft) =>
        EachBlock(
            spot.At - spot.Radius,
            spot.At + spot.Radius,
            (left, top, right, bottom) =>
            {
                // Exact for a circle, an estimate for an ellipse: with radii 4 and 2, a point 8 to
                // the right gets (2 - 1) * 2 = 2, though the edge is 4 away.
                for (var y = top; y < bottom; y++)
                {
                    for (var x = left; x < right; x++)
                        Keep(
                            grid,
                            x,
                            y,
                            (((Point(x, y) - spot.At) / spot.Radius).Length() - 1) * MathF.Min(spot.Radius.X, spot.Radius.Y),
                            soft
                        );
                }
            }
        );

    private Vector2 Point(int x, int y) => min + new Vector2(x, y) * step;

    private void EachBlock(Vector2 low, Vector2 high, Action<int, int, int, int> measure)
    {
        var (from, to) = ((low - new Vector2(reach) - min) / step, (high + new Vector2(reach) - min) / step);
        int left = Math.Max(0, (int)from.X);
        int right = Math.Min(width, (int)to.X + 1);
        int top = Math.Max(0, (int)from.Y);
        int bottom = Math.Min(height, (int)to.Y + 1);
        // Rounded up, so 20 rows make 3 blocks, the last 4 high. Bounds outside the grid give
        // none.
        Parallel.For(
            0,
            Math.Max(0, (bottom - top + Block - 1) / Block),
            row =>
            {
                for (var x = left; x < right; x += Block)
                    measure(x, top + row * Block, Math.Min(x + Block, right), Math.Min(top + (row + 1) * Block, bottom));
            }
        );
    }

    private void Keep(float[] grid, int x, int y, float far, float soft)
    {
        if (far >= reach)
            return;
        ref var known = ref grid[y * width + x];
        // Where two distances differ by less than soft, the result dips below both: 1 and 1 with
        // soft 2 give 1 - 2 / 4 = .5. The test for 0 avoids a division by zero.
        var near = soft == 0 ? 0 : MathF.Max(soft - MathF.Abs(known - far), 0) / soft;
        known = MathF.Min(known, far) - near * near * soft / 4;
    }
}
