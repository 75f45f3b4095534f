/*
 * Sends teams of friends on expeditions and checks what they bring, what a return costs and what
 * survives a restart. Open prepares the friends, unlocks the feature and shows the page; SendTeam
 * then goes through the real buttons, while other tests put slots into the save document or call
 * the manager directly. Wait moves the clock and lets the manager settle finished journeys. A slot
 * stays in the document, and its friends stay busy, until its rewards are collected. Again right
 * after a step shows whether that step was saved as a whole.
 */
namespace Tallgrove.Tests.Progress;

/// <summary>Friends who travel, with the game's own places and pages.</summary>
public sealed class ExpeditionTests : GrowthFixture
{
    private const int QUEST = 6030;
    /// <summary>
    /// Fill takes the first six in pairs and others are named by number in the tests, so the order
    /// and the members matter.
    /// </summary>
    private static readonly int[] s_friends = [101, 102, 103, 201, 202, 301, 302];

    private static ExpeditionSaveData Document => SaveDataManager.GetData<ExpeditionSaveData>()!;
    private static ExpeditionManager Manager => ExpeditionManager.Loaded!;
    private static IReadOnlyList<ExpeditionSlotSegment> Teams => Document.Slots;
    private static int Gems => Has(ECurrencyType.Gem);
    private static int Meat => Has(ECurrencyType.Meat);

    /// <summary>With friends strong enough for the first places.</summary>
    private void Open()
    {
        GlobalScheduler.SetEnable(true);
        foreach (var id in s_friends)
        {
            // Gaining experience is what makes the friend owned; the level can be set afterwards.
            AllyManagementManager.TryAddAllyExp(id, 1, EEarnLocationType.free, null, -1, autoCollect: true, null);
            SaveDataManager.GetData<AllyManagementSaveData>()!.GetOrGenerateAllySegment(id).SetLevel(5);
        }
        EventCollector.AddEventCount(EGlobalEventType.CompleteQuest, 1, QUEST);
        // Marks the page as visited, so that the guide for first visitors does not start and block
        // the buttons. The guide's own test sets it back to false.
        Document.SetEnteredPopup(true);
        // Saved here so that tests which restart the game find the friends and the unlocked
        // feature again.
        SaveDataManager.SaveAll();
        OpenPage();
    }

