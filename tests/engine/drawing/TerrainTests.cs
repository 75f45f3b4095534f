/*
 * Builds terrain from zone text and checks three things made of it: the distances that say where
 * one can walk, the plants that grow on it and the mesh of the ground. Read turns a zone's text
 * into a Terrain, and s_pond is one such terrain that several tests read. Other tests change
 * Pond's text with Replace first, which works as long as the replaced text stands there to the
 * letter. In the distances to land, water and paths, values below zero lie inside.
 */
using System.Numerics;
using Corvane.Engine.Landscape;

namespace Corvane.Engine.Tests;

public class TerrainTests
{
    /// <summary>
    /// LandTests uses this zone as well and relies on its places, its ledge and the path that
    /// leaves the border at 25 and ends at 40.
    /// </summary>
    public const string Pond = """
        <Zone id="9" name="Pond" at="0 0" size="60 60">
          <Palette ground="#9BDD4E" accent="#F7D97A" sky="#5CB8F2" warm="#FF8A5C" dark="#7A5230" />
          <Mood sun="#FFFBEA" shade="#8C8EC2" haze="#C9ECF7" glow="#5CB8F2" reach="46 110" />
          <Border points="-25 -25  25 -25  25 25  -25 25" />
          <Ground>
            <Path width="6" points="0 -20  0 40" />
            <Water points="8 -4  16 -4  16 4  8 4" />
            <Ledge height="2" points="-16 -4  -8 -4  -8 4  -16 4" />
          </Ground>
          <Plants>
            <Plant model="Tree" every="4" path="2" room="2" />
            <Plant model="Tuft" every="2" on="ledge" />
          </Plants>
          <Places>
            <Place kind="Start" at="-4 -10" radius="4" />
            <Place kind="Group" name="101 Nibbet" at="4 -16" />
            <Place kind="Group" name="101 Nibbet" at="-12 0" turn="90" />
            <Place kind="Gate" name="10" at="0 28" />
            <Place kind="Bridge" at="12 0" radius="2" model="Log" />
          </Places>
        </Zone>
        """;

    private static readonly Terrain s_pond = Read(Pond);

    private static Terrain Read(string zone) => new(ZoneFile.Read(Node.Parse(zone)));

    /// <summary>
    /// Room above 0 means one can stand there. (15, 3) is 4.2 from the bridge's middle and so
    /// outside its radius of 2, while (12, 0) is that middle.
    /// </summary>
    [Theory]
    [InlineData(0, 0, true)]
    [InlineData(20, 0, true)]
    [InlineData(15, 3, false)] // water
    [InlineData(12, 0, true)] // bridge
    [InlineData(-12, 0, false)] // ledge
    [InlineData(14, 31, false)] // behind the border
    [InlineData(0, 31, true)] // the path opens it
    public void Only_open_ground_can_be_walked_on(float right, float up, bool canWalk) =>
        Assert.Equal(canWalk, s_pond.Room(new Vector2(right, up)) > 0);

    [Fact]
    public void Plants_keep_to_their_rules_and_grow_the_same_each_time()
    {
        var plants = Planting.Grow(s_pond)[0];

        Assert.Equal(plants, Planting.Grow(s_pond)[0]);
        Assert.Single(plants, plant => plant.Model == "Log");
        Assert.Contains(plants, plant => plant is { Model: "Tuft", At.Y: 2 });
        var trees = plants.Where(plant => plant.Model == "Tree").Select(plant => Plan.FromWorld(plant.At)).ToList();
        // Without a fair number of trees the rules below would hold for an empty list.
        Assert.True(trees.Count > 20);
        Assert.All(
            trees,
            tree =>
            {
                Assert.True(s_pond.At(s_pond.Path, tree) >= 2 && s_pond.Room(tree) > 0);
                // The start's radius of 4 and the tree's room of 2 make 6.
                Assert.True(Vector2.Distance(tree, new Vector2(-4, -10)) >= 6);
            }
        );
    }

