/*
 * Flattens the element tree below a canvas into one list and walks that for drawing and for
 * pointer hits. Add writes parents before children, and a group or clip stands directly before
 * what it holds, up to its End; the walks recurse into that range with a new alpha or clip, then
 * jump past it. Draw, FillsWindow and At call Renew first, which rebuilds only if IsOld is set.
 * Groups above the root are not in the list and are looked up anew.
 */
using System.Numerics;

namespace Corvane.Engine;

/// <summary>All that is seen of a canvas, back to front. Made anew only when elements came, went or changed their order.</summary>
internal sealed class DrawList(SceneObject root)
{
    private const float LabelReach = 200;

    /// <param name="End">Behind the last one that a group or clip holds.</param>
    private readonly record struct Item(SceneComponent Part, int End = 0, int Count = 0);

    private readonly List<Item> _items = [];

    public bool IsOld = true;

    public void Draw(IInterfaceBatch batch)
    {
        Renew();
        if (GroupsAbove() is > 0 and var alpha)
            Draw(batch, 0, _items.Count, alpha, null);
    }

    private void Draw(IInterfaceBatch batch, int from, int to, float alpha, ClipArea? clip)
    {
        for (var i = from; i < to; i++)
        {
            var (part, end, count) = _items[i];
            switch (part)
            {
                case Label label:
                    if (label.Colour.A > 0 && !label.IsEmpty && IsSeen(label, clip))
                        batch.DrawText(label, new Colour(1, 1, 1, alpha));
                    break;
                case Graphic graphic:
                    if (graphic.Colour.A > 0 && IsSeen(graphic, clip))
                        graphic.Draw(batch, new Colour(1, 1, 1, alpha));
                    break;
                case IInterfaceDrawing drawing:
                    drawing.Draw(batch, new Colour(1, 1, 1, alpha));
                    break;
                case CanvasGroup group:
                    // With fewer than two pictures the group's alpha is simply multiplied in. With
                    // more, overlapping ones would show through each other, so they are drawn as
                    // one group and faded together; the alpha handed on then leaves out the
                    // group's own, or it would count twice.
                    if (group.Alpha >= 1 || group.Alpha > 0 && count < 2)
                        Draw(batch, i + 1, end, alpha * Math.Min(1, group.Alpha), clip);
                    else if (group.Alpha > 0)
                    {
                        batch.BeginGroup(group.Alpha);
                        Draw(batch, i + 1, end, alpha, clip);
                        batch.EndGroup();
                    }
                    // The loop's own step then lands on End, so a group with zero alpha skips its
                    // content, too.
                    i = end - 1;
                    break;
                case Clip window:
                    var inner = window.In(clip);
                    if (!inner.Bounds.IsEmpty)
                    {
                        batch.Clip(inner);
                        Draw(batch, i + 1, end, alpha, inner);
                        batch.Clip(clip);
                    }
                    i = end - 1;
                    break;
            }
        }
    }

    private static bool IsSeen(Graphic graphic, in ClipArea? clip)
    {
        if (clip is not { } area)
            return true;
        var bounds = graphic.Object.Rect!.Bounds;
        // Negative padding widens the bounds by 200 on each side: a width of 100 becomes 500.
        if (graphic is Label) // its text may stick out
            bounds = bounds.Within(new Vector4(-LabelReach));
        return bounds.Overlaps(area.Bounds);
    }

    /// <summary>Whether an area in it hides all that is below.</summary>
    public bool FillsWindow()
    {
        Renew();
        for (var i = 0; i < _items.Count; i++)
            switch (_items[i].Part)
            {
                case Image { Sprite: null or { IsSolid: true }, Fill: FillKind.None, KeepsShape: false, Colour.A: >= 1 } area
                    when area.Object.Rect!.FillsWindow:
                    return GroupsAbove() >= 1;
                // An area inside a clip or a faded group does not count, so the range is skipped.
                // A group at full alpha matches no case, and the walk goes on into it.
                case Clip or CanvasGroup { Alpha: < 1 }:
                    i = _items[i].End - 1;
                    break;
            }
        return false;
    }

