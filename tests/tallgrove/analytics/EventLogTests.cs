/*
 * Runs the event sender against pretend servers and checks what they took. Begin wires up the
 * hosts and starts the sender, Send queues events and notes them in _sent, and Await plays until
 * as many have arrived and compares both lists. Again ends a run, after which a test reads the
 * stored queue or calls Begin for the next one. _sent lives through all runs of a test, so events
 * left from an earlier run are still expected.
 */
namespace Tallgrove.Tests.Analytics;

/// <summary>Whatever the server does, each event arrives once and in order.</summary>
public sealed class EventLogTests() : GameFixture(static _ => App.MarkRemoteConfigDone("success"))
{
    /// <summary>
    /// An empty text throws as a dead connection would; anything else comes back as the body of a
    /// successful answer.
    /// </summary>
    private sealed class Settings(string text) : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop) =>
            text.Length > 0
                ? Task.FromResult(new HttpResponseMessage { Content = new StringContent(text) })
                : throw new HttpRequestException("gone");
    }

    private readonly List<string> _sent = [];

    /// <param name="settings">What the makers say from afar. Empty: nobody answers.</param>
    private static void Begin(EventServer server, EventServer? other = null, string? settings = null)
    {
        Web.AddHost("log.test", server);
        Web.AddHost("other.test", other ?? server);
        Web.AddHost("settings.test", new Settings(settings ?? ""));
        // Null leaves remote settings off, while an empty text turns them on with a host that
        // fails. The two are different cases.
        var config = new AWSLogConfig { useRemoteSettings = settings is not null };
        // Development and live values are set alike, so the outcome does not depend on which of
        // them the sender picks.
        config.devEndpointUrl = config.liveEndpointUrl = "https://log.test/events";
        config.devApiKey = config.liveApiKey = "secret";
        config.devRemoteSettingsUrl = config.liveRemoteSettingsUrl = "https://settings.test/";
        config.devFallbackUrl = config.liveFallbackUrl = other is null ? "" : "https://other.test/events";
        AWSLogEventSender.Initialize(config);
    }

    private void Send(int count)
    {
        for (var i = 0; i < count; i++)
        {
            // The name is the running number, so events are told apart and a gap or a swap shows
            // in the comparison. It goes on counting in a later run.
            _sent.Add($"{_sent.Count}");
            AWSLogEventSender.SendEvent(_sent[^1], default, []);
        }
    }

    private void Await(EventServer server)
    {
        // The count may overshoot here, but the comparison after it fails on any event that came
        // twice.
        Assert.True(Stage.PlayUntil(() => server.Taken.Count >= _sent.Count, 10_000));
        Assert.Equal(_sent, server.Taken);
    }

    [Theory]
    [InlineData(500)]
    [InlineData(429)]
    [InlineData(201)]
    [InlineData(307)]
    [InlineData(EventServer.CloseEarly)]
    public void WhatIsNotTakenIsSentAgain(int answer)
    {
        // The first batch is turned away twice and taken at the third try, then the next one is
        // turned away once. Even 201 counts as not taken.
        var server = new EventServer(answer, answer, 200, answer);
        Begin(server);
        Send(4 * AWSLogConfig.MAX_BATCH_SIZE);
        Await(server);
        Stage.Play(1);
        Again();
        // An event still stored here would be sent a second time by the next run.
        Assert.Empty(AWSEventQueueStore.LoadAll());
    }

    [Fact]
    public void WhatHappensWithoutANetworkArrivesInALaterRun()
    {
        var server = new EventServer();
        Web.Reachability = static () => false;
        Begin(server);
        Send(40);
        Assert.True(Stage.PlayUntil(static () => AWSLogEventSender.LastHoldReason == "offline"));
        Again();
        Begin(server);
        Send(10);
        Await(server);
    }

    [Fact]
    public void WhatIsRefusedForGoodIsDropped()
    {
        var server = new EventServer(400);
        Begin(server);
        Send(2 * AWSLogConfig.MAX_BATCH_SIZE);
        // The first batch met the 400 and must not come again, so what is expected begins with the
        // second.
        _sent.RemoveRange(0, AWSLogConfig.MAX_BATCH_SIZE);
        Await(server);
    }

    [Fact]
    public void AnotherAddressTakesOverAndNeverGetsTheKey()
    {
        var (first, second) = (new EventServer([.. Enumerable.Repeat(500, 9)]), new EventServer());
        Begin(first, second);
        Send(50);
        Await(second);
        // The key list also counts requests: the first server is asked exactly as often as it
        // takes to trigger the change, though it has more failures ready.
        Assert.Equal(Enumerable.Repeat("secret", AWSLogConfig.FALLBACK_TRIGGER_FAILURES), first.Keys);
        Assert.All(second.Keys, Assert.Null);
    }

    /// <summary>It asks for the key, which it is never given.</summary>
    [Fact]
    public void WhatTheOtherAddressDoesNotLetInWaitsForTheFirst()
    {
        // Fails just often enough to bring in the other address, and is well again when the next
        // run asks it. A 401 from the other address must therefore not cost any events.
        var first = new EventServer([.. Enumerable.Repeat(503, AWSLogConfig.FALLBACK_TRIGGER_FAILURES)]);
        Begin(first, new EventServer([.. Enumerable.Repeat(401, 50)]));
        Send(50);
        Assert.True(Stage.PlayUntil(static () => AWSLogEventSender.LastHoldReason == "fallback_fail", 100));
        Again();
        Begin(first);
        Await(first);
    }

    [Fact]
    public void WhoPutsTheGameAwayEndsTheWait()
    {
        var server = new EventServer([.. Enumerable.Repeat(500, 6)]);
        Begin(server);
        Send(1);
        for (var tries = 1; tries <= 6; tries++)
        {
            Assert.True(Stage.PlayUntil(() => server.Keys.Count == tries, 4));
            Stage.Play(1);
            // Pauses on odd tries and resumes on even ones, so both have to bring the next request
            // within the limit of 4. After six turns the game is running again, and the seventh
            // request is taken.
            Application.SetPaused(!Application.IsPaused);
        }
        Await(server);
    }

    [Theory]
    [InlineData("""{"LOG_SERVER_ENABLED":"false"}""", false)]
    [InlineData("""{"LOG_SAMPLING_RATE":0}""", false)]
    [InlineData("""{"LOG_EVENT_BLOCKLIST":[" 0 "]}""", false)]
    [InlineData("""{"LOG_SERVER_URL":"http://elsewhere.test/","LOG_SAMPLING_RATE":7}""", true)]
    [InlineData("nonsense", true)]
    public void TheMakersCanTurnItOffFromAfarAlsoForTheNextRun(string settings, bool isWanted)
    {
        var server = new EventServer();
        Begin(server, settings: settings);
        // The settings host is dead in the second run, so the same outcome there has to come from
        // what the first run kept.
        for (var run = 1; run <= 2; run++)
        {
            Assert.True(Stage.PlayUntil(() => Stage.Lines.Any(static line => line.Text.Contains("Remote settings applied"))));
            AWSLogEventSender.SendEvent("0", default, []);
            // Where events are wanted the total is 1 after the first run and 2 after the second;
            // otherwise it never reaches 1. The blocked name matches in spite of its spaces, and
            // neither the http address nor a rate of 7 keeps the event from this server.
            Assert.Equal(isWanted, Stage.PlayUntil(() => server.Taken.Count == run, 20));
            Again();
            Begin(server, settings: "");
        }
    }

    [Fact]
    public void TheGamesOwnConfigurationCanTurnItOffToo()
    {
        var server = new EventServer();
        // Has to be in place before Begin, which starts the sender.
        DataBase.AddRemoteConfig("CORVANE_LOG_DISABLED", "1");
        Begin(server);
        Send(1);
        Stage.Play(10);
        Again();
        Assert.Empty(AWSEventQueueStore.LoadAll());
        Assert.Empty(server.Keys);
    }

    [Fact]
    public void TheOldestGoWhenThereAreTooMany()
    {
        Web.Reachability = static () => false;
        Begin(new EventServer());
        Send(AWSLogConfig.MAX_QUEUE_SIZE + 3);
        Again();
        var kept = AWSEventQueueStore.LoadAll();
        Assert.Equal(AWSLogConfig.MAX_QUEUE_SIZE, kept.Count);
        // Three too many were sent, so 0, 1 and 2 are gone and the queue starts with 3.
        Assert.Contains("\"event_name\":\"3\"", kept[0].Json, StringComparison.Ordinal);
    }

    /// <summary>
    /// It takes an absolute address with the https scheme: plain http, a file, a bare host name and
    /// null are all turned down.
    /// </summary>
    [Theory]
    [InlineData("https://log.example/a", true)]
    [InlineData("http://log.example/", false)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("log.example", false)]
    [InlineData(null, false)]
    public void OnlySafeAddressesAreTaken(string? text, bool isTaken) => Assert.Equal(isTaken, MakersService.IsUsable(text));
}
