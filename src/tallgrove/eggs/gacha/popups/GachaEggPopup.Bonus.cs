/*
 * Builds the bonus offer shown beside the drawn cards and sells it for watched videos or for
 * currency. Both ways to pay end in ProcessBonusRewardGrant, which applies the rewards, reports
 * them, clears _resultViewInfo and films the friends among them. The open offer lives in
 * _resultViewInfo, so callbacks that come back after a video or another popup read it again before
 * they act on it.
 */
using static Tallgrove.Analytics.AnalyticsHelper;

namespace Tallgrove.Eggs;

/// <summary>One more card, for videos or gems.</summary>
public sealed partial class GachaEggPopup
{
    private const int COLLECTOR_OFFER_ID = 30103;
    private const int BOTH_COLLECTORS_OFFER_ID = 30105;
    private const string EARN_DETAIL = "gachabonus";
    private const string SPEND_DETAIL = "cards";

    /// <summary>
    /// Has a side effect: CreateBonusCard claims new marks in _resultViewNewCheckSet, for the first
    /// card before the second. If both hold the same ally, only the first can be marked.
    /// </summary>
    private ResultBonusRewardInfo CreateBonusRewardInfo(GachaEggGroupResultInfo result)
    {
        // With the benefit active the second card is shown and obtainable. Without it the card can
        // still be shown, but locked, while the product is enabled and exposed.
        var hasExtra = EggCollectManager.IsEggCollectorProductBenefitActive();
        return new ResultBonusRewardInfo(
            CreateBonusCard(result.BonusRewardInfo),
            CreateBonusCard(result.ExtraBonusRewardInfo),
            Context.ObtainableBonusCount?.Invoke() ?? -1
        )
        {
            CanShowExtraBonus = hasExtra || EggCollectManager.IsEnableByStaticDefine() && EggCollectManager.IsProductExposed(),
            CanObtainableExtraBonus = hasExtra,
            BonusRewardCosts = result.GenerateBonusRewardCosts(hasExtra),
            RemainingObtainableCount = Context.CalcRemainingObtainableCount?.Invoke() ?? 0,
            ResetTimeUTC = Context.GetResetTimeUTC?.Invoke() ?? DateTime.MinValue,
        };
    }

    /// <param name="withLocked">Also the second one, though the player cannot have it yet.</param>
    private IEnumerable<RewardInfo> GetBonusRewards(bool withLocked = false)
    {
        // Runs lazily, so _resultViewInfo is read when the sequence is enumerated, not when the
        // method is called. Callers must enumerate it before they clear that field.
        if (_resultViewInfo?.BonusRewardInfo is not { HasOffer: true, IsOpen: true } offer)
            yield break;
        yield return offer.BonusReward.RewardInfo;
        if ((withLocked || offer.CanObtainableExtraBonus) && offer.ExtraBonusReward.RewardInfo.IsValid)
            yield return offer.ExtraBonusReward.RewardInfo;
    }

    /// <summary>The egg collector brings the second card: whoever gets him now finds it open.</summary>
    private void TryUnlockExtraBonusReward() =>
        PromotionalOfferManager.ShowPopupForced(
            StageHelper.IsAtLeastLastChapter() ? BOTH_COLLECTORS_OFFER_ID : COLLECTOR_OFFER_ID,
            () =>
            {
                // The popup may have been hidden before this callback runs; OnHide has then set
                // _resultViewInfo to null and there is no offer to update.
                if (_resultViewInfo is not { } info || Data.GroupResultInfo is not { } result)
                    return;
                // The rebuilt offer takes over the cards already on show, because their new marks
                // are claimed by now and CreateBonusCard would return them unmarked. The count of
                // watched videos is kept too, so progress towards the price is not lost.
                var shown = info.BonusRewardInfo;
                _resultViewInfo = info with
                {
                    BonusRewardInfo = CreateBonusRewardInfo(result) with
                    {
                        BonusReward = shown.BonusReward,
                        ExtraBonusReward = shown.ExtraBonusReward,
                        WatchedRVCount = shown.WatchedRVCount,
                    },
                };
                View.SetBonusRewardInfo(_resultViewInfo.BonusRewardInfo);
            }
        );

    private void TryObtainBonusRewardAds()
    {
        if (_resultViewInfo?.BonusRewardInfo is not { IsOpen: true } offer || offer.CostIn(ads: true) is not { } videos)
            return;
        ZuviTransition.Show(EZuviTransition.Simple_Half);
        AdsHelper.RewardedVideo.ShowWithResult(
            ERewardedPlacement.GachaBonus,
            result =>
            {
                ZuviTransition.Hide();
                // With a price of 2 videos, the first raises the count to 1 and only redraws the
                // offer; the second raises it to 2 and grants the reward. A failed video leaves
                // the count as it was.
                if (!result.Success)
                    SimpleToastMessage.Show(LocaleKey.TOAST_ADS_FAIL.Locale());
                else if (_resultViewInfo?.BonusRewardInfo != offer)
                    return; // it was closed meanwhile
                else if (++offer.WatchedRVCount < videos.Amount)
                    View.SetBonusRewardInfo(offer);
                else
                    ProcessBonusRewardGrant(EEarnLocationType.ads, result.OperationId, result);
            }
        );
    }

    private void TryObtainBonusRewardCurrency()
    {
        if (_resultViewInfo?.BonusRewardInfo is not { IsOpen: true } offer || offer.CostIn(ads: false) is not { } price)
            return;
        var operationID = Ids.New();
        var source = new UseSource(ESpendLocationType.gachabonus, SPEND_DETAIL, operationID);
        // Use is tried only if the price is affordable, and a failure of either ends here, before
        // anything is granted. The spending and the later receipt carry the same operationID.
        if (
            !CurrencyManager.CanAffordCost(price.Type, price.Amount)
            || !CurrencyManager.Use([price], source, isSaveImmediately: false).Success
        )
        {
            ShopManager.TellMissing(0, EShopPurchaseLocation.GachaBonus, [price]);
            return;
        }
        ProcessBonusRewardGrant(EEarnLocationType.egg, operationID, null);
        SendSpendAnalytics(ESpendLocationType.gachabonus, SPEND_DETAIL, [price]);
    }

    /// <summary>Whoever comes is filmed as well, and then the popup closes.</summary>
    private void ProcessBonusRewardGrant(EEarnLocationType location, string operationID, Ad.Result? video)
    {
        // The list is fixed here, while the offer is still set; the analytics and the film below
        // use the same rewards.
        var rewards = GetBonusRewards().ToList();
        var receipt = RewardReceipt.ForSource(location.ToString(), EARN_DETAIL, operationID, null);
        RewardManager.Apply(rewards, location, EARN_DETAIL, receipt, showAllyPopup: false);
        Context.AddObtainedBonusRewardCount?.Invoke();
        receipt.SendEvent_RewardClaim();
        video?.RecordRewards(receipt);
        var earned = CreateEarnAnalyticsSender(location, EARN_DETAIL);
        foreach (var reward in rewards)
            earned.AddEarnInfo(reward);
        earned.Finish();

        // Without a result view, PlayResultDirect hides the popup when this film ends. It also
        // stops a second purchase, since both ways to pay return early on null.
        _resultViewInfo = null;
        PlayDirect([.. CreateAppearInfos(rewards).Select(Mark)]);
    }
}
