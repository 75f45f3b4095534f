/*
 * Keeps each solid in s_solids and in the tree of its layer, answers casts and overlaps, and runs
 * the physics step. A question has two stages: FindNear collects candidates by their roomy boxes
 * into the shared s_near, then the narrow phase tests the real shapes. Step first moves loose
 * bodies against the walls as last placed, then drops destroyed solids and lets the others follow
 * their objects, and looks into the triggers last, so that they see the new places. Add and Remove
 * keep the list, the trees, the triggers and the walls in agreement.
 */
using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Corvane.Engine;

/// <param name="Normal">Points away from what was hit; zero where the cast began inside it.</param>
public readonly record struct RayHit(Collider Collider, Vector3 Point, float Distance, Vector3 Normal);

/// <summary>
/// Questions about the field, as it stood after the last physics step. Hits go into the caller's buffer. Each layer
/// has a tree of its own, so a question costs only the layers it names.
/// </summary>
public static partial class Physics
{
    private static readonly DynamicTree[] s_layers = new DynamicTree[Layers.Count];
    private static readonly List<Solid> s_solids = [];
    /// <summary>
    /// Holds the answer of the latest FindNear only. Whoever walks through it must not ask another
    /// question meanwhile.
    /// </summary>
    private static readonly List<IDynamicTreeProxy> s_near = Restart.Emptied(new List<IDynamicTreeProxy>());

    /// <summary>
    /// The trees do not exist until Clear has run, so it serves for the first start as well as for
    /// each restart.
    /// </summary>
    static Physics()
    {
        Clear();
        Restart.Register(Clear);
    }

    private static void Clear()
    {
        // With the index at -1, a late Remove of an old solid does nothing to the fresh lists. The
        // wall is forgotten because ClearLoose disposes of the world it stood in.
        foreach (var solid in s_solids)
            (solid.Index, solid.Wall) = (-1, null);
        s_solids.Clear();
        for (var i = 0; i < s_layers.Length; i++)
            s_layers[i] = new DynamicTree(static (_, _) => false); // we ask it; it need not remember pairs
        ClearTriggers();
        ClearLoose();
    }

    public static int OverlapSphere(Vector3 centre, float radius, LayerMask layers, Span<Collider> hits)
    {
        var sphere = SupportPrimitives.CreateSphere(Solid.Sized(radius));
        return Overlap(sphere, BoxAround(centre, centre, radius), centre, Quaternion.Identity, layers, hits);
    }

    public static int OverlapBox(Vector3 centre, Vector3 halfSize, Quaternion rotation, LayerMask layers, Span<Collider> hits)
    {
        var box = SupportPrimitives.CreateBox(Solid.Sized(halfSize).ToJitter());
        // Half the diagonal reaches every corner however the box is turned: a half size of (3, 4,
        // 0) gives 5.
        return Overlap(box, BoxAround(centre, centre, halfSize.Length()), centre, rotation, layers, hits);
    }

    /// <summary>The nearest first; a buffer that is too small holds the nearest.</summary>
    public static int RayCast(Vector3 from, Vector3 direction, float length, LayerMask layers, Span<RayHit> hits) =>
        SphereCast(from, 0, direction, length, layers, hits);

    public static bool RayCast(Vector3 from, Vector3 direction, float length, LayerMask layers, out RayHit nearest)
    {
        // The one place in the buffer is this variable itself. SphereCast keeps the nearest hit in
        // it, and a miss leaves the default.
        nearest = default;
        return SphereCast(from, 0, direction, length, layers, new Span<RayHit>(ref nearest)) > 0;
    }

    /// <summary>The nearest first. What the sphere touches at the start has the distance 0.</summary>
    public static int SphereCast(Vector3 from, float radius, Vector3 direction, float length, LayerMask layers, Span<RayHit> hits)
    {
        // Only the heading of the direction counts; the length alone says how far the cast goes.
        var way = direction.Normalised() * length;
        FindNear(BoxAround(from, from + way, radius), layers);
        var count = 0;
        foreach (var proxy in s_near)
        {
            var solid = (Solid)proxy;
            if (!Hits(solid, from, radius, way, out var share, out var normal))
                continue;
            // The share is the part of the way covered: 0.25 of a length of 10 is a distance of
            // 2.5. For a sphere the point is where its centre is then, not where it touches.
            var hit = new RayHit(solid.Collider, from + way * share, share * length, normal.ToNumerics());
            var place = count;
            // Sorts the hit in from the back. A full buffer of 2, 5 and 9 that gets a 4 becomes 2,
            // 4 and 5, and the 9 drops out.
            while (place > 0 && hits[place - 1].Distance > hit.Distance)
                place--;
            // Farther than all that a full buffer holds. An empty buffer ends here too, so the
            // count stays 0.
            if (place == hits.Length)
                continue;
            count = Math.Min(count + 1, hits.Length);
            hits[place..(count - 1)].CopyTo(hits[(place + 1)..]);
            hits[place] = hit;
        }
        return count;
    }

