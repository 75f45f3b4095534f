/*
 * Turns entries of the remote calendar into running sales and shows them to the player through a
 * shop label, a start popup and push messages. Init first restores the saved sales, then OnStart
 * adds those newly open and OnEnd takes out those that are over; without save data OnStart does
 * nothing. All of them work on _infos, keyed by unique ID, and the started and ended lists of the
 * save data follow it so that a sale outlives a restart. Label and pushes are derived from this
 * state, so they are worked out again after each start and end.
 */
namespace Tallgrove.LiveOps;

/// <summary>
/// Sales of one category of the shop, for some days: a label on the shop button, a page that says so, and a friend who comes along.
/// </summary>
public sealed class SaleEventManager() : LiveOpsEvent("SE", 10)
{
    /// <summary>So long after its first day a sale may still begin.</summary>
    private const int MAX_PERIOD_DAYS = 60;
    private const string SHOP_ENTRY = "SaleEvent";

    private static readonly LogClassPrinter s_logger = new(nameof(SaleEventManager), "FF6B35");

    private readonly Dictionary<long, SaleEventInfo> _infos = [];
    /// <summary>
    /// Kept in memory only and not emptied by Release. The count that holds across restarts is the
    /// one in the sale's saved segment.
    /// </summary>
    private readonly HashSet<long> _startPopupShownUIDs = [];
    private readonly SaleEventViewController _viewController = new();
    private readonly SalePushMessages _pushMessages = new();
    private readonly List<ScheduleTicket> _startPopupTickets = [];
    private SaleEventSaveData? _saveData;
    /// <summary>
    /// 0 while no label of ours hangs on the shop button.
    /// </summary>
    private long _currenctEventLabelUID;

    public override bool IsRunning => _infos.Count > 0;

    /// <summary>
    /// One finished sale is enough. OnEnd then ends just the finished ones and leaves the others
    /// running.
    /// </summary>
    public override bool CanEndEvent
    {
        get
        {
            foreach (var info in _infos.Values)
                if (info.IsEndReady)
                    return true;
            return false;
        }
    }

    public override void Init()
    {
        base.Init();
        foreach (var def in StaticsSaleEvent.GetAll())
            ShopManager.ReserveForEvents(def.ShopCategory);
        LoadInfoBySaveData();
        RegistPushMsg();
    }

    /// <summary>
    /// The saved segments stay untouched, so the next Init finds the same sales again.
    /// </summary>
    public override void Release()
    {
        _startPopupTickets.ForEach(static ticket => ticket.Cancel());
        _viewController.Release();
        _pushMessages.Cancel();
        _infos.Clear();
    }

    /// <summary>Whatever the calendar says by now: a sale that has begun keeps its end.</summary>
    private void LoadInfoBySaveData()
    {
        if (!SaveDataManager.TryGetData(ref _saveData!))
        {
            s_logger.Error(nameof(LoadInfoBySaveData), "세일 이벤트 세이브 데이터 가져오기를 실패했습니다.");
            return;
        }
        // At level 1 both lists are emptied. With the ended list gone, a sale that was over may
        // begin again if its calendar entry is still open.
        if (UserManager.Level == 1)
        {
            _saveData.ClearStartedSegment();
            _saveData.ClearEndedSegment();
            _saveData.ReserveSave();
            return;
        }
        // Walks a copy, because RemoveStartedEvent changes the very list that StartedEvents
        // exposes, and changing a list during foreach throws.
        foreach (var started in _saveData.StartedEvents.ToArray())
            if (FindDef(started.EventID) is { } def)
                Add(new SaleEventInfo(started.UniqueID, def, started.StartedDateUTC, started.EndDateUTC));
            else
            {
                // Its definition is gone, so the sale is dropped without being noted as ended;
                // should the definition return, OnStart may begin it again.
                _saveData.RemoveStartedEvent(started.UniqueID);
                _saveData.ReserveSave();
            }
    }

    private static SaleEventDef? FindDef(int eventID)
    {
        var def = StaticsSaleEvent.Get(eventID);
        if (def is null)
            s_logger.Error(nameof(FindDef), $"이벤트 ID({eventID})에 맞는 def가 존재하지 않습니다.");
        return def;
    }

