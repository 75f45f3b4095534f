using System.Numerics;
using Corvane.Engine.Shapes;

namespace Corvane.Engine.Models;

public sealed record Skin(SoftBody Body, int Triangles);

/// <summary>Where the surface lies inside the piece, it takes this colour.</summary>
public sealed record Paint(Piece Piece, Tint Tint);

/// <summary>A model as its file describes it, with the parts that were asked for.</summary>
public sealed class ModelShape
{
    private Bounds? _bounds;

    /// <summary>Of its file.</summary>
    public string Name { get; internal set; } = "A model";
    public float Height { get; internal set; } = 1;

    /// <summary>The path of its animation. Empty: it stands still.</summary>
    public string Controller { get; internal set; } = "";
    public Skeleton Skeleton { get; } = new();
    public Dictionary<string, Anchor> Anchors { get; } = [];
    public List<Skin> Skins { get; } = [];
    public List<Piece> Pieces { get; } = [];
    public List<Paint> Paints { get; } = [];

    /// <summary>A point, where no part is worn that could be seen.</summary>
    public Bounds Bounds => _bounds ??= Pieces.Concat(Skins.SelectMany(skin => skin.Body.Pieces)).Where(piece => !piece.Cuts)
        .Aggregate(Bounds.Nothing, (all, piece) => all.With(piece.Bounds)) is var bounds && bounds != Bounds.Nothing ? bounds : default;

    /// <summary>The radius of its shadow at noon: thin things have little, however tall they are.</summary>
    public float Foot => MathF.Min(Bounds.Size.Length() * .31f, new Vector2(Bounds.Size.X, Bounds.Size.Z).Length() * .375f);

    /// <summary>Points that lie on it, for whoever wraps something around.</summary>
    public Vector3[] Hull => field ??= [.. Pieces.Concat(Skins.SelectMany(skin => skin.Body.Pieces)).Where(piece => !piece.Cuts).SelectMany(piece => piece.Build().Points)];

    /// <summary>Built once, in the background.</summary>
    internal Task<PackedMesh> Mesh
    {
        get
        {
            lock (Skeleton)
                return field ??= Task.Run(Pack);
        }
    }

    /// <summary>One that cannot be built is empty, or the picture would wait for it for ever.</summary>
    private PackedMesh Pack()
    {
        try
        {
            return PackedMesh.Of(ModelMesh.Build(this));
        }
        catch (Exception error)
        {
            Log.Error($"{Name} has no mesh: {error.Message}");
            return new PackedMesh([], []);
        }
    }
}
