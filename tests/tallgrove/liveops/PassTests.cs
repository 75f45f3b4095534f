/*
 * Plays permanent and limited passes through the running game: levels, quests and spent currency
 * move a pass forward, presents are taken or bought, and pages, tabs and buttons follow. Battle
 * and Pass look the pass up in PassManager on each read, so a test goes on with the current object
 * after Again. Tests of saving act, call Again and then compare balances or stages. Tests of pages
 * call ShowPass and let Stage.Play run before they look.
 */
using Tallgrove.Tests.Commerce;

namespace Tallgrove.Tests.LiveOps;

public sealed class PassTests() : GameFixture(Load)
{
    private const int Amber = (int)ECurrencyType.Amber;

    private static PassBase Battle => Pass(EPassType.Battle);
    private static int Gems => CurrencyManager.GetCurrencyAmount(ECurrencyType.Gem);

    private static PassBase Pass(EPassType type) => PassManager.GetPass(EPassCategory.Permanent, type)!;

    /// <summary>
    /// Reports the quest that the pass waits for as complete. The pass must be a LaterPass, or the
    /// cast throws.
    /// </summary>
    private static void Unlock(EPassType type) =>
        EventCollector.AddEventCount(EGlobalEventType.CompleteQuest, eventParam: ((LaterPass)Pass(type)).UnlockQuestID);

    /// <summary>
    /// Gathers the offending stages, so that a failure names them. The order of the conditions
    /// matters: First runs just when one paid row was counted, so it cannot throw on a stage
    /// without one.
    /// </summary>
    [Fact]
    public void EachStageHoldsOneFreeAndOnePaidPresentAndEachStepIsSold() =>
        Assert.Empty(
            from @group in StaticsPass.GetAllGroups()
            from level in @group.GroupBy(static def => (def.Step, def.UnlockLevel))
            where
                level.Count(static def => !def.Paid) != 1
                || level.Count(static def => def.Paid) != 1
                || ShopManager.GetProduct(level.First(static def => def.Paid).ProductId) is null
            select $"{@group.PassTypeEnum}, step {level.Key.Step}, stage {level.Key.UnlockLevel}"
        );

    [Fact]
    public void APresentIsPaidOnceWheneverTheGameIsKilled()
    {
        UserManager.DEV_SetLevel(7);
        Assert.True(Battle.HasRedDot);
        Assert.Equal(0, Battle.FindCurrentStep());
        var told = Analytics.Recorder.Hear();
        Assert.Equal(3, Battle.OnReceiveRewards(Battle.Steps[0]).Count);
        Assert.Equal(
            ["resource action=earn location=pass detail=level_pass_free"],
            told.LinesOf("resource", "action", "location", "detail")
        );
        var amber = CurrencyManager.GetCurrencyAmount(ECurrencyType.Amber);
        Assert.True(amber > 0);

        Again();
        Assert.Equal(amber, CurrencyManager.GetCurrencyAmount(ECurrencyType.Amber));
        // The level is set anew after the restart, so the missing red dot comes from the presents
        // already taken and not from a low level.
        UserManager.DEV_SetLevel(7);
        Assert.False(Battle.HasRedDot);
        Assert.Empty(Battle.OnReceiveRewards(Battle.Steps[0]));
        // Level 16 reaches the second step, index 1, which has presents of its own to take.
        UserManager.DEV_SetLevel(16);
        Assert.Equal((true, 1), (Battle.HasRedDot, Battle.FindCurrentStep()));
    }

    [Fact]
    public void ABoughtStepOpensItsSecondRowForGood()
    {
        var store = new TrialStore();
        Phone.Purchases = store;
        UserManager.DEV_SetLevel(20);
        var told = false;
        PassBase.OnTryBuyProduct(Battle.Steps[1], isBought => told = isBought);
        store.Pay();
        // Steps are sold one by one: buying index 1 leaves index 0 unbought.
        Assert.Equal((true, false, true), (told, Battle.HasPurchased(0), Battle.HasPurchased(1)));

        Again();
        UserManager.DEV_SetLevel(20);
        Assert.True(Battle.Steps[1].Purchased);
        // Adds up the paid gems up to stage 20. The sum is compared with the whole balance, so it
        // holds just as long as nothing else hands out gems.
        var gems = Battle
            .Steps[1]
            .Data.Where(static row => row.Stage <= 20 && row.Item2.Reward.Param == (int)ECurrencyType.Gem)
            .Sum(static row => row.Item2.Reward.Value);
        Battle.OnReceiveRewards(Battle.Steps[1]);
        Assert.Equal(gems, Gems);
    }

