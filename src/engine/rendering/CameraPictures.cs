using System.Numerics;

namespace Corvane.Engine.Rendering;

/// <summary>
/// What cameras film under a name. A picture is as large as the element that shows it, and is filmed only while one does.
/// </summary>
internal static class CameraPictures
{
    private sealed class Shown
    {
        public Vector2 Size;
        public int First;
        public int Frame;
        public uint Texture;
    }

    private static readonly Dictionary<string, Shown> s_shown = Restart.Emptied(new Dictionary<string, Shown>());

    /// <summary>In this frame an element has begun to show a picture, which has yet to be filmed.</summary>
    public static bool HasNew
    {
        get
        {
            foreach (var shown in s_shown.Values)
                if (shown.First == Time.Frame)
                    return true;
            return false;
        }
    }

    /// <summary>For whoever draws the element, in every frame.</summary>
    /// <param name="size">In pixels of the screen.</param>
    /// <returns>0 until it has been filmed.</returns>
    public static uint Show(string name, Vector2 size)
    {
        if (!s_shown.TryGetValue(name, out var shown))
            s_shown[name] = shown = new Shown();
        if (shown.Frame < Time.Frame - 1)
            (shown.First, shown.Texture) = (Time.Frame, 0); // what it showed when it was last seen
        shown.Size = shown.Frame == Time.Frame ? Vector2.Max(shown.Size, size) : size;
        shown.Frame = Time.Frame;
        return shown.Texture;
    }

    public static bool IsShown(string name) => s_shown.TryGetValue(name, out var shown) && shown.Frame >= Time.Frame - 1;

    public static float ShapeOf(string name) => s_shown.TryGetValue(name, out var shown) ? shown.Size.X / MathF.Max(1, shown.Size.Y) : 1;

    public static Vector2 SizeOf(string name) => s_shown.TryGetValue(name, out var shown) ? shown.Size : Vector2.One;

    public static void SetTexture(string name, uint texture)
    {
        if (s_shown.TryGetValue(name, out var shown))
            shown.Texture = texture;
    }
}
