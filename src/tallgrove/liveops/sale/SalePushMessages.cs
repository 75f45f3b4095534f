namespace Tallgrove.LiveOps;

/// <summary>
/// Tells of a Black Friday while the game is closed: when it begins, on its first days, and before it ends. There are no texts for other
/// sales.
/// </summary>
public sealed class SalePushMessages
{
    private const int DAYS_TOLD = 3;
    private const int LAST_HOURS = 3;
    private const int PROMISED_PERCENT = 500;

    private readonly List<int> _pushMsgUniqueKeySet = [];

    /// <summary>In the place of all that were reserved before.</summary>
    public void Regist(IEnumerable<ILiveOpsEventInfo> sales)
    {
        Cancel();
        var now = DateTimeHelper.UtcNow;
        foreach (var sale in sales.Where(static sale => StaticsSaleEvent.Get(sale.EventID) is { IsBlackFriday: true }))
        {
            foreach (var (type, time) in TimesOf(sale, now))
                if (time > now)
                    _pushMsgUniqueKeySet.Add(LocalPushManager.RegistPushMsg(type, time.ToLocalTime()));
        }
    }

    public void Cancel()
    {
        foreach (var key in _pushMsgUniqueKeySet)
            LocalPushManager.UnregistPushMsg(key);
        _pushMsgUniqueKeySet.Clear();
    }

    private static IEnumerable<(EPushMsgType Type, DateTime Time)> TimesOf(ILiveOpsEventInfo sale, DateTime now)
    {
        if (now < sale.StartDateUTC)
            yield return (EPushMsgType.BlackFridayEvent_Start, sale.StartDateUTC);
        if (!sale.IsIn(now))
            yield break;
        var progress =
            StaticsSaleEvent.Get(sale.EventID)?.MostValue >= PROMISED_PERCENT
                ? EPushMsgType.BlackFridayEvent_Progress
                : EPushMsgType.BlackFridayEvent_ModestProgress;
        for (var day = 1; day < Math.Min((sale.EndDateUTC - sale.StartDateUTC).Days, DAYS_TOLD); day++)
            yield return (progress, sale.StartDateUTC.AddDays(day));
        yield return (EPushMsgType.BlackFridayEvent_EndDay, sale.EndDateUTC.AddDays(-1));
        yield return (EPushMsgType.BlackFridayEvent_EndTime, sale.EndDateUTC.AddHours(-LAST_HOURS));
    }
}
