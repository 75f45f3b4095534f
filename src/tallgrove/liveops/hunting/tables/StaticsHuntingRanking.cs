/*
 * Holds the tiers of a hunt's ranking: which places they cover, what they pay, and the numbers for
 * how fast the rivals in them collect. StaticsHuntingRanking makes a def from each raw row and
 * gathers the defs by group_id. A HuntingEventDef gets its group from here by the ranking group id
 * in its own row.
 */
namespace Tallgrove.LiveOps;

/// <summary>Some places that bring the same, and how fast those who hold the last of them collect.</summary>
public sealed class HuntingRankingDef(HuntingRankingTierData rawData) : DefBase<HuntingRankingTierData>(rawData)
{
    public int GroupID => _rawData.group_id;
    /// <summary>
    /// Only the last place is stored, so a tier begins after the one before it: bottoms of 1, 3 and
    /// 10 mean places 1, 2 to 3 and 4 to 10.
    /// </summary>
    public int BottomRank => _rawData.bottom_rank;
    public int InitialCurrencyAmount => _rawData.initial_currency_amount;

    /// <summary>So far ahead of them, or behind, the player makes them faster or slower.</summary>
    public int TopGap => _rawData.top_gap;
    public int BottomGap => _rawData.bottom_gap;
    /// <summary>
    /// The only interval in the row; the top and bottom cases bring amounts of their own but no
    /// seconds.
    /// </summary>
    public int CurrencyIncreseSec_Normal => _rawData.normal_currency_increase_sec;
    public int CurrencyIncreaseAmount_Normal_Min => _rawData.normal_min_currency_increase_amount;
    public int CurrencyIncreaseAmount_Normal_Max => _rawData.normal_max_currency_increase_amount;
    public int CurrencyIncreaseAmount_Top_Min => _rawData.top_min_currency_increase_amount;
    public int CurrencyIncreaseAmount_Top_Max => _rawData.top_max_currency_increase_amount;
    public int CurrencyIncreaseAmount_Bottom_Min => _rawData.bottom_min_currency_increase_amount;
    public int CurrencyIncreaseAmount_Bottom_Max => _rawData.bottom_max_currency_increase_amount;
    /// <summary>
    /// The type is cast directly, with no fallback as Find has, so a number that ERewardType does
    /// not define is passed on as it is.
    /// </summary>
    public RewardInfo RewardInfo { get; } = new((ERewardType)rawData.reward_type, rawData.reward_param, rawData.reward_count);
    public RewardInfo SubRewardInfo { get; } =
        new((ERewardType)rawData.sub_reward_type, rawData.sub_reward_param, rawData.sub_reward_count);
    public RewardInfo ExtraRewardInfo { get; } =
        new((ERewardType)rawData.extra_reward_type, rawData.extra_reward_param, rawData.extra_reward_count);
}

/// <summary>
/// Does not sort, so the tiers are handed on in the order in which the defs arrive.
/// </summary>
public sealed class HuntingRankingGroup(IEnumerable<HuntingRankingDef> defs) : DefGroup<HuntingRankingDef>(defs);

public sealed class StaticsHuntingRanking
    : StaticsBaseWithGroups<StaticsHuntingRanking, HuntingRankingDef, HuntingRankingTierData, HuntingRankingGroup>
{
    protected override HuntingRankingDef GenerateDef(HuntingRankingTierData rawData) => new(rawData);

    protected override int GroupOf(HuntingRankingDef def) => def.GroupID;

    protected override HuntingRankingGroup GenerateGroup(int groupID, IEnumerable<HuntingRankingDef> defs) => new(defs);
}
