namespace Corvane.Engine;

/// <summary>Where a line may end.</summary>
internal static class Breaks
{
    private const string NotFirst = "。、，．！？：；）」』】〉》…ー・々ぁぃぅぇぉっゃゅょァィゥェォッャュョ)]}!?,.:;%”’»～";
    private const string NotLast = "（「『【〈《([{$¥€";

    /// <summary>Whether a new line may begin with that letter.</summary>
    public static bool IsBefore(ReadOnlySpan<char> text, int at)
    {
        if (at <= 0 || at >= text.Length)
            return false;
        var (last, next) = (text[at - 1], text[at]);
        if (last == '\n')
            return true;
        if (char.IsWhiteSpace(next) || last == '\u00A0')
            return false; // blanks stay at the end of their line
        if (char.IsWhiteSpace(last) || last == '\u200B')
            return true;
        if (last is '-' or '–' or '/' && at > 1 && char.IsLetter(next) && char.IsLetter(text[at - 2]))
            return true;
        if (IsThai(last) && IsThai(next))
            return IsBetweenSyllables(last, next);
        return (IsIdeograph(last) || IsIdeograph(next)) && !NotFirst.Contains(next) && !NotLast.Contains(last)
            && (IsIdeograph(last) && IsIdeograph(next) || !char.IsPunctuation(last));
    }

    public static bool IsIdeograph(char letter) =>
        letter is >= '\u3040' and <= '\u30FF' or >= '\u3400' and <= '\u9FFF' or >= '\uF900' and <= '\uFAFF' or >= '\uFF00' and <= '\uFFEF' or >= '\u3000' and <= '\u303F';

    private static bool IsThai(char letter) => letter is >= '\u0E00' and <= '\u0E7F';

    /// <summary>Thai has no blanks between words, but its vowels show where many syllables begin: before เแโใไ and behind ะำๆ.</summary>
    private static bool IsBetweenSyllables(char last, char next) =>
        next is >= '\u0E40' and <= '\u0E44' && last is not (>= '\u0E40' and <= '\u0E44') || last is '\u0E30' or '\u0E33' or '\u0E46' && next is >= '\u0E01' and <= '\u0E2E';
}
