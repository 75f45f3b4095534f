/*
 * Draws a named picture over its whole rectangle, and works the corners out again only when the
 * element changed or moved.
 */
namespace Corvane.Engine;

/// <summary>Shows what a camera films under this name.</summary>
public sealed class CameraPicture : Graphic
{
    private readonly Quads _quads = new();

    [Set]
    public string Picture { get; set; } = "";

    internal override void Draw(IInterfaceBatch batch, Colour tint)
    {
        if (WasTouched())
            _quads.ShowWhole(Object.Rect!);
        batch.DrawPicture(Picture, _quads.Corners, Colour * tint);
    }
}
