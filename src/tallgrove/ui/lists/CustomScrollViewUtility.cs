using System.Numerics;

namespace Tallgrove.UI;

/// <summary>
/// Where the items of a list or grid stand. The content begins and ends with half an empty window, so that each item can
/// come to its middle. Sizes are breadth and length, places are across and minus the depth.
/// </summary>
public static class CustomScrollViewUtility
{
    public const float LOOP_EXPAND_THRESHOLD = 0.9f, LOOP_SHRINK_THRESHOLD = 0.5f;
    public const int LOOP_MULTIPLIER_STEP = 2, MIN_LOOP_MULTIPLIER = 2;

    public static void CalculateRows(List<ScrollRow> rows, List<Vector2> sizes, in ScrollLayoutConfig config)
    {
        rows.Clear();
        for (var i = 0; i < sizes.Count;)
        {
            var (first, breadth, length) = (i, 0f, 0f);
            do
            {
                breadth += sizes[i].X + config.SecondarySpacing;
                length = Math.Max(length, sizes[i].Y);
                i++;
            }
            while (i < sizes.Count && (config.IsDynamicColumnMode
                ? breadth + sizes[i].X <= config.ViewportCrossAxisSize
                : config.IsGridMode && i - first < config.GridColumnCount));
            var center = rows.Count == 0 ? config.ViewportScrollAxisSize / 2 : rows[^1].Center + (rows[^1].Length + length) / 2 + config.PrimarySpacing;
            rows.Add(new ScrollRow(first, center, length));
        }
    }

    public static Vector2 CalculateItemPosition(int index, List<ScrollRow> rows, List<Vector2> sizes, in ScrollLayoutConfig config)
    {
        var row = RowOf(index, rows);
        var across = (sizes[rows[row].First].X - BreadthOf(row, rows, sizes, config)) / 2;
        for (var i = rows[row].First; i < index; i++)
            across += (sizes[i].X + sizes[i + 1].X) / 2 + config.SecondarySpacing;
        return new Vector2(across + CalculateCrossAxisOffset(row, rows, sizes, config), -rows[row].Center);
    }

    /// <summary>Breadth and length.</summary>
    public static Vector2 CalculateTotalContentSize(int copies, List<ScrollRow> rows, List<Vector2> sizes, in ScrollLayoutConfig config)
    {
        if (rows.Count == 0)
            return default;
        var breadth = config.ViewportCrossAxisSize;
        for (var row = 0; config is { IsGridMode: true, IsDynamicColumnMode: false } && row < rows.Count; row++)
            breadth = Math.Max(breadth, BreadthOf(row, rows, sizes, config));
        return new Vector2(breadth, (copies - 1) * CalculateLoopLength(rows, config) + rows[^1].Center + config.ViewportScrollAxisSize / 2);
    }

    /// <summary>From an item to its next copy.</summary>
    public static float CalculateLoopLength(List<ScrollRow> rows, in ScrollLayoutConfig config) =>
        rows[^1].Center - rows[0].Center + (rows[0].Length + rows[^1].Length) / 2 + config.PrimarySpacing;

    /// <summary>With half an item more at both ends. Copies of the list go on counting.</summary>
    public static VisibleRange CalculateVisibleRange(float offset, int copies, int count, List<ScrollRow> rows, in ScrollLayoutConfig config)
    {
        var margin = config.ScrollAxisItemSize / 2;
        var (from, startCopy) = RowAt(offset - margin, copies, rows, config);
        var (to, endCopy) = RowAt(offset + config.ViewportScrollAxisSize + margin - config.PrimarySpacing, copies, rows, config);
        var end = to + 1 < rows.Count ? rows[to + 1].First : count;
        return new VisibleRange(startCopy * count + rows[from].First, endCopy * count + end - 1);
    }

    /// <summary>The largest is at the focus, the smallest from half a window away.</summary>
    public static float CalculateFocusScale(float depth, float focus, in ScrollLayoutConfig config) =>
        float.Lerp(config.FocusScale, config.UnfocusScale, Math.Clamp(MathF.Abs(depth - focus) / (config.ViewportScrollAxisSize / 2), 0, 1));

    public static int CalculateNewLoopMultiplier(int multiplier, float offset, float viewLength, float contentLength, bool movingForward)
    {
        var ratio = contentLength > 0 ? (offset + viewLength) / contentLength : 0;
        if (movingForward && ratio > LOOP_EXPAND_THRESHOLD)
            return multiplier + LOOP_MULTIPLIER_STEP;
        return !movingForward && ratio < LOOP_SHRINK_THRESHOLD ? Math.Max(MIN_LOOP_MULTIPLIER, multiplier - LOOP_MULTIPLIER_STEP) : multiplier;
    }

    /// <summary>The rows of a fixed grid keep to the first one, so that their columns stand below each other.</summary>
    private static float CalculateCrossAxisOffset(int row, List<ScrollRow> rows, List<Vector2> sizes, in ScrollLayoutConfig config)
    {
        var leading = config is { IsGridMode: true, IsDynamicColumnMode: false } ? 0 : row;
        var free = (config.ViewportCrossAxisSize - BreadthOf(leading, rows, sizes, config)) / 2;
        return ((int)config.CrossAxisAlignment - 1) * free;
    }

    private static float BreadthOf(int row, List<ScrollRow> rows, List<Vector2> sizes, in ScrollLayoutConfig config)
    {
        var end = row + 1 < rows.Count ? rows[row + 1].First : sizes.Count;
        var breadth = -config.SecondarySpacing;
        for (var i = rows[row].First; i < end; i++)
            breadth += sizes[i].X + config.SecondarySpacing;
        return breadth;
    }

    private static int RowOf(int index, List<ScrollRow> rows)
    {
        var (from, to) = (0, rows.Count - 1);
        while (from < to)
        {
            var middle = (from + to + 1) / 2;
            if (rows[middle].First <= index)
                from = middle;
            else
                to = middle - 1;
        }
        return from;
    }

    /// <summary>The first that reaches to that depth, or the last one.</summary>
    private static (int Row, int Copy) RowAt(float depth, int copies, List<ScrollRow> rows, in ScrollLayoutConfig config)
    {
        var length = CalculateLoopLength(rows, config);
        var copy = Math.Clamp((int)MathF.Floor((depth - rows[0].Center + rows[0].Length / 2) / length), 0, copies - 1);
        depth -= copy * length;
        var (from, to) = (0, rows.Count - 1);
        while (from < to)
        {
            var middle = (from + to) / 2;
            if (rows[middle].Center + rows[middle].Length / 2 < depth)
                from = middle + 1;
            else
                to = middle;
        }
        return (from, copy);
    }
}
