/*
 * Checks the measuring code: frame rates, memory, the reports of a test run and the country
 * lookup. Service stands in for a web host, answers by path and keeps what it was asked and sent.
 * Tests with a host register it with Web.AddHost and then call Build, which writes a settings file
 * with its address and points Assets.Folder there; Dispose puts the folder back. Time passes
 * through _stage, so minutes of measuring need no real waiting.
 */
using System.Text.Json;

namespace Tallgrove.Tests.Core;

/// <summary>What is measured in every build.</summary>
public sealed class MeasuringTests : IDisposable
{
    private sealed class Service(Func<string, string> answer) : HttpMessageHandler
    {
        public readonly List<string> Asked = [];
        public readonly List<string> Sent = [];

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            // Read outside the lock, because C# allows no await inside one.
            var body = request.Content is { } content ? await content.ReadAsStringAsync(stop) : "";
            // Requests may end on different threads; adding to both lists under one lock keeps
            // their entries in step.
            lock (Asked)
            {
                Asked.Add(request.RequestUri!.PathAndQuery);
                Sent.Add(body);
            }
            return new HttpResponseMessage { Content = new StringContent(answer(request.RequestUri.AbsolutePath)) };
        }
    }

    private readonly Stage _stage = new();
    private readonly List<string> _told = [];
    private readonly string _content = Assets.Folder;

    public void Dispose()
    {
        Assets.Folder = _content;
        _stage.Dispose();
    }

    [Fact]
    public void AWindowOfFramesLeavesPausesOutAndTellsEachDipOnce()
    {
        using var monitor = new FpsMonitor();
        monitor.StartMeasurement(
            (length, least, most, average) => _told.Add($"{length:0} {least:0} {most:0} {average:0}"),
            fps => _told.Add($"low {fps:0}")
        );
        _stage.Play(50);
        // Two frames at 10 a second are one dip and told once. The frame at 20 ends it, so the
        // last one is a new dip.
        foreach (var length in (float[])[0.1f, 0.1f, 0.05f, 0.1f])
            _stage.Frame(length);
        Assert.Equal(["low 10", "low 10"], _told);
        monitor.Pause();
        monitor.Pause();
        // Counted in, this pause would have completed several windows of 100 seconds.
        _stage.Play(600);
        monitor.Resume();
        monitor.Resume();
        _stage.Play(48);
        // About 98 seconds are measured so far, so the window is still open; the three played next
        // close it.
        Assert.Equal(2, _told.Count);
        _stage.Play(3);
        Assert.Equal("100 10 60 60", _told[^1]);
    }

    [Theory]
    [InlineData("", 61f)]
    [InlineData("2.5", 2.5f)]
    [InlineData("2,5", null)]
    [InlineData("much", null)]
    public void AWrongNumberStartsNoRun(string remote, float? minutes)
    {
        var culture = System.Globalization.CultureInfo.CurrentCulture;
        // German writes a comma in fractions and would take "2.5" for 25. The setting must be read
        // the same way under any culture.
        System.Globalization.CultureInfo.CurrentCulture = new("de-DE");
        var configuration = TestConfiguration.FromRemote(key => key == "TESTLAB_TEST_DURATION_MINUTES" ? remote : null);
        Assert.Equal(minutes, configuration.IsValid() ? configuration.testDurationMinutes : null);
        System.Globalization.CultureInfo.CurrentCulture = culture;
    }

    [Theory]
    [InlineData("VmRSS:\t  123456 kB", 120)]
    [InlineData("VmPeak: 5 kB", 0)]
    public void MemoryIsReadFromWhatTheSystemSays(string line, int megabytes) =>
        Assert.Equal(megabytes, MemoryProfiler.ParseResident(["Name: game", line]));

    [Fact]
    public void AMeasuringRunReportsNowAndThen()
    {
        var service = new Service(static _ => "");
        Web.AddHost("metrics.localhost", service);
        Build("\"TestMetrics\": \"https://metrics.localhost/put\"");
        TestLabManager.StartTest(
            new TestConfiguration
            {
                testDurationMinutes = 1,
                saveIntervalSeconds = 20,
                fpsMeasurementInterval = 5,
                enableDebugLogs = false,
            }
        );
        // A run of 60 seconds, saved each 20, sends three reports on the way and one at its end.
        Assert.True(_stage.PlayUntil(() => service.Sent.Count == 4, 100_000));

        var reports = service.Sent.Select(static sent => JsonDocument.Parse(sent).RootElement).ToList();
        // The first report holds three frame rates, and the second goes on at index 3.
        Assert.Equal([0, 3, 7, 11], reports.Select(static report => report.GetProperty("index").GetInt32()));
        Assert.Equal("60,60,60", reports[0].GetProperty("GraphFps").GetString());
        Assert.Equal([false, false, false, true], reports.Select(static report => report.GetProperty("Completed").GetBoolean()));
        Assert.Equal(
            ("1_0_0", 60),
            (reports[3].GetProperty("GameVersion").GetString(), reports[3].GetProperty("DurationSeconds").GetSingle())
        );
    }

    /// <summary>Events can be for one country alone.</summary>
    [Theory]
    [InlineData("us", "US")]
    [InlineData("", null)]
    public void TheCountryServiceKnowsBetterThanTheSystem(string answer, string? country)
    {
        // Read before Initialize, as it is the value that must remain when the answer cannot be
        // read.
        var usual = DeviceInfoManager.CountryCode;
        // An empty case makes the host answer with text that is no JSON.
        Web.AddHost("country.localhost", new Service(_ => answer.Length > 0 ? $$"""{"country":"{{answer}}"}""" : "nonsense"));
        Build("\"CountryService\": \"https://country.localhost/me\"");
        DeviceInfoManager.Initialize();
        // The answer comes later than the call, so the game needs some time to take it in.
        _stage.Play(1);
        Assert.Equal(country ?? usual, DeviceInfoManager.CountryCode);
    }

    /// <summary>
    /// The argument is a bare JSON member, put in among the fixed ones. It must be called before
    /// the code that reads the settings.
    /// </summary>
    private static void Build(string settings)
    {
        // CreateDirectory returns the inner folder; its parent is the one that becomes the root of
        // the assets.
        var folder = Directory.CreateDirectory(Path.Combine(Files.DataFolder, "build", "Corvane")).Parent!.FullName;
        File.WriteAllText(
            Path.Combine(folder, "Corvane", "BuildSetting.asset.json"),
            $$"""{ "type": "BuildSettings", "Code": "grove", {{settings}} }"""
        );
        Assets.Folder = folder;
    }
}
