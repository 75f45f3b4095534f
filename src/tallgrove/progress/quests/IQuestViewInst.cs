namespace Tallgrove.Progress;

/// <summary>Kept in documents by number.</summary>
public enum EQuestState
{
    Undefined = 0,
    Deactivated = 1,
    Activated = 2,
    Completed = 3,
}

/// <summary>A quest as cards and popups see it.</summary>
public interface IQuestViewInst
{
    int UniqueID { get; }

    /// <summary>The smallest stands first.</summary>
    int Priority { get; }

    /// <summary>What is to be done, in a few words.</summary>
    string CommonDescription { get; }
    EQuestState State { get; }
    RewardInfo Reward { get; }
    EGlobalEventType CompletionType { get; }
    int CompletionFulfillmentCount { get; }
    int CompletionProgressionCount { get; }
    bool CompletionFulfilled { get; }
    int CompletionParam { get; }
    bool Use_Hand_Onboarding { get; }
}
