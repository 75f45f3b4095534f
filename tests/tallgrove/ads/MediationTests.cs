/*
 * Drives the advert adapters and the rules around them without a real network. A test builds an
 * adapter over the shared `_network`, initialises it, raises the start event, then plays the
 * network's part with `Tell` while `Stage` moves the time. What the game would learn is gathered
 * from callbacks into a list, and what was asked of the network is read from `Loads` and `Shown`.
 * The later tests need no adapter: they set configuration, preferences or the time of the last
 * advert and then ask `AdManager` or `DeviceTierConfig` directly.
 */
using Code = Tallgrove.Ads.AdManager.Code;

namespace Tallgrove.Tests.Ads;

/// <summary>From the network's news to what a feature hears.</summary>
public sealed class MediationTests : GameFixture
{
    private const string Video = "test-video";
    private const string Between = "test-between";

    private readonly ScriptedNetwork _network = new();

    public MediationTests()
        : base(static _ => UI.Tables.Load()) { }

    /// <summary>
    /// `Start` raises its event just for those who listen at that moment, so the adapter has to be
    /// set up before it.
    /// </summary>
    private MediationAdapter Make()
    {
        var adapter = new MediationAdapter(_network, null);
        adapter.Init(static _ => { });
        _network.Start();
        return adapter;
    }

    [Theory]
    [InlineData("", Code.TIME_OUT)] // none ever loads
    [InlineData("Loaded Displayed Rewarded Hidden", Code.REWARED)]
    [InlineData("Loaded Displayed Hidden Rewarded", Code.REWARED)] // some say it only afterwards
    [InlineData("Loaded Displayed Hidden", Code.SUCCESS)]
    [InlineData("Loaded DisplayFailed", Code.LOAD_FAIL)]
    [InlineData("Loaded Displayed Rewarded Hidden Hidden DisplayFailed", Code.REWARED)]
    public void AVideoHasOneEnd(string news, Code expected)
    {
        // `heard` keeps each code in order, so comparing it with a list of one proves both the
        // code and that no second one followed.
        var (adapter, heard) = (Make(), new List<Code>());
        adapter.ShowRewardedVideo(heard.Add, "ReviveRV", waitUntilLoaded: true, 5);
        // Asked for while the video is still under way, so it has to be refused: the callback
        // fails the test if it is told otherwise.
        adapter.ShowInterstitial(static isShown => Assert.False(isShown), "NestInterval", waitUntilLoaded: true, 5);
        foreach (var one in news.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            _network.Tell(Enum.Parse<EAdNews>(one), Video);
            // A frame between two pieces of news puts them into different frames. In the row with
            // `Hidden Rewarded` the reward therefore comes a frame after the closing and must
            // still turn the result into `REWARED`.
            Stage.Frame();
        }
        // Six seconds outlast the 5 that both requests were given, so the row without news gets
        // its `TIME_OUT` too.
        Stage.Play(6);
        Assert.Equal([expected], heard);
    }

    /// <summary>Whoever goes on tapping where the advert had its X means no shop.</summary>
    [Fact]
    public void NobodyPressesAnythingBeforeAVideosResult()
    {
        var (adapter, presses, isTold) = (Make(), 0, false);
        var ground = new SceneObject("Ground");
        ground.Add<Canvas>();
        ground.Add<Image>();
        ground.Add<Button>().Clicked.Add(() => presses++);
        adapter.ShowRewardedVideo(_ => isTold = true, "ReviveRV", waitUntilLoaded: true, 5);
        _network.Tell(EAdNews.Loaded, Video);
        Stage.Frame();
        _network.Tell(EAdNews.Hidden, Video);
        // The loop has no other step, so the result has to arrive while the player is tapping.
        while (!isTold)
            Stage.Tap(new System.Numerics.Vector2(360, 640));
        Assert.Equal(0, presses);
        // The same tap gets through a little later. This shows that the zero above came from a
        // barrier and not from a tap that misses the button.
        Stage.Play(0.4);
        Stage.Tap(new System.Numerics.Vector2(360, 640));
        Assert.Equal(1, presses);
    }

