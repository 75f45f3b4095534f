namespace Tallgrove.Combat;

public enum EEnemyMainStateType
{
    Unknown = 0,
    Peaceful = 1,
    Detect = 2,
    Combat = 3,
    Dead = 4,
}

public enum EEnemyEvent
{
    None = 0,
    InAttackRange = 1,
    OutAttackRange = 2,
    DetectTarget = 3,
    LostTarget = 4,
    Dead = 5,
    Damaged = 6,
    Regen = 7,
}

public enum EEnemyStateConditionType
{
    None = 0,
    HpPercentGreaterOrEqual = 100,
    HpPercentLessOrEqual = 101,
    HasPath = 200,
    HasTarget = 201,
}

public enum EPeacefulSubStateType
{
    Unknown = -1,
    Idle = 1,
    AreaMove = 2,
    PathMove = 3,
}

public enum EDetectSubStateType
{
    Unknown = -1,
    Flee = 1,
    Chase = 2,
}

public enum EDeadSubStateType
{
    Unknown = -1,
    Dead = 1,
}

public enum EEnemyCombatSubStateType
{
    Unknown = -1,
    NormalAttack = 1,
    AreaAttack = 10,
    DashAttack = 11,
    RangedAttack = 12,
    BreathAttack = 13,
    TrackedVolumeAttack = 14,
    ProgressiveBreathAttack = 15,
    RandomAreaBurstAttack = 16,
}

public enum EEnemyPresetBundleType
{
    Unknown = 0,
    Aggressive = 1,
    Passive = 2,
    Herbivore = 3,
    Defensive = 4,
    Boss = 5,
    Ranged = 6,
    FireDragon = 7,
    IceDragon = 8,
    Barrier = 9,
    Flying = 10,
    Musician = 11,
}

/// <summary>
/// What the sounds, effects and volumes of a blow are timed from. No phase starts the last: it names the bangs of a burst.
/// </summary>
public enum ECombatSoundTrack
{
    PatternStart = 0,
    ChargeStart = 1,
    AttackStart = 2,
    PostAttackStart = 3,
    BurstExplosion = 4,
}

/// <summary>Whether one blow may hit the same character again.</summary>
public enum ETrackedVolumeHitPolicy
{
    OncePerWindow = 0,
    RepeatInterval = 1,
}
