using System.Numerics;
using Corvane.Engine.Shapes;

namespace Corvane.Engine.Models;

/// <summary>Everything a model draws, as one mesh. Build it once for each kind of creature.</summary>
public sealed class ModelMesh
{
    private const float Unpainted = -1;

    public List<Vector3> Positions { get; } = [];
    public List<Vector3> Normals { get; } = [];

    /// <summary>Two joints, the weight of the second, and the tint of the colour.</summary>
    public List<Vector4> Holds { get; } = [];

    /// <summary>
    /// How deep a point lies inside the accent and the mark paint. The shader cuts at zero: sharp edges on a coarse mesh.
    /// </summary>
    public List<Vector2> Paints { get; } = [];
    public List<Vector3> Colours { get; } = [];
    public List<int> Indices { get; } = [];

    public int Triangles => Indices.Count / 3;

    public static ModelMesh Build(ModelShape model)
    {
        var mesh = new ModelMesh();
        foreach (var skin in model.Skins)
            mesh.Add(skin, model.Paints);
        foreach (var piece in model.Pieces)
            mesh.Add(piece);
        return mesh;
    }

    private void Add(Skin skin, List<Paint> paints)
    {
        var surface = SurfaceNet.Cover(skin.Body, skin.Triangles);
        AddTriangles(surface);
        for (var i = 0; i < surface.Count; i++)
        {
            var point = surface.Points[i];
            var (piece, joint, second, weight) = skin.Body.Hold(point);
            var paint = new Vector2(Depth(paints, Tint.Accent, point), Depth(paints, Tint.Mark, point));
            AddPoint(point, surface.Normals[i], new Vector4(joint, second, weight, (int)piece.Dye.Tint), paint, piece.Dye);
        }
    }

    private void Add(Piece piece)
    {
        var surface = piece.Build();
        AddTriangles(surface);
        for (var i = 0; i < surface.Count; i++)
            AddPoint(
                surface.Points[i],
                surface.Normals[i],
                new Vector4(piece.Joint, piece.Joint, 0, (int)piece.Dye.Tint),
                new Vector2(Unpainted),
                piece.Dye
            );
    }

    private void AddTriangles(Surface surface)
    {
        foreach (var index in surface.Triangles)
            Indices.Add(Positions.Count + index);
    }

    private void AddPoint(Vector3 at, Vector3 normal, Vector4 hold, Vector2 paint, Dye dye)
    {
        Positions.Add(at);
        Normals.Add(normal);
        Holds.Add(hold);
        Paints.Add(paint);
        Colours.Add(dye.Rgb);
    }

    private static float Depth(List<Paint> paints, Tint tint, Vector3 point)
    {
        var depth = Unpainted;
        foreach (var paint in paints)
            if (paint.Tint == tint)
                depth = MathF.Max(depth, -paint.Piece.Distance(point));
        return depth;
    }
}
