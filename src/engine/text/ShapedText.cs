/*
 * Turns a text into glyphs in reading order, and those into words that a line may break between.
 * Of looks a text up or makes it, and Renew refills an existing one; both end in Shape, which cuts
 * the letters into runs, has each run's font shape it, and then finds the words. The working
 * lists, the buffer and the language are static, so all of this happens under the lock on s_known.
 * Results are copied into the object's own arrays before the lock is released.
 */
using System.Buffers;
using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;

namespace Corvane.Engine;

/// <summary>
/// A text whose letters are chosen and joined, at any size. Made once for each text; what changes all the time has one of its own that is
/// shaped anew.
/// </summary>
internal sealed class ShapedText
{
    private const int MostKept = 4000;
    private const float PictureHeight = 1.15f;
    private const float PictureMargin = 0.08f;

    private readonly record struct Key(string Text, float Size, string? Font);

    [Lasting]
    private static readonly Dictionary<Key, ShapedText> s_known = [];

    /// <summary>
    /// This buffer and the lists below are shared working memory: use them only while s_known is
    /// locked, and keep nothing in them beyond one shaping.
    /// </summary>
    [Lasting]
    private static readonly HarfBuzzSharp.Buffer s_buffer = new();

    [Lasting]
    private static readonly List<(int From, TextMark Mark)> s_marks = [];

    [Lasting]
    private static readonly List<Glyph> s_glyphs = [];

    [Lasting]
    private static readonly List<Word> s_words = [];

    [Lasting]
    private static HarfBuzzSharp.Language? s_language;

    /// <summary>What stays together on a line.</summary>
    /// <param name="Width">Without the blanks at its end.</param>
    public readonly record struct Word(int From, int To, float Width, float Blank, bool EndsLine);

    /// <summary>
    /// These arrays may be longer than what they hold; only the counts tell where the valid part
    /// ends.
    /// </summary>
    private char[] _letters = [];
    private Glyph[] _glyphs = [];
    private Word[] _words = [];
    private int _letterCount;
    private int _glyphCount;
    private int _wordCount;

    /// <summary>Without marks.</summary>
    public ReadOnlySpan<char> Letters => _letters.AsSpan(0, _letterCount);

    /// <summary>In the order in which they are read.</summary>
    public ReadOnlySpan<Glyph> Glyphs => _glyphs.AsSpan(0, _glyphCount);
    public ReadOnlySpan<Word> Words => _words.AsSpan(0, _wordCount);
    public bool IsRightToLeft { get; private set; }

    /// <param name="size">For marks that give sizes of their own. 0: marks are part of the text.</param>
    /// <param name="font">None: the language's.</param>
    public static ShapedText Of(string text, float size, string? font)
    {
        // Without a '<' the size changes nothing, so one entry serves such a text at every size.
        var key = new Key(text, text.Contains('<') ? size : 0, font);
        lock (s_known)
        {
            if (s_known.TryGetValue(key, out var known))
                return known;
            // All go at once. A label that still holds one keeps using it, and others are shaped
            // again when asked for.
            if (s_known.Count >= MostKept)
                s_known.Clear();
            return s_known[key] = new ShapedText(key);
        }
    }

    /// <summary>The language is another one.</summary>
    public static void ForgetAll()
    {
        lock (s_known)
        {
            s_known.Clear();
            // The next shaping makes it again from Fonts.Language.
            s_language = null;
        }
    }

    /// <summary>Has no letters yet.</summary>
    public ShapedText() { }

    private ShapedText(in Key key)
    {
        s_marks.Clear();
        // Gives the text a mark from its first letter on, before any that TextMarks.Read adds.
        s_marks.Add((0, TextMark.None));
        var letters = key.Size > 0 ? TextMarks.Read(key.Text, key.Size, s_marks) : key.Text;
        if (letters.AsSpan().ContainsAny('\t', '\r'))
            letters = letters.Replace('\t', ' ').Replace('\r', '\u200B');
        var levels = Directions.LevelsOf(letters, out var ground);
        IsRightToLeft = ground == 1;
        Shape(letters, levels, key.Font);
    }

    /// <summary>Whether it has no marks, one line and one direction.</summary>
    public static bool IsPlain(ReadOnlySpan<char> letters) => !letters.ContainsAny("<\n\r\t") && !Directions.HasBackwards(letters);

    /// <summary>Says something else from now on: a plain text.</summary>
    public void Renew(ReadOnlySpan<char> letters, string? font)
    {
        lock (s_known)
        {
            s_marks.Clear();
            s_marks.Add((0, TextMark.None));
            // No levels means that all runs from left to right, so the letters must have passed
            // IsPlain.
            Shape(letters, [], font);
        }
    }

    private void Shape(ReadOnlySpan<char> letters, byte[] levels, string? font)
    {
        s_glyphs.Clear();
        s_words.Clear();
        s_language ??= new HarfBuzzSharp.Language(Fonts.Language);
        // The order matters: cutting into runs reads Letters, and FindWords reads both Letters and
        // Glyphs, so each must be kept before the next step.
        Keep(letters, ref _letters, out _letterCount);
        Shape(levels, font);
        Keep(CollectionsMarshal.AsSpan(s_glyphs), ref _glyphs, out _glyphCount);
        FindWords();
        Keep(CollectionsMarshal.AsSpan(s_words), ref _words, out _wordCount);
    }

