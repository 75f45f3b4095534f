/*
 * Tests the shop's screens: which tabs, cards and red dots show, how pages scroll, and what
 * appears when something is bought or missing. Most tests call Open, then change the player or
 * press something, and look up cards with Find, which also returns hidden ones. Time passes just
 * in Stage.Play, PlayUntil, Drag and Skip, so animations, countdowns and rewards need one of these
 * before a check. Payments are settled by hand through _store.Pay, and videos through
 * LongVideo.End.
 */
using System.Numerics;

namespace Tallgrove.Tests.Commerce;

public sealed class ShopScreenTests() : GameFixture(Load)
{
    private readonly TrialStore _store = new();

    /// <summary>
    /// Sets level 30, so a test that needs another level must set it afterwards and refresh the
    /// shop. The two further seconds let the opening finish and let cards in view count as seen.
    /// </summary>
    private ShopMainPopupView Open(EShopCategory category)
    {
        Phone.Purchases = _store;
        UserManager.DEV_SetLevel(30);
        ShopManager.ShowShop(null, category, "test");
        Assert.True(Stage.PlayUntil(static () => SceneObject.Find<ShopMainPopupView>() is { } view && view.Object.ActiveInHierarchy, 5));
        Stage.Play(2);
        return SceneObject.Find<ShopMainPopupView>()!;
    }

    /// <summary>
    /// Includes inactive cards, because several tests check that a card is hidden. An unknown
    /// product gives null.
    /// </summary>
    private static TCard Find<TCard>(int productId)
        where TCard : ShopProductView => SceneObject.FindAll<TCard>(includeInactive: true).Find(card => card.ContainsProductId(productId))!;

    /// <summary>
    /// Hands the button to the card directly, so it works on covered or hidden buttons and says
    /// nothing about whether a player could reach them.
    /// </summary>
    private static void Press(ShopProductView card, string button) =>
        card.OnButtonEvent(card.Object.GetAllInChildren<Button>(includeInactive: true).Find(found => found.Name == button)!);

    /// <summary>
    /// A hurdle is the level times 100 plus the percentage of experience: 1250 opens at level 12
    /// with 50 percent, not with 49. A tab without an entry stays closed, so two entries open two
    /// tabs and an empty list opens none.
    /// </summary>
    [Theory]
    [InlineData("0,400,0,600", 1, 0, "1010")]
    [InlineData("0,400,0,600", 4, 0, "1110")]
    [InlineData("1250,0,0,0", 12, 49, "0111")]
    [InlineData("1250,0,0,0", 12, 50, "1111")]
    [InlineData("1250,0,0,0", 13, 0, "1111")]
    [InlineData("0,0", 30, 0, "1100")]
    [InlineData("", 30, 0, "0000")]
    public void TabsOpenWithTheLevel(string hurdles, int level, int percent, string open)
    {
        DataBase.Get<StaticDefine>(StaticDefine.SHOP_TAB_HURDLE_LEVELS)!.value = hurdles;
        UserManager.DEV_SetLevel(level);
        // Rounded up, so that the whole experience points never fall short of the percentage
        // wanted.
        UserManager.SetExperience((int)MathF.Ceiling(UserManager.LevelData.MaxExp * percent / 100f));
        Assert.Equal(open, string.Concat(ShopHelper.Tabs.Select(static tab => ShopHelper.IsOpenTab(tab.Type) ? '1' : '0')));
    }

    /// <summary>
    /// A hurdle of 9900 means level 99, out of reach for the level 30 that Open sets. The wanted
    /// category lies behind such a tab in both rows.
    /// </summary>
    [Theory]
    [InlineData("0,0,0,9900", 0)]
    [InlineData("9900,9900,0,9900", 2)]
    public void WhoeverWantsAClosedTabSeesTheFirstThatIsOpen(string hurdles, int tab)
    {
        DataBase.Get<StaticDefine>(StaticDefine.SHOP_TAB_HURDLE_LEVELS)!.value = hurdles;
        var view = Open(EShopCategory.IAP_Weekly_Offer);
        Assert.Equal(tab, view.LIST_SR_View.FindIndex(static scroll => scroll.Object.ActiveSelf));
    }

    /// <summary>Its category has no products.</summary>
    [Fact]
    public void ACardTellsWhichPacksEndTheAdverts()
    {
        Open(EShopCategory.IAP_ChapterPack);
        Assert.True(SceneObject.Find<ShopProductView_NoAdsDesc>() is { IsActive: true });
    }

