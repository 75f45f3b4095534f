using System.Numerics;

namespace Corvane.Engine;

/// <summary>Something to be seen in the interface.</summary>
public abstract class Graphic : SceneComponent
{
    [Set] public Colour Colour { get; set; } = Colour.White;

    /// <summary>Whether it catches the pointer.</summary>
    [Set] public bool IsHit { get; set; } = true;

    /// <summary>The size that it would like when it may be that wide; known at once. An infinite width asks for the widest.</summary>
    public virtual Vector2 PreferredSizeIn(float width) => Vector2.Zero;

    /// <summary>It looks other than before.</summary>
    protected void Redraw() { }

    /// <summary>It looks other than before, and would like another size.</summary>
    protected void Resize() => Redraw();
}

public enum FillKind { None, Horizontal, Vertical, Radial }

public sealed class Image : Graphic
{
    [Set] public Sprite? Sprite { get; set; }
    [Set] public FillKind Fill { get; set; }
    [Set] public float FillAmount { get; set; } = 1;

    /// <summary>Fills from the other end, or against the clock.</summary>
    [Set] public bool IsReversed { get; set; }
    [Set] public bool KeepsShape { get; set; }
    public void SetNativeSize() => throw new NotImplementedException();
}

/// <summary>Shows what a camera films under this name.</summary>
public sealed class CameraPicture : Graphic
{
    [Set] public string Picture { get; set; } = "";
}

/// <summary>All below fades and answers as one.</summary>
public sealed class CanvasGroup : SceneComponent
{
    [Set] public float Alpha { get; set; } = 1;
    [Set] public bool Interactable { get; set; } = true;
    [Set] public bool BlocksInput { get; set; } = true;
}

/// <summary>A layer of the interface. A nested one keeps its place in the order unless it has its own.</summary>
public sealed class Canvas : SceneComponent
{
    [Set] public int Order { get; set; }
    [Set] public bool OverridesOrder { get; set; }
}

/// <summary>Shows what is below only within its rectangle.</summary>
public sealed class Clip : SceneComponent
{
    /// <summary>Left, top, right, bottom.</summary>
    [Set] public Vector4 Padding { get; set; }
    [Set] public float Radius { get; set; }
}
