using System.Numerics;

namespace Corvane.Engine.Landscape;

/// <summary>One zone as its file describes it. Points are units of the plan: right and up as the player sees them.</summary>
public sealed class ZoneFile
{
    public required int Id { get; init; }
    public required string Name { get; init; }
    public required Vector2 Centre { get; init; }
    public required Vector2 Size { get; init; }

    /// <summary>How far the ground goes on behind the border.</summary>
    public required float Land { get; init; }
    public required Palette Palette { get; init; }
    public required Mood Mood { get; init; }
    public required Vector2[] Border { get; init; }

    public List<Stroke> Paths { get; } = [];
    public List<Spot> Spots { get; } = [];
    public List<Sheet> Waters { get; } = [];
    public List<Sheet> Ledges { get; } = [];
    public List<Growth> Growths { get; } = [];
    public List<Place> Places { get; } = [];

    public static ZoneFile Read(AssetFile file) => Read(file.ReadXml());

    public static ZoneFile Read(Node root)
    {
        Node Only(string kind) => root.Children.FirstOrDefault(child => child.Kind == kind) ?? throw root.Error($"needs a <{kind}>");
        var centre = root.Vector2("at");
        var palette = Palette.Read(Only("Palette"));
        var border = Only("Border");
        var zone = new ZoneFile
        {
            Id = root.Whole("id"),
            Name = root.Text("name"),
            Centre = centre,
            Size = root.Vector2("size"),
            Land = root.Number("land", 16),
            Palette = palette,
            Mood = Mood.Read(Only("Mood")),
            Border = SoftLine.Closed(border.Points(centre)),
        };
        border.Finish();
        root.Finish();
        foreach (var part in root.Children)
        {
            foreach (var child in part.Children)
                zone.Add(child);
        }
        return zone;
    }

    private void Add(Node node)
    {
        switch (node.Kind)
        {
            case "Path":
                Paths.Add(new Stroke(SoftLine.Open(node.Points(Centre)), node.Number("width", 5) / 2));
                break;
            case "Spot":
                Spots.Add(new Spot(Centre + node.Vector2("at"), node.Vector2("size") / 2, node.Text("of", "path") == "path"));
                break;
            case "Water":
                Waters.Add(new Sheet(SoftLine.Closed(node.Points(Centre)), -node.Number("depth", .7f)));
                break;
            case "Ledge":
                Ledges.Add(new Sheet(SoftLine.Closed(node.Points(Centre)), node.Number("height", 2)));
                break;
            case "Plant":
                Growths.Add(Growth.Read(node, Palette));
                break;
            case "Place":
                Places.Add(Place.Read(node, Centre, Palette));
                break;
            default:
                throw node.Error("is unknown here");
        }
        node.Finish();
    }

    /// <summary>How high the ground is.</summary>
    public float HeightAt(Vector2 point)
    {
        var height = 0f;
        foreach (var ledge in Ledges)
            if (ledge.Height > height && SoftLine.ToShape(ledge.Points, point) < 0)
                height = ledge.Height;
        return height;
    }
}

/// <summary>The five colours of a zone, and the two that are usually derived from them.</summary>
/// <param name="Blades">How much grass is drawn on the ground. 0: sand, dust or tiles.</param>
public sealed record Palette(
    Vector3 Ground,
    Vector3 Accent,
    Vector3 Sky,
    Vector3 Warm,
    Vector3 Dark,
    Vector3 Path,
    Vector3 Cliff,
    float Blades = 1
)
{
    public static Palette Read(Node node)
    {
        Vector3 Colour(string name, string? otherwise = null) =>
            node.Colour(node.Find(name) is not null ? name : otherwise ?? throw node.Error($"needs '{name}'"), Engine.Colour.White).Rgb;
        var palette = new Palette(
            Colour("ground"),
            Colour("accent"),
            Colour("sky"),
            Colour("warm"),
            Colour("dark"),
            Colour("path", "accent"),
            Colour("cliff", "dark"),
            Math.Clamp(node.Number("blades", 1), 0, 1)
        );
        node.Finish();
        return palette;
    }

    /// <summary>#RRGGBB or one of the palette's names, with a shade: <c>ground*.8</c>.</summary>
    public Vector3 Mix(Node node, string text)
    {
        if (Colour.TryParse(text, out var colour))
            return colour.Rgb;
        var parts = text.Split('*');
        var shade =
            parts.Length > 1 && float.TryParse(parts[1], System.Globalization.CultureInfo.InvariantCulture, out var number) ? number : 1;
        return shade
            * parts[0] switch
            {
                "ground" => Ground,
                "accent" => Accent,
                "sky" => Sky,
                "warm" => Warm,
                "dark" => Dark,
                "path" => Path,
                "cliff" => Cliff,
                _ => throw node.Error($"'{text}' is neither #RRGGBB nor a colour of the palette"),
            };
    }
}

