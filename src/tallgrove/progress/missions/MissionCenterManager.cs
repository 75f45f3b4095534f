/*
 * Runs the daily missions: counts game events towards them, turns finished ones into daily and
 * weekly points and pays the rewards that those points reach. OnPreInit resumes missions that are
 * already active, activates them, or waits for the quest that unlocks them; the first two end in
 * Open, which builds _info, subscribes to the change of day and adds the button. From then on
 * OnGlobalEventReceived writes progress, and the popup calls CompleteMission and
 * ClaimAllProgressRewards. What must last is in _saveData; _info is built over it, replaced at
 * each change of day, and null before Open and after Deactivate.
 */
using System.Globalization;
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>Gives the player something to do each day, and presents for it.</summary>
public sealed class MissionCenterManager : ManagerBase<MissionCenterManager>
{
    private const int DEFAULT_GROUP = 1;
    private const int WEEKLY_CYCLE_DAYS = 7;
    private const int RESULT_PRIORITY = 9;
    private const string ANALYTICS_EARN_DETAIL = "mission_center";
    private const string BUTTON_PATH = "MissionCenter/MissionCenterBtnView";

    private static readonly Vector3 s_cinematicStartScale = new(3, 3, 1);

    /// <summary>
    /// Several missions may wait for the same event. One listener per type is kept, so an event is
    /// not counted twice, and UnregistMissionEvents knows what to remove.
    /// </summary>
    private readonly HashSet<EGlobalEventType> _registeredEventTypes = [];
    private MissionCenterSaveData _saveData = null!;
    private MissionCenterInfo? _info;
    private MissionCenterPopup? _popup;
    private MissionCenterBtnView? _btnView;
    private ScheduleTicket? _unlockTicket;

    private static DateTime Today => GameClock.Today;
    /// <summary>
    /// A group of 0 switches the missions off even when the flag is 1. OnPreInit asks this only if
    /// the save is not active yet; missions that already run go on without it.
    /// </summary>
    private static bool IsEnabled => RemoteConfig.AB_MSC_ON.RemoteConfigToInt() == 1 && ProgressGroup > 0 && MissionGroup > 0;
    private static int QuestId => RemoteConfig.AB_MSC_QUEST_ID.RemoteConfigToInt();

    // 0: there are no missions for him
    private static int ProgressGroup => GroupOf(RemoteConfig.AB_MSC_PROGRESS_GROUP);
    private static int MissionGroup => GroupOf(RemoteConfig.AB_MSC_MISSION_GROUP);

    /// <summary>
    /// Keeps 0 and above and turns anything negative into 1: 4 stays 4, 0 stays 0, -3 becomes 1.
    /// </summary>
    private static int GroupOf(string key) => RemoteConfigCacher.GetInt(key, DEFAULT_GROUP) is >= 0 and var group ? group : DEFAULT_GROUP;

    public static void RequestShowMissionCenter() => Instance?.OnRequestShowMissionCenter();

    /// <summary>
    /// Asks neither the config nor the quest. Missions that run already are left alone, as Activate
    /// would start their week anew.
    /// </summary>
    public static void DEV_Activate()
    {
        if (Instance is { _saveData.IsActive: false } manager)
            manager.Activate();
    }

    public static void DEV_Deactivate() => Instance?.Deactivate();

    public static void DEV_ResetDaily() =>
        DEV_Change(static document =>
        {
            document.SegmentMission.Reset();
            document.SegmentProgress.Daily.Reset();
            document.LastDailyResetDate = Today;
        });

    /// <summary>It ends on the same day as before.</summary>
    public static void DEV_ResetWeekly() => DEV_Change(static document => document.SegmentProgress.Weekly.Reset());

    public static void DEV_ResetAll()
    {
        DEV_Deactivate();
        DEV_Change(static document => document.ResetAll());
    }

    private static void DEV_Change(Action<MissionCenterSaveData> change)
    {
        if (Instance is not { } manager)
            return;
        change(manager._saveData);
        manager._saveData.Save();
        manager.RefreshReddot();
    }

    public static void DEV_AddProgressPoint(int amount)
    {
        Instance?._saveData.SegmentProgress.AddPoint(amount);
        Instance?._saveData.Save();
    }

    public static void DEV_CompleteAllMissions()
    {
        // Only brings the progress to the needed count; the missions still have to be completed
        // one by one for their points.
        foreach (var def in Instance?._info?.MissionGroup?.GetAllDefs() ?? [])
            Instance!._saveData.SegmentMission.SetProgress(def.ID, def.CompletionCondCount);
        Instance?._saveData.Save();
        Instance?.RefreshReddot();
    }

