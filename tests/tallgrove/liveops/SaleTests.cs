/*
 * Drives sales through their life: the start by calendar and remote settings, notices, shop marks,
 * start pages and the end. Open writes one sale into a numbered settings slot and starts a fresh
 * SaleEventManager, while the started runs are kept in SaleEventSaveData, which outlives a
 * manager. Tests that need the game's own manager release the first one, restart with Again and
 * then work through LiveOpsEventManager or the shop.
 */
namespace Tallgrove.Tests.LiveOps;

public sealed class SaleTests : GameFixture
{
    private const int Winter = 10010;

    /// <summary>
    /// Midnight of the day the test began. It stays put when the clock is skipped, so later calls
    /// of Open still count their days from the same date.
    /// </summary>
    private readonly DateTime _today;

    public SaleTests()
        : base(Load) => _today = Time.UtcNow.Date;

    private static SaleEventSaveData Document => SaveDataManager.GetData<SaleEventSaveData>()!;

    /// <summary>The program has started again, and the calendar may have changed.</summary>
    private SaleEventManager Open(int from, int until, int slot = 2)
    {
        UserManager.DEV_SetLevel(9);
        User.Stage = 4;
        var settings = new[]
        {
            ("ID", $"{Winter}"),
            ("ON", "1"),
            ("SD", $"{_today.AddDays(from):yyyy-MM-dd}"),
            ("ED", $"{_today.AddDays(until):yyyy-MM-dd}"),
        };
        foreach (var (key, value) in settings)
            DataBase.Get<RemoteConfig>($"AB_SE{slot}_{key}")!.value = value;
        // Settings are read through a cache, so without this the manager could still see the
        // values from before the loop.
        RemoteConfigCacher.Clear();
        var sale = new SaleEventManager();
        sale.Init();
        sale.StartEvent(static () => { });
        return sale;
    }

    /// <summary>
    /// The start day belongs to the sale and the end date does not: 0 to 7 runs, while -7 to 0 is
    /// over at midnight today. A sale that began 59 days ago still starts, one of 61 days ago does
    /// not, even with 30 days left. An end before the start gives no sale.
    /// </summary>
    [Theory]
    [InlineData(-1, 7, true)]
    [InlineData(0, 7, true)]
    [InlineData(1, 7, false)]
    [InlineData(-7, 0, false)]
    [InlineData(-59, 30, true)]
    [InlineData(-61, 30, false)]
    [InlineData(7, -1, false)]
    public void ASaleRunsWhenItsTimeHasCome(int from, int until, bool isRunning) => Assert.Equal(isRunning, Open(from, until).IsRunning);

    [Fact]
    public void ASaleIsOneWhateverTheCalendarDoes()
    {
        // The same sale with the same dates in two slots: the second opening has to find the run
        // of the first and add none.
        Open(-1, 7, slot: 1).Release();
        var sale = Open(-1, 7);
        Assert.Single(Document.StartedEvents);
        sale.Release();
        sale = Open(-1, 3); // its end was moved, and the player has seen the old one
        Assert.Equal(_today.AddDays(7), sale.GetShopProductInfos()!.Single().EndDateUtc);

        // Eight days on, the end on day 7 has passed, so the run is expired and may be ended.
        Stage.Skip(TimeSpan.FromDays(8));
        Assert.True(sale.CanEndEvent);
        Assert.True(sale.GetShopProductInfos()!.Single().IsExpired);
        sale.EndEvent(static () => { });
        sale.Release();
        Assert.Empty(Document.StartedEvents);
        // The clock stands at day 8, inside the new span of -1 to 20, so it is the earlier run and
        // not the calendar that holds the sale back.
        sale = Open(-1, 20);
        Assert.False(sale.IsRunning);

        Stage.Skip(TimeSpan.FromDays(-8)); // none comes twice, or all that was bought could be bought again
        sale.StartEvent(static () => { });
        Assert.False(sale.IsRunning);
    }

    /// <summary>With the calendar as it is. A notice names the sale that runs, and promises what its packs give.</summary>
    [Theory]
    [InlineData("2026-11-19", 30, 1)]
    [InlineData("2026-11-20", 30, 4)]
    [InlineData("2026-11-20", 500, 4)]
    [InlineData("2030-11-29", 30, 2)] // none falls later
    [InlineData("2026-12-17", 30, 0)]
    [InlineData("2026-12-29", 500, 0)]
    public void OnlyABlackFridayIsAnnouncedAsOne(string today, int value, int notices)
    {
        // Restarts with the clock at noon of the given day, by passing the distance from the
        // present time.
        Again(DateTime.Parse(today, System.Globalization.CultureInfo.InvariantCulture).AddHours(12) - Time.UtcNow);
        UserManager.DEV_SetLevel(12);
        User.Stage = 4;
        // The costs with a promotion value of 30 get the value under test; with 30 itself nothing
        // changes.
        foreach (var cost in DataBase.GetValues<ShopCostData>().Where(static cost => cost.promotion_value == 30))
            cost.promotion_value = value;
        LiveOpsEventManager.GetEvent<SaleEventManager>()!.StartEvent(static () => { });
        for (var i = 0; i < 10; i++)
        {
            Stage.Play(61); // made anew, with another choice of texts
            // Title and message are joined, so a notice counts once even if several of the marks
            // occur in it.
            var texts = Tallgrove
                .Services.MobileNotificationRegister.notificationMessageList.Select(static message => message.title + message.msg)
                .Where(static text => text.Contains("🖤") || text.Contains("500%") || text.Contains("Limited dinos"))
                .ToList();
            Assert.Equal(notices, texts.Count);
            // One text with 500% fails the test unless the packs were given that value above.
            Assert.False(value < 500 && texts.Exists(static text => text.Contains("500%")));
        }
    }

