using System.Numerics;

namespace Tallgrove.Game;

/// <summary>Where the player may stand and go.</summary>
public static class PlayerZoneHelper
{
    private const float CAST_HEIGHT = 1;
    private const float STAND_RAY_DISTANCE = 5;
    private const float PATH_RAY_DISTANCE = 5;
    private const float NO_WAY = 0.0001f;
    private const float BELOW_LOCKS_TOP = 0.3f;
    private const float EDGE = 1.5f;

    private static readonly int LOCK_LAYER = Layers.Find("LockZone");
    private static readonly int GROUND_LAYER = Layers.Find("Ground");
    private static readonly LayerMask LOCK_MASK = LayerMask.Of("LockZone");
    private static readonly LayerMask COMBINED_MASK = LayerMask.Of("LockZone", "Ground");

    public static bool CanStand(Vector3 position) => LayerAt(position, -Vector3.UnitY, STAND_RAY_DISTANCE) == GROUND_LAYER;

    /// <summary>Whether a closed edge lies right ahead on that way.</summary>
    public static bool CheckLockPath(Vector3 from, Vector3 to)
    {
        var way = (to - from) with { Y = 0 };
        return way.LengthSquared() >= NO_WAY && LayerAt(from, Vector3.Normalize(way) - Vector3.UnitY, PATH_RAY_DISTANCE) == LOCK_LAYER;
    }

    /// <summary>
    /// Whether that place is on closed land or behind some. The player himself may have slipped onto an edge. Costs next to nothing where
    /// all is open.
    /// </summary>
    public static bool IsLockBetween(Vector3 place, Vector3 player)
    {
        var way = (player - place) with { Y = 0 };
        return Physics.RayCast(place + new Vector3(0, BELOW_LOCKS_TOP, 0), way, MathF.Max(way.Length() - EDGE, 0), LOCK_MASK, out _);
    }

    public static bool CanReach(Vector3 from, Vector3 to) => CanStand(to) && !CheckLockPath(from, to);

    private static int LayerAt(Vector3 place, Vector3 direction, float length) =>
        Physics.RayCast(place + new Vector3(0, CAST_HEIGHT, 0), direction, length, COMBINED_MASK, out var hit)
            ? hit.Collider.Object.Layer
            : -1;
}
