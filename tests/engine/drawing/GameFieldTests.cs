/*
 * Reads the game's own models and chapters and looks for mistakes that show only when they are
 * built and walked on. CountryOf builds a chapter's land from the zones named in its file, and
 * Walk floods it from the start to find the cells that the hero can reach. The tests of places and
 * of plants compare their finds with those cells, while the test of gaps measures the free room on
 * a grid. The base class points Assets.Folder at the game's content, on which Assets.Load depends.
 */
using System.Numerics;
using System.Text.RegularExpressions;
using Corvane.Engine.Landscape;
using Corvane.Engine.Models;

namespace Corvane.Engine.Tests;

/// <summary>Mistakes in the game's own creatures and zones that a mere look at each file does not show.</summary>
public sealed class GameFieldTests : GameContentFixture
{
    private static Node Read(string file) => Node.Read(new MemoryStream(File.ReadAllBytes(file)), Path.GetFileName(file));

    [Fact]
    public void Every_part_of_every_model_can_be_worn()
    {
        // Files whose names end in Parts.model.xml are left out and not built by themselves.
        var files = Directory
            .GetFiles(GameContent.Folder, "*.model.xml", SearchOption.AllDirectories)
            .Where(file => !file.EndsWith("Parts.model.xml", StringComparison.Ordinal));
        foreach (var file in files)
        {
            // Only the root's direct Part children are collected, each name once, and all are worn
            // together. The file is read a second time, so the ModelFile gets a tree of its own.
            var root = Read(file);
            var parts = root.Children.Where(child => child.Kind == "Part").Select(part => part.Text("name")).Distinct();
            Assert.True(new ModelFile(Read(file), () => null).With(string.Join(' ', parts)).Height > 0);
        }
    }

    /// <summary>
    /// Takes the zones out of the chapter's text without loading its scene. The match ends at the
    /// first closing quote, and only the first Land element counts.
    /// </summary>
    private static Country CountryOf(string chapter) =>
        Country.Of(
            Regex
                .Match(File.ReadAllText(Path.Combine(GameContent.Folder, "Chapters", chapter + ".object.xml")), "<Land zones=\"(.*?)\"")
                .Groups[1]
                .Value
        )!;

    [Theory]
    [InlineData(
        0,
        0,
        "World/LilyPad",
        "World/Sandbags",
        "World/Gate",
        "World/CandyGate",
        "World/TidePool",
        "World/LogBridge",
        "World/CanalBridge",
        "Navigator/PathArrow",
        "Drops/Exclamation"
    )]
    [InlineData(
        .6f,
        6,
        "Creatures/Hero",
        "Creatures/Runner",
        "Creatures/Longneck",
        "Creatures/Flyer",
        "World/RoundTree",
        "World/MirrorLake",
        "World/NestHouse",
        "World/TownHouse"
    )]
    public void Only_what_stands_on_the_ground_with_its_middle_has_a_round_shadow(float least, float most, params string[] models) =>
        Assert.All(models, model => Assert.InRange(Assets.Load<ModelFile>(model)!.With("").Foot, least, most));

    [Theory]
    [InlineData("Chapter1")]
    [InlineData("Chapter2")]
    public void Every_place_of_the_zones_can_be_reached(string chapter)
    {
        // Reached cells lie one apart, so a place counts as reached if a cell is nearer than half
        // its radius, but never less than 1: a radius of 4 allows 2, a radius of 1 still allows 1.
        var (country, reached) = Walk(chapter);

        // landmarks, trees and fences may stand where nobody walks
        Complaints.None(
            country
                .Zones.SelectMany(zone => zone.Places)
                .Where(place =>
                    place.Kind is not ("Landmark" or "Tree" or "Fence")
                    && !reached.Any(cell => Vector2.Distance(cell, place.At) < MathF.Max(1, place.Radius * .5f))
                )
                .Select(place => place.Kind + " " + place.Name)
        );
    }

