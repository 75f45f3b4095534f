/*
 * Plays the helpers through the chapter: buying them, their work, their trials and the shop that
 * sells them. Most tests begin with OpenShop, which opens and builds the shop, gives meat and
 * walks the player to the hangar; Buy then goes through the upgrade call of the shop. Work is
 * judged by two sums, Balance for meat at home and Carried for meat on its way. Again stands for a
 * kill and restart, after which only what was saved may be relied on.
 */
using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.World;

/// <summary>In the real chapter, from the first purchase on.</summary>
public sealed class BotTests : ChapterFixture
{
    private const int Shop = 60;
    private const int Hangar = 61;
    private const int OtherShop = 62;
    private const int SecondNestHouse = 4;
    private const int Level = 8;
    private const int Zone = 4;
    private const int QuestOfFirstCarrier = 27;
    private const int FirstCarrierCost = 900;
    private const int CARRIERS = 33;

    /// <summary>
    /// A parked carrier is an inactive object, so without includeInactive it would drop out of the
    /// counts and sums.
    /// </summary>
    private static IEnumerable<Bot> Bots => SceneObject.FindAll<Bot>(includeInactive: true);
    private static int Balance => CurrencyManager.GetCurrencyAmount(ECurrencyType.Meat);
    private static BotSaveData Document => SaveDataManager.GetData<BotSaveData>()!;

    /// <summary>In the player's cheeks and in all baskets.</summary>
    private static int Carried => UserManager.GetCargoAmount(ECurrencyType.Meat) + Bots.Sum(static bot => bot.Context.GetCargoAmount(bot));

    [Fact]
    public void MeatBroughtHomeBuysTheFirstCarrierThatTheStoryAsksFor()
    {
        OpenShop();
        QuestManager.ForcedActive(QuestOfFirstCarrier);
        // The balance is emptied so that the refusal below is due to the price, and the purchase
        // after it to the meat brought home.
        CurrencyManager.UseWithoutEvent(ECurrencyType.Meat, Balance, isSaveImmediately: true);
        Assert.False(BotManager.OnClickUpgrade(EBotAbilityType.CargoBot_Count));
        UserManager.AddCargoAmount(ECurrencyType.Meat, FirstCarrierCost, useLimit: false);
        // Turns what the player carries into balance, which is what the shop takes payment from.
        UserManager.ConvertResource(saveIfChanged: true);
        Buy(EBotAbilityType.CargoBot_Count);
        Stage.Play(1);
        Assert.IsType<CargoBot>(Assert.Single(Bots));
        Assert.Equal(1, QuestManager.DEV_GetQuestViewInst(QuestOfFirstCarrier)!.CompletionProgressionCount);
    }

    [Fact]
    public void CarriersTakeTheirShareHomeAndParkAgain()
    {
        OpenShop();
        Buy(EBotAbilityType.CargoBot_Count);
        Stage.Play(1);
        var carrier = Bots.Single();
        // Parking shows as an inactive object. A new carrier has to park before it gets meat, or
        // the later check for parking could be met by its first trip.
        Assert.True(Stage.PlayUntil(() => !carrier.Object.ActiveSelf, 40), $"it does not park: {carrier.State}");
        UserManager.AddCargoAmount(ECurrencyType.Meat, 15, useLimit: false);
        var balance = Balance;
        Assert.True(Stage.PlayUntil(() => carrier.MustDeliver, 40), $"it does not take its share: {carrier.State}");
        // The share has only moved from the cheeks to the basket, so the sum is still 15.
        Assert.Equal(15, Carried);
        Assert.True(Stage.PlayUntil(() => Balance > balance, 90), $"it does not bring it home: {carrier.State}");
        Assert.Equal(0, Carried);
        Assert.True(Stage.PlayUntil(() => !carrier.Object.ActiveSelf, 90), $"it does not park again: {carrier.State}");
    }

