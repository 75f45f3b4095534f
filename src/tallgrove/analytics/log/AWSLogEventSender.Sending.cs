/*
 * Decides when queued records are sent and what an answer means for them. Tick, called in each
 * frame, and Flush, called at good moments, both ask MaySend and then start Co_SendEvents, of
 * which s_isSending allows one at a time. That coroutine posts batches from the front of the queue
 * until it is empty, the network is gone or HandleAnswer says stop. A success removes the batch; a
 * failure sets a waiting time, moves to the fallback address or, for some client errors, drops the
 * batch.
 */
using System.Collections;
using System.Net.Http.Headers;

namespace Tallgrove.Analytics;

/// <summary>When records leave, and what becomes of them.</summary>
public static partial class AWSLogEventSender
{
    private const string RC_KEY_LOG_DISABLED = "CORVANE_LOG_DISABLED";

    private static double s_initializedAt;
    /// <summary>
    /// When Tick looks again. It is separate from the next field, which is the wait after a failed
    /// request.
    /// </summary>
    private static double s_nextTickAllowedTime;
    private static double s_nextSendAllowedTime;
    /// <summary>
    /// Picks the next waiting time. The counter below it decides when to leave the primary address,
    /// and a success sets both back to zero.
    /// </summary>
    private static int s_consecutiveFailures;
    private static int s_primaryConsecutiveFailures;
    private static bool s_isSending;
    private static bool s_lastReachability;
    private static bool s_useFallbackEndpoint;
    private static bool s_sentOkThisSession;
    private static bool s_rcGateTimedOut;
    private static bool s_loggingDisabledByRC;

    /// <summary>
    /// Why nothing is sent just now: "remote_pending", "rc_pending", "offline", "primary_fail", "fallback_fail" or "none".
    /// </summary>
    public static string LastHoldReason { get; private set; } = "none";
    public static string ActiveEndpointName => s_useFallbackEndpoint ? "fallback" : "primary";
    public static string SentOkThisSession => s_sentOkThisSession ? "1" : "0";

    private static void ForgetSending()
    {
        (s_initializedAt, s_nextTickAllowedTime, s_nextSendAllowedTime) = (0, 0, 0);
        (s_consecutiveFailures, s_primaryConsecutiveFailures) = (0, 0);
        (s_isSending, s_lastReachability, s_useFallbackEndpoint, s_sentOkThisSession) = (false, false, false, false);
        (s_rcGateTimedOut, s_loggingDisabledByRC, LastHoldReason) = (false, false, "none");
    }

    /// <summary>In every frame.</summary>
    public static void Tick()
    {
        if (s_config is null || Time.Real < s_nextTickAllowedTime)
            return;
        s_nextTickAllowedTime = Time.Real + AWSLogConfig.RETRY_INTERVAL;
        // Asked before the queue is looked at, so a switch-off from afar takes effect even when
        // there is nothing to send.
        if (!MaySend())
            return;
        var isReachable = Web.IsReachable;
        // A network that has come back ends the wait, since the earlier failures may have come
        // from its absence.
        if (isReachable && !s_lastReachability)
        {
            s_nextSendAllowedTime = 0;
            s_log.Log(nameof(Tick), "Network recovered. Flushing immediately.");
        }
        // Stored before the check for an empty queue, because new records take their network_type
        // from it.
        s_lastReachability = isReachable;
        if (s_eventQueue.Count == 0)
            return;
        if (!isReachable)
            LogHoldOnce("offline", $"Network not reachable. Sending is on hold. Queue size: {s_eventQueue.Count}");
        else if (!s_isSending && Time.Real >= s_nextSendAllowedTime)
        {
            LastHoldReason = "none";
            BeginSending();
        }
    }

    /// <summary>A good moment to send, however long the wait would be.</summary>
    public static void Flush()
    {
        if (s_config is null || s_isSending || !MaySend() || s_loggingDisabledByRC || s_eventQueue.Count == 0 || !Web.IsReachable)
            return;
        // Skips a running back-off. If the request fails as well, the next and longer step
        // applies.
        s_nextSendAllowedTime = 0;
        BeginSending();
    }

