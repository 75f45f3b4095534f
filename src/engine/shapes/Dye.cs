using System.Globalization;
using System.Numerics;

namespace Corvane.Engine.Shapes;

/// <summary>What the colours of its kind replace.</summary>
public enum Tint
{
    None,
    Skin,
    Accent,
    Mark,
}

/// <summary>A fixed colour, or a shade of one that its kind brings: <c>#FFF0C4</c>, <c>skin</c>, <c>accent*.8</c>.</summary>
public readonly record struct Dye(Vector3 Rgb, Tint Tint)
{
    public static Dye Parse(string text)
    {
        if (text.StartsWith('#'))
            return new Dye(Colour.Parse(text).Rgb, Tint.None);
        var (name, shade) = text.Split('*') is [var left, var right] ? (left, float.Parse(right, CultureInfo.InvariantCulture)) : (text, 1);
        return Enum.TryParse<Tint>(name, ignoreCase: true, out var tint) && tint != Tint.None
            ? new Dye(new Vector3(shade), tint)
            : throw new FormatException($"'{text}' is no colour: #RRGGBB, skin, accent or mark");
    }
}