    [Fact]
    public void AKillCostsNothingThatTheyCarry()
    {
        OpenShop();
        Buy(EBotAbilityType.CargoBot_Count);
        UserManager.AddCargoAmount(ECurrencyType.Meat, 50, useLimit: false);
        UserManager.SaveImmdiately();
        // Waits until meat lies in a basket, because only then does the kill put something of the
        // helpers' at stake.
        Assert.True(Stage.PlayUntil(static () => Bots.Any(static bot => bot.MustDeliver), 40));
        var (balance, carried) = (Balance, Carried);
        Again();
        Stage.Play(1);
        Assert.Equal((balance, carried), (Balance, Carried));
    }

    [Fact]
    public void HuntersBringDownWhatTheyCanEat()
    {
        OpenShop();
        Buy(EBotAbilityType.HunterBot_Count);
        // Ten levels of power, so that the hunter is strong enough for prey to be found near the
        // hangar.
        Buy(EBotAbilityType.HunterBot_Power, 10);
        Stage.Play(1);
        var hunter = Bots.Single();
        Assert.True(Stage.PlayUntil(() => hunter.Context.GetCargoAmount(hunter) > 0, 90), $"it has caught nothing: {hunter.State}");
        // Taken only once something is in the basket, so the rise that follows is measured from
        // the catch on.
        var balance = Balance;
        Assert.True(Stage.PlayUntil(() => Balance > balance, 240), $"it brings nothing home: {hunter.State}");
    }

    [Fact]
    public void WhoeverIsHiddenFallsSilent()
    {
        var speaker = new SceneObject("carrier") { Position = Player.Object.Position + new Vector3(100, 0, 0) };
        SpeechBubbleManager.CreateSmartHandler(CARRIERS, speaker)!.Play();
        Assert.True(Stage.PlayUntil(IsHeard, 10));
        speaker.SetActive(false);
        // One frame has to be enough to silence the hidden speaker; waiting longer would also pass
        // if the bubble merely ran out.
        Stage.Frame();
        Assert.False(IsHeard());

        bool IsHeard() => SceneObject.FindAll<SpeechBubbleView>().Any(static bubble => bubble.IsActiveAndEnabled);
    }

