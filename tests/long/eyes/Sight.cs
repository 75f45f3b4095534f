using System.Numerics;

namespace Tallgrove.Tests.Long.Eyes;

/// <summary>What is to be seen: elements of the window, and what stands within the camera's picture.</summary>
internal static class Sight
{
    private const float FAINT = 0.3f;
    private const float TINY = 12;

    /// <summary>Something lies over it, or is lit.</summary>
    public static bool IsFieldCovered =>
        !Finger.HasGround
        || FieldAttention.IsCovered
        || RenewOnboardingManager.HasUiGuide
        || MainScreen.IsHidden
        || StageHelper.GetPlayer() is not { IsDead: false };

    public static Vector2 Middle(Button button) => button.Object.Rect!.Centre;

    /// <summary>All that look like buttons which can be pressed, whether they can or not.</summary>
    public static List<Button> Buttons =>
        SceneObject
            .FindAll<Button>()
            .FindAll(static button =>
                button.IsInteractable
                && button.Style != "disabled"
                && IsOnScreen(Middle(button))
                && IsDrawn(button.Object)
                && !IsCovered(button)
            );

    /// <summary>All else is dim.</summary>
    public static Button? Lit => SceneObject.FindAll<OnboardingBlind>().Find(static blind => blind.IsReady)?.Object.GetInChildren<Button>();

    /// <summary>Green, golden or violet: it wants to be pressed, and one can afford it.</summary>
    public static bool Shines(Button button) =>
        button.Get<Image>()?.Sprite?.Path is { } look && (look.Contains("-go") || look.Contains("-special"));

    /// <summary>What the finger would meet there, though nobody sees it.</summary>
    public static SceneObject? FindWhatTakesPressesOf(Button button) => Interface.ElementAt(Middle(button));

    public static bool Sees(SceneObject thing) =>
        Camera.Main.Exists(out var camera)
        && camera.ToScreen(thing.Position) is { Z: > 0 } point
        && IsOnScreen(new Vector2(point.X, point.Y));

    public static SceneObject? Nearest<T>(Vector3 place, Predicate<T>? isWanted = null)
        where T : SceneComponent =>
        SceneObject
            .FindAll<T>()
            .FindAll(one => isWanted?.Invoke(one) != false && Sees(one.Object))
            .MinBy(one => Trip.Distance(one.Object.Position, place))
            ?.Object;

    /// <summary>Where the stick has to be pushed to walk that way.</summary>
    public static Vector2 ToStick(Vector3 way)
    {
        var ahead = ((Camera.Main?.Object.Forward ?? Vector3.UnitZ) with { Y = 0 }).Normalised();
        return new Vector2(Vector3.Dot(way, Vector3.Cross(Vector3.UnitY, ahead)), Vector3.Dot(way, ahead));
    }

    private static bool IsOnScreen(Vector2 point) => new Rect(0, 0, Interface.Size.X, Interface.Size.Y).Contains(point);

    /// <summary>What takes the press may show nothing itself, but belong to a page that does.</summary>
    private static bool IsCovered(Button button)
    {
        var above = FindWhatTakesPressesOf(button);
        if (above is null || above.GetInParents<Button>() == button)
            return false;
        var page = above.GetInParents<Canvas>();
        return IsDrawn(above)
            || page != button.Object.GetInParents<Canvas>()
                && page?.Object.GetAllInChildren<Image>()
                    .Exists(image => image.Object.Rect!.Contains(Middle(button)) && IsDrawn(image.Object)) == true;
    }

    /// <summary>Neither faded away nor scrolled out of its list.</summary>
    private static bool IsDrawn(SceneObject element)
    {
        if (
            element.Get<Graphic>() is not { } look
            || look.Colour.A < FAINT
            || element.Rect!.Bounds is { Width: < TINY } or { Height: < TINY }
        )
            return false;
        var (alpha, middle) = (1f, element.Rect.Centre);
        for (var at = element; at is not null; at = at.Parent)
        {
            if (at.Get<CanvasGroup>() is { Enabled: true } group)
                alpha *= group.Alpha;
            if (
                at.Get<Clip>() is { Enabled: true } && !at.Rect!.Contains(middle)
                || at.Get<Canvas>() is { Enabled: false }
                || at.Get<WorldView>() is not null
            )
                return false;
        }
        return alpha > FAINT;
    }
}
