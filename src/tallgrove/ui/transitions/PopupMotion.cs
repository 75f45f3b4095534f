/*
 * Moves a popup in and out over unscaled time, so a stopped game clock does not hold it up. Both
 * coroutines turn the elapsed seconds into an alpha and a scale each frame and hand them to Show.
 * Both end in the matching skip method, which sets the exact final state that the last frame of
 * the loop falls short of.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.UI;

/// <summary>The motion of nearly all popups: the field dims, the window grows a little beyond its size and settles.</summary>
public sealed class PopupMotion : BehaviourBase, ITransitionAnim
{
    private const float DimSeconds = 0.15f, GrowSeconds = 0.25f, CloseSeconds = 0.12f, Smallest = 0.8f;

    private static readonly Curve s_growth = new(new(0, Smallest, 0, 0.6f), new(0.7f, 1.04f), new(1, 1));

    /// <summary>Dims what lies behind.</summary>
    [Set] private CanvasGroup? _shade = null;
    [Set] private CanvasGroup? _window = null;

    public IEnumerator Co_Appear()
    {
        for (var seconds = 0f; seconds < GrowSeconds; seconds += Time.UnscaledDelta)
        {
            // The fade ends before the growth: after 0.15 s the alpha is 1 while the growth is at
            // 0.6 of its way. Later values go above 1 and are clamped in Show.
            Show(seconds / DimSeconds, s_growth.At(seconds / GrowSeconds));
            yield return null;
        }
        AppearWithSkip();
    }

    public IEnumerator Co_Disappear()
    {
        for (var seconds = 0f; seconds < CloseSeconds; seconds += Time.UnscaledDelta)
        {
            var share = 1 - seconds / CloseSeconds;
            // Halfway through, share is 0.5, so the alpha is 0.5 and the scale 0.9.
            Show(share, Smallest + (1 - Smallest) * share);
            yield return null;
        }
        DisappearWithSkip();
    }

    public void AppearWithSkip() => Show(1, 1);
    public void DisappearWithSkip() => Show(0, Smallest);

    private void Show(float alpha, float scale)
    {
        alpha = Math.Clamp(alpha, 0, 1);
        if (_shade.Exists())
            _shade.Alpha = alpha;
        if (!_window.Exists())
            return;
        _window.Alpha = alpha;
        _window.Object.LocalScale = new Vector3(scale, scale, 1);
    }
}
