/*
 * Supplies the steps that presets are put together from: opening zones, completing quests, filling
 * stations, setting abilities and unlocking buttons and tabs. Steps that edit a save document
 * fetch it from SaveDataManager, do nothing if it is missing, and reserve one save at the end.
 * Many also report to EventCollector, so that conditions based on event counts agree with what the
 * document says. Ids are often checked with HasRow first, so a list may name a row that the data
 * tables lack.
 */
using static Corvane.Statics.EGlobalEventType;

namespace Tallgrove.Developer;

/// <summary>What presets are made of.</summary>
public sealed partial class CheatInitializer
{
    private const float SAVE_SECONDS = 0.3f;
    private const int MaxPlayerLevel = 50;
    /// <summary>
    /// Together with the next constant this leaves a gap: zones 9 and 10 belong to neither range
    /// that the QA presets open.
    /// </summary>
    private const int QaPresetChapter1LastZoneId = 8;
    private const int Chapter2FirstZoneId = 11;
    private const int AncientMaxGradeLevel = 5;
    /// <summary>
    /// Both ends of this quest range are inclusive, so it covers 2 to 10.
    /// </summary>
    private const int FirstNpcQuest = 2;
    private const int LastNpcQuest = 10;
    private const int CaveQuest = 100001;
    /// <summary>
    /// The quest left open at the end of chapter 1. It serves as an exclusive bound: quests up to
    /// 141 may be completed, 142 is only activated.
    /// </summary>
    private const int Chapter1ClearActiveMainQuestId = 142;
    private const int ExpeditionQuest = 6030;
    private const int ExpeditionNpc = 5;

    private static readonly int[] Chapter1ClearRunestoneItemIds = [101, 102, 103, 104, 105, 106, 107, 108];
    private static readonly int[] Chapter1ClearGeneratorQuestIds = [5000, 5001, 5002, 5003, 5010, 5011, 5012, 5013, 5020, 5021, 5022, 5023];

    private static readonly ETabContentType[] s_chapter1ClearTabs =
    [
        ETabContentType.Ability_Normal,
        ETabContentType.Ability_Special,
        ETabContentType.Ability_PurpleAmber,
    ];
    /// <summary>
    /// Spreads the array above, so it must stay below it: static fields are initialized in the
    /// order they are written, and the spread would otherwise meet null and throw.
    /// </summary>
    private static readonly ETabContentType[] s_chapter2TourTabs =
    [
        .. s_chapter1ClearTabs,
        ETabContentType.Ability_Mutant,
        ETabContentType.Ability_Ancient,
    ];

    // ---- place

    private static void DEV_UnlockZoneRange(int fromZoneId, int toZoneId)
    {
        if (SaveDataManager.GetData<ZoneSaveData>() is not { } document)
            return;
        // Both ends are included, and a range whose start lies past its end opens nothing.
        for (var id = fromZoneId; id <= toZoneId; id++)
        {
            if (!HasRow<ZoneData>(id))
                continue;
            // The document holds the lock state and the event count records the opening. Both are
            // set so that they do not contradict each other.
            document.SetUnlockZone(id, isLock: false);
            EventCollector.CountOnce(Open_SpecificZone, id);
        }
        document.ReserveSave(SAVE_SECONDS);
    }

    private static void SetPlace(int zoneId, int chapter)
    {
        // The zone goes into the user's save and the chapter into the preferences. Both must
        // match, or the next start would join a chapter with a zone of another.
        User.Stage = zoneId;
        User.Save();
        SetChapter(chapter);
    }

    /// <summary>There the next start leads.</summary>
    private static void SetChapter(int chapter)
    {
        // This is a preference, not a save document, so it is saved here by itself and does not
        // depend on a flush of the documents.
        Preferences.Set(SceneSelectorPrefsKeySceneId, chapter);
        Preferences.Save();
    }

    // ---- quests

    private static void DEV_CompleteQuestForPreset(QuestSaveData document, int id)
    {
        if (!HasRow<RenewalQuestData>(id))
            return;
        document.CompleteQuest(id);
        // Receiving is counted along with completing, since a quest finished by force was never
        // taken up in play.
        EventCollector.CountOnce(ReceiveQuest, id);
        EventCollector.CountOnce(CompleteQuest, id);
    }