    /// <summary>
    /// Follows one trial from its start over a restart to its end, then a second that uses up the
    /// day. The steps build on each other: the remaining count is limit - 1 after the first start
    /// and must stay so after the restart.
    /// </summary>
    [Fact]
    public void ATrialCountsOnceAndGoesOnAfterARestartAndLeavesWhatItCarries()
    {
        OpenShop();
        var def = StaticsAdSupplyEtc.GetDef(ERewardType.BotTrial)!;
        var limit = BotManager.GetDailyTrialLimit();
        Assert.False(BotManager.TryStartTrial(def, chapterId: 2, null));
        Assert.True(BotManager.TryStartTrial(def, chapterId: 1, null));
        // A second start while one is running is refused, and the count below shows that it costs
        // no trial either.
        Assert.False(BotManager.TryStartTrial(def, chapterId: 1, null));
        Assert.Equal(limit - 1, BotManager.GetRemainingDailyTrialCount(1));
        // Time left and a visible main screen together mean that the introduction is over and the
        // helpers are at work.
        Assert.True(Stage.PlayUntil(static () => Document.GetTrialSegment(1) is { RemainingSeconds: > 0 } && !MainScreen.IsHidden, 30));
        Assert.Equal((StaticsAdSupplyEtc.BotTrialCount, limit - 1), (Bots.Count(), BotManager.GetRemainingDailyTrialCount(1)));

        Stage.Play(5);
        Again();
        Stage.Play(3);
        Assert.Equal((StaticsAdSupplyEtc.BotTrialCount, limit - 1), (Bots.Count(), BotManager.GetRemainingDailyTrialCount(1)));
        // Eight seconds have been played, so at least two must be gone from the full time; a
        // restart that began the trial anew would break the upper bound.
        Assert.InRange(Document.GetTrialSegment(1)!.RemainingSeconds, 1, def.BotTrialDurationSeconds - 2);

        GoToHangar();
        UserManager.AddCargoAmount(ECurrencyType.Meat, 50, useLimit: false);
        Assert.True(
            Stage.PlayUntil(static () => Bots.Any(static bot => !bot.Context.IsCargoEmpty(bot)), 90),
            string.Join(", ", Bots.Select(static bot => $"{bot.State} at {bot.Object.Position}"))
        );
        // The player's own cheeks are taken off, since only the baskets are emptied into the
        // balance at the end. With a balance of 100 and 20 in the baskets, at least 120 must be
        // there afterwards.
        var (balance, carried) = (Balance, Carried - UserManager.GetCargoAmount(ECurrencyType.Meat));
        // A trace of time is left, so that the game's own countdown ends the trial within the next
        // tenth of a second.
        Document.GetTrialSegment(1)!.SetRemainingSeconds(0.01f);
        Stage.Play(0.1);
        Assert.True(Balance >= balance + carried, "what they still carried is lost");
        Assert.True(Stage.PlayUntil(static () => !Bots.Any() && !MainScreen.IsHidden, 30), "they do not say goodbye");

        Assert.True(
            Stage.PlayUntil(static () => SceneObject.Find<BotTrialPopupView>() is { IsActiveAndEnabled: true }, 5),
            "they are not offered again"
        );
        Assert.False(Document.GetTrialSegment(1)!.IsEndOfferPending);

        SceneObject.Find<BotTrialPopupView>()!.DoEvent(BotTrialPopupView.EEventType.Click_Close);
        // Uses up the day until one trial is left. The start below takes that one, so its end
        // finds nothing more to offer.
        while (BotManager.GetRemainingDailyTrialCount(1) > 1)
            Document.GetTrialSegment(1)!.AddDailyRewardedCount();
        Assert.True(BotManager.TryStartTrial(def, chapterId: 1, null));
        Document.GetTrialSegment(1)!.SetRemainingSeconds(0.01f);
        // The mark must first be seen set and then cleared. Checking only that no page is open
        // would also pass before the game had decided.
        Assert.True(Stage.PlayUntil(static () => Document.GetTrialSegment(1)!.IsEndOfferPending, 40));
        Assert.True(Stage.PlayUntil(static () => !Document.GetTrialSegment(1)!.IsEndOfferPending, 40));
        Stage.Play(1);
        Assert.False(
            SceneObject.Find<BotTrialPopupView>() is { IsActiveAndEnabled: true },
            "there is none left today, and yet one is offered"
        );
    }

