/*
 * Splits a marked-up string into its bare letters and a list saying from which letter on which
 * look holds. Read walks the text once and hands what stands between '<' and the next '>' to
 * Apply, which changes the current look, adds a letter of its own or refuses. Refused marks stay
 * in the text as they were written. A stack keeps the look from before each open mark, so that
 * closing it brings that look back.
 */
using System.Globalization;
using System.Text;

namespace Corvane.Engine;

/// <summary>What marks such as &lt;color=#FFE05A&gt; say of the letters within them.</summary>
internal sealed record TextMark(
    Colour? Colour = null,
    float Size = 1,
    bool IsUnderlined = false,
    string? Link = null,
    string? Font = null,
    Sprite? Sprite = null
)
{
    public static readonly TextMark None = new();
}

/// <summary>Takes a text and its marks apart.</summary>
internal static class TextMarks
{
    /// <summary>Stands for a picture.</summary>
    public const char Picture = '\uFFFC';

    /// <summary>
    /// Caps what a size mark can ask for: at a text size of 20, "500" would be 25 times as large
    /// and becomes 10.
    /// </summary>
    private const float LargestShare = 10;

    /// <param name="size">Of the text around the marks: they may give sizes of their own.</param>
    /// <param name="marks">From which letter on which one holds.</param>
    public static string Read(string text, float size, List<(int From, TextMark Mark)> marks)
    {
        var letters = new StringBuilder(text.Length);
        var open = new Stack<(string Name, TextMark Before)>();
        var now = TextMark.None;
        for (var i = 0; i < text.Length; i++)
        {
            var end = text[i] == '<' ? text.IndexOf('>', i) : -1;
            // After a refusal only the '<' is copied and the search goes on right behind it, so in
            // "a < b <u>c" the "<u>" still counts.
            if (end < 0 || !Apply(text.AsSpan(i + 1, end - i - 1), size, open, letters, marks, ref now))
            {
                letters.Append(text[i]);
                continue;
            }
            Hold(marks, letters.Length, now);
            i = end;
        }
        return letters.ToString();
    }

    private static void Hold(List<(int From, TextMark Mark)> marks, int from, TextMark mark)
    {
        // The list must already hold an entry when the first mark is met. Of several marks before
        // the same letter only the last look stays, so "<b><u>" leaves one entry and the positions
        // keep rising.
        if (marks[^1].From == from)
            marks.RemoveAt(marks.Count - 1);
        marks.Add((from, mark));
    }

    /// <summary>False: it is no mark, but part of the text.</summary>
    private static bool Apply(
        ReadOnlySpan<char> mark,
        float size,
        Stack<(string, TextMark)> open,
        StringBuilder letters,
        List<(int, TextMark)> marks,
        ref TextMark now
    )
    {
        if (mark is ['/', ..])
        {
            // Only the innermost open mark can be closed: in "<b><u>x</b>" the "</b>" stays as
            // text.
            if (open.Count == 0 || !mark[1..].SequenceEqual(open.Peek().Item1))
                return false;
            now = open.Pop().Item2;
            return true;
        }
        var split = mark.IndexOf('=');
        var name = split < 0 ? mark : mark[..split];
        var value = split < 0 ? default : ReadValue(mark[(split + 1)..]);
        switch (name)
        {
            case "br" when split < 0:
                letters.Append('\n');
                return true;
            case "sprite" when value.Length > 0:
                if (Assets.Load<Sprite>(value.ToString()) is { } sprite)
                {
                    // Holds for the picture's letter alone, because Read enters the unchanged look
                    // behind it once this returns. A sprite that doesn't load leaves no letter,
                    // but its mark still vanishes.
                    Hold(marks, letters.Length, now with { Sprite = sprite });
                    letters.Append(Picture);
                }
                return true;
        }
        var next = name switch
        {
            "color" when TryReadColour(value, out var colour) => now with { Colour = colour },
            "size" when ReadSize(value, size) is { } share => now with { Size = share },
            "b" when split < 0 => now, // all our fonts are heavy
            "u" when split < 0 => now with { IsUnderlined = true },
            "link" when value.Length > 0 => now with { Link = value.ToString() },
            "font" when value.Length > 0 => now with { Font = value.ToString() },
            _ => null,
        };
        if (next is null)
            return false;
        // Even "b", which changes nothing, is pushed, or its "</b>" would be refused.
        open.Push((name.ToString(), now));
        now = next;
        return true;
    }

    /// <summary>More may follow behind a value in quotes.</summary>
    private static ReadOnlySpan<char> ReadValue(ReadOnlySpan<char> text) =>
        text is ['"', ..] && text[1..].IndexOf('"') is >= 0 and var end ? text.Slice(1, end) : text;

    private static bool TryReadColour(ReadOnlySpan<char> text, out Colour colour)
    {
        if (Colour.TryParse(text, out colour))
            return true;
        var code = text switch
        {
            "white" => "#FFFFFF",
            "black" => "#000000",
            "red" => "#FF0000",
            "green" => "#00FF00",
            "blue" => "#0000FF",
            "yellow" => "#FFEB04",
            "orange" => "#FF8000",
            "grey" => "#808080",
            _ => "",
        };
        return Colour.TryParse(code, out colour);
    }

    /// <summary>"30" is a size, "120%" a share.</summary>
    private static float? ReadSize(ReadOnlySpan<char> text, float size)
    {
        var isShare = text is [.., '%'];
        // With a size of 20, "30" gives 1.5 and "120%" gives 1.2. Neither multiplies with a size
        // mark around it.
        return float.TryParse(isShare ? text[..^1] : text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && number > 0
            ? MathF.Min(number / (isShare ? 100 : size), LargestShare)
            : null;
    }
}
