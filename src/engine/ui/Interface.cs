using System.Numerics;

namespace Corvane.Engine;

/// <summary>
/// The interface as a whole. All canvases share one space: y up, the origin at the lower left, 720 x 1280 or more.
/// </summary>
public static class Interface
{
    public static readonly Vector2 Reference = new(720, 1280);

    public static Vector2 Size { get; private set; } = Reference;
    public static Rect Area => Rect.Between(Vector2.Zero, Size);

    /// <summary>How many pixels one unit has.</summary>
    public static float Sharpness { get; private set; } = 1;

    public static event Action? Resized;

    static Interface() => Restart.Register(() => (Size, Sharpness, Resized) = (Reference, 1, null));

    public static void Resize(Vector2 size, float sharpness)
    {
        if (Size == size && Sharpness == sharpness)
            return;
        (Size, Sharpness) = (size, sharpness);
        foreach (var canvas in Canvases.OnScreen)
            canvas.Object.Rect!.Renew();
        Guard.TellAll(Resized);
    }

    /// <summary>Final sizes and places within the call, for this element and all below, switched on or not.</summary>
    public static void RebuildNow(RectTransform element)
    {
        if (element.IsDestroyed)
            return;
        if (!element.Object.ActiveInHierarchy)
            Arrangement.RunAsleep(element.Object);
        Arrangement.Run();
    }

    /// <summary>The uppermost element there that answers to the pointer.</summary>
    public static SceneObject? ElementAt(Vector2 point)
    {
        var canvases = Canvases.OnScreen;
        for (var i = canvases.Count - 1; i >= 0; i--)
            if (canvases[i].List!.At(point) is { } found)
                return found;
        return null;
    }

    /// <summary>
    /// Beside the picture of a wide window: the uppermost element if it is a button as large as the picture. The darkness around a
    /// page seems to go on there, so whoever wants to close the page presses there, too.
    /// </summary>
    internal static SceneObject? CoverBeside(Vector2 point)
    {
        var inside = Vector2.Clamp(point, Vector2.Zero, Size - Vector2.One);
        return inside != point && ElementAt(inside) is { } found && found.Get<Button>() is not null && found.Rect!.FillsWindow
            ? found
            : null;
    }

    /// <summary>Whether nobody would see the field below it.</summary>
    internal static bool FillsWindow()
    {
        foreach (var canvas in Canvases.OnScreen)
            if (canvas.List!.FillsWindow())
                return true;
        return false;
    }

    public static void Draw(IInterfaceBatch batch)
    {
        var view = new Matrix4x4(2 / Size.X, 0, 0, 0, 0, 2 / Size.Y, 0, 0, 0, 0, 0, 0, -1, -1, 0, 1);
        batch.Begin(view, isInField: false);
        foreach (var canvas in Canvases.OnScreen)
            canvas.List!.Draw(batch);
        batch.End();
    }

    /// <summary>What stands in the field, the furthest first.</summary>
    /// <param name="view">From the field to the screen (-1 to 1).</param>
    public static void DrawInField(IInterfaceBatch batch, Camera camera, in Matrix4x4 view) => WorldView.DrawAll(batch, camera, view);

    /// <summary>Children of this object came, went, or stand in another order.</summary>
    internal static void FamilyChanged(SceneObject parent)
    {
        if (parent.Rect is { Group: not null } rect)
            rect.ContentChanged();
        if (!parent.ActiveInHierarchy)
            return;
        LookChanged(parent);
        Canvases.IsOrderOld = true;
    }

    /// <summary>Something else is to be seen, or in another order.</summary>
    internal static void LookChanged(SceneObject element)
    {
        for (var at = element; at is not null; at = at.Parent)
            if (at.Rect?.Canvas?.List is { } list)
                list.IsOld = true;
    }

    internal static void Layout()
    {
        PressMotion.MoveAll();
        AtPoint.PlaceAll();
        WorldView.FaceAll();
        Arrangement.Run();
    }
}