    // ---- beginning and end

    protected override bool OnPreInit()
    {
        if (!SaveDataManager.TryGetData(ref _saveData))
            return false;
        if (_saveData.IsActive)
        {
            // Comes before Open: the day may have changed while the game was closed, and Open
            // builds _info from groups that BeginDay can change. Any other day counts, an earlier
            // one too.
            if (Today != _saveData.LastDailyResetDate.Date)
                BeginDay();
            Open();
        }
        else if (IsEnabled && QuestManager.IsCompleted(QuestId))
            Activate();
        else if (IsEnabled)
            EventCollector.RegistListener(EGlobalEventType.CompleteQuest, OnQuestCompleted);
        return true;
    }

    protected override void OnRelease()
    {
        ReleaseButton();
        _unlockTicket?.Cancel();
        EventCollector.UnregistListener(EGlobalEventType.CompleteQuest, OnQuestCompleted);
        DayChangeNotifier.Unsubscribe(OnDayChanged);
        UnregistMissionEvents();
        PopupManager.DestroyPopup(ref _popup);
    }

    private void OnQuestCompleted(IEventInfo info)
    {
        if (info.EventParam != QuestId)
            return;
        // Removed before activating, as a second such event would set the start of the week again.
        EventCollector.UnregistListener(EGlobalEventType.CompleteQuest, OnQuestCompleted);
        Activate();
    }

    /// <summary>
    /// Groups are chosen and saved before Open, which needs them. The popup is not shown here but
    /// put in the schedule; the ticket is kept so that Deactivate and OnRelease can cancel it.
    /// </summary>
    private void Activate()
    {
        (_saveData.IsActive, _saveData.WeeklyStartDate, _saveData.LastDailyResetDate) = (true, Today, Today);
        SelectGroups();
        _saveData.Save();
        Open();
        _unlockTicket = GlobalScheduler.ScheduleLook(
            OnRequestShowMissionCenter,
            () => _popup is not { IsShowing: true },
            ESchedulePriority.Medium
        );
    }

    /// <summary>
    /// In the save data only the flag is cleared; points and progress stay. With _info null,
    /// requests for the popup and claims come to nothing.
    /// </summary>
    private void Deactivate()
    {
        ReleaseButton();
        _unlockTicket?.Cancel();
        DayChangeNotifier.Unsubscribe(OnDayChanged);
        UnregistMissionEvents();
        (_info, _saveData.IsActive) = (null, false);
        _saveData.Save();
    }

    private void Open()
    {
        CreateInfo();
        DayChangeNotifier.Subscribe(OnDayChanged);
        InitButton();
    }

    private void CreateInfo()
    {
        _info = new MissionCenterInfo(_saveData);
        // The group may have changed, so the old listeners go before the types of the new group
        // are added.
        UnregistMissionEvents();
        foreach (var def in _info.MissionGroup?.GetAllDefs() ?? [])
            if (def.CompletionCondTypeEnum != EGlobalEventType.Unknown && _registeredEventTypes.Add(def.CompletionCondTypeEnum))
                EventCollector.RegistListener(def.CompletionCondTypeEnum, OnGlobalEventReceived);
    }

    private void UnregistMissionEvents()
    {
        foreach (var type in _registeredEventTypes)
            EventCollector.UnregistListener(type, OnGlobalEventReceived);
        _registeredEventTypes.Clear();
    }

    /// <summary>What the tables lack leaves the player what he has.</summary>
    private void SelectGroups()
    {
        // If 3 is asked for but is not in the tables, a saved 2 stays, and a saved 0 becomes 1.
        // This runs at activation and at the start of a week, so a new config value waits until
        // then.
        var (progress, mission) = (ProgressGroup, MissionGroup);
        _saveData.ProgressGroupID = StaticsMissionCenterProgress.HasGroup(progress)
            ? progress
            : Math.Max(_saveData.ProgressGroupID, DEFAULT_GROUP);
        _saveData.MissionGroupID = StaticsMissionCenterMission.GetGroup(mission) is not null
            ? mission
            : Math.Max(_saveData.MissionGroupID, DEFAULT_GROUP);
    }

    // ---- days and weeks

    /// <summary>What nobody has taken is gone. Weeks begin on the weekday on which the player began.</summary>
    private void BeginDay()
    {
        _saveData.TurnToToday();
        // Negative when the clock has gone back behind the start; the week then begins today,
        // without the weekly reset.
        var elapsed = (Today - _saveData.WeeklyStartDate.Date).Days;
        if (elapsed >= WEEKLY_CYCLE_DAYS)
        {
            _saveData.SegmentProgress.Weekly.Reset();
            // Moves by whole weeks: after 16 days, 16 / 7 * 7 is 14, so the new week is already
            // two days old and the weekday stays the same.
            _saveData.WeeklyStartDate = _saveData.WeeklyStartDate.Date.AddDays(elapsed / WEEKLY_CYCLE_DAYS * WEEKLY_CYCLE_DAYS);
            SelectGroups();
        }
        else if (elapsed < 0)
            _saveData.WeeklyStartDate = Today;
        _saveData.Save();
    }