    [Fact]
    public void AmberCountsOnceThePassIsOpenAndGemsBuyTheRestOfTheWay()
    {
        var pass = (AmberPass)Pass(EPassType.Amber);
        // Spent before the quest is done, these 50 are not counted. The next 50 alone reach stage
        // 40 and stand at 50 on the way to 80.
        Spend(50);
        Assert.Equal((false, 0), (pass.IsUnlocked, pass.CurrentStage));
        Unlock(EPassType.Amber);
        Spend(50);
        Assert.Equal((40, new PassProgressInfo(50, 80, 40)), (pass.CurrentStage, pass.OnGetProgressInfo()));

        pass.OnPassSkipButtonClick(); // without a gem
        Assert.Equal(40, pass.CurrentStage);
        // Going from 50 to 80 points costs 2 of these 10 gems.
        CurrencyManager.Get(ECurrencyType.Gem, 10, default, true);
        pass.OnPassSkipButtonClick();
        Assert.Equal((80, 8), (pass.CurrentStage, Gems));
        Again();
        Assert.Equal((80, 8), (Pass(EPassType.Amber).CurrentStage, Gems));

        DataBase.Get<RemoteConfig>(RemoteConfig.PASS_AMBER_POINT_PRICE)!.value = "";
        RemoteConfigCacher.Clear();
        // With the price blanked and the cache cleared there is no cost, and the page then shows
        // no skip button.
        Assert.Null(Pass(EPassType.Amber).CalculateSkipButtonCost());
        PassManager.ShowPass(EPassType.Amber);
        Stage.Play(2);
        Assert.True(Pass(EPassType.Amber).IsViewShowing);
        Assert.DoesNotContain(SceneObject.FindAll<Button>(), static button => button.Name == "_passSkipButton");

        static void Spend(int amount) => EventCollector.AddEventCount(EGlobalEventType.Spend_SpecificCurrency, amount, Amber);
    }

    [Fact]
    public void APressTakesAllThatIsReadyAndTabsLeadToTheOtherPasses()
    {
        UserManager.DEV_SetLevel(3);
        Unlock(EPassType.Evolution);
        RenewOnboardingManager.CompleteForced(BattlePass.BATTLEPASS_ONBOARDING_ID);
        PassManager.ShowPass(EPassType.Battle);
        Stage.Play(1);
        // Damage is off while a pass page is open, and has to come back once the popups are gone.
        Assert.False(CharacterBase.CanDamage);
        // One tap on a slot of the first row takes what is ready in the whole pass, as the
        // vanished red dot shows.
        Stage.Tap(SceneObject.FindAll<RowController>().First(static row => row.Index == 0).GetInChildren<RewardSlot>()!.Object);
        Stage.Play(1);
        Assert.True(RewardResultView.IsShowing);
        Assert.False(Battle.HasRedDot);
        // Skip goes first, because the close button can stay hidden until the presents have been
        // revealed.
        SceneObject.Find<RewardResultView>()!.BTN_Skip.Press();
        SceneObject.Find<RewardResultView>()!.BTN_Close.Press();
        Stage.Play(1);

        SceneObject.FindAll<TabButtonView>().Find(static tab => tab.ContentType == ETabContentType.Pass_Evolution)!.Button.Press();
        Stage.Play(2);
        Assert.Equal((false, true), (Battle.IsViewShowing, Pass(EPassType.Evolution).IsViewShowing));
        Assert.False(Pass(EPassType.Evolution).IsGuideHandActived);
        PopupManager.HideAllPopup();
        Stage.Play(1);
        Assert.True(CharacterBase.CanDamage);
        Complaints.None(Stage.Errors);
    }

