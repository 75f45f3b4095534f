/*
 * Opens eggs with the game's own tables and checks the draw, the promise of a rare friend, the
 * payment and the film that shows it. Open draws without a film and returns the result, which
 * suits tests about chances and counters. TryGacha with the Full flow starts the popup, and those
 * tests press buttons or tap while PlayUntil advances the stage. Both build their parameters with
 * Request, whose callback raises _done, so that a test can prove the end was reported exactly
 * once.
 */
namespace Tallgrove.Tests.Eggs;

/// <summary>Opens eggs of the game's own tables.</summary>
public sealed class GachaTests : Progress.GrowthFixture
{
    private const int DIAMOND = 5;
    private const int COSMIC = 9;
    private const int DIAMOND_PITY = 10010;
    private const int COSMIC_PITY = 10031;

    /// <summary>
    /// Counts how often the completion callback has run: 0 means the film is still going on, and 2
    /// would mean that its end was reported twice.
    /// </summary>
    private int _done;

    /// <summary>
    /// With no ids the first argument falls back to 0, which lets a test ask for an empty draw
    /// without an exception here.
    /// </summary>
    private GachaParams Request(EGachaDirectFlow direct, params int[] eggIDs) =>
        new(eggIDs.FirstOrDefault(), eggIDs, 0, false, direct, () => _done++, false, EEarnLocationType.egg, "", EGachaTrigger.Field);

    /// <summary>
    /// Drawing also moves the pity counter, so a loop over Open is a real series of eggs. The
    /// assertion comes before the return because the result may be null when generation fails.
    /// </summary>
    private GachaEggGroupResultInfo Open(params int[] eggIDs)
    {
        Assert.True(GachaEggManager.TryGenerateGachaResultInfo(Request(EGachaDirectFlow.None, eggIDs), out var result));
        return result!;
    }

    /// <summary>
    /// Flattens the rewards of the eggs, drops whatever is no friend, and looks up the definition
    /// by the reward's parameter. An id without a definition would surface as a null in the caller.
    /// </summary>
    private static IEnumerable<AllyDef> Friends(GachaEggGroupResultInfo result) =>
        result
            .ResultInfos.SelectMany(egg => egg.Rewards)
            .Where(reward => reward.Type == ERewardType.Ally)
            .Select(reward => StaticsAlly.GetDef(reward.Param)!);

    [Fact]
    public void ALegendComesAtTheLatestWhenItWasPromised()
    {
        for (int i = 0, without = 0; i < 600; i++)
        {
            var promised = GachaEggManager.GetRemainPityCount(DIAMOND, DIAMOND_PITY);
            // The promise counts down from 30 with each egg that brought no legend. After 29 such
            // eggs it stands at 1, and the next one must be a legend. One that comes earlier by
            // luck starts the count at 30 again.
            Assert.Equal(30 - without, promised);
            var isLegend = Friends(Open(DIAMOND)).Single().Rarity == EAllyRarityType.Legendary;
            Assert.True(isLegend || promised > 1);
            without = isLegend ? 0 : without + 1;
        }
    }

    [Fact]
    public void WhoeverWasChosenComesOneDayAndThePromiseOutlivesTheGame()
    {
        GachaEggManager.DEV_SetPitySelectedAllyID(COSMIC, COSMIC_PITY, 603);
        for (var i = 0; i < 29; i++)
            Open(COSMIC);
        // Read before the restart, so that the same number can be demanded of the reloaded save
        // data.
        var left = GachaEggManager.GetRemainPityCount(COSMIC, COSMIC_PITY);
        Stage.Play(1);

        Again();
        Assert.Equal(left, GachaEggManager.GetRemainPityCount(COSMIC, COSMIC_PITY));
        Assert.Equal([603], GachaEggManager.GetPitySelectedAllyIDs(COSMIC, COSMIC_PITY)!);
        // The sequence is lazy: eggs are opened while the assertion looks for friend 603, and at
        // most as many as the promise still allows. If he has not come by then, the choice was not
        // honoured.
        Assert.Contains(Enumerable.Range(0, left).SelectMany(_ => Friends(Open(COSMIC))), friend => friend.ID == 603);
    }

    [Fact]
    public void AnEggThatHoldsNothingPaysNothingAndSaysSoOnce()
    {
        // No egg, an unknown egg, and an unknown egg next to a known one: the last must fail as a
        // whole.
        int[][] draws =
        [
            [],
            [777],
            [777, DIAMOND],
        ];
        foreach (var eggs in draws)
            Assert.False(GachaEggManager.TryGacha(Request(EGachaDirectFlow.Full, eggs), out _));
        // A refused draw still reports its end, once for each of the three, or a caller waiting
        // for the callback would hang.
        Assert.Equal(3, _done);
        // The promise still stands at 30, so the known egg in the mixed draw was not counted.
        Assert.Equal(30, GachaEggManager.GetRemainPityCount(DIAMOND, DIAMOND_PITY));
        Assert.False(GachaEggManager.IsGachaPopupShowing);
    }

