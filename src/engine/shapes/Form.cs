/*
 * Describes solids in two ways: Distance lets a SoftBody melt or cut them, and Build writes them
 * into a Surface as a mesh of their own. Each form stays in its own space until Piece carries it
 * into a model. Box lays its points and faces itself, while the other forms hand a profile to
 * Surface.Lathe. The two descriptions agree only roughly, so a change of shape concerns Distance,
 * Build and Bounds together.
 */
using System.Numerics;

namespace Corvane.Engine.Shapes;

/// <summary>A solid that can stand alone as a small mesh or melt into others through its distance.</summary>
public abstract record Form
{
    /// <summary>
    /// Has to hold the whole shape: SurfaceNet lays its grid by these boxes, so what sticks out may
    /// be cut off.
    /// </summary>
    public abstract Bounds Bounds { get; }

    /// <summary>From a point to the surface, negative inside.</summary>
    public abstract float Distance(Vector3 point);

    public abstract void Build(Surface surface);
}

public sealed record Ball(Vector3 Size, int Sides) : Form
{
    public override Bounds Bounds => Bounds.Around(Vector3.Zero, Size);

    // Exact only on the surface, which is enough for smooth seams.
    public override float Distance(Vector3 point)
    {
        // The scaled length, 1 on the surface, is divided by its steepness to get back to real
        // lengths. With Size 2 all round and a point 3 away, near is 1.5, steep .75 and the result
        // 1.5 * .5 / .75 = 1.
        var near = (point / Size).Length();
        var steep = (point / (Size * Size)).Length();
        // At the centre both lengths are 0 and the division would give NaN.
        return steep < 1e-6f ? -MathF.Min(Size.X, MathF.Min(Size.Y, Size.Z)) : near * (near - 1) / steep;
    }

    public override void Build(Surface surface)
    {
        var rings = Math.Max(3, Sides / 2);
        var profile = new Vector2[rings + 1];
        for (var i = 0; i <= rings; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * i / rings);
            // On a unit circle a point is its own normal, so one array serves as both; Lathe
            // corrects the normals for an uneven Size.
            profile[i] = new Vector2(sin, -cos);
        }
        surface.Lathe(profile, profile, Sides, Matrix4x4.CreateScale(Size));
    }
}

/// <summary>A rounded tube that may grow thinner: tails, legs, arms, branches.</summary>
public sealed record Limb(Vector3 From, Vector3 To, float FromRadius, float ToRadius, int Sides) : Form
{
    public override Bounds Bounds => Bounds.Around(From, new Vector3(FromRadius)).With(Bounds.Around(To, new Vector3(ToRadius)));

    public override float Distance(Vector3 point)
    {
        var axis = To - From;
        // The clamp rounds the ends, as beyond them From or To itself is nearest. From (0, 0, 0)
        // to (0, 2, 0) with radii .4 and .2, the point (1, 1, 0) gets along = .5 and 1 - .3 = .7.
        var along = Math.Clamp(Vector3.Dot(point - From, axis) / axis.LengthSquared(), 0, 1);
        return (point - From - axis * along).Length() - float.Lerp(FromRadius, ToRadius, along);
    }

    public override void Build(Surface surface)
    {
        var length = (To - From).Length();
        // Upright does not scale, so the profile is in real lengths from From. It begins and ends
        // on the axis, which closes both caps.
        surface.Lathe(
            [
                new(0, -FromRadius),
                new(FromRadius * .8f, -FromRadius * .55f),
                new(FromRadius, 0),
                new(ToRadius, length),
                new(ToRadius * .8f, length + ToRadius * .55f),
                new(0, length + ToRadius),
            ],
            [new(0, -1), new(.8f, -.6f), new(1, 0), new(1, 0), new(.8f, .6f), new(0, 1)],
            Sides,
            Surface.Upright(From, To)
        );
    }
}

/// <summary>A cone, a cut cone or, with equal radii, a cylinder.</summary>
public sealed record Cone(Vector3 At, Vector3 Tip, float Radius, float TipRadius, int Sides) : Form
{
    public override Bounds Bounds => Bounds.Around(At, new Vector3(Radius)).With(Bounds.Around(Tip, new Vector3(TipRadius)));

    public override float Distance(Vector3 point)
    {
        var axis = Tip - At;
        var length = axis.Length();
        var height = Vector3.Dot(point - At, axis) / length;
        // Near the axis rounding can bring the difference below 0, whose root would be NaN.
        var across = MathF.Sqrt(MathF.Max(0, (point - At).LengthSquared() - height * height));
        var slope = (Radius - TipRadius) / length;
        // Slope is the radius lost per unit of height; the root turns the gap across the axis into
        // one square to the slanted side.
        var side = (across - Radius + slope * height) / MathF.Sqrt(1 + slope * slope);
        return MathF.Max(side, MathF.Max(-height, height - length));
    }

