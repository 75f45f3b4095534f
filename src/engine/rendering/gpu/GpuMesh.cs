/*
 * Uploads a triangle mesh to OpenGL buffers once and can draw it many times in one call, with a
 * second buffer that holds an entry for each copy. Load pins the caller's memory for the
 * constructor, which records in the vertex array how the parts of a vertex lie. SetCopies fills
 * the copy buffer and Draw reads the count it left, so a mesh with copy parts shows nothing until
 * copies were set.
 */
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Corvane.Engine.Rendering;

/// <summary>A part of a vertex or of a copy.</summary>
internal readonly record struct Part(int Count, PartKind Kind, bool IsShare = false)
{
    /// <summary>
    /// In bytes: four floats take 16, four halves 8.
    /// </summary>
    public int Size =>
        Kind switch
        {
            PartKind.Float => 4,
            PartKind.Half => 2,
            _ => 1,
        } * Count;
}

/// <summary>As OpenGL numbers them.</summary>
internal enum PartKind
{
    Signed = 0x1400,
    Byte = 0x1401,
    Float = 0x1406,
    Half = 0x140B,
}

/// <summary>Triangles on the graphics card, and the list of copies that are drawn of them at once.</summary>
internal sealed unsafe class GpuMesh : IDisposable
{
    private readonly uint _array = Rlgl.LoadVertexArray();
    private readonly uint _vertices;
    private readonly uint _indices;
    private readonly int _corners;
    private readonly Part[] _copyParts;
    /// <summary>
    /// Copy parts take the attribute slots right after the vertex parts: with three of those, they
    /// start at slot 3.
    /// </summary>
    private readonly uint _firstCopyPart;
    private uint _copies;
    /// <summary>
    /// Counted in copies, not bytes, so T must keep its size between calls; 0 means that there is
    /// no copy buffer yet.
    /// </summary>
    private int _room;
    private int _count;

    private GpuMesh(void* vertices, int size, ReadOnlySpan<ushort> indices, int corners, Part[] parts, Part[] copyParts)
    {
        (_corners, _copyParts, _firstCopyPart) = (corners, copyParts, (uint)parts.Length);
        Rlgl.EnableVertexArray(_array);
        _vertices = Rlgl.LoadVertexBuffer(vertices, size, false);
        Describe(parts, 0, 0);
        // The bound vertex array remembers its index buffer, so this must happen before the array
        // is let go.
        if (indices.Length > 0)
            fixed (ushort* data = indices)
                _indices = Rlgl.LoadVertexBufferElement(data, indices.Length * sizeof(ushort), false);
        Rlgl.DisableVertexArray();
    }

    /// <summary>
    /// The parts must add up to the size of T, since the stride comes from them alone.
    /// </summary>
    public static GpuMesh Load<T>(ReadOnlySpan<T> vertices, ReadOnlySpan<ushort> indices, Part[] parts, params Part[] copyParts)
        where T : unmanaged
    {
        fixed (T* data = vertices)
            return new GpuMesh(
                data,
                vertices.Length * sizeof(T),
                indices,
                indices.Length > 0 ? indices.Length : vertices.Length,
                parts,
                copyParts
            );
    }

    /// <summary>
    /// Three floats and four bytes give a stride of 16 and offsets 0 and 12. A divisor of 1 moves
    /// on once a copy instead of once a vertex.
    /// </summary>
    private static void Describe(Part[] parts, uint first, int divisor)
    {
        var (size, offset) = (parts.Sum(part => part.Size), 0);
        for (var i = 0; i < parts.Length; i++)
        {
            var place = first + (uint)i;
            Rlgl.SetVertexAttribute(place, parts[i].Count, (int)parts[i].Kind, parts[i].IsShare, size, offset);
            Rlgl.EnableVertexAttribute(place);
            if (divisor > 0)
                Rlgl.SetVertexAttributeDivisor(place, divisor);
            offset += parts[i].Size;
        }
    }

    /// <summary>Their buffer stays until more come than ever before.</summary>
    public void SetCopies<T>(ReadOnlySpan<T> copies)
        where T : unmanaged
    {
        _count = copies.Length;
        if (_count == 0)
            return;
        fixed (T* data = copies)
        {
            if (_count <= _room)
            {
                Rlgl.UpdateVertexBuffer(_copies, data, _count * sizeof(T), 0);
                return;
            }
            if (_room > 0)
                Rlgl.UnloadVertexBuffer(_copies);
            // Doubling keeps slow growth from costing a new buffer each time: room 10 becomes 20
            // for 11 copies, but 50 for 50. The attributes still point to the old buffer, so they
            // are described again.
            _room = Math.Max(_count, _room * 2);
            Rlgl.EnableVertexArray(_array);
            _copies = Rlgl.LoadVertexBuffer(null, _room * sizeof(T), true);
            Describe(_copyParts, _firstCopyPart, 1);
            Rlgl.DisableVertexArray();
            Rlgl.UpdateVertexBuffer(_copies, data, _count * sizeof(T), 0);
        }
    }

    public void SetCopies<T>(List<T> copies)
        where T : unmanaged => SetCopies<T>(CollectionsMarshal.AsSpan(copies));

    /// <param name="most">Only the first of the copies.</param>
    public void Draw(int most = int.MaxValue)
    {
        var copies = Math.Min(_count, most);
        if (_copyParts.Length > 0 && copies == 0)
            return;
        Rlgl.EnableVertexArray(_array);
        if (_copyParts.Length == 0)
            Rlgl.DrawVertexArray(0, _corners);
        else if (_indices > 0)
            Rlgl.DrawVertexArrayElementsInstanced(0, _corners, null, copies);
        else
            Rlgl.DrawVertexArrayInstanced(0, _corners, copies);
        Rlgl.DisableVertexArray();
        // A mesh without copy parts is drawn once although its count is 0, hence at least 1.
        PaintingCores.Take(_corners * Math.Max(copies, 1));
    }

    public void Dispose()
    {
        Rlgl.UnloadVertexArray(_array);
        Rlgl.UnloadVertexBuffer(_vertices);
        if (_indices > 0)
            Rlgl.UnloadVertexBuffer(_indices);
        if (_room > 0)
            Rlgl.UnloadVertexBuffer(_copies);
    }
}