    [Fact]
    public void AnEggThatIsAPresentIsPaidWithoutAFilm()
    {
        GlobalScheduler.SetEnable(true);
        RewardManager.Receive(new RewardInfo(ERewardType.Egg, DIAMOND, 1), EEarnLocationType.quest, "", showAllyPopup: true);
        // No frame has been played since Receive, so the friend was handed over within that call.
        Assert.Contains(AllyManagementManager.GetAllies()!, static ally => ally.IsCollected);
        // PlayUntil returns false when its time runs out, which here means that no popup showed
        // itself for three seconds.
        Assert.False(Stage.PlayUntil(static () => GachaEggManager.IsGachaPopupShowing, 3));
    }

    [Fact]
    public void ABonusHasAPriceAndAnEndEachDay()
    {
        var bonus = Enumerable.Range(0, 50).Select(_ => Open(2)).ToList();
        Assert.All(bonus, result => Assert.NotEmpty(result.GenerateBonusRewardCosts(hasExtraBonusReward: true)));
        // Without the extra bonus, an advertisement is among the prices exactly when the bonus
        // friend is Rare or below. Comparing the two truth values checks both directions: it must
        // be offered there, and must be missing for higher rarities.
        Assert.All(
            bonus,
            result =>
                Assert.Equal(
                    StaticsAlly.GetDef(result.BonusRewardInfo.Param)!.Rarity <= EAllyRarityType.Rare,
                    result.GenerateBonusRewardCosts(hasExtraBonusReward: false).Any(cost => cost.Type == ECurrencyType.Ads)
                )
        );

        var document = SaveDataManager.GetData<GachaEggSaveData>()!;
        document.AddObtainedBonusRewardCount();
        document.AddObtainedBonusRewardCount();
        Assert.Equal(2, document.BonusRewardObtainCount);
        Stage.Skip(TimeSpan.FromDays(1));
        // The count is bound to the day, so it reads 0 after the stage's clock has moved on,
        // without a call to reset it.
        Assert.Equal(0, document.BonusRewardObtainCount);
    }

    /// <summary>Whatever the player presses, the film ends, everything is paid once, and nothing of the stage is left on.</summary>
    [Theory]
    [InlineData("ButtonNext ButtonScreen", 1)]
    [InlineData("ButtonSkip ButtonNext ButtonScreen", 1)]
    [InlineData("ButtonSkip ButtonNext ButtonScreen", 10)]
    public void TheFilmEnds(string buttons, int eggs)
    {
        // The test brings its own main camera, so that it can check at the end that the film has
        // left it enabled.
        var field = new SceneObject("Camera").Add<Camera>();
        CamContainer.RegistMainCamera(field);
        Assert.True(GachaEggManager.TryGacha(Request(EGachaDirectFlow.Full, [.. Enumerable.Repeat(2, eggs)]), out var result));
        // Read after TryGacha has returned, when the meat is already paid. The same amount at the
        // end proves that the film did not pay it a second time.
        var meat = ECurrencyType.Meat.GetCurrency();
        Assert.True(meat > 0 && GachaEggManager.IsGachaPopupShowing);

        bool IsOver()
        {
            // An error ends the waiting at once, and the check for complaints below then names it
            // instead of a plain timeout.
            if (Stage.Errors.Any())
                return true;
            if (
                AutoPlayButtonUtil.FindReady(SceneObject.Find<GachaEggPopupView>(), buttons.Split(' ')) is { } button
                && button.Object.ActiveInHierarchy
            )
                button.Press();
            return !GachaEggManager.IsGachaPopupShowing;
        }
        Assert.True(Stage.PlayUntil(IsOver, 120));
        Complaints.None(Stage.Errors);
        Assert.Equal((1, meat, true), (_done, ECurrencyType.Meat.GetCurrency(), field.Enabled));
        Assert.Null(SceneObject.Find<GachaEggDirector>());
        Assert.Equal(eggs, result!.ResultInfos.Count);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(10)]
    public void EggsAreHeardWhenTheyBurst(int eggs)
    {
        Assert.True(GachaEggManager.TryGacha(Request(EGachaDirectFlow.Full, [.. Enumerable.Repeat(2, eggs)]), out _));
        Assert.True(Stage.PlayUntil(static () => SceneObject.Find<AppearAllyDirector>() is not null, 10));
        // The sound is looked up once the friend's director exists, when the burst is already
        // over. The cast needs the stage to run with the silent output, which records what was
        // played.
        Assert.Contains(
            ((SilentAudio)Audio.Output).Played,
            static play => play.Sound.Path.EndsWith("BrightScreen", StringComparison.Ordinal)
        );
    }

