/*
 * Packs item sizes into rows and works out from them where each item stands, how large the content
 * is and which items the window shows. CalculateRows goes first: it fills the caller's list with
 * runs of equal rows, which RowOf then searches by item index and RowAt by depth. Nothing is kept
 * here, so the caller must fill the list again when sizes or config change. A looping list holds
 * several copies of its items, one loop length apart.
 */
using System.Numerics;

namespace Tallgrove.UI;

/// <summary>
/// Where the items of a list or grid stand. The content begins and ends with half an empty window, so that each item can
/// come to its middle. Places are across and minus the depth.
/// </summary>
public static class CustomScrollViewUtility
{
    public const float LOOP_EXPAND_THRESHOLD = 0.9f;
    public const float LOOP_SHRINK_THRESHOLD = 0.5f;
    public const int LOOP_MULTIPLIER_STEP = 2;
    public const int MIN_LOOP_MULTIPLIER = 2;

    public static void CalculateRows(List<ScrollRun> rows, ScrollSizes sizes, in ScrollLayoutConfig config)
    {
        rows.Clear();
        for (var i = 0; i < sizes.Count; )
        {
            var (first, breadth, length) = (i, 0f, 0f);
            // One item is taken before the check, so an item broader than the window still gets a
            // row and the outer loop moves on. The breadth already holds the gap after each item,
            // so the next item's breadth completes the sum.
            do
            {
                var size = sizes[i++];
                breadth += size.X + config.SecondarySpacing;
                length = Math.Max(length, size.Y);
            } while (
                i < sizes.Count
                && (
                    config.IsDynamicColumnMode
                        ? breadth + sizes[i].X <= config.ViewportCrossAxisSize
                        : config.IsGridMode && i - first < config.GridColumnCount
                )
            );

            // A row with the same columns and length just raises the run's count. Breadths may
            // differ within a run; BreadthOf sums them when needed.
            if (rows.Count > 0 && rows[^1] is var run && run.Row.Columns == i - first && run.Row.Length == length)
                rows[^1] = run with { Count = run.Count + 1 };
            else
            {
                // Later centres lie half of both rows and the gap further on: after a row of
                // length 100 centred at 520, one of 200 with spacing 10 stands at 520 + 150 + 10 =
                // 680.
                var center =
                    rows.Count == 0
                        ? config.ViewportScrollAxisSize / 2
                        : rows[^1].Last.Center + (rows[^1].Row.Length + length) / 2 + config.PrimarySpacing;
                rows.Add(new ScrollRun(new ScrollRow(first, i - first, center, length), 1, length + config.PrimarySpacing));
            }
        }
    }

    public static Vector2 CalculateItemPosition(int index, List<ScrollRun> rows, ScrollSizes sizes, in ScrollLayoutConfig config)
    {
        var row = RowOf(index, rows);
        // Counts from the middle of the row: three items of 100 with spacing 10 are 320 broad and
        // stand at -110, 0 and 110.
        var across = (sizes[row.First].X - BreadthOf(row, sizes, config)) / 2;
        for (var i = row.First; i < index; i++)
            across += (sizes[i].X + sizes[i + 1].X) / 2 + config.SecondarySpacing;
        // the rows of a fixed grid keep to the first one, so that their columns stand below each other
        var leading = config is { IsGridMode: true, IsDynamicColumnMode: false } ? rows[0].Row : row;
        // Half the breadth left over. Start, Center and End are 0, 1 and 2, so the factor below is
        // -1, 0 or 1.
        var free = (config.ViewportCrossAxisSize - BreadthOf(leading, sizes, config)) / 2;
        return new Vector2(across + ((int)config.CrossAxisAlignment - 1) * free, -row.Center);
    }

    /// <summary>Breadth and length.</summary>
    public static Vector2 CalculateTotalContentSize(int copies, List<ScrollRun> rows, ScrollSizes sizes, in ScrollLayoutConfig config)
    {
        if (rows.Count == 0)
            return default;
        var breadth = config.ViewportCrossAxisSize;
        if (config is { IsGridMode: true, IsDynamicColumnMode: false })
            for (var i = 0; i < sizes.Count; i += config.GridColumnCount)
                breadth = Math.Max(breadth, BreadthOf(RowOf(i, rows), sizes, config));
        return new Vector2(breadth, (copies - 1) * CalculateLoopLength(rows) + rows[^1].Last.Center + config.ViewportScrollAxisSize / 2);
    }

