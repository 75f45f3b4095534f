/*
 * Brings a herd into the field for a rewarded video or a free turn. The offer popup calls
 * TryPlayFieldRushRewardedVideo, which leads to StartRush; from then on Tick spawns animals one by
 * one until the time is up and EndRush clears them away. The scheduler and the spawn director are
 * started and restored together here, and snapshots of both go to the hunt. HuntingVideo plays the
 * video for this offer and for the bonus time.
 */
using System.Numerics;

namespace Tallgrove.LiveOps;

/// <summary>
/// False when there is no place for an animal just now; the controller then lets this one go. The
/// path may be null even on success.
/// </summary>
public delegate bool TryGetFieldRushSpawnHandler(out Vector3 worldPos, out PathHelper.Path? path);

/// <summary>A herd that comes for a video: for some seconds one animal after another. The first herd of a hunt is free.</summary>
public sealed class HuntingFieldRushController(
    HuntingEventInst inst,
    LiveOpsResourceGroup resources,
    HuntingFieldRushConfig config,
    HuntingSpawner spawner,
    TryGetFieldRushSpawnHandler tryGetFieldRushSpawn
)
{
    private readonly HuntingFieldRushSpawnDirector _spawnDirector = new(config);
    /// <summary>
    /// The animals of the rush that the director holds against the cap. One leaves when its death
    /// is reported, all of them in EndRush and Release.
    /// </summary>
    private readonly HashSet<HuntingEventEnemy> _rvEnemies = [];
    private HuntingFieldRushPopup? _popup;

    public HuntingFieldRushScheduler Scheduler { get; } = new(config);
    public int EnemyCount => _rvEnemies.Count;

    private ERewardedPlacement SpawnPlacement =>
        inst.Def.CurrencyType switch
        {
            ECurrencyType.GoatBell => ERewardedPlacement.HuntingGoatSpawnRV,
            ECurrencyType.PteroWing => ERewardedPlacement.HuntingPteroSpawnRV,
            _ => ERewardedPlacement.HuntingFieldRushRV,
        };

    /// <summary>The game was left in a rush.</summary>
    public void TryRestoreFromSave()
    {
        // Both halves come from one snapshot, so that phase and wait fit the time left. The saved
        // phase index is not needed, as the director finds it from the elapsed time.
        if (inst.Saved.FieldRush is not { IsValidForRestore: true, Snapshot: var rush })
            return;
        Scheduler.RestoreSession(rush.FieldElapsedSec, rush.RushRemainSec);
        _spawnDirector.RestoreSession(rush.RushElapsedSec, rush.CooldownRemainSec);
    }

    public void Tick(float deltaTime)
    {
        // Taken before the scheduler moves on, so that only the tick in which the rush runs out
        // sees the change and EndRush runs once. The director goes first, so even that last tick
        // may bring an animal.
        var wasActive = Scheduler.RushActive;
        if (wasActive && _spawnDirector.Tick(deltaTime, _rvEnemies.Count))
            TrySpawnRvEnemy();
        Scheduler.Tick(deltaTime);
        if (wasActive && !Scheduler.RushActive)
            EndRush();
    }

    // ---- animals

    private void TrySpawnRvEnemy()
    {
        // The director has already begun its next wait, so an animal that finds no place is not
        // made up for at once.
        if (!tryGetFieldRushSpawn(out var place, out var path))
            return;
        var enemy = spawner.Spawn(EHuntingEnemyType.Normal, place, path, OnRvEnemyDieDone, EHuntingEventEnemySpawnSource.FieldRush);
        if (!enemy.Exists())
            return;
        _rvEnemies.Add(enemy);
        EmitFieldRushPersist();
    }

    private void OnRvEnemyDieDone(HuntingEventEnemy enemy) => _rvEnemies.Remove(enemy);

    /// <summary>Whom the player chases just now stays.</summary>
    private void EndRush()
    {
        // Walks a copy, since a despawn that reports back to OnRvEnemyDieDone would change the set
        // during the loop.
        foreach (var enemy in _rvEnemies.ToArray())
            enemy.Alive()?.TrySilentDespawnForFieldRushEnd();
        // An animal that stays is no longer counted, so it takes no room in the next rush. Its
        // later death removes nothing, which does no harm.
        _rvEnemies.Clear();
        EmitFieldRushPersist();
    }

    /// <summary>
    /// Outside a rush null is handed over, so there is no rush to take up again later.
    /// </summary>
    public void EmitFieldRushPersist() => inst.OnFieldRushPersistSnapshot(Scheduler.RushActive ? TakeSnapshot() : null);

    private FieldRushPersistSnapshot TakeSnapshot() =>
        new(
            RushActive: true,
            Scheduler.RushRemainSec,
            Scheduler.FieldElapsedSec,
            _spawnDirector.RushElapsedSec,
            _spawnDirector.CooldownRemainSec,
            _spawnDirector.CurrentPhaseIndex
        );

    // ---- the offer

    public void ShowRushOfferPopup()
    {
        // IsFree is passed as a question and not as a value, because the popup is kept and the
        // free turn may be used up by its next showing.
        if (
            _popup is null
            && !PopupManager.TryCreatePopup(
                new HuntingOfferPopupContext { OnTryPlayRewarded = TryPlayFieldRushRewardedVideo, IsFree = () => inst.IsFreeFieldRush },
                out _popup
            )
        )
        {
            TryPlayFieldRushRewardedVideo(static _ => { });
            return;
        }
        AnalyticsHelper.Ad.ReachedDisplayPlacement(SpawnPlacement);
        _popup.Show(
            HuntingOfferTexts.Load(resources, ELiveOpsResourceKey.Hunting_Locale_FieldRush, ELiveOpsResourceKey.Hunting_FieldRushMainImage),
            SpawnPlacement,
            resources.Get(ELiveOpsResourceKey.Hunting_Sound_FieldRushPopupShow, 0)?.SoundKey ?? ""
        );
    }

    /// <param name="onComplete">Once: whether a herd comes.</param>
    public void TryPlayFieldRushRewardedVideo(Action<bool> onComplete)
    {
        // The free turn needs no video and no loading cover, and onComplete is called before this
        // method returns. The popup has to be ready for an answer that early.
        if (inst.IsFreeFieldRush)
        {
            inst.OnFreeFieldRushUsed();
            StartRush();
            onComplete(true);
        }
        else
            HuntingVideo.Play(SpawnPlacement, StartRush, config.RushDurationSec, onComplete);
    }

    public void StartRush()
    {
        // The hunt may have become ready to end while the video was running; no herd is started
        // then.
        if (inst.IsEndReady)
            return;
        // Sets the full time instead of adding to it, and the director begins again at the first
        // phase with it.
        Scheduler.StartRush();
        _spawnDirector.OnRushBegan();
        EmitFieldRushPersist();
    }

    /// <summary>
    /// Forgets the animals without despawning them.
    /// </summary>
    public void Release()
    {
        PopupManager.DestroyPopup(ref _popup);
        _rvEnemies.Clear();
    }
}

/// <summary>What a hunt offers for a video.</summary>
internal static class HuntingVideo
{
    /// <param name="onSeen">It was seen, or something stood for it.</param>
    /// <param name="seconds">So long it lasts.</param>
    /// <param name="onComplete">Once, afterwards.</param>
    public static void Play(ERewardedPlacement placement, Action onSeen, float seconds, Action<bool> onComplete)
    {
        // The cover goes up before the video is asked for and must come down on either way out. On
        // success onSeen runs before onComplete, so the effect is in place by the time the popup
        // hears of it.
        SimpleLoading.ShowPartsOfScreen();
        AdsHelper.RewardedVideo.Offer(
            placement,
            result =>
            {
                SimpleLoading.HidePartsOfScreen();
                onSeen();
                // The cast drops the fraction: 30.5 seconds are recorded as 30.
                result.RecordBenefit("Buff", null, (long)seconds);
                onComplete(true);
            },
            () =>
            {
                SimpleLoading.HidePartsOfScreen();
                onComplete(false);
            }
        );
    }
}