    private void OpenPage()
    {
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.Expedition);
        SceneObject.Find<ExpeditionBtnView>()!.Button!.Press();
        Assert.True(Stage.PlayUntil(static () => SceneObject.Find<ExpeditionMainPopupView>().Exists(), 10));
        Stage.Play(0.5);
    }

    /// <summary>
    /// Waits until the named button is ready and active, as popups need time to open, and fails
    /// with its name if that does not happen. The button is then pressed like any other, and a
    /// short time is played for the page to respond.
    /// </summary>
    private void Press<TView>(string name)
        where TView : SceneComponent
    {
        Assert.True(
            Stage.PlayUntil(() => AutoPlayButtonUtil.FindReady(SceneObject.Find<TView>(), name) is { Object.ActiveInHierarchy: true }, 10),
            $"there is no {name}"
        );
        SceneObject.Find<TView>()!.Object.GetAllInChildren<Button>().Find(button => button.Name == name)!.Press();
        Stage.Play(0.5);
    }

    /// <summary>
    /// Uses the first dispatch button on the page and lets the game choose the team. A second call
    /// sends another team to another place.
    /// </summary>
    private void SendTeam()
    {
        Press<ExpeditionMainPopupView>("BTN_Dispatch");
        Press<ExpeditionFormationPopupView>("AutoForm");
        Press<ExpeditionFormationPopupView>("Dispatch");
        Stage.Play(1);
    }

    /// <summary>
    /// The time played after the skip is needed: rewards are given to a finished team while the
    /// game runs, not by the clock alone.
    /// </summary>
    private void Wait(TimeSpan time)
    {
        Stage.Skip(time);
        Stage.Play(2.5);
    }

    [Fact]
    public void ThePageKeepsItsChapterAndWhereItWasScrolledTo()
    {
        // The player must have reached chapter 2 before the page opens, or there would be no
        // second tab to press.
        User.Stage = StageHelper.GetFirstZoneIdOfChapter(2);
        Open();
        var list = SceneObject.Find<ExpeditionMainPopupView>()!.GetInChildren<ScrollView>()!;
        Assert.Equal((1, 1), (Shown(), list.NormalisedPosition.Y));
        Press<ExpeditionMainPopupView>("ChapterButton_2");
        // The position runs from 1 at the top to 0 at the bottom, so the default value scrolls to
        // the end.
        list.NormalisedPosition = default;
        Assert.Equal(2, Shown());
        PopupManager.HideAllPopup();
        Stage.Play(1);
        OpenPage();
        Assert.Equal((2, 0), (Shown(), list.NormalisedPosition.Y));

        static int Shown() =>
            SceneObject.FindAll<ExpeditionRegionView>().First(static row => row.Object.ActiveInHierarchy).RegionInfo.Chapter;
    }

    [Fact]
    public void ATeamTravelsWhileTheGameIsClosedAndIsPaidOnce()
    {
        Open();
        SendTeam();
        var team = Teams.Single();
        Assert.All(team.AllyIds, static id => Assert.True(ExpeditionManager.IsAllyOnExpedition(id)));
        var (meat, friend) = (Meat, team.AllyIds[0]);

        Again(TimeSpan.FromHours(2));
        Stage.Play(2);
        var rewards = Teams.Single().Rewards;
        // The time is over and the rewards are in the slot, but the friend is still away until
        // somebody collects them.
        Assert.True(rewards.Count > 0 && ExpeditionManager.IsAllyOnExpedition(friend));
        var brought = rewards.First(static reward => reward.Param == (int)ECurrencyType.Meat).Value;
        OpenPage();
        SceneObject.Find<ExpeditionSlotView>()!.BTN_GetRewards.Press();
        // The second press comes before any time is played and must not pay again.
        SceneObject.Find<ExpeditionSlotView>()!.BTN_GetRewards.Press();

        Again(); // at that very moment
        Assert.Equal((meat + brought, 0, false), (Meat, Teams.Count, ExpeditionManager.IsAllyOnExpedition(friend)));
    }

    [Fact]
    public void GemsAreTakenTogetherWithTheReturnOrNotAtAll()
    {
        Open();
        Give(ECurrencyType.Gem, 100);
        SendTeam();
        // The price is read before the press, since it falls with the remaining time and a
        // finished journey costs nothing.
        var (gems, price) = (Gems, new ExpeditionSlotInfo(Teams[0]).GetGemCostForInstantReturn());
        Press<ExpeditionMainPopupView>("BTN_Gem");
        SceneObject.Find<SimpleChoicePopupView>()!.BTN_Left.Press();
        // No time is played between the choice and the restart, so both the payment and the
        // rewards must have been saved within the press itself.
        Again();
        Assert.Equal((gems - price, true), (Gems, Teams[0].Rewards.Count > 0));
    }

    /// <summary>As whoever is killed then finds it, too.</summary>
    [Fact]
    public void AVideoShortensAJourney()
    {
        Open();
        // Nine hours are long enough that the video shortens the journey without ending it, which
        // is why no rewards are expected below. The slot is saved and the game restarted so that
        // the manager takes it from the document.
        Document.AddSlot(new ExpeditionSlotSegment(1, GameClock.Now, GameClock.Now.AddHours(9), [101], 500));
        Document.Save();
        Again();
        var (video, end) = (new LongVideo(), Teams[0].EndTimestamp);
        Phone.Adverts = video;
        OpenPage();
        Press<ExpeditionMainPopupView>("BTN_AD");
        // The video runs until the test calls End, so the test decides what happens in between.
        video.End!(true);
        Stage.Play(1);
        Again();
        Assert.Equal((true, 0), (Teams[0].EndTimestamp < end, Teams[0].Rewards.Count));
    }

    [Fact]
    public void AVideoThatEndsAfterTheJourneyChangesNothing()
    {
        Open();
        var video = new LongVideo();
        Phone.Adverts = video;
        SendTeam();
        var end = Teams[0].EndTimestamp;
        Press<ExpeditionMainPopupView>("BTN_AD");
        video.End!(true);
        Stage.Play(1);
        Assert.True(Teams[0].EndTimestamp < end);

        SendTeam();
        var (seconds, slot) = (Teams[1].AdTimeskipSec, SceneObject.FindAll<ExpeditionSlotView>()[1]);
        // Pressed on the second slot itself, because a search by name over the page would take the
        // first match.
        slot.BTN_AD.Press();
        // Both journeys end while the video is still running. When it does end, the second team's
        // skipped seconds must be as before, both teams must have their rewards, and the loading
        // screen must be gone.
        Wait(TimeSpan.FromHours(2));
        video.End!(true);
        Stage.Play(1);
        Assert.Equal(
            (seconds, 2, false),
            (Teams[1].AdTimeskipSec, Teams.Count(static team => team.Rewards.Count > 0), SimpleLoading.IsVisiblePartsOfScreen)
        );
    }

    /// <summary>The clock is wrong, and put right later.</summary>
    [Fact]
    public void NobodyTravelsLongerThanPlanned()
    {
        Open();
        SendTeam();
        // With the clock 400 days back, the stored end lies more than a year ahead. One hour must
        // still be enough, so the remaining time is limited to the planned length.
        Wait(TimeSpan.FromDays(-400));
        Assert.Empty(Teams[0].Rewards);
        Wait(TimeSpan.FromHours(1));
        Assert.NotEmpty(Teams[0].Rewards);
    }

    /// <summary>Places and friends can leave the tables.</summary>
    [Theory]
    [InlineData(999, false, false)] // a place that is gone: they come home without anything
    [InlineData(999, true, true)] // with what they had already
    [InlineData(0, false, false)] // a damaged record does not keep the slot
    public void WhoIsNowhereComesHome(int region, bool hasRewards, bool isPaid)
    {
        Open();
        // The journey would last until tomorrow, and 77777 is a friend no table knows. Neither may
        // keep the slot or friend 101 busy after the next start.
        var lost = new ExpeditionSlotSegment(region, GameClock.Now, GameClock.Now.AddDays(1), [101, 77777], 1);
        lost.SetRewards(hasRewards ? [new RewardInfo(ERewardType.Currency, (int)ECurrencyType.Meat, 50)] : []);
        Document.AddSlot(lost);
        Document.Save();
        var meat = Meat;
        // The second start shows that the 50 meat is paid once and not again at each start.
        for (var start = 0; start < 2; start++)
        {
            Again();
            Assert.Equal((isPaid ? meat + 50 : meat, 0, false), (Meat, Teams.Count, ExpeditionManager.IsAllyOnExpedition(101)));
        }
        Complaints.None(Stage.Errors);
    }

    /// <summary>The makers name places that this version lacks. Whoever comes home meanwhile waits until they are back.</summary>
    [Fact]
    public void AWrongGroupOfPlacesCostsNobodyHisPresents()
    {
        Open();
        SendTeam();
        Name("2");
        Wait(TimeSpan.FromHours(2));
        Assert.Empty(Teams.Single().Rewards);
        Name("1");
        Stage.Play(3);
        Assert.NotEmpty(Teams.Single().Rewards);

        void Name(string group)
        {
            DataBase.Get<RemoteConfig>(RemoteConfig.AB_EXPEDITION_REGION_GROUP)!.value = group;
            RemoteConfigCacher.Clear();
            ExpeditionManager.Release(); // the program starts again
            // The answer is not needed; the question is asked so that the released manager is
            // loaded again under the new group.
            _ = ExpeditionManager.IsAllyOnExpedition(101);
            Stage.Play(2.5);
        }
    }

    [Fact]
    public void ATeamIsRefusedForTheFirstReason()
    {
        Open();
        var (first, second) = (Manager.RegionInfos[0], Manager.RegionInfos[1]);
        // Puts friend 101 into the player's own team, which makes him unavailable for journeys in
        // the first case.
        SaveDataManager.GetData<AllyManagementSaveData>()!.GetOrGenerateSlotSegment(1).SetIsLocked(false);
        AllyManagementManager.Loaded!.TryEquipAlly(AllyManagementManager.GetAlly(101)!);
        (ExpeditionRegionInfo, int[], EStartExpeditionResult)[] cases =
        [
            (first, [101], EStartExpeditionResult.Failed_InvalidAllyIncluded), // bites in the team
            (first, [999], EStartExpeditionResult.Failed_InvalidAllyIncluded),
            (first, [102, 102], EStartExpeditionResult.Failed_InvalidAllyIncluded),
            (first, [102, 103, 201, 202, 301, 302], EStartExpeditionResult.Failed_InvalidAllyIncluded),
            (first, [0, 0], EStartExpeditionResult.Failed_InsufficientPower),
            (Manager.RegionInfos[^1], [302], EStartExpeditionResult.Failed), // beyond the sea
            (first, [0, 302], EStartExpeditionResult.Success),
            (first, [301], EStartExpeditionResult.Failed_RegionInProgress),
            (second, [302], EStartExpeditionResult.Failed_InvalidAllyIncluded),
        ];
        foreach (var (region, team, expected) in cases)
            Assert.Equal((expected, string.Join(',', team)), (Manager.TryStartExpedition(region, team), string.Join(',', team)));

        // The Success among the cases was trip 1, so the loop makes trips 2 and 3. A fourth is
        // refused on the same day and allowed a day later.
        for (var trip = 2; trip <= 3; trip++)
        {
            Wait(TimeSpan.FromHours(1));
            Assert.True(Manager.TryCompleteExpedition(Manager.SlotInfos[0]));
            Manager.EndSlotActionProcessing();
            Assert.Equal(EStartExpeditionResult.Success, Manager.TryStartExpedition(first, [302]));
        }
        Wait(TimeSpan.FromHours(1));
        Manager.TryCompleteExpedition(Manager.SlotInfos[0]);
        Assert.Equal(EStartExpeditionResult.Failed_DailyLimitReached, Manager.TryStartExpedition(first, [302]));
        Wait(TimeSpan.FromDays(1));
        Assert.Equal(EStartExpeditionResult.Success, Manager.TryStartExpedition(first, [302]));
    }

    /// <summary>
    /// Up to the required power the journey takes the full 3600 seconds. Above it the time falls
    /// evenly, so 1.5 times the power saves a quarter and twice the power saves half; more than
    /// that saves nothing further.
    /// </summary>
    [Theory]
    [InlineData(0.5, 3600)]
    [InlineData(1, 3600)]
    [InlineData(1.5, 2700)]
    [InlineData(2, 1800)]
    [InlineData(9, 1800)]
    public void StrongTeamsAreQuicker(float ratio, float seconds)
    {
        var region = new ExpeditionRegionInfo(StaticsExpeditionRegion.Get(1)!, new ExpeditionRegionSegment(), StageHelper.GetZoneDef(1)!);
        Assert.Equal(
            (seconds, ratio >= 2),
            (
                region.CalculateExpeditionDurationSec(ratio * region.RequiredPower),
                region.IsMaxExpeditionTimeReductionReached(ratio * region.RequiredPower)
            )
        );
    }

    /// <summary>
    /// One gem for each full five minutes, and at least one while any time is left: 59 seconds cost
    /// 1, and 901 seconds cost 3 because the odd second is not rounded up to a fourth.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(59, 1)] // at least one
    [InlineData(900, 3)]
    [InlineData(901, 3)]
    [InlineData(1201, 4)]
    public void AReturnCostsByTheMinute(int seconds, int gems)
    {
        var now = GameClock.Now;
        Assert.Equal(
            gems,
            new ExpeditionSlotInfo(new ExpeditionSlotSegment(1, now, now.AddSeconds(seconds), [], 1)).GetGemCostForInstantReturn()
        );
    }

    /// <summary>
    /// Numbers may come as text and the end as Unix seconds or as an ISO time; 1714555800 is the
    /// same moment as the second row's 09:30 UTC. Rewards with no value or an unknown type are
    /// dropped, so the second record has none left.
    /// </summary>
    [Theory]
    [InlineData("""{"ri":3,"et":"1714555800","ai":[5]}""")] // as earlier versions wrote it
    [InlineData("""{"ri":"3","et":"2024-05-01T09:30:00.0000000Z","ai":["5"],"rw":[{"t":1,"p":1,"v":0},{"t":-4,"p":1,"v":9}]}""")]
    public void RecordsOfAllVersionsAreRead(string json)
    {
        var slot = new ExpeditionSlotSegment(System.Text.Json.Nodes.JsonNode.Parse(json));
        Assert.Equal((3, new DateTime(2024, 5, 1, 9, 30, 0), 0), (slot.RegionKey, slot.EndTimestamp, slot.Rewards.Count));
        Assert.Equal([5], slot.AllyIds);
    }

    /// <summary>The tabs rest while the player is shown around, and work again however it ends.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)] // the upper places are taken, and it must not point below the screen
    public void TheGuideEndsAlsoWhenNobodyCanLeave(bool isFull, bool isFullBefore)
    {
        Open();
        if (isFullBefore)
            Fill();
        // Open has already shown the page as visited. It has to be closed, marked as new and
        // opened again for the guide to begin.
        PopupManager.HideAllPopup();
        Stage.Play(1);
        Document.SetEnteredPopup(false);
        OpenPage();
        Assert.True(Stage.PlayUntil(static () => CommonGuideManager.IsShowingStepTutorialPopup, 5));
        Stage.Play(1);
        SceneObject.Find<StepTutorialPopupView>()!.DoEvent(StepTutorialPopupView.EEvent.Click_Close);
        Assert.True(Stage.PlayUntil(static () => RenewOnboardingManager.Blind!.IsReady, 10));
        Assert.False(CloseButton.IsInteractable);
        // With the first three places taken, the guide has to point at the fourth, and the page
        // must have scrolled so that its whole button lies on the screen.
        var place = SceneObject.FindAll<ExpeditionRegionView>()[isFullBefore ? 3 : 0].DispatchButtonRect.Bounds;
        Assert.InRange(place.Y, 0, Interface.Size.Y - place.Height);
        // Here the places are filled after the guide has begun to point, so the step it asks for
        // can no longer be done.
        if (isFull && !isFullBefore)
            Fill();
        // Called again and again by PlayUntil, and acts as a player would while it checks: it
        // clicks where the guide points and, once the guide is gone, closes the team page. It
        // reports true when the tabs can be used again.
        bool CanClose()
        {
            if (RenewOnboardingManager.Blind is { IsReady: true } blind)
                blind.SetAsClick();
            else if (
                AutoPlayButtonUtil.FindReady(SceneObject.Find<ExpeditionFormationPopupView>(), "Close") is { } close
                && !RenewOnboardingManager.HasUiGuide
            )
                close.Press();
            return CloseButton.IsInteractable;
        }
        Assert.True(Stage.PlayUntil(CanClose, 30), string.Join('\n', Stage.Warnings));
        Assert.False(RenewOnboardingManager.HasUiGuide);
        Complaints.None(Stage.Errors);
    }

    private static Button CloseButton => SceneObject.Find<TabView>()!.GetInChildren<Button>()!;

    /// <summary>
    /// Sends three pairs to the first three places, using each friend once, since a friend who is
    /// away would be refused.
    /// </summary>
    private static void Fill()
    {
        for (var i = 0; i < 3; i++)
            Assert.Equal(
                EStartExpeditionResult.Success,
                Manager.TryStartExpedition(Manager.RegionInfos[i], [s_friends[i * 2], s_friends[i * 2 + 1]])
            );
    }
}
