using System.Numerics;
using System.Text.RegularExpressions;
using Corvane.Engine.Landscape;
using Corvane.Engine.Models;

namespace Corvane.Engine.Tests;

/// <summary>Mistakes in the game's own creatures and zones that a mere look at each file does not show.</summary>
public class GameFieldTests
{
    private static readonly string s_content = GameContent.Folder;

    private static Node Read(string file) => Node.Read(new MemoryStream(File.ReadAllBytes(file)), Path.GetFileName(file));

    [Fact]
    public void Every_part_of_every_model_can_be_worn()
    {
        foreach (var file in Directory.GetFiles(s_content, "*.model.xml", SearchOption.AllDirectories).Where(file => !file.EndsWith("Parts.model.xml", StringComparison.Ordinal)))
        {
            var root = Read(file);
            var parts = root.Children.Where(child => child.Kind == "Part").Select(part => part.Text("name")).Distinct();
            Assert.True(new ModelFile(Read(file), () => null).With(string.Join(' ', parts)).Height > 0);
        }
    }

    /// <summary>From the start on foot, as wide as the hero.</summary>
    [Theory]
    [InlineData("Chapter1")]
    [InlineData("Chapter2")]
    public void Every_place_of_the_zones_can_be_reached(string chapter)
    {
        const float Body = 1.4f;
        var zones = Regex.Match(File.ReadAllText(Path.Combine(s_content, "Chapters", chapter + ".object.xml")), "<Land zones=\"(.*?)\"").Groups[1].Value;
        var terrain = new Terrain([.. zones.Split(' ').Select(path => ZoneFile.Read(Read(Path.Combine(s_content, path + ".zone.xml"))))]);
        var places = terrain.Zones.SelectMany(zone => zone.Places).ToList();
        var start = places.First(place => place.Kind == "Start").At;
        var open = new Queue<(int X, int Y)>([((int)start.X, (int)start.Y)]);
        var reached = new HashSet<(int X, int Y)>();
        while (open.TryDequeue(out var cell))
            if (terrain.Room(new Vector2(cell.X, cell.Y)) > Body && reached.Add(cell))
                foreach (var (x, y) in ((int, int)[])[(1, 0), (-1, 0), (0, 1), (0, -1)])
                    open.Enqueue((cell.X + x, cell.Y + y));

        // landmarks, trees and fences may stand where nobody walks
        Assert.Empty(places.Where(place => place.Kind is not ("Landmark" or "Tree" or "Fence")
            && !reached.Any(cell => Vector2.Distance(new Vector2(cell.X, cell.Y), place.At) < MathF.Max(1, place.Radius * .5f))).Select(place => place.Kind + " " + place.Name));
    }
}

internal static class GameContent
{
    /// <summary>That of the game, not of these tests.</summary>
    public static string Folder { get; } = Find(new DirectoryInfo(AppContext.BaseDirectory));

    private static string Find(DirectoryInfo at) =>
        File.Exists(Path.Combine(at.FullName, "Tallgrove.slnx")) ? Path.Combine(at.FullName, "content") : Find(at.Parent!);
}
