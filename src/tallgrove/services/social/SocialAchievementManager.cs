/*
 * Watches the player's events, level and days and unlocks medals as their conditions are met. The
 * table s_conditions gives each medal a trigger, a way to count and a threshold. OnPostInit
 * subscribes to the triggers and goes through the whole table once; after that Check looks only at
 * the conditions of the trigger that came. TryUnlock passes each medal to AchievementService once
 * in the life of this manager, and OnRelease takes the subscriptions back.
 */
namespace Tallgrove.Services;

/// <summary>The medals. Their names are part of the games service's table, their numbers are kept.</summary>
public enum EAchievementGroup
{
    /// <summary>
    /// AchievementService turns the member's name into text and looks for the key ACH_ plus that
    /// name, alone or followed by an underscore. A renamed member therefore loses its medal, while
    /// ZUVI_LEVEL5 does not catch the key of ZUVI_LEVEL50.
    /// </summary>
    ZUVI_NESTFOUND = 0,
    ZUVI_LEVEL30 = 1,
    ZUVI_LEVEL25 = 2,
    ZUVI_LEVEL20 = 3,
    ZUVI_LEVEL15 = 4,
    ZUVI_LEVEL10 = 5,
    ZUVI_LEVEL5 = 6,
    ZUVI_LEVEL3 = 7,
    ZUVI_KILL50 = 8,
    ZUVI_FIRSTRV = 9,
    ZUVI_UPGRADE20 = 10,
    ZUVI_SECONDALLY = 11,
    ZUVI_DAU2 = 12,
    ZUVI_UPGRADE10 = 13,
    ZUVI_FIRSTHATCH = 14,
    ZUVI_ALLYUPGRADE = 15,
    ZUVI_FIRSTALLY = 16,
    ZUVI_FIRSTKILL = 17,
    ZUVI_LEVEL40 = 18,
    ZUVI_LEVEL50 = 19,
}

/// <summary>
/// Knows when each medal is earned. At each start all that has been earned is told again, in case the games service did not
/// hear of it.
/// </summary>
public sealed class SocialAchievementManager : ManagerBase<SocialAchievementManager>
{
    private const int ONBOARDING_ID_FIND_NEST = 1000;

    /// <param name="Trigger">What may change it. None: a new day.</param>
    /// <param name="Count">How far the player is.</param>
    private sealed record Condition(EAchievementGroup Group, EGlobalEventType? Trigger, Func<int> Count, int Threshold = 1);

    /// <summary>
    /// Each Count reads the present total and not the size of a change, so a leap over several
    /// thresholds earns them all: from level 4 to 10 come both ZUVI_LEVEL5 and ZUVI_LEVEL10.
    /// </summary>
    private static readonly Condition[] s_conditions =
    [
        new(EAchievementGroup.ZUVI_NESTFOUND, EGlobalEventType.CompleteOnboarding, static () => HasFoundNest ? 1 : 0),
        Counted(EAchievementGroup.ZUVI_FIRSTKILL, EGlobalEventType.Kill, 1),
        Counted(EAchievementGroup.ZUVI_KILL50, EGlobalEventType.Kill, 50),
        new(EAchievementGroup.ZUVI_FIRSTALLY, EGlobalEventType.Ally_GetSpecific, static () => AllyManagementManager.CountOfCollectedAlly),
        new(
            EAchievementGroup.ZUVI_SECONDALLY,
            EGlobalEventType.Ally_GetSpecific,
            static () => AllyManagementManager.CountOfCollectedAlly,
            2
        ),
        Counted(EAchievementGroup.ZUVI_ALLYUPGRADE, EGlobalEventType.Ally_UpgradeAny, 1),
        Counted(EAchievementGroup.ZUVI_FIRSTHATCH, EGlobalEventType.OpenFieldEgg, 1),
        Counted(EAchievementGroup.ZUVI_UPGRADE10, EGlobalEventType.Upgrade, 10),
        Counted(EAchievementGroup.ZUVI_UPGRADE20, EGlobalEventType.Upgrade, 20),
        new(EAchievementGroup.ZUVI_DAU2, null, UserManager.GetConsecutivePlayDay, 2),
        Counted(EAchievementGroup.ZUVI_FIRSTRV, EGlobalEventType.RewardVideo, 1),
        Grown(EAchievementGroup.ZUVI_LEVEL3, 3),
        Grown(EAchievementGroup.ZUVI_LEVEL5, 5),
        Grown(EAchievementGroup.ZUVI_LEVEL10, 10),
        Grown(EAchievementGroup.ZUVI_LEVEL15, 15),
        Grown(EAchievementGroup.ZUVI_LEVEL20, 20),
        Grown(EAchievementGroup.ZUVI_LEVEL25, 25),
        Grown(EAchievementGroup.ZUVI_LEVEL30, 30),
        Grown(EAchievementGroup.ZUVI_LEVEL40, 40),
        Grown(EAchievementGroup.ZUVI_LEVEL50, 50),
    ];

