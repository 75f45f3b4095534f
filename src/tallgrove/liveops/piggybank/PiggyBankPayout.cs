/*
 * Turns a piggy bank claim into rewards, for a purchase through HandOver or for the free filling
 * through PayFree. Both end in Pay, which empties the piggy if the claim belongs to its present
 * run, applies the rewards, and then sets the piggy's count and balance so that the payout is not
 * eaten. What was paid also gathers in a static list until TakeUnseen fetches it.
 */
using static Tallgrove.Analytics.AnalyticsHelper;

namespace Tallgrove.LiveOps;

/// <summary>Gives the player what the piggy held. It needs no running event: what was paid for may come late.</summary>
public static class PiggyBankPayout
{
    private const string DETAIL = "piggybank";

    private static readonly List<RewardInfo> s_unseen = Restart.Emptied(new List<RewardInfo>());

    /// <summary>Belongs together with the payment.</summary>
    public static void HandOver(GrantContext grant)
    {
        if (SaveDataManager.GetData<PiggyBankSaveData>() is not { } saveData)
            throw new InvalidOperationException($"The piggy bank's document is missing. {grant.Product.ProductId} stays owed.");
        // A stored promise comes first, as it holds the amounts recorded for this product. Without
        // one, MakeUp searches the piggies for a paid stage sold under this product and builds a
        // claim with the stage's highest mark and run 0.
        var claim =
            saveData.TakeClaim(grant.Product.ProductId)
            ?? MakeUp(grant.Product.ProductId)
            ?? throw new InvalidOperationException($"No piggy bank is sold as {grant.Product.ProductId}. It stays owed.");
        Pay(saveData, claim, grant.Location, grant.Cost?.IapProduct?.ProductName ?? DETAIL, grant.Receipt);
    }

    public static void PayFree(PiggyBankSaveData saveData, PiggyBankClaim claim)
    {
        var receipt = RewardReceipt.ForSource($"{EEarnLocationType.free}", DETAIL, null, null);
        SaveDataManager.SaveTogether(() => Pay(saveData, claim, EEarnLocationType.free, DETAIL, receipt));
        // Sent after Pay has run, so an exception that leaves SaveTogether also leaves the claim
        // unreported.
        receipt.SendEvent_RewardClaim();
    }

    public static bool HasUnseen => s_unseen.Count > 0;

    /// <summary>What has been paid and not been shown yet.</summary>
    public static List<RewardInfo> TakeUnseen()
    {
        // Copied first, because Clear would empty the returned list as well.
        var rewards = s_unseen.ToList();
        s_unseen.Clear();
        return rewards;
    }

    /// <summary>Nobody knows what was promised, perhaps because it was bought on another device: then the piggy was full.</summary>
    private static PiggyBankClaim? MakeUp(int productID) =>
        (
            from piggy in StaticsPiggyBankEvent.GetAll()
            from stage in piggy.StageGroup?.ToArray() ?? []
            where !stage.IsOnboarding && (stage.ShopProductID_PU == productID || stage.ShopProductID_NPU == productID)
            select new PiggyBankClaim(productID, 0, piggy.CurrencyTypeEnum, stage.CurrencyGroup.Most, stage.ExtraRewardInfo)
        ).FirstOrDefault();

    private static void Pay(
        PiggyBankSaveData saveData,
        PiggyBankClaim claim,
        EEarnLocationType location,
        string detail,
        RewardReceipt receipt
    )
    {
        var piggy = StaticsPiggyBankEvent.Get(saveData.CurEventID);
        // A claim from another run must not empty the piggy that is here now.
        if (claim.EventUID == saveData.CurEventUID)
            saveData.Empty(piggy?.StageGroup?.NotOnboardCount ?? 0);
        // Read after the emptying: 0 for a claim of this run, otherwise the present filling.
        // Digest puts this number back below, whatever the rewards did to it meanwhile.
        var collected = saveData.CollectedCurrencyValue;
        CurrencyHUD.Quietly(() => // they would fly across its page
        {
            foreach (var reward in claim.Rewards)
            {
                var isExtra = reward == claim.ExtraReward;
                RewardManager.Apply(
                    reward,
                    isExtra ? EEarnLocationType.events : location,
                    isExtra ? DETAIL : detail,
                    receipt,
                    showAllyPopup: true
                );
                s_unseen.Add(reward);
            }
        });
        HuntingEvent.TakeInSold(claim.CurrencyType, claim.CurrencyAmount);
        ResourcesMeaningful.SendEarnAnalytics(location, detail, claim.Rewards);
        if (claim.ExtraReward is { Type: ERewardType.Currency, Value: > 0 } extra)
            EventCollector.AddEventCount(EGlobalEventType.Earn_PiggyBank, extra.Value, extra.Param);
        if (piggy is not null)
            saveData.Digest(collected, CurrencyManager.GetCurrencyAmount(piggy.CurrencyTypeEnum)); // it must not eat what it has just given
        saveData.ReserveSave();
    }
}
