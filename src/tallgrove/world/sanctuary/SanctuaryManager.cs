/*
 * Ties the blessings' save data, their running sessions, the bubble, the HUD and the player's
 * stats together. OnPreInit builds the parts over one SanctuarySaveData, and OnPostInit brings
 * saved sessions back; buildings and views register through the static methods. A click in the
 * bubble comes back as UpgradeInput or ActivateInput and acts on the presenter's
 * VisibleBuildingID. Starting or ending a blessing goes through OnBuffChanged, which updates
 * building, bubble, HUD and stats. Update is run by the FrameCaller, counts the sessions down and
 * spaces out the redraws and saves.
 */
namespace Tallgrove.World;

/// <summary>One sanctuary in the field, for those who show its blessing.</summary>
/// <param name="viewTF">Over it hangs the bubble.</param>
/// <param name="onSetBuffVisual">Shows whether it blesses; true: without a movement.</param>
public sealed class SanctuaryBuildingHandler(int sanctuaryID, SceneObject viewTF, Action<ESanctuaryBuffVisualState, bool> onSetBuffVisual)
{
    public int SanctuaryID => sanctuaryID;
    public SceneObject ViewTF => viewTF;

    public void SetBuffVisualState(ESanctuaryBuffVisualState state, bool immediate) => onSetBuffVisual(state, immediate);
}

/// <summary>
/// The blessings of the sanctuaries. Each is raised for good and woken for a while, and helps only in the zone where it was woken.
/// </summary>
public sealed class SanctuaryManager : ManagerBase<SanctuaryManager>
{
    /// <summary>
    /// All three intervals are in the unit of Time.Delta and run only while some blessing is
    /// active, since Update returns early otherwise.
    /// </summary>
    private const float ACTIVATION_SAVE_INTERVAL = 5;
    private const float HUD_REFRESH_INTERVAL = 1;
    private const float GAUGE_REFRESH_INTERVAL = 0.1f;

    private readonly Dictionary<int, SanctuaryBuildingHandler> _buildingHandlers = [];
    /// <summary>
    /// Kept as a field so that GetStat does not make a new delegate on each call.
    /// </summary>
    private readonly Func<SanctuaryActivationInst, EStatType, float> _resolveBuffValue;
    private SanctuarySaveData _saveData = null!;
    private SanctuaryBuffRegistry _buffRegistry = null!;
    private SanctuaryActivationController _activationController = null!;
    private SanctuaryUpgradeController _upgradeController = null!;
    private SanctuaryUpgradePresenter _upgradePresenter = null!;
    /// <summary>
    /// Null while no HUD view is registered, so its callers use ?. and the blessings run on without
    /// it.
    /// </summary>
    private SanctuaryBuffHudPresenter? _buffHudPresenter;
    private FrameCaller? _driver;
    private float _saveElapsed;
    private float _hudRefreshElapsed;
    private float _gaugeRefreshElapsed;
    private int _cachedZoneID = -1;

    public override string LoggerColorHex => "6b8e23";

    public SanctuaryManager() => _resolveBuffValue = ResolveBuffValue;

    // ---- what the blessings give

    /// <summary>As a share: 0.1 is ten per cent.</summary>
    public static float GetStat(EStatType statType) =>
        Instance is { } manager && manager._activationController.HasAnyActiveSession
            ? manager._activationController.GetActiveBuffValue(ZoneManager.GetCurStage(), statType, manager._resolveBuffValue)
            : 0;

