using System.Globalization;

namespace Tallgrove.Devtools;

/// <summary>One report of a measuring run, by the names that its receiver knows.</summary>
public sealed class TestMetrics
{
    /// <summary>How many frame rates earlier reports of this run have carried.</summary>
    public int index;
    public bool Completed;
    public string PackageName = "";
    public string GameVersion = "";
    public string DeviceId = "";
    public string DeviceModel = "";
    public string DeviceName = "";
    public string OperatingSystem = "";
    public string SystemMemorySize = "";
    public string ProcessorType = "";
    public float AvgFps;
    public int DroppedFrames;
    public float DurationSeconds;
    public float SinceStartup;

    /// <summary>Series are numbers with commas between them; memory is in megabytes.</summary>
    public string AvgAllocated = "";
    public string GraphFps = "";
    public string GraphAllocatedDevice = "";
    public string GraphAllocatedEngine = "";
    public string GraphAllocatedNative = "";
    public string UserLevel = "";
    public string UserStage = "";

    internal static string Sanitise(string text) => string.Concat(text.Select(static letter => ". #$[]/".Contains(letter) ? '_' : letter));

    internal static string Join(List<int> series) => string.Join(',', series);

    internal static string MeanOf(List<int> engine, List<int> native) =>
        string.Create(CultureInfo.InvariantCulture, $"{engine.DefaultIfEmpty().Average() + native.DefaultIfEmpty().Average():F2} MB");
}