    [Theory]
    [InlineData(1)]
    [InlineData(10)]
    public void ATapOnGoodsClosesThePageToo(int eggs)
    {
        Assert.True(GachaEggManager.TryGacha(Request(EGachaDirectFlow.Full, [.. Enumerable.Repeat(2, eggs)]), out _));
        // Presses its way forward as it is polled, and is satisfied when the page of results
        // reports that its own show has finished.
        static bool HasSeenAll()
        {
            AutoPlayButtonUtil.FindReady(SceneObject.Find<GachaEggPopupView>(), ["ButtonSkip", "ButtonNext"])?.Press();
            return SceneObject.Find<GachaEggResultView>() is { IsFinishedDirect: true };
        }
        Assert.True(Stage.PlayUntil(HasSeenAll, 60));
        Stage.Play(1);
        // A card without a button of its own is chosen, because a tap on a button would be taken
        // by that button and prove nothing about the page.
        Stage.Tap(SceneObject.FindAll<GachaEggResultCardView>().First(static card => card.Object.GetInChildren<Button>() is null).Object);
        Assert.True(Stage.PlayUntil(static () => !GachaEggManager.IsGachaPopupShowing, 5));
    }

    /// <summary>From a second on a tap closes their page.</summary>
    [Fact]
    public void TheCardsOfTenEggsLieThereBeforeATapClosesThem()
    {
        Assert.True(GachaEggManager.TryGacha(Request(EGachaDirectFlow.Full, [.. Enumerable.Repeat(2, 10)]), out _));
        static bool HasCards()
        {
            AutoPlayButtonUtil.FindReady(SceneObject.Find<GachaEggPopupView>(), ["ButtonSkip"])?.Press();
            return SceneObject.Find<GachaEggResultView>().Exists();
        }
        Assert.True(Stage.PlayUntil(HasCards, 60));
        // The cards must be finished after three quarters of a second, which leaves a quarter
        // before a tap can close the page.
        Stage.Play(0.75);
        Assert.True(SceneObject.Find<GachaEggResultView>()!.IsFinishedDirect);
    }

    /// <summary>One tap to his name, and one past it. Who skips the film has seen enough of it.</summary>
    [Theory]
    [InlineData("ButtonNext", 2)]
    [InlineData("ButtonSkip", 1)]
    public void AFriendGoesWhenThePlayerWants(string button, int presses)
    {
        Assert.True(GachaEggManager.TryShowGachaView(101, 1, () => _done++, isFirstObtain: false));
        Assert.True(Stage.PlayUntil(static () => SceneObject.Find<ObtainAllyInfoView>() is not null, 10));
        for (var press = 1; press <= presses; press++)
        {
            // Checked before each press, so a friend who goes one press too early fails here, and
            // one who needs an extra press fails at the end.
            Assert.Equal(0, _done);
            AutoPlayButtonUtil.FindReady(SceneObject.Find<GachaEggPopupView>(), [button])!.Press();
            Stage.Play(0.3);
        }
        Assert.Equal(1, _done);
    }

    /// <summary>One tap to the name, and one to the cards, on which he stands again.</summary>
    [Fact]
    public void TwoTapsLeadPastAKnownFriendToTheCards()
    {
        foreach (var friend in AllyManagementManager.GetAllies()!.Cast<AllyInst>())
        {
            // Whichever friend the egg yields is then already known and no longer marked as new,
            // so the random draw cannot change the number of taps.
            AllyManagementManager.TryCollectAlly(friend.ID);
            friend.ConfirmNew();
        }
        Assert.True(GachaEggManager.TryGacha(Request(EGachaDirectFlow.Full, 2), out _));
        Assert.True(Stage.PlayUntil(static () => SceneObject.Find<AppearAllyDirector>() is not null, 10));
        for (var tap = 0; tap < 2; tap++)
        {
            // The cards must be absent before the first and the second tap, and present after the
            // second. The taps go to the middle of the screen and not to a named button.
            Assert.Null(SceneObject.Find<GachaEggResultView>());
            Stage.Tap(Interface.Size / 2);
            Stage.Play(0.3);
        }
        Assert.NotNull(SceneObject.Find<GachaEggResultView>());
    }

    [Fact]
    public void AFriendWithoutPicturesIsReplaced()
    {
        // Changes the loaded definition itself, so that neither the model nor the thumbnail can be
        // found when the film asks for them.
        var nobody = StaticsAlly.GetDef(101)!.RawData;
        (nobody.model_path, nobody.thumbnail_path) = ("Nowhere", "Nowhere");
        Assert.True(GachaEggManager.TryShowGachaView(101, 1, () => _done++, isFirstObtain: true));
        Assert.True(Stage.PlayUntil(() => SceneObject.Find<ObtainAllyInfoView>() is not null, 10));
        Stage.Play(1);
        // Closing from outside must also lead to the callback, as a press on a button would.
        PopupManager.HideAllPopup();
        Assert.True(Stage.PlayUntil(() => _done == 1, 5));
    }
}
