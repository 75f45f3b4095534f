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

    /// <summary>Not what only points.</summary>
    public bool HasShadow { get; internal set; } = true;

    /// <summary>One walks on it, so it never has a hole, whomever it hides.</summary>
    public bool IsGround { get; internal set; }
    public Skeleton Skeleton { get; } = new();
    public Dictionary<string, Anchor> Anchors { get; } = [];
    public List<Skin> Skins { get; } = [];
    public List<Piece> Pieces { get; } = [];
    public List<Paint> Paints { get; } = [];

    /// <summary>A point, where no part is worn that could be seen.</summary>
    public Bounds Bounds =>
        _bounds ??=
            Solid.Aggregate(Bounds.Nothing, (all, piece) => all.With(piece.Bounds)) is var bounds && bounds != Bounds.Nothing
                ? bounds
                : default;

    /// <summary>
    /// The radius of its round shadow on the ground: thin things have little, however tall they are. There is none where
    /// hardly anything stands over the middle, as in rings and gates, nor under what lies flat or in the water.
    /// </summary>
    public float Foot => _foot ??= MeasureFoot();

    private float MeasureFoot()
    {
        const float Flat = .1f; // bridges and roads are ground themselves
        if (!HasShadow)
            return 0;
        // from its points: the bounds of a flat piece may reach high
        (Bounds Bounds, float Top)[] pieces =
        [
            .. Solid
                .Select(static piece => (piece.Bounds, Top: piece.Build().Points.Max(static point => point.Y)))
                .Where(static piece => piece.Top > 0),
        ];
        if (pieces.Length == 0)
            return 0;
        var whole = pieces.Aggregate(Bounds.Nothing, static (all, piece) => all.With(piece.Bounds));
        var radius = MathF.Min(whole.Size.Length() * .31f, new Vector2(whole.Size.X, whole.Size.Z).Length() * .375f);
        Bounds[] standing = [.. pieces.Where(piece => piece.Top > radius * Flat).Select(static piece => piece.Bounds)];
        return radius * Math.Clamp((ShareBelow(standing, radius / 2) - .35f) * 5, 0, 1);
    }

    /// <summary>How much of the square around the place where it stands is below any of them.</summary>
    private static float ShareBelow(Bounds[] pieces, float reach)
    {
        const int Steps = 3;
        const int Side = Steps * 2 + 1;
        return Enumerable
                .Range(0, Side * Side)
                .Count(i =>
                {
                    var (x, z) = ((i % Side - Steps) * reach / Steps, (i / Side - Steps) * reach / Steps);
                    return pieces.Any(piece => piece.Low.X <= x && x <= piece.High.X && piece.Low.Z <= z && z <= piece.High.Z);
                }) / (float)(Side * Side);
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
