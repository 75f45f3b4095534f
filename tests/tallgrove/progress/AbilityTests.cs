/*
 * Checks buying abilities and grades, the red dot on the upgrades button and the adverts that pay
 * for a level. Tree gives the upgrader of a category, which sells levels. For the graded
 * categories the same object is also an IAbilityGradeSystem, which sells the next grade once the
 * current one is filled. Tests set the stage with the DEV methods and Give, act through the tree
 * or by tapping the real page, and then compare levels and balances. Where a result has to be
 * kept, Again restarts the game from what has been saved.
 */
namespace Tallgrove.Tests.Progress;

public sealed class AbilityTests : GrowthFixture
{
    /// <summary>
    /// An advert service that is ready at once and reports each rewarded video as watched to the
    /// end.
    /// </summary>
    private sealed class Videos : IAdvertService
    {
        public bool IsInterstitialReady => false;
        public bool IsRewardedReady => true;

        public void Start(Action<bool> done) => done(true);

        public void ShowRewarded(string placement, Action<bool> done) => done(true);
    }

    private static AbilityUpgraderBase Tree(EAbilityCategory category) => AbilityManager.Of(category)!;

    /// <summary>
    /// Other buttons may show dots too, so tests take this count first and compare the difference.
    /// Inactive buttons are included because the button need not be visible.
    /// </summary>
    private static int CountDots() =>
        SceneObject.FindAll<IngameButtonMono>(includeInactive: true).Count(static button => button.RedDot is { ActiveSelf: true });

    /// <summary>
    /// The price of the next level, which depends on the level reached, so it has to be read again
    /// after a purchase.
    /// </summary>
    private static int PriceOf(EAbilityType type) => Tree(EAbilityCategory.Normal).GetCost(type, ECurrencyType.Meat);

    [Fact]
    public void ALevelCostsItsPriceAndIsFeltAndKept()
    {
        var (price, damage) = (PriceOf(EAbilityType.Power), Stat(EStatType.Damage));
        // One more than the price, so that the remainder shows that exactly the price was taken.
        // The second purchase then fails with 1 Meat and must change nothing.
        Give(ECurrencyType.Meat, price + 1);
        Tree(EAbilityCategory.Normal).BuyUpgrade(EAbilityType.Power);
        Assert.Equal((1, 1), (AbilityManager.GetLevel(EAbilityType.Power), Has(ECurrencyType.Meat)));
        Assert.True(Stat(EStatType.Damage) > damage);
        Assert.Equal(price, EventCollector.GetEventCountWithParam(EGlobalEventType.SpendMeat, (int)ECurrencySpendType.Upgrade));

        Tree(EAbilityCategory.Normal).BuyUpgrade(EAbilityType.Power);
        Assert.Equal((1, 1), (AbilityManager.GetLevel(EAbilityType.Power), Has(ECurrencyType.Meat)));
        // Gives the save time to reach the disk before the restart.
        Stage.Play(0.5);
        Again();
        Assert.Equal((1, 1), (AbilityManager.GetLevel(EAbilityType.Power), Has(ECurrencyType.Meat)));
    }

