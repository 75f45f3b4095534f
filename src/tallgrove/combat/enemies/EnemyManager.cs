/*
 * Keeps the register of a chapter's enemies, by list, kind and zone, from Init until Release. Init
 * subscribes to deaths, regeneration and quest changes, registers the enemies, and only then
 * starts swarms, restores countdowns and sets quest marks, since these read the register. A death
 * adds a saved countdown and a finished regeneration removes it. Zones can be switched one by one
 * or all together, and _disabledZoneIds links the two.
 */
namespace Tallgrove.Combat;

/// <summary>All enemies of a chapter: brings them to life, remembers who is beaten, and finds them for others.</summary>
public sealed partial class EnemyManager : IEnemyDataProvider
{
    private const float SAVE_SOON = 0.3f;

    /// <summary>
    /// Includes enemies of Unknown kind, which the two dictionaries leave out.
    /// </summary>
    private readonly List<EnemyCharacter> _enemys = [];
    private readonly Dictionary<EEnemyType, List<EnemyCharacter>> _enemyDict = [];
    private readonly Dictionary<int, List<EnemyCharacter>> _enemyDictByZone = [];
    /// <summary>
    /// Zones switched off by themselves. SetAllFieldEnemies respects them when it turns everything
    /// on again.
    /// </summary>
    private readonly HashSet<int> _disabledZoneIds = [];
    private readonly List<EnemySwarm> _enemySwarms = [];

    /// <summary>The kinds that quests ask for.</summary>
    private readonly HashSet<EEnemyType> _tempTargetEnemies = [];
    private EnemySaveData? _saveData;
    private Action<SceneObject, int>? _onEarnExpEvent;

    /// <summary>Once for each enemy that falls.</summary>
    public static event Action<EEnemyType>? OnKilledEnemyEvent;

    static EnemyManager() => Restart.Register(() => OnKilledEnemyEvent = null);

    /// <summary>When all enemies are in the scene.</summary>
    /// <param name="onEarnExpEvent">Where experience was earned, and how much.</param>
    public void Init(Action<SceneObject, int>? onEarnExpEvent)
    {
        // Fetched once and kept until Release clears it.
        _saveData ??= SaveDataManager.GetData<EnemySaveData>();
        _onEarnExpEvent = onEarnExpEvent;
        StageHelper.RegisterDataProvider<IEnemyDataProvider>(this);
        // Static events: each subscription here needs its counterpart in Release, or a released
        // manager would go on reacting to deaths.
        EnemyCharacter.OnDieEvent += OnDieEnemy;
        EnemyCharacter.OnRegenCompleteEvent += OnRegenCompleteEnemy;
        QuestManager.OnChangeQuestStatus += OnChangeKillQuestStatus;
        RegisterEnemies();
        _enemySwarms.AddRange(SceneObject.FindAll<EnemySwarm>(includeInactive: true));
        _enemySwarms.ForEach(static swarm => swarm.Init());
        SyncRegenData();
        RefreshExclamationEnemies();
        SuddenEnemyManager.Start();
    }

    public void Release()
    {
        // First of all, so that screen, time and scheduler are free again even if the chapter is
        // left during a celebration.
        EndCelebration();
        ResumeScheduler();
        EnemyCharacter.OnDieEvent -= OnDieEnemy;
        EnemyCharacter.OnRegenCompleteEvent -= OnRegenCompleteEnemy;
        QuestManager.OnChangeQuestStatus -= OnChangeKillQuestStatus;
        _tempTargetEnemies.Clear();
        _disabledZoneIds.Clear();
        foreach (var enemy in _enemys)
            enemy.Alive()?.Release();
        _enemys.Clear();
        _enemyDict.Clear();
        _enemyDictByZone.Clear();
        foreach (var swarm in _enemySwarms)
            swarm.Alive()?.Release();
        _enemySwarms.Clear();
        SuddenEnemyManager.Stop();
        (_saveData, _onEarnExpEvent) = (null, null);
    }

    private void RegisterEnemies()
    {
        // far zones sleep
        _enemys.AddRange(SceneObject.FindAll<EnemyCharacter>(includeInactive: true).Where(static enemy => enemy.Object.ActiveSelf));
        if (_enemys.Count == 0)
            Log.Error("[EnemyManager] 필드에 Enemy가 없습니다.");
        foreach (var enemy in _enemys)
        {
            // Neither initialised nor found by kind or zone.
            if (enemy.EnemyType == EEnemyType.Unknown)
                continue;
            if (!enemy.IsInited) // who bars a door
                enemy.Init();
            // Every enemy starts culled, until DisableCull is called for it.
            enemy.EnableCull();
            _enemyDict.AddTo(enemy.EnemyType, enemy);
            // After Init, because the zone may come from static data that only initialisation
            // loads.
            _enemyDictByZone.AddTo(enemy.ZoneID, enemy);
        }
    }

    // ---- who was beaten before the game was closed

