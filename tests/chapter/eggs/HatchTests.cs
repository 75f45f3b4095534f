/*
 * Plays the way of an egg from the player's arms to its opening, in a running chapter. BringEgg
 * fetches one from nest 2 and carries it to hatcher 101; other tests hand one over directly with
 * MakeEgg, to fill a house without the walk. Then time passes, through Stage.Play with the game
 * running, Stage.Skip as a jump of the clock, or Again, which closes and reopens the game. The
 * outcome is read from the hatcher, the nest, the saved document and the counted events. Hatcher
 * 101 is the usual goal; tests about the choice between houses open the second land and activate
 * building 2 for hatcher 102.
 */
using System.Numerics;
using Tallgrove.Tests.Analytics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Eggs;

/// <summary>From the nest into arms, into a hatcher, and out of the shell.</summary>
public sealed class HatchTests : ChapterFixture
{
    private const int NEST = 2;
    /// <summary>
    /// Used to step out of the hatcher's ring, so that the next GoHome counts as coming in anew.
    /// </summary>
    private static readonly Vector3 s_away = new(0, 0, 0);

    /// <summary>
    /// Looked up at each access, so it also finds the present hatcher after Again(). Single throws
    /// unless exactly one has this ID.
    /// </summary>
    private static EggHatcher Hatcher => EggHatcherManager.GetEggHatchers().Single(static hatcher => hatcher.ID == 101);
    private static Nest Nest => NestManager.GetNest(NEST)!;
    private static int Visits => EventCollector.GetEventCount(EGlobalEventType.EggHatcher_Enter);
    /// <summary>
    /// Compared with plain 0 and 1, so these tests need a start at which no egg has been opened.
    /// Visits is compared with an earlier reading instead.
    /// </summary>
    private static int Opened => EventCollector.GetEventCount(EGlobalEventType.OpenFieldEgg);

    /// <summary>
    /// Needs an egg in the nest and a free hatcher. It checks that the egg was picked up but not
    /// that it was handed over, so a test that depends on this must check it itself.
    /// </summary>
    private void BringEgg()
    {
        Walk(Nest.Object.Position, 1);
        Assert.True(Player.IsCarry);
        GoHome(1.5);
    }

    private void GoHome(double seconds = 0.5) => Walk(Hatcher.CareTransform.Position, seconds);

    /// <summary>
    /// Going away first matters: standing on in the ring is not a new visit, and some things happen
    /// just on entering.
    /// </summary>
    private void ComeAgain()
    {
        Walk(s_away);
        GoHome(1.5);
    }

    /// <summary>The guide says so. Whatever comes near is bitten, and bites back.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void ANestHouseIsSafe(int land)
    {
        ZoneManager.UnlockZone(land, true, null);
        ZoneManager.ChangeMaxZone(land);
        Settle();
        // A bare object that takes position and facing from the place "Building 1" or "Building
        // 2", so no real house has to stand there.
        var house = new SceneObject("house");
        house.Add(new AtPlace { Place = $"Building {land}", Zone = land });
        Walk(house.Position + house.Forward * 5);
        // Read after the walk, so that bites on the way do not count. Full health alone would not
        // prove peace: an enemy might have been bitten before it could bite back.
        var lastBite = Player.LastDealDamageTime;
        Stage.Play(60);
        Assert.Equal((1, lastBite), (Player.RemainHPRatio, Player.LastDealDamageTime));
    }

    /// <summary>By the panel over the egg, or below it when the player is away.</summary>
    [Fact]
    public void AnEggsTimeIsToldInOnePlace()
    {
        Walk(Nest.Object.Position, 1);
        GoHome(3);
        // Inactive children are searched too, as the timer is expected to be off while the panel
        // shows. The reference is kept and read again once the player has left.
        var below = Hatcher.Object.GetInChildren<GroundTimer>(includeInactive: true)!;
        Assert.Equal((true, false), (SceneObject.Find<EggHatchingPopupView>().Exists(), below.IsEnableTimer));
        Walk(s_away + new Vector3(15, 0, 0), 1);
        Assert.True(below.IsEnableTimer);
    }