    /// <summary>Also what they fill in themselves. Prices here name what is sold, and are longer than any.</summary>
    [Fact]
    public void WhatCardsSayFitsInEveryLanguage()
    {
        Chapter.CurrentChapter = 1;
        SaveDataManager.GetData<EggCollectSaveData>()!.Onboarding.FinishOnboarding(); // he is not sold before
        var view = Open(EShopCategory.IAP_Egg_Collector);
        // Hidden tabs are not laid out, so they are shown together to have their labels measured
        // as well.
        view.LIST_SR_View.ForEach(static tab => tab.Object.SetActive(true));
        // The query is lazy: Write switches to one language, and its labels are checked before the
        // next switch. Collecting the labels of the languages first would measure them all in the
        // last one.
        Complaints.None(
            from language in Assets.Load<FontManagerSettings>("FontManagerSettings")!.SupportedLanguageInfos
            from label in Write(language.Language)
            where !label.Fits && !label.Object.Name.StartsWith("TMP_Price", StringComparison.Ordinal)
            select $"{label.Object.Name} in {language.Language} has no room for \"{label.Text}\". Shorten it in Locale_1.json, or give it room"
        );

        List<Label> Write(SystemLanguage language)
        {
            // The order matters: the language, then the cards that fill in their own text, then
            // the layout that decides whether a label fits.
            FontManager.ChangeLanguage(language);
            ShopManager.RefreshShop();
            Interface.RebuildNow(view.Object.Rect!);
            return view.Object.GetAllInChildren<Label>();
        }
    }

    [Fact]
    public void WhatIsBoughtOutSaysSoUntilTheShopOpensAgain()
    {
        var view = Open(EShopCategory.IAP_Legendary_Vivedodo_Pack_Vampi);
        var (card, below) = (Find<ShopProductView_LegendaryVivedodoPack>(6001), Find<ShopProductView_LegendaryVivedodoPack>(6003));
        var height = below.Object.Parent!.Rect!.AnchoredPosition.Y;
        Press(card, "BTN_Buy");
        _store.Pay();
        Stage.Play(1);
        // Directly after payment the card stays, and so does its place in the list.
        Assert.True(card.IsActive);
        Assert.Equal(1, ShopManager.GetProduct(6001)!.NumberOfPurchased);

        // Changing the tab lays the page out anew. The sold card goes, and the one below moves up,
        // which is a larger Y.
        view.TabChanged(ETabContentType.Shop_SpecialPackage);
        Assert.False(card.IsActive);
        Assert.True(below.Object.Parent!.Rect!.AnchoredPosition.Y > height);
    }

    /// <summary>It neither goes nor comes back on the way, which would push its neighbours aside.</summary>
    [Fact]
    public void APackThatIsBoughtOutStaysInTheMiddleOfItsStrip()
    {
        User.Stage = 3;
        var view = Open(EShopCategory.IAP_ChapterPack);
        var strip = SceneObject.Find<ShopProductView_ChapterPackScrollView>()!;
        var pages = strip.Object.GetAllInChildren<SnapScroll>()[0];
        // Takes the card of the page the strip has opened at, so that a neighbour disappearing
        // before it would shift it.
        var card = strip.Object.GetAllInChildren<ShopProductView_ChapterPack>()[pages.ItemIndex];
        var (page, place) = (pages.ItemIndex, card.Object.Position.X);
        Press(card, "BTN_Buy");
        _store.Pay();
        Stage.Play(3);
        // A page above 0 makes sure that there is a neighbour in front; on the first page a shift
        // might go unnoticed.
        Assert.True(page > 0 && card.IsActive);
        Assert.Equal((page, place), (pages.ItemIndex, card.Object.Position.X));
        view.TabChanged(ETabContentType.Shop_SpecialPackage);
        Assert.True(card.IsActive);
    }

