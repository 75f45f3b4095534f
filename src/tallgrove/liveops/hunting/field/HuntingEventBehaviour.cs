/*
 * Runs the field side of a hunt: chapter scenery, animal pools, field rush and bonus time. Init
 * must come first; then LoadChapterResources builds the chapter's objects and the controllers that
 * remote config turns on, and UpdateBehaviour ticks them. UnloadChapterResources saves the timers
 * and tears this down but keeps the hunt, so another chapter can be loaded, while Release also
 * lets go of the hunt and destroys the object. Without a loaded chapter or a controller, the other
 * calls do nothing or return a neutral value.
 */
namespace Tallgrove.LiveOps;

/// <summary>The half of a hunt that plays in the field. The chapter lets it come, live and go.</summary>
public sealed class HuntingEventBehaviour : BehaviourBase, ILiveOpsEventBehaviourHandler
{
    [Set]
    private HuntingEventEnemyPool? _enemyPool = null;

    [Set]
    private HuntingEventEnemyPool? _goldEnemyPool = null;

    [Set]
    private HuntingEventEnemyPool? _goldBossEnemyPool = null;

    private HuntingEventInst? _inst;
    private LiveOpsResourceGroup? _resources;
    private HuntingEventChapterResource? _chapterResource;
    private HuntingFieldRushController? _fieldRushController;
    private HuntingBonusTimeController? _bonusTimeController;

    /// <summary>
    /// True before Init as well as after Release, since both leave no hunt set.
    /// </summary>
    public bool IsExpired => IsDestroyed || _inst is null;
    public HuntingFieldRushController? FieldRushController => _fieldRushController;

    public void Init(HuntingEventInst inst, LiveOpsResourceGroup resources) => (_inst, _resources) = (inst, resources);

    // ---- as the chapter asks

    public void LoadChapterResources()
    {
        // Returns silently before Init, and also while a chapter is loaded, so a repeated call
        // does not build a second one.
        if (_inst is not { } inst || _resources is not { } resources || _chapterResource.Exists())
            return;
        // Chapters count from 1 and resources from 0: chapter 3 takes index 2.
        var path = resources.Get(ELiveOpsResourceKey.Hunting_Chapter, Chapter.CurrentChapter - 1)?.PrefabPath ?? "";
        if (!Assets.Load<HuntingEventChapterResource>(path).Exists(out var template))
        {
            // Nothing has been built at this point, so a later call can try again.
            Log.Error($"[{nameof(HuntingEventBehaviour)}] 챕터 리소스가 null입니다. chapter: {Chapter.CurrentChapter}, path: {path}");
            return;
        }
        _chapterResource = Templates.Copy(template, Object);
        // GetPool is passed as a method and not called here, so a pool loads its prefab only when
        // the spawner asks for that kind.
        var spawner = new HuntingSpawner(inst, resources, GetPool);
        // Must precede the chapter's Init, which takes the click handler of this controller, or
        // null if bonus time is off.
        if (RemoteConfig.AB_HE_BT_ON.RemoteConfigToInt() == 1)
            _bonusTimeController = new HuntingBonusTimeController(inst, resources, HuntingBonusTimeConfig.Create());
        _chapterResource.Init(inst.Def, resources, spawner, _bonusTimeController is { } bonus ? bonus.OnWorldBonusButtonClicked : null);
        // Comes after the copy was made, because the controller is handed a method of that very
        // instance.
        if (RemoteConfig.AB_HE_FR_ON.RemoteConfigToInt() == 1)
            _fieldRushController = new HuntingFieldRushController(
                inst,
                resources,
                HuntingFieldRushConfig.Create(),
                spawner,
                _chapterResource.TryGetFieldRushSpawn
            );
        OpenRushPlace(resources);
        RefreshBuilding();
    }

    private void OpenRushPlace(LiveOpsResourceGroup resources)
    {
        if (!_chapterResource.Exists(out var chapter) || !chapter.FieldRushPlace.Exists(out var place))
            return;
        // The place is hidden when rush is switched off, since the chapter's prefab can contain it
        // either way.
        place.Object.SetActive(_fieldRushController is not null);
        if (_fieldRushController is not { } rush)
            return;
        rush.TryRestoreFromSave();
        // The condition is a lambda so that it reads the scheduler at each call and not just once
        // here.
        place.Init(() => rush.Scheduler.IsInteractable, rush.ShowRushOfferPopup);
        place.MountPresentation(resources.Get(ELiveOpsResourceKey.Hunting_FieldRushObject, 0)?.PrefabPath ?? "");
    }

