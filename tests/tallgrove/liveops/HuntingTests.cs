/*
 * Plays a hunt from its first bell to its last page: steps claimed, places paid, bells bought,
 * offers sold, and restarts in between. Tests call Begin before they touch Hunt, Give hands out
 * bells, and End goes to the closing date and presses the last page away. The static properties
 * look the event up at each use, so they also hold after Again. The ranking, the rush and the
 * spawners are tested apart from that with small configurations, and the last test walks through
 * the real tables.
 */
namespace Tallgrove.Tests.LiveOps;

/// <summary>Seven days of goats for a player of level 7.</summary>
public sealed class HuntingTests : GameFixture
{
    /// <summary>
    /// Has to be set as Phone.Purchases again after each Again, before paid goods can be handed
    /// over.
    /// </summary>
    private readonly Commerce.TrialStore _store = new();

    /// <summary>
    /// The base starts the game first, as the level is set on its player. At level 5 no hunt
    /// begins.
    /// </summary>
    public HuntingTests()
        : base(Load) => UserManager.DEV_SetLevel(7);

    private static HuntingEventSaveData Document => SaveDataManager.GetData<HuntingEventSaveData>()!;
    private static HuntingEvent Event => LiveOpsEventManager.GetEvent<HuntingEvent>()!;
    /// <summary>
    /// Needs a hunt: Inst is null when none was begun, as for a player who is too young.
    /// </summary>
    private static HuntingEventInst Hunt => Event.Inst!;
    private static HuntingProgressGroup Steps => Hunt.Def.ProgressGroup!;
    private static int Bells => CurrencyManager.GetCurrencyAmount(ECurrencyType.GoatBell);
    private static int Gems => CurrencyManager.GetCurrencyAmount(ECurrencyType.Gem);

    /// <summary>
    /// Saved at once, so that the bells are still there when the game is started again.
    /// </summary>
    private static void Give(int bells) => CurrencyManager.Get(ECurrencyType.GoatBell, bells, default, isSaveImmediately: true);

    private static void Begin() => Event.StartEvent(static () => { });

    /// <summary>Its last page is pressed away.</summary>
    private void End()
    {
        // The hunt must have reached its closing date before it is ended. EndEvent reports back
        // just after its page was claimed, so the page has to be found and pressed while isOver is
        // still false.
        Stage.Skip(Hunt.EndDateUTC - Time.UtcNow);
        var isOver = false;
        Event.EndEvent(() => isOver = true);
        Assert.True(Stage.PlayUntil(static () => SceneObject.Find<HuntingEndPopupView>() is { IsActiveAndEnabled: true }, 5));
        Stage.Play(1);
        SceneObject.Find<HuntingEndPopupView>()?.OnClickClaimButton();
        Assert.True(Stage.PlayUntil(() => isOver, 5));
    }

    [Fact]
    public void BellsLeadUpTheTrackAndEachStepPaysOnce()
    {
        // Bells from before the hunt are wiped when it begins, and a claim index of -1 means that
        // no step is taken yet.
        Give(50);
        Begin();
        Assert.Equal((0, -1), (Bells, Hunt.ClaimIndex));
        // What a step needs is a total from zero, not an amount on top of the step before: the
        // need of the second step alone reaches both.
        Give(Steps[1]!.NeedCurrencyAmount);
        Assert.Equal(1, Hunt.ClaimableIndex);
        Assert.True(Hunt.CalProgress() > 1);

        var gems = Gems;
        // One call takes all steps up to the index, and their gems are shown as a single sum.
        var shown = Hunt.UpdateClaimIndex(Hunt.ClaimableIndex);
        var paid = Steps[0]!.RewardInfo.Value + Steps[1]!.RewardInfo.Value;
        Assert.Equal((gems + paid, 1), (Gems, Hunt.ClaimIndex));
        Assert.Contains(new RewardInfo(ERewardType.Currency, (int)ECurrencyType.Gem, paid), shown);
        var stat = StatConvertHelper.ConvertToStatType(Steps[0]!.AbilityTypeEnum);
        Assert.Equal(0.1f, Event.Calc_ObtainedStat(stat), 0.001f);
        Assert.Equal(0.1f, Event.GetStatDetailInfo(stat).Value, 0.001f);

        Again();
        // Taking the same step after a restart gives nothing. The bells are all still there, as
        // claiming does not spend them.
        Assert.Empty(Hunt.UpdateClaimIndex(1));
        Assert.Equal((gems + paid, 1, Steps[1]!.NeedCurrencyAmount), (Gems, Hunt.ClaimIndex, Bells));
    }