    /// <summary>Nor soon after he has let go.</summary>
    [Fact]
    public void NoPageOfPacksTurnsUnderThePlayersFinger()
    {
        var view = Open(EShopCategory.IAP_ChapterPack);
        // The category is added by hand with an end one day ahead, so the strip is there whatever
        // offers are running.
        view.AddProductView(
            EShopCategory.IAP_Legendary_Bundle_Pack_BF,
            ShopManager.GetFilteredProducts(EShopCategory.IAP_Legendary_Bundle_Pack_BF),
            DateTimeHelper.UtcNow.AddDays(1),
            null
        );
        view.ScrollTo(EShopCategory.IAP_Legendary_Bundle_Pack_BF, 0, immediately: true);
        var strip = SceneObject.Find<ShopProductView_LegendaryVivedodoPackScrollView>()!;
        var pages = strip.Object.GetAllInChildren<SnapScroll>()[0];
        Stage.Play(5);
        Assert.Equal(1, pages.ItemIndex);
        var middle = pages.Viewport.Bounds.Centre;
        // The finger stays down for six seconds and moves 30 units, too little to turn the page.
        // Neither that time nor the six seconds after it may turn it; four more do, so the wait
        // starts anew on letting go.
        Stage.Drag(middle, middle + new Vector2(30, 0), seconds: 6);
        Stage.Play(6);
        Assert.Equal(1, pages.ItemIndex);
        Stage.Play(4);
        Assert.Equal(2, pages.ItemIndex);
    }

    /// <summary>A press there would buy what nobody sees.</summary>
    [Fact]
    public void NothingBehindTheAwningCanBePressed()
    {
        // Y grows upwards, so points below the top edge are found by subtracting. The grid covers
        // 10 to 140 units down, and whatever is hit there must not belong to a scroll view.
        // Hitting nothing is fine too.
        var screen = Open(EShopCategory.Egg_1).RTF_Top.Bounds;
        for (var below = 10; below < 150; below += 10)
        {
            for (var x = 10; x < screen.Width; x += 20)
                Assert.Null(Interface.ElementAt(new Vector2(screen.X + x, screen.Top - below))?.GetInParents<ScrollView>());
        }
    }

    [Fact]
    public void ATabLeftWhileItScrollsCanBeScrolledAgain()
    {
        var view = Open(EShopCategory.Egg_1);
        view.ScrollTo(EShopCategory.Game_Currency, 0, immediately: false);
        // While a tab scrolls by itself its scroll view takes no input, which is how it is found
        // here. Leaving the tab has to end that state, or it would stay blocked.
        var left = view.Object.GetAllInChildren<ScrollView>().Find(static scroll => !scroll.Interactable)!;
        view.TabChanged(ETabContentType.Shop_SpecialPackage);
        Assert.True(left.Interactable);
        var shown = view.Object.GetAllInChildren<ScrollView>().Find(static scroll => scroll.Object.ActiveInHierarchy)!;
        // A second passes to show that the unfinished scroll does not carry on in the tab now
        // shown.
        Stage.Play(1);
        Assert.Equal(0, shown.Content!.AnchoredPosition.Y);
    }

    [Fact]
    public void ATabStaysWhereItWasScrolledTo()
    {
        var view = Open(EShopCategory.IAP_Gems);
        var content = view.Object.GetAllInChildren<ScrollView>().Find(static scroll => scroll.Object.ActiveInHierarchy)!.Content!;
        var place = content.AnchoredPosition.Y;
        view.TabChanged(ETabContentType.Shop_Gacha);
        view.TabChanged(ETabContentType.Shop_Goods);
        Stage.Play(1);
        // The place must be above 0, or a tab that falls back to its top would pass as well.
        Assert.Equal((true, place), (place > 0, content.AnchoredPosition.Y));
    }

    [Fact]
    public void WhatIsFreeIsTakenOnceAndComesBack()
    {
        Open(EShopCategory.Game_Currency);
        var free = ShopManager
            .GetFilteredProducts(EShopCategory.Game_Currency)
            .First(static product => product.GetCostGroupData(0)!.CurrencyTypeEnum == ECurrencyType.Free);
        var card = Find<ShopProductView_MeatAndAmber>(free.ProductId);
        Assert.True(card.IsFirstShowByAddNewProduct);
        // The second press finds the product on cooldown and must change nothing.
        for (var i = 0; i < 2; i++)
            Press(card, "BTN_Self");
        Assert.Equal(1, free.NumberOfPurchased);
        Assert.False(card.IsFirstShowByAddNewProduct);
        // Plays through the whole wait instead of skipping it, with two seconds to spare, so that
        // the open card has to notice the end itself.
        Stage.Play((free.GetCostGroupData(0)!.GetEndOfCooltime() - DateTimeHelper.UtcNow).TotalSeconds + 2);
        Assert.True(card.IsFirstShowByAddNewProduct);
    }

