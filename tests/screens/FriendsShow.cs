/*
 * Shows the friends' cave in three separate shows: a tour with a friend's page and the statue, the
 * guide of the first visit, and the way from the field to the cave and back. Play prepares slots,
 * friends and meat once, and ShowDetail, ShowSelection and ShowStatue then run in that order on
 * the same state, each starting from the view the one before has left. PlayFirstVisit and PlayTeam
 * build their own state and don't rely on Play.
 */
using System.Collections;

namespace Tallgrove.Screens;

/// <summary>The friends' cave, one friend who grows, and their statue.</summary>
internal static class FriendsShow
{
    /// <summary>
    /// The friend whose page is opened and who is levelled up in ShowDetail. Play hands him out
    /// first, as the page needs him to be owned.
    /// </summary>
    private const int NIBS = 103;
    /// <summary>
    /// The guide that Play marks as done before it opens the cave, so that it doesn't get in the
    /// way. PlayFirstVisit leaves it alone, because there the guide is the subject.
    /// </summary>
    private const int FIRST_VISIT = 1006;

    public static IEnumerator Play(Studio studio)
    {
        yield return Studio.Load();
        var document = SaveDataManager.GetData<AllyManagementSaveData>()!;
        // Slots count from 1 here, while the slot list used further down is indexed from 0.
        for (var order = 1; order <= 4; order++)
            document.GetOrGenerateSlotSegment(order).SetIsLocked(false);
        // 603 is left out on purpose of this list: ShowDetail opens that friend's page as the
        // stranger's.
        foreach (var id in (int[])[101, NIBS, 202, 301, 305, 401, 501, 601])
            AllyManagementManager.TryAddAllyExp(id, 30, EEarnLocationType.free, null, -1, autoCollect: true, null);
        CurrencyManager.Get(ECurrencyType.Meat, 5000, new GetSource(EEarnLocationType.free), isSaveImmediately: false);

        EventCollector.AddEventCount(EGlobalEventType.Building_Interaction, 1, 11);
        RenewOnboardingManager.CompleteForced(FIRST_VISIT);
        AllyStatueGradeManager.RefreshData();
        AllyManagementManager.ShowView();
        yield return studio.Shoot("friends-cave", 60);
        Press("BTN_AutoSet");
        yield return studio.Shoot("friends-cave-team", 90);
        // Takes one friend out of the full team again, from the second slot. ShowSelection fills
        // the gap later.
        AllyManagementManager.Loaded!.TryUnequipSlot(AllyManagementManager.GetSlotList()[1]);
        yield return ShowDetail(studio);
        yield return ShowSelection(studio);
        yield return ShowStatue(studio);
    }

    /// <summary>Where the hand points at the first visit.</summary>
    public static IEnumerator PlayFirstVisit(Studio studio)
    {
        yield return Studio.Load();
        GlobalScheduler.SetEnable(true);
        AllyManagementManager.ShowView();
        // Gives the guide up to 3 seconds to begin. If it doesn't, the loop below is skipped and
        // only the last picture is taken.
        yield return CoroutineUtil.WaitForSecondsOrUntil(3, static () => AllyManagementManager.IsOnboardingPlaying);
        // The number goes up only when a picture is taken, so frames spent waiting for the next
        // blind leave no gaps in the names.
        for (var press = 1; AllyManagementManager.IsOnboardingPlaying; )
        {
            yield return null;
            if (RenewOnboardingManager.Blind is not { IsReady: true } blind)
                continue;
            yield return studio.Shoot($"friends-first-{press++}", 25);
            blind.SetAsClick();
            // Lets the clicked blind go before the next look, or the same one might be taken
            // twice.
            yield return CoroutineUtil.WaitForSeconds(0.4);
        }
        yield return studio.Shoot("friends-first-end", 30);
    }

    /// <summary>The way to the cave, and who comes along when one leaves it.</summary>
    public static IEnumerator PlayTeam(Studio studio)
    {
        yield return ChapterShow.Enter(level: 4);
        EventCollector.AddEventCount(EGlobalEventType.Build, 1, 13);
        yield return CoroutineUtil.WaitForSeconds(4);
        // Clears away the announcement that would otherwise cover the new button in the picture.
        yield return Tap(studio);
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot("team-button", 1);
        CurrencyManager.Get(ECurrencyType.Meat, 5000, new GetSource(EEarnLocationType.free), isSaveImmediately: false);
        foreach (var id in (int[])[NIBS, 202, 401])
            AllyManagementManager.TryAddAllyExp(id, 30, EEarnLocationType.free, null, -1, autoCollect: true, null);
        SceneObject.Find<BottomUIView>()!.GetButtonRectTransform(EIngameButtonType.Cave)!.Object.GetAllInChildren<Button>()[0].Press();
        yield return CoroutineUtil.WaitForSeconds(1);
        // Can be fetched only now, since the popup comes with the cave that the button has just
        // opened.
        var popup = AllyManagementManager.Loaded!.ViewController.MainPopup!;
        // Clicks the first two slots. One that is still locked afterwards has brought up a
        // question, which is answered with the left button; an open one needs nothing more.
        foreach (var slot in AllyManagementManager.GetSlotList().Take(2))
        {
            popup.Onboarding_SlotView(slot)!.OnClick();
            yield return CoroutineUtil.WaitForSeconds(0.5);
            if (slot.IsLocked)
            {
                yield return studio.Shoot("team-bed", 1);
                SceneObject.Find<SimpleChoicePopupView>()!.BTN_Left.Press();
                yield return CoroutineUtil.WaitForSeconds(0.6);
            }
        }
        yield return studio.Shoot("team-new-bed", 1);
        Press("BTN_AutoSet");
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("team-cave", 1);
        SceneObject.Find<TabView>()!.Onboarding_CloseButton.OnClick();
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return Tap(studio);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("team-field", 1);
        var stick = StageHelper.GetPlayer()!.CreateJoypadInputContext();
        stick.BeginControl();
        for (var i = 1; i <= 3; i++)
        {
            // Each round hunts for 1.5 seconds from its own start, so the picture before it takes
            // nothing away from it. The player is looked up and steered anew in each frame.
            for (var end = Time.Now + 1.5; Time.Now < end; )
            {
                ChapterShow.Hunt(StageHelper.GetPlayer()!, stick);
                yield return null;
            }
            yield return studio.Shoot($"team-hunt-{i}", 1);
        }
    }

