/*
 * Tests the popups that offer packs: when one may open, for which levels, what closes it, and how
 * it shares the screen with other popups. The first two tests put small definitions straight into
 * the rules, without a popup. The others open real offers by id with
 * PromotionalOfferManager.ShowPopupForced, press the buttons found in the scene and let TrialStore
 * pay or cancel. Popups and rewards appear over time, so Stage.Play has to run between an action
 * and its check.
 */
namespace Tallgrove.Tests.Commerce;

public sealed class PromotionalOfferTests() : GameFixture(Load)
{
    private const int TravelPack = 10204;

    private readonly TrialStore _store = new();

    /// <summary>
    /// Builds a definition that holds just the three limits; its other fields keep their defaults.
    /// </summary>
    private static PromotionalOfferPopupDef Limits(int daily, int all, int reset) =>
        new(
            new PromotionalOfferPopupData
            {
                number_of_show_daily = daily,
                number_of_show_accum = all,
                playday_for_reset = reset,
            }
        );

    /// <summary>On which days of play it opens, if it is asked for twice a day.</summary>
    [Theory]
    [InlineData(1, 3, 7, "1 2 3 11 12 13")]
    [InlineData(1, 1, -1, "1")]
    [InlineData(2, 3, 2, "1 1 2 5 6 6 9 9 10 13")]
    [InlineData(5, 0, -1, "")]
    public void ItRestsWhenItHasOpenedOften(int daily, int all, int reset, string expected)
    {
        // With limits 1, 3 and 7 the offer opens on days 1, 2 and 3, and the second request of
        // each day is refused. The third opening uses up the total, and it rests until more than
        // seven days have passed: 11 - 3 = 8. A reset of -1 brings it back on none of the 13 days,
        // and a total of 0 never lets it open.
        var (limits, saved, days) = (Limits(daily, all, reset), new PromotionalOfferSaveSegment(1), new List<int>());
        for (var day = 1; day < 14; day++)
        {
            for (var i = 0; i < 2; i++)
                if (saved.ValidateShowState(limits, day))
                {
                    // ValidateShowState just answers; the opening has to be counted here, or the
                    // second request of the day would pass as well.
                    saved.UpdateShowCount(limits, day);
                    days.Add(day);
                }
        }
        Assert.Equal(expected, string.Join(' ', days));
    }

    /// <summary>
    /// Both ends belong to the range, and experience counts within the level at each end: from 5 at
    /// 0.5, level 5 with 0.4 is too early and with 0.5 is in. An upper end of 0 and 0 means no
    /// upper end, so level 60 passes. With 0 and 0.5 the end is real, and level 1 already lies
    /// beyond it.
    /// </summary>
    [Theory]
    [InlineData(5, 0.5, 0, 0, 5, 0.4, false)]
    [InlineData(5, 0.5, 0, 0, 5, 0.5, true)]
    [InlineData(5, 0.5, 0, 0, 60, 0, true)]
    [InlineData(3, 0, 7, 0.2, 7, 0.2, true)]
    [InlineData(3, 0, 7, 0.2, 7, 0.3, false)]
    [InlineData(3, 0, 7, 0.2, 8, 0, false)]
    [InlineData(0, 0, 0, 0.5, 1, 0, false)]
    public void ItIsForCertainLevels(int from, float fromExp, int to, float toExp, int level, float exp, bool expected) =>
        Assert.Equal(
            expected,
            new PromotionalOfferPopupDef(
                new PromotionalOfferPopupData
                {
                    active_level = from,
                    active_exp = fromExp,
                    max_active_level = to,
                    max_active_exp = toExp,
                }
            ).IsForLevel(level, exp)
        );

    /// <summary>Bought out it closes, and whoever asked for it goes on.</summary>
    [Fact]
    public void APackClosesWhenNothingIsLeftOfIt()
    {
        Phone.Purchases = _store;
        var closed = 0;
        PromotionalOfferManager.ShowPopupForced(TravelPack, () => closed++);
        // Adds 100 rather than 1, so that a call of this callback can't be mistaken for the first
        // offer's closing. The final count of 1 shows that it was not called.
        PromotionalOfferManager.ShowPopupForced(1, () => closed += 100);
        Stage.Play(1);
        var card = SceneObject.Find<ChapterPackOfferPopupView>()!.Object.GetAllInChildren<ShopProductView>(includeInactive: false).First();
        var buy = card.Object.GetAllInChildren<Button>(includeInactive: false).Last();
        buy.Press();
        // A cancelled payment leaves the popup open and its callback uncalled, so the same button
        // can be pressed again.
        _store.Cancel();
        Stage.Play(1);
        Assert.Equal(0, closed);
        buy.Press();
        _store.Pay();
        Stage.Play(10); // it goes into the shop's button first
        Assert.Equal((1, true), (closed, ShopManager.IsSoldOut(1204)));
        Complaints.None(Stage.Errors);
    }

