/*
 * Stores how the made-up tiers of a hunt stand, so that their growth goes on after a restart.
 * RankingSaveSegment keeps one segment per tier ID and creates it when first asked; before handing
 * it out it calls Begin, which resets values older than the hunt's start. The caller gets the
 * stored object itself, so what it writes with Set is in the next Save.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.LiveOps;

/// <summary>How much those have who hold the last place of a tier, and since when that is known.</summary>
public sealed class RankingTierSaveSegment : SaveSegment
{
    private const string KEY_ID = "id";
    private const string KEY_BOTTOM = "bca";
    private const string KEY_LAST = "lcd";
    /// <summary>
    /// Stands for an amount that was not in the save, since 0 is a real one.
    /// </summary>
    private const int UNKNOWN = -1;

    public int TierID { get; private set; }
    public int BottomCurrencyAmount { get; private set; } = UNKNOWN;
    public DateTime LastCalculateDateTimeUtc { get; private set; }

    public RankingTierSaveSegment(int tierID) => TierID = tierID;

    public RankingTierSaveSegment(JsonNode? node) => Load(node);

    /// <summary>What an earlier hunt has left does not count.</summary>
    public void Begin(int initialCurrencyAmount, DateTime startedDateUtc)
    {
        // A new segment has the earliest possible date and so takes this branch too. Once the time
        // is at or after the start, calling again changes nothing, so asking for a tier twice
        // keeps its growth.
        if (LastCalculateDateTimeUtc < startedDateUtc)
            Set(initialCurrencyAmount, startedDateUtc);
        else if (BottomCurrencyAmount == UNKNOWN)
            BottomCurrencyAmount = initialCurrencyAmount;
    }

    public void Set(int bottomCurrencyAmount, DateTime lastCalculateDateTime) =>
        (BottomCurrencyAmount, LastCalculateDateTimeUtc) = (bottomCurrencyAmount, lastCalculateDateTime);

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_BOTTOM] = BottomCurrencyAmount,
            [KEY_LAST] = LastCalculateDateTimeUtc.Ticks,
            [KEY_ID] = TierID,
        };

    public override void Load(JsonNode? node)
    {
        TierID = node.Int(KEY_ID, -1);
        BottomCurrencyAmount = node.Int(KEY_BOTTOM, UNKNOWN);
        LastCalculateDateTimeUtc = node.Ticks(KEY_LAST);
    }
}

/// <summary>
/// The start date is not saved here. The owner must pass the right one, because Begin judges the
/// loaded tiers by it.
/// </summary>
public sealed class RankingSaveSegment(DateTime startedDateUtc) : SaveSegment
{
    private const string KEY_RANK = "mcr";
    private const string KEY_TIERS = "rtl";

    private readonly Dictionary<int, RankingTierSaveSegment> _dict = [];

    public int CurrRank { get; private set; } = -1;

    public void SetMyCurrRank(int rank) => CurrRank = rank;

    public RankingTierSaveSegment GetRankingTierSaveSegment(HuntingRankingDef def)
    {
        var tier = _dict.GetOrAdd(def.ID, static id => new RankingTierSaveSegment(id));
        tier.Begin(def.InitialCurrencyAmount, startedDateUtc);
        return tier;
    }

    public override JsonNode Save() => new JsonObject { [KEY_RANK] = CurrRank, [KEY_TIERS] = SaveAll(_dict.Values) };

    public override void Load(JsonNode? node)
    {
        CurrRank = node.Int(KEY_RANK, -1);
        // Segments handed out before are cut off from saving by this.
        _dict.Clear();
        foreach (var element in node.Array(KEY_TIERS))
            if (new RankingTierSaveSegment(element) is var tier)
                _dict.TryAdd(tier.TierID, tier);
    }
}
