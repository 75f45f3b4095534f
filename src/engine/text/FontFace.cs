using HarfBuzzSharp;
using SkiaSharp;
using SkiaSharp.HarfBuzz;

namespace Corvane.Engine;

/// <summary>One font: what its letters look like, and how they join. All lengths are shares of the font's size.</summary>
internal sealed class FontFace
{
    private const int Units = 4096;

    private readonly Font _shaper;
    private readonly float _scale;
    private readonly float _rise;

    public SKTypeface Typeface { get; }

    /// <param name="rise">How far its letters stand above the line.</param>
    public FontFace(SKTypeface typeface, float scale = 1, float rise = 0)
        : this(typeface, Read(typeface, out var index), index, scale, rise) { }

    private FontFace(SKTypeface typeface, Blob blob, int index, float scale, float rise)
    {
        (Typeface, _scale, _rise) = (typeface, scale, rise);
        using var data = blob;
        using var face = new Face(data, index);
        _shaper = new Font(face);
        _shaper.SetScale(Units, Units);
        _shaper.SetFunctionsOpenType();
    }

    private static Blob Read(SKTypeface typeface, out int index)
    {
        using var stream = typeface.OpenStream(out index);
        return stream?.ToHarfBuzzBlob() ?? Blob.Empty; // a system without any font
    }

    public bool Has(int letter) => _shaper.TryGetGlyph(letter, out _);

    /// <summary>Adds the letters in the order in which they are read.</summary>
    public void Shape(
        HarfBuzzSharp.Buffer buffer,
        ReadOnlySpan<char> text,
        int from,
        int to,
        Language language,
        List<Glyph> glyphs,
        Glyph looks
    )
    {
        var isBackwards = (looks.Level & 1) == 1;
        buffer.ClearContents();
        buffer.AddUtf16(text, from, to - from);
        buffer.Direction = isBackwards ? Direction.RightToLeft : Direction.LeftToRight;
        buffer.Language = language;
        buffer.GuessSegmentProperties();
        _shaper.Shape(buffer);

        var infos = buffer.GetGlyphInfoSpan();
        var places = buffer.GetGlyphPositionSpan();
        var size = _scale * looks.Size;
        var unit = size / Units;
        for (var i = 0; i < infos.Length; i++)
        {
            var at = isBackwards ? infos.Length - 1 - i : i;
            glyphs.Add(
                looks with
                {
                    Face = this,
                    Id = (ushort)infos[at].Codepoint,
                    Letter = (int)infos[at].Cluster,
                    Advance =
                        (
                            IsBesideGap(text, (int)infos[at].Cluster)
                                ? _shaper.GetHorizontalGlyphAdvance(infos[at].Codepoint)
                                : places[at].XAdvance
                        ) * unit,
                    X = places[at].XOffset * unit,
                    Y = places[at].YOffset * unit + _rise * size,
                    Size = size,
                }
            );
        }
    }

    /// <summary>Some fonts draw a V so near to the word before it, or a colon to the one behind, that no word seems to end there.</summary>
    private static bool IsBesideGap(ReadOnlySpan<char> text, int at) => text[at] == ' ' || at + 1 < text.Length && text[at + 1] == ' ';
}

/// <summary>A letter as a font draws it, or a picture among letters. Lengths are shares of the text's size.</summary>
/// <param name="Face">None: there is nothing to be seen, or the mark's picture.</param>
/// <param name="Letter">Where it comes from in the text without marks.</param>
/// <param name="Level">Odd ones run from right to left.</param>
internal readonly record struct Glyph(
    FontFace? Face,
    ushort Id,
    int Letter,
    float Advance,
    float X,
    float Y,
    float Size,
    TextMark Mark,
    byte Level
);
