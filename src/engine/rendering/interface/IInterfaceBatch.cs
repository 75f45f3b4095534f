using System.Numerics;

namespace Corvane.Engine;

/// <summary>A corner of a quad. On the screen z counts for nothing.</summary>
/// <param name="Uv">Where in the picture: 0 0 is its upper left, 1 1 its lower right.</param>
public readonly record struct Corner(Vector3 Place, Vector2 Uv);

/// <summary>What is cut away: all outside of the bounds, and the corners of a rounded rectangle around them.</summary>
/// <param name="Fade">An upper and a lower end, and how far it fades from each.</param>
public readonly record struct ClipArea(Rect Bounds, Rect Rounded, float Radius, Vector4 Fade);

/// <summary>
/// Takes the interface to the screen, back to front. Corners come four a quad, going round, and are already where they
/// belong; they are the caller's, who uses them again for the next frame.
/// </summary>
public interface IInterfaceBatch
{
    /// <param name="view">From the space of the corners to the screen's (-1 to 1).</param>
    /// <param name="isInField">Things of the field may stand before it.</param>
    void Begin(in Matrix4x4 view, bool isInField);

    /// <param name="sprite">None: plain white.</param>
    /// <param name="stretch">Units of the interface for each unit of the sprite, so that it is drawn as large as needed.</param>
    /// <param name="isGrey">Without its colours.</param>
    void Draw(Sprite? sprite, Vector2 stretch, ReadOnlySpan<Corner> corners, Colour tint, bool isGrey = false);

    /// <summary>What cameras film under that name.</summary>
    void DrawPicture(string picture, ReadOnlySpan<Corner> corners, Colour tint);

    /// <summary>In the label's own colours, tinted.</summary>
    void DrawText(Label label, Colour tint);

    /// <summary>From now on. None: everything shows.</summary>
    void Clip(in ClipArea? area);

    /// <summary>What comes until the end of the group fades as one picture. Groups may lie in groups.</summary>
    void BeginGroup(float alpha);
    void EndGroup();

    void End();
}

/// <summary>Other things that are drawn among the elements, such as particles.</summary>
public interface IInterfaceDrawing
{
    void Draw(IInterfaceBatch batch, Colour tint);
}
