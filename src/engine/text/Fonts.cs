using SkiaSharp;

namespace Corvane.Engine;

/// <summary>Which font draws which letter. Each language has its own order, since many letters have other forms elsewhere.</summary>
public static class Fonts
{
    private const string Latin = "fredoka", Further = "nunito";

    private static readonly string[] s_rest = ["m-plus-rounded-1c", "jua", "noto-sans-sc", "noto-sans-tc", "kanit", "marhey"];
    private static readonly string s_folder = Path.Combine(AppContext.BaseDirectory, "fonts");

    [Lasting] private static readonly Dictionary<string, FontFace?> s_faces = [];
    [Lasting] private static readonly Dictionary<int, FontFace> s_byLetter = [];
    [Lasting] private static readonly Dictionary<nint, FontFace> s_ofSystem = [];

    /// <summary>As in "en", "ko" or "zh-Hant". All texts that are there are set anew.</summary>
    public static string Language
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Forget();
            foreach (var label in SceneObject.FindAll<Label>(includeInactive: true))
                label.SetAnew();
        }
    } = "en";

    static Fonts() => Restart.Register(() => Language = "en");

    private static void Forget()
    {
        s_byLetter.Clear();
        ShapedText.ForgetAll();
    }

    internal static FontFace For(int letter, string? wanted)
    {
        if (wanted is not null && Find(wanted) is { } face && face.Has(letter))
            return face;
        return s_byLetter.TryGetValue(letter, out var known) ? known : s_byLetter[letter] = FindFor(letter);
    }

    private static FontFace FindFor(int letter)
    {
        foreach (var name in Chain())
            if (Find(name) is { } face && face.Has(letter))
                return face;
        using var match = SKFontManager.Default.MatchCharacter(null, SKFontStyle.Bold, [Language], letter);
        if (match is not null)
            return OfSystem(match.Handle, () => SKFontManager.Default.MatchCharacter(null, SKFontStyle.Bold, [Language], letter));
        return Find(Latin) ?? OfSystem(0, () => SKTypeface.Default);
    }

    private static FontFace OfSystem(nint handle, Func<SKTypeface> find) =>
        s_ofSystem.TryGetValue(handle, out var face) ? face : s_ofSystem[handle] = new FontFace(find());

    private static IEnumerable<string> Chain()
    {
        yield return Latin;
        yield return Further;
        if (Language switch
            {
                "ja" => "m-plus-rounded-1c",
                "ko" => "jua",
                "zh-Hant" or "zh-TW" or "zh-HK" => "noto-sans-tc",
                "zh" or "zh-Hans" or "zh-CN" => "noto-sans-sc",
                _ => null,
            } is { } own)
            yield return own;
        foreach (var name in s_rest)
            yield return name;
    }

    private static FontFace? Find(string name)
    {
        if (s_faces.TryGetValue(name, out var face))
            return face;
        var file = Path.Combine(s_folder, name + ".ttf");
        return s_faces[name] = File.Exists(file) && SKTypeface.FromFile(file) is { } typeface ? new FontFace(typeface, ScaleOf(name)) : null;
    }

    private static float ScaleOf(string name) => name switch
    {
        "jua" => 1.1f,
        "kanit" => 1.05f,
        "nunito" or "marhey" => 1,
        Latin => 1,
        _ => 0.95f,
    };
}
