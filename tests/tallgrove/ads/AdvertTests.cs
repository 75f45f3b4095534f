/*
 * Checks adverts from the game's request to its single answer, and the tables and timers that
 * decide when one is due. Fake services keep the callback the game hands them, so a test chooses
 * when, how often and whether an advert ends. The fixture loads the game's tables before each test
 * and again after each restart, while a fake must be put into Phone.Adverts before an advert is
 * requested.
 */
namespace Tallgrove.Tests.Ads;

/// <summary>An advert of the phone, from the game's call to its answer.</summary>
public sealed class AdvertTests() : GameFixture(Load)
{
    /// <summary>Runs until the test ends it.</summary>
    private sealed class Adverts : IAdvertService
    {
        /// <summary>
        /// Null until an advert is shown, then the callback of the latest one, rewarded or
        /// interstitial alike.
        /// </summary>
        public Action<bool>? End { get; private set; }
        public bool IsInterstitialReady => true;
        public bool IsRewardedReady => true;

        public void Start(Action<bool> done) => done(true);

        public void ShowRewarded(string placement, Action<bool> done) => End = done;

        public void ShowInterstitial(string placement, Action<bool> done) => End = done;
    }

    private readonly Adverts _adverts = new();

    private static int Videos => SaveDataManager.GetData<RewardedVideoSaveData>()!.GetPlacementWatchCount(ERewardedPlacement.ReviveRV);

