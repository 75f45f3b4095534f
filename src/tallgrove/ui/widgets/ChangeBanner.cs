/*
 * Shows a value counting from old to new, with an arrow and the remaining change beside it. A
 * subclass calls Play and supplies the texts; Play sets arrow and colour, stops a run in progress
 * and starts CoShow. That goes through its phases in order: fade in, hold, count, fade out the
 * change, bump the value, hold, fade out. The alpha of the group is what IsShowing goes by, so it
 * is set to 0 at creation and on disabling.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.UI;

/// <summary>Pops up, counts from an old value to a new one, and goes.</summary>
public abstract class ChangeBanner : UIBase
{
    public static readonly Colour INCREASE_COLOR = Colour.Parse("#87FE00");
    public static readonly Colour DECREASE_COLOR = Colour.Parse("#F95454");

    private const float START_TIME = 0.5f;
    private const float STAY_TIME = 1;
    private const float SHOW_TIME = 0.2f;
    private const float HIDE_TIME = 0.2f;
    private const float VALUE_CHANGE_TIME = 0.05f;
    private const float VALUE_CHANGE_SCALE = 1.3f;
    private const float APPEAR_SCALE = 1.2f;
    private const float DELTA_FADE_TIME = 0.05f;

    [Set]
    private CanvasGroup _CVGSelf = null!;

    [Set]
    private Label _valueText = null!;

    [Set]
    private Label _changeText = null!;

    [Set]
    private SceneObject IMG_Increase_Arrow = null!;

    [Set]
    private SceneObject IMG_Decrease_Arrow = null!;

    [Set]
    private float _textSpace = 5;

    [Set]
    private float _countTime = 0.5f;

    private Routine? _coShow;

    public bool IsShowing => _CVGSelf.Alpha > 0;

    protected abstract string TextOf(float value);

    /// <param name="change">What is left of it, never below 0.</param>
    protected abstract string TextOfChange(float change);

    protected void Play(float from, float to)
    {
        // An unchanged value counts as a decrease: from 100 to 100 shows the down arrow and the
        // colour for less.
        IMG_Increase_Arrow.SetActive(to > from);
        IMG_Decrease_Arrow.SetActive(to <= from);
        _changeText.Colour = to > from ? INCREASE_COLOR : DECREASE_COLOR;
        // Active first, or the routine could not start.
        Object.SetActive(true);
        _coShow?.Stop();
        _coShow = StartRoutine(CoShow(from, to));
    }

    protected override void OnCreate() => _CVGSelf.Alpha = 0;

    /// <summary>Whoever takes it away in the middle does not find it there the next time.</summary>
    protected override void OnDisable() => _CVGSelf.Alpha = 0;

    private IEnumerator CoShow(float from, float to)
    {
        // The starting numbers are written before the fade, so the last run's result is not seen.
        // The change also needs its alpha back, which that run took to 0.
        ShowNumbers(from, to - from);
        _changeText.SetAlpha(1);
        yield return ViewUtil.Run(
            SHOW_TIME,
            share =>
            {
                _CVGSelf.Alpha = share;
                ScaleTo(Object, float.Lerp(APPEAR_SCALE, 1, share));
            }
        );
        yield return CoroutineUtil.WaitForSeconds(START_TIME);
        // From 100 to 160, halfway shows 130 with 60 * 0.5 = 30 left. From 160 to 100 what is left
        // is -30, which ShowNumbers turns into 30.
        yield return ViewUtil.Run(_countTime, share => ShowNumbers(float.Lerp(from, to, share), (to - from) * (1 - share)));
        yield return ViewUtil.Run(DELTA_FADE_TIME, share => _changeText.SetAlpha(1 - share));
        // The distance from the middle goes 1, 0, 1, so the scale goes from 1 up to 1.3 at half
        // time and back to 1, in 0.1 s altogether.
        yield return ViewUtil.Run(
            VALUE_CHANGE_TIME * 2,
            share => ScaleTo(_valueText.Object, float.Lerp(VALUE_CHANGE_SCALE, 1, MathF.Abs(share * 2 - 1)))
        );
        yield return CoroutineUtil.WaitForSeconds(STAY_TIME);
        yield return ViewUtil.Run(HIDE_TIME, share => _CVGSelf.Alpha = 1 - share);
    }

    private void ShowNumbers(float value, float change)
    {
        _valueText.Text = TextOf(value);
        _changeText.Text = TextOfChange(MathF.Abs(change));
        // Measured after the text is set, since the width needed changes with the digits.
        _valueText.Object.Rect!.Width = _valueText.PreferredSize.X + _textSpace;
    }

    private static void ScaleTo(SceneObject element, float scale) => element.LocalScale = new Vector3(scale, scale, 1);
}
