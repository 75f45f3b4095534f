namespace Tallgrove.Analytics;

/// <summary>Where events begin their way: one sender for each kind of them.</summary>
public sealed class AnalyticsManager
{
    private const string KEY_FIRST_VERSION = "C_V";

    private static readonly LogClassPrinter s_log = new(nameof(AnalyticsManager), "#5588ff");
    private static AnalyticsManager? s_instance;

    static AnalyticsManager() => Restart.Register(() => s_instance = null);

    public static AnalyticsManager Instance => s_instance ??= new();

    private AnalyticsManager() { }

    /// <summary>Details for those who study how the game is played.</summary>
    public VerboseEventSender VerboseEvent { get; } = new();

    /// <summary>What the makers' own log gets, too.</summary>
    public MeaningfulEventSender MeaningfulEvent { get; } = new();
    public FunnelEventSender FunnelEvent { get; } = new();
    public StageEventSender StageEvent { get; } = new();
    public UserLevelEventSender UserLevelEvent { get; } = new();
    public CustomEventSender CustomEvent { get; } = new();
    public AdEventSender AdEvent { get; } = new();
    public PaymentEventSender PaymentEvent { get; } = new();

    public bool IsInited { get; private set; }
    public bool IsOnABTest => ABTestConfig.Length > 0;

    /// <summary>Which test the player is part of, and which side of it.</summary>
    public string ABTestConfig { get; private set; } = "";
    public string TestGroup { get; private set; } = "";

    /// <summary>Texts by name. One that is empty is not told.</summary>
    internal OrderedDictionary<string, Func<string?>> UserPropertyFuncs { get; } = [];
    internal OrderedDictionary<string, Func<string?>> ReportParamFuncs { get; } = [];

    /// <summary>Once the tables are there. The game has been opened.</summary>
    public void Init()
    {
        if (IsInited)
            return;
        IsInited = true;
        AWSLogEventSender.Initialize();
        EventTargets.Send(EEventTarget.EventLog, MeaningfulEventSender.APP_OPEN, default);
        AttributionHelper.AppFirstOpen();
        if (!Preferences.Has(KEY_FIRST_VERSION))
            Preferences.Set(KEY_FIRST_VERSION, Application.Version);
        Phone.Reports.SetProperty("cohort_version", Preferences.GetText(KEY_FIRST_VERSION) == Application.Version ? "NEW" : "OLD");
        UserProperties.Tell();
    }

    public void SetABStatus(string abTestKey, string abTestValue)
    {
        ABTestConfig = $"{abTestKey}_{abTestValue}";
        SetReportParamFunc("ab_status", static () => "on");
        SetReportParamFunc("ab_config", () => ABTestConfig);
    }

    public void SetTestGroup(string? testGroup)
    {
        TestGroup = testGroup ?? "";
        SetReportParamFunc("testGroup", () => TestGroup);
    }

    /// <summary>What is told of the player with each event of the makers' log. None takes it away.</summary>
    public void SetUserPropertyFunc(string userPropertyName, Func<string?>? func) => Set(UserPropertyFuncs, userPropertyName, func);

    /// <summary>What is added to each event that the phone's service counts. None takes it away.</summary>
    public void SetReportParamFunc(string paramName, Func<string?>? func) => Set(ReportParamFuncs, paramName, func);

    /// <param name="enabled">Whether events of such videos are told, whatever the table says. None: the table decides again.</param>
    public void SetRVPlacementOverride(string placement, bool? enabled)
    {
        if (string.IsNullOrEmpty(placement))
            s_log.Log(nameof(SetRVPlacementOverride), "placement is null or empty");
        else
            RVPlacementFilter.SetOverride(placement, enabled);
    }

    private static void Set(OrderedDictionary<string, Func<string?>> funcs, string name, Func<string?>? func)
    {
        if (string.IsNullOrEmpty(name))
            return;
        if (func is null)
            funcs.Remove(name);
        else
            funcs[name] = func;
    }
}