    [Theory]
    [InlineData(401, 11)]
    [InlineData(411, 12)]
    public void SomePacksWaitForALevel(int productId, int level)
    {
        Open(EShopCategory.IAP_ChapterPack);
        // Checks the level just below the hurdle and then the hurdle itself, with the shop open in
        // between.
        foreach (var (now, isThere) in ((int, bool)[])[(level - 1, false), (level, true)])
        {
            UserManager.DEV_SetLevel(now);
            ShopManager.RefreshShop();
            Assert.Equal(isThere, Find<ShopPackView>(productId).IsActive);
        }
    }

    [Fact]
    public void WhenTheLowerPriceIsOverTheUsualOneTakesItsPlace()
    {
        const int Cost = 4021;
        // Limits the lower price to 60 seconds and has to be set before the shop opens and the
        // time starts to run.
        DataBase.Get<ShopCostData>(Cost)!.expose_value = 60;
        Open(EShopCategory.IAP_One_Time_Offer);
        var card = SceneObject.Find<ShopProductView_OneTimeOffer>()!;
        // Asked for 401, the shop gives 402 while the lower price lasts, and 401 itself once the
        // time is over. The card stays.
        Assert.Equal(402, ShopManager.GetProductByExposeCount(401)!.ProductId);
        Stage.Play(60);
        Assert.Equal((401, true), (ShopManager.GetProductByExposeCount(401)!.ProductId, card.IsActive));
    }

    [Fact]
    public void PacksThatStandBesideEachOtherAreSeenTogether()
    {
        User.Stage = 3;
        Open(EShopCategory.IAP_ChapterPack);
        var packs = ShopManager.GetFilteredProducts(EShopCategory.IAP_ChapterPack).Where(ShopHelper.IsForPlayer).ToList();
        // With a single pack the test would say nothing about neighbours.
        Assert.True(packs.Count > 1);
        Assert.DoesNotContain(packs, static pack => pack.IsFirstShowByAddNewProduct);
    }

    [Fact]
    public void NoDotCallsForThePassAgainstVideos()
    {
        Open(EShopCategory.IAP_ChapterPack);
        // The pass counts as seen here, so its card does not ask for a red dot.
        Assert.False(Find<ShopProductView_RV_NoAds>(411).IsFirstShowByAddNewProduct);
    }

    [Fact]
    public void WhatWasNotInViewStaysNew()
    {
        User.Stage = 8;
        UserManager.DEV_SetLevel(30);
        var view = Open(EShopCategory.IAP_ChapterPack);
        // Marked as new after the shop has opened, so the marks can't have been cleared by
        // opening. Leaving the tab must not clear them either, as these cards were not in view.
        foreach (var product in ShopManager.GetFilteredProducts(EShopCategory.IAP_One_Time_Offer))
            product.SetIsFirstShowByAddNewProduct(true);
        ShopManager.RefreshShop();
        view.TabChanged(ETabContentType.Shop_Gacha);
        Assert.True(view.HasNew(ETabContentType.Shop_SpecialPackage));
    }

    /// <summary>Videos can always be had, and would call for ever.</summary>
    [Fact]
    public void TheEggsTabCallsForWhatIsFreeAndForKeys()
    {
        Open(EShopCategory.Egg_1);
        Assert.True(Calls());
        // With the free egg taken just videos and keys are left. No dot shows until a key arrives.
        ShopManager.TryBuyById(201, static _ => { });
        Assert.False(Calls());
        CurrencyManager.Get(ECurrencyType.Key_Diamond, 1, default, false);
        Assert.True(Calls());

        static bool Calls() => SceneObject.FindAll<TabButtonView>()[0].GO_RedDot.ActiveSelf;
    }

