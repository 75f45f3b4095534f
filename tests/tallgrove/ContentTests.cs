using System.Text.RegularExpressions;

namespace Tallgrove.Tests;

public partial class ContentTests
{
    [Fact]
    public void All_content_loads_without_a_complaint()
    {
        using var stage = new Stage();

        Complaints.None(Assets.Check());
    }

    /// <summary>Nobody fills in what is left open in a text that a layout shows by itself.</summary>
    [Fact]
    public void TextsOfLayoutsHaveNoGaps()
    {
        using var stage = new Stage();
        UI.Tables.Load();
        foreach (var file in Directory.EnumerateFiles(Assets.Folder, "*.view.xml", SearchOption.AllDirectories))
            foreach (Match shown in LocaleKeys().Matches(File.ReadAllText(file)))
                Assert.False(shown.Groups[1].Value.Locale().Contains("{0", StringComparison.Ordinal), $"{Path.GetFileName(file)} shows {shown.Groups[1].Value}, which needs a value.");
    }

    [GeneratedRegex("""<LocaleInfo _localeKey="(\w+)" />""")]
    private static partial Regex LocaleKeys();
}
