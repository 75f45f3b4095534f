using System.Collections;
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>A hand draws a stick on the ground. Ends the order when the player has walked: a mere click is no walk.</summary>
public sealed class OnboardingMonoTask_DragHand : OnboardingMonoTask
{
    private const float WALKED = 1;

    [Set]
    private Vector2 _place = new(0.5f, 0.3f);
    private Vector3? _from;
    private bool _isShown;

    protected override void OnPlay() => _from = StageHelper.GetPlayerTF().Alive()?.Position;

    protected override void OnStop()
    {
        _from = null;
        Show(false);
    }

    protected override void OnUpdate()
    {
        if (_from is not { } from || !StageHelper.GetPlayerTF().Exists(out var player))
            return;
        if (Vector3.Distance(from, player.Position) > WALKED)
            OnComplete();
        else
            Show(!FieldAttention.HasPage && !MainScreen.IsHidden);
    }

    private void Show(bool isShown)
    {
        if (_isShown == isShown)
            return;
        _isShown = isShown;
        if (isShown)
            Tool?.ShowHand(EGuideHandType.Drag, new Vector3(Interface.Size * _place, 0), 0);
        else
            Tool?.HideHand();
    }
}

/// <summary>Ends the order by itself after a while.</summary>
public sealed class OnboardingMonoTask_DelayComplete : OnboardingMonoTask
{
    [Set]
    private float _delay = 0;
    private OnboardingDelay _end;

    protected override void OnPlay() => _end.Run(_delay, OnComplete);

    protected override void OnStop() => _end.Cancel();
}

/// <summary>Ends the order for somebody who does other things all the time, so that a lost target stops nobody.</summary>
public sealed class OnboardingMonoTask_Patience : OnboardingMonoTask
{
    [Set]
    private float _seconds = 60;
    private Patience? _patience;

    protected override void OnPlay() => _patience = new Patience(_seconds);

    protected override void OnStop() => _patience = null;

    protected override void OnUpdate()
    {
        if (_patience?.IsOver() == true)
            OnComplete();
    }
}

/// <summary>Ends the order with a bite: whoever has bitten knows how.</summary>
public sealed class OnboardingMonoTask_Bite : OnboardingMonoTask
{
    private float _since = float.PositiveInfinity;

    protected override void OnPlay()
    {
        if (EventCollector.HasEventCount(EGlobalEventType.Kill))
            OnComplete();
        else
            _since = (float)Time.Now;
    }

    protected override void OnStop() => _since = float.PositiveInfinity;

    protected override void OnUpdate()
    {
        if (StageHelper.GetPlayer().Exists(out var player) && player.LastDealDamageTime > _since)
            OnComplete();
    }
}

/// <summary>Ends the order when it happens, wherever the player has run meanwhile. Whoever has done it before knows how.</summary>
public sealed class OnboardingMonoTask_Event : OnboardingMonoTask
{
    [Set]
    private EGlobalEventType _event = EGlobalEventType.Unknown;

    protected override void OnPlay()
    {
        if (EventCollector.HasEventCount(_event))
            OnComplete();
        else
            EventCollector.RegistListener(_event, OnEvent);
    }

    protected override void OnStop() => EventCollector.UnregistListener(_event, OnEvent);

    private void OnEvent(IEventInfo info) => OnComplete();
}

/// <summary>
/// Ends the order when the player has the first egg, or has brought it home. One that he held when the game was closed lies in its nest
/// again, however often he has taken it.
/// </summary>
public sealed class OnboardingMonoTask_FirstEgg : OnboardingMonoTask
{
    [Set]
    private bool _untilHome = false;
    private bool _isPlaying;

    private bool IsDone =>
        !_untilHome && StageHelper.IsPlayerCarryingEgg
        || EggHatcherManager.HasEgg
        || EventCollector.HasEventCount(EGlobalEventType.OpenFieldEgg);

    protected override void OnPlay() => _isPlaying = true;

    protected override void OnStop() => _isPlaying = false;

    protected override void OnUpdate()
    {
        if (_isPlaying && IsDone)
            OnComplete();
    }
}

/// <summary>A friend says something as long as the order lasts.</summary>
public sealed class OnboardingMonoTask_Message : OnboardingMonoTask
{
    [Set]
    private string _localeKey = "";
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

/// <summary>
/// An arrow leads to a place. With an area around it the order ends when the player is there and has nothing else to look at.
/// </summary>
public sealed class OnboardingMonoTask_NavigateArrow : OnboardingMonoTask, IAutoPlayable
{
    private const int ORDER = 2000;

    [Set]
    private SceneObject? _target = null;

    [Set]
    private float _toDistance = 8;

    [Set]
    private float _induceHeight = 6;

    [Set]
    private TriggerReceiver? _triggerReceiver = null;

    [Set]
    private bool _isAppearArrow = true;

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

/// <summary>Begins a step early: the player has lost half of his health, and may not know yet what helps.</summary>
public sealed class OnboardingWhenHurt : BehaviourBase
{
    private const float HURT = 0.5f;

    [Set]
    private int _stepID = -1;

    protected override void OnUpdate()
    {
        if (StageHelper.GetPlayer().Exists(out var player) && player is { IsDead: false, RemainHPRatio: <= HURT } && FieldAttention.IsFree)
            Enabled = !RenewOnboardingManager.IsComplete(_stepID) && !RenewOnboardingManager.TryPlay(_stepID);
    }
}

/// <summary>Shows home, and says that it is safe there.</summary>
public sealed class OnboardingMonoTask_SafeNest : OnboardingMonoTask
{
    private const float TOAST_DURATION = 5;

    [Set]
    private SceneObject? _targetForMove = null;

    [Set]
    private float _targetWaitTime = 2;
    private bool _isShown;

    protected override void OnPlay()
    {
        if (!_targetForMove.Exists() || Tool is null)
        {
            OnComplete();
            return;
        }
        _isShown = true;
        IngameToastMessage.ShowGoodNews(LocaleKey.ONBOARDING_SAFE_NEST.Locale(), TOAST_DURATION);
        Tool.ScheduleCameraRoundTrip(_targetForMove, StageHelper.GetPlayerTF(), _targetWaitTime, OnComplete);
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
