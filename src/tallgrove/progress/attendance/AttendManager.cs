/*
 * Decides when the daily presents begin, hands out one for each new day and shows the board. An
 * active save opens at once; otherwise the manager waits for a quest and then for a move to a home
 * building before it activates. Each day change leads through CheckDayChanged and ScheduleClaim to
 * ExecuteClaim, which moves to the next step if the board is full, rebuilds the board, claims and
 * opens the popup. The save data holds the lasting state, and the board is a snapshot made anew
 * from it.
 */
namespace Tallgrove.Progress;

/// <summary>One present for each day on which the player comes. A day missed costs nothing.</summary>
public sealed class AttendManager : ManagerBase<AttendManager>
{
    private const int DEFAULT_STEP_GROUP = 1;
    /// <summary>
    /// Building ids from 1 to 6, both included, count as home.
    /// </summary>
    private const int PLAYER_NEST_BUILDING_ID_MIN = 1;
    private const int PLAYER_NEST_BUILDING_ID_MAX = 6;
    private const string ANALYTICS_EARN_DETAIL = "attend";
    private const string ATTEND_ICON_PATH = "Attend/AttendIcon";

    /// <param name="QuestId">Opens the presents.</param>
    private readonly record struct AttendRemoteConfig(bool IsEnable, int QuestId, int StepGroup)
    {
        /// <summary>
        /// The feature is on for the value 1 and no other. A step group below 1 is raised to 1.
        /// </summary>
        public static AttendRemoteConfig Load() =>
            new(
                RemoteConfig.AB_ATTEND_ON.RemoteConfigToInt() == 1,
                RemoteConfig.AB_ATTEND_QUEST_ID.RemoteConfigToInt(),
                Math.Max(RemoteConfig.AB_ATTEND_STEP_GROUP.RemoteConfigToInt(), DEFAULT_STEP_GROUP)
            );
    }

    private AttendRemoteConfig _remoteConfig;
    private AttendSaveData _saveData = null!;
    private AttendBoard? _attendBoard;
    /// <summary>
    /// While this ticket is valid a claim is already waiting, and CheckDayChanged does not add a
    /// second.
    /// </summary>
    private ScheduleTicket? _dayChangedTicket;
    /// <summary>
    /// Made when it is first shown and used again after that.
    /// </summary>
    private AttendPopup? _attendPopup;
    private RectTransform? _hamburgerButtonRTF;
    /// <summary>
    /// Filled by a claim and handed over when the popup asks to show the reward, so that the result
    /// comes after the stamp.
    /// </summary>
    private List<RewardInfo> _pendingResultRewardInfos = [];

    public static void SetHamburgerButtonRTF(RectTransform? button) => Instance?._hamburgerButtonRTF = button;

    /// <summary>Claims today's present, if there is one.</summary>
    public static void TryCheckDayChange() => Instance?.CheckDayChanged();

    public static void RequestShowAttend() => Instance?.OnRequestShowAttend();

    /// <summary>
    /// Begins without asking for the quest or the remote switch, but not if the presents are active
    /// already.
    /// </summary>
    public static void DEV_ActivateForcedAttend()
    {
        if (Instance is { _saveData.IsActive: false } manager)
            manager.ActivateAttend();
    }

    public static void DEV_DeactivateAttend() => Instance?.DeactivateAttend();

    public static void DEV_ForcedNextDay()
    {
        if (Instance is not { _attendBoard: not null } manager)
            return;
        // Puts the date back to what it is before any claim, then schedules directly, without the
        // tests of CheckDayChanged.
        manager._saveData.LastClaimedDate = default;
        manager.ScheduleClaim(isFirst: false);
    }

    public static void DEV_ClearAttendData()
    {
        Instance?.DeactivateAttend();
        Instance?._saveData.ResetAll();
    }

    // ---- beginning and end

    protected override bool OnPreInit()
    {
        if (SaveDataManager.GetData<AttendSaveData>() is not { } saveData)
            return false;
        (_saveData, _remoteConfig) = (saveData, AttendRemoteConfig.Load());
        // A board once begun goes on even if the remote switch is now off; that switch is read
        // again when the board is full. A quest completed in an earlier session activates at once,
        // without the walk home.
        if (saveData.IsActive)
            Open();
        else if (_remoteConfig.IsEnable && QuestManager.IsCompleted(_remoteConfig.QuestId))
            ActivateAttend();
        else if (_remoteConfig.IsEnable)
        {
            ShowInSideMenu(); // whoever presses it too early hears that he only has to wait
            EventCollector.RegistListener(EGlobalEventType.CompleteQuest, OnCompleteQuest);
        }
        return true;
    }