    [Fact]
    public void TheLastLevelTakesNothing()
    {
        var last = StaticsAbility.GetDef(EAbilityType.Attack_Count)!.MaxLevel;
        // The manager stops at the last level the table knows, so 1000 means MaxLevel here.
        AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, EAbilityType.Attack_Count, 1000);
        Give(ECurrencyType.Meat, 1000000);
        Tree(EAbilityCategory.Normal).BuyUpgrade(EAbilityType.Attack_Count);
        Assert.Equal((last, 1000000), (AbilityManager.GetLevel(EAbilityType.Attack_Count), Has(ECurrencyType.Meat)));
        var data = Tree(EAbilityCategory.Normal).GetElementViewData(EAbilityType.Attack_Count)!;
        Assert.Equal((true, false, ""), (data.IsMax, data.IsUpgradable, data.NextValueText));
        Complaints.None(Stage.Errors);
    }

    /// <summary>
    /// An ability that ends before its grade does would keep the dinosaur from ever growing up, unless the grade's row leaves it out.
    /// </summary>
    [Theory]
    [InlineData(EAbilityCategory.Special)]
    [InlineData(EAbilityCategory.Ancient)]
    public void EveryGradeCanBeReached(EAbilityCategory category)
    {
        // High enough that the player's own level does not hold back the abilities.
        UserManager.DEV_SetLevel(50);
        var (tree, grades) = (Tree(category), (IAbilityGradeSystem)Tree(category));
        var looks = new HashSet<string>();
        grades.OnResourcePathChanged += path => looks.Add(path);
        // Each round fills one grade and buys the next, and the loop is left at the last grade.
        // The filling relies on IsUpgradable turning false at the end of a grade.
        for (var grade = 1; ; grade++)
        {
            foreach (var type in tree.AbilityGroup!.Keys)
            {
                while (tree.IsUpgradable(type))
                    AbilityManager.DEV_AddLevel(category, type, 1);
            }
            if (!grades.GradeModel!.ExistLevel(grade + 1))
                break;
            // The category and grade stand on both sides so that a failure names them. The totals
            // must agree, or the next grade would stay out of reach.
            Assert.Equal(
                (category, grade, grades.GradeModel.GetTotalMaxLevelByCurrLevel()),
                (category, grade, grades.GradeModel.GetCurrentUpgradedLevel())
            );
            // Tops the balance up to exactly the price: with a price of 100 and 30 in hand, 70 are
            // given. After the purchase nothing may remain.
            foreach (var cost in grades.GradeModel.GetCostDatasByCurrLevel()!)
                Give(cost.CostType, cost.CostValue - Has(cost.CostType));
            Assert.Equal(category == EAbilityCategory.Special, tree.IsUpgradableInCategory());
            Assert.True(grades.TryBuyGrade());
            // The costs read here are those of the grade after the one just bought, and there are
            // none at the last grade, hence the empty list.
            Assert.All(grades.GradeModel.GetCostDatasByCurrLevel() ?? [], cost => Assert.Equal(0, Has(cost.CostType)));
        }
        Assert.True(grades.IsFullyUpgraded());
        // Each grade bought must bring a look of its own. The set drops repeated paths, so two
        // grades that share one would make the count too small.
        Assert.Equal(grades.GetGradeLevel() - 1, looks.Count);
    }

    /// <summary>An older version sold a hundred levels of each before the last star.</summary>
    [Fact]
    public void WhoHasBoughtMoreThanAGradeSellsCanHaveTheNext()
    {
        // With every ability at 85 the total lies above what the grade asks for, so the check for
        // the next grade has to accept more than the full number, not just an exact match.
        AbilityManager.DEV_GradeUpForced(EAbilityCategory.Special, 4);
        foreach (var def in StaticsAbility.GetGroup(EAbilityCategory.Special)!)
            AbilityManager.DEV_SetLevel(EAbilityCategory.Special, def.AbilityType, 85);
        var grades = (IAbilityGradeSystem)Tree(EAbilityCategory.Special);
        foreach (var cost in grades.GradeModel!.GetCostDatasByCurrLevel()!)
            Give(cost.CostType, cost.CostValue);
        Assert.True(grades.TryBuyGrade());
    }

    [Fact]
    public void WhatANewerVersionHasSavedCountsAsTheMostThatIsKnown()
    {
        // The look and the damage are first taken at the highest values known, as a measure for
        // the comparison below.
        UserManager.DEV_SetLevel(StaticsLevelUpStat.GetAll().Max(static def => def.Level));
        AbilityManager.DEV_GradeUpForced(EAbilityCategory.Special, 1000);
        AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, EAbilityType.Power, 1000);
        var (look, damage) = (AbilityManager.GetTierModelPath(), Stat(EStatType.Damage));
        UserManager.DEV_SetLevel(1000);
        // Written straight into the documents, past the limits of the manager, as a file from a
        // newer version would have it. The stats are then worked out again and must come out the
        // same.
        SaveDataManager.GetData<TierSaveData>()!.DEV_SetLevel(1000);
        SaveDataManager.GetData<AbilitySaveData>()!.DEV_SetLevel(EAbilityType.Power, 1000);
        PlayerStatManager.NotifyChanged();
        // Without this, two empty paths would pass as equal.
        Assert.NotEqual("", look);
        Assert.Equal((look, damage), (AbilityManager.GetTierModelPath(), Stat(EStatType.Damage)));
    }

    [Fact]
    public void TheUpgradesButtonCallsOnlyWhileAnyKnownTreeSellsSomething()
    {
        UserManager.DEV_SetLevel(50);
        var dots = CountDots();
        foreach (var tree in AbilityCategoryKind.All.Values.Where(static tree => tree.Building > 0))
        {
            // The button calls for a tree once its building has been visited, so the visit is
            // counted first.
            EventCollector.AddEventCount(EGlobalEventType.Building_Interaction, 1, tree.Building);
            Give(tree.Main, 1000);
            Assert.Equal((tree.Main, dots + 1), (tree.Main, CountDots()));
            // Spending it all brings the dots back to the starting count, so that the next tree is
            // judged alone. The currency in each pair names the tree that failed.
            CurrencyManager.Use(tree.Main, 1000, default, isSaveImmediately: true);
            Assert.Equal((tree.Main, dots), (tree.Main, CountDots()));
        }
    }

    [Fact]
    public void TheUpgradesButtonCallsWhenTheStonesForTheNextGradeAreThere()
    {
        var tree = Tree(EAbilityCategory.Special);
        EventCollector.AddEventCount(EGlobalEventType.Building_Interaction, 1, AbilityCategoryKind.All[EAbilityCategory.Special].Building);
        // With each ability filled, no single level is for sale, and a new dot can come only from
        // the grade.
        foreach (var type in tree.AbilityGroup!.Keys)
        {
            while (tree.IsUpgradable(type))
                AbilityManager.DEV_AddLevel(EAbilityCategory.Special, type, 1);
        }
        var dots = CountDots();
        var costs = ((IAbilityGradeSystem)tree)
            .GradeModel!.GetCostDatasByCurrLevel()!
            .OrderBy(static cost => cost.CostType == ECurrencyType.EvolutionStone);
        foreach (var cost in costs)
        {
            Assert.Equal(dots, CountDots());
            Give(cost.CostType, cost.CostValue);
        }
        Assert.Equal(dots + 1, CountDots());
    }

    [Fact]
    public void TheUpgradesButtonFallsSilentWithTheLastLevel()
    {
        EventCollector.AddEventCount(EGlobalEventType.Ability_Noraml_Button_Interaction, 1, (int)EAbilityCategory.Normal);
        foreach (var type in Tree(EAbilityCategory.Normal).AbilityGroup!.Keys)
            AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, type, 1000);
        // One step below the end leaves a single level for sale in the whole tree.
        AbilityManager.DEV_AddLevel(EAbilityCategory.Normal, EAbilityType.Power, -1);
        var dots = CountDots();
        // Enough for two purchases, so that Meat remains after the last one. The dot then goes out
        // because nothing is left to buy, not because the player is poor.
        Give(ECurrencyType.Meat, 2 * PriceOf(EAbilityType.Power));
        Assert.Equal(dots + 1, CountDots());
        Tree(EAbilityCategory.Normal).BuyUpgrade(EAbilityType.Power);
        Assert.Equal(dots, CountDots());
    }

    /// <summary>One for each visit, for what the player has just bought and cannot afford again.</summary>
    [Fact]
    public void AVideoPaysForOneMore()
    {
        Phone.Adverts = new Videos();
        UserManager.DEV_SetLevel(2);
        var tree = Tree(EAbilityCategory.Normal);
        bool IsOffered(EAbilityType type) => tree.GetElementViewData(type)!.UseAdsButton;

        // Too little Meat alone brings no offer; the ability must have been bought during this
        // visit. HP below stays without one for that reason.
        Assert.False(IsOffered(EAbilityType.Power));
        Give(ECurrencyType.Meat, PriceOf(EAbilityType.Power));
        tree.BuyUpgrade(EAbilityType.Power);
        Assert.Equal((true, false), (IsOffered(EAbilityType.Power), IsOffered(EAbilityType.HP)));
        var missing = PriceOf(EAbilityType.Power);
        Give(ECurrencyType.Meat, missing); // from elsewhere: now he can pay
        Assert.False(IsOffered(EAbilityType.Power));
        CurrencyManager.Use(ECurrencyType.Meat, missing, default, isSaveImmediately: false);
        Assert.True(IsOffered(EAbilityType.Power));
        // Null means that no answer has come yet, which lets the wait tell it from a refusal.
        bool? isBought = null;
        tree.WatchAds(EAbilityType.Power, result => isBought = result);
        Assert.True(Stage.PlayUntil(() => isBought is not null));
        Assert.Equal((true, 2, false), (isBought, AbilityManager.GetLevel(EAbilityType.Power), IsOffered(EAbilityType.Power)));
        // No time passes before the restart, so the level has to be saved together with the
        // purchase.
        Again(); // killed right after the video
        Assert.Equal(2, AbilityManager.GetLevel(EAbilityType.Power));
    }

    [Fact]
    public void AVideoIsOfferedUntilThePageOpensAgain()
    {
        Phone.Adverts = new Videos();
        UserManager.DEV_SetLevel(2);
        void Open(EAbilityCategory category)
        {
            AbilityManager.ShowAbilityPopup(category);
            Stage.Play(1);
        }
        bool IsOffered() => Tree(EAbilityCategory.Normal).GetElementViewData(EAbilityType.Power)!.UseAdsButton;

        Open(EAbilityCategory.Normal);
        Give(ECurrencyType.Meat, PriceOf(EAbilityType.Power));
        Tree(EAbilityCategory.Normal).BuyUpgrade(EAbilityType.Power);
        Assert.True(IsOffered());
        // Going to another page and back starts a new visit, which forgets what was bought in the
        // last one.
        Open(EAbilityCategory.Special);
        Open(EAbilityCategory.Normal);
        Assert.False(IsOffered());
    }

    [Fact]
    public void WhoeverGetsNoVideoIsToldSo()
    {
        var video = new LongVideo();
        Phone.Adverts = video;
        UserManager.DEV_SetLevel(2);
        bool? isBought = null;
        Tree(EAbilityCategory.Normal).WatchAds(EAbilityType.Power, result => isBought = result);
        Stage.Play(1);
        // End is set when the video begins, and false reports that it was not watched. The caller
        // must hear of it and the player must see the toast.
        video.End!(false);
        Stage.Play(1);
        Assert.Equal((false, true), (isBought, SceneObject.Find<IngameToastMessageView>() is { Object.ActiveInHierarchy: true }));
    }

    /// <summary>Its button is locked for a moment: until then it is no offer.</summary>
    [Fact]
    public void AVideoIsToldAsAnOfferThatCanBePressed()
    {
        Phone.Adverts = new Videos();
        UserManager.DEV_SetLevel(2);
        // Exactly one price, so that the press below leaves the player without Meat and turns the
        // button into an offer.
        Give(ECurrencyType.Meat, PriceOf(EAbilityType.Power));
        AbilityManager.ShowAbilityPopup(EAbilityCategory.Normal);
        Stage.Play(1);
        // Listening starts before the press, and the three seconds after it outlast the lock. One
        // line is expected, with the button ready to be pressed, and none from the locked moment.
        var told = Analytics.Recorder.Hear();
        SceneObject.FindAll<AbilityListElement>().First(static row => row.Type == EAbilityType.Power).GetOnboardinginfo().OnClick();
        Stage.Play(3);
        Assert.Equal(
            ["AdOfferShown AdPlacement=UpgradeRV isInteractable=1"],
            told.LinesOf("AdOfferShown", "AdPlacement", "isInteractable")
        );
    }

    /// <summary>The meat runs out under a finger that goes on tapping: it wants no advert at once.</summary>
    [Fact]
    public void NoVideoBeginsUnderATappingFinger()
    {
        var video = new LongVideo();
        Phone.Adverts = video;
        UserManager.DEV_SetLevel(2);
        // Meat for three levels at the first price, and four taps, so that the finger is still
        // tapping when it runs out.
        Give(ECurrencyType.Meat, 3 * PriceOf(EAbilityType.Power));
        AbilityManager.ShowAbilityPopup(EAbilityCategory.Normal);
        Stage.Play(1);
        var button = SceneObject.FindAll<AbilityListElement>().First(static row => row.Type == EAbilityType.Power).GetOnboardinginfo().RTF;
        var place = button.Position + button.Rect.Centre;
        for (var tap = 0; tap < 4; tap++)
        {
            Stage.Tap(place);
            Stage.Play(0.3);
        }
        // End is still null, so no video has begun. After a pause of one second the same tap
        // counts as a wish for it.
        Assert.Null(video.End);
        Stage.Play(1);
        Stage.Tap(place);
        Assert.NotNull(video.End);
        video.End(true);
        Stage.Play(1);
    }

    /// <summary>
    /// The count is cleared after a full day. A clock that was set back by a year must not clear
    /// it.
    /// </summary>
    [Theory]
    [InlineData(0.5, 1)]
    [InlineData(1, 0)]
    [InlineData(-365, 1)]
    public void VideosComeBackAfterADay(double days, int seen)
    {
        var document = SaveDataManager.GetData<AbilitySaveData>()!;
        document.UpdateAdsCount(EAbilityCategory.Normal);
        Stage.Skip(TimeSpan.FromDays(days));
        document.RefreshAdsCount(EAbilityCategory.Normal);
        Assert.Equal(seen, document.GetWatchAdsCount(EAbilityCategory.Normal));
    }

    [Fact]
    public void AHeldButtonBuysOnce()
    {
        // Far more than one level costs, so that the single purchase is due to the button and not
        // to the balance. The hold of 2.45 seconds leaves plenty of time for repeats.
        Give(ECurrencyType.Meat, 1000000);
        AbilityManager.ShowAbilityPopup(EAbilityCategory.Normal);
        Stage.Play(1);
        var button = SceneObject.FindAll<AbilityListElement>().First(static row => row.Type == EAbilityType.Power).GetOnboardinginfo().RTF;
        Stage.Hand.Move(button.Position + button.Rect.Centre);
        Stage.Hand.Press();
        Stage.Play(2.45);
        Stage.Hand.Release();
        Stage.Play(0.1);
        Assert.Equal(1, AbilityManager.GetLevel(EAbilityType.Power));
    }
}
