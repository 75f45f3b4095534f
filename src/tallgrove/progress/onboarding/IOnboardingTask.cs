using System.Collections;

namespace Tallgrove.Progress;

/// <summary>One piece of guidance within a step: a hand on a button, a message, a look at something.</summary>
public interface IOnboardingTask
{
    int StepID { get; }

    /// <summary>From 1 on. Those of one order play together, and the first that is done ends it.</summary>
    int Order { get; }
    void Init(Action onComplete, OnboardingTool tool);
    void Release();
    void Play();

    /// <summary>Takes its guidance away. Maybe more than once.</summary>
    void Stop();
    void SetEnabled(bool enabled);
    void CompleteForced();
}

/// <summary>The pause before a task shows itself. It runs on while the task's own object is off.</summary>
public struct OnboardingDelay
{
    private Routine? _routine;

    /// <param name="seconds">0 or less: at once.</param>
    public void Run(float seconds, Action then)
    {
        if (seconds <= 0)
            then();
        else
            App.SwapCoroutine(ref _routine, Co_Wait(seconds, then));
    }

    public void Cancel() => App.ReleaseCoroutine(ref _routine);

    private static IEnumerator Co_Wait(float seconds, Action then)
    {
        yield return CoroutineUtil.WaitForSeconds(seconds);
        then();
    }
}

/// <summary>Guidance that stands in the field or in a layout.</summary>
public abstract class OnboardingMonoTask : BehaviourBase, IOnboardingTask
{
    [Set]
    private int _stepID = -1;

    [Set]
    private int _order = -1;

    /// <summary>Below 0: at once.</summary>
    [Set]
    private float _waitTime = -1;

    /// <summary>It waits until nothing else is being shown.</summary>
    [Set]
    private bool _useScheduler = false;

    private Action? _onComplete;
    private OnboardingDelay _delay;
    private ScheduleTicket? _turn;
    private bool _isInited;

    public int StepID => _stepID;
    public int Order => _order;
    public float WaitTime => _waitTime;
    protected OnboardingTool? Tool { get; private set; }

    /// <summary>What the player sees of it.</summary>
    protected abstract void OnPlay();

    /// <summary>Also when it has not begun.</summary>
    protected virtual void OnStop() { }

    protected virtual void OnInit() { }

    /// <summary>Ends the order, unless the task only accompanies others.</summary>
    protected virtual void OnComplete() => Report();

    protected void Report() => _onComplete?.Invoke();

    public void Init(Action onComplete, OnboardingTool tool)
    {
        if (_isInited)
            return;
        (_isInited, _onComplete, Tool) = (true, onComplete, tool);
        OnInit();
    }

    public void Release()
    {
        _onComplete = null;
        Stop();
        Tool = null;
    }

    public void Play() =>
        _delay.Run(
            _waitTime,
            () =>
            {
                if (_useScheduler)
                    _turn = GlobalScheduler.ScheduleLesson(OnPlay);
                else
                    OnPlay();
            }
        );

    public void Stop()
    {
        _delay.Cancel();
        _turn?.Cancel();
        _turn = null;
        OnStop();
    }

    public void SetEnabled(bool enabled) => Enabled = enabled;

    public void CompleteForced() => OnComplete();

    protected override void OnStart()
    {
        if (_stepID == -1)
            Log.Error($"stepID({_stepID})가 -1입니다.");
        if (_order == -1)
            Log.Error($"order({_order})가 -1입니다.");
        App.Coroutine(Co_Register());
    }

    /// <summary>The field may come before the managers.</summary>
    private IEnumerator Co_Register()
    {
        while (!RenewOnboardingManager.IsInited && !IsDestroyed)
            yield return null;
        if (!IsDestroyed)
            RenewOnboardingManager.RegistTask(this);
    }
}

/// <summary>What a feature tells a task that it makes itself.</summary>
public sealed class OnboardingTaskData(int stepID, int order, float time = -1)
{
    public int StepID => stepID;
    public int Order => order;

    /// <summary>Below 0: at once.</summary>
    public float WaitTime => time;
    public RectTransform? Rtf { get; private set; }
    public Action? OnClick { get; private set; }
    public ECurrencyType CurrencyType { get; private set; } = ECurrencyType.Unknown;
    public int CurrencyValue { get; private set; } = -1;

    public void SetData(RectTransform? rtf, Action? onClick) => (Rtf, OnClick) = (rtf, onClick);

    public void SetData(OnboardingInfo? info) => SetData(info?.RTF, info?.OnClick);

    public void SetRTF(RectTransform? rtf) => Rtf = rtf;

    public void SetOnClick(Action? onClick) => OnClick = onClick;

    public void SetCurrencyInfo(ECurrencyType type, int value) => (CurrencyType, CurrencyValue) = (type, value);
}

/// <summary>Guidance that a feature makes when what it points at exists. Set its data, then register it.</summary>
public abstract class OnboardingRunTimeTask : IOnboardingTask
{
    protected const double LONGEST_REFUSAL = OnboardingBlind.LONGEST_REFUSAL;

    private Action? _onComplete;
    private OnboardingDelay _delay;
    private bool _isInited;

    public int StepID => RawData?.StepID ?? -1;
    public int Order => RawData?.Order ?? -1;
    protected OnboardingTaskData? RawData { get; private set; }
    protected OnboardingTool? Tool { get; private set; }

    /// <summary>What the player sees of it.</summary>
    protected virtual void OnPlay() { }

    /// <summary>Also when it has not begun.</summary>
    protected virtual void OnStop() { }

    protected virtual void OnComplete() => Report();

    protected void Report() => _onComplete?.Invoke();

    /// <summary>Only that place answers, and ends the order. Whoever does not press it goes on without it.</summary>
    protected IEnumerator Co_AwaitPress(RectTransform place)
    {
        Tool?.AppearBlind(
            place,
            () =>
            {
                Guard.TellAll(RawData!.OnClick);
                Finish();
            }
        );
        for (var patience = new Patience(LONGEST_REFUSAL); !patience.IsOver(); )
            yield return null;
        Finish();
    }

    protected void Finish()
    {
        Stop();
        OnComplete();
    }

    /// <summary>Once.</summary>
    public void SetTaskData(OnboardingTaskData data) => RawData ??= data;

    public void Init(Action onComplete, OnboardingTool tool)
    {
        if (!_isInited)
            (_isInited, _onComplete, Tool) = (true, onComplete, tool);
    }

    public void Release()
    {
        _onComplete = null;
        Stop();
        Tool = null;
    }

    public void Play()
    {
        if (RawData is { } data)
            _delay.Run(data.WaitTime, OnPlay);
        else
            Log.Error($"{GetType().Name}: it has no data");
    }

    public void Stop()
    {
        _delay.Cancel();
        OnStop();
    }

    public void SetEnabled(bool enabled) { }

    public void CompleteForced() => OnComplete();
}
