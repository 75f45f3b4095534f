using System.Numerics;

namespace Corvane.Engine;

/// <summary>
/// The interface as a whole. All canvases share one space: y up, the origin at the lower left, 720 x 1280 or more.
/// </summary>
public static class Interface
{
    public static readonly Vector2 Reference = new(720, 1280);

    public static Vector2 Size { get; private set; } = Reference;

    /// <summary>How many pixels one unit has.</summary>
    public static float Sharpness { get; private set; } = 1;

    public static event Action? Resized;

    static Interface() => Restart.Register(() => (Size, Sharpness, Resized) = (Reference, 1, null));

    public static void Resize(Vector2 size, float sharpness)
    {
        if (Size == size && Sharpness == sharpness)
            return;
        (Size, Sharpness) = (size, sharpness);
        Guard.TellAll(Resized);
    }

    /// <summary>Final sizes and places within the call, for this element and all below.</summary>
    public static void RebuildNow(RectTransform element) { }

    /// <summary>The uppermost element there that answers to the pointer.</summary>
    public static SceneObject? ElementAt(Vector2 point) => null;

    internal static void FamilyChanged(SceneObject parent) { }
    internal static void Layout() { }
}
