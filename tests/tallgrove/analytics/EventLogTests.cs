using System.Text;

namespace Tallgrove.Tests.Analytics;

/// <summary>Whatever the server does, each record arrives once and in order, and nobody waits.</summary>
public sealed class EventLogTests : IDisposable
{
    private const int Pieces = 4;
    private const string Settings = "HTTP/1.1 200 OK|Content-Length: {0}||{1}";

    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;
    private readonly List<string> _sent = [];

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    /// <summary>A second passes in a millisecond.</summary>
    private EventLogUploader Begin(Uri address, Uri? fallback = null, Uri? settings = null, string kept = "")
    {
        var uploader = new EventLogUploader(
            new(address, "secret", _folder, "player")
            {
                Fallback = fallback,
                RemoteSettings = settings,
                KeptRemoteSettings = kept,
                Second = TimeSpan.FromMilliseconds(1),
                LongestAnswer = TimeSpan.FromMilliseconds(500),
            }
        );
        uploader.Open(isOff: false, null);
        return uploader;
    }

    private void Send(EventLogUploader uploader, int count)
    {
        for (var i = 0; i < count; i++)
        {
            _sent.Add($"{_sent.Count}");
            uploader.Send(Encoding.UTF8.GetBytes($$"""{"event_id":"{{Guid.NewGuid()}}","value":"{{_sent[^1]}}"}"""));
        }
    }

    private static void Await(Func<bool> isTrue) => Assert.True(SpinWait.SpinUntil(isTrue, TimeSpan.FromSeconds(30)));

    [Theory]
    [InlineData("HTTP/1.1 500 Oh|Content-Length: 0||")]
    [InlineData("HTTP/1.1 429 Slowly|Content-Length: 0||")]
    [InlineData("HTTP/1.1 201 Well|Content-Length: 0||")]
    [InlineData("HTTP/1.1 307 There|Location: http://127.0.0.1:1/|Content-Length: 0||")]
    [InlineData("what?")]
    [InlineData(EventServer.Hang)]
    [InlineData(EventServer.CloseEarly)]
    public void WhatIsNotTakenIsSentAgain(string answer)
    {
        using var server = new EventServer(0, answer, answer, EventServer.Good, answer);
        using var uploader = Begin(server.Address);
        Send(uploader, Pieces * EventQueue.PIECE);
        Await(() => server.Taken.Count >= _sent.Count);
        Assert.Equal(_sent, server.Taken);
        Await(() => Directory.GetFiles(_folder).Length == 0);
    }

    [Fact]
    public void AServerThatIsGoneForAnHourGetsAllThatHappenedAlsoInEarlierRuns()
    {
        var gone = new EventServer();
        var port = gone.Port;
        gone.Dispose();
        using (var first = Begin(new($"http://127.0.0.1:{port}/")))
        {
            Send(first, 40);
            Await(() => first.LastHoldReason == "primary_fail");
            Send(first, 40); // on the disk when the game ends
        }
        File.AppendAllText(Directory.GetFiles(_folder).Order().First(), """{"event_id":"torn","val""");
        using var second = Begin(new($"http://127.0.0.1:{port}/"));
        Send(second, 10);
        Thread.Sleep(500);
        using var server = new EventServer(port);
        second.Hurry();
        Await(() => server.Taken.Count >= _sent.Count);
        Assert.Equal(_sent, server.Taken);
    }

    [Fact]
    public void WhatIsRefusedForGoodIsDropped()
    {
        using var server = new EventServer(0, "HTTP/1.1 400 No|Content-Length: 0||");
        using var uploader = Begin(server.Address);
        Send(uploader, 2 * EventQueue.PIECE);
        Await(() => server.Taken.LastOrDefault() == _sent[^1]); // between two pieces the folder is empty, too
        Assert.Equal(_sent.TakeLast(server.Taken.Count), server.Taken);
        Assert.NotEqual(_sent.Count, server.Taken.Count);
    }

    [Fact]
    public void AnotherAddressTakesOverAndNeverGetsTheKey()
    {
        using var second = new EventServer();
        using var first = new EventServer(0, [.. Enumerable.Repeat("HTTP/1.1 500 Oh|Content-Length: 0||", 9)]);
        using var uploader = Begin(first.Address, second.Address);
        Send(uploader, 50);
        Await(() => second.Taken.Count >= _sent.Count);
        Assert.Equal(_sent, second.Taken);
        Assert.Equal(("fallback", RemoteLogSettings.FALLBACK_TRIGGER_FAILURES), (uploader.ActiveEndpointName, first.Heads.Count));
        Assert.All(first.Heads, static head => Assert.Contains("X-API-Key: secret", head, StringComparison.Ordinal));
        Assert.All(second.Heads, static head => Assert.DoesNotContain("secret", head, StringComparison.Ordinal));
    }

