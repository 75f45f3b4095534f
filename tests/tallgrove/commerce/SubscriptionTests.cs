/*
 * Plays the life of a subscription card against a scripted store: bought, restored, renewed, run
 * out or cut off by a restart. A test puts what is owned or paid into _store, calls Begin so that
 * the game syncs with it, then counts claim panels with TakePresents and compares Gems with an
 * earlier reading. Again starts the game anew, at a shifted time if one is given, while _store
 * keeps its cards and orders; Begin has to follow before the new run sees them. The test of the
 * wrong clock uses LocalStore instead.
 */
using Tallgrove.Desktop.StandIns;

namespace Tallgrove.Tests.Commerce;

public sealed class SubscriptionTests() : GameFixture(Load)
{
    private const int AtOnce = 100;
    private const int Daily = 50;

    private readonly TrialStore _store = new();

    private static int Gems => CurrencyManager.GetCurrencyAmount(ECurrencyType.Gem);

    /// <summary>
    /// The same id keys Owned and goes to Buy, so a card set by Own and an order for it meet in the
    /// store.
    /// </summary>
    private static string Card(EProductName name) => PurchaseItem.Find(EProductCategory.Subscription, name)!.ProductId;

    /// <summary>The chapter begins: the store is asked.</summary>
    private void Begin()
    {
        // Set again in each run, with the same store object, so that orders and cards outlast a
        // restart.
        Phone.Purchases = _store;
        GlobalScheduler.SetEnable(true);
        ShopManager.TryRestoreIAPProducts(force: false, GemSubscriptionManager.Sync);
        Stage.Play(1);
    }

    /// <returns>How many panels have come, one after another.</returns>
    private int TakePresents()
    {
        var count = 0;
        // A panel must close and the next one open before the search is repeated, hence the second
        // played after each claim. With nothing owed the loop ends at once and gives 0.
        for (; SceneObject.Find<GemSubscriptionClaimView>() is { IsShowing: true } panel; count++)
        {
            panel.OnButtonEvent(panel.BTN_Claim);
            Stage.Play(1);
        }
        return count;
    }

    /// <summary>The monthly card's, on the page.</summary>
    private GemSubscriptionPurchaseCardView PressBuy()
    {
        GemSubscriptionManager.ShowPurchaseView();
        Stage.Play(1);
        var card = SceneObject
            .Find<GemSubscriptionPurchasePopupView>()!
            .Object.GetAllInChildren<GemSubscriptionPurchaseCardView>(includeInactive: false)
            .First();
        card.OnButtonEvent(card.BTN_Buy);
        // Gives the press time to reach the store: Pay throws when no product has been asked for.
        Stage.Play(0.1);
        return card;
    }

    /// <summary>
    /// The store reports a start 30 days before the end, so the days left also tell the age: 30 is
    /// a card bought now, 20 one bought ten days ago. Days count from the clock at the call, so a
    /// call before Again differs from one after it.
    /// </summary>
    private void Own(EProductName name, int days) => _store.Owned[Card(name)] = Time.UtcNow.AddDays(days);

    [Fact]
    public void ThePresentOfADayMayBeABlessing()
    {
        const int Speed = 3;
        Again(early: static () =>
        {
            // The rows must be loaded before one of them can be changed into a buff.
            UI.Tables.Load();
            var row = DataBase.GetValues<SubscriptionRewardData>().First(static row => row.group == 2);
            (row.reward_type, row.value, row.amount) = ((int)ESubscriptionRewardType.Buff, Speed, 0);
        });
        Own(EProductName.fnamnormal, 30);
        Begin();
        // Read before TakePresents, which closes the panel.
        Assert.Equal("+25%", SceneObject.Find<GemSubscriptionClaimView>()!.TMP_Amount.Text);
        Assert.Equal((1, true), (TakePresents(), RewardBuffManager.GetRewardBuff(Speed)!.IsActivated));
    }