    private void OnDayChanged()
    {
        BeginDay();
        // Comes after BeginDay, which may have picked other groups. An open popup still holds the
        // old _info, so it gets the new one before it redraws.
        CreateInfo();
        if (_popup is { IsShowing: true })
        {
            SetPopupData(_popup);
            _popup.TryRefresh();
        }
        RefreshReddot();
    }

    // ---- missions

    private void OnGlobalEventReceived(IEventInfo info)
    {
        var (isCounted, isDone) = (false, false);
        foreach (var def in _info?.MissionGroup?.GetAllDefs() ?? [])
        {
            // A mission with param 0 takes any event of its type; one with param 7 takes only
            // events with 7. Missions no longer in progress are passed over, so each completion is
            // reported once.
            if (
                def.CompletionCondTypeEnum != info.GlobalEventType
                || def.CompletionCondParam != 0 && def.CompletionCondParam != info.EventParam
                || _info!.GetMissionState(def.ID) != EMissionState.InProgress
            )
                continue;
            _saveData.SegmentMission.SetProgress(def.ID, MathUtil.Sum(_info.GetMissionProgress(def.ID), info.LastIncreasedCount));
            isCounted = true;
            if (_info.GetMissionState(def.ID) != EMissionState.Completable)
                continue;
            isDone = true;
            AnalyticsHelper.Mission.SendEvent_MissionComplete(
                AnalyticsHelper.Mission.CENTER,
                ToCycle(_saveData.LastDailyResetDate),
                AnalyticsHelper.Mission.DAILY,
                def.ID,
                def.CompletionCondCount,
                _info.GetMissionProgress(def.ID)
            );
        }
        // One request to save for the whole event, however many missions it counted for.
        if (isCounted)
            _saveData.ReserveSave();
        if (isDone)
            RefreshReddot();
    }

    private bool CompleteMission(int missionID)
    {
        // Only a Completable mission passes, so a second tap brings no more points.
        if (_info?.GetMissionState(missionID) != EMissionState.Completable || _info.MissionGroup?.GetDefByID(missionID) is not { } def)
            return false;
        _saveData.SegmentMission.SetCompleted(missionID);
        _saveData.SegmentProgress.AddPoint(def.RewardPointAmount);
        _saveData.Save();
        var (daily, weekly) = (_info.GetPoint(EMissionCenterProgressionType.Daily), _info.GetPoint(EMissionCenterProgressionType.Weekly));
        AnalyticsHelper.MissionMeaningful.SendMissionCenterMissionClear(missionID, daily, weekly);
        AnalyticsHelper.Mission.SendEvent_MissionClaim(
            ToCycle(_saveData.LastDailyResetDate),
            AnalyticsHelper.Mission.DAILY,
            missionID,
            def.RewardPointAmount,
            daily,
            weekly
        );
        return true;
    }

    /// <summary>Of the day and of the week. It is kept as taken, whatever those do who hear of it.</summary>
    private void ClaimAllProgressRewards()
    {
        if (_info is null)
            return;
        var claimed = _info
            .GetClaimable(EMissionCenterProgressionType.Daily)
            .Concat(_info.GetClaimable(EMissionCenterProgressionType.Weekly))
            .ToList();
        if (claimed.Count == 0)
            return;
        // Marked before anything is paid, so a listener that claims again during the payment finds
        // these already taken.
        foreach (var reward in claimed)
            _saveData.SegmentProgress.Of(reward.ProgressionTypeEnum).Claim(reward.ID);
        _saveData.ReserveSave();
        var (opID, claimID) = (AnalyticsHelper.Ids.New(), AnalyticsHelper.Ids.New());
        // Receipts are made before paying, so each holds the points and the cycle of this moment;
        // their events are sent once the payment is over. The two ids are shared by all that is
        // claimed together.
        var receipts = claimed.ConvertAll(def => CreateReceipt(def, claimed.IndexOf(def), claimed.Count, opID, claimID));
        Guard.TellAll(() =>
            SaveDataManager.SaveTogether(() =>
            {
                for (var i = 0; i < claimed.Count; i++)
                    RewardManager.Apply(claimed[i].Reward, EEarnLocationType.free, ANALYTICS_EARN_DETAIL, receipts[i], showAllyPopup: true);
            })
        );
        receipts.ForEach(static receipt => receipt.SendEvent_RewardClaim());
        var rewards = claimed.ConvertAll(static def => def.Reward);
        AnalyticsHelper.ResourcesMeaningful.SendEarnAnalytics(EEarnLocationType.free, ANALYTICS_EARN_DETAIL, rewards);
        RewardHelper.ReserveShowResultView(rewards, RESULT_PRIORITY, null);
    }

