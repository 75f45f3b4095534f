/*
 * Samples each unpaused frame in a coroutine, and once 100 seconds of unpaused time have gathered,
 * reports the window's figures and ends. StartMeasurement begins a fresh window and drops one in
 * progress; the owner can start the next from the completion callback. Pause and Resume take time
 * out of the window, and the paused state carries over from one window to the next.
 */
using System.Collections;

namespace Tallgrove.Devtools;

/// <summary>Measures the frame rate over windows of unpaused time.</summary>
public sealed class FpsMonitor : IDisposable
{
    private const float measurementDuration = 100;
    private const int targetFps = 20;

    /// <summary>Length of the window, least, most and average rate.</summary>
    private Action<float, float, float, float>? OnMeasurementComplete;
    private Action<float>? OnLowFpsEvent;

    private Routine? currentCoroutine;
    private int totalFrameCount;
    private float minFps = float.MaxValue;
    private float maxFps = float.MinValue;
    private double startTime;
    private double totalTime;
    private double pauseStartTime;
    private double totalPauseDuration;
    private bool isPaused;
    private bool isLowFpsTriggered;

    /// <param name="onLowFpsEvent">Once for each dip.</param>
    public void StartMeasurement(Action<float, float, float, float>? onComplete, Action<float>? onLowFpsEvent)
    {
        StopMeasurement();
        (OnMeasurementComplete, OnLowFpsEvent) = (onComplete, onLowFpsEvent);
        startTime = Time.UnscaledNow;
        if (isPaused)
            pauseStartTime = startTime; // what went before belongs to no window
        currentCoroutine = App.Coroutine(Co_Measure());
    }

    public void StopMeasurement()
    {
        App.ReleaseCoroutine(ref currentCoroutine);
        (totalFrameCount, totalTime, totalPauseDuration, minFps, maxFps) = (0, 0, 0, float.MaxValue, float.MinValue);
    }

    public void Pause()
    {
        if (!isPaused)
            (isPaused, pauseStartTime) = (true, Time.UnscaledNow);
    }

    public void Resume()
    {
        if (!isPaused)
            return;
        isPaused = false;
        totalPauseDuration += Time.UnscaledNow - pauseStartTime;
    }

    public void Dispose() => StopMeasurement();

    private IEnumerator Co_Measure()
    {
        yield return null; // the frame in which it begins is not all its own
        while (true)
        {
            // A delta of zero would give an infinite rate and spoil maxFps.
            if (!isPaused && Time.UnscaledDelta > 0 && Measure(1 / Time.UnscaledDelta))
                break;
            yield return null;
        }
        // Cleared first, because the callback may call StartMeasurement, whose StopMeasurement
        // would otherwise release the coroutine that is still running here.
        currentCoroutine = null;
        OnMeasurementComplete?.Invoke(measurementDuration, minFps, maxFps, (float)(totalFrameCount / totalTime));
    }

    /// <returns>Whether the window is over.</returns>
    private bool Measure(float fps)
    {
        (minFps, maxFps) = (Math.Min(minFps, fps), Math.Max(maxFps, fps));
        totalFrameCount++;
        // Begun at 1000 and paused from 1030 to 1050, the window is 100 long at 1120.
        totalTime = Time.UnscaledNow - startTime - totalPauseDuration;
        var isLow = fps < targetFps;
        // Rates of 25, 18, 15, 22 and 19 report only 18 and 19. The flag outlives StopMeasurement,
        // so a dip that spans two windows is told once.
        if (isLow && !isLowFpsTriggered)
            OnLowFpsEvent?.Invoke(fps);
        isLowFpsTriggered = isLow;
        return totalTime >= measurementDuration;
    }
}
