using System.Numerics;

namespace Tallgrove.Tests.Combat;

/// <summary>All of it can be walked on.</summary>
internal sealed class OpenField : IWalkArea
{
    private const float Side = 60;

    public Vector2 Min => new(-Side);
    public Vector2 Max => new(Side);

    public float Room(float x, float z) => Side - MathF.Max(MathF.Abs(x), MathF.Abs(z));
}