    /// <param name="place">Among those that are taken together, which have the same ids.</param>
    private AnalyticsHelper.RewardReceipt CreateReceipt(
        MissionCenterProgressDef def,
        int place,
        int claimedCount,
        string opID,
        string claimID
    )
    {
        var (daily, weekly) = (_info!.GetPoint(EMissionCenterProgressionType.Daily), _info.GetPoint(EMissionCenterProgressionType.Weekly));
        var isWeekly = def.ProgressionTypeEnum == EMissionCenterProgressionType.Weekly;
        var cycle = ToCycle(isWeekly ? _saveData.WeeklyStartDate : _saveData.LastDailyResetDate);
        return new(Send, opID, claimID, parent: null, isGeneric: false, isEggHatch: false);

        // Numbers run on across the claims: three claims with one reward each give 0, 1 and 2,
        // each out of 1 + 3 - 1 = 3. A single claim keeps its own index and count.
        void Send(AnalyticsHelper.RewardReceipt receipt, int index, int count, ERewardType type, int id, long amount) =>
            AnalyticsHelper.Mission.SendEvent_MissionClaim(
                receipt,
                cycle,
                $"{def.ProgressionTypeEnum}",
                def.ID,
                daily,
                weekly,
                index + place,
                count + claimedCount - 1,
                type,
                id,
                amount
            );
    }

    /// <summary>
    /// The invariant culture keeps the calendar of the device from changing the year.
    /// </summary>
    private static string ToCycle(DateTime start) => start.ToString("yyyyMMdd", CultureInfo.InvariantCulture);

    // ---- popup and button

    private void OnRequestShowMissionCenter()
    {
        // "&&" binds before "||": a popup is created only when there is none yet, and is kept for
        // the next time. Without active missions, or when creation fails, nothing is shown.
        if (
            _info is null
            || _popup is null
                && !PopupManager.TryCreatePopup(
                    new MissionCenterPopup.PopupContext(CompleteMission, ClaimAllProgressRewards, ShowMissionInfoGuide),
                    out _popup
                )
        )
            return;
        if (_popup.IsShowing)
            return;
        SetPopupData(_popup);
        _popup.Show(onHide: RefreshReddot);
    }

    private void SetPopupData(MissionCenterPopup popup) =>
        (popup.Data.Info, popup.Data.WeeklyResetDate) = (_info, _saveData.WeeklyStartDate.Date.AddDays(WEEKLY_CYCLE_DAYS));

    private static void ShowMissionInfoGuide() =>
        CommonGuideManager.ShowGuideTextPopup(
            EGuidePopupMode.OneGuide,
            LocaleKey.POPUP_MISSION_INFO_TITLE,
            LocaleKey.POPUP_MISSION_INFO_DESC_TITLE,
            LocaleKey.POPUP_MISSION_INFO_DESC
        );

    private void InitButton()
    {
        if (_info is null || _btnView.Exists())
            return;
        // Without the template the missions still run, only with no button, and RefreshReddot has
        // nothing to refresh.
        if (!Assets.Load<MissionCenterBtnView>(BUTTON_PATH).Exists(out var template))
        {
            Log.Error($"MissionCenterBtnView 프리팹 로드 실패. 경로={BUTTON_PATH}");
            return;
        }
        var button = _btnView = Templates.Copy(template);
        // The lambda reads _info when it is called, so it follows the new one made at each change
        // of day.
        button.Init(new MissionCenterBtnView.IngameButtonContext(OnRequestShowMissionCenter, () => _info?.HasNews ?? false));
        IngameButtonManager.AddButtonContext(
            EIngameButtonType.MissionCenter,
            onSetActiveButton: null,
            button.SetAlpha,
            () => button.RectTransformSelf,
            s_cinematicStartScale,
            button
        );
        RefreshReddot();
    }

    private void ReleaseButton()
    {
        IngameButtonManager.RemoveButtonContext(EIngameButtonType.MissionCenter);
        _btnView.Alive()?.Release();
        // Null lets InitButton build a new button when the missions are activated again.
        _btnView = null;
    }

    private void RefreshReddot() => _btnView.Alive()?.Refresh();
}
