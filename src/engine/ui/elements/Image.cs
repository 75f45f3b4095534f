/*
 * Draws a sprite in an element's rectangle. The setters compare first and mark the geometry old
 * only for a new value; the next Draw then has Quads build the corners again, and otherwise sends
 * those kept from before with their stretch. The tint is multiplied in at each draw, so fading
 * builds nothing anew.
 */
using System.Numerics;

namespace Corvane.Engine;

public enum FillKind
{
    None,
    Horizontal,
    Vertical,
    Radial,
}

/// <summary>A sprite in its rectangle. What has borders keeps them at every size, also while it fills.</summary>
public sealed class Image : Graphic
{
    private readonly Quads _quads = new();
    private Vector2 _stretch;

    [Set]
    public Sprite? Sprite
    {
        get;
        set
        {
            if (field == value)
                return;
            // Only another size can concern the layout, so sprites of equal size just redraw.
            // Going from no sprite to one counts as resized, as null equals no size.
            var isResized = field?.Size != value?.Size;
            field = value;
            if (isResized)
                Resize();
            else
                Redraw();
        }
    }

    [Set]
    public FillKind Fill
    {
        get;
        set => Change(ref field, value);
    }

    [Set]
    public float FillAmount
    {
        get;
        // Clamped before the comparison: going from 1 to 1.4 changes nothing.
        set => Change(ref field, Math.Clamp(value, 0, 1));
    } = 1;

    /// <summary>Fills from the other end, or against the clock.</summary>
    [Set]
    public bool IsReversed
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Without its colours.</summary>
    [Set]
    public bool IsGrey
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>As large as fits, not stretched.</summary>
    [Set]
    public bool KeepsShape
    {
        get;
        set => Change(ref field, value);
    }

    public void SetNativeSize()
    {
        if (Sprite is not null && Object.Rect is { } rect)
            (rect.Width, rect.Height) = (Sprite.Size.X, Sprite.Size.Y);
    }

    public override Vector2 PreferredSizeIn(float width) => Sprite?.Size ?? Vector2.Zero;

    internal override void Draw(IInterfaceBatch batch, Colour tint)
    {
        if (WasTouched())
            _stretch = _quads.Show(this);
        if (_quads.Corners.Length > 0)
            batch.Draw(Sprite, _stretch, _quads.Corners, Colour * tint, IsGrey);
    }

    private void Change<T>(ref T member, T value)
    {
        if (Replace(ref member, value))
            Redraw();
    }
}