    /// <summary>There are five of it.</summary>
    [Fact]
    public void AFriendsPackStaysForWhoeverWantsAnother()
    {
        // The ally is given beforehand without its own popup, so that nothing stands in front of
        // the offer.
        RewardManager.Receive([new RewardInfo(ERewardType.Ally, 401, 1)], EEarnLocationType.free, null, showAllyPopup: false);
        Phone.Purchases = _store;
        var (gems, isClosed) = (ECurrencyType.Gem.GetCurrency(), false);
        PromotionalOfferManager.ShowPopupForced(20401, () => isClosed = true);
        Stage.Play(1);
        var page = SceneObject.Find<AllyPackOfferPopupView>()!;
        page.Object.GetAllInChildren<ShopProductView>(includeInactive: false)
            .First()
            .Object.GetAllInChildren<Button>(includeInactive: false)
            .Last()
            .Press();
        _store.Pay();
        Stage.Play(1);
        // One of five is gone, so a label reads 4/5, the 500 gems have arrived, and the page is
        // still open.
        Assert.Equal(
            (gems + 500, true, false),
            (ECurrencyType.Gem.GetCurrency(), page.Object.GetAllInChildren<Label>().Any(static label => label.Text == "4/5"), isClosed)
        );
        // The page closes even when it is told of no particular button.
        page.OnButtonEvent(null!);
        Stage.Play(1);
        Assert.True(isClosed);
    }

    /// <summary>Also when the offer has come by itself, and stays open. The friend comes first.</summary>
    [Fact]
    public void WhatIsBoughtInAnOfferIsShownAtOnce()
    {
        RewardManager.Receive([new RewardInfo(ERewardType.Ally, 401, 1)], EEarnLocationType.free, null, showAllyPopup: false);
        Phone.Purchases = _store;
        GlobalScheduler.SetEnable(true);
        // The three delegates say whether the job may start, what it does, and whether it is over.
        // The last stays false while the offer is showing, so the job is still running when the
        // purchase wants to show its own popups. Those must not wait for it.
        GlobalScheduler.ScheduleUnasked(
            static () => true,
            static () => PromotionalOfferManager.ShowPopupForced(20401, null),
            static () => PopupManager.Take<AllyPackOfferPopup, StripOfferPopup.PopupContext>() is not { IsShowing: true }
        );
        Stage.Play(1);
        SceneObject
            .Find<AllyPackOfferPopupView>()!
            .Object.GetAllInChildren<ShopProductView>(includeInactive: false)
            .First()
            .Object.GetAllInChildren<Button>(includeInactive: false)
            .Last()
            .Press();
        _store.Pay();
        Stage.Play(1);
        Assert.Equal((true, false), (GachaEggManager.IsGachaPopupShowing, RewardResultView.IsShowing));
        // The list of rewards waits behind the egg popup and comes up once that is hidden.
        PopupManager.GetShowingAutoPlayables().OfType<GachaEggPopup>().Single().Hide();
        Stage.Play(1);
        Assert.True(RewardResultView.IsShowing);
    }

    [Fact]
    public void WhatComesByItselfWaitsUntilThePlayerHasClosedThePage()
    {
        GlobalScheduler.SetEnable(true);
        PromotionalOfferManager.ShowPopupForced(101, null);
        var present = new SceneObject("A page that is no popup");
        present.Add<FieldCover>();
        Stage.Play(1);
        var isShown = false;
        GlobalScheduler.ScheduleUnasked(static () => true, () => isShown = true, static () => true);
        // Each pass checks first and then takes one obstacle away. The empty action gives the job
        // a second with popup and page both open, HideAllPopup leaves the page with the
        // FieldCover, and Destroy removes that too. The job may run after the last step and not
        // before.
        foreach (var close in (Action[])[static () => { }, PopupManager.HideAllPopup, present.Destroy])
        {
            Assert.False(isShown);
            close();
            Stage.Play(1);
        }
        Assert.True(isShown);
    }

    [Theory]
    [InlineData(101)]
    [InlineData(TravelPack)]
    [InlineData(20401)]
    [InlineData(30103)]
    [InlineData(30105)]
    public void EachKindHasItsPage(int offer)
    {
        // One setup serves the five offers: an ally is owned and the level is 12 before the offer
        // is opened.
        RewardManager.Receive([new RewardInfo(ERewardType.Ally, 401, 1)], EEarnLocationType.free, null, showAllyPopup: false);
        UserManager.DEV_SetLevel(12);
        var isClosed = false;
        PromotionalOfferManager.ShowPopupForced(offer, () => isClosed = true);
        Stage.Play(1);
        // The page is recognised by the interface the offer popups share, so the test needs no
        // view type for each kind. The callback must wait until the popup is hidden.
        Assert.Equal((true, false), (PopupManager.GetShowingAutoPlayables().OfType<IPromotionalOfferPopup>().Any(), isClosed));
        PopupManager.HideAllPopup();
        Stage.Play(1);
        Assert.True(isClosed);
        Complaints.None(Stage.Errors);
    }

    [Fact]
    public void HowOftenItWasSeenIsTakenFromOlderFiles()
    {
        // The older file has to exist before the game loads its data, hence early. File name and
        // content are both written encoded. The days 4 and 5 differ, so that a mix-up of the daily
        // and the total day would show.
        Again(early: static () =>
            Corvane.Core.FileSaveUtil.Save(
                $"ShopPopupDataInst_{TravelPack}",
                """{"key_spdi_nsd":1,"key_spdi_nsa":1,"key_spdi_lsdd":4,"key_spdi_lsad":5}""",
                useEncodeFileName: true,
                useEncodeData: true
            )
        );
        var saved = SaveDataManager.GetData<PromotionalOfferSaveData>()!.GetOrCreateSegment(TravelPack);
        Assert.Equal((1, 4, 5), (saved.NumberOfShowedAccum, saved.LastShowedPlaydayByDaily, saved.LastShowedPlaydayByAccum));
    }
}
