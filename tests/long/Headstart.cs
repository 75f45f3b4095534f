namespace Tallgrove.Tests.Long;

/// <summary>
/// A game as it is when a zone opens, for whoever wants to know that zone without playing for days. In the first chapter only the player is
/// as strong: its quests are open.
/// </summary>
internal static class Headstart
{
    /// <summary>When the first chapter is over.</summary>
    public const int MINUTE = 600;

    private const int FIRST_BEYOND = 11;
    private const int FIRST_QUEST_BEYOND = 142;
    private const int LAST_QUEST_BEYOND = 197;
    private const int MOST_TRICKS = 130;
    private const int MOST_BEHIND = 15;
    private const int LAST_TIER = 5;
    private const int TRICKS_OF_LAST_TIER = 35;
    private const int MANY_FRIENDS = 28;
    private const int BEDS = 6;
    private const int MINUTES_OF_MONEY = 10;

    /// <summary>
    /// What `days` had on the first morning there, and in lands of the first evening when their boss was fought: levels of upgrades,
    /// friends and beds, and what a minute brings. Cheeks grow as health does, speed and luck as the power of the bite, all tricks for
    /// amber alike.
    /// </summary>
    private sealed record Strength(
        int Power,
        int Health,
        int Tricks,
        int Purple,
        int Glowing,
        int Ancient,
        int Friends,
        int Meat,
        int Amber
    );

    private static readonly Dictionary<int, Strength> s_plan = new()
    {
        [1] = new(6, 4, 0, 0, 0, 0, 1, 11, 0),
        [2] = new(20, 13, 0, 0, 0, 0, 1, 37, 1),
        [3] = new(26, 17, 0, 0, 0, 0, 2, 61, 1),
        [4] = new(36, 25, 2, 0, 0, 0, 2, 156, 2),
        [5] = new(46, 32, 3, 0, 0, 0, 2, 302, 4),
        [6] = new(62, 44, 5, 0, 0, 0, 3, 507, 7),
        [7] = new(84, 60, 9, 0, 0, 0, 4, 1115, 14),
        [8] = new(106, 76, 14, 0, 0, 0, 5, 1851, 22),
        [11] = new(133, 97, 20, 2, 0, 0, 5, 2300, 30),
        [12] = new(163, 120, 23, 4, 0, 0, 6, 5000, 50),
        [13] = new(213, 161, 28, 8, 0, 0, 6, 9400, 85),
        [14] = new(247, 194, 35, 10, 0, 0, 7, 18000, 140),
        [15] = new(269, 217, 42, 12, 1, 0, 8, 31000, 240),
        [16] = new(293, 241, 50, 14, 8, 0, 8, 50000, 400),
        [17] = new(315, 262, 58, 16, 11, 0, 9, 88000, 680),
        [18] = new(346, 293, 70, 19, 15, 5, 9, 164000, 1150),
        [19] = new(370, 318, 82, 20, 19, 7, 10, 274000, 1900),
    };

    /// <summary>While the first chapter is played. The chapter of that zone begins.</summary>
    public static void Take(int zone)
    {
        var (plan, level) = (s_plan[zone], StaticsZone.Get(zone)!.UnlockLevel);
        if (zone >= FIRST_BEYOND)
            FinishQuestsBefore(zone);
        UserManager.DEV_SetLevel(level);
        EventCollector.AddEventCount(EGlobalEventType.LevelUp, level - EventCollector.GetEventCount(EGlobalEventType.LevelUp));
        foreach (var button in Enum.GetValues<EIngameButtonType>())
            IngameButtonManager.DEV_UnlockForced(button); // to announce them all takes a minute
        Grow(plan);
        foreach (var talent in StaticsTalent.GetAllInSheetOrder().Where(talent => talent.Level < level))
            TalentManager.DEV_Open(talent.ID);
        MakeFriends(plan, level);
        EventCollector.CountOnce(EGlobalEventType.ActivateBuff, StaticsBuffRV.GetAll().First().RewardValue); // his free one was hours ago
        CurrencyManager.DEV_ResetAllCurrency(); // all that the quests paid
        CurrencyManager.GetSilently(ECurrencyType.Meat, plan.Meat * MINUTES_OF_MONEY);
        CurrencyManager.GetSilently(ECurrencyType.Amber, plan.Amber * MINUTES_OF_MONEY);
        SaveDataManager.SaveAll(); // what nobody buys from now on would be written by nobody
        SceneSelector.ChangeScene(zone < FIRST_BEYOND ? SceneSelector.EScene.Chapter1 : SceneSelector.EScene.Chapter2);
    }

