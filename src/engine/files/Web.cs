/*
 * Sends requests and turns whatever happens to them, even a bad address or a lost connection, into
 * one WebAnswer. Send gathers the whole answer as text under one time limit; Download starts
 * Fetch, which writes to a file piece by piece and gives up only when nothing arrives. Both raise
 * s_questions first and end in Tell, which hands the callback to the main thread and lowers the
 * count. ClientOf picks the client by host, so hosts added with AddHost never reach the network.
 */
using System.Collections.Concurrent;
using System.Net.Http.Headers;
using System.Text;

namespace Corvane.Engine;

/// <summary>What came back. An error of the server still has its text; without an answer the code is 0.</summary>
public sealed record WebAnswer(bool IsSuccess, int Code, string Text, string Error);

/// <summary>HTTP for the game. Answers come on the main thread; http and https only.</summary>
public static class Web
{
    /// <summary>The error of a download to which nobody answers any more.</summary>
    public const string Silence = "the connection went silent";

    private static readonly TimeSpan s_longestSilence = TimeSpan.FromSeconds(8);

    /// <summary>
    /// 67,108,864 bytes. A longer answer makes Send fail with code 0; Fetch streams its content and
    /// is not bound by this.
    /// </summary>
    private const int LongestText = 64 << 20;

    private static readonly Lazy<HttpClient> s_client = new(static () => NewClient(new SocketsHttpHandler())); // costs 20 ms
    /// <summary>
    /// A redirect comes back as it is, for example as code 302 without success.
    /// </summary>
    private static readonly Lazy<HttpClient> s_steadyClient = new(static () =>
        NewClient(new SocketsHttpHandler { AllowAutoRedirect = false })
    );
    /// <summary>
    /// Looked up by Uri.Host, which is in lower case, so names must be added in lower case.
    /// </summary>
    private static readonly ConcurrentDictionary<string, Lazy<HttpClient>> s_ownHosts = [];

    /// <summary>Whether any network is there. A stage may say otherwise.</summary>
    public static Func<bool> Reachability { get; set; } = System.Net.NetworkInformation.NetworkInterface.GetIsNetworkAvailable;
    public static bool IsReachable => Reachability();

    /// <summary>Somebody waits for an answer.</summary>
    internal static bool IsAsked => s_questions > 0;

    [Lasting]
    private static int s_questions;

    /// <summary>After that a download is given up.</summary>
    public static TimeSpan LongestSilence { get; set; } = s_longestSilence;

    static Web() =>
        Restart.Register(() =>
        {
            (Reachability, LongestSilence) = (System.Net.NetworkInformation.NetworkInterface.GetIsNetworkAvailable, s_longestSilence);
            s_ownHosts.Clear();
        });

    /// <summary>A host that lives in this program: the network is not asked for it.</summary>
    public static void AddHost(string name, HttpMessageHandler host) => s_ownHosts[name] = new(() => NewClient(host));

    /// <summary>
    /// Time is limited by the token of each request instead, since a long download may well outlast
    /// any fixed limit.
    /// </summary>
    private static HttpClient NewClient(HttpMessageHandler host) =>
        new(host) { Timeout = Timeout.InfiniteTimeSpan, MaxResponseContentBufferSize = LongestText };

    /// <summary>
    /// An own host wins even when isSteady is set; its handler then decides about redirects. Value
    /// is asked only of the chosen client, so the others are not created.
    /// </summary>
    private static HttpClient ClientOf(HttpRequestMessage request, bool isSteady = false) =>
        s_ownHosts.GetValueOrDefault(request.RequestUri!.Host, isSteady ? s_steadyClient : s_client).Value;

    public static void Get(string address, float timeout, Action<WebAnswer> done) => Send(HttpMethod.Get, address, null, timeout, done);

    public static void PostJson(string address, string json, float timeout, Action<WebAnswer> done, string bearer = "") =>
        Send(HttpMethod.Post, address, new StringContent(json, Encoding.UTF8, "application/json"), timeout, done, bearer);

