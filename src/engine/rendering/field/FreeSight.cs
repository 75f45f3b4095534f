using System.Numerics;

namespace Corvane.Engine.Rendering;

/// <summary>What hides the camera's subject has a round hole there.</summary>
/// <param name="Subject">None: nothing has to be seen.</param>
/// <param name="Hole">Its radius where the subject is.</param>
/// <param name="Step">How far a hole opens or closes in this frame.</param>
internal readonly record struct FreeSight(Vector3 Eye, Vector3? Subject, float Hole, float Step)
{
    /// <summary>How far the hole of a thing is open after this frame. It closes only when the thing is well past the subject.</summary>
    /// <param name="half">Of its size.</param>
    /// <param name="right">Which way on the ground its width goes.</param>
    /// <param name="hasGround">Or it would hang in the air.</param>
    public float Open(float before, Vector3 centre, Vector3 half, Vector2 right, bool hasGround = true)
    {
        var slack = before > 0 ? Hole / 2 : 0;
        return Math.Clamp(before + (!hasGround || Hides(centre, half + new Vector3(slack, 0, slack), right) ? Step : -Step), 0, 1);
    }

    /// <summary>Whether a ledge has its hole there: "besideLedgesHole" in ground.frag, but for the rounded corner.</summary>
    public bool IsCutAway(Vector3 place)
    {
        if (Subject is not { } subject)
            return false;
        var (way, there) = (subject - Eye, place - Eye);
        var flat = new Vector3(way.X, 0, way.Z);
        return Vector3.Dot(place - subject, flat) < flat.Length() * -.3f
            && Vector3.Distance(there, way * Vector3.Dot(there, way) / way.LengthSquared()) < Hole * .7f;
    }

    /// <summary>Whether the way from the subject to the eye goes through a box.</summary>
    private bool Hides(Vector3 centre, Vector3 half, Vector2 right)
    {
        if (Subject is not { } subject)
            return false;
        var (from, way) = (Turn(subject - centre), Turn(Eye - subject));
        var (one, other) = ((-half - from) / way, (half - from) / way);
        var (into, outOf) = (Vector3.Min(one, other), Vector3.Max(one, other));
        return MathF.Max(MathF.Max(into.X, into.Y), MathF.Max(into.Z, 0)) < MathF.Min(MathF.Min(outOf.X, outOf.Y), MathF.Min(outOf.Z, 1));

        Vector3 Turn(Vector3 v) => new(v.X * right.X + v.Z * right.Y, v.Y, v.Z * right.X - v.X * right.Y);
    }
}