    [Fact]
    public void EachStepMakesThePlayerStronger()
    {
        Begin();
        // Gathers all idle steps, so that one run names each of them.
        var idle = new List<string>();
        for (var i = 0; i < Steps.Count; i++)
        {
            var (stat, step) = (StatConvertHelper.ConvertToStatType(Steps[i]!.AbilityTypeEnum), Steps[i]!);
            // Read before the claim, which changes it. No bells are needed here, as
            // UpdateClaimIndex goes by the index it is given.
            var before = Stat(stat);
            Hunt.UpdateClaimIndex(i);
            if (Stat(stat) <= before)
                idle.Add($"step {step.ID} says {stat} +{step.RewardAbilityValue}%, and it stays {before}");
        }
        Complaints.None(idle);

        // The player's whole stat and not the event's own sum, so a bonus that is granted but left
        // out of the calculation is found.
        static float Stat(EStatType type) => StatCalculator.CalculatePlayerStat(EPlayerStatCalculateCategory.Player, (int)type);
    }

    /// <summary>The page goes, whatever it shows: a film begins, or the hunt is over.</summary>
    [Fact]
    public void AllCanBeTakenAgainAfterThePageWentWhileItsGaugeClimbed()
    {
        Begin();
        Give(Steps[1]!.NeedCurrencyAmount);
        Open().BTN_ClaimAll.Press();
        // A tenth of a second leaves the claim under way when all pages are hidden.
        Stage.Play(0.1);
        PopupManager.HideAllPopup();
        Stage.Play(1);
        // Comes on top of the earlier bells, and must lead to the fourth step, index 3.
        Give(Steps[3]!.NeedCurrencyAmount);
        Open().BTN_ClaimAll.Press();
        Assert.Equal(3, Hunt.ClaimIndex);
    }

    /// <summary>What he has just paid for counts, and can be seen.</summary>
    [Fact]
    public void BellsFromTheShopMoveThePlaceThatIsShown()
    {
        Begin();
        Open().BTN_Tab.Press();
        // Read before the bells come, and compared once the shop has been opened and closed over
        // the page.
        var place = Place();
        Give(Steps[3]!.NeedCurrencyAmount);
        SceneObject.Find<LiveOpsCurrencyHUD>()!.GetInChildren<Button>()!.Press();
        Stage.Play(1);
        ShopManager.HideShop();
        Stage.Play(1);
        Assert.NotEqual(place, Place());

        static string Place() => SceneObject.Find<HuntingMyTierView>()!.TMP_Rank.Text;
    }

    /// <summary>
    /// Two seconds let the page come up before its buttons are pressed.
    /// </summary>
    private HuntingProgressView Open()
    {
        Event.ShowPopup();
        Stage.Play(2);
        return SceneObject.Find<HuntingProgressView>()!;
    }

    [Fact]
    public void ABalloonMayBringBellsForAsLongAsTheyCount()
    {
        Assert.Null(IngameRVManager.GetCurrentEventCurrencyType());
        Begin();
        // The last argument tells which currencies to leave out, so bells alone remain and the
        // weighted draw has one outcome.
        var bells = StaticsAdSupplyCurrency.GetRandomDataByWeight(
            StaticsAdSupplyCurrency.DEFAULT_GROUP_ID,
            20,
            0,
            IngameRVManager.GetCurrentEventCurrencyType(),
            static currency => currency != ECurrencyType.GoatBell
        );
        Assert.Equal((ECurrencyType.GoatBell, 20), (bells!.CurrencyTypeEnum, bells.GetRandomAmount()));
        // From the last moment of sale on, balloons bring no bells, though the hunt itself may
        // still run.
        Stage.Skip(Hunt.LastPurchaseUTC - Time.UtcNow);
        Assert.Null(IngameRVManager.GetCurrentEventCurrencyType());
    }