/// <summary>Light, haze and colour mood. They blend while the player walks from one zone into the next.</summary>
public readonly record struct Mood(Vector3 Sun, Vector3 Shade, Vector3 Haze, Vector2 Reach, Vector3 Glow)
{
    public static Mood Read(Node node)
    {
        Vector3 Colour(string name) => node.Colour(name, Engine.Colour.White).Rgb;
        var mood = new Mood(Colour("sun"), Colour("shade"), Colour("haze"), node.Vector2("reach", new(46, 110)), Colour("glow"));
        node.Finish();
        return mood;
    }

    public static Mood operator *(Mood mood, float share) =>
        new(mood.Sun * share, mood.Shade * share, mood.Haze * share, mood.Reach * share, mood.Glow * share);

    public static Mood operator +(Mood a, Mood b) =>
        new(a.Sun + b.Sun, a.Shade + b.Shade, a.Haze + b.Haze, a.Reach + b.Reach, a.Glow + b.Glow);
}

public sealed record Stroke(Vector2[] Points, float Radius);

/// <summary>A clearing of bare ground, or a patch of other grass.</summary>
public sealed record Spot(Vector2 At, Vector2 Radius, bool IsBare);

/// <summary>Water or higher ground.</summary>
public sealed record Sheet(Vector2[] Points, float Height);

/// <summary>A rule that plants one model: how dense, where, how large, in which tints.</summary>
public sealed record Growth(
    string Model,
    float Every,
    float Share,
    float Clump,
    Reach Path,
    Reach Water,
    Reach Wall,
    Reach Border,
    Reach Size,
    Reach Turn,
    float Sway,
    float Room,
    float Tall,
    string On,
    Vector3[] Tints
)
{
    public static Growth Read(Node node, Palette palette) =>
        node.Find("tint") == ""
            ? throw node.Error("needs a tint")
            : new(
                node.Text("model"),
                MathF.Max(.3f, node.Number("every", 1)),
                node.Number("share", 1),
                node.Number("clump"),
                node.Reach("path", .4f),
                node.Reach("water", .5f),
                node.Reach("wall", .3f),
                node.Reach("border", float.NegativeInfinity, 0),
                node.Reach("size", 1, 1),
                node.Reach("turn", 0, 360),
                node.Number("sway"),
                node.Number("room", .5f),
                node.Number("tall"),
                node.Text("on", "ground"),
                [.. node.Text("tint", "ground").Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(text => palette.Mix(node, text))]
            );
}

/// <summary>A marked spot: a building, nest, friend, enemy group, boss, gate or camera point. Plants keep away from it.</summary>
public sealed record Place(
    string Kind,
    string Name,
    Vector2 At,
    float Radius,
    float Turn,
    string Model,
    float Size,
    int Count,
    Vector3 Tint
)
{
    /// <summary>Mere scenery; at all other places the chapter puts objects of its own.</summary>
    public bool IsScenery => Kind is "Landmark" or "Fence" or "Tree" or "Bridge";

    /// <summary>Players look for it: for their next building or an egg, which lie flat, and for a lost guest, whom a film shows them.</summary>
    public bool IsPlot => Kind is "Building" or "Nest" or "VideoNest" or "Guest";

    /// <summary>How much of a plot no tree hides: a guest stands in the middle of his.</summary>
    public float Sight => Kind == "Guest" ? 1 : Radius;

    public static Place Read(Node node, Vector2 centre, Palette palette) =>
        new(
            node.Text("kind"),
            node.Text("name", ""),
            centre + node.Vector2("at"),
            node.Number("radius", 2),
            node.Number("turn", 180),
            node.Text("model", ""),
            node.Number("size", 1),
            node.Whole("count", 1),
            palette.Mix(node, node.Text("tint", "warm"))
        );
}

public readonly record struct Reach(float From, float To)
{
    public bool Holds(float value) => value >= From && value <= To;
}

internal static class ZoneNodes
{
    public static Vector2[] Points(this Node node, Vector2 centre)
    {
        var numbers = node.Numbers("points");
        if (numbers.Length < 4 || numbers.Length % 2 != 0)
            throw node.Error("'points' should be two or more pairs of numbers");
        return [.. numbers.Chunk(2).Select(pair => centre + new Vector2(pair[0], pair[1]))];
    }

    /// <summary>"from" or "from to".</summary>
    public static Reach Reach(this Node node, string name, float from, float to = float.PositiveInfinity) =>
        node.Numbers(name) switch
        {
            [] => new Reach(from, to),
            [var least] => new Reach(least, float.PositiveInfinity),
            [var least, var most] => new Reach(least, most),
            _ => throw node.Error($"'{name}' should be one or two numbers"),
        };
}
