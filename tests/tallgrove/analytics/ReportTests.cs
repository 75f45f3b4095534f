/*
 * Plays small scenes of the game and checks which analytics events come out, how often and with
 * which values. A test usually prepares the state, calls Recorder.Hear, sets off the action and
 * compares the recorded lines; what was reported before Hear is not among them. Stage.Play lets
 * time pass where a duration or a delayed event matters, and Again starts a further run to show
 * what was saved.
 */
using System.Text.Json.Nodes;
using static Tallgrove.Analytics.AnalyticsHelper;

namespace Tallgrove.Tests.Analytics;

/// <summary>What the game tells of itself.</summary>
public sealed class ReportTests() : GameFixture(Begin)
{
    private static void Begin(Stage stage)
    {
        Load(stage);
        SessionTimeTracker.Initialize();
    }

    /// <summary>
    /// The balance is taken when a reward is added, not when the claim is sent. Both lines go out
    /// at the end, yet the first says CurGem=0 and the second 7, because 7 gems came in between.
    /// The reward of 0 gets no index and is not counted, so RwCnt is 2 and not 3.
    /// </summary>
    [Fact]
    public void AnEventTellsWhereThePlayerStoodWhenItHappened()
    {
        var told = Recorder.Hear();
        var receipt = RewardReceipt.ForSource("quest", null, null, null);
        receipt.AddReward(ERewardType.Currency, (int)ECurrencyType.Gem, 5);
        CurrencyManager.Get(ECurrencyType.Gem, 7, default, isSaveImmediately: false);
        receipt.AddReward(ERewardType.Currency, (int)ECurrencyType.Meat, 0); // nothing
        receipt.AddReward(ERewardType.Exp, 0, 9);
        receipt.SendEvent_RewardClaim();
        receipt.SendEvent_RewardClaim(); // once is enough
        Assert.Equal(
            [
                "RewardClaim CurGem=0 SrcDetail=unknown RwIdx=1 RwCnt=2 RwAmt=5",
                "RewardClaim CurGem=7 SrcDetail=unknown RwIdx=2 RwCnt=2 RwAmt=9",
            ],
            told.LinesOf("RewardClaim", "CurGem", "SrcDetail", "RwIdx", "RwCnt", "RwAmt")
        );
        Assert.Equal(["CurGet CurType=3 CurAmt=7 CurPrev=0 CurBal=7"], told.LinesOf("CurGet", "CurType", "CurAmt", "CurPrev", "CurBal"));
    }

    [Fact]
    public void AStoreThatFailsDoesNotKeepTheOpeningFromBeingTold()
    {
        // This store answers false as soon as it is started. The restore below therefore fails,
        // and after 20 seconds of play there must still be exactly one app_open, neither none nor
        // a second.
        Phone.Purchases = new FailingStore();
        var told = Recorder.Hear();
        AppOpenMeaningful.TrySendAppOpenOnce();
        ShopManager.TryRestoreIAPProducts(force: false, null);
        Stage.Play(20);
        Assert.Single(told.LinesOf("app_open"));
    }

    private sealed class FailingStore : IPurchaseService
    {
        public void Start(Action<bool> done) => done(false);
    }

    [Fact]
    public void WhatAnActionBringsIsToldOnceUnderItsOwnNumber()
    {
        var told = Recorder.Hear();
        // Builds a receipt with its own way of sending a claim. It is given no operation id, so
        // the "op" in the expected line can only come from the parent.
        RewardReceipt Inner(RewardReceipt? parent) =>
            new(
                (receipt, index, _, _, _, amount) =>
                    Reward.SendEvent_RewardClaim(receipt.OpId, "inner", "", "", receipt.ClaimId, index, 0, ERewardType.Exp, 0, amount),
                null,
                null,
                parent,
                isGeneric: false,
                isEggHatch: false
            );
        var outer = RewardReceipt.ForSource("outer", null, "op", null);
        var inner = Inner(outer);
        inner.AddReward(ERewardType.Exp, 0, 3);
        outer.AddChild(inner);
        // The child is sent first and by itself. When the parent is sent afterwards it must not
        // tell the same reward again, so there is one line with amount 3. The parent then refers
        // to the child's claim through BenefitClaimId.
        inner.SendEvent_RewardClaim();
        outer.SendEvent_RewardClaim();
        Assert.Equal(["RewardClaim OpId=op Src=inner RwAmt=3"], told.LinesOf("RewardClaim", "OpId", "Src", "RwAmt"));
        Assert.Equal(inner.ClaimId, outer.BenefitClaimId);
    }

