/*
 * Holds a colour as four floats and turns it to and from hash text. Parse wraps TryParse and
 * throws where that returns false, and ToString writes a form that TryParse reads, in steps of
 * 1/255. Operators and Mix do not clamp, so their results may leave 0 to 1.
 */
using System.Globalization;
using System.Numerics;

namespace Corvane.Engine;

/// <summary>Red, green, blue and alpha from 0 to 1.</summary>
public readonly record struct Colour(float R, float G, float B, float A = 1)
{
    public static readonly Colour White = new(1, 1, 1);
    public static readonly Colour Black = new(0, 0, 0);
    /// <summary>
    /// White without alpha, so mixing from it to White changes alpha alone and does not darken on
    /// the way.
    /// </summary>
    public static readonly Colour Clear = new(1, 1, 1, 0);

    public Vector3 Rgb => new(R, G, B);

    public Colour WithAlpha(float alpha) => this with { A = alpha };

    public static Colour operator *(Colour a, Colour b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public static Colour Mix(Colour from, Colour to, float share) =>
        new(
            float.Lerp(from.R, to.R, share),
            float.Lerp(from.G, to.G, share),
            float.Lerp(from.B, to.B, share),
            float.Lerp(from.A, to.A, share)
        );

    /// <summary>#RRGGBB or #RRGGBBAA.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Colour colour)
    {
        // What the caller gets on failure too.
        colour = White;
        if (
            text is not ['#', ..]
            || text.Length is not (7 or 9)
            || !uint.TryParse(text[1..], NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var number)
        )
            return false;
        // Six digits get a full alpha byte: #FFC42E becomes FFC42EFF, so both lengths unpack
        // alike.
        if (text.Length == 7)
            number = number << 8 | 0xFF;
        colour = new Colour((number >> 24) / 255f, (number >> 16 & 0xFF) / 255f, (number >> 8 & 0xFF) / 255f, (number & 0xFF) / 255f);
        return true;
    }

    public static Colour Parse(ReadOnlySpan<char> text) =>
        TryParse(text, out var colour) ? colour : throw new FormatException($"\"{text}\" is no colour such as #FFC42E");

    public override string ToString() =>
        $"#{Part(R):X2}{Part(G):X2}{Part(B):X2}{(A < 1 ? Part(A).ToString("X2", CultureInfo.InvariantCulture) : "")}";

    /// <summary>
    /// Clamped first, so that a channel fits two digits: 1.5 gives 255, 0.5 gives 128.
    /// </summary>
    private static int Part(float value) => (int)MathF.Round(Math.Clamp(value, 0, 1) * 255);
}