    [Fact]
    public void AnEggIsCarriedHomeHatchesWhileTheGameIsClosedAndOpensOnce()
    {
        Assert.True(Nest.HasEggObject);
        BringEgg();
        Assert.True(Hatcher.HasEgg && !Player.IsCarry && !Nest.HasEggObject);
        Stage.Play(1);

        // The 100 seconds pass while the game is closed, and they are enough for this egg.
        Again(TimeSpan.FromSeconds(100));
        Assert.True(Hatcher.IsReadyHatch);
        GoHome();
        // Opening takes a while after the player has come in, so the event is awaited for up to 10
        // seconds. The stage's errors are printed if it does not come.
        Assert.True(Stage.PlayUntil(static () => Opened == 1, 10), string.Join('\n', Stage.Errors));
        Assert.False(Hatcher.HasEgg);
        Assert.Contains(
            ((SilentAudio)Audio.Output).Played,
            static play => play.Sound.Path.EndsWith("TUT_Egg_Crack", StringComparison.Ordinal)
        );
        Stage.Play(0.2);
        Assert.True(GachaEggManager.IsGachaPopupShowing && GlobalScheduler.HasSchedule, "something else may begin while its film is on");

        // Closing the game in the middle of the film must neither bring the egg back nor count a
        // second opening.
        Again();
        Assert.False(Hatcher.HasEgg);
        Assert.Equal(1, Opened);
        Complaints.None(Stage.Errors);
    }

    [Fact]
    public void WhoHasTooFewGemsForAnEggIsOfferedSome()
    {
        BringEgg();
        GoHome(1.5);
        Assert.True(SceneObject.Find<EggHatchingPopupView>() is { IsShowing: true });
        // Spends the whole balance, so that no price above zero can be paid and the press must
        // lead to the offer.
        CurrencyManager.Use(ECurrencyType.Gem, ECurrencyType.Gem.GetCurrency(), default, isSaveImmediately: true);
        SceneObject.FindAll<EggHatchingSkipBtnView>().First(static view => view.IMG_CurrencyIcon.Object.ActiveSelf).BTN_Self.Press();
        Stage.Play(0.5);
        Assert.True(SceneObject.Find<CurrencyPopupView>() is { Object.ActiveInHierarchy: true });
    }

    /// <summary>It pays for one of them, so their limit holds for it, too.</summary>
    [Fact]
    public void BesideATicketStandsHowManyVideosAreLeft()
    {
        // With two tickets in hand the button must still read 5/5, the videos left and their
        // limit, and not the 2.
        CurrencyManager.GetSilently(RVCostViewProvider.CurrencyType, 2);
        BringEgg();
        GoHome(1.5);
        Assert.Equal(
            "5/5",
            SceneObject
                .FindAll<EggHatchingSkipBtnView>()
                .First(static view => !view.IMG_CurrencyIcon.Object.ActiveSelf)
                .TMP_CurrencyValue.Text
        );
    }

    [Fact]
    public void AVideoForAnEggIsToldAsAnOfferWhenNoPageLiesAboveIt()
    {
        Walk(Nest.Object.Position, 1);
        // The page is opened before the egg is handed over, so that the egg's panel appears
        // beneath it.
        AbilityManager.ShowAbilityPopup(EAbilityCategory.Normal);
        Assert.True(Stage.PlayUntil(static () => PopupManager.HasShowing));
        // Listening starts after the page is up, so nothing that was told earlier gets into the
        // comparison.
        var told = Recorder.Hear();
        GoHome(1.5);
        Assert.True(SceneObject.Find<EggHatchingPopupView>() is { IsShowing: true });
        Assert.Empty(told.LinesOf("AdOfferShown", "AdPlacement"));
        // Once the page is gone, the offer must be told exactly once in either form: both lists
        // are compared whole, so a second line would fail the test.
        PopupManager.HideAllPopup();
        Stage.Play(1);
        Assert.Equal(["AdOfferShown AdPlacement=EggHatchingRV"], told.LinesOf("AdOfferShown", "AdPlacement"));
        Assert.Equal(["ad_rewarded action=show placement=EggHatchingRV"], told.LinesOf("ad_rewarded", "action", "placement"));
    }

