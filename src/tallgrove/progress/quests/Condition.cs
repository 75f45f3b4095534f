namespace Tallgrove.Progress;

/// <summary>Counts one kind of event towards a goal.</summary>
public class Condition(EGlobalEventType type, int param, int fulfillmentCount)
{
    internal static Func<EGlobalEventType, int, int>? GetCountFromEventCollector { get; set; }

    public EGlobalEventType Type => type;

    /// <summary>An event must carry exactly this, where its kind matters.</summary>
    public int Param => param;
    public int FulfillmentCount => fulfillmentCount;

    /// <summary>May go beyond the goal.</summary>
    public int ProgressionCount { get; protected set; }
    public bool IsFulfilled => ProgressionCount >= FulfillmentCount;

    public event Action? OnFulfilled;

    static Condition() => Restart.Register(static () => GetCountFromEventCollector = null);

    /// <summary>All that has ever happened.</summary>
    public void SetProgression() => ProgressionCount = GetCountFromEventCollector?.Invoke(Type, Param) ?? 0;

    public bool IsAbout(IEventInfo info) => info.GlobalEventType == Type && info.EventParam == Param;

    public void UpdateProgression(IEventInfo info)
    {
        if (!IsAbout(info))
            return;
        ProgressionCount = MathUtil.Sum(ProgressionCount, info.LastIncreasedCount);
        if (IsFulfilled)
            Guard.TellAll(OnFulfilled);
    }
}

/// <summary>What a quest asks the player to do.</summary>
public sealed class QuestCompletionCondition(EGlobalEventType type, int param, int fulfillmentCount, bool countSinceActivation)
    : Condition(type, param, fulfillmentCount)
{
    public bool CountSinceActivation => countSinceActivation;

    public void SetCompletionProgression(int saved)
    {
        if (CountSinceActivation)
            ProgressionCount = saved;
        else if (ProgressionCount < 1)
            SetProgression();
    }
}
