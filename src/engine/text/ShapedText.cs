using System.Text;

namespace Corvane.Engine;

/// <summary>A text whose letters are chosen and joined, at any size. Made once for each text.</summary>
internal sealed class ShapedText
{
    private const int MostKept = 4000;

    [Lasting] private static readonly Dictionary<(string, float), ShapedText> s_known = [];
    [Lasting] private static readonly HarfBuzzSharp.Buffer s_buffer = new();
    [Lasting] private static readonly List<(int From, TextMark Mark)> s_marks = [];
    [Lasting] private static readonly List<Glyph> s_glyphs = [];
    [Lasting] private static readonly List<Word> s_words = [];

    /// <summary>What stays together on a line.</summary>
    /// <param name="Width">Without the blanks at its end.</param>
    public readonly record struct Word(int From, int To, float Width, float Blank, bool EndsLine);

    /// <summary>Without marks.</summary>
    public string Letters { get; }

    /// <summary>In the order in which they are read.</summary>
    public Glyph[] Glyphs { get; }
    public Word[] Words { get; }
    public bool IsRightToLeft { get; }

    public static ShapedText Of(string text, float size, string? font)
    {
        var key = (text, text.Contains('<') ? size : 0);
        if (font is null && s_known.TryGetValue(key, out var known))
            return known;
        if (s_known.Count >= MostKept)
            s_known.Clear();
        var shaped = new ShapedText(text, size, font);
        return font is null ? s_known[key] = shaped : shaped;
    }

    public static void ForgetAll() => s_known.Clear();

    private ShapedText(string text, float size, string? font)
    {
        Letters = TextMarks.Read(text, size, s_marks);
        var levels = Directions.LevelsOf(Letters, out var ground);
        IsRightToLeft = ground == 1;
        s_glyphs.Clear();
        s_words.Clear();
        Shape(levels, font);
        Glyphs = [.. s_glyphs];
        FindWords();
        Words = [.. s_words];
    }

    /// <summary>Run by run: what has one font, one way and one mark.</summary>
    private void Shape(byte[] levels, string? font)
    {
        var (from, mark) = (0, 0);
        FontFace? face = null;
        for (var i = 0; i < Letters.Length;)
        {
            while (mark + 1 < s_marks.Count && s_marks[mark + 1].From <= i)
                mark++;
            var isRune = Rune.TryGetRuneAt(Letters, i, out var rune);
            // blanks, signs that join and accents stay with what they follow
            var next = face is not null && (Rune.IsWhiteSpace(rune) || IsJoined(rune)) ? face : Fonts.For(isRune ? rune.Value : '?', s_marks[mark].Mark.Font ?? font);
            if (i > from && (next != face || levels[i] != levels[from] || s_marks[mark].From == i || Letters[i] == '\n' || Letters[i - 1] == '\n'))
            {
                ShapeRun(face!, from, i, levels[from]);
                from = i;
            }
            face = next;
            i += isRune ? rune.Utf16SequenceLength : 1;
        }
        if (face is not null)
            ShapeRun(face, from, Letters.Length, levels[from]);
    }

    private void ShapeRun(FontFace face, int from, int to, byte level)
    {
        var mark = TextMark.None;
        foreach (var (start, next) in s_marks)
            if (start <= from)
                mark = next;
        var looks = new Glyph(face, 0, from, 0, 0, 0, mark.Size, mark, level);
        if (Letters[from] == '\n')
            s_glyphs.Add(looks with { Size = 0 });
        else
            face.Shape(s_buffer, Letters, from, to, (level & 1) == 1, Fonts.Language, s_glyphs, looks);
    }

    private static bool IsJoined(Rune rune) => Rune.GetUnicodeCategory(rune) is
        System.Globalization.UnicodeCategory.NonSpacingMark or System.Globalization.UnicodeCategory.EnclosingMark or System.Globalization.UnicodeCategory.Format;

    private void FindWords()
    {
        for (var from = 0; from < Glyphs.Length;)
        {
            var (to, width, blank) = (from, 0f, 0f);
            do
            {
                var isBlank = char.IsWhiteSpace(Letters[Glyphs[to].Letter]);
                width += isBlank ? 0 : blank + Glyphs[to].Advance;
                blank = isBlank ? blank + Glyphs[to].Advance : 0;
                to++;
            }
            while (to < Glyphs.Length && (Glyphs[to].Letter == Glyphs[to - 1].Letter || !Breaks.IsBefore(Letters, Glyphs[to].Letter)));
            s_words.Add(new Word(from, to, width, blank, Letters[Glyphs[to - 1].Letter] == '\n'));
            from = to;
        }
    }
}
