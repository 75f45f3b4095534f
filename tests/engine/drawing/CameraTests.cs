/*
 * Checks where a Camera puts points on the screen, what it counts as seen, when scenery opens a
 * hole before the subject, and how anchors and hulls follow a Model. The constructor writes the
 * Ball model that most tests load by its path, then makes a camera that looks down at the field.
 * Tests of the hole need no picture: they call Open with s_sight and read Opened. Tests of seeing
 * and of anchors run frames first.
 */
using System.Numerics;
using Corvane.Engine.Rendering;

namespace Corvane.Engine.Tests;

public sealed class CameraTests : IDisposable
{
    /// <summary>
    /// The eye is 20 up and 20 towards negative z, the subject's middle 1.5 above the origin, so
    /// whatever hides the subject has a negative z. The line between them climbs 18.5 over 20: at z
    /// = -3 it is about 4.3 high. With a Step of 1, a single call of Open is enough to bring Opened
    /// to 0 or 1.
    /// </summary>
    private static readonly FreeSight s_sight = new(new Vector3(0, 20, -20), new Vector3(0, 1.5f, 0), Hole: 2.4f, Step: 1);

    private readonly Stage _stage = new();
    private readonly Content _content = new();
    private readonly Camera _camera;

    public CameraTests()
    {
        // The ball reaches up to 1, and so does its anchor, so a model's Height is also the height
        // at which both are expected later.
        _content.Write(
            "Ball.model.xml",
            """<Model><Ball at="0 0 0" size="1 1 1" /><Anchor name="Top" joint="root" at="0 1 0" /></Model>"""
        );
        _camera = NewCamera("camera");
    }

    public void Dispose()
    {
        _stage.Dispose();
        _content.Dispose();
    }

    private static Camera NewCamera(string name, int order = 0, ClearMode clear = ClearMode.Sky)
    {
        // The camera stands at x = 20000, 10 above the ground, and looks down at 45 degrees. The
        // tests add their own x to that number.
        var place = new SceneObject(name) { Position = new Vector3(20_000, 10, 0) };
        place.LookAt(new Vector3(20_000, 0, 10));
        return (Camera)place.Add(new Camera { Order = order, Clear = clear });
    }

    /// <summary>
    /// The point looked at lands in the middle, at 360 and 640. It is 14.1 away, and 3 to the right
    /// make 418 on the screen. A point 3 higher is only 12.0 deep and 2.1 above the line of sight,
    /// which makes 348 and so 988: the second number grows upwards.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 10, 360, 640)]
    [InlineData(3, 0, 10, 778, 640)] // to the right
    [InlineData(0, 3, 10, 360, 988)] // higher up
    public void Points_of_the_field_lie_on_the_screen(float x, float y, float z, float right, float up)
    {
        var world = new Vector3(20_000 + x, y, z);
        var point = _camera.ToScreen(world);
        Assert.True(MathF.Abs(point.X - right) < 2 && MathF.Abs(point.Y - up) < 2, $"{point}");
    }

    [Fact]
    public void Behind_the_camera_is_told_by_a_negative_distance() => Assert.True(_camera.ToScreen(new Vector3(20_000, 20, -10)).Z < 0);

    [Theory]
    [InlineData(0, 10, "Default", true)]
    [InlineData(0, -30, "Default", false)] // behind
    [InlineData(40, 10, "Default", false)] // beside
    [InlineData(0, 10, "Enemy", false)] // on a layer that it leaves out
    public void Only_what_is_on_a_picture_counts_as_seen(float x, float z, string layer, bool isSeen)
    {
        _camera.Layers = LayerMask.Of("Default");
        var ball = (Model)
            new SceneObject("ball", layer: Layers.Find(layer)) { Position = new Vector3(20_000 + x, 0, z) }.Add(
                new Model { Path = "Ball" }
            );
        // The camera's layers and the ball's place must be set before this frame, since IsSeen is
        // read right after it.
        _stage.Frame();
        Assert.Equal(isSeen, ball.IsSeen);
        Assert.Equal(isSeen, ball.Pose!.IsSeen);
    }

    /// <summary>
    /// At z = -7.5 the line of sight is about 8.4 high, more than twice the house's height of 4, so
    /// there is nothing to open. A height of 1.4 stays below the subject's middle at 1.5.
    /// </summary>
    [Theory]
    [InlineData(0, -3, 4, 1)] // before the subject
    [InlineData(0, 5, 4, 0)] // behind it
    [InlineData(4.5f, -3, 4, 0)] // beside
    [InlineData(0, -7.5f, 4, 0)] // too far before it: one looks over the roof
    [InlineData(0, -1, 1.4f, 0)] // no higher than its middle
    public void Scenery_has_a_hole_while_it_hides_the_subject(float x, float z, float height, float opened)
    {
        var house = (Model)new SceneObject("house") { Position = new Vector3(x, 0, z) }.Add(new Model { Path = "Ball", Height = height });
        house.Open(s_sight);
        Assert.Equal(opened, house.Opened);
        // Without a subject the hole closes, whatever it was before.
        house.Open(s_sight with { Subject = null });
        Assert.Equal(0, house.Opened);
    }

