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

/// <summary>Whatever its feature likes to do.</summary>
public sealed class OnboardingRunTimeTask_CustomAction(Action? onStartOnboard, Action? onEndOnboard) : OnboardingRunTimeTask
{
    protected override void OnPlay() => Guard.TellAll(onStartOnboard);
    protected override void OnStop() { }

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
    private float _waitAppearHandTime;
    private ScheduleTicket? _scheduleTicket;
    private Routine? _coPlay;
    private bool _isPlayStarted;

    /// <summary>The press with which a step begins.</summary>
    public static void RegistFirst(int stepID, OnboardingInfo? target)
    {
        var data = new OnboardingTaskData(stepID, 1, 0);
        data.SetData(target);
        var task = new OnboardingRunTimeTask_GuideBtn();
        task.SetRayBlock(true);
        task.SetWaitAppearHandTime(TIME_TO_LOOK);
        task.SetUseScheduler(true);
        RenewOnboardingManager.RegistTask(task, data);
    }

    public void SetRayBlock(bool isUsed) => _isUseRayBlocker = isUsed;
    public void SetWaitAppearHandTime(float seconds) => _waitAppearHandTime = seconds;

    /// <summary>It waits until nothing else is being shown.</summary>
    public void SetUseScheduler(bool isUsed) => _useScheduler = isUsed;

    protected override void OnPlay()
    {
        if (_useScheduler)
            _scheduleTicket = GlobalScheduler.ScheduleLesson(Begin, null, ESchedulePriority.Low);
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
        Tool?.ShowHand(EGuideHandType.Normal, new Vector3(rtf.Centre, 0), 0);
        for (var patience = new Patience(LONGEST_REFUSAL); !patience.IsOver();)
            yield return null;
        Stop();
        OnComplete();
    }
}