    /// <summary>Nobody has opened the shop in these runs.</summary>
    [Fact]
    public void TheShopsButtonCallsForWhatIsFreeAndForNewPacks()
    {
        const int Gems = 331;
        const int TravelPack = 1202;
        UserManager.DEV_SetLevel(10);
        // Removes each reason for a dot but one: no product is new, the free ones are taken except
        // the gems, and the keys are spent. What follows can then be put down to a single cause.
        foreach (var product in StaticsShopProduct.GetAll().Select(static def => ShopManager.GetProduct(def.ID)).OfType<IShopProduct>())
        {
            product.SetIsFirstShowByAddNewProduct(false);
            if (product.Costs.Any(static cost => cost.CurrencyTypeEnum == ECurrencyType.Free) && product.ProductId != Gems)
                ShopManager.TryBuyById(product.ProductId, static _ => { });
        }
        foreach (var key in new[] { ECurrencyType.Key_Platinum, ECurrencyType.Key_Diamond, ECurrencyType.Key_Legendary })
            CurrencyManager.Use(key, key.GetCurrency(), default, isSaveImmediately: false); // each opens an egg
        Assert.True(ShopManager.CheckEnableRedDot());
        ShopManager.TryBuyById(Gems, static _ => { });
        Assert.False(ShopManager.CheckEnableRedDot());
        ShopManager.GetProduct(TravelPack)!.SetIsFirstShowByAddNewProduct(true);
        // A new pack calls only when it can be bought, and this one needs stage 2.
        Assert.False(ShopManager.CheckEnableRedDot()); // its zone is still closed
        User.Stage = 2;
        Assert.True(ShopManager.CheckEnableRedDot());
        ShopManager.GetProduct(TravelPack)!.SetIsFirstShowByAddNewProduct(false);

        var bar = Templates.Copy(Assets.Load<BottomUIView>("Hud/BottomUIView")!);
        bar.Init();
        // The bar gives just the button's rectangle, so the button is found by comparing it.
        var button = SceneObject
            .FindAll<IngameButtonMono>(includeInactive: true)
            .Find(button => button.RectTransformSelf == bar.GetButtonRectTransform(EIngameButtonType.Shop))!;
        Assert.False(button.RedDot!.ActiveSelf);
        ShopManager.GetProduct(TravelPack)!.SetIsFirstShowByAddNewProduct(true);
        bar.Refresh();
        Assert.True(button.RedDot.ActiveSelf);
        // Seeing the pack clears its mark however the shop was opened. The dot must go when the
        // shop closes, without a call of Refresh.
        ShopManager.ShowShop(null, TravelPack, "test"); // not by that button
        Stage.Play(3);
        ShopManager.HideShop();
        Stage.Play(3);
        Assert.False(button.RedDot.ActiveSelf);
        // A day later there is something free again, and the dot comes back by itself.
        Stage.Skip(TimeSpan.FromDays(1));
        Stage.Play(2);
        Assert.True(button.RedDot.ActiveSelf);
    }

    /// <summary>Lapis lies in a zone that is still closed, and so nobody sells it.</summary>
    [Fact]
    public void WhoeverMissesWhatIsNotSoldYetHearsAWord()
    {
        UserManager.DEV_SetLevel(20);
        // No product can be offered for the missing lapis, so the player gets a short message in
        // its place.
        ShopManager.TellMissing(0, EShopPurchaseLocation.None, [new CostInfo(ECurrencyType.Lapis, 500)]);
        Stage.Play(1);
        Assert.True(SceneObject.Find<IngameToastMessageView>() is { Object.ActiveInHierarchy: true });
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(3, true)]
    public void EggsWaitForTheirLevel(int level, bool areThere)
    {
        // Open sets level 30, so the level of the row has to follow it.
        Open(EShopCategory.Egg_1);
        UserManager.DEV_SetLevel(level);
        ShopManager.RefreshShop();
        Assert.Equal(areThere, SceneObject.Find<ShopProductView_Egg1>() is { Object.ActiveInHierarchy: true });
    }

    [Fact]
    public void TheWordsAboutAThingGoWithTheNextPress()
    {
        var view = Open(EShopCategory.IAP_ChapterPack);
        var tooltip = view.Object.GetAllInChildren<RewardTooltip>(includeInactive: true)[0].Object;
        var card = Find<ShopProductView_ChapterPack>(1201);
        // Two ways to go on: a click on the page itself and a press on another tab. The tab comes
        // last, because it leaves the page with the card whose tooltip is opened in each round.
        Action[] waysOn = [() => ((IClickable)view).OnClick(null!), () => SceneObject.FindAll<TabButtonView>()[1].Button.Press()];
        foreach (var goOn in waysOn)
        {
            card.LIST_CLS_Item[0].BTN_Item.Press();
            Assert.True(tooltip.ActiveSelf);
            goOn();
            Assert.False(tooltip.ActiveSelf);
        }
    }