    private static void BeginSending()
    {
        // Set before the coroutine starts, so another Tick or Flush cannot send the same records
        // alongside it.
        s_isSending = true;
        App.Coroutine(Co_SendEvents());
    }

    // ---- whether

    /// <summary>What the makers say from afar has come, and allows it.</summary>
    private static bool MaySend()
    {
        // While remote settings are in use they alone decide, and the Remote Config gate and
        // switch below are not asked.
        if (s_config!.UseRemoteSettings && s_remote is null)
            return LogHoldOnce("remote_pending", "Remote settings not ready. Sending is on hold (events are persisted).");
        if (s_config.UseRemoteSettings)
            return !s_loggingDisabledByRemote;
        if (!IsRcGateOpen())
            return LogHoldOnce("rc_pending", "Remote Config not ready. Sending is on hold (events are persisted).");
        // A missing value allows sending; only "1" forbids it.
        if (DataBase.GetRemoteConfigValue(RC_KEY_LOG_DISABLED) != "1")
            return true;
        if (!s_loggingDisabledByRC)
        {
            s_loggingDisabledByRC = true;
            DiscardAll();
            s_log.Log(nameof(Tick), $"{RC_KEY_LOG_DISABLED}=1. Logging disabled by Remote Config. Cache discarded.");
        }
        return false;
    }

    private static bool IsRcGateOpen()
    {
        if (App.IsDoneRemoteConfig || s_rcGateTimedOut)
            return true;
        // Started at second 12, the gate opens at second 72 at the latest, with the first check
        // after that. From then on it stays open.
        if (Time.Real < s_initializedAt + AWSLogConfig.RC_GATE_TIMEOUT_SECONDS)
            return false;
        s_rcGateTimedOut = true;
        s_log.Warning(
            nameof(Tick),
            $"Remote Config still not done after {AWSLogConfig.RC_GATE_TIMEOUT_SECONDS}s. Opening the gate and sending anyway."
        );
        return true;
    }

    /// <returns>Never that anything may leave.</returns>
    private static bool LogHoldOnce(string reason, string text)
    {
        // Tick comes by every few seconds, so the warning is written only when the reason changes.
        if (LastHoldReason != reason)
            s_log.Warning(nameof(Tick), text);
        LastHoldReason = reason;
        return false;
    }

    // ---- how

    private static IEnumerator Co_SendEvents()
    {
        var log = s_log.GetFuncPrinter(nameof(Co_SendEvents));
        var batches = 0;
        try
        {
            while (s_eventQueue.Count > 0 && Web.IsReachable)
            {
                // A copy, because events may join or leave the queue while the request is under
                // way. A queue of 70 goes out as 30, 30 and 10.
                var batch = s_eventQueue.GetRange(0, Math.Min(AWSLogConfig.MAX_BATCH_SIZE, s_eventQueue.Count));
                log.Log($"Sending batch of {batch.Count} event(s). Queue size: {s_eventQueue.Count}");
                WebAnswer? answer = null;
                yield return Post(batch, came => answer = came);
                batches++;
                if (!HandleAnswer(batch, answer!, log))
                    break;
                yield return null;
            }
            if (batches >= 2)
                log.Log($"Continuous send finished. Batches: {batches}, remaining queue: {s_eventQueue.Count}");
        }
        finally
        {
            // Runs even when an exception ends the loop. Otherwise the flag would stay set and
            // nothing more would be sent in this run.
            s_isSending = false;
        }
    }

    /// <summary>No other host ever gets the key.</summary>
    private static IEnumerator Post(List<PendingEvent> batch, Action<WebAnswer> done)
    {
        var address = GetActiveEndpointUrl();
        // Authority is host and port, so the same host on another port gets no key either. A
        // primary address from the remote settings is held to the same rule.
        var isOwnHost = new Uri(address).Authority == new Uri(s_config!.EndpointUrl).Authority;
        return MakersService.Ask(
            HttpMethod.Post,
            address,
            new StringContent(SerializeBatch(batch), new MediaTypeHeaderValue("application/json")),
            done,
            header: isOwnHost ? ("X-API-Key", s_config.ApiKey) : null,
            longest: AWSLogConfig.REQUEST_TIMEOUT
        );
    }

