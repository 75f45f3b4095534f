namespace Tallgrove.Eggs;

/// <summary>What opened an egg.</summary>
public enum EGachaTrigger
{
    None = 0,
    Crystall = 1,
    Key = 2,
    RV = 3,
    Field = 4,
    Reward = 5,
    Free = 6,
}

/// <summary>How much of the opening is shown.</summary>
public enum EGachaDirectFlow
{
    None = 0,
    Full = 1,
    IndividualAlliesWithResult = 2,
    OnlyIndividualAllies = 3,
}

/// <summary>Asks for eggs to be opened, one draw for each.</summary>
/// <param name="UseReserve">The film waits for its turn; what the eggs give is paid at once.</param>
/// <param name="OnDone">Called once, when everything has been seen or there is nothing to see.</param>
public readonly record struct GachaParams(
    int MainEggID,
    IReadOnlyList<int> EggIDs,
    int CostGem,
    bool UseReserve,
    EGachaDirectFlow Direct,
    Action? OnDone,
    bool UseCheat,
    EEarnLocationType EarnLocationType,
    string? EarnDetail,
    EGachaTrigger Trigger
);

/// <summary>Asks for cards of one friend.</summary>
public sealed record ObtainAllyParams(
    int AllyID,
    int ObtainedCount,
    bool UseReserve,
    Action? OnDone,
    EEarnLocationType EarnLocationType,
    string? EarnDetail,
    bool ShowDirecting,
    bool SendEarnCardAnalytics
);