    protected override void OnRelease()
    {
        StopWaiting();
        DayChangeNotifier.Unsubscribe(CheckDayChanged);
        _dayChangedTicket?.Cancel();
        PopupManager.DestroyPopup(ref _attendPopup);
    }

    private void OnCompleteQuest(IEventInfo info)
    {
        // The event comes for every quest. After the right one, the listener for quests is
        // exchanged for one for buildings.
        if (info.EventParam != _remoteConfig.QuestId)
            return;
        StopWaiting();
        EventCollector.RegistListener(EGlobalEventType.Move_to_Building, OnMoveToBuilding);
    }

    /// <summary>At home there is time for presents.</summary>
    private void OnMoveToBuilding(IEventInfo info)
    {
        if (info.EventParam is < PLAYER_NEST_BUILDING_ID_MIN or > PLAYER_NEST_BUILDING_ID_MAX)
            return;
        StopWaiting();
        ActivateAttend();
    }

    /// <summary>
    /// Takes away both listeners, whichever of them is there, so it can be called at any stage of
    /// the waiting.
    /// </summary>
    private void StopWaiting()
    {
        EventCollector.UnregistListener(EGlobalEventType.CompleteQuest, OnCompleteQuest);
        EventCollector.UnregistListener(EGlobalEventType.Move_to_Building, OnMoveToBuilding);
    }

    /// <summary>
    /// The group has to be set before Open, because the board's step is looked up through it.
    /// </summary>
    private void ActivateAttend()
    {
        (_saveData.IsActive, _saveData.ABGroupID) = (true, _remoteConfig.StepGroup);
        _saveData.Save();
        Open();
        ScheduleClaim(isFirst: true);
    }

    private void Open()
    {
        CreateAttendBoard();
        DayChangeNotifier.Subscribe(CheckDayChanged);
        ShowInSideMenu();
    }

    private void ShowInSideMenu() =>
        SideMenuManager.RegisterSideMenu(ESideMenuContentType.AttendBoard, OnRequestShowAttend, ATTEND_ICON_PATH, LocaleKey.BUTTON_ATTEND);

    private void DeactivateAttend()
    {
        SideMenuManager.UnregisterSideMenu(ESideMenuContentType.AttendBoard);
        DayChangeNotifier.Unsubscribe(CheckDayChanged);
        (_attendBoard, _dayChangedTicket, _saveData.IsActive) = (null, null, false);
        _saveData.Save();
    }

    // ---- the board

    private void CreateAttendBoard()
    {
        // Worked out anew for each board, so a step just cleared gives way to the next one here.
        _saveData.CurrentStep = ResolveCurrentStep();
        if (StaticsAttendReward.GetStep(_saveData.CurrentStep) is { } step)
            _attendBoard = new AttendBoard(step, _saveData, IsCurrentDayClaimable());
        else
            Log.Error($"[AttendManager - CreateAttendBoard] RewardStep is null. step={_saveData.CurrentStep}");
    }

    /// <summary>
    /// Takes the first step of the group's list that is not cleared: with 1, 2, 3 and 1 cleared, it
    /// is 2. When all are cleared it is EndlessStep, however often that has been done. Without a
    /// list the saved step is kept.
    /// </summary>
    private int ResolveCurrentStep()
    {
        if (StaticsAttendStepAB.Get(_saveData.ABGroupID) is not { StepList.Count: > 0 } def)
        {
            Log.Error($"[AttendManager - ResolveCurrentStep] StepList is null or empty. abGroupID={_saveData.ABGroupID}");
            return _saveData.CurrentStep;
        }
        foreach (var step in def.StepList)
            if (!_saveData.IsStepCleared(step))
                return step;
        return def.EndlessStep;
    }

    private bool IsCurrentDayClaimable() => GameClock.IsNewDay(_saveData.LastClaimedDate);

    /// <summary>The next board, or the end of all, if somebody has switched them off.</summary>
    private void OnStepTransition()
    {
        // Must come before the next CreateAttendBoard, since it marks CurrentStep as cleared and
        // that call overwrites it.
        _saveData.ClearStep();
        _remoteConfig = AttendRemoteConfig.Load();
        if (!_remoteConfig.IsEnable)
        {
            DeactivateAttend();
            return;
        }
        // The player's group changes between two boards, not in the middle of one.
        _saveData.ABGroupID = _remoteConfig.StepGroup;
        _saveData.Save();
    }

    // ---- a day's present

    private void CheckDayChanged()
    {
        if (_attendBoard is not null && IsCurrentDayClaimable() && _dayChangedTicket is not { IsValid: true })
            ScheduleClaim(isFirst: false);
    }

