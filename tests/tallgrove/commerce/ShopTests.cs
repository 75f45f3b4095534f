/*
 * Plays purchases, restarts and restores against a TrialStore and checks that what was paid for
 * reaches the player once. Buy hands the store to Phone.Purchases and opens a purchase; orders for
 * money then wait until the test calls Pay or Cancel on _store, and the shop's answers collect in
 * _told. Again() starts the game over, while _store lives in the test and keeps its paid orders
 * and owned products. Tests therefore put _store back into Phone.Purchases after a restart, before
 * TryHandOverPaid or a restore looks for open orders.
 */
using Tallgrove.Tests.Analytics;

namespace Tallgrove.Tests.Commerce;

public sealed class ShopTests() : GameFixture(Load)
{
    /// <summary>
    /// Brings 120 gems and 5 Juice and can be bought once, hence the (120, 5, 1) that many tests
    /// expect of Has.
    /// </summary>
    private const int StationPack = 300001;
    private const int EggCollector = 501;
    private const ECurrencyType Juice = ECurrencyType.Dragonfly_Liquid_01;

    private readonly TrialStore _store = new();
    /// <summary>
    /// Answers in the order they came, so _told[^1] is the latest. Comparing the whole list also
    /// shows an answer that came twice or not at all.
    /// </summary>
    private readonly List<bool> _told = [];

    /// <summary>
    /// Looked up on each read, so after Again() it gives the product of the running game and not
    /// one kept from before.
    /// </summary>
    private static IShopProduct Pack => ShopManager.GetProduct(StationPack)!;
    private static (int Gems, int Juice, int Purchases) Has =>
        (CurrencyManager.GetCurrencyAmount(ECurrencyType.Gem), UserManager.GetCargoAmount(Juice), Pack.NumberOfPurchased);

    private void Buy(int product) => Buy(ShopManager.GetProduct(product), ShopManager.GetProduct(product)!.GetCostGroupData(0));

    /// <summary>
    /// Marks the product as owned in the store without any order, under the store's id of its first
    /// cost. It fits only products whose first cost has an IapProduct with an Item; others throw
    /// here.
    /// </summary>
    private void Own(int product) =>
        _store.Owned[ShopManager.GetProduct(product)!.GetCostGroupData(0)!.IapProduct!.Item!.ProductId] = DateTime.MaxValue;

    private void Restore()
    {
        Phone.Purchases = _store;
        ShopManager.TryRestoreIAPProducts(force: true, null);
    }

    /// <summary>
    /// Takes product and cost apart, and takes null, so that a test can offer pairs that do not
    /// belong together. It pays nothing itself.
    /// </summary>
    private void Buy(IShopProduct? product, IShopCostData? cost)
    {
        Phone.Purchases = _store;
        ShopManager.TryBuyByProduct(product, cost, EShopPurchaseLocation.None, _told.Add);
    }

    /// <summary>The game is killed before it hears that the player has paid, or before the store hears that the player has it.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, true)]
    [InlineData(true, false)]
    public void WhatIsPaidForArrivesOnce(bool isTold, bool isDeafToFinish)
    {
        Buy(Pack, Pack.GetCostGroupData(0));
        _store.IsDeafToFinish = isDeafToFinish;
        _store.Pay(isTold);
        // The first round delivers or closes what the kill left open; the second shows that one
        // more start adds nothing. The store hears again from here on, or its paid orders could
        // never become empty.
        for (var i = 0; i < 2; i++)
        {
            Again();
            Phone.Purchases = _store;
            _store.IsDeafToFinish = false;
            ShopManager.TryHandOverPaid();
            Assert.Equal((120, 5, 1), Has);
            Assert.Empty(_store.PaidOrders);
        }
    }

    /// <summary>As when something holds a file while the game starts.</summary>
    [Fact]
    public void WhatCouldNotBeKeptIsNotSoldAndWaitsIfItWasPaidFor()
    {
        Buy(Pack, Pack.GetCostGroupData(0));
        SaveDataManager.GetData<CurrencySaveData>()!.DisableSave();
        _store.Pay();
        // The gems could not be saved, so the order has to stay in the store: it is the only
        // record from which the next start can deliver.
        Assert.Single(_store.PaidOrders);
        Buy(Pack, Pack.GetCostGroupData(0));
        Assert.False(_told[^1]);
        Again();
        Phone.Purchases = _store;
        ShopManager.TryHandOverPaid();
        Assert.Equal((120, 5, 1), Has);
        Assert.Empty(_store.PaidOrders);
    }

