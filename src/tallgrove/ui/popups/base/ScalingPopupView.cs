using System.Collections;
using System.Numerics;

namespace Tallgrove.UI;

/// <summary>
/// Nearly all popups: everything fades in together, the window grows a little beyond its size and settles. The dimmed
/// backdrop belongs into the frame. Goes on while the game's time stands still.
/// </summary>
public abstract class ScalingPopupView<ViewContext, EventType> : PopupViewBase<ViewContext, EventType>
    where ViewContext : IPopupViewContext
    where EventType : struct, Enum
{
    protected const float SHOW_PLAY_TIME = 0.4f;
    protected const float HIDE_PLAY_TIME = 0.2f;
    protected const float SHOW_START_ALPHA_VALUE = 0;

    [Set]
    protected CanvasGroup? _cvgFrame = null;

    [Set]
    protected RectTransform? _rtfPopup = null;

    /// <summary>How large the window is on its way, from 0 to 1. It may go beyond.</summary>
    [Set]
    protected Curve _showPopupAnimCurve = ViewUtil.ShowCurve;

    [Set]
    protected Curve _hidePopupAnimCurve = ViewUtil.HideCurve;
    private float _mostHeight;

    public override IEnumerator Co_Appear() => Move(SHOW_START_ALPHA_VALUE, 1, 0, 1, SHOW_PLAY_TIME, _showPopupAnimCurve);

    /// <summary>From where a broken-off show has left it.</summary>
    public override IEnumerator Co_Disappear()
    {
        var alpha = _cvgFrame.Exists() ? _cvgFrame.Alpha : 1;
        var scale = _rtfPopup.Exists() ? _rtfPopup.Object.LocalScale.X : 1;
        return Move(alpha, 0, scale, 0, HIDE_PLAY_TIME, _hidePopupAnimCurve);
    }

    /// <summary>In full, whatever the last hide has left.</summary>
    public override void AppearWithSkip() => Set(1, 1);

    public override void DisappearWithSkip() => Set(0, 0);

    /// <summary>The window gets as long as the list in it needs, and never longer than its layout says.</summary>
    protected void FitTo(RectTransform list)
    {
        if (!_rtfPopup.Exists() || !list.Object.Parent.Exists(out var window) || !window.Rect.Exists(out var shown))
            return;
        _mostHeight = MathF.Max(_mostHeight, _rtfPopup.Height);
        Interface.RebuildNow(list);
        _rtfPopup.Height = MathF.Min(_rtfPopup.Height - shown.Height + list.Height, _mostHeight);
    }

    private IEnumerator Move(float beginAlpha, float endAlpha, float beginScale, float endScale, float duration, Curve curve) =>
        ViewUtil.Run(
            duration,
            share => Set(float.Lerp(beginAlpha, endAlpha, share), float.Lerp(beginScale, endScale, share < 1 ? curve.At(share) : 1))
        );

    private void Set(float alpha, float scale)
    {
        if (_cvgFrame.Exists())
            _cvgFrame.Alpha = alpha;
        if (_rtfPopup.Exists())
            _rtfPopup.Object.LocalScale = new Vector3(scale, scale, 1);
    }
}
