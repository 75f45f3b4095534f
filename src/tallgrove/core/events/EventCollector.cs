/*
 * Counts game events by type and parameter, has the counts saved after a delay and tells the
 * listeners of that type. CountOnce goes through AddEventCount, which updates the save data,
 * reserves a save and then hands out an EventInfo with the new total. The save data arrives in
 * OnPreInit and goes in OnRelease or on a restart; outside that span additions are dropped and
 * counts read as 0. Listeners sit in a static set of their own and don't depend on it.
 */
namespace Tallgrove.Core;

/// <summary>What just happened.</summary>
public interface IEventInfo
{
    EGlobalEventType GlobalEventType { get; }
    int EventParam { get; }
    int LastIncreasedCount { get; }

    /// <summary>Over all parameters of the type.</summary>
    int AccumulatedCount { get; }
}

/// <summary>
/// With 5 counted before, an addition of 2 gives a LastIncreasedCount of 2 and an AccumulatedCount
/// of 7.
/// </summary>
public sealed record EventInfo(EGlobalEventType GlobalEventType, int EventParam, int LastIncreasedCount, int AccumulatedCount) : IEventInfo;

/// <summary>Counts what happens in the game, and tells who listens.</summary>
public sealed class EventCollector : ManagerBase<EventCollector>
{
    private const float NEXT_SAVE_RESERVATION_TIME_SHORT_TERM = 0.3f;
    private const float NEXT_SAVE_RESERVATION_TIME_LONG_TERM = 3;

    private static readonly Dictionary<EGlobalEventType, Action<IEventInfo>> _listenerSet = Restart.Emptied(
        new Dictionary<EGlobalEventType, Action<IEventInfo>>()
    );
    private static EventCollectorSaveData? _saveData;

    static EventCollector() => Restart.Register(() => _saveData = null);

    /// <summary>
    /// Must come before the first count, since AddEventCount neither counts nor tells anyone while
    /// _saveData is null.
    /// </summary>
    protected override bool OnPreInit()
    {
        _saveData = SaveDataManager.GetData<EventCollectorSaveData>();
        return true;
    }

    /// <summary>
    /// Listeners that are still wanted after a release have to register again.
    /// </summary>
    protected override void OnRelease()
    {
        _listenerSet.Clear();
        _saveData = null;
    }

    /// <summary>However often it is told.</summary>
    public static void CountOnce(EGlobalEventType eventType, int eventParam)
    {
        // Looks at the pair of type and parameter, not at the type alone. Once the counts of a
        // type have been cleared, the pair can be counted again.
        if (!HasEventCountWithParam(eventType, eventParam))
            AddEventCount(eventType, 1, eventParam);
    }

    public static void AddEventCount(EGlobalEventType eventType, int count = 1, int eventParam = 0)
    {
        if (eventType == EGlobalEventType.Unknown)
        {
            Log.Error("정의되지 않은 이벤트 타입이 추가되려고 합니다. 확인 요망!");
            return;
        }
        if (_saveData is null)
            return;
        // The count goes in before the listeners are told, so the total they receive, or read back
        // from here, already includes this addition.
        _saveData.AddCount(eventType, eventParam, count);
        _saveData.ReserveSave(IsFrequent(eventType) ? NEXT_SAVE_RESERVATION_TIME_LONG_TERM : NEXT_SAVE_RESERVATION_TIME_SHORT_TERM);
        if (_listenerSet.TryGetValue(eventType, out var listeners))
            Guard.TellAll<IEventInfo>(listeners, new EventInfo(eventType, eventParam, count, _saveData.GetCount(eventType)));
    }

    public static void RegistListener(EGlobalEventType eventType, Action<IEventInfo> listener) =>
        _listenerSet.AddListener(eventType, listener);

    public static void UnregistListener(EGlobalEventType eventType, Action<IEventInfo> listener) =>
        _listenerSet.RemoveListener(eventType, listener);

    /// <summary>
    /// 0 means either never counted or no save data yet; a caller can't tell which.
    /// </summary>
    public static int GetEventCount(EGlobalEventType eventType) => _saveData?.GetCount(eventType) ?? 0;

    public static int GetEventCountWithParam(EGlobalEventType eventType, int eventParam) =>
        _saveData?.GetCountWithParam(eventType, eventParam) ?? 0;

    public static bool HasEventCount(EGlobalEventType eventType) => GetEventCount(eventType) > 0;

    public static bool HasEventCountWithParam(EGlobalEventType eventType, int eventParam) =>
        GetEventCountWithParam(eventType, eventParam) > 0;

    /// <summary>The rarest first.</summary>
    public static List<(int Param, int Count)>? GetParamsByCount(EGlobalEventType eventType) =>
        _saveData
            ?.GetInfoByType(eventType)
            ?.Select(static info => (info.Param, info.Accumulated))
            .OrderBy(static pair => pair.Accumulated)
            .ToList();

    /// <summary>For what counts within one level of the player.</summary>
    public static void ClearPrevLvCnt() => _saveData?.ClearDataByType(EGlobalEventType.Kill_SpecificEnemy_CurrLv);

    /// <summary>
    /// Doesn't wait for a reserved save, and does nothing without save data.
    /// </summary>
    public static void SaveImmediately() => _saveData?.Save();

    /// <summary>Happens so often that it is saved more rarely.</summary>
    public static bool IsFrequent(EGlobalEventType eventType) =>
        eventType
            is EGlobalEventType.Kill
                or EGlobalEventType.Collect
                or EGlobalEventType.Kill_SpecificEnemy
                or EGlobalEventType.Kill_EnemyInZone
                or EGlobalEventType.Kill_SpecificEnemy_CurrLv
                or EGlobalEventType.Kill_RareOrHigher
                or EGlobalEventType.UnlockZone_Kill;
}
