/*
 * Checks what the physics queries answer about colliders on chosen layers: overlaps with spheres
 * and boxes, ray casts and sphere casts. Add puts a collider on a new object, then a test asks
 * Engine.Physics and compares the returned count with its expectation, and for casts also what was
 * written into the buffer. xUnit makes a new instance for each test case, so a case begins with
 * its own stage and an unused buffer, and Dispose ends the stage afterwards.
 */
using System.Numerics;
using static Corvane.Engine.Tests.Physics.TriggerTests;

namespace Corvane.Engine.Tests.Physics;

public sealed class QueryTests : IDisposable
{
    private static readonly LayerMask Walls = LayerMask.Of("Wall");

    private readonly Stage _stage = new();
    /// <summary>
    /// Eight places are more than any test here puts on the stage, so a count is cut short only
    /// where a test passes a slice.
    /// </summary>
    private readonly Collider[] _found = new Collider[8];

    public void Dispose() => _stage.Dispose();

    /// <summary>
    /// The name carries the x coordinate so that a test can tell which object was hit: the one at
    /// (12, 0, 0) is called "at 12".
    /// </summary>
    private static SceneObject Add(Collider collider, Vector3 position = default, Vector3 turn = default, string layer = "Wall")
    {
        var thing = Thing($"at {position.X}", layer, position);
        thing.LocalTurn = turn;
        thing.Add(collider);
        return thing;
    }

    /// <summary>
    /// Points just inside and just outside, chosen so that a bounding box would give wrong answers.
    /// (1.5, 0, 1.5) is within the cube around the sphere of radius 2, but about 2.12 from its
    /// centre. (0.8, 2.9, 0) is about 1.2 from the middle of the capsule's cap at y = 2, whose
    /// radius is 1.
    /// </summary>
    public static TheoryData<string, Collider, Vector3, bool> Points =>
        new()
        {
            {
                "box",
                new Collider { Size = new(2, 2, 6) },
                new(0.9f, 0, 2.9f),
                true
            },
            {
                "beside the box",
                new Collider { Size = new(2, 2, 6) },
                new(2.9f, 0, 0.9f),
                false
            },
            {
                "off its middle",
                new Collider { Size = new(2), Centre = new(0, 5, 0) },
                new(0, 5.9f, 0),
                true
            },
            {
                "sphere",
                new Collider { Shape = Shape.Sphere, Radius = 2 },
                new(1.3f, 0, 1.3f),
                true
            },
            {
                "corner of the sphere",
                new Collider { Shape = Shape.Sphere, Radius = 2 },
                new(1.5f, 0, 1.5f),
                false
            },
            {
                "top of a capsule",
                new Collider
                {
                    Shape = Shape.Capsule,
                    Radius = 1,
                    Height = 6,
                },
                new(0, 2.9f, 0),
                true
            },
            {
                "above the capsule",
                new Collider
                {
                    Shape = Shape.Capsule,
                    Radius = 1,
                    Height = 6,
                },
                new(0.8f, 2.9f, 0),
                false
            },
            { "arm of a horseshoe", Horseshoe(), new(-2.5f, 0, 2), true },
            { "hollow of the horseshoe", Horseshoe(), new(0, 0, 2), false },
            { "bow of the horseshoe", Horseshoe(), new(0, 0.9f, -2.5f), true },
            { "above the horseshoe", Horseshoe(), new(0, 1.2f, -2.5f), false },
        };

    /// <summary>
    /// The outline lies in x and z, and Height spreads evenly around y = 0, so 0.9 is inside and
    /// 1.2 above. A convex hull would fill the hollow at (0, 0, 2). Each call makes a new collider,
    /// because each row attaches its own to an object.
    /// </summary>
    private static Collider Horseshoe() =>
        new()
        {
            Shape = Shape.Outline,
            Height = 2,
            Outline = [new(-3, -3), new(3, -3), new(3, 3), new(2, 3), new(2, -2), new(-2, -2), new(-2, 3), new(-3, 3)],
        };

    [Theory, MemberData(nameof(Points))]
    public void Shapes_are_where_one_sees_them(string what, Collider collider, Vector3 point, bool isInside)
    {
        var thing = Add(collider);
        // A radius of 0.01 makes the sphere almost a point; the rows keep about 0.1 or more away
        // from a surface, so it cannot tip the answer.
        Assert.True(Engine.Physics.OverlapSphere(point, 0.01f, Walls, _found) == (isInside ? 1 : 0), what);
        // A point inside comes back unchanged, so exact equality is what tells inside from
        // outside.
        Assert.Equal(isInside, collider.ClosestPoint(point) == point);

        // the same with all of it turned, moved and grown
        (thing.Position, thing.Turn, thing.LocalScale) = (new(100, 2, 0), new(0, 90, 0), new(2));
        Loop.Frame(0.021f);
        // The point goes through the same move, turn and growth as the shape, so the expected
        // answer stays the same.
        var there = thing.ToWorld(point);
        Assert.True(Engine.Physics.OverlapSphere(there, 0.01f, Walls, _found) == (isInside ? 1 : 0), what + ", moved");
    }

