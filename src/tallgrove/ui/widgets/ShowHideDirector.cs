using System.Numerics;

namespace Tallgrove.UI;

/// <summary>Fades and scales a panel in and out, also while the game stands still. Asking again for what it does already changes nothing.</summary>
public sealed class ShowHideDirector : BehaviourBase
{
    [Set] private List<CanvasGroup> _canvasGroupList = [];
    [Set] private List<Image> _imageList = [];
    [Set] private List<SceneObject> _transforms = [];
    [Set] private float _duration = 0.25f;
    [Set] private Curve _curveForShow = ViewUtil.ShowCurve, _curveForHide = ViewUtil.HideCurve;

    /// <summary>The curve for hiding gives the scale itself, from 1 down.</summary>
    [Set] private bool _normalizedProgress = false;

    /// <summary>What has gone lets presses through.</summary>
    [Set] private bool _controllableInteractable = true;

    private Routine? _coDirecting;
    private Action? _doneCallback;
    private bool _isSetToIsShown;

    public bool IsShown { get; private set; }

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
        var interrupted = _doneCallback;
        _doneCallback = doneCallback;
        Guard.TellAll(interrupted);

        var curve = isShow ? _curveForShow : _curveForHide;
        if (StartRoutine(ViewUtil.Run(isImmediately ? 0 : _duration, Step)) is { } routine)
            _coDirecting = routine;

        void Step(float share)
        {
            var alpha = isShow ? share : 1 - share;
            Set(alpha, share >= 1 ? alpha : isShow || _normalizedProgress ? curve.At(share) : 1 - curve.At(share));
            if (share < 1)
                return;
            if (_controllableInteractable)
                foreach (var group in _canvasGroupList)
                    group.Interactable = group.BlocksInput = isShow;
            var done = _doneCallback;
            _doneCallback = null;
            Guard.TellAll(done);
        }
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
