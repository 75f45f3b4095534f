using System.Collections;
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>Something that is there from its moment in the step on.</summary>
public sealed class OnboardingMonoTask_ActiveObj : OnboardingMonoTask
{
    [Set] private SceneObject? _go = null;

    protected override void OnInit() => _go.Alive()?.SetActive(Tool!.IsComplete(StepID));
    protected override void OnPlay() => _go.Alive()?.SetActive(true);

    protected override void OnStop()
    {
        if (Tool is not null && WaitTime >= 0)
            _go.Alive()?.SetActive(Tool.IsComplete(StepID));
    }

    protected override void OnComplete()
    {
        Report();
        _go.Alive()?.SetActive(true);
    }

    protected override void OnUpdate()
    {
        if (Tool is null)
            return;
        if (Tool.IsComplete(StepID))
            _go.Alive()?.SetActive(true);
        else if (!Tool.IsPlaying(StepID))
            _go.Alive()?.SetActive(false);
    }
}

/// <summary>The camera goes to see something, and comes back.</summary>
public sealed class OnboardingMonoTask_Camera : OnboardingMonoTask
{
    [Set] private SceneObject? _targetForMove = null, _targetForReturn = null;
    [Set] private bool _disableJoypad = false;
    [Set] private float _targetWaitTime = 3;

    protected override void OnPlay()
    {
        if (_targetForMove.Exists())
            Tool?.ScheduleCameraRoundTrip(_targetForMove, _targetForReturn, _targetWaitTime, _disableJoypad, null);
    }

    protected override void OnStop() => Tool?.CancelCamera();
}

/// <summary>A hand draws a stick on the ground until the player does so himself.</summary>
public sealed class OnboardingMonoTask_DragHand : OnboardingMonoTask
{
    [Set] private Vector2 _place = new(0.5f, 0.3f);
    private bool _isShown;

    protected override void OnPlay()
    {
        _isShown = true;
        Tool?.ShowHand(EGuideHandType.Drag, new Vector3(Interface.Size * _place, 0), 0);
    }

    protected override void OnStop()
    {
        if (_isShown)
            Tool?.HideHand();
        _isShown = false;
    }

    /// <summary>It only accompanies others.</summary>
    protected override void OnComplete() => Stop();

    protected override void OnUpdate()
    {
        if (_isShown && (Input.Pointer.IsDown || PopupManager.HasShowing || MainScreen.IsHidden))
            Stop();
    }
}

/// <summary>Ends the order by itself after a while.</summary>
public sealed class OnboardingMonoTask_DelayComplete : OnboardingMonoTask
{
    [Set] private float _delay = 0;
    private OnboardingDelay _end;

    protected override void OnPlay() => _end.Run(_delay, OnComplete);
    protected override void OnStop() => _end.Cancel();
}

/// <summary>A friend says something as long as the order lasts.</summary>
public sealed class OnboardingMonoTask_Message : OnboardingMonoTask
{
    [Set] private string _localeKey = "";
    private bool _isShown;

    protected override void OnPlay()
    {
        _isShown = true;
        Tool?.ShowMessage(_localeKey.Locale());
    }

    protected override void OnStop()
    {
        if (_isShown)
            Tool?.HideMessage(isImmediately: true);
        _isShown = false;
    }
}

/// <summary>An arrow leads to a place. The order ends when the player is there and has nothing else to look at.</summary>
public sealed class OnboardingMonoTask_NavigateArrow : OnboardingMonoTask, IAutoPlayable
{
    private const int ORDER = 2000;

    [Set] private SceneObject? _target = null;
    [Set] private float _toDistance = 8, _induceHeight = 6;
    [Set] private TriggerReceiver? _triggerReceiver = null;
    [Set] private bool _isAppearArrow = true;

    private Routine? _coWait;
    private IAutoHuntContext? _autoPlayContext;
    private bool _isPlaying;

    protected override void OnPlay()
    {
        if (!_target.Exists())
            return;
        _isPlaying = true;
        App.SwapCoroutine(ref _coWait, Co_WaitForPlayer());
        if (_isPlaying && _isAppearArrow)
            Tool?.ShowArrow(_target, _toDistance, _induceHeight);
    }

