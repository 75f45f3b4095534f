using System.Numerics;

namespace Corvane.Engine;

/// <summary>A text with outline, shadow and marks such as &lt;color=#FFE05A&gt;, &lt;size&gt;, &lt;b&gt;, &lt;u&gt;, &lt;link&gt;, &lt;font&gt;.</summary>
public sealed class Label : Graphic
{
    /// <summary>Whoever changes what the text looks like calls <see cref="Graphic.Redraw"/>, and what changes its size <see cref="Graphic.Resize"/>.</summary>
    [Set] public string Text { get; set { if (field != value) { field = value; Resize(); } } } = "";

    /// <summary>A style of content/Common/TextStyles.</summary>
    [Set] public string Style { get; set { if (field != value) { field = value; Resize(); } } } = "body";
    [Set] public float FontSize { get; set { if (field != value) { field = value; Resize(); } } }
    [Set] public bool IsAutoSized { get; set { if (field != value) { field = value; Resize(); } } }
    [Set] public Vector2 Align { get; set { if (field != value) { field = value; Redraw(); } } } = new(0.5f);
    public Vector2 PreferredSize => PreferredSizeIn(float.PositiveInfinity);
    public override Vector2 PreferredSizeIn(float width) => Vector2.Zero;

    /// <summary>Where a caret before that letter stands, and which letter is next to a point; both counted from the pivot.</summary>
    public Rect PlaceOf(int letter) => new(Object.Rect!.Rect.X, Object.Rect.Rect.Y, 0, Object.Rect.Height);
    public int LetterAt(Vector2 point) => Text.Length;

    public string? LinkAt(Vector2 point) => null;

    /// <summary>Rewrites each text before it is drawn.</summary>
    public static Func<Label, string, string>? Rewrite { get; set; }

    static Label() => Restart.Register(() => Rewrite = null);
}
