namespace Tallgrove.LiveOps;

/// <summary>An event that has nothing to say. Those that have override it.</summary>
/// <param name="slotPrefix">Of its remote keys: "SE" reads AB_SE1_ID and its like.</param>
public abstract class LiveOpsEvent(string slotPrefix, int priority) : ILiveOpsEvent
{
    private const int DAYS_IN_WEEK = 7;

    /// <summary>The slots that can be read, the first before the second.</summary>
    protected IReadOnlyList<LiveOpsEventRemoteConfig> RemoteConfigs { get; private set; } = [];

    public string SlotPrefix => slotPrefix;
    public int Priority => priority;

    /// <summary>As its calendar says.</summary>
    public virtual bool IsRunning => RemoteConfigs.Any(static config => config.IsEnable && config.IsIn(DateTimeHelper.UtcNow));
    public virtual bool CanEndEvent => false;

    public virtual void Init() => LoadRemoteConfigs();

    public virtual void Release() { }

    public virtual void StartEvent(Action doneCallback) => Answer(OnStart, doneCallback);

    public virtual void EndEvent(Action doneCallback) => Answer(OnEnd, doneCallback);

    public virtual void ShowViewsIfNeeded(Action doneCallback) => Answer(OnShowViews, doneCallback);

    public virtual void LoadEventBehaviourHandler(Action<ILiveOpsEventBehaviourHandler?> doneCallback) => doneCallback(null);

    public virtual IEnumerable<IEventShopProductInfo>? GetShopProductInfos() => null;

    public virtual IEnumerable<(EAbilityType Type, float Value)>? Calc_ObtainedTotalAbilities() => null;

    public virtual float Calc_ObtainedStat(EStatType statType) => 0;

    /// <summary>As the page of the player's figures lists it, so that nothing that counts stays off it.</summary>
    public virtual PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) =>
        new(statType, LocaleKey.PLAYER_STAT_TYPE_EVENT, EValueUnit.Percent, Calc_ObtainedStat(statType));

    public virtual void UpdateEvent() { }

    public virtual void ClearEvent() { }

    public virtual int GetCurrentEventWeek() => 0;

    public virtual void UpdateAccountData() { }

    /// <summary>For what is done at once. Who must wait overrides the operation itself.</summary>
    protected virtual void OnStart() { }

    protected virtual void OnEnd() { }

    protected virtual void OnShowViews() { }

    protected void LoadRemoteConfigs() => RemoteConfigs = LiveOpsEventRemoteConfig.LoadSlots(slotPrefix);

    /// <summary>Names a run for good: the same event on the same day of the year is the same run.</summary>
    public static long GenerateUID(int eventID, DateTime startDateUTC) =>
        (long)eventID << 32 | (uint)(startDateUTC.Year * 365 + startDateUTC.DayOfYear);

    /// <summary>Nothing is sold in the last minutes, so that nobody pays for what is gone.</summary>
    public static DateTime GetLastPurchase(DateTime startDateUTC, DateTime endDateUTC) =>
        endDateUTC.AddMinutes(
            -Math.Max(0, Math.Min(RemoteConfig.AB_LPRD_CT.RemoteConfigToInt(), (endDateUTC - startDateUTC).TotalMinutes))
        );

    protected static int WeeksSince(DateTime startDateUTC) => (DateTimeHelper.UtcNow.Date - startDateUTC.Date).Days / DAYS_IN_WEEK;

    private static void Answer(Action step, Action doneCallback)
    {
        try
        {
            step();
        }
        finally
        {
            doneCallback();
        }
    }
}