    [Fact]
    public void AClockThatWasAYearAheadHoldsUpNoEgg()
    {
        BringEgg();
        Stage.Play(1);
        // The egg was begun at a time that now lies a year ahead. Taken literally, both its end
        // and the nest's next egg would be a year away.
        Again(TimeSpan.FromDays(-365));
        Assert.False(Hatcher.IsReadyHatch || Nest.HasEggObject);
        // Nothing was finished right after the clock went back, but twelve hours must be enough
        // for both the hatching and the nest.
        Stage.Skip(TimeSpan.FromHours(12));
        Stage.Play(1);
        Assert.True(Hatcher.IsReadyHatch && Nest.HasEggObject);
    }

    /// <summary>The player falls just then, and the zone around the egg is switched off.</summary>
    [Fact]
    public void AnEggThatIsInterruptedOpensLater()
    {
        BringEgg();
        Stage.Skip(TimeSpan.FromSeconds(100));
        // A tenth of a second is enough to begin the opening but not to end it, which leaves room
        // for the interruption.
        GoHome(0.1);
        Assert.True(EggHatcherManager.CheckOpeningEgg());
        var home = Hatcher.Object;
        home.SetActive(false);
        Stage.Play(2);
        // The mark that an egg is opening must be gone although the opening never came to its end,
        // and no opening may have been counted.
        Assert.False(EggHatcherManager.CheckOpeningEgg());
        Assert.Equal(0, Opened);

        // The player has not moved, so the egg must open without a new visit as soon as the house
        // is back.
        home.SetActive(true);
        Assert.True(Stage.PlayUntil(static () => Opened == 1, 10), string.Join('\n', Stage.Errors));
        Complaints.None(Stage.Errors);
    }

    [Fact]
    public void WhoBringsAnEggWhileAnotherOpensWaitsThere()
    {
        BringEgg();
        Stage.Skip(TimeSpan.FromSeconds(100));
        GoHome(0.1);
        Assert.True(EggHatcherManager.CheckOpeningEgg());
        // The hatcher still holds its old egg, but as that one is just opening, the house already
        // counts as the goal for the next.
        Assert.Same(Hatcher.Object, EggHatcherManager.FindNearestHome(Player.Object.Position, forEgg: true));
    }

    /// <summary>The collector brings it while the player hunts far away.</summary>
    [Fact]
    public void AnEggHatchesInAZoneThatSleeps()
    {
        // The house is off before the egg arrives and stays off to the end, so its time must run
        // without the object being active.
        Hatcher.Object.SetActive(false);
        Hatcher.ReceiveEgg(MakeEgg());
        Stage.Play(0.5);
        Stage.Skip(TimeSpan.FromHours(10));
        Stage.Play(0.5);
        Assert.True(Hatcher.IsReadyHatch);
    }

    /// <summary>The player walks off at its end, and closes the game right after.</summary>
    [Fact]
    public void AVideoShortensTheEggForWhichItWasWatchedAndCountsForToday()
    {
        // This video stays open until the test calls End, which allows the skip to be pressed
        // first and the reward to come later. It must be in place before the press.
        var video = new LongVideo();
        Phone.Adverts = video;
        BringEgg();
        // Kept in a local to follow the very egg for which the video is watched. After Again() the
        // data are looked up anew, which shows that the shortening was saved.
        var inst = Inst;
        var (left, videos) = (inst.GetRemainSeconds(), Document.RemainAdWatchCount);
        PressSkip(ECurrencyType.Ads);
        video.End!(true);
        Walk(s_away, 1);
        // The walk alone takes about a second off the egg, so a drop of more than five can come
        // just from the video.
        Assert.True(inst.GetRemainSeconds() < left - 5, $"{left} s before, {inst.GetRemainSeconds()} s after");
        Assert.Equal(videos - 1, Document.RemainAdWatchCount);
        Again();
        Assert.True(Inst.GetRemainSeconds() < left - 5);
    }

