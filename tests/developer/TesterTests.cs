/*
 * Checks how the tools talk to web services: the testers' database with names and play times, and
 * the chat that receives alerts. A test registers a Service under a host name with Web.AddHost,
 * writes that address into a settings asset with Set, starts the code and plays the stage until
 * the reply has arrived. Service keeps what it was asked, which the assertions then read.
 * DeveloperTools.Running is static and is cleared in Dispose.
 */
using System.Net;
using System.Text;

namespace Tallgrove.Tests.Developer;

/// <summary>What the makers' own services are told. Here they live in the test.</summary>
public sealed class TesterTests : IDisposable
{
    /// <summary>
    /// Answers from a function instead of the network. A request is noted as method, last path
    /// segment and body, such as "PUT total.json 120". An answer of null becomes status 503, any
    /// other text a 200.
    /// </summary>
    private sealed class Service(Func<string, string?> answer) : HttpMessageHandler
    {
        public readonly List<string> Asked = [];

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            var asked =
                $"{request.Method} "
                + $"{request.RequestUri!.AbsolutePath.Split('/')[^1]}{(request.Content is { } content ? " " + await content.ReadAsStringAsync(stop) : "")}";
            // Requests may arrive on several threads at once, and List does not allow that.
            lock (Asked)
                Asked.Add(asked);
            return answer(asked) is { } text
                ? new HttpResponseMessage { Content = new StringContent(text) }
                : new HttpResponseMessage(HttpStatusCode.ServiceUnavailable);
        }
    }

    private readonly Stage _stage = new();

    public TesterTests() => DeveloperTools.Running = new Tools();

    public void Dispose()
    {
        DeveloperTools.Running = null;
        _stage.Dispose();
    }

    /// <summary>
    /// Writes the given JSON members into a settings asset and opens it as a bundle. The bundle's
    /// root is the parent of the Developer folder, hence the step up. It must run before the code
    /// that reads the settings.
    /// </summary>
    private void Set(string settings)
    {
        var folder = Directory.CreateDirectory(Path.Combine(Files.DataFolder, "settings", "Developer")).Parent!.FullName;
        File.WriteAllText(
            Path.Combine(folder, "Developer", "DeveloperSettings.asset.json"),
            $$"""{ "type": "DeveloperSettings", {{settings}} }"""
        );
        Assets.OpenBundle(folder);
    }

    [Fact]
    public void WithoutAddressesNobodyIsAskedAndNobodyWaits()
    {
        Tools.OpenLayouts();
        var isOver = false;
        DevTesterManager.Init(() => isOver = true);
        // No frame is played in between, so Init must have called back before it returned.
        Assert.True(isOver);
        Assert.Equal("Unknown", DevTesterManager.DisplayName);
    }

    [Fact]
    public void PlayTimeIsAddedToWhatTheServiceHadAndNeverReplacesIt()
    {
        // The first read of the total fails with a 503 and the second gets 100, because the count
        // is lowered at each request.
        var failures = 1;
        var service = new Service(asked =>
            asked switch
            {
                "GET displayName.json" => "\"Mina\"",
                "GET total.json" => failures-- > 0 ? null : "100",
                "GET 1_0_0.json" => "null",
                _ => "",
            }
        );
        Web.AddHost("testers.localhost", service);
        // This address is stored in Base64, unlike the chat address further down.
        Set($"\"TesterDatabase\": \"{Convert.ToBase64String(Encoding.UTF8.GetBytes("https://testers.localhost"))}\"");
        var isOver = false;
        DevTesterManager.Init(() => isOver = true);
        Assert.True(_stage.PlayUntil(() => isOver, 1000));
        // The name is kept as the service sent it, with its JSON quotes.
        Assert.Equal("\"Mina\"", DevTesterManager.DisplayName);

        // 120 is the 100 already stored plus 20 newly played. The version's own entry was null and
        // counts as 0, so 10 is written there. A total of 10 would mean that the failed read had
        // been taken for zero.
        Assert.True(_stage.PlayUntil(() => service.Asked.Contains("PUT total.json 120"), 5000), string.Join('\n', service.Asked));
        Assert.Contains("PUT 1_0_0.json 10", service.Asked);
        Assert.DoesNotContain("PUT total.json 10", service.Asked);
    }

    [Fact]
    public void ADeviceAlwaysHasTheSameSubstituteForItsAdvertsId()
    {
        // These digits are the well-known MD5 digest of "abc"; the dashes only group them.
        Assert.Equal("900150983cd24fb0d6963f7d28e17f72", DevTesterManager.GenerateAdId("abc").Replace("-", ""));
        Assert.Matches("^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$", DevTesterManager.GenerateAdIdFromDeviceId());
    }

    [Fact]
    public void AnAlertThatIsRefusedGetsNoReply()
    {
        // The refusal comes with status 200, so it can only be seen in the body.
        var service = new Service(static _ => """{"ok": false, "error": "no_channel"}""");
        Web.AddHost("chat.localhost", service);
        Set("\"ChatMessages\": \"https://chat.localhost/post\"");
        Application.StartRoutine(SlackLogger.Co_Send(LogLevel.Error, "it broke", "at Nest"));
        Assert.True(
            _stage.PlayUntil(() => _stage.Lines.Any(static line => line.Text.StartsWith("[SlackLogger] Send message failed.")), 1000)
        );
        // Another second gives a follow-up message time to appear; Single then shows that none was
        // sent.
        _stage.Play(1);
        Assert.Contains("it broke", Assert.Single(service.Asked));
    }
}
