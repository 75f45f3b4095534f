/*
 * Works out the player's place among made-up tiers whose last-place amounts grow with time.
 * Ranking builds its tiers best first from the group's definitions and ties each to a save segment
 * that holds its amount and the time of its last growth. Calculate moves the tiers on to the
 * present, takes the first whose amount the player reaches and interpolates a rank inside it. The
 * save segment must be loaded before Ranking is built: a later load swaps the tier segments, and
 * growth would go to objects that are no longer saved.
 */
namespace Tallgrove.LiveOps;

/// <summary>A tier as its row in the list shows it.</summary>
public interface IRankingViewData
{
    /// <summary>0 for the best.</summary>
    int IdxInGroup { get; }
    int TopRank { get; }
    int BottomRank { get; }

    /// <summary>What it takes to hold its last place.</summary>
    int BottomCurrencyAmount { get; }
    RewardInfo ExtraRewardInfo { get; }
    RewardInfo RewardInfo { get; }
    RewardInfo SubRewardInfo { get; }
}

public sealed class RankingTierData(int idxInGroup, int topRank, HuntingRankingDef def, RankingTierSaveSegment saveSegment)
    : IRankingViewData
{
    private const int SECONDS_IN_HOUR = 3600;

    public int IdxInGroup => idxInGroup;
    public int TopRank => topRank;
    public int BottomRank => def.BottomRank;
    public int BottomCurrencyAmount => saveSegment.BottomCurrencyAmount;
    public DateTime LastCalculateDateTimeUtc => saveSegment.LastCalculateDateTimeUtc;
    public RewardInfo ExtraRewardInfo => def.ExtraRewardInfo;
    public RewardInfo RewardInfo => def.RewardInfo;
    public RewardInfo SubRewardInfo => def.SubRewardInfo;
    public int RewardId => def.ID;

    /// <summary>Lets the others go on collecting since the last time, an hour or so at most: nobody loses much by being away.</summary>
    public void CalculateNeedCurrencyAmount(int userCurrencyAmount, DateTime endDateTimeUtc)
    {
        // Time stops at the hunt's end, so later calls add only what was still due by then.
        var now = DateTimeHelper.UtcNow < endDateTimeUtc ? DateTimeHelper.UtcNow : endDateTimeUtc;
        // With a limit of 1 hour and an interval of 600 seconds, 5 hours away give 6 draws and the
        // other 4 hours are dropped. If the clock has gone back, the budget is negative and
        // nothing is drawn.
        var budget = Math.Min(
            (now - LastCalculateDateTimeUtc).TotalSeconds,
            DefineHelper.GetDefineInt(StaticDefine.LIVEOPS_RANKING_REFRESH_HOUR_LIMIT) * SECONDS_IN_HOUR
        );
        var (amount, interval) = (BottomCurrencyAmount, def.CurrencyIncreseSec_Normal);
        if (interval > 0)
            for (; budget > 0 && budget >= interval; budget -= interval)
                amount = MathUtil.Sum(amount, DrawGrowth(userCurrencyAmount, amount));
        // Unspent seconds are handed back through the time: 150 seconds at an interval of 60 give
        // two draws and a time 30 seconds before now, so frequent calls lose no growth.
        saveSegment.Set(amount, now.AddSeconds(-budget));
    }

    private int DrawGrowth(int userCurrencyAmount, int amount)
    {
        // The amount is the running one, so the range can change between two draws of the same
        // call. With a TopGap of 100 and an amount of 500, a player with 601 selects the Top range
        // and one with 600 does not.
        var (least, most) =
            amount + def.TopGap < userCurrencyAmount ? (def.CurrencyIncreaseAmount_Top_Min, def.CurrencyIncreaseAmount_Top_Max)
            : userCurrencyAmount < amount - def.BottomGap ? (def.CurrencyIncreaseAmount_Bottom_Min, def.CurrencyIncreaseAmount_Bottom_Max)
            : (def.CurrencyIncreaseAmount_Normal_Min, def.CurrencyIncreaseAmount_Normal_Max);
        return Dice.Range(least, most + 1);
    }
}

/// <summary>The places of a hunt. The game makes them up by itself: they give the player something to run after.</summary>
public sealed class Ranking
{
    private readonly List<RankingTierData> _tiers = [];
    private readonly RankingSaveSegment _saveSegment;

    public Ranking(HuntingRankingGroup? rankingGroup, RankingSaveSegment saveSegment)
    {
        _saveSegment = saveSegment;
        if (rankingGroup is null)
            Log.Error("Ranking group is null.");
        // A definition knows only its last rank, so the first follows from the tier before: last
        // ranks 3, 10 and 50 give 1-3, 4-10 and 11-50. This needs the ascending order.
        var topRank = 1;
        foreach (var def in rankingGroup?.OrderBy(static def => def.BottomRank) ?? Enumerable.Empty<HuntingRankingDef>())
        {
            _tiers.Add(new RankingTierData(_tiers.Count, topRank, def, saveSegment.GetRankingTierSaveSegment(def)));
            topRank = def.BottomRank + 1;
        }
    }

    /// <summary>1 is the best; 0 before the first calculation.</summary>
    public int CurrRank { get; private set; }
    public int NeedCurrencyToNextTier { get; private set; }
    public RankingTierData? CurrTier { get; private set; }
    public IReadOnlyList<IRankingViewData> Tiers => _tiers;

    public void Calculate(int myCurrencyAmount, DateTime endDateTimeUtc)
    {
        if (_tiers.Count == 0)
            return;
        RankingTierData? mine = null;
        var above = 0; // the most that one can have without being in a better tier
        foreach (var tier in _tiers)
        {
            tier.CalculateNeedCurrencyAmount(myCurrencyAmount, endDateTimeUtc);
            // No break here, because the tiers below the player's must grow as well.
            if (mine is not null)
                continue;
            // The last tier takes whoever reaches none, so a tier is found whatever the amount.
            if (myCurrencyAmount >= tier.BottomCurrencyAmount || tier == _tiers[^1])
                mine = tier;
            else
                above = tier.BottomCurrencyAmount - 1;
        }
        CurrTier = mine!;
        CurrRank = GetRank(CurrTier, above, myCurrencyAmount);
        // If the tier above ends at 500, above is 499, and a player with 420 needs 499 - 420 + 1 =
        // 80.
        NeedCurrencyToNextTier = above - myCurrencyAmount + 1;
        _saveSegment.SetMyCurrRank(CurrRank);
    }

    private static int GetRank(RankingTierData tier, int above, int mine)
    {
        var (top, bottom, least) = (tier.TopRank, tier.BottomRank, tier.BottomCurrencyAmount);
        if (top == bottom)
            return bottom;
        // Keeps a zero divisor out of the formula below. It occurs when the tier above asks for
        // exactly one more than this one, or in the best tier when its last place holds 0.
        if (above == least)
            return least < mine ? top : bottom;
        // For ranks 11-21 with above 999 and least 499, a player with 749 is halfway: 0.5 * 10 +
        // 11 = 16. The clamp holds players of the last tier who have less than its least amount at
        // its bottom rank.
        return (int)MathF.Round(Math.Clamp((float)(above - mine) / (above - least) * (bottom - top) + top, top, bottom));
    }
}
