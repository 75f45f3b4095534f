namespace Corvane.Engine;

/// <summary>Which way letters run. Numbers and Latin words keep their way in an Arabic line, and the other way round.</summary>
internal static class Directions
{
    private const byte Neutral = 255;
    private const string Before = "+-−#$€₩";
    private const string Within = ",.:/";
    private const string Behind = "%°";

    /// <summary>
    /// A level for each letter: odd ones run from right to left, higher ones lie within lower ones. None: all run from left to right.
    /// </summary>
    public static byte[] LevelsOf(string text, out byte ground)
    {
        ground = 0;
        if (!HasBackwards(text))
            return [];
        var levels = new byte[text.Length];
        // by its first letter, but a name at the beginning turns no sentence round
        ground = (byte)(Fonts.RunsBackwards || IsRightToLeft(text.FirstOrDefault(char.IsLetter)) ? 1 : 0);
        var (line, isAfterArabic) = (ground, ground == 1);
        for (var i = 0; i < text.Length; i++)
        {
            if (IsRightToLeft(text[i]))
                (levels[i], isAfterArabic) = (1, true);
            else if (char.IsLetter(text[i]))
                (levels[i], isAfterArabic) = ((byte)(ground * 2), false);
            else if (char.IsDigit(text[i]))
                levels[i] = (byte)(isAfterArabic ? 2 : ground * 2);
            else
                levels[i] = Neutral;
        }
        // all else goes with both its neighbours, or with the line
        for (var i = 0; i < text.Length; i++)
        {
            if (levels[i] != Neutral)
                continue;
            // signs belong to their number
            for (; i < text.Length && levels[i] == Neutral && Behind.Contains(text[i]) && IsDigit(i - 1); i++)
                levels[i] = levels[i - 1];
            var end = i;
            while (end < text.Length && levels[end] == Neutral)
                end++;
            var next = end;
            for (; end > i && Before.Contains(text[end - 1]) && IsDigit(end); end--)
                levels[end - 1] = levels[end];
            var isInNumber =
                end == i + 1 && Within.Contains(text[i]) && IsDigit(i - 1) && IsDigit(end)
                // as counters without a word
                || text.AsSpan(i, end - i).SequenceEqual(" / ") && i > 0 && levels[i - 1] == 2 && IsDigit(end);
            var (before, behind) = (WayOf(i - 1), WayOf(end));
            levels
                .AsSpan(i, end - i)
                .Fill(
                    isInNumber ? levels[i - 1]
                    : before == behind ? before
                    : ground
                );
            i = next;
        }
        return levels;

        bool IsDigit(int at) => at >= 0 && at < text.Length && char.IsDigit(text[at]);

        // numbers behind Arabic letters count as Arabic for what stands beside them
        byte WayOf(int at) =>
            at < 0 || at >= text.Length ? line
            : levels[at] == 2 && !IsBehindLatin(at) ? (byte)1
            : levels[at];

        bool IsBehindLatin(int at)
        {
            while (at >= 0 && !char.IsLetter(text[at]))
                at--;
            return at >= 0 && !IsRightToLeft(text[at]);
        }
    }

    public static bool HasBackwards(ReadOnlySpan<char> text) =>
        text.ContainsAnyInRange('\u0590', '\u08FF') || text.ContainsAnyInRange('\uFB1D', '\uFEFC');

    private static bool IsRightToLeft(char letter) =>
        char.IsBetween(letter, '\u0590', '\u08FF') && !char.IsBetween(letter, '\u0660', '\u0669')
        || char.IsBetween(letter, '\uFB1D', '\uFDFF')
        || char.IsBetween(letter, '\uFE70', '\uFEFC');
}
