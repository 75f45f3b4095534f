/*
 * Runs a hunt from its start to its payout and keeps what earlier hunts have earned. Init restores
 * the abilities of ended hunts and resumes a saved one; otherwise OnStart picks a hunt and
 * TryCreate writes its segment. Both ways meet in Begin, which builds _inst and hooks it to
 * currency, shop and deposit callbacks. Changes of the balance then flow through
 * ChangeCurrencyAmount into the hunt until its time is up. EndEvent shows the last page, and
 * Finish pays, records and lets Forget undo the hooks.
 */
using System.Collections;

namespace Tallgrove.LiveOps;

/// <summary>
/// Some days of chasing animals that roam the field. What they drop counts when it is carried home: it leads up a track of presents, and to
/// a place that pays at the end.
/// </summary>
public sealed partial class HuntingEvent() : LiveOpsEvent("LHU", PRIORITY)
{
    private const int PRIORITY = 10;
    private const int MAX_PERIOD_DAYS = 60;
    /// <summary>
    /// How far the clock may lie before the start of a saved hunt until FindEnd closes it.
    /// </summary>
    private const int EARLIEST_HOURS = 12;
    private const int LAST_HOUR = 1;
    private const int RESULT_PRIORITY = 9;
    private const string SYNC_DETAIL = "hunting_sync";

    private static readonly LogClassPrinter s_logger = new(nameof(HuntingEvent), "13af32");

    /// <summary>
    /// Steps of ended hunts. Those of the running hunt live in its instance until Finish moves them
    /// here.
    /// </summary>
    private readonly HuntingAbilities _endedAbilities = new();
    private HuntingEventSaveData? _saveData;
    private HuntingEventInst? _inst;
    private Routine? _coEnd;
    /// <summary>
    /// In the time of this session and not saved. The lowest value lets the first start pass the
    /// delay.
    /// </summary>
    private double _lastEndedEventTime = double.MinValue;
    private int _uniqueKeyForPushMsg = -1;

    /// <summary>None: no hunt is on.</summary>
    public HuntingEventInst? Inst => _inst;
    public override bool IsRunning => _inst is { IsEndReady: false };
    /// <summary>
    /// False as well while the end coroutine runs, so that a hunt is not ended twice.
    /// </summary>
    public override bool CanEndEvent => _inst is { IsEndReady: true } && _coEnd is not { IsOver: false };

    // ---- what an earlier start has left

    public override void Init()
    {
        base.Init();
        foreach (var def in StaticsHuntingEvent.GetAll())
            ShopManager.ReserveForEvents(def.EventShopProductCategoryEnum); // nobody needs a bell without goats
        if (!SaveDataManager.TryGetData(ref _saveData!))
        {
            s_logger.Error(nameof(Init), "헌팅 이벤트 세이브 데이터 가져오기를 실패했습니다.");
            return;
        }
        // A player at level 1 begins afresh: the running hunt and the ended ones are wiped, and
        // nothing is loaded.
        if (UserManager.Level == 1)
        {
            _saveData.ClearStartedSegment();
            _saveData.ClearEndedEvent();
            _saveData.ReserveSave();
            return;
        }
        // The sums are not saved themselves. They are rebuilt from the last claimed index of each
        // ended hunt; one whose definition is gone adds nothing.
        foreach (var ended in _saveData.EndedEvents)
            _endedAbilities.Add(StaticsHuntingEvent.Get(ended.EventID)?.ProgressGroup, ended.ClaimIndex);
        if (_saveData.GetStartedSegment() is { } saved)
            LoadInstBySaveData(saved);
    }

