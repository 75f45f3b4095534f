using HarfBuzzSharp;
using SkiaSharp;
using SkiaSharp.HarfBuzz;

namespace Corvane.Engine;

/// <summary>One font: what its letters look like, and how they join. All lengths are shares of the font's size.</summary>
internal sealed class FontFace
{
    private const int Units = 4096;

    private readonly Font _shaper;

    public SKTypeface Typeface { get; }

    /// <summary>So that letters of all fonts look alike at one size.</summary>
    public float Scale { get; }

    public FontFace(SKTypeface typeface, float scale = 1)
    {
        (Typeface, Scale) = (typeface, scale);
        using var stream = typeface.OpenStream(out var index);
        using var blob = stream.ToHarfBuzzBlob();
        using var face = new Face(blob, index);
        _shaper = new Font(face);
        _shaper.SetScale(Units, Units);
        _shaper.SetFunctionsOpenType();
    }

    public bool Has(int letter) => _shaper.TryGetGlyph(letter, out _);

    /// <summary>Adds the letters in the order in which they are read.</summary>
    public void Shape(HarfBuzzSharp.Buffer buffer, string text, int from, int to, bool isRightToLeft, string language, List<Glyph> glyphs, Glyph looks)
    {
        buffer.ClearContents();
        buffer.AddUtf16(text.AsSpan(), from, to - from);
        buffer.Direction = isRightToLeft ? Direction.RightToLeft : Direction.LeftToRight;
        buffer.Language = new Language(language);
        buffer.GuessSegmentProperties();
        _shaper.Shape(buffer);

        var infos = buffer.GetGlyphInfoSpan();
        var places = buffer.GetGlyphPositionSpan();
        var unit = Scale * looks.Size / Units;
        for (var i = 0; i < infos.Length; i++)
        {
            var at = isRightToLeft ? infos.Length - 1 - i : i;
            glyphs.Add(looks with
            {
                Face = this,
                Id = (ushort)infos[at].Codepoint,
                Letter = (int)infos[at].Cluster,
                Advance = places[at].XAdvance * unit,
                X = places[at].XOffset * unit,
                Y = places[at].YOffset * unit,
                Size = Scale * looks.Size,
            });
        }
    }
}

/// <summary>A letter as a font draws it. Lengths are shares of the text's size.</summary>
/// <param name="Letter">Where it comes from in the text without marks.</param>
/// <param name="Level">Odd ones run from right to left.</param>
internal readonly record struct Glyph(FontFace Face, ushort Id, int Letter, float Advance, float X, float Y, float Size, TextMark Mark, byte Level);
