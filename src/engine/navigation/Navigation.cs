using System.Numerics;

namespace Corvane.Engine;

/// <summary>The walkable area of the chapter that is shown.</summary>
public static class Navigation
{
    /// <summary>None when nothing walkable lies within reach.</summary>
    public static Vector3? Nearest(Vector3 point, float reach) => throw new NotImplementedException();

    /// <summary>Whether the straight way is blocked, and where.</summary>
    public static bool RayCast(Vector3 from, Vector3 to, out Vector3 blockedAt) => throw new NotImplementedException();

    /// <summary>Fills the corners of the way, start and goal included. False when there is none.</summary>
    public static bool FindPath(Vector3 from, Vector3 to, List<Vector3> corners) => throw new NotImplementedException();
}

/// <summary>Walks its object over the walkable area. Agents pass through each other.</summary>
public sealed class NavAgent : SceneComponent
{
    [Set] public float Speed { get; set; } = 3.5f;
    [Set] public float Acceleration { get; set; } = 40;
    [Set] public float TurnSpeed { get; set; } = 720;
    [Set] public float StoppingDistance { get; set; }
    [Set] public bool TurnsItself { get; set; } = true;

    public Vector3 Destination { get; }
    public Vector3 Velocity { get; }
    public float RemainingDistance => throw new NotImplementedException();
    public bool HasPath => throw new NotImplementedException();
    public bool IsPathPending => throw new NotImplementedException();
    public bool IsOnArea => throw new NotImplementedException();
    public bool IsStopped { get; set; }

    /// <summary>Does nothing for an agent that is switched off or stands beside the area.</summary>
    public bool SetDestination(Vector3 goal) => throw new NotImplementedException();
    public void ResetPath() => throw new NotImplementedException();
    public bool Warp(Vector3 position) => throw new NotImplementedException();

    /// <summary>One step by hand, kept on the area.</summary>
    public void Move(Vector3 offset) => throw new NotImplementedException();
}

/// <summary>Takes its rectangle out of the walkable area.</summary>
public sealed class Obstacle : SceneComponent
{
    [Set] public Vector2 Size { get; set; } = Vector2.One;
}