    /// <summary>It is looked for again at once, and complained of once.</summary>
    [Fact]
    public void AGoldenAnimalWithoutAPlaceDoesNotWaitForTheNextTurn()
    {
        Begin();
        var (tries, def) = (0, Hunt.Def);
        // Finding no place is forced by the empty list. Other kinds of animals may ask as well,
        // but are not counted.
        var spawner = new HuntingGoldEnemySpawner(
            def,
            null!,
            type =>
            {
                tries += type == EHuntingEnemyType.GoldNormal ? 1 : 0;
                return [];
            }
        );
        spawner.Tick(def.GoldEnemyFirstCooltime);
        Assert.Equal(1, tries);
        // A tenth of a second is far less than a full turn, so a second try shows that the failed
        // one did not start the wait again.
        spawner.Tick(0.1f);
        Assert.Equal(2, tries);
        // Two tries failed, and one error is expected.
        Assert.Single(Stage.Errors, static error => error.Contains($"{EHuntingEnemyType.GoldNormal}"));
    }

    /// <summary>The place is paid once, and what was taken stays. The next hunt is another one.</summary>
    [Fact]
    public void ItEndsOnceWithAllThatWasTaken()
    {
        Begin();
        Give(Steps[0]!.NeedCurrencyAmount);
        Hunt.UpdateClaimIndex(0);
        Give(Steps[1]!.NeedCurrencyAmount); // reached and not taken
        // Bells still being carried must go as well when the hunt ends, not just those in the
        // purse.
        UserManager.AddCargoAmount(ECurrencyType.GoatBell, 5, useLimit: false);
        var (gems, stat) = (Gems, StatConvertHelper.ConvertToStatType(Steps[0]!.AbilityTypeEnum));
        // Kept for its tier, since Event may not hand out this hunt any more after the end.
        var inst = Hunt;
        Assert.Equal(ECurrencyType.GoatBell, IngameRVManager.GetCurrentEventCurrencyType());
        End();
        Assert.Null(IngameRVManager.GetCurrentEventCurrencyType());
        Assert.Equal((0, 0, false), (Bells, UserManager.GetCargoAmount(ECurrencyType.GoatBell), Event.IsRunning));
        // Exactly the reward of the place is added, so the second step, reached but not claimed,
        // pays nothing.
        Assert.Equal(gems + inst.CurrTier!.RewardInfo.Value, Gems);
        Assert.Equal(0.1f, Event.Calc_ObtainedStat(stat), 0.001f);

        gems = Gems;
        Begin();
        Again();
        // The next hunt has its own number and currency, and beginning it pays no gems. The bonus
        // from the first one still counts.
        Assert.Equal((200, ECurrencyType.PteroWing, gems), (Hunt.EventID, Hunt.Def.CurrencyType, Gems));
        Assert.Equal(0.1f, Event.Calc_ObtainedStat(stat), 0.001f);
        Complaints.None(Stage.Errors);
    }

    /// <summary>
    /// Paid in time, and handed over after the end. A hunt that has not paid its places yet still counts them; else they are for the next
    /// one.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void BellsThatWerePaidForCountHoweverLateTheyCome(bool isSettled)
    {
        Begin();
        var product = ShopManager.GetFilteredProducts(Hunt.Def.EventShopProductCategoryEnum)[0];
        // A pack may hold other things too, so just its bells are added up.
        var bells = Enumerable
            .Range(0, product.CountOfItems)
            .Select(i => product.GetProductItem(i)!)
            .Where(static item => item.ItemId == (int)ECurrencyType.GoatBell)
            .Sum(static item => item.Amount);
        // One minute before sales close, so the purchase is still allowed.
        Stage.Skip(Hunt.LastPurchaseUTC - Time.UtcNow - TimeSpan.FromMinutes(1));
        Give(7);
        Phone.Purchases = _store;
        ShopManager.TryBuyByProduct(product, product.GetCostGroupData(0), EShopPurchaseLocation.Shop, static _ => { });
        // The money is taken but the game does not hear of it, as if it had been killed at that
        // moment. The goods are handed over a day later.
        _store.Pay(isTold: false);
        Again(TimeSpan.FromDays(1));
        // They go into the purse but no longer count for the hunt.
        Give(5); // carried home too late
        if (isSettled)
            End();
        Phone.Purchases = _store;
        ShopManager.TryHandOverPaid();
        Again();
        if (isSettled)
        {
            // Without this the ended hunt would not begin again. The 3 bells given next are wiped
            // by Begin, while the paid ones must survive it.
            Document.ClearEndedEvent(); // the same animals come again
            Give(3);
            Begin();
        }
        // With a pack of 100, an unsettled hunt counts 107: the pack and the 7 in time, without
        // the 5 that came late. The purse holds 112. A settled one leaves 100 for the next hunt in
        // both.
        Assert.Equal((isSettled ? bells : bells + 7, isSettled), (Hunt.CurrenyAmount, Event.IsRunning));
        Assert.Equal(isSettled ? bells : bells + 12, Bells);
        End();
        Assert.Equal(0, Bells);
    }

