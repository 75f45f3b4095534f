/*
 * Fades the root group to alpha 0 or 1 and holds back input meanwhile. FadeIn and FadeOut share
 * Fade, which ends the fade before it and then starts a routine or goes to the end at once. The
 * callback is told on finishing, on replacement or on disabling, whichever comes first.
 */
namespace Tallgrove.Game;

/// <summary>Covers the whole screen and uncovers it again.</summary>
public sealed partial class FadeInOutView : UIBase
{
    [Set]
    private Curve? _animCurveFadeIn = null;

    [Set]
    private Curve? _animCurveFadeOut = null;

    private Routine? _coFadeInOut;
    private Action? _onDone;

    /// <param name="doneCallback">Once, also when another fade replaces this one.</param>
    public void FadeIn(float duration, Action? doneCallback) => Fade(0, duration, _animCurveFadeIn, doneCallback);

    public void FadeOut(float duration, Action? doneCallback) => Fade(1, duration, _animCurveFadeOut, doneCallback);

    protected override void OnDisable() => Guard.TellOnce(ref _onDone);

    private void Fade(float end, float duration, Curve? curve, Action? doneCallback)
    {
        _coFadeInOut?.Stop();
        // The old callback must be told before the field is overwritten, or its caller would wait
        // for ever.
        Guard.TellOnce(ref _onDone);
        _onDone = doneCallback;
        // Starts from the present alpha, so a fade cut short does not jump.
        if (duration > 0 && IsActiveAndEnabled)
            _coFadeInOut = StartRoutine(Run(CVG_Root.Alpha, end, duration, curve));
        else
            SetAlpha(end, isDone: true);
    }

    private System.Collections.IEnumerator Run(float start, float end, float duration, Curve? curve)
    {
        yield return ViewUtil.Run(duration, share => SetAlpha(float.Lerp(start, end, share), isDone: false), curve);
        SetAlpha(end, isDone: true);
    }

    private void SetAlpha(float alpha, bool isDone)
    {
        CVG_Root.Alpha = alpha;
        // Input stays blocked until alpha is exactly 0.
        CVG_Root.BlocksInput = alpha > 0;
        if (isDone)
            Guard.TellOnce(ref _onDone);
    }
}