    /// <summary>All else is.</summary>
    [Theory]
    [InlineData(200001, typeof(BattlePassSaveData))]
    [InlineData(501, typeof(EggCollectSaveData))]
    [InlineData(441, typeof(RefillCurrencySaveData))]
    [InlineData(411, typeof(RVNoAdsSaveData))]
    [InlineData(StationPack, typeof(UserSaveData))]
    public void NothingIsSoldWhoseDocumentCannotBeWritten(int product, Type document)
    {
        SaveDataManager.GetData(document)!.DisableSave();
        Buy(product);
        // IsAsked is false because the refusal comes before the store is asked, so no money can be
        // taken for goods that would be lost.
        Assert.Equal((false, false), (_store.IsAsked, _told[^1]));
        Buy(113);
        _store.Pay();
        Assert.Equal((100, true), (Has.Gems, _told[^1]));
    }

    /// <summary>An answer that is late, or lost, leaves the order in the store.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void NobodyPaysTwiceForWhatCanBeHadOnce(bool isGivenUp)
    {
        Buy(Pack, Pack.GetCostGroupData(0));
        // Play(31) outlasts the shop's wait. Given up, the first purchase answers false, and the
        // second Buy finds the paid order and delivers it: [false, true]. Otherwise the payment is
        // made during the wait and found when it ends: [true]. Either way there is one pack.
        if (isGivenUp)
            Stage.Play(31);
        _store.Pay(isTold: false);
        if (isGivenUp)
            Buy(Pack, Pack.GetCostGroupData(0));
        else
            Stage.Play(31);
        Assert.Equal(isGivenUp ? [false, true] : [true], _told);
        Assert.Equal((120, 5, 1), Has);
    }

    [Fact]
    public void OneThingThatFailsComesLaterAndAlone()
    {
        var juice = DataBase.Get<ShopProductItem>(3000011)!;
        Buy(Pack, Pack.GetCostGroupData(0));
        // Spoils only the Juice row of the pack. The gems arrive and the purchase counts, giving
        // (120, 0, 1); once the row is mended, a restart brings the 5 Juice without adding gems
        // again.
        juice.item_id = 666;
        _store.Pay();
        Assert.Equal((120, 0, 1), Has);
        juice.item_id = (int)Juice;
        for (var i = 0; i < 2; i++)
        {
            Again();
            Phone.Purchases = _store;
            ShopManager.TryHandOverPaid();
            Assert.Equal((120, 5, 1), Has);
            Assert.Empty(_store.PaidOrders);
        }
    }

    /// <summary>Each way to pay for each product, also those that bring nothing for days.</summary>
    [Fact]
    public void AllThatIsOnSaleCanBeHandedOver()
    {
        var videos = new LongVideo();
        Phone.Adverts = videos;
        // The query is lazy: Reverse buffers the table, but GetProduct runs only as the loop
        // reaches a row, with the earlier purchases already made. Rows without a product are
        // dropped by OfType.
        var products = StaticsShopProduct
            .GetAll()
            .Reverse()
            .Select(static def => ShopManager.GetProduct(def.ID))
            .OfType<IShopProduct>()
            .Where(static product => product.ShopCategoryEnum != EShopCategory.GemSubscription); // has a screen of its own
        foreach (var product in products)
        {
            // A product that can be bought without limit is tried with all its costs. Any other is
            // tried with its first cost only, as a second purchase would be refused.
            foreach (var cost in product.Costs.Take(product.CanPurchaseUnlimited ? int.MaxValue : 1))
            {
                var bought = product.NumberOfPurchased;
                // Grants the price first, so that a refusal cannot come from an empty purse.
                CurrencyManager.Get(cost.CurrencyTypeEnum, cost.CurrencyValue, default, false);
                Buy(product, cost);
                // Money waits for the store and a video for its end; with other currencies the
                // answer must have come within Buy.
                if (cost.CurrencyTypeEnum == ECurrencyType.USD)
                    _store.Pay();
                else if (cost.CurrencyTypeEnum == ECurrencyType.Ads)
                {
                    videos.End!(true);
                    Stage.Play(1);
                }
                Assert.True(
                    _told[^1],
                    $"{product.ProductId} cannot be bought with {cost.CurrencyTypeEnum}: is its category in "
                        + $"{nameof(EShopCategory)}, and has {nameof(ProductItemKind)} a row for all that it holds? "
                        + $"{string.Join('\n', Stage.Errors)}"
                );
                Assert.True(bought + 1 == product.NumberOfPurchased, $"Paid for {product.ProductId}, the player gets another product.");
            }
        }
        Assert.Empty(_store.PaidOrders);
        Assert.True(AllyManagementManager.IsCollected(601));
        Complaints.None(Stage.Errors);
    }

