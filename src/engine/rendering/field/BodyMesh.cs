using Corvane.Engine.Models;

namespace Corvane.Engine.Rendering;

/// <summary>The mesh of one model: built in the background, sent to the graphics card when it is drawn first.</summary>
internal sealed class BodyMesh(ModelShape shape, params Part[] copy) : IDisposable
{
    private const int MostInFrame = 6; // or a new scene would stop the picture

    private static readonly Part[] s_corner =
    [
        new(3, PartKind.Float),
        new(4, PartKind.Signed, IsShare: true),
        new(4, PartKind.Byte),
        new(2, PartKind.Half),
        new(4, PartKind.Byte, IsShare: true),
    ];

    [Lasting]
    private static (int Frame, int Count) s_sent;

    private readonly Task<PackedMesh> _built = shape.Mesh;
    private GpuMesh? _mesh;

    /// <summary>None while it is under way.</summary>
    public GpuMesh? Mesh
    {
        get
        {
            if (_mesh is not null || !_built.IsCompletedSuccessfully)
                return _mesh;
            if (s_sent.Frame != Time.Frame)
                s_sent = (Time.Frame, 0);
            if (s_sent.Count++ >= MostInFrame)
                return null;
            return _mesh = GpuMesh.Load<PackedMesh.Corner>(_built.Result.Corners, _built.Result.Indices, s_corner, copy);
        }
    }

    public void Dispose() => _mesh?.Dispose();
}