    /// <summary>The uppermost element there that answers to the pointer.</summary>
    public SceneObject? At(Vector2 point)
    {
        Renew();
        // The root's own group is an item of the list and is tested in the walk.
        for (var at = root.Parent; at is not null; at = at.Parent)
            if (at.Get<CanvasGroup>() is { Enabled: true, BlocksInput: false })
                return null;
        return At(point, 0, _items.Count, null);
    }

    private SceneObject? At(Vector2 point, int from, int to, ClipArea? clip)
    {
        SceneObject? found = null;
        // Later items are drawn over earlier ones, so the last hit wins and the loop must run to
        // its end.
        for (var i = from; i < to; i++)
        {
            var (part, end, _) = _items[i];
            switch (part)
            {
                case Graphic { IsHit: false }:
                    break;
                case Graphic or Widget:
                    if (part.Object.Rect!.Contains(point))
                        found = part.Object;
                    break;
                case CanvasGroup group:
                    if (group.BlocksInput)
                        found = At(point, i + 1, end, clip) ?? found;
                    i = end - 1;
                    break;
                case Clip window:
                    var inner = window.In(clip);
                    if (inner.Bounds.Contains(point))
                        found = At(point, i + 1, end, inner) ?? found;
                    i = end - 1;
                    break;
            }
        }
        return found;
    }

    /// <summary>Canvases with an order of their own fade with what they are part of.</summary>
    private float GroupsAbove()
    {
        var alpha = 1f;
        for (var at = root.Parent; at is not null; at = at.Parent)
            if (at.Get<CanvasGroup>() is { Enabled: true } group)
                alpha *= Math.Clamp(group.Alpha, 0, 1);
        return alpha;
    }

    private void Renew()
    {
        if (!IsOld)
            return;
        IsOld = false;
        _items.Clear();
        Add(root);
    }

    /// <summary>
    /// Returns how many pictures the element and those below it added; widgets are listed for hits
    /// but do not count. Nested canvases that are off or have an order of their own are left out.
    /// The root is exempt from that test, or such a canvas would have an empty list itself.
    /// </summary>
    private int Add(SceneObject element)
    {
        if (
            !element.ActiveInHierarchy
            || element != root && element.Get<Canvas>() is { } canvas && (!canvas.Enabled || canvas.OverridesOrder)
        )
            return 0;
        CanvasGroup? group = null;
        Clip? clip = null;
        var components = element.Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i].Enabled)
            {
                group ??= components[i] as CanvasGroup;
                clip ??= components[i] as Clip;
            }

        // The group's place comes before the element's own pictures, so it fades them, too; the
        // clip's comes after them, so it cuts only the children. Both are placeholders until End
        // and count are known. A group, a picture, a clip and two child pictures give: group at 0
        // with End 5 and count 3, picture at 1, clip at 2 with End 5, children at 3 and 4.
        var groupPlace = _items.Count;
        if (group is not null)
            _items.Add(default);
        var count = 0;
        // Parts without a rectangle are left out; the walks rely on that when they read Rect
        // untested.
        for (var i = 0; i < components.Count; i++)
            if (components[i] is { Enabled: true } part and (Graphic or IInterfaceDrawing or Widget) && element.Rect is not null)
            {
                _items.Add(new Item(part));
                count += part is Widget ? 0 : 1;
            }

        var clipPlace = _items.Count;
        if (clip is not null)
            _items.Add(default);
        for (var i = 0; i < element.Children.Count; i++)
            count += Add(element.Children[i]);
        if (clip is not null)
            _items[clipPlace] = new Item(clip, _items.Count, count);
        if (group is not null)
            _items[groupPlace] = new Item(group, _items.Count, count);
        return count;
    }
}