    /// <summary>All before the last quest of the first chapter, which is open.</summary>
    private static void DEV_ApplyChapter1ClearQuestProgress()
    {
        if (SaveDataManager.GetData<QuestSaveData>() is not { } document)
            return;
        // Old quest progress is cleared before the new state is built, so nothing of the former
        // player mixes with it.
        document.ClearSegment();
        // Quests 2 to 10 are all completed, and their owners count as found if they have one. From
        // 11 to 141 only quests without an owner are completed: quest 50 with owner 0 is done,
        // with owner 3 it is left alone.
        foreach (var quest in DataBase.GetValues<RenewalQuestData>())
            if (quest.id is >= FirstNpcQuest and <= LastNpcQuest)
            {
                DEV_CompleteQuestForPreset(document, quest.id);
                if (quest.owner_npc_id > 0)
                    EventCollector.CountOnce(FindNPC, quest.owner_npc_id);
            }
            else if (quest.id is > LastNpcQuest and < Chapter1ClearActiveMainQuestId && quest.owner_npc_id <= 0)
                DEV_CompleteQuestForPreset(document, quest.id);
        // These ids lie outside the numeric range handled above, so they are named one by one.
        foreach (var id in (IEnumerable<int>)[CaveQuest, .. Chapter1ClearGeneratorQuestIds])
            DEV_CompleteQuestForPreset(document, id);
        // Quest 142 is counted as received but not as completed, which leaves it as the active
        // one.
        document.ActiveQuest(Chapter1ClearActiveMainQuestId, 0);
        EventCollector.CountOnce(ReceiveQuest, Chapter1ClearActiveMainQuestId);
        document.ReserveSave(SAVE_SECONDS);
    }

    private static void DEV_ApplyChapter1NpcAndGeneratorQuestsOnly()
    {
        if (SaveDataManager.GetData<QuestSaveData>() is not { } document)
            return;
        // The quest number serves as the NPC number too, so NPCs 2 to 10 count as found. Unlike
        // the full chapter 1 step, this neither clears the document nor activates a quest.
        for (var id = FirstNpcQuest; id <= LastNpcQuest; id++)
        {
            DEV_CompleteQuestForPreset(document, id);
            EventCollector.CountOnce(FindNPC, id);
        }
        foreach (var id in Chapter1ClearGeneratorQuestIds)
            DEV_CompleteQuestForPreset(document, id);
        document.ReserveSave(SAVE_SECONDS);
    }

    private static void DEV_CompleteExpeditionUnlockQuest()
    {
        if (SaveDataManager.GetData<QuestSaveData>() is not { } document)
            return;
        // Completes a single quest and leaves the rest of the document as it is, for chapter 1
        // presets that have not finished the chapter.
        DEV_CompleteQuestForPreset(document, ExpeditionQuest);
        EventCollector.CountOnce(FindNPC, ExpeditionNpc);
        document.ReserveSave(SAVE_SECONDS);
    }

    private static void DEV_CollectChapter1Runestones()
    {
        if (SaveDataManager.GetData<ChapterItemSaveData>() is not { } document)
            return;
        foreach (var id in Chapter1ClearRunestoneItemIds)
            if (HasRow<ChapterItemData>(id))
                document.Activate(id);
        document.ReserveSave(SAVE_SECONDS);
    }

    /// <summary>All stations run, and the ship has lifted off.</summary>
    private static void DEV_ApplyChapter1ClearGeneratorQuest()
    {
        // Leaves without a change if the document is missing or if the configured generator quest
        // does not belong to chapter 1.
        if (
            SaveDataManager.GetData<GeneratorQuestSaveData>() is not { } document
            || DefineHelper.GetDefineInt(StaticDefine.GENERATOR_QUEST_CHAPTER) != 1
        )
            return;
        document.AddGetSegment_Quest(DefineHelper.GetDefineInt(StaticDefine.GENERATOR_QUEST_ID)).IsWatchedDirect = true;
        foreach (var def in StaticsGeneratorBuilding.GetGroup(DefineHelper.GetDefineInt(StaticDefine.GENERATOR_QUEST_BUILDING_GROUP)))
        {
            var building = document.AddGetSegment_Building(def.ID);
            // The chained assignment sets all four flags to true, so the building counts as
            // entered, refining, watched and rewarded.
            building.IsRewarded = building.IsWatchedDirect = building.IsStartedRefine = building.HasFirstEnter = true;
            EventCollector.CountOnce(Station_Quest_Complete, def.ID);
            foreach (var wish in def.CollectionQuestGroup)
            {
                // The collected amount is set to exactly what the wish asks for: a wish for 30 is
                // stored as 30 collected, with its reward taken.
                var collection = document.AddGetSegment_CollectionQuest(wish.ID);
                (collection.CollectedAmount, collection.IsRewarded, collection.IsWatchedDirect) = (wish.ConditionCollectAmount, true, true);
            }
        }
        document.ReserveSave(SAVE_SECONDS);
    }

