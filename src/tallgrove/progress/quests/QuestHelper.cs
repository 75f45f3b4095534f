/*
 * Answers questions about a quest goal from its event type and param: how it is described, whether
 * its target still exists, and whether and where the player can be led. It keeps no changing
 * state, but many answers depend on the tables, the current chapter and what is on the field at
 * the time of the call. HasAvailableGuide first asks HasGuide, then looks for an enemy, a nest or
 * a view point according to the type. GetLand reads the quest places of the chapters instead, so
 * it can also name a zone outside the current one. IsTargetGone is what QuestInst uses to empty a
 * goal that cannot be met.
 */
using static Corvane.Statics.EGlobalEventType;

namespace Tallgrove.Progress;

/// <summary>What is true of a goal by its kind.</summary>
public static class QuestHelper
{
    /// <summary>
    /// GetEvoEnemy returns this in chapter 1 and the next one in chapter 2. Any other chapter gives
    /// -1, for which HasTarget finds no guide, so a further chapter needs its own case there.
    /// </summary>
    private const int CHAPTER_1_EVO_ENEMY = 152;
    private const int CHAPTER_2_EVO_ENEMY = 153;

    /// <summary>
    /// Being in this set is only the first condition for an available guide. OpenSeaRoute and
    /// Open_Chapter are not in it: HasPlace knows them, so GetLand can look for their zone, but
    /// HasAvailableGuide is false for them.
    /// </summary>
    private static readonly HashSet<EGlobalEventType> s_guided =
    [
        Kill,
        Upgrade,
        Move_to_Building,
        OpenFieldEgg,
        Kill_SpecificEnemy,
        Upgrade_SpecificAbility,
        Build,
        FindNPC,
        OpenTalent,
        Ally_UpgradeSpecific,
        Ally_UpgradeAny,
        Farm_UpgradeAnyBySpecificFarm,
        Station_Quest_Complete,
        Refine_Start,
        Refine_Rewardable,
        Refine_Rewarded,
        CargoBot_UpgradeCount,
        Ally_FirstAchieveLevel,
        UnlockZone_Kill,
        Ally_UnlockSlotAny,
        EggCollector_Enter,
        EggCollector_FreeHire,
        Upgrade_Sanctuary,
        Kill_EvoEnemy,
    ];

    /// <summary>The player can be taken there.</summary>
    public static bool HasGuide(EGlobalEventType type) => s_guided.Contains(type);

    /// <summary>
    /// Wider than the ability test it calls: allies, the cargo bot and the sanctuary count here,
    /// but do not make QuestAbilityPolicy tell its callbacks.
    /// </summary>
    public static bool IsUpgradeGuideQuest(EGlobalEventType type) =>
        IsAbilityUpgradeGuideQuest(type) || type is Ally_UpgradeSpecific or Ally_UpgradeAny or CargoBot_UpgradeCount or Upgrade_Sanctuary;

    public static bool IsAbilityUpgradeGuideQuest(EGlobalEventType type) => type is Upgrade or Upgrade_SpecificAbility;

    public static bool IsBuildGuideQuest(EGlobalEventType type) => type is Move_to_Building or Build;

    public static bool IsFindLandmarkGuideQuest(EGlobalEventType type) => type == FindNPC;

    public static bool IsFrequentEvent(EGlobalEventType type) => EventCollector.IsFrequent(type);

    /// <summary>A popup explains it.</summary>
    public static bool HasDetail(EGlobalEventType type) =>
        type
            is Kill
                or Collect
                or Upgrade
                or Move_to_Building
                or Kill_SpecificEnemy
                or Upgrade_SpecificAbility
                or Build
                or LevelUp
                or UnlockZone_Kill
                or Kill_EvoEnemy;

    /// <summary>
    /// A param of 0 takes the text for any target, if the view has one, and otherwise the usual
    /// text. The placeholders are filled after the translation, because they stand in the
    /// translated text: with a count of 5, {0} becomes 5.
    /// </summary>
    public static string Describe(QuestViewDef view, EGlobalEventType type, int param, int count) =>
        (param == 0 && view.AnyDescLocaleKey != "" ? view.AnyDescLocaleKey : view.DescLocaleKey)
            .Locale()
            .Replace("{0}", $"{count}", StringComparison.Ordinal)
            .Replace("{1}", type.GetParamAsDescStr(param), StringComparison.Ordinal);

    /// <summary>Whom or what it asks for is not in the game any more.</summary>
    public static bool IsTargetGone(EGlobalEventType type, int param) =>
        type switch
        {
            Unknown => true,
            Kill_SpecificEnemy => StaticsEnemyUnit.GetDataByType((EEnemyType)param) is null,
            Upgrade_SpecificAbility => StaticsAbility.GetDef((EAbilityType)param) is null,
            Move_to_Building or Build => DataBase.Get<BuildingData>(param) is null,
            Ally_Equip or Ally_GetSpecific or Ally_UpgradeSpecific => AllyManagementManager.GetAlly(param) is null,
            Farm_UpgradeAnyBySpecificFarm => DataBase.Get<FarmData>(param) is null,
            EnterZone or Kill_EnemyInZone => DataBase.Get<ZoneData>(param) is null,
            Upgrade_Sanctuary => !DataBase.GetValues<SanctuaryBuffData>().Any(sanctuary => sanctuary.building_id == param),
            Station_Quest_Complete => DataBase.Get<GeneratorBuildingData>(param) is null,
            Refine_Start or Refine_Rewardable or Refine_Rewarded => DataBase.Get<GeneratorBuildingData>(param) is null,
            _ => !Enum.IsDefined(type),
        };

