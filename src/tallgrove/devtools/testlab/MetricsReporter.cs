/*
 * Passes a TestMetrics record on as JSON, either posted to the metrics address or written to
 * testlab.json in the data folder. SendMetricsToServer is a coroutine and must be run as one;
 * SaveTestLabOutput does its work at once. An unsuccessful post or a failed write ends in log
 * warnings, and the caller gets no result.
 */
using System.Collections;
using System.Text.Json;

namespace Tallgrove.Devtools;

/// <summary>Hands reports of a measuring run on.</summary>
public sealed class MetricsReporter : BehaviourBase
{
    private const string OUTPUT_FILE = "testlab.json";

    /// <summary>
    /// The serializer leaves public fields out unless IncludeFields is set.
    /// </summary>
    private static readonly JsonSerializerOptions s_compact = new() { IncludeFields = true };
    /// <summary>
    /// Copies s_compact, so it must stay below it: static fields are initialised in the order they
    /// are written.
    /// </summary>
    private static readonly JsonSerializerOptions s_indented = new(s_compact) { WriteIndented = true };

    /// <summary>Ends with the answer, and tries only once.</summary>
    public IEnumerator SendMetricsToServer(TestMetrics metrics)
    {
        Log.Info($"[MetricsReporter] Sending metrics to server: index {metrics.index}");
        WebAnswer answer = null!;
        // An iterator cannot return a value to its caller, so the answer comes through the
        // callback, which must have run before the lines below read it.
        yield return MakersService.Ask(
            HttpMethod.Post,
            BuildSetting.TESTLAB_METRICS_URL,
            MakersService.Json(JsonSerializer.Serialize(metrics, s_compact)),
            came => answer = came
        );
        if (answer.IsSuccess)
        {
            Log.Info("[MetricsReporter] Successfully sent performance data to server.");
            Log.Info($"[MetricsReporter] Server Response: {answer.Text}");
            yield break;
        }
        Log.Warning($"[MetricsReporter] Failed to send metrics to server: {answer.Error}");
        Log.Warning($"[MetricsReporter] Response Code: {answer.Code}");
        Log.Warning($"[MetricsReporter] Response Text: {answer.Text}");
    }

    /// <param name="outPath">Only says whether a file is wanted: it lies in the data folder.</param>
    public void SaveTestLabOutput(string outPath, TestMetrics metrics)
    {
        if (outPath.Length == 0)
        {
            Log.Info("[MetricsReporter] No output path provided; skipping write");
            return;
        }
        try
        {
            Files.WriteWhole(Path.Combine(Files.DataFolder, OUTPUT_FILE), JsonSerializer.Serialize(metrics, s_indented));
            Log.Info($"[MetricsReporter] TestLab output write success: {true}");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[MetricsReporter] Failed writing metrics: {error.Message}");
        }
    }
}