    [Fact]
    public void ACardPaysAtOnceAndOnceForEachDay()
    {
        Begin();
        // The tuple is filled from left to right, so the gems are read before the purchase.
        var (before, reports, card) = (Gems, Analytics.Recorder.Hear(), PressBuy());
        Own(EProductName.fnamnormal, 30);
        // The order stays in the store although the game finishes it, which later shows that one
        // order is not paid twice.
        _store.IsDeafToFinish = true;
        _store.Pay();
        Assert.Equal((AtOnce, true, false), (Gems - before, card.GO_Purchased.ActiveSelf, card.BTN_Buy.Object.ActiveSelf));
        Assert.Equal(0.1f, GemSubscriptionManager.GetStat(EStatType.Capacity));
        SceneObject.Find<GemSubscriptionPurchasePopupView>()!.OnClickClose();
        Stage.Play(1);
        // TakePresents stands first in the tuple because the gems it brings must be in before Gems
        // is read. The other checks of this shape rely on the same order.
        Assert.Equal((1, AtOnce + Daily), (TakePresents(), Gems - before));
        Assert.Equal(
            ["resource location=subscription detail=normal", "resource location=subscription detail=normal"],
            reports.LinesOf("resource", "location", "detail")
        );

        Assert.DoesNotContain(Stage.Warnings, static warning => warning.Contains("paid"));
        Again(); // with the order still in the store
        Begin();
        Assert.Equal((0, AtOnce + Daily), (TakePresents(), Gems - before));
        // Three days on, three presents are due; with the one of the first day that makes 4 * 50
        // on top of the 100.
        Again(TimeSpan.FromDays(3));
        Begin();
        Assert.Equal((3, AtOnce + 4 * Daily), (TakePresents(), Gems - before));
        // The clock goes back two days and forward again. Days already claimed must not be owed a
        // second time.
        Again(TimeSpan.FromDays(-2));
        Begin();
        Again(TimeSpan.FromDays(2));
        Begin();
        Assert.Equal(0, TakePresents());
        // Now 43 days after the purchase, the card of 30 days has run out: no presents and no
        // bonus, but the freedom from ads stays.
        Again(TimeSpan.FromDays(40));
        Begin();
        Assert.Equal((0, 0f, true), (TakePresents(), GemSubscriptionManager.GetStat(EStatType.Capacity), User.NoAds));
        Complaints.None(Stage.Errors);
    }

    /// <summary>In Seoul that is nine hours before a day begins in UTC.</summary>
    [Fact]
    public void ThePresentOfADayComesWithThePlayersOwnMidnight()
    {
        using var zone = new OtherZone("Asia/Seoul");
        Own(EProductName.fnamnormal, 20);
        Begin();
        var first = TakePresents();
        // Goes exactly to the next local midnight, where a new present is due.
        Again(DateTimeHelper.Now.Date.AddDays(1) - DateTimeHelper.Now);
        Begin();
        Assert.Equal((1, 1), (first, TakePresents()));
        // Noon in Seoul. Midnight in UTC passed at nine in the morning and must not have brought
        // another present.
        Again(TimeSpan.FromHours(12));
        Begin();
        Assert.Equal(0, TakePresents());
    }

    /// <summary>Whatever name it was sold under, it is the same card.</summary>
    [Fact]
    public void ACardFromAnotherDeviceIsTakenInOnce()
    {
        Own(EProductName.monthsp_t3a, 20);
        Own(EProductName.fnamsuper, 20);
        // Read before Begin, since the restored card pays during the sync.
        var (before, reports) = (Gems, Analytics.Recorder.Hear());
        Begin();
        Assert.Equal((1, 300 + 120), (TakePresents(), Gems - before));
        Assert.Equal(
            ["resource location=restore detail=fnamsuper", "resource location=subscription detail=super"],
            reports.LinesOf("resource", "location", "detail")
        );
        Again();
        Begin();
        // Both names are still owned, yet the bonus is 0.2 for one card and nothing is paid again.
        Assert.Equal((0, 300 + 120, 0.2f), (TakePresents(), Gems - before, GemSubscriptionManager.GetStat(EStatType.Capacity)));
    }

    /// <summary>The store takes the money by itself, while the player is away.</summary>
    [Fact]
    public void ACardThatRenewsItselfOwesAllDaysAndNothingElse()
    {
        Own(EProductName.fnamnormal, 2);
        Begin();
        Assert.Equal(1, TakePresents());
        var before = Gems;
        Again(TimeSpan.FromDays(5));
        // The first card ended on day 2. On day 5 an end 27 days ahead puts the new start on day 2
        // as well, so the periods join and the game sees a renewal, which pays no sum at once.
        Own(EProductName.fnamnormal, 27);
        Order(EProductName.fnamnormal);
        Begin();
        Assert.Equal((5, 5 * Daily), (TakePresents(), Gems - before));
        // The order is finished even though it brought nothing of its own.
        Assert.Empty(_store.PaidOrders);
    }

    [Fact]
    public void ACardComesThoughTheStoresAnswerIsLost()
    {
        Begin();
        var before = Gems;
        var card = PressBuy();
        Own(EProductName.fnamnormal, 30);
        _store.Pay(isTold: false);
        // The callback is not called, so the game has to find the payment by itself within these
        // 31 seconds.
        Stage.Play(31);
        Assert.Equal((AtOnce, true), (Gems - before, card.GO_Purchased.ActiveSelf));
    }