    [Fact]
    public void A_hole_stays_open_until_the_subject_is_well_past()
    {
        var house = (Model)new SceneObject("house") { Position = new Vector3(0, 0, -3) }.Add(new Model { Path = "Ball", Height = 4 });
        // The order matters: 4.5 keeps an open hole open, but does not open one again after it has
        // closed at 6.
        foreach (var (x, opened) in new[] { (0, 1), (4.5f, 1), (6, 0), (4.5f, 0) })
        {
            house.Object.Position = new Vector3(x, 0, -3);
            house.Open(s_sight);
            Assert.Equal(opened, house.Opened);
        }
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(-1, 0)] // as if it were turned the other way
    public void A_turned_wall_hides_whoever_stands_behind_its_end(float turn, float opened)
    {
        _content.Write("Wall.model.xml", """<Model><Ball at="0 0 0" size="4 4 .1" /></Model>""");
        // Turned by 45 degrees, the wall crosses x = 0 at z = -0.5 for a turn of 1, just before
        // the subject, and at z = 3.5 for -1, behind it. If the rotation were applied the wrong
        // way round, the second wall would cross at -0.5 and open.
        var wall = new SceneObject("wall")
        {
            Position = new Vector3(2, 0, -2 * turn - .5f),
            Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 4),
        };
        var model = (Model)wall.Add(new Model { Path = "Wall" });
        model.Open(s_sight);
        Assert.Equal(opened, model.Opened);
    }

    [Theory]
    [InlineData(0, -2, true)] // before the subject
    [InlineData(0, 2, false)] // behind it
    [InlineData(5, -2, false)] // beside
    [InlineData(0, -9, false)] // under the line of sight
    public void Nothing_grows_in_the_hole_that_a_ledge_opens_before_the_subject(float x, float z, bool isCutAway) =>
        Assert.Equal(isCutAway, s_sight.IsCutAway(new Vector3(x, 2, z)));

    [Fact]
    public void A_camera_rests_while_a_later_one_begins_its_picture_anew()
    {
        // Clearing only the depth keeps the picture below, so both cameras film. The cutscene
        // clears with the sky and has the highest order, so the others rest until it is switched
        // off.
        var over = NewCamera("over", order: 1, ClearMode.Depth);
        Assert.True(Field.IsFilming(_camera) && Field.IsFilming(over));

        var cutscene = NewCamera("cutscene", order: 10);
        Assert.False(Field.IsFilming(_camera) || Field.IsFilming(over));

        cutscene.Object.SetActive(false);
        Assert.True(Field.IsFilming(_camera));
    }

    [Fact]
    public void What_hangs_on_an_anchor_follows_the_model()
    {
        var ball = new SceneObject("ball");
        ball.Add(new Model { Path = "Ball", Height = 3 });
        var hat = new SceneObject("hat", ball);
        hat.Add(new AtAnchor { Anchor = "Top" });
        ball.Position = new Vector3(20_000, 0, 10);
        // Two frames pass before the look, so the hat need not have caught up with the moved ball
        // after the first.
        _stage.Frame();
        _stage.Frame();
        Assert.True(Vector3.Distance(new Vector3(20_000, 3, 10), hat.Position) < .01f, $"{hat.Position}");
    }

    [Fact]
    public void What_hangs_on_an_anchor_has_the_hole_of_the_model()
    {
        var house = new SceneObject("house") { Position = new Vector3(0, 0, -3) };
        house.Add(new Model { Path = "Ball", Height = 4 });
        var flag = new SceneObject("flag", house);
        flag.Add(new Model { Path = "Ball", Height = .1f });
        flag.Add(new AtAnchor { Anchor = "Top" });
        // The house is opened before the flag. At a height of 0.1 the flag is lower than the
        // subject's middle and would stay closed by itself, so its 1 must come from the house.
        foreach (var part in (SceneObject[])[house, flag])
            part.Get<Model>()!.Open(s_sight);
        Assert.Equal(1, flag.Get<Model>()!.Opened);
    }

    [Fact]
    public void A_model_that_grows_takes_its_hull_along()
    {
        var ball = new SceneObject("ball");
        var model = (Model)ball.Add(new Model { Path = "Ball" });
        var hull = (Collider)ball.Add(new Collider { Shape = Shape.Mesh });
        Assert.Equal(1, hull.ClosestPoint(new Vector3(0, 9, 0)).Y, .01f);
        // The hull is asked again without a frame in between, so the new height must count at
        // once. The nearest point to one high above is the ball's top.
        model.Height = 3;
        Assert.Equal(3, hull.ClosestPoint(new Vector3(0, 9, 0)).Y, .01f);
    }
}