    /// <summary>Whatever the makers' server says.</summary>
    [Theory]
    [InlineData("10", 10)]
    [InlineData("2147483647", 7 * 24 * 60)]
    [InlineData("-2147483648", 0)]
    public void SalesEndSomeMinutesBeforeTheHuntAndTheCardSaysSo(string value, int minutes)
    {
        // The minutes are kept within bounds: the largest integer comes out as 10080, which is
        // seven days, and the smallest as 0.
        DataBase.Get<RemoteConfig>(RemoteConfig.AB_LPRD_CT)!.value = value;
        // The old value is cached and would be read on otherwise.
        RemoteConfigCacher.Clear();
        Begin();
        Assert.Equal(Hunt.EndDateUTC.AddMinutes(-minutes), new HuntingEventShopProductInfo(Hunt, Document).EndDateUtc);
    }

    [Fact]
    public void AKillBeforeTheLastPageLetsItEndAtTheNextStart()
    {
        Begin();
        var end = Hunt.EndDateUTC;
        // Three days after the end the hunt no longer runs, but its last page is still owed.
        Again(end - Time.UtcNow + TimeSpan.FromDays(3));
        Assert.Equal((false, true), (Event.IsRunning, Event.CanEndEvent));
        Begin();
        // Begin must not put a new hunt in place of the one that waits for its end.
        Assert.Equal(100, Hunt.EventID);
        End();
        Assert.Single(Document.EndedEvents);
    }

    [Fact]
    public void AllThatIsToldOfARunHasItsNumberAlsoAfterARestart()
    {
        var told = Analytics.Recorder.Hear();
        Begin();
        Give(Steps[1]!.NeedCurrencyAmount);
        Hunt.UpdateClaimIndex(0);
        // Writes out the claim, so that the restarted game knows of it.
        SaveDataManager.FlushAllDatas();
        Again();
        // A second recorder for the time after the restart; the two are joined below.
        var later = Analytics.Recorder.Hear();
        End();
        string[] names =
        [
            .. told
                .Told.Concat(later.Told)
                .Where(static one => one.Values.ContainsKey("EvtRunId"))
                .Select(static one => $"{one.Name} {one.Values.GetValueOrDefault("EventClaimType")}"),
        ];
        // An event without a claim type leaves a blank after its name. What follows the first four
        // is not looked at.
        Assert.Equal(["EventStart ", "EventClaim Progress", "EventEnd ", "EventClaim Rank"], names.Take(4));
        // Number and count of the run are joined into one text, which must be the same before and
        // after the restart.
        Assert.Single(
            told.Told.Concat(later.Told)
                .Where(static one => one.Values.ContainsKey("EvtRunId"))
                .Select(static one => one.Values["EvtRunId"] + one.Values["EvtTryCnt"])
                .Distinct()
        );
    }

    [Fact]
    public void EachStepIsToldByItself()
    {
        Begin();
        Give(Steps[1]!.NeedCurrencyAmount);
        // Listening starts after the bells, so that the claims alone are heard.
        var told = Analytics.Recorder.Hear();
        Hunt.UpdateClaimIndex(1);
        Assert.Equal(
            ["hunting_event_reward_claim hunting_event_level=1", "hunting_event_reward_claim hunting_event_level=2"],
            told.LinesOf("hunting_event_reward_claim", "hunting_event_level")
        );
        // EventProgress is the index before each step, hence -1 and 0, while the level above
        // counts from 1. Distinct lets the same line be told more than once.
        Assert.Equal(["EventClaim EventProgress=-1", "EventClaim EventProgress=0"], told.LinesOf("EventClaim", "EventProgress").Distinct());
    }

    [Fact]
    public void OneWhoIsTooYoungIsLeftInPeace()
    {
        // Overrides the level that the constructor set.
        UserManager.DEV_SetLevel(5);
        Begin();
        Assert.Null(Event.Inst);
    }

