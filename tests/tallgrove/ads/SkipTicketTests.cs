/*
 * Checks the tickets that stand for a rewarded video, and the pass that brings ten of them.
 * `Watch` asks for a video and tells what paid for it, `BuyPass` buys through the `TrialStore`,
 * and `Again` starts the game over from what was saved. Several tests switch saving off in the
 * middle of a step and start over, to see that things that belong together are saved together.
 */
using Tallgrove.Tests.Commerce;

namespace Tallgrove.Tests.Ads;

public sealed class SkipTicketTests() : GameFixture(Load)
{
    private const int Day = 10; // tickets that the pass brings

    private readonly TrialStore _store = new();

    private static int Tickets => ECurrencyType.RVSkipTicket.GetCurrency();

    /// <summary>
    /// Gives null when the video fails. The result is read right after the call, so it has to come
    /// within it, as it does when a ticket pays.
    /// </summary>
    private static string? Watch()
    {
        string? method = null;
        AdsHelper.RewardedVideo.ShowWithResult(
            ERewardedPlacement.ReviveRV,
            result => method = result.Success ? result.Method : null,
            operationId: null,
            paymentSelected: null,
            costSource: default,
            costDetail: null
        );
        return method;
    }

    private void BuyPass()
    {
        Phone.Purchases = _store;
        var isBought = false;
        RVSkipTicketManager.TryBuyProduct(done => isBought = done);
        _store.Pay();
        Assert.True(isBought);
    }

    /// <summary>Its page tells it again when the player comes back from another.</summary>
    [Fact]
    public void AButtonThatHearsTheSameAgainLooksTheSame()
    {
        var canvas = new SceneObject("Canvas");
        canvas.Add<Canvas>();
        var button = Templates.Copy(Assets.Load<RVCostView>("Ads/RVCostView")!, canvas);
        button.SetShowRemainCount(false);
        button.SetRemainCountText("");
        Stage.Play(0.1);
        var place = button.TMP_Recive.Object.Rect!.Centre;
        // The same empty text a second time: the label's centre must not move, so nothing may be
        // added to its place on each call.
        button.SetRemainCountText("");
        Stage.Play(0.1);
        Assert.Equal(place, button.TMP_Recive.Object.Rect!.Centre);
    }

    /// <summary>Nobody has to own the pass: days bring tickets, too.</summary>
    [Fact]
    public void ATicketStandsForAVideo()
    {
        Assert.False(AdsHelper.RewardedVideo.IsAdReady);
        Assert.Null(Watch());
        CurrencyManager.Get(ECurrencyType.RVSkipTicket, 1, default, isSaveImmediately: true);
        Assert.True(AdsHelper.RewardedVideo.IsAdReady);
        Assert.Equal("Ticket", Watch());
        // After starting over the ticket is still gone, so spending it was saved.
        Again();
        Assert.Equal(0, Tickets);
        Assert.Null(Watch());
    }

    [Fact]
    public void AKillTakesNoTicketWithoutWhatItBuys()
    {
        CurrencyManager.Get(ECurrencyType.RVSkipTicket, 1, default, isSaveImmediately: true);
        // Saving stops just as the result arrives. If the ticket had been taken in a save of its
        // own before that, it would be missing below without anything to show for it.
        AdsHelper.RewardedVideo.Show(ERewardedPlacement.GemRV, static _ => SaveDataManager.DisableSaveAll());
        Again();
        Assert.Equal(1, Tickets);
    }

    /// <summary>Those that the pass has brought are used first, and only what is left of them goes with it.</summary>
    [Fact]
    public void EarnedTicketsOutliveThePass()
    {
        CurrencyManager.Get(ECurrencyType.RVSkipTicket, 3, default, isSaveImmediately: true);
        BuyPass();
        // There are 3 earned tickets and 10 of the pass. This takes one of the ten; at the end the
        // other nine go and 3 stay. Had an earned one been taken, 2 would be left.
        Assert.Equal("Ticket", Watch());
        Again(TimeSpan.FromDays(30));
        Stage.Play(0.1);
        Assert.Equal((false, 3), (RVSkipTicketManager.IsActive, Tickets));
    }

    [Fact]
    public void AKillWhileThePassEndsLeavesNoneOfItsTickets()
    {
        BuyPass();
        // Added after the purchase, whose own tickets would set it off too early. From the first
        // change of currency at the pass's end nothing more is saved.
        CurrencyManager.OnAddCurrencyAmount += static (_, _) => SaveDataManager.DisableSaveAll();
        Stage.Skip(TimeSpan.FromDays(30));
        Stage.Play(2);
        Again();
        Assert.Equal((false, 0), (RVSkipTicketManager.IsActive, Tickets));
    }

    /// <summary>An empty battery, or somebody who sets his clock: he has paid for thirty days.</summary>
    [Theory]
    [InlineData(-365)]
    [InlineData(-40)]
    [InlineData(365)]
    public void APassBoughtOnAWrongClockLastsAsLongAsAnother(int days)
    {
        Stage.Skip(TimeSpan.FromDays(days));
        Stage.Play(2);
        BuyPass();
        // Puts the clock right again. A pass counted from the wrong date would be over at once
        // after -40, and after 365 it would still run a year from now.
        Stage.Skip(TimeSpan.FromDays(-days));
        Stage.Play(5);
        Assert.True(RVSkipTicketManager.IsActive, "lost in the running game");
        var story = "";
        // The steps add up to days 0, 29, 30, 365 and 370. The pass holds on the first two, and
        // the last two make sure that it does not come back around the wrong date.
        foreach (var later in (int[])[0, 29, 1, 335, 5])
        {
            SaveDataManager.FlushAllDatas();
            Again(TimeSpan.FromDays(later));
            story += RVSkipTicketManager.IsActive ? "+" : "-";
        }
        Assert.Equal("++---", story);
    }

    [Fact]
    public void ThePassBringsTicketsEachDayUntilItEnds()
    {
        Assert.False(RVSkipTicketManager.IsCardShown); // its button has not come yet
        BuyPass();
        Assert.True(RVSkipTicketManager.IsCardShown);
        Assert.Equal((true, Day), (RVSkipTicketManager.IsActive, Tickets));
        Assert.Equal("Ticket", Watch());
        Again(TimeSpan.FromDays(29));
        Stage.Play(0.1);
        // One of the ten had been used, and after 29 days there are ten again: a new day fills
        // them up and does not add ten more.
        Assert.Equal((true, Day), (RVSkipTicketManager.IsActive, Tickets));
        Again(TimeSpan.FromDays(1));
        Stage.Play(0.1);
        Assert.Equal((false, 0), (RVSkipTicketManager.IsActive, Tickets));
        // Once it is over, the pass can be bought again and brings its tickets at once.
        BuyPass();
        Assert.Equal((true, Day), (RVSkipTicketManager.IsActive, Tickets));
    }
}
