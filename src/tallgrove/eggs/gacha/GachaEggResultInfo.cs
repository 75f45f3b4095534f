/*
 * Holds the outcome of a draw: a GachaEggResultInfo for an egg that gave something, and a
 * GachaEggGroupResultInfo around those of one request. The group draws its bonus rewards once, in
 * the constructor, so the offer stays the same however often it is read. GenerateBonusRewardCosts
 * works out the price on demand from the costs stored then.
 */
namespace Tallgrove.Eggs;

/// <summary>What one egg gave.</summary>
public sealed class GachaEggResultInfo(GachaEggDef eggDef, IReadOnlyList<RewardInfo> rewards)
{
    public GachaEggDef EggDef => eggDef;
    public IReadOnlyList<RewardInfo> Rewards => rewards;

    /// <summary>
    /// Worked out once, when the object is made; a reward whose ally is unknown is dropped by
    /// OfType and adds no rarity.
    /// </summary>
    public IReadOnlySet<EAllyRarityType> AllyRarities { get; } =
        rewards
            .Where(static reward => reward.Type == ERewardType.Ally)
            .Select(static reward => StaticsAlly.GetDef(reward.Param))
            .OfType<AllyDef>()
            .Select(static ally => ally.Rarity)
            .ToHashSet();

    public bool ContainsAllyRarity(GachaABRewardGroup? group) => group is not null && AllyRarities.Overlaps(group.GetAllyRarities());

    /// <summary>
    /// A negative ID means no friend and matches nothing, whatever the rewards hold.
    /// </summary>
    public bool ContainsPickupReward(int allyID) =>
        allyID >= 0 && rewards.Any(reward => reward.Type == ERewardType.Ally && reward.Param == allyID);
}

/// <summary>What all eggs of one request gave, and what more there is to win.</summary>
public sealed class GachaEggGroupResultInfo
{
    private readonly GachaBonusRewardGroup? _gachaBonusRewardGroup;
    private readonly GachaBonusRewardGroup? _extraGachaBonusRewardGroup;
    private readonly GachaParams _request;
    private readonly RewardInfo _bonusRewardInfo;
    private readonly RewardInfo _extraBonusRewardInfo;
    private readonly List<CostInfo> _bonusRewardCostInfos = [];
    private readonly List<CostInfo> _extraBonusRewardCostInfos = [];

    public GachaEggDef MainDef { get; }
    public IReadOnlyList<GachaEggResultInfo> ResultInfos { get; }
    public RewardInfo BonusRewardInfo => _bonusRewardInfo;
    public RewardInfo ExtraBonusRewardInfo => _extraBonusRewardInfo;
    public EEarnLocationType EarnLocation => _request.EarnLocationType;
    public string? EarnDetail => _request.EarnDetail;
    public EGachaTrigger Trigger => _request.Trigger;
    public int CostGem => _request.CostGem;

    /// <summary>With those that gave nothing.</summary>
    public int PackageSize => _request.EggIDs.Count;

    /// <summary>
    /// In these four IDs, -1 means that the request has no such bonus group.
    /// </summary>
    public int BonusRewardGroupID => _gachaBonusRewardGroup?.GroupID ?? -1;
    public int BonusRewardABGroupID => _gachaBonusRewardGroup?.ABGroupID ?? -1;
    public int ExtraBonusRewardGroupID => _extraGachaBonusRewardGroup?.GroupID ?? -1;
    public int ExtraBonusRewardABGroupID => _extraGachaBonusRewardGroup?.ABGroupID ?? -1;

    public GachaEggGroupResultInfo(
        GachaEggDef mainDef,
        IReadOnlyList<GachaEggResultInfo> resultInfos,
        GachaBonusRewardGroup? bonus,
        GachaBonusRewardGroup? extraBonus,
        GachaParams request
    )
    {
        MainDef = mainDef;
        ResultInfos = resultInfos;
        _gachaBonusRewardGroup = bonus;
        _extraGachaBonusRewardGroup = extraBonus;
        _request = request;
        // A missing group yields null, which also differs from true, so it is handled like a
        // failed draw. The cost list is then set to empty because GenerateBonusRewardCosts joins
        // it without a null check.
        if (bonus?.TryGenerateRandomRewardInfo(out _bonusRewardInfo, out _bonusRewardCostInfos) != true)
            _bonusRewardCostInfos = [];
        if (extraBonus?.TryGenerateRandomRewardInfo(out _extraBonusRewardInfo, out _extraBonusRewardCostInfos) != true)
            _extraBonusRewardCostInfos = [];
    }

    /// <summary>One payment takes both bonuses, for the higher price in each currency. Whoever is precious comes for no video.</summary>
    public List<CostInfo> GenerateBonusRewardCosts(bool hasExtraBonusReward)
    {
        var isPrecious = IsPrecious(_bonusRewardInfo) || hasExtraBonusReward && IsPrecious(_extraBonusRewardInfo);
        // If the bonus costs 1 Ads or 30 of another currency, and the extra bonus 50 of that same
        // currency, taking both lists 1 Ads and 50, not 80. With a precious friend among them Ads
        // is left out and 50 remains.
        return
        [
            .. _bonusRewardCostInfos
                .Concat(hasExtraBonusReward ? _extraBonusRewardCostInfos : [])
                .GroupBy(static cost => cost.Type)
                .Select(static costs => costs.MaxBy(static cost => cost.Amount))
                .Where(cost => !isPrecious || cost.Type != ECurrencyType.Ads),
        ];

        // Only a rarity above Rare counts; an undrawn reward or an ID without an ally does not.
        static bool IsPrecious(RewardInfo reward) =>
            reward.IsValid && StaticsAlly.GetDef(reward.Param) is { Rarity: > EAllyRarityType.Rare };
    }
}