    /// <summary>With full cheeks, as the rows say, also to whoever has some. A quest is asked for only where there is one.</summary>
    [Theory]
    [InlineData(QuestOfFirstCarrier, false, false)]
    [InlineData(0, false, true)]
    [InlineData(0, true, true)]
    public void ABalloonBringsHelpersOnTrial(int quest, bool hasOwn, bool isExpected)
    {
        var video = new LongVideo();
        Phone.Adverts = video;
        CharacterBase.DisableDamage();
        OpenShop();
        if (hasOwn)
            Buy(EBotAbilityType.CargoBot_Count);
        // Overwrites the condition in all rows, so the result does not hang on which row is drawn.
        // Zero asks for no quest; the first carrier's quest has not been done here and keeps the
        // balloon away.
        foreach (var row in DataBase.GetValues<AdSupplyEtcData>())
            row.quest_id = quest;
        Settle();
        EventCollector.AddEventCount(EGlobalEventType.PlayerCargo_BecameFull, 99, 0);
        var balloon = SceneObject.FindAll<AdsupplyButtonView>().FirstOrDefault(static view => view.RowIndex == 2);
        Assert.Equal(isExpected, balloon is not null);
        if (balloon is null)
            return;
        var seconds = (int)RemoteConfigCacher.GetFloat(RemoteConfig.ADSP_ETC_DURATION, 0);
        Assert.Equal($"{seconds}s", balloon.Object.GetInChildren<ProgressView>()!.Text);
        Stage.Play(1);
        balloon.Button!.Press();
        Assert.True(Stage.PlayUntil(static () => SceneObject.Find<BotTrialPopupView>() is { IsActiveAndEnabled: true }, 5));
        // Counted before the trial begins, so that a carrier of his own is not taken for one of
        // the helpers on trial.
        var own = Bots.Count();
        SceneObject.Find<BotTrialPopupView>()!.DoEvent(BotTrialPopupView.EEventType.Click_RewardedTrial);
        video.End!(true);
        Assert.True(
            Stage.PlayUntil(() => Bots.Count() == own + StaticsAdSupplyEtc.BotTrialCount && !MainScreen.IsHidden, 60),
            $"{Bots.Count()} helpers, {own} of his own"
        );
        Assert.True(Stage.PlayUntil(static () => SceneObject.Find<RVSkipTicketPopupView>() is { IsActiveAndEnabled: true }, 5));
        // Makes sure that the case was set up as its row says, with or without a carrier of his
        // own.
        Assert.Equal(hasOwn, own > 0);
    }

    [Fact]
    public void TheyComeAlongToTheOtherChapter()
    {
        OpenShop();
        Buy(EBotAbilityType.CargoBot_Count);
        SceneSelector.ChangeScene(SceneSelector.EScene.Chapter2);
        static bool HasArrived() => Chapter.CurrentChapter == 2 && GameManager.CurrentStateKey == GameManagerStateType.InGame && Bots.Any();
        Assert.True(Taps.GoOnUntil(Stage, HasArrived, 90), string.Join('\n', Stage.Errors));
        UserManager.AddCargoAmount(ECurrencyType.Meat, 15, useLimit: false);
        Stage.Play(10);
        // With no place to deliver to, the carrier must leave the meat alone, so all 15 are still
        // in the cheeks after ten seconds.
        Assert.Equal(15, UserManager.GetCargoAmount(ECurrencyType.Meat)); // no nest house stands there yet
        BuildingManager.ForcedActiveBuilding(SecondNestHouse);
        var balance = Balance;
        Assert.True(
            Stage.PlayUntil(() => Balance > balance, 120),
            $"it does not work there: {Bots.Single().State} at {Bots.Single().Object.Position}"
        );
    }

    /// <summary>Closed while the helpers are introduced, a trial comes back and was never counted.</summary>
    [Fact]
    public void ATrialIsCountedAlsoWhenTheGameIsClosedDuringItsFilm()
    {
        Settle();
        BuildingManager.ForcedActiveBuilding(24);
        BuildingManager.ForcedActiveBuilding(25);
        Stage.Play(1);
        Settle();
        var def = StaticsAdSupplyEtc.GetDef(ERewardType.BotTrial)!;
        var limit = BotManager.GetDailyTrialLimit();
        Assert.True(BotManager.TryStartTrial(def, 1, null));
        // Only one second, so that the restart falls into the introduction.
        Stage.Play(1);
        Again();
        // Inactive helpers are left out here, so they must really be standing in the chapter.
        Assert.True(
            Stage.PlayUntil(static () => SceneObject.FindAll<Bot>().Count() >= StaticsAdSupplyEtc.BotTrialCount, 60),
            "none come back"
        );
        Stage.Play(3);
        Assert.Equal(limit - 1, BotManager.GetRemainingDailyTrialCount(1));
    }

