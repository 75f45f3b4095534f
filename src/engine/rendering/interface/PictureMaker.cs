using System.Buffers;
using System.Numerics;
using SkiaSharp;

namespace Corvane.Engine.Rendering;

/// <summary>
/// Draws letters and sprites into the atlas, each once for a size. They get their places at once and are drawn together,
/// on all cores, before the graphics card needs them: so a popup full of new things opens without a stutter.
/// </summary>
internal sealed class PictureMaker : IDisposable
{
    private const int Edge = 1; // repeated outside, so that neighbours don't shine in
    private const int MostPixels = 2560;
    private const int Steps = 8; // in which letters grow, for each pixel

    private readonly record struct LetterKey(FontFace Face, ushort Id, int Size, int Rim, int Drop);
    private readonly record struct Job(AtlasPage Page, int X, int Y, int Width, int Height, Action<SKCanvas> Draw, uint[] Pixels);

    private readonly Atlas _atlas;
    private readonly Dictionary<LetterKey, AtlasPicture> _letters = [];
    private readonly Dictionary<Sprite, List<AtlasPicture>> _sprites = [];
    private readonly List<Job> _jobs = [];
    private readonly Action<int> _run;

    /// <summary>A plain white one, for areas without a sprite.</summary>
    public AtlasPicture White => field is { IsThere: true } ? field : field = Make(4, 4, static canvas => canvas.Clear(SKColors.White));

    public PictureMaker(Atlas atlas)
    {
        _atlas = atlas;
        _run = index => Run(_jobs[index]);
    }

    /// <param name="size">Of the font, in pixels.</param>
    /// <param name="rim">How thick a line goes round it. 0: none.</param>
    /// <param name="drop">How far the rim reaches down, as a shadow.</param>
    public AtlasPicture Letter(FontFace face, ushort id, float size, float rim = 0, float drop = 0)
    {
        var key = new LetterKey(face, id, (int)MathF.Round(size * Steps), (int)MathF.Round(rim * Steps), (int)MathF.Round(drop * Steps));
        return _letters.TryGetValue(key, out var known) && known.IsThere ? known : _letters[key] = MakeLetter(face, id, size, rim, drop);
    }

    private AtlasPicture MakeLetter(FontFace face, ushort id, float size, float rim, float drop)
    {
        using var font = new SKFont(face.Typeface, size) { Subpixel = true, Hinting = SKFontHinting.None };
        var path = font.GetGlyphPath(id);
        if (path is null || path.IsEmpty)
            return AtlasPicture.Nothing;
        var bounds = path.TightBounds;
        bounds.Inflate(rim / 2 + 1, rim / 2 + 1);
        var (x, y) = (MathF.Floor(bounds.Left), MathF.Floor(bounds.Top));
        var (width, height) = ((int)(MathF.Ceiling(bounds.Right) - x), (int)(MathF.Ceiling(bounds.Bottom + drop) - y));
        return Make(width, height, canvas =>
        {
            canvas.Translate(-x, -y);
            using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
            if (rim > 0)
                (paint.Style, paint.StrokeWidth, paint.StrokeJoin) = (SKPaintStyle.StrokeAndFill, rim, SKStrokeJoin.Round);
            canvas.DrawPath(path, paint);
            if (drop > 0)
            {
                canvas.Translate(0, drop);
                canvas.DrawPath(path, paint);
            }
            path.Dispose();
        }, new Vector2(x, y));
    }

    /// <param name="size">In pixels.</param>
    public AtlasPicture Sprite(Sprite sprite, Vector2 size)
    {
        if (!_sprites.TryGetValue(sprite, out var pictures))
            _sprites[sprite] = pictures = [];
        size *= sprite.Detail;
        size = Vector2.Clamp(new Vector2(MathF.Round(size.X), MathF.Round(size.Y)), Vector2.One, new Vector2(MostPixels));
        for (var i = pictures.Count - 1; i >= 0; i--)
            if (!pictures[i].IsThere)
                pictures.RemoveAt(i);
            else if (IsNear(pictures[i].Size.X, size.X) && IsNear(pictures[i].Size.Y, size.Y))
                return pictures[i];

        var picture = MakeSprite(sprite, size);
        pictures.Add(picture);
        return picture;
    }

    private AtlasPicture MakeSprite(Sprite sprite, Vector2 size) =>
        sprite.File is { } file ? Make((int)size.X, (int)size.Y, canvas => Draw(file, canvas, sprite.Size, size)) : AtlasPicture.Nothing;

    private static bool IsNear(float a, float b) => MathF.Abs(a - b) <= MathF.Max(0.5f, b * 0.015f);

    private static void Draw(AssetFile file, SKCanvas canvas, Vector2 spriteSize, Vector2 size)
    {
        try
        {
            using var stream = file.Open();
            SvgDrawing.Read(stream, file.Name).Draw(canvas, spriteSize, size);
        }
        catch (Exception error) when (error is FormatException or System.Xml.XmlException or IOException)
        {
            Log.Error($"{file.Name}: {error.Message}");
        }
    }

    private AtlasPicture Make(int width, int height, Action<SKCanvas> draw, Vector2 offset = default)
    {
        var page = _atlas.Place(width + 2 * Edge, height + 2 * Edge, out var x, out var y);
        _jobs.Add(new Job(page, x, y, width + 2 * Edge, height + 2 * Edge, draw, ArrayPool<uint>.Shared.Rent((width + 2 * Edge) * (height + 2 * Edge))));
        return new AtlasPicture(page, x + Edge, y + Edge, new Vector2(width, height)) { Offset = offset };
    }

    /// <summary>Draws all that got a place since the last time.</summary>
    public void Finish()
    {
        if (_jobs.Count == 0)
            return;
        Parallel.For(0, _jobs.Count, _run);
        foreach (var job in _jobs)
        {
            job.Page.Write(job.X, job.Y, job.Width, job.Height, job.Pixels);
            ArrayPool<uint>.Shared.Return(job.Pixels);
        }
        _jobs.Clear();
    }

    private static unsafe void Run(in Job job)
    {
        var (wide, high) = (job.Width, job.Height);
        var pixels = job.Pixels.AsSpan(0, wide * high);
        pixels.Clear();
        fixed (uint* data = pixels[(wide * Edge + Edge)..])
        {
            using var surface = SKSurface.Create(new SKImageInfo(wide - 2 * Edge, high - 2 * Edge, SKColorType.Rgba8888, SKAlphaType.Premul), (nint)data, wide * sizeof(uint));
            job.Draw(surface.Canvas);
        }
        for (var y = 1; y < high - 1; y++)
            (pixels[y * wide], pixels[y * wide + wide - 1]) = (pixels[y * wide + 1], pixels[y * wide + wide - 2]);
        pixels.Slice(wide, wide).CopyTo(pixels);
        pixels.Slice((high - 2) * wide, wide).CopyTo(pixels[((high - 1) * wide)..]);
    }

    public void Dispose() => _jobs.Clear();
}
