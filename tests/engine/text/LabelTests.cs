/*
 * Checks how a label turns its text into placed glyphs: line breaks, shrinking, ellipses, Arabic
 * order, fonts, marks, links and allocations. Label creates an element with font size 26, a test
 * sets further properties, and only then reads Glyphs, which reflect the settings of that moment.
 * Seen turns glyphs back into text with | between lines, so that a layout can be compared with a
 * string. The widths in the rows fit this font size and these fonts; changing either moves the
 * expected breaks.
 */
using System.Numerics;
using System.Text.RegularExpressions;
using static Corvane.Engine.Tests.Screen;

namespace Corvane.Engine.Tests;

public sealed class LabelTests : IDisposable
{
    private readonly Screen _screen = new();

    public void Dispose() => _screen.Dispose();

    /// <summary>
    /// Without a size the label serves for asking its PreferredSize.
    /// </summary>
    private Label Label(string text, Vector2 size = default)
    {
        var label = Element<Label>(_screen.Canvas, size);
        (label.Text, label.FontSize) = (text, 26);
        return label;
    }

    /// <summary>The letters of each line from left to right, as they are seen.</summary>
    private static string Seen(Label label)
    {
        // Looks.Letter counts in the text without its marks, so they must go before it is used as
        // an index. Only b and color are removed here; a row with another mark would read the
        // wrong letters.
        var plain = Regex.Replace(label.Text, "</?(b|color)[^>]*>", "");
        var lines = label.Glyphs.ToArray().GroupBy(glyph => glyph.Line);
        // Lines come from the glyphs, so a line without any does not show: "Feed\n" gives "Feed".
        // Trim drops the blanks left at a break.
        return string.Join('|', lines.Select(line => string.Concat(line.Select(glyph => plain[glyph.Looks.Letter])).Trim()));
    }

    [Theory]
    [InlineData("Feed the tiny ones", 150, "Feed the|tiny ones")]
    [InlineData("Feed the tiny ones", 400, "Feed the tiny ones")]
    [InlineData("Open it before the event ends", 280, "Open it before|the event ends")]
    [InlineData("Feed\nthem", 400, "Feed|them")]
    [InlineData("Feed\n", 400, "Feed")]
    [InlineData("half-fed friends", 100, "half-fed|friends")]
    [InlineData("<color=#FFE05A>Feed</color> <b>them</b>", 400, "Feed them")]
    [InlineData("2 < 3 <wow>", 400, "2 < 3 <wow>")]
    [InlineData("恐竜の卵、孵化。", 110, "恐竜の|卵、|孵化。")]
    [InlineData("游戏已保存在这台设备上。登录后，还能保存到账号里。", 420, "游戏已保存在这台设备上。|登录后，还能保存到账号里。")]
    [InlineData("把肉肉带回家，歇一歇。", 230, "把肉肉带回家，|歇一歇。")]
    [InlineData("你玩你的，他们走他们的。队伍越强越快。", 230, "你玩你的，|他们走他们的。|队伍越强越快。")]
    [InlineData("很久很久以前的故事", 200, "很久很久以前的|故事")]
    [InlineData("新！\n登录后，能保存。\n", 160, "新！|登录后，|能保存。")]
    [InlineData("仲間のレベルが上がると、像も育ちます。", 360, "仲間のレベルが上がると、|像も育ちます。")]
    [InlineData("ลอง\u200Bของ 3 คน! ลม\u200Bแรง\u200Bมาก\u200Bนะ", 200, "ลอง\u200Bของ 3 คน!|ลม\u200Bแรง\u200Bมาก\u200Bนะ")]
    [InlineData(
        "นอน\u200Bกลาง\u200Bลาน เจอ\u200Bลม\u200Bแรง\u200Bลอง\u200Bมา\u200Bนอน\u200Bรอง!",
        320,
        "นอน\u200Bกลาง\u200Bลาน|เจอ\u200Bลม\u200Bแรง\u200Bลอง\u200Bมา\u200Bนอน\u200Bรอง!"
    )]
    [InlineData("공룡 알 부화", 90, "공룡 알|부화")]
    [InlineData("supercalifragilistic", 100, "superca|lifragilis|tic")]
    public void LinesEndWhereTheyMay(string text, float width, string seen)
    {
        var label = Label(text, new Vector2(width, 200));
        // Otherwise the text would shrink to fit instead of breaking at size 26.
        label.IsAutoSized = false;
        Assert.Equal(seen, Seen(label));
    }