    [Fact]
    public void ANewFriendMakesHisEntranceBeforeTheListOfPresents()
    {
        const int Pack = 6001;
        Phone.Purchases = _store;
        GlobalScheduler.SetEnable(true);
        // Bought from an offer, with the shop not open. The entrance must not depend on the shop's
        // own screen.
        ShopManager.TryBuyByProduct(
            ShopManager.GetProduct(Pack),
            ShopManager.GetProduct(Pack)!.GetCostGroupData(0),
            EShopPurchaseLocation.OfferPopup,
            static _ => { }
        );
        _store.Pay();
        Stage.Play(0.5);
        Assert.Equal((true, false), (GachaEggManager.IsGachaPopupShowing, RewardResultView.IsShowing));
        // Hiding the entrance makes way for the list of rewards, which must follow within five
        // seconds.
        PopupManager.HideAllPopup();
        Assert.True(Stage.PlayUntil(static () => RewardResultView.IsShowing, 5));
    }

    /// <summary>What can be had only once is shown by whoever keeps it.</summary>
    [Theory]
    [InlineData(401, 2)]
    [InlineData(411, 0)]
    [InlineData(501, 0)]
    public void WhoeverHasPaidSeesAPictureOfWhatLiesInAPurse(int product, int pictures)
    {
        Phone.Purchases = _store;
        GlobalScheduler.SetEnable(true);
        ShopManager.TryBuyByProduct(
            ShopManager.GetProduct(product),
            ShopManager.GetProduct(product)!.GetCostGroupData(0),
            EShopPurchaseLocation.Shop,
            static _ => { }
        );
        _store.Pay();
        // Where no picture is expected, this runs the full five seconds to show that the list does
        // not come late.
        Assert.Equal(pictures > 0, Stage.PlayUntil(static () => RewardResultView.IsShowing, 5));
        Stage.Play(1);
        // Counts pictures the player can see: active in the scene, switched on and with a sprite.
        Assert.Equal(
            pictures,
            SceneObject
                .FindAll<RewardThumbnailView>()
                .Count(static picture =>
                    picture.Object.ActiveInHierarchy && picture.Object.Get<Image>() is { Enabled: true, Sprite: not null }
                )
        );
    }

    [Fact]
    public void KeysAndWhatComesOnTopTheFirstTimeAreWrittenInFull()
    {
        // An amount above a thousand, which other places may shorten, has to appear here as
        // 1500/1.
        CurrencyManager.Get(ECurrencyType.Key_Diamond, 1500, default, isSaveImmediately: false);
        var view = Open(EShopCategory.Egg_1);
        var texts = view.Object.GetAllInChildren<Label>(includeInactive: true).Select(static label => label.Text).ToList();
        Assert.Contains("1500/1", texts);
        Assert.Contains("+1500", texts);
    }

    /// <summary>Friends in the field find keys.</summary>
    [Fact]
    public void AKeyThatComesWhileTheShopIsOpenOpensAnEgg()
    {
        Open(EShopCategory.Egg_1);
        var card = SceneObject.Find<ShopProductView_Egg1>()!;
        var dot = card.GO_Buy_RedDot;
        Assert.False(dot.ActiveSelf);
        // The keys arrive after the card was drawn, and nothing refreshes the shop, so the card
        // must react to the currency itself.
        foreach (var key in new[] { ECurrencyType.Key_Platinum, ECurrencyType.Key_Diamond })
            CurrencyManager.Get(key, 1, default, false);
        Assert.True(dot.ActiveSelf);
    }

    [Fact]
    public void TheShopsButtonLeadsToTheFreeEggUntilItIsTaken()
    {
        UserManager.DEV_SetLevel(2);
        var bar = Templates.Copy(Assets.Load<BottomUIView>("Hud/BottomUIView")!);
        bar.Init();
        var button = SceneObject
            .FindAll<IngameButtonMono>(includeInactive: true)
            .Find(button => button.RectTransformSelf == bar.GetButtonRectTransform(EIngameButtonType.Shop))!;
        // Shown by hand, so that the check of the hand does not depend on whether the button
        // itself is visible at level 2.
        button.Object.SetActive(true);
        Assert.False(button.GuideHand!.ActiveSelf);
        // Past the level at which eggs appear, the hand points at the button. Pressing it must
        // lead straight to the egg card.
        UserManager.DEV_SetLevel(4);
        UserManager.SetExperience(1);
        Stage.Play(1);
        Assert.True(button.GuideHand.ActiveSelf);
        button.Button!.Press();
        Assert.True(Stage.PlayUntil(static () => SceneObject.Find<ShopProductView_Egg1>() is { Object.ActiveInHierarchy: true }, 5));
        // Taking the free egg ends the guidance, which is checked after the shop has closed.
        ShopManager.TryBuyById(201, static _ => { });
        ShopManager.HideShop();
        Stage.Play(3);
        Assert.False(button.GuideHand.ActiveSelf);
    }

