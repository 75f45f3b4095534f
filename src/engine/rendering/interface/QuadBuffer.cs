using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Corvane.Engine.Rendering;

/// <param name="Tint">Multiplied with its alpha, as all pictures are.</param>
[StructLayout(LayoutKind.Sequential)]
internal readonly record struct QuadCorner(Vector3 Place, Vector2 Uv, uint Tint)
{
    public static uint Pack(Colour colour)
    {
        var alpha = Math.Clamp(colour.A, 0, 1) * 255;
        return Part(colour.R * alpha) | Part(colour.G * alpha) << 8 | Part(colour.B * alpha) << 16 | Part(alpha) << 24;

        static uint Part(float value) => (uint)Math.Clamp(value + 0.5f, 0, 255);
    }
}

/// <summary>Quads that go to the graphics card together. Its buffer takes them one behind the other, so that nobody waits.</summary>
internal sealed unsafe class QuadBuffer : IDisposable
{
    private const int MostQuads = 8192; // two-byte indices reach no further than twice that
    private const int Byte = 0x1401, Float = 0x1406; // as OpenGL numbers them

    private readonly QuadCorner[] _corners = new QuadCorner[MostQuads * 4];
    private readonly uint _array = Rlgl.LoadVertexArray(), _vertices, _indices;
    private int _sent, _count;

    public bool IsEmpty => _count == _sent;

    /// <summary>How many corners it still takes.</summary>
    public int Room => _corners.Length - _count;

    public QuadBuffer()
    {
        Rlgl.EnableVertexArray(_array);
        _vertices = Rlgl.LoadVertexBuffer(null, _corners.Length * sizeof(QuadCorner), true);
        Describe(0, 3, Float, false, 0);
        Describe(1, 2, Float, false, 12);
        Describe(2, 4, Byte, true, 20);
        var indices = new ushort[MostQuads * 6];
        ReadOnlySpan<int> order = [0, 1, 2, 0, 2, 3];
        for (var i = 0; i < indices.Length; i++)
            indices[i] = (ushort)(i / 6 * 4 + order[i % 6]);
        fixed (ushort* data = indices)
            _indices = Rlgl.LoadVertexBufferElement(data, indices.Length * sizeof(ushort), false);
        Rlgl.DisableVertexArray();
    }

    private static void Describe(uint place, int count, int type, bool isShare, int offset)
    {
        Rlgl.SetVertexAttribute(place, count, type, isShare, sizeof(QuadCorner), offset);
        Rlgl.EnableVertexAttribute(place);
    }

    public Span<QuadCorner> Add(int corners)
    {
        _count += corners;
        return _corners.AsSpan(_count - corners, corners);
    }

    /// <summary>All that came since the last time.</summary>
    public void Draw()
    {
        fixed (QuadCorner* data = &_corners[_sent])
            Rlgl.UpdateVertexBuffer(_vertices, data, (_count - _sent) * sizeof(QuadCorner), _sent * sizeof(QuadCorner));
        Rlgl.EnableVertexArray(_array);
        Rlgl.DrawVertexArrayElements(_sent / 4 * 6, (_count - _sent) / 4 * 6, null);
        Rlgl.DisableVertexArray();
        _sent = _count;
        if (Room == 0)
            (_sent, _count) = (0, 0);
    }

    public void Dispose()
    {
        Rlgl.UnloadVertexArray(_array);
        Rlgl.UnloadVertexBuffer(_vertices);
        Rlgl.UnloadVertexBuffer(_indices);
    }
}