    private void LoadInstBySaveData(StartedSaveSegment saved)
    {
        if (StaticsHuntingEvent.Get(saved.EventID) is not { } def)
        {
            s_logger.Error(
                nameof(Init),
                $"HuntingEvent : 저장한 이벤트 ID({saved.EventID})의 def가 없습니다. 시트에서 회차 행이 빠졌는지 확인하세요. 받은 칸({saved.ClaimIndex})까지 끝낸 목록으로 옮깁니다."
            );
            // The hunt can't go on without its definition. It is moved to the ended ones with its
            // claimed index, so its steps count again if the definition returns.
            _saveData!.ClearStartedSegment();
            if (saved.EventID > 0)
                _saveData.AddEndedEvent(saved.EventID, saved.UniqueID, saved.ClaimIndex);
            _saveData.ReserveSave();
            return;
        }
        // The end must be settled first: SyncEventCurrency compares against it, and Begin hands it
        // to the piggy bank, the shop limits and the push message.
        saved.EndDateUTC = FindEnd(def, saved);
        SyncEventCurrency(def, saved);
        Begin(def, saved);
    }

    /// <summary>As the calendar says by now. A hunt that it no longer knows keeps its end.</summary>
    private DateTime FindEnd(HuntingEventDef def, StartedSaveSegment saved)
    {
        var (start, end) = (saved.StartedDateUTC, saved.EndDateUTC);
        // The ID alone is not enough, because a repeated hunt has the same one. The unique ID
        // tells whether the saved run is the one the calendar would name now.
        if (IncorporationGroup?.Contains(def) == true && GenerateUID(def.ID) == saved.UniqueID)
            end = GetEnd(start, def.IncorporationDays);
        else if (RemoteConfigs.FirstOrDefault(config => config.IsEnable && config.GenerateUID() == saved.UniqueID) is { } config)
            (start, end) = (config.StartDateUTC, GetEnd(config));
        var now = DateTimeHelper.UtcNow;
        // A clock more than 12 hours before the start can't be right for a running hunt. Returning
        // now makes it ready to end at once.
        return now < start.AddHours(-EARLIEST_HOURS) ? now : end;
    }

    /// <summary>What the balance lacks is given back. What it has more was earned in the last moment before the game was closed.</summary>
    private void SyncEventCurrency(HuntingEventDef def, StartedSaveSegment saved)
    {
        // Saved 120 with a balance of 100: 20 are given. Saved 100 with a balance of 120: missing
        // is -20 and the saved amount rises to 120, but only while the hunt still runs. Begin has
        // not added the listener yet, so the gift isn't counted as a change.
        var missing = saved.CurrenyAmount - CountedBalance(def.CurrencyType);
        if (missing > 0)
            CurrencyManager.Get(def.CurrencyType, missing, new GetSource(EEarnLocationType.events, SYNC_DETAIL), isSaveImmediately: false);
        else if (DateTimeHelper.UtcNow < saved.EndDateUTC)
            saved.CurrenyAmount -= missing;
    }

    /// <summary>
    /// Currency sold outside a hunt is in the balance but belongs to the next one, so it is taken
    /// off here.
    /// </summary>
    private int CountedBalance(ECurrencyType type) => CurrencyManager.GetCurrencyAmount(type) - _saveData!.GetSoldLate(type);

    public override void Release()
    {
        _coEnd?.Stop();
        Forget();
    }

    // ---- beginning

    private static HuntingEventIncorporationGroup? IncorporationGroup =>
        StaticsHuntingEvent.GetIncorporationGroup(RemoteConfig.AB_LHU_INCORPORATION_GRP.RemoteConfigToInt());

    /// <summary>Of a hunt that comes by itself: the second time it is another one.</summary>
    private long GenerateUID(int eventID) => (long)_saveData!.GetEndedEventCount(eventID) << 32 | (uint)eventID;

    private static DateTime GetEnd(DateTime start, int days) => start.AddDays(Math.Min(days, MAX_PERIOD_DAYS));

    private static DateTime GetEnd(LiveOpsEventRemoteConfig config) =>
        config.StartDateUTC.AddDays(MAX_PERIOD_DAYS) is var last && last < config.EndDateUTC ? last : config.EndDateUTC;

    protected override void OnStart()
    {
        // Without save data there is nowhere to write a hunt, and a second one would replace the
        // first with its hooks still in place.
        if (_inst is not null || _saveData is null)
            return;
        LoadRemoteConfigs();
        if (
            Time.Now >= _lastEndedEventTime + DefineHelper.GetDefineFloat(StaticDefine.AB_LIVEOPS_SAME_EVT_DELAY_SECS)
            && (TryStartIncorporated() || TryStartScheduled())
        )
            EventCollector.AddEventCount(EGlobalEventType.Open_HuntingEvent, 1, _inst!.EventID);
    }

