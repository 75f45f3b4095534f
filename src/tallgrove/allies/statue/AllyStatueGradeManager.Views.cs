/*
 * Shows the statue's page and the banners that tell of a new grade or tier. CreateViews makes the
 * popup and registers its tab; ShowStatueView then opens it, with a statue model that is made at
 * the first showing and kept. RefreshStatueView copies the manager's state into the popup's data.
 * Banners wait in GlobalScheduler under two tickets, and ReleaseViews must cancel these before it
 * drops the views.
 */
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>The statue's page, and the banners for its grades.</summary>
public sealed partial class AllyStatueGradeManager
{
    private const string GRADE_UP_VIEW_PATH = "GradeUpView";
    private const string GRADE_UP_ON_STATUE_VIEW_PATH = "GradeUpOnStatuePopupView";
    private const string STATUE_WORLD_PATH = "AllyStatueWorld";
    private const float START_PLAY_DELAY = 0.5f;
    private const float START_PLAY_DELAY_AT_STAUEVIEW = 2.5f;
    /// <summary>
    /// Sets all three coordinates to 10000, which keeps the model far from the origin.
    /// </summary>
    private static readonly Vector3 s_worldPosition = new(10000);

    private StatuePopup? _statuePopup;
    private GradeUpView? _gradeUpView;
    private GradeUpOnStatuePopupView? _gradeUpOnStatueView;
    private AllyStatueWorld? _statueWorld;
    private ScheduleTicket? _gradeUpTicket;
    private ScheduleTicket? _tierUpTicket;

    /// <summary>
    /// IsInited is asked first, so Instance is not touched before there is a manager.
    /// </summary>
    public static bool IsShowingView => IsInited && Instance!._statuePopup is { IsShowing: true };

    /// <param name="onShow">Also when there is nothing to show.</param>
    public static void ShowStatueView(bool isSkipAnimation = false, Action? onShow = null)
    {
        // The callback runs in the other case too, so a caller that waits for it, such as the tab,
        // is not left hanging.
        if (Instance is { _currentDef: not null, _statuePopup: not null } manager)
            manager.OnShowStatueView(isSkipAnimation, onShow);
        else
            onShow?.Invoke();
    }

    /// <summary>The chapter goes, and with it all who listen.</summary>
    public static void ResetChapterResources() => Existing?.ReleaseViews();

    private void CreateViews()
    {
        // A popup that exists makes a second call do nothing, so the tab is not registered twice.
        // If the popup cannot be made, no tab is registered either.
        if (
            _statuePopup is not null
            || !PopupManager.TryCreatePopup(new StatuePopup.PopupContext { OnClickTierUpBtn = UpgradeStatueTier }, out _statuePopup)
        )
            return;
        TabViewManager.RegisterTabContext(
            ETabContentType.Ally_Statue,
            onDone => ShowStatueView(isSkipAnimation: true, onDone),
            () => _statuePopup?.Hide(),
            static () => EventCollector.HasEventCountWithParam(EGlobalEventType.Building_Interaction, ALLY_STATUE_BUILDING_ID),
            CanUpgradeStatueTier
        );
    }

    private void ReleaseViews()
    {
        // Tickets go first, because a banner still waiting would call Make and build a view again
        // after the release.
        _gradeUpTicket?.Cancel();
        _tierUpTicket?.Cancel();
        TabViewManager.UnregisterTabContext(ETabContentType.Ally_Statue);
        PopupManager.DestroyPopup(ref _statuePopup);
        foreach (var view in (SceneComponent?[])[_gradeUpView, _gradeUpOnStatueView, _statueWorld])
            view.Alive()?.Object.Destroy();
        (_gradeUpView, _gradeUpOnStatueView, _statueWorld, EvtSetNewTier, EvtReadyForNewTier) = (null, null, null, null, null);
    }

    private void OnShowStatueView(bool isSkipAnimation, Action? onShow)
    {
        // Made again only if it is missing or destroyed. Otherwise the same model is switched on
        // here and off when the popup hides.
        if (!_statueWorld.Exists())
        {
            _statueWorld = Templates.Copy(Assets.Load<AllyStatueWorld>(STATUE_WORLD_PATH)!);
            _statueWorld.Object.Position = s_worldPosition;
        }
        _statueWorld.Object.SetActive(true);
        RefreshStatueView();
        _statuePopup!.Show(isSkipAnimation, onShow, () => _statueWorld.Alive()?.Object.SetActive(false));
    }

