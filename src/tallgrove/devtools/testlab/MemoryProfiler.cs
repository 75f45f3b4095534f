/*
 * Reads three separate figures for the running process: resident memory from the Linux status
 * file, private memory from the process information and the managed heap from the garbage
 * collector. They overlap, so they must not be added up. A resident figure of 0 can also mean that
 * the file was missing, unreadable or without a VmRSS line.
 */
using System.Diagnostics;
using System.Globalization;

namespace Tallgrove.Devtools;

/// <summary>How much memory the game holds, in megabytes.</summary>
public static class MemoryProfiler
{
    private const string STATUS_FILE = "/proc/self/status";

    public static (int Resident, int Native, int Engine) GetCurrentMemoryUsage() =>
        (ReadRssMemory(), ReadNativeHeapAllocatedSize(), ReadEngineMemory());

    public static int ReadRssMemory()
    {
        if (!File.Exists(STATUS_FILE))
        {
            Log.Warning($"[MemoryProfiler] File not found: {STATUS_FILE}");
            return 0;
        }
        try
        {
            return ParseResident(File.ReadAllLines(STATUS_FILE));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or FormatException or OverflowException)
        {
            Log.Warning($"[MemoryProfiler] Error reading {STATUS_FILE}: {error.Message}");
            return 0;
        }
    }

    internal static int ParseResident(IEnumerable<string> lines)
    {
        // The file gives kilobytes: "VmRSS:  204800 kB" yields 204800 and, divided by 1024, 200;
        // any remainder is dropped.
        var line = lines.FirstOrDefault(static line => line.Split(':')[0].Trim() == "VmRSS");
        return line is null
            ? 0
            : int.Parse(line.Split(':', 2)[1].Split([' ', '\t'], StringSplitOptions.RemoveEmptyEntries)[0], CultureInfo.InvariantCulture)
                / 1024;
    }

    /// <summary>All that belongs to this program alone.</summary>
    public static int ReadNativeHeapAllocatedSize()
    {
        using var process = Process.GetCurrentProcess();
        return (int)(process.PrivateMemorySize64 >> 20);
    }

    /// <summary>
    /// No collection is forced, so objects no longer in use may still be counted.
    /// </summary>
    public static int ReadEngineMemory() => (int)Math.Round(GC.GetTotalMemory(forceFullCollection: false) / (double)(1 << 20));
}
