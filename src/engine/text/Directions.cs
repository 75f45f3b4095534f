namespace Corvane.Engine;

/// <summary>Which way letters run. Numbers and Latin words keep their way in an Arabic line, and the other way round.</summary>
internal static class Directions
{
    private const byte Neutral = 255;

    /// <summary>A level for each letter: odd ones run from right to left. Higher ones lie within lower ones.</summary>
    public static byte[] LevelsOf(string text, out byte ground)
    {
        var levels = new byte[text.Length];
        var first = text.AsSpan().IndexOfAnyInRange('\u0590', '\uFEFC');
        if (first < 0 || !text.AsSpan(first).ContainsAnyInRange('\u0590', '\u08FF') && !text.AsSpan(first).ContainsAnyInRange('\uFB1D', '\uFEFC'))
        {
            ground = 0;
            return levels;
        }

        ground = 0;
        foreach (var letter in text)
            if (IsRightToLeft(letter) || char.IsLetter(letter))
            {
                ground = (byte)(IsRightToLeft(letter) ? 1 : 0);
                break;
            }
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
        // a point within a number belongs to it, all else goes with both its neighbours or with the line
        for (var i = 0; i < text.Length; i++)
        {
            if (levels[i] != Neutral)
                continue;
            var end = i;
            while (end < text.Length && levels[end] == Neutral)
                end++;
            var isInNumber = end == i + 1 && text[i] is ',' or '.' or ':' or '/' && i > 0 && char.IsDigit(text[i - 1]) && end < text.Length && char.IsDigit(text[end]);
            var (before, behind) = (WayOf(i - 1), WayOf(end));
            var level = isInNumber ? levels[i - 1] : before == behind ? before : ground;
            levels.AsSpan(i, end - i).Fill(level);
            i = end;
        }
        return levels;

        // numbers among Arabic letters count as Arabic for what stands beside them
        byte WayOf(int at) => at < 0 || at >= text.Length ? line : levels[at] == 2 && char.IsDigit(text[at]) ? (byte)1 : levels[at];
    }

    private static bool IsRightToLeft(char letter) => letter is >= '\u0590' and <= '\u08FF' and not (>= '\u0660' and <= '\u0669') or >= '\uFB1D' and <= '\uFDFF' or >= '\uFE70' and <= '\uFEFC';
}
