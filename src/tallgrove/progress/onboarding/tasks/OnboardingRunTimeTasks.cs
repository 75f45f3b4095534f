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
    protected override void OnPlay() => TopUp(RawData!.CurrencyType, RawData.CurrencyValue);

    /// <summary>Nothing flies about: the player is to look at the lesson.</summary>
    public static void TopUp(ECurrencyType currency, int needed)
    {
        var missing = needed - CurrencyManager.GetCurrencyAmount(currency);
        if (missing <= 0)
            return;
        CurrencyHUD.EnableUseAbsorbFx(false);
        CurrencyManager.Get(currency, missing, new GetSource(EEarnLocationType.free, "onboarding"), isSaveImmediately: true);
    }
}

/// <summary>Puts a place into the light. Pressing it ends the order.</summary>
public sealed class OnboardingRunTimeTask_AreaHighlight(Action? onPlayOnboarding) : OnboardingRunTimeTask
{
    private Routine? _coAwait;

    protected override void OnPlay()
    {
        if (!RawData!.Rtf.Exists(out var rtf))
            return;
        App.SwapCoroutine(ref _coAwait, Co_AwaitPress(rtf));
        Tool?.SetRayBlock(true);
        Guard.TellAll(onPlayOnboarding);
    }

    protected override void OnStop()
    {
        if (_coAwait is null)
            return;
        App.ReleaseCoroutine(ref _coAwait);
        Tool?.DisappearBlind();
        Tool?.SetRayBlock(false);
    }
}

/// <summary>Whatever its feature likes to do.</summary>
public sealed class OnboardingRunTimeTask_CustomAction(Action? onStartOnboard, Action? onEndOnboard) : OnboardingRunTimeTask
{
    private bool _isUseRayBlocker;
    private bool _isPlaying;

    /// <summary>Nothing answers until the order is over.</summary>
    public void SetRayBlocker(bool isUsed) => _isUseRayBlocker = isUsed;

    protected override void OnPlay()
    {
        _isPlaying = true;
        if (_isUseRayBlocker)
            Tool?.SetRayBlock(true);
        Guard.TellAll(onStartOnboard);
    }

    protected override void OnStop()
    {
        if (_isPlaying && _isUseRayBlocker)
            Tool?.SetRayBlock(false);
        _isPlaying = false;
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

    private bool _isUseRayBlocker;
    private bool _useScheduler;
    private float _waitAppearHandTime;
    private float _handEulerZ;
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

    public void SetHandEulerZ(float degrees) => _handEulerZ = degrees;

    /// <summary>It waits until nothing else is being shown, nor a page that would lie between hand and button.</summary>
    public void SetUseScheduler(bool isUsed) => _useScheduler = isUsed;

    protected override void OnPlay()
    {
        if (_useScheduler)
            _scheduleTicket = GlobalScheduler.ScheduleLesson(Begin);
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
        StageHelper.EnableJoypad(!isBlocked && MainScreen.CanSteer);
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
        Tool?.ShowHand(rtf, _handEulerZ);
        yield return Co_AwaitPress(rtf);
    }
}

/// <summary>Only a hand, as long as the order lasts.</summary>
public sealed class OnboardingRunTimeTask_Hand : OnboardingRunTimeTask
{
    private EGuideHandType _handType = EGuideHandType.Normal;
    private bool _isPlaying;

    public void SetHandType(EGuideHandType handType) => _handType = handType;

    protected override void OnPlay()
    {
        if (!RawData!.Rtf.Exists(out var rtf))
            return;
        _isPlaying = true;
        Tool?.ShowHandBelow(_handType, rtf);
    }

    protected override void OnStop()
    {
        if (_isPlaying)
            Tool?.HideHand();
        _isPlaying = false;
    }

    protected override void OnComplete()
    {
        OnStop();
        Report();
    }
}

/// <summary>Says something beside a thing. With a button the player ends the order there.</summary>
/// <param name="offsetY">How far above the middle of the thing.</param>
public sealed class OnboardingRunTimeTask_MessageBubble(
    RectTransform target,
    float offsetY,
    string descTxt,
    string closeTxt,
    bool isShowCloseBtn
) : OnboardingRunTimeTask
{
    private bool _isPlaying;

    protected override void OnPlay()
    {
        if (!target.Exists())
            return;
        _isPlaying = true;
        Tool?.ShowMessageBubble(new Vector3(target.Centre + new Vector2(0, offsetY), 0), descTxt, closeTxt, isShowCloseBtn, Finish);
    }

    protected override void OnStop()
    {
        if (_isPlaying)
            Tool?.HideMessageBubble();
        _isPlaying = false;
    }
}