    /// <summary>One that ends after midnight takes nothing from the new day but itself.</summary>
    [Fact]
    public void AVideoThatEndsTomorrowCountsForTomorrow()
    {
        // One video is left and the day of the count is then over. Were the limit 5, counting one
        // now must leave 4: the new day's five less this one, and not 0 from the old rest.
        Document.SetRemainAdWatchCount(1);
        Document.SetLastAdWatchTime(GameClock.Today);
        Stage.Skip(TimeSpan.FromDays(1));
        Document.CountAdWatch();
        Assert.Equal(Document.RemoteConfigRVCount - 1, Document.RemainAdWatchCount);
    }

    [Fact]
    public void VideosOfTheNextDayAreThereForWhoeverWaitsForThem()
    {
        BringEgg();
        Stage.Play(0.5);
        Document.SetRemainAdWatchCount(0);
        Document.SetLastAdWatchTime(GameClock.Today);
        // A negative shortening adds time, here 172,800 seconds or two days, so that the egg is
        // still waiting when the day ends.
        Inst.ShortenHatchingTime(-2 * 24 * 3600); // it is a slow egg
        // Jumps right to the end of the day; the second played afterwards carries the game across
        // it with the player still at the egg.
        Stage.Skip(GameClock.DayEndsAtUtc - Time.UtcNow);
        Stage.Play(1);
        Assert.Equal(Document.RemoteConfigRVCount, Document.RemainAdWatchCount);
    }

    [Fact]
    public void GemsOpenAnEggAtOnceAlsoForWhoeverIsKilledThen()
    {
        CurrencyManager.GetSilently(ECurrencyType.Gem, 1000);
        BringEgg();
        PressSkip(ECurrencyType.Gem);
        // Read after the press and before the restart. No frame is played in between, so the
        // payment and the finished egg must both have been saved by the press itself.
        var gems = CurrencyManager.GetCurrencyAmount(ECurrencyType.Gem);
        Again();
        Assert.True(gems < 1000);
        Assert.Equal((gems, true), (CurrencyManager.GetCurrencyAmount(ECurrencyType.Gem), Hatcher.IsReadyHatch));
    }

    [Fact]
    public void WhoComesHomeEmptiesHisCheeksAndIsHealedOnce()
    {
        // Keeps enemies out of the reckoning: health is to change through Bite and the healing at
        // home alone.
        CharacterBase.DisableDamage();
        GoHome();
        Walk(Player.Object.Position + new Vector3(0, 0, 30));
        Bite();
        GoHome();
        Assert.Equal((0, 1f), (UserManager.GetCargoAmount(ECurrencyType.Meat), Player.RemainHPRatio));
        // He is still in the ring. Without a new entry, three more seconds there must neither take
        // the meat nor heal him.
        Bite();
        Stage.Play(3);
        Assert.True(UserManager.GetCargoAmount(ECurrencyType.Meat) >= 3 && Player.RemainHPRatio < 1);

        // Puts 3 meat into the cheeks and brings health to half. RestoreHP sets the value here: it
        // also lowers it from full.
        static void Bite()
        {
            UserManager.AddCargoAmount(ECurrencyType.Meat, 3, useLimit: true);
            Player.RestoreHP(Player.MaxHP / 2);
        }
    }

    /// <summary>
    /// Sets the boss three units beside the player and waits until the fight is on. The player must
    /// already stand where it is to take place.
    /// </summary>
    private void LureBoss()
    {
        CharacterBase.EnableZeroDamage();
        var boss = SceneObject
            .FindAll<EnemyCharacter>(includeInactive: true)
            .First(static enemy => enemy.EnemyType == EEnemyType.Special_Triceratops);
        Assert.True(boss.Object.Get<NavAgent>()!.Warp(Player.Object.Position + new Vector3(3, 0, 0)));
        Assert.True(Stage.PlayUntil(static () => Player.IsInGreatFight, 10), "they do not fight");
    }