    /// <summary>-1: nobody in this chapter.</summary>
    public static int GetEvoEnemy() =>
        Chapter.CurrentChapter switch
        {
            1 => CHAPTER_1_EVO_ENEMY,
            2 => CHAPTER_2_EVO_ENEMY,
            _ => -1,
        };

    /// <summary>The player can be taken there right now, and has something left to do there.</summary>
    public static bool HasAvailableGuide(IQuestViewInst? quest)
    {
        // The pattern fails for null as well as for a fulfilled goal, so both end here, and quest
        // is not null below.
        if (quest is not { CompletionFulfilled: false } || !HasGuide(quest.CompletionType))
            return false;
        // Kill_EvoEnemy ignores the quest's param and takes the enemy of the current chapter. In
        // the last case a type without a fixed place, such as Upgrade, is available at once, while
        // one with a place, such as Build, needs a view point for its param.
        return quest.CompletionType switch
        {
            Kill_SpecificEnemy => HasTarget(quest, quest.CompletionParam),
            Kill_EvoEnemy => HasTarget(quest, GetEvoEnemy()),
            OpenFieldEgg => StageHelper.GetDataProvider<INestDataProvider>()?.TryGetLowestValidZoneNest() is not null
                || HasViewPoint(quest),
            Station_Quest_Complete => HasViewPoint(Refine_Start, quest.CompletionParam), // there are none across the sea
            _ => !HasPlace(quest.CompletionType) || HasViewPoint(quest),
        };
    }

    /// <summary>It is done at one certain place.</summary>
    private static bool HasPlace(EGlobalEventType type) =>
        type
            is Move_to_Building
                or Build
                or FindNPC
                or Refine_Start
                or Refine_Rewardable
                or Refine_Rewarded
                or CargoBot_UpgradeCount
                or EggCollector_Enter
                or EggCollector_FreeHire
                or Upgrade_Sanctuary
                or OpenSeaRoute
                or Open_Chapter;

    /// <summary>The land in which it can be done, on whatever shore. None: in any, or nobody can say.</summary>
    public static ZoneDef? GetLand(EGlobalEventType type, int param) =>
        type switch
        {
            Kill_SpecificEnemy => StaticsZone.Get(StaticsEnemyUnit.GetDataByType((EEnemyType)param)?.ZoneID ?? 0),
            Kill_EnemyInZone or EnterZone => StaticsZone.Get(param),
            Kill_EvoEnemy => GetLand(Kill_SpecificEnemy, GetEvoEnemy()),
            Station_Quest_Complete => GetLand(Refine_Start, param),
            _ when HasPlace(type) => StaticsChapter
                .GetAll()
                .Select(chapter => Assets.Load<SceneObject>($"Chapters/QuestPlaces_{chapter.Order}"))
                .OfType<SceneObject>()
                .SelectMany(static places => places.GetAllInChildren<CameraViewPoint_Quest>(includeInactive: true))
                .Where(point => point.QuestType == type && point.QuestParam == param)
                .Select(static point => StaticsZone.Get(point.ZoneId))
                .FirstOrDefault(),
            _ => null,
        };

    /// <summary>With the name of its shore, if that is another one. Empty: nobody can say.</summary>
    public static string DescribeLand(IQuestViewInst quest) =>
        GetLand(quest.CompletionType, quest.CompletionParam) switch
        {
            null => "",
            var land when land.Chapter == Chapter.CurrentChapter => land.NameLocale.Locale(),
            var land => $"{land.NameLocale.Locale()}, {$"CHAPTER{land.Chapter}_NAME".Locale()}",
        };

    /// <summary>
    /// The -1 must be tested first: it ends the search before the number is used as an enemy type,
    /// and not even a view point counts then. Otherwise one of the three is enough, and they are
    /// tried in this order.
    /// </summary>
    private static bool HasTarget(IQuestViewInst quest, int enemyType) =>
        enemyType != -1
        && (
            QuestManager.FindHome((EEnemyType)enemyType) is not null
            || QuestManager.FindRandom((EEnemyType)enemyType).Exists()
            || HasViewPoint(quest)
        );

    private static bool HasViewPoint(IQuestViewInst quest) => HasViewPoint(quest.CompletionType, quest.CompletionParam);

    /// <summary>
    /// The view point is looked up by type and param together. A goal that borrows the places of
    /// another type must pass that type, as Station_Quest_Complete does with Refine_Start.
    /// </summary>
    private static bool HasViewPoint(EGlobalEventType type, int param) => CameraViewPointManager.GetViewPoint(type, param).Exists();
}