    [Fact]
    public void WhatFailsToLoadIsTriedAgainEverMoreSeldom()
    {
        Make();
        for (var i = 0; i < 7; i++)
        {
            // Each failure is followed by 65 seconds, just more than the longest wait of 64, so
            // its retry has happened before the next failure is told.
            _network.Tell(EAdNews.LoadFailed, Between, EAdFormat.Interstitial);
            Stage.Play(65);
        }
        var times = _network.Loads.Where(static load => load.UnitId == Between).Select(static load => load.At).ToArray();
        // The first load is the one made at the start and is skipped. Retry `i` answers the
        // failure told at `i * 65`: for `i` = 2 a load at about 138 less 130 gives 8. The wait
        // doubles up to 64 and stays there, and rounding swallows the length of a frame.
        Assert.Equal([2, 4, 8, 16, 32, 64, 64], times.Skip(1).Select(static (at, i) => Math.Round(at - i * 65)));
    }

    /// <summary>However often the game asks meanwhile.</summary>
    [Fact]
    public void OneTryWaitsAtATime()
    {
        Make();
        for (var i = 0; i < 5; i++)
            _network.Tell(EAdNews.LoadFailed, Between, EAdFormat.Interstitial);
        // Forgets the load made at the start, so that what is counted below are retries.
        _network.Loads.Clear();
        Stage.Play(65);
        Assert.Single(_network.Loads, static load => load.UnitId == Between);
    }

    [Fact]
    public void OfSeveralTheOneThatPaysMostIsShown()
    {
        // The ids are parted by semicolons, and the blank and the line break around `b` must be
        // trimmed away, since the loads below are compared with the bare id.
        DataBase.Get<RemoteConfig>(RemoteConfig.AD_OPTIMIZER_AOS_REWARD)!.value = "a; b\n;";
        DataBase.Get<RemoteConfig>(RemoteConfig.AD_OPTIMIZER_AOS_INTER)!.value = "c";
        var (adapter, heard) = (new MediationOptimizerAdapter(_network, null), new List<Code>());
        adapter.Init(static _ => { });
        // Asked before the network has started, this ends in `FAIL` although waiting is allowed;
        // it is the first of the three results.
        adapter.ShowHighestRevenueAd(heard.Add, "ReviveRV", waitUntilLoaded: true, 5);
        _network.Start();
        Stage.Play(2);
        Assert.Equal(["a", "c", "b"], _network.Loads.Select(static load => load.UnitId)); // the last piece has no id: it never loads

        _network.Tell(EAdNews.Loaded, "a", revenue: 0.01);
        // `b` came later but brings 0.02 against 0.01, so revenue decides and not the order of
        // loading.
        _network.Tell(EAdNews.Loaded, "b", revenue: 0.02);
        adapter.ShowRewardedVideo(heard.Add, "ReviveRV", waitUntilLoaded: true, 5);
        Assert.Equal("b", _network.Shown);
        _network.Tell(EAdNews.Displayed, "b");
        // Closed without news of a reward, the video ends in `SUCCESS`.
        _network.Tell(EAdNews.Hidden, "b");

        // Displaying `b` has used it up, so `c` with 0.03 competes with `a` with 0.01, although
        // they are of different formats.
        _network.Tell(EAdNews.Loaded, "c", EAdFormat.Interstitial, revenue: 0.03);
        adapter.ShowHighestRevenueAd(heard.Add, "ReviveRV", waitUntilLoaded: true, 5);
        Assert.Equal("c", _network.Shown);
        // An interstitial has no reward news of its own. Shown in place of a video, its closing
        // alone counts as `REWARED`.
        _network.Tell(EAdNews.Hidden, "c", EAdFormat.Interstitial);
        Assert.Equal([Code.FAIL, Code.SUCCESS, Code.REWARED], heard);
    }

    [Fact]
    public void OneOfSeveralGivesUpButNotTheFirst()
    {
        DataBase.Get<RemoteConfig>(RemoteConfig.AD_OPTIMIZER_AOS_REWARD)!.value = "a;b";
        DataBase.Get<RemoteConfig>(RemoteConfig.AD_OPTIMIZER_RETRY_COUNT)!.value = "2";
        new MediationOptimizerAdapter(_network, null).Init(static _ => { });
        _network.Start();
        Stage.Play(2);
        for (var i = 0; i < 5; i++)
        {
            _network.Tell(EAdNews.LoadFailed, "a");
            _network.Tell(EAdNews.LoadFailed, "b");
            // Gives the retries time to happen before the next round. In the end `a` has its first
            // load and five retries, which makes 6, and `b` its first load and the two retries
            // allowed, which makes 3.
            Stage.Play(30);
        }
        Assert.Equal(
            (6, 3),
            (_network.Loads.Count(static load => load.UnitId == "a"), _network.Loads.Count(static load => load.UnitId == "b"))
        );
    }

