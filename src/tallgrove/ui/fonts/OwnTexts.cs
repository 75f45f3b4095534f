using System.Text.Json;

namespace Tallgrove.UI;

/// <summary>
/// What is said before the tables are there, beside the game, or in languages that it does not speak. All of it stands in OwnTexts.json,
/// which is part of the program: no file that is missing can take it away.
/// </summary>
public static class OwnTexts
{
    private const string OTHERWISE = "en";

    /// <summary>In the game's language.</summary>
    public static string[] Of(string what) => Find(what, [FontManager.CodeOf(GameLanguage.Current)]);

    /// <summary>In the language of the device, as what the phone itself says.</summary>
    public static string[] OfDevice(string what) => Find(what, FontManager.DeviceCodes);

    /// <summary>Read each time: hardly anybody hears any of it twice.</summary>
    private static string[] Find(string what, IEnumerable<string> codes)
    {
        using var file = typeof(OwnTexts).Assembly.GetManifestResourceStream(nameof(OwnTexts))!;
        using var all = JsonDocument.Parse(file);
        var languages = all.RootElement.GetProperty(what);
        var code = codes.FirstOrDefault(code => languages.TryGetProperty(code, out _), OTHERWISE);
        return [.. languages.GetProperty(code).EnumerateArray().Select(static text => text.GetString()!)];
    }
}