    /// <summary>Whatever is announced has been seen.</summary>
    private static IEnumerator Tap(Studio studio)
    {
        // A short touch in the middle of the screen. The pause keeps press and release in
        // different frames, so that the game sees the thumb down.
        studio.Hand.Move(Interface.Size / 2);
        studio.Hand.Press();
        yield return CoroutineUtil.WaitForSeconds(0.1);
        studio.Hand.Release();
    }

    private static IEnumerator ShowDetail(Studio studio)
    {
        var nibs = AllyManagementManager.GetAlly(NIBS)!;
        AllyManagementManager.Loaded!.ViewController.ShowAllyDetailPopup(nibs, -1, isInfoOnly: false);
        yield return studio.Shoot("friends-detail", 70);
        var upgrade = SceneObject.Find<AllyUpgradeButton>()!.Button;
        // Four upgrades, with time for each to take effect. The close pictures that follow catch
        // what the last one sets off.
        for (var i = 0; i < 4; i++)
        {
            upgrade.Press();
            yield return CoroutineUtil.WaitForSeconds(0.3);
        }
        for (var i = 1; i <= 4; i++)
            yield return studio.Shoot($"friends-level-up-{i}", 3);
        yield return studio.Shoot("friends-grown", 120);
        // Calls the icon's handler directly instead of pressing it. The handler wants a button as
        // its argument, and the upgrade button is at hand.
        SceneObject.Find<SkillIcon>()!.OnButtonEvent(upgrade);
        yield return studio.Shoot("friends-trick", 15);
        SceneObject.Find<AllyDetailPopupView>()!.OnClickClose();
        yield return CoroutineUtil.WaitForSeconds(0.5);
        // This friend was never handed out, so his page shows how one looks who isn't owned. The
        // page before is closed first, and gets half a second to go.
        AllyManagementManager.Loaded!.ViewController.ShowAllyDetailPopup(AllyManagementManager.GetAlly(603)!, -1, isInfoOnly: false);
        yield return studio.Shoot("friends-stranger", 70);
        SceneObject.Find<AllyDetailPopupView>()!.OnClickClose();
        yield return CoroutineUtil.WaitForSeconds(0.5);
    }

    private static IEnumerator ShowSelection(Studio studio)
    {
        // The team must be full again, so that equipping one more friend asks for a slot to give
        // up. The click on the first slot then answers that and makes the swap.
        Press("BTN_AutoSet");
        AllyManagementManager.Loaded!.ViewController.ShowAllyDetailPopup(AllyManagementManager.GetAlly(101)!, -1, isInfoOnly: false);
        yield return CoroutineUtil.WaitForSeconds(1);
        SceneObject.Find<AllyEquipButton>()!.Onboarding_Button.OnClick();
        yield return studio.Shoot("friends-full", 60);
        AllyManagementManager.Loaded.ViewController.MainPopup!.Onboarding_SlotView(AllyManagementManager.GetSlotList()[0])!.OnClick();
        yield return studio.Shoot("friends-swapped", 60);
        SceneObject.Find<TabView>()!.Onboarding_CloseButton.OnClick();
        yield return CoroutineUtil.WaitForSeconds(1);
    }

    private static IEnumerator ShowStatue(Studio studio)
    {
        // The statue's guide is to run here, so the scheduler is switched on first, as in
        // PlayFirstVisit. The cave was closed at the end of ShowSelection.
        GlobalScheduler.SetEnable(true);
        AllyStatueGradeManager.ShowStatueView();
        yield return studio.Shoot("friends-statue-guide-1", 60);
        Press("BTN_OnboardingComplete_1");
        yield return studio.Shoot("friends-statue-guide-2", 20);
        Press("BTN_OnboardingComplete_2");
        yield return studio.Shoot("friends-statue", 10);
        SceneObject.Find<TabView>()!.Onboarding_CloseButton.OnClick();
        yield return CoroutineUtil.WaitForSeconds(1);
        // Raises the same eight friends that Play handed out, straight in the saved data. The
        // single point of experience after it goes through the manager, and only then is the
        // statue opened again.
        foreach (var id in (int[])[101, NIBS, 202, 301, 305, 401, 501, 601])
            SaveDataManager.GetData<AllyManagementSaveData>()!.GetOrGenerateAllySegment(id).SetLevel(12);
        AllyManagementManager.TryAddAllyExp(NIBS, 1, EEarnLocationType.free, null, -1, autoCollect: true, null);
        AllyStatueGradeManager.ShowStatueView();
        yield return studio.Shoot("friends-statue-waiting", 30);
        Press("BTN_TierUp");
        yield return studio.Shoot("friends-statue-tier", 25);
    }

    /// <summary>
    /// Takes the first button in the scene with exactly this name. If there is none, the show stops
    /// here with an exception, so the view has to be open before the call.
    /// </summary>
    private static void Press(string name) => SceneObject.FindAll<Button>().Find(button => button.Name == name)!.Press();
}
