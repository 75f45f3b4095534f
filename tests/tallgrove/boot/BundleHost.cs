/*
 * Plays the server from which the game loads its bundles. Creating one writes the bundle list,
 * opens it as an asset bundle, takes over the host name and reports the network as reachable, so a
 * test only has to create it before it downloads. WillAnswer queues words, and SendAsync takes one
 * for each request and falls back to ok when none is left. Asked and IsLeft show the test what
 * reached the host.
 */
using System.Net;
using System.Security.Cryptography;

namespace Tallgrove.Tests.Boot;

/// <summary>Has the game's three bundles, and answers as it is told. No network is involved.</summary>
internal sealed class BundleHost : HttpMessageHandler
{
    public const int Size = 200_000;

    /// <summary>
    /// All bundles share these bytes: 0, 1, 2, 4, 5 and so on. The first is 0, so the 1 that
    /// "wrong" puts there changes the hash but not the length.
    /// </summary>
    private static readonly byte[] s_bundle = [.. Enumerable.Range(0, Size).Select(static i => (byte)(i * 7 / 5))];
    private static readonly string s_hash = Convert.ToHexStringLower(SHA256.HashData(s_bundle));

    private readonly Queue<string> _answers = [];

    public List<string> Asked { get; } = [];

    /// <summary>Whoever asked does not listen any more.</summary>
    public bool IsLeft { get; private set; }

    public BundleHost(params ReadOnlySpan<string> furtherLines)
    {
        var folder = Directory.CreateDirectory(Path.Combine(Files.DataFolder, "list")).FullName;
        // The further lines come before the real ones, so a test can list a bundle that a later
        // line lists again.
        File.WriteAllLines(
            Path.Combine(folder, "bundle_info.json"),
            [.. furtherLines, .. DownloadOffer.ALL_BUNDLE_NAMES.Select(name => Line(name))]
        );
        Assets.OpenBundle(folder);
        Web.AddHost("bundles.localhost", this);
        Web.Reachability = static () => true;
    }

    /// <summary>To the next requests: ok, cut, empty, long, wrong, missing, unplugged or silent. Then all is well again.</summary>
    public BundleHost WillAnswer(string answers)
    {
        foreach (var answer in answers.Split(' '))
            _answers.Enqueue(answer);
        return this;
    }

    public static string Line(string name, string? hash = null, string? size = null) =>
        $$"""{"bundleName":"{{name}}","bundleHash":"{{hash ?? s_hash}}","androidSize":"{{size ?? $"{Size}"}}","iosSize":"1"}""";

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
    {
        // The path begins with a slash, so part 0 is empty and part 1 is the bundle's name.
        Asked.Add(request.RequestUri!.AbsolutePath.Split('/')[1]);
        var answer = _answers.TryDequeue(out var next) ? next : "ok";
        if (answer == "silent")
        {
            stop.Register(() => IsLeft = true);
            // Ends only by being cancelled, and then it throws, so a silent request never gets to
            // the switch.
            await Task.Delay(Timeout.Infinite, stop);
        }
        return answer switch
        {
            "ok" => Answer(s_bundle),
            "cut" => Answer(s_bundle[..(Size - 1)]),
            "empty" => Answer([]),
            "long" => Answer([.. s_bundle, 0]),
            "wrong" => Answer([1, .. s_bundle[1..]]),
            "missing" => new HttpResponseMessage(HttpStatusCode.NotFound),
            _ => throw new HttpRequestException(answer),
        };
    }

    private static HttpResponseMessage Answer(byte[] bytes) => new() { Content = new ByteArrayContent(bytes) };
}
