/*
 * Lays the active children out in equal cells. Wish says how large the grid would like to be,
 * Arrange places the children on one axis, and both go by Shape for columns and rows. How many
 * columns fit hangs on the grid's own width, so that has to be settled before the rows can be
 * counted.
 */
using System.Numerics;

namespace Corvane.Engine;

/// <summary>Cells of one size, row by row.</summary>
public sealed class GridLayout : LayoutGroup
{
    [Set]
    public Vector2 CellSize
    {
        get;
        set => Change(ref field, value);
    } = new(100);

    [Set]
    public Vector2 Spacing
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>0: as many as fit. With rows and no columns, the columns are filled first.</summary>
    [Set]
    public int Columns
    {
        get;
        set => Change(ref field, value);
    }

    [Set]
    public int Rows
    {
        get;
        set => Change(ref field, value);
    }

    internal override Axes Sets => Axes.Both;

    internal override (float Least, float Preferred, float Flexible) Wish(int axis)
    {
        var count = Count();
        // before its width is known it would like to be nearly square
        var (columns, rows) = axis == 0 && Columns == 0 && Rows == 0 ? ((int)MathF.Ceiling(MathF.Sqrt(count)), 1) : Shape(count);
        // With columns left free it can shrink to the width of one cell, while 10 children would
        // like ceil(3.16) = 4 columns.
        var least = axis == 0 && Columns == 0 && Rows == 0 ? Length(axis, Math.Min(1, count)) : Length(axis, axis == 0 ? columns : rows);
        return (least, Length(axis, axis == 0 ? columns : rows), 0);
    }

    internal override void Arrange(int axis)
    {
        var count = Count();
        var (columns, rows) = Shape(count);
        var isByColumns = Columns == 0 && Rows > 0;
        // A single row that is not full is aligned by the cells it has, not by those that would
        // fit.
        var start = StartOn(axis) + (Object.Rect!.Size[axis] - Length(axis, axis == 0 ? Math.Min(columns, count) : rows)) * AlignOn(axis);
        var children = Object.Children;
        for (int i = 0, place = 0; i < children.Count; i++)
        {
            if (!Takes(children[i]))
                continue;
            // With 3 columns, place 4 is row 1, column 1; filled by columns with 2 rows, it is row
            // 0, column 2.
            var (row, column) = isByColumns ? (place % rows, place / rows) : (place / columns, place % columns);
            children[i].Rect!.PlaceOn(axis, start + (axis == 0 ? column : row) * (CellSize[axis] + Spacing[axis]), CellSize[axis]);
            place++;
        }
    }

    private int Count()
    {
        var count = 0;
        var children = Object.Children;
        for (var i = 0; i < children.Count; i++)
            if (Takes(children[i]))
                count++;
        return count;
    }

    private (int Columns, int Rows) Shape(int count)
    {
        if (Columns == 0 && Rows > 0)
            return (Math.Max(1, Divide(count, Rows)), Rows);
        // n cells have n - 1 gaps, so one gap is added first: width 320, cells of 100 and gaps of
        // 10 give 330 / 110 = 3. The 0.001 keeps rounding from losing a cell that just fits.
        var fit = (Object.Rect!.Size.X - PaddingOn(0) + Spacing.X + 0.001f) / Math.Max(1, CellSize.X + Spacing.X);
        var columns = Columns > 0 ? Columns : Math.Max(1, (int)fit);
        return (columns, Divide(count, columns));

        static int Divide(int count, int by) => (count + by - 1) / by;
    }

    private float Length(int axis, int cells) =>
        PaddingOn(axis) + (cells > 0 ? cells * (CellSize[axis] + Spacing[axis]) - Spacing[axis] : 0);
}
