using System.Collections;
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>Waits for its feature to say that the player has done it: <c>CompleteForced</c>.</summary>
public sealed class OnboardingRunTimeTask_ActionComplete : OnboardingRunTimeTask
{
    protected override void OnComplete()
    {
        if (Tool is not null && !Tool.IsCompleteWithOrder(StepID, Order))
            Report();
    }
}

/// <summary>Gives what is missing for the next step.</summary>
public sealed class OnboardingRunTimeTask_AddCurrency : OnboardingRunTimeTask
{
    protected override void OnPlay()
    {
        var missing = RawData!.CurrencyValue - CurrencyManager.GetCurrencyAmount(RawData.CurrencyType);
        if (missing <= 0)
            return;
        CurrencyHUD.EnableUseAbsorbFx(false);
        CurrencyManager.Get(RawData.CurrencyType, missing, new GetSource(EEarnLocationType.free, "onboarding"), isSaveImmediately: true);
    }
}

/// <summary>Puts a place into the light. Pressing it ends the order.</summary>
public sealed class OnboardingRunTimeTask_AreaHighlight(Action? onPlayOnboarding) : OnboardingRunTimeTask
{
    protected override void OnPlay()
    {
        if (!RawData!.Rtf.Exists(out var rtf))
            return;
        Tool?.SetRayBlock(true);
        Guard.TellAll(onPlayOnboarding);
        Tool?.AppearBlind(rtf, () =>
        {
            Guard.TellAll(RawData.OnClick);
            Stop();
            OnComplete();
        });
    }

    protected override void OnStop()
    {
        Tool?.DisappearBlind();
        Tool?.SetRayBlock(false);
    }
}

/// <summary>Whatever its feature likes to do.</summary>
public sealed class OnboardingRunTimeTask_CustomAction(Action? onStartOnboard, Action? onEndOnboard) : OnboardingRunTimeTask
{
    private bool _isUseRayBlocker;

    public void SetRayBlocker(bool isUsed) => _isUseRayBlocker = isUsed;

    protected override void OnPlay()
    {
        if (_isUseRayBlocker)
            Tool?.SetRayBlock(true);
        Guard.TellAll(onStartOnboard);
    }

    protected override void OnStop()
    {
        if (_isUseRayBlocker)
            Tool?.SetRayBlock(false);
    }

    protected override void OnComplete()
    {
        Guard.TellAll(onEndOnboard);
        Report();
    }
}

/// <summary>Lets the player press one button, and nothing else.</summary>
public sealed class OnboardingRunTimeTask_GuideBtn : OnboardingRunTimeTask
{
    private const float TIME_TO_LOOK = 0.5f;

    private bool _isUseRayBlocker, _useScheduler;
    private float _waitAppearHandTime, _handEulerZ;
    private ScheduleTicket? _scheduleTicket;
    private Routine? _coPlay;
    private bool _isPlayStarted;

    /// <summary>The press with which a step begins.</summary>
    /// <param name="useScheduler">It waits until nothing else is being shown.</param>
    public static void RegistFirst(int stepID, OnboardingInfo? target, bool useScheduler = false)
    {
        var data = new OnboardingTaskData(stepID, 1, 0);
        data.SetData(target);
        var task = new OnboardingRunTimeTask_GuideBtn();
        task.SetRayBlock(true);
        task.SetWaitAppearHandTime(TIME_TO_LOOK);
        task.SetUseScheduler(useScheduler);
        RenewOnboardingManager.RegistTask(task, data);
    }

    public void SetRayBlock(bool isUsed) => _isUseRayBlocker = isUsed;
    public void SetWaitAppearHandTime(float seconds) => _waitAppearHandTime = seconds;
    public void SetHandEulerZ(float degrees) => _handEulerZ = degrees;

    /// <summary>It waits until nothing else is being shown.</summary>
    public void SetUseScheduler(bool isUsed) => _useScheduler = isUsed;

    protected override void OnPlay()
    {
        if (_useScheduler)
            _scheduleTicket = GlobalScheduler.Schedule(Begin, null, ESchedulePriority.Low);
        else
            Begin();
    }

    protected override void OnStop()
    {
        _scheduleTicket?.Cancel();
        _scheduleTicket = null;
        App.ReleaseCoroutine(ref _coPlay);
        if (!_isPlayStarted)
            return;
        _isPlayStarted = false;
        SetBlocked(false);
        Tool?.HideHand();
        Tool?.DisappearBlind();
    }

    private void Begin()
    {
        _isPlayStarted = true;
        SetBlocked(true);
        App.SwapCoroutine(ref _coPlay, Co_Play());
    }

    private void SetBlocked(bool isBlocked)
    {
        if (!_isUseRayBlocker)
            return;
        StageHelper.EnableJoypad(!isBlocked && !MainScreen.IsHidden);
        Tool?.SetRayBlock(isBlocked);
    }

    private IEnumerator Co_Play()
    {
        yield return CoroutineUtil.WaitForSeconds(_waitAppearHandTime);
        if (!RawData!.Rtf.Exists(out var rtf))
        {
            Stop();
            yield break;
        }
        Tool?.AppearBlind(rtf, () =>
        {
            Guard.TellAll(RawData.OnClick);
            Stop();
            OnComplete();
        });
        Tool?.ShowHand(EGuideHandType.Normal, new Vector3(rtf.Centre, 0), _handEulerZ);
        yield return CoroutineUtil.WaitForSecondsUnscaled(LONGEST_REFUSAL);
        Stop();
        OnComplete();
    }
}

/// <summary>Only a hand.</summary>
public sealed class OnboardingRunTimeTask_Hand : OnboardingRunTimeTask
{
    private const float BELOW_MIDDLE = 0.25f;

    private EGuideHandType _handType = EGuideHandType.Normal;

    public void SetHandType(EGuideHandType handType) => _handType = handType;

    protected override void OnPlay()
    {
        if (RawData!.Rtf.Exists(out var rtf))
            Tool?.ShowHand(_handType, new Vector3(rtf.Centre - new Vector2(0, rtf.Bounds.Height * BELOW_MIDDLE), 0), 0);
    }

    protected override void OnStop() => Tool?.HideHand();

    protected override void OnComplete()
    {
        Tool?.HideHand();
        Report();
    }
}

/// <summary>Says something beside a thing. The player closes it.</summary>
public sealed class OnboardingRunTimeTask_MessageBubble(RectTransform target, float offsetY, string descTxt, string closeTxt, bool isShowCloseBtn) : OnboardingRunTimeTask
{
    protected override void OnPlay()
    {
        if (target.Exists())
            Tool?.ShowMessageBubble(new Vector3(target.Centre + new Vector2(0, offsetY), 0), descTxt, closeTxt, isShowCloseBtn, OnClickClose);
    }

    protected override void OnStop() => Tool?.HideMessageBubble();

    private void OnClickClose()
    {
        Tool?.HideMessageBubble();
        OnComplete();
    }
}
