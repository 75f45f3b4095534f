/*
 * Keeps the saved regions in step with the static region group, and opens regions as quest events
 * come in. CreateRegionInfos passes over regions without a saved segment, so it relies on
 * ValidateData having ensured them first. It opens what needs no quest and registers a listener
 * for the rest. OnRegionQuestProgress then adds to the saved progress and, at the goal, goes
 * through TryUnlockRegion like the other ways of opening.
 */
namespace Tallgrove.Progress;

/// <summary>Where friends can go, and what opens the way.</summary>
public sealed partial class ExpeditionManager
{
    internal ExpeditionRegionInfo? GetRegionInfo(int regionKey) => _regionInfos.Find(region => region.RegionKey == regionKey);

    /// <summary>Brings the document in line with the places that this player has.</summary>
    private void ValidateData()
    {
        // Without the group no region would count as valid, and the steps below would remove every
        // saved region and journey. So the data stays as it is.
        if (StaticsExpeditionRegion.GetGroup(_regionGroupId) is not { } group)
        {
            Logger.Error(nameof(ValidateData), $"Invalid region group id. GroupId: {_regionGroupId}");
            return;
        }
        // Only locked regions take over a changed condition; an open one is left alone. The
        // segment can be read without a null check because EnsureRegion has just returned true.
        foreach (var def in group)
            if (_saveData.EnsureRegion(def.RegionKey) && !_saveData.GetRegionSegment(def.RegionKey)!.Unlocked)
                _saveData.TryRefreshRegionUnlockCondition(
                    def.RegionKey,
                    def.UnlockConditionType,
                    def.UnlockConditionParam,
                    def.UnlockConditionValue
                );
        // Keys below 1 are never valid, so anything saved under one is removed below.
        var valid = group.Select(static def => def.RegionKey).Where(static key => key >= 1).ToHashSet();
        // The list is copied first, because RemoveSlots takes entries out of the save data while
        // it goes through them.
        RemoveSlots(_saveData.Slots.Where(slot => !valid.Contains(slot.RegionKey)).ToList());
        foreach (var key in _saveData.GetRegionKeys())
            if (!valid.Contains(key))
                _saveData.RemoveRegion(key);
    }

    /// <summary>Their place is gone. Who was back has brought presents, all others just come home.</summary>
    private void RemoveSlots(List<ExpeditionSlotSegment> slots)
    {
        if (slots.Count == 0)
            return;
        // Removal and presents belong in one save. Stored apart, a break in between could lose the
        // presents or give them twice.
        SaveDataManager.SaveTogether(() =>
        {
            foreach (var slot in slots)
            {
                // A team still on its way has no rewards in its segment, so the Apply that follows
                // has nothing to hand out for it.
                _saveData.RemoveSlot(slot);
                RewardManager.Apply(
                    slot.Rewards,
                    EEarnLocationType.dispatch,
                    ANALYTICS_EARN_DETAIL,
                    new AnalyticsHelper.RewardReceipt(null, null, null, null, isGeneric: false, isEggHatch: false),
                    showAllyPopup: false
                );
            }
        });
        if (slots.Exists(static slot => !slot.IsEmpty && slot.Rewards.Count == 0))
            TellCalledOff();
    }

    private void CreateRegionInfos()
    {
        foreach (var def in StaticsExpeditionRegion.GetGroup(_regionGroupId) ?? Enumerable.Empty<ExpeditionRegionDef>())
            if (_saveData.GetRegionSegment(def.RegionKey) is { } segment && StageHelper.GetZoneDef(def.ZoneId) is { } zone)
                _regionInfos.Add(new ExpeditionRegionInfo(def, segment, zone));
        // Add answers false for an event type that is already there, so regions waiting for the
        // same type share one listener. With two listeners the same event would count twice.
        foreach (var region in _regionInfos)
            if (region.IsImmediateUnlockRegion)
                TryUnlockRegion(region);
            else if (!region.IsRegionUnlocked && _regionQuestTypes.Add((EGlobalEventType)region.UnlockConditionType))
                EventCollector.RegistListener((EGlobalEventType)region.UnlockConditionType, OnRegionQuestProgress);
    }

    private void OnRegionQuestProgress(IEventInfo info)
    {
        foreach (var region in _regionInfos)
        {
            // Events count only once the region's chapter is reached. What happened before is not
            // made up for later.
            if (
                region.IsRegionUnlocked
                || region.UnlockConditionType != (int)info.GlobalEventType
                || region.UnlockConditionParam != info.EventParam
                || !StageHelper.IsAtLeastChapter(region.Chapter)
            )
                continue;
            // QuestProgress reads the segment and so already has the new sum below. With a goal of
            // 10, 8 done and 3 more make 11, and the region opens.
            _saveData.AddRegionQuestProgress(region.RegionKey, info.LastIncreasedCount);
            if (region.QuestProgress >= region.UnlockConditionValue)
                TryUnlockRegion(region);
        }
    }

    private void TryUnlockRegion(ExpeditionRegionInfo region)
    {
        // Only an unlock that succeeds is reported and shown.
        if (!_saveData.UnlockRegion(region.RegionKey))
            return;
        AnalyticsHelper.AllyMeaningful.SendAllyDispatchUnlock(region.Name);
        NotifyViewRefresh();
    }
}
