using System.Collections;
using System.Numerics;

namespace Tallgrove.UI;

/// <summary>
/// One line that slides up into view, stays and slides on, also while the game stands still. The next one takes its place at once.
/// </summary>
public abstract class ToastView : UIBase
{
    private const float SLIDE_TIME = 0.25f;

    private static readonly Curve s_slide = EaseUtil.ToAnimationCurve(EaseType.QuadOut, 5);

    [Set]
    private Vector2 _beginPos = Vector2.Zero;

    [Set]
    private Vector2 _endPos = new(0, 50);

    [Set]
    private Vector2 _disappearPos = new(0, 120);

    [Set]
    private Vector2 _backgroundPadding = new(96, 32);

    [Set]
    private float _widestText = 520;

    [Set]
    private RectTransform _rtfSelf = null!;

    [Set]
    private CanvasGroup _canvasGroup = null!;

    [Set]
    private Label _tmpMessage = null!;

    private Routine? _coShow;
    private Action? _doneCallback;
    private Vector2 _shift;

    protected Label Message => _tmpMessage;

    /// <summary>From where the layout has it. Once it stands there, it stays until it has to <see cref="MakeRoom"/>.</summary>
    protected virtual Vector2 Shift => Vector2.Zero;

    /// <summary>Whether who waits for a toast hears of it when the next one takes its place.</summary>
    protected abstract bool TellsWhenReplaced { get; }

    public void Show(string message, float seconds, Action? doneCallback)
    {
        _coShow?.Stop();
        var replaced = _doneCallback;
        _doneCallback = doneCallback;
        if (TellsWhenReplaced)
            Guard.TellAll(replaced);
        _tmpMessage.Text = message;
        var size = _tmpMessage.PreferredSizeIn(_widestText) + _backgroundPadding;
        (_rtfSelf.Width, _rtfSelf.Height) = (size.X, size.Y);
        _coShow = StartRoutine(Co_Show(seconds));
    }

    /// <summary>Where it would stand on the screen.</summary>
    protected Rect GetPlace(Vector2 shift)
    {
        var middle = _rtfSelf.Bounds.Centre - _rtfSelf.AnchoredPosition + _endPos + shift;
        return Rect.Around(middle, _rtfSelf.Size / 2);
    }

    /// <summary>Something else has come up where it may stand.</summary>
    public void MakeRoom()
    {
        var old = _shift;
        _rtfSelf.AnchoredPosition += (_shift = Shift) - old;
    }

    public void HideImmediately()
    {
        _coShow?.Stop();
        _doneCallback = null;
        _canvasGroup.Alpha = 0;
    }

    private IEnumerator Co_Show(float seconds)
    {
        yield return ViewUtil.Run(
            SLIDE_TIME,
            share =>
            {
                _shift = Shift;
                Place(_beginPos, _endPos, share, share);
            }
        );
        yield return CoroutineUtil.WaitForSecondsUnscaled(seconds);
        yield return ViewUtil.Run(SLIDE_TIME, share => Place(_endPos, _disappearPos, share, 1 - share));
        Guard.TellOnce(ref _doneCallback);
    }

    private void Place(Vector2 from, Vector2 to, float share, float alpha)
    {
        _rtfSelf.AnchoredPosition = Vector2.Lerp(from, to, s_slide.At(share)) + _shift;
        _canvasGroup.Alpha = alpha;
    }
}