    /// <summary>
    /// The answers are sent one after another and the first one decides: "false true" stays
    /// unrewarded. With no answer at all the game has to give up by itself and report false.
    /// </summary>
    [Theory]
    [InlineData("true", true)]
    [InlineData("false", false)]
    [InlineData("true true", true)]
    [InlineData("false true", false)]
    [InlineData("", false)] // it never says that it is over
    public void TheGameStandsStillUntilItIsOverAndHearsOneAnswer(string answers, bool isRewarded)
    {
        Phone.Adverts = _adverts;
        var heard = new List<bool>();
        AdsHelper.RewardedVideo.Show(ERewardedPlacement.ReviveRV, heard.Add);
        // A second request while the first is open may only be told false, and must not disturb
        // the first.
        AdsHelper.RewardedVideo.Show(ERewardedPlacement.ReviveRV, static isSeen => Assert.False(isSeen));
        var (now, unscaled) = (Time.Now, Time.UnscaledNow);
        Stage.Play(40);
        // Both clocks, scaled and unscaled, must stand where they were although the stage has
        // played 40 seconds, and nobody has been answered yet.
        Assert.Equal((now, unscaled, true, 0), (Time.Now, Time.UnscaledNow, Audio.IsPaused, heard.Count));
        foreach (var answer in answers.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            _adverts.End!(bool.Parse(answer));
        // Long enough for the unanswered case to give up: it is still silent after 40 seconds and
        // must have answered after 62.
        Stage.Play(22);
        Assert.Equal([isRewarded], heard);
        // The count is 2 in each case, rewarded or not, so it matches the two calls of Show and
        // not the rewards.
        Assert.Equal((false, true, 2), (Audio.IsPaused, Time.Now > now, Videos));
    }

    /// <summary>
    /// Without waiting, the refusal comes although the video is ready a moment later. With waiting,
    /// a video ready after 3 seconds is still shown, while one ready after 7 comes too late.
    /// </summary>
    [Theory]
    [InlineData(false, 0, "refused")]
    [InlineData(true, 3, "seen")]
    [InlineData(true, 7, "refused")]
    public void AVideoThatIsStillLoadingIsWaitedForWhereSomebodyWaits(bool waits, double seconds, string expected)
    {
        var (video, heard) = (new LongVideo { IsRewardedReady = false }, new List<string>());
        Phone.Adverts = video;
        AdsHelper.RewardedVideo.Offer(ERewardedPlacement.BuildingRV, _ => heard.Add("seen"), () => heard.Add("refused"), waits: waits);
        Assert.Equal(waits, SimpleLoading.IsVisiblePartsOfScreen);
        Stage.Play(seconds);
        video.IsRewardedReady = true;
        Stage.Play(1);
        // End stays null where the offer was refused, since no video was ever started; hence the
        // conditional call.
        video.End?.Invoke(true);
        Stage.Play(1);
        Assert.Equal([expected], heard);
        Assert.False(SimpleLoading.IsVisiblePartsOfScreen);
    }

    [Fact]
    public void OneThatComesBetweenAnswersWhoeverHappensToAskOnce()
    {
        Phone.Adverts = _adverts;
        var answers = new List<string>();
        AdsHelper.Interstitial.Show(forced: true, EInterstitialPlacement.NestInterval, () => answers.Add("first"));
        AdsHelper.Interstitial.Show(forced: true, EInterstitialPlacement.NestInterval, () => answers.Add("second"));
        Stage.Play(40);
        // The second caller is answered while the advert still runs, so its game flow is not held
        // up; the first has to wait for the end.
        Assert.Equal(["second"], answers);
        _adverts.End!(true);
        Stage.Play(0.1);
        Assert.Equal(["second", "first"], answers);

        AdsHelper.Interstitial.HasNoAds = true;
        AdsHelper.Interstitial.Show(forced: true, EInterstitialPlacement.NestInterval, () => answers.Add("none"));
        // With adverts switched off the callback runs within the call, and ShowCount stays at the
        // one advert really shown.
        Assert.Equal((3, 1), (answers.Count, AdsHelper.Interstitial.ShowCount));
    }

    /// <summary>
    /// The expected places fit k * count / presents, rounded: 10 adverts with 3 presents give 3.33,
    /// 6.67 and 10, so 3, 7 and 10. For 5 and 2 the first is 2.5 and lands on 2. More presents than
    /// adverts fill each place once. Two places past the row are tried as well, and must stay
    /// empty.
    /// </summary>
    [Theory]
    [InlineData(5, 2, "2 5")]
    [InlineData(4, 3, "1 3 4")]
    [InlineData(10, 3, "3 7 10")]
    [InlineData(3, 7, "1 2 3")]
    [InlineData(3, 0, "")]
    public void PresentsAreSpreadOverTheAdvertsOfARow(int count, int presents, string expected) =>
        Assert.Equal(
            expected,
            string.Join(' ', Enumerable.Range(1, count + 2).Where(place => StaticsDayData.CalcNeedPopupExposure(count, presents, place)))
        );

    [Fact]
    public void ADayThatIsNotThereTakesTheNextAndTheLastGoesOn()
    {
        // The rows are added out of order on purpose of the lookup: day 1 has 60 for its first 3
        // adverts and 30 for the next 2, and the sixth keeps 30. Day 4 is missing and takes day 5,
        // day 99 falls back to the last day, and day 0 gets day 1.
        var group = new StaticsGroupData(1);
        (int, int, int, int)[] cases = [(5, 1, 9, 50), (1, 2, 2, 30), (1, 1, 3, 60), (2, 1, 9, 20), (3, 1, 9, 30)];
        foreach (var (day, order, count, interval) in cases)
            group.AddData(
                new DISWPData
                {
                    group = 1,
                    day = day,
                    order = order,
                    count = count,
                    interval = interval,
                }
            );
        Assert.Equal([60, 60, 60, 30, 30, 30], Enumerable.Range(1, 6).Select(number => group.GetData(1)!.GetIntervalData(number).Interval));
        Assert.Equal((5, 5, 1), (group.GetData(4)!.Day, group.GetData(99)!.Day, group.GetData(0)!.Day));
    }

    [Fact]
    public void TheNextOneIsDueAfterItsTimeAndLaterWhenAVideoWasWatched()
    {
        Assert.True(DynamicIntervalManager.Init(useDebugLogScreen: false));
        DynamicIntervalManager.StartUpdate();
        var wait = DynamicIntervalManager.CurrentIntervalData!.Interval;
        Stage.Play(40);
        // Starts the wait afresh, so the 40 seconds already played no longer count towards it.
        DynamicIntervalManager.ResetInterval();
        Stage.Play(wait - 1);
        Assert.False(DynamicIntervalManager.IsIntervalOver);
        Stage.Play(2);
        Assert.True(DynamicIntervalManager.IsIntervalOver);
        DynamicIntervalManager.MoveNextInterval();
        Stage.Play(1);

        Again();
        DynamicIntervalManager.Init(useDebugLogScreen: false);
        Assert.Equal((1, 1), (DynamicIntervalManager.Days, DynamicIntervalManager.Progress));
        // Three days away advance Days by one only, from 1 to 2, and Progress starts again at 0.
        Again(TimeSpan.FromDays(3));
        DynamicIntervalManager.Init(useDebugLogScreen: false);
        Assert.Equal((2, 0), (DynamicIntervalManager.Days, DynamicIntervalManager.Progress));
    }

    [Fact]
    public void CountsOfAnEarlierVersionAreTakenOver()
    {
        // The two lists belong together by position: GemRV has 3 and later 4, Unknown has 9, and
        // the fourth name has no count. The first GemRV entry wins, Unknown is not taken over, and
        // the shorter list must not break the loading. Both must be saved before Load reads them.
        Corvane.Core.FileSaveUtil.Save("ah_rv_fnwck", """["GemRV","Unknown","GemRV","27"]""");
        Corvane.Core.FileSaveUtil.Save("ah_rv_fnwcv", "[3,9,4]");
        var document = new RewardedVideoSaveData();
        document.Load();
        Assert.Equal(
            (3, 0, 0),
            (
                document.GetPlacementWatchCount(ERewardedPlacement.GemRV),
                document.GetPlacementWatchCount(ERewardedPlacement.Unknown),
                document.GetPlacementWatchCount(ERewardedPlacement.Reserved_71)
            )
        );
    }
}
