/*
 * Moves event records from the game to a server by way of a queue on disk. Send only puts a record
 * in memory; the Work loop wakes about once a second, or earlier when signalled, stores what is
 * waiting, and lets IsDue decide whether SendAll may post batches. IsTaken reads each answer and
 * removes the batch, switches to the fallback address or sets a wait. Work first waits for the
 * previous uploader's task and fetches remote settings if there is an address for them. The game's
 * thread reaches the worker through volatile flags, the semaphore and the queue's lock.
 */
using System.Net;
using System.Net.Http.Headers;

namespace Tallgrove.Analytics;

/// <summary>
/// Keeps records on the disk until the makers' server has taken them. It works on a thread of its own and the game never waits for it,
/// except for a moment at the end. A record that was sent twice, since an answer was lost, has the same "event_id" both times.
/// </summary>
internal sealed class EventLogUploader : IDisposable
{
    private const int SEND_THRESHOLD = 10;
    private const int TOO_MANY_REQUESTS = 429;
    private const int SETTINGS_ATTEMPTS = 2;
    private const int LONGEST_SETTINGS = 1 << 20;
    private const double RETRY_INTERVAL = 5;
    private const double REMOTE_CONFIG_TIMEOUT = 60;

    /// <summary>
    /// One wait for each failure in a row, in seconds; the last one repeats.
    /// </summary>
    private static readonly double[] s_waits = [5, 15, 30, 60, 300, 900];
    private static readonly LogClassPrinter s_log = new("AnalyticsV3.EventLog", "#ff8855");

    /// <summary>One after another, since they share a folder.</summary>
    [Lasting]
    private static Task s_working = Task.CompletedTask;

    /// <summary>An answer that sends elsewhere is none: the records would go there, and the key with them.</summary>
    private readonly HttpClient _client = new(new SocketsHttpHandler { AllowAutoRedirect = false, UseCookies = false });
    private readonly CancellationTokenSource _end = new();
    /// <summary>
    /// Each release ends one wait of the loop early, and releases made while it is busy are kept.
    /// </summary>
    private readonly SemaphoreSlim _wake = new(0);
    private readonly long _start = TimeProvider.System.GetTimestamp();
    private readonly EventQueue _queue;
    private readonly EventLogUploaderSettings _settings;
    private readonly Task _work;

    /// <summary>
    /// The volatile fields are shared between the game's thread and the worker, which must see each
    /// other's writes without a lock.
    /// </summary>
    private volatile bool _isOpen;
    private volatile bool _isOff;
    private volatile bool _isHurried;
    private volatile RemoteLogSettings? _remote;
    private Uri? _fallback;
    private bool _usesFallback;
    private int _failures;
    private int _failuresOfFirst;
    private double _nextSend;
    private double _nextLook;

    public EventLogUploader(EventLogUploaderSettings settings)
    {
        (_settings, _fallback) = (settings, settings.Fallback);
        _queue = new EventQueue(settings.Folder);
        // The previous task is taken before s_working is replaced, so uploaders form a chain and a
        // new one touches the folder only after the old one has finished.
        var before = s_working;
        s_working = _work = Task.Run(() => Work(before));
    }

    /// <summary>
    /// Why nothing is sent just now: "remote_pending", "rc_pending", "offline", "primary_fail", "fallback_fail" or "none".
    /// </summary>
    public string LastHoldReason { get; private set; } = "none";
    /// <summary>
    /// Nothing sets _usesFallback back to false, so "fallback" stays until this uploader ends.
    /// </summary>
    public string ActiveEndpointName => _usesFallback ? "fallback" : "primary";
    public bool HasSent { get; private set; }
    /// <summary>
    /// Starts as true, so that the first look doesn't count as a return of the network.
    /// </summary>
    public bool WasReachable { get; private set; } = true;

    /// <summary>Of those who send anything. 1: all do.</summary>
    public float SamplingRate => _remote?.SamplingRate ?? 1;

    public bool IsWanted(string eventName) => !_isOff && _remote?.EventBlocklist.Contains(eventName) != true;

    public void Send(byte[] record)
    {
        // Equality wakes the worker once, at the tenth waiting record, and not again for the
        // eleventh. Storing empties the list and the count starts over.
        if (_queue.Add(record) == SEND_THRESHOLD)
            _wake.Release();
    }

