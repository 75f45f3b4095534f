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
    private float? _foot;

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
    public Bounds Bounds => _bounds ??= Solid.Aggregate(Bounds.Nothing, (all, piece) => all.With(piece.Bounds)) is var bounds && bounds != Bounds.Nothing ? bounds : default;

    /// <summary>The radius of its shadow at noon: thin things have little, however tall they are, and rings and arches none in their middle.</summary>
    public float Foot => _foot ??= MeasureFoot();

    private float MeasureFoot()
    {
        var whole = MathF.Min(Bounds.Size.Length() * .31f, new Vector2(Bounds.Size.X, Bounds.Size.Z).Length() * .375f);
        var covered = MathF.Sqrt(Solid.Sum(static piece => piece.Bounds.Size.X * piece.Bounds.Size.Z)) / 2;
        return whole == 0 ? 0 : whole * Math.Clamp((covered / whole - .53f) * 4, 0, 1);
    }

    private IEnumerable<Piece> Solid => Pieces.Concat(Skins.SelectMany(static skin => skin.Body.Pieces)).Where(static piece => !piece.Cuts);

    /// <summary>Points that lie on it, for whoever wraps something around.</summary>
    public Vector3[] Hull => field ??= [.. Solid.SelectMany(static piece => piece.Build().Points)];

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
