using System.Numerics;

namespace Corvane.Engine;

/// <summary>Something to be seen in the interface.</summary>
public abstract class Graphic : SceneComponent
{
    private int _moves = -1;

    /// <summary>It has another shape than when it was drawn last.</summary>
    internal bool IsGeometryOld = true;

    [Set]
    public Colour Colour { get; set; } = Colour.White;

    /// <summary>Whether it catches the pointer.</summary>
    [Set]
    public bool IsHit { get; set; } = true;

    /// <summary>The size that it would like when it may be that wide; known at once. An infinite width asks for the widest.</summary>
    public virtual Vector2 PreferredSizeIn(float width) => Vector2.Zero;

    /// <summary>It looks other than before.</summary>
    protected void Redraw() => IsGeometryOld = true;

    /// <summary>It looks other than before, and would like another size.</summary>
    protected void Resize()
    {
        Redraw();
        Object?.Rect?.ContentChanged();
    }

    internal virtual void Draw(IInterfaceBatch batch, Colour tint) { }

    /// <summary>Whether it changed or moved since this was asked last.</summary>
    private protected bool WasTouched()
    {
        _ = Object.World; // only then further moves are counted
        if (!IsGeometryOld && _moves == Object.Moves)
            return false;
        (IsGeometryOld, _moves) = (false, Object.Moves);
        return true;
    }

    protected override void OnEnable() => Interface.LookChanged(Object);

    protected override void OnDisable() => Interface.LookChanged(Object);
}
