/*
 * Lists the interactable buttons that can be seen while a press at their middle would go to
 * something else. Find collects the visible pictures once, narrows the buttons down by size and
 * place, and asks Interface what lies at each middle. Upwards, the chain of parents, is the basis
 * of the helpers that decide who takes a press, how opaque a picture is and what lies on top.
 */
using System.Numerics;

namespace Tallgrove.Tests.UI;

/// <summary>Buttons that are to be seen while a press in their middle goes to something else.</summary>
internal static class DeadButtons
{
    private const float SEEN = 0.3f;
    /// <summary>
    /// A picture may fall this far short of a button on each side and still count as covering it.
    /// </summary>
    private const float EDGE = 8;
    private const float WIDEST = 600;

    public static List<string> Find()
    {
        var pictures = SceneObject.FindAll<Graphic>().FindAll(IsSeen);
        // A button under a visible picture that covers it and lies above it is left out, since
        // nobody sees it there. A taker of null is reported as well, as a press that reaches
        // nothing.
        return
        [
            .. from widget in SceneObject.FindAll<Button>()
            let button = widget.Object
            let area = button.Rect!.Bounds
            let middle = area.Centre
            where widget.IsInteractable && area.Width < WIDEST && IsWithin(button, middle) // what is wider dims a page
            let taker = Interface.ElementAt(middle)
            where
                PressedBy(taker) != button
                && pictures.Exists(picture => Upwards(picture.Object).Contains(button))
                && !pictures.Exists(picture => Covers(picture.Object.Rect!.Bounds, area) && IsAbove(picture.Object, button))
            select $"{NameOf(button)} loses its press to {NameOf(taker)}",
        ];
    }

    /// <summary>
    /// Starts with the element itself and ends at the root; null gives an empty chain.
    /// </summary>
    private static IEnumerable<SceneObject> Upwards(SceneObject? element)
    {
        for (var at = element; at is not null; at = at.Parent)
            yield return at;
    }

    /// <summary>
    /// The nearest enabled clickable on the way up takes the press, so hitting a label inside a
    /// button still counts as hitting the button.
    /// </summary>
    private static SceneObject? PressedBy(SceneObject? element) =>
        Upwards(element).FirstOrDefault(static at => at.Components.Any(static part => part is IClickable && part.Enabled));

    /// <summary>
    /// The alphas of enabled groups multiply on the way up: 0.5 inside a group of 0.5 gives 0.25,
    /// which is not above 0.3 and so not seen.
    /// </summary>
    private static bool IsSeen(Graphic picture) =>
        Upwards(picture.Object)
            .Aggregate(
                picture.Colour.A,
                static (alpha, at) => at.Get<CanvasGroup>() is { Enabled: true } group ? alpha * group.Alpha : alpha
            ) > SEEN;

    /// <summary>On the screen, and in the window of the list that it is part of.</summary>
    private static bool IsWithin(SceneObject button, Vector2 point) =>
        Rect.Between(Vector2.Zero, Interface.Size).Contains(point)
        && Upwards(button)
            .All(at => at.Get<WorldView>() is null && (at.Get<Clip>() is not { Enabled: true } || at.Rect!.Bounds.Contains(point)));

    private static bool Covers(in Rect page, in Rect button) =>
        page.X <= button.X + EDGE && page.Y <= button.Y + EDGE && page.Right >= button.Right - EDGE && page.Top >= button.Top - EDGE;

    private static bool IsAbove(SceneObject picture, SceneObject button)
    {
        var (layer, own) = (LayerOf(picture), LayerOf(button));
        if (layer != own)
            return layer > own;
        // Both chains are compared from the root down, and the first differing pair are siblings
        // under the last shared parent. The later sibling lies on top, so the picture is above
        // when the button's branch comes first. If one contains the other there may be no such
        // pair, and the answer is false.
        var fork = Upwards(picture).Reverse().Zip(Upwards(button).Reverse()).FirstOrDefault(static pair => pair.First != pair.Second);
        return fork.First?.Parent is { } parent
            && parent.Children.First(child => child == fork.First || child == fork.Second) == fork.Second;
    }

    /// <summary>
    /// The nearest canvas that overrides the order decides, otherwise the outermost one. The
    /// element needs at least one canvas above it or on it, or the index fails.
    /// </summary>
    private static int LayerOf(SceneObject element)
    {
        var canvases = Upwards(element).Select(static at => at.Get<Canvas>()).OfType<Canvas>().ToList();
        return (canvases.Find(static canvas => canvas.OverridesOrder) ?? canvases[^1]).Order;
    }

    private static string NameOf(SceneObject? element) =>
        element is null ? "nothing" : $"{element.GetInParents<UIBase>()?.GetType().Name}/{element.Name}";
}
