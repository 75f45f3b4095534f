/*
 * Keeps the adapter's log in memory and lists what each unit would earn. AddLog writes a line both
 * to the common log and to the static list, GetFilteredLogs reads that list by kind, and the
 * revenue texts are built from the live units at each call. The list and Instance are static and
 * are registered with Restart, so neither carries over.
 */
using System.Globalization;
using AdType = Tallgrove.Ads.AdOptimizerConfig.AdType;

namespace Tallgrove.Ads;

/// <summary>What happened, for the developers' test screen: the newest line first.</summary>
public sealed partial class MediationOptimizerAdapter
{
    /// <summary>R: for a reward, I: between two things.</summary>
    public enum LogType
    {
        /// <summary>
        /// As a filter it lets every line through; as the type of a line it makes the line appear
        /// under every filter.
        /// </summary>
        All = 0,
        R = 1,
        I = 2,
    }

    private readonly record struct LogEntry(LogType Type, string Log);

    private static readonly List<LogEntry> logTextLines = Restart.Emptied(new List<LogEntry>());

    public static MediationOptimizerAdapter? Instance { get; private set; }

    static MediationOptimizerAdapter() => Restart.Register(() => Instance = null);

    internal static LogType LogTypeOf(AdType type) => type == AdType.Rewarded ? LogType.R : LogType.I;

    public static void AddLog(LogType type, string text)
    {
        // Outside development builds the list stays empty, and so does the text from
        // GetFilteredLogs.
        if (!BuildSetting.IS_DEV)
            return;
        var time = Time.LocalNow.ToString("mm:ss", CultureInfo.InvariantCulture);
        Log.Info($"[{time}][{type}]AOA:{text}");
        logTextLines.Insert(0, new LogEntry(type, $"[{time}][{type}]:{text}"));
    }

    public static void LogClear() => logTextLines.Clear();

    public static string GetFilteredLogs(LogType filter) =>
        string.Join(
            '\n',
            logTextLines
                .Where(entry => filter == LogType.All || entry.Type == filter || entry.Type == LogType.All)
                .Select(static entry => entry.Log)
        );

    public string GetInterstitialString() => RevenuesOf(AdType.Interstitial);

    public string GetRewardString() => RevenuesOf(AdType.Rewarded);

    /// <summary>
    /// Before OnReady there are no units, and callers get an empty sequence instead of null.
    /// </summary>
    private IEnumerable<AdOptimizerUnit> Units => _optimizerUnits?.Values.AsEnumerable() ?? [];

    private string RevenuesOf(AdType type) =>
        string.Join(
            '\n',
            Units
                .Where(unit => unit.AdConfig.Type == type)
                .Select(static unit => string.Create(CultureInfo.InvariantCulture, $"{unit.AdConfig.UnitId}: {unit.Revenue}"))
        );

    private void LogRevenues()
    {
        foreach (var unit in Units)
            AddLog(
                LogTypeOf(unit.AdConfig.Type),
                string.Create(
                    CultureInfo.InvariantCulture,
                    $"Highest {unit.AdConfig.Type} Revenue Ad, {unit.AdConfig.UnitId}, {unit.Revenue}"
                )
            );
    }
}