    /// <summary>The first that the player has not had yet.</summary>
    private bool TryStartIncorporated()
    {
        var today = DateTimeHelper.UtcNow.Date;
        // A negative RepeatCount means without limit. If TryCreate refuses a hunt, for instance
        // because of the player's level, the next one is tried.
        foreach (var def in IncorporationGroup ?? Enumerable.Empty<HuntingEventDef>())
            if (
                (def.RepeatCount < 0 || _saveData!.GetEndedEventCount(def.ID) < def.RepeatCount)
                && TryCreate(def, GenerateUID(def.ID), today, GetEnd(today, def.IncorporationDays))
            )
                return true;
        return false;
    }

    private bool TryStartScheduled()
    {
        var now = DateTimeHelper.UtcNow;
        // The first enabled entry whose period covers this moment decides; the start belongs to
        // the period, the end does not.
        if (RemoteConfigs.FirstOrDefault(config => config.IsEnable && config.StartDateUTC <= now && now < GetEnd(config)) is not { } config)
            return false;
        if (StaticsHuntingEvent.Get(config.EventID) is { } def)
            return TryCreate(def, config.GenerateUID(), config.StartDateUTC, GetEnd(config));
        s_logger.Error(nameof(TryStartScheduled), $"이벤트 ID({config.EventID})에 맞는 def가 존재하지 않습니다.");
        return false;
    }

    private bool TryCreate(HuntingEventDef def, long uniqueID, DateTime start, DateTime end)
    {
        // Refuses a hunt that is already over, one the player has finished under this unique ID,
        // and one that is not meant for his level.
        if (end <= DateTimeHelper.UtcNow || _saveData!.ContainsUIDFromEndedEvent(uniqueID) || !def.IsFor(UserManager.LevelData))
            return false;
        SaveDataManager.SaveTogether(() =>
        {
            // Must come before TakeSoldLate, as it spares what was sold late. With a balance of
            // 50, of which 30 were sold late, 20 are removed and the new hunt starts at 30.
            ResetCurrency(def.CurrencyType);
            _saveData.CreateStartedSegment(def.ID, uniqueID, start, end).CurrenyAmount = _saveData.TakeSoldLate(def.CurrencyType);
            _saveData.ReserveSave();
        });
        // Reads back the segment just written, so that the instance and the save data share one
        // object.
        Begin(def, _saveData.GetStartedSegment()!);
        AnalyticsHelper.LiveEvent.SendEvent_EventStart(_inst!.Run, start, end);
        AnalyticsHelper.LiveEventMeaningful.SendHuntingEventStart(def.ID, uniqueID, _inst.EndedCount);
        return true;
    }

    /// <summary>
    /// Common to new and resumed hunts. The segment must be the one in the save data, with its
    /// final end, because the instance writes to it and does not copy it.
    /// </summary>
    private void Begin(HuntingEventDef def, StartedSaveSegment saved)
    {
        if (def.PiggyBankEventDef is { } piggy)
            PiggyBankManager.ReserveEvent(piggy.ID, PRIORITY, saved.StartedDateUTC, saved.EndDateUTC);
        // Set before the hooks: the callbacks below read _inst or are methods of it.
        _inst = new HuntingEventInst(def, _saveData!, saved);
        _inst.CalcRanking();
        CurrencyManager.AddOnChangeListener(def.CurrencyType, ChangeCurrencyAmount);
        ShopManager.RegistPurchaseDone(OnPurchaseDone);
        HuntingNestDepositGate.Register(NestDepositMul);
        HuntingNestDepositGate.RegisterNestDepositPersist(OnNestDepositBonusTimePersistRequested);
        HuntingEventCurrencyEarnBridge.Register(_inst.OnNestSplit, _inst.OnAdSupply, _inst.OnIap);
        IngameRVManager.EnableEventMode(def.CurrencyType, _inst.LastPurchaseUTC);
        RegistPushMsg(_inst);
        _saveData!.ReserveSave();
        // The instance has added the abilities of its claimed steps, so stats must be worked out
        // anew.
        PlayerStatManager.NotifyChanged();
    }