    [Fact]
    public void ABossWhoHasFollowedHomeStaysAMatch()
    {
        BringEgg();
        Stage.Play(2);
        LureBoss();
        // Health is halved after the fight has begun. If home healed him as on a usual visit, he
        // would be well above 0.6 two seconds later.
        Player.RestoreHP(Player.MaxHP / 2);
        Stage.Play(2); // before he is pushed out of the ring
        Assert.Equal((true, true, true), (RadiationManager.IsStayingEggHatcher, Player.IsInGreatFight, Player.RemainHPRatio < 0.6f));
    }

    [Fact]
    public void WhoeverIsBusyWhenHeComesInHasBeenThereOnceAndGivesHisEggAfterwards()
    {
        Walk(Nest.Object.Position, 1);
        var visits = Visits;
        // While a check that answers false is registered, the player counts as busy. He then keeps
        // the egg, though his visit is counted.
        InteractionHelper.Register(IsFree);
        GoHome();
        Assert.Equal((true, visits + 1, true), (Player.IsCarry, Visits, RadiationManager.IsStayingEggHatcher));
        // He has not left the ring, so the egg must now be handed over without a second visit
        // being counted.
        InteractionHelper.Unregister(IsFree);
        Stage.Play(1);
        Assert.Equal((true, false, visits + 1), (Hatcher.HasEgg, Player.IsCarry, Visits));
        Assert.True(SceneObject.Find<EggHatchingPopupView>() is { IsShowing: true });

        static bool IsFree() => false;
    }

    [Fact]
    public void AnEggGoesToAnotherHouseWhenItsOwnHasBeenFilled()
    {
        OpenSecondLand();
        BuildingManager.DEV_Active(2);
        Stage.Play(1);
        Walk(Nest.Object.Position, 1);
        Assert.Equal(Hatcher.Object, Player.Home);
        Hatcher.ReceiveEgg(MakeEgg());
        // No frame is played since the house was filled, so the goal must change at once and not
        // with some later update.
        Assert.Equal(102, Player.Home?.Get<EggHatcher>()?.ID);
    }

    [Fact]
    public void WhoeverStandsWithAnEggBreathes()
    {
        Assert.True(Player.TryCarryEgg(MakeEgg()));
        Stage.Play(3);
        var joints = Player.Object.GetInChildren<Model>()!.Pose!.Joints;
        // Copied because the model goes on writing into the same joints. Without the copy the
        // collection would be compared with itself and always be equal.
        var before = joints.ToArray();
        Stage.Play(0.5);
        Assert.NotEqual(before, joints);
    }

    [Fact]
    public void AnEggIsCarriedToTheNearestFreeHouse()
    {
        OpenSecondLand();
        BuildingManager.DEV_Active(2);
        Stage.Play(1);
        var near = EggHatcherManager.GetEggHatchers().Single(static hatcher => hatcher.ID == 102).Object;
        // This spot lies nearer to house 102 than to 101. Both are free, so distance alone
        // decides.
        Walk(near.Position + new Vector3(12, 0, -8), 1);
        Assert.True(Player.TryCarryEgg(MakeEgg()));
        Assert.Equal(near, Player.Home);
    }

    /// <summary>
    /// Also if it becomes ready while he stands there. He opens the old egg first, and leaves the new one when he comes in again.
    /// </summary>
    [Fact]
    public void AnEggIsCarriedToANearHouseWhoseOwnEggIsReady()
    {
        OpenSecondLand();
        BuildingManager.DEV_Active(2);
        Hatcher.ReceiveEgg(MakeEgg());
        Stage.Play(1);
        Walk(Nest.Object.Position, 1);
        Assert.Equal(102, Player.Home?.Get<EggHatcher>()?.ID);
        // The timer is ended in the data, and UpdateTime lets the hatcher notice it without
        // waiting. The goal then changes from 102 back to the near house, with the egg still in
        // his arms.
        Inst.SkipTimer();
        Hatcher.UpdateTime();
        Stage.Play(2);
        Assert.Equal(Hatcher.Object, Player.Home);
        Assert.True(Player.IsCarry);
        GoHome();
        Assert.True(Taps.GoOnUntil(Stage, static () => !Hatcher.HasEgg, 30));
        Settle();
        Assert.True(Player.IsCarry);
        ComeAgain();
        Assert.False(Player.IsCarry);
    }