    private static void Keep<T>(ReadOnlySpan<T> all, ref T[] kept, out int count)
    {
        // Grows but never shrinks: after "100", "99" reuses the array of 3 with a count of 2.
        if (kept.Length < all.Length)
            kept = new T[all.Length];
        all.CopyTo(kept);
        count = all.Length;
    }

    /// <summary>Run by run: what has one font, one way and one mark.</summary>
    private void Shape(byte[] levels, string? font)
    {
        byte LevelAt(int letter) => levels.Length > 0 ? levels[letter] : (byte)0;

        // The run being gathered begins at from and has face and mark; next is the first mark not
        // yet reached.
        var (from, mark, next, wordEnd) = (0, TextMark.None, 0, 0);
        FontFace? face = null;
        FontFace? ofWord = null;
        for (var i = 0; i < Letters.Length; )
        {
            var isMarked = next < s_marks.Count && s_marks[next].From == i;
            var nextMark = isMarked ? s_marks[next++].Mark : mark;
            // Half of a surrogate pair standing alone counts as '?', one letter long, so the loop
            // still moves on.
            var rune = Rune.DecodeFromUtf16(Letters[i..], out var whole, out _) == OperationStatus.Done ? whole : new Rune('?');
            if (i >= wordEnd)
            {
                wordEnd = WordEnd(i);
                // Chosen once at the word's start. Where WordEnd finds no word, as at a digit,
                // each letter gets its font from Fonts.For.
                ofWord = wordEnd > i ? Fonts.ForWord(Letters[i..wordEnd], nextMark.Font ?? font) : null;
            }
            // Line breaks and pictures have no font. Blanks and joining marks stay with the letter
            // before them so as not to split the run, but a blank after an emoji does not, as it
            // would be too wide.
            var nextFace =
                Letters[i] is '\n' or TextMarks.Picture ? null
                : face is not null && StaysWithLast(rune) && !(rune.Value == ' ' && Fonts.IsEmoji(face)) ? face
                : ofWord ?? Fonts.For(rune.Value, nextMark.Font ?? font);
            // Closes the run before this letter. A null face always closes it, because AddRun adds
            // just one glyph for a run without a font: two line breaks in a row must be two runs.
            if (i > from && (nextFace is null || nextFace != face || isMarked || LevelAt(i) != LevelAt(from)))
            {
                AddRun(face, from, i, mark, LevelAt(from));
                from = i;
            }
            (face, mark) = (nextFace, nextMark);
            i += rune.Utf16SequenceLength;
        }
        if (Letters.Length > 0)
            AddRun(face, from, Letters.Length, mark, LevelAt(from));
    }

    /// <summary>Latin and its like, or Chinese and Japanese: there one font must not draw only some letters of a word.</summary>
    private int WordEnd(int from)
    {
        var end = from;
        var isIdeograph = Breaks.IsIdeograph(Letters[from]);
        while (end < Letters.Length && (isIdeograph ? Breaks.IsIdeograph(Letters[end]) : IsLatin(Letters[end])))
            end++;
        // A mark may name another font, so the word ends at the nearest mark behind its start.
        for (var i = 0; i < s_marks.Count; i++)
            if (s_marks[i].From > from && s_marks[i].From < end)
                end = s_marks[i].From;
        return end;
    }

    /// <summary>
    /// "and" binds before "or": letters below U+0530, Greek and Cyrillic among them, or from U+1E00
    /// to U+1FFF.
    /// </summary>
    private static bool IsLatin(char letter) => char.IsLetter(letter) && letter is < '\u0530' or >= '\u1E00' and < '\u2000';

    private static bool StaysWithLast(Rune rune) =>
        Rune.IsWhiteSpace(rune)
        || Rune.GetUnicodeCategory(rune)
            is UnicodeCategory.NonSpacingMark
                or UnicodeCategory.SpacingCombiningMark
                or UnicodeCategory.EnclosingMark
                or UnicodeCategory.Format;

    private void AddRun(FontFace? face, int from, int to, TextMark mark, byte level)
    {
        // What the run's glyphs have in common; a font replaces the face, place and size.
        var looks = new Glyph(null, 0, from, 0, 0, 0, mark.Size, mark, level);
        if (face is not null)
            face.Shape(s_buffer, Letters, from, to, s_language!, s_glyphs, looks);
        else if (mark.Sprite is { } sprite && Letters[from] == TextMarks.Picture)
        {
            var height = PictureHeight * mark.Size;
            s_glyphs.Add(
                looks with
                {
                    Advance = sprite.Size.X / sprite.Size.Y * height + 2 * PictureMargin,
                    X = PictureMargin,
                    Size = height,
                }
            );
        }
        else
            s_glyphs.Add(looks);
    }

    private void FindWords()
    {
        for (var from = 0; from < Glyphs.Length; )
        {
            var (to, width, blank) = (from, 0f, 0f);
            do
            {
                // Blanks are held back until a letter follows. Advances of 0.5, 0.5 and a blank of
                // 0.25 give a width of 1 and a blank of 0.25.
                var isBlank = char.IsWhiteSpace(Letters[Glyphs[to].Letter]);
                width += isBlank ? 0 : blank + Glyphs[to].Advance;
                blank = isBlank ? blank + Glyphs[to].Advance : 0;
                to++;
            } while (
                to < Glyphs.Length
                && (Glyphs[to].Letter == Glyphs[to - 1].Letter || !Breaks.IsBefore(Letters, Glyphs[to].Letter, Glyphs[from].Letter))
            );
            s_words.Add(new Word(from, to, width, blank, Letters[Glyphs[to - 1].Letter] == '\n'));
            from = to;
        }
    }
}
