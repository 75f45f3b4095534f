using System.Numerics;
using System.Text.RegularExpressions;
using static Corvane.Engine.Tests.Screen;

namespace Corvane.Engine.Tests;

public sealed class LabelTests : IDisposable
{
    private readonly Screen _screen = new();
    public void Dispose() => _screen.Dispose();

    private Label Label(string text, Vector2 size = default)
    {
        var label = Element<Label>(_screen.Canvas, size);
        (label.Text, label.FontSize) = (text, 26);
        return label;
    }

    /// <summary>The letters of each line from left to right, as they are seen.</summary>
    private static string Seen(Label label)
    {
        var plain = Regex.Replace(label.Text, "</?(b|color)[^>]*>", "");
        var lines = label.Glyphs.ToArray().GroupBy(glyph => glyph.Line).OrderByDescending(line => line.Key);
        return string.Join('|', lines.Select(line => string.Concat(line.Select(glyph => plain[glyph.Looks.Letter])).Trim()));
    }

    [Theory]
    [InlineData("Feed the tiny ones", 150, "Feed the|tiny ones")]
    [InlineData("Feed the tiny ones", 400, "Feed the tiny ones")]
    [InlineData("Feed\nthem", 400, "Feed|them")]
    [InlineData("Feed\n", 400, "Feed")]
    [InlineData("half-fed friends", 100, "half-fed|friends")]
    [InlineData("<color=#FFE05A>Feed</color> <b>them</b>", 400, "Feed them")]
    [InlineData("2 < 3 <wow>", 400, "2 < 3 <wow>")]
    [InlineData("恐竜の卵、孵化。", 110, "恐竜の|卵、孵|化。")]
    [InlineData("공룡 알 부화", 90, "공룡 알|부화")]
    [InlineData("supercalifragilistic", 100, "superca|lifragilis|tic")]
    public void LinesEndWhereTheyMay(string text, float width, string seen)
    {
        var label = Label(text, new Vector2(width, 200));
        label.IsAutoSized = false;
        Assert.Equal(seen, Seen(label));
    }

    [Fact]
    public void ArabicRunsBackwardsButNumbersAndNamesDoNot()
    {
        var label = Label("بيضة 24 Rex", new Vector2(400, 40));
        Assert.Equal("Rex 24 ةضيب", Seen(label));
        label.Text = "Rex بيضة 24!";
        Assert.Equal("Rex 24 ةضيب!", Seen(label));
    }

    [Fact]
    public void ItsSizeIsKnownAtOnceAndLayoutsFollow()
    {
        var row = Element<HorizontalLayout>(_screen.Canvas, new Vector2(600, 50));
        row.Spacing = 10;
        var (first, second) = (Label("12"), Label("34"));
        foreach (var label in (Label[])[first, second])
        {
            label.Object.SetParent(row.Object);
            var fitter = label.Object.Add<ContentFitter>();
            fitter.FitsWidth = fitter.FitsHeight = true;
        }
        Interface.RebuildNow(row.Object.Rect!);
        var (width, place) = (first.Object.Rect!.Width, second.Object.Rect!.Bounds.X);
        Assert.Equal(first.PreferredSize, first.Object.Rect.Size);
        Assert.InRange(width, 20, 40);

        first.Text = "12,345";
        Interface.RebuildNow(row.Object.Rect!);
        Assert.Equal(place + first.PreferredSize.X - width, second.Object.Rect.Bounds.X, 3);
        Assert.Single(first.Glyphs.ToArray().GroupBy(glyph => glyph.Line));
    }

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
    public void LinksWordsAndLettersAreFoundUnderThePointer()
    {
        var label = Label("Read the <link=terms><u>terms of play</u></link> now", new Vector2(600, 40));
        var glyphs = label.Glyphs.ToArray();
        Vector2 Over(int letter) => label.Object.Rect!.ToSpace(new Vector2(glyphs[letter].X + 2, glyphs[letter].Line));
        Assert.Equal((null, "terms", "terms", null), (label.LinkAt(Over(5)), label.LinkAt(Over(9)), label.LinkAt(Over(21)), label.LinkAt(Over(23))));
        Assert.Equal("terms", label.WordAt(Over(11)));
        Assert.Equal(7, label.LetterAt(new Vector2(glyphs[7].X + 1, glyphs[7].Line)));
        Assert.Equal(glyphs[7].X, label.PlaceOf(7).X);
    }

    [Fact]
    public void EachTextMayBeRewritten()
    {
        Corvane.Engine.Label.Rewrite = (_, text) => text.ToUpperInvariant();
        var label = Label("abc", new Vector2(200, 40));
        var wide = label.PreferredSize.X;
        Corvane.Engine.Label.Rewrite = null;
        label.Text = "abd";
        Assert.NotEqual(wide, label.PreferredSize.X);
    }
}
