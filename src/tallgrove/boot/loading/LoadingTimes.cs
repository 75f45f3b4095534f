using System.Diagnostics;
using System.Text;

namespace Tallgrove.Boot;

/// <summary>How long each step of a start takes, in one entry of the log.</summary>
internal sealed class LoadingTimes(string owner)
{
    private readonly StringBuilder _steps = new();
    private readonly (long Time, int Frame) _start = Now;
    private (long Time, int Frame) _last = Now;

    private static (long Time, int Frame) Now => (Stopwatch.GetTimestamp(), Time.Frame);

    /// <summary>This step is over, the next begins.</summary>
    public void Add(string step)
    {
        _steps.Append(Line(step, _last)).Append('\n');
        _last = Now;
    }

    public void Write() => Log.Info(_steps + Line("Total", _start));

    private string Line(string step, (long Time, int Frame) since) =>
        $"[ Loading Time Check : {owner} ] {step}: {(long)Stopwatch.GetElapsedTime(since.Time).TotalMilliseconds}ms, "
        + $"{Time.Frame - since.Frame}f";
}