    /// <summary>
    /// Used for restored and new sales alike, so the event count goes up for both. The caller has
    /// to write the saved segment itself.
    /// </summary>
    private void Add(SaleEventInfo info)
    {
        _infos[info.UniqueID] = info;
        EventCollector.AddEventCount(EGlobalEventType.Open_SaleEvent, 1, info.EventID);
        if (info.Def.AllyTrialDef is not { } friend)
            return;
        // The trial gets functions rather than values, so it reads the sale's validity, remaining
        // time and product when it asks for them.
        var trial = new AllyTrialHandler(
            friend.ID,
            isValid: () => info.IsValid,
            info.GetRemainTime,
            info.GetProductId,
            canShowWorld: static () => Chapter.CurrentChapter > 1
        );
        AllyTrialManager.ReserveTrial(trial);
    }

    // ---- beginning and end

    protected override void OnStart()
    {
        if (_saveData is null || RemoteConfigs.Count == 0)
            return;
        // The order of the tests matters: FindDef logs an error for an unknown ID, so it is asked
        // only about open entries. The var pattern on GenerateUID always matches and merely names
        // the value. If two entries give the same UID, the second fails on ContainsKey, since Add
        // has already stored the first.
        foreach (var config in RemoteConfigs)
            if (
                config.IsOpen(DateTimeHelper.UtcNow, MAX_PERIOD_DAYS)
                && FindDef(config.EventID) is { } def
                && IsForPlayer(def)
                && config.GenerateUID() is var uid
                && !_infos.ContainsKey(uid)
                && !_saveData.ContainsUIDFromEndedEvent(uid)
            )
            {
                _saveData.AddStartedEvent(config.EventID, uid, config.StartDateUTC, config.EndDateUTC);
                _saveData.ReserveSave();
                Add(new SaleEventInfo(uid, def, config.StartDateUTC, config.EndDateUTC));
            }
        CreateEventLabel();
        RegistPushMsg();
    }

    private static bool IsForPlayer(SaleEventDef def) => def.IsFor(UserManager.LevelData, StageHelper.GetMaxZoneId());

    protected override void OnEnd()
    {
        // A copy again, as End removes entries from _infos.
        foreach (var info in _infos.Values.Where(static info => info.IsEndReady).ToArray())
            End(info);
        CreateEventLabel();
        RegistPushMsg();
    }

    private void End(SaleEventInfo info)
    {
        s_logger.Log(
            nameof(End),
            $"[Check] 이벤트 종료 조건 통과, Event ID : {info.EventID}, Unique ID : {info.UniqueID}, 종료 시간 : {info.EndDateUTC}"
        );
        _infos.Remove(info.UniqueID);
        _viewController.HideStartPopup(info.UniqueID);
        _saveData?.RemoveStartedEvent(info.UniqueID);
        // Without this note OnStart would begin the sale anew for as long as its calendar entry is
        // open.
        _saveData?.AddEndedEvent(info.EventID, info.UniqueID);
        _saveData?.ReserveSave();
        ResetPurchaseCount(info);
        ShopHelper.TryRemoveQuillonHolds(info.Def.ShopCategory);
    }

    /// <summary>
    /// Goes by shop category and not by unique ID, so it concerns whatever shares that category.
    /// </summary>
    public static void ResetPurchaseCount(SaleEventInfo info) => ShopManager.ResetPurchaseCount(info.Def.ShopCategory);

    // ---- what the player sees of it

    public override IEnumerable<IEventShopProductInfo>? GetShopProductInfos() =>
        _saveData is null ? null : _infos.Values.Select(static info => new SaleEventShopProductInfo(info));

    /// <summary>The button has room for one.</summary>
    private void CreateEventLabel()
    {
        // The lowest LabelPriority wins: of 2 and 5, the sale with 2. On a tie the first one found
        // stays. With no candidate MinBy gives null, and the label is taken down.
        var info = _infos
            .Values.Where(static info => info.IsValid && info.Def.LabelPath != "")
            .MinBy(static info => info.Def.LabelPriority);
        if (info is null)
        {
            ShopManager.RemoveEventLabel();
            _currenctEventLabelUID = 0;
        }
        else if (
            (info.UniqueID != _currenctEventLabelUID || ShopManager.IsEventLabelNull())
            && Assets.Load<SceneObject>(info.Def.LabelPath) is { } template
        )
        {
            // Reached only if the chosen sale has changed or the shop has lost its label, so
            // repeated calls make no further copies. If the template can't be loaded, the former
            // label and UID remain.
            ShopManager.SetEventLabel(template.Copy());
            _currenctEventLabelUID = info.UniqueID;
        }
    }