    /// <summary>All that did not wait for this zone. What they wanted built stands.</summary>
    private static void FinishQuestsBefore(int zone)
    {
        var arrival = StaticsQuest
            .GetAll()
            .First(quest => quest.CompletionCondTypeValue == (int)EGlobalEventType.EnterZone && quest.CompletionCondParam == zone)
            .UniqueID;
        var quests = StaticsQuest.GetAll().Where(quest => quest.UniqueID != arrival && PreviousOf(quest) < arrival).OrderBy(PreviousOf);
        foreach (var quest in quests)
        {
            QuestManager.ForcedComplete(quest.UniqueID);
            if (quest.CompletionCondTypeValue == (int)EGlobalEventType.Build)
                BuildingManager.ForcedActiveBuilding(quest.CompletionCondParam);
        }
    }

    /// <summary>
    /// The quest of the main line beyond the sea for which it waited, however many others lie between. 0 for those of the first chapter.
    /// </summary>
    private static int PreviousOf(QuestDef quest) =>
        StaticsQuestCondition
            .GetGroup(quest.ActivationCondGroupID)
            ?.Where(static condition => condition.ConditionType == EGlobalEventType.CompleteQuest)
            .Select(static condition =>
                condition.Param is >= FIRST_QUEST_BEYOND and <= LAST_QUEST_BEYOND ? condition.Param
                : StaticsQuest.Get(condition.Param) is { } previous ? PreviousOf(previous)
                : 0
            )
            .DefaultIfEmpty()
            .Max()
        ?? 0;

    private static void MakeFriends(Strength plan, int level)
    {
        var friends = AllyManagementManager
            .GetAllies()!
            .OrderBy(static friend => friend.ID)
            .Take(Math.Min(MANY_FRIENDS, 2 * level))
            .Cast<AllyInst>();
        foreach (var friend in friends)
        {
            friend.Collect();
            while (friend.Level < plan.Friends && !friend.IsMaxLevel)
            {
                friend.AddExp(friend.NeedUpgradeExp);
                friend.TryLevelUp();
                EventCollector.CountOnce(EGlobalEventType.Ally_FirstAchieveLevel, friend.Level);
            }
        }
        foreach (var bed in AllyManagementManager.GetSlotList().Take(Math.Min(BEDS, 1 + level / 3)).Cast<AllySlotInst>())
            bed.Unlock();
        AllyManagementManager.Loaded!.TryAutoEquipTeam();
        AllyStatueGradeManager.CalStatueGrade(AllyManagementManager.AllyLevelSum);
        AllyStatueGradeManager.UpgradeStatueTier();
    }

    private static void Grow(Strength plan)
    {
        AbilityManager.DEV_GradeUpForced(
            EAbilityCategory.Special,
            plan.Tricks < TRICKS_OF_LAST_TIER ? Math.Min(LAST_TIER - 1, 1 + plan.Tricks / 4) : LAST_TIER
        );
        foreach (var ability in StaticsAbility.GetAll())
        {
            var level = LevelOf(ability, plan);
            AbilityManager.DEV_SetLevel(ability.Category, ability.AbilityType, level);
            if (level > 0)
                EventCollector.AddEventCount(EGlobalEventType.Upgrade_SpecificAbility, level, (int)ability.AbilityType);
        }
    }

    private static int LevelOf(AbilityDef ability, Strength plan) =>
        ability.AbilityType switch
        {
            EAbilityType.Power => plan.Power,
            EAbilityType.HP or EAbilityType.Capacity => plan.Health,
            EAbilityType.Attack_Speed => Math.Min(plan.Power / 9, 11) + plan.Power / 200,
            EAbilityType.Attack_Count => Math.Min(plan.Power / 24, 2) + plan.Power / 160,
            _ when ability.Category == EAbilityCategory.Normal => plan.Power / 6,
            _ when ability.Category == EAbilityCategory.PurpleAmber => plan.Purple,
            _ when ability.Category == EAbilityCategory.Mutant => plan.Glowing,
            _ when ability.Category == EAbilityCategory.Ancient => plan.Ancient,
            _ => Math.Max(plan.Tricks - Math.Min(MOST_TRICKS - ability.MaxLevel, MOST_BEHIND), 0), // those of a later tier began later
        };
}