    /// <summary>An hour before the end: then there is still time to carry something home.</summary>
    private void RegistPushMsg(HuntingEventInst inst)
    {
        var type = inst.Def.CurrencyType switch
        {
            ECurrencyType.GoatBell => EPushMsgType.HuntingEvent_Goat,
            ECurrencyType.PteroWing => EPushMsgType.HuntingEvent_Ptero,
            _ => EPushMsgType.None,
        };
        if (type == EPushMsgType.None)
            return;
        // The former message is withdrawn first, so that resuming a hunt doesn't leave two
        // waiting.
        LocalPushManager.UnregistPushMsg(_uniqueKeyForPushMsg);
        _uniqueKeyForPushMsg = LocalPushManager.RegistPushMsg(type, inst.EndDateUTC.AddHours(-LAST_HOUR).ToLocalTime());
    }

    private void ResetCurrency(ECurrencyType type)
    {
        // Takes only what no later hunt is owed. Cargo still being carried is cleared too, or it
        // could be brought home into the next hunt.
        if (CountedBalance(type) is > 0 and var left)
            CurrencyManager.Use(type, left, UseSource.EventReset, isSaveImmediately: true);
        UserManager.ClearCargo(type);
    }

    // ---- the end

    public override void EndEvent(Action doneCallback)
    {
        // The callback is called either way, so the caller is not left waiting. If an end is
        // already under way it is called at once.
        if (CanEndEvent)
            _coEnd = App.Coroutine(Co_End(_inst!, doneCallback));
        else
            doneCallback();
    }

    /// <summary>The player's place is paid together with the end: a kill in between costs nothing.</summary>
    private IEnumerator Co_End(HuntingEventInst inst, Action doneCallback)
    {
        // The last ranking, on which the page and the payout both rest. Views are closed before
        // the last page opens, as CloseViews would destroy it.
        inst.CalcRanking();
        CloseViews();
        if (inst.CurrTier is null)
            s_logger.Error(nameof(Co_End), $"event ID : {inst.EventID}의 tierData가 없습니다.");
        else
            yield return Co_ShowLastPage(inst);
        Finish(inst);
        doneCallback();
    }

    private void Finish(HuntingEventInst inst)
    {
        CurrencyManager.RemoveOnChangeListener(inst.Def.CurrencyType, ChangeCurrencyAmount);
        AnalyticsHelper.LiveEventMeaningful.SendHuntingEventRankClaim(inst, inst.EndedCount);
        AnalyticsHelper.LiveEvent.EndByExpiry(inst.Run, inst.EndDateUTC, eventProgress: inst.ClaimIndex);
        // Made before the run is added to the ended ones, so it carries the same count as the
        // events sent at the start. Without a tier the reward ID is 0 and the rank -1.
        var receipt = inst.CreateReceipt("Rank", inst.CurrTier?.RewardId ?? 0, inst.ClaimIndex, inst.CurrTier is null ? -1 : inst.CurrRank);
        // Paying, emptying the balance and marking the hunt as ended belong in one save. Split up,
        // a stop in between could pay twice or not at all.
        SaveDataManager.SaveTogether(() =>
        {
            if (inst.CurrTier is { } tier)
                foreach (var reward in (RewardInfo[])[tier.ExtraRewardInfo, tier.RewardInfo, tier.SubRewardInfo])
                    inst.Pay(reward, receipt);
            ResetCurrency(inst.Def.CurrencyType);
            _saveData!.ClearStartedSegment();
            // From here on TryCreate refuses this unique ID, and the higher count gives a repeated
            // hunt a new one.
            _saveData.AddEndedEvent(inst.EventID, inst.UniqueID, inst.ClaimIndex);
            _saveData.ReserveSave();
        });
        receipt.SendEvent_RewardClaim();
        // Moved over before Forget drops the instance. The stats are announced there, so the steps
        // are neither missing nor counted twice.
        _endedAbilities.Add(inst.Def.ProgressGroup, inst.ClaimIndex);
        _lastEndedEventTime = Time.Now;
        var categories = (inst.Def.SpecialOfferGroup ?? Enumerable.Empty<HuntingSpecialOfferDef>())
            .Select(static offer => offer.ProductCategoryEnum)
            .Prepend(inst.Def.EventShopProductCategoryEnum);
        // The counts belong to this hunt; the shop and offer categories may serve the next one
        // again.
        foreach (var category in categories)
        {
            ShopManager.ResetPurchaseCount(category);
            ShopHelper.TryRemoveQuillonHolds(category);
        }
        Forget();
    }

