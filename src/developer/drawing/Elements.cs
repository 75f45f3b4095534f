/*
 * Makes and places interface objects for the console's builder and for Gui. Most helpers return
 * what they were given or have made, so that calls can be nested. Anchors count from the lower
 * left, with 1 at the top, while margins are given as left, top, right, bottom; the placing
 * methods turn one into the other. CreateButton is put together from Paint and CreateText.
 */
using System.Numerics;
using System.Text;

namespace Tallgrove.Developer;

/// <summary>Elements that are made in code, where a layout would be one file too many.</summary>
internal static class Elements
{
    public static readonly Vector2 s_left = new(0, 0.5f);
    public static readonly Vector2 s_middle = new(0.5f);

    /// <summary>
    /// White, so that the colour given to Paint decides the look. The slice of 16 equals the radius
    /// of the corners: change both together, or the corners are stretched with the middle.
    /// </summary>
    public static Sprite RoundedSprite { get; } =
        Draw(
            "RuntimeDebugLoggerRoundedSprite",
            """<svg width="64" height="64" data-slice="16 16 16 16"><rect width="64" height="64" rx="16" fill="#fff"/></svg>"""
        );
    /// <summary>
    /// A radius of 31 in a box of 64 leaves one unit free all round, so the edge is not cut off.
    /// </summary>
    public static Sprite CircleSprite { get; } =
        Draw("RuntimeDebugLoggerCircleSprite", """<svg width="64" height="64"><circle cx="32" cy="32" r="31" fill="#fff"/></svg>""");

    /// <summary>
    /// Each call of the function opens a new stream, so the drawing can be read again after an
    /// earlier stream is used up.
    /// </summary>
    private static Sprite Draw(string name, string drawing) =>
        Sprite.Read(new AssetFile(name, name, () => new MemoryStream(Encoding.UTF8.GetBytes(drawing))));

    public static RectTransform CreateUiObject(string name, SceneObject parent) => new SceneObject(name, parent).Add<RectTransform>();

    public static Label CreateText(string name, SceneObject parent, string text, float size, Vector2 align, string style = "tool")
    {
        // Fills the parent until the caller places it otherwise. It does not catch the pointer, so
        // a press on a button's text meets the image behind it.
        var label = StretchFull(CreateUiObject(name, parent)).Object.Add<Label>();
        (label.Style, label.FontSize, label.Align, label.Text) = (style, size, align, text);
        (label.IsAutoSized, label.ReadsMarks, label.IsHit) = (false, false, false);
        return label;
    }

    public static Button CreateButton(RectTransform rect, Colour colour, string text, float size, string style = "tool")
    {
        Paint(rect, colour);
        CreateText("Label", rect.Object, text, size, s_middle, style);
        var button = rect.Object.Add<Button>();
        button.Sound = "none";
        return button;
    }

    public static Image Paint(RectTransform rect, Colour colour, Sprite? sprite = null, bool isHit = true)
    {
        // Adds an image with every call, so call it once for an object; to recolour, take the
        // existing image as Gui does.
        var image = rect.Object.Add<Image>();
        (image.Colour, image.Sprite, image.IsHit) = (colour, sprite, isHit);
        return image;
    }

    public static RectTransform StretchFull(RectTransform rect, float left = 0, float top = 0, float right = 0, float bottom = 0)
    {
        rect.Stretch(new Vector4(left, top, right, bottom));
        return rect;
    }

    public static void StretchWithin(Label label, Vector2 from, Vector2 to, float left, float top, float right, float bottom)
    {
        // OffsetMin is the lower left corner and takes left and bottom. OffsetMax is the upper
        // right one, where inward is negative, hence the signs.
        var rect = label.Object.Rect!;
        (rect.AnchorMin, rect.AnchorMax) = (from, to);
        (rect.OffsetMin, rect.OffsetMax) = (new Vector2(left, bottom), new Vector2(-right, -top));
    }

    /// <summary>Held at a side or corner of its parent by the same side or corner of its own.</summary>
    public static void Hold(RectTransform rect, Vector2 side, Vector2 position, Vector2 size) =>
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.SizeDelta, rect.AnchoredPosition) = (side, side, side, size, position);

    /// <summary>
    /// The anchors span the upper edge, so the width is the parent's less both margins: 12 in a
    /// parent of 1080 gives 1056. A fromTop of 152 becomes -152, because heights count upwards.
    /// </summary>
    public static RectTransform TopStrip(RectTransform rect, float fromTop, float height, float margin = 0)
    {
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (new Vector2(0, 1), Vector2.One, new Vector2(0.5f, 1));
        (rect.SizeDelta, rect.AnchoredPosition) = (new Vector2(-2 * margin, height), new Vector2(0, -fromTop));
        return rect;
    }
}
