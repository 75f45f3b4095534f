namespace Corvane.Engine;

/// <summary>Where a line may end. Thai has no blanks between its words: its texts bear a U+200B there.</summary>
internal static class Breaks
{
    private const string NotFirst = "。、，．！？：；）」』】〉》］｝〕…ー・·々〜～％ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ)]}!?,.:;%”’»";
    private const string NotLast = "（「『【〈《［｛〔([{“‘«$¥€";
    private const string Particles = "はがをにへのも";
    private const string ChineseParticles = "的了着著吗嗎呢吧";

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
            return next is not ('–' or '—'); // a dash stays with the word before it
        if (last is '-' or '–' or '/' && at > 1 && char.IsLetter(next) && char.IsLetter(text[at - 2]))
            return true;
        if (IsInJapaneseWord(last, next) || char.IsDigit(last) && IsIdeograph(next))
            return false;
        return (IsIdeograph(last) || IsIdeograph(next) && (!char.IsPunctuation(last) || last is '…' or '—' or '”' or '’')) && !NotFirst.Contains(next) && !NotLast.Contains(last);
    }

    /// <summary>Japanese has no blanks either. Its words seldom begin with hiragana, but behind a particle they may, and foreign ones are katakana.</summary>
    private static bool IsInJapaneseWord(char last, char next) =>
        IsKatakana(next) ? IsKatakana(last) : IsHiragana(next) && (IsHiragana(last) ? !Particles.Contains(last) : IsKatakana(last) || IsChinese(last));

    /// <summary>How much worse a line's end is there than behind a comma or blank. Two Chinese letters often are one word, and what looks like a particle may be the middle of one.</summary>
    public static float CostBefore(ReadOnlySpan<char> text, int at) =>
        char.IsWhiteSpace(text[at - 1]) || char.IsPunctuation(text[at - 1]) ? 0
        : IsChinese(text[at - 1]) && IsChinese(text[at]) && !ChineseParticles.Contains(text[at - 1]) || IsHiragana(text[at - 1]) && IsHiragana(text[at]) ? 0.5f
        : 0.1f;

    private static bool IsChinese(char letter) => letter is >= '\u3400' and <= '\u9FFF';
    private static bool IsHiragana(char letter) => letter is >= '\u3041' and <= '\u309F';
    private static bool IsKatakana(char letter) => letter is >= '\u30A1' and <= '\u30FF' and not '・';

    public static bool HasIdeographs(ReadOnlySpan<char> text) => text.ContainsAnyInRange('\u3040', '\u9FFF');

    public static bool IsIdeograph(char letter) =>
        letter is >= '\u3040' and <= '\u30FF' or >= '\u3400' and <= '\u9FFF' or >= '\uF900' and <= '\uFAFF' or >= '\uFF00' and <= '\uFFEF' or >= '\u3000' and <= '\u303F';
}
