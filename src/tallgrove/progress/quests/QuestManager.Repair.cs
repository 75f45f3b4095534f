/*
 * Finishes quests outside normal play: when other progress has overtaken them, when a caller
 * forces or skips them, and when counts and saved state have drifted apart. End is the shared core
 * that closes a quest without paying; ForceComplete adds the reward and the event counts, while
 * ForcedSkipQuest adds a count but no reward. ExcutePostProcessing runs the repairs in a fixed
 * order and activates pending quests last.
 */
namespace Tallgrove.Progress;

public sealed partial class QuestManager
{
    /// <summary>
    /// At level 1 the tutorial quests are left alone; from level 2 on they are completed and paid.
    /// </summary>
    private const int TUTORIAL_END_LEVEL = 2;

    private static readonly int[] s_tutorialQuests = [10, 11, 12, 13, 14, 100001];
    private static readonly int[] s_chapter2Quests = [7000];
    private static readonly int[] s_sanctuaryQuests = [9000, 9001];

    /// <summary>Sets right what other progress has made pointless, and lets those begin that only waited for the field.</summary>
    public static void ExcutePostProcessing()
    {
        if (Instance is not { } manager)
            return;
        // Missing counts are restored before anything else is completed, so that quests done in an
        // earlier session are already counted in the steps that follow.
        manager.RecoverSignals();
        manager.SyncClearedQuestsWithMainQuest();
        if (UserManager.Level >= TUTORIAL_END_LEVEL)
            manager.ForceComplete(s_tutorialQuests);
        if (Chapter.CurrentChapter == StageHelper.LAST_CHAPTER)
            manager.ForceComplete(s_chapter2Quests);
        if (SanctuaryManager.HasAnyBuffUpgraded())
            manager.ForceComplete(s_sanctuaryQuests);
        // ToList fixes the set before the first activation: quests that become pending during the
        // loop are not visited, and changes to the dictionary cannot break the walk.
        foreach (var quest in manager._questInstDictByUniqueID.Values.Where(static quest => quest.IsPendingActivation).ToList())
            quest.ActivatePending();
    }

    /// <summary>Done and paid at once, as if the player had claimed it.</summary>
    public static void ForcedComplete(int questID) => Existing?.ForceComplete(questID);

    /// <summary>
    /// Quests of this type that are not in the Activated state, such as those not yet begun, are
    /// left as they are.
    /// </summary>
    public static void ForcedCompleteByType(EGlobalEventType type)
    {
        if (IsInited && Instance!._questInstsDictByCompletionType.TryGetValue(type, out var quests))
            foreach (var quest in quests)
                if (quest.State == EQuestState.Activated)
                    ForcedComplete(quest.UniqueID);
    }

    public static void ForcedSkipGeneratorQuests()
    {
        foreach (var questID in GENERATOR_SKIP_QUEST_IDS)
            ForcedSkipQuest(questID);
    }

    /// <summary>Done without a reward.</summary>
    public static void ForcedSkipQuest(int questID)
    {
        if (Find(questID) is not { IsCompleted: false } quest)
            return;
        if (quest.State != EQuestState.Activated)
            quest.Activate();
        if (quest.IsCompleted)
            return; // it was fulfilled already, and paid by itself
        // End pays nothing. The count below still marks the quest as complete for whatever waits
        // on it.
        Instance!.End(quest);
        EventCollector.CountOnce(EGlobalEventType.CompleteQuest, questID);
    }

    /// <summary>For testers: jumps to a quest of the main line.</summary>
    public static void ForcedActive(int questID)
    {
        if (!IsInited)
            return;
        // Ends the earlier quests without reward and stops at the first id that has no quest. For
        // a target three above the start, the start and the next two are ended; if the second of
        // them is missing, the third is not reached.
        for (var id = SUB_QUEST_START_ID; id < questID && Find(id) is { } earlier; id++)
            if (!earlier.IsCompleted)
                Instance!.End(earlier);
        if (Find(questID) is not { } quest)
            return;
        if (quest.State == EQuestState.Deactivated)
            quest.Activate();
        Instance!._questCardViewController.AddCard(quest);
    }