    [Theory]
    [InlineData("Feed")]
    [InlineData("the tiny ones, the hungry ones and the sleepy ones")]
    [InlineData("<b>all</b>")]
    [InlineData("ةضيب")]
    [InlineData("")]
    public void WhatIsWrittenLooksLikeWhatIsSet(string whom)
    {
        // The same words reach one label as Text and the other through Write; glyphs and Text must
        // not differ.
        var (set, written) = (Label($"{1250} {whom}", new Vector2(150, 200)), Label("before", new Vector2(150, 200)));
        // Reading the glyphs here makes the second label lay out its old text first, so Write has
        // something to replace.
        Assert.Equal("before", Seen(written));
        written.Write($"{1250} {whom}");
        Assert.Equal(set.Glyphs.ToArray(), written.Glyphs.ToArray());
        Assert.Equal(set.Text, written.Text);
        // Shorter than before, to show that no letters of the longer text remain.
        written.Write($"{7}");
        Assert.Equal("7", Seen(written));
    }

    [Theory]
    [InlineData("เป็น\u200Bไง\u200Bบ้าง ดี", "เป็น\u200B|ไง\u200B|บ้าง |ดี")]
    [InlineData("ネギリさんに会う。10個のタマゴをかえす", "ネギリさんに|会う。|10個の|タマゴを|かえす")]
    [InlineData("毎日プレゼントは、レベル5から巣でもらえます。", "毎日|プレゼントは、|レベル5から|巣でもらえます。")]
    [InlineData(
        "理由はだれも知りません。お肉を持ち帰ると、力が上がります。",
        "理由は|だれも|知りません。|お肉を|持ち帰ると、|力が|上がります。"
    )]
    [InlineData("シダばあちゃんにあいさつして、プレゼントをもらおう。", "シダばあちゃんに|あいさつして、|プレゼントを|もらおう。")]
    [InlineData("咬10只鸡，很好", "咬|10只|鸡，|很|好")]
    [InlineData("“咬”一口……吃——走", "“咬”|一|口……|吃|——|走")]
    [InlineData("Кусь — и готово", "Кусь — |и |готово")]
    public void LinesBreakBetweenWordsWithoutBlanks(string text, string parts)
    {
        // Where the current part begins. It moves only when a break is found: in "咬10只鸡" the break
        // at 1 sets it to 1, and the one before 鸡 at 4 is then asked for with from = 1. Select
        // runs in order, on which this depends.
        var from = 0;
        Assert.Equal(
            parts,
            string.Concat(text.Select((letter, at) => Breaks.IsBefore(text, at, from) ? $"|{text[from = at]}" : $"{letter}"))
        );
    }

    /// <summary>
    /// The expected text is what stands from left to right, so بيضة appears reversed. The first
    /// word sets the direction of the line: after an Arabic one Rex ends up at the left, while a
    /// line that begins with Rex keeps it there and leaves the "!" at the right. Signs, separators
    /// and units stay with their number.
    /// </summary>
    [Theory]
    [InlineData("بيضة 24 Rex", "Rex 24 ةضيب")]
    [InlineData("Rex بيضة 24!", "Rex 24 ةضيب!")]
    [InlineData("بيضة +1,250.5% بيضة", "ةضيب +1,250.5% ةضيب")]
    [InlineData("بيضة 3 / 10", "3 / 10 ةضيب")]
    [InlineData("بيضة 02D 05H", "02D 05H ةضيب")]
    [InlineData("بيضة 1.2k / 10k", "1.2k / 10k ةضيب")]
    public void ArabicRunsBackwardsButNumbersAndNamesDoNot(string text, string seen) =>
        Assert.Equal(seen, Seen(Label(text, new Vector2(600, 40))));

    [Fact]
    public void ANameAtTheBeginningTurnsNoArabicSentenceRound()
    {
        // The same text as in a row above, but with Arabic as the language the sentence runs from
        // right to left although it begins with a Latin name: Rex stands at the right and the "!"
        // at the left.
        Fonts.Language = "ar";
        Assert.Equal("!24 ةضيب Rex", Seen(Label("Rex بيضة 24!", new Vector2(600, 40))));
    }

    [Fact]
    public void ArabicLinesBeginTogetherAtTheRightBesideThePictureThatTheyBelongTo()
    {
        var label = Label("بيضة بيضة بيضة\nبيضة", new Vector2(600, 80));
        label.Align = new Vector2(0, 0.5f);
        var lines = label.Glyphs.ToArray().GroupBy(static glyph => glyph.Line).ToArray();
        // Align.X = 0 puts the block of lines at the left edge, which the longer line touches.
        Assert.Equal(label.Object.Rect!.Rect.X, lines[0].First().X, 0.5f);
        // Within the block the lines share their right end. The last glyph is the first letter
        // read, the same in both lines, so their X can be compared.
        Assert.Equal(lines[0].Last().X, lines[1].Last().X, 0.5f);
    }