    /// <summary>
    /// Needs _currentDef and _statuePopup, which ShowStatueView has checked.
    /// </summary>
    private void RefreshStatueView()
    {
        var current = _currentDef!;
        var reached = StaticsAllyStatueGrade.GetByAllyLvSum(_allyLevelSum)!;
        // What the page promises next: the grade already reached if a tier waits, else the
        // following one. At the highest grade it is the current one, so both columns show the same
        // values.
        var target = IsTierWaiting ? reached : current.NextGrade ?? current;
        var data = _statuePopup!.Data;
        (data.AllyLvSum, data.StatueGrade, data.CanUpgradeTier) = (_allyLevelSum, _statueGrade, IsTierWaiting);
        (data.GradeFloor, data.GradeCeiling) = (current.AllyLvSum, current.NextGradeCeiling);
        data.StarCount = StaticsAllyStatueGrade.GetStarCountInTier(current);
        data.TotalStarCount = StaticsAllyStatueGrade.GetTotalStarCountInTier(current.Tier);
        data.Buffs.Clear();
        // Only buffs found in both groups get a line. A missing target group counts as empty and
        // leaves the list bare.
        foreach (var next in StaticsAllyStatueBuff.GetGroup(target.BuffGroupID) ?? new AllyStatueBuffGroup(0, []))
            if (StaticsAllyStatueBuff.GetGroup(current.BuffGroupID)?.GetByBuffType(next.BuffType) is { } now)
                data.Buffs.Add(AllyStatueBuffPair.Of(now, next));
        _statueWorld.Alive()?.Show(StaticsAllyStatueMat.GetMatTypeByTier(_statueTier), data.StarCount);
    }

    /// <summary>By the dots on the way to its page.</summary>
    private static void TellTierWaits()
    {
        AllyManagementManager.NotifyNotificationStateChanged();
        TabViewManager.FindStrip(ETabContentType.Ally_Statue)?.RefreshRedDot(ETabContentType.Ally_Statue);
    }

    /// <summary>When the player sees the field again; on the statue's own page it shows by itself.</summary>
    private void ReserveGradeUpView(Dictionary<EStatType, float> before, Dictionary<EStatType, float> after)
    {
        if (_statuePopup is null or { IsShowing: true } || !BuildingManager.IsBuildingActive(ALLY_STATUE_BUILDING_ID))
            return;
        // Copied now, because the banner may play much later, when the fields already tell of
        // another grade.
        var grade = _statueGrade;
        var stars = StaticsAllyStatueGrade.GetStarCountInTier(_currentDef);
        var places = StaticsAllyStatueGrade.GetTotalStarCountInTier(_statueTier);
        // Each stat in after must also be in before, or the lookup throws.
        List<StatInfo> changes =
        [
            .. after.Select(stat => new StatInfo(
                stat.Key,
                before[stat.Key],
                stat.Value,
                stat.Value - before[stat.Key],
                AllyStatueBuffs.UnitOf(stat.Key),
                IsShow: false
            )),
        ];
        // Only the newest banner waits; an earlier one that has not played yet is dropped.
        _gradeUpTicket?.Cancel();
        _gradeUpTicket = GlobalScheduler.ScheduleLook(
            () => Make(ref _gradeUpView, GRADE_UP_VIEW_PATH).Alive()?.Play(grade, stars, places, changes, START_PLAY_DELAY),
            () => _gradeUpView.Alive() is not { IsPlaying: true },
            ESchedulePriority.Low
        );
    }

    private void CelebrateTier()
    {
        // Comes before the celebration, so the popup and the statue already hold the new tier when
        // it starts.
        RefreshStatueView();
        _statueWorld.Alive()?.PlayPS();
        _statuePopup!.CelebrateTier();
        var grade = _statueGrade;
        _gradeUpTicket?.Cancel(); // it would tell of an earlier grade
        _tierUpTicket?.Cancel();
        _tierUpTicket = GlobalScheduler.Schedule(
            () => Make(ref _gradeUpOnStatueView, GRADE_UP_ON_STATUE_VIEW_PATH).Alive()?.Play(grade, START_PLAY_DELAY_AT_STAUEVIEW),
            () => _gradeUpOnStatueView.Alive() is not { IsPlaying: true },
            ESchedulePriority.Low
        );
    }

    /// <summary>
    /// Reuses a view while it is alive and otherwise builds one from the path. The ref writes it
    /// back to the caller's field, where the next call and ReleaseViews find it.
    /// </summary>
    private static T? Make<T>(ref T? view, string path)
        where T : SceneComponent => view = view.Alive() ?? Overlay.Make<T>(path);
}