    [Fact]
    public void TheHandPointsAtGoodDealsUntilTheirPageHasBeenVisited()
    {
        Open(EShopCategory.Egg_1);
        // The value tells whether the hand should still point there: true before the visit to the
        // fourth tab, false after it.
        Assert.True(ShopManager.IsValuePickTabOpen);
        SceneObject.FindAll<TabButtonView>()[3].Button.Press();
        Stage.Play(1);
        Assert.False(ShopManager.IsValuePickTabOpen);
    }

    /// <summary>The first load of gems for nothing, then one for each video, until the train is empty.</summary>
    [Fact]
    public void TheGemTrainBringsItsLoadsInOrder()
    {
        Open(EShopCategory.DAILY_GEM_RV);
        var videos = new LongVideo();
        Phone.Adverts = videos;
        var card = Find<ShopProductView_DailyCrystalTrain>(7101);
        var loads = GemRVHelper.GetRewardCount(7101);
        Assert.Equal(5, loads);
        for (var i = 0; i < loads; i++)
        {
            var gems = ECurrencyType.Gem.GetCurrency();
            // The card counts as new while the free first load waits, not for loads that cost a
            // video.
            Assert.Equal(i == 0, card.IsFirstShowByAddNewProduct);
            if (i == 0)
                Press(card, "BTN_Receive");
            else
            {
                // The later loads go through the video button, and the reward comes when the test
                // ends the video.
                card.Object.GetAllInChildren<RVCostView>()[0].Object.GetAllInChildren<Button>()[0].Press();
                videos.End!(true);
            }
            Stage.Play(3);
            // Compares with the entry for this load, so a load paid twice or out of order would
            // show. The first Value unwraps the nullable entry, the second is its amount.
            Assert.Equal(gems + GemRVHelper.GetRewardInfoByIndex(7101, i)!.Value.Value, ECurrencyType.Gem.GetCurrency());
        }
        Assert.True(Find("BTN_Complete").ActiveSelf);
        // Plays on to just past the next day, when the train is full again and its first load
        // free.
        Stage.Play((ShopPeriod.GetNextDay(DateTimeHelper.UtcNow) - DateTimeHelper.UtcNow).TotalSeconds + 2);
        Assert.True(card.IsFirstShowByAddNewProduct);

        SceneObject Find(string name) =>
            card.Object.GetAllInChildren<Button>(includeInactive: true).Find(found => found.Name == name)!.Object;
    }

    [Fact]
    public void OnOtherScreensNothingIsFree()
    {
        UserManager.DEV_SetLevel(30);
        // The list handed over still contains the free product, so leaving it out is up to Make.
        var goods = ShopManager.GetFilteredProducts(EShopCategory.Game_Currency);
        var cards = ExternalShopCategoryView
            .Make(goods, new SceneObject("page"), EShopPurchaseLocation.RV)!
            .Object.GetAllInChildren<ShopProductView>()
            .ToList();
        Assert.DoesNotContain(
            goods,
            product =>
                product.GetCostGroupData(0)!.CurrencyTypeEnum == ECurrencyType.Free
                && cards.Exists(card => card.ContainsProductId(product.ProductId))
        );
    }

    /// <summary>
    /// The amount asked for is what the player has plus the missing part. The text names the
    /// missing amount when it is very large, and does not for a single piece.
    /// </summary>
    [Theory]
    [InlineData(1, false)]
    [InlineData(100_000_000, true)]
    public void WhoeverBuysKnowsBeforeWhetherItIsEnough(int missing, bool isPart)
    {
        Assert.True(
            ShopManager.TryShowCurrencyPopup(
                0,
                EShopPurchaseLocation.None,
                [new(ECurrencyType.Meat, ECurrencyType.Meat.GetCurrency() + missing)]
            )
        );
        Stage.Play(2);
        Assert.Equal(
            isPart,
            SceneObject.Find<CurrencyPopupView>()!.TMP_Desc.Text.Contains(missing.ToStringWithUnit(), StringComparison.Ordinal)
        );
    }