    public static void DEV_ForcedCompleteQuest(bool isFromFirst)
    {
        if (!IsInited)
            return;
        var cards = Instance!._questCardViewController;
        var questID = isFromFirst ? cards.DEV_GetFirstQuestID() : cards.DEV_GetLastQuestID();
        if (Find(questID) is not { CompletionType: not EGlobalEventType.LevelUp } quest)
            return;
        // The gap is closed through the event, as in play. With 7 of 10 done, 3 are added; with
        // nothing missing, no event is raised.
        var missing = quest.CompletionFulfillmentCount - quest.CompletionProgressionCount;
        if (missing > 0)
            EventCollector.AddEventCount(quest.CompletionType, missing, quest.CompletionParam);
    }

    public static IQuestViewInst? DEV_GetQuestViewInst(int questID) => Find(questID);

    private void ForceComplete(int questID)
    {
        if (!_questInstDictByUniqueID.TryGetValue(questID, out var quest))
            return;
        // A quest already completed is not paid again, but both counts below are still ensured.
        // CountOnce makes repeated calls harmless, which matters because ExcutePostProcessing
        // passes the same ids whenever its conditions hold.
        if (!quest.IsCompleted)
        {
            // Closed before it is paid, so that a claim made while the reward is handed out finds
            // the quest completed.
            End(quest);
            Pay(quest);
        }
        EventCollector.CountOnce(EGlobalEventType.ReceiveQuest, questID);
        EventCollector.CountOnce(EGlobalEventType.CompleteQuest, questID);
    }

    private void End(QuestInst quest)
    {
        // Read before Complete, so that the decision about the popup does not depend on what
        // completing does to the owner.
        var hadOwner = quest.HasOwnerNpcMono;
        quest.Complete();
        EventCollector.UnregistListener(quest.CompletionType, quest.Proceed);
        _saveData.CompleteQuest(quest.UniqueID);
        _saveData.ReserveSave(NEXT_SAVE_RESERVATION_TIME);
        _questCardViewController.RemoveCardImmediate(quest.UniqueID);
        // This also cancels popups that wait for other quests, since the tickets are not kept by
        // quest.
        if (hadOwner)
            HidePopupIfShowing();
    }

    private void ForceComplete(int[] questIDs)
    {
        foreach (var questID in questIDs)
            ForceComplete(questID);
    }

    /// <summary>The game was closed after a quest was kept as done, and before that was counted: others wait for it.</summary>
    private void RecoverSignals()
    {
        foreach (var quest in _questInstDictByUniqueID.Values)
            if (quest.IsCompleted)
                EventCollector.CountOnce(EGlobalEventType.CompleteQuest, quest.UniqueID);
    }

    /// <summary>The document is lost, and what was completed was counted elsewhere, too: it is neither done nor paid again.</summary>
    private void RememberCompleted()
    {
        // Writes to the save data alone; the quest objects keep the state they have.
        foreach (var questID in _questInstDictByUniqueID.Keys)
            if (EventCollector.HasEventCountWithParam(EGlobalEventType.CompleteQuest, questID))
                _saveData.CompleteQuest(questID);
    }

    /// <summary>Whoever has done a friend a favour has also found him.</summary>
    private void SyncClearedQuestsWithMainQuest()
    {
        if (!_questInstsDictByCompletionType.TryGetValue(EGlobalEventType.FindNPC, out var searches))
            return;
        foreach (var search in searches)
        {
            var friend = search.CompletionParam;
            // If a completed quest belongs to friend 7, the search with param 7 is completed and
            // paid, and FindNPC is counted once for 7. HasValidNpcID keeps quests without an owner
            // from matching.
            if (!_questInstDictByUniqueID.Values.Any(quest => quest.IsCompleted && quest.HasValidNpcID && quest.OwnerNpcID == friend))
                continue;
            ForceComplete(search.UniqueID);
            EventCollector.CountOnce(EGlobalEventType.FindNPC, friend);
        }
    }
}