    protected override void OnShowViews()
    {
        CreateEventLabel();
        if (_viewController.IsAnyPopupShowing || _startPopupTickets.Exists(static ticket => ticket.IsValid))
            return;
        _startPopupTickets.Clear();
        foreach (var info in _infos.Values.Where(CanShowStartPopup))
        {
            // Time may pass before a popup gets its turn, so the condition is asked again then. A
            // sale may have ended meanwhile, or used up its showings.
            var ticket = GlobalScheduler.ScheduleUnasked(
                isStillWanted: () => CanShowStartPopup(info),
                show: () => ShowStartPopup(info),
                isOver: () => !_viewController.IsAnyPopupShowing
            );
            if (ticket is not null)
                _startPopupTickets.Add(ticket);
        }
    }

    private void ShowStartPopup(SaleEventInfo info) =>
        _viewController.ShowStartPopup(
            info,
            () =>
            {
                // Runs only once the popup is really showing, so a failed attempt doesn't use up a
                // showing. The segment may be missing if the sale has ended by then.
                _startPopupShownUIDs.Add(info.UniqueID);
                _saveData?.GetStartedEventSegment(info.UniqueID)?.RecordStartPopupShown();
                _saveData?.ReserveSave();
            },
            () => ShopManager.ShowShop(null, info.Def.ShopCategory, SHOP_ENTRY)
        );

    /// <summary>Once between two starts of the game, and so often a day, but not to whoever has bought all of it.</summary>
    private bool CanShowStartPopup(SaleEventInfo info)
    {
        // Not a pure question: it may reset the saved showing count further down.
        if (
            !info.IsValid
            || _startPopupShownUIDs.Contains(info.UniqueID)
            || info.Def.StartPopupPath == ""
            || _saveData?.GetStartedEventSegment(info.UniqueID) is not { } started
        )
            return false;
        var (now, last) = (DateTimeHelper.UtcNow, started.LastPopupShownTimeUTC);
        // With a limit of 2, a sale shown twice today is refused until the UTC date changes; then
        // its count goes back to 0. Below the limit the count is left alone.
        if (started.StartPopupShownCount >= info.Def.DailyPopupMaxCnt)
        {
            if (last.Date >= now.Date)
                return false;
            started.ResetStartPopupShown();
        }
        // In seconds, with zero or less meaning no wait. At 3600, a popup shown 30 minutes ago is
        // refused, since 1800 is less than 3600.
        return info.Def.DailyPopupCooltime <= 0 || (now - last).TotalSeconds >= info.Def.DailyPopupCooltime;
    }

    public override void UpdateEvent()
    {
        if (_infos.GetValueOrDefault(_viewController.CurrentShowingPopupUID) is { } shown)
        {
            if (shown.IsRunning)
                _viewController.RefreshCurrentPopupTime(shown.GetRemainTime());
            else
                _viewController.HideStartPopup(shown.UniqueID);
        }
        // Goes on only for a sale that is still in _infos but no longer valid. A lookup that finds
        // nothing returns here too. The label thus vanishes on expiry without waiting for OnEnd,
        // and CreateEventLabel picks the next one.
        if (_infos.GetValueOrDefault(_currenctEventLabelUID) is not { IsValid: false })
            return;
        ShopManager.RemoveEventLabel();
        _currenctEventLabelUID = 0;
    }

    private void RegistPushMsg()
    {
        // With no calendar entries Regist isn't called, so pushes reserved earlier stay. Missing
        // save data counts as "not ended", because null != true holds.
        if (RemoteConfigs.Count > 0)
            _pushMessages.Regist(
                RemoteConfigs.Where(config =>
                    config.IsEnable
                    && StaticsSaleEvent.Get(config.EventID) is { } def
                    && IsForPlayer(def)
                    && _saveData?.ContainsUIDFromEndedEvent(config.GenerateUID()) != true
                )
            );
    }
}
