/*
 * Stands for one collider in the layer trees and holds its convex shapes, its place and its boxes.
 * Follow copies the place from the object and calls Resize when the scale or form has changed; the
 * tight Box comes out of that. TakeRoom then decides whether the tree needs a new roomy box, and
 * PlaceWall brings the static body along, so both belong after Follow. Physics owns the layer, the
 * index and the trigger stamps kept here. The conversions at the end pass vectors and rotations
 * between the two maths libraries.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.DataStructures;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Corvane.Engine;

/// <summary>A collider as the library sees it: one or more convex shapes that share a place.</summary>
internal sealed class Solid(Collider collider) : IDynamicTreeProxy, IUpdatableBoundingBox
{
    /// <summary>
    /// Lengths are kept between these two. Least is also the area that a piece of an outline must
    /// exceed to count.
    /// </summary>
    private const float Least = 0.001f;
    private const float Most = 1e6f;

    private RigidBodyShape[] _shapes = [];
    private Vector3 _scale;
    private int _seenMoves = -1;
    private bool _isShapeOld = true;

    public readonly Collider Collider = collider;
    public JVector Position;
    public JQuaternion Rotation;
    /// <summary>
    /// The layer whose tree holds it now. It may lag behind the layer of the object until the next
    /// step.
    /// </summary>
    public int Layer;
    /// <summary>
    /// Its place in the list of solids, or -1 while it is not in there.
    /// </summary>
    public int Index = -1;

    /// <summary>What stops loose bodies. Only some layers do.</summary>
    public RigidBody? Wall;

    // for triggers: who was inside at the last step
    public List<Solid> Inside = [];
    public int SeenBefore;
    public int SeenNow;

    public SceneObject Object => Collider.Object;
    public ReadOnlySpan<RigidBodyShape> Shapes => _shapes;
    /// <summary>
    /// Fits tightly around the shapes. Triggers search with it, while the tree files the roomy one.
    /// </summary>
    public JBoundingBox Box { get; private set; }

    /// <summary>With some room, above all ahead, so that the tree need not hear of every step.</summary>
    public JBoundingBox WorldBoundingBox { get; private set; }
    JVector IDynamicTreeProxy.Velocity => default;
    int IDynamicTreeProxy.NodePtr { get; set; }
    int IPartitionedSetIndex.SetIndex { get; set; } = -1;

    public void UpdateWorldBoundingBox(float seconds) { } // we place it ourselves

    /// <summary>
    /// Only marks the shapes as old; the next Follow rebuilds them. The moves are reset as well, or
    /// Follow would turn back early for an object that stands still.
    /// </summary>
    public void Reshape() => (_isShapeOld, _seenMoves) = (true, -1);

    /// <summary>Goes where its object is. False when it stands there already.</summary>
    public bool Follow()
    {
        var place = Object;
        if (_seenMoves == place.Moves)
            return false;
        // The centre goes through the whole transform, scale included. The shapes get rotation and
        // scale separately.
        Position = Vector3.Transform(Collider.Centre, place.World).ToJitter();
        Rotation = place.Rotation.ToJitter();
        _seenMoves = place.Moves;

        // A mirrored object has a negative scale, but sizes must be positive.
        var scale = Vector3.Abs(place.Scale);
        if (_isShapeOld || !IsClose(scale, _scale))
        {
            // Remembers the scale last applied, not the last one seen, so that slow growth adds up
            // until it counts.
            _scale = scale;
            Resize(_isShapeOld);
            _isShapeOld = false;
        }

        var box = JBoundingBox.SmallBox;
        foreach (var shape in _shapes)
        {
            shape.CalculateBoundingBox(Rotation, Position, out var part);
            box = JBoundingBox.CreateMerged(box, part);
        }
        Box = box;
        return true;
    }

    /// <summary>False while it is still within the room that it took before.</summary>
    public bool TakeRoom()
    {
        if (WorldBoundingBox.Contains(Box) == JBoundingBox.ContainmentType.Contains)
            return false;
        // A box from 0 to 1 on X that has come 1 from the old centre takes room from -0.2 to 3.2:
        // 0.2 on each side and twice the move ahead.
        var ahead = (Box.Center - WorldBoundingBox.Center).ToNumerics();
        var (least, most) = (Box.Min.ToNumerics() - new Vector3(0.2f), Box.Max.ToNumerics() + new Vector3(0.2f));
        if (ahead.LengthSquared() < 4) // a walk, no leap
            (least, most) = (Vector3.Min(least, least + ahead * 2), Vector3.Max(most, most + ahead * 2));
        WorldBoundingBox = new JBoundingBox(least.ToJitter(), most.ToJitter());
        return true;
    }

    public void PlaceWall()
    {
        if (Wall is null || (Wall.Position == Position && Wall.Orientation == Rotation))
            return; // placing it anew would wake what lies on it
        Wall.Position = Position;
        Wall.Orientation = Rotation;
    }

    /// <summary>
    /// Measures from the place of the last Follow. Without shapes it returns the point itself.
    /// </summary>
    public Vector3 ClosestPoint(Vector3 point)
    {
        var (nearest, least) = (point, float.MaxValue);
        foreach (var shape in _shapes)
        {
            var isOutside = NarrowPhase.Distance(
                SupportPrimitives.CreatePoint(),
                shape,
                JQuaternion.Identity,
                Rotation,
                point.ToJitter(),
                Position,
                out _,
                out var there,
                out _,
                out var distance
            );
            // A point inside any one of the shapes is its own nearest point, whatever the others
            // say.
            if (!isOutside)
                return point;
            if (distance < least)
                (nearest, least) = (there.ToNumerics(), distance);
        }
        return nearest;
    }

    /// <summary>Growing and shrinking reuses the shapes, since things swell and pulse all the time.</summary>
    private void Resize(bool isNew)
    {
        // The array is replaced only when new shapes are made. The comparison below thus tells
        // whether the wall still holds the same shapes, already resized, or must swap them.
        var before = _shapes;
        switch (Collider.Shape)
        {
            case Shape.Box:
                var size = Sized(Vector3.Abs(Collider.Size) * _scale).ToJitter();
                if (_shapes is [BoxShape box])
                    box.Size = size;
                else
                    _shapes = [new BoxShape(size)];
                break;
            case Shape.Sphere:
                // A ball cannot be stretched, so the largest scale wins: a radius of 0.5 at scale
                // (1, 2, 1) becomes 1.
                var radius = Sized(Collider.Radius * MathF.Max(_scale.X, MathF.Max(_scale.Y, _scale.Z)));
                if (_shapes is [SphereShape sphere])
                    sphere.Radius = radius;
                else
                    _shapes = [new SphereShape(radius)];
                break;
            case Shape.Capsule:
                radius = Sized(Collider.Radius * MathF.Max(_scale.X, _scale.Z));
                // The height includes both round ends: height 2 and radius 0.5 leave a straight
                // part of 1. If the ends use it all up, Least remains.
                var length = Sized(Collider.Height * _scale.Y - 2 * radius);
                if (_shapes is [CapsuleShape capsule])
                    (capsule.Radius, capsule.Length) = (radius, length);
                else
                    _shapes = [new CapsuleShape(radius, length)];
                break;
            default:
                // Clouds are costly to build, so a new scale alone only changes their
                // transformation. The cast below needs Reshape to have been called when the
                // collider took on this form.
                if (isNew)
                    _shapes = [.. Clouds().Select(static cloud => new TransformedShape(cloud, JMatrix.Identity))];
                foreach (var shape in _shapes)
                    ((TransformedShape)shape).Transformation = JMatrix.CreateScale(_scale.X, _scale.Y, _scale.Z);
                break;
        }
        if (Wall is null || before == _shapes)
            return;
        Wall.ClearShapes(MassInertiaUpdateMode.Preserve);
        Wall.AddShapes(_shapes, MassInertiaUpdateMode.Preserve);
    }

    private IEnumerable<CornerCloud> Clouds()
    {
        // The outline lies flat, its Y becoming Z, and the height is spread around the middle:
        // corner (1, 2) with height 3 gives (1, -1.5, 2) and (1, 1.5, 2).
        if (Collider.Shape == Shape.Outline)
            return Polygon
                .ToConvex(Collider.Outline)
                .Where(static piece => Polygon.Area(piece) > Least)
                .Select(piece => new CornerCloud([
                    .. piece.SelectMany(corner =>
                        (JVector[])[new(corner.X, -Collider.Height / 2, corner.Y), new(corner.X, Collider.Height / 2, corner.Y)]
                    ),
                ]));
        // Fewer than four points enclose no space. The solid then has no shapes and nothing can
        // hit it.
        return Object.Get<IHull>() is { HullPoints.Length: > 3 } model
            ? [new CornerCloud([.. ShapeHelper.SampleHull(MemoryMarshal.Cast<Vector3, JVector>(model.HullPoints), 3)])]
            : [];
    }

    /// <summary>The library refuses shapes without a size.</summary>
    public static float Sized(float length) => length > Least ? MathF.Min(length, Most) : Least;

    public static Vector3 Sized(Vector3 size) => new(Sized(size.X), Sized(size.Y), Sized(size.Z));

    private static bool IsClose(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) < 1e-8f;
}

/// <summary>
/// Reads the same bits as the other type, which works only while both keep their numbers in the
/// same order. BitCast checks the size, not the order.
/// </summary>
internal static class Conversions
{
    public static JVector ToJitter(this Vector3 v) => Unsafe.BitCast<Vector3, JVector>(v);

    public static JQuaternion ToJitter(this Quaternion q) => Unsafe.BitCast<Quaternion, JQuaternion>(q);

    public static Vector3 ToNumerics(this JVector v) => Unsafe.BitCast<JVector, Vector3>(v);

    public static Quaternion ToNumerics(this JQuaternion q) => Unsafe.BitCast<JQuaternion, Quaternion>(q);
}