    /// <summary>
    /// One family per glyph, blanks included. A single ğ moves its whole word to Nunito but not the
    /// word before it, and Turkish uses Nunito even without one. The egg is two chars in the string
    /// but one glyph.
    /// </summary>
    [Theory]
    [InlineData("en", "Müge ğ", "Fredoka Fredoka Fredoka Fredoka Fredoka Nunito")]
    [InlineData("en", "Müğe", "Nunito Nunito Nunito Nunito")]
    [InlineData("tr", "Mü 5", "Nunito Nunito Nunito Nunito")]
    [InlineData("ko", "Lv5 알", "Fredoka Fredoka Fredoka Fredoka Jua")]
    [InlineData("ko", "🥚 알", "Noto Emoji,Fredoka,Jua")]
    [InlineData("en", "恐竜", "Rounded Mplus 1c,Rounded Mplus 1c")]
    [InlineData("en", "恐龙", "Noto Sans SC,Noto Sans SC")]
    [InlineData("zh-Hant", "直門", "Noto Sans TC,Noto Sans TC")]
    public void EachLanguageHasItsFontsAndEachWordOnlyOne(string language, string text, string fonts)
    {
        Fonts.Language = language;
        var seen = Label(text, new Vector2(600, 40)).Glyphs.ToArray().Select(glyph => glyph.Looks.Face!.Typeface.FamilyName);
        // Names that contain blanks need the comma as separator.
        Assert.Equal(fonts.Split(fonts.Contains(',') ? ',' : ' '), seen);
    }

    [Theory]
    [InlineData("Level\nup", 200, "Level up")]
    [InlineData("Level up your friend", 100, "Level")]
    [InlineData("Level up your friend", 130, "Level up")]
    public void OneLineEndsWithAnEllipsisWhereItDoesNotFit(string text, float width, string seen)
    {
        var label = Label(text, new Vector2(width, 40));
        (label.IsOneLine, label.IsAutoSized) = (true, false);
        // A label with nothing but an ellipsis tells which glyph id to look for.
        var dots = Label("…", new Vector2(100)).Glyphs[0].Looks.Id;
        var glyphs = label.Glyphs.ToArray();
        Assert.Equal(text.Length > seen.Length, glyphs[^1].Looks.Id == dots);
        // The blank before the ellipsis is dropped as well: "Level" leaves 5 letters, not 6.
        Assert.Equal(seen.Length, glyphs.Count(glyph => glyph.Looks.Id != dots));
        // From the left edge of the first glyph to the right edge of the last. Advance is relative
        // to the font size, hence the 26.
        Assert.InRange(glyphs[^1].X + glyphs[^1].Looks.Advance * 26 - glyphs[0].X, 0, width);
    }

    [Theory]
    [InlineData("999.99m", 90, "999.9m")]
    [InlineData("999.99m", 72, "999m")]
    [InlineData("12.34k/999.99m", 135, "12.3k/999m")]
    [InlineData("4.99", 40, "4.")] // the point is an ellipsis: a price stays as it is
    public void AnAmountLosesItsDecimalsBeforeItsUnit(string text, float width, string seen)
    {
        var label = Label(text, new Vector2(width, 40));
        (label.IsOneLine, label.IsAutoSized) = (true, false);
        // Letter still points into the full text, so this shows which letters were kept: of
        // "999.99m" first a decimal goes, then the rest together with the point, while the m
        // stays.
        Assert.Equal(seen, string.Concat(label.Glyphs.ToArray().Select(glyph => text[glyph.Looks.Letter])));
    }

    [Fact]
    public void MarksNeitherBreakOneLineNorMakeLettersWithoutEnd()
    {
        var label = Label("Level<br>up <size=99999999>!</size>", new Vector2(2000, 40));
        label.IsOneLine = true;
        // The br must not open a second line, and the size must be held at 10 or below whatever
        // the mark asks for.
        Assert.All(label.Glyphs.ToArray(), glyph => Assert.True(glyph.Line == 0 && glyph.Looks.Size <= 10));
    }

    /// <summary>
    /// The second text still fits on one line at about 20 and so only shrinks. The third is too
    /// long for that and breaks: at 20 into two lines where the height is 40, at the full 26 into
    /// three where it is 100. A long word shrinks rather than being cut.
    /// </summary>
    [Theory]
    [InlineData("Level up", 200, 40, 26, 1)]
    [InlineData("Level up your friend", 200, 40, 20, 1)]
    [InlineData("Level up your friend once and for all", 200, 40, 20, 2)]
    [InlineData("Level up your friend once and for all", 200, 100, 26, 3)]
    [InlineData("Zusammengehörigkeit", 220, 100, 22, 1)]
    public void LongTextsGetSmallerBeforeTheyBreak(string text, float width, float height, float size, int lines)
    {
        var label = Label(text, new Vector2(width, height));
        var count = label.Glyphs.ToArray().GroupBy(glyph => glyph.Line).Count();
        Assert.Equal((lines, true), (count, MathF.Abs(label.UsedSize - size) <= 1));
    }