    /// <summary>Where it stands is kept for the next time.</summary>
    public void UnloadChapterResources()
    {
        // Both saves must come before Clear, which sets the controllers to null; afterwards these
        // calls would silently do nothing.
        _fieldRushController?.EmitFieldRushPersist();
        _bonusTimeController?.EmitBonusTimePersist();
        Clear();
    }

    public void UpdateBehaviour()
    {
        // Also stops when the hunt is gone or ready to end, so the timers no longer run from then
        // on.
        if (!_chapterResource.Exists(out var chapter) || _inst is not { IsEndReady: false })
            return;
        chapter.OnUpdate(Time.Delta);
        if (_fieldRushController is { } rush)
        {
            // Ticks before the place is drawn, so that the remaining time shown is this frame's.
            rush.Tick(Time.Delta);
            chapter
                .FieldRushPlace.Alive()
                ?.ApplyRushPresentation(
                    rush.Scheduler.RushActive,
                    rush.Scheduler.IsPlateVisualActive,
                    rush.Scheduler.RushRemainSec,
                    rush.Scheduler.RushDurationSec
                );
        }
        _bonusTimeController?.Tick(Time.Delta, chapter.BonusButton);
    }

    /// <summary>The hunt is over.</summary>
    public void Release()
    {
        // Unlike unloading, this does not save the timers. Clear goes first, while the hunt and
        // its resources are still set.
        Clear();
        (_inst, _resources) = (null, null);
        Object.Destroy();
    }

    private void Clear()
    {
        _fieldRushController?.Release();
        _bonusTimeController?.Release();
        (_fieldRushController, _bonusTimeController) = (null, null);
        // The pool fields stay set, unlike the controllers and the chapter: they belong to this
        // object and serve the next chapter too.
        _enemyPool.Alive()?.Release();
        _goldEnemyPool.Alive()?.Release();
        _goldBossEnemyPool.Alive()?.Release();
        if (_chapterResource.Exists(out var chapter))
        {
            chapter.Release();
            chapter.Object.Destroy();
        }
        _chapterResource = null;
    }

    // ---- as the event asks

    public void RefreshBuilding() => _chapterResource.Alive()?.RefreshBuilding(_inst?.BuildingLevel ?? 1);

    /// <summary>
    /// Without bonus time the factor is 1, which leaves a deposit unchanged.
    /// </summary>
    public int GetBonusTimeNestMul() => _bonusTimeController?.GetNestDepositMultiplier() ?? 1;

    public void EmitBonusTimePersistFromNestDeposit() => _bonusTimeController?.EmitBonusTimePersist();

    public void DEV_ResetGoldEnemySpawnCooltime() => _chapterResource.Alive()?.DEV_ResetGoldEnemySpawnCooltime();

    // ---- animals

    /// <summary>Filled when the first of a kind comes.</summary>
    private HuntingEventEnemyPool? GetPool(EHuntingEnemyType type)
    {
        // Kinds other than the two gold ones share the plain pool.
        var (pool, key) = type switch
        {
            EHuntingEnemyType.GoldNormal => (_goldEnemyPool, ELiveOpsResourceKey.Hunting_GoldEnemy),
            EHuntingEnemyType.GoldBoss => (_goldBossEnemyPool, ELiveOpsResourceKey.Hunting_GoldBossEnemy),
            _ => (_enemyPool, ELiveOpsResourceKey.Hunting_Enemy),
        };
        // A missing or destroyed pool is skipped and a ready one is not loaded again. The caller
        // has to cope with null, which is what a destroyed pool gives.
        if (pool is { IsDestroyed: false, IsReady: false })
            pool.Init(Assets.Load<HuntingEventEnemy>(_resources?.Get(key, 0)?.PrefabPath ?? ""));
        return pool.Alive();
    }
}