    /// <param name="bearer">The token that lets us in. None: nobody asks for one.</param>
    /// <param name="header">One more. Nobody else shall read it, so an answer that sends us elsewhere is not followed.</param>
    public static async void Send(
        HttpMethod method,
        string address,
        HttpContent? content,
        float timeout,
        Action<WebAnswer> done,
        string bearer = "",
        (string Name, string Value)? header = null
    )
    {
        WebAnswer answer;
        Interlocked.Increment(ref s_questions);
        try
        {
            // Checked throws inside the try, so a bad address, too, reaches the caller as an
            // answer. Disposing the request also disposes content, which therefore serves for one
            // call only.
            using var request = new HttpRequestMessage(method, Checked(address)) { Content = content };
            if (bearer.Length > 0)
                request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", bearer);
            // In spite of var this pattern does not match null, so without a header nothing is
            // added.
            if (header is var (name, value))
                request.Headers.Add(name, value);
            // One limit for everything: with a timeout of 5, connecting, headers and text share
            // the five seconds.
            using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(timeout));
            using var response = await ClientOf(request, isSteady: header is not null)
                .SendAsync(request, limit.Token)
                .ConfigureAwait(false);
            var text = await response.Content.ReadAsStringAsync(limit.Token).ConfigureAwait(false);
            answer = AnswerOf(response, text);
        }
        catch (Exception error) // whatever it is: whoever asked gets an answer
        {
            answer = new WebAnswer(false, 0, "", error is OperationCanceledException ? $"no answer within {timeout} s" : error.Message);
        }
        Tell(answer, done);
    }

    /// <summary>Straight into a file.</summary>
    public static WebDownload Download(string address, string path, Action<WebAnswer> done)
    {
        var download = new WebDownload();
        // Counted before the task starts, so IsAsked is already true when Download returns.
        Interlocked.Increment(ref s_questions);
        _ = Task.Run(() => Fetch(download, address, path, done));
        return download;
    }

    private static async Task Fetch(WebDownload download, string address, string path, Action<WebAnswer> done)
    {
        WebAnswer answer;
        try
        {
            // a connection that has gone silent never ends by itself
            using var limit = CancellationTokenSource.CreateLinkedTokenSource(download.Stop);
            // Starts the clock for the headers; each piece that arrives starts it anew. At 8
            // seconds a download may take an hour, as long as no single pause lasts that long.
            limit.CancelAfter(LongestSilence);
            using var request = new HttpRequestMessage(HttpMethod.Get, Checked(address));
            using var response = await ClientOf(request)
                .SendAsync(request, HttpCompletionOption.ResponseHeadersRead, limit.Token)
                .ConfigureAwait(false);
            // An error of the server leaves an existing file at path untouched. Once File.Create
            // has run, the old content is gone, and a download that breaks off leaves the part
            // that came. The file is closed before the answer is told.
            if (response.IsSuccessStatusCode)
            {
                Directory.CreateDirectory(Path.GetDirectoryName(path)!);
                using var file = File.Create(path);
                using var content = await response.Content.ReadAsStreamAsync(limit.Token).ConfigureAwait(false);
                var buffer = new byte[64 * 1024];
                while (await content.ReadAsync(buffer, limit.Token).ConfigureAwait(false) is > 0 and var count)
                {
                    limit.CancelAfter(LongestSilence);
                    await file.WriteAsync(buffer.AsMemory(0, count), limit.Token).ConfigureAwait(false);
                    download.Received += count;
                }
            }
            answer = AnswerOf(response, "");
        }
        catch (Exception error)
        {
            // Both the clock and Cancel end in the same exception; only the caller's own token
            // tells them apart.
            var isSilent = error is OperationCanceledException && !download.Stop.IsCancellationRequested;
            answer = new WebAnswer(false, 0, "", isSilent ? Silence : error.Message);
        }
        Tell(answer, done);
    }

    private static void Tell(WebAnswer answer, Action<WebAnswer> done)
    {
        // Posted before the count falls: whoever sees IsAsked turn false can rely on the answer
        // being queued already.
        MainThread.Post(() => done(answer));
        Interlocked.Decrement(ref s_questions);
    }

    private static Uri Checked(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https"
            ? uri
            : throw new UriFormatException($"\"{address}\" is no web address");

    /// <summary>
    /// A status without a known phrase is given by its name or number, so Error is not null.
    /// </summary>
    private static WebAnswer AnswerOf(HttpResponseMessage response, string text) =>
        new(
            response.IsSuccessStatusCode,
            (int)response.StatusCode,
            text,
            response.IsSuccessStatusCode ? "" : response.ReasonPhrase ?? response.StatusCode.ToString()
        );
}

/// <summary>
/// Links whoever started a download with the task that runs it: Fetch adds to Received after each
/// piece is written, and Cancel stops it through the token. The callback still comes after Cancel,
/// with code 0 unless the download had already ended.
/// </summary>
public sealed class WebDownload
{
    private readonly CancellationTokenSource _stop = new();

    internal CancellationToken Stop => _stop.Token;
    public long Received { get; internal set; }

    public void Cancel() => _stop.Cancel();
}
