/*
 * Gives developers shortcuts that hand out friends, cards, levels and beds without payment. The
 * public methods pass their action to Dev, which checks for a development build and a loaded
 * manager, runs the action and then brings effects, statue grade, notice, screen and save up to
 * date once for all of it. ForAll and For choose the friends on whom an action works.
 */
namespace Tallgrove.Allies;

/// <summary>For the developer's menu.</summary>
public sealed partial class AllyManagementManager
{
    /// <summary>
    /// Calls Collect on the friend itself, not on the manager, so the manager's quest count for
    /// joining is left out.
    /// </summary>
    public static void DEV_CollectAllies() =>
        Dev(nameof(DEV_CollectAllies), static manager => manager.ForAll(static ally => ally.Collect()));

    public static void DEV_CollectAlly(int allyID) =>
        Dev(nameof(DEV_CollectAlly), manager => manager.For(allyID, static ally => ally.Collect()));

    public static void DEV_AddAlliesExp(int exp) => Dev(nameof(DEV_AddAlliesExp), manager => manager.ForAll(ally => ally.AddExp(exp)));

    public static void DEV_AddAllyExp(int allyID, int exp) =>
        Dev(nameof(DEV_AddAllyExp), manager => manager.For(allyID, ally => ally.AddExp(exp)));

    /// <summary>
    /// level is the level to reach, not the number of levels to add.
    /// </summary>
    public static void DEV_LevelUpAlly(int allyID, int level) =>
        Dev(nameof(DEV_LevelUpAlly), manager => manager.For(allyID, ally => manager.LevelUpTo(ally, level)));

    public static void DEV_LevelUpAllyAll(int level) =>
        Dev(nameof(DEV_LevelUpAllyAll), manager => manager.ForAll(ally => manager.LevelUpTo(ally, level)));

    public static void DEV_OpenAllSlot() => DEV_OpenSlot(int.MaxValue);

    public static void DEV_OpenSlot(int maxCount) =>
        Dev(
            nameof(DEV_OpenSlot),
            manager =>
            {
                // Counted from the first bed, open ones included: 3 covers the first three, and
                // zero or less opens none.
                foreach (var slot in manager._slots.Take(Math.Max(maxCount, 0)))
                    ((AllySlotInst)slot).Unlock();
            }
        );

    private static void Dev(string name, Action<AllyManagementManager> act)
    {
        if (!BuildSetting.IS_DEV)
        {
            Log.Warning("개발 환경이 아님에도 개발용 기능이 불리고 있습니다.");
            return;
        }
        if (Loaded is not { } manager)
            return;
        act(manager);
        AllyOwnershipEffect.RecalculateAll(manager._allyDict, notifyChanged: true);
        AllyStatueGradeManager.CalStatueGrade(AllyLevelSum);
        manager.RefreshAutoSetNotice();
        manager._viewController?.Refresh(isDetail: true);
        manager._saveData.ReserveSave(SAVE_DELAY);
        manager.Logger.Log(name, "done");
    }

    private void ForAll(Action<AllyInst> act)
    {
        foreach (var ally in _allyDict.Values)
            act((AllyInst)ally);
    }

    private void For(int allyID, Action<AllyInst> act)
    {
        if (_allyDict.GetValueOrDefault(allyID) is AllyInst ally)
            act(ally);
        else
            Logger.Warning(nameof(For), $"id({allyID}) 동료가 없습니다.");
    }

    private void LevelUpTo(AllyInst ally, int level)
    {
        // Each round gives the experience one level needs, so from 3 to 5 it takes two rounds and
        // counts levels 4 and 5. A refused level-up ends the loop, which could otherwise run for
        // ever.
        while (ally.Level < level && !ally.IsMaxLevel)
        {
            ally.AddExp(ally.NeedUpgradeExp);
            if (!ally.TryLevelUp())
                break;
            EventCollector.AddEventCount(EGlobalEventType.Ally_FirstAchieveLevel, 1, ally.Level);
        }
        Guard.TellAll(EvtLevelUpDone, ally);
    }
}
