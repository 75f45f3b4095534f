using System.Numerics;

namespace Tallgrove.UI;

/// <summary>In the order of their pictures.</summary>
public enum CharacterType
{
    _0,
    _1,
    _2,
    _3,
    _4,
    _5,
    _6,
    _7,
    _8,
    _9,
    Comma,
    Period,
    Plus,
    Minus,
    None = 1000,
}

public enum ImageTextTheme
{
    None,
    Theme01,
    Theme02,
    Theme03,
}

/// <summary>How numbers look that are made of pictures.</summary>
public sealed class ImageTextSetting
{
    private const string PATH = "Corvane/ImageText/ImageTextSetting";

    public ImageTextThemeData[] ImageTextThemeDatas { get; set; } = [];

    public static ImageTextThemeData? Find(ImageTextTheme theme)
    {
        foreach (var data in Assets.Load<ImageTextSetting>(PATH)?.ImageTextThemeDatas ?? [])
            if (data.Theme == theme)
                return data;
        return null;
    }
}

public sealed class ImageTextThemeData
{
    private readonly Sprite?[] _glyphs = new Sprite?[14];

    public ImageTextTheme Theme { get; set; }

    /// <summary>All themes share their pictures, which are white.</summary>
    public Colour Colour { get; set; } = Colour.White;

    /// <summary>Of a digit; narrower signs keep their height.</summary>
    public Vector2 Size { get; set; } = new(100);

    public Sprite? GetProperSprite(CharacterType type) =>
        (int)type >= _glyphs.Length ? null : _glyphs[(int)type] ??= Assets.Load<Sprite>($"ImageText/{type.ToString().TrimStart('_')}");
}