    /// <summary>
    /// With `isChecked` false neither the stage nor the time since the last advert matters, but the
    /// switch still does, as the fifth row shows. A switch that is no number counts as off.
    /// </summary>
    [Theory]
    [InlineData("1", 1, true, 0, false)] // too early in the game
    [InlineData("1", 4, true, 100, false)] // the last one was shown just now
    [InlineData("1", 4, true, 301, true)]
    [InlineData("1", 1, false, 0, true)] // forced
    [InlineData("0", 4, false, 301, false)]
    [InlineData("no number", 4, true, 301, false)]
    public void WhetherOneMayComeBetween(string isOn, int stage, bool isChecked, int secondsSinceLast, bool expected)
    {
        DataBase.Get<RemoteConfig>(RemoteConfig.IS_ON)!.value = isOn;
        Preferences.Set("cv_am_is_ifi", 1);
        User.LastAdTime = Time.LocalNow.AddSeconds(-secondsSinceLast);
        Assert.Equal(expected, AdManager.CheckInterstitial(stage, isChecked));
    }

    /// <summary>
    /// The calls themselves use up the allowance, as nothing is shown in between. With `60;2` three
    /// of them pass and the fourth is refused; a limit without its second part refuses them all.
    /// </summary>
    [Theory]
    [InlineData("60;2", "yes yes yes no")]
    [InlineData("60", "no no no no")]
    public void NotMoreThanSoManyWithinAWhile(string limit, string expected)
    {
        DataBase.Get<RemoteConfig>(RemoteConfig.IS_N_SECSHOW)!.value = limit;
        Preferences.Set("cv_am_is_ifi", 1);
        // A last advert so long ago keeps the pause between two adverts from deciding the answer.
        User.LastAdTime = default;
        Assert.Equal(
            expected,
            string.Join(' ', Enumerable.Range(0, 4).Select(static _ => AdManager.CheckInterstitial(9, true) ? "yes" : "no"))
        );
        // One second more than the 60 of the limit, so the earlier calls no longer count. The
        // incomplete limit goes on refusing.
        Stage.Skip(TimeSpan.FromSeconds(61));
        Assert.Equal(expected[0] == 'y', AdManager.CheckInterstitial(9, true));
    }

    /// <summary>
    /// Parts are compared as numbers, so 9 is older than 10, and a missing part counts as zero. An
    /// `x` ranks above 5, but it is not reached when the first part has already decided, as with 2
    /// against 1.
    /// </summary>
    [Theory]
    [InlineData("1.9.5", "1.10.0", true)]
    [InlineData("1.10", "1.10.0", false)]
    [InlineData("1.5", "1.x", true)]
    [InlineData("2.0", "1.x", false)]
    public void WhichVersionIsOlder(string version, string least, bool expected) =>
        Assert.Equal(expected, AdManager.IsOlder(version, least));

    [Theory]
    [InlineData("samsung SM-S918B", "High")]
    [InlineData("samsung SM-S9", "High")] // part of a name
    [InlineData("google Pixel 9", "Premium")]
    [InlineData("Pixel", "Unknown")]
    public void ADeviceIsKnownByItsModel(string model, string expected)
    {
        // The figures are the same in each row, so the device tier stays `Premium` while the other
        // tier follows the model's name.
        DeviceTierConfig.Initialize(new DeviceFigures(model, 8000, 0, 50, 8));
        Assert.Equal((expected, "Premium"), (DeviceTierConfig.CurrentEcpmTier.ToString(), DeviceTierConfig.CurrentDeviceTier.ToString()));
    }

    /// <summary>
    /// Upper and lower case make no difference: `ACME One` finds all three spellings in the first
    /// row, and `P` wins as the last. In the second row the entry before the break still counts.
    /// Without any entry the tier is `Unknown`, yet the initialisation is completed.
    /// </summary>
    [Theory]
    [InlineData("""{"android": {"Acme|One": "L", "acme|one": "M", "Acme|One": "P"}}""", "Premium")] // the last one counts
    [InlineData("""{"ios": {"x": "L"}, "android": {"Acme|One": "H", "Acme|Two": """, "High")] // cut off
    [InlineData("nothing to read", "Unknown")]
    public void OfADamagedMapOfDevicesCountsWhatCanBeRead(string map, string expected)
    {
        DataBase.AddRemoteConfig("DEVICE_TIER_ECPM_DATA", map);
        DeviceTierConfig.Initialize(new DeviceFigures("ACME One", 8000, 0, 50, 8));
        Assert.Equal((expected, true), (DeviceTierConfig.CurrentEcpmTier.ToString(), DeviceTierConfig.IsInitialized));
    }
}