    [Fact]
    public void LinksAndLettersAreFoundUnderThePointer()
    {
        var label = Label("Read the <link=terms><u>terms of play</u></link> now", new Vector2(600, 40));
        var glyphs = label.Glyphs.ToArray();
        // A spot on the letter, taken from the label's own space into the one that LinkAt expects;
        // LetterAt and PlaceOf below work with the label's own.
        Vector2 Over(int letter) => label.Object.Rect!.ToSpace(new Vector2(glyphs[letter].X + 2, glyphs[letter].Baseline + 5));
        // Marks make no glyphs, so the link covers letters 9 to 21. The rows ask for its first and
        // last letter and for one on either side.
        Assert.Equal(
            (null, "terms", "terms", null),
            (label.LinkAt(Over(5)), label.LinkAt(Over(9)), label.LinkAt(Over(21)), label.LinkAt(Over(23)))
        );
        Assert.Equal(7, label.LetterAt(new Vector2(glyphs[7].X + 1, glyphs[7].Baseline)));
        Assert.Equal(glyphs[7].X, label.PlaceOf(7).X);
    }

    [Fact]
    public void EachTextMayBeRewritten()
    {
        var label = Label("Lv.12", new Vector2(200, 40));
        // Marks that Rewrite puts in are read too: only the 12 changes its font.
        label.Rewrite = text => text.Replace("12", "<font=\"jua\" material=\"plain\">12</font>");
        Assert.Equal(
            "Fredoka,Fredoka,Fredoka,Jua,Jua",
            string.Join(',', label.Glyphs.ToArray().Select(glyph => glyph.Looks.Face!.Typeface.FamilyName))
        );

        // An exception from Rewrite must not reach whoever reads Glyphs; the five letters of the
        // text itself are shown.
        label.Rewrite = _ => throw new FormatException("no ink");
        Assert.Equal(5, label.Glyphs.Length); // as it is
    }

    [Fact]
    public void PlayersCannotWriteMarks()
    {
        var label = Label("<b>me</b>", new Vector2(200, 40));
        Assert.Equal(2, label.Glyphs.Length);
        label.ReadsMarks = false;
        // All nine characters are now letters, the marks among them.
        Assert.Equal(9, label.Glyphs.Length);
    }

    [Fact]
    public void TheGapBetweenWordsIsTheSameBeforeAllLetters()
    {
        // Glyph 1 is the blank, so this is the distance from it to the next letter. Rounded to
        // hundredths it must be a single value for all nine letters, even those such as A, V and T
        // that fonts often kern.
        foreach (var end in ".:,ey")
            Assert.Single(
                "AVTYWQon1"
                    .Select(letter =>
                        Label($"{end} {letter}", new Vector2(200, 40)).Glyphs is var glyphs ? MathF.Round(glyphs[2].X - glyphs[1].X, 2) : 0
                    )
                    .Distinct()
            );
        Assert.Equal(Gap("o"), Gap(":"), 1f);

        // From the start of the first glyph to the 5, less the width of the first alone: what is
        // left is the gap one sees. The "is var" always matches and only gives the glyphs a name,
        // so the 0 is not reached.
        float Gap(string end) =>
            Label($"{end} 5", new Vector2(200, 40)).Glyphs is var glyphs ? glyphs[2].X - glyphs[0].X - Label(end).PreferredSize.X : 0;
    }

    [Fact]
    public void LargeLettersMakeTheirLineHigher()
    {
        var (plain, large) = (Label("one\ntwo").PreferredSize.Y, Label("one\n<size=200%>two</size>").PreferredSize.Y);
        // Two plain lines against one plain and one of double height: 3 / 2 = 1.5.
        Assert.Equal(1.5f, large / plain, 3);
    }

    [Fact]
    public void ChangingNumbersAllocateLittle()
    {
        var (label, number) = (Label("0 HP", new Vector2(200, 40)), 1000);
        void Show(string text)
        {
            label.Text = text;
            // Reading the glyphs makes sure that the layout is part of what is measured.
            _ = label.Glyphs;
        }
        Assert.Equal(
            0,
            Allocations.Of(() =>
            {
                // These texts are literals, so anything counted here would come from the label.
                Show("12 HP");
                Show("13 HP");
            })
        );
        // The interpolation makes a new string, so the least is 1; number++ keeps the text from
        // being one already shown.
        Assert.InRange(Allocations.Of(() => Show($"{number++} HP")), 1, 1000);
    }
}
