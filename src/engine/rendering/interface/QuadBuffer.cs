using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Corvane.Engine.Rendering;

[StructLayout(LayoutKind.Sequential)]
internal readonly record struct QuadCorner(Vector3 Place, Vector2 Uv, uint Tint);

/// <summary>Quads that go to the graphics card together. Its buffer takes them one behind the other, so that nobody waits.</summary>
internal sealed unsafe class QuadBuffer : IDisposable
{
    private const int MostQuads = 8192; // two-byte indices reach no further than twice that

    private readonly QuadCorner[] _corners = new QuadCorner[MostQuads * 4];
    private readonly uint _array = Rlgl.LoadVertexArray(), _vertices, _indices;
    private int _sent, _count;

    public bool IsEmpty => _count == _sent;
    public bool IsFull => _count == _corners.Length;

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

    private const int Byte = 0x1401, Float = 0x1406; // as OpenGL numbers them

    private static void Describe(uint place, int count, int type, bool isShare, int offset)
    {
        Rlgl.SetVertexAttribute(place, count, type, isShare, sizeof(QuadCorner), offset);
        Rlgl.EnableVertexAttribute(place);
    }

    public Span<QuadCorner> Add()
    {
        _count += 4;
        return _corners.AsSpan(_count - 4, 4);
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
        if (IsFull)
            Begin();
    }

    public void Begin() => (_sent, _count) = (0, 0);

    public void Dispose()
    {
        Rlgl.UnloadVertexArray(_array);
        Rlgl.UnloadVertexBuffer(_vertices);
        Rlgl.UnloadVertexBuffer(_indices);
    }
}
