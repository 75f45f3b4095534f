/*
 * Tests buying from the catalogue of store products up to the answer a buyer gets. Buy installs
 * the TrialStore and sends a request through PurchaseHelper; the answers gather in _told in the
 * order they come. Some come at once, such as Restored or AlreadyHas, while a real payment is
 * answered when the test calls _store.Pay. Other tests read catalogue rows, prices and version
 * limits without paying. Again starts the game anew, which shows what is remembered without the
 * store.
 */
using System.Globalization;
using Catalogue = Corvane.LaunchOps.IAP_v2.DataBase;

namespace Tallgrove.Tests.Commerce;

public sealed class PurchaseTests() : GameFixture(Load)
{
    private const EProductName Pack = EProductName.babydinopack;
    private const EProductName Card = EProductName.monthnormal;
    private const EProductName Gems = EProductName.gem100;

    private readonly TrialStore _store = new();
    private readonly List<EBuyResult> _told = [];

    /// <summary>
    /// Installs the store on each call, so that a purchase after Again uses it too. Without Pay or
    /// an immediate answer nothing is added to _told.
    /// </summary>
    private void Buy(EProductCategory category, EProductName name)
    {
        Phone.Purchases = _store;
        PurchaseHelper.TryBuy(category, name, _told.Add);
    }

    private static string Id(EProductCategory category, EProductName name) => PurchaseItem.Find(category, name)!.ProductId;

    /// <summary>
    /// A row holds the product id, a second column, and at times a category that overrides the one
    /// in the id: sp9noads30d1 says non but ends up Consumable because of the trailing con. The
    /// currency may be in capitals, the category may not. Rows without expected values must be
    /// rejected.
    /// </summary>
    [Theory]
    [InlineData("io.corvane.tallgrove.con.usd.gem100_1.99 a", EProductCategory.Consumable, EProductName.gem100, "1.99")]
    [InlineData("tallgrove.con.usd.piggybanknpu01_1_0.99 a", EProductCategory.Consumable, EProductName.piggybanknpu01_1, "0.99")]
    [InlineData("tallgrove.non.USD.ctpack3d1_4.99 a", EProductCategory.Nonconsumable, EProductName.ctpack3_1, "4.99")]
    [InlineData("tallgrove.non.usd.sp9noads30d1_14.99 a con", EProductCategory.Consumable, EProductName.NoAdsAll_30Days_1, "14.99")]
    [InlineData("tallgrove.con.usd.gem100_1.50 a")]
    [InlineData("tallgrove.con.usd.gem100 a")]
    [InlineData("tallgrove.con.gem100_1.99 a")]
    [InlineData("tallgrove.CON.usd.gem100_1.99 a")]
    [InlineData("tallgrove.con.usd.ctpack3_1_1.99 a")]
    [InlineData("other.con.usd.gem100_1.99 a")]
    [InlineData("tallgrove.con.usd.gem100_1.99")]
    public void AProductsNameTellsWhatItIs(
        string row,
        EProductCategory category = default,
        EProductName name = default,
        string? price = null
    )
    {
        var item = Catalogue.CollectItems(row).Values.SingleOrDefault();
        // A null price marks a row that has to yield no item and exactly one error; a good row
        // yields one item and no error.
        Assert.Equal((category, name, price), (item?.CategoryEnum ?? default, item?.NameEnum ?? default, item?.Price));
        Assert.Equal(price is null ? 1 : 0, Stage.Errors.Count());
    }

    /// <summary>
    /// Fails in both ways a store can here: it reports that it did not start, and it throws when
    /// asked for a product.
    /// </summary>
    private sealed class BrokenStore : IPurchaseService
    {
        public void Start(Action<bool> done) => done(false);

        public StoreProduct? GetProduct(string productId) => throw new InvalidOperationException("broken");
    }

    [Fact]
    public void AStoreThatBreaksLeavesThePricesOfTheCatalogue()
    {
        Phone.Purchases = new BrokenStore();
        // The exception must not reach the caller. The price comes from the catalogue instead,
        // written as $1.99.
        Assert.True(PurchaseHelper.TryGetLocalPrice(EProductCategory.Consumable, Gems, out var price));
        Assert.Equal("$1.99", price);
        var tag = Templates.Copy(Assets.Load<ShopPriceTag>("Shop/PriceTag")!);
        tag.Show(ShopManager.GetRegisteredProduct(412)!.GetCostGroupData(0));
        Assert.False(tag.GO_FakeOff.ActiveSelf, "what was the price before, nobody knows");
    }

