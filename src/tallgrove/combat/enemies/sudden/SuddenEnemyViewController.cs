/*
 * Drives the edge pointer, the camera look and the popup for a guest. The pointer and its host
 * object are made at the first SetIndicatorTarget and kept through scene changes until Release
 * destroys the host. A camera look is handed to the scheduler; when its turn comes, it sets
 * _currentEnemyTF and calls FocusingSuddenEnemy, which uses up that target. _isSpawnOnboarding
 * stays up from the request until the look is over, and the scheduler gets a condition that reads
 * it.
 */
namespace Tallgrove.Combat;

/// <summary>Shows that a guest has come, and where it is.</summary>
public sealed class SuddenEnemyViewController
{
    private const string PATH_BEHAVIOUR = "SuddenEnemy/SuddenEnemyViewController";
    private const string PATH_SUDDEN_ENEMY_INDICATOR_VIEW = "SuddenEnemy/SuddenEnemyIndicatorView";

    private SceneObject? _host;
    private SuddenEnemyIndicatorView? _indicatorView;
    private SuddenEnemySpawnPopup? _spawnPopup;
    private SceneObject? _currentEnemyTF;
    private ScheduleTicket? _scheduleTicket;
    private bool _isSpawnOnboarding;

    public void SetIndicatorTarget(SceneObject? player, SceneObject enemy, EEnemyType type)
    {
        // If either asset is missing nothing is made, the two calls below do nothing, and the next
        // request tries again.
        if (!_indicatorView.Exists())
            CreateIndicator();
        _indicatorView.Alive()?.SetTarget(player, enemy);
        _indicatorView.Alive()?.SetGuest(type);
    }

    public void ClearIndicatorTarget() => _indicatorView.Alive()?.ClearTarget();

    /// <summary>It goes with the main screen.</summary>
    public void SetVisible(bool isVisible)
    {
        // Before the first pointer there is no host, and the wish is not remembered for later.
        if (_host.Alive()?.Get<CanvasGroup>() is not { } group)
            return;
        if (isVisible)
            group.Show(blocksRaycasts: true, interactable: true);
        else
            group.Hide(blocksRaycasts: false, interactable: false);
    }

    /// <summary>The camera goes there when nothing else is shown. Only the last one who came counts.</summary>
    public void StartSpawnOnboarding(SceneObject enemy)
    {
        _scheduleTicket?.Cancel();
        // Must be up before scheduling, or the condition below would already read as finished.
        _isSpawnOnboarding = true;
        _scheduleTicket = GlobalScheduler.ScheduleLook(
            () =>
            {
                _currentEnemyTF = enemy;
                FocusingSuddenEnemy();
            },
            () => !_isSpawnOnboarding,
            ESchedulePriority.Medium
        );
    }

    public bool TryCreateSpawnPopup() =>
        PopupManager.TryCreatePopup(new SuddenEnemySpawnPopup.PopupContext { OnClickConfirm = FocusingSuddenEnemy }, out _spawnPopup);

    public void Release()
    {
        PopupManager.DestroyPopup(ref _spawnPopup);
        _scheduleTicket?.Cancel();
        _host.Alive()?.Destroy();
        (_host, _indicatorView, _scheduleTicket) = (null, null, null);
    }

    private void FocusingSuddenEnemy()
    {
        if (_currentEnemyTF.Exists(out var enemy))
            RenewOnboardingManager.FocusOnboardingTarget(
                enemy,
                zone: -1,
                () => _isSpawnOnboarding = false,
                LocaleKey.TOAST_SUDDENENEMY_TITLE.Locale(),
                LocaleKey.TOAST_SUDDENENEMY_DESC.Locale()
            );
        else
            _isSpawnOnboarding = false;
        // Forgotten once used, so a later call without a new target only lowers the flag.
        _currentEnemyTF = null;
    }

    private void CreateIndicator()
    {
        if (
            !Assets.Load<SceneObject>(PATH_BEHAVIOUR).Exists(out var template)
            || !Assets.Load<SuddenEnemyIndicatorView>(PATH_SUDDEN_ENEMY_INDICATOR_VIEW).Exists(out var view)
        )
            return;
        _host = template.Copy();
        _host.KeepWhenScenesChange();
        // SetVisible works through this group, and the pointer, copied under the host, goes with
        // it.
        if (_host.Get<CanvasGroup>() is null)
            _host.Add<CanvasGroup>();
        _indicatorView = Templates.Copy(view, _host);
        _indicatorView.Init();
    }
}