    // ---- strength

    private static void DEV_SetChapter1ClearCurrencies()
    {
        DEV_SetCurrencyAmount(ECurrencyType.Meat, 20_000_000);
        DEV_SetCurrencyAmount(ECurrencyType.Amber, 1_000_000);
        DEV_SetCurrencyAmount(ECurrencyType.Gem, 1_000_000);
        DEV_SetCurrencyAmount(ECurrencyType.EvolutionStone, 300_000);
        DEV_SetCurrencyAmount(ECurrencyType.PurpleAmber, 300_000);
    }

    /// <param name="first">The others follow in the order of their numbers.</param>
    private static void SetAbilities(EAbilityCategory category, EAbilityType first, int[] levels)
    {
        // The position is added to the number of the first ability: [20, 10] from Power gives
        // Power 20 and the next ability 10. Renumbering EAbilityType would therefore shift the
        // levels, and abilities past the end of the list keep theirs.
        foreach (var (place, level) in levels.Index())
            AbilityManager.DEV_SetLevel(category, first + place, level);
    }

    private static void DEV_SetAllAbilitiesMax(EAbilityCategory category)
    {
        // The maximum comes from each ability's own definition, so this follows the data without a
        // list of levels here.
        foreach (var def in StaticsAbility.GetAll())
            if (def.Category == category)
                AbilityManager.DEV_SetLevel(category, def.AbilityType, def.MaxLevel);
    }

    // ---- screens

    private static void CountBlessings()
    {
        // Counts one activation for each of the buff kinds 1 to 3. Each call adds again, so a
        // preset that uses UnlockButtons need not call this itself.
        for (var kind = 1; kind <= 3; kind++)
            EventCollector.AddEventCount(ActivateBuff, 1, kind);
    }

    private static void UnlockButtons()
    {
        RenewOnboardingManager.CompleteTutorialOnboarding();
        CountBlessings();
        ReadOnlySpan<EIngameButtonType> buttons =
        [
            EIngameButtonType.CombatBuff,
            EIngameButtonType.MonthlyCard,
            EIngameButtonType.NormalUpgrade,
            EIngameButtonType.Cave,
            EIngameButtonType.PermanentPass,
            EIngameButtonType.Shop,
            EIngameButtonType.Codex,
            EIngameButtonType.WorldMap,
        ];
        foreach (var button in buttons)
            IngameButtonManager.DEV_UnlockForced(button);
        EventCollector.AddEventCount(Building_Interaction, 1, 13);
        EventCollector.AddEventCount(Ability_Noraml_Button_Interaction, 1, 1);
        UserManager.AddNoticeCount(ENoticeType.IntervalAd);
    }

    /// <summary>With the buildings that they need.</summary>
    private static void UnlockAbilityTabs(ETabContentType[] tabs)
    {
        // A building is activated only if its tab is asked for, its number is above zero and its
        // row exists. With a building number of 0 the tab is opened without one.
        foreach (var kind in AbilityCategoryKind.All.Values)
            if (kind.Building > 0 && tabs.Contains(kind.Tab) && HasRow<BuildingData>(kind.Building))
            {
                BuildingManager.ForcedActiveBuilding(kind.Building);
                EventCollector.CountOnce(Building_Interaction, kind.Building);
            }
        // Tabs come after the buildings, and every requested tab is opened, even where no building
        // was activated for it.
        foreach (var tab in tabs)
            TabViewManager.ForcedActiveTab(tab);
    }
}
