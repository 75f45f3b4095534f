/*
 * Folds the distances of many pieces into one smooth solid, which SurfaceNet samples to build a
 * mesh. Distance goes through the list in order, so a cutting piece takes away only from those
 * before it. Hold chooses the joints that move a surface point, and leaves cutting pieces out.
 */
using System.Numerics;
using Corvane.Engine.Models;

namespace Corvane.Engine.Shapes;

/// <summary>Pieces that melt into each other where they touch.</summary>
public sealed class SoftBody(IReadOnlyList<Piece> pieces, float blend)
{
    // How quickly a joint's hold fades with the distance from its pieces.
    private const float JointReach = .07f;

    public IReadOnlyList<Piece> Pieces => pieces;

    public Bounds Bounds => pieces.Where(p => !p.Cuts).Aggregate(Bounds.Nothing, (all, p) => all.With(p.Bounds));

    public float Distance(Vector3 point)
    {
        var result = 1e6f;
        foreach (var piece in pieces)
        {
            var distance = piece.Distance(point);
            // Cutting is joining with inside and outside swapped, so the rim of a cut is blended
            // too.
            result = piece.Cuts ? -Join(-result, distance) : Join(result, distance);
        }
        return result;
    }

    public Vector3 Normal(Vector3 point, float step)
    {
        float Slope(Vector3 by) => Distance(point + by) - Distance(point - by);
        return Vector3.Normalize(new Vector3(Slope(Vector3.UnitX * step), Slope(Vector3.UnitY * step), Slope(Vector3.UnitZ * step)));
    }

    /// <summary>The nearest piece, and the two joints that hold a point of the surface.</summary>
    public (Piece Nearest, int Joint, int Second, float SecondWeight) Hold(Vector3 point)
    {
        var nearest = pieces[0];
        var least = float.MaxValue;
        Span<float> holds = stackalloc float[Skeleton.MaxJoints];
        foreach (var piece in pieces)
        {
            if (piece.Cuts)
                continue;
            var distance = piece.Distance(point);
            if (distance < least)
                (nearest, least) = (piece, distance);
            // The strongest piece counts for its joint, so many pieces on one joint do not add up.
            // A hold is 1 at the surface and about .37 at JointReach from it.
            holds[piece.Joint] = MathF.Max(holds[piece.Joint], MathF.Exp(-MathF.Max(0, distance) / JointReach));
        }

        var (first, second) = (nearest.Joint, nearest.Joint);
        for (var i = 0; i < holds.Length; i++)
            if (i != first && holds[i] > 0 && (second == first || holds[i] > holds[second]))
                second = i;
        if (second == first)
            return (nearest, first, first, 0);
        var weight = holds[second] / (holds[first] + holds[second]);
        // The nearest piece's joint holds at least as strongly, so weight is .5 at most and gives
        // (.5 - .15) / .7 = .5. A share of .15 or less gives 0.
        return (nearest, first, second, Math.Clamp((weight - .15f) / .7f, 0, 1));
    }

    private float Join(float a, float b)
    {
        // Distances closer than blend pull the result below the smaller one: two zeros with blend
        // .1 give -.01 / .4 = -.025. With blend 0 this is a plain minimum, and the lower limit
        // avoids 0 / 0.
        var near = MathF.Max(blend - MathF.Abs(a - b), 0);
        return MathF.Min(a, b) - near * near / MathF.Max(4 * blend, 1e-6f);
    }
}