    /// <summary>
    /// The claim is held back while the popup is showing, as it would use the same popup again. The
    /// very first one also waits for a running unlock cinematic.
    /// </summary>
    private void ScheduleClaim(bool isFirst) =>
        _dayChangedTicket = GlobalScheduler.ScheduleLook(
            () => ExecuteClaim(isFirst),
            () => _attendPopup is not { IsShowing: true } && !(isFirst && ContentUnlockCinematicManager.IsPlaying),
            ESchedulePriority.Medium
        );

    private void ExecuteClaim(bool isFirst)
    {
        // A full board stays until the next claim is due. With seven days, day 7 fills it, and the
        // claim after that clears the step and takes day 1 of the next board.
        if (_attendBoard is { IsAllClaimed: true })
            OnStepTransition();
        // The transition may just have switched the presents off.
        if (!_saveData.IsActive)
            return;
        // The old board still holds yesterday's CurrentDay and claimable flag, so a new one is
        // needed before claiming.
        CreateAttendBoard();
        var isClaimed = TryClaimCurrentDay();
        // Kept for the moment the popup closes. If midnight passed while it was open, the old
        // ticket is dropped so that it cannot block the new day, and the check is made again.
        var claimedOn = GameClock.Today;
        TryShowAttendPopup(
            isClaimed,
            () =>
            {
                if (isFirst)
                    PlayUnlockCinematic();
                if (!GameClock.IsNewDay(claimedOn))
                    return;
                _dayChangedTicket = null;
                CheckDayChanged();
            }
        );
    }

    /// <summary>It is kept as taken, whatever those do who hear of it.</summary>
    private bool TryClaimCurrentDay()
    {
        // A day that brings no rewards is not claimed, and neither the save data nor the date is
        // touched.
        if (
            _attendBoard is not { } board
            || board.GetDayState(board.CurrentDay) != EAttendDayState.Claimable
            || board.GetDayRewards(board.CurrentDay) is not { Count: > 0 } rewards
        )
            return false;
        // Step and day make the key, so day 5 of step 2 gives attend_2_5.
        var key = $"attend_{_saveData.CurrentStep}_{board.CurrentDay}";
        _pendingResultRewardInfos = [.. rewards];
        // Day and date are written and the save reserved before the reward is given. In the other
        // order, a failure while giving it could leave the day open to be claimed again.
        _saveData.AddClaimedDay(board.CurrentDay);
        _saveData.LastClaimedDate = GameClock.Today;
        _saveData.ReserveSave();
        Guard.TellAll(() => RewardManager.Receive(rewards, EEarnLocationType.free, ANALYTICS_EARN_DETAIL, showAllyPopup: true, key));
        AnalyticsHelper.MissionMeaningful.SendAttendRewardClaim(_saveData.CurrentStep, board.CurrentDay);
        return true;
    }

    /// <summary>
    /// Opening the board from the side menu claims nothing. Before activation a toast names the
    /// quest's completion count instead.
    /// </summary>
    private void OnRequestShowAttend()
    {
        if (_saveData.IsActive)
            TryShowAttendPopup(isClaimAnim: false, null);
        else
            IngameToastMessage.Show(LocaleKey.TOAST_ATTEND_DENIED.Locale(StaticsQuest.Get(_remoteConfig.QuestId)?.CompletionCondCount));
    }

    private void TryShowAttendPopup(bool isClaimAnim, Action? onHide)
    {
        // If the popup cannot be made, nothing is shown and onHide is not run.
        if (_attendPopup is null && !PopupManager.TryCreatePopup(new AttendPopup.PopupContext(ShowClaimedDayReward), out _attendPopup))
            return;
        // A popup already showing is closed first, and the new data is set between Hide and Show,
        // because showing reads it.
        if (_attendPopup.IsShowing)
            _attendPopup.Hide(skipAnim: true);
        (_attendPopup.Data.AttendBoardView, _attendPopup.Data.IsClaimAnim) = (_attendBoard, isClaimAnim);
        _attendPopup.Show(onHide: onHide);
    }

    private void ShowClaimedDayReward()
    {
        RewardResultView.Show(_pendingResultRewardInfos, null);
        // A new list is put in place instead of clearing the old one, which has just been handed
        // to the result view.
        _pendingResultRewardInfos = [];
    }

    /// <summary>From now on the presents are in the side menu.</summary>
    private void PlayUnlockCinematic()
    {
        // The cinematic needs the button as its destination. Without it, the Open_Attend event is
        // not counted either.
        if (!_hamburgerButtonRTF.Exists())
            return;
        EventCollector.AddEventCount(EGlobalEventType.Open_Attend);
        ContentUnlockCinematicManager.Play(
            new ContentUnlockCinematicRequest
            {
                IconSprite = Assets.Load<Sprite>(ATTEND_ICON_PATH),
                LocalizedTitle = LocaleKey.BUTTON_ATTEND.Locale(),
                Destination = _hamburgerButtonRTF,
            }
        );
    }
}
