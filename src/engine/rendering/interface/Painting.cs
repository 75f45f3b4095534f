/*
 * Draws one picture with Skia into a block of pixels in memory, then hands that block to the
 * atlas. Run does the drawing, directly or through Begin on the thread pool, where IsDone tells
 * that it has ended. Write comes after Run, once, since it gives the block back. Width and Height
 * include the border, unlike the size passed in.
 */
using System.Buffers;
using System.Numerics;
using SkiaSharp;

namespace Corvane.Engine.Rendering;

/// <summary>A letter or sprite that is being drawn, on whatever thread.</summary>
internal sealed class Painting(int width, int height, Action<SKCanvas> draw)
{
    /// <summary>Repeated outside, so that neighbours in the atlas don't shine in.</summary>
    public const int Edge = 1;

    private const int MostPixels = 2560;
    private const int MostPooled = 1 << 20; // the pool would keep larger ones for ever
    private const uint Opaque = 0xFF000000; // the least of such colours

    private uint[] _pixels = [];
    private Task? _work;

    public int Width => width + 2 * Edge;
    public int Height => height + 2 * Edge;
    public bool IsSolid { get; private set; }
    public bool IsDone => _work is { IsCompleted: true };

    /// <param name="size">In pixels.</param>
    public static Painting Of(Sprite sprite, Vector2 size) =>
        new(
            (int)size.X,
            (int)size.Y,
            canvas =>
            {
                // A drawing that fails is logged and keeps what was painted so far, so the error
                // doesn't reach the thread that runs it.
                try
                {
                    canvas.Scale(size.X / sprite.Size.X, size.Y / sprite.Size.Y);
                    canvas.DrawPicture(sprite.Drawing ??= Read(sprite));
                }
                catch (Exception error)
                {
                    Log.Error(sprite.File!.Name, error);
                }
            }
        );

    private static SKPicture Read(Sprite sprite)
    {
        using var stream = sprite.File!.Open();
        return SvgDrawing.Read(stream, sprite.File.Name, sprite.Size);
    }

    /// <summary>Whole pixels, and not too many.</summary>
    public static Vector2 Round(Vector2 size) =>
        Vector2.Clamp(new Vector2(MathF.Round(size.X), MathF.Round(size.Y)), Vector2.One, new Vector2(MostPixels));

    /// <summary>Beside the game.</summary>
    public Painting Begin()
    {
        _work = Task.Run(Run);
        return this;
    }

    public unsafe void Run()
    {
        // A rented block may be longer than asked and still hold another picture, so the code
        // clears and uses just its first Width * Height pixels.
        _pixels = Width * Height > MostPooled ? new uint[Width * Height] : ArrayPool<uint>.Shared.Rent(Width * Height);
        var pixels = _pixels.AsSpan(0, Width * Height);
        pixels.Clear();
        // The canvas starts one pixel in and one down: for a width of 8, rows are 10 long and it
        // begins at pixel 11.
        fixed (uint* data = pixels[(Width * Edge + Edge)..])
        {
            using var surface = SKSurface.Create(
                new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul),
                (nint)data,
                Width * sizeof(uint)
            );
            draw(surface.Canvas);
        }
        // Sides first, then whole rows: these take the new side pixels along, which fills the
        // corners too.
        for (var y = 1; y < Height - 1; y++)
            (pixels[y * Width], pixels[y * Width + Width - 1]) = (pixels[y * Width + 1], pixels[y * Width + Width - 2]);
        pixels.Slice(Width, Width).CopyTo(pixels);
        pixels.Slice((Height - 2) * Width, Width).CopyTo(pixels[((Height - 1) * Width)..]);
        // Alpha is the highest byte, so a single pixel of 0xFEFFFFFF falls below the range and
        // makes this false.
        IsSolid = !pixels.ContainsAnyExceptInRange(Opaque, uint.MaxValue);
    }

    public void Write(AtlasPage page, int x, int y)
    {
        page.Write(x, y, Width, Height, _pixels);
        if (_pixels.Length <= MostPooled)
            ArrayPool<uint>.Shared.Return(_pixels);
        _pixels = [];
    }
}
