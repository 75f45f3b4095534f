/*
 * Shows a currency icon with its amount beside it and fits the object's width to the two. SetPrice
 * sets the currency first and the amount second, and writing the amount redraws the text and runs
 * UpdateLayout. Release resets the remembered values but leaves the text and the icon as drawn, so
 * a released view needs a new SetPrice before it is shown again.
 */
using System.Numerics;

namespace Tallgrove.Player;

/// <summary>An icon and an amount, as wide as they are: a price, a gain.</summary>
public sealed partial class CurrencyView : UIBase, IPriceView
{
    [Set]
    private float _spacing = 4;

    /// <summary>Off: it keeps the width that its layout gave it.</summary>
    [Set]
    private bool _useAutoLayoutSize = true;

    private int _value;

    public RectTransform SelfRTF => Object.Rect!;

    public ECurrencyType CurrencyType
    {
        get;
        set
        {
            // Saves loading the same thumbnail twice. Release goes back to Unknown, so the next
            // currency loads its icon anew.
            if (field == value)
                return;
            field = value;
            if (value != ECurrencyType.Unknown)
                IMG_Icon.Sprite = CurrencyHelper.LoadThumbnail(value);
        }
    } = ECurrencyType.Unknown;

    public int Amount
    {
        get => _value;
        set
        {
            _value = value;
            TMP_Text.Write($"{value.WithUnit()}");
            UpdateLayout();
        }
    }

    public void SetPrice(ECurrencyType currency, int amount) => (CurrencyType, Amount) = (currency, amount);

    public void SetVisibleUnit(bool isVisible) => Object.SetActive(isVisible);

    public void SetTextColor(Colour colour) => TMP_Text.Colour = colour;

    public void Release() => (CurrencyType, _value) = (ECurrencyType.Unknown, 0);

    private void UpdateLayout()
    {
        if (!_useAutoLayoutSize)
            return;
        var icon = IMG_Icon.Object.Rect!;
        // An icon 40 wide at scale 0.5 with spacing 4 puts the text at 24; a text 60 wide then
        // makes the whole 84.
        var left = icon.Width * icon.Object.LocalScale.X + _spacing;
        var width = TMP_Text.PreferredSize.X;
        var text = TMP_Text.Object.Rect!;
        text.AnchoredPosition = new Vector2(left, 0);
        text.SizeDelta = new Vector2(width, SelfRTF.Height);
        SelfRTF.Width = left + width;
    }
}
