using System.Numerics;

namespace Corvane.Engine;

/// <summary>Angles in degrees, applied z, then x, then y.</summary>
public static class Angles
{
    public static Quaternion ToRotation(Vector3 turn) =>
        Quaternion.CreateFromYawPitchRoll(float.DegreesToRadians(turn.Y), float.DegreesToRadians(turn.X), float.DegreesToRadians(turn.Z));

    /// <summary>Each between -180 and 180.</summary>
    public static Vector3 Of(Quaternion q)
    {
        var sine = Math.Clamp(2 * (q.W * q.X - q.Y * q.Z), -1, 1);
        var pitch = MathF.Asin(sine);
        if (MathF.Abs(sine) > 0.99999f) // straight up or down: all turning is yaw
            return new Vector3(float.RadiansToDegrees(pitch), float.RadiansToDegrees(2 * MathF.Atan2(q.Y, q.W)), 0);
        var yaw = MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y));
        var roll = MathF.Atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.X * q.X + q.Z * q.Z));
        return new Vector3(float.RadiansToDegrees(pitch), float.RadiansToDegrees(yaw), float.RadiansToDegrees(roll));
    }

    /// <summary>Looks that way with the head up. None for no direction.</summary>
    public static Quaternion? Towards(Vector3 direction)
    {
        if (direction.LengthSquared() < 1e-10f)
            return null;
        var flat = MathF.Sqrt(direction.X * direction.X + direction.Z * direction.Z);
        return Quaternion.CreateFromYawPitchRoll(MathF.Atan2(direction.X, direction.Z), -MathF.Atan2(direction.Y, flat), 0);
    }

    /// <summary>0 when one of them has no direction.</summary>
    public static float Between(Vector3 a, Vector3 b)
    {
        var lengths = a.Length() * b.Length();
        return lengths < 1e-15f ? 0 : float.RadiansToDegrees(MathF.Acos(Math.Clamp(Vector3.Dot(a, b) / lengths, -1, 1)));
    }

    /// <summary>What is too short to have a direction becomes zero.</summary>
    public static Vector3 Normalised(this Vector3 vector)
    {
        var length = vector.Length();
        return length < 0.00001f ? Vector3.Zero : vector / length;
    }
}
