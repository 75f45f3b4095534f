/*
 * Decides whether a team may leave for a region, and records the journey if it may.
 * TryStartExpedition is the way in: StartExpedition checks nothing itself and relies on the
 * validation before it. The checks run from free slot to members to region and power, and the
 * first that fails gives the result. A start then changes the save data, _slotInfos and the cached
 * ally ids together, since later checks ask all of them.
 */
namespace Tallgrove.Progress;

public enum EStartExpeditionResult
{
    Success = 0,
    Failed = 1,
    Failed_DailyLimitReached = 2,
    Failed_RegionInProgress = 3,
    Failed_NoAvailableSlot = 4,
    Failed_InsufficientPower = 5,
    Failed_InvalidAllyIncluded = 6,
}

/// <summary>The farewell.</summary>
public sealed partial class ExpeditionManager
{
    internal bool HasAvailableExpeditionSlot => _slotInfos.Count < MAX_EXPEDITION_TEAM_COUNT;

    internal EStartExpeditionResult ValidateStartExpedition(ExpeditionRegionInfo region, IReadOnlyList<int> allyIDs)
    {
        if (!HasAvailableExpeditionSlot)
            return EStartExpeditionResult.Failed_NoAvailableSlot;
        // Ids of 0 or less are empty places: [5, 0, 7] is a team of two. The size limit below
        // still counts the whole list. A friend named twice, as in [5, 5], leaves one distinct id
        // of two and is refused.
        var team = allyIDs.Where(static id => id > 0).ToList();
        if (allyIDs.Count > MAX_TEAM_MEMBER_COUNT || team.Distinct().Count() < team.Count || !team.TrueForAll(IsValidExpeditionAlly))
            return EStartExpeditionResult.Failed_InvalidAllyIncluded;
        return ValidateRegionForDispatch(region, CalculateTotalAllyCombatPower(team));
    }

    internal EStartExpeditionResult TryStartExpedition(ExpeditionRegionInfo region, IReadOnlyList<int> allyIDs)
    {
        var result = ValidateStartExpedition(region, allyIDs);
        if (result == EStartExpeditionResult.Success)
            StartExpedition(region, allyIDs, CalculateTotalAllyCombatPower(allyIDs));
        return result;
    }

    /// <summary>
    /// The order decides which reason the player gets. A chapter not yet reached and a locked
    /// region share the plain Failed. An unlimited region has -1 left and passes the daily check,
    /// and power equal to the requirement is enough.
    /// </summary>
    private EStartExpeditionResult ValidateRegionForDispatch(ExpeditionRegionInfo region, float teamPower) =>
        !StageHelper.IsAtLeastChapter(region.Chapter) || !region.IsRegionUnlocked ? EStartExpeditionResult.Failed
        : region.GetRemainDailyCount() == 0 ? EStartExpeditionResult.Failed_DailyLimitReached
        : IsRegionExpeditionInProgress(region.RegionKey) ? EStartExpeditionResult.Failed_RegionInProgress
        : teamPower < region.RequiredPower ? EStartExpeditionResult.Failed_InsufficientPower
        : EStartExpeditionResult.Success;

    /// <summary>A team is there, or its presents wait.</summary>
    internal bool IsRegionExpeditionInProgress(int regionKey) => _slotInfos.Exists(slot => slot.RegionKey == regionKey);

    private void StartExpedition(ExpeditionRegionInfo region, IReadOnlyList<int> allyIDs, float teamPower)
    {
        var start = GameClock.Now;
        var end = DEV_InstantExpedition
            ? start.AddSeconds(DEV_INSTANT_EXPEDITION_DURATION_SEC)
            : region.CalculateExpeditionEndTimestamp(teamPower);
        // The slot number is the lowest that no present team has: with 1 and 3 taken it is 2.
        // First would throw if all were taken, so a free slot must have been checked before.
        var segment = new ExpeditionSlotSegment(region.RegionKey, start, end, allyIDs, teamPower)
        {
            AnalyticsSlotNo = Enumerable
                .Range(1, MAX_EXPEDITION_TEAM_COUNT)
                .First(number => !_slotInfos.Exists(slot => slot.Segment.AnalyticsSlotNo == number)),
            AnalyticsDurationSec = Math.Max((int)(end - start).TotalSeconds, 0),
        };
        _saveData.AddSlot(segment);
        _saveData.IncrementDailyCount(region.RegionKey);
        var slot = new ExpeditionSlotInfo(segment);
        // Comes after the slot number was chosen and before the reports, whose team count is to
        // include this one.
        _slotInfos.Add(slot);
        CacheAllyIds(segment.AllyIds);
        // Stands before the tick below: if that ends the journey at once, the message is taken
        // back again.
        RegistPushMsg(slot);
        SendStartAnalytics(region, segment);
        OnSlotTimerTick(); // the quickest are back already
        NotifyViewRefresh();
    }

    /// <summary>
    /// The two reports can differ in duration. The first works it out from team power, the second
    /// sends the span stored in the segment, which is five seconds when the developer's switch is
    /// on.
    /// </summary>
    private void SendStartAnalytics(ExpeditionRegionInfo region, ExpeditionSlotSegment segment)
    {
        AnalyticsHelper.AllyMeaningful.SendAllyDispatchStart(
            region.Name,
            region.RegionKey,
            (long)segment.TeamPower,
            region.RequiredPower,
            (long)region.CalculateExpeditionDurationSec(segment.TeamPower),
            segment.AllyIds,
            ExpeditionRegionInfo.GetDailyLimit(),
            _slotInfos.Count
        );
        AnalyticsHelper.Dispatch.SendEvent_DispatchStart(
            segment.AnalyticsDispatchId,
            region.RegionKey,
            segment.AnalyticsSlotNo,
            segment.TeamPower,
            region.RequiredPower,
            segment.AnalyticsDurationSec,
            [.. segment.AllyIds.Select(static id => (id, FindAlly(id)?.Level))]
        );
    }
}
