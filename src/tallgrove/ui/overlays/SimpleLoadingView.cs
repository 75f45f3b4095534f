/*
 * Fades a cover over the full screen and switches a smaller sign on and off. The cover goes first:
 * showing it hides the sign, and calls for the sign do nothing until the cover is told to hide.
 * Only one fade runs at a time, and each starts from the alpha it finds.
 */
using System.Collections;

namespace Tallgrove.UI;

public sealed partial class SimpleLoadingView : UIBase
{
    [Set]
    private float _durationShow = 0.25f;

    [Set]
    private float _durationHide = 0.25f;

    private Routine? _coFullOfScreen;
    private Action? _doneCallback_fullOfScreen;

    /// <summary>
    /// Changes when a fade starts, not when it ends, so it is already false while the cover still
    /// fades out.
    /// </summary>
    public bool IsVisibleFullOfScreen { get; private set; }
    public bool IsVisiblePartsOfScreen { get; private set; }

    public void ShowFullOfScreen(Action? doneCallback)
    {
        // Has to come before the flag turns true, as HidePartsOfScreen does nothing from then on.
        HidePartsOfScreen();
        if (IsVisibleFullOfScreen)
            doneCallback?.Invoke();
        else
            ChangeFullScreen(true, _durationShow, doneCallback);
    }

    public void HideFullOfScreen(Action? doneCallback)
    {
        if (IsVisibleFullOfScreen)
            ChangeFullScreen(false, _durationHide, doneCallback);
        else
            doneCallback?.Invoke();
    }

    public void ShowPartsOfScreen()
    {
        if (!IsVisibleFullOfScreen)
            SetPartsOfScreen(true);
    }

    public void HidePartsOfScreen()
    {
        if (!IsVisibleFullOfScreen)
            SetPartsOfScreen(false);
    }

    private void SetPartsOfScreen(bool isVisible)
    {
        IsVisiblePartsOfScreen = isVisible;
        GO_Parts.SetActive(isVisible);
    }

    /// <summary>From where a broken-off fade has left it. Whoever waited for that one is told.</summary>
    private void ChangeFullScreen(bool isShow, float duration, Action? doneCallback)
    {
        IsVisibleFullOfScreen = isShow;
        _coFullOfScreen?.Stop();
        // Taken out before the new callback replaces it, and told last, when the new fade is
        // already in place.
        var interrupted = _doneCallback_fullOfScreen;
        _doneCallback_fullOfScreen = doneCallback;
        CVG_Full.Object.SetActive(true);
        _coFullOfScreen = StartRoutine(Co_ChangeFullScreenAlpha(isShow, duration));
        Guard.TellAll(interrupted);
    }

    private IEnumerator Co_ChangeFullScreenAlpha(bool isShow, float duration)
    {
        yield return ViewUtil.Co_SetAlpha(CVG_Full, CVG_Full.Alpha, isShow ? 1 : 0, duration);
        CVG_Full.Object.SetActive(isShow);
        Guard.TellOnce(ref _doneCallback_fullOfScreen);
    }
}