    /// <summary>
    /// Waits first until zone 2 is really unlocked and then until all is quiet again. It builds
    /// nothing: tests that need house 102 activate building 2 themselves.
    /// </summary>
    private void OpenSecondLand()
    {
        UserManager.DEV_SetLevel(2);
        Settle(static () => ZoneManager.GetUnlockSpecificZone(2));
        Settle();
    }

    /// <summary>Whose level was lost has houses behind closed gates, and must not carry an egg before them for hours.</summary>
    [Fact]
    public void NoEggIsTakenForAHouseBehindAClosedGate()
    {
        // The second house stands, but its land is still closed, and the first house is filled
        // below. So no house can be reached, and the egg must stay in its nest.
        BuildingManager.DEV_Active(2);
        Stage.Play(1);
        Hatcher.ReceiveEgg(MakeEgg());
        Stage.Play(1);
        Walk(Nest.Object.Position, 1);
        Assert.False(Player.IsCarry);

        OpenSecondLand();
        // He already stands on the nest, and an egg is taken on stepping onto it, so he has to
        // leave first.
        Walk(s_away);
        Walk(Nest.Object.Position, 1);
        Assert.Equal(102, Player.Home?.Get<EggHatcher>()?.ID);
    }

    private static EggHatcherSaveData Document => SaveDataManager.GetData<EggHatcherSaveData>()!;
    private static EggHatcherDataInst Inst => EggHatcherManager.GetDataInsts().Single(static inst => inst.ID == 101);

    /// <summary>
    /// The two kinds of button differ in their currency icon: it is active on the one for gems and
    /// off on the one for videos. Nothing is played after the press, so callers see the state right
    /// behind it.
    /// </summary>
    private void PressSkip(ECurrencyType price)
    {
        Stage.Play(0.5);
        Assert.True(SceneObject.Find<EggHatchingPopupView>() is { IsShowing: true });
        SceneObject
            .FindAll<EggHatchingSkipBtnView>()
            .First(view => view.IMG_CurrencyIcon.Object.ActiveSelf == (price == ECurrencyType.Gem))
            .BTN_Self.Press();
    }

    [Fact]
    public void WhoClosesTheGameWithAnEggOnHisBackHasItTheNextMorningAndOnlyOnce()
    {
        Walk(Nest.Object.Position, 2);
        Assert.True(Player.IsCarry && !Nest.HasEggObject);
        Again();
        Assert.Equal((true, false), (Player.IsCarry, Nest.HasEggObject));
        // Ten hours are enough for the nest to lay again, so now an egg in both places is right,
        // while right after the first restart it would have been a double.
        Again(TimeSpan.FromHours(10));
        Assert.Equal((true, true), (Player.IsCarry, Nest.HasEggObject)); // the next one
        GoHome(2);
        Again();
        // An egg that was handed over must not return to his arms with the next start.
        Assert.Equal((false, true), (Player.IsCarry, Hatcher.HasEgg));
        Complaints.None(Stage.Errors);
    }

    /// <summary>The egg collector was quicker.</summary>
    [Fact]
    public void AnEggForWhichThereIsNoRoomAfterTheNightComesBackWhenThereIsSome()
    {
        // The two kinds tell the eggs apart: Emerald in his arms, Bronze, which MakeEgg gives by
        // default, in the hatcher.
        Assert.True(Player.TryCarryEgg(MakeEgg(EEggType.Emerald)));
        Hatcher.ReceiveEgg(MakeEgg());
        Stage.Play(2);
        Again(TimeSpan.FromHours(10));
        // With the house taken, his arms are empty after the restart. The Emerald egg is only put
        // off, and comes back once the Bronze one has been opened.
        Assert.Equal((false, EEggType.Bronze), (Player.IsCarry, Hatcher.EggType));
        GoHome();
        Assert.True(Taps.GoOnUntil(Stage, static () => Player.IsCarry, 30), string.Join('\n', Stage.Errors));
        Settle();
        ComeAgain();
        Assert.Equal(EEggType.Emerald, Hatcher.EggType);
    }
}
