namespace Tallgrove.Analytics;

[Flags]
public enum EEventTarget
{
    None = 0,

    /// <summary>The phone's service that counts events.</summary>
    Reports = 1,

    /// <summary>The makers' own log.</summary>
    EventLog = 2,

    /// <summary>What the phone's service knows of the player is brought up to date before the event.</summary>
    Player = 4,
    All = -1,
}

internal static class EventTargets
{
    private static readonly (EEventTarget Target, Action<string, AnalyticsParamSet> Send)[] s_all =
    [
        (EEventTarget.Player, static (_, _) => UserProperties.Tell()),
        (EEventTarget.Reports, Report),
        (EEventTarget.EventLog, static (name, values) => AWSLogEventSender.SendEvent(name, values, UserProperties.Current)),
    ];

    private static readonly HashSet<EEventTarget> s_failed = Restart.Emptied(new HashSet<EEventTarget>());
    private static readonly AnalyticsStringParamList s_strings = new();

    /// <summary>What fails here is logged once, and breaks neither the feature that has something to tell nor the other target.</summary>
    public static void Send(EEventTarget targets, string name, AnalyticsParamSet values)
    {
        UserProperties.Forget();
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

    private static void Report(string name, AnalyticsParamSet values)
    {
        if (AnalyticsManager.Instance.ReportParamFuncs is { Count: > 0 } more)
        {
            s_strings.Clear();
            foreach (var (key, get) in more)
                if (UserProperties.TryGet(key, get) is { Length: > 0 } value)
                    s_strings.Add(key, value);
            s_strings.EndCommon();
            s_strings.AddRange(values.Strings);
            values = values with { Strings = s_strings };
        }
        Phone.Reports.Send(name, values);
    }
}