    [Fact]
    public void AHandLeadsToANewPassUntilItHasBeenSeen()
    {
        RenewOnboardingManager.CompleteForced(BattlePass.BATTLEPASS_ONBOARDING_ID);
        // Looked up even if inactive and then switched on, so that its hand can be seen.
        var button = SceneObject.FindAll<PermanentPassBtnView>(includeInactive: true)[0];
        button.Object.SetActive(true);
        Unlock(EPassType.Amber);
        Assert.True(IsPointedAt());
        PassManager.ShowPass(EPassType.Amber);
        Stage.Play(2);
        PopupManager.HideAllPopup();
        Assert.False(IsPointedAt());

        // Plays a second before reading, so the answer reflects what the test did just before.
        bool IsPointedAt()
        {
            Stage.Play(1);
            return button.GuideHand!.ActiveSelf;
        }
    }

    [Fact]
    public void NewRowsOpenBeforeThePlayersEyesAndOnce()
    {
        UserManager.DEV_SetLevel(2);
        Open();
        Assert.Equal(2, Battle.PrevShownLevel);
        UserManager.DEV_SetLevel(5);
        // Half a second is too short for the new rows to open, so the remembered level stays at 2
        // until the longer play below.
        Stage.Play(0.5);
        Assert.Equal(2, Battle.PrevShownLevel);
        Stage.Play(4);
        Assert.Equal(5, Battle.PrevShownLevel);

        UserManager.DEV_SetLevel(7);
        Stage.Play(0.5);
        PopupManager.HideAllPopup(); // half seen is seen
        Assert.Equal(7, Battle.PrevShownLevel);

        void Open()
        {
            PassManager.ShowPass(EPassType.Battle);
            Stage.Play(2);
        }
    }

    /// <summary>Borrows the presents of the statue: no event has any yet.</summary>
    private sealed class EventPass : PassBase
    {
        public override EPassCategory PassCategory => EPassCategory.Limited;
        public override EPassType PassType => EPassType.Egg;
        public override string PassViewPrefabPath => "MetaFeature/BattlePass/LimitedPassView";
        public override string TitleKey => "EC_POPUP_NORMAL_PASS_TITLE";
        public override string DescKey => LocaleKey.POPUP_AMBER_PASS_DESC;
        public override string AnalyticsRunId => "1";

        public override PassProgressInfo OnGetProgressInfo() => new(1, 2, 0);

        /// <summary>
        /// The casts rely on PassViewPrefabPath leading to a LimitedPassView. The 29 hours come out
        /// as "01D 05H", one day and five hours.
        /// </summary>
        public override void OnBeforeShowPassView(PassView view)
        {
            ((LimitedPassView)view).SetLocale(LocaleKey.POPUP_PASS_PURCHASE_DESC);
            ((LimitedPassView)view).RefreshTime(TimeSpan.FromHours(29));
        }

        protected override PassSaveData? LoadSaveData() => null;

        protected override int GetPassGroupId() => 201;

        protected override int GetCurrentStage() => 1;

        protected override void SubscribeProgressEvent() { }

        protected override void UnsubscribeProgressEvent() { }

        protected override string GetAnalyticsFreeDetail() => "free";

        protected override string GetAnalyticsPaidDetail() => "paid";
    }

    [Fact]
    public void ThePassOfAnEventComesWithItsButtonAndGoesWithItsPage()
    {
        var button = SceneObject.FindAll<LimitedPassBtnView>(includeInactive: true)[0].Object;
        Assert.False(button.ActiveSelf);
        // Stamps the rows of group 201 with the type of EventPass; StaticsPass is then released
        // and set up again so that it picks up the change.
        foreach (var def in StaticsPass.GetGroup(201)!)
            DataBase.Get<PassData>(def.ID)!.pass_type = (int)EPassType.Egg;
        StaticsPass.TryRelease();
        StaticsPass.TryInit();
        var pass = new EventPass();
        PassManager.RegisterPass(pass);
        Assert.True(button.ActiveSelf);
        button.GetInChildren<Button>()!.Press();
        Stage.Play(1);
        Assert.Equal("01D 05H", ((LimitedPassView)pass.ShownView!).TMP_RemainEventTime.Text);
        // The page is still open here, so letting the pass go has to close it as well as hide the
        // button.
        PassManager.UnregisterPass(pass);
        pass.Release();
        Stage.Play(1);
        Assert.False(button.ActiveSelf || PopupManager.HasShowing);
        Assert.True(CharacterBase.CanDamage);
    }
}
