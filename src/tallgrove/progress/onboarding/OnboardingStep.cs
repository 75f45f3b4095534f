namespace Tallgrove.Progress;

/// <summary>
/// Plays the tasks of a step, order by order. What one of them reports counts once and only while the step plays; whoever
/// has done already what comes later is not asked for what lies between.
/// </summary>
public sealed class OnboardingStep(Action onComplete, OnboardingTool tool)
{
    private const int NOT_PLAYING = -1;
    private const int FIRST = 1;

    private readonly SortedDictionary<int, List<IOnboardingTask>> _taskSet = [];

    public int PlayOrder { get; private set; } = NOT_PLAYING;
    public bool IsPlay => PlayOrder != NOT_PLAYING;

    /// <summary>Somebody shows the player something.</summary>
    public bool IsGuiding => IsPlay && _taskSet.ContainsKey(PlayOrder);

    public void RegistTask(IOnboardingTask task)
    {
        task.Init(() => OnTaskComplete(task), tool);
        _taskSet.AddTo(task.Order, task);
        if (PlayOrder == task.Order)
            task.Play();
    }

    public void Play() => Run(FIRST);

    public void Stop()
    {
        var order = PlayOrder;
        PlayOrder = NOT_PLAYING;
        ForAll(order, static task => task.Stop());
    }

    /// <summary>Each task leaves what it would leave at its end.</summary>
    public void CompleteForced()
    {
        Stop();
        foreach (var order in _taskSet.Keys.ToArray())
            ForAll(order, static task => task.CompleteForced());
        onComplete();
    }

    /// <summary>The chapter is left, and what stood in it.</summary>
    public void ResetTask()
    {
        Stop();
        foreach (var order in _taskSet.Keys.ToArray())
            ForAll(order, static task => task.Release());
        _taskSet.Clear();
    }

    private void OnTaskComplete(IOnboardingTask task)
    {
        if (!IsPlay || task.Order < PlayOrder)
            return;
        Stop();
        Run(task.Order + 1);
    }

    /// <summary>A step without any task waits for the first.</summary>
    private void Run(int order)
    {
        PlayOrder = order;
        if (_taskSet.ContainsKey(order))
            ForAll(order, task => PlayIn(order, task));
        else if (_taskSet.Count > 0)
        {
            PlayOrder = NOT_PLAYING;
            onComplete();
        }
    }

    /// <summary>Whoever stands at the goal already ends the order with its first task: the others would stay for ever.</summary>
    private void PlayIn(int order, IOnboardingTask task)
    {
        if (PlayOrder == order)
            task.Play();
    }

    /// <summary>One may end the order, or bring another task, while the others are still told.</summary>
    private void ForAll(int order, Action<IOnboardingTask> act)
    {
        if (!_taskSet.TryGetValue(order, out var tasks))
            return;
        foreach (var task in tasks.ToArray())
            if (task.Exists())
                Guard.TellAll(act, task);
    }
}

/// <summary>A step that the player has not done yet. It waits for its moment.</summary>
public sealed class OnboardingInst
{
    private readonly OnboardingConditionDef _def;
    private readonly OnboardingStep _step;
    private readonly Action<int> _onPlay;
    private readonly Action<int> _onComplete;

    public OnboardingInst(OnboardingConditionDef def, Action<int> onPlay, Action<int> onComplete, OnboardingTool tool)
    {
        (_def, _onPlay, _onComplete) = (def, onPlay, onComplete);
        _step = new OnboardingStep(Complete, tool);
        if (def.ConditionType != EGlobalEventType.Unknown)
            EventCollector.RegistListener(def.ConditionType, OnEvent);
    }

    public int ID => _def.ID;
    public bool IsCompleted { get; private set; }
    public bool IsPlay => _step.IsPlay;
    public bool IsGuiding => _step.IsGuiding;
    public int PlayOrder => _step.PlayOrder;

    public void Release()
    {
        EventCollector.UnregistListener(_def.ConditionType, OnEvent);
        _step.ResetTask();
    }

    public bool CheckCondition() =>
        _def.ConditionType != EGlobalEventType.Unknown
        && EventCollector.GetEventCountWithParam(_def.ConditionType, _def.Param) >= _def.Value;

    public void RegistTask(IOnboardingTask task) => _step.RegistTask(task);

    public void ResetTask() => _step.ResetTask();

    public void Stop() => _step.Stop();

    public void Play()
    {
        if (IsCompleted || IsPlay)
            return;
        EventCollector.AddEventCount(EGlobalEventType.StartOnboarding, eventParam: ID);
        AnalyticsHelper.Tutorial.SendEvent_Start(ID, _def.ConditionType.ToString());
        _onPlay(ID);
        _step.Play();
    }

    public void CompleteForced()
    {
        if (!IsCompleted)
            _step.CompleteForced();
    }

    private void OnEvent(IEventInfo info)
    {
        if (info.EventParam == _def.Param && CheckCondition())
            Play();
    }

    private void Complete()
    {
        if (IsCompleted)
            return;
        IsCompleted = true;
        EventCollector.UnregistListener(_def.ConditionType, OnEvent);
        _onComplete(ID);
    }
}
