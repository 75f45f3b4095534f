/*
 * Walks through the friends' cave and the tag screen as a player would, mostly on the first visit
 * when a guide leads the way. A test opens a view, lets `Stage` play until the guide's `Blind` is
 * ready, presses what it points at and then looks at the friend, the views and the guide. Other
 * tests close the guide's step beforehand with `CompleteForced`, or change the saves and start
 * over with `Again`, to see when nobody is led. The guide tests switch `GlobalScheduler` on before
 * they open the view.
 */
using Corvane.Core;
using Tallgrove.Tests.Game;
using Tallgrove.Tests.Progress;

namespace Tallgrove.Tests.Allies;

/// <summary>The friends' screens, and the first visits to them.</summary>
public sealed class CaveWalkTests : GrowthFixture
{
    /// <summary>
    /// The step whose completion ends the lesson in the cave; the tests ask for it to learn whether
    /// the player has been through.
    /// </summary>
    private const int STEP = 1006;

    /// <summary>
    /// A player who presses only where the hand points has a friend in a bed, grown by a level, and is back in the field.
    /// </summary>
    [Fact]
    public void TheFirstFriendIsShownToItsBed()
    {
        GlobalScheduler.SetEnable(true);
        AllyManagementManager.ShowView();
        Assert.True(Stage.PlayUntil(static () => RenewOnboardingManager.Blind is { IsReady: true }, 10));
        Assert.False(Preferences.Has("analytics_unlock_friend1"));
        // `PlayUntil` calls this again and again, so the question also does the pressing: when the
        // guide is ready it is pressed, and then the step is asked for.
        static bool HasLearned()
        {
            if (RenewOnboardingManager.Blind is { IsReady: true } blind)
                blind.SetAsClick();
            return RenewOnboardingManager.IsComplete(STEP);
        }
        // If the minute passes without the step being done, the game's warnings are shown as the
        // reason.
        Assert.True(Stage.PlayUntil(HasLearned, 60), string.Join('\n', Stage.Warnings));
        Stage.Play(1);
        var friend = AllyManagementManager.GetAlly(DefineHelper.GetDefineInt(StaticDefine.TUT_ALLY_ID))!;
        // In this order: the friend is in a bed, has grown from level 1 to 2, the cave is closed
        // and no guide is left on the screen.
        Assert.Equal(
            (true, 2, false, false),
            (friend.IsEquipped, friend.Level, AllyManagementManager.IsVisibleView, RenewOnboardingManager.HasUiGuide)
        );
        Assert.True(Preferences.Has("analytics_unlock_friend1"));
        Complaints.None(Stage.Errors);
    }

    /// <summary>Also when the friend sleeps in no bed any more.</summary>
    [Theory]
    [InlineData("""{"dict":[ {"id":"15", "is_cmpt":"true"}, {"id":"18", "is_cmpt":"true"} ]}""", false)]
    [InlineData("""{"dict":[{"id":15,"is_cmpt":true},{"id":16,"is_cmpt":true}]}""", true)]
    [InlineData("", true)]
    public void WhoeverHasGrownHisFirstFriendIsNotLedAgain(string saved, bool isLed)
    {
        // The file has to be written before the game reads its saves, hence `early`.
        Again(early: () => FileSaveUtil.Save("AllyOnboarding", saved));
        Assert.Equal(!isLed, RenewOnboardingManager.IsComplete(STEP));
        GlobalScheduler.SetEnable(true);
        AllyManagementManager.ShowView();
        Stage.Play(2);
        Assert.Equal(isLed, RenewOnboardingManager.HasUiGuide);
        // Asked once more after the release, the older manager must give the same answer as the
        // step did.
        AllyOnboardingManager.Release();
        Assert.Equal(!isLed, AllyOnboardingManager.IsComplete(EOnboardingType.Ally_End));
    }

    [Fact]
    public void NobodyIsLedToAFriendWhoIsAway()
    {
        SendAway(DefineHelper.GetDefineInt(StaticDefine.TUT_ALLY_ID));
        GlobalScheduler.SetEnable(true);
        AllyManagementManager.ShowView();
        Stage.Play(2);
        Assert.False(RenewOnboardingManager.HasUiGuide);
    }

    /// <summary>
    /// The journey takes nine hours, so the friend stays away for the whole test. It is saved and
    /// the game started over, so that it is met as something loaded. Whatever a test sets up in the
    /// running game has to come after this.
    /// </summary>
    private void SendAway(int friend)
    {
        var journeys = SaveDataManager.GetData<ExpeditionSaveData>()!;
        journeys.SetActive(true);
        journeys.AddSlot(new ExpeditionSlotSegment(1, GameClock.Now, GameClock.Now.AddHours(9), [friend], 500));
        SaveDataManager.SaveAll();
        Again();
    }

    /// <summary>Nobody sits before a page that does not answer.</summary>
    [Fact]
    public void WhoeverLosesSightOfWhatHeIsShownIsFree()
    {
        GlobalScheduler.SetEnable(true);
        AllyManagementManager.ShowView();
        Assert.True(Stage.PlayUntil(static () => RenewOnboardingManager.Blind is { IsReady: true }, 10));
        // Takes away the very thing that the guide points at; within a second the guide must let
        // go of the screen.
        RenewOnboardingManager.Blind!.Target!.Object.SetActive(false);
        Stage.Play(1);
        Assert.False(RenewOnboardingManager.HasUiGuide);
    }