    /// <summary>The game's own remote configuration has come, or never will. Own settings of the log count for more.</summary>
    public void Open(bool isOff, Uri? fallback)
    {
        // With an address for remote settings, their document alone decides whether the log is
        // off, and isOff is ignored.
        if (_settings.RemoteSettings is null)
            _isOff = isOff;
        // Must be set before _isOpen: the volatile write makes the address visible to a worker
        // that sees the flag.
        _fallback = fallback ?? _settings.Fallback;
        _isOpen = true;
    }

    /// <summary>The game goes away or comes back: a good moment, however long the wait would be.</summary>
    public void Hurry()
    {
        _isHurried = true;
        _wake.Release();
    }

    /// <summary>What is not sent stays on the disk for the next start.</summary>
    public void Dispose()
    {
        // Cancelling ends the waits and requests in progress; Work then stores what is left in its
        // finally block. The wait is bounded so that a slow disk can't hang the exit.
        _end.Cancel();
        _work.Wait(TimeSpan.FromSeconds(1));
    }

    /// <summary>
    /// Counts in units of Second, so with a Second of 10 ms a wait of 5 takes 50 ms.
    /// </summary>
    private double Now => TimeProvider.System.GetElapsedTime(_start) / _settings.Second;

    private async Task Work(Task before)
    {
        try
        {
            await before.ConfigureAwait(false);
            // Has to come before the first Store: it finds the highest piece number, after which
            // new pieces go on counting.
            _queue.Open();
            // Until this returns, new records wait in memory, since the loop that stores them
            // hasn't begun.
            if (_settings.RemoteSettings is { } address)
                await FetchSettings(address).ConfigureAwait(false);
            while (true)
            {
                // False after a second without a signal, which makes this the loop's clock as
                // well.
                var isWoken = await _wake.WaitAsync(_settings.Second, _end.Token).ConfigureAwait(false);
                // Stored on each pass, even when sending has to wait, so a crash costs little. The
                // batches to send are read from disk too.
                _queue.Store();
                // Clear deletes the stored pieces as well, so switching the log off also discards
                // what earlier runs left.
                if (_isOff)
                    _queue.Clear();
                else if (IsDue(isWoken))
                    await SendAll().ConfigureAwait(false);
            }
        }
        catch (OperationCanceledException) when (_end.IsCancellationRequested) { }
        catch (Exception error)
        {
            // IsWanted is false from here on, so records don't pile up in memory with nobody to
            // store them.
            _isOff = true;
            s_log.Error(nameof(Work), $"No more events are sent in this run: {error}");
        }
        finally
        {
            _queue.Store();
            _client.Dispose();
        }
    }

    // ---- when

    /// <param name="isWoken">There is much to send, or a good moment for it.</param>
    private bool IsDue(bool isWoken)
    {
        // Without a signal, the checks below run only once per RETRY_INTERVAL.
        if (_queue.IsEmpty || !isWoken && Now < _nextLook)
            return false;
        _nextLook = Now + RETRY_INTERVAL;
        // The game's remote configuration may switch the log off, so sending waits for it, but for
        // 60 seconds at most. A hurry that arrives meanwhile stays set and counts later.
        if (!_isOpen && _settings.RemoteSettings is null && Now < REMOTE_CONFIG_TIMEOUT)
            return Hold("rc_pending");
        var isReachable = _settings.IsReachable();
        // A hurry or a network that has come back cancels the current wait, even one of 900
        // seconds.
        if (_isHurried || isReachable && !WasReachable)
            _nextSend = 0;
        (_isHurried, WasReachable) = (false, isReachable);
        return isReachable ? Now >= _nextSend : Hold("offline");
    }

    private bool Hold(string reason)
    {
        // Logged only when the reason changes, not on each look. The result is false so that
        // callers can return it directly.
        if (LastHoldReason != reason)
            s_log.Log(nameof(Hold), $"Events wait: {reason}");
        LastHoldReason = reason;
        return false;
    }

    // ---- how

    private Uri First => _remote?.ServerUrl ?? _settings.Endpoint;
    /// <summary>
    /// The remote document wins over the address from Open or the configuration.
    /// </summary>
    private Uri? Fallback => _remote?.FallbackServerUrl ?? _fallback;

