namespace Tallgrove.Analytics;

public sealed class VerboseEventSender
{
    /// <param name="stringParamList">Any of the lists may be missing. All may be filled again at once.</param>
    public void Send(
        string eventName,
        AnalyticsStringParamList? stringParamList,
        AnalyticsLongParamList? longParamList,
        AnalyticsDoubleParamList? doubleParamList
    )
    {
        if (AnalyticsConfig.IsEnabled(EAnalyticsType.verbose, eventName))
            EventTargets.Send(EEventTarget.Reports, eventName, new(stringParamList, longParamList, doubleParamList));
    }
}

public sealed class MeaningfulEventSender
{
    /// <summary>The makers' log has it already, from the start of the run.</summary>
    internal const string APP_OPEN = "app_open";

    /// <inheritdoc cref="VerboseEventSender.Send"/>
    public void Send(
        string eventName,
        AnalyticsStringParamList? stringParamList,
        AnalyticsLongParamList? longParamList,
        AnalyticsDoubleParamList? doubleParamList
    )
    {
        if (AnalyticsConfig.IsEnabled(EAnalyticsType.meaningful, eventName))
            EventTargets.Send(
                eventName == APP_OPEN ? EEventTarget.Reports : EEventTarget.All,
                eventName,
                new(stringParamList, longParamList, doubleParamList)
            );
    }
}

/// <summary>How far new players come. Each step goes out once on this device.</summary>
public sealed class FunnelEventSender
{
    public void Send(string category, string action, string eventLog)
    {
        var key = $"{category}:{action}:{eventLog}";
        if (Preferences.Has(key))
            return;
        EventTargets.Send(EEventTarget.Reports, $"{category}_{eventLog}_{action}", default);
        Preferences.Set(key, 1);
    }
}

public sealed class StageEventSender
{
    private const int CHAPTER = 1000;

    private readonly AnalyticsLongParamList _values = new();

    public void Start(int chapter, int stage) => Start(chapter * CHAPTER + stage);

    public void End(int chapter, int stage, bool isSuccess, int score) => End(chapter * CHAPTER + stage, isSuccess, score);

    public void Start(int stage)
    {
        _values.Clear();
        _values.Add("stage", stage);
        AttributionHelper.StageStart(stage);
        EventTargets.Send(EEventTarget.All, "level_start", new(null, _values));
    }

    public void End(int stage, bool isSuccess, int score)
    {
        _values.Clear();
        _values.Add("stage", stage);
        _values.Add("is_success", isSuccess ? 1 : 0);
        _values.Add("score", score);
        if (isSuccess)
            AttributionHelper.StageEnd(stage);
        EventTargets.Send(EEventTarget.All, "level_end", new(null, _values));
    }
}

/// <summary>The player's own levels, for those who advertise the game.</summary>
public sealed class UserLevelEventSender
{
    public void Start(int level) => AttributionHelper.UserLevelStart(level);

    public void End(int level, bool isSuccess, int score)
    {
        if (isSuccess)
            AttributionHelper.UserLevelEnd(level);
    }
}

/// <summary>Other steps for those who advertise the game. Each name goes out once on this device.</summary>
public sealed class CustomEventSender
{
    public void Send(string eventName, IReadOnlyDictionary<string, string>? extraParams = null) =>
        AttributionHelper.TrackEvent(eventName, allowDuplicate: false, extraParams);
}
