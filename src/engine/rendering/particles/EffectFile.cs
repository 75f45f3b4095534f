using System.Numerics;

namespace Corvane.Engine.Rendering;

/// <summary>A <c>.effect.xml</c>: sprays of small pictures that fly, swell and fade.</summary>
public sealed class EffectFile
{
    /// <summary>How long it sprays, unless it goes on for ever.</summary>
    public float Length { get; private init; }
    public bool Loops { get; private init; }
    internal Spray[] Sprays { get; private init; } = [];

    public static EffectFile Read(AssetFile file) => Read(file.ReadXml());

    public static EffectFile Read(Node root)
    {
        var effect = new EffectFile
        {
            Length = MathF.Max(.01f, root.Number("length", 1)),
            Loops = root.Flag("loops"),
            Sprays = [.. root.Children.Select(Spray.Read)],
        };
        root.Finish();
        return effect;
    }
}

internal readonly record struct Span(float From, float To)
{
    public float At(float share) => From + (To - From) * share;
}

/// <summary>One kind of particle within an effect. Sizes and ways are in units of the field, or of the interface below a canvas.</summary>
internal sealed class Spray
{
    public required Sprite? Sprite { get; init; }

    /// <summary>Thrown out together at one moment of the effect.</summary>
    public required int Count { get; init; }
    public required float At { get; init; }

    /// <summary>More for each second.</summary>
    public required float Rate { get; init; }
    public required Span Life { get; init; }
    public required Span Size { get; init; }
    public required Span Speed { get; init; }

    /// <summary>Where they fly, and how many degrees beside it.</summary>
    public required Vector3 Way { get; init; }
    public required Span Spread { get; init; }

    /// <summary>Half of the box in which they begin.</summary>
    public required Vector3 Area { get; init; }
    public required Vector3 Pull { get; init; }
    public required float Drag { get; init; }

    /// <summary>Degrees at the start, and for each second.</summary>
    public required Span Turn { get; init; }
    public required Span Spin { get; init; }
    public required Colour[] Tints { get; init; }
    public required Colour? Fade { get; init; }

    /// <summary>Over its life, from 0 to 1.</summary>
    public required Curve Grow { get; init; }
    public required Curve Alpha { get; init; }

    /// <summary>Moves along with its object instead of staying behind.</summary>
    public required bool Follows { get; init; }

    /// <summary>Lies on the ground and turns with its object.</summary>
    public required bool IsFlat { get; init; }

    /// <summary>So many can be in the air at once.</summary>
    public int Most => Count * (int)MathF.Ceiling(Life.To / .5f + 1) + (int)MathF.Ceiling(Rate * Life.To) + 1;

    public static Spray Read(Node node)
    {
        if (node.Kind != "Spray")
            throw node.Error("is no <Spray>");
        var spray = new Spray
        {
            Sprite = node.Find("sprite") is { } path ? Assets.Load<Sprite>(path) ?? throw node.Error($"finds no sprite \"{path}\"") : null,
            Count = node.Whole("count"),
            At = node.Number("at"),
            Rate = node.Number("rate"),
            Life = Read(node, "life", 1),
            Size = Read(node, "size", 1),
            Speed = Read(node, "speed", 0),
            Way = node.Vector("way", Vector3.UnitY).Normalised(),
            Spread = Read(node, "spread", 0),
            Area = node.Vector("area", Vector3.Zero),
            Pull = node.Vector("pull", Vector3.Zero),
            Drag = node.Number("drag"),
            Turn = Read(node, "turn", 0),
            Spin = Read(node, "spin", 0),
            Tints =
            [
                .. node.Text("tint", "#FFFFFF")
                    .Split(' ', StringSplitOptions.RemoveEmptyEntries)
                    .Select(text =>
                        Colour.TryParse(text, out var tint) ? tint : throw node.Error($"'{text}' is no colour such as #FFC42E")
                    ),
            ],
            Fade = node.Find("fade") is null ? null : node.Colour("fade", Colour.White),
            Grow = ReadCurve(node, "grow", "0,1"),
            Alpha = ReadCurve(node, "alpha", "0,1 .6,1 1,0"),
            Follows = node.Flag("follows"),
            IsFlat = node.Flag("flat"),
        };
        node.Finish();
        if (spray.Tints.Length == 0 || spray.Count < 0 || !(spray.Rate >= 0 && spray.Life.To >= 0))
            throw node.Error("needs a tint, and nothing below 0 in 'count', 'rate' and 'life'");
        return spray;
    }

    private static Span Read(Node node, string name, float otherwise)
    {
        if (node.Find(name) is null)
            return new Span(otherwise, otherwise);
        var (from, to) = node.Pair(name);
        return new Span(from, to);
    }

    private static Curve ReadCurve(Node node, string name, string otherwise) =>
        Curve.TryParse(node.Text(name, otherwise), out var curve) ? curve : throw node.Error($"'{name}' is no curve such as \"0,1 1,0\"");
}
