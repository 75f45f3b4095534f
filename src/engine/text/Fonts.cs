using SkiaSharp;

namespace Corvane.Engine;

/// <summary>Which font draws which letter. Each language has its own order, since letters have other forms elsewhere.</summary>
public static class Fonts
{
    /// <summary>The game's own letters and digits.</summary>
    public const string Latin = "fredoka";

    private const string Further = "nunito";
    private const string Japanese = "m-plus-rounded-1c";
    private const string Korean = "jua";
    private const string Chinese = "noto-sans-sc";
    private const string Taiwanese = "noto-sans-tc";
    private const string Thai = "kanit";
    private const string Arabic = "marhey";
    private const string Emoji = "noto-emoji";

    /// <summary>Its letters hang far below the line, and would stand on what comes next.</summary>
    private const float ArabicRise = 0.12f;

    /// <summary>The large ones last: whoever looks for a letter loads all before its own.</summary>
    private static readonly string[] s_all = [Latin, Further, Emoji, Thai, Arabic, Japanese, Korean, Chinese, Taiwanese];
    private static readonly string s_folder = Path.Combine(AppContext.BaseDirectory, "fonts");

    /// <summary>The fonts as the language wants them, and which is the first to have a letter.</summary>
    [Lasting]
    private static string[] s_chain = s_all;

    [Lasting]
    private static readonly Dictionary<int, (int Place, FontFace Face)> s_firsts = [];

    [Lasting]
    private static readonly Dictionary<string, Lazy<FontFace?>> s_faces = s_all.ToDictionary(
        static name => name,
        static name => new Lazy<FontFace?>(() => Load(name))
    );

    [Lasting]
    private static readonly Dictionary<string, FontFace> s_ofSystem = [];

    /// <summary>As in "en", "ko" or "zh-Hant". All texts that are there are set anew.</summary>
    public static string Language
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            lock (s_firsts)
            {
                s_chain = [.. FirstsOf(value).Concat(s_all).Distinct()];
                s_firsts.Clear();
            }
            if (Loop.Display is not null)
                Task.Run(() => Array.ForEach(FirstsOf(value), static name => Find(name))); // they are large
            ShapedText.ForgetAll();
            foreach (var label in SceneObject.FindAll<Label>(includeInactive: true))
                label.SetAnew();
        }
    } = "en";

    /// <summary>The language begins at the right.</summary>
    internal static bool RunsBackwards => Language == "ar";

    static Fonts() => Restart.Register(() => Language = "en");

    /// <summary>
    /// A font that did not come with the game; text styles may name it from then on. False: the file holds none with all these letters.
    /// </summary>
    public static bool Add(string name, string file, string letters = "")
    {
        using var typeface = SKTypeface.FromFile(file);
        if (typeface is null)
            return false;
        using var font = new SKFont(typeface);
        if (!font.ContainsGlyphs(letters))
            return false;
        lock (s_firsts)
            s_faces[name] = new(new FontFace(SKTypeface.FromFile(file)));
        return true;
    }

    private static string[] FirstsOf(string language) =>
        language switch
        {
            "ja" => [Latin, Japanese],
            "ko" => [Latin, Korean],
            "zh" or "zh-Hans" => [Latin, Chinese],
            "zh-Hant" => [Latin, Taiwanese],
            "tr" or "vi" or "ru" or "uk" => [Further], // the other one lacks some of their letters
            _ => [],
        };

    /// <summary>Its blanks are as wide as its pictures.</summary>
    internal static bool IsEmoji(FontFace face) => s_faces[Emoji].Value == face;

    /// <summary>One font for all letters of the word, or none.</summary>
    internal static FontFace? ForWord(ReadOnlySpan<char> word, string? wanted)
    {
        lock (s_firsts)
        {
            if (wanted is not null && Find(wanted) is { } own && HasAll(own, word))
                return own;
            var (place, face) = (-1, (FontFace?)null);
            var isOne = true;
            foreach (var letter in word.EnumerateRunes())
            {
                var first = FirstFor(letter.Value);
                isOne &= face is null || face == first.Face;
                if (first.Place > place)
                    (place, face) = first;
            }
            return face is not null && (isOne || HasAll(face, word)) ? face : null;
        }
    }

    internal static FontFace For(int letter, string? wanted)
    {
        lock (s_firsts)
            return wanted is not null && Find(wanted) is { } own && own.Has(letter) ? own : FirstFor(letter).Face;
    }

    private static bool HasAll(FontFace face, ReadOnlySpan<char> word)
    {
        foreach (var letter in word.EnumerateRunes())
            if (!face.Has(letter.Value))
                return false;
        return true;
    }

    private static (int Place, FontFace Face) FirstFor(int letter)
    {
        if (s_firsts.TryGetValue(letter, out var known))
            return known;
        for (var i = 0; i < s_chain.Length; i++)
            if (Find(s_chain[i]) is { } face && face.Has(letter))
                return s_firsts[letter] = (i, face);
        using var match = SKFontManager.Default.MatchCharacter(null, SKFontStyle.Bold, [Language], letter);
        return s_firsts[letter] = (s_chain.Length, match is null ? Find(Latin) ?? OfSystem(SKTypeface.Default) : OfSystem(match));
    }

    private static FontFace OfSystem(SKTypeface typeface)
    {
        var name = $"{typeface.FamilyName} {typeface.FontWeight}";
        return s_ofSystem.TryGetValue(name, out var face)
            ? face
            : s_ofSystem[name] = new FontFace(
                SKFontManager.Default.MatchFamily(typeface.FamilyName, typeface.FontStyle) ?? SKTypeface.Default
            );
    }

    private static FontFace? Find(string name) => s_faces.GetValueOrDefault(name)?.Value;

    private static FontFace? Load(string name)
    {
        var file = Path.Combine(s_folder, name + ".ttf");
        return File.Exists(file) ? new FontFace(SKTypeface.FromFile(file), ScaleOf(name), name == Arabic ? ArabicRise : 0) : null;
    }

    /// <summary>So that letters of all fonts look equally large.</summary>
    private static float ScaleOf(string name) =>
        name switch
        {
            Korean => 1.1f,
            Thai => 1.05f,
            Japanese or Chinese or Taiwanese => 0.95f,
            _ => 1,
        };
}
