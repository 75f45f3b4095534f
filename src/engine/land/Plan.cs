using System.Numerics;

namespace Corvane.Engine.Landscape;

/// <summary>
/// Places are drawn as the player sees them: right and up on the screen. The camera looks along a yaw of 45 degrees,
/// so the plan lies turned by that much in the world.
/// </summary>
public static class Plan
{
    public const float Yaw = 45;

    private static readonly float s_half = MathF.Sqrt(.5f);

    public static Vector3 ToWorld(Vector2 plan, float height = 0) => new((plan.Y + plan.X) * s_half, height, (plan.Y - plan.X) * s_half);

    public static Vector2 FromWorld(Vector3 world) => FromWorld(world.X, world.Z);

    public static Vector2 FromWorld(float x, float z) => new((x - z) * s_half, (x + z) * s_half);
}
