/*
 * Shows a short text that leaves by itself. Show sets the text, switches the object on and starts
 * Co_Show, which runs through the phases and switches the object off again. Rise sets height and
 * opacity from one share, so Rise(0) is also the way back to the starting look.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Player;

/// <summary>A word on the page itself: it widens, stays, rises and fades.</summary>
public sealed class ToastMessage : BehaviourBase
{
    private const float LEAST_WIDTH = 0.8f;

    [Set]
    private List<Image> _bg = [];

    [Set]
    private Label _tmpMessage = null!;

    [Set]
    private float _moveHeight;

    [Set]
    private float _scaleDuration;

    [Set]
    private float _stayDuration;

    [Set]
    private float _moveDuration;

    /// <summary>A new word takes the place of one that still shows.</summary>
    [Set]
    private bool _canInterrupt;

    /// <summary>
    /// Runs parallel to _bg by index, so _bg must not change after OnCreate.
    /// </summary>
    private readonly List<float> _orgAlpha = [];
    private float _orgY;
    private Routine? _coShow;

    public void Show(string text)
    {
        // Without permission to interrupt, a new text is dropped, not queued.
        if (!_canInterrupt && _coShow is { IsOver: false })
            return;
        _tmpMessage.Text = text;
        Object.SetActive(true);
        this.SwapCoroutine(ref _coShow, Co_Show());
    }

    protected override void OnCreate()
    {
        _orgY = Object.LocalPosition.Y;
        foreach (var image in _bg)
            _orgAlpha.Add(image.Colour.A);
    }

    protected override void OnDisable() => this.ReleaseCoroutine(ref _coShow);

    private IEnumerator Co_Show()
    {
        // An interrupted run may have left the message half risen and faded.
        Rise(0);
        yield return ViewUtil.Run(_scaleDuration, share => Object.LocalScale = new Vector3(float.Lerp(LEAST_WIDTH, 1, share), 1, 1));
        yield return CoroutineUtil.WaitForSecondsUnscaled(_stayDuration);
        yield return ViewUtil.Run(_moveDuration, Rise);
        Object.SetActive(false);
    }

    private void Rise(float share)
    {
        Object.LocalPosition = Object.LocalPosition with { Y = _orgY + share * _moveHeight };
        _tmpMessage.Colour = _tmpMessage.Colour.WithAlpha(1 - share);
        // Scaled from the original opacity: a background of 0.6 stands at 0.3 halfway.
        for (var i = 0; i < _bg.Count; i++)
            _bg[i].Colour = _bg[i].Colour.WithAlpha(_orgAlpha[i] * (1 - share));
    }
}
