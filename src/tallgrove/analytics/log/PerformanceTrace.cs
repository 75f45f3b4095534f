/*
 * Measures named stretches of time: StartTrace notes the moment under a name, PutAttribute adds
 * details while it runs, and StopTrace sends the seconds to the Reports target. A name without a
 * running trace only causes a warning.
 */
namespace Tallgrove.Analytics;

/// <summary>How long something takes on the players' devices, such as loading an advert.</summary>
public static class PerformanceTrace
{
    private sealed record Trace(double Start, AnalyticsStringParamList Attributes);

    private static readonly Dictionary<string, Trace> s_running = Restart.Emptied(new Dictionary<string, Trace>());

    /// <summary>Once more: it begins anew.</summary>
    public static void StartTrace(string name) => s_running[name] = new(Time.Real, new());

    /// <summary>
    /// The list keeps the first value of an attribute; a second one under the same name is ignored.
    /// </summary>
    public static void PutAttribute(string name, string attribute, string value) => Find(name)?.Attributes.Add(attribute, value);

    public static void StopTrace(string name)
    {
        if (Find(name) is not { } trace)
            return;
        // Each start is reported at most once: a second stop finds nothing.
        s_running.Remove(name);
        var seconds = new AnalyticsDoubleParamList();
        // To the millisecond: 1.23456 becomes 1.235.
        seconds.Add("seconds", Math.Round(Time.Real - trace.Start, 3));
        EventTargets.Send(EEventTarget.Reports, name, new(trace.Attributes, null, seconds));
    }

    private static Trace? Find(string name)
    {
        var trace = s_running.GetValueOrDefault(name);
        if (trace is null)
            Log.Warning($"Trace '{name}' does not exist.");
        return trace;
    }
}
