/*
 * Turns a drawn row into a concrete reward by settling on a friend or currency and rolling a count
 * within the row's limits. TryGenerateRewardInfo chooses by RewardType and leaves the count to
 * TryMake, except for dynamic currency, which RewardManager makes. False means that the row gives
 * nothing, and the out value is then to be ignored.
 */
namespace Tallgrove.Eggs;

/// <summary>Makes a reward of a drawn row.</summary>
public static class GachaRewardGenerator
{
    /// <param name="selectedAllyIDs">Friends of whom the player has chosen one; without a choice, all of them.</param>
    public static bool TryGenerateRewardInfo(GachaRewardDef row, IReadOnlyList<int> selectedAllyIDs, out RewardInfo reward)
    {
        reward = default;
        switch (row.RewardType)
        {
            case EGachaRewardType.AllyRewardGroup:
                return StaticsGachaAllyReward.GetGroup(row.RewardID)?.GetRandomAlly() is { } drawn
                    && StaticsAlly.GetDef(drawn.AllyId) is not null
                    && TryMake(ERewardType.Ally, drawn.AllyId, row, out reward);
            // An ID that is no defined currency fails this guard and falls to the next case, which
            // logs it.
            case EGachaRewardType.Currency when Enum.IsDefined((ECurrencyType)row.RewardID):
                return TryMake(ERewardType.Currency, row.RewardID, row, out reward);
            case EGachaRewardType.Currency:
                Log.Error(
                    $"[GachaRewardGenerator] Unknown currency type. rewardDef ID : {row.ID},rewardType: {row.RewardType}, rewardID: {row.RewardID}"
                );
                return false;
            case EGachaRewardType.Currency_Dynamic:
                return RewardManager.TryGenerateRandomDynamicCurrency(row.MinCount, row.MaxCount, out reward) && reward.Value > 0;
            // An empty list gives no reward, and the check keeps the dice from being asked for an
            // index into it.
            case EGachaRewardType.Select_Pickup:
                return selectedAllyIDs.Count > 0
                    && TryMake(ERewardType.Ally, selectedAllyIDs[Dice.Range(0, selectedAllyIDs.Count)], row, out reward);
            default:
                Log.Error($"[GachaRewardDef] Unknown reward type. rewardType: {row.RewardType}");
                return false;
        }
    }

    private static bool TryMake(ERewardType type, int param, GachaRewardDef row, out RewardInfo reward)
    {
        // The upper end is exclusive, hence the added 1: limits 2 and 4 roll 2, 3 or 4. A roll of
        // 0 is refused below.
        reward = new RewardInfo(type, param, Dice.Range(row.MinCount, MathUtil.Sum(row.MaxCount, 1)));
        return reward.Value > 0;
    }
}