    /// <summary>The document counts by kind: the first ones of a kind take the countdowns that still run.</summary>
    private void SyncRegenData()
    {
        foreach (var (type, enemies) in _enemyDict)
        {
            if (
                _saveData?.GetRegenDatas(type) is not { Count: > 0 } saved
                || StaticsEnemyUnit.GetDataByType(type) is not { CanAutoRegen: true } def
            )
                continue;
            // A copy, because RemoveRegenData below changes the saved records during the loop.
            EnemyRegenSaveSegment[] records = [.. saved];
            // Stops at the shorter of the two. With three enemies and two records, the first two
            // are looked at and the third simply stays alive.
            for (var i = 0; i < Math.Min(enemies.Count, records.Length); i++)
            {
                var start = records[i].StartRegenTime;
                // With a delay of 60 seconds, a record 40 seconds old still counts down, while one
                // of 60 or more is removed and its enemy stands. A start in the future is removed
                // too, or the wait could last far too long.
                if (start > GameClock.Now || GameClock.SecondsSince(start) >= def.GenDelaySec) // another device's clock was ahead
                    _saveData.RemoveRegenData(type);
                else
                    enemies[i].ShowDelayTime(start);
            }
        }
    }

    /// <summary>
    /// The counterpart to AddRegenData in OnDieEnemy: the countdown is over, so its record must not
    /// return at the next start.
    /// </summary>
    private void OnRegenCompleteEnemy(EnemyCharacter enemy)
    {
        _saveData?.RemoveRegenData(enemy.EnemyType);
        ReserveSave(useLoosySave: enemy.Rarity < EEnemyRarityType.Elite);
    }

    private void ReserveSave(bool useLoosySave)
    {
        if (useLoosySave)
            _saveData?.ReserveLoosySave();
        else
            _saveData?.ReserveSave(SAVE_SOON);
    }

    // ---- whom quests ask for

    private void OnChangeKillQuestStatus(EGlobalEventType type, int questID)
    {
        // Other quest events cannot change whom a kill quest asks for, so the marks stay as they
        // are.
        if (type is EGlobalEventType.UnlockZone_Kill or EGlobalEventType.Kill_SpecificEnemy)
            RefreshExclamationEnemies();
    }

    private void RefreshExclamationEnemies()
    {
        RefreshQuestTargets();
        foreach (var (type, enemies) in _enemyDict)
        {
            // Goes over all enemies of each kind, also those no longer wanted, so that their marks
            // go away. SetEnableExclamation ignores calls that change nothing.
            foreach (var enemy in enemies)
                enemy.Alive()?.SetEnableExclamation(_tempTargetEnemies.Contains(type));
        }
    }

    private void RefreshQuestTargets()
    {
        // Rebuilt from nothing, so finished quests leave no kinds behind; a null answer counts as
        // empty.
        _tempTargetEnemies.Clear();
        _tempTargetEnemies.UnionWith(QuestManager.GetTargetEnemyTypes() ?? []);
    }

    // ---- all of them

    public void EnableEnemiesInZone(int zoneID) => SetEnemiesInZone(zoneID, isActive: true);

    public void DisableEnemiesInZone(int zoneID) => SetEnemiesInZone(zoneID, isActive: false);

    private void SetEnemiesInZone(int zoneID, bool isActive)
    {
        // A zone without registered enemies is not remembered as disabled either.
        if (!_enemyDictByZone.TryGetValue(zoneID, out var enemies))
            return;
        if (isActive)
            _disabledZoneIds.Remove(zoneID);
        else
            _disabledZoneIds.Add(zoneID);
        foreach (var enemy in enemies)
            enemy.Alive()?.Object.SetActive(isActive);
    }

    public void EnableAllFieldEnemies() => SetAllFieldEnemies(isActive: true);

    public void DisableAllFieldEnemies() => SetAllFieldEnemies(isActive: false);

    private void SetAllFieldEnemies(bool isActive)
    {
        foreach (var swarm in _enemySwarms)
            swarm.Alive()?.Object.SetActive(isActive);
        // Switching off reaches every zone, switching on skips those disabled singly. If zone 3
        // was disabled, turning all off and on again leaves it off. The set itself is not changed
        // here, so the other zones do come back.
        foreach (var (zoneID, enemies) in _enemyDictByZone)
            if (!isActive || !_disabledZoneIds.Contains(zoneID))
                foreach (var enemy in enemies)
                    enemy.Alive()?.Object.SetActive(isActive);
    }

    /// <summary>The player has fallen: whoever stands recovers.</summary>
    public void RestoreAllEnemys()
    {
        foreach (var enemy in _enemys)
            if (enemy is { IsDead: false })
                enemy.RestoreHPAll();
    }

    public void NotifyPlayerRevived(PlayableCharacter? player)
    {
        // Culled enemies are passed over: only those in sight may take up the player again.
        foreach (var enemy in _enemys)
            if (enemy is { IsCulling: false })
                enemy.Alive()?.TryReacquireAfterRevive(player);
    }
}
