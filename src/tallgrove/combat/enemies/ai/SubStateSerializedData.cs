using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>What only one kind of state has to be told. The files name these classes.</summary>
public abstract class SubStateSpecificSerializedData
{
    public virtual EnemySubStateParams ToRuntime(float moveSpeedScale, float duration) => new(moveSpeedScale, duration);

    protected static EnemySubStateParams WithNumbers(float moveSpeedScale, float duration, float first, float second)
    {
        var result = new EnemySubStateParams(moveSpeedScale, duration);
        result.AddParam(first);
        result.AddParam(second);
        return result;
    }
}

public sealed class EmptySubStateSerializedData : SubStateSpecificSerializedData;

public sealed class IdleSubStateSerializedData : SubStateSpecificSerializedData
{
    public float MinDuration = 0, MaxDuration = 0;

    public override EnemySubStateParams ToRuntime(float moveSpeedScale, float duration) => WithNumbers(moveSpeedScale, duration, MinDuration, MaxDuration);
}

public sealed class AreaMoveSubStateSerializedData : SubStateSpecificSerializedData
{
    public float MinDistance = 0, MaxDistance = 0;

    public override EnemySubStateParams ToRuntime(float moveSpeedScale, float duration) => WithNumbers(moveSpeedScale, duration, MinDistance, MaxDistance);
}

public sealed class DetectSubStateSerializedData : SubStateSpecificSerializedData
{
    public string DetectAnimName = "", ChaseAimAnimName = "";

    public override EnemySubStateParams ToRuntime(float moveSpeedScale, float duration) => new DetectSubStateParams(moveSpeedScale, duration, DetectAnimName, ChaseAimAnimName);
}

/// <summary>A blow that bites, and what all others have in common with it.</summary>
public class CombatSubStateSerializedData : SubStateSpecificSerializedData
{
    public float CooldownTime = 0;
    public List<CombatHitSerializedData> Hits = [];
    public List<ParticlePlaySerializedData> Particles = [];
    public List<SoundPlaySerializedData> Sounds = [];
    public List<TrackedVolumeSerializedData> TrackedVolumes = [];
    public string AttackAnimName = "";
    public bool DisablePatternFacing = false;

    public void CopyCommonTo(CombatSubStateSerializedData target)
    {
        (target.CooldownTime, target.AttackAnimName, target.DisablePatternFacing) = (CooldownTime, AttackAnimName, DisablePatternFacing);
        (target.Hits, target.Particles, target.Sounds, target.TrackedVolumes) = ([.. Hits], [.. Particles], [.. Sounds], [.. TrackedVolumes]);
    }

    public sealed override EnemySubStateParams ToRuntime(float moveSpeedScale, float duration) => Complete(new CombatSubStateParams(moveSpeedScale, duration, 0, 1, CooldownTime,
        Hits.ConvertAll(hit => hit.ToRuntime()), Particles.Select(particle => particle.ToRuntime()), AttackAnimName == "" ? UsualAnimName : AttackAnimName, DisablePatternFacing,
        Sounds.Select(sound => sound.ToRuntime()), TrackedVolumes.Select(volume => volume.ToRuntime())));

    protected virtual string UsualAnimName => "";

    /// <summary>Adds what this kind has besides.</summary>
    protected virtual CombatSubStateParams Complete(CombatSubStateParams common) => common;
}

public sealed class AreaAttackSerializedData : CombatSubStateSerializedData
{
    public EAreaMarkerType Shape = EAreaMarkerType.Circle;
    public float Width = 0, Distance = 0, CircleZOffset = 0, ReadyLoopStart = 0.65f;
    public Vector3 RangeOffsetLocal = default;

    protected override CombatSubStateParams Complete(CombatSubStateParams common) => new AreaAttackParams(common, Shape, Width, Distance, ReadyLoopStart, RangeOffsetLocal, CircleZOffset);
}

