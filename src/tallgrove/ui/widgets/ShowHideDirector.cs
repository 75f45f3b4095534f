/*
 * Direct takes each request: it records the direction, stops the motion under way, tells the
 * interrupted callback, and then jumps to the end or starts a routine. Step is called with a share
 * from 0 to 1, works out alpha and scale from it and has Set apply them. At a share of 1 it also
 * settles whether presses are caught and tells the callback. Step reads the direction from
 * IsShown, so that has to be set before the first step.
 */
using System.Numerics;

namespace Tallgrove.UI;

/// <summary>
/// Fades and scales a panel in and out, also while the game stands still. Asking again for what it does already changes nothing.
/// </summary>
public sealed class ShowHideDirector : BehaviourBase
{
    [Set]
    internal List<CanvasGroup> _canvasGroupList = [];

    [Set]
    private List<Image> _imageList = [];

    [Set]
    private List<SceneObject> _transforms = [];

    [Set]
    private float _duration = 0.25f;

    [Set]
    private Curve _curveForShow = ViewUtil.ShowCurve;

    [Set]
    private Curve _curveForHide = ViewUtil.HideCurve;

    /// <summary>The curve for hiding gives the scale itself, from 1 down.</summary>
    [Set]
    private bool _normalizedProgress = false;

    /// <summary>What has gone lets presses through.</summary>
    [Set]
    private bool _controllableInteractable = true;

    private Routine? _coDirecting;
    private Action? _doneCallback;
    /// <summary>
    /// Tells a panel never asked for anything from a hidden one. IsShown starts as false, and
    /// without this the first Hide would be taken for a repeat.
    /// </summary>
    private bool _isSetToIsShown;
    private bool _isOnTheWay;

    public bool IsShown { get; private set; }

    /// <summary>
    /// Changes only the looks. No direction is recorded, so a Hide after it is still carried out
    /// and runs its callback.
    /// </summary>
    public void Init() => Set(0, 0);

    public void SetDuration(float duration) => _duration = duration;

    public void Show(Action? doneCallback = null, bool isImmediately = false) => Direct(true, doneCallback, isImmediately);

    public void Hide(Action? doneCallback = null, bool isImmediately = false) => Direct(false, doneCallback, isImmediately);

    private void Direct(bool isShow, Action? doneCallback, bool isImmediately)
    {
        if (_isSetToIsShown && IsShown == isShow)
            return;
        (_isSetToIsShown, IsShown) = (true, isShow);
        _coDirecting?.Stop();
        // Taken out before the new callback replaces it, so the one who waited for the broken-off
        // motion still hears of it.
        var interrupted = _doneCallback;
        _doneCallback = doneCallback;
        Guard.TellAll(interrupted);

        // Set before any step, because Step(1) clears it; set afterwards, it would stay true after
        // an immediate change.
        _isOnTheWay = true;
        // An inactive object cannot run a routine, so it goes straight to the end.
        if (isImmediately || !Object.ActiveInHierarchy)
            Step(1);
        else if (StartRoutine(ViewUtil.Run(_duration, Step)) is { } routine)
            _coDirecting = routine;
    }

    /// <summary>Switched off on its way, it is there when it comes on again.</summary>
    protected override void OnEnable()
    {
        // Disabling ended the routine. The motion is not resumed but finished, and its callback is
        // told now.
        if (_isOnTheWay)
            Step(1);
    }

    private void Step(float share)
    {
        // A quarter into hiding, alpha is 0.75. If the curve gives 0.2 there, the scale is 0.8, or
        // 0.2 itself with _normalizedProgress. At the end the scale equals alpha, exactly 1 or 0,
        // wherever the curve ends.
        var (alpha, curve) = IsShown ? (share, _curveForShow) : (1 - share, _curveForHide);
        Set(
            alpha,
            share >= 1 ? alpha
                : IsShown || _normalizedProgress ? curve.At(share)
                : 1 - curve.At(share)
        );
        if (share < 1)
            return;
        _isOnTheWay = false;
        // Changed only at the end: on the way the groups keep their former setting, so a panel
        // being hidden can still catch presses until it is gone.
        if (_controllableInteractable)
            foreach (var group in _canvasGroupList)
                group.Interactable = group.BlocksInput = IsShown;
        // Last, when the state is settled, as the callback may ask for the next motion.
        Guard.TellOnce(ref _doneCallback);
    }

    private void Set(float alpha, float scale)
    {
        foreach (var group in _canvasGroupList)
            group.Alpha = alpha;
        foreach (var image in _imageList)
            image.SetAlpha(alpha);
        foreach (var thing in _transforms)
            thing.LocalScale = new Vector3(scale);
    }
}
