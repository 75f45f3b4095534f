namespace Tallgrove.Devtools;

/// <summary>Keeps the frame rate measured for as long as the game runs, one window after another.</summary>
public sealed class PerformanceManager
{
    private static PerformanceManager? _instance;

    private readonly FpsMonitor fpsMonitor = new();

    static PerformanceManager() => Restart.Register(static () => _instance = null);

    public static PerformanceManager Instance => _instance ??= new PerformanceManager();

    public void StartMeasurement() => fpsMonitor.StartMeasurement(OnMeasurementComplete, OnLowFpsDetected);

    public void Pause() => fpsMonitor.Pause();

    public void Resume() => fpsMonitor.Resume();

    public void Cleanup()
    {
        fpsMonitor.Dispose();
        _instance = null;
    }

    private void OnMeasurementComplete(float duration, float minFps, float maxFps, float avgFps) => StartMeasurement();

    /// <summary>Nobody has asked for these figures yet.</summary>
    private static void OnLowFpsDetected(float fps) { }
}
