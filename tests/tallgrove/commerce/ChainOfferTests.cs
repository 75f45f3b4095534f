/*
 * Follows a chain of offers through the save, the button, the page and the store. Begin sets the
 * game up and hands over what was paid for earlier, OpenZone starts the chain, and Buy takes a
 * product as the page would. With a paid product nothing is settled until the test lets the
 * TrialStore answer with Pay or Cancel. Again starts the game anew, so Begin has to follow it. The
 * two theories at the end need no running game: they check the definitions from which chains are
 * made.
 */
using Tallgrove.Tests.Analytics;

namespace Tallgrove.Tests.Commerce;

public sealed class ChainOfferTests() : GameFixture(Load)
{
    private const int Zone = 6;
    private const int Free = 700001;
    private const int Video = 700002;
    private const int Paid = 700004;

    private readonly TrialStore _store = new();

    /// <summary>
    /// Looked up anew on each use, so after Again it speaks of the save that was loaded and not of
    /// the one before.
    /// </summary>
    private static ChainOfferSegment? Segment => SaveDataManager.GetData<ChainOfferSaveData>()!.Segment;
    private static OfferButtonView? Button => SceneObject.FindAll<OfferButtonView>().FirstOrDefault(static button => button.RowIndex == 6);

    private void Begin()
    {
        // The store has to be in place before TryHandOverPaid, which asks it for purchases that
        // were never handed over.
        Phone.Purchases = _store;
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.ChainOffer);
        Stage.Play(2);
        ShopManager.TryHandOverPaid();
    }

    private void OpenZone()
    {
        // The stage is written before the event, because whoever hears the event may read the
        // stage.
        User.Stage = Zone;
        User.Save();
        EventCollector.AddEventCount(EGlobalEventType.Open_SpecificZone, 1, Zone);
    }

    private static void Buy(int product, Action<bool>? done = null)
    {
        var sold = ShopManager.GetProduct(product)!;
        ShopManager.TryBuyByProduct(sold, sold.GetCostGroupData(0), EShopPurchaseLocation.ChainOffer, done ?? (static _ => { }));
    }

    /// <summary>What was paid for before a kill moves the chain on, once.</summary>
    [Fact]
    public void EachGiftOpensTheNextUntilTheChainIsOver()
    {
        Begin();
        Assert.Null(Segment);
        OpenZone();
        Assert.Equal((0, 1, true), (Segment!.Round, Segment.CurrentStep, Button is { IsActive: true }));
        Buy(Paid);
        // The product belongs to step 4 and the chain is at 1, so paying for it must not move
        // anything.
        _store.Pay();
        Assert.Equal(1, Segment.CurrentStep); // its turn has not come
        Buy(Free);
        Assert.Equal(2, Segment.CurrentStep);
        // Two steps from 2 lead to 4, the turn of the paid product. They are flushed, as the
        // restart below reads only what was saved.
        SaveDataManager.GetData<ChainOfferSaveData>()!.AdvanceStep();
        SaveDataManager.GetData<ChainOfferSaveData>()!.AdvanceStep();
        SaveDataManager.FlushAllDatas();
        Buy(Paid);
        // The store has the money, but the game is not told before it ends.
        _store.Pay(isTold: false);

        Again();
        Begin();
        // Begin handed the purchase over: from 4 to 5, and not to 6, which a second count would
        // give.
        Assert.Equal((0, 5), (Segment!.Round, Segment.CurrentStep));
        Again(TimeSpan.FromDays(3));
        Begin();
        Assert.False(Button is { IsActive: true });
        Again(TimeSpan.FromDays(11));
        Begin();
        // After the pause the next round begins at its first step.
        Assert.Equal((1, 1, true), (Segment!.Round, Segment.CurrentStep, Button is { IsActive: true }));
        Complaints.None(Stage.Errors);
    }

    [Fact]
    public void TheMakersHearThatAGiftWasOfAChain()
    {
        var videos = new LongVideo();
        Phone.Adverts = videos;
        SessionTimeTracker.Initialize();
        Begin();
        OpenZone();
        // Listens only from here, so that what the start of the game reports stays out.
        var told = Recorder.Hear();
        Buy(Free);
        Buy(Video);
        // The video product is given only when the advert ends, and true says that it was watched.
        videos.End!(true);
        Stage.Play(1);
        Assert.Equal(
            ["Src=chain_offer SrcDetail=free", "Src=ads SrcDetail=chain_offer"],
            told.LinesOf("RewardClaim", "Src", "SrcDetail")
                .Concat(told.LinesOf("CurGet", "Src", "SrcDetail"))
                .Select(static line => line[(line.IndexOf(' ') + 1)..])
                .Distinct()
        );
    }

    [Fact]
    public void OnlyTheFirstCardCanBeTakenAndTheLastTakesTheButtonAway()
    {
        Begin();
        OpenZone();
        Button!.Context!.OnClickCallback!();
        Stage.Play(1);
        var page = SceneObject.Find<ChainOfferPopupView>()!;
        var cards = page.Object.GetAllInChildren<ChainOfferCardView>(includeInactive: false).ToList();
        // A card counts as open when its button is shown and can be pressed, and no lock lies over
        // it.
        var open = cards.Count(static card =>
            card.BTN_ClaimButton.Interactable && !card.GO_Lock.ActiveSelf && card.BTN_ClaimButton.Object.ActiveSelf
        );
        Assert.Equal((7, 1), (cards.Count, open));
        // 102 is the second card while the chain is at its first, so the click must be ignored.
        page.DoEvent(ChainOfferPopupView.EEventType.Click_Claim, 102);
        Assert.Equal(1, Segment!.CurrentStep);
        page.DoEvent(ChainOfferPopupView.EEventType.Click_Claim, 101);
        page.DoEvent(ChainOfferPopupView.EEventType.Click_Claim, 101); // its card is still there
        Assert.Equal(2, Segment.CurrentStep);
        Assert.Null(SceneObject.Find<SimpleToastMessageView>()); // nothing has failed
        // Step 8 is the last: buying its product ends the round, and the button goes.
        while (Segment.CurrentStep < 8)
            SaveDataManager.GetData<ChainOfferSaveData>()!.AdvanceStep();
        Buy(700008);
        Assert.False(Button is { IsActive: true });
    }

    /// <summary>The store may say yes after it has said no.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ThePageFollowsAPurchase(bool isLate)
    {
        Begin();
        OpenZone();
        while (Segment!.CurrentStep < 4)
            SaveDataManager.GetData<ChainOfferSaveData>()!.AdvanceStep();
        Button!.Context!.OnClickCallback!();
        Stage.Play(1);
        var page = SceneObject.Find<ChainOfferPopupView>()!;
        // At step 4 the cards 4 to 8 are left, which makes five; after the purchase four remain.
        Assert.Equal(5, Cards());
        page.DoEvent(ChainOfferPopupView.EEventType.Click_Claim, 104);
        if (isLate)
            _store.Cancel();
        _store.Pay();
        Stage.Play(1);
        // The popups that show the presents stand in the way of the page. ToList fixes the
        // selection before Hide changes what is showing.
        var rounds = PopupManager.GetShowingAutoPlayables().OfType<IPopup>().Where(static popup => popup is not ChainOfferPopup).ToList();
        foreach (var presents in rounds)
            presents.Hide(skipAnim: true);
        Stage.Play(5);
        Assert.Equal((5, 4), (Segment.CurrentStep, Cards()));

        int Cards() => page.Object.GetAllInChildren<ChainOfferCardView>(includeInactive: false).Count();
    }

    /// <summary>
    /// The list is used by round from 0, with blanks around numbers allowed: " 4 , 5" gives 5 in
    /// round 1. Past its end, or when it is empty, group 9 repeats. One bad entry spoils the whole
    /// list, so "4,x" gives 0 even in round 0, where 4 stands.
    /// </summary>
    [Theory]
    [InlineData("", 0, 9)]
    [InlineData(" 4 , 5", 1, 5)]
    [InlineData("4,5", 2, 9)]
    [InlineData("4,,5", 0, 0)]
    [InlineData("4,0", 0, 0)]
    [InlineData("4,x", 0, 0)]
    public void ChainsFollowEachOtherAndThenRepeat(string sequence, int round, int expected)
    {
        var def = new ChainOfferDef(
            new ChainOfferData
            {
                id = 1,
                group_id = 1,
                start_zone_id = 2,
                end_zone_id = 3,
                seq_offer_group_ids = sequence,
                repeat_offer_group_id = 9,
            }
        );
        def.ExcutePostProcessing();
        Assert.Equal(expected, def.Covers(3) ? def.GetOfferGroupId(round) : 0);
    }

    /// <summary>
    /// The orders may come in any sequence, but sorted they must run 1, 2, 3 and so on: 1, 2, 4 has
    /// a hole and 2, 3 lacks its beginning.
    /// </summary>
    [Theory]
    [InlineData(true, 1, 2, 3)]
    [InlineData(true, 3, 1, 2)]
    [InlineData(false, 1, 2, 4)]
    [InlineData(false, 2, 3)]
    public void AChainHasNoGap(bool isValid, params int[] orders) =>
        Assert.Equal(
            isValid,
            new ChainOfferGroup(
                1,
                orders.Select(static order => new ChainOfferGroupDef(
                    new ChainOfferGroupData
                    {
                        id = order,
                        order = order,
                        product_id = 1,
                    }
                ))
            ).IsValid
        );
}
