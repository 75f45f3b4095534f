using System.Numerics;
using System.Text;
using SkiaSharp;

namespace Corvane.Engine.Rendering;

/// <summary>
/// Draws letters and sprites into the atlas, each once for a size. They get their places at once and are drawn together,
/// on all cores, before the graphics card needs them: so a popup full of new things opens without a stutter.
/// </summary>
internal sealed class PictureMaker
{
    private const int LetterSteps = 8; // in which they grow, for each pixel
    private const int LeastSlow = 400 * 400;

    private readonly record struct LetterKey(FontFace Face, ushort Id, int Size, int Rim, int Drop);

    private readonly record struct Job(Painting Painting, AtlasPicture Picture, int X, int Y);

    private readonly Atlas _atlas;
    private readonly Dictionary<LetterKey, AtlasPicture> _letters = [];
    private readonly List<Job> _jobs = [];
    private readonly Action<int> _run;
    private int _waitedAt = -1;
    private int _lastSlow = -1;

    /// <summary>Some large sprite is not ready yet.</summary>
    public bool IsWaiting => _waitedAt == Time.Frame;

    /// <summary>A plain white one, for areas without a sprite.</summary>
    public AtlasPicture White => field is { IsThere: true } ? field : field = Make(4, 4, static canvas => canvas.Clear(SKColors.White));

    public PictureMaker(Atlas atlas)
    {
        _atlas = atlas;
        _run = index => _jobs[index].Painting.Run();
    }

    /// <summary>
    /// Beside the opening of the window: libraries, fonts and code are loaded before the first text and sprite need them.
    /// </summary>
    public static void WarmUp() =>
        Task.Run(static () =>
        {
            var glyph = ShapedText.Of("0", 0, null).Glyphs[0];
            using var font = new SKFont(glyph.Face!.Typeface, 20);
            using var letter = font.GetGlyphPath(glyph.Id);
            var sprite = Encoding.UTF8.GetBytes(
                """
                <svg width="8" height="8"><linearGradient id="a"><stop stop-color="#fff"/></linearGradient><g transform="scale(1)"><path d="M0 0H8V8Z" fill="url(#a)" stroke="#000"/></g></svg>
                """
            );
            new Painting(
                8,
                8,
                canvas =>
                {
                    canvas.DrawPath(
                        letter,
                        new SKPaint
                        {
                            IsAntialias = true,
                            Style = SKPaintStyle.StrokeAndFill,
                            StrokeWidth = 3,
                        }
                    );
                    canvas.DrawPicture(SvgDrawing.Read(new MemoryStream(sprite), "", new Vector2(8)));
                }
            ).Run();
        });

    // ---- letters

    /// <param name="size">Of the font, in pixels.</param>
    /// <param name="rim">How thick a line goes round it. 0: none.</param>
    /// <param name="drop">How far the rim reaches down, as a shadow.</param>
    public AtlasPicture Letter(FontFace face, ushort id, float size, float rim = 0, float drop = 0)
    {
        var key = new LetterKey(
            face,
            id,
            (int)MathF.Round(size * LetterSteps),
            (int)MathF.Round(rim * LetterSteps),
            (int)MathF.Round(drop * LetterSteps)
        );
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
        return Make(
            width,
            height,
            canvas =>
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
            },
            new Vector2(x, y)
        );
    }

    // ---- sprites

    /// <param name="size">In pixels.</param>
    public AtlasPicture Sprite(Sprite sprite, Vector2 size)
    {
        if (sprite.File is null && sprite.Portrait is null)
            return AtlasPicture.Nothing;
        var pictures = sprite.Pictures;
        size = sprite.Portrait is null ? Painting.Round(size * sprite.Detail) : Portrait.Round(size);
        for (var i = pictures.Count - 1; i >= 0; i--)
            if (!pictures[i].IsThere)
                pictures.RemoveAt(i);
            else if (IsNear(pictures[i].Size.X, size.X) && IsNear(pictures[i].Size.Y, size.Y))
                return pictures[i];

        if (sprite.Portrait is { } portrait)
            return Await(portrait, size, pictures);
        if (size.X * size.Y >= LeastSlow)
            return Await(sprite, size, pictures);
        var picture = Make(Painting.Of(sprite, size));
        pictures.Add(picture);
        return picture;
    }

    private static bool IsNear(float a, float b) => MathF.Abs(a - b) <= MathF.Max(0.5f, b * 0.015f);

    /// <summary>
    /// Large ones are drawn beside the game, and come one a frame. Until then there is what was drawn for another size, or nothing.
    /// </summary>
    private AtlasPicture Await(Sprite sprite, Vector2 size, List<AtlasPicture> pictures)
    {
        sprite.Painting ??= Painting.Of(sprite, size).Begin();
        if (sprite.Painting is { IsDone: true } painting && _lastSlow != Time.Frame)
        {
            _lastSlow = Time.Frame;
            sprite.Painting = null;
            var job = Place(painting);
            Write(job);
            pictures.Add(job.Picture);
        }
        else
            _waitedAt = Time.Frame;
        return pictures.Count > 0 ? pictures[^1] : AtlasPicture.Nothing;
    }

    private AtlasPicture Await(Portrait portrait, Vector2 size, List<AtlasPicture> pictures)
    {
        if (portrait.Take(size) is { } painting)
            pictures.Add(Make(painting));
        else if (!portrait.IsBroken)
            _waitedAt = Time.Frame;
        return pictures.Count > 0 ? pictures[^1] : AtlasPicture.Nothing;
    }

    // ---- into the atlas

    private AtlasPicture Make(int width, int height, Action<SKCanvas> draw, Vector2 offset = default) =>
        Make(new Painting(width, height, draw), offset);

    private AtlasPicture Make(Painting painting, Vector2 offset = default)
    {
        var job = Place(painting, offset);
        _jobs.Add(job);
        return job.Picture;
    }

    private Job Place(Painting painting, Vector2 offset = default)
    {
        var page = _atlas.Place(painting.Width, painting.Height, out var x, out var y);
        var size = new Vector2(painting.Width, painting.Height) - new Vector2(2 * Painting.Edge);
        return new Job(painting, new AtlasPicture(page, x + Painting.Edge, y + Painting.Edge, size) { Offset = offset }, x, y);
    }

    /// <summary>Draws all that got a place since the last time.</summary>
    public void Finish()
    {
        if (_jobs.Count == 0)
            return;
        SharedWork.Do(_jobs.Count, _run);
        foreach (var job in _jobs)
            Write(job);
        _jobs.Clear();
    }

    private static void Write(in Job job)
    {
        job.Painting.Write(job.Picture.Page!, job.X, job.Y);
        job.Picture.IsSolid = job.Painting.IsSolid;
    }
}
