/*
 * Pays out what a box holds, with or without a video. PlayVideo and the popup's claim both end in
 * SpendBoxReward, which picks the reward group, then books the opening and the rewards within one
 * joint save, and closes the box. Dropped items are paid as currency too; what ThrowOut scatters
 * is only shown.
 */
using System.Numerics;

namespace Tallgrove.World;

/// <summary>What is in a box.</summary>
public sealed partial class TreasureBoxManager
{
    private const float ITEM_DROP_FORCE_FACTOR = 15;
    private const int MOST_PIECES = 5;

    private static readonly Vector3 ITEM_DROP_POS_OFFSET = new(0, 3, 0);

    /// <summary>
    /// One that is broken off takes the box with it, but none of the day's openings. Where there is none, the box can be opened again.
    /// </summary>
    private void PlayVideo(TempBoxData box)
    {
        // Read once before the offer, because readiness may have changed by the time a callback
        // runs. Both the count and the choice between closing and resetting must go by the same
        // answer.
        var isReady = AdsHelper.RewardedVideo.IsAdReady;
        if (isReady)
            CountOpening(box);
        AdsHelper.RewardedVideo.Offer(
            ERewardedPlacement.TreasureBoxRV,
            result =>
            {
                // The manager may have been released while the video was playing.
                if (IsInited)
                    SpendBoxReward(box, isExReward: true, result);
            },
            () =>
            {
                if (isReady)
                    box.TreasureBoxObject.Alive()?.CloseBox();
                else
                    ResetBox(box);
            }
        );
    }

    /// <summary>
    /// Pays, and only then lets the box go. Whoever is killed then has the box or what was in it. One without anything in it costs no
    /// opening.
    /// </summary>
    private void SpendBoxReward(TempBoxData box, bool isExReward, AnalyticsHelper.Ad.Result? video = null)
    {
        // With an extra group of -1 and a base group of 12, a video pays group 12. The result can
        // be ignored, since rewards is an empty list when the group is missing.
        StaticsTreasureBoxReward.TryGetRewardList(
            isExReward && box.BoxDef.ExRewardGroupID >= 0 ? box.BoxDef.ExRewardGroupID : box.BoxDef.BaseRewardGroupID,
            out var rewards
        );
        // The opening and its rewards are saved together, so that neither is stored without the
        // other.
        if (rewards.Count > 0)
            SaveDataManager.SaveTogether(() =>
            {
                ConsumeBox(box);
                SpendReward(rewards, box, isExReward, video);
            });
        // Closes an empty box as well, which would otherwise stand there with nothing to give.
        box.TreasureBoxObject.Alive()?.CloseBox();
    }

    private void ConsumeBox(TempBoxData box)
    {
        // With 3 openings left, a boss box leaves 2. When OPEN_COUNT is 0 or below nothing is
        // subtracted, because nobody counts then.
        if (box.IsLimited && OPEN_COUNT > 0)
            _saveData.SetRemainingOpenCount(_saveData.RemainOpenCount - 1);
        // Boxes for levels and at hidden places are remembered by ID instead, which keeps
        // PlacePromised and CreateBox from bringing them again.
        if (!box.IsLimited)
            _saveData.AddOpendBox(box.BoxID, true);
        _saveData.Save();
    }

    private static void SpendReward(
        IReadOnlyList<TreasureBoxRewardDef> rewardList,
        TempBoxData box,
        bool isExtraReward,
        AnalyticsHelper.Ad.Result? video
    )
    {
        var (location, detail) = video is null
            ? (EEarnLocationType.box, GetBoxAnalyticsDetail(box.Condition))
            : (EEarnLocationType.ads, nameof(ERewardedPlacement.TreasureBoxRV));
        // Receipt and sender both collect during the loop and are sent only after it, so one box
        // makes one report however many rewards it holds.
        var receipt = AnalyticsHelper.RewardReceipt.ForSource($"{location}", detail, video?.OperationId, null);
        var earned = CreateEarnAnalyticsSender(location, detail);
        // Set before the first currency is paid, so that the HUD already knows where the coins
        // start.
        SetHUDSpreadPos(box.TreasureBoxObject);
        foreach (var reward in rewardList)
        {
            // Names the currency and tests it in one step. An unknown one is logged and skipped,
            // and the remaining rewards are still paid.
            if (ToCurrency(reward) is var currency and not ECurrencyType.Unknown)
            {
                RewardManager.GetCurrency(currency, reward.RewardValue, location, detail, receipt);
                EventCollector.AddEventCount(
                    isExtraReward ? EGlobalEventType.Earn_BoxRV : EGlobalEventType.Earn_Box,
                    reward.RewardValue,
                    (int)currency
                );
                // The amount was credited above. The box may be gone after a video, and then
                // nothing is thrown.
                if (reward.RewardType == ERewardType.DropItem && box.TreasureBoxObject.Exists())
                    ThrowOut(reward, box.TreasureBoxObject.Object.Position);
            }
            else
                Log.Error($"정의되지 않은 리워드 타입값({reward.RewardType})입니다. 추가 정보) 인덱스({reward.ID})");
            earned.AddEarnInfo(new RewardInfo(reward.RewardType, reward.ItemID, reward.RewardValue));
        }
        receipt.SendEvent_RewardClaim();
        video?.RecordRewards(receipt);
        earned.Finish();
    }

    private static string GetBoxAnalyticsDetail(EConditionType boxType) =>
        boxType switch
        {
            EConditionType.BossKill => "boss",
            EConditionType.Hidden => "hidden",
            EConditionType.Field => "field",
            _ => "unknown",
        };

    private static ECurrencyType ToCurrency(TreasureBoxRewardDef reward)
    {
        // ItemID has two meanings: for a currency it is the currency's own number, for a dropped
        // item it is the item's number and has to be translated.
        var currency = (reward.RewardType, (EDropItemType)reward.ItemID) switch
        {
            (ERewardType.Currency, _) => (ECurrencyType)reward.ItemID,
            (ERewardType.DropItem, EDropItemType.Meat) => ECurrencyType.Meat,
            (ERewardType.DropItem, EDropItemType.Amber) => ECurrencyType.Amber,
            (ERewardType.DropItem, EDropItemType.Gem) => ECurrencyType.Gem,
            _ => ECurrencyType.Unknown,
        };
        // A cast accepts any number, so one that no member of the enum has is turned into Unknown
        // here.
        return Enum.IsDefined(currency) ? currency : ECurrencyType.Unknown;
    }

    /// <summary>For the eye: who closes the game before it is gathered has it already.</summary>
    private static void ThrowOut(TreasureBoxRewardDef reward, Vector3 place) =>
        DropItemEmitter.EmitItemAsCornShape(
            DropItemInfo.Of((EDropItemType)reward.ItemID, reward.RewardValue, Math.Clamp(reward.RewardValue, 1, MOST_PIECES)),
            place + ITEM_DROP_POS_OFFSET,
            character: null,
            ITEM_DROP_FORCE_FACTOR,
            owner: StageHelper.GetPlayerTF()
        );

    /// <summary>Coins fly out of the box.</summary>
    private static void SetHUDSpreadPos(TreasureBoxObject box)
    {
        // Without a box or a camera the spread point stays as it was; the currency is paid all the
        // same.
        if (!box.Exists() || !CamContainer.GetMainCamera().Exists(out var camera))
            return;
        // The depth is dropped, which leaves a plain point on the screen.
        CurrencyHUD.SetSpreadPoint(camera.ToScreen(box.Object.Position) with { Z = 0 });
        CurrencyHUD.EnableUseAbsorbFx(true);
    }
}