    /// <summary>The purchase is counted with the goods, also when the game is killed in between.</summary>
    [Fact]
    public void AnOfferIsSoldOnItsDaysAndAsOftenAsItSays()
    {
        Begin();
        var offer = Hunt.Def.SpecialOfferGroup![EEventSpecialOfferType.Mixed_3]!;
        // Closed on the first day; it opens one day after the start.
        Assert.False(SpecialOffer.IsOpen(Hunt, offer));
        Stage.Skip(Hunt.StartDateUTC.AddDays(1) - Time.UtcNow);
        Assert.True(SpecialOffer.IsOpen(Hunt, offer));
        Phone.Purchases = _store;
        ShopManager.TryBuyByProduct(
            ShopManager.GetFilteredProducts(offer.ProductCategoryEnum)[0],
            ShopManager.GetFilteredProducts(offer.ProductCategoryEnum)[0].GetCostGroupData(0),
            EShopPurchaseLocation.None,
            static _ => { }
        );
        _store.Pay(isTold: false);
        Again();
        Phone.Purchases = _store;
        ShopManager.TryHandOverPaid();
        // The offer is fetched from the tables again, since the game was restarted. It is closed
        // as its one purchase was counted along with the goods.
        Assert.False(SpecialOffer.IsOpen(Hunt, Hunt.Def.SpecialOfferGroup![EEventSpecialOfferType.Mixed_3]!));
    }

    /// <summary>Its page is told of when it has gone, and the offer ends with the purchase.</summary>
    [Fact]
    public void AnOfferThatWasBoughtIsReported()
    {
        OpenOffer();
        Phone.Purchases = _store;
        var told = Analytics.Recorder.Hear();
        SceneObject.Find<MixedSpecialOfferPopupView>()!.OnClickBuy();
        _store.Pay();
        // The sale is reported by the event's update and not by the payment itself.
        Event.UpdateEvent();
        Stage.Play(1);
        Assert.Contains("offers action=conversion", told.LinesOf("offers", "action"));
        Event.UpdateEvent();
        Assert.Null(SceneObject.Find<SpecialOfferPopupButtonView>());
    }

    [Fact]
    public void AnOfferThatRunsOutWhileItIsReadIsReported()
    {
        OpenOffer();
        var told = Analytics.Recorder.Hear();
        // Far enough for the offer to run out while its page is open. The update then closes the
        // page, and that is when the show is told.
        Stage.Skip(TimeSpan.FromDays(2));
        Event.UpdateEvent();
        Assert.Contains("offers action=show", told.LinesOf("offers", "action"));
        Assert.False(PopupManager.HasShowing);
    }

    /// <summary>
    /// Goes to the second day, when the offer is open, lets the event put up its button, and
    /// presses that. The hunt must not have begun before.
    /// </summary>
    private void OpenOffer()
    {
        Begin();
        Stage.Skip(Hunt.StartDateUTC.AddDays(1) - Time.UtcNow);
        Event.ShowViewsIfNeeded(static () => { });
        SceneObject.Find<SpecialOfferPopupButtonView>()!.Button!.Press();
        Stage.Play(2);
    }

    // ---- places

    private static readonly HuntingRankingGroup s_tiers = new([
        new(
            new()
            {
                id = 1,
                bottom_rank = 1,
                initial_currency_amount = 100,
            }
        ),
        new(
            new()
            {
                id = 2,
                bottom_rank = 10,
                initial_currency_amount = 50,
                normal_currency_increase_sec = 60,
                normal_min_currency_increase_amount = 1,
                normal_max_currency_increase_amount = 1,
                top_gap = 999,
                bottom_gap = 999,
            }
        ),
        new(
            new()
            {
                id = 3,
                bottom_rank = 100,
                initial_currency_amount = 0,
            }
        ),
    ]);

    /// <summary>
    /// The tiers end at ranks 1, 10 and 100 and ask for 100, 50 and 0 bells. So 99 bells are rank 2
    /// and lack 1, while 49 fall to rank 11 and lack 1 for the middle tier. For the leader the
    /// number is negative.
    /// </summary>
    [Theory]
    [InlineData(120, 1, -119)]
    [InlineData(99, 2, 1)]
    [InlineData(50, 10, 50)]
    [InlineData(49, 11, 1)]
    [InlineData(0, 100, 50)]
    public void MoreBellsMeanABetterPlace(int bells, int rank, int missing)
    {
        // Calculated right after its start, so the others have had no time to grow.
        var ranking = new Ranking(s_tiers, new RankingSaveSegment(Time.UtcNow));
        ranking.Calculate(bells, Time.UtcNow.AddDays(1));
        Assert.Equal((rank, missing), (ranking.CurrRank, ranking.NeedCurrencyToNextTier));
    }