    public static PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) =>
        new(statType, LocaleKey.PLAYER_STAT_TYPE_SANCTUARY_BUFF, EValueUnit.Buff, GetStat(statType));

    public static bool HasAnyBuffUpgraded() => Instance?._buffRegistry.HasAnyUpgraded ?? false;

    public static bool IsAllBuffsMaxLevel() => Instance?._buffRegistry.IsAllMaxLevel ?? false;

    public static int GetBuffLevel(int buildingID) => Instance?._saveData.GetBuffLevel(buildingID) ?? 0;

    public static List<SanctuaryBuffInfo>? GetBuffInfos() => Instance?._buffRegistry.GetAll();

    // ---- the buildings

    public static void RegistSanctuaryHandler(int buildingID, SanctuaryBuildingHandler handler)
    {
        // A second handler for the same building is not taken, and its visual is not synced. The
        // first is synced at once, because a session loaded from the save may already be running.
        if (Instance?._buildingHandlers.TryAdd(buildingID, handler) ?? false)
            SyncBuildingBuffVisual(buildingID);
    }

    public static void UnregistSanctuaryHandler(int buildingID)
    {
        // The bubble follows the handler's ViewTF, so it goes before the handler does.
        HideView(buildingID);
        Existing?._buildingHandlers.Remove(buildingID);
    }

    /// <summary>Without a movement: it has blessed before it was seen.</summary>
    public static void SyncBuildingBuffVisual(int buildingID)
    {
        if (Instance is not { } manager)
            return;
        var isActive = manager._activationController.GetActiveSession(buildingID) is not null;
        var state = isActive ? ESanctuaryBuffVisualState.Activating : ESanctuaryBuffVisualState.Inactive;
        manager.ApplyBuffVisual(buildingID, state, immediate: true);
    }

    /// <summary>The player has come to that sanctuary.</summary>
    public static void ShowView(int buildingID) => Instance?.OnShowView(buildingID);

    public static void HideView(int buildingID) => Existing?.OnHideView(buildingID);

    // ---- the main screen

    public static void RegisterViewContext(SanctuaryUpgradeViewContext viewContext) =>
        Instance?._upgradePresenter.RegisterViewContext(viewContext, Instance.UpgradeInput, Instance.ActivateInput);

    public static void UnregisterViewContext()
    {
        if (Existing is not { } manager)
            return;
        CurrencyManager.OnAddCurrencyAmount -= manager.OnAddCurrencyAmount;
        manager._upgradePresenter.UnregisterViewContext();
    }

    public static void RegisterBuffHudView(SanctuaryBuffHudView view)
    {
        if (Instance is not { } manager)
            return;
        manager._buffHudPresenter = new SanctuaryBuffHudPresenter(view, manager._activationController, manager._buffRegistry.GetInfoOrNull);
        // Drawn now, as Update would redraw it only while a session runs, and up to a second
        // later.
        manager._buffHudPresenter.Refresh();
    }

    public static void UnregisterBuffHudView()
    {
        if (Existing is not { } manager)
            return;
        manager._buffHudPresenter?.Release();
        manager._buffHudPresenter = null;
    }

    // ---- beginning and end

    protected override bool OnPreInit()
    {
        if (SaveDataManager.GetData<SanctuarySaveData>() is not { } saveData)
        {
            Logger.Error(nameof(OnPreInit), "SaveData is null");
            return false;
        }
        _saveData = saveData;
        // Order matters: the delegates below bind to the registry and the activation controller as
        // they are now, so both must exist first.
        _buffRegistry = new SanctuaryBuffRegistry(saveData.GetBuffLevel);
        _activationController = new SanctuaryActivationController(
            WriteSegment,
            saveData.RemoveActivationSegment,
            () => saveData.ReserveSave()
        );
        _upgradeController = new SanctuaryUpgradeController(_buffRegistry.GetInfoOrNull, IncreaseBuffLevel);
        _upgradePresenter = new SanctuaryUpgradePresenter(
            _buffRegistry.GetInfoOrNull,
            _activationController.GetActiveSession,
            NeedsGuideHand
        );
        _driver = FrameCaller.Create("SANCTUARY_ACTIVATION_MANAGER", Update);
        return true;
    }

    protected override bool OnPostInit()
    {
        _activationController.LoadFromSegments(_saveData.GetActivationSegments());
        // Set before subscribing, so the first zone change is compared with the real zone and not
        // with -1.
        _cachedZoneID = ZoneManager.GetCurStage();
        ZoneManager.RegistOnChangeCurrentZone(OnChangeCurrentZone);
        return true;
    }

    protected override void OnRelease()
    {
        ZoneManager.UnregistOnChangeCurrentZone(OnChangeCurrentZone);
        CurrencyManager.OnAddCurrencyAmount -= OnAddCurrencyAmount;
        _driver.Alive()?.Release();
        _upgradePresenter.UnregisterViewContext();
        _buffHudPresenter?.Release();
    }

    /// <summary>
    /// One segment for each building: SetActivationSegment replaces the earlier one.
    /// LevelAtActivate is stored along, so that a loaded blessing keeps its value even if the level
    /// was raised meanwhile.
    /// </summary>
    private void WriteSegment(SanctuaryActivationInst session) =>
        _saveData.SetActivationSegment(
            new SanctuaryActivationSaveSegment(session.BuildingID, session.ZoneID, session.RemainSeconds, session.LevelAtActivate)
        );

    private void IncreaseBuffLevel(int buildingID)
    {
        _saveData.TryIncreaseBuffLevel(buildingID);
        // TryUpgrade relies on this Save running before it saves the currency; a reserved save
        // could undo that order.
        _saveData.Save();
    }

    // ---- the bubble

    private void OnShowView(int buildingID)
    {
        if (!_buildingHandlers.TryGetValue(buildingID, out var handler))
        {
            Logger.Error(nameof(OnShowView), $"buildingID : {buildingID} 에 대한 핸들러가 없습니다.");
            return;
        }
        // Taken off first, so that showing twice still leaves one subscription, and a failed Show
        // leaves none.
        CurrencyManager.OnAddCurrencyAmount -= OnAddCurrencyAmount;
        if (_upgradePresenter.Show(buildingID, handler.ViewTF))
            CurrencyManager.OnAddCurrencyAmount += OnAddCurrencyAmount;
    }

    private void OnHideView(int buildingID)
    {
        // Hide is false when another sanctuary's bubble is up, and then the subscription must stay
        // for that one.
        if (_upgradePresenter.Hide(buildingID))
            CurrencyManager.OnAddCurrencyAmount -= OnAddCurrencyAmount;
    }

    private void OnAddCurrencyAmount(ECurrencyType type, int amount) => _upgradePresenter.RefreshVisible();

    private static bool NeedsGuideHand(SanctuaryBuffInfo info) =>
        !info.IsMaxLevel && QuestManager.HasQuestByCompletionTypeWithGuide(EGlobalEventType.Upgrade_Sanctuary, info.BuildingID);

    private void UpgradeInput()
    {
        var buildingID = _upgradePresenter.VisibleBuildingID;
        if (!_upgradeController.TryUpgrade(buildingID))
        {
            AudioHelper.PlaySFX(SoundData.Button_Click);
            return;
        }
        AudioHelper.PlaySFX(SoundData.upgrade_0);
        CombatStatToastViewManager.TryShow(EPlayerScreenState.Upgrade);
        EventCollector.AddEventCount(EGlobalEventType.Upgrade_Sanctuary, 1, buildingID);
        // Level, price and values have changed. Stats are not announced: a running blessing keeps
        // the value of LevelAtActivate, and the new level counts from the next activation.
        _upgradePresenter.RefreshVisible();
    }

    private void ActivateInput() => TryActivateBuff(_upgradePresenter.VisibleBuildingID);

    // ---- blessings come and go

    internal bool TryActivateBuff(int buildingID)
    {
        // The level is read once and fixes both the session's value and its duration: woken at
        // level 2, it takes row 2 for both, whatever is bought later. If TryActivate refuses,
        // nothing is shown or played.
        if (
            _buffRegistry.GetInfoOrNull(buildingID) is not { Level: var level } info
            || !_activationController.TryActivate(buildingID, level, ZoneManager.GetCurStage(), info.GetDurationAtLevel(level))
        )
            return false;
        AudioHelper.PlaySFX(SoundData.upgrade_0);
        // The session exists by now, which the refreshes need, since they read it.
        OnBuffChanged(buildingID, ESanctuaryBuffVisualState.Activating);
        CombatStatToastViewManager.TryShow(EPlayerScreenState.BuffOn);
        return true;
    }

    private void OnEnded(int buildingID)
    {
        OnBuffChanged(buildingID, ESanctuaryBuffVisualState.Inactive);
        // No farewell while another blessing still works in the player's zone.
        if (!_activationController.HasActiveSession(ZoneManager.GetCurStage()))
            CombatStatToastViewManager.TryShow(EPlayerScreenState.BuffOff);
    }

    private void OnBuffChanged(int buildingID, ESanctuaryBuffVisualState state)
    {
        ApplyBuffVisual(buildingID, state, immediate: false);
        _upgradePresenter.RefreshVisible();
        _buffHudPresenter?.Refresh();
        PlayerStatManager.NotifyChanged();
    }

    /// <summary>
    /// A building without a handler is passed over; it gets its state when it registers.
    /// </summary>
    private void ApplyBuffVisual(int buildingID, ESanctuaryBuffVisualState state, bool immediate) =>
        _buildingHandlers.GetValueOrDefault(buildingID)?.SetBuffVisualState(state, immediate);

    /// <summary>
    /// With a blessing in zone 2 only, going from 2 to 3 shows BuffOff, and going back shows
    /// BuffOn. A repeat of the same zone shows BuffOn again but does not announce stats.
    /// </summary>
    private void OnChangeCurrentZone(int zoneID, EZoneType zoneType)
    {
        var previousZoneID = _cachedZoneID;
        _cachedZoneID = zoneID;
        _buffHudPresenter?.Refresh();
        if (previousZoneID != zoneID)
            PlayerStatManager.NotifyChanged();
        if (_activationController.HasActiveSession(zoneID))
            CombatStatToastViewManager.TryShow(EPlayerScreenState.BuffOn);
        else if (previousZoneID != zoneID && _activationController.HasActiveSession(previousZoneID))
            CombatStatToastViewManager.TryShow(EPlayerScreenState.BuffOff);
    }

    /// <summary>A blessing gives what it gave when it was woken.</summary>
    private float ResolveBuffValue(SanctuaryActivationInst session, EStatType statType) =>
        _buffRegistry.GetInfoOrNull(session.BuildingID) is { } info && ConvertToStatType(info.BuffType) == statType
            ? info.GetBuffUpgradeInfoAtLevel(session.LevelAtActivate)?.BuffValue ?? 0
            : 0;

    /// <summary>
    /// A type not listed becomes Unknown, so ResolveBuffValue gives 0 for it when asked for one of
    /// the four stats here.
    /// </summary>
    private static EStatType ConvertToStatType(ESanctuaryBuffType type) =>
        type switch
        {
            ESanctuaryBuffType.RadiationResist => EStatType.Mutant_Radiation_Adaptation,
            ESanctuaryBuffType.Attack => EStatType.Damage,
            ESanctuaryBuffType.Defense => EStatType.Damage_Reduction,
            ESanctuaryBuffType.HPRegen => EStatType.HP_Regen,
            _ => EStatType.Unknown,
        };

    private void Update()
    {
        if (!_activationController.HasAnyActiveSession)
            return;
        // Ticked first, so the gauge, timer and save below see the lowered times, and ended
        // blessings have already gone through OnEnded.
        _activationController.Tick(Time.Delta, OnEnded);
        if (IsDue(ref _gaugeRefreshElapsed, GAUGE_REFRESH_INTERVAL))
            _buffHudPresenter?.RefreshGauge();
        if (IsDue(ref _hudRefreshElapsed, HUD_REFRESH_INTERVAL))
        {
            _buffHudPresenter?.Refresh();
            _upgradePresenter.RefreshVisibleTimer();
        }
        if (!IsDue(ref _saveElapsed, ACTIVATION_SAVE_INTERVAL))
            return;
        // The segments must take the present remaining times before the save is reserved; between
        // these syncs they lag by up to about five seconds.
        _activationController.SyncActiveSegments();
        _saveData.ReserveSave();
    }

    /// <summary>
    /// The counter restarts at 0 and drops the excess: with frames of 0.016 and an interval of 0.1
    /// it fires on the seventh frame, at 0.112, and never twice in one frame.
    /// </summary>
    private static bool IsDue(ref float elapsed, float interval)
    {
        elapsed += Time.Delta;
        if (elapsed < interval)
            return false;
        elapsed = 0;
        return true;
    }
}
