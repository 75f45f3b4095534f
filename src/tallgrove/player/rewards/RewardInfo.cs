namespace Tallgrove.Player;

/// <summary>Something that the player gets: what kind, which one, and how much.</summary>
public readonly record struct RewardInfo(ERewardType Type, int Param, int Value)
{
    public bool IsValid => Type > 0 && Enum.IsDefined(Type) && Value >= 0;

    /// <summary>What it is called and looks like.</summary>
    public RewardInfoDef? RewardInfoDef => RewardManager.GetRewardInfoData(Type, Param);
}

/// <summary>A reward whose amount is drawn.</summary>
public readonly record struct RewardRangeInfo(ERewardType Type, int Param, int MinValue, int MaxValue)
{
    public bool IsValid => Type > 0 && Enum.IsDefined(Type) && MinValue >= 0 && MaxValue >= MinValue;
    public RewardInfoDef? RewardInfoDef => RewardManager.GetRewardInfoData(Type, Param);
}
