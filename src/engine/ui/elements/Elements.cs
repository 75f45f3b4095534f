using System.Numerics;

namespace Corvane.Engine;

/// <summary>Something to be seen in the interface.</summary>
public abstract class Graphic : SceneComponent
{
    [Set] public Colour Colour { get; set; } = Colour.White;

    /// <summary>Whether it catches the pointer.</summary>
    [Set] public bool IsHit { get; set; } = true;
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

/// <summary>A text with outline, shadow and marks such as &lt;color=#FFE05A&gt;, &lt;size&gt;, &lt;b&gt;, &lt;u&gt;, &lt;link&gt;, &lt;font&gt;.</summary>
public sealed class Label : Graphic
{
    [Set] public string Text { get; set; } = "";

    /// <summary>A style of content/Common/TextStyles.</summary>
    [Set] public string Style { get; set; } = "body";
    [Set] public float FontSize { get; set; }
    [Set] public bool IsAutoSized { get; set; }
    [Set] public Vector2 Align { get; set; } = new(0.5f);
    public Vector2 PreferredSize => throw new NotImplementedException();
    public Vector2 PreferredSizeIn(float width) => throw new NotImplementedException();
    public string? LinkAt(Vector2 point) => throw new NotImplementedException();

    /// <summary>Rewrites each text before it is drawn.</summary>
    public static Func<Label, string, string>? Rewrite { get; set; }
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
