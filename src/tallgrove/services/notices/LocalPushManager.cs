using System.Collections;

namespace Tallgrove.Services;

/// <summary>
/// Plans what the phone says while the game is closed. Features reserve a moment; the texts are found here. The plan is made
/// anew after each change and once in a while, so that it always counts from the player's last minute in the game.
/// </summary>
public sealed class LocalPushManager : ManagerBase<LocalPushManager>
{
    private const int DEFALUT_MAX_MSG_COUNT = 5;
    private const int ELASPEDTIME_MAX_MSG_COUNT = 12;
    private const int SHORTEST_REREGIST_SEC = 60;

    private sealed record ReservedInfo(int UniqueKey, int Priority, EPushMsgType TypeEnum, DateTime NotificationDate);

    private readonly List<ReservedInfo> _reservedInfos = [];
    private readonly PushMsgContainerByType _msgContainer = new();
    private readonly Dictionary<EPushType, int> _msgMaxConutSet = [];
    private Routine? _coUpdate;
    private bool _isEnable;
    private bool _isDirty;
    private int _nextUniqueKey;
    private double _nextUpdateAt;
    private TimeSpan _reRegist;
    private TimeSpan _pushInterval;
    private TimeSpan _condition;

    /// <param name="localTime">What is over by then, or too close, is never shown.</param>
    /// <returns>Its key; -1 when none will be shown.</returns>
    public static int RegistPushMsg(EPushMsgType type, DateTime localTime) => Instance?.OnRegistPushMsg(type, localTime) ?? -1;

    /// <summary>Nothing happens for a key that nobody has any more.</summary>
    public static void UnregistPushMsg(int uniqueKey) => Existing?.OnUnregistPushMsg(uniqueKey);

    /// <summary>Shows all that is reserved in a minute, and plans nothing more in this run: to read the texts on a device.</summary>
    internal static void Cheat_ForcedRegistPushMsgs() => Instance?.OnCheat_ForcedRegistPushMsgs();

    protected override bool OnPreInit()
    {
        _isEnable = RemoteConfigCacher.GetInt(RemoteConfig.AB_PUSHMSG_ON, 0) == 1;
        if (!_isEnable)
        {
            MobileNotificationRegister.CancelAllNotifications(); // the last run may have planned a week
            return true;
        }
        var reRegist = RemoteConfigCacher.GetInt(RemoteConfig.AB_PUSHMSG_REREGIST_SEC, 0);
        _reRegist = TimeSpan.FromSeconds(Math.Max(reRegist, SHORTEST_REREGIST_SEC));
        _pushInterval = TimeSpan.FromSeconds(RemoteConfigCacher.GetInt(RemoteConfig.AB_PUSHMSG_PUSH_INTERVAL_SEC, 0));
        _condition = TimeSpan.FromSeconds(RemoteConfigCacher.GetInt(RemoteConfig.AB_PUSHMSG_CONDITION_SEC, 0));
        foreach (var category in Enum.GetValues<EPushType>())
            _msgMaxConutSet[category] = DEFALUT_MAX_MSG_COUNT;
        _msgMaxConutSet[EPushType.ElapsedTime] = ELASPEDTIME_MAX_MSG_COUNT;
        _msgMaxConutSet[EPushType.Hatch] = RemoteConfigCacher.GetInt(RemoteConfig.AB_PUSHMSG_EGG_MAX_MSG, 0);
        _msgMaxConutSet[EPushType.Dispatch] = RemoteConfigCacher.GetInt(RemoteConfig.AB_PUSHMSG_DISPATCH_MAX_MSG, 0);
        _msgMaxConutSet[EPushType.Farm] = RemoteConfigCacher.GetInt(RemoteConfig.AB_PUSHMSG_FARM_MAX_MSG, 0);
        _msgMaxConutSet[EPushType.HuntingEvent] = _msgMaxConutSet[EPushType.Farm];
        _isDirty = true;
        _coUpdate = App.Coroutine(Co_Update());
        return true;
    }

    protected override void OnRelease() => _coUpdate?.Stop();

    private int OnRegistPushMsg(EPushMsgType type, DateTime localTime)
    {
        if (!_isEnable)
            return -1;
        if (PushMsgKind.Of(type) is not { } kind)
        {
            Logger.Error(nameof(RegistPushMsg), $"there are no texts for {type}");
            return -1;
        }
        _reservedInfos.Add(new ReservedInfo(_nextUniqueKey, kind.Priority, type, localTime));
        _isDirty = true;
        return _nextUniqueKey++;
    }

    private void OnUnregistPushMsg(int uniqueKey) => _isDirty |= _reservedInfos.RemoveAll(info => info.UniqueKey == uniqueKey) > 0;

    private IEnumerator Co_Update()
    {
        while (true)
        {
            yield return null;
            if (!_isDirty && Time.Now < _nextUpdateAt)
                continue;
            RefreshPushMsgs();
            _isDirty = false;
            _nextUpdateAt = Time.Now + _reRegist.TotalSeconds;
        }
    }

    private void RefreshPushMsgs()
    {
        var now = DateTimeHelper.Now;
        _msgContainer.Shuffle();
        _reservedInfos.RemoveAll(info => info.TypeEnum == EPushMsgType.ElapsedTime || info.NotificationDate <= now + _condition);
        foreach (var moment in AwayMoments(now))
            OnRegistPushMsg(EPushMsgType.ElapsedTime, moment);

        var messages = MobileNotificationRegister.notificationMessageList;
        messages.Clear();
        var counts = new Dictionary<EPushType, int>();
        foreach (var info in _reservedInfos.OrderBy(static info => info.Priority).ThenBy(static info => info.NotificationDate))
        {
            var category = PushTypeHelper.ConvertToCategory(info.TypeEnum);
            if (
                messages.Exists(other => (other.tm - info.NotificationDate).Duration() <= _pushInterval)
                || counts.GetValueOrDefault(category) >= _msgMaxConutSet[category]
                || _msgContainer.PopMessage(info.TypeEnum) is not { } text
            )
                continue;
            messages.Add(new(text.Title, text.Desc, info.NotificationDate, PushMsgKind.Of(info.TypeEnum)!.Hours));
            counts[category] = counts.GetValueOrDefault(category) + 1;
        }
        MobileNotificationRegister.RegistMobileNotification();
    }

    /// <summary>For whoever stays away: later today, then each day of a week at noon, and on some evenings.</summary>
    private static IEnumerable<DateTime> AwayMoments(DateTime now)
    {
        const int NOON = 12;
        const int EVENING = 18;
        yield return now.AddHours(3);
        yield return now.AddHours(12);
        for (var day = 1; day <= 7; day++)
            yield return now.Date.AddDays(day).AddHours(NOON);
        for (var day = 3; day <= 7; day += 2)
            yield return now.Date.AddDays(day).AddHours(EVENING);
    }

    private void OnCheat_ForcedRegistPushMsgs()
    {
        _coUpdate?.Stop();
        var moment = DateTimeHelper.Now.AddMinutes(1);
        var messages = MobileNotificationRegister.notificationMessageList;
        messages.Clear();
        foreach (var info in _reservedInfos)
            if (_msgContainer.PopMessage(info.TypeEnum) is { } text)
                messages.Add(new(text.Title, text.Desc, moment));
        MobileNotificationRegister.RegistMobileNotification();
    }
}
