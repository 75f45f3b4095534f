/*
 * Puts a Land with two hand-written zones on a stage, Pond around (0, 0) and Hill around (0, 60),
 * and checks what navigation, physics, placed things and colours make of them. The constructor
 * writes the zone files and then adds the Land that names them. Some tests write a further zone
 * derived from Hill and add a second Land to the same scene. Calls to SetOpen are followed by a
 * frame before paths are looked for again. Pond's text belongs to TerrainTests, so its numbers
 * count here too.
 */
using System.Numerics;
using Corvane.Engine.Landscape;

namespace Corvane.Engine.Tests;

public sealed class LandTests : IDisposable
{
    /// <summary>
    /// Points count from the zone's middle: the path from -40 to 0 runs from 20 to 60 in the world.
    /// It overlaps Pond's path, which ends at 40, and so spans the gap between the borders at 25
    /// and 35.
    /// </summary>
    private const string Hill = """
        <Zone id="10" name="Hill" at="0 60" size="60 60">
          <Palette ground="#9BDD4E" accent="#F7D97A" sky="#5CB8F2" warm="#FF8A5C" dark="#7A5230" />
          <Mood sun="#FFFBEA" shade="#8C8EC2" haze="#C9ECF7" glow="#5CB8F2" reach="46 110" />
          <Border points="-25 -25  25 -25  25 25  -25 25" />
          <Ground><Path width="6" points="0 -40  0 0" /></Ground>
        </Zone>
        """;

    private static readonly Vector3 s_below = Plan.ToWorld(new Vector2(0, 10));
    private static readonly Vector3 s_above = Plan.ToWorld(new Vector2(0, 55));

    private readonly Stage _stage = new();
    private readonly Content _content = new();
    private readonly Land _land;

    public LandTests()
    {
        _content.Write("World/Pond.zone.xml", TerrainTests.Pond);
        _content.Write("World/Hill.zone.xml", Hill);
        _land = (Land)new SceneObject("Land", layer: Layers.Find("Ground")).Add(new Land { Zones = "World/Pond World/Hill" });
    }

    public void Dispose()
    {
        _stage.Dispose();
        _content.Dispose();
    }

    [Fact]
    public void Nobody_finds_a_way_into_a_zone_that_sleeps()
    {
        var corners = new List<Vector3>();
        Assert.True(Engine.Navigation.FindPath(s_below, s_above, corners));

        _land.SetOpen(10, false);
        _stage.Frame();
        Assert.False(_land.IsOpen(10));
        Assert.False(Engine.Navigation.FindPath(s_below, s_above, corners));

        _land.SetOpen(10, true, 1.5f);
        _stage.Frame();
        Assert.True(Engine.Navigation.FindPath(s_below, s_above, corners));
    }

    [Fact]
    public void Nobody_walks_through_what_is_solid()
    {
        _content.Write("World/Statue.model.xml", "<Model solid=\"0 3 2\" />");
        _content.Write(
            "World/Square.zone.xml",
            Hill.Replace(
                "</Zone>",
                "<Places><Place kind=\"Landmark\" at=\"0 0\" model=\"Statue\" size=\"2\" /></Places></Zone>",
                StringComparison.Ordinal
            )
        );
        new SceneObject("Other").Add(new Land { Zones = "World/Square" });

        bool IsFree(float up) => Engine.Navigation.Nearest(Plan.ToWorld(new Vector2(0, up)), .1f) is not null;
        // The place itself is at 60 and free, while 50 and 58 are blocked: what is solid lies off
        // the place's middle, on the side of lower values.
        Assert.Equal([true, false, false, true, true], new[] { 48f, 50, 58, 60, 66 }.Select(IsFree)); // its front, towards the player
    }