    [Fact]
    public void ALessonIsToldOnceWithTheTimeOfPlayThatItTook()
    {
        // The beginning is saved in the first run, and only the completion is heard in the second.
        // That is why the lesson's time is known there, while the quest that never began has
        // isTimeKnown=0.
        Tutorial.SendEvent_Start(3, "Build");
        Stage.Play(5);
        SaveDataManager.FlushAllDatas();
        Again();
        var told = Recorder.Hear();
        for (var i = 0; i < 2; i++)
        {
            Tutorial.SendEvent_Start(3, "Build");
            Tutorial.SendEvent_Complete(3, "Build");
            Quest.SendEvent_Complete("op", 12, EGlobalEventType.Kill, 0, ERewardType.Exp, 0, 5); // nobody saw it begin
        }
        // Lines covers all events here, so a start of the lesson that was told again after the
        // restart would fail the test too, as would a second completion from the loop.
        Assert.Equal(["TutorialComplete isTimeKnown=1", "QuestComplete isTimeKnown=0"], told.Lines("isTimeKnown"));
    }

    /// <summary>
    /// Rewarded may arrive before or after Hidden, and the player is eligible either way. A second
    /// Hidden brings no second end. AdStart is expected only if the advert was displayed, and type
    /// Is has no isRewardEligible at all.
    /// </summary>
    [Theory]
    [InlineData("Rv", "Displayed Rewarded Hidden", "AdStart|AdEnd AdResult=Closed isAdShown=1 AdTime=2 isRewardEligible=1")]
    [InlineData("Rv", "Displayed Hidden Rewarded", "AdStart|AdEnd AdResult=Closed isAdShown=1 AdTime=2 isRewardEligible=1")]
    [InlineData("Is", "Displayed Hidden Hidden", "AdStart|AdEnd AdResult=Closed isAdShown=1 AdTime=2")]
    [InlineData("Rv", "DisplayFailed", "AdEnd AdResult=ShowFail isAdShown=0 AdTime=0 isRewardEligible=0")]
    [InlineData("Rv", "", "AdEnd AdResult=LoadFail isAdShown=0 AdTime=0 isRewardEligible=0")]
    public void AnAdvertEndsOnce(string type, string news, string expected)
    {
        var told = Recorder.Hear();
        _ = new AdAttempt(type, "Shop"); // never heard of again
        var attempt = new AdAttempt(type, "Shop");
        foreach (var one in news.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Enum.Parse<EAdNews>))
        {
            // The same news is first given for another placement, which must not touch this
            // attempt. If it did, the lines would change or double.
            AdAttempt.Hear(one, new AdInfo(EAdFormat.Rewarded, "unit") { Placement = "Elsewhere" }, "");
            AdAttempt.Hear(one, new AdInfo(EAdFormat.Rewarded, "unit") { Placement = "Shop" }, "");
            if (one == EAdNews.Displayed)
                Stage.Play(2.1);
        }
        // With no news at all this call is what ends the attempt, as LoadFail. In the other cases
        // the end is already settled and the call must change nothing. The short play after it
        // leaves time for an end that is told late.
        attempt.FailedBeforeDisplay();
        Stage.Play(0.2);
        Assert.Equal(
            expected,
            string.Join(
                '|',
                told.Lines("AdResult", "isAdShown", "AdTime", "isRewardEligible")
                    .Where(static line => line.StartsWith("Ad", StringComparison.Ordinal))
            )
        );
    }

    [Fact]
    public void EachPresentOfAPassIsToldAlthoughTheyArePaidAsOne()
    {
        var told = Recorder.Hear();
        var batch = new PassClaimBatch("op", "Battle", "Permanent");
        PassClaimBatch.Source Gems(int id, long amount) => new(id, 1, id, "Free", ERewardType.Currency, (int)ECurrencyType.Gem, amount);
        var receipt = batch.BeginGroup([Gems(1, 100), Gems(2, 50)]);
        // The receipt is paid 200 gems, deliberately not the sum of 100 and 50. The expected lines
        // carry the amounts of the two sources, which shows that they are not derived from what
        // the receipt got.
        receipt.AddReward(ERewardType.Currency, (int)ECurrencyType.Gem, 200);
        receipt.SendEvent_RewardClaim();
        batch.SendEvent_PassClaim();
        batch.SendEvent_PassClaim();
        // No RewardClaim is in the list although the receipt was sent, and the second
        // SendEvent_PassClaim adds nothing. A present is thus told once, as a PassClaim.
        Assert.Equal(
            ["PassClaim PassRewardId=1 RwIdx=1 RwCnt=2 RwAmt=100", "PassClaim PassRewardId=2 RwIdx=2 RwCnt=2 RwAmt=50"],
            told.Lines("PassRewardId", "RwIdx", "RwCnt", "RwAmt")
        );
    }

    [Theory]
    [InlineData(
        false,
        "building 40|zone 11|zone 11",
        "ContentUnlock ContentKey=ancient_stone UnlockType=Other|ContentUnlock ContentKey=lost_city UnlockType=Zone UnlockId=11"
    )]
    [InlineData(true, "building 40|zone 11", "ContentUnlock ContentKey=lost_city UnlockType=Zone UnlockId=11")]
    public void WhatOpensIsToldOnceAndNothingThatWasThereBefore(bool hasPlayed, string steps, string expected)
    {
        // Building number 40 before Init makes ancient_stone something the player already has. The
        // step "building 40" then opens nothing new, and only the zone is left to tell.
        if (hasPlayed)
            EventCollector.AddEventCount(EGlobalEventType.Build, 1, 40);
        var told = Recorder.Hear();
        ContentsUnlockAnalyticsHelper.Init();
        Assert.DoesNotContain(told.Told, one => one.Name == "ContentUnlock" && one.Values["ContentKey"] == "ancient_stone");
        Stage.Play(0.5);
        // Init may itself report things. They are dropped here so that the comparison below sees
        // only what the steps cause.
        told.Told.Clear();
        foreach (var step in steps.Split('|'))
            EventCollector.AddEventCount(
                step[0] == 'z' ? EGlobalEventType.Open_SpecificZone : EGlobalEventType.Building_Interaction,
                1,
                int.Parse(step.Split(' ')[1])
            );
        Assert.Equal(expected, string.Join('|', told.LinesOf("ContentUnlock", "ContentKey", "UnlockType", "UnlockId")));
        Stage.Play(0.5);
        // The older event contents_unlock is counted after another half second of play. One is
        // expected for each ContentUnlock: one separator in the expected text means two events,
        // none means one.
        Assert.Equal(expected.Count(static letter => letter == '|') + 1, told.Told.Count(static one => one.Name == "contents_unlock"));
    }

    /// <summary>
    /// The time is cut to whole seconds, so 13.3 becomes 13. It is told only with a purchase;
    /// without one the same closing call reports the action as show.
    /// </summary>
    [Theory]
    [InlineData("buy", "OfferShow OfferSrc=icon OfferProductCnt=1|offers show_method=icon action=conversion conversion_time=13")]
    [InlineData("", "OfferShow OfferSrc=icon OfferProductCnt=1|offers show_method=icon action=show")]
    public void AnOfferTellsWhatCameOfIt(string deed, string expected)
    {
        var told = Recorder.Hear();
        var product = ShopManager.GetProducts(EShopCategory.IAP_Gems)[0];
        OfferAnalyticsHelper.BeginOfferSession(product, ShopMeaningful.EOffersShowMethod.icon, emitVerbose: true);
        Stage.Play(13.3);
        if (deed == "buy")
            OfferAnalyticsHelper.NotifyOfferPurchase(product);
        OfferAnalyticsHelper.SendOfferAnalytics(product);
        Assert.Equal(
            expected,
            string.Join(
                '|',
                told.Lines("OfferSrc", "OfferProductCnt", "show_method", "action", "conversion_time")
                    .Where(static line => line.StartsWith("offer", StringComparison.OrdinalIgnoreCase))
            )
        );
        // Sending the result also ends the offer's session, so the product no longer has an offer
        // id.
        Assert.Null(OfferAnalyticsHelper.GetAnalyticsOfferId(product));
    }

    [Fact]
    public void TheEggCollectorIsToldAsOfferedAlsoWhileHeIsLentForNothing()
    {
        Chapter.CurrentChapter = 1;
        var told = Recorder.Hear();
        EggCollectorPopup.ShowForced(skipAnim: true);
        Stage.Play(0.5);
        Assert.Equal(["OfferShow OfferSrc=icon OfferKey=501"], told.LinesOf("OfferShow", "OfferSrc", "OfferKey"));
    }

    /// <summary>What eggs cost and bring stands under "egg", with their kind.</summary>
    [Fact]
    public void AnEggAndAVideoTellWhatTheyBring()
    {
        // The keys are handed out before Hear, so that getting them does not appear among the
        // resource lines. The purchase then tells the cards earned before the keys spent, and the
        // video is named after its placement in small letters.
        CurrencyManager.Get(ECurrencyType.Key_Legendary, 10, default, isSaveImmediately: false);
        var told = Recorder.Hear();
        var product = ShopManager.GetProduct(222)!;
        ShopManager.TryBuyByProduct(product, product.GetCostGroupData(0), EShopPurchaseLocation.Shop, static _ => { });
        ShopManager.PayForVideo(
            new RewardInfo(ERewardType.Currency, (int)ECurrencyType.Gem, 5),
            ERewardedPlacement.ShopCloseRV,
            new("watched") { Success = true }
        );
        var lines = told.Lines("location", "detail", "action")
            .Where(static line =>
                line.StartsWith("resource", StringComparison.Ordinal) || line.StartsWith("earn_cards", StringComparison.Ordinal)
            )
            .ToArray();
        Assert.Equal(
            [
                "earn_cards location=egg detail=rainbow action=earn",
                "resource location=egg detail=rainbow10 action=spend",
                "resource location=ads detail=shopcloserv action=earn",
            ],
            lines
        );
    }

    [Theory]
    [InlineData(60, "bot_shop_700")]
    [InlineData(61, "bot_hangar")]
    public void AHouseHasTheNameThatTheReportsKnow(int building, string name)
    {
        // Init runs before Hear, so whatever it reports is left out and the building's own event
        // stands alone.
        ContentsUnlockAnalyticsHelper.Init();
        var told = Recorder.Hear();
        EventCollector.AddEventCount(EGlobalEventType.Building_Interaction, 1, building);
        Assert.Equal([$"ContentUnlock ContentKey={name}"], told.LinesOf("ContentUnlock", "ContentKey"));
    }

    /// <summary>Neither an id nor a moment that is told in two runs.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void OnlyWhoHasAgreedIsRecognisedInTheNextRun(bool hasAgreed)
    {
        // Gathers from one run whatever could recognise a player: ids in events, ids in the
        // serialized record, and longer texts among the user properties. The consent is set in
        // each run, before anything is told.
        List<string> Tell()
        {
            if (!hasAgreed)
                Phone.Consent = new Nobody();
            User.AUTH_UID = "the player";
            var told = Recorder.Hear();
            Dispatch.SendEvent_DispatchStart("a long journey", 1, 1, 1, 1, 1, []);
            LiveEvent.SendEvent_EventStart(LiveEvent.Run(LiveEvent.HUNT, 1, 1, 0), default, default);
            SaveDataManager.FlushAllDatas();
            DeviceInstallationInfo.SetInstallationsId("the installation");
            DeviceInstallationInfo.SetAnalyticsInstanceId("the instance");
            UserProperties.Forget();
            var record = JsonNode.Parse(AWSLogEventSender.SerializeSingleEvent("id", "event", default, UserProperties.Current))!;
            return
            [
                .. told
                    .Told.SelectMany(static one => one.Values)
                    .Where(static pair => pair.Key is "UID" or "FID" or "DispatchId" or "EvtRunId")
                    .Select(static pair => pair.Value),
                .. new[] { "user_id", "session_id", "app_instance_id" }
                    .Select(key => $"{record[key]}")
                    .Where(static text => text.Length > 0),
                .. record["user_properties"]!.AsArray().Select(static pair => $"{pair!["value"]}").Where(static text => text.Length >= 16),
                .. record["install_time"]!.GetValue<long>() is var time && time % TimeSpan.MillisecondsPerDay != 0
                    ? new[] { $"{time}" }
                    : [],
            ];
        }
        var first = Tell();
        Again(TimeSpan.FromMinutes(1));
        var common = Tell().Intersect(first).Count();
        // Intersect counts equal values once, so 7 means seven different values that both runs
        // share. Without consent not one may be shared.
        Assert.Equal(hasAgreed ? 7 : 0, common);
    }

    [Fact]
    public void AnEventLeavesLittleBehind()
    {
        // A first event is sent before measuring, so that what is set up only once does not weigh
        // on the average. No Recorder is used, since it would allocate a dictionary for each
        // event. The limit is 500 bytes per event over 100 events.
        Resource.SendEvent_CurUse_Building(ECurrencyType.Meat, 10, 5);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
            Facility.SendEvent_FarmUpgrade("op", 20, "Lv", 1, 2, 1);
        Assert.InRange((GC.GetAllocatedBytesForCurrentThread() - before) / 100, 0, 500);
    }
}