    /// <summary>What sways gives way. Anything else as thick as the hero needs a "solid" in its model.</summary>
    [Theory]
    [InlineData("Chapter1")]
    [InlineData("Chapter2")]
    public void Nobody_walks_through_stone(string chapter)
    {
        // Only plants that do not sway and stand at or above height 0 are examined. They are
        // grouped by model, so a model that fails in many spots gives one complaint with their
        // number.
        var (country, reached) = Walk(chapter);
        Complaints.None(
            from plant in country.Plants.SelectMany(plants => plants)
            where plant is { Sway: 0, At.Y: >= 0 } && IsWalkedThrough(plant, reached)
            group plant by plant.Model into kind
            select $"{kind.Key}.model.xml needs a \"solid\": the hero walks through {kind.Count()}"
        );
    }

    /// <summary>
    /// Tries the whole-numbered cells around the plant, as those are the ones Walk records. One
    /// reached cell deep enough inside the shape decides it. Parts of a model more than about 7
    /// from its middle are not looked at.
    /// </summary>
    private static bool IsWalkedThrough(Plant plant, HashSet<Vector2> reached)
    {
        const float Chest = 1;
        const float Deep = .7f;
        const int Reach = 7;
        var shape = Assets.Load<ModelFile>("World/" + plant.Model)!.With("");
        var (middle, low, high) = (Plan.FromWorld(plant.At), shape.Bounds.Low, shape.Bounds.High);
        for (var x = MathF.Round(middle.X) - Reach; x <= middle.X + Reach; x++)
        {
            for (var y = MathF.Round(middle.Y) - Reach; y <= middle.Y + Reach; y++)
                if (reached.Contains(new Vector2(x, y)) && IsInside(new Vector2(x, y)))
                    return true;
        }
        return false;

        bool IsInside(Vector2 cell)
        {
            // Brings the cell into the model's own space by undoing place, rotation and size in
            // turn. The conjugate undoes a rotation only if the quaternion has length 1.
            var way = Plan.ToWorld(cell, Chest) - plant.At;
            var point = Vector3.Transform(way, Quaternion.Conjugate(plant.Rotation)) / plant.Size;
            // Clamping changes a point only if it lies outside the bounds, so most cells are
            // dropped here before the costly distances.
            if (point != Vector3.Clamp(point, low, high))
                return false;
            var depths = shape.Skins.Select(skin => skin.Body.Distance(point)).Concat(shape.Pieces.Select(piece => piece.Distance(point)));
            // Distances are negative inside a shape and in the model's measure, so they are scaled
            // back: -0.4 at size 2 is 0.8 deep and counts, at size 1 it does not.
            return depths.Any(depth => depth * plant.Size < -Deep);
        }
    }