    /// <summary>From an item to its next copy.</summary>
    public static float CalculateLoopLength(List<ScrollRun> rows) =>
        rows[^1].Last.Center - rows[0].Row.Center + (rows[0].Row.Length - rows[^1].Row.Length) / 2 + rows[^1].Step;

    /// <summary>With half an item more at both ends. Copies of the list go on counting.</summary>
    public static VisibleRange CalculateVisibleRange(
        float offset,
        int copies,
        int count,
        List<ScrollRun> rows,
        in ScrollLayoutConfig config
    )
    {
        var margin = config.ScrollAxisItemSize / 2;
        var (from, startCopy) = RowAt(offset - margin, copies, rows);
        // RowAt gives the first row that reaches a depth. Without taking off the spacing, an edge
        // in the gap before a row would bring in that row too early.
        var (to, endCopy) = RowAt(offset + config.ViewportScrollAxisSize + margin - config.PrimarySpacing, copies, rows);
        return new VisibleRange(startCopy * count + from.First, endCopy * count + to.First + to.Columns - 1);
    }

    /// <summary>The largest is at the focus, the smallest from half a window away.</summary>
    public static float CalculateFocusScale(float depth, float focus, in ScrollLayoutConfig config) =>
        float.Lerp(
            config.FocusScale,
            config.UnfocusScale,
            Math.Clamp(MathF.Abs(depth - focus) / (config.ViewportScrollAxisSize / 2), 0, 1)
        );

    /// <summary>
    /// Grows only on the way forward and shrinks only on the way back: at ratio 0.95 forward 2
    /// copies become 4, at 0.4 backward 4 become 2, and 2 stay 2.
    /// </summary>
    public static int CalculateNewLoopMultiplier(int multiplier, float offset, float viewLength, float contentLength, bool movingForward)
    {
        var ratio = contentLength > 0 ? (offset + viewLength) / contentLength : 0;
        if (movingForward && ratio > LOOP_EXPAND_THRESHOLD)
            return multiplier + LOOP_MULTIPLIER_STEP;
        return !movingForward && ratio < LOOP_SHRINK_THRESHOLD
            ? Math.Max(MIN_LOOP_MULTIPLIER, multiplier - LOOP_MULTIPLIER_STEP)
            : multiplier;
    }

    private static float BreadthOf(in ScrollRow row, ScrollSizes sizes, in ScrollLayoutConfig config)
    {
        var breadth = config.SecondarySpacing * (row.Columns - 1);
        for (var i = row.First; i < row.First + row.Columns; i++)
            breadth += sizes[i].X;
        return breadth;
    }

    private static ScrollRow RowOf(int index, List<ScrollRun> rows)
    {
        var (from, to) = (0, rows.Count - 1);
        while (from < to)
        {
            var middle = (from + to) / 2;
            if (rows[middle].Last is var last && last.First + last.Columns <= index)
                from = middle + 1;
            else
                to = middle;
        }
        // With 3 columns from item 0, item 7 gives place 2, the row that begins with item 6.
        return rows[from][(index - rows[from].Row.First) / rows[from].Row.Columns];
    }

    /// <summary>The first that reaches to that depth, or the last one.</summary>
    private static (ScrollRow Row, int Copy) RowAt(float depth, int copies, List<ScrollRun> rows)
    {
        var length = CalculateLoopLength(rows);
        // Whole loops from the beginning of the first row, held to the copies there are. What
        // remains is searched as if in the first copy.
        var copy = Math.Clamp((int)MathF.Floor((depth - rows[0].Row.Center + rows[0].Row.Length / 2) / length), 0, copies - 1);
        depth -= copy * length;
        var (from, to) = (0, rows.Count - 1);
        while (from < to)
        {
            var middle = (from + to) / 2;
            if (rows[middle].Last.Center + rows[middle].Row.Length / 2 < depth)
                from = middle + 1;
            else
                to = middle;
        }
        var run = rows[from];
        // With centre 300, length 100 and step 110 the first row ends at 350, so depth 400 gives
        // 50 / 110, rounded up to place 1. The clamp serves depths before the first row or in the
        // gap after the last.
        var place = (int)MathF.Ceiling((depth - run.Row.Center - run.Row.Length / 2) / run.Step);
        return (run[Math.Clamp(place, 0, run.Count - 1)], copy);
    }
}