    [Fact]
    public void NobodyEntersTheShopBeforeTheCrateAtItsDoorIsBroken()
    {
        // OpenShop is avoided because it reports the barrier as beaten, which is the very thing
        // tested here.
        BuildingManager.ForcedActiveBuilding(Shop);
        GoToHangar();
        Assert.Equal((false, false), LookAtShop());
        // Saved before each restart, so that the barred and the free state are both read back from
        // the save.
        SaveDataManager.SaveAll();
        Again();
        Assert.Equal((false, false), LookAtShop());
        GoToHangar();
        ZoneManager.EnableNearZone(Zone, isHideNotNearZone: true);
        // Raised far enough for the dinosaur to break the crate by itself once it stands before
        // the door.
        AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, EAbilityType.Power, 30);
        var shop = BuildingManager.GetBuildingTF(Shop)!;
        Walk(shop.Position + shop.Forward * 9);
        Assert.True(Stage.PlayUntil(static () => LookAtShop() == (true, true), 30), "the dinosaur leaves it alone");
        SaveDataManager.SaveAll();
        Again();
        Assert.Equal((true, true), LookAtShop());
    }

    [Fact]
    public void ThatOfTheOtherChapterIsOpenAtOnce()
    {
        SceneSelector.ChangeScene(SceneSelector.EScene.Chapter2);
        Settle(static () => Chapter.CurrentChapter == 2 && GameManager.CurrentStateKey == GameManagerStateType.InGame);
        BuildingManager.ForcedActiveBuilding(OtherShop);
        // No barrier was reported as beaten in this test, so the shop of the second chapter must
        // not wait for one.
        Assert.Equal((true, true), LookAtShop(OtherShop));
    }

    /// <summary>Whether nobody bars it, and whether it sees who comes.</summary>
    private static (bool IsFree, bool IsOpen) LookAtShop(int id = Shop) =>
        (
            BotManager.IsBotContentUnlocked,
            BuildingManager
                .GetBuildingTF(id)!
                .GetInChildren<BotShopBuildingModel>(includeInactive: true)!
                .TriggerReceiver!.Object.ActiveSelf
        );

    /// <summary>
    /// Reports the barrier as beaten instead of having it bitten, and gives more meat than the
    /// tests spend. The player walks over last, when the buildings have had time to appear.
    /// </summary>
    private void OpenShop()
    {
        EventCollector.AddEventCount(EGlobalEventType.Kill_SpecificEnemy, 1, (int)EEnemyType.Bot_Shop_Barrier);
        BuildingManager.ForcedActiveBuilding(Shop);
        BuildingManager.ForcedActiveBuilding(Hangar);
        CurrencyManager.GetSilently(ECurrencyType.Meat, 100000);
        Stage.Play(3);
        GoToHangar();
    }

    private void GoToHangar()
    {
        // Lands are unlocked one after another from the second to the eighth, then the fourth is
        // entered, where the hangar is.
        for (var level = 2; level <= Level; level++)
            ZoneManager.UnlockZone(level, immdiate: true, null);
        ZoneManager.ChangeMaxZone(Level);
        ZoneManager.EnterZone(new ZoneIdentifier(Zone, EZoneType.Normal), withShowEnteringView: false, "Test");
        Stage.Play(0.5);
        // The hangar may not be built, as in the test of the crate; then the player goes to the
        // shop instead.
        var hangar = BuildingManager.GetBuildingTF(Hangar).Alive() ?? BuildingManager.GetBuildingTF(Shop)!;
        Walk(hangar.Position + hangar.Forward * 12);
    }

    /// <summary>
    /// Buys level by level and stops the test at the first refusal, so the caller needs enough meat
    /// and a free shop. Closing the page can bring up an offer, hence the short wait before all
    /// pages are hidden.
    /// </summary>
    private void Buy(EBotAbilityType type, int levels = 1)
    {
        for (; levels > 0; levels--)
            Assert.True(BotManager.OnClickUpgrade(type), $"{type} cannot be bought");
        BotManager.OnCloseUpgradePopup();
        Stage.Play(0.1);
        PopupManager.HideAllPopup(); // what the shop offers on the way out
    }
}
