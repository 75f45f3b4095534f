using SkiaSharp;

namespace Corvane.Engine;

/// <summary>Pixels in memory: red, green, blue and alpha of each, row by row from the top.</summary>
public sealed class Bitmap(int width, int height, byte[] pixels)
{
    public int Width { get; private set; } = width;
    public int Height { get; private set; } = height;
    public byte[] Pixels { get; private set; } = pixels;

    /// <summary>What the camera sees now. None without a window.</summary>
    public static Bitmap? Of(Camera camera, int width, int height) => Loop.Display?.Film(camera, width, height);

    public void Replace(int width, int height, byte[] pixels) => (Width, Height, Pixels) = (width, height, pixels);

    public byte[] ToPng()
    {
        using var picture = SKImage.FromPixelCopy(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Unpremul), Pixels);
        using var file = picture.Encode(SKEncodedImageFormat.Png, 100);
        return file.ToArray();
    }
}
