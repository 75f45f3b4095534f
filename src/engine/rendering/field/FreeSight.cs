using System.Numerics;

namespace Corvane.Engine.Rendering;

/// <summary>Scenery that hides the camera's subject, or comes close to the camera, gives way as a whole.</summary>
/// <param name="Subject">None: nothing has to be seen.</param>
/// <param name="Step">How much of it comes or goes in this frame.</param>
internal readonly record struct FreeSight(Vector3 Eye, Vector3? Subject, float Step)
{
    private const float Core = .62f;    // of its sphere: the corners are air
    private const float Close = .66f;   // of the way to the subject
    private const float Slack = 1.12f;  // who has given way comes back only well past them

    /// <summary>How much of its upper part is gone after this frame.</summary>
    public float Gone(float before, Vector3 centre, float radius) => Math.Clamp(before + (IsHiddenBy(centre, radius * Core, before > 0 ? Slack : 1) ? Step : -Step), 0, 1);

    private bool IsHiddenBy(Vector3 centre, float core, float slack)
    {
        if (Subject is not { } subject)
            return false;
        var (way, there) = (subject - Eye, centre - Eye);
        var reach = way.Length();
        var along = Vector3.Dot(there, way) / reach;
        return (there + new Vector3(0, core, 0)).Length() < reach * Close * slack
            || along < reach - 1 && Vector3.Distance(there, way * along / reach) < core * slack;
    }
}
