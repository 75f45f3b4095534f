/*
 * Sets up an OpenGL framebuffer with a colour texture and a depth buffer, or with a depth texture
 * alone. Begin sends all further drawing into it until another framebuffer is bound, which is left
 * to the caller, as is clearing. Read brings the colour back into ordinary memory.
 */
using Raylib_cs;

namespace Corvane.Engine.Rendering;

/// <summary>Something to draw into instead of the window.</summary>
internal sealed class GpuTarget : IDisposable
{
    private readonly uint _buffer = Rlgl.LoadFramebuffer();

    /// <summary>
    /// Stays 0 if there is only depth, which Dispose relies on.
    /// </summary>
    public uint Colour { get; }
    public uint Depth { get; }
    public int Width { get; }
    public int Height { get; }

    /// <param name="isDepthOnly">What the sun sees: its depth can be read, and there is no colour.</param>
    public unsafe GpuTarget(int width, int height, bool isDepthOnly = false)
    {
        (Width, Height) = (width, height);
        Rlgl.EnableFramebuffer(_buffer);
        if (!isDepthOnly)
        {
            Colour = Rlgl.LoadTexture(null, width, height, PixelFormat.UncompressedR8G8B8A8, 1);
            var texture = new Texture2D
            {
                Id = Colour,
                Width = width,
                Height = height,
                Mipmaps = 1,
            };
            Raylib.SetTextureFilter(texture, TextureFilter.Bilinear);
            Raylib.SetTextureWrap(texture, TextureWrap.Clamp);
            Rlgl.FramebufferAttach(_buffer, Colour, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        }
        // Depth that nobody reads goes into a renderbuffer, so its number is then not that of a
        // texture and cannot be given to a shader.
        Depth = Rlgl.LoadTextureDepth(width, height, !isDepthOnly);
        Rlgl.FramebufferAttach(
            _buffer,
            Depth,
            FramebufferAttachType.Depth,
            isDepthOnly ? FramebufferAttachTextureType.Texture2D : FramebufferAttachTextureType.Renderbuffer,
            0
        );
        Rlgl.DisableFramebuffer();
    }

    public void Begin()
    {
        // What the library has collected so far belongs to the previous target and must be drawn
        // before the switch.
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableFramebuffer(_buffer);
        Rlgl.Viewport(0, 0, Width, Height);
    }

    public unsafe Bitmap Read()
    {
        var read = Rlgl.ReadTexturePixels(Colour, Width, Height, PixelFormat.UncompressedR8G8B8A8);
        var (row, pixels) = (Width * 4, new byte[Width * Height * 4]);
        // With a height of 4, row 0 of the bitmap comes from row 3 of the texture.
        for (var y = 0; y < Height; y++) // the card counts from the bottom
            new ReadOnlySpan<byte>((byte*)read + (Height - 1 - y) * row, row).CopyTo(pixels.AsSpan(y * row));
        // The library allocated this memory, so it must free it, and only after the rows are
        // copied.
        Raylib.MemFree(read);
        return new Bitmap(Width, Height, pixels);
    }

    public void Dispose()
    {
        if (Colour > 0)
            Rlgl.UnloadTexture(Colour);
        Rlgl.UnloadFramebuffer(_buffer); // takes the depth along
    }
}
