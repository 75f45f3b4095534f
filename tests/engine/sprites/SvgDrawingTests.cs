/*
 * Compares the engine's own SVG reader with Svg.Skia on the game's sprites. Difference loads a
 * file with both, Draw paints each picture into a bitmap of 96 by 96, and the mean distance of
 * their bytes decides. A second test covers a drawing that must be refused.
 */
using System.Numerics;
using Corvane.Engine.Rendering;
using SkiaSharp;
using Svg.Skia;

namespace Corvane.Engine.Tests;

/// <summary>Our reader knows only what our drawings use. A library that knows all says whether that is enough.</summary>
public sealed class SvgDrawingTests
{
    private const int Size = 96;

    [Fact]
    public void AllSpritesLookAsALibraryDrawsThem()
    {
        var content = Path.GetFullPath(Path.Combine(Assets.Folder, "../../../content")); // the game's, not that of these tests
        var files = Directory.GetFiles(content, "*.svg", SearchOption.AllDirectories);
        // A wrong folder would otherwise leave nothing to compare, and the test would pass.
        Assert.NotEmpty(files);
        var wrong = files
            .AsParallel()
            .Select(file => (Off: Difference(file), File: Path.GetRelativePath(content, file)))
            .Where(one => one.Off > 2)
            .Order();
        Assert.Empty(wrong);
    }

    [Fact]
    public void ADrawingThatShowsItselfIsRefused()
    {
        // The group contains a reference to itself, so following it would never end; the reader
        // must throw instead.
        using var file = new MemoryStream("""<svg><g id="a"><use href="#a" /></g></svg>"""u8.ToArray());
        Assert.Throws<FormatException>(() => SvgDrawing.Read(file, "loop.svg", new Vector2(Size)));
    }

    /// <summary>Between two pixels, on average and out of 255.</summary>
    private static double Difference(string file)
    {
        using var library = new SKSvg();
        var picture = library.Load(file)!;
        var size = new Vector2(picture.CullRect.Width, picture.CullRect.Height);
        // Both pictures are stretched to the full square, whatever their proportions: 48 by 24
        // gives a stretch of (2, 4). That does no harm, as both get the same.
        var stretch = new Vector2(Size) / size;
        using var stream = File.OpenRead(file);
        using var drawing = SvgDrawing.Read(stream, file, size);
        // The bytes are the four channels of the pixels in turn. Subtracting bytes gives an int,
        // so a negative difference does not wrap round.
        return Draw(drawing, stretch).Zip(Draw(picture, stretch), (a, b) => Math.Abs(a - b)).Average();
    }

    private static byte[] Draw(SKPicture drawing, Vector2 stretch)
    {
        using var picture = new SKBitmap(new SKImageInfo(Size, Size, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(picture);
        canvas.Clear();
        canvas.Scale(stretch.X, stretch.Y);
        canvas.DrawPicture(drawing);
        return picture.Bytes;
    }
}