    [Fact]
    public void WhoeverSpendsThePresentForHisFirstBedElsewhereEarnsTheNextOne()
    {
        var price = AllyManagementManager.GetSlotList()[0].UnlockPrice;
        (bool, int) Visit()
        {
            // Empties the purse first, so what is counted at the end was given during this visit.
            CurrencyManager.DEV_ResetAllCurrency();
            AllyManagementManager.ShowView();
            Stage.Play(2);
            var isLed = RenewOnboardingManager.HasUiGuide;
            Taps.Refuse(Stage);
            SceneObject.Find<TabView>()!.Onboarding_CloseButton.OnClick();
            Stage.Play(2);
            return (isLed, Has(ECurrencyType.Meat));
        }
        // The first visit leads the player and gives the price of the bed. The second does
        // neither, although the bed is still not bought.
        Assert.Equal((true, price), Visit());
        Assert.Equal((false, 0), Visit());
    }

    /// <summary>The cave was left while a friend waited for a bed.</summary>
    [Fact]
    public void TheFriendsAreSeenWhenTheCaveOpensAgain()
    {
        // Otherwise the guide would step in and cover the cave.
        RenewOnboardingManager.CompleteForced(STEP);
        SaveDataManager.GetData<AllyManagementSaveData>()!.GetOrGenerateSlotSegment(1).SetIsLocked(false);
        foreach (var id in (int[])[101, 103])
            AllyManagementManager.TryAddAllyExp(id, 30, EEarnLocationType.free, null, -1, autoCollect: true, receipt: null);
        // One bed is open and 101 takes it, so there is none for 103. The failure handled below
        // leaves the cave waiting for the player to choose a bed.
        AllyManagementManager.Loaded!.TryEquipAlly(AllyManagementManager.GetAlly(101)!);
        AllyManagementManager.ShowView();
        Stage.Play(2);
        Assert.True(
            AllyManagementManager.Loaded.ViewController.MainPopup!.TryHandleEquipFailure(AllyManagementManager.GetAlly(103)!, false)
        );
        Stage.Play(1);
        SceneObject.Find<AllyCaveSlotTouchView>()!.Object.GetInChildren<Button>()!.Press(); // only to look at him
        Stage.Play(2);
        var page = AllyManagementManager.Loaded.ViewController.DetailPopup!;
        // The press opens the page of the friend in the bed and does not give his place to the one
        // who waits.
        Assert.Equal((true, true), (page.IsShowing, AllyManagementManager.GetAlly(101)!.IsEquipped));
        page.Hide(skipAnim: true);
        SceneObject.Find<TabView>()!.Onboarding_CloseButton.OnClick();
        Stage.Play(2);
        AllyManagementManager.ShowView();
        Stage.Play(2);
        var friends = SceneObject.Find<AllyManagementCollectionScrollView>()!;
        // Being active is not enough: the list was faded out while a bed was chosen, and must be
        // fully visible again.
        Assert.Equal((true, 1f), (friends.Object.ActiveInHierarchy, friends.ANI_Animation.Object.Get<CanvasGroup>()!.Alpha));
    }

    /// <summary>Hatched in the shop, which opens above the cave.</summary>
    [Fact]
    public void WhoeverJoinsWhileTheCaveIsOpenIsSeenThere()
    {
        RenewOnboardingManager.CompleteForced(STEP);
        AllyManagementManager.ShowView();
        Stage.Play(2);
        AllyManagementManager.TryAddAllyExp(103, 1, EEarnLocationType.egg, null, -1, autoCollect: true, receipt: null);
        // The count of friends has to change on the open page, without the cave being opened
        // again.
        Assert.Contains(
            SceneObject.Find<AllyManagementCollectionScrollView>()!.Object.GetAllInChildren<Label>(),
            static label => label.Text == $"1/{AllyManagementManager.GetAllies()!.Count}"
        );
    }

    /// <summary>The first time that the player wants to be somebody else. Nobody is made to choose a friend who is away.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheFirstVisitToTheTagEndsWithAChoice(bool isAway)
    {
        var friend = DefineHelper.GetDefineInt(StaticDefine.TUT_ALLY_ID);
        // Sending the friend away starts the game over, so it comes before the scheduler and the
        // tag are set up.
        if (isAway)
            SendAway(friend);
        GlobalScheduler.SetEnable(true);
        AllyTagManager.SetupAllyTag(static _ => { }, static () => { }, static (_, _) => { });
        AllyTagManager.ShowView();
        // Two kinds of guide take turns here, one that points and one that is a page of text. One
        // call answers at most one of them and then asks for the last step.
        static bool HasLearned()
        {
            if (RenewOnboardingManager.Blind is { IsReady: true } blind)
                blind.SetAsClick();
            else if (CommonGuideManager.IsShowingStepTutorialPopup)
                Taps.GoOn();
            return RenewOnboardingManager.IsComplete(2003);
        }
        Assert.True(Stage.PlayUntil(HasLearned, 5), string.Join('\n', Stage.Warnings));
        // The lesson ends in both cases, but a friend who is away has not been made ready for the
        // tag.
        Assert.Equal(!isAway, AllyTagManager.IsTagReadyAlly(friend));
        Complaints.None(Stage.Errors);
    }
}
