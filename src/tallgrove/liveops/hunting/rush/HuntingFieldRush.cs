/*
 * Keeps the timing of a rush without touching the scene: when its place is open, how long the rush
 * lasts and when the next animal is due. The scheduler holds the clock of the field and the time
 * left, while the director walks through the phases of the config and counts the wait between
 * animals. Neither knows the other, so their owner has to tick, start and restore both. The
 * director does not check whether a rush is running.
 */
namespace Tallgrove.LiveOps;

/// <summary>When the place of the rush is open, and how a rush goes.</summary>
public sealed class HuntingFieldRushConfig
{
    public const int DefaultRvGroupId = 1;

    public float PlateInitialDelaySec { get; init; }
    public float PlateActiveDurationSec { get; init; }

    /// <summary>From one opening to the next. 0: it opens once.</summary>
    public float PlateRepeatIntervalSec { get; init; }
    public int MaxConcurrentRvEnemies { get; init; }
    public IReadOnlyList<HuntingFieldRushRVDef> RVGroups { get; init; } = [];
    /// <summary>
    /// The phases together make up the rush. An unknown group gives an empty list and a length of
    /// 0, and then StartRush leaves RushActive false.
    /// </summary>
    public float RushDurationSec => RVGroups.Sum(static phase => phase.SpawnDuration);

    public static HuntingFieldRushConfig Create(int rvGroupId = DefaultRvGroupId) =>
        new()
        {
            PlateInitialDelaySec = DefineHelper.GetDefineFloat(StaticDefine.HE_FR_INIT_DELAY_SEC),
            PlateActiveDurationSec = DefineHelper.GetDefineFloat(StaticDefine.HE_FR_ACT_DURA_SEC),
            PlateRepeatIntervalSec = DefineHelper.GetDefineFloat(StaticDefine.HE_FR_INTERVAL_SEC),
            MaxConcurrentRvEnemies = DefineHelper.GetDefineInt(StaticDefine.HE_FR_MAX_SPWAN),
            RVGroups = [.. StaticsHuntingFieldRushRV.GetGroup(rvGroupId) ?? Enumerable.Empty<HuntingFieldRushRVDef>()],
        };
}

/// <summary>Opens and closes the place, and lets a rush end. The place keeps its times while one runs.</summary>
public sealed class HuntingFieldRushScheduler(HuntingFieldRushConfig config)
{
    public float FieldElapsedSec { get; private set; }
    public float RushRemainSec { get; private set; }
    public float RushDurationSec { get; } = config.RushDurationSec;
    public bool RushActive => RushRemainSec > 0;
    /// <summary>
    /// A rush keeps the place visible even when its opening runs out meanwhile, but the place
    /// cannot be used again until the rush is over.
    /// </summary>
    public bool IsPlateVisualActive => IsOpen || RushActive;
    public bool IsInteractable => IsOpen && !RushActive;

    private bool IsOpen
    {
        get
        {
            // With a delay of 10, an interval of 60 and a duration of 20, the place is open from
            // 10 to 30, from 70 to 90 and so on: at 75, since is 65, and 65 % 60 = 5 is below 20.
            // The test for since >= 0 is needed because a negative remainder would count as open.
            var since = FieldElapsedSec - config.PlateInitialDelaySec;
            return since >= 0
                && (config.PlateRepeatIntervalSec > 0 ? since % config.PlateRepeatIntervalSec : since) < config.PlateActiveDurationSec;
        }
    }

    public void Tick(float deltaTime)
    {
        FieldElapsedSec += deltaTime;
        RushRemainSec = MathF.Max(RushRemainSec - deltaTime, 0);
    }

    public void StartRush() => RushRemainSec = RushDurationSec;

    /// <summary>
    /// The config may have become shorter than the save: 50 saved seconds in a rush of 40 become
    /// 40.
    /// </summary>
    public void RestoreSession(float fieldElapsedSec, float rushRemainSec) =>
        (FieldElapsedSec, RushRemainSec) = (MathF.Max(fieldElapsedSec, 0), Math.Clamp(rushRemainSec, 0, RushDurationSec));
}

/// <summary>Says when the next animal of a rush comes.</summary>
public sealed class HuntingFieldRushSpawnDirector(HuntingFieldRushConfig config)
{
    public float RushElapsedSec { get; private set; }
    public float CooldownRemainSec { get; private set; }
    public int CurrentPhaseIndex { get; private set; }

    /// <param name="rvSpawnCount">Those of the rush that are about. At the cap the wait stands still.</param>
    /// <returns>One is to come now.</returns>
    public bool Tick(float deltaTime, int rvSpawnCount)
    {
        if (config.RVGroups.Count == 0)
            return false;
        RushElapsedSec += deltaTime;
        FindPhase();
        // The wait is lowered in the last test, so it keeps its value at the cap or in a phase
        // without an interval. With 0.1 left, a tick of 0.3 gives -0.2: one animal comes, and the
        // wait starts again at the full interval. However long the tick, no more than one comes.
        if (
            rvSpawnCount >= config.MaxConcurrentRvEnemies
            || config.RVGroups[CurrentPhaseIndex].SpawnInterval is not (> 0 and var interval)
            || (CooldownRemainSec -= deltaTime) > 0
        )
            return false;
        CooldownRemainSec = interval;
        return true;
    }

    /// <summary>
    /// A wait of 0 makes the first animal due in the first tick that the cap and the phase allow.
    /// </summary>
    public void OnRushBegan() => RestoreSession(0, 0);

    public void RestoreSession(float rushElapsedSec, float cooldownRemainSec)
    {
        (RushElapsedSec, CooldownRemainSec) = (Math.Clamp(rushElapsedSec, 0, config.RushDurationSec), cooldownRemainSec);
        FindPhase();
    }

    private void FindPhase()
    {
        // Adds up the lengths until the sum passes the elapsed time. With phases of 10, 20 and 5
        // seconds, 10 elapsed seconds give index 1, since 10 > 10 fails and 30 > 10 holds. The
        // last phase is not tested and so takes all the time that remains.
        var end = 0f;
        for (CurrentPhaseIndex = 0; CurrentPhaseIndex < config.RVGroups.Count - 1; CurrentPhaseIndex++)
            if ((end += config.RVGroups[CurrentPhaseIndex].SpawnDuration) > RushElapsedSec)
                return;
    }
}
