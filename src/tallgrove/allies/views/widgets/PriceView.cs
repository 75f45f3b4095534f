/*
 * Shows a price as an icon and a number and sizes itself to fit both. Set also keeps the currency
 * and the amount for the owner to read.
 */
using System.Globalization;
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>What something costs, as wide as it is.</summary>
public sealed partial class PriceView : UIBase
{
    [Set]
    private RectTransform _rtfSelf = null!;

    [Set]
    private RectTransform _rtfIcon = null!;

    [Set]
    private RectTransform _rtfText = null!;

    [Set]
    private float _spacing = 0;

    public ECurrencyType CurrencyType { get; private set; } = ECurrencyType.Unknown;
    public int Value { get; private set; }

    public void Set(ECurrencyType currencyType, int value)
    {
        (CurrencyType, Value) = (currencyType, value);
        IMG_Icon.Sprite = CurrencyHelper.LoadThumbnail(currencyType);
        if (currencyType == ECurrencyType.Ads)
        {
            Log.Error("[PriceView - Refresh] 광고 소비에 대한 처리를 구현하지 않았습니다.");
            return;
        }
        TMP_Price.Text = value.ToString(CultureInfo.InvariantCulture);
        // Measured after the text is set: an icon 40 wide, spacing 8 and text 60 put the text at
        // 48 and make the view 108 wide.
        _rtfText.Width = TMP_Price.PreferredSize.X;
        _rtfText.AnchoredPosition = new Vector2(_rtfIcon.Width + _spacing, 0);
        _rtfSelf.Width = _rtfIcon.Width + _spacing + _rtfText.Width;
    }
}
