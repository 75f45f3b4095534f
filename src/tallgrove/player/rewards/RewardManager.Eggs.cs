/*
 * Pays out the contents of opened eggs and records them in a receipt for analytics. Apply walks
 * through the results and hands each valid reward to ApplyFromEgg, which pays it by its type. An
 * egg inside an egg is opened by TryHatch, which calls Apply again with the current receipt as
 * parent and hangs the new receipt below it. Apply returns the receipt without sending the claim;
 * Receive does that for a group that stands alone.
 */
using static Tallgrove.Analytics.AnalyticsHelper;

namespace Tallgrove.Player;

public static partial class RewardManager
{
    /// <summary>
    /// For eggs that belong to no other action. A caller with a receipt of its own uses Apply and
    /// sends the claim itself.
    /// </summary>
    public static void Receive(GachaEggGroupResultInfo? groupResultInfo) => Apply(groupResultInfo, null, null)?.SendEvent_RewardClaim();

    /// <summary>Pays what came out of opened eggs.</summary>
    /// <param name="parent">The action that the eggs belong to.</param>
    /// <param name="benefitMethod">How a video was paid for.</param>
    public static RewardReceipt? Apply(GachaEggGroupResultInfo? groupResultInfo, RewardReceipt? parent, string? benefitMethod)
    {
        // Nothing was opened, so nothing is counted and there is no receipt.
        if (groupResultInfo?.ResultInfos is not { } results)
            return null;
        var mainEggID = groupResultInfo.MainDef?.ID ?? -1;
        var receipt = CreateHatchReceipt(groupResultInfo, mainEggID, parent, benefitMethod);
        var earned = CreateEarnAnalyticsSender(groupResultInfo.EarnLocation, groupResultInfo.EarnDetail);
        foreach (var result in results)
        {
            if (result is not { EggDef: not null, Rewards: not null })
                continue;
            // Remembers only the last ally of this egg, as the egg event has room for one. The
            // pair -1 and 0 stands for an egg without an ally.
            var (lastAllyID, lastAllyAmount) = (-1, 0);
            foreach (var reward in result.Rewards)
            {
                if (!reward.IsValid)
                {
                    // Only a positive type that the enum lacks is an error worth logging. An empty
                    // type or a negative amount is skipped silently.
                    if (reward.Type > 0 && !Enum.IsDefined(reward.Type))
                        Log.Error($"[RewardManager] 정의되지 않은 보상 타입입니다. Type: {reward.Type} Param: {reward.Param}");
                    continue;
                }
                ApplyFromEgg(reward, groupResultInfo, mainEggID, receipt, benefitMethod);
                if (reward.Type == ERewardType.Ally)
                    (lastAllyID, lastAllyAmount) = (reward.Param, reward.Value);
                earned.AddEarnInfo(reward);
            }
            EventCollector.AddEventCount(EGlobalEventType.Open_SpecificEgg, 1, result.EggDef.ID);
            SendAnalyticsGachaEggReward(result.EggDef.ID, groupResultInfo, lastAllyID, lastAllyAmount);
        }
        // Counts the results of this group only. Eggs found inside are counted by their own Apply
        // call, with their own main egg.
        EventCollector.AddEventCount(EGlobalEventType.Earn_Egg, results.Count, mainEggID);
        EventCollector.AddEventCount(EGlobalEventType.OpenEgg, results.Count);
        earned.Finish();
        // Exactly ten results in one group; more than ten, or ten reached through nested eggs, do
        // not count.
        if (results.Count == 10)
            EventCollector.AddEventCount(EGlobalEventType.Open10Egg);
        return receipt;
    }

    public static string GetEggSource(EGachaTrigger trigger) =>
        trigger switch
        {
            EGachaTrigger.Field => "Field",
            EGachaTrigger.Reward => "Reward",
            _ => "Shop",
        };

    /// <summary>
    /// The benefit method matters only for a video: there "Ticket" gives "Ticket", and anything
    /// else, also null, gives "Rv".
    /// </summary>
    public static string GetHatchMethod(EGachaTrigger trigger, string? benefitMethod) =>
        trigger switch
        {
            EGachaTrigger.Crystall => "Gem",
            EGachaTrigger.RV => benefitMethod == "Ticket" ? "Ticket" : "Rv",
            EGachaTrigger.Free => "Free",
            _ => "Normal",
        };

