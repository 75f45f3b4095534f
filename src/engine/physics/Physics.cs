using System.Numerics;

namespace Corvane.Engine;

public readonly record struct RayHit(Collider Collider, Vector3 Point, float Distance);

/// <summary>Questions about the field. Hits go into the caller's buffer, the nearest first where there is a way.</summary>
public static class Physics
{
    public static int OverlapSphere(Vector3 centre, float radius, LayerMask layers, Span<Collider> hits) => throw new NotImplementedException();
    public static int OverlapBox(Vector3 centre, Vector3 halfSize, Quaternion rotation, LayerMask layers, Span<Collider> hits) => throw new NotImplementedException();
    public static int RayCast(Vector3 from, Vector3 direction, float length, LayerMask layers, Span<RayHit> hits) => throw new NotImplementedException();
    public static int SphereCast(Vector3 from, float radius, Vector3 direction, float length, LayerMask layers, Span<RayHit> hits) => throw new NotImplementedException();
    public static bool RayCast(Vector3 from, Vector3 direction, float length, LayerMask layers, out RayHit nearest) => throw new NotImplementedException();

    internal static void Step(float seconds) { }
}

public enum Shape { Box, Sphere, Capsule, Mesh, Outline }

/// <summary>A shape that moves with its object and can be found, hit or entered.</summary>
public class Collider : SceneComponent
{
    [Set] public Shape Shape { get; set; }
    [Set] public Vector3 Centre { get; set; }
    [Set] public Vector3 Size { get; set; } = Vector3.One;
    [Set] public float Radius { get; set; } = 0.5f;
    [Set] public float Height { get; set; } = 2;

    /// <summary>The corners of an upright block: x and z of each.</summary>
    [Set] public List<Vector2> Outline { get; set; } = [];

    public Vector3 ClosestPoint(Vector3 point) => throw new NotImplementedException();
}

/// <summary>Stops nobody, and tells who of the watched layers enters, stays and leaves.</summary>
public sealed class Trigger : Collider
{
    [Set] public LayerMask Watches { get; set; }
}

/// <summary>Throws its object: it flies, bounces, comes to rest, and says exactly once that it has landed.</summary>
public sealed class LooseBody : SceneComponent
{
    [Set] public float Radius { get; set; } = 0.5f;
    public bool HasLanded => throw new NotImplementedException();

    /// <summary>With what it landed on, if anything.</summary>
    public event Action<LooseBody, Collider?>? Landed;
    public void Throw(Vector3 velocity) => Landed?.Invoke(this, null);
    public void Push(Vector3 impulse, Vector3 torque = default) => throw new NotImplementedException();
    public void Stop() => throw new NotImplementedException();
}
