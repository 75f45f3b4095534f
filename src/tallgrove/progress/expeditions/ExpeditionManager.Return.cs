/*
 * Brings teams home by time, by video or for gems, and hands over their presents. These ways meet
 * in TryConfirmSlotRewards, which stores rewards in the segment and so turns InProgress into
 * RewardConfirmed. The slot then stays, and keeps region and allies taken, until
 * TryCompleteExpedition pays out and forgets it. Videos and claims hold _isProcessingSlotAction,
 * which EndSlotActionProcessing has to release before another video, gem return or claim can
 * begin. The timer does not ask for that flag, so a journey may end while a video plays.
 */
namespace Tallgrove.Progress;

/// <summary>The way home, and what they bring.</summary>
public sealed partial class ExpeditionManager
{
    /// <summary>With less left they are there.</summary>
    private const double SLOT_DISPLAY_COMPLETE_REMAIN_SEC = 1;
    private const string ANALYTICS_EARN_DETAIL = "complete";
    private const string ANALYTICS_SPEND_DETAIL = "timeskip";
    private const float TOAST_SECONDS = 2;

    /// <summary>
    /// A finished claim leaves this set on purpose, until the presents have been looked at.
    /// </summary>
    private bool _isProcessingSlotAction;

    /// <summary>Each second. Who came home while the game was closed is there at the first.</summary>
    private void OnSlotTimerTick()
    {
        // Goes backwards because EndJourney may take the slot out of the list. A team with 0.9
        // seconds left is home, one with exactly 1 waits for the next tick.
        for (var i = _slotInfos.Count - 1; i >= 0; i--)
            if (
                _slotInfos[i] is var slot
                && slot.GetState() == EExpeditionSlotState.InProgress
                && slot.GetRemainingTime().TotalSeconds < SLOT_DISPLAY_COMPLETE_REMAIN_SEC
            )
                EndJourney(slot);
    }

    /// <summary>
    /// Ends in one of three ways: rewards are stored and the slot waits for its claim; the region
    /// group is unknown and the journey stays as it is; or there is nothing to bring, and the
    /// journey is called off and its allies set free.
    /// </summary>
    private void EndJourney(ExpeditionSlotInfo slot)
    {
        if (TryConfirmSlotRewards(slot))
        {
            AfterReturn(slot);
            return;
        }
        if (StaticsExpeditionRegion.GetGroup(_regionGroupId) is null)
            return; // this version knows no places at all: another one will, and they wait for it
        _saveData.RemoveSlot(slot.Segment); // nothing is to be had there any more
        ForgetSlot(slot);
        TellCalledOff();
    }

    private bool TryConfirmSlotRewards(ExpeditionSlotInfo slot)
    {
        // Asking for the state first keeps rewards from being rolled a second time. When the
        // region is unknown or the roll comes out empty, the segment stays unchanged.
        if (
            slot.GetState() != EExpeditionSlotState.InProgress
            || GetRegionInfo(slot.RegionKey)?.BuildRewardInfosForReceive() is not { Count: > 0 } rewards
        )
            return false;
        slot.Segment.SetRewards(rewards);
        _saveData.ReserveSave();
        return true;
    }

    /// <summary>
    /// The slot is not removed here: its region and its allies stay taken until the claim.
    /// </summary>
    private void AfterReturn(ExpeditionSlotInfo slot)
    {
        UnregistPushMsg(slot);
        NotifyViewRefresh();
    }

    /// <summary>The friends are free again.</summary>
    private void ForgetSlot(ExpeditionSlotInfo slot)
    {
        _slotInfos.Remove(slot);
        UnregistPushMsg(slot);
        UncacheAllyIds(slot.AllyIds);
        NotifyViewRefresh();
    }

    private static void TellCalledOff() => IngameToastMessage.Show(LocaleKey.EXPEDITION_CANCELLED_TOAST.Locale(), TOAST_SECONDS);

    // ---- the phone tells, too

    private static void RegistPushMsg(ExpeditionSlotInfo slot)
    {
        // Also called when the end has moved, so the old message goes first and a slot has one at
        // most.
        UnregistPushMsg(slot);
        // The end time belongs to GameClock, so what is left of it is carried over to
        // DateTimeHelper.Now.
        if (slot.GetState() == EExpeditionSlotState.InProgress && slot.GetRemainingTime() is var left && left > TimeSpan.Zero)
            slot.PushMsgKey = LocalPushManager.RegistPushMsg(EPushMsgType.Dispatch_Finish, DateTimeHelper.Now + left);
    }

    private static void UnregistPushMsg(ExpeditionSlotInfo slot)
    {
        // Keys from 0 up are real. Setting -1 afterwards makes a second call do nothing.
        if (slot.PushMsgKey >= 0)
            LocalPushManager.UnregistPushMsg(slot.PushMsgKey);
        slot.PushMsgKey = -1;
    }

