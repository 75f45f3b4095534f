/*
 * Runs the journeys from load to release. OnPreInit reads the remote settings and the save, then
 * OnPostInit starts the content, unlocks it, or waits for the quest that does so. StartContent
 * fills the slot list and the set of absent allies from the save, then creates the view and begins
 * to listen; OnRelease takes this down again. Changes to allies, tags or the day end in
 * NotifyViewRefresh, and the red dot is worked out from the slots, the regions and the strongest
 * free team.
 */
namespace Tallgrove.Progress;

/// <summary>Sends friends who are not in the team on journeys, from which they bring presents.</summary>
public sealed partial class ExpeditionManager : ManagerBase<ExpeditionManager>
{
    public const int MAX_EXPEDITION_TEAM_COUNT = 3;
    public const int MAX_TEAM_MEMBER_COUNT = 5;

    private readonly List<ExpeditionSlotInfo> _slotInfos = [];
    private readonly List<ExpeditionRegionInfo> _regionInfos = [];
    /// <summary>
    /// Mirrors the ally ids in the slots, so that asking for one needs no walk through them. Change
    /// it through CacheAllyIds and UncacheAllyIds, which also clear the auto-set notice.
    /// </summary>
    private readonly HashSet<int> _expeditionAllyCache = [];
    /// <summary>
    /// The event types OnRelease walks to unregister OnRegionQuestProgress; a type registered but
    /// not noted here would stay registered.
    /// </summary>
    private readonly HashSet<EGlobalEventType> _regionQuestTypes = [];
    private ExpeditionSaveData _saveData = null!;
    private ExpeditionViewController? _viewController;
    private TimerToken? _slotTimer;
    private int _unlockQuestId;
    private int _regionGroupId;

    internal static ExpeditionManager? Loaded => IsInited ? Instance : null;

    /// <summary>Until its presents have been taken.</summary>
    public static bool IsAllyOnExpedition(int allyID) => Instance?._expeditionAllyCache.Contains(allyID) ?? false;

    /// <summary>Those who are away or back, in the order in which they have left.</summary>
    internal IReadOnlyList<ExpeditionSlotInfo> SlotInfos => _slotInfos;
    internal IReadOnlyList<ExpeditionRegionInfo> RegionInfos => _regionInfos;
    internal bool HasEnteredPopup => _saveData.HasEnteredPopup;

    internal void MarkPopupEntered() => _saveData.SetEnteredPopup(true);

    // ---- beginning and end

    protected override bool OnPreInit()
    {
        LoadRemoteConfig();
        return SaveDataManager.TryGetData(ref _saveData);
    }

    /// <summary>Only now: whoever hears of the journeys asks this manager.</summary>
    protected override bool OnPostInit()
    {
        // A quest id below 1 means no quest is needed: with 0 the content unlocks at once, with
        // 120 it waits until quest 120 is completed.
        if (_saveData.IsActive)
            StartContent();
        else if (_unlockQuestId < 1 || QuestManager.IsCompleted(_unlockQuestId))
            UnlockContent();
        else
            EventCollector.RegistListener(EGlobalEventType.CompleteQuest, OnContentUnlockQuestCompleted);
        return true;
    }

    protected override void OnRelease()
    {
        EventCollector.UnregistListener(EGlobalEventType.CompleteQuest, OnContentUnlockQuestCompleted);
        foreach (var type in _regionQuestTypes)
            EventCollector.UnregistListener(type, OnRegionQuestProgress);
        HearAllies(isOn: false);
        EndSlotActionProcessing();
        DayChangeNotifier.Unsubscribe(OnDayChanged);
        GlobalTimer.Unsubscribe(_slotTimer);
        _viewController?.Release();
        _slotInfos.Clear();
        _expeditionAllyCache.Clear();
    }

    private void LoadRemoteConfig()
    {
        _unlockQuestId = RemoteConfig.AB_EXPEDITION_QUEST_ID.GetRemoteConfigValue().IntValue();
        _regionGroupId = RemoteConfig.AB_EXPEDITION_REGION_GROUP.GetRemoteConfigValue().IntValue(-1);
    }

    private void OnContentUnlockQuestCompleted(IEventInfo info)
    {
        // The listener hears of other quests too, so the id decides.
        if (info.EventParam == _unlockQuestId)
            UnlockContent();
    }

    private void UnlockContent()
    {
        EventCollector.UnregistListener(EGlobalEventType.CompleteQuest, OnContentUnlockQuestCompleted);
        // A second run of StartContent would add the slots and subscriptions twice.
        if (_saveData.IsActive)
            return;
        // The clearing also sets IsActive to false, so SetActive has to come after it. Save comes
        // last, to take in what StartContent changes.
        _saveData.ClearAllSave();
        _saveData.SetActive(true);
        StartContent();
        _saveData.Save();
    }

    private void StartContent()
    {
        ValidateData();
        // Covers a day that changed while the game was closed; the subscription below covers one
        // that changes while it runs.
        _saveData.TryResetDailyIfNeeded();
        DayChangeNotifier.Subscribe(OnDayChanged);
        CreateRegionInfos();
        foreach (var slot in _saveData.Slots)
        {
            _slotInfos.Add(new ExpeditionSlotInfo(slot));
            // The set has to be full before anyone asks who can go, or friends who are away would
            // count as free.
            CacheAllyIds(slot.AllyIds);
        }
        _slotTimer = GlobalTimer.Subscribe(DateTime.MaxValue, _ => OnSlotTimerTick());
        foreach (var slot in _slotInfos)
            RegistPushMsg(slot);
        _viewController = new ExpeditionViewController(this);
        _viewController.CreateButtonView();
        // Last, because the handlers refresh the view and read the lists filled above.
        HearAllies(isOn: true);
    }