    /// <summary>Its pages and its animals go with it: the next hunt brings its own.</summary>
    private void Forget()
    {
        // The currency is known only through the instance, so the listener goes before _inst is
        // set to null.
        if (_inst is { } inst)
            CurrencyManager.RemoveOnChangeListener(inst.Def.CurrencyType, ChangeCurrencyAmount);
        _inst = null;
        ShopManager.UnregistPurchaseDone(OnPurchaseDone);
        HuntingNestDepositGate.Clear();
        HuntingEventCurrencyEarnBridge.Clear();
        IngameRVManager.DisableEventMode();
        CloseViews();
        ReleaseBehaviour();
        PlayerStatManager.NotifyChanged();
    }

    public override void ClearEvent()
    {
        // The end coroutine is stopped first, or it could still pay and record a hunt that has
        // just been wiped.
        _coEnd?.Stop();
        _saveData?.ClearStartedSegment();
        _saveData?.ClearEndedEvent();
        _saveData?.Save();
        _endedAbilities.Clear();
        Forget();
    }

    // ---- what it adds up to

    private void ChangeCurrencyAmount(ECurrencyType type, int balance)
    {
        // After the end the amount stands still, so the final place can't be changed by later
        // earnings or by emptying the balance.
        if (_inst is not { IsEndReady: false } inst)
            return;
        inst.SetCurrencyAmount(balance);
        _behaviour.Alive()?.RefreshBuilding();
        RefreshButton();
        RefreshRedDot(inst);
    }

    /// <summary>What was paid for counts, however late it comes. It is in the balance by now, and kept together with this.</summary>
    public static void TakeInSold(ECurrencyType type, int amount) => LiveOpsEventManager.GetEvent<HuntingEvent>()?.OnSold(type, amount);

    private void OnSold(ECurrencyType type, int amount)
    {
        if (_saveData is null)
            return;
        // No hunt can count it now, or the payout is already under way. It is noted apart and goes
        // to the next hunt of this currency.
        if (_inst is not { } inst || inst.Def.CurrencyType != type || _coEnd is { IsOver: false })
        {
            _saveData.AddSoldLate(type, amount);
            _saveData.ReserveSave();
        }
        else if (inst.IsEndReady)
            inst.SetCurrencyAmount(MathUtil.Sum(inst.CurrenyAmount, amount));
    }

    /// <summary>
    /// Ended hunts and the running one are kept apart, so the two sums don't overlap.
    /// </summary>
    public override float Calc_ObtainedStat(EStatType statType) =>
        _endedAbilities.Calc_ObtainedStat(statType) + (_inst?.Abilities.Calc_ObtainedStat(statType) ?? 0);

    public override IEnumerable<(EAbilityType Type, float Value)> Calc_ObtainedTotalAbilities() => _endedAbilities.Values;

    public override PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) =>
        base.GetStatDetailInfo(statType) with
        {
            StatName = LocaleKey.PLAYER_STAT_TYPE_HUNTING_EVENT.Locale(),
            ValueUnit = StaticsHuntingProgress.GetValueUnit(AbilityManager.ConvertStatTypeToAbilityType(statType)),
        };

    public override int GetCurrentEventWeek() => _inst is { } inst ? WeeksSince(inst.StartDateUTC) : 0;

    public override void UpdateAccountData() => _saveData?.ReserveSave();
}
