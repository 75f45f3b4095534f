/*
 * Carries a quest from activation through progress to its reward, and shows it on the way.
 * OnQuestActivate registers the quest for its event and presents it; OnProceed saves each step
 * and, once the quest is fulfilled, shows a claimable card or completes it by itself.
 * OnCompleteQuest then pays, counts and reports, in that order. Popups and delayed cards wait in
 * the scheduler, so their actions look at the quest again when their turn comes. The click
 * handlers at the end lead either to the guide or to the popup.
 */
using System.Collections;

namespace Tallgrove.Progress;

public sealed partial class QuestManager
{
    private void OnQuestActivate(int questID)
    {
        if (_questInstDictByUniqueID.GetValueOrDefault(questID) is not { } quest)
            return;
        _saveData.ActiveQuest(questID, quest.CompletionProgressionCount);
        _saveData.ReserveSave(NEXT_SAVE_RESERVATION_TIME);
        // Taken off before it is put on, so that a quest activated again does not listen twice and
        // count each event double.
        EventCollector.UnregistListener(quest.CompletionType, quest.Proceed);
        EventCollector.RegistListener(quest.CompletionType, quest.Proceed);
        if (_isQuestViewReady)
            Present(quest);
        // The start is reported while no ReceiveQuest is counted for this quest. Quests finished
        // by ForceComplete have that count, too.
        if (!EventCollector.HasEventCountWithParam(EGlobalEventType.ReceiveQuest, questID))
        {
            AnalyticsHelper.QuestMeaningful.SendQuestStartStat(questID);
            AnalyticsHelper.Quest.SendEvent_Start(questID, quest.CompletionType, quest.CompletionParam, ZoneManager.GetCurStage());
        }
        Guard.TellAll(OnChangeQuestStatus, quest.CompletionType, questID);
    }

    /// <summary>First why, then where, then the card.</summary>
    private void Present(QuestInst quest)
    {
        // A quest that focuses its target gets its card last, after the popup or the look; others
        // get it at once.
        var isFocused = quest.FocusTargetOnActivate;
        if (!isFocused)
            _questCardViewController.AddCard(quest);
        // When the popup is reserved, presenting ends here: the guide is then left to the popup,
        // and for a focused quest the card is reserved as the popup hides. Without a popup view
        // ReserveQuestPopup returns false, and the steps below take over.
        if (
            (quest.ShowPopupOnActivate || quest.HasOwnerNpcMono)
            && QuestHelper.HasDetail(quest.CompletionType)
            && ReserveQuestPopup(quest, isFocused, isFocused ? () => ReserveQuestCard(quest) : null)
        )
            return;
        if (isFocused)
        {
            // Both go through the scheduler, the look with medium and the card with low priority.
            TryShowQuestGuide(quest, isManual: false);
            ReserveQuestCard(quest);
        }
        else if (quest is { ShowPathOnActivate: true, CompletionFulfilled: false })
            ShowPath(quest);
    }

    private void OnProceed(int questID)
    {
        if (_questInstDictByUniqueID.GetValueOrDefault(questID) is not { } quest)
            return;
        _saveData.ProceedQuest(questID, quest.CompletionProgressionCount);
        var isFrequent = QuestHelper.IsFrequentEvent(quest.CompletionType);
        _saveData.ReserveSave(isFrequent ? NEXT_SAVE_RESERVATION_LOSSY_TIME : NEXT_SAVE_RESERVATION_TIME);
        _questCardViewController.RefreshCard(questID);
        _questPopup?.RefreshIfOpen(quest);
        if (!quest.CompletionFulfilled)
            return;
        // With AutoComplete this runs OnCompleteQuest to its end, so CompleteQuest is counted
        // before Achieve_Quest below.
        TryShowFulfilledQuestCard(quest);
        Guard.TellAll(OnChangeQuestStatus, quest.CompletionType, questID);
        EventCollector.CountOnce(EGlobalEventType.Achieve_Quest, questID);
    }

    /// <summary>
    /// A quest can be fulfilled before its card is shown, so the second call turns the new card
    /// into a claimable one or completes the quest right away.
    /// </summary>
    private void ShowCard(QuestInst quest)
    {
        _questCardViewController.AddCard(quest);
        TryShowFulfilledQuestCard(quest);
    }

    private void TryShowFulfilledQuestCard(QuestInst quest)
    {
        if (!quest.CompletionFulfilled)
            return;
        if (!quest.AutoComplete)
        {
            _questCardViewController.ShowCompleteCard(quest.UniqueID);
            return;
        }
        _questCardViewController.RemoveCardImmediate(quest.UniqueID);
        OnCompleteQuest(quest.UniqueID);
    }

    private void OnCompleteQuest(int questID)
    {
        // Keeps a reward from being paid twice: a second claim finds IsCompleted set by Complete
        // below and returns.
        if (_questInstDictByUniqueID.GetValueOrDefault(questID) is not { IsCompleted: false } quest)
            return;
        quest.Complete();
        EventCollector.UnregistListener(quest.CompletionType, quest.Proceed);
        var receipt = Pay(quest);
        // Counted after Pay has saved. If the game closes in between, RecoverSignals makes up for
        // this count at the next start.
        EventCollector.AddEventCount(EGlobalEventType.CompleteQuest, eventParam: questID);
        Report(quest, receipt);
        Guard.TellAll(OnChangeQuestStatus, quest.CompletionType, questID);
        // The ad follows hunts for a specific enemy, unless the reward is a Stone or a
        // ChapterItem.
        if (
            quest.CompletionType == EGlobalEventType.Kill_SpecificEnemy
            && quest.Reward.Type is not (ERewardType.Stone or ERewardType.ChapterItem)
        )
            App.Coroutine(Co_TriggerIntervalAd());
    }

