/*
 * Offers a rewarded video to a player who leaves the shop without a purchase, and pays out the
 * rewards of videos. TryOfferCloseRV checks the gate, derives two rewards from remote
 * configuration and the player's level, and hands them to the popup. The player's choice comes
 * back through OnSelectShopCloseRVData, which offers the video and passes its result to
 * PayForVideo. CurrencyPopup pays through PayForVideo too, so that method must not lean on the
 * state of the closing offer.
 */
using static Tallgrove.Analytics.AnalyticsHelper;

namespace Tallgrove.Commerce;

/// <summary>Whoever leaves the shop without having bought anything may have something for a video.</summary>
public sealed partial class ShopManager
{
    private const int CLOSE_RV_CHAPTER_2 = 2;

    private ShopCloseRVPopup? _shopCloseRVPopup;

    /// <summary>On the clock of this run: none yet.</summary>
    private float? _closeRVLastShowTime;
    private bool _hasBoughtInShop;

    /// <summary>
    /// A limit of 0 means no limit; with a limit of 3, a saved count of 3 ends the offers. The
    /// cooldown is a negated "less than" on purpose: before the first offer the difference is null,
    /// the comparison is false, and the offer passes.
    /// </summary>
    private bool CanShowCloseRV =>
        !_hasBoughtInShop
        && RemoteConfigCacher.GetInt(RemoteConfig.AB_SP_CL_RV_ON, 0) != 0
        && (RemoteConfigCacher.GetInt(RemoteConfig.AB_SP_CL_RV_SS_LIMIT, 0) is var limit && limit == 0 || _saveData.CloseRVCount < limit)
        && !(Time.Now - _closeRVLastShowTime < RemoteConfigCacher.GetFloat(RemoteConfig.AB_SP_CL_RV_COOLTIME, 0));

    private void TryOfferCloseRV()
    {
        if (CanShowCloseRV && GetCloseRVRewards() is { Count: 2 } rewards)
            ShowCloseRV(rewards);
    }

    private static List<RewardInfo> GetCloseRVRewards()
    {
        var isSecondChapter = StageHelper.IsAtLeastChapter(CLOSE_RV_CHAPTER_2);
        var groups = (isSecondChapter ? RemoteConfig.AB_SP_CL_RV_GROUP2 : RemoteConfig.AB_SP_CL_RV_GROUP1).GetRemoteConfigValue();
        var (level, percent) = (UserManager.LevelData.CurrLevel, (int)MathF.Ceiling(UserManager.LevelData.Percent * PERCENT));
        // Groups without a matching row drop out before Take counts, so with three groups and an
        // empty second one, the first and third are used.
        return
        [
            .. groups
                .Split(';')
                .Select(group => StaticsShopCloseRV.GetNearDef(group.IntValue(), level, percent))
                .OfType<CurrencyDynamicAmountDef>()
                .Select(static def => new RewardInfo(ERewardType.Currency, (int)def.CurrencyType, def.Amount))
                .Take(2),
        ];
    }

    private void ShowCloseRV(List<RewardInfo> rewards)
    {
        // The popup is created once and reused. A failed creation returns here, before the count
        // and the cooldown are touched.
        if (
            _shopCloseRVPopup is null
            && !PopupManager.TryCreatePopup(
                new ShopCloseRVPopup.PopupContext { OnSelectShopCloseRVData = OnSelectShopCloseRVData },
                out _shopCloseRVPopup
            )
        )
            return;
        (_shopCloseRVPopup.Data.Rewards, _shopCloseRVPopup.Data.Chapter) = (rewards, StageHelper.GetMaxChapter());
        _shopCloseRVPopup.Show();
        _saveData.IncreaseCloseRVCount();
        _saveData.ReserveSave();
        _closeRVLastShowTime = (float)Time.Now;
        Ad.ReachedDisplayPlacement(ERewardedPlacement.ShopCloseRV);
    }

    private static void OnSelectShopCloseRVData(RewardInfo reward) =>
        AdsHelper.RewardedVideo.Offer(
            ERewardedPlacement.ShopCloseRV,
            video => PayForVideo(reward, ERewardedPlacement.ShopCloseRV, video),
            waits: true
        );

    /// <summary>It is on the disk before it is shown.</summary>
    internal static void PayForVideo(RewardInfo reward, ERewardedPlacement placement, Ad.Result video)
    {
        // One receipt, built from the placement and the video's operation id, serves Apply, the
        // video's record and the claim event, so they all refer to the same payment.
        var receipt = RewardReceipt.ForSource($"{EEarnLocationType.ads}", $"{placement}", video.OperationId, null);
        SaveDataManager.SaveTogether(() =>
            RewardManager.Apply(reward, EEarnLocationType.ads, $"{placement}", receipt, showAllyPopup: false)
        );
        video.RecordRewards(receipt);
        receipt.SendEvent_RewardClaim();
        SendEarnAnalytics(EEarnLocationType.ads, $"{placement}", [reward]);
        RewardHelper.ReserveShowResultView(reward, RESULT_PRIORITY, null);
    }
}