    /// <summary>
    /// Compares both ways: a kind without a row fails, and so does a row for Unknown or EventPass.
    /// </summary>
    [Fact]
    public void EveryKindOfGoodsHasItsRow() =>
        Assert.Equal(
            Enum.GetValues<EShopProductItemType>().Except([EShopProductItemType.Unknown, EShopProductItemType.EventPass]).Order(),
            ProductItemKind.All.Keys.Order()
        );

    /// <summary>After a new installation, or when it was bought on another device.</summary>
    [Fact]
    public void WhatThePlayerOwnsComesBackOnce()
    {
        Own(EggCollector);
        for (var i = 0; i < 2; i++)
        {
            Restore();
            Assert.True(EggCollectManager.IsEggCollectorActiveInField(1));
            Assert.Equal(1, ShopManager.GetProduct(EggCollector)!.NumberOfPurchased);
            Again();
        }
    }

    [Theory]
    [InlineData("a held file")]
    [InlineData("a bad value from afar")]
    [InlineData("an order, too")]
    public void WhatThePlayerOwnsComesBackOnceIn(string trouble)
    {
        // Each trouble disturbs the first Restore. After the restart a second one must leave the
        // product active and counted once, whether or not the first succeeded.
        Own(EggCollector);
        if (trouble == "a held file")
            SaveDataManager.GetData<EggCollectSaveData>()!.DisableSave();
        else if (trouble == "a bad value from afar")
            Again(early: static () =>
            {
                // The tables must be loaded before the row can be changed, and early lets this
                // happen while the game is starting.
                UI.Tables.Load();
                DataBase.Get<StaticDefine>(StaticDefine.EGGCOLLECTOR_EXPOSE_LVEXP)!.value = "6";
            });
        else
        {
            Buy(EggCollector);
            // Goes to the store directly, past the shop, so that Restore meets an order for a
            // product that is also owned.
            _store.Buy(ShopManager.GetProduct(EggCollector)!.GetCostGroupData(0)!.IapProduct!.Item!.ProductId, static _ => { });
            _store.Pay(isTold: false);
        }
        Restore();
        Again();
        Restore();
        Assert.Equal(
            (true, 1),
            (EggCollectManager.IsEggCollectorActiveInField(1), ShopManager.GetProduct(EggCollector)!.NumberOfPurchased)
        );
    }

    /// <summary>The makers join what was paid with what it brought, and with what the store tells them.</summary>
    [Theory]
    [InlineData(113, "PurchaseComplete TransactionId=order 1 Price=1")]
    [InlineData(331, "PurchaseComplete")]
    public void APurchaseAndWhatItBringsAreToldUnderOneNumber(int product, string payment)
    {
        SessionTimeTracker.Initialize();
        var told = Recorder.Hear();
        Buy(product);
        if (_store.IsAsked)
            _store.Pay();
        // A line is the event's name followed by its fields, so the second word is the OpId. An
        // event without one has no second word and throws. Three lines with one distinct value
        // mean that payment, reward and currency share a number.
        var numbers = told.LinesOf("PurchaseComplete", "OpId")
            .Concat(told.LinesOf("RewardClaim", "OpId"))
            .Concat(told.LinesOf("CurGet", "OpId"))
            .Select(static line => line.Split(' ')[1]);
        Assert.Equal((3, 1), (numbers.Count(), numbers.Distinct().Count()));
        Assert.Equal([payment], told.LinesOf("PurchaseComplete", "TransactionId", "Price"));
    }