    [Theory]
    [InlineData("Group", true)]
    [InlineData("Building", false)]
    [InlineData("Guest", false)]
    public void Only_what_players_look_for_keeps_its_view_free_of_trees(string kind, bool canBeHidden)
    {
        var zone = Pond.Replace("path=\"2\" room=\"2\"", "room=\"2\" tall=\"8\"", StringComparison.Ordinal)
            .Replace("<Places>", $"<Places><Place kind=\"{kind}\" at=\"18 14\" radius=\"3\" />", StringComparison.Ordinal);
        var plants = Planting.Grow(Read(zone))[0];

        // The box is as wide as the place, 18 - 3 to 18 + 3, and begins at its lower rim, 14 - 3 =
        // 11. Trees must really grow there for the Group. This shows that for the other kinds it
        // is the place that keeps them away.
        Assert.Equal(
            canBeHidden,
            plants.Any(static plant => plant.Model == "Tree" && Plan.FromWorld(plant.At) is { X: > 15 and < 21, Y: > 4 and < 11 })
        );
    }

    /// <summary>But flowers, which give way, may stand there.</summary>
    [Theory]
    [InlineData("0", false)]
    [InlineData(".5", true)]
    public void Nothing_stands_where_a_building_is_used(string sway, bool canStandThere)
    {
        // Trees stand close enough here for one to fall within 1.5 of (18, 10), just outside the
        // building's rim at 11, if it may. The model stays the same in both cases, so sway alone
        // decides.
        var zone = Pond.Replace("every=\"4\" path=\"2\" room=\"2\"", $"every=\"1\" room=\".2\" sway=\"{sway}\"", StringComparison.Ordinal)
            .Replace("<Places>", "<Places><Place kind=\"Building\" at=\"18 14\" radius=\"3\" />", StringComparison.Ordinal);
        var plants = Planting.Grow(Read(zone))[0];

        Assert.Equal(
            canStandThere,
            plants.Any(static plant => plant.Model == "Tree" && Vector2.Distance(Plan.FromWorld(plant.At), new Vector2(18, 10)) < 1.5f)
        );
    }

    [Fact]
    public void Where_two_lands_meet_no_pit_is_left()
    {
        static string Shore(int id, string at) =>
            Pond.Replace(
                "id=\"9\" name=\"Pond\" at=\"0 0\"",
                $"id=\"{id}\" name=\"Shore\" at=\"{at}\" land=\"3\"",
                StringComparison.Ordinal
            );
        var terrain = new Terrain(ZoneFile.Read(Node.Parse(Shore(1, "0 0"))), ZoneFile.Read(Node.Parse(Shore(2, "58 0"))));

        // The borders end at 25 and 58 - 25 = 33, so 29 is 4 from both, more than the 3 given as
        // land, and still has to count as land. (12, 34) is 9 beyond its own border and 9 from the
        // edge of the path, and stays outside.
        Assert.True(terrain.At(terrain.Land, new Vector2(29, 0)) < 0, "between both");
        Assert.True(terrain.At(terrain.Land, new Vector2(12, 34)) > 0, "far from the other");
    }

    [Fact]
    public void The_ground_has_no_holes()
    {
        var sheets = GroundMesh.Build(s_pond);
        var random = new Random(1);
        for (var i = 0; i < 2000; i++)
        {
            var point = new Vector2(random.NextSingle() - .5f, random.NextSingle() - .5f) * 60;
            // Points this close to the shore are left out, as the mesh follows the shoreline with
            // straight edges.
            if (MathF.Abs(s_pond.At(s_pond.Water, point)) < .2f)
                continue;
            var isLand = s_pond.At(s_pond.Water, point) > 0;
            // Works both ways: land without a triangle fails, and so does water with one. The
            // points reach to 30 on either side, beyond the border at 25.
            Assert.True(isLand == sheets.Any(sheet => Covers(sheet, Plan.ToWorld(point))), $"{point}");
        }

        static bool Covers(GroundSheet sheet, Vector3 point)
        {
            var corners = sheet.Corners;
            // Sheets count when they are tops that begin at height 0. The ledge's top at 2 does
            // not, so the ground must go on beneath the ledge. The length is tested before
            // corners[0], which an empty sheet does not have.
            for (var i = 0; i < corners.Length && sheet.Kind == GroundKind.Top && corners[0].At.Y == 0; i += 3)
                if (
                    Side(corners[i].At, corners[i + 1].At) <= 0
                    && Side(corners[i + 1].At, corners[i + 2].At) <= 0
                    && Side(corners[i + 2].At, corners[i].At) <= 0
                )
                    return true;
            return false;

            // Negative on one side of the line from a to b, seen from above, and 0 on it. A point
            // on a shared edge therefore counts as covered, and a triangle wound the other way
            // does not cover what is inside it.
            float Side(Vector3 a, Vector3 b) => (b.X - a.X) * (point.Z - a.Z) - (b.Z - a.Z) * (point.X - a.X);
        }
    }
}