    private async Task SendAll()
    {
        LastHoldReason = "none";
        // TakeOldest gives the same batch until it is removed, so after a switch of address it
        // goes out again. The loop ends when the queue is empty, the log is off or IsTaken asks
        // for a wait.
        while (!_isOff && _queue.TakeOldest() is { } batch && IsTaken(await Post(batch).ConfigureAwait(false), batch)) { }
    }

    /// <returns>The answer's code. 0: there was none.</returns>
    private async Task<int> Post(EventBatch batch)
    {
        var address = _usesFallback ? Fallback ?? First : First;
        using var request = new HttpRequestMessage(HttpMethod.Post, address) { Content = new ByteArrayContent(batch.Body) };
        request.Content.Headers.ContentType = new MediaTypeHeaderValue("application/json");
        const UriComponents server = UriComponents.SchemeAndServer;
        // Scheme, host and port must match the built-in endpoint, so a remote or fallback address
        // on another host gets no key.
        if (Uri.Compare(address, _settings.Endpoint, server, UriFormat.Unescaped, StringComparison.OrdinalIgnoreCase) == 0)
            request.Headers.TryAddWithoutValidation("X-API-Key", _settings.ApiKey);
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(_end.Token);
        limit.CancelAfter(_settings.LongestAnswer);
        try
        {
            var answer = _client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, limit.Token);
            while (
                await Task.WhenAny(answer, Task.Delay(_settings.Second, _end.Token)).ConfigureAwait(false) != answer
                && !_end.IsCancellationRequested
            )
                _queue.Store(); // a server that hangs must not keep what happens meanwhile off the disk
            // The task has finished or the run is ending; awaiting it also brings out its
            // exception for the filter below.
            using var response = await answer.ConfigureAwait(false);
            return (int)response.StatusCode;
        }
        catch (Exception error)
            when (error is HttpRequestException or OperationCanceledException or IOException && !_end.IsCancellationRequested)
        {
            // Reached on a timeout or a broken connection, and treated as a failure to retry. When
            // the run is ending the filter lets the exception through, and Work ends quietly.
            return 0;
        }
    }

    /// <returns>Whether the next one may follow at once.</returns>
    private bool IsTaken(int code, EventBatch batch)
    {
        if (code == (int)HttpStatusCode.OK)
        {
            _queue.Remove(batch.Piece);
            (HasSent, _failures, _failuresOfFirst, _nextSend) = (true, 0, 0, 0);
            return true;
        }
        // While an unused fallback exists, no failure drops a batch. With a trigger of 3, two
        // failures wait 5 and 15 seconds; the third switches and returns true, so the same batch
        // is posted to the fallback at once.
        if (!_usesFallback && Fallback is not null)
        {
            if (++_failuresOfFirst < (_remote?.FallbackTriggerFailures ?? RemoteLogSettings.FALLBACK_TRIGGER_FAILURES))
                return WaitAfter(code);
            (_usesFallback, _failures, _nextSend) = (true, 0, 0);
            s_log.Warning(
                nameof(SendAll),
                $"The first address failed {_failuresOfFirst} times in a row: the other one takes over for this run."
            );
            return true;
        }
        // Repeating a request the server calls invalid, such as 400, would block the batches
        // behind it. 401, 403 and 429 may pass, so those keep the batch and wait.
        if (code is >= 400 and < 500 and not (TOO_MANY_REQUESTS or (int)HttpStatusCode.Unauthorized or (int)HttpStatusCode.Forbidden))
        {
            s_log.Warning(nameof(SendAll), $"The server refuses {batch.Count} event(s) for good (HTTP {code}): they are dropped.");
            _queue.Remove(batch.Piece);
            (_failures, _nextSend) = (0, 0);
            return true;
        }
        return WaitAfter(code);
    }

    private bool WaitAfter(int code)
    {
        // The first failure waits 5 seconds, the second 15, and from the sixth on 900; Math.Min
        // keeps the index inside the array.
        var seconds = s_waits[Math.Min(_failures++, s_waits.Length - 1)];
        _nextSend = Now + seconds;
        s_log.Log(nameof(SendAll), $"HTTP {code}. Retry #{_failures} in {seconds}s. Events preserved.");
        return Hold(_usesFallback ? "fallback_fail" : "primary_fail");
    }

    // ---- settings from afar

    private async Task FetchSettings(Uri address)
    {
        Hold("remote_pending");
        // A document that arrives but can't be applied uses up an attempt too. Only an applied
        // text is kept for later runs.
        for (var attempt = 0; attempt < SETTINGS_ATTEMPTS; attempt++)
            if (await Get(address).ConfigureAwait(false) is { } text && Apply(text, "cdn"))
            {
                _settings.KeepRemoteSettings(text);
                return;
            }
        // If the kept text fails as well, _remote stays null and the built-in values apply.
        if (_settings.KeptRemoteSettings.Length == 0 || !Apply(_settings.KeptRemoteSettings, "cache"))
            s_log.Warning(nameof(FetchSettings), "No usable remote settings (fetch failed, no valid cache). Using built-in defaults.");
    }

    private async Task<string?> Get(Uri address)
    {
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(_end.Token);
        // Half the usual limit, since the loop can't start before the attempts are over.
        limit.CancelAfter(_settings.LongestAnswer / 2);
        try
        {
            using var request = new HttpRequestMessage(HttpMethod.Get, address);
            request.Headers.CacheControl = new CacheControlHeaderValue { NoCache = true };
            using var response = await _client
                .SendAsync(request, HttpCompletionOption.ResponseHeadersRead, limit.Token)
                .ConfigureAwait(false);
            // Redirects aren't followed, so they end here as well.
            if (response.StatusCode != HttpStatusCode.OK)
                return null;
            // Stops a body of more than 1 MiB from filling memory; going over the limit throws,
            // which is caught below as a failed fetch.
            await response.Content.LoadIntoBufferAsync(LONGEST_SETTINGS, limit.Token).ConfigureAwait(false);
            return await response.Content.ReadAsStringAsync(limit.Token).ConfigureAwait(false);
        }
        catch (Exception error)
            when (error is HttpRequestException or OperationCanceledException or IOException or InvalidOperationException
                && !_end.IsCancellationRequested
            )
        {
            s_log.Warning(nameof(FetchSettings), $"Fetch failed: {error.Message}");
            return null;
        }
    }

    private bool Apply(string text, string source)
    {
        var settings = RemoteLogSettings.TryParse(text, out var warnings);
        foreach (var warning in warnings)
            s_log.Warning(nameof(FetchSettings), $"Remote settings ({source}): {warning}");
        // Warnings alone don't refuse a document; only null does, and then the earlier state
        // stays.
        if (settings is null)
            return false;
        _remote = settings;
        // At a rate of 0.25 a bucket of 0.2 sends and one of 0.25 doesn't. At a rate of 1 no
        // bucket is computed.
        _isOff =
            !settings.Enabled
            || settings.SamplingRate < 1 && RemoteLogSettings.ComputeSamplingBucket(_settings.SamplingKey) >= settings.SamplingRate;
        s_log.Log(
            nameof(FetchSettings),
            $"Remote settings applied (from {source}). {settings}{(_isOff ? " This player sends nothing." : "")}"
        );
        return true;
    }
}

/// <param name="Endpoint">The only host that gets the key.</param>
/// <param name="SamplingKey">Always the same for one player.</param>
internal sealed record EventLogUploaderSettings(Uri Endpoint, string ApiKey, string Folder, string SamplingKey = "")
{
    public Uri? Fallback { get; init; }
    /// <summary>
    /// Null leaves the switch and the fallback to the game's remote configuration, through Open.
    /// </summary>
    public Uri? RemoteSettings { get; init; }

    /// <summary>What they said last time, for when nobody answers.</summary>
    public string KeptRemoteSettings { get; init; } = "";

    /// <summary>From the thread of the log.</summary>
    public Action<string> KeepRemoteSettings { get; init; } = static _ => { };
    /// <summary>
    /// Called on the worker's thread.
    /// </summary>
    public Func<bool> IsReachable { get; init; } = static () => true;

    /// <summary>Tests live faster.</summary>
    public TimeSpan Second { get; init; } = TimeSpan.FromSeconds(1);
    /// <summary>
    /// Real time that doesn't shrink with Second, so tests set it separately.
    /// </summary>
    public TimeSpan LongestAnswer { get; init; } = TimeSpan.FromSeconds(10);
}
