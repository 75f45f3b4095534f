namespace Tallgrove.Player;

/// <summary>Something that the player gets: what kind, which one, and how much.</summary>
public readonly record struct RewardInfo(ERewardType Type, int Param, int Value)
{
    public bool IsValid => Type > 0 && Enum.IsDefined(Type) && Value >= 0;
}

/// <summary>A reward whose amount is drawn.</summary>
public readonly record struct RewardRangeInfo(ERewardType Type, int Param, int MinValue, int MaxValue)
{
    public bool IsValid => Type > 0 && Enum.IsDefined(Type) && MinValue >= 0 && MaxValue >= MinValue;
}
