/*
 * Describes a convex solid to the physics library by its corners alone: SupportMap names the
 * corner that reaches farthest in a direction, so no faces are needed. There must be at least one
 * corner.
 */
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Corvane.Engine;

/// <summary>What a cloth drawn tight around some corners would hold. It never falls by itself, so nobody works out its weight.</summary>
internal sealed class CornerCloud(JVector[] corners) : RigidBodyShape
{
    private readonly JVector _centre = Centre(corners);

    public override void SupportMap(in JVector direction, out JVector result)
    {
        // The comparison is strict, so of equally far corners the first wins; inner points do not
        // change the hull.
        result = corners[0];
        var most = JVector.Dot(result, direction);
        for (var i = 1; i < corners.Length; i++)
            if (JVector.Dot(corners[i], direction) is var reach && reach > most)
                (most, result) = (reach, corners[i]);
    }

    public override void GetCenter(out JVector point) => point = _centre;

    public override void CalculateMassInertia(out JSymmetricMatrix inertia, out JVector centre, out float mass) =>
        (inertia, centre, mass) = (new JSymmetricMatrix(1, 0, 0, 1, 0, 1), _centre, 1);

    /// <summary>
    /// The mean of the corners, not of the volume: many corners on one side pull it there.
    /// </summary>
    private static JVector Centre(JVector[] corners)
    {
        var sum = JVector.Zero;
        foreach (var corner in corners)
            sum += corner;
        return sum * (1f / corners.Length);
    }
}
