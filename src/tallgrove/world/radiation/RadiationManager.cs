/*
 * Turns the density around the player into exposure, and exposure into weaker stats, toasts and
 * the dial. Areas register themselves; once a second Update calls Tick, which averages their
 * densities, lets RadiationExposure climb or fall, and refreshes the bound view. Stat code asks
 * GetStat, whose result follows the exposure level, so a change of level has to be announced
 * through PlayerStatManager. SetExposure goes round the tick and sets a value directly. Binding a
 * view also registers the guide that explains radiation, unless that step is complete.
 */
namespace Tallgrove.World;

/// <summary>Green air makes the player weak, and tells him so.</summary>
public sealed class RadiationManager : ManagerBase<RadiationManager>
{
    private const float UPDATE_TICK_INTERVAL = 1;
    private const int RADIATION_ONBOARDING_STEP_ID = 7001;
    private const int RADIATION_ONBOARDING_ORDER = 1;

    /// <summary>
    /// Areas the player is in, without duplicates, as a second entry would weigh double in the
    /// average. Stay events register again and again, so RegisterRadiationArea checks first.
    /// </summary>
    private readonly List<RadiationArea> _activeRadiationAreas = [];
    private RadiationExposure _exposure = null!;
    private int _currentRadiationDensity;
    private float _playerRadiationAdaptation;
    private float _tickTimer;
    private FrameCaller? _behaviour;
    private RadiationView? _radiationView;
    private ScheduleTicket? _onboardingTicket;

    /// <summary>The air of nests is always fresh.</summary>
    public static bool IsStayingEggHatcher { get; set; }
    public static bool DEV_NoRadiationChange { get; set; }

    /// <summary>
    /// Static flags outlive the manager instance, so a restart has to put them back by hand.
    /// </summary>
    static RadiationManager() => Restart.Register(static () => IsStayingEggHatcher = DEV_NoRadiationChange = false);

    // ---- where the player breathes

    public static void RegisterRadiationArea(RadiationArea area)
    {
        if (IsInited && !Instance!._activeRadiationAreas.Contains(area))
            Instance._activeRadiationAreas.Add(area);
    }

    public static void UnregisterRadiationArea(RadiationArea area) => Existing?._activeRadiationAreas.Remove(area);

    public static void ClearActiveAreas()
    {
        Existing?._activeRadiationAreas.Clear();
        // With no areas and no exposure Update stops ticking, so the old density would otherwise
        // stay for the next RefreshView.
        Existing?._currentRadiationDensity = 0;
    }

    // ---- what it does

    /// <summary>Below 0: the share that it takes.</summary>
    public static float GetStat(EStatType statType)
    {
        // No manager or no debuff gives 0. That also ends a call for Mutant_Radiation_Immunity
        // itself before the immunity is asked for below, since GetDebuff knows no debuff for it.
        if (Instance?._exposure.GetDebuff(statType) is not (> 0 and var debuff))
            return 0;
        // Immunity takes away its share of the debuff: a debuff of 0.3 with an immunity of 0.5
        // gives -0.15.
        return -debuff
            * (1 - StatCalculator.CalculatePlayerStat(EPlayerStatCalculateCategory.Player, (int)EStatType.Mutant_Radiation_Immunity));
    }