    private static void ApplyFromEgg(
        RewardInfo reward,
        GachaEggGroupResultInfo group,
        int mainEggID,
        RewardReceipt receipt,
        string? benefitMethod
    )
    {
        var (type, param, value) = reward;
        switch (type)
        {
            case ERewardType.Currency:
                GetCurrency((ECurrencyType)param, value, group.EarnLocation, group.EarnDetail, receipt);
                CountCollected((ECurrencyType)param, value, (int)EGettingCurrencyMethod.Gacha);
                break;
            case ERewardType.Ally:
                // An ally enters the receipt only when the experience was really added.
                if (AllyManagementManager.TryAddAllyExp(param, value, group.EarnLocation, group.EarnDetail, mainEggID, true, receipt))
                    receipt.AddReward(type, param, value);
                break;
            case ERewardType.Egg:
                // Passes on the cost and trigger of the outer group, so that the inner eggs are
                // reported as coming from the same action.
                TryHatch(param, value, group.CostGem, group.EarnLocation, group.EarnDetail, group.Trigger, receipt, benefitMethod);
                break;
            default:
                Apply(reward, group.EarnLocation, group.EarnDetail, receipt, showAllyPopup: true);
                break;
        }
    }

    private static bool TryHatch(
        int eggID,
        int count,
        int costGem,
        EEarnLocationType location,
        string? detail,
        EGachaTrigger trigger,
        RewardReceipt receipt,
        string? benefitMethod
    )
    {
        // The egg is listed once for each one to open, so egg 12 with a count of 3 gives 12, 12,
        // 12. The count is held at 0 or above because Enumerable.Repeat throws on a negative one.
        var request = new GachaParams(
            eggID,
            [.. Enumerable.Repeat(eggID, Math.Max(count, 0))],
            costGem,
            UseReserve: true,
            EGachaDirectFlow.Full,
            OnDone: null,
            UseCheat: false,
            location,
            detail,
            trigger
        );
        // Without a result nothing is paid and the receipt gets no child.
        if (!GachaEggManager.TryGenerateGachaResultInfo(request, out var result))
            return false;
        receipt.AddChild(Apply(result, receipt, benefitMethod));
        return true;
    }

    /// <summary>Eggs that come back with a restored purchase were told when they were opened.</summary>
    private static RewardReceipt CreateHatchReceipt(
        GachaEggGroupResultInfo group,
        int mainEggID,
        RewardReceipt? parent,
        string? benefitMethod
    )
    {
        var source = GetEggSource(group.Trigger);
        var method = GetHatchMethod(group.Trigger, benefitMethod);
        // The parent's count goes first. Without one, a gem cost above zero counts as one kind of
        // cost, and no gem cost as none.
        var costTypeCount = parent?.CostTypeCount ?? (group.CostGem > 0 ? 1 : 0);
        // A restored group gets no sender, but its receipt is built and filled as usual, so the
        // rest of Apply needs no special case.
        return new RewardReceipt(
            group.EarnLocation == EEarnLocationType.restore ? null : Send,
            operationId: null,
            claimId: null,
            parent,
            isGeneric: false,
            isEggHatch: true
        )
        {
            CostTypeCount = parent?.CostTypeCount,
            HatchId = Ids.New(),
        };

        // Runs only when the receipt is sent. It reads the ids from the receipt at that time,
        // since the claim id is still null when the receipt is created.
        void Send(RewardReceipt receipt, int index, int count, ERewardType type, int id, long amount) =>
            Ally.SendEvent_EggHatch(
                receipt.OpId,
                receipt.HatchId,
                mainEggID,
                source,
                group.ResultInfos.Count,
                method,
                receipt.ClaimId,
                index,
                count,
                type,
                id,
                amount,
                costTypeCount
            );
    }

    private static void SendAnalyticsGachaEggReward(int eggID, GachaEggGroupResultInfo group, int allyID, int allyAmount)
    {
        // A negative id means that the egg held no ally. The event is still sent, with the name
        // "EMPTY" and the rarity Unknown, which also happens when the ally is not found.
        var ally = allyID < 0 ? null : AllyManagementManager.GetAlly(allyID);
        AllyMeaningful.SendEggRewardEvent(
            ally?.Name ?? "EMPTY",
            allyAmount,
            (int)(ally?.RarityType ?? EAllyRarityType.Unknown),
            eggID,
            group.Trigger.ToString(),
            group.CostGem,
            group.PackageSize
        );
    }
}
