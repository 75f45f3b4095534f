/*
 * Shows and hides the hand through the alpha of its canvas group, either by a fade or at once; the
 * object itself stays active.
 */
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>A hand that points at what to press. Presses go through it.</summary>
public sealed partial class GuideHand : UIBase
{
    [Set] private Curve _fadeInCurve = new(new(0, 0), new(1, 1)), _fadeOutCurve = new(new(0, 0), new(1, 1));
    [Set] private float _fadeInDuration = 0.25f, _fadeOutDuration = 0.25f;

    private Routine? _coFade;
    private bool _isVisible;

    public void Show() => Fade(true, _fadeInDuration, _fadeInCurve);
    public void Hide() => Fade(false, _fadeOutDuration, _fadeOutCurve);
    public void ShowImmediately() => SwitchTo(true);
    public void HideImmediately() => SwitchTo(false);

    public void SetPosition(Vector3 worldPosition) => Object.Position = worldPosition;
    public void SetEulerZ(float angle) => Object.LocalTurn = new Vector3(0, 0, angle);
    public void SetScale(Vector3 scale) => Object.LocalScale = scale;

    protected override void OnCreate() => (CVG_Group.Alpha, CVG_Group.BlocksInput) = (0, false);

    private void Fade(bool isVisible, float duration, Curve curve)
    {
        // _isVisible holds the goal, not the present alpha, so a second Show during the fade lets
        // it run on instead of starting it again.
        if (_isVisible == isVisible)
            return;
        _isVisible = isVisible;
        _coFade?.Stop();
        // Starts from the present alpha: a Hide that comes at 0.4 fades from 0.4 to 0, without a
        // jump to 1.
        _coFade = StartRoutine(ViewUtil.Co_SetAlpha(CVG_Group, CVG_Group.Alpha, isVisible ? 1 : 0, duration, curve));
    }

    private void SwitchTo(bool isVisible)
    {
        // Without the stop, a running fade would go on changing the alpha set below.
        _coFade?.Stop();
        _isVisible = isVisible;
        CVG_Group.Alpha = isVisible ? 1 : 0;
    }
}
