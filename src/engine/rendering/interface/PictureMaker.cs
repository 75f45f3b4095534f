using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Corvane.Engine.Rendering;

/// <summary>Draws letters and sprites into the atlas, each once for a size.</summary>
internal sealed unsafe class PictureMaker(Atlas atlas) : IDisposable
{
    private const int Edge = 1; // repeated outside, so that neighbours don't shine in
    private const int MostPixels = 2560;

    private readonly Dictionary<(FontFace, ushort, int Size, int Rim), AtlasPicture> _letters = [];
    private readonly Dictionary<Sprite, List<AtlasPicture>> _sprites = [];
    private readonly Dictionary<Sprite, SvgDrawing?> _drawings = [];
    private uint* _pixels;
    private int _room;

    /// <summary>A plain white one, for areas without a sprite.</summary>
    public AtlasPicture White => field is { IsThere: true } ? field : field = Make(4, 4, static canvas => canvas.Clear(SKColors.White));

    /// <param name="size">Of the font, in pixels.</param>
    /// <param name="rim">How thick a line goes round it. 0: none.</param>
    public AtlasPicture Letter(FontFace face, ushort id, float size, float rim)
    {
        var key = (face, id, (int)MathF.Round(size * 8), (int)MathF.Round(rim * 8));
        if (_letters.TryGetValue(key, out var known) && known.IsThere)
            return known;

        using var font = new SKFont(face.Typeface, size) { Subpixel = true, Hinting = SKFontHinting.None };
        using var path = font.GetGlyphPath(id);
        if (path is null || path.IsEmpty)
            return _letters[key] = AtlasPicture.Nothing;
        var bounds = path.TightBounds;
        bounds.Inflate(rim / 2 + 1, rim / 2 + 1);
        var (x, y) = (MathF.Floor(bounds.Left), MathF.Floor(bounds.Top));
        var (width, height) = ((int)(MathF.Ceiling(bounds.Right) - x), (int)(MathF.Ceiling(bounds.Bottom) - y));
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
        if (rim > 0)
            (paint.Style, paint.StrokeWidth, paint.StrokeJoin) = (SKPaintStyle.StrokeAndFill, rim, SKStrokeJoin.Round);
        return _letters[key] = Make(width, height, canvas =>
        {
            canvas.Translate(-x, -y);
            canvas.DrawPath(path, paint);
        }, new Vector2(x, y));
    }

    /// <param name="size">In pixels.</param>
    public AtlasPicture Sprite(Sprite sprite, Vector2 size)
    {
        if (!_sprites.TryGetValue(sprite, out var pictures))
            _sprites[sprite] = pictures = [];
        size = Vector2.Clamp(new Vector2(MathF.Round(size.X), MathF.Round(size.Y)), Vector2.One, new Vector2(MostPixels));
        for (var i = pictures.Count - 1; i >= 0; i--)
            if (!pictures[i].IsThere)
                pictures.RemoveAt(i);
            else if (IsNear(pictures[i].Size.X, size.X) && IsNear(pictures[i].Size.Y, size.Y))
                return pictures[i];

        var drawing = DrawingOf(sprite);
        if (drawing is null)
            return AtlasPicture.Nothing;
        var picture = Make((int)size.X, (int)size.Y, canvas => drawing.Draw(canvas, sprite.Size, size));
        pictures.Add(picture);
        return picture;
    }

    private static bool IsNear(float a, float b) => MathF.Abs(a - b) <= MathF.Max(0.5f, b * 0.015f);

    private SvgDrawing? DrawingOf(Sprite sprite)
    {
        if (_drawings.TryGetValue(sprite, out var drawing) || sprite.File is null)
            return drawing;
        try
        {
            drawing = SvgDrawing.Read(sprite.File);
        }
        catch (Exception error) when (error is FormatException or System.Xml.XmlException or IOException)
        {
            Log.Error($"{sprite.File.Name}: {error.Message}");
        }
        return _drawings[sprite] = drawing;
    }

    private AtlasPicture Make(int width, int height, Action<SKCanvas> draw, Vector2 offset = default)
    {
        var (wide, high) = (width + 2 * Edge, height + 2 * Edge);
        if (wide * high > _room)
        {
            NativeMemory.Free(_pixels);
            _pixels = (uint*)NativeMemory.Alloc((nuint)(_room = wide * high), sizeof(uint));
        }
        new Span<uint>(_pixels, wide * high).Clear();
        using (var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul), (nint)(_pixels + wide * Edge + Edge), wide * sizeof(uint)))
            draw(surface.Canvas);
        RepeatEdges(wide, high);
        var page = atlas.Place(wide, high, out var x, out var y);
        page.Write(x, y, wide, high, _pixels);
        return new AtlasPicture(page, x + Edge, y + Edge, new Vector2(width, height)) { Offset = offset };
    }

    private void RepeatEdges(int wide, int high)
    {
        for (var y = 1; y < high - 1; y++)
            (_pixels[y * wide], _pixels[y * wide + wide - 1]) = (_pixels[y * wide + 1], _pixels[y * wide + wide - 2]);
        new Span<uint>(_pixels + wide, wide).CopyTo(new Span<uint>(_pixels, wide));
        new Span<uint>(_pixels + (high - 2) * wide, wide).CopyTo(new Span<uint>(_pixels + (high - 1) * wide, wide));
    }

    public void Dispose() => NativeMemory.Free(_pixels);
}