    public override void Build(Surface surface)
    {
        var length = (Tip - At).Length();
        var side = Vector2.Normalize(new Vector2(length, Radius - TipRadius));
        var place = Surface.Upright(At, Tip);
        // Side and ends are lathed apart, so the rim has separate points with separate normals and
        // stays a sharp edge.
        surface.Lathe([new(Radius, 0), new(TipRadius, length)], [side, side], Sides, place);
        surface.Lathe([new(0, 0), new(Radius, 0)], [new(0, -1), new(0, -1)], Sides, place);
        if (TipRadius > 0)
            surface.Lathe([new(TipRadius, length), new(0, length)], [new(0, 1), new(0, 1)], Sides, place);
    }
}

/// <summary>A box with bevelled edges; <c>Size</c> is half its width, height and depth.</summary>
public sealed record Box(Vector3 Size, float Bevel) : Form
{
    public override Bounds Bounds => Bounds.Around(Vector3.Zero, Size);

    public override float Distance(Vector3 point)
    {
        // Measures from a box smaller by Bevel, which is taken off again at the end and so rounds
        // the edges. Size 1 and Bevel .1 give 1.1 - .1 = 1 at (2, 0, 0).
        var outside = Vector3.Abs(point) - Size + new Vector3(Bevel);
        var inside = MathF.Min(0, MathF.Max(outside.X, MathF.Max(outside.Y, outside.Z)));
        return Vector3.Max(outside, Vector3.Zero).Length() + inside - Bevel;
    }

    public override void Build(Surface surface)
    {
        // Each corner has one point on each of its three faces.
        var first = surface.Count;
        for (var corner = 0; corner < 8; corner++)
        {
            // Bits 0, 1 and 2 choose the side on x, y and z: corner 5 gives (1, -1, 1).
            var side = new Vector3((corner & 1) * 2 - 1, (corner & 2) - 1, (corner & 4) / 2 - 1);
            for (var axis = 0; axis < 3; axis++)
            {
                var normal = Vector3.Zero;
                normal[axis] = side[axis];
                surface.Point(side * (Size - new Vector3(Bevel)) + normal * Bevel, normal);
            }
        }

        int At(int corner, int axis) => first + corner * 3 + axis;
        for (var axis = 0; axis < 3; axis++)
        {
            int one = 1 << axis;
            int two = 1 << (axis + 1) % 3;
            int three = 1 << (axis + 2) % 3;
            int second = (axis + 1) % 3;
            int third = (axis + 2) % 3;
            for (var end = 0; end <= one; end += one)
                surface.Quad(At(end, axis), At(end + two, axis), At(end + two + three, axis), At(end + three, axis));
            for (var edge = 0; edge < 4; edge++)
            {
                // The four edges along this axis start at corners without its bit, and each strip
                // joins the two faces that meet there. With Bevel 0 the strips have no area and
                // Triangle drops them.
                var start = (edge & 1) * two + (edge >> 1) * three;
                surface.Quad(At(start, second), At(start, third), At(start + one, third), At(start + one, second));
            }
        }
        for (var corner = 0; corner < 8; corner++)
            surface.Triangle(At(corner, 0), At(corner, 1), At(corner, 2));
    }
}

/// <summary>A ring around the y axis: wheels, collars, hat brims.</summary>
public sealed record Ring(float Radius, float Thickness, int Sides) : Form
{
    public override Bounds Bounds => Bounds.Around(Vector3.Zero, new Vector3(Radius + Thickness, Thickness, Radius + Thickness));

    public override float Distance(Vector3 point)
    {
        var across = new Vector2(point.X, point.Z).Length() - Radius;
        return new Vector2(across, point.Y).Length() - Thickness;
    }

    public override void Build(Surface surface)
    {
        const int Edges = 6;
        // The first point comes again at the end, because Lathe joins only neighbours in a profile
        // and would leave the tube open.
        var profile = new Vector2[Edges + 1];
        var normals = new Vector2[Edges + 1];
        for (var i = 0; i <= Edges; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / Edges);
            normals[i] = new Vector2(cos, sin);
            profile[i] = new Vector2(Radius, 0) + normals[i] * Thickness;
        }
        surface.Lathe(profile, normals, Sides, Matrix4x4.Identity);
    }
}

/// <summary>Half a ball that bulges forward, without a back: eyes, buttons, lamps.</summary>
public sealed record Dome(Vector3 Size, int Sides) : Form
{
    public override Bounds Bounds => Bounds.Around(Vector3.Zero, Size);

    /// <summary>
    /// Counts the missing half as solid, so a dome in a soft body acts as a whole ball.
    /// </summary>
    public override float Distance(Vector3 point) => new Ball(Size, Sides).Distance(point);

    public override void Build(Surface surface)
    {
        Vector2[] profile = [new(1, 0), new(.8f, .6f), new(0, 1)];
        // The turn brings the profile's height from y to z and comes before the scale, so Size.Z
        // is how far the dome bulges.
        surface.Lathe(profile, profile, Sides, Matrix4x4.CreateRotationX(MathF.PI / 2) * Matrix4x4.CreateScale(Size));
    }
}