    // ---- one thing at a time

    private bool TryBeginSlotActionProcessing()
    {
        if (_isProcessingSlotAction)
            return false;
        _isProcessingSlotAction = true;
        SimpleLoading.ShowPartsOfScreen();
        return true;
    }

    /// <summary>
    /// Without an action under way there is nothing to hide, so a second call changes nothing.
    /// </summary>
    internal void EndSlotActionProcessing()
    {
        if (_isProcessingSlotAction)
            SimpleLoading.HidePartsOfScreen();
        _isProcessingSlotAction = false;
    }

    // ---- sooner for a video

    internal void TryReduceTimeByAd(ExpeditionSlotInfo slot)
    {
        // The state is asked first: a team that is already back must not take the flag, as no
        // video would follow to release it. Both callbacks given to the offer release it.
        if (slot.GetState() == EExpeditionSlotState.InProgress && TryBeginSlotActionProcessing())
            AdsHelper.RewardedVideo.Offer(
                ERewardedPlacement.ExpeditionRV,
                result => OnVideoSeen(slot, result),
                EndSlotActionProcessing,
                waits: true
            );
    }

    private void OnVideoSeen(ExpeditionSlotInfo slot, AnalyticsHelper.Ad.Result result)
    {
        // Released before the early returns below, each of which would otherwise leave all further
        // actions blocked.
        EndSlotActionProcessing();
        if (!_slotInfos.Contains(slot) || slot.GetState() != EExpeditionSlotState.InProgress)
            return; // they were quicker
        // The time left is read before the cut, because the test further down compares it with the
        // full reduction.
        var (seconds, left) = (DefineHelper.GetDefineInt(StaticDefine.EXPEDITION_RV_REDUCE_SEC), slot.GetRemainingTime().TotalSeconds);
        if (seconds <= 0)
            return;
        // Reports only what was really saved: 600 seconds offered with 120.4 left count as 121.
        var saved = Math.Min(seconds, (int)Math.Ceiling(left));
        result.RecordBenefit("TimeSkip", null, saved);
        slot.Segment.AddAdTimeskipSec(saved);
        slot.Segment.ReduceRemainingTime(TimeSpan.FromSeconds(seconds));
        _saveData.ReserveSave();
        // Nothing is left, so the journey ends now and not at the next tick. Otherwise the phone's
        // message is moved to the earlier end.
        if (left <= seconds)
        {
            MarkAnalyticsInstantComplete(slot);
            EndJourney(slot);
            return;
        }
        RegistPushMsg(slot);
        NotifyViewRefresh();
    }

    // ---- at once for gems

    internal bool TryReduceTimeByGem(ExpeditionSlotInfo slot)
    {
        // Worked out at this moment, since the price falls as time passes. 0 means that no time is
        // left, and the tick brings the team home for nothing.
        var price = slot.GetGemCostForInstantReturn();
        if (_isProcessingSlotAction || price <= 0 || !CurrencyManager.CanAffordCost(ECurrencyType.Gem, price))
            return false;
        // The same id goes into the segment and into the spending, which ties the two together.
        var (isBack, opID) = (false, AnalyticsHelper.Ids.New());
        SaveDataManager.SaveTogether(() =>
        {
            // Rewards come before payment: if none can be confirmed, no gems are taken. Both lie
            // in one save, so neither is stored without the other.
            isBack = TryConfirmSlotRewards(slot);
            if (!isBack)
                return;
            slot.Segment.SetGemTimeskip(opID, price);
            CurrencyManager.Use(
                ECurrencyType.Gem,
                price,
                new UseSource(ESpendLocationType.dispatch, $"{slot.RegionKey}", opID),
                isSaveImmediately: true
            );
        });
        if (!isBack)
            return false;
        MarkAnalyticsInstantComplete(slot);
        SendSpendAnalytics(ESpendLocationType.dispatch, ANALYTICS_SPEND_DETAIL, [new CostInfo(ECurrencyType.Gem, price)]);
        AfterReturn(slot);
        return true;
    }

    internal void TryShowInsufficientGemCurrencyPopup(ExpeditionSlotInfo slot, int gemCost) =>
        ShopManager.TellMissing(slot.RegionKey, EShopPurchaseLocation.None, [new CostInfo(ECurrencyType.Gem, gemCost)], NotifyViewRefresh);

    // ---- what they bring