    /// <summary>It is kept as done, whatever those do who hear of the reward.</summary>
    private AnalyticsHelper.RewardReceipt Pay(QuestInst quest)
    {
        const string DETAIL = "quest";
        var receipt = AnalyticsHelper.RewardReceipt.ForSource(DETAIL, DETAIL, null, null);
        // The completed mark and the reward belong in one save. Were they saved apart, closing the
        // game in between could lose the reward or allow it to be claimed again.
        SaveDataManager.SaveTogether(() =>
        {
            _saveData.CompleteQuest(quest.UniqueID);
            Guard.TellAll(() => RewardManager.Apply(quest.Reward, EEarnLocationType.quest, DETAIL, receipt, showAllyPopup: true));
            _saveData.Save();
        });
        Guard.TellAll(receipt.SendEvent_RewardClaim);
        return receipt;
    }

    private static void Report(QuestInst quest, AnalyticsHelper.RewardReceipt receipt)
    {
        // The final type, param and value are read once and used for both the earning and the
        // completion report, so that the two agree. The OpId of the receipt ties the report to the
        // claim sent in Pay.
        RewardManager.GetFinal(quest.Reward, out var type, out var param, out var value);
        var sender = AnalyticsHelper.ResourcesMeaningful.CreateEarnAnalyticsSender(EEarnLocationType.quest, "quest");
        sender.AddEarnInfo(new RewardInfo(type, param, value));
        sender.Finish();
        SendFunnelHelper.SendTutorialByCompleteQuest(quest.UniqueID);
        AnalyticsHelper.ProgressMeaningful.SendSpecificCaseEvent(AnalyticsHelper.ProgressMeaningful.ESpecificCaseEvent.ClearFirstQuest);
        AnalyticsHelper.QuestMeaningful.SendQuestClearStat(quest.UniqueID);
        AnalyticsHelper.Quest.SendEvent_Complete(
            receipt.OpId,
            quest.UniqueID,
            quest.CompletionType,
            quest.CompletionParam,
            type,
            param,
            value
        );
    }

    private static IEnumerator Co_TriggerIntervalAd()
    {
        yield return CoroutineUtil.WaitForSeconds(INTERVAL_AD_TRIGGER_DELAY_TIME);
        IntervalAdManager.TryTriggerAd(EInterstitialPlacement.QuestInterval, null);
    }

    // ---- popups and cards that wait for their turn

    /// <param name="isGuideForced">Its button leads to the place.</param>
    private bool ReserveQuestPopup(QuestInst quest, bool isGuideForced = false, Action? onHide = null)
    {
        // False means that there is no popup view. True promises no more than that the popup was
        // handed to the scheduler.
        if (_questPopup is not { } popup)
            return false;
        _questPopupTickets.RemoveAll(static ticket => !ticket.IsValid);
        var ticket = GlobalScheduler.Schedule(
            () =>
            {
                // The quest may have been completed while it waited. Then nothing is shown and
                // onHide does not run, so no card is reserved for it either.
                if (quest.IsCompleted)
                    return;
                (popup.Data.QuestInst, popup.Data.WithForcedGuide) = (quest, isGuideForced);
                popup.Show(onHide: onHide);
            },
            () => !popup.IsShowing,
            ESchedulePriority.Low
        );
        if (ticket is not null)
            _questPopupTickets.Add(ticket);
        return true;
    }

    /// <summary>
    /// The state is read when the turn comes, so a quest that has left Activated by then gets no
    /// card.
    /// </summary>
    private void ReserveQuestCard(QuestInst quest) =>
        GlobalScheduler.Schedule(
            () =>
            {
                if (quest.State == EQuestState.Activated)
                    ShowCard(quest);
            },
            isCompleted: null,
            ESchedulePriority.Low
        );

    private void HidePopupIfShowing()
    {
        // Waiting popups are cancelled before the open one is hidden; otherwise the next in line
        // could open as soon as this one closes.
        foreach (var ticket in _questPopupTickets)
            ticket.Cancel();
        _questPopupTickets.Clear();
        if (_questPopup is { IsShowing: true } popup)
            popup.Hide();
    }

    // ---- what the player presses

    private void OnClickPanelDetail(int questID)
    {
        // The guide comes first and the popup is the fallback, for example for a fulfilled quest,
        // which TryShowQuestGuide refuses.
        if (
            _questInstDictByUniqueID.TryGetValue(questID, out var quest)
            && !(QuestHelper.HasGuide(quest.CompletionType) && TryShowQuestGuide(quest, isManual: true))
        )
            ReserveQuestPopup(quest);
    }

    /// <summary>Whoever taps twice sees it once.</summary>
    private void OnClickPanelPopupV2(int questID)
    {
        // A valid ticket of any quest blocks the tap, not just one of the same quest.
        if (!_questPopupTickets.Exists(static ticket => ticket.IsValid) && _questInstDictByUniqueID.TryGetValue(questID, out var quest))
            ReserveQuestPopup(quest);
    }

    private void OnClickPopupDetail(int questID)
    {
        if (_questInstDictByUniqueID.TryGetValue(questID, out var quest))
            TryShowQuestGuide(quest, isManual: true);
    }

    private void OnEnterOwnerNpc(QuestInst quest)
    {
        if (QuestHelper.HasDetail(quest.CompletionType))
            ReserveQuestPopup(quest);
    }

    /// <summary>
    /// Changes the card alone; the quest is neither completed nor paid by this call.
    /// </summary>
    private void DEV_CompleteQuest(int questID) => _questCardViewController.ShowCompleteCard(questID);
}
