/*
 * Tests the piggy bank event from its filling with goat bells through the free first claim and the
 * paid one to its end. Begin reserves and starts event 100 at _start, and bells given before that
 * count as well. OnTryBuy asks for the free claim when given null and starts a purchase when given
 * a product. Document reads the save data, and Look wraps it in a fresh PiggyBank to work out the
 * amount apart from the manager.
 */
namespace Tallgrove.Tests.LiveOps;

/// <summary>A piggy that eats goat bells: up to 50 for free, then 150 to 300, twice as many as it has eaten.</summary>
public sealed class PiggyBankTests : GameFixture
{
    private const int FirstProduct = 1000034;
    private const int Cap = 300;

    private readonly Commerce.TrialStore _store = new();
    private DateTime _start;

    /// <summary>
    /// Set in the constructor body, which runs after the base constructor; a field initialiser
    /// would read the clock before it.
    /// </summary>
    public PiggyBankTests()
        : base(Load) => _start = Time.UtcNow.Date;

    private static PiggyBankSaveData Document => SaveDataManager.GetData<PiggyBankSaveData>()!;
    private static PiggyBankManager Piggy => LiveOpsEventManager.GetEvent<PiggyBankManager>()!;
    private static int Bells => CurrencyManager.GetCurrencyAmount(ECurrencyType.GoatBell);
    private static int Gems => CurrencyManager.GetCurrencyAmount(ECurrencyType.Gem);

    private static void Give(int bells) => CurrencyManager.Get(ECurrencyType.GoatBell, bells, default, isSaveImmediately: true);

    private static void Spend(int bells) => CurrencyManager.UseWithoutEvent(ECurrencyType.GoatBell, bells, isSaveImmediately: true);

    private void Begin(int days = 7)
    {
        UserManager.DEV_SetLevel(7);
        PiggyBankManager.ReserveEvent(100, 10, _start, _start.AddDays(days));
        Piggy.StartEvent(static () => { });
        Assert.True(Piggy.IsRunning);
    }

    private static PiggyBank Look() =>
        new(StaticsPiggyBankEvent.Get(100)!, new LiveOpsEventRemoteConfig(1, 100, 1, Time.UtcNow, Time.UtcNow.AddDays(1)), Document);

    [Fact]
    public void ItEatsWhatComesAndHoldsNoMoreThanItShows()
    {
        Give(30);
        Begin();
        Assert.Equal(30, Look().TotalAmount);
        Spend(10);
        Assert.Equal(20, Look().TotalAmount);
        // The piggy holds 20 after the spending; 500 more would pass the free limit, so it stops
        // at 50.
        Give(500);
        Assert.Equal(50, Look().TotalAmount);
    }

    [Fact]
    public void TheFirstTimeIsFreeAndOnlyOnce()
    {
        Give(30);
        Begin();
        var told = Analytics.Recorder.Hear();
        Piggy.OnTryBuy(null);
        Assert.Equal(["resource action=earn location=free detail=piggybank"], told.LinesOf("resource", "action", "location", "detail"));
        // 30 bells held and 30 from the piggy make 60, with 10 gems on top, and the piggy starts
        // again from zero.
        Assert.Equal((60, 10, 0), (Bells, Gems, Document.CollectedCurrencyValue));
        Piggy.OnTryBuy(null);
        Assert.Equal((60, 10), (Bells, Gems));

        Stage.Skip(TimeSpan.FromDays(30)); // a clock that is wrong for a moment
        Assert.True(Piggy.CanEndEvent);
        Piggy.EndEvent(static () => { });
        Assert.False(Piggy.IsRunning);
        Stage.Skip(TimeSpan.FromDays(-30));
        // Ending the event and starting it again with the clock turned back must not bring back
        // the free claim.
        Piggy.StartEvent(static () => { });
        Piggy.OnTryBuy(null);
        Assert.Equal((60, 10, true), (Bells, Gems, Piggy.IsRunning));
    }

