using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;

namespace Tallgrove.Developer;

/// <summary>A time in which the picture was slow.</summary>
/// <param name="Timestamp">Seconds after the session's start.</param>
/// <param name="Fps">The rate with which it began.</param>
/// <param name="PreviousFps">The last rate before it was over.</param>
public sealed record FpsDropEvent(float Timestamp, float Fps, float Duration, float PreviousFps, float DropAmount);

/// <summary>The frame rates of one measurement, a sample a second.</summary>
public sealed class PerformanceSession
{
    private const float _lowFpsThreshold = 50;
    private const float _suddenDropThreshold1 = 15;
    private const float _suddenDropThreshold2 = 30;
    private const float LEAST_LOW_SECONDS = 0.5f;
    private const int LEAST_BANNER_INTERVAL = 10;

    private float _lowFpsStartTime = -1;
    private float _lowFpsStartValue;
    private float _previousFps;

    public string SessionId { get; }
    public DateTime StartTime { get; } = Time.LocalNow;
    public float Duration { get; private set; }
    public string DeviceModel { get; } = Device.Figures.Model;
    public string OperatingSystem { get; } = RuntimeInformation.OSDescription;
    public string AppVersion { get; } = Application.Version;
    public float MinFps { get; private set; } = float.MaxValue;
    public float MaxFps { get; private set; } = float.MinValue;
    public float AvgFps { get; private set; }
    public float CurrentFps { get; private set; }
    public List<float> FpsSamples { get; } = [];
    public List<FpsDropEvent> LowFpsEvents { get; } = [];
    public int Level1DropCount { get; private set; }
    public int Level2DropCount { get; private set; }

    public PerformanceSession() => SessionId = StartTime.ToString("yyyyMMdd_HHmmss", CultureInfo.InvariantCulture);

    public void UpdateDuration(float duration) => Duration = duration;

    public void UpdateFps(float fps, float elapsedTime)
    {
        (CurrentFps, MinFps, MaxFps) = (fps, Math.Min(MinFps, fps), Math.Max(MaxFps, fps));
        AvgFps = (float)((AvgFps * (double)FpsSamples.Count + fps) / (FpsSamples.Count + 1));
        FpsSamples.Add(fps);
        CheckSuddenDrop(fps);
        CheckLowPeriod(fps, elapsedTime);
        _previousFps = fps;
    }

    public void CheckSuddenDrop(float currentFps)
    {
        if (_previousFps <= 0)
            return;
        var drop = _previousFps - currentFps;
        Level1DropCount += drop >= _suddenDropThreshold1 ? 1 : 0;
        Level2DropCount += drop >= _suddenDropThreshold2 ? 1 : 0;
    }

    private void CheckLowPeriod(float fps, float elapsedTime)
    {
        var isOpen = _lowFpsStartTime >= 0;
        if (fps < _lowFpsThreshold)
        {
            if (!isOpen)
                (_lowFpsStartTime, _lowFpsStartValue) = (elapsedTime, fps);
            return;
        }
        if (!isOpen)
            return;
        var duration = elapsedTime - _lowFpsStartTime;
        var drop = _previousFps > 0 ? _previousFps - _lowFpsStartValue : 0;
        if (duration > LEAST_LOW_SECONDS)
            LowFpsEvents.Add(new FpsDropEvent(_lowFpsStartTime, _lowFpsStartValue, duration, _previousFps, drop));
        _lowFpsStartTime = -1;
    }

    public string GenerateReport()
    {
        const string line = "===========================";
        var report = new StringBuilder();
        void Add(FormattableString text) => report.Append(text.ToString(CultureInfo.InvariantCulture)).Append('\n');

        Add($"[Performance Report]");
        Add($"{line}");
        Add($"Date: {StartTime:yyyy-MM-dd HH:mm:ss}");
        Add($"Duration: {(int)Duration / 60:D2}m {(int)Duration % 60:D2}s");
        Add($"App Version: {AppVersion}");
        Add($"");
        Add($"Device Info");
        Add($"- Model: {DeviceModel}");
        Add($"- OS: {OperatingSystem}");
        Add($"");
        Add($"FPS Statistics");
        Add($"- Current: {CurrentFps:F1} fps");
        Add($"- Min: {(FpsSamples.Count > 0 ? MinFps : 0):F1} fps");
        Add($"- Max: {(FpsSamples.Count > 0 ? MaxFps : 0):F1} fps");
        Add($"- Avg: {AvgFps:F1} fps");
        Add($"- Sudden Drops1: {Level1DropCount} times");
        Add($"- Sudden Drops2: {Level2DropCount} times");
        Add($"");
        Add($"Tier Info");
        Add($"- eCPM Tier: {DeviceTierConfig.CurrentEcpmTier}");
        Add($"- Device Tier: {DeviceTierConfig.CurrentDeviceTier}");
        Add(
            $"- Banner Interval: {(DeviceTierConfig.BannerInterval < LEAST_BANNER_INTERVAL ? "N/A" : $"{DeviceTierConfig.BannerInterval}s")}"
        );
        Add($"- Device Score: {DeviceTierConfig.DeviceTierReport}");
        if (LowFpsEvents.Count > 0)
        {
            Add($"");
            Add($"Low FPS Events ({LowFpsEvents.Count})");
            foreach (var low in LowFpsEvents)
                Add($"- [{(int)low.Timestamp / 60:D2}:{(int)low.Timestamp % 60:D2}] FPS {low.Fps:F1} (duration {low.Duration:F1}s)");
        }
        Add($"{line}");
        return report.ToString();
    }
}