    private static bool Hits(Solid solid, Vector3 from, float radius, Vector3 way, out float nearest, out JVector normal)
    {
        (nearest, normal) = (float.MaxValue, default);
        // A destroyed collider stays in its tree until the next step or its own removal, so
        // questions in between must pass over it.
        if (solid.Collider.IsDestroyed)
            return false;
        var (start, ray) = (from.ToJitter(), way.ToJitter());
        foreach (var shape in solid.Shapes)
        {
            float share;
            JVector away;
            var isHit =
                radius > 0
                    ? Sweep(shape, solid, start, radius, ray, out share, out away)
                    : NarrowPhase.RayCast(shape, solid.Rotation, solid.Position, start, ray, out share, out away);
            // A share above 1 lies beyond the end of the way. Of several shapes the nearest
            // counts, so one solid gives one hit.
            if (isHit && share <= 1 && share < nearest)
                (nearest, normal) = (share, away);
        }
        return nearest <= 1;
    }

    /// <summary>
    /// Only the ball moves, and by the whole way, so the share is on the same scale as that of a
    /// ray.
    /// </summary>
    private static bool Sweep(
        RigidBodyShape shape,
        Solid solid,
        JVector from,
        float radius,
        JVector way,
        out float share,
        out JVector away
    ) =>
        NarrowPhase.Sweep(
            shape,
            SupportPrimitives.CreateSphere(Solid.Sized(radius)),
            solid.Rotation,
            JQuaternion.Identity,
            solid.Position,
            from,
            sweepA: JVector.Zero,
            sweepB: way,
            out _,
            out _,
            out away,
            out share
        );

    private static int Overlap<T>(
        in T shape,
        in JBoundingBox box,
        Vector3 centre,
        Quaternion rotation,
        LayerMask layers,
        Span<Collider> hits
    )
        where T : ISupportMappable
    {
        FindNear(box, layers);
        var count = 0;
        // Stops once the buffer is full. The hits come in the order of the trees, not by distance.
        for (var i = 0; i < s_near.Count && count < hits.Length; i++)
            if (Touches(shape, rotation.ToJitter(), centre.ToJitter(), (Solid)s_near[i]))
                hits[count++] = ((Solid)s_near[i]).Collider;
        return count;
    }

    private static bool Touches<T>(in T shape, in JQuaternion rotation, in JVector position, Solid other)
        where T : ISupportMappable
    {
        if (other.Collider.IsDestroyed)
            return false;
        foreach (var part in other.Shapes)
            if (NarrowPhase.Overlap(shape, part, rotation, other.Rotation, position, other.Position))
                return true;
        return false;
    }

    private static void FindNear(in JBoundingBox box, LayerMask layers)
    {
        // Candidates only: their roomy boxes meet this box, but their shapes may not, so each
        // caller tests further.
        s_near.Clear();
        for (var i = 0; i < s_layers.Length; i++)
            if (layers.Has(i))
                s_layers[i].Query(s_near, box);
    }

    /// <summary>
    /// From (0, 0, 0) to (5, 0, 0) with a reach of 1, the box runs from (-1, -1, -1) to (6, 1, 1).
    /// </summary>
    private static JBoundingBox BoxAround(Vector3 a, Vector3 b, float reach) =>
        new((Vector3.Min(a, b) - new Vector3(reach)).ToJitter(), (Vector3.Max(a, b) + new Vector3(reach)).ToJitter());

    internal static void Step(float seconds)
    {
        MoveLoose(seconds);
        // Backwards, because Remove fills the gap with the last solid, which has then had its turn
        // already.
        for (var i = s_solids.Count - 1; i >= 0; i--)
            if (s_solids[i].Collider.IsDestroyed)
                Remove(s_solids[i]); // it says goodbye itself only at the end of the frame
            else
                Follow(s_solids[i]);
        LookIntoTriggers();
    }

    /// <summary>The tree hears of it only when a collider leaves its roomy old box or gets another layer.</summary>
    private static void Follow(Solid solid)
    {
        if (solid.Layer != solid.Object.Layer)
        {
            // Must come before Enlist, which overwrites the layer that tells in which tree the
            // solid still is.
            s_layers[solid.Layer].RemoveProxy(solid);
            Enlist(solid);
        }
        else if (solid.Follow())
        {
            if (solid.TakeRoom())
                s_layers[solid.Layer].Update(solid);
            // The wall has to keep up with every move, even one that stays within the room and
            // does not concern the tree.
            solid.PlaceWall();
        }
    }

    private static void Enlist(Solid solid)
    {
        // The order matters: Follow makes the shapes and the tight box, TakeRoom widens it into
        // the one the tree files, and BuildWall needs both the shapes and the new layer.
        solid.Follow();
        solid.TakeRoom();
        solid.Layer = solid.Object.Layer;
        s_layers[solid.Layer].AddProxy(solid, active: false);
        BuildWall(solid);
    }

    internal static void Add(Solid solid)
    {
        solid.Index = s_solids.Count;
        s_solids.Add(solid);
        Enlist(solid);
        if (solid.Collider is Trigger)
            s_triggers.Add(solid);
    }

    internal static void Remove(Solid solid)
    {
        // Step may have removed a destroyed solid already; its own goodbye then finds -1 and does
        // nothing.
        if (solid.Index < 0)
            return;
        // The last solid takes the free place, so nothing else shifts: A, B, C without A becomes
        // C, B. If the solid is itself the last, this writes to its own index, so -1 is set only
        // afterwards.
        s_solids[^1].Index = solid.Index;
        s_solids[solid.Index] = s_solids[^1];
        s_solids.RemoveAt(s_solids.Count - 1);
        solid.Index = -1;
        s_layers[solid.Layer].RemoveProxy(solid);
        LeaveTriggers(solid);
        TakeDownWall(solid);
    }
}
