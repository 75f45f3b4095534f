/*
 * Measures frame rates in two ways that don't depend on each other. FrameHelper has a FrameCaller
 * run Measure once a frame, which takes the rate from the real time since the last call, updates
 * the extremes, feeds a ring of recent rates for the average and tells listeners when that has
 * moved. Nothing is measured before Init. PressFrameHelper runs an endless routine instead, which
 * averages over the frames for which the pointer is down.
 */
using System.Collections;
using System.Globalization;

namespace Tallgrove.Core;

/// <summary>Measures how many frames a second the player sees, and tells when their average changes.</summary>
public static class FrameHelper
{
    private const float MOST_AFTER_CLEAR = 300;
    private const float NOTABLE_CHANGE = 1;

    private static FrameCaller? _comp;
    private static IPrinterHandler? _printer;
    /// <summary>
    /// A ring of the latest rates. Its length is the number of frames in the average, and a length
    /// of 0 turns the average off.
    /// </summary>
    private static float[] _avgFpsList = [];
    private static int _avgIndex;
    /// <summary>
    /// The sum of the ring, kept up to date so that no frame has to add it up again.
    /// </summary>
    private static float _sumFps;
    private static double _prevRealtimeSinceStartup;
    private static Action<float>? OnChangeFrameAction;

    public static float FPS { get; private set; }
    public static float MinFPS { get; private set; } = float.MaxValue;
    public static float MaxFPS { get; private set; }
    public static float AvgFPS { get; private set; }

    /// <summary>The average that listeners know.</summary>
    public static float OldAvgFPS { get; private set; }

    /// <summary>Enough frames have been seen for an average.</summary>
    public static bool ValidAvgFPS { get; private set; }
    public static bool Visible { get; set; } = true;

    static FrameHelper() =>
        Restart.Register(() =>
        {
            (_comp, _printer, OnChangeFrameAction) = (null, null, null);
            (_avgFpsList, _avgIndex, _sumFps, _prevRealtimeSinceStartup) = ([], 0, 0, 0);
            (FPS, MinFPS, MaxFPS, AvgFPS, OldAvgFPS, ValidAvgFPS, Visible) = (0, float.MaxValue, 0, 0, 0, false, true);
        });

    /// <summary>The first call counts.</summary>
    /// <param name="avgCount">Over how many frames.</param>
    public static void Init(bool useAvg, int avgCount)
    {
        if (_comp.Exists())
            return;
        _printer = ScreenLogPrinter.Instance.GetPrinterHandler("FPS");
        _avgFpsList = new float[useAvg ? Math.Max(avgCount, 0) : 0];
        // Without this start value the first measurement would reach back to time 0 and leave a
        // far too low MinFPS.
        _prevRealtimeSinceStartup = Time.Real;
        _comp = FrameCaller.Create("[FrameHelper]", Measure);
    }

    /// <summary>
    /// The next rate takes the place of both extremes, except that one above 300 leaves MinFPS at
    /// 300.
    /// </summary>
    public static void Clear() => (FPS, MaxFPS, MinFPS) = (0, 0, MOST_AFTER_CLEAR);

    public static void AddOnChangeFrameListener(Action<float> listener) => OnChangeFrameAction += listener;

    public static void RemoveOnChangeFrameListener(Action<float> listener) => OnChangeFrameAction -= listener;

    public static void RemoveallOnChangeFrameListeners() => OnChangeFrameAction = null;

    private static void Measure()
    {
        var seconds = Time.Real - _prevRealtimeSinceStartup;
        _prevRealtimeSinceStartup = Time.Real;
        // No time has passed, so there is nothing to divide by; the frame is left out.
        if (seconds <= 0)
            return;
        FPS = (float)(1 / seconds);
        (MinFPS, MaxFPS) = (Math.Min(MinFPS, FPS), Math.Max(MaxFPS, FPS));
        if (_avgFpsList.Length > 0)
            Average();
        if (ScreenLogPrinter.Instance.IsShown)
            _printer!.Log = Visible ? Describe() : "";
    }

    private static void Average()
    {
        // Takes the oldest rate out and puts the new one in. With 60, 60, 30 in the ring and the
        // index at 0, a rate of 45 turns the sum from 150 into 135 and the average into 45.
        _sumFps += FPS - _avgFpsList[_avgIndex];
        _avgFpsList[_avgIndex] = FPS;
        AvgFPS = _sumFps / _avgFpsList.Length;
        _avgIndex = (_avgIndex + 1) % _avgFpsList.Length;
        // The index is back at 0 once the ring is full. Until then the unused slots count as 0 and
        // pull the average down, so it isn't valid. The extremes seen so far are dropped here.
        if (_avgIndex == 0 && !ValidAvgFPS)
        {
            Clear();
            (ValidAvgFPS, OldAvgFPS) = (true, AvgFPS);
        }
        // Compares with the average last told, not with that of the previous frame, so a slow
        // drift is noticed too. In the frame that makes the average valid both are equal, and
        // nobody is told.
        if (!ValidAvgFPS || Math.Abs(OldAvgFPS - AvgFPS) < NOTABLE_CHANGE)
            return;
        OldAvgFPS = AvgFPS;
        Guard.TellAll(OnChangeFrameAction, AvgFPS);
    }

    private static string Describe()
    {
        var (name, value) = _avgFpsList.Length > 0 ? ("AVG", AvgFPS) : ("FPS", FPS);
        return string.Create(
            CultureInfo.InvariantCulture,
            $"MIN: {Math.Round(MinFPS, 1)},  MAX: {Math.Round(MaxFPS, 1)},  {name}: {Math.Round(value, 1)}"
        );
    }
}

/// <summary>Shows the average frame rate of the time for which the screen is held.</summary>
public static class PressFrameHelper
{
    private static bool _isInitialized;

    static PressFrameHelper() => Restart.Register(() => _isInitialized = false);

    public static void Init()
    {
        // Stays false when no routine was started, so that a later call tries again.
        if (!_isInitialized)
            _isInitialized = Application.StartRoutine(Co_Measure()) is not null;
    }

    private static IEnumerator Co_Measure()
    {
        var line = ScreenLogPrinter.Instance.GetPrinterHandler("P-FPS");
        while (true)
        {
            var average = 0f;
            for (var count = 1; Input.Pointer.IsDown; count++)
            {
                var sample = Time.UnscaledDelta > 0 ? 1 / Time.UnscaledDelta : 0;
                // A running mean that needs no list: 60 gives 60, and then 30 gives 60 + (30 - 60)
                // / 2 = 45.
                average += (sample - average) / count;
                line.Log = string.Create(CultureInfo.InvariantCulture, $"{Math.Round(average, 1)} ({count})");
                yield return null;
            }
            // Without this the outer loop would never hand back the frame while the pointer is up.
            yield return null;
        }
    }
}
