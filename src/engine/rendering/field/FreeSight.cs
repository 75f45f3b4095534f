using System.Numerics;

namespace Corvane.Engine.Rendering;

/// <summary>Scenery that hides the camera's subject, or comes close to the camera, gives way as a whole.</summary>
/// <param name="Subject">None: nothing has to be seen.</param>
/// <param name="Step">How much of it comes or goes in this frame.</param>
/// <param name="Hole">Radius of the hole in a ledge that hides the subject.</param>
internal readonly record struct FreeSight(Vector3 Eye, Vector3? Subject, float Step, float Hole = 0)
{
    private const float Core = .62f;    // of its sphere: the corners are air
    private const float Close = .66f;   // of the way to the subject
    private const float Slack = 1.12f;  // who has given way comes back only well past them

    /// <summary>How much of its upper part is gone after this frame.</summary>
    /// <param name="near">Farther from the camera it only gives way to the subject.</param>
    public float Gone(float before, Vector3 centre, float radius, float near = float.PositiveInfinity) =>
        Math.Clamp(before + (IsInTheWay(centre, radius * Core, near, before > 0 ? Slack : 1) ? Step : -Step), 0, 1);

    /// <summary>Whether a ledge has its hole there: "hole" in ground.frag, but for the rounded corner.</summary>
    public bool IsCutAway(Vector3 place)
    {
        if (Subject is not { } subject)
            return false;
        var (way, there) = (subject - Eye, place - Eye);
        var (reach, flat) = (way.Length(), new Vector3(way.X, 0, way.Z));
        return there.Length() < reach * Hole * .056f
            || Vector3.Dot(place - subject, flat) < flat.Length() * -.3f && Vector3.Distance(there, way * Vector3.Dot(there, way) / (reach * reach)) < Hole;
    }

    private bool IsInTheWay(Vector3 centre, float core, float near, float slack)
    {
        if (Subject is not { } subject)
            return false;
        var (way, there) = (subject - Eye, centre - Eye);
        var reach = way.Length();
        var along = Vector3.Dot(there, way) / reach;
        return (there + new Vector3(0, core, 0)).Length() < MathF.Min(reach * Close, near) * slack
            || along < reach && Vector3.Distance(there, way * along / reach) < core * slack;
    }
}
