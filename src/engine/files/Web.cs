using System.Net.Http.Headers;
using System.Text;

namespace Corvane.Engine;

/// <summary>What came back. An error of the server still has its text; without an answer the code is 0.</summary>
public sealed record WebAnswer(bool IsSuccess, int Code, string Text, string Error);

/// <summary>HTTP for the game. Answers come on the main thread; http and https only.</summary>
public static class Web
{
    private static readonly HttpClient s_client = new() { Timeout = Timeout.InfiniteTimeSpan };

    /// <summary>Whether any network is there. A stage may say otherwise.</summary>
    public static Func<bool> Reachability { get; set; } = System.Net.NetworkInformation.NetworkInterface.GetIsNetworkAvailable;
    public static bool IsReachable => Reachability();

    static Web() => Restart.Register(() => Reachability = System.Net.NetworkInformation.NetworkInterface.GetIsNetworkAvailable);

    public static void Get(string address, float timeout, Action<WebAnswer> done, IReadOnlyDictionary<string, string>? headers = null) =>
        Send(HttpMethod.Get, address, null, timeout, done, headers);

    public static void Post(string address, string body, float timeout, Action<WebAnswer> done, IReadOnlyDictionary<string, string>? headers = null) =>
        Send(HttpMethod.Post, address, new StringContent(body, Encoding.UTF8, "application/json"), timeout, done, headers);

    private static async void Send(HttpMethod method, string address, HttpContent? body, float timeout, Action<WebAnswer> done, IReadOnlyDictionary<string, string>? headers)
    {
        WebAnswer answer;
        try
        {
            using var request = new HttpRequestMessage(method, Checked(address)) { Content = body };
            foreach (var (name, value) in headers ?? new Dictionary<string, string>())
                request.Headers.TryAddWithoutValidation(name, value);
            using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(timeout));
            using var response = await s_client.SendAsync(request, limit.Token).ConfigureAwait(false);
            var text = await response.Content.ReadAsStringAsync(limit.Token).ConfigureAwait(false);
            answer = AnswerOf(response, text);
        }
        catch (Exception error) when (IsExpected(error))
        {
            answer = new WebAnswer(false, 0, "", error is OperationCanceledException ? $"no answer within {timeout} s" : error.Message);
        }
        MainThread.Post(() => done(answer));
    }

    /// <summary>Straight into a file, from its present end on if <paramref name="continues"/>. <paramref name="progress"/> hears the bytes so far.</summary>
    public static WebDownload Download(string address, string path, Action<WebAnswer> done, Action<long>? progress = null, bool continues = false)
    {
        var download = new WebDownload();
        _ = Task.Run(() => Fetch(download, address, path, done, progress, continues));
        return download;
    }

    private static async Task Fetch(WebDownload download, string address, string path, Action<WebAnswer> done, Action<long>? progress, bool continues)
    {
        WebAnswer answer;
        try
        {
            var start = continues && File.Exists(path) ? new FileInfo(path).Length : 0;
            using var request = new HttpRequestMessage(HttpMethod.Get, Checked(address));
            if (start > 0)
                request.Headers.Range = new RangeHeaderValue(start, null);
            using var response = await s_client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, download.Stop).ConfigureAwait(false);
            if (response.IsSuccessStatusCode)
            {
                var goesOn = response.StatusCode == System.Net.HttpStatusCode.PartialContent;
                Directory.CreateDirectory(Path.GetDirectoryName(path)!);
                using var file = new FileStream(path, goesOn ? FileMode.Append : FileMode.Create, FileAccess.Write);
                using var content = await response.Content.ReadAsStreamAsync(download.Stop).ConfigureAwait(false);
                await Copy(content, file, download, goesOn ? start : 0, progress).ConfigureAwait(false);
            }
            answer = AnswerOf(response, "");
        }
        catch (Exception error) when (IsExpected(error))
        {
            answer = new WebAnswer(false, 0, "", error.Message);
        }
        MainThread.Post(() => done(answer));
    }

    private static async Task Copy(Stream from, Stream to, WebDownload download, long received, Action<long>? progress)
    {
        var buffer = new byte[64 * 1024];
        download.Received = received;
        while (await ReadOrGiveUp(from, buffer, download.Stop).ConfigureAwait(false) is > 0 and var count)
        {
            await to.WriteAsync(buffer.AsMemory(0, count), download.Stop).ConfigureAwait(false);
            var sum = download.Received += count;
            if (progress is not null)
                MainThread.Post(() => progress(sum));
        }
    }

    /// <summary>A connection that has gone silent never ends by itself.</summary>
    private static async Task<int> ReadOrGiveUp(Stream stream, Memory<byte> buffer, CancellationToken stop)
    {
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(stop);
        limit.CancelAfter(TimeSpan.FromSeconds(8));
        return await stream.ReadAsync(buffer, limit.Token).ConfigureAwait(false);
    }

    private static Uri Checked(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https" ? uri : throw new UriFormatException($"\"{address}\" is no web address");

    private static WebAnswer AnswerOf(HttpResponseMessage response, string text) => new(
        response.IsSuccessStatusCode, (int)response.StatusCode, text, response.IsSuccessStatusCode ? "" : response.ReasonPhrase ?? response.StatusCode.ToString());

    private static bool IsExpected(Exception error) =>
        error is HttpRequestException or IOException or OperationCanceledException or UriFormatException or UnauthorizedAccessException or InvalidOperationException;
}

public sealed class WebDownload
{
    private readonly CancellationTokenSource _stop = new();

    internal CancellationToken Stop => _stop.Token;
    public long Received { get; internal set; }

    public void Cancel() => _stop.Cancel();
}