    /// <summary>One growth a minute, for an hour at most; a tier without any interval stands still.</summary>
    [Theory]
    [InlineData(150, 52)]
    [InlineData(36000, 110)]
    public void TheOthersGoOnCollecting(int seconds, int amount)
    {
        var ranking = new Ranking(s_tiers, new RankingSaveSegment(Time.UtcNow));
        Stage.Skip(TimeSpan.FromSeconds(seconds));
        ranking.Calculate(0, Time.UtcNow.AddDays(1));
        // The middle tier starts at 50 and gains 1 a minute: 150 seconds are two full minutes and
        // give 52. Ten hours would be 600, but 60 are counted, which gives 110.
        Assert.Equal([100, amount, 0], ranking.Tiers.Select(static tier => tier.BottomCurrencyAmount));
    }

    // ---- the rush

    private static readonly HuntingFieldRushConfig s_rush = new()
    {
        PlateInitialDelaySec = 10,
        PlateActiveDurationSec = 30,
        PlateRepeatIntervalSec = 120,
        MaxConcurrentRvEnemies = 3,
        RVGroups = [new(new() { spawn_duration = 10, spawn_interval = 5 }), new(new() { spawn_duration = 20, spawn_interval = 2 })],
    };

    /// <summary>
    /// Opens after 10 seconds, closes 30 later at 40, and opens again 120 seconds after the first
    /// opening, at 130.
    /// </summary>
    [Theory]
    [InlineData(9.9f, false)]
    [InlineData(10, true)]
    [InlineData(40, false)]
    [InlineData(130, true)]
    public void ThePlaceOpensAndCloses(float seconds, bool isOpen)
    {
        var scheduler = new HuntingFieldRushScheduler(s_rush);
        scheduler.Tick(seconds);
        Assert.Equal(isOpen, scheduler.IsInteractable);
        // A rush can be started whether the place is open or not. It lasts as long as both groups
        // together, 10 + 20 seconds.
        scheduler.StartRush();
        Assert.Equal((false, true, 30), (scheduler.IsInteractable, scheduler.IsPlateVisualActive, (int)scheduler.RushRemainSec));
    }

    [Fact]
    public void AnimalsComeOneByOneAndFasterTowardsTheEnd()
    {
        var director = new HuntingFieldRushSpawnDirector(s_rush);
        director.OnRushBegan();
        // Ticks once for each second and keeps the seconds in which an animal came. ToArray makes
        // it run here, before the ticks below.
        var seconds = Enumerable.Range(1, 20).Where(_ => director.Tick(1, 0)).ToArray();
        // The first group brings one at once and then every 5 seconds, the second takes over after
        // 10 seconds with one every 2.
        Assert.Equal([1, 6, 11, 13, 15, 17, 19], seconds);
        // With 3 animals alive the limit is reached and none comes. These ticks end at second 25,
        // so the rush itself is not yet over.
        Assert.DoesNotContain(Enumerable.Range(0, 5), _ => director.Tick(1, 3));
    }

    // ---- tables

    /// <summary>Without its row there are no animals, and a step whose bonus is no percentage would show none.</summary>
    [Fact]
    public void EachHuntHasAllItNeeds()
    {
        foreach (var def in StaticsHuntingEvent.GetAll())
        {
            Assert.NotNull(def.PiggyBankEventDef);
            Assert.All(
                def.ProgressGroup!,
                static step =>
                    Assert.Equal(
                        (true, EValueUnit.Percent),
                        (step.AbilityTypeEnum != EAbilityType.Unknown && step.RewardInfo.IsValid, step.ValueUnitEnum)
                    )
            );
            // An interval of zero is allowed by the code, but the tier would stand still, so the
            // real tables may not have it.
            Assert.All(def.RankingGroup!, static tier => Assert.True(tier.CurrencyIncreseSec_Normal > 0 && tier.RewardInfo.IsValid));
            // A missing group fails just like a missing row, as both come out as null.
            foreach (var zone in StageHelper.GetAllZoneDefs())
                Assert.All(
                    (HuntingEnemyGroup?[])[def.EnemyStatGroup, def.GoldEnemyStatGroup, def.GoldBossEnemyStatGroup],
                    group => Assert.NotNull(group?[zone.ID])
                );
        }
        Complaints.None(Stage.Errors);
    }
}
