using System.Numerics;
using Corvane.Engine.Landscape;
using Corvane.Engine.Models;

namespace Corvane.Engine.Rendering;

/// <summary>All plants of one model.</summary>
internal sealed class PlantKind(ModelShape shape, IEnumerable<Plant> plants)
{
    public const string Folder = "World/";
    private const float Small = 1.6f; // grass and flowers need no rim

    public readonly float Radius = shape.Bounds.Reach.Length();
    public readonly Vector3 Reach = shape.Bounds.Reach;
    public readonly float Foot = shape.Foot;
    public readonly List<PlantCopy> All = [.. plants.Select(plant => PlantCopy.Of(plant))];
    public readonly List<PlantCopy> Seen = [];
    public readonly BodyMesh Body = new(shape, new Part(4, PartKind.Float), new Part(4, PartKind.Float), new Part(1, PartKind.Float));

    public bool IsSmall => Radius < Small;
    public bool HasHole => !IsSmall && !shape.IsGround;

    public static PlantKind? Of(string model, IEnumerable<Plant> plants) =>
        Assets.Load<ModelFile>(Folder + model)?.TryWith("") is { } shape ? new PlantKind(shape, plants) : null;
}

/// <summary>As plant.vert wants it: place and size, sine and cosine of its turn, tint, sway, and how far its hole is open.</summary>
internal readonly record struct PlantCopy(Vector3 At, float Size, float Sin, float Cos, float Tint, float Sway, float Opened = 0)
{
    public static PlantCopy Of(in Plant plant)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(plant.Turn));
        var tint = Vector3.Clamp(plant.Tint, Vector3.Zero, Vector3.One) * 255;
        return new(
            plant.At,
            plant.Size,
            sin,
            cos,
            MathF.Round(tint.X) + MathF.Round(tint.Y) * 256 + MathF.Round(tint.Z) * 65536,
            plant.Sway
        );
    }
}
