/*
 * Gathers the corners of quads in memory and uploads them in one go to one of three vertex
 * buffers, used in turn. Callers fill the spans that Add hands out, then Send uploads them,
 * empties the list and binds the buffer, and Draw shows ranges of what was sent. Four corners in a
 * row make a quad, so ranges count in fours. Construction, Send, Use, Draw and Dispose need the
 * thread that holds the OpenGL context.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Corvane.Engine.Rendering;

/// <param name="Tint">Multiplied with its alpha, as all pictures are.</param>
[StructLayout(LayoutKind.Sequential)]
internal readonly record struct QuadCorner(Vector3 Place, Vector2 Uv, uint Tint)
{
    /// <summary>
    /// Red lands in the lowest byte and alpha in the highest. Red 1, green 0.5, blue 0 and alpha
    /// 0.5 give 128, 64, 0 and 128: 0x80004080.
    /// </summary>
    public static uint Pack(Colour colour)
    {
        var alpha = Math.Clamp(colour.A, 0, 1) * 255;
        return Part(colour.R * alpha) | Part(colour.G * alpha) << 8 | Part(colour.B * alpha) << 16 | Part(alpha) << 24;

        static uint Part(float value) => (uint)Math.Clamp(value + 0.5f, 0, 255);
    }
}

/// <summary>Quads that go to the graphics card together, which takes turns with its buffers so that nobody waits.</summary>
internal sealed unsafe class QuadBuffer : IDisposable
{
    private const int MostQuads = 16384; // two-byte indices reach no further

    // as OpenGL numbers them
    private const int Byte = 0x1401;
    private const int Float = 0x1406;

    private readonly QuadCorner[] _corners = new QuadCorner[MostQuads * 4];
    private readonly (uint Array, uint Vertices)[] _buffers = new (uint, uint)[3];
    private readonly uint _indices;
    private int _turn;

    /// <summary>Of corners.</summary>
    public int Count { get; private set; }
    public int Room => _corners.Length - Count;

    public QuadBuffer()
    {
        var indices = new ushort[MostQuads * 6];
        ReadOnlySpan<int> order = [0, 1, 2, 0, 2, 3];
        // Two triangles for each quad: index 8 belongs to quad 1 and gives 4 + order[2] = 6.
        for (var i = 0; i < indices.Length; i++)
            indices[i] = (ushort)(i / 6 * 4 + order[i % 6]);
        for (var i = 0; i < _buffers.Length; i++)
        {
            var array = Rlgl.LoadVertexArray();
            Rlgl.EnableVertexArray(array);
            _buffers[i] = (array, Rlgl.LoadVertexBuffer(null, _corners.Length * sizeof(QuadCorner), true));
            // The offsets follow the fields of QuadCorner: 12 bytes of place, 8 of Uv, 4 of tint.
            // They must change together.
            Describe(0, 3, Float, false, 0);
            Describe(1, 2, Float, false, 12);
            Describe(2, 4, Byte, true, 20);
            // A vertex array remembers its index buffer, so the shared one is bound to each while
            // that array is enabled.
            if (i > 0)
                Rlgl.EnableVertexBufferElement(_indices);
            else
                fixed (ushort* data = indices)
                    _indices = Rlgl.LoadVertexBufferElement(data, indices.Length * sizeof(ushort), false);
        }
        Rlgl.DisableVertexArray();
    }

    private static void Describe(uint place, int count, int type, bool isShare, int offset)
    {
        Rlgl.SetVertexAttribute(place, count, type, isShare, sizeof(QuadCorner), offset);
        Rlgl.EnableVertexAttribute(place);
    }

    /// <summary>
    /// No more than Room may be asked for. The span still holds corners of earlier rounds, so the
    /// caller must write each one.
    /// </summary>
    public Span<QuadCorner> Add(int corners)
    {
        Count += corners;
        return _corners.AsSpan(Count - corners, corners);
    }

    public ReadOnlySpan<QuadCorner> From(int corner) => _corners.AsSpan(corner, Count - corner);

    /// <summary>All corners, ready to be drawn. It can then be filled anew.</summary>
    public void Send()
    {
        _turn = (_turn + 1) % _buffers.Length;
        fixed (QuadCorner* data = _corners)
            Rlgl.UpdateVertexBuffer(_buffers[_turn].Vertices, data, Count * sizeof(QuadCorner), 0);
        Count = 0;
        Use();
    }

    public void Use() => Rlgl.EnableVertexArray(_buffers[_turn].Array);

    /// <summary>Some of those that were sent.</summary>
    public static void Draw(int from, int to) => Rlgl.DrawVertexArrayElements(from / 4 * 6, (to - from) / 4 * 6, null);

    public void Dispose()
    {
        foreach (var (array, vertices) in _buffers)
        {
            Rlgl.UnloadVertexArray(array);
            Rlgl.UnloadVertexBuffer(vertices);
        }
        Rlgl.UnloadVertexBuffer(_indices);
    }
}
