/*
 * Lays out the choice popup: its texts, its close button, an optional price, and a window height
 * that follows the description. SimpleChoicePopup calls SetTexts first and SetLayout last, since
 * the height is measured from the text already in place. Taps go back to the popup as events.
 */
using System.Numerics;

namespace Tallgrove.UI;

/// <summary>Shows an amount of a currency, whatever a currency is.</summary>
public interface IPriceView
{
    void SetPrice(ECurrencyType currency, int amount);
    void SetVisibleUnit(bool isVisible);
}

public sealed partial class SimpleChoicePopupView : ScalingPopupView<PopupViewEmptyContext, SimpleChoicePopupView.EEvent>
{
    public enum ELayoutPreset
    {
        Default,
        ObtainAlly,
    }

    public enum EEvent
    {
        None,
        Click_Close,
        Click_Left,
        Click_Right,
    }

    /// <summary>
    /// Distance of the description from the bottom. The price takes 100 more, 130 instead of 30.
    /// </summary>
    private const float DESC_OFFSET_BOTTOM_WITHOUT_CURRENCY = 30;
    private const float DESC_OFFSET_BOTTOM_WITH_CURRENCY = 130;

    [Set]
    private IPriceView _currencyView = null!;

    /// <summary>The window is as high as its text wants, within these.</summary>
    [Set]
    private float _shortestDesc = 32;

    [Set]
    private float _longestDesc = 420;

    public void SetTexts(string? titleKey, string? descKey, string leftKey, string rightKey)
    {
        LocaleHelper.Localize(TMP_Title, titleKey);
        LocaleHelper.Localize(TMP_Desc, descKey);
        LocaleHelper.Localize(TMP_Left, leftKey);
        LocaleHelper.Localize(TMP_Right, rightKey);
    }

    /// <summary>Without one the question wants an answer: a tap outside does not close it either.</summary>
    public void SetShowCloseButton(bool isShown)
    {
        BTN_Close.Object.SetActive(isShown);
        BTN_Dimd.Interactable = isShown;
    }

    public void SetLayout(ELayoutPreset preset, ECurrencyType currency, int amount)
    {
        // ObtainAlly shows no price even when a currency is given.
        var hasCost = currency != ECurrencyType.Unknown && preset != ELayoutPreset.ObtainAlly;
        _currencyView.SetVisibleUnit(hasCost);
        if (hasCost)
            _currencyView.SetPrice(currency, amount);
        var desc = TMP_Desc.Object.Rect!;
        // Must come before the height is read below: raising the lower edge makes the
        // description's rectangle shorter.
        desc.OffsetMin = desc.OffsetMin with { Y = hasCost ? DESC_OFFSET_BOTTOM_WITH_CURRENCY : DESC_OFFSET_BOTTOM_WITHOUT_CURRENCY };
        TMP_Desc.Align = new Vector2(0.5f, preset == ELayoutPreset.ObtainAlly ? 0.5f : 1);
        // The window grows or shrinks by what the description lacks. With limits of 32 and 420, a
        // text that wants 500 counts as 420; if the rectangle is 200 high, the window grows by
        // 220.
        _rtfPopup!.Height += Math.Clamp(TMP_Desc.PreferredSizeIn(desc.Width).Y, _shortestDesc, _longestDesc) - desc.Height;
    }

    /// <summary>
    /// What is neither left nor right closes, which covers both BTN_Close and the dimmed
    /// background.
    /// </summary>
    public override void OnButtonEvent(Button button) =>
        DoEvent(
            button == BTN_Left ? EEvent.Click_Left
            : button == BTN_Right ? EEvent.Click_Right
            : EEvent.Click_Close
        );
}
