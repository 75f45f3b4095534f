/*
 * Checks how long the pass that replaces every rewarded video lasts, and when its button, its page
 * and its price are there. `Buy` pays through a `TrialStore`, `Again` starts the game over from
 * what was saved, after the given time if there is one, and `RVNoAdsManager` is then asked whether
 * videos are skipped. The player's level has to be set before buying, as there is no product on
 * offer below it.
 */
using Tallgrove.Tests.Commerce;

namespace Tallgrove.Tests.Ads;

public sealed class NoAdsPassTests() : GameFixture(Load)
{
    private const int Days = 30;

    private readonly TrialStore _store = new();

    /// <summary>
    /// The store has to be in place before the purchase begins, and the purchase is complete after
    /// `Pay`. `Product` is null while a pass runs, so this is for a player who may buy one now.
    /// </summary>
    private void Buy()
    {
        Phone.Purchases = _store;
        var product = RVNoAdsManager.Product!;
        ShopManager.TryBuyByProduct(product, product.GetCostGroupData(0), EShopPurchaseLocation.Shop, static _ => { });
        _store.Pay();
    }

    [Fact]
    public void ItStandsForEveryVideoUntilItEnds()
    {
        UserManager.DEV_SetLevel(12);
        // No video is ready, so the success of `Show` further down can come from the pass alone.
        Assert.False(AdsHelper.RewardedVideo.IsAdReady);
        Buy();
        Again(TimeSpan.FromDays(Days - 1));
        bool? isSeen = null;
        AdsHelper.RewardedVideo.Show(ERewardedPlacement.ReviveRV, seen => isSeen = seen);
        // While the pass runs there is no product, so it cannot be bought twice over.
        Assert.Equal((true, true, null), (isSeen, RVNoAdsManager.IsSkipAllAds, RVNoAdsManager.Product));
        Again(TimeSpan.FromDays(1));
        Assert.False(RVNoAdsManager.IsSkipAllAds);
        Buy();
        Assert.True(RVNoAdsManager.IsSkipAllAds);
    }

    [Theory]
    [InlineData("Asia/Seoul")]
    [InlineData("Australia/Sydney")] // its summer time ends meanwhile
    public void ItsLastDayEndsAtThePlayersOwnMidnight(string place)
    {
        // Holds for this test and is undone when the test ends.
        using var zone = new OtherZone(place);
        // Goes to one o'clock in the night. In Seoul, nine hours ahead, that is 16:00 UTC of the
        // day before, so counting days in UTC would give another end.
        Stage.Skip(DateTimeHelper.Now.Date.AddDays(1).AddHours(1) - DateTimeHelper.Now); // in UTC it is still the day before
        UserManager.DEV_SetLevel(12);
        Buy();
        // The midnight is taken in local time first and converted afterwards, with the offset
        // valid on that later day. This is what takes in a change of summer time.
        var end = DateTimeHelper.Now.Date.AddDays(Days).ToUniversalTime();
        Again(end - DateTimeHelper.UtcNow - TimeSpan.FromMinutes(30));
        Assert.True(RVNoAdsManager.IsSkipAllAds);
        // Reaches the end exactly, and the pass is already over: the midnight itself no longer
        // belongs to it.
        Again(TimeSpan.FromMinutes(30));
        Assert.False(RVNoAdsManager.IsSkipAllAds);
    }

    /// <summary>By the game's clock, as everything else.</summary>
    [Fact]
    public void TheMakersCanEndItForEverybody()
    {
        UserManager.DEV_SetLevel(12);
        Buy();
        // The date lies well before the pass's own end, so it must be this date that ends it. The
        // invariant form keeps the machine's culture out of the text.
        DataBase.Get<StaticDefine>(StaticDefine.RN_EXPIRE_DATE)!.value = Time
            .LocalNow.AddDays(2)
            .ToString("s", System.Globalization.CultureInfo.InvariantCulture);
        Assert.True(RVNoAdsManager.IsSkipAllAds);
        DateTimeHelper.Adjust(3, 0, 0);
        Assert.False(RVNoAdsManager.IsSkipAllAds);
    }

    [Theory]
    [InlineData(11, false)]
    [InlineData(12, true)]
    public void ItsButtonComesWithTheLevelAndGoesWithThePurchase(int level, bool isThere)
    {
        UserManager.DEV_SetLevel(level);
        Assert.Equal((isThere, isThere), (IsShown(), RVNoAdsManager.ShownProduct is not null));
        // At level 11 there is nothing to buy; the last check then just repeats that the button is
        // missing.
        if (isThere)
            Buy();
        Assert.False(IsShown());

        static bool IsShown() => SceneObject.Find<RVNoAdsIconView>() is { Object.ActiveSelf: true };
    }

    [Fact]
    public void TheFirstVideoBringsTheLowerPriceWhoseTimeItsButtonTells()
    {
        UserManager.DEV_SetLevel(12);
        Assert.Empty(Times());
        EventCollector.AddEventCount(EGlobalEventType.RewardVideo);
        Assert.Single(Times());

        // The button has no label until the lower price runs, so counting labels is enough to find
        // the remaining time.
        static List<Label> Times() => SceneObject.Find<RVNoAdsIconView>()!.Object.GetAllInChildren<Label>();
    }

    /// <summary>Its page then says what the pass usually costs, and whoever buys it there pays that.</summary>
    [Fact]
    public void ItsPageStaysWhenTheLowerPriceEnds()
    {
        UserManager.DEV_SetLevel(12);
        EventCollector.AddEventCount(EGlobalEventType.RewardVideo);
        Phone.Purchases = _store;
        RVNoAdsManager.ShowPopup();
        Stage.Play(1);
        Assert.True(Says(RVNoAdsManager.Product!) && ShopManager.CheckSaleProduct(EShopCategory.IAP_RV_NoAds));
        // Three days outlast the lower price, and the two seconds give the open page time to write
        // the usual one.
        Stage.Skip(TimeSpan.FromDays(3));
        Stage.Play(2);
        Assert.True(Says(RVNoAdsManager.Product!) && !ShopManager.CheckSaleProduct(EShopCategory.IAP_RV_NoAds));

        // `Product` is read anew for each check, so the page is compared with the price valid at
        // that moment. Hidden labels do not count.
        static bool Says(IShopProduct product) =>
            SceneObject
                .Find<RVNoAdsPopupView>()!
                .Object.GetAllInChildren<Label>()
                .Any(label => label.Object.ActiveInHierarchy && label.Text == product.LocalPrice);
    }

    /// <summary>The later of two passes counts, so that nothing paid for gets lost.</summary>
    [Theory]
    [InlineData(-40, 0, false)]
    [InlineData(-5, 0, true)]
    [InlineData(-40, 1, true)]
    public void ThePassOfAnotherDeviceCounts(int daysAgo, int boughtHere, bool isHeld)
    {
        UserManager.DEV_SetLevel(12);
        if (boughtHere > 0)
            Buy();
        // The listener comes before the fetch, so that somebody is there to take the value.
        SaveDataManager.GetData<RVNoAdsSaveData>()!.RegistAccountListener();
        CloudValues.Fetch(
            "acc_key_esat",
            DateTimeHelper.UtcNow.AddDays(daysAgo).ToString("yyyy/MM/dd HH:mm:ss", System.Globalization.CultureInfo.InvariantCulture)
        );
        Again();
        Assert.Equal(isHeld, RVNoAdsManager.IsSkipAllAds);
    }
}