    [Fact]
    public void Overlaps_ask_only_their_layers_and_stop_when_the_buffer_is_full()
    {
        for (var i = 0; i < 6; i++)
            Add(new Collider(), new(i, 0, 0));
        Add(new Collider(), layer: "Enemy");
        // Six walls stand at x = 0 to 5 and one enemy at the origin, all within 50: the mask alone
        // makes the difference between 6 here and 7 below.
        Assert.Equal(6, Engine.Physics.OverlapSphere(default, 50, Walls, _found));
        // The count is what was written, not what was there: 2 of 6.
        Assert.Equal(2, Engine.Physics.OverlapSphere(default, 50, Walls, _found.AsSpan(0, 2)));
        Assert.Equal(7, Engine.Physics.OverlapSphere(default, 50, LayerMask.All, _found));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(-1)]
    [InlineData(float.NaN)]
    [InlineData(float.PositiveInfinity)]
    public void An_impossible_number_hurts_nobody_for_long(float number)
    {
        var thing = Add(new Collider());
        var hits = new RayHit[1];
        // The answers to these three queries are not checked, for they need only return without
        // throwing.
        Engine.Physics.OverlapSphere(default, number, Walls, _found);
        Engine.Physics.OverlapBox(default, new(number), Quaternion.Identity, Walls, _found);
        Engine.Physics.SphereCast(new(0, 5, 0), number, new(0, -1, 0), 10, Walls, hits);
        (thing.Position, thing.LocalScale) = (new(number), new(number));
        // Steps run with the broken pose and then with a good one, so the last query shows whether
        // a NaN or an infinity has stayed behind in the physics.
        _stage.Play(0.1);
        (thing.Position, thing.LocalScale) = (default, Vector3.One);
        _stage.Play(0.1);
        // Radius 0 still asks about the point itself, which lies inside the collider.
        Assert.Equal(1, Engine.Physics.OverlapSphere(default, 0, Walls, _found));
    }

    [Fact]
    public void A_lane_reaches_only_what_lies_along_it()
    {
        Add(new Collider(), new(4, 0, 4));
        // The box is 12 long in z and 0.6 wide. Turned by 45 degrees about y, it runs from (2, 0,
        // 2) through (4, 0, 4); turned the other way, it passes that collider about 2.8 to the
        // side.
        var (half, middle) = (new Vector3(0.3f, 1, 6), new Vector3(2, 0, 2));
        Assert.Equal(1, Engine.Physics.OverlapBox(middle, half, Angles.ToRotation(new(0, 45, 0)), Walls, _found));
        Assert.Equal(0, Engine.Physics.OverlapBox(middle, half, Angles.ToRotation(new(0, -45, 0)), Walls, _found));
    }

    [Fact]
    public void Casts_give_the_nearest_first_and_keep_them_in_a_small_buffer()
    {
        // Added out of order, so that a sorted answer cannot come from the order of adding. The
        // colliders are 1 wide, hence a hit 0.5 before each centre: 2.5, 5.5, 8.5 and 11.5.
        foreach (var x in (float[])[9, 3, 12, 6])
            Add(new Collider(), new(x, 0, 0));
        var hits = new RayHit[8];
        // The direction has length 5, yet distances and range are in world units.
        Assert.Equal(4, Engine.Physics.RayCast(default, new(5, 0, 0), 20, Walls, hits));
        Assert.Equal([2.5f, 5.5f, 8.5f, 11.5f], hits[..4].Select(hit => MathF.Round(hit.Distance, 3)));
        Assert.Equal(-1, hits[0].Normal.X, 3);
        // With room for two, the nearest two must stay, although the object at 9 was added first.
        Assert.Equal(2, Engine.Physics.RayCast(default, Vector3.UnitX, 20, Walls, hits.AsSpan(0, 2)));
        Assert.Equal(5.5f, hits[1].Distance, 3);
        // The range ends at 5, before the second face at 5.5.
        Assert.Equal(1, Engine.Physics.RayCast(default, Vector3.UnitX, 5, Walls, hits));
        Assert.True(Engine.Physics.RayCast(new(20, 0, 0), -Vector3.UnitX, 20, Walls, out var nearest));
        Assert.Equal("at 12", nearest.Collider.Name);
        Assert.Equal(12.5f, nearest.Point.X, 3);
        Assert.False(Engine.Physics.RayCast(new(0, 0.8f, 0), Vector3.UnitX, 20, Walls, out _));
        Assert.Equal(4, Engine.Physics.SphereCast(new(0, 0.8f, 0), 0.5f, Vector3.UnitX, 20, Walls, hits));
        // The sphere's centre runs 0.3 above the top edge at y = 0.5. With radius 0.5 it touches
        // that edge 0.4 before the face (0.3² + 0.4² = 0.5²), so at 2.5 - 0.4 = 2.1.
        Assert.Equal(2.1f, hits[0].Distance, 1);
        // A cast that begins inside a collider reports it at distance 0.
        Assert.Equal(1, Engine.Physics.SphereCast(new(3, 0, 0), 0.5f, Vector3.UnitX, 1, Walls, hits));
        Assert.Equal(0, hits[0].Distance);
    }
}
