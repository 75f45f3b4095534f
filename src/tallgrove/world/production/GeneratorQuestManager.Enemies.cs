namespace Tallgrove.World;

/// <summary>Which creature is about, and when the next one comes.</summary>
public sealed partial class GeneratorQuestManager
{
    private const string PATH_BEHAVIOUR = "GeneratorQuest/Prefabs/GeneratorEnemyBehaviour";

    private GeneratorEnemyBehaviour? _enemyBehaviour;

    /// <summary>A chapter begins. It may have no stations.</summary>
    public static void LoadBehaviour() => Instance?.OnLoadBehaviour();

    public static void UnloadBehaviour() => Existing?.ReleaseEnemies();

    public static void NotifyPlayerRevived(PlayableCharacter? player) =>
        (Instance?._enemyBehaviour.Alive()?.Enemy).Alive()?.TryReacquireAfterRevive(player);

    /// <summary>Its creature is about.</summary>
    public static bool IsStartQuest(GeneratorCollectionQuestInfo quest) =>
        Instance?._enemyBehaviour.Alive() is { Enemy: not null } behaviour && behaviour.Info == quest;

    private void OnLoadBehaviour()
    {
        if (CurrentQuest is null)
            return;
        if (!Assets.Load<GeneratorEnemyBehaviour>(PATH_BEHAVIOUR).Exists(out var template))
        {
            Log.Error($"유효하지 않은 프리팹 경로입니다. path : {PATH_BEHAVIOUR}");
            return;
        }
        _enemyBehaviour = Templates.Copy(template);
        _enemyBehaviour.OnLostTarget += OnLostTarget;
        _enemyBehaviour.OnDieTarget += OnPlayerDiedByEnemy;
        _enemyBehaviour.LoadBehaviour(Chapter.CurrentChapter);
        StartQuest();
        // the game was closed before it came, and the next station waits for it
        if (CurrentQuest is { IsWatchedDirect: false } quest && HasUnseen(quest))
            GlobalScheduler.ScheduleLook(() => TryPlayDirect(quest.Chapter, null), static () => !IsPlayingDirect, ESchedulePriority.Medium);
    }

    private void ReleaseEnemies()
    {
        _enemyBehaviour.Alive()?.Object.Destroy();
        _enemyBehaviour = null;
    }

    private void CompleteEnemyQuest() => _enemyBehaviour.Alive()?.CompleteQuest();

    /// <summary>
    /// Calls the creature that the station wants, once its page has been seen, and unless the player carries the whole amount.
    /// </summary>
    private void StartQuest()
    {
        if (!_enemyBehaviour.Exists() || CurrentBuilding is not { IsActivated: true, HasFirstEnter: true, IsStartedRefine: false } building)
            return;
        if (
            building.CurrentCollection is not { IsActivated: true, IsRewardable: false } quest
            || UserManager.GetCargoAmount(quest.ConditionCollectionType) >= quest.ConditionCollectionAmount
        )
            return;
        _enemyBehaviour.StartQuset(quest);
        RefreshField(building);
    }

    /// <summary>The camera shows the creature.</summary>
    private bool TryFocusQuestTarget()
    {
        StartQuest();
        if (!(_enemyBehaviour.Alive()?.Enemy).Exists(out var enemy) || _enemyBehaviour!.Info is not { } quest)
            return false;
        quest.Segment.HasFirstFocusTarget = true;
        ReserveSave();
        var hold = MainScreen.Hide(withTopBar: true);
        hold.TakesStick = false; // the camera gives it back earlier
        RenewOnboardingManager.FocusOnboardingTarget(enemy.Object, GetZoneID(quest.Building), hold.Expire, "", "");
        return true;
    }

    /// <summary>Each once by itself.</summary>
    private void FocusQuestTargetByFirstFocus()
    {
        if (_enemyBehaviour.Alive()?.Info is { Segment.HasFirstFocusTarget: false })
            TryFocusQuestTarget();
    }
}
