/*
 * Draws numbers as rows of digit pictures taken from a theme. In PrintImageText both PrintText
 * overloads end in Print, which hides the old glyphs, formats the absolute value and hands it to
 * Show character by character. Show takes the image at that place from _list or adds one, so the
 * list grows to the longest number printed. The second class fills a given set of images and makes
 * none.
 */
using System.Globalization;
using System.Numerics;

namespace Tallgrove.UI;

/// <summary>Prints numbers with pictures of digits. Those that are there are used again for the next number.</summary>
public sealed class PrintImageText : BehaviourBase
{
    private static readonly NumberFormatInfo s_plain = new() { NumberGroupSeparator = "" };

    [Set]
    private ImageTextTheme _theme = ImageTextTheme.Theme01;

    [Set]
    internal bool _needComma;

    [Set]
    internal bool _needSign;

    /// <summary>Of every digit. None: the theme's.</summary>
    [Set]
    private Vector2 _fontSize = default;

    [Set]
    private float _spacing = -6;

    /// <summary>
    /// An image's index is its place from the left. Show adds one only when the place equals the
    /// count, so places must be asked for in order from 0.
    /// </summary>
    private readonly List<Image> _list = [];
    /// <summary>
    /// Null until ChangeColor is called; after that it wins over the theme's colour for glyphs made
    /// later, too.
    /// </summary>
    private Colour? _colour;

    public void PrintText(int damage) => Print(damage, 0);

    /// <summary>Always with two decimals.</summary>
    public void PrintText(float damage) => Print(Math.Round(damage, 2), 2);

    public void HideText()
    {
        foreach (var glyph in _list)
            glyph.Object.SetActive(false);
    }

    public void ChangeAlpha(float alpha) => Object.GetOrAdd<CanvasGroup>().Alpha = alpha;

    public void ChangeColor(Colour colour)
    {
        _colour = colour;
        foreach (var glyph in _list)
            glyph.Colour = colour;
    }

    private void Print(double number, int decimals)
    {
        if (ImageTextSetting.Find(_theme) is not { } theme)
        {
            Log.Error("Please, Set 'Image Text Theme'");
            return;
        }
        HideText();
        var used = 0;
        // Without a sign, -5 prints as 5, because the number is formatted from its absolute value.
        // Zero counts as plus.
        if (_needSign)
            Show(theme, used++, number < 0 ? CharacterType.Minus : CharacterType.Plus);
        Span<char> letters = stackalloc char[64];
        // Both formats write ',' and '.' whatever the system's language, and the switch below
        // relies on that. With comma and sign, -1234.5f gives Minus, 1, Comma, 2, 3, 4, Period, 5,
        // 0.
        Math.Abs(number)
            .TryFormat(letters, out var count, decimals == 0 ? "N0" : "N2", _needComma ? NumberFormatInfo.InvariantInfo : s_plain);
        foreach (var letter in letters[..count])
            Show(
                theme,
                used++,
                letter switch
                {
                    ',' => CharacterType.Comma,
                    '.' => CharacterType.Period,
                    _ => (CharacterType)(letter - '0'),
                }
            );
    }

    private void Show(ImageTextThemeData theme, int place, CharacterType type)
    {
        if (place == _list.Count)
        {
            if (place == 0)
                LayOut();
            var element = new SceneObject("Glyph", Object);
            element.Add<RectTransform>();
            var image = element.Add<Image>();
            (image.IsHit, image.Colour) = (false, _colour ?? theme.Colour);
            _list.Add(image);
        }
        var glyph = _list[place];
        glyph.Sprite = theme.GetProperSprite(type);
        var size = _fontSize == default ? theme.Size : _fontSize;
        // The width follows the picture's proportions: at height 100, a picture of 40 by 80
        // becomes 50 wide.
        var rect = glyph.Object.Rect!;
        (rect.Width, rect.Height) = (glyph.Sprite is { } sprite ? size.Y * sprite.Size.X / sprite.Size.Y : size.X, size.Y);
        glyph.Object.SetActive(true);
    }

    private void LayOut()
    {
        var row = Object.GetOrAdd<HorizontalLayout>();
        (row.Spacing, row.ChildAlign) = (_spacing, new Vector2(0.5f));
    }
}

/// <summary>Puts digits into pictures that the layout holds ready.</summary>
public sealed class PrintImageTextWithFixedImageComponents : BehaviourBase
{
    [Set]
    private List<Image> _printImages = [];

    /// <summary>What does not fit is cut at the end.</summary>
    public void PrintWithFixedImageComponent(int damage)
    {
        Span<char> digits = stackalloc char[16];
        // Widened to long first, since Math.Abs throws on int.MinValue.
        Math.Abs((long)damage).TryFormat(digits, out var count, provider: CultureInfo.InvariantCulture);
        for (var i = 0; i < _printImages.Count; i++)
        {
            // Images beyond the last digit are switched off, so 42 in four images leaves two
            // showing.
            _printImages[i].Object.SetActive(i < count);
            if (i < count)
                _printImages[i].Sprite = ImageTextSetting.Find(ImageTextTheme.Theme01)?.GetProperSprite((CharacterType)(digits[i] - '0'));
        }
    }
}