    /// <summary>
    /// Kept in memory only, which is why a new start tells everything again.
    /// </summary>
    private readonly HashSet<EAchievementGroup> _unlockedGroups = [];

    public override string LoggerColorHex => "1565C0";

    /// <summary>
    /// Either source is enough: the state of the onboarding step or a counted event that carries
    /// its id.
    /// </summary>
    private static bool HasFoundNest =>
        RenewOnboardingManager.IsComplete(ONBOARDING_ID_FIND_NEST)
        || EventCollector.GetEventCountWithParam(EGlobalEventType.CompleteOnboarding, ONBOARDING_ID_FIND_NEST) > 0;

    /// <summary>Events that are counted. A new level has a notice of its own.</summary>
    private static IEnumerable<EGlobalEventType> Triggers =>
        s_conditions.Select(static condition => condition.Trigger).OfType<EGlobalEventType>().Except([EGlobalEventType.LevelUp]);

    protected override bool OnPostInit()
    {
        // Each type comes once, because Except also removes duplicates: Kill has two conditions
        // but gets one listener. The empty trigger of the new day has been dropped by OfType.
        foreach (var trigger in Triggers)
            EventCollector.RegistListener(trigger, OnEvent);
        UserManager.OnChangedLevelEvent += OnChangedLevel;
        UserManager.OnChangeDay += OnChangeDay;
        // Catches up on what was reached earlier and will raise no event now. A player who starts
        // at level 30 gets the seven medals from ZUVI_LEVEL3 to ZUVI_LEVEL30 here.
        foreach (var condition in s_conditions)
            TryUnlock(condition);
        return true;
    }

    /// <summary>
    /// Mirrors OnPostInit. A subscription added there must be removed here, or the released manager
    /// goes on being called.
    /// </summary>
    protected override void OnRelease()
    {
        foreach (var trigger in Triggers)
            EventCollector.UnregistListener(trigger, OnEvent);
        UserManager.OnChangedLevelEvent -= OnChangedLevel;
        UserManager.OnChangeDay -= OnChangeDay;
    }

    /// <summary>
    /// The type serves twice, as the trigger and as the event whose total is counted.
    /// </summary>
    private static Condition Counted(EAchievementGroup group, EGlobalEventType type, int threshold) =>
        new(group, type, () => EventCollector.GetEventCount(type), threshold);

    /// <summary>
    /// LevelUp is only a label here: no listener is registered for it, and OnChangedLevel passes it
    /// to Check.
    /// </summary>
    private static Condition Grown(EAchievementGroup group, int level) =>
        new(group, EGlobalEventType.LevelUp, static () => UserManager.Level, level);

    private void OnEvent(IEventInfo info) => Check(info.GlobalEventType);

    private void OnChangedLevel(int level) => Check(EGlobalEventType.LevelUp);

    /// <summary>
    /// Null matches the conditions without a trigger, here ZUVI_DAU2.
    /// </summary>
    private void OnChangeDay() => Check(null);

    private void Check(EGlobalEventType? trigger)
    {
        foreach (var condition in s_conditions)
            if (condition.Trigger == trigger)
                TryUnlock(condition);
    }

    private void TryUnlock(Condition condition)
    {
        // The first test spares the count for medals already told. Add stands last, so that a
        // medal is remembered only once its threshold is reached.
        if (!_unlockedGroups.Contains(condition.Group) && condition.Count() >= condition.Threshold && _unlockedGroups.Add(condition.Group))
            AchievementService.Unlock(condition.Group);
    }
}
