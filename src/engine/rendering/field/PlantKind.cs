using System.Numerics;
using Corvane.Engine.Landscape;
using Corvane.Engine.Models;

namespace Corvane.Engine.Rendering;

/// <summary>All plants of one model.</summary>
internal sealed class PlantKind(ModelShape shape, IEnumerable<Plant> plants)
{
    public const string Folder = "World/";
    private const float Small = 1.6f; // grass and flowers need no rim

    public readonly float Radius = Vector3.Max(Vector3.Abs(shape.Bounds.Low), Vector3.Abs(shape.Bounds.High)).Length();
    public readonly float Middle = (shape.Bounds.Low.Y + shape.Bounds.High.Y) / 2, Reach = shape.Bounds.Size.Length() / 2;
    public readonly float Foot = shape.Foot;
    public readonly List<PlantCopy> All = [.. plants.Select(plant => PlantCopy.Of(plant))], Seen = [];
    public readonly BodyMesh Body = new(shape, new Part(4, PartKind.Float), new Part(4, PartKind.Float), new Part(1, PartKind.Float));

    public bool IsSmall => Radius < Small;
    public bool GivesWay => !IsSmall && !shape.IsGround;

    public static PlantKind? Of(string model, IEnumerable<Plant> plants) =>
        Assets.Load<ModelFile>(Folder + model)?.TryWith("") is { } shape ? new PlantKind(shape, plants) : null;
}

/// <summary>As plant.vert wants it: place and size, sine and cosine of its turn, tint, sway, and how much of it has given way.</summary>
internal readonly record struct PlantCopy(Vector3 At, float Size, float Sin, float Cos, float Tint, float Sway, float Gone = 0)
{
    public static PlantCopy Of(in Plant plant)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(plant.Turn));
        var tint = Vector3.Clamp(plant.Tint, Vector3.Zero, Vector3.One) * 255;
        return new(plant.At, plant.Size, sin, cos, MathF.Round(tint.X) + MathF.Round(tint.Y) * 256 + MathF.Round(tint.Z) * 65536, plant.Sway);
    }
}
