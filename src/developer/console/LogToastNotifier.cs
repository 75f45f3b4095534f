/*
 * Slides a short message in, holds it and fades it out, about 1.85 seconds in all. Bind must find
 * the toast at its resting place, because the movements are measured from there. Until then Show
 * does nothing.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Developer;

/// <summary>The console's own short notice.</summary>
public sealed class LogToastNotifier : BehaviourBase
{
    private const float _visibleSeconds = 1.4f;
    private const float _fadeSeconds = 0.25f;
    private const float _slideInSeconds = 0.2f;
    private const float _slideOffset = 24;

    private RectTransform _toastRoot = null!;
    private Label? _toastText;
    private CanvasGroup? _group;
    private Routine? _show;
    private Vector2 _restAnchoredPosition;

    public void Bind(RectTransform toast, Label text, CanvasGroup group)
    {
        (_toastRoot, _toastText, _group, _restAnchoredPosition) = (toast, text, group, toast.AnchoredPosition);
        HideImmediately();
    }

    public void Show(string message)
    {
        if (!_toastText.Exists() || !_group.Exists())
            return;
        // The old routine would otherwise go on moving the toast and hide the new message at its
        // own end.
        _show?.Stop();
        _toastText.Text = LogTextLimiter.Clamp(message);
        _show = StartRoutine(Co_Show());
    }

    private IEnumerator Co_Show()
    {
        _toastRoot.Object.SetActive(true);
        // At share 0 the toast is transparent and 24 below its rest, at share 1 opaque and in
        // place.
        yield return ViewUtil.Run(_slideInSeconds, share => Place(share, (1 - share) * _slideOffset));
        yield return CoroutineUtil.WaitForSecondsRealtime(_visibleSeconds);
        // On the way out it sinks only half as far, to 12 below.
        yield return ViewUtil.Run(_fadeSeconds, share => Place(1 - share, share * _slideOffset / 2));
        HideImmediately();
    }

    private void Place(float alpha, float below) =>
        (_group!.Alpha, _toastRoot.AnchoredPosition) = (alpha, _restAnchoredPosition - new Vector2(0, below));

    private void HideImmediately()
    {
        Place(0, 0);
        _toastRoot.Object.SetActive(false);
    }
}
