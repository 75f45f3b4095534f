namespace Tallgrove.Eggs;

/// <summary>A card of the result.</summary>
public sealed record ResultCardInfo(RewardInfo RewardInfo, bool IsNew);

/// <summary>All that came, and what more there is to win.</summary>
public sealed record ResultViewInfo(IReadOnlyList<ResultCardInfo> Rewards, ResultBonusRewardInfo BonusRewardInfo);

/// <summary>The offer below the cards.</summary>
/// <param name="TotalObtainableCount">A day; -1 without a limit.</param>
public sealed record ResultBonusRewardInfo(ResultCardInfo BonusReward, ResultCardInfo ExtraBonusReward, int TotalObtainableCount)
{
    public bool UseUnlimitedObtainable => TotalObtainableCount == -1;
    public int RemainingObtainableCount { get; init; }
    public DateTime ResetTimeUTC { get; init; }

    /// <summary>The player knows of the egg collector, who brings a second bonus.</summary>
    public bool CanShowExtraBonus { get; init; }

    /// <summary>Both bonuses come for one price.</summary>
    public bool CanObtainableExtraBonus { get; init; }

    /// <summary>In <see cref="ECurrencyType.Ads"/>: so many videos.</summary>
    public IReadOnlyList<CostInfo> BonusRewardCosts { get; init; } = [];
    public int WatchedRVCount { get; set; }

    /// <summary>Nobody can take what has no price.</summary>
    public bool HasOffer => BonusReward.RewardInfo.IsValid && BonusRewardCosts.Count > 0;
    public bool IsOpen => UseUnlimitedObtainable || RemainingObtainableCount > 0;

    public CostInfo? CostIn(bool ads) =>
        BonusRewardCosts.Where(cost => cost.Type == ECurrencyType.Ads == ads).Select(static cost => (CostInfo?)cost).FirstOrDefault();
}
