namespace Tallgrove.Analytics;

/// <summary>Where events begin their way: one sender for each kind of them.</summary>
public sealed class AnalyticsManager
{
    private static AnalyticsManager? s_instance;

    static AnalyticsManager() => Restart.Register(() => s_instance = null);

    public static AnalyticsManager Instance => s_instance ??= new();

    private AnalyticsManager() { }

    private readonly Dictionary<string, Func<string?>> _userProperties = [];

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

    /// <summary>What is told of the player with each event. None takes it away.</summary>
    public void SetUserPropertyFunc(string userPropertyName, Func<string?>? func)
    {
        if (string.IsNullOrEmpty(userPropertyName))
            return;
        if (func is null)
            _userProperties.Remove(userPropertyName);
        else
            _userProperties[userPropertyName] = func;
    }
}