    /// <returns>Whether the next request may follow at once.</returns>
    private static bool HandleAnswer(List<PendingEvent> batch, WebAnswer answer, FuncLogPrinter log)
    {
        // Only 200 counts as taken. Another success code such as 204 is handled as a failure, and
        // the records stay or go by the rules below.
        if (answer.Code == 200)
        {
            log.Log($"Batch succeeded (HTTP 200). Removing {batch.Count} event(s). Response: {answer.Text}");
            RemoveBatch(batch);
            (s_consecutiveFailures, s_primaryConsecutiveFailures, s_nextSendAllowedTime, s_sentOkThisSession) = (0, 0, 0, true);
            return true;
        }
        // This comes before the check for permanent errors, so a batch the primary refuses is not
        // dropped while a fallback has yet to be tried.
        if (!s_useFallbackEndpoint && ResolveFallbackEndpointUrl() is { } fallback)
            return HandlePrimaryFailure(answer, fallback, log);
        // A batch that is refused for good would stay at the front and block those behind it, so
        // it is dropped and the next may follow at once.
        if (IsPermanentClientError(answer.Code))
        {
            log.Warning($"Permanent client error (HTTP {answer.Code}). Dropping {batch.Count} event(s). Response: {answer.Text}");
            RemoveBatch(batch);
            (s_consecutiveFailures, s_nextSendAllowedTime) = (0, 0);
            return true;
        }
        LastHoldReason = s_useFallbackEndpoint ? "fallback_fail" : "primary_fail";
        var seconds = BackOff();
        log.Warning($"Send failed ({Describe(answer)}). Retry #{s_consecutiveFailures} in {seconds}s. Events preserved.");
        return false;
    }

    private static bool HandlePrimaryFailure(WebAnswer answer, string fallback, FuncLogPrinter log)
    {
        s_primaryConsecutiveFailures++;
        LastHoldReason = "primary_fail";
        var most = s_remote?.FallbackTriggerFailures ?? AWSLogConfig.FALLBACK_TRIGGER_FAILURES;
        // With a limit of three, the first two failures wait 5 and 15 seconds, and the third
        // switches without waiting.
        if (s_primaryConsecutiveFailures < most)
        {
            var seconds = BackOff();
            log.Warning(
                $"Primary endpoint failed ({Describe(answer)}). "
                    + $"Failure {s_primaryConsecutiveFailures}/{most} before fallback. Retry in {seconds}s. Events preserved."
            );
            return false;
        }
        (s_useFallbackEndpoint, s_consecutiveFailures, s_nextSendAllowedTime) = (true, 0, 0);
        log.Warning(
            $"Primary endpoint failed {s_primaryConsecutiveFailures} time(s) in a row ({Describe(answer)}). "
                + $"Switching to fallback endpoint for the rest of this session: {fallback}"
        );
        // The batch is still at the front of the queue, so the loop sends it again, now to the
        // fallback address.
        return true;
    }

    private static float BackOff()
    {
        var steps = AWSLogConfig.BACKOFF_STEPS_SECONDS;
        // The count is read before it goes up, so failures in a row wait 5, 15, 30, 60, 300 and
        // 900 seconds, then 900 each time.
        var seconds = steps[Math.Min(s_consecutiveFailures++, steps.Length - 1)];
        s_nextSendAllowedTime = Time.Real + seconds;
        return seconds;
    }

    /// <summary>Too many requests are a matter of time, and who may not come in lacks the key, which another host never gets.</summary>
    private static bool IsPermanentClientError(int code) => code is >= 400 and < 500 and not (401 or 403 or 429);

    private static string Describe(WebAnswer answer) =>
        $"result: {(answer.IsSuccess ? "success" : "failure")}, HTTP {answer.Code}, error: {answer.Error}";
}
