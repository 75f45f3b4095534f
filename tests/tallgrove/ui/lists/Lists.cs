/*
 * Builds the scroll views and row templates that the list tests share. MakeScroll and MakeTemplate
 * both get their sized elements from MakeElement.
 */
using System.Numerics;

namespace Tallgrove.Tests.UI;

/// <summary>A window of 200 x 600 in the middle of the screen, and rows that can be told apart.</summary>
internal static class Lists
{
    public static readonly Vector2 Middle = new(360, 640);

    public static ScrollView MakeScroll(SceneObject canvas, bool isHorizontal = false, float width = 200)
    {
        var scroll = MakeElement(new SceneObject("Scroll", canvas), width, 600).Add<ScrollView>();
        (scroll.Horizontal, scroll.Vertical) = (isHorizontal, !isHorizontal);
        var content = MakeElement(new SceneObject("Content", scroll.Object), width, 600).Rect!;
        // With anchors and pivot in the top left corner, a position of 0 is the start of the list
        // and a positive Y shows what lies that far down.
        content.AnchorMin = content.AnchorMax = content.Pivot = new Vector2(0, 1);
        return scroll;
    }

    public static SceneObject MakeElement(SceneObject element, float width, float height)
    {
        var rect = element.Add<RectTransform>();
        (rect.Width, rect.Height) = (width, height);
        return element;
    }

    /// <summary>
    /// The component is returned, not its object; callers reach the template itself through Object.
    /// </summary>
    public static T MakeTemplate<T>(float width, float height)
        where T : SceneComponent, new()
    {
        var template = MakeElement(SceneObject.NewTemplate("Row"), width, height);
        template.Add<Image>();
        return template.Add<T>();
    }
}