    [Fact]
    public void WhatIsMissingShrinksWhileFriendsCarryMeatHome()
    {
        const int MISSING = 100_000_000;
        const int CARRIED = 30_000_000;
        Assert.True(
            ShopManager.TryShowCurrencyPopup(
                0,
                EShopPurchaseLocation.None,
                [new(ECurrencyType.Meat, ECurrencyType.Meat.GetCurrency() + MISSING)]
            )
        );
        Stage.Play(2);
        // The popup stays open while 30 million arrive, and its text has to change from 100 to 70
        // million.
        CurrencyManager.Get(ECurrencyType.Meat, CARRIED, new GetSource(EEarnLocationType.free, "test"), isSaveImmediately: false);
        Assert.Contains(
            (MISSING - CARRIED).ToStringWithUnit(),
            SceneObject.Find<CurrencyPopupView>()!.TMP_Desc.Text,
            StringComparison.Ordinal
        );
    }

    [Fact]
    public void WhatAVideoBringsIsDrawnAnewEachTime()
    {
        Phone.Adverts = new LongVideo();
        UserManager.DEV_SetLevel(40);
        // Five draws must not all read the same. Some may repeat, so the test asks for more than
        // one distinct text, not for five.
        Assert.NotEqual(1, Enumerable.Range(0, 5).Select(_ => Ask()).Distinct().Count());

        string Ask()
        {
            // Closes the popup of the previous round, so that the next request draws its offer
            // anew.
            if (SceneObject.Find<CurrencyPopupView>() is { Object.ActiveInHierarchy: true } open)
                open.BTN_NoThanks.Press();
            Stage.Play(2);
            Assert.True(
                ShopManager.TryShowCurrencyPopup(
                    0,
                    EShopPurchaseLocation.None,
                    [new(ECurrencyType.Meat, ECurrencyType.Meat.GetCurrency() + 1)]
                )
            );
            Stage.Play(2);
            return string.Concat(
                SceneObject
                    .FindAll<ShopProductView_MeatAndAmber_External>()[^1]
                    .Object.GetAllInChildren<Label>()
                    .Select(static label => label.Text)
            ); // beside the one for gems
        }
    }

    [Theory]
    [InlineData(ECurrencyType.Meat)]
    [InlineData(ECurrencyType.Amber)]
    [InlineData(ECurrencyType.PurpleAmber)]
    [InlineData(ECurrencyType.MutantMeat)]
    [InlineData(ECurrencyType.EvolutionStone)]
    [InlineData(ECurrencyType.Lapis)]
    public void GemsBringClearlyMoreThanAVideo(ECurrencyType currency)
    {
        var product = ShopManager.GetProduct(CurrencyKind.Of(currency).Product)!;
        // What the product gives is read again at each level, because it is compared with the
        // video row for that level. Levels without a video row are passed over. If a video brings
        // at most 100, gems must bring at least 150.
        for (var level = 1; level <= 50; level++)
        {
            UserManager.DEV_SetLevel(level);
            if (StaticsAdSupplyCurrency.GetDataByCurrency(StaticsAdSupplyCurrency.DEFAULT_GROUP_ID, level, 0, currency) is { } video)
                Assert.True(
                    product.Items.First().Amount >= 1.5 * video.AmountMax,
                    $"level {level}: {video.AmountMax} for a video (row {video.ID}), {product.Items.First().Amount} for gems"
                );
        }
    }

    /// <summary>
    /// Gaps are 10 and cards 300 high. Two cards of 300 take 610 of the width 650 and a third would
    /// need 920, so three make two rows that end at 620. A card wider than the page still gets a
    /// row of its own, ending at 310.
    /// </summary>
    [Theory]
    [InlineData(3, 300, 2, 620)]
    [InlineData(1, 900, 1, 310)]
    public void CardsStandBesideEachOtherWithoutGaps(int count, float width, int columns, float end)
    {
        var cards = Enumerable.Range(0, count).Select(_ => Card(width)).ToList();
        // A hidden card at the front must take up no place, or the columns and the end would both
        // be off.
        cards.Insert(0, Card(width));
        cards[0].Object.SetActive(false);
        Assert.Equal(end, ShopCardKind.Arrange(cards, 650, 0, new Vector2(10, 10)));
        Assert.Equal(columns, cards.Skip(1).TakeWhile(card => card.Object.Rect!.AnchoredPosition.Y == 0).Count());

        static ShopProductView Card(float width)
        {
            var card = Templates.Copy(Assets.Load<ShopProductView>("Shop/ShopProductView_NoAdsDesc")!);
            (card.Object.Rect!.Width, card.Object.Rect.Height) = (width, 300);
            return card;
        }
    }
}
