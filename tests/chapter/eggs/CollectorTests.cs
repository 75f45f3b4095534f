/*
 * Checks how the egg collector is lent, hired for a video and bought, and what he does with eggs
 * and hatchers. Most tests set a user level, clear the queue with PlayFilms, and then bring him in
 * through the onboarding, through Lend or through his page and a TrialStore. His time is measured
 * in OpenFieldEgg events, which the tests add themselves instead of opening eggs. Again starts the
 * game anew to see what was kept.
 */
using Tallgrove.Tests.Commerce;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Eggs;

public sealed class CollectorTests : ChapterFixture
{
    /// <summary>
    /// False as well while there is no popup instance.
    /// </summary>
    private static bool IsOffered => EggCollectorPopup.Instance is { IsShowing: true };

    /// <summary>
    /// Taps through whatever is queued until his offer shows or nothing is left, so callers must
    /// check IsOffered to know which. The first second gives new entries time to appear, or an
    /// empty queue could end the wait at once.
    /// </summary>
    private void PlayFilms()
    {
        Stage.Play(1);
        static bool SeesOfferOrNothing()
        {
            // No tap while the offer is open, as it could close what the caller wants to see.
            if (!IsOffered)
                Taps.GoOn();
            return IsOffered || !GlobalScheduler.HasSchedule && !ZoneManager.IsNameShown;
        }
        Assert.True(Stage.PlayUntil(SeesOfferOrNothing, 60));
        Assert.False(MainScreen.IsHidden);
    }

    [Fact]
    public void HeIsLentForThreeEggsAndThenOfferedOnce()
    {
        UserManager.DEV_SetLevel(8); // before, a travel pack would come first
        PlayFilms();
        EggCollectManager.StartOnboardingFromPopup();
        for (var egg = 1; egg <= 3; egg++)
        {
            PlayFilms();
            // Checked before each egg is counted, so he must still be there, without an offer,
            // after two. Only the third brings the offer.
            Assert.True(EggCollectManager.IsEggCollectorActiveInField(1) && !IsOffered);
            EventCollector.AddEventCount(EGlobalEventType.OpenFieldEgg);
        }
        PlayFilms();
        Assert.True(IsOffered);
        Stage.Play(1);

        Again();
        PlayFilms();
        // After the restart he is neither offered again nor still at work.
        Assert.Equal((false, false), (IsOffered, EggCollectManager.IsEggCollectorActiveInField(1)));
        Complaints.None(Stage.Errors);
    }

    /// <summary>Else his quest is there before him, and whoever closes the game meanwhile never sees him come.</summary>
    [Fact]
    public void HisSellerHasComeOnlyWhenHeWasSeen()
    {
        UserManager.DEV_SetLevel(6);
        UserManager.Cheat_ExpUp(0.1f);
        // Reaching the level must not count as his introduction; only the films played next may
        // add it, and exactly once.
        Assert.False(EventCollector.HasEventCount(EGlobalEventType.EggCollector_Intro));
        PlayFilms();
        Assert.Equal(1, EventCollector.GetEventCount(EGlobalEventType.EggCollector_Intro));
    }

    [Fact]
    public void ForAVideoHeStaysForThreeEggs()
    {
        var trial = Lend();
        for (var egg = 1; egg <= 3; egg++)
        {
            Assert.True(trial.IsInProgress(1), "he has gone before his time");
            EventCollector.AddEventCount(EGlobalEventType.OpenFieldEgg);
        }
        // The third egg ends the trial at once, before a frame is played.
        Assert.False(trial.IsInProgress(1));
        PlayFilms();
        Complaints.None(Stage.Errors);
    }

    /// <summary>He leaves no house free for those of the player.</summary>
    [Fact]
    public void WhatHeFetchesCountsForWhoeverIsAskedToPickEggsUp()
    {
        Lend();
        // Nobody moves the player here, so the pickup has to come from the collector's own work.
        Assert.True(Stage.PlayUntil(static () => EventCollector.HasEventCount(EGlobalEventType.FieldEgg_PickUp), 180));
    }

