using System.Globalization;
using System.Numerics;

namespace Tallgrove.Player;

/// <summary>What comes on top: an icon and a very short amount.</summary>
public sealed partial class BonusRewardView : UIBase
{
    /// <summary>Where the icons of a fly-in start.</summary>
    public Vector3 SpreadPoint => TMP_BonusAmount.Object.Position;

    public void SetRewardInfo(ECurrencyType currency, int value)
    {
        IMG_BonusCurrency.Sprite = CurrencyHelper.LoadThumbnail(currency);
        TMP_BonusAmount.Text = ToCurrencyStr(value);
    }

    /// <summary>Three figures at most.</summary>
    internal static string ToCurrencyStr(int value)
    {
        var (unit, letter) =
            value >= 1_000_000 ? (1_000_000, "M")
            : value >= 1000 ? (1000, "K")
            : (1, "");
        var format =
            unit == 1 || value >= 100 * unit ? "0"
            : value >= 10 * unit ? "0.0"
            : "0.00";
        return (format == "0" ? value / unit : (float)value / unit).ToString(format, CultureInfo.InvariantCulture) + letter;
    }
}

/// <summary>An amount of one currency. It can be used again for another.</summary>
public sealed partial class CurrencyRewardView : UIBase
{
    public void Set(ECurrencyType currency, int amount)
    {
        IMG_Currency.Sprite = CurrencyHelper.LoadThumbnail(currency);
        TMP_Amount.Text = amount.ToStringWithUnit();
    }
}