    [Fact]
    public void WhatLastsIsSoldOnceAndKnownWithoutTheStore()
    {
        Buy(EProductCategory.Nonconsumable, Pack);
        _store.Pay();
        Buy(EProductCategory.Nonconsumable, Pack);
        Buy(EProductCategory.Consumable, Gems);
        _store.Pay();
        Buy(EProductCategory.Consumable, Gems);
        _store.Pay();
        // The second request for the pack is answered with AlreadyHas and needs no Pay. Gems can
        // be bought again and again.
        Assert.Equal([EBuyResult.Success, EBuyResult.AlreadyHas, EBuyResult.Success, EBuyResult.Success], _told);

        Again();
        // A silent store never says what is owned, yet both callers of TryRestore must get their
        // answer within six seconds. IsRestored stays false, and the pack is known from the game's
        // own record, while the gems leave no entry.
        _store.IsSilent = true;
        var answers = 0;
        Phone.Purchases = _store;
        PurchaseHelper.TryRestore(() => answers++);
        PurchaseHelper.TryRestore(() => answers++);
        Stage.Play(6);
        Assert.Equal((2, false), (answers, PurchaseHelper.IsRestored));
        Assert.Equal([Pack], PurchaseHelper.PurchasedInfos.Select(static info => info.NameEnum));
    }

    [Fact]
    public void WhatTheStoreRemembersIsNotPaidAgain()
    {
        // The store knows the product but the game does not, so Buy is answered with Restored and
        // no payment is asked for.
        _store.Owned[Id(EProductCategory.Nonconsumable, Pack)] = default;
        Buy(EProductCategory.Nonconsumable, Pack);
        Assert.Equal([EBuyResult.Restored], _told);
        Assert.False(_store.IsAsked);
    }

    [Fact]
    public void ASubscriptionEndsAndCanBeBoughtAgain()
    {
        _store.Owned[Id(EProductCategory.Subscription, Card)] = Time.UtcNow.AddDays(1);
        Buy(EProductCategory.Subscription, Card);
        // Two days later the subscription of one day is over. Buying now opens a payment, and
        // until that is made nothing counts as purchased.
        Again(TimeSpan.FromDays(2));
        Assert.False(PurchaseHelper.IsPurchasedItemAfterRestored(EProductCategory.Subscription, Card));
        Buy(EProductCategory.Subscription, Card);
        Assert.Empty(PurchaseHelper.PurchasedInfos);
        // The new end has to be in the store before Pay, or the purchase would be checked against
        // the date that has passed.
        _store.Owned[Id(EProductCategory.Subscription, Card)] = Time.UtcNow.AddDays(30);
        _store.Pay();
        Assert.Equal([EBuyResult.Restored, EBuyResult.Success], _told);
        Assert.True(PurchaseHelper.IsPurchasedItemAfterRestored(EProductCategory.Subscription, Card));
    }

    /// <summary>
    /// Selling stops when the game is older than the least version and a link is set as well.
    /// Without a link even an old version sells.
    /// </summary>
    [Theory]
    [InlineData("99.0.0", "https://example.org", false)]
    [InlineData("0.0.1", "https://example.org", true)]
    [InlineData("99.0.0", "", true)]
    public void VersionsThatAreTooOldSellNothing(string least, string link, bool isSold)
    {
        DataBase.Get<RemoteConfig>(RemoteConfig.USPATH_A)!.value = link;
        DataBase.Get<RemoteConfig>(RemoteConfig.IAP_CIS)!.value = least;
        Buy(EProductCategory.Consumable, Gems);
        Assert.Equal(isSold, _store.IsAsked);
    }

    /// <summary>
    /// The price is divided by what the discount leaves, then shaped by currency. 4.99 at 50
    /// percent gives 9.98 and shows 9.99; 5500 won at 30 percent gives about 7857 and shows 7800.
    /// Strings stand in for decimals, which attributes can't hold.
    /// </summary>
    [Theory]
    [InlineData("USD", "4.99", 50, "9.99")]
    [InlineData("USD", "99.99", 75, "390.99")]
    [InlineData("KRW", "5500", 30, "7800")]
    [InlineData("JPY", "160", 20, "200")]
    [InlineData("XXX", "12", 25, "16")]
    public void ACrossedOutPriceLooksLikeAPrice(string currency, string price, float percent, string shown) =>
        Assert.Equal(
            decimal.Parse(shown, CultureInfo.InvariantCulture),
            IapManager.CalcFakePrice(currency, decimal.Parse(price, CultureInfo.InvariantCulture), percent)
        );
}
