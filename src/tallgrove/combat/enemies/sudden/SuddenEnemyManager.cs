/*
 * Decides whether and when a guest comes, and keeps the day's count in the save data. Start opens
 * a visit if the remote settings, the chapter and the player's level allow it; a level too low
 * leaves a subscription that tries again. During the visit a routine ticks the controller: a
 * defeat comes back through OnDie, which saves a wait, and the end of that wait through
 * OnReadySpawn, which frees the slot and calls CreateEnemy. Stop drops the controller but not the
 * saved waits, from which the next visit rebuilds its timers.
 */
using System.Collections;

namespace Tallgrove.Combat;

/// <summary>Lets a lost guest wander into the chapter now and then, so many times a day.</summary>
public sealed class SuddenEnemyManager : ManagerBase<SuddenEnemyManager>
{
    private readonly record struct RemoteConfigData(
        bool IsEnable,
        int Level,
        float Exp,
        int DailyKillCount,
        int SpawnInterval,
        int ABGroupID
    )
    {
        /// <summary>
        /// Read once in OnPreInit, so the settings hold until the manager is set up again. Any
        /// switch value but 1 means off.
        /// </summary>
        public static RemoteConfigData Read() =>
            new(
                RemoteConfig.AB_SE_ON.GetRemoteConfigValue().IntValue() == 1,
                RemoteConfig.AB_SE_LV.GetRemoteConfigValue().IntValue(),
                RemoteConfig.AB_SE_XP.GetRemoteConfigValue().FloatValue(),
                RemoteConfig.AB_SE_DKC.GetRemoteConfigValue().IntValue(),
                RemoteConfig.AB_SE_RI.GetRemoteConfigValue().IntValue(),
                RemoteConfig.AB_SE_GRP.GetRemoteConfigValue().IntValue()
            );
    }

    /// <summary>
    /// Living guests and saved waits share this limit.
    /// </summary>
    private const int MAX_ENEMY_COUNT = 1;
    private const int DAYS_PER_YEAR = 365;
    private const double TICK = 1;

    private SuddenEnemySaveData? _saveData;
    private RemoteConfigData _remoteConfigData;
    private SuddenEnemyController? _controller;
    private SuddenEnemyViewController? _viewCon;
    private Routine? _coUpdate;

    public static void Start() => Instance?.OnStart();

    public static void Stop()
    {
        if (IsInited)
            Instance?.OnStop();
    }

    public static void SetVisibleUI(bool isVisible)
    {
        if (IsInited)
            Instance?._viewCon?.SetVisible(isVisible);
    }

    public static void NotifyPlayerRevived(PlayableCharacter? player)
    {
        if (IsInited)
            Instance?._controller?.NotifyPlayerRevived(player);
    }

    /// <summary>At once, whatever the day, the level and the settings say.</summary>
    public static void DEV_ForceSpawn() => Instance?.ForceSpawn();

    protected override bool OnPreInit()
    {
        _saveData = SaveDataManager.GetData<SuddenEnemySaveData>();
        _remoteConfigData = RemoteConfigData.Read();
        ResetDailyKillCountIfNeeded();
        DayChangeNotifier.Subscribe(ResetDailyKillCountIfNeeded);
        _viewCon = new SuddenEnemyViewController();
        return true;
    }

    protected override void OnRelease()
    {
        DayChangeNotifier.Unsubscribe(ResetDailyKillCountIfNeeded);
        UserManager.OnChangedLevelData -= OnChangedLevel;
        EndVisit();
        _viewCon?.Release();
        (_saveData, _viewCon) = (null, null);
    }

    private void OnStart()
    {
        // Taken off first, so repeated starts leave at most one subscription; removing one that is
        // not there does nothing.
        UserManager.OnChangedLevelData -= OnChangedLevel;
        if (!_remoteConfigData.IsEnable || Chapter.CurrentChapter <= 0) // only chapters have places for guests
            return;
        if (CheckLevelExp())
        {
            CreateInst();
            CreateEnemy();
        }
        else
            UserManager.OnChangedLevelData += OnChangedLevel;
    }

    private void OnStop()
    {
        UserManager.OnChangedLevelData -= OnChangedLevel;
        EndVisit();
        _viewCon?.ClearIndicatorTarget();
        _saveData?.ReserveSave();
    }

    private void EndVisit()
    {
        _coUpdate?.Stop();
        _controller?.Release();
        (_coUpdate, _controller) = (null, null);
    }

    private void OnChangedLevel(LevelData data)
    {
        if (CheckLevelExp())
            OnStart();
    }

    private bool CheckLevelExp() => UserManager.LevelData.HasReached(_remoteConfigData.Level, _remoteConfigData.Exp);

