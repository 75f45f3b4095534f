/*
 * Turns one shape element of a model file into forms, each with the matrix that places it and its
 * dye. Read chooses by the element's kind: a limb or cone holds its own end points and gets no
 * matrix of its own, while the others are placed by 'turn' and 'at'. Eye and Mouth build several
 * layers from one element, in proportion to its size. Nothing is kept between calls; ModelReader
 * then repeats, mirrors or settles the forms around the returned point.
 */
using System.Numerics;
using Corvane.Engine.Shapes;

namespace Corvane.Engine.Models;

public readonly record struct PlacedForm(Form Form, Matrix4x4 Place, Dye Dye);

public static class FormReader
{
    // Keeps an eye's rim inside a round head.
    private const float Sunk = .22f;
    private const int FewestSides = 5; // or a simpler model is a thinner one, too

    private static readonly Dye s_white = Dye.Parse("#FFFFFF");
    private static readonly Dye s_pupil = Dye.Parse("#2A1A30");
    private static readonly Dye s_throat = Dye.Parse("#7A2038");
    private static readonly Dye s_tongue = Dye.Parse("#F2707E");

    /// <summary>The element's forms, and the point around which it grows.</summary>
    public static (PlacedForm[] Forms, Vector3 At) Read(Node node, Dye dye)
    {
        var sides = node.Whole("sides", 8);
        // In whole numbers: 8 sides become 6, and 6 become 4, which the floor lifts to 5. Five or
        // fewer stay as written.
        if (Graphics.Quality == Quality.Low && sides > FewestSides) // without a graphics card a triangle costs as much as many pixels
            sides = Math.Max(sides * 3 / 4, FewestSides);
        switch (node.Kind)
        {
            case "Limb":
                var (from, to) = (node.Vector("from"), node.Vector("to"));
                var (fromRadius, toRadius) = node.Pair("radius");
                return ([new(new Limb(from, to, fromRadius, toRadius, sides), Matrix4x4.Identity, dye)], from);
            case "Cone":
                var (foot, tip) = (node.Vector("at"), node.Vector("tip"));
                var radius = node.Number("radius", .1f);
                var cone = new Cone(foot, tip, radius, node.Number("top", 0), sides);
                return ([new(cone, Matrix4x4.Identity, dye)], foot);
        }

        var at = node.Vector("at");
        // Turned first and moved after, so 'turn' spins the shape around its own origin and does
        // not swing it around the model's.
        var place = Matrix4x4.CreateFromQuaternion(Angles.ToRotation(node.Vector("turn", Vector3.Zero))) * Matrix4x4.CreateTranslation(at);
        PlacedForm[] forms = node.Kind switch
        {
            "Ball" => [new(new Ball(node.Vector("size"), sides), place, dye)],
            "Dome" => [new(new Dome(node.Vector("size"), sides), place, dye)],
            "Box" => [new(new Box(node.Vector("size"), node.Number("bevel", .03f)), place, dye)],
            "Ring" => [new(new Ring(node.Number("radius", .5f), node.Number("thickness", .1f), sides), place, dye)],
            "Eye" => Eye(node, place, dye),
            "Mouth" => Mouth(node, place, sides),
            _ => throw node.Error("is unknown here"),
        };
        // For an eye this is the written point, not the sunken centre, so growing and settling
        // work from what the file says.
        return (forms, at);
    }

    /// <summary>White, pupil, a glint from the upper left, and a lid if the eye has a mood.</summary>
    private static PlacedForm[] Eye(Node node, Matrix4x4 place, Dye lid)
    {
        var size = node.Vector("size");
        var look = node.Vector("look", new Vector3(-.12f, 0, 0));
        // Read again with a default of 12, apart from the count that Read lowers. Then the pupil
        // gets 10 sides and the glint 6.
        var sides = (int)node.Number("sides", 12);
        // Stands before the place, so the eye sinks along its own z axis even when turned. A
        // size.X of .1 sinks it by .022.
        place = Matrix4x4.CreateTranslation(0, 0, -size.X * Sunk) * place;
        // Shifts are shares of the eye's size, so the layers keep their proportions at any size.
        // The growing z shifts bring the glint before the pupil.
        PlacedForm Layer(Dye dye, float scale, Vector3 shift, int round) =>
            new(new Dome(size * new Vector3(scale, scale, .5f), round), Matrix4x4.CreateTranslation(size * shift) * place, dye);

        PlacedForm[] eye =
        [
            new(new Dome(size, sides), place, s_white),
            Layer(s_pupil, .66f, new Vector3(look.X, look.Y, .62f), sides * 5 / 6),
            Layer(s_white, .24f, new Vector3(look.X - .14f, look.Y + .26f, .86f), sides / 2),
        ];
        // Only a missing 'lid' means no lid: a lid of 0 is drawn, but level.
        if (node.Find("lid") is null)
            return eye;
        // The tilt comes after the lift in the product below, so the lid swings around the eye's
        // centre instead of turning on the spot.
        var tilt = Matrix4x4.CreateRotationZ(float.DegreesToRadians(node.Number("lid", 0)));
        return
        [
            .. eye,
            new(
                new Ball(size * new Vector3(1.25f, .42f, 1.3f), 8),
                Matrix4x4.CreateTranslation(size * new Vector3(0, .86f, .1f)) * tilt * place,
                lid
            ),
        ];
    }

    /// <summary>The dark inside and a tongue.</summary>
    private static PlacedForm[] Mouth(Node node, Matrix4x4 place, int sides)
    {
        var size = node.Vector("size");
        return
        [
            new(new Ball(size, sides), place, s_throat),
            new(
                new Ball(size * new Vector3(.6f, .4f, .7f), sides),
                Matrix4x4.CreateTranslation(size * new Vector3(0, -.2f, .42f)) * place,
                s_tongue
            ),
        ];
    }
}
