/*
 * Plays the entrance and the exit of the download cover as timed steps. Show puts the parts in
 * their starting poses and runs Co_Show; Hide runs a fade of the root. Both go through Play, which
 * notes each routine in _coAnims, and both first call Stop, so the newer call wins. A stopped
 * sequence does not reach its done callback, so the owner cannot rely on it after calling the
 * other method.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Boot;

/// <summary>How the cover of a download comes and goes: the picture grows, the panel rises, then the bar and the rewards appear.</summary>
public sealed class AssetDownloadProgressPopup_Anim : BehaviourBase
{
    /// <summary>
    /// Climbs past its goal, to 1.08 at 0.6 of the time, and settles at 1.
    /// </summary>
    internal static readonly Curve Grow = new(new(0, 0, 0, 2.5f), new(0.6f, 1.08f), new(1, 1));
    private static readonly Curve s_soft = new(new(0, 0), new(1, 1));

    [Set]
    private RectTransform RTF_Top = null!;

    [Set]
    private RectTransform RTF_Bottom = null!;

    [Set]
    private RectTransform RTF_RewardPanel = null!;

    [Set]
    private CanvasGroup CVG_Top = null!;

    [Set]
    private CanvasGroup CVG_Bg = null!;

    [Set]
    private CanvasGroup CVG_ProgressBar = null!;

    [Set]
    private CanvasGroup CVG_PanelText = null!;

    [Set]
    private CanvasGroup CVG_RewardPanel = null!;

    [Set]
    private CanvasGroup CVG_Root = null!;

    [Set]
    private Curve _curve_TopScale = Grow;

    [Set]
    private Curve _curve_BottomMove = s_soft;

    [Set]
    private Curve _curve_PanelScale = Grow;

    [Set]
    private Curve _curve_Alpha = s_soft;

    [Set]
    private float _interval_TopBottom = 0.1f;

    [Set]
    private float _delay_BeforeRewardPanel = 0.15f;

    [Set]
    private float _delay_BeforeCallback = 1;

    [Set]
    private float _startScale_Top = 0.15f;

    /// <summary>
    /// Offset from the resting place at zero, from which the bottom part slides in.
    /// </summary>
    [Set]
    private float _startPos_BottomY = -260;

    [Set]
    private float _duration_TopScale = 1;

    [Set]
    private float _duration_TopAlpha = 1.5f;

    [Set]
    private float _duration_BottomMove = 1;

    [Set]
    private float _duration_BottomAlpha = 2.5f;

    [Set]
    private float _duration_ProgressAlpha = 0.25f;

    [Set]
    private float _duration_TextAlpha = 0.25f;

    [Set]
    private float _duration_PanelAlpha = 0.25f;

    [Set]
    private float _duration_PanelScale = 0.15f;

    [Set]
    private float _duration_Hide = 0.25f;

    private readonly List<Routine?> _coAnims = [];

    /// <param name="onPanelShow">None: there is no panel of rewards.</param>
    public void Show(bool isImmediate, Action? done, Action? onPanelShow)
    {
        Stop();
        // The root is not among them: its owner restores its alpha before calling.
        foreach (var group in (CanvasGroup[])[CVG_Top, CVG_Bg, CVG_ProgressBar, CVG_PanelText, CVG_RewardPanel])
            group.Alpha = 0;
        RTF_Top.Object.LocalScale = new Vector3(_startScale_Top);
        RTF_Bottom.AnchoredPosition = new Vector2(0, _startPos_BottomY);
        // X starts at 0 and the other axes at 1, so the panel opens sideways.
        RTF_RewardPanel.Object.LocalScale = Vector3.UnitY + Vector3.UnitZ;
        Play(Co_Show(isImmediate, done, onPanelShow));
    }

    public void Hide(bool isImmediate, Action? done)
    {
        Stop();
        Play(Co_Hide());

        IEnumerator Co_Hide()
        {
            yield return Appear(CVG_Root, isImmediate ? 0 : _duration_Hide, 1, 0);
            done?.Invoke();
        }
    }

    /// <summary>
    /// With the defaults the top starts at 0, the background and the bottom at 0.1, the bar at 1.1
    /// and the rewards at 1.5 seconds; done follows at about 2.5, or 2.35 without rewards.
    /// Immediate only sets the durations to 0: the waits remain, about 1.25 seconds with rewards
    /// and 1.1 without.
    /// </summary>
    private IEnumerator Co_Show(bool isImmediate, Action? done, Action? onPanelShow)
    {
        float Duration(float seconds) => isImmediate ? 0 : seconds;

        Play(Appear(CVG_Top, Duration(_duration_TopAlpha)));
        Play(ViewUtil.Co_SetScale(RTF_Top, RTF_Top.Object.LocalScale, Vector3.One, Duration(_duration_TopScale), _curve_TopScale));
        yield return CoroutineUtil.WaitForSecondsUnscaled(_interval_TopBottom);
        // Not waited for: at 2.5 seconds it outlasts the other steps, so done can come just before
        // the background has fully appeared.
        Play(Appear(CVG_Bg, Duration(_duration_BottomAlpha)));
        yield return ViewUtil.Co_SetAnchoredPosition(
            RTF_Bottom,
            RTF_Bottom.AnchoredPosition,
            Vector2.Zero,
            Duration(_duration_BottomMove),
            _curve_BottomMove
        );
        yield return Appear(CVG_ProgressBar, Duration(_duration_ProgressAlpha));
        if (onPanelShow is not null)
        {
            yield return CoroutineUtil.WaitForSecondsUnscaled(_delay_BeforeRewardPanel);
            Play(Appear(CVG_PanelText, Duration(_duration_TextAlpha)));
            Play(Appear(CVG_RewardPanel, Duration(_duration_PanelAlpha)));
            var scale = RTF_RewardPanel.Object.LocalScale;
            Play(ViewUtil.Co_SetScale(RTF_RewardPanel, scale, Vector3.One, Duration(_duration_PanelScale), _curve_PanelScale));
            // Called as the panel starts to open; the popup adds its own short delay, so with the
            // defaults the icons come once the panel is wide.
            onPanelShow();
        }
        yield return CoroutineUtil.WaitForSecondsUnscaled(_delay_BeforeCallback);
        done?.Invoke();
    }

    private IEnumerator Appear(CanvasGroup group, float duration, float begin = 0, float end = 1) =>
        ViewUtil.Co_SetAlpha(group, begin, end, duration, _curve_Alpha);

    private void Play(IEnumerator steps) => _coAnims.Add(StartRoutine(steps));

    private void Stop()
    {
        foreach (var routine in _coAnims)
            routine?.Stop();
        _coAnims.Clear();
    }
}