    public static PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) =>
        new(statType, LocaleKey.PLAYER_STAT_TYPE_RADIATION_EXPOSURE, EValueUnit.Buff, GetStat(statType));

    /// <summary>As after a long rest.</summary>
    public static void ClearRadiationExposure() => Existing?.SetExposure(0);

    public static void DEV_ClearAllRadiation() => ClearRadiationExposure();

    public static void DEV_SetRadiationExposure(float target) => Instance?.SetExposure(target);

    public static float DEV_GetRadiationExposure() => Instance?._exposure.Value ?? 0;

    public static int DEV_GetExposureLevel() => Instance?._exposure.Level ?? 0;

    public static float DEV_GetMaxRadiationExposure() => Instance?._exposure.Max ?? 0;

    // ---- what is shown

    public static void SetRadiationUI(RadiationView view) => Instance?.Bind(view);

    protected override bool OnPreInit()
    {
        // RadiationExposure uses the place in this list as the level and reads each level's
        // beginning from the entry before, so the order matters.
        _exposure = new RadiationExposure([.. StaticsRadiationDebuff.GetAll().OrderBy(static def => def.ExposureLevel)]);
        _behaviour = FrameCaller.Create("RadiationManagerBehaviour", Update);
        return true;
    }

    protected override bool OnPostInit()
    {
        PlayerStatManager.RegistOnChanged(RefreshPlayerRadiationAdaptation);
        // The callback only hears of later changes, so the first value is fetched here.
        RefreshPlayerRadiationAdaptation();
        return true;
    }

    protected override void OnRelease()
    {
        PlayerStatManager.UnregistOnChanged(RefreshPlayerRadiationAdaptation);
        // A guide still waiting for its turn must not open after the manager is gone.
        GlobalScheduler.CancelSchedule(_onboardingTicket);
        _behaviour.Alive()?.Release();
    }

    private void RefreshPlayerRadiationAdaptation() =>
        _playerRadiationAdaptation = StatCalculator.CalculatePlayerStat(
            EPlayerStatCalculateCategory.Player,
            (int)EStatType.Mutant_Radiation_Adaptation
        );

    private void Update()
    {
        // LastDelta keeps the ticks going once more after the exposure reaches 0. From 5 in fresh
        // air a tick falls to 0 with a delta of -5; the next has a delta of 0 and shows the trend
        // as steady. Only then is there rest.
        if (_activeRadiationAreas.Count == 0 && _exposure is { Value: 0, LastDelta: 0 })
            return;
        _tickTimer += Time.Delta;
        if (_tickTimer < UPDATE_TICK_INTERVAL)
            return;
        // Subtracting keeps the remainder: a timer at 1.02 goes on from 0.02, so ticks do not
        // drift later.
        _tickTimer -= UPDATE_TICK_INTERVAL;
        Tick();
    }

    private void Tick()
    {
        _currentRadiationDensity = IsStayingEggHatcher ? 0 : GetAverageDensity();
        // With 0 seconds the exposure stands still, but Breathe still runs so that LastDelta
        // becomes 0 and the dial shows no arrow.
        var seconds = CharacterBase.CanDamage && !DEV_NoRadiationChange ? UPDATE_TICK_INTERVAL : 0;
        // A fall counts as a change too: from level 2 to 1 the toast of level 1 appears, while the
        // return to level 0 is silent.
        if (_exposure.Breathe(_currentRadiationDensity, _playerRadiationAdaptation, seconds))
            OnChangeLevel(isTold: _exposure.Level > 0);
        RefreshView();
    }

    private int GetAverageDensity()
    {
        // Destroyed areas go first, since they would be asked for a density and would also count
        // in the divisor.
        _activeRadiationAreas.RemoveAll(static area => area.IsDestroyed);
        var sum = 0;
        foreach (var area in _activeRadiationAreas)
            sum += area.CurrentDensity;
        // Overlapping areas are averaged, not added: 80 and 20 give 50. Whole-number division
        // drops the fraction, so 10 and 5 give 7.
        return _activeRadiationAreas.Count > 0 ? sum / _activeRadiationAreas.Count : 0;
    }

    private void SetExposure(float value)
    {
        // The next tick comes a full interval after the new value.
        _tickTimer = 0;
        if (_exposure.Set(value))
            OnChangeLevel(isTold: false);
        RefreshView();
    }

    private void OnChangeLevel(bool isTold)
    {
        PlayerStatManager.NotifyChanged();
        if (isTold)
            IngameToastMessage.Show($"TOAST_RADIATION_LV{_exposure.Level}".Locale());
        CombatStatToastViewManager.TryShow(EPlayerScreenState.Default);
    }

    private void Bind(RadiationView view)
    {
        _radiationView = view;
        view.Init(static () => ShowGuide(null));
        // A new view needs the present state at once, because Update may be at rest and would not
        // send it.
        RefreshView();
        RegisterRadiationGuideOnboarding();
    }

    private void RefreshView()
    {
        var data = new RadiationHazardViewData(
            _exposure.Value,
            _exposure.LevelShare,
            _exposure.Level,
            _exposure.Trend,
            _currentRadiationDensity,
            _playerRadiationAdaptation,
            _exposure.LastDelta
        );
        _radiationView.Alive()?.UpdateHazardView(data);
    }

    // ---- what is explained

    private void RegisterRadiationGuideOnboarding()
    {
        if (RenewOnboardingManager.IsComplete(RADIATION_ONBOARDING_STEP_ID))
            return;
        RenewOnboardingManager.RegistTask(
            new OnboardingRunTimeTask_CustomAction(ScheduleGuide, null),
            new OnboardingTaskData(RADIATION_ONBOARDING_STEP_ID, RADIATION_ONBOARDING_ORDER, 0)
        );
    }

    private void ScheduleGuide()
    {
        // One waiting ticket is enough, however often the task runs. The guide waits until no
        // other guide popup is open and no onboarding target is in focus; the step is completed
        // through the popup's callback, not when it is scheduled.
        if (!GlobalScheduler.IsTicketValid(_onboardingTicket))
            _onboardingTicket = GlobalScheduler.ScheduleLook(
                static () => ShowGuide(static () => RenewOnboardingManager.CompleteForced(RADIATION_ONBOARDING_STEP_ID)),
                static () => !CommonGuideManager.IsShowingGuideTextPopup && !RenewOnboardingManager.IsFocusingOnboardingTarget,
                ESchedulePriority.Medium
            );
    }

    private static void ShowGuide(Action? onComplete) =>
        CommonGuideManager.ShowGuideTextPopup(
            EGuidePopupMode.TwoGuide,
            LocaleKey.CHAPTER2_RADIATION_HELP_TITLE,
            LocaleKey.CHAPTER2_RADIATION_HELP_REGION_TITLE,
            LocaleKey.CHAPTER2_RADIATION_HELP_REGION_DESC,
            LocaleKey.CHAPTER2_RADIATION_HELP_RAD_TITLE,
            LocaleKey.CHAPTER2_RADIATION_HELP_RAD_DESC,
            onComplete,
            EGuideDecoType.Radiation
        );
}