    /// <summary>A list tells what came.</summary>
    [Fact]
    public void NothingFliesAcrossItsPageWhenItIsEmptied()
    {
        var screen = new SceneObject("Screen");
        screen.Add<Canvas>();
        var gems = Templates.Copy(Assets.Load<CurrencyHUD>("Player/CurrencyHUD")!, screen);
        gems.SetCurrencyType(ECurrencyType.Gem);
        Give(30);
        Begin();
        Piggy.OnTryBuy(null);
        Stage.Play(0.4);
        // The counter already stands at the balance, with no gems still on their way to it.
        Assert.Equal((10, 10), (Gems, gems.Calc_CurrentValue()));
    }

    [Fact]
    public void OnItsPageItEatsOnlyWhatIsNew()
    {
        Give(30);
        Begin();
        Piggy.OnTryBuy(null);
        Give(80);
        Piggy.ShowViewsIfNeeded(static () => { });
        Give(40);
        // The 80 bells from before ShowViewsIfNeeded count as seen, so the page opens at 2 * 80 =
        // 160 and climbs to 2 * 120 = 240.
        Piggy.ShowPopup();
        Stage.Play(0.4);
        Assert.Equal("160", SceneObject.Find<PiggyBankPopupView>()!.TMP_CurCurrencyAmount.Text);
        Stage.Play(3);
        Assert.Equal("240", SceneObject.Find<PiggyBankPopupView>()!.TMP_CurCurrencyAmount.Text);
    }

    /// <summary>The game is killed after the player has paid, and comes back when the event is long over.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(30)]
    public void WhatWasPaidForArrivesOnceAsPromised(int daysLater)
    {
        Give(30);
        Begin();
        Piggy.OnTryBuy(null);
        Give(200);
        Phone.Purchases = _store;
        Piggy.OnTryBuy(ShopManager.GetProduct(FirstProduct));
        _store.Pay(isTold: false);
        for (var i = 0; i < 2; i++)
        {
            // The first round returns after daysLater days, the second without delay, which would
            // reveal a payment handed over twice. The store is plugged in again after each
            // restart.
            Again(TimeSpan.FromDays(i == 0 ? daysLater : 0));
            Phone.Purchases = _store;
            ShopManager.TryHandOverPaid();
            // 60 bells after the free claim and 200 more make 260. Twice 200 would be 400, so the
            // payout is cut to Cap.
            Assert.Equal((260 + Cap, 250), (Bells, Gems));
            Assert.Empty(_store.PaidOrders);
        }
        Complaints.None(Stage.Errors);
    }

    [Fact]
    public void InItsLastMinutesNothingIsSoldAndNothingEnds()
    {
        DataBase.Get<RemoteConfig>("AB_LPRD_CT")!.value = "60";
        RemoteConfigCacher.Clear();
        Give(30);
        Begin(days: 1);
        Stage.Skip(_start.AddDays(1).AddMinutes(-30) - Time.UtcNow);
        // Thirty minutes before the end, the 60 set above already stops the event, but it cannot
        // be ended yet.
        Assert.False(Piggy.IsRunning || Piggy.CanEndEvent);
        Piggy.OnTryBuy(null);
        Assert.Equal(30, Bells);
        Stage.Skip(TimeSpan.FromMinutes(30));
        Assert.True(Piggy.CanEndEvent);

        Piggy.EndEvent(static () => { });
        _start = _start.AddDays(1);
        Begin();
        // The new run counts the 30 bells still held and asks for onboarding again.
        Assert.Equal((30, true), (Document.CollectedCurrencyValue, Document.NeedOnboarding));
    }

    /// <summary>
    /// The ratio is the amount divided by 300 and stops at 1, so 75 gives 0.25 and 900 gives 1.
    /// </summary>
    [Theory]
    [InlineData(0, EPiggyBankStep.Zero, 0)]
    [InlineData(75, EPiggyBankStep.First, 0.25f)]
    [InlineData(150, EPiggyBankStep.Middle, 0.5f)]
    [InlineData(225, EPiggyBankStep.Middle, 0.75f)]
    [InlineData(300, EPiggyBankStep.Final, 1)]
    [InlineData(900, EPiggyBankStep.Final, 1)]
    public void ThreeMarksSayHowFullItIs(int amount, EPiggyBankStep step, float ratio)
    {
        var marks = StaticsPiggyBankCurrency.GetGroup(2)!;
        Assert.Equal((step, ratio), (marks.GetStep(amount), marks.GetProgressRatio(amount)));
    }
}
