namespace Corvane.Engine;

/// <summary>Where a line may end.</summary>
internal static class Breaks
{
    private const string NotFirst = "。、，．！？：；）」』】〉》…ー・々ぁぃぅぇぉっゃゅょァィゥェォッャュョ)]}!?,.:;%";
    private const string NotLast = "（「『【〈《([{$¥€";

    /// <summary>Whether a new line may begin with that letter.</summary>
    public static bool IsBefore(string text, int at)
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
        return (IsIdeograph(last) || IsIdeograph(next)) && !NotFirst.Contains(next) && !NotLast.Contains(last)
            && (IsIdeograph(last) && IsIdeograph(next) || !char.IsPunctuation(last));
    }

    private static bool IsIdeograph(char letter) =>
        letter is >= '\u3040' and <= '\u30FF' or >= '\u3400' and <= '\u9FFF' or >= '\uF900' and <= '\uFAFF' or >= '\uFF00' and <= '\uFFEF' or >= '\u3000' and <= '\u303F';
}
