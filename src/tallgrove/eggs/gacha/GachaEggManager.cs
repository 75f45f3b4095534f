namespace Tallgrove.Eggs;

/// <summary>What opened an egg.</summary>
public enum EGachaTrigger { None = 0, Crystall = 1, Key = 2, RV = 3, Field = 4, Reward = 5, Free = 6 }

/// <summary>How much of the opening is shown.</summary>
public enum EGachaDirectFlow { None = 0, Full = 1, IndividualAlliesWithResult = 2, OnlyIndividualAllies = 3 }

public readonly record struct GachaParams(int MainEggID, IReadOnlyList<int> EggIDs, int CostGem, bool UseReserve, EGachaDirectFlow Direct, Action? OnDone,
    bool UseCheat, EEarnLocationType EarnLocationType, string? EarnDetail, EGachaTrigger Trigger);

public sealed record ObtainAllyParams(int AllyID, int ObtainedCount, bool UseReserve, Action? OnDone, EEarnLocationType EarnLocationType, string? EarnDetail,
    bool ShowDirecting, bool SendEarnCardAnalytics);

public sealed class GachaEggDef(GachaEggData rawData) : DefBase<GachaEggData>(rawData);

public sealed class GachaEggResultInfo(GachaEggDef eggDef, IReadOnlyList<RewardInfo> rewards)
{
    public GachaEggDef EggDef => eggDef;
    public IReadOnlyList<RewardInfo> Rewards => rewards;
}

/// <summary>What all eggs of one request gave.</summary>
public sealed class GachaEggGroupResultInfo(GachaEggDef mainDef, IReadOnlyList<GachaEggResultInfo> resultInfos, GachaParams request)
{
    public GachaEggDef MainDef => mainDef;
    public IReadOnlyList<GachaEggResultInfo> ResultInfos => resultInfos;
    public EEarnLocationType EarnLocation => request.EarnLocationType;
    public string? EarnDetail => request.EarnDetail;
    public EGachaTrigger Trigger => request.Trigger;
    public int CostGem => request.CostGem;
    public int PackageSize => request.EggIDs.Count;
}

/// <summary>Opens eggs. There is nothing in them yet.</summary>
public static class GachaEggManager
{
    public static bool TryGenerateGachaResultInfo(GachaParams request, out GachaEggGroupResultInfo? result)
    {
        result = null;
        return false;
    }

    public static bool HasAllyReward(int eggID, int allyID) => false;

    /// <summary>A friend's entrance alone.</summary>
    public static bool TryShowGachaView(int allyID, int obtainedCount, Action? onDone, bool isFirstObtain)
    {
        onDone?.Invoke();
        return false;
    }

    public static bool TryObtainAlly(ObtainAllyParams request, AnalyticsHelper.RewardReceipt? receipt) => false;
}
