/*
 * Walks through the expedition popups by pressing their buttons and takes a picture at each stage.
 * Play starts from a loaded game and follows the teams from leaving to coming home with rewards,
 * while PlayInChapter does it inside a chapter and ends in the cave. Both hand out friends, count
 * the quest and force the button open before the first Press, as the popup is reached through that
 * button. Both then run PlayGuide, which already sends one team off.
 */
using System.Collections;

namespace Tallgrove.Screens;

/// <summary>Friends go on journeys, and come home with presents.</summary>
internal static class ExpeditionShow
{
    private const int QUEST = 6030;

    public static IEnumerator Play(Studio studio)
    {
        yield return Studio.Load();
        GlobalScheduler.SetEnable(true);
        // Three teams leave in Play, the guide's one and the loop's two, and they are picked from
        // these 24 friends. PlayInChapter sends only the guide's team and makes do with 8.
        foreach (var friend in StaticsAlly.GetAll().Take(24))
            AllyManagementManager.TryAddAllyExp(friend.ID, 30, EEarnLocationType.free, null, -1, autoCollect: true, null);
        CurrencyManager.Get(ECurrencyType.Gem, 500, new GetSource(EEarnLocationType.free), isSaveImmediately: false);
        EventCollector.AddEventCount(EGlobalEventType.CompleteQuest, 1, QUEST);
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.Expedition);
        Press<ExpeditionBtnView>("_button");
        yield return PlayGuide(studio);
        yield return studio.Shoot("expeditions-one-away", 60);

        // The first Dispatch comes before anybody is chosen and is there for the refusal in the
        // picture. AutoForm then fills the team, and the second Dispatch sends it.
        for (var i = 0; i < 2; i++)
        {
            Press<ExpeditionMainPopupView>("BTN_Dispatch");
            yield return CoroutineUtil.WaitForSeconds(1);
            Press<ExpeditionFormationPopupView>("Dispatch");
            yield return studio.Shoot($"expeditions-too-weak-{i}", 20);
            Press<ExpeditionFormationPopupView>("AutoForm");
            yield return studio.Shoot($"expeditions-team-{i}", 60);
            Press<ExpeditionFormationPopupView>("Dispatch");
            yield return CoroutineUtil.WaitForSeconds(2);
        }
        yield return studio.Shoot("expeditions-all-away", 30);
        Press<ExpeditionMainPopupView>("BTN_Gem");
        yield return studio.Shoot("expeditions-call-home", 40);
        Press<SimpleChoicePopupView>("BTN_Left");
        yield return studio.Shoot("expeditions-home", 60);
        Press<ExpeditionMainPopupView>("BTN_GetRewards");
        yield return studio.Shoot("expeditions-presents", 90);
        Press<RewardResultView>("BTN_Close");
        yield return CoroutineUtil.WaitForSeconds(1);
        Press<ExpeditionMainPopupView>("BTN_Slot");
        // The position is normalised, so (0, 0) is an end of the list however many slots it holds.
        SceneObject.Find<ExpeditionMainPopupView>()!.GetInChildren<ScrollView>()!.NormalisedPosition = new(0, 0);
        yield return studio.Shoot("expeditions-far", 30);
        PopupManager.HideAllPopup();
    }

    /// <summary>On the main screen, and in the cave, where one sees who is away.</summary>
    public static IEnumerator PlayInChapter(Studio studio)
    {
        yield return ChapterShow.Enter(level: 12);
        foreach (var friend in StaticsAlly.GetAll().Take(8))
            AllyManagementManager.TryAddAllyExp(friend.ID, 30, EEarnLocationType.free, null, -1, autoCollect: true, null);
        EventCollector.AddEventCount(EGlobalEventType.CompleteQuest, 1, QUEST);
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.Expedition);
        yield return ChapterShow.Settle();
        yield return studio.Shoot("expeditions-button", 60);
        Press<ExpeditionBtnView>("_button");
        yield return PlayGuide(studio);
        SceneObject.Find<TabView>()!.Onboarding_CloseButton.OnClick();
        yield return CoroutineUtil.WaitForSeconds(1);
        AllyManagementManager.ShowView();
        yield return studio.Shoot("expeditions-cave", 60);
    }

    /// <summary>
    /// Needs the guide's popup to be open already. Closes it, then clicks through three blinds, and
    /// leaves one team on its way.
    /// </summary>
    private static IEnumerator PlayGuide(Studio studio)
    {
        yield return studio.Shoot("expeditions-guide-0", 60);
        SceneObject.Find<StepTutorialPopupView>()!.DoEvent(StepTutorialPopupView.EEvent.Click_Close);
        for (var step = 1; step <= 3; step++)
        {
            // A missing blind fails this pattern as well as one that isn't ready, so the click
            // below has a blind to work on.
            while (RenewOnboardingManager.Blind is not { IsReady: true })
                yield return null;
            yield return studio.Shoot($"expeditions-guide-{step}", 30);
            RenewOnboardingManager.Blind.SetAsClick();
            yield return CoroutineUtil.WaitForSeconds(1);
            // Only the second click leads to the formation popup, where the team has to be filled
            // and sent by hand. After steps 1 and 3 the next blind is simply awaited.
            if (step != 2)
                continue;
            Press<ExpeditionFormationPopupView>("AutoForm");
            yield return CoroutineUtil.WaitForSeconds(0.5);
            Press<ExpeditionFormationPopupView>("Dispatch");
        }
        yield return CoroutineUtil.WaitForSeconds(3);
    }

    /// <summary>
    /// Compares whole words of the object's name: "BTN_Slot" finds "BTN_Slot (2)" but not
    /// "BTN_SlotLocked". The first match within the view is pressed. If the view or button isn't
    /// there, the show ends here with an exception.
    /// </summary>
    private static void Press<TView>(string button)
        where TView : SceneComponent =>
        SceneObject.Find<TView>()!.Object.GetAllInChildren<Button>().Find(found => found.Name.Split(' ').Contains(button))!.Press();
}
