namespace Corvane.Engine;

/// <summary>Where a line may end. Thai has no blanks between its words: its texts bear a U+200B there.</summary>
internal static class Breaks
{
    private const string NotFirst =
        "。、，．！？：；）」』】〉》］｝〕…ー・·々〜～％ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ)]}!?,.:;%”’»";
    private const string NotLast = "（「『【〈《［｛〔([{“‘«$¥€";
    private const string Particles = "はがをにへのも";
    private const string ChineseParticles = "的了着著吗嗎呢吧";
    private const string Stems = "おごちりきみびぎしじけべめせれえげ"; // お肉, 持ち帰る
    private const int LongWord = 7;
    private static readonly string[] s_thaiCounters =
    [
        "ก้อน",
        "ขั้น",
        "ครั้ง",
        "คน",
        "คัน",
        "ชั่วโมง",
        "ชิ้น",
        "ตัว",
        "นาที",
        "เม็ด",
        "ใบ",
        "ลูก",
        "วัน",
        "วินาที",
    ];

    /// <summary>Whether a new line may begin with that letter, when the last place where one may was at "from".</summary>
    public static bool IsBefore(ReadOnlySpan<char> text, int at, int from)
    {
        if (at <= 0 || at >= text.Length)
            return false;
        var (last, next) = (text[at - 1], text[at]);
        if (last == '\n')
            return true;
        if (char.IsWhiteSpace(next) || last == '\u00A0')
            return false; // blanks stay at the end of their line
        if (last == ' ' && at > 1 && char.IsDigit(text[at - 2]) && IsThaiCounter(text[at..]))
            return false;
        if (char.IsWhiteSpace(last) || last == '\u200B')
            return next is not ('–' or '—'); // a dash stays with the word before it
        if (last is '-' or '–' or '/' && at > 1 && char.IsLetter(next) && char.IsLetter(text[at - 2]))
            return true;
        if (IsInJapaneseWord(last, next) || at - from < LongWord && IsInJapanesePhrase(text, at) || char.IsDigit(last) && IsIdeograph(next))
            return false;
        return (IsIdeograph(last) || IsIdeograph(next) && (!char.IsPunctuation(last) || last is '…' or '—' or '”' or '’'))
            && !NotFirst.Contains(next)
            && !NotLast.Contains(last);
    }

    /// <summary>What is counted stays with its number.</summary>
    private static bool IsThaiCounter(ReadOnlySpan<char> text)
    {
        foreach (var counter in s_thaiCounters)
            if (text.StartsWith(counter))
                return true;
        return false;
    }

    /// <summary>
    /// Japanese has no blanks either. Its words seldom begin with hiragana, but behind a particle they may, and foreign ones are katakana.
    /// </summary>
    private static bool IsInJapaneseWord(char last, char next) =>
        IsKatakana(next)
            ? IsKatakana(last)
            : IsHiragana(next) && (IsHiragana(last) ? !Particles.Contains(last) : IsKatakana(last) || IsChinese(last));

    /// <summary>
    /// How much worse a line's end is there than behind a comma or blank. Two Chinese letters often are one word, and what looks like a
    /// particle may be the middle of one. Thai has blanks between its phrases.
    /// </summary>
    public static float CostBefore(ReadOnlySpan<char> text, int at) =>
        char.IsWhiteSpace(text[at - 1]) || char.IsPunctuation(text[at - 1]) ? 0
        : text[at - 1] == '\u200B'
        || IsChinese(text[at - 1]) && IsChinese(text[at]) && !ChineseParticles.Contains(text[at - 1])
        || IsHiragana(text[at - 1]) && IsHiragana(text[at])
            ? 0.5f
        : 0.1f;

    /// <summary>
    /// What better stays together, unless it gets long: two Chinese letters, a verb with its ending, a number with what it counts.
    /// </summary>
    private static bool IsInJapanesePhrase(ReadOnlySpan<char> text, int at)
    {
        var (last, next) = (text[at - 1], text[at]);
        if (IsHiragana(next))
            return IsHiragana(last) ? !IsBehindParticle(text, at) : char.IsLetterOrDigit(last) || last is '」' or '】';
        if (IsChinese(next))
            return Stems.Contains(last) || IsChinese(last) && text.ContainsAnyInRange('\u3041', '\u30FF');
        return IsKatakana(next) ? last is 'お' or 'ご' : IsKatakana(last) && char.IsDigit(next);
    }

    /// <summary>Behind a noun, that is. The same letters also end verbs (上がる, 進もう), and two particles may follow each other.</summary>
    private static bool IsBehindParticle(ReadOnlySpan<char> text, int at)
    {
        var (last, next) = (text[at - 1], text[at]);
        return last == 'を'
            || at > 1
                && char.IsLetterOrDigit(text[at - 2])
                && !IsHiragana(text[at - 2])
                && Particles.Contains(last)
                && !("にへの".Contains(last) && "はもがをの".Contains(next))
                && !("がも".Contains(last) && "らりるれろさしすせそう".Contains(next));
    }

    private static bool IsChinese(char letter) => letter is >= '\u3400' and <= '\u9FFF';

    private static bool IsHiragana(char letter) => letter is >= '\u3041' and <= '\u309F';

    private static bool IsKatakana(char letter) => letter is >= '\u30A1' and <= '\u30FF' and not '・';

    public static bool HasWordsWithoutBlanks(ReadOnlySpan<char> text) =>
        text.Contains('\u200B') || text.ContainsAnyInRange('\u3040', '\u9FFF');

    public static bool IsIdeograph(char letter) =>
        char.IsBetween(letter, '\u3000', '\u30FF')
        || char.IsBetween(letter, '\u3400', '\u9FFF')
        || char.IsBetween(letter, '\uF900', '\uFAFF')
        || char.IsBetween(letter, '\uFF00', '\uFFEF');
}
