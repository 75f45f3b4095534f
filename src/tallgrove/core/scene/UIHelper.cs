using System.Numerics;

namespace Tallgrove.Core;

/// <summary>Where elements stand, and whether one can see them.</summary>
public static class UIHelper
{
    /// <summary>Puts the marker over a point of the field and tells its place.</summary>
    public static Vector3 Cal_ScreenPosition(RectTransform? rect, RectTransform? anchor, Vector3 target)
    {
        if (!rect.Exists() || !anchor.Exists() || !Camera.Main.Exists(out var camera))
            return Vector3.Zero;
        var screen = camera.ToScreen(target);
        anchor.AnchoredPosition = rect.SizeDelta / Interface.Size * new Vector2(screen.X, screen.Y);
        return anchor.Object.Position;
    }

    /// <summary>Puts a panel over a point of the field, but never beyond the screen. Its foot stands on the point.</summary>
    public static void PlaceOver(RectTransform panel, Vector3 target, float sideMargin, float topMargin)
    {
        if (!Camera.Main.Exists(out var camera))
            return;
        var (point, screen, side) = (camera.ToScreen(target), Interface.Size, panel.Width / 2 + sideMargin);
        panel.Position = new Vector2(Math.Clamp(point.X, side, screen.X - side), MathF.Min(point.Y, screen.Y - panel.Height - topMargin));
    }

    public static Rect GetWorldRect(RectTransform? rect)
    {
        if (!rect.Exists())
            return default;
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        return new Rect(corners[0].X, corners[0].Y, corners[2].X - corners[0].X, corners[2].Y - corners[0].Y);
    }

    public static bool IsVisibleOnScreen(RectTransform? rect)
    {
        if (!rect.Exists())
            return false;
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        foreach (var corner in corners)
            if (corner.X >= 0 && corner.X <= Interface.Size.X && corner.Y >= 0 && corner.Y <= Interface.Size.Y)
                return true;
        return false;
    }

    public static bool IsVisibleInViewport(RectTransform? rect, RectTransform? viewport)
    {
        var (a, b) = (GetWorldRect(rect), GetWorldRect(viewport));
        return a is { Width: > 0, Height: > 0 }
            && b is { Width: > 0, Height: > 0 }
            && a.X < b.Right
            && b.X < a.Right
            && a.Y < b.Top
            && b.Y < a.Top;
    }

    /// <summary>For a row of a vertical list; the band counts downwards from the list's top.</summary>
    public static bool IsVisibleInScrollView(RectTransform rect, float scrollY, float scrollYBottom)
    {
        var top = -rect.AnchoredPosition.Y;
        return top + rect.Height >= scrollY && top <= scrollYBottom;
    }
}

public static class RectTransformHelper
{
    /// <summary>The scale at which the rectangle looks as large as wanted.</summary>
    public static Vector3 GetSyncScale(RectTransform a, Vector2 desiredSizeDelta) => new(desiredSizeDelta / a.SizeDelta, 1);
}

public static class BehaviourExtensions
{
    public static void Show(this CanvasGroup group, bool blocksRaycasts, bool interactable) => group.Set(1, blocksRaycasts, interactable);

    public static void Hide(this CanvasGroup group, bool blocksRaycasts, bool interactable) => group.Set(0, blocksRaycasts, interactable);

    private static void Set(this CanvasGroup group, float alpha, bool blocksRaycasts, bool interactable) =>
        (group.Alpha, group.BlocksInput, group.Interactable) = (alpha, blocksRaycasts, interactable);
}

public static class ColorExtensions
{
    public static void SetAlpha(this Graphic? graphic, float alpha)
    {
        if (graphic.Exists())
            graphic.Colour = graphic.Colour.WithAlpha(alpha);
    }
}