    /// <summary>Else the video seems not to have counted.</summary>
    [Fact]
    public void WhileHeWorksForAVideoHisPageSaysForHowManyEggs()
    {
        var trial = Lend();
        EggCollectorPopup.ShowForced(skipAnim: true);
        Stage.Play(0.5);
        var page = SceneObject.Find<EggCollectorPopupView>()!;
        Assert.Equal((true, "At work\nEggs left: 3"), (page.BTN_RV_InActive.Object.ActiveInHierarchy, page.TMP_Collecting.Text));
        EventCollector.AddEventCount(EGlobalEventType.OpenFieldEgg);
        // No frame is played after the event, so the open page must change its text as the egg is
        // counted.
        Assert.Equal("At work\nEggs left: 2", page.TMP_Collecting.Text);
    }

    /// <summary>Else the player is called before it is ready.</summary>
    [Fact]
    public void WhenHisTimeIsOverAnEggIsAnnouncedLater()
    {
        var trial = Lend();
        var hatcher = EggHatcherManager.GetEggHatchers().First(static hatcher => !hatcher.HasEgg);
        hatcher.ReceiveEgg(MakeEgg(EEggType.Silver));
        // Lets the egg settle in the hatcher before the collector's time runs out.
        Stage.Play(3);
        for (var egg = 1; egg <= 3; egg++)
            EventCollector.AddEventCount(EGlobalEventType.OpenFieldEgg);
        Assert.False(trial.IsInProgress(1));
        PlayFilms();

        var left = EggHatcherManager.GetDataInsts().Single(inst => inst.ID == hatcher.ID).GetRemainSeconds();
        // The earliest message is compared, so one that comes too soon fails even if a right one
        // follows. With 600 seconds left, it must be due in 599 to 601.
        var note = MobileNotificationRegister.notificationMessageList.MinBy(static note => note.tm);
        Assert.Equal(left, (note.tm - DateTimeHelper.Now).TotalSeconds, tolerance: 1);
        Complaints.None(Stage.Errors);
    }

    /// <summary>
    /// Hires him for three eggs in field 1 and returns the controller that tracks the trial. The
    /// onboarding is finished by force, so he is not already there as a loan.
    /// </summary>
    private EggCollectRVController Lend()
    {
        UserManager.DEV_SetLevel(8);
        PlayFilms();
        SaveDataManager.GetData<EggCollectSaveData>()!.Onboarding.FinishOnboarding();
        var video = new LongVideo();
        // Must be in place before the request, which starts the video on it.
        Phone.Adverts = video;
        var (trial, isBegun) = (EggCollectManager.GetRVController()!, false);
        trial.RequestRewardedTrial(1, 3, ERewardedPlacement.EggCollectorRV, begun => isBegun = begun);
        // The test ends the video itself and reports it as watched. End must be set by now, so the
        // request has to start the video at once.
        video.End!(true);
        Assert.True(Stage.PlayUntil(() => isBegun, 60), "no video");
        PlayFilms();
        return trial;
    }

    [Fact]
    public void WhoeverBuysHimKeepsHim()
    {
        var store = new TrialStore();
        Phone.Purchases = store;
        UserManager.DEV_SetLevel(6);
        PlayFilms();
        SaveDataManager.GetData<EggCollectSaveData>()!.Onboarding.FinishOnboarding();
        EggCollectorPopup.ShowForced(skipAnim: true);
        Stage.Play(0.5);
        SceneObject.Find<EggCollectorPopupView>()!.BTN_Buy.Press();
        // Completes the purchase that the press has begun, so it must come after it.
        store.Pay();
        PlayFilms();
        // The purchase on the first shore covers only the first chapter.
        Assert.Equal((true, false), (EggCollectManager.IsEggCollectorActiveInField(1), EggCollectManager.IsEggCollectorActiveInField(2)));

        Again();
        PlayFilms();
        Assert.Equal((true, false), (EggCollectManager.IsEggCollectorActiveInField(1), IsOffered));
        Complaints.None(Stage.Errors);
    }