    private void OnDayChanged()
    {
        _saveData.TryResetDailyIfNeeded();
        NotifyViewRefresh();
    }

    // ---- who can go

    internal static List<IAllyInst> GetAvailableAlliesForExpedition() =>
        [.. AllyManagementManager.AllySet?.Values.Where(static ally => ally.IsCollected) ?? []];

    /// <summary>
    /// The pattern also fails for an ally FindAlly does not know, so the answer is then false.
    /// </summary>
    internal static bool IsAllyEquippedForExpedition(int allyID) => FindAlly(allyID) is { IsCollected: true, IsEquipped: true };

    internal static bool IsAllyTaggingForExpedition(int allyID) =>
        AllyTagManager.IsTaggingAlly(allyID) || AllyTagManager.IsTagReadyAlly(allyID);

    /// <summary>
    /// Ids below 1 are empty places: for 7, 0 and 9 the powers of 7 and 9 are added. No ids give 0.
    /// </summary>
    internal static float CalculateTotalAllyCombatPower(IEnumerable<int> allyIDs) =>
        allyIDs.Where(static id => id > 0).Sum(static id => StatCalculator.CalculateAllyCombatPower(id, -1));

    /// <summary>
    /// A friend is free if collected, not equipped, neither tagging nor ready to tag, and not in a
    /// slot. One who is back stays barred until the presents are taken.
    /// </summary>
    private bool IsValidExpeditionAlly(int allyID) =>
        FindAlly(allyID) is { IsCollected: true, IsEquipped: false }
        && !IsAllyTaggingForExpedition(allyID)
        && !_expeditionAllyCache.Contains(allyID);

    /// <summary>None, without a word, for one who has gone from the tables.</summary>
    private static IAllyInst? FindAlly(int allyID) => AllyManagementManager.AllySet?.GetValueOrDefault(allyID);

    private void CacheAllyIds(IEnumerable<int> allyIDs)
    {
        _expeditionAllyCache.UnionWith(allyIDs.Where(static id => id > 0));
        AllyManagementManager.ClearAutoSetNotice();
    }

    private void UncacheAllyIds(IEnumerable<int> allyIDs)
    {
        // Ids that are not in the set are passed over, so they need no filter here.
        _expeditionAllyCache.ExceptWith(allyIDs);
        AllyManagementManager.ClearAutoSetNotice();
    }

    private void HearAllies(bool isOn)
    {
        // Takes the handlers off before adding them, so that a repeated call with isOn leaves one
        // of each and not two.
        AllyManagementManager.EvtLevelUpDone -= OnAllyLevelUp;
        AllyManagementManager.EvtEquipEnd -= NotifyViewRefresh;
        AllyManagementManager.EvtUnequipEnd -= NotifyViewRefresh;
        AllyTagManager.EvtTagAllyStateChanged -= NotifyViewRefresh;
        EventCollector.UnregistListener(EGlobalEventType.Ally_GetSpecific, OnAllyGot);
        if (!isOn)
            return;
        AllyManagementManager.EvtLevelUpDone += OnAllyLevelUp;
        AllyManagementManager.EvtEquipEnd += NotifyViewRefresh;
        AllyManagementManager.EvtUnequipEnd += NotifyViewRefresh;
        AllyTagManager.EvtTagAllyStateChanged += NotifyViewRefresh;
        EventCollector.RegistListener(EGlobalEventType.Ally_GetSpecific, OnAllyGot);
    }

    private void OnAllyLevelUp(IAllyInst ally) => NotifyViewRefresh();

    private void OnAllyGot(IEventInfo info) => NotifyViewRefresh();

    // ---- what the main screen says

    /// <summary>Somebody is back, or a team could leave.</summary>
    internal bool ShouldShowQuickBtnRedDot() =>
        _slotInfos.Exists(static slot => slot.GetState() == EExpeditionSlotState.RewardConfirmed) || CanDispatchWithAvailableSlot();

    private bool CanDispatchWithAvailableSlot()
    {
        // First asks with boundless power whether a region would take any team at all, which
        // spares the sum over all allies when the answer is no.
        if (
            !HasAvailableExpeditionSlot
            || !_regionInfos.Exists(region => ValidateRegionForDispatch(region, float.MaxValue) == EStartExpeditionResult.Success)
        )
            return false;
        var power = CalcMaxFormableCombatPower();
        // Now with the real power: if a region asks for 5000 and the best team has 4200, the first
        // check passes and this one does not. A power of 0 means nobody is free.
        return power > 0 && _regionInfos.Exists(region => ValidateRegionForDispatch(region, power) == EStartExpeditionResult.Success);
    }

    /// <summary>
    /// Adds up the strongest five who are free: 90, 80, 70, 60, 50 and 40 give 350. With fewer than
    /// five it adds those there are.
    /// </summary>
    private float CalcMaxFormableCombatPower() =>
        (AllyManagementManager.AllySet?.Keys ?? [])
            .Where(IsValidExpeditionAlly)
            .Select(static id => StatCalculator.CalculateAllyCombatPower(id, -1))
            .OrderDescending()
            .Take(MAX_TEAM_MEMBER_COUNT)
            .Sum();

    private void NotifyViewRefresh()
    {
        // Without a view, as before StartContent has made one, both calls do nothing.
        _viewController?.RefreshExpeditionButtonRedDot();
        _viewController?.RefreshMainPopupIfShowing();
    }
}