    /// <summary>Also when the player has seen the same products in an earlier sale.</summary>
    [Fact]
    public void TheShopCallsUntilThePlayerHasSeenWhatIsNew()
    {
        Open(-1, 7).Release();
        Stage.Play(1);
        Again();
        var products = ShopManager.GetFilteredProducts(StaticsSaleEvent.Get(Winter)!.ShopCategory);
        // Marks the product as seen, as an earlier sale would have left it; the refresh has to
        // turn it back to new.
        products[0].SetIsFirstShowByAddNewProduct(false);
        ShopManager.RefreshEventProduct();
        Assert.Equal((true, true), (ShopManager.IsFirstShowProduct, products[0].IsFirstShowByAddNewProduct));
        // Opening the shop is what counts as seeing, so the next refresh must not raise the mark
        // again.
        ShopManager.ShowShop(null, EShopCategory.Unknown, "test");
        ShopManager.RefreshEventProduct();
        Assert.False(ShopManager.IsFirstShowProduct);
    }

    /// <summary>Whoever has bought all of it would be called to an empty place each day.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ASaleCallsAsLongAsThereIsSomethingToBuy(bool isBought)
    {
        // This manager is let go before the restart; from then on the one held by
        // LiveOpsEventManager runs the sale.
        Open(-1, 7).Release();
        Stage.Play(1);
        Again();
        ShopManager.RefreshEventProduct();
        ShopManager.RegistShopButtonParent(new SceneObject("shop"));
        foreach (var product in ShopManager.GetFilteredProducts(StaticsSaleEvent.Get(Winter)!.ShopCategory))
            product.EnsureNumberOfPurchased(isBought ? 1 : 0);
        GlobalScheduler.SetEnable(true);
        LiveOpsEventManager.GetEvent<SaleEventManager>()!.ShowViewsIfNeeded(static () => { });
        Stage.Play(3);
        // Bought out means no page shown and no label on the shop button; otherwise one page and a
        // label.
        Assert.Equal((isBought ? 0 : 1, isBought), (Document.StartedEvents.Single().StartPopupShownCount, ShopManager.IsEventLabelNull()));
    }

    [Fact]
    public void TwoSalesAtOnceShowTheirPagesInTurn()
    {
        Open(-1, 7, slot: 1).Release();
        // The start differs by a day from the run in slot 1, so the same sale makes two runs here,
        // where equal dates would make one.
        var sale = Open(-2, 7);
        GlobalScheduler.SetEnable(true);
        sale.ShowViewsIfNeeded(static () => { });
        // A single call is enough for both pages: hiding the first lets the second follow, so the
        // sum of the counts goes 1, 2.
        for (var shown = 1; shown <= 2; shown++)
        {
            Stage.Play(3);
            Assert.Equal(shown, Document.StartedEvents.Sum(static run => run.StartPopupShownCount));
            PopupManager.HideAllPopup();
        }
    }

    [Fact]
    public void ItsPageCountsWhenItHasAppearedAndLeadsToTheShop()
    {
        var (shown, shop) = (0, 0);
        var pages = new SaleEventViewController();
        var sale = new SaleEventInfo(1, StaticsSaleEvent.Get(Winter)!, _today, _today.AddDays(2));
        void Show(SaleEventInfo info)
        {
            pages.ShowStartPopup(info, () => shown++, () => shop++);
            Stage.Play(2);
        }

        // A page that cannot be made must neither count as shown nor stand in the way of the next
        // one.
        Show(new SaleEventInfo(2, new SaleEventDef(new SaleEventData { id = 9 }), _today, _today.AddDays(2))); // its layout is missing
        Assert.Equal((0, false), (shown, pages.IsAnyPopupShowing));
        Show(sale);
        Assert.Equal((1, sale.UniqueID), (shown, pages.CurrentShowingPopupUID));
        Assert.Equal("20%", SceneObject.Find<SaleEventStartPopupView>()!.TMP_PromotionValue.Text);
        // The tap closes the page and calls the second callback once, the one that leads to the
        // shop.
        Stage.Tap(SceneObject.Find<SaleEventStartPopupView>()!.BTN_Receive.Object);
        Stage.Play(1);
        Assert.Equal((1, false), (shop, pages.IsAnyPopupShowing));
    }
}