    /// <summary>Nobody pays twice for the first chapter.</summary>
    [Theory]
    [InlineData(false, "Chapter 1 + 2 for good")]
    [InlineData(true, "Chapter 2 for good")]
    public void OnTheSecondShoreHisButtonNamesTheChaptersThatHeIsSoldFor(bool isBoughtOnTheFirst, string term)
    {
        var store = new TrialStore();
        Phone.Purchases = store;
        UserManager.DEV_SetLevel(6);
        PlayFilms();
        SaveDataManager.GetData<EggCollectSaveData>()!.Onboarding.FinishOnboarding();
        if (isBoughtOnTheFirst)
            Buy("Chapter 1 for good");
        SceneSelector.ChangeScene(SceneSelector.EScene.Chapter2);
        // The new scene counts as reached only when chapter 2 runs, the main screen is back and
        // the queue is empty.
        Settle(static () =>
            Chapter.CurrentChapter == 2
            && GameManager.CurrentStateKey == GameManagerStateType.InGame
            && !MainScreen.IsHidden
            && !GlobalScheduler.HasSchedule
        );
        Buy(term);
        // Both cases end with both chapters: either they are bought together here, or the second
        // is added to the first.
        Assert.Equal((true, true), (EggCollectManager.IsEggCollectorActiveInField(1), EggCollectManager.IsEggCollectorActiveInField(2)));

        void Buy(string term)
        {
            EggCollectorPopup.ShowForced(skipAnim: true);
            Stage.Play(0.5);
            var page = SceneObject.Find<EggCollectorPopupView>()!;
            // The text is checked before paying, so a wrong offer fails before anything is bought.
            Assert.Equal(term, page.TMP_Term.Text);
            page.BTN_Buy.Press();
            store.Pay();
            PlayFilms();
        }
    }

    [Fact]
    public void WhoeverLeavesDuringHisFilmIsFreeInTheOtherChapter()
    {
        UserManager.DEV_SetLevel(6);
        PlayFilms();
        EggCollectManager.StartOnboardingFromPopup();
        // The scene is changed while the film still hides the main screen. The wait below then
        // proves that this hiding does not last into chapter 2.
        Assert.True(Stage.PlayUntil(static () => MainScreen.IsHidden, 10));
        Stage.Play(1);
        SceneSelector.ChangeScene(SceneSelector.EScene.Chapter2);
        Settle(static () =>
            Chapter.CurrentChapter == 2
            && GameManager.CurrentStateKey == GameManagerStateType.InGame
            && !MainScreen.IsHidden
            && !GlobalScheduler.HasSchedule
        );
        Complaints.None(Stage.Errors);
    }

    /// <summary>Else the player would stand there with an egg in his arms until that one has hatched.</summary>
    [Fact]
    public void WhenHisTimeIsOverHeLeavesThePlaceThatThePlayerHasChosen()
    {
        UserManager.DEV_SetLevel(6);
        PlayFilms();
        EggCollectManager.StartOnboardingFromPopup();
        PlayFilms();
        var hatcher = EggHatcherManager.GetEggHatchers().Single(static hatcher => hatcher.ID == 101);
        var collector = SceneObject.Find<EggCollector>()!;
        // Waits until an egg hangs below the collector in the hierarchy, which means that he is
        // carrying one.
        Assert.True(
            Stage.PlayUntil(
                static () => SceneObject.FindAll<Egg>().Exists(static egg => egg.Object.GetInParents<EggCollector>().Exists()),
                60
            )
        );
        hatcher.ReceiveEgg(MakeEgg()); // the player was quicker
        Stage.Play(1);
        // Switched off so that he cannot put his egg into the hatcher when it becomes free below.
        collector.Enabled = false; // as while a film is on
        hatcher.SkipTimerAndHatch();
        Walk(hatcher.CareTransform.Position);
        Settle(() => !hatcher.HasEgg);

        Assert.True(Player.TryCarryEgg(MakeEgg()));
        collector.StopCollectingForHide();
        // The player has an egg in his arms and needs the place, so the collector must not drop
        // his own there when he stops.
        Assert.False(hatcher.HasEgg);
        Complaints.None(Stage.Errors);
    }
}