    /// <summary>It asks for the key, which it is never given.</summary>
    [Fact]
    public void WhatTheOtherAddressDoesNotLetInWaitsForTheFirst()
    {
        using var second = new EventServer(0, [.. Enumerable.Repeat("HTTP/1.1 401 Who|Content-Length: 0||", 50)]);
        using var first = new EventServer(
            0,
            [.. Enumerable.Repeat("HTTP/1.1 503 Later|Content-Length: 0||", RemoteLogSettings.FALLBACK_TRIGGER_FAILURES)]
        );
        using (var uploader = Begin(first.Address, second.Address))
        {
            Send(uploader, 2 * EventQueue.PIECE);
            Await(() => second.Heads.Count >= 3);
        }
        using var next = Begin(first.Address);
        next.Hurry();
        Await(() => first.Taken.Count >= _sent.Count);
        Assert.Equal(_sent, first.Taken);
    }

    [Theory]
    [InlineData("""{"LOG_SERVER_ENABLED":"false"}""", false)]
    [InlineData("""{"LOG_SAMPLING_RATE":0}""", false)]
    [InlineData("""{"LOG_EVENT_BLOCKLIST":[" event "]}""", false)]
    [InlineData("""{"LOG_SERVER_URL":"http://example.invalid/","LOG_SAMPLING_RATE":7}""", true)]
    [InlineData("nonsense", true)]
    public void TheMakersCanTurnItOffFromAfar(string text, bool isWanted)
    {
        var answer = string.Format(System.Globalization.CultureInfo.InvariantCulture, Settings, text.Length, text);
        using var settings = new EventServer(0, answer, answer);
        using var server = new EventServer();
        using var uploader = Begin(server.Address, settings: settings.Address);
        Send(uploader, 1);
        Await(() => !uploader.IsWanted("event") || server.Taken.Count > 0);
        Assert.Equal(isWanted, uploader.IsWanted("event"));
    }

    [Fact]
    public void WhatTheySaidLastTimeHoldsWhenNobodyAnswers()
    {
        using var settings = new EventServer(0, EventServer.CloseEarly, EventServer.CloseEarly);
        using var uploader = Begin(settings.Address, settings: settings.Address, kept: """{"LOG_SERVER_ENABLED":false}""");
        Await(() => !uploader.IsWanted("event"));
    }

    [Fact]
    public void TheOldestGoWhenTheDiskHoldsTooMuch()
    {
        var queue = new EventQueue(_folder, mostBytes: 3000);
        for (var i = 0; i < 200; i++)
            queue.Add(Encoding.UTF8.GetBytes($$"""{"event_id":"{{i}}"}"""));
        queue.Store();
        Assert.InRange(Directory.GetFiles(_folder).Sum(static file => new FileInfo(file).Length), 2000, 3000);
        var again = new EventQueue(_folder);
        again.Open();
        var oldest = Encoding.UTF8.GetString(again.TakeOldest()!.Value.Body);
        Assert.DoesNotContain("\"0\"", oldest, StringComparison.Ordinal);
    }

    [Fact]
    public void AfterAllWasThrownAwayItGoesOn()
    {
        var queue = new EventQueue(_folder);
        queue.Add("""{"event_id":"1"}"""u8.ToArray());
        queue.Store();
        queue.Clear();
        queue.Add("""{"event_id":"2"}"""u8.ToArray());
        queue.Store();
        Assert.Equal("""[{"event_id":"2"}]""", Encoding.UTF8.GetString(queue.TakeOldest()!.Value.Body));
    }

    [Theory]
    [InlineData("https://log.example/a", true)]
    [InlineData("http://127.0.0.1:80/", true)]
    [InlineData("http://localhost/", true)]
    [InlineData("http://log.example/", false)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("log.example", false)]
    [InlineData(null, false)]
    public void OnlySafeAddressesAreTaken(string? text, bool isTaken) => Assert.Equal(isTaken, EventLogConfig.ToAddress(text) is not null);
}
