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

    /// <param name="sizes">How many pictures of it there are, each half as large as the one before.</param>
    private GpuTexture(void* data, int width, int height, PixelFormat format, int sizes = 1)
    {
        (Width, Height, _format) = (width, height, format);
        var texture = new Texture2D
        {
            Id = Rlgl.LoadTexture(data, width, height, format, sizes),
            Width = width,
            Height = height,
            Mipmaps = sizes,
            Format = format,
        };
        Raylib.SetTextureFilter(texture, TextureFilter.Bilinear);
        Raylib.SetTextureWrap(texture, sizes > 1 ? TextureWrap.Repeat : TextureWrap.Clamp);
        Id = texture.Id;
    }

    public static GpuTexture Load(ReadOnlySpan<uint> pixels, int width)
    {
        fixed (uint* data = pixels)
            return new GpuTexture(data, width, pixels.Length / width, PixelFormat.UncompressedR8G8B8A8);
    }

    /// <summary>A square that repeats without end.</summary>
    /// <param name="pixels">In all sizes, each half as wide as the one before, down to a single pixel.</param>
    public static GpuTexture LoadTile(ReadOnlySpan<uint> pixels, int width)
    {
        fixed (uint* data = pixels)
            return new GpuTexture(data, width, width, PixelFormat.UncompressedR8G8B8A8, int.Log2(width) + 1);
    }

    /// <summary>Four to a pixel.</summary>
    public static GpuTexture Load(ReadOnlySpan<Half> numbers, int width)
    {
        fixed (Half* data = numbers)
            return new GpuTexture(data, width, numbers.Length / width / 4, PixelFormat.UncompressedR16G16B16A16);
    }

    public static GpuTexture Load(int width, int height) => new(null, width, height, PixelFormat.UncompressedR32G32B32A32);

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