public sealed class DashAttackSerializedData : CombatSubStateSerializedData
{
    public float Distance = 0, Width = 0, Speed = 0, StrikeArrivalNormalized = 0, ReadyLoopStart = 0.65f;
    public Vector3 RangeOffsetLocal = default;

    protected override string UsualAnimName => DashAttackParams.USUAL_ANIM_NAME;

    protected override CombatSubStateParams Complete(CombatSubStateParams common) =>
        new DashAttackParams(common, Distance, Width, Speed, ReadyLoopStart, RangeOffsetLocal, StrikeArrivalNormalized);
}

public sealed class RangedAttackSerializedData : CombatSubStateSerializedData
{
    public EIngameObjectType ProjectileType = EIngameObjectType.Pool_Bullet;
    public string FireAnimName = "", FireCrossFadeStateName = "";
    public float AimHoldSeconds = 0.35f;
    public bool KeepAimThroughCooldown = false;

    protected override CombatSubStateParams Complete(CombatSubStateParams common) =>
        new RangedAttackParams(common, ProjectileType, FireAnimName, FireCrossFadeStateName, AimHoldSeconds, KeepAimThroughCooldown);
}

public sealed class BreathAttackSerializedData : CombatSubStateSerializedData
{
    public float TotalAngle = 130, SweepAngle = 30, SweepSpeed = 60, Distance = 5, DamageCycleTime = 0.5f, FireEndNormalized = 0;
    public Vector3 RangeOffsetLocal = default;

    protected override string UsualAnimName => "BreathAttack";

    protected override CombatSubStateParams Complete(CombatSubStateParams common) =>
        new BreathAttackParams(common, TotalAngle, SweepAngle, SweepSpeed, Distance, DamageCycleTime, RangeOffsetLocal, FireEndNormalized);
}

public abstract class ChargePatternSerializedData : CombatSubStateSerializedData
{
    public string PreChargeAnimStateName = "", PostAttackAnimStateName = "";
    public float ChargeLoopStart = 0.95f;
}

public sealed class TrackedVolumeAttackSerializedData : ChargePatternSerializedData
{
    public float ChargeRangeRadius = 1;

    protected override CombatSubStateParams Complete(CombatSubStateParams common) =>
        new TrackedVolumeAttackParams(common, PreChargeAnimStateName, PostAttackAnimStateName, ChargeLoopStart, ChargeRangeRadius);
}

public sealed class ProgressiveBreathAttackSerializedData : ChargePatternSerializedData
{
    public string OriginAnchorKey = "";
    public Vector3 LocalOffset = default, LocalForward = Vector3.UnitZ;
    public bool UseOwnerForward = true;
    public float MaxDistance = 20, StartRadius = 1, EndRadius = 4, StartNormalizedTime = 0.1f, EndNormalizedTime = 0.9f, ExpansionExponent = 1;
    public ETrackedVolumeHitPolicy HitPolicy = ETrackedVolumeHitPolicy.OncePerWindow;
    public float RepeatInterval = 0.5f;
    public int FixedDamage = 0;
    public float PercentScale = 1;
    public EStatusEffectType StatusEffectType = EStatusEffectType.None;
    public float StatusEffectDuration = 0, StatusEffectValue = 0;

    protected override CombatSubStateParams Complete(CombatSubStateParams common) => new ProgressiveBreathAttackParams(common, PreChargeAnimStateName, PostAttackAnimStateName,
        ChargeLoopStart, OriginAnchorKey, LocalOffset, LocalForward, UseOwnerForward, MaxDistance, StartRadius, EndRadius, StartNormalizedTime, EndNormalizedTime, ExpansionExponent,
        HitPolicy, RepeatInterval, new CombatDamageSpec(FixedDamage, PercentScale, StatusEffectType, StatusEffectDuration, StatusEffectValue));
}

