/*
 * Places the active children one after the other along one axis and aligns them across the other.
 * Wish adds the children's wishes up along the line and takes the largest across it; Arrange then
 * hands out the room by the same wishes, one axis a call. Whether the line sets sizes on an axis
 * decides what WishOf counts as a child's wish and whether PlaceIn may resize it. The subclasses
 * only name the axis that the line runs along.
 */
namespace Corvane.Engine;

/// <summary>One beside the other. Sizes that it does not set are the children's own.</summary>
public abstract class LineLayout : LayoutGroup
{
    [Set]
    public float Spacing
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Whether it gives its children their sizes, and lets them share what is left.</summary>
    [Set]
    public bool SetsWidth
    {
        get;
        set => Change(ref field, value);
    }

    [Set]
    public bool SetsHeight
    {
        get;
        set => Change(ref field, value);
    }

    [Set]
    public bool FillsWidth
    {
        get;
        set => Change(ref field, value);
    }

    [Set]
    public bool FillsHeight
    {
        get;
        set => Change(ref field, value);
    }

    [Set]
    public bool IsReversed
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Its texts are read one after the other: from the right in languages that run that way.</summary>
    [Set]
    public bool IsSentence
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>
    /// 0 for x, 1 for y.
    /// </summary>
    private protected abstract int Along { get; }

    internal override Axes Sets => (SetsWidth ? Axes.X : 0) | (SetsHeight ? Axes.Y : 0);

    internal override (float Least, float Preferred, float Flexible) Wish(int axis)
    {
        var (least, preferred, flexible, count) = (0f, 0f, 0f, 0);
        var children = Object.Children;
        for (var i = 0; i < children.Count; i++)
        {
            // A child stretched across the line takes its size from it, so the line cannot take
            // its own from that child.
            if (!Takes(children[i]) || SpansItself(children[i].Rect!, axis))
                continue;
            var (childLeast, childPreferred, childFlexible) = WishOf(children[i].Rect!, axis);
            if (axis == Along)
                (least, preferred, flexible) = (least + childLeast, preferred + childPreferred, flexible + childFlexible);
            else
            {
                least = Math.Max(least, childLeast);
                preferred = Math.Max(preferred, childPreferred);
                flexible = Math.Max(flexible, childFlexible);
            }
            count++;
        }
        // Gaps stand only between children: 3 of them have 2, and none leaves the padding alone.
        var extra = PaddingOn(axis) + (axis == Along ? Spacing * Math.Max(0, count - 1) : 0);
        return (least + extra, preferred + extra, flexible);
    }

    internal override void Arrange(int axis)
    {
        if (axis == Along)
            ArrangeAlong(axis);
        else
            ArrangeAcross(axis);
    }

    private void ArrangeAlong(int axis)
    {
        var (least, preferred, flexible) = Wish(axis);
        var room = Object.Rect!.Size[axis];
        var surplus = Math.Max(0, room - preferred);
        // What is left beyond the preferred sizes goes to the flexible children or, if there are
        // none, moves the whole line by its alignment. With 200 left, two children of flexible 1
        // get 100 each; with none and an alignment of 0.5, the line starts 100 further in.
        var at = StartOn(axis) + (flexible == 0 ? surplus * AlignOn(axis) : 0);
        var perFlexible = flexible > 0 ? surplus / flexible : 0;
        // How far the children get from least to preferred: least 100, preferred 300 and room 200
        // give 0.5, so a child of 40 to 120 gets 80. With less room than the least, the share
        // stays 0 and the line sticks out.
        var share = preferred > least ? Math.Clamp((room - least) / (preferred - least), 0, 1) : 1;

        // Two reversals cancel each other out.
        var isReversed = IsReversed != (IsSentence && Fonts.RunsBackwards);
        var children = Object.Children;
        for (var i = 0; i < children.Count; i++)
        {
            var child = children[isReversed ? children.Count - 1 - i : i];
            if (!Takes(child))
                continue;
            var (childLeast, childPreferred, childFlexible) = WishOf(child.Rect!, axis);
            var cell = float.Lerp(childLeast, childPreferred, share) + childFlexible * perFlexible;
            PlaceIn(child.Rect!, axis, at, cell);
            at += cell + Spacing;
        }
    }

    private void ArrangeAcross(int axis)
    {
        var room = Object.Rect!.Size[axis] - PaddingOn(axis);
        var children = Object.Children;
        for (var i = 0; i < children.Count; i++)
        {
            if (!Takes(children[i]) || SpansItself(children[i].Rect!, axis))
                continue;
            var (least, preferred, flexible) = WishOf(children[i].Rect!, axis);
            // A room of 100 cuts a preferred 150 down to 100, but not below a least of 120.
            var cell = Math.Max(least, flexible > 0 ? room : Math.Min(room, preferred));
            if ((Sets & (Axes)(axis + 1)) == 0)
                cell = preferred; // what is larger than the line sticks out on both sides of its place
            PlaceIn(children[i].Rect!, axis, StartOn(axis) + (room - cell) * AlignOn(axis), cell);
        }
    }

    /// <summary>Its own anchors hold it across the line, as those of a row that is as wide as its column.</summary>
    private bool SpansItself(RectTransform child, int axis) => axis != Along && (Sets & (Axes)(axis + 1)) == 0 && child.IsStretchedOn(axis);

    private void PlaceIn(RectTransform child, int axis, float start, float cell)
    {
        // A child that keeps its size may have a larger cell, from its part of what is left, and
        // is aligned within it.
        if ((Sets & (Axes)(axis + 1)) != 0)
            child.PlaceOn(axis, start, cell);
        else
            child.PlaceOn(axis, start + (cell - child.Size[axis]) * AlignOn(axis), child.Size[axis]);
    }

    private (float Least, float Preferred, float Flexible) WishOf(RectTransform child, int axis)
    {
        var flexible = (axis == 0 ? FillsWidth : FillsHeight) ? 1f : 0;
        if ((Sets & (Axes)(axis + 1)) != 0)
            return (child.Least(axis), child.Preferred(axis), Math.Max(flexible, child.Flexible(axis)));
        // Fitted first, as its size may be older than what is in it.
        var size = child.FittedSize(axis);
        return (size, size, flexible);
    }
}

public sealed class HorizontalLayout : LineLayout
{
    private protected override int Along => 0;
}

public sealed class VerticalLayout : LineLayout
{
    private protected override int Along => 1;
}
