using System.Numerics;
using Raylib_cs;

namespace Corvane.Engine.Rendering;

/// <summary>A picture on the graphics card that other things read by their place in it.</summary>
internal sealed unsafe class GpuTexture : IDisposable
{
    private readonly PixelFormat _format;

    public uint Id { get; }
    public int Width { get; }
    public int Height { get; }

    private GpuTexture(void* data, int width, int height, PixelFormat format, bool isTile)
    {
        (Width, Height, _format) = (width, height, format);
        var texture = new Texture2D { Id = Rlgl.LoadTexture(data, width, height, format, 1), Width = width, Height = height, Mipmaps = 1, Format = format };
        if (isTile)
            Raylib.GenTextureMipmaps(ref texture);
        Raylib.SetTextureFilter(texture, TextureFilter.Bilinear);
        Raylib.SetTextureWrap(texture, isTile ? TextureWrap.Repeat : TextureWrap.Clamp);
        Id = texture.Id;
    }

    public static GpuTexture Load(ReadOnlySpan<uint> pixels, int width, bool isTile = false)
    {
        fixed (uint* data = pixels)
            return new GpuTexture(data, width, pixels.Length / width, PixelFormat.UncompressedR8G8B8A8, isTile);
    }

    /// <summary>Four to a pixel.</summary>
    public static GpuTexture Load(ReadOnlySpan<Half> numbers, int width)
    {
        fixed (Half* data = numbers)
            return new GpuTexture(data, width, numbers.Length / width / 4, PixelFormat.UncompressedR16G16B16A16, false);
    }

    public static GpuTexture Load(int width, int height) => new(null, width, height, PixelFormat.UncompressedR32G32B32A32, false);

    public void Update(ReadOnlySpan<uint> pixels)
    {
        fixed (uint* data = pixels)
            Rlgl.UpdateTexture(Id, 0, 0, Width, Height, _format, data);
    }

    public void UpdateRows(ReadOnlySpan<Vector4> numbers, int rows)
    {
        fixed (Vector4* data = numbers)
            Rlgl.UpdateTexture(Id, 0, 0, Width, rows, _format, data);
    }

    public void Dispose() => Rlgl.UnloadTexture(Id);
}
