namespace Tallgrove.Game;

public sealed partial class ZoneManager
{
    /// <summary>Opens all zones up to that level: those of the level itself are shown, the others are open at once.</summary>
    /// <param name="doneCallback">Once for each zone of exactly that level.</param>
    public static void UnlockZone(int level, bool immdiate, Action? doneCallback)
    {
        if (Instance is not { } manager)
            return;
        foreach (var zone in manager._zones.ToArray())
            if (zone.Exists())
                manager.Unlock(zone, level, immdiate, doneCallback);
    }

    /// <summary>How far the player has come rises to the highest zone of that level, one by one.</summary>
    public static void ChangeMaxZone(int level)
    {
        if (Instance is not { } manager)
            return;
        foreach (var zone in manager._zones.ToArray())
        {
            if (zone.UnlockLevel > level || User.Stage >= zone.ID)
                continue;
            User.Stage = zone.ID;
            User.Save();
            Guard.TellAll(manager._onChangeMaxStage);
        }
    }

    /// <summary>Where the camera looks while the first closed zone of that level opens.</summary>
    public static SceneObject? GetUnlockCamTf(int level) =>
        Instance
            ?._zones.Find(zone => zone.UnlockLevel == level && Instance._saveData.GetIsLockZone(zone.ID) && zone.UnlockCamTf.Exists())
            .Alive()
            ?.UnlockCamTf;

    public static void ShowZoneByUnlockLevel(int unlockLevel)
    {
        if (Instance?._zones.Find(zone => zone.UnlockLevel == unlockLevel) is { } zone)
            EnableNearZone(zone.ID, isHideNotNearZone: false);
    }

    public static void SetActiveLockIndicator(int unlockLevel, bool isActive)
    {
        foreach (var zone in Instance?._zones ?? [])
            if (zone.UnlockLevel == unlockLevel)
                zone.Alive()?.SetActiveLockIndicator(isActive);
    }

    public static void RefreshZoneShowObj(int level) => Instance?._zones.ForEach(zone => zone.Alive()?.SetActiveShowObj(level));

    /// <summary>Of the zone and of those near it.</summary>
    public static void SetActiveCutsceneHideObjs(int zoneID, bool isActive)
    {
        var def = StaticsZone.Get(zoneID);
        foreach (var zone in Instance?._zones ?? [])
            if (zone.ID == zoneID || def?.IsNearZoneId(zone.ID) == true)
                zone.Alive()?.SetActiveCutsceneHideObjs(isActive);
    }

    private void Unlock(Zone zone, int level, bool immediate, Action? doneCallback)
    {
        var (id, unlockLevel) = (zone.ID, zone.UnlockLevel);
        if (unlockLevel > level)
        {
            zone.SetActiveShowObj(level);
            return;
        }
        if (_saveData.GetIsLockZone(id) && ProgramLoader.IsLoaded && StaticsZone.Get(id) is { } def)
            AnalyticsHelper.Progress.SendEvent_ZoneUnlock(id, def.Chapter, def.Stage, BY_LEVEL);
        zone.SetLock(false);
        _saveData.SetUnlockZone(id, isLock: false);
        _saveData.ReserveSave();
        zone.Unlock(
            level,
            immediate || unlockLevel < level,
            () =>
            {
                EventCollector.AddEventCount(EGlobalEventType.Open_SpecificZone, eventParam: id);
                if (unlockLevel < level)
                    return;
                AnalyticsHelper.ProgressMeaningful.SendOpendZone(id);
                Guard.TellAll(doneCallback);
            }
        );
    }
}