    private void CreateInst()
    {
        if (_saveData is null || _controller is not null)
            return;
        _controller = new SuddenEnemyController(StaticsSuddenEnemy.GetGroup(_remoteConfigData.ABGroupID), OnDie, OnReadySpawn);
        // Each wait runs from the saved moment of defeat, so time spent away counts. With an
        // interval of 600 and a defeat 700 seconds ago the timer is due at the first tick.
        foreach (var pending in _saveData.GetSpawnDateDatas())
            _controller.CreateDateTimer(pending.UID, pending.LastKilledDateUTC, _remoteConfigData.SpawnInterval);
        _coUpdate?.Stop();
        _coUpdate = Application.StartRoutine(Co_Update());
    }

    private IEnumerator Co_Update()
    {
        while (_controller is not null)
        {
            _controller.Update();
            yield return CoroutineUtil.WaitForSeconds(TICK);
        }
    }

    /// <summary>Whoever is missing comes, unless all of today have been here.</summary>
    private void CreateEnemy()
    {
        if (_controller is null || _saveData is null || _saveData.KilledDailyEnemyCount >= _remoteConfigData.DailyKillCount)
            return;
        EventCollector.AddEventCount(EGlobalEventType.Open_SuddenEnemy);
        // One living guest gives 1 - 1 - 0 = 0 and one wait gives 1 - 0 - 1 = 0; with neither
        // there is one try. The number is fixed before the loop, so a failed spawn is not repeated
        // endlessly.
        for (var free = MAX_ENEMY_COUNT - _controller.EnemyCount - _saveData.GetSpawnDateTimerCount(); free > 0; free--)
            TrySpawnAndSetIndicator();
    }

    private void TrySpawnAndSetIndicator()
    {
        if (_controller?.TrySpawnEnemy() != true || _controller.GetEnemyTfLastSpawned() is not { } enemy)
            return;
        SetIndicatorTarget(enemy);
        _viewCon?.StartSpawnOnboarding(enemy);
    }

    private void SetIndicatorTarget(SceneObject enemy) =>
        _viewCon?.SetIndicatorTarget(StageHelper.GetPlayerTF(), enemy, _controller?.LastSpawnedEnemyDef?.TypeEnum ?? EEnemyType.Unknown);

    private void OnReadySpawn(long uid)
    {
        // Dropped before CreateEnemy, which would otherwise still count this wait as a taken slot.
        _saveData?.RemoveSpawnDate(uid);
        _saveData?.ReserveSave();
        CreateEnemy();
    }

    private void OnDie()
    {
        if (_controller is null || _saveData is null)
            return;
        if (_controller.GetEnemyTfLastSpawned() is { } other)
            SetIndicatorTarget(other);
        else
            _viewCon?.ClearIndicatorTarget();
        // Once the day is full, as can happen with a forced spawn, a defeat neither counts nor
        // starts a wait.
        if (_saveData.KilledDailyEnemyCount >= _remoteConfigData.DailyKillCount)
            return;
        var now = GameClock.Now;
        // The count before this defeat fills the upper 32 bits, a day number the lower. Count 2 on
        // day 100 of year 2000 gives 2 × 4294967296 + 730100 = 8590664692.
        var uid = (long)_saveData.KilledDailyEnemyCount << 32 | (uint)(now.Year * DAYS_PER_YEAR + now.DayOfYear);
        _controller.CreateDateTimer(uid, now, _remoteConfigData.SpawnInterval);
        _saveData.AddSpawnDate(uid, now);
        // AddSpawnDate has raised the count by now. With a limit of 3, the third defeat enters
        // OnDie at 2 and is the one that sets the date.
        if (_saveData.KilledDailyEnemyCount >= _remoteConfigData.DailyKillCount)
            _saveData.LastMaxKilledDateUTC = GameClock.Today;
        _saveData.ReserveSave();
    }

    private void ResetDailyKillCountIfNeeded()
    {
        if (_saveData is null || !GameClock.IsNewDay(_saveData.LastMaxKilledDateUTC))
            return;
        _saveData.Clear();
        _saveData.LastMaxKilledDateUTC = GameClock.Today;
        // The timers go with their saved waits, so none is left to fire for a wait already
        // cleared. During OnPreInit there is no controller yet, and this step and the next do
        // nothing.
        _controller?.ClearDateTimers();
        CreateEnemy();
    }

    private void ForceSpawn()
    {
        // Opens a visit if none runs, without the checks of OnStart; a living guest still stops
        // the spawn.
        CreateInst();
        if (_controller is { EnemyCount: > 0 })
            Log.Warning("[SuddenEnemyManager] 이미 살아있는 돌발 몬스터가 있습니다.");
        else
            TrySpawnAndSetIndicator();
    }
}
