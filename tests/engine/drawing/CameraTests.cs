using System.Numerics;
using Corvane.Engine.Rendering;

namespace Corvane.Engine.Tests;

public sealed class CameraTests : IDisposable
{
    private readonly Stage _stage = new();
    private readonly Content _content = new();
    private readonly Camera _camera;

    public CameraTests()
    {
        _content.Write("Ball.model.xml", """<Model><Ball at="0 0 0" size="1 1 1" /><Anchor name="Top" joint="root" at="0 1 0" /></Model>""");
        _camera = NewCamera("camera");
    }

    public void Dispose()
    {
        _stage.Dispose();
        _content.Dispose();
    }

    private static Camera NewCamera(string name, int order = 0, ClearMode clear = ClearMode.Sky)
    {
        var place = new SceneObject(name) { Position = new Vector3(20_000, 10, 0) };
        place.LookAt(new Vector3(20_000, 0, 10));
        return (Camera)place.Add(new Camera { Order = order, Clear = clear });
    }

    [Theory]
    [InlineData(0, 0, 10, 360, 640)]
    [InlineData(3, 0, 10, 778, 640)]  // to the right
    [InlineData(0, 3, 10, 360, 988)]  // higher up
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
    [InlineData(0, 10, "Enemy", false)]    // on a layer that it leaves out
    public void Only_what_is_on_a_picture_counts_as_seen(float x, float z, string layer, bool isSeen)
    {
        _camera.Layers = LayerMask.Of("Default");
        var ball = (Model)new SceneObject("ball", layer: Layers.Find(layer)) { Position = new Vector3(20_000 + x, 0, z) }.Add(new Model { Path = "Ball" });
        _stage.Frame();
        Assert.Equal(isSeen, ball.IsSeen);
        Assert.Equal(isSeen, ball.Pose!.IsSeen);
    }

    [Theory]
    [InlineData(0, -6, 1)]   // before the subject
    [InlineData(0, 6, 0)]    // behind it
    [InlineData(1, -.5f, 1)] // with its eaves over it
    [InlineData(12, -6, 0)]  // beside
    [InlineData(9, -25, 1)]  // under the camera
    [InlineData(14, -24, 0)] // not so near that it fills the picture
    public void Scenery_gives_way_as_a_whole_to_the_subject_and_the_camera(float x, float z, float gone)
    {
        var house = (Model)new SceneObject("house") { Position = new Vector3(x, 0, z) }.Add(new Model { Path = "Ball", Height = 4 });
        var sight = new FreeSight(new Vector3(0, 0, -30), Vector3.Zero, Step: 1);
        house.GiveWay(sight);
        Assert.Equal(gone, house.Gone);
        house.GiveWay(sight with { Subject = null });
        Assert.Equal(0, house.Gone);
    }

    [Theory]
    [InlineData(0, -2, true)]   // before the subject
    [InlineData(0, 2, false)]   // behind it
    [InlineData(5, -2, false)]  // beside
    [InlineData(0, -9, false)]  // under the line of sight
    public void Nothing_grows_in_the_hole_that_a_ledge_opens_before_the_subject(float x, float z, bool isCutAway) =>
        Assert.Equal(isCutAway, new FreeSight(new Vector3(0, 20, -20), new Vector3(0, 1.5f, 0), Step: 1, Hole: 3.4f).IsCutAway(new Vector3(x, 2, z)));

    [Fact]
    public void A_camera_rests_while_a_later_one_begins_its_picture_anew()
    {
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
        _stage.Frame();
        _stage.Frame();
        Assert.True(Vector3.Distance(new Vector3(20_000, 3, 10), hat.Position) < .01f, $"{hat.Position}");
    }

    [Fact]
    public void What_hangs_on_an_anchor_gives_way_with_the_model()
    {
        var house = new SceneObject("house") { Position = new Vector3(0, 0, -6) };
        house.Add(new Model { Path = "Ball", Height = 4 });
        var flag = new SceneObject("flag", house);
        flag.Add(new Model { Path = "Ball", Height = .1f });
        flag.Add(new AtAnchor { Anchor = "Top" });
        var sight = new FreeSight(new Vector3(0, 0, -30), Vector3.Zero, Step: 1);
        foreach (var part in (SceneObject[])[house, flag])
            part.Get<Model>()!.GiveWay(sight);
        Assert.Equal(1, flag.Get<Model>()!.Gone);
    }

    [Fact]
    public void A_model_that_grows_takes_its_hull_along()
    {
        var ball = new SceneObject("ball");
        var model = (Model)ball.Add(new Model { Path = "Ball" });
        var hull = (Collider)ball.Add(new Collider { Shape = Shape.Mesh });
        Assert.Equal(1, hull.ClosestPoint(new Vector3(0, 9, 0)).Y, .01f);
        model.Height = 3;
        Assert.Equal(3, hull.ClosestPoint(new Vector3(0, 9, 0)).Y, .01f);
    }
}