    /// <summary>
    /// A border with a hair's bend, a sliver .001 high and a line without area: none of them may
    /// log an error.
    /// </summary>
    [Theory]
    [InlineData("-25 -25  0 -25.0001  25 -25  25 25  -25 25")]
    [InlineData("-25 -25  0 -25  25 -25  25 -24.999")]
    [InlineData("-25 0  0 0  25 0")]
    public void A_straight_border_is_a_border(string points)
    {
        // Hill's border must be spelt exactly so. Otherwise Replace changes nothing and the test
        // passes on the plain square.
        _content.Write("World/Straight.zone.xml", Hill.Replace("-25 -25  25 -25  25 25  -25 25", points, StringComparison.Ordinal));
        new SceneObject("Other", layer: Layers.Find("Ground")).Add(new Land { Zones = "World/Straight" });
        _stage.Play(.1);
        Complaints.None(_stage.Errors);
    }

    [Fact]
    public void A_ray_tells_the_zones_apart()
    {
        _stage.Play(.1);
        Assert.Equal(
            [9, 10, 0],
            new[] { new Vector2(0, 10), new Vector2(0, 55), new Vector2(0, -50) }.Select(point =>
            {
                Assert.True(
                    Engine.Physics.RayCast(Plan.ToWorld(point, 5), -Vector3.UnitY, 10, LayerMask.Of("Ground"), out var hit),
                    $"{point}"
                );
                // The ray must hit ground at (0, -50) as well, outside both borders. That collider
                // belongs to neither zone, so FirstOrDefault gives 0.
                return new[] { 9, 10 }.FirstOrDefault(zone => _land.GroundOf(zone).Contains(hit.Collider));
            })
        );
    }

    [Theory]
    [InlineData("Group 101", 1, 4, -16, 0, 225)]
    [InlineData("Group 101", 2, -12, 0, 2, 135)]
    [InlineData("Gate 10", 1, 0, 28, 0, 225)]
    public void Things_stand_at_the_places_of_their_zone(string place, int number, float right, float up, float height, float turn)
    {
        var thing = new SceneObject("thing");
        thing.Add(new AtPlace { Place = place, Number = number });

        Assert.True(Vector3.Distance(Plan.ToWorld(new Vector2(right, up), height), thing.Position) < .01f);
        // A turn may come back negative: -135 + 360 = 225. The place with turn="90" ends at 135,
        // which is 225 - 90.
        Assert.Equal(turn, (thing.Turn.Y + 360) % 360, .1f);
    }

    [Fact]
    public void Colours_come_back_from_the_gate_on()
    {
        var openness = new Openness(_land.Country!);
        openness.Set(1, false, 0);
        openness.Set(1, true, 1);
        // The zone counts as open as soon as Set returns, but its colour spreads with Go: after .3
        // it has come to 35, Hill's near border, and not to 80. After 1.3 it is there too.
        openness.Go(.3f);

        float At(float up) => openness.At(1, new Vector2(0, up));
        Assert.True(At(35) == 1 && At(80) == 0 && openness.IsOpen(1));
        openness.Go(1);
        Assert.Equal(1, At(80));
    }

    [Fact]
    public void One_that_goes_while_it_is_measured_fails_nothing()
    {
        // The Land is destroyed in the same call that adds it. Nothing is asserted: the test
        // passes if the two frames throw nothing.
        MainThread.Post(() => new SceneObject("Brief").Add(new Land { Zones = "World/Hill" }).Object.Destroy());
        _stage.Frame();
        _stage.Frame();
    }

    [Fact]
    public void One_without_its_files_is_told_once()
    {
        var land = (Land)new SceneObject("Land").Add(new Land { Zones = "World/Gone" });
        _stage.Play(.1);
        Assert.Equal(0, land.HeightAt(s_below));
        Assert.Single(_stage.Warnings, static line => line.Contains("Gone"));
    }

    [Fact]
    public void A_zone_without_one_of_its_colours_says_so() =>
        Assert.EndsWith(
            "<Palette> needs 'warm'",
            Assert.Throws<FormatException>(() => ZoneFile.Read(Node.Parse(Hill.Replace("warm=\"#FF8A5C\"", "")))).Message
        );
}