    /// <summary>The land closes what is too narrow to turn in: whoever sees a way there runs against nothing.</summary>
    [Theory]
    [InlineData("Chapter1", 0)]
    [InlineData("Chapter2", 0)]
    [InlineData("Chapter1", Terrain.Verge)]
    [InlineData("Chapter2", Terrain.Verge)]
    public void No_gap_looks_open_and_is_not(string chapter, float verge)
    {
        const float Blur = .4f; // distances are sampled
        var country = CountryOf(chapter);
        // The pillars are sorted into squares of 8 by 8, so Room need not go through all of them
        // for each point of the grid.
        var (terrain, pillars) = (country.Terrain, country.Pillars.ToLookup(static pillar => Cell(pillar.Centre)));
        var gaps = new List<Vector2>();
        for (var y = terrain.Min.Y; y < terrain.Max.Y; y += .5f)
        {
            for (var x = terrain.Min.X; x < terrain.Max.X; x += .5f)
            {
                var point = new Vector2(x, y);
                var room = Room(point);
                // The width is twice the room to the nearest edge. It must lie within Planting.Gap
                // even when it is 0.4 smaller or larger, so borderline widths raise no complaint.
                if (!Planting.Gap.Holds(room * 2 - Blur) || !Planting.Gap.Holds(room * 2 + Blur))
                    continue;
                // The grid meets the same gap at many points; those within 3 of one already noted
                // are taken for the same.
                if (IsGap(point, room) && gaps.TrueForAll(gap => Vector2.Distance(gap, point) > 3))
                    gaps.Add(point);
            }
        }
        Complaints.None(
            from gap in gaps
            let zone = country.Zones[terrain.ZoneAt(gap)]
            select $"{zone.Name} {gap - zone.Centre}: widen the gap or fill it"
        );

        // Floor, not a plain cast: a cast would put -0.5 and 0.5 into the same square and make the
        // squares around zero twice as wide.
        static (int, int) Cell(Vector2 point) => ((int)MathF.Floor(point.X / 8), (int)MathF.Floor(point.Y / 8));

        float Room(Vector2 point)
        {
            var room = terrain.Room(point, verge);
            var (column, row) = Cell(point);
            // Goes through the point's square and its eight neighbours: i % 3 - 1 gives the column
            // and i / 3 - 1 the row, each from -1 to 1. A square without pillars yields an empty
            // group. Once the room is used up, the rest is skipped.
            for (var i = 0; i < 9 && room > 0; i++)
            {
                foreach (var pillar in pillars[(column + i % 3 - 1, row + i / 3 - 1)])
                    room = MathF.Min(room, Vector2.Distance(pillar.Centre, point) - pillar.Radius);
            }
            return room;
        }

        // something on both sides, and more room before and behind
        bool IsGap(Vector2 point, float room)
        {
            // Eight directions 22.5 degrees apart cover half a turn, which is enough because each
            // is tried to both sides.
            for (var turn = 0; turn < 8; turn++)
            {
                var (sin, cos) = MathF.SinCos(turn * MathF.PI / 8);
                var (aside, ahead) = (new Vector2(cos, sin) * (room + .5f), new Vector2(-sin, cos));
                if (Room(point + aside) <= 0 && Room(point - aside) <= 0 && Widens(point, ahead, room) && Widens(point, -ahead, room))
                    return true;
            }
            return false;
        }

        // Goes up to nine steps of 1 along the way. With a room of 1 it succeeds where there is
        // more than 1.5 and gives up where 0.5 or less is left, so a dead end is not taken for a
        // gap.
        bool Widens(Vector2 point, Vector2 way, float room)
        {
            const int Long = 10;
            for (var gone = 1; gone < Long && Room(point + way * gone) is var there && there > room / 2; gone++)
                if (there > room + .5f)
                    return true;
            return false;
        }
    }

    /// <summary>From the start on foot, as wide as the hero.</summary>
    private static (Country Country, HashSet<Vector2> Reached) Walk(string chapter)
    {
        const float Body = 1.4f;
        var country = CountryOf(chapter);
        // A chapter without a place of the kind Start throws here.
        var start = country.Zones.SelectMany(zone => zone.Places).First(place => place.Kind == "Start").At;
        // Rounded to whole numbers, so that steps of 1 return to exactly equal vectors and the set
        // recognises them.
        var open = new Queue<Vector2>([new(MathF.Round(start.X), MathF.Round(start.Y))]);
        var reached = new HashSet<Vector2>();
        // A cell counts if land and pillars leave more than 1.4 around it. Add comes last: blocked
        // cells never enter the set, and a cell already in it returns false and is not spread from
        // again, which ends the flood. If the start itself is too narrow, nothing is reached.
        while (open.TryDequeue(out var cell))
            if (
                country.Terrain.Room(cell) > Body
                && country.Pillars.All(pillar => Vector2.Distance(pillar.Centre, cell) - pillar.Radius > Body)
                && reached.Add(cell)
            )
                foreach (var step in (Vector2[])[Vector2.UnitX, -Vector2.UnitX, Vector2.UnitY, -Vector2.UnitY])
                    open.Enqueue(cell + step);
        return (country, reached);
    }
}
