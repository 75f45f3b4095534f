/*
 * Looks for a font file in the system's folders, registers it under one fixed name and returns a
 * text style that uses it. The preferred names are tried first, then the found files in sorted
 * order, until Fonts.Add accepts one. The accepted path is kept, so later calls skip the search
 * and only add the style again.
 */
namespace Tallgrove.Developer;

/// <summary>A sober font of the system for the console: it tells l, I and 1 apart, and knows what players write.</summary>
public static class RuntimeDebugLoggerFontFactory
{
    private const string FONT = "RuntimeDebugLoggerDynamicFont";
    private const string OWN_STYLE = "tool";
    private const string LETTERS = "lI1";

    private static readonly string[] s_candidates =
    [
        "NotoSansCJK",
        "NotoSansKR",
        "NanumGothic",
        "DroidSansFallback",
        "Roboto",
        "DroidSans",
        "Arial",
    ];

    [Lasting]
    private static string? _cachedFontAsset;

    /// <returns>The name of a text style.</returns>
    public static string GetOrCreate()
    {
        // A failure is not remembered: the next call searches the folders again.
        if (_cachedFontAsset is null && !TryCreate(SystemFonts()))
        {
            Log.Warning("[RuntimeDebugLogger] no font of the system can be read: the tools' own takes its place");
            return OWN_STYLE;
        }
        TextStyles.Add(new TextStyle { Name = FONT, Font = FONT });
        return FONT;
    }

    private static bool TryCreate(IReadOnlyList<string> files)
    {
        // One file is tried for each name, the first that matches. If it is refused, other matches
        // for that name get their turn only in the second loop.
        foreach (var candidate in s_candidates)
            if (FindPath(candidate, files) is { } file && TryCreateFromPath(file))
                return true;
        foreach (var file in files)
            if (TryCreateFromPath(file))
            {
                Log.Warning($"[RuntimeDebugLogger] 후보 폰트 매칭 실패. OS 폰트로 대체: {file}");
                return true;
            }
        return false;
    }

    /// <summary>The first file that is called so, more or less.</summary>
    internal static string? FindPath(string candidate, IEnumerable<string> files)
    {
        var wanted = Normalise(candidate);
        return wanted.Length == 0
            ? null
            : files.FirstOrDefault(file =>
            {
                var name = Normalise(Path.GetFileNameWithoutExtension(file));
                // Matches either way round: "NotoSansCJK-Regular" becomes "notosanscjkregular" and
                // contains "notosanscjk", while a file called "Noto" is itself contained in it.
                // The last test looks at the whole path, so a folder's name can match too. Empty
                // names are shut out because every string contains them.
                return name.Length > 0 && (name.Contains(wanted) || wanted.Contains(name) || Normalise(file).Contains(wanted));
            });
    }

    private static string Normalise(string name) => name.Replace(" ", "").Replace("-", "").Replace("_", "").ToLowerInvariant();

    private static bool TryCreateFromPath(string file)
    {
        try
        {
            if (!Fonts.Add(FONT, file, LETTERS))
                return false;
            _cachedFontAsset = file;
            return true;
        }
        catch (Exception error) // whatever a strange file does
        {
            // False sends the caller on to the next file, so one font that throws does not end the
            // search.
            Log.Warning($"[RuntimeDebugLogger] 폰트 생성 실패: {file} / {error.Message}");
            return false;
        }
    }

    private static List<string> SystemFonts()
    {
        string[] folders =
        [
            Environment.GetFolderPath(Environment.SpecialFolder.Fonts),
            "/usr/share/fonts",
            "/usr/local/share/fonts",
            "/System/Library/Fonts",
            "/Library/Fonts",
        ];
        var search = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true };
        // False sorts before true, so paths with "Sans" come first, then shorter ones. The ordinal
        // comparison settles ties, which keeps the choice the same whatever order the folders are
        // listed in.
        return
        [
            .. folders
                .Where(Directory.Exists)
                .SelectMany(folder => Directory.EnumerateFiles(folder, "*.*", search))
                .Where(static file => Path.GetExtension(file).ToLowerInvariant() is ".ttf" or ".otf" or ".ttc")
                .OrderBy(static file => !file.Contains("Sans", StringComparison.Ordinal))
                .ThenBy(static file => file.Length)
                .ThenBy(static file => file, StringComparer.Ordinal),
        ];
    }
}