public sealed class RandomAreaBurstAttackSerializedData : ChargePatternSerializedData
{
    public string AreaAnchorKey = "";
    public Vector3 AreaCenterOffset = default;
    public EAreaMarkerType AreaShape = EAreaMarkerType.Rectangle;
    public Vector2 AreaSize = new(30, 30);
    public float AreaRadius = 15;
    public int BurstCount = 8;
    public float SpawnInterval = 0.15f, ExplosionDelay = 1, ExplosionRadius = 2, MinimumSpacing = 2, NavMeshSampleDistance = 3;
    public EEffectType ExplosionEffectType = EEffectType.Unknown;
    public float ExplosionEffectYOffset = 0;
    public int FixedDamage = 0;
    public float PercentScale = 1;
    public EStatusEffectType StatusEffectType = EStatusEffectType.None;
    public float StatusEffectDuration = 0, StatusEffectValue = 0;

    protected override CombatSubStateParams Complete(CombatSubStateParams common) => new RandomAreaBurstAttackParams(common, PreChargeAnimStateName, PostAttackAnimStateName,
        ChargeLoopStart, AreaAnchorKey, AreaCenterOffset, AreaShape, AreaSize, AreaRadius, BurstCount, SpawnInterval, ExplosionDelay, ExplosionRadius, MinimumSpacing,
        NavMeshSampleDistance, ExplosionEffectType, ExplosionEffectYOffset, new CombatDamageSpec(FixedDamage, PercentScale, StatusEffectType, StatusEffectDuration, StatusEffectValue));
}

public sealed class CombatHitSerializedData
{
    public float NormalizedTime = 0.35f;
    public int FixedDamage = 0;
    public float PercentScale = 1;
    public EStatusEffectType StatusEffectType = EStatusEffectType.None;
    public float StatusEffectDuration = 0, StatusEffectValue = 0;

    public HitSpec ToRuntime() => new(NormalizedTime, FixedDamage, PercentScale, StatusEffectType, StatusEffectDuration, StatusEffectValue);
}

public sealed class TrackedVolumeSerializedData
{
    public ECombatSoundTrack Track = ECombatSoundTrack.AttackStart;
    public string AnchorKey = "";
    public Vector3 LocalOffset = default;
    public float Radius = 1, StartNormalizedTime = 0.25f, EndNormalizedTime = 0.75f;
    public ETrackedVolumeHitPolicy HitPolicy = ETrackedVolumeHitPolicy.OncePerWindow;
    public float RepeatInterval = 0.5f;
    public int FixedDamage = 0;
    public float PercentScale = 1;
    public EStatusEffectType StatusEffectType = EStatusEffectType.None;
    public float StatusEffectDuration = 0, StatusEffectValue = 0;

    public TrackedVolumeSpec ToRuntime() => new(Track, AnchorKey, LocalOffset, Radius, StartNormalizedTime, EndNormalizedTime, HitPolicy, RepeatInterval,
        new CombatDamageSpec(FixedDamage, PercentScale, StatusEffectType, StatusEffectDuration, StatusEffectValue));
}

public sealed class ParticlePlaySerializedData
{
    public ECombatSoundTrack Track = ECombatSoundTrack.PatternStart;
    public float NormalizedTime = 0.5f;
    public EEffectType EffectType = EEffectType.Unknown;
    public bool AttachToEnemy = false;
    public string AnchorKey = "";
    public Vector3 LocalOffset = default, WorldOffset = default, LocalRotationOffset = default, WorldRotationOffset = default;
    public float AutoStopDelay = 0;

    public ParticlePlaySpec ToRuntime() =>
        new(NormalizedTime, EffectType, AttachToEnemy, AnchorKey, LocalOffset, WorldOffset, LocalRotationOffset, WorldRotationOffset, AutoStopDelay, Track);
}

public sealed class SoundPlaySerializedData
{
    public ECombatSoundTrack Track = ECombatSoundTrack.PatternStart;
    public float Time = 0;
    public string SoundKey = "";
    public float Volume = 0.8f, Pitch = 1;

    public SoundPlaySpec ToRuntime() => new(Time, SoundKey, Volume, Pitch, Track);
}