    /// <summary>Also one whose answer never came, because the game was killed.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void EachSaleIsToldOnce(bool isTold)
    {
        SessionTimeTracker.Initialize();
        var told = Recorder.Hear();
        Buy(113);
        _store.Pay(isTold);
        if (!isTold)
        {
            Again();
            SessionTimeTracker.Initialize();
            told = Recorder.Hear();
            Phone.Purchases = _store;
        }
        // Runs in both cases: it delivers the order the game never heard of, and must add nothing
        // to one already delivered.
        ShopManager.TryHandOverPaid();
        Assert.Equal((100, 1, 1), (Has.Gems, told.LinesOf("verbose_purchase").Count(), User.PurchaseCount));
    }

    /// <summary>Twice as many gems, once for each size.</summary>
    [Fact]
    public void TheFirstPurchaseIsAnotherProduct()
    {
        const int First = 123;
        const int Later = 113;
        // The lookup works from either number of the pair: 113 gives 123 before the first
        // purchase, and 123 gives 113 after it.
        Assert.Equal(First, ShopManager.GetProductByCheckFirstPurchase(Later)!.ProductId);
        Buy(ShopManager.GetProduct(First), ShopManager.GetProduct(First)!.GetCostGroupData(0));
        _store.Pay();
        Again();
        Assert.Equal(Later, ShopManager.GetProductByCheckFirstPurchase(First)!.ProductId);
        Assert.Null(ShopManager.GetProductByCheckFirstPurchase(StationPack));

        Again(early: static () =>
        {
            UI.Tables.Load();
            DataBase.Get<RemoteConfig>(RemoteConfig.AB_VP_R_V)!.value = "5"; // everybody may once more
        });
        Assert.Equal(First, ShopManager.GetProductByCheckFirstPurchase(Later)!.ProductId);
    }

    /// <summary>
    /// One missing gem gives 113, and a need as large as 9999999 gives 118. Claw expects a null
    /// list, shown as 0; an empty list, or one with several products, would throw in Single.
    /// </summary>
    [Theory]
    [InlineData(ECurrencyType.Gem, 1, 113)]
    [InlineData(ECurrencyType.Gem, 9999999, 118)]
    [InlineData(ECurrencyType.Claw, 1, 0)]
    public void WhatIsMissingIsCoveredByTheSmallestProduct(ECurrencyType currency, int needed, int product) =>
        Assert.Equal(product, ShopManager.GetCurrencyProductIDList(currency, needed)?.Single() ?? 0);

    [Fact]
    public void NothingIsSoldThatTheTableDoesNotSell()
    {
        var other = ShopManager.GetProduct(500001)!;
        Buy(null, null);
        // Has the right table row but its own save data, so it is not the instance the shop holds
        // and is refused.
        Buy(new ShopProductInst(StaticsShopProduct.Get(StationPack)!, new ShopSaveData()), Pack.GetCostGroupData(0));
        Buy(Pack, other.GetCostGroupData(0));
        Assert.False(_store.IsAsked);

        Buy(Pack, Pack.GetCostGroupData(0));
        Buy(other, other.GetCostGroupData(0)); // one at a time
        _store.Pay();
        Buy(Pack, Pack.GetCostGroupData(0)); // sold out
        // The first three are the bad offers. The fourth is the other product, refused while the
        // pack is open; then comes the paid pack, and last the pack sold out.
        Assert.Equal([false, false, false, false, true, false], _told);
        Assert.Equal((120, 5, 1), Has);
    }

    [Fact]
    public void AStoreThatAnswersLateStillDelivers()
    {
        Buy(Pack, Pack.GetCostGroupData(0));
        Phone.IsAskingPlayer = true;
        // While the player is being asked, time does not count towards giving up, so even 60
        // brings no answer. The 31 after it does.
        Stage.Play(60);
        Assert.Empty(_told);
        Phone.IsAskingPlayer = false;
        Stage.Play(31);
        Assert.Equal([false], _told);
        _store.Pay();
        // The late payment delivers the pack, but the caller was already told false and must not
        // be answered twice.
        Assert.Equal([false], _told);
        Assert.Equal((120, 5, 1), Has);

        var other = ShopManager.GetProduct(500001)!;
        Buy(other, other.GetCostGroupData(0));
        _store.Cancel();
        Assert.Equal([false, false], _told);
        Assert.Equal(0, other.NumberOfPurchased);
    }
}
