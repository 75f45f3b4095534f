/*
 * Runs the offers that last for a limited time through their whole life: they appear on an event,
 * are shown by a button, and go when bought or when time is up. Begin and Visit send the events
 * that make the game look for offers, Shown opens a page and returns its product, and Pay buys it
 * through the TrialStore. Set changes the remote switches, which the next event then reads. Time
 * moves with Stage.Play, or in larger steps by Again, which also restarts the game from its save.
 */
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Commerce;

/// <summary>
/// What is sold for some hours or days: when it comes, and that nobody loses or keeps it by a purchase that the game did not hear of.
/// </summary>
public sealed class LimitedOfferTests()
    : GameFixture(static stage =>
    {
        Load(stage);
        /// <summary>
        /// A window from 2000 to 2100 with level 0 keeps the cosmic keys on sale whatever the clock
        /// says; tests that need another window set their own.
        /// </summary>
        Set((RemoteConfig.AB_CMK_SD, "2000-01-01"), (RemoteConfig.AB_CMK_ED, "2100-01-01"), (RemoteConfig.AB_CMK_LV, "0"));
    })
{
    // A building that is not the nest, where a visit must not bring the personal pack.
    private const int Somewhere = BuildingIds.CAVE;

    private readonly TrialStore _store = new();

    private static void Set(params ReadOnlySpan<(string Key, string Value)> values)
    {
        foreach (var (key, value) in values)
            DataBase.Get<RemoteConfig>(key)!.value = value;
        // Values that were read before stay cached, so without this the game would go on with the
        // old ones.
        RemoteConfigCacher.Clear();
    }

    /// <summary>The chapter is there, or the player walks into a building.</summary>
    private static void Begin() => EventCollector.AddEventCount(EGlobalEventType.IngameSceneLoad);

    private static void Visit(int building) => EventCollector.AddEventCount(EGlobalEventType.Move_to_Building, 1, building);

    private IShopProduct Shown<TPopup>()
        where TPopup : OfferPopup
    {
        // Needs the button to be there and exactly one such page to open, else it throws. Two
        // seconds let the page come up.
        Taps.OfferButton<TPopup>()!.Button!.Press();
        Stage.Play(2);
        return PopupManager.GetShowingAutoPlayables().OfType<TPopup>().Single().Data.Product!;
    }

    private void Pay(IShopProduct product, bool isTold = true)
    {
        Phone.Purchases = _store;
        ShopManager.TryBuyByProduct(product, product.GetCostGroupData(0), EShopPurchaseLocation.None, static _ => { });
        // With isTold false the store has taken the money and the game knows nothing of it, until
        // TryHandOverPaid asks.
        _store.Pay(isTold);
        Stage.Play(2);
    }

    [Fact]
    public void APersonalPackADay()
    {
        Visit(BuildingIds.NEST_01);
        Assert.Null(Taps.OfferButton<VIPOfferPopup>()); // newcomers look around first
        UserManager.AddPlayDay(2);
        Visit(Somewhere);
        // Two days of play are enough, but the building is the wrong one.
        Assert.Null(Taps.OfferButton<VIPOfferPopup>());
        Visit(BuildingIds.NEST_01);
        var first = Shown<VIPOfferPopup>();
        Pay(first, isTold: false);

        Again();
        // The restarted game needs the store again before it can ask for the purchase that it
        // missed.
        Phone.Purchases = _store;
        ShopManager.TryHandOverPaid();
        Begin();
        Visit(BuildingIds.NEST_01);
        // The purchase counts once, and no second pack comes on the same day of play.
        Assert.Equal((1, null), (ShopManager.GetProduct(first.ProductId)!.NumberOfPurchased, Taps.OfferButton<VIPOfferPopup>()));
        UserManager.AddPlayDay(1);
        Visit(BuildingIds.NEST_01);
        // With a new day the next pack in the category is offered. It is looked at here but not
        // bought, which matters below.
        Assert.Equal(first.OrderInCategory + 1, Shown<VIPOfferPopup>().OrderInCategory);

        Again(TimeSpan.FromHours(25));
        UserManager.AddPlayDay(1);
        Begin();
        Visit(BuildingIds.NEST_01);
        Assert.Null(Taps.OfferButton<VIPOfferPopup>()); // whoever lets one pass is left alone
    }

    /// <summary>Newcomers get none, and nobody else gets two on one day.</summary>
    [Fact]
    public void MakersSeeOnePackAfterTheOther()
    {
        // Goes round the rules for newcomers and days, as no play day is added here; just the step
        // to the next pack after a purchase is still seen.
        IShopProduct Force()
        {
            VIPOfferController.Cheat_ForceShowPopup();
            Stage.Play(2);
            return PopupManager.GetShowingAutoPlayables().OfType<VIPOfferPopup>().Single().Data.Product!;
        }
        var first = Force();
        Pay(first);
        PopupManager.HideAllPopup();
        Stage.Play(2);
        Assert.Equal(first.OrderInCategory + 1, Force().OrderInCategory);
    }

    [Fact]
    public void WithoutHoursNothingBeginsAndNothingEnds()
    {
        UserManager.AddPlayDay(2);
        // Without a duration the offer can't begin. It also must not use up the day, as the same
        // visit with 24 hours brings the pack.
        Set((RemoteConfig.AB_VO_DURATION, ""));
        Visit(BuildingIds.NEST_01);
        Assert.Null(Taps.OfferButton<VIPOfferPopup>());
        Set((RemoteConfig.AB_VO_DURATION, "24"));
        Visit(BuildingIds.NEST_01);
        Assert.NotNull(Taps.OfferButton<VIPOfferPopup>());

        Stage.Play(1);
        Again();
        Set((RemoteConfig.AB_VO_ON, "0"));
        // The chapter loads while the switch is still off, so the running offer is hidden; it has
        // to survive that and return on the next visit.
        Begin();
        Assert.Null(Taps.OfferButton<VIPOfferPopup>());
        Set((RemoteConfig.AB_VO_ON, "1"));
        Visit(BuildingIds.NEST_01);
        Assert.NotNull(Taps.OfferButton<VIPOfferPopup>()); // the switches came late
    }

    // The limits are set to 5, 20 and 50. The first two are upper ends that still belong to their
    // group: 5 is a tadpole and 20 a minnow. 50 is the lower end of the dolphins, so 20.1 falls
    // between and has no group.
    [Theory]
    [InlineData(0, VipOfferSegmentCalculator.GROUP_TADPOLE)]
    [InlineData(5, VipOfferSegmentCalculator.GROUP_TADPOLE)]
    [InlineData(20, VipOfferSegmentCalculator.GROUP_MINNOW)]
    [InlineData(20.1f, VipOfferSegmentCalculator.GROUP_NONE)]
    [InlineData(50, VipOfferSegmentCalculator.GROUP_DOLPHIN)]
    public void WhoSpendsMoreBelongsToAnotherGroup(float revenue, int group)
    {
        Set((RemoteConfig.AB_SEG_OS_T, "5"), (RemoteConfig.AB_SEG_OS_M, "20"), (RemoteConfig.AB_SEG_OS_D, "50"));
        Assert.Equal(group, VipOfferSegmentCalculator.CalcGroup(revenue));
    }

    [Fact]
    public void WelcomePacksStandUntilTheLastIsBought()
    {
        // A blank, a word and 9, which is no product, are dropped; the two packs keep their order.
        Set((RemoteConfig.WELCOME_OFFER_PRODUCT_IDS, "800002;;shell;9;800003"));
        var document = SaveDataManager.GetData<WelcomeOfferSaveData>()!;
        document.Begin(GameClock.Now.AddDays(7));
        document.Save();
        Begin();
        Assert.Equal([800002, 800003], WelcomeOfferManager.Products.Select(static product => product.ProductId));
        Pay(WelcomeOfferManager.Products[0]);
        Assert.NotNull(Taps.OfferButton<WelcomeOfferPopup>());
        // The bought pack keeps its place in Products, so the second one is still at index 1.
        Pay(WelcomeOfferManager.Products[1]);
        Assert.Null(Taps.OfferButton<WelcomeOfferPopup>());
        // A new list after the last purchase must not open the offer again, though its week is not
        // over.
        Set((RemoteConfig.WELCOME_OFFER_PRODUCT_IDS, "800001"));
        Begin();
        Assert.Null(Taps.OfferButton<WelcomeOfferPopup>()); // it was over for good
    }

    [Fact]
    public void HelpAgainstABossIsGoneWhenItIsBoughtOrLate()
    {
        var offer = SaveDataManager.GetData<BossZoneOfferSaveData>()!.AddGetSegment(EEnemyType.Chimera_Dragon);
        offer.Activate(GameClock.Now.AddMinutes(1));
        Begin();
        Assert.NotNull(Taps.OfferButton<BossZoneOfferPopup>());
        // 62 seconds are just past the minute for which it was activated.
        Stage.Play(62);
        Assert.Null(Taps.OfferButton<BossZoneOfferPopup>());
        // One that ran out can be activated again, and then ends by a purchase instead of by time.
        offer.Activate(GameClock.Now.AddMinutes(1));
        Begin();
        Pay(Shown<BossZoneOfferPopup>());
        Assert.Equal((1, null), (offer.PurchaseCount, Taps.OfferButton<BossZoneOfferPopup>()));
    }

    /// <summary>They would stay over the field, and the offers would no longer take turns.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheArrowsToItsNeighboursGoWithAPageThatGoesAtOnce(bool isBought)
    {
        // Two offers stand at once, so that the page has neighbours and the arrows appear.
        SaveDataManager.GetData<WelcomeOfferSaveData>()!.Begin(GameClock.Now.AddDays(7));
        SaveDataManager.GetData<BossZoneOfferSaveData>()!.AddGetSegment(EEnemyType.Chimera_Dragon).Activate(GameClock.Now.AddMinutes(1));
        Begin();
        BotManager.Cheat_ForceOfferPopup();
        Stage.Play(2);
        PopupManager.GetShowingAutoPlayables().OfType<BotOfferPopup>().Single().Hide();
        Stage.Play(1);
        Shown<BossZoneOfferPopup>();
        Assert.True(SceneObject.Find<OverlayButtonControlPanelview>().Exists());
        if (isBought)
            PopupManager.GetShowingAutoPlayables().OfType<OfferPopup>().Single().Hide(skipAnim: true); // as the last welcome pack does
        // Bought, the page was hidden above without its animation, and a second is enough.
        // Otherwise the test waits until the minute of the offer has run out.
        Stage.Play(isBought ? 1 : 62);
        Assert.False(PopupManager.HasShowing);
        Assert.False(SceneObject.Find<OverlayButtonControlPanelview>().Exists());
    }

    /// <summary>Cheaper for those who decide soon: the page stays, and what it sells changes.</summary>
    [Fact]
    public void TheOneTimeOfferGoesOnWhenItsFirstPriceIsOver()
    {
        const int First = 402;
        const int Final = 401;
        const int Cost = 4021;
        // The cost is changed in the early step, after the tables are loaded but before the game
        // builds its shop from them. 60 is how many seconds the first price stands.
        Again(early: static () =>
        {
            UI.Tables.Load();
            DataBase.Get<ShopCostData>(Cost)!.expose_value = 60;
        });
        PopupManager.TryCreatePopup(new OneTimeOfferPopup.PopupContext(), out OneTimeOfferPopup? popup);
        // Shown with the final product, yet the page begins with the first price as long as its
        // time runs: 60 seconds less the 2 played give 58.
        popup!.Show(Final, null, null);
        Stage.Play(2);
        var page = SceneObject.Find<OneTimeOfferPopupView>()!;
        Assert.Equal((true, "00 : 00 : 58"), (page.GO_Timer.ActiveSelf, page.TMP_Timer.Text));
        Stage.Play(60);
        Assert.Equal((true, false), (popup.IsShowing, page.GO_Timer.ActiveSelf));
        Phone.Purchases = _store;
        page.BTN_Buy.Press();
        _store.Pay();
        Stage.Play(1);
        // The same button now sells the final product, and the purchase closes the page.
        Assert.Equal(
            (0, 1, false),
            (ShopManager.GetProduct(First)!.NumberOfPurchased, ShopManager.GetProduct(Final)!.NumberOfPurchased, popup.IsShowing)
        );
    }

    [Fact]
    public void CosmicKeysMayComeBackEachMonth()
    {
        (int, int, bool)[] days = [(3, 5, true), (3, 7, true), (3, 30, false), (4, 1, false), (4, 5, true), (4, 9, false)];
        // With days in place of dates the window returns monthly: from 5 to 8 the 5th and the 7th
        // are in, the 30th, the 1st and the 9th are out. The dates rise, so after the first one
        // each restart moves the clock forward.
        foreach (var (month, day, isThere) in days)
        {
            Stage.Play(1);
            Again(new DateTime(2027, month, day) - Time.UtcNow);
            Set((RemoteConfig.AB_CMK_SD, "5"), (RemoteConfig.AB_CMK_ED, "8"));
            // The day stands on both sides only so that a failure names it.
            Assert.Equal((day, isThere), (day, CosmicOfferKeyController.SetupOfferIfNeeded() is not null));
        }
    }

    [Fact]
    public void CosmicKeysCanBeBoughtSoManyTimesAndDoNotComeAgain()
    {
        // Three purchases are allowed, and the count left goes 3, 2, 1 before each of them.
        for (var left = 3; left > 0; left--)
        {
            var terms = CosmicOfferKeyController.SetupOfferIfNeeded();
            Assert.Equal((true, left), (terms is not null, CosmicOfferKeyController.RemainPurchaseCount));
            Pay(terms!.Value.Product);
        }
        // The second pass comes after a restart, so the sold-out state must have been saved.
        for (var i = 0; i < 2; i++)
        {
            Assert.Null(CosmicOfferKeyController.SetupOfferIfNeeded());
            Stage.Play(1);
            Again();
        }
        // Another start date makes it a new offer, with purchases of its own.
        Set((RemoteConfig.AB_CMK_SD, "2001-01-01")); // another time
        Assert.NotNull(CosmicOfferKeyController.SetupOfferIfNeeded());
    }
}
