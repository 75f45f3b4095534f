using System.Globalization;
using System.Runtime.InteropServices;

namespace Tallgrove.Bench;

/// <summary>One line of the table. A missed bound is told and fails nothing: machines are noisy.</summary>
internal sealed record Figure(string Name, double Value, string Unit, double Bound, bool IsAtLeast = false)
{
    private bool IsKept => IsAtLeast ? Value >= Bound : Value <= Bound;

    public override string ToString() =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"| {Name, -62} | {Value, 9:0.##} {Unit, -7} | {(IsAtLeast ? "at least" : "at most"), -8} {Bound, 6:0.##} | "
                + $"{(IsKept ? "" : "MISSED"), -6} |"
        );
}

internal static partial class Measure
{
    /// <summary>Processor time of this thread in milliseconds, which a busy machine hardly changes. The least of some rounds.</summary>
    public static double Thread(int frames, Action frame, int rounds = 5)
    {
        var best = double.MaxValue;
        for (var round = 0; round < rounds; round++)
        {
            var before = ThreadTime();
            for (var i = 0; i < frames; i++)
                frame();
            best = Math.Min(best, (ThreadTime() - before) / frames);
        }
        return best;
    }

    /// <summary>The longest frame while something opens, with the press that opens it.</summary>
    public static double Opening(Window window, Action open)
    {
        const int Frames = 60;
        void Press()
        {
            open();
            window.Frame();
        }
        var longest = Thread(1, Press, rounds: 1);
        for (var i = 0; i < Frames || window.IsWaiting; i++)
            longest = Math.Max(longest, Thread(1, window.Frame, rounds: 1));
        return longest;
    }

    /// <summary>Of the whole process, which also draws on the processor where there is no graphics card.</summary>
    public static double Processor(int frames, Action frame)
    {
        var before = Environment.CpuUsage.TotalTime;
        for (var i = 0; i < frames; i++)
            frame();
        return (Environment.CpuUsage.TotalTime - before).TotalMilliseconds / frames;
    }

    /// <summary>By this thread. The least of some rounds.</summary>
    public static long Allocated(int frames, Action frame, int rounds = 10)
    {
        var least = long.MaxValue;
        for (var round = 0; round < rounds; round++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < frames; i++)
                frame();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return least;
    }

    public static double Clock(int frames, Action frame)
    {
        var watch = System.Diagnostics.Stopwatch.StartNew();
        for (var i = 0; i < frames; i++)
            frame();
        return watch.Elapsed.TotalMilliseconds / frames;
    }

    /// <summary>What the process holds, in megabytes: without what the C library has back and keeps for later.</summary>
    public static double Held()
    {
        if (OperatingSystem.IsLinux())
            _ = Trim(0);
        return Environment.WorkingSet / 1e6;
    }

    /// <summary>What this thread has worked so far.</summary>
    public static double ThreadTime()
    {
        const int OfThisThread = 3;
        return OperatingSystem.IsLinux() && GetTime(OfThisThread, out var time) == 0
            ? time.Seconds * 1e3 + time.Nanoseconds / 1e6
            : System.Diagnostics.Stopwatch.GetTimestamp() * 1000.0 / System.Diagnostics.Stopwatch.Frequency;
    }

    private record struct ClockTime(nint Seconds, nint Nanoseconds);

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int GetTime(int clock, out ClockTime time);

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nint kept);
}