    protected override void OnStop()
    {
        App.ReleaseCoroutine(ref _coWait);
        if (_isPlaying && _isAppearArrow)
            Tool?.HideArrow();
        _isPlaying = false;
    }

    private IEnumerator Co_WaitForPlayer()
    {
        while (!_triggerReceiver.Exists() || !_triggerReceiver.IsIn || !InteractionHelper.CanInteract())
            yield return null;
        OnComplete();
    }

    public int GetOrder() => ORDER;
    public bool IsActive => _isPlaying && !ContentUnlockCinematicManager.IsPlaying && AutoPlayContext is { CanAutoHunt: true };
    public bool IsReady => IsActive && _target.Exists();

    public void AutoPlay(Action? onDone)
    {
        if (_target.Exists())
            AutoPlayContext?.MoveToDestination(_target.Position);
        onDone?.Invoke();
    }

    private IAutoHuntContext? AutoPlayContext => _autoPlayContext ??= StageHelper.GetPlayer().Alive()?.CreateAutoHuntContext();
}

/// <summary>A mark over something. It makes room for the arrow.</summary>
public sealed class OnboardingMonoTask_PlaceExclamationMark : OnboardingMonoTask
{
    private const float FIXED_CORRECTION_Y_POS = 2, CHANGE_TIME = 0.2f;

    public enum EShowExclamationMarkType { None = 0, ChangePosYByNearArrow = 1, DisableByNearArrow = 2 }

    [Set] private SceneObject? _target = null;
    [Set] private EShowExclamationMarkType _showExclamationMarkType = EShowExclamationMarkType.None;

    private EffectObject? _effectObj;
    private Routine? _coChangePos;
    private bool _isNear;

    protected override void OnPlay()
    {
        if (!_target.Exists() || !EffectPool.Get(EEffectType.Exclamation_Mark).Exists(out var mark))
            return;
        _effectObj = mark;
        mark.Object.SetParent(_target, keepPlace: false);
        (mark.Object.LocalPosition, mark.Object.LocalScale) = (Vector3.Zero, Vector3.One);
        mark.Play();
    }

    protected override void OnStop()
    {
        this.ReleaseCoroutine(ref _coChangePos);
        if (_effectObj.Exists())
        {
            _effectObj.Stop();
            EffectPool.Return(EEffectType.Exclamation_Mark, _effectObj);
        }
        (_effectObj, _isNear) = (null, false);
    }

    /// <summary>It only accompanies others.</summary>
    protected override void OnComplete() => Stop();

    protected override void OnUpdate()
    {
        if (!_effectObj.Exists(out var mark) || _showExclamationMarkType == EShowExclamationMarkType.None || Tool is null || Tool.IsNearArrow == _isNear)
            return;
        _isNear = !_isNear;
        if (_showExclamationMarkType == EShowExclamationMarkType.DisableByNearArrow)
        {
            mark.Object.SetActive(!_isNear);
            return;
        }
        var (start, end) = (mark.Object.LocalPosition, new Vector3(0, _isNear ? FIXED_CORRECTION_Y_POS : 0, 0));
        this.SwapCoroutine(ref _coChangePos, ViewUtil.Run(CHANGE_TIME, share => mark.Object.LocalPosition = Vector3.Lerp(start, end, share)));
    }
}

/// <summary>Shows home, and says that it is safe there.</summary>
public sealed class OnboardingMonoTask_SafeNest : OnboardingMonoTask
{
    private const float TOAST_DURATION = 5;

    [Set] private SceneObject? _targetForMove = null;
    [Set] private float _targetWaitTime = 2;
    private bool _isShown;

    protected override void OnPlay()
    {
        if (!_targetForMove.Exists() || Tool is null)
        {
            OnComplete();
            return;
        }
        _isShown = true;
        IngameToastMessage.Show(LocaleKey.ONBOARDING_SAFE_NEST.Locale(), TOAST_DURATION, null, Colour.White);
        Tool.ScheduleCameraRoundTrip(_targetForMove, StageHelper.GetPlayerTF(), _targetWaitTime, disableJoypad: true, OnComplete);
    }

    protected override void OnStop()
    {
        if (!_isShown)
            return;
        _isShown = false;
        IngameToastMessage.HideImmediately();
        Tool?.CancelCamera();
    }
}