    /// <summary>
    /// Nothing else can be done with journeys until the presents have been looked at: <see cref="EndSlotActionProcessing"/>.
    /// </summary>
    internal bool TryCompleteExpedition(ExpeditionSlotInfo slot)
    {
        // Contains turns away a slot that was already claimed but is still held by a caller. Its
        // rewards would otherwise be paid again.
        if (_isProcessingSlotAction || !_slotInfos.Contains(slot) || slot.GetState() != EExpeditionSlotState.RewardConfirmed)
            return false;
        _isProcessingSlotAction = true;
        // Report and receipt are made while the slot is still in the list, as they count the teams
        // or look up its position.
        SendCompleteAnalytics(slot);
        var receipt = CreateClaimReceipt(slot);
        // Taking the slot away and giving the presents are saved as one step, so a break cannot
        // leave one without the other.
        SaveDataManager.SaveTogether(() =>
        {
            _saveData.RemoveSlot(slot.Segment);
            RewardManager.Apply(slot.Rewards, EEarnLocationType.dispatch, ANALYTICS_EARN_DETAIL, receipt, showAllyPopup: false);
        });
        receipt.SendEvent_RewardClaim();
        ForgetSlot(slot);
        return true;
    }

    private void SendCompleteAnalytics(ExpeditionSlotInfo slot)
    {
        var segment = slot.Segment;
        if (GetRegionInfo(slot.RegionKey) is { } region)
        {
            // A segment without a stored team power falls back to what its allies have now.
            var power = segment.TeamPower > 0 ? segment.TeamPower : CalculateTotalAllyCombatPower(segment.AllyIds);
            AnalyticsHelper.AllyMeaningful.SendAllyDispatchComplete(
                region.Name,
                region.RegionKey,
                (long)power,
                region.RequiredPower,
                (long)region.CalculateExpeditionDurationSec(power),
                segment.AllyIds,
                ExpeditionRegionInfo.GetDailyLimit(),
                _slotInfos.Count,
                segment.GemTimeskip,
                segment.AdTimeskipSec
            );
        }
        var earned = CreateEarnAnalyticsSender(EEarnLocationType.dispatch, ANALYTICS_EARN_DETAIL);
        foreach (var reward in segment.Rewards)
            earned.AddEarnInfo(reward);
        earned.Finish();
    }

    private AnalyticsHelper.RewardReceipt CreateClaimReceipt(ExpeditionSlotInfo slot)
    {
        var segment = slot.Segment;
        // A marked instant return brings its own end time. Otherwise a gem return ends now, and so
        // does a journey whose end is still ahead, which happens because the tick lets teams in up
        // to a second early. In the remaining case the planned end counts: due at 10:00 and
        // claimed at 12:00 reports 10:00.
        var end =
            AnalyticsHelper.Dispatch.TryConsumeInstantComplete(segment.RegionKey, segment.StartTimestamp, out var completed) ? completed
            : segment.GemTimeskip || segment.EndTimestamp > GameClock.Now ? GameClock.Now
            : segment.EndTimestamp;
        // A start that was never set gives null instead of a span of many centuries, and an end
        // before the start gives 0.
        long? seconds = segment.StartTimestamp == default ? null : Math.Max((long)(end - segment.StartTimestamp).TotalSeconds, 0);
        // Gems win when a video was used on the same journey.
        var method =
            segment.GemTimeskip ? "Gem"
            : segment.AdTimeskipSec > 0 ? "Rv"
            : "Normal";
        // A segment without a number takes its place in the list, counted from 1.
        var slotNo = segment.AnalyticsSlotNo >= 1 ? segment.AnalyticsSlotNo : _slotInfos.IndexOf(slot) + 1;
        var required = GetRegionInfo(slot.RegionKey)?.RequiredPower ?? 0;
        var opId = segment.AnalyticsReturnOpId.Length > 0 ? segment.AnalyticsReturnOpId : null;
        return new(Send, opId, claimId: null, parent: null, isGeneric: false, isEggHatch: false);

        // Runs only when the receipt sends, after the slot has left the list. What depends on the
        // list is therefore worked out above and captured.
        void Send(AnalyticsHelper.RewardReceipt receipt, int index, int count, ERewardType type, int id, long amount) =>
            AnalyticsHelper.Dispatch.SendEvent_DispatchClaim(
                receipt.OpId,
                segment.AnalyticsDispatchId,
                segment.RegionKey,
                slotNo,
                segment.TeamPower,
                required,
                segment.AnalyticsDurationSec,
                method,
                segment.AdTimeskipSec,
                receipt.ClaimId,
                index,
                count,
                type,
                id,
                amount,
                segment.AnalyticsReturnCost > 0 ? 1 : 0,
                seconds
            );
    }

    /// <summary>
    /// Region key and start time together name the journey. CreateClaimReceipt looks the mark up
    /// with the same pair, so both places must use the same values.
    /// </summary>
    private static void MarkAnalyticsInstantComplete(ExpeditionSlotInfo slot) =>
        AnalyticsHelper.Dispatch.MarkInstantComplete(slot.RegionKey, slot.StartTimestamp);
}
