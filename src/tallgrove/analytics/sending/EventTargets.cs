namespace Tallgrove.Analytics;

[Flags]
public enum EEventTarget
{
    None = 0,

    /// <summary>The phone's service that counts events.</summary>
    Reports = 1,

    /// <summary>The makers' own log.</summary>
    EventLog = 2,
    All = -1,
}

internal static class EventTargets
{
    private static readonly (EEventTarget Target, Action<string, AnalyticsParamSet> Send)[] s_all =
    [
        (EEventTarget.Reports, static (name, values) => Phone.Reports.Send(name, values)),
    ];

    private static readonly HashSet<EEventTarget> s_failed = Restart.Emptied(new HashSet<EEventTarget>());

    /// <summary>What fails here is logged once, and breaks neither the feature that has something to tell nor the other targets.</summary>
    public static void Send(EEventTarget targets, string name, AnalyticsParamSet values)
    {
        foreach (var (target, send) in s_all)
            if ((targets & target) != 0)
                try
                {
                    send(name, values);
                }
                catch (Exception error)
                {
                    if (s_failed.Add(target))
                        Log.Error($"Events do not reach {target}, {name} for one", error);
                }
    }
}