    /// <summary>The game was killed before it heard that the player had paid, and comes back days later.</summary>
    [Fact]
    public void ANewCardOwesTheDaysSinceItWasBought()
    {
        Own(EProductName.fnamnormal, 1);
        Begin();
        TakePresents();
        // The first card ran out nine days before, so the next one does not join it and counts as
        // new.
        Again(TimeSpan.FromDays(10));
        Begin();
        var before = Gems;
        PressBuy();
        _store.Pay(isTold: false);
        Own(EProductName.fnamnormal, 30);
        Again(TimeSpan.FromDays(3));
        Begin();
        // Bought on day 10 and opened on day 13: days 10, 11, 12 and 13 are owed.
        Assert.Equal((4, AtOnce + 4 * Daily), (TakePresents(), Gems - before));
    }

    /// <summary>As when something holds its file in each of these runs.</summary>
    [Fact]
    public void ACardPaysNothingWhileItsRecordCannotBeKept()
    {
        Own(EProductName.fnamnormal, 20);
        var before = Gems;
        for (var i = 0; i < 3; i++)
        {
            // Acts on the save data of the current run, so it is repeated after each restart and
            // must come before Begin.
            SaveDataManager.GetData<GemSubscriptionSaveData>()!.DisableSave();
            Begin();
            Assert.Equal((0, 0), (TakePresents(), Gems - before));
            Again();
        }
        Begin();
        Assert.Equal((1, AtOnce + Daily), (TakePresents(), Gems - before));
    }

    /// <summary>It was paid for, and the game killed; at the next start something holds the purse.</summary>
    [Fact]
    public void ACardBoughtAgainPaysAtOnceThoughThePurseWasClosedOnce()
    {
        Own(EProductName.fnamnormal, 1);
        Begin();
        TakePresents();
        Again(TimeSpan.FromDays(10));
        Begin();
        var before = Gems;
        Again();
        Own(EProductName.fnamnormal, 30);
        Order(EProductName.fnamnormal);
        // The sum at once cannot be kept in this run, so it has to come in the next one, and once.
        SaveDataManager.GetData<CurrencySaveData>()!.DisableSave();
        Begin();
        Again();
        Begin();
        Assert.Equal((1, AtOnce + Daily), (TakePresents(), Gems - before));
    }

    /// <summary>As the store of the desktop dates it.</summary>
    [Theory]
    [InlineData(-30)]
    [InlineData(365)]
    public void ACardBoughtOnAWrongClockLastsAsLongAsAnother(int days)
    {
        Stage.Skip(TimeSpan.FromDays(days));
        Phone.Purchases = new LocalStore(Mood.Working);
        Stage.Play(1);
        PressBuy();
        var question = SceneObject.Find<ConsentView>()!;
        question.OnButtonEvent(question.BTN_Yes);
        // The clock is set right after the purchase, so the card's dates lie a month behind or a
        // year ahead.
        Stage.Skip(TimeSpan.FromDays(-days));
        Stage.Play(1);
        var story = "";
        // The steps add up to days 0, 29, 31 and 396; a card of 30 days is there for the first
        // two.
        foreach (var later in (int[])[0, 29, 2, 365])
        {
            // The purchase has to be written before the restart, as a new LocalStore is made in
            // each round.
            SaveDataManager.FlushAllDatas();
            Again(TimeSpan.FromDays(later));
            Phone.Purchases = new LocalStore(Mood.Working);
            ShopManager.TryRestoreIAPProducts(force: false, GemSubscriptionManager.Sync);
            story += GemSubscriptionManager.HasSubscribedAnyProduct ? "+" : "-";
        }
        Assert.Equal("++--", story);
    }

    /// <summary>
    /// Leaves a paid order that the game has not heard of. Owned is not touched, so the caller sets
    /// the card's end with Own.
    /// </summary>
    private void Order(EProductName name)
    {
        _store.Buy(Card(name), static _ => { });
        _store.Pay(isTold: false);
    }

    [Fact]
    public void ARecordWithoutADateOwesOneDay()
    {
        Own(EProductName.fnamnormal, 20);
        var record = SaveDataManager.GetData<GemSubscriptionSaveData>()!;
        // The card is ten days old and the default date lies in year 1, yet neither span may be
        // paid out.
        record.SetLastRewardedDate(GemSubscriptionManager.Products[0], default);
        Begin();
        Assert.Equal(1, TakePresents());
    }
}
