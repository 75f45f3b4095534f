/*
 * Carries the settings of enemy states between records with public fields and the params used at
 * run time. ToRuntime builds the params and Read takes their values back. For attacks,
 * CombatSubStateSerializedData seals both methods, handles the shared part itself and then calls
 * Complete or ReadOwn, where a subclass deals with its own fields. Hits, particles, sounds and
 * tracked volumes are small records that convert themselves in the same two directions. A new
 * setting therefore has to be added on both ways, and as a public field, since Clone copies no
 * others.
 */
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>What only one kind of state has to be told. The files name these classes.</summary>
public abstract class SubStateSpecificSerializedData : IPresetRecord
{
    /// <summary>Takes over what the settings in use say. Those of another kind say nothing.</summary>
    public virtual void Read(EnemySubStateParams settings) { }

    /// <summary>
    /// Speed scale and duration are not kept in these records: the caller supplies them here, and
    /// Read does not take them back.
    /// </summary>
    public virtual EnemySubStateParams ToRuntime(float moveSpeedScale, float duration) => new(moveSpeedScale, duration);

    /// <summary>
    /// The order of the two AddParam calls is a contract: the first number is read again as index 0
    /// and the second as index 1, both by Read and by the peaceful states.
    /// </summary>
    protected static EnemySubStateParams WithNumbers(float moveSpeedScale, float duration, float first, float second)
    {
        var result = new EnemySubStateParams(moveSpeedScale, duration);
        result.AddParam(first);
        result.AddParam(second);
        return result;
    }
}

/// <summary>
/// Inherits both directions unchanged, so its params hold only the speed scale and the duration.
/// </summary>
public sealed class EmptySubStateSerializedData : SubStateSpecificSerializedData;

public sealed class IdleSubStateSerializedData : SubStateSpecificSerializedData
{
    /// <summary>
    /// Both bounds are added to Time.Now by PeacefulState_Idle, so they are in the unit of that
    /// clock.
    /// </summary>
    public float MinDuration = 0;
    public float MaxDuration = 0;

    public override EnemySubStateParams ToRuntime(float moveSpeedScale, float duration) =>
        WithNumbers(moveSpeedScale, duration, MinDuration, MaxDuration);

    /// <summary>
    /// Goes by position: index 0 is the minimum and index 1 the maximum, as WithNumbers wrote them.
    /// </summary>
    public override void Read(EnemySubStateParams settings) => (MinDuration, MaxDuration) = (settings.GetParam(0), settings.GetParam(1));
}

public sealed class AreaMoveSubStateSerializedData : SubStateSpecificSerializedData
{
    /// <summary>
    /// Bounds of the distance from the remembered position, not from where the enemy stands when a
    /// stroll begins.
    /// </summary>
    public float MinDistance = 0;
    public float MaxDistance = 0;

    public override EnemySubStateParams ToRuntime(float moveSpeedScale, float duration) =>
        WithNumbers(moveSpeedScale, duration, MinDistance, MaxDistance);

    /// <summary>
    /// Mirrors ToRuntime: a range of 2 to 6 is stored as index 0 = 2 and index 1 = 6, and comes
    /// back into the same fields.
    /// </summary>
    public override void Read(EnemySubStateParams settings) => (MinDistance, MaxDistance) = (settings.GetParam(0), settings.GetParam(1));
}

public sealed class DetectSubStateSerializedData : SubStateSpecificSerializedData
{
    public string DetectAnimName = "";
    public string ChaseAimAnimName = "";

    /// <summary>
    /// Builds a params type of its own, because the numbered params take floats and these settings
    /// are names. Read recognises that type again.
    /// </summary>
    public override EnemySubStateParams ToRuntime(float moveSpeedScale, float duration) =>
        new DetectSubStateParams(moveSpeedScale, duration, DetectAnimName, ChaseAimAnimName);

    public override void Read(EnemySubStateParams settings)
    {
        // Params of another type leave both names as they were.
        if (settings is DetectSubStateParams detect)
            (DetectAnimName, ChaseAimAnimName) = (detect.DetectAnimName, detect.ChaseAimAnimName);
    }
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

    /// <summary>
    /// Carries over just the fields declared in this class, so two different kinds of attack can
    /// share them. What the target's own class adds stays untouched, while its four lists are
    /// replaced.
    /// </summary>
    public void CopyCommonTo(CombatSubStateSerializedData target)
    {
        (target.CooldownTime, target.AttackAnimName, target.DisablePatternFacing) = (CooldownTime, AttackAnimName, DisablePatternFacing);
        // Cloning each entry, and not only the list, keeps later edits of one record from showing
        // up in the other.
        target.Hits = Hits.ConvertAll(hit => hit.Clone());
        target.Particles = Particles.ConvertAll(particle => particle.Clone());
        target.Sounds = Sounds.ConvertAll(sound => sound.Clone());
        target.TrackedVolumes = TrackedVolumes.ConvertAll(volume => volume.Clone());
    }

    /// <summary>
    /// Sealed so that the shared values are taken over for each kind of attack; subclasses join in
    /// through ReadOwn.
    /// </summary>
    public sealed override void Read(EnemySubStateParams settings)
    {
        // Lets params of any kind of attack pass. An area record that reads dash params takes over
        // cooldown, hits and the other shared values, after which its ReadOwn declines and Shape,
        // Width and the rest stay as they were.
        if (settings is not CombatSubStateParams combat)
            return;
        (CooldownTime, AttackAnimName, DisablePatternFacing) = (combat.CooldownTime, combat.AttackAnimName, combat.DisablePatternFacing);
        // The lists are replaced, not added to, so reading the same params twice does not double
        // the entries.
        Hits = [.. combat.Hits.Select(CombatHitSerializedData.FromRuntime)];
        Particles = [.. combat.Particles.Select(ParticlePlaySerializedData.FromRuntime)];
        Sounds = [.. combat.Sounds.Select(SoundPlaySerializedData.FromRuntime)];
        TrackedVolumes = [.. combat.TrackedVolumes.Select(TrackedVolumeSerializedData.FromRuntime)];
        ReadOwn(combat);
    }

    /// <summary>
    /// Builds the shared params first and lets Complete wrap them in the type of the subclass. That
    /// type is what ReadOwn later checks for.
    /// </summary>
    public sealed override EnemySubStateParams ToRuntime(float moveSpeedScale, float duration)
    {
        // The damage of the attack as a whole is constant here, 0 fixed and scale 1; the figures
        // that can be set belong to the single hits and volumes. Hits are converted at once,
        // whereas the particles, sounds and volumes go in as queries that run when they are
        // enumerated.
        var common = new CombatSubStateParams(
            moveSpeedScale,
            duration,
            fixedDamage: 0,
            percentScale: 1,
            CooldownTime,
            Hits.ConvertAll(hit => hit.ToRuntime()),
            Particles.Select(particle => particle.ToRuntime()),
            AttackAnimName == "" ? UsualAnimName : AttackAnimName,
            DisablePatternFacing,
            Sounds.Select(sound => sound.ToRuntime()),
            TrackedVolumes.Select(volume => volume.ToRuntime())
        );
        return Complete(common);
    }

    /// <summary>
    /// Used when no AttackAnimName was set. Dash and breath attacks override it with a name of
    /// their own.
    /// </summary>
    protected virtual string UsualAnimName => "";

    /// <summary>Adds what this kind has besides.</summary>
    protected virtual CombatSubStateParams Complete(CombatSubStateParams common) => common;

    /// <summary>And takes it over again.</summary>
    protected virtual void ReadOwn(CombatSubStateParams settings) { }
}

public sealed class AreaAttackSerializedData : CombatSubStateSerializedData
{
    public EAreaMarkerType Shape = EAreaMarkerType.Circle;
    public float Width = 0;
    public float Distance = 0;
    public float CircleZOffset = 0;
    public float ReadyLoopStart = 0.65f;
    public Vector3 RangeOffsetLocal = default;

    /// <summary>
    /// The arguments go by position and not in the order of the fields: CircleZOffset comes last.
    /// Width, Distance and ReadyLoopStart are neighbouring floats, so the compiler would accept
    /// them exchanged.
    /// </summary>
    protected override CombatSubStateParams Complete(CombatSubStateParams common) =>
        new AreaAttackParams(common, Shape, Width, Distance, ReadyLoopStart, RangeOffsetLocal, CircleZOffset);

    protected override void ReadOwn(CombatSubStateParams settings)
    {
        // Needed because Read passes on the params of any attack, not just those of an area
        // attack.
        if (settings is not AreaAttackParams area)
            return;
        (Shape, Width, Distance, CircleZOffset) = (area.AreaShape, area.AreaWidth, area.AreaDistance, area.CircleZOffset);
        (ReadyLoopStart, RangeOffsetLocal) = (area.ReadyLoopStart, area.RangeOffsetLocal);
    }
}

public sealed class DashAttackSerializedData : CombatSubStateSerializedData
{
    public float Distance = 0;
    public float Width = 0;
    public float Speed = 0;
    public float StrikeArrivalNormalized = 0;
    public float ReadyLoopStart = 0.65f;
    public Vector3 RangeOffsetLocal = default;

    /// <summary>
    /// Taken from the params class, so that the name is written down in one place.
    /// </summary>
    protected override string UsualAnimName => DashAttackParams.USUAL_ANIM_NAME;

    /// <summary>
    /// Distance, Width, Speed and ReadyLoopStart are four floats in a row, and
    /// StrikeArrivalNormalized follows only after the offset. Check the constructor's order before
    /// adding or moving one.
    /// </summary>
    protected override CombatSubStateParams Complete(CombatSubStateParams common) =>
        new DashAttackParams(common, Distance, Width, Speed, ReadyLoopStart, RangeOffsetLocal, StrikeArrivalNormalized);

    protected override void ReadOwn(CombatSubStateParams settings)
    {
        if (settings is not DashAttackParams dash)
            return;
        // The runtime names carry a prefix that the fields lack: DashDistance, DashWidth and
        // DashSpeed return to Distance, Width and Speed.
        Distance = dash.DashDistance;
        Width = dash.DashWidth;
        Speed = dash.DashSpeed;
        StrikeArrivalNormalized = dash.StrikeArrivalNormalized;
        (ReadyLoopStart, RangeOffsetLocal) = (dash.ReadyLoopStart, dash.RangeOffsetLocal);
    }
}

public sealed class RangedAttackSerializedData : CombatSubStateSerializedData
{
    public EIngameObjectType ProjectileType = EIngameObjectType.Pool_Bullet;
    public string FireAnimName = "";
    public string FireCrossFadeStateName = "";
    public float AimHoldSeconds = 0.35f;
    public bool KeepAimThroughCooldown = false;

    /// <summary>
    /// Two strings stand side by side here, first FireAnimName and then FireCrossFadeStateName;
    /// exchanged, they would still compile.
    /// </summary>
    protected override CombatSubStateParams Complete(CombatSubStateParams common) =>
        new RangedAttackParams(common, ProjectileType, FireAnimName, FireCrossFadeStateName, AimHoldSeconds, KeepAimThroughCooldown);

    protected override void ReadOwn(CombatSubStateParams settings)
    {
        if (settings is not RangedAttackParams ranged)
            return;
        ProjectileType = ranged.ProjectileType;
        FireAnimName = ranged.FireAnimName;
        AimHoldSeconds = ranged.AimHoldSeconds;
        KeepAimThroughCooldown = ranged.KeepAimThroughCooldown;
        // Comes back from OwnCrossFadeStateName, the one property here whose name differs from its
        // field.
        FireCrossFadeStateName = ranged.OwnCrossFadeStateName;
    }
}

public sealed class BreathAttackSerializedData : CombatSubStateSerializedData
{
    public float TotalAngle = 130;
    public float SweepAngle = 30;
    public float SweepSpeed = 60;
    public float Distance = 5;
    public float DamageCycleTime = 0.5f;
    public float FireEndNormalized = 0;
    public Vector3 RangeOffsetLocal = default;

    protected override string UsualAnimName => "BreathAttack";

    /// <summary>
    /// Five floats in a row, from TotalAngle to DamageCycleTime, are told apart by position alone.
    /// FireEndNormalized stands apart from them, behind the offset.
    /// </summary>
    protected override CombatSubStateParams Complete(CombatSubStateParams common) =>
        new BreathAttackParams(common, TotalAngle, SweepAngle, SweepSpeed, Distance, DamageCycleTime, RangeOffsetLocal, FireEndNormalized);

    protected override void ReadOwn(CombatSubStateParams settings)
    {
        if (settings is not BreathAttackParams breath)
            return;
        (TotalAngle, SweepAngle, SweepSpeed, Distance) = (breath.TotalAngle, breath.SweepAngle, breath.SweepSpeed, breath.Distance);
        DamageCycleTime = breath.DamageCycleTime;
        RangeOffsetLocal = breath.RangeOffsetLocal;
        // The same value that Complete passed as its last argument, under its runtime name.
        FireEndNormalized = breath.BreathFireEndNormalized;
    }
}

/// <summary>
/// Only holds the fields that the charged attacks have in common. It overrides neither Complete nor
/// ReadOwn, so each subclass has to pass these three on and take them back itself; a field added
/// here must be added to each of them.
/// </summary>
public abstract class ChargePatternSerializedData : CombatSubStateSerializedData
{
    public string PreChargeAnimStateName = "";
    public string PostAttackAnimStateName = "";
    public float ChargeLoopStart = 0.95f;
}

public sealed class TrackedVolumeAttackSerializedData : ChargePatternSerializedData
{
    public float ChargeRangeRadius = 1;

    /// <summary>
    /// The two state names come in the order before and after the attack, then the two floats: with
    /// the defaults, 0.95 is the loop start and 1 the radius.
    /// </summary>
    protected override CombatSubStateParams Complete(CombatSubStateParams common) =>
        new TrackedVolumeAttackParams(common, PreChargeAnimStateName, PostAttackAnimStateName, ChargeLoopStart, ChargeRangeRadius);

    protected override void ReadOwn(CombatSubStateParams settings)
    {
        // Without a match even the three inherited charge fields keep their values, since nothing
        // else reads them.
        if (settings is not TrackedVolumeAttackParams volume)
            return;
        PreChargeAnimStateName = volume.PreChargeAnimStateName;
        PostAttackAnimStateName = volume.PostAttackAnimStateName;
        ChargeLoopStart = volume.ChargeLoopStart;
        ChargeRangeRadius = volume.ChargeRangeRadius;
    }
}

public sealed class ProgressiveBreathAttackSerializedData : ChargePatternSerializedData
{
    public string OriginAnchorKey = "";
    public Vector3 LocalOffset = default;
    /// <summary>
    /// A vector of length 1 along Z. UseOwnerForward, which is on by default, is handed over beside
    /// it, and the choice between the two is not made in this class.
    /// </summary>
    public Vector3 LocalForward = Vector3.UnitZ;
    public bool UseOwnerForward = true;
    public float MaxDistance = 20;
    public float StartRadius = 1;
    public float EndRadius = 4;
    /// <summary>
    /// With the defaults the window runs from 0.1 to 0.9 in normalized time. Nothing here checks
    /// that the start lies before the end.
    /// </summary>
    public float StartNormalizedTime = 0.1f;
    public float EndNormalizedTime = 0.9f;
    public float ExpansionExponent = 1;
    public ETrackedVolumeHitPolicy HitPolicy = ETrackedVolumeHitPolicy.OncePerWindow;
    public float RepeatInterval = 0.5f;
    /// <summary>
    /// This and the next four fields lie flat in the record. Complete packs them into one
    /// CombatDamageSpec, and ReadOwn unpacks them again.
    /// </summary>
    public int FixedDamage = 0;
    public float PercentScale = 1;
    public EStatusEffectType StatusEffectType = EStatusEffectType.None;
    public float StatusEffectDuration = 0;
    public float StatusEffectValue = 0;

    /// <summary>
    /// Six floats follow one another from MaxDistance to ExpansionExponent. With the defaults they
    /// arrive as 20, 1, 4, 0.1, 0.9 and 1; an exchanged pair would compile and only show in play.
    /// </summary>
    protected override CombatSubStateParams Complete(CombatSubStateParams common) =>
        new ProgressiveBreathAttackParams(
            common,
            PreChargeAnimStateName,
            PostAttackAnimStateName,
            ChargeLoopStart,
            OriginAnchorKey,
            LocalOffset,
            LocalForward,
            UseOwnerForward,
            MaxDistance,
            StartRadius,
            EndRadius,
            StartNormalizedTime,
            EndNormalizedTime,
            ExpansionExponent,
            HitPolicy,
            RepeatInterval,
            new CombatDamageSpec(FixedDamage, PercentScale, StatusEffectType, StatusEffectDuration, StatusEffectValue)
        );

    protected override void ReadOwn(CombatSubStateParams settings)
    {
        if (settings is not ProgressiveBreathAttackParams breath)
            return;
        PreChargeAnimStateName = breath.PreChargeAnimStateName;
        PostAttackAnimStateName = breath.PostAttackAnimStateName;
        ChargeLoopStart = breath.ChargeLoopStart;
        OriginAnchorKey = breath.OriginAnchorKey;
        LocalOffset = breath.LocalOffset;
        LocalForward = breath.LocalForward;
        UseOwnerForward = breath.UseOwnerForward;
        MaxDistance = breath.MaxDistance;
        StartRadius = breath.StartRadius;
        EndRadius = breath.EndRadius;
        StartNormalizedTime = breath.StartNormalizedTime;
        EndNormalizedTime = breath.EndNormalizedTime;
        ExpansionExponent = breath.ExpansionExponent;
        HitPolicy = breath.HitPolicy;
        RepeatInterval = breath.RepeatInterval;
        // From here on the values come out of the nested Damage, not from the params themselves.
        FixedDamage = breath.Damage.FixedDamage;
        PercentScale = breath.Damage.PercentScale;
        StatusEffectType = breath.Damage.StatusEffectType;
        StatusEffectDuration = breath.Damage.StatusEffectDuration;
        StatusEffectValue = breath.Damage.StatusEffectValue;
    }
}

public sealed class RandomAreaBurstAttackSerializedData : ChargePatternSerializedData
{
    public string AreaAnchorKey = "";
    public Vector3 AreaCenterOffset = default;
    public EAreaMarkerType AreaShape = EAreaMarkerType.Rectangle;
    /// <summary>
    /// Size and radius are both stored and both passed on, whichever shape is chosen, so changing
    /// AreaShape loses neither.
    /// </summary>
    public Vector2 AreaSize = new(30, 30);
    public float AreaRadius = 15;
    public int BurstCount = 8;
    public float SpawnInterval = 0.15f;
    public float ExplosionDelay = 1;
    public float ExplosionRadius = 2;
    public float MinimumSpacing = 2;
    public float NavMeshSampleDistance = 3;
    public EEffectType ExplosionEffectType = EEffectType.Unknown;
    public float ExplosionEffectYOffset = 0;
    public int FixedDamage = 0;
    public float PercentScale = 1;
    public EStatusEffectType StatusEffectType = EStatusEffectType.None;
    public float StatusEffectDuration = 0;
    public float StatusEffectValue = 0;

    /// <summary>
    /// Between BurstCount and the effect type stand five floats: spawn interval, explosion delay,
    /// explosion radius, minimum spacing and sample distance. Only their position tells them apart.
    /// </summary>
    protected override CombatSubStateParams Complete(CombatSubStateParams common) =>
        new RandomAreaBurstAttackParams(
            common,
            PreChargeAnimStateName,
            PostAttackAnimStateName,
            ChargeLoopStart,
            AreaAnchorKey,
            AreaCenterOffset,
            AreaShape,
            AreaSize,
            AreaRadius,
            BurstCount,
            SpawnInterval,
            ExplosionDelay,
            ExplosionRadius,
            MinimumSpacing,
            NavMeshSampleDistance,
            ExplosionEffectType,
            ExplosionEffectYOffset,
            new CombatDamageSpec(FixedDamage, PercentScale, StatusEffectType, StatusEffectDuration, StatusEffectValue)
        );

    protected override void ReadOwn(CombatSubStateParams settings)
    {
        if (settings is not RandomAreaBurstAttackParams burst)
            return;
        // The charge fields are read here because ChargePatternSerializedData has no ReadOwn of
        // its own.
        PreChargeAnimStateName = burst.PreChargeAnimStateName;
        PostAttackAnimStateName = burst.PostAttackAnimStateName;
        ChargeLoopStart = burst.ChargeLoopStart;
        AreaAnchorKey = burst.AreaAnchorKey;
        (AreaCenterOffset, AreaShape, AreaSize, AreaRadius) = (burst.AreaCenterOffset, burst.AreaShape, burst.AreaSize, burst.AreaRadius);
        BurstCount = burst.BurstCount;
        SpawnInterval = burst.SpawnInterval;
        ExplosionDelay = burst.ExplosionDelay;
        ExplosionRadius = burst.ExplosionRadius;
        MinimumSpacing = burst.MinimumSpacing;
        NavMeshSampleDistance = burst.NavMeshSampleDistance;
        ExplosionEffectType = burst.ExplosionEffectType;
        ExplosionEffectYOffset = burst.ExplosionEffectYOffset;
        // Undoes the packing in Complete: the five damage values return to their flat fields.
        FixedDamage = burst.Damage.FixedDamage;
        PercentScale = burst.Damage.PercentScale;
        StatusEffectType = burst.Damage.StatusEffectType;
        StatusEffectDuration = burst.Damage.StatusEffectDuration;
        StatusEffectValue = burst.Damage.StatusEffectValue;
    }
}

public sealed class CombatHitSerializedData : IPresetRecord
{
    public float NormalizedTime = 0.35f;
    public int FixedDamage = 0;
    public float PercentScale = 1;
    public EStatusEffectType StatusEffectType = EStatusEffectType.None;
    public float StatusEffectDuration = 0;
    public float StatusEffectValue = 0;

    /// <summary>
    /// HitSpec takes the damage values one by one, whereas a tracked volume wraps the same five in
    /// a CombatDamageSpec.
    /// </summary>
    public HitSpec ToRuntime() => new(NormalizedTime, FixedDamage, PercentScale, StatusEffectType, StatusEffectDuration, StatusEffectValue);

    /// <summary>
    /// Assigns by name, so order does not matter, but a field forgotten here would quietly keep its
    /// default: a hit at 0.6 would come back at 0.35.
    /// </summary>
    public static CombatHitSerializedData FromRuntime(HitSpec spec) =>
        new()
        {
            NormalizedTime = spec.NormalizedTime,
            FixedDamage = spec.FixedDamage,
            PercentScale = spec.PercentScale,
            StatusEffectType = spec.StatusEffectType,
            StatusEffectDuration = spec.StatusEffectDuration,
            StatusEffectValue = spec.StatusEffectValue,
        };
}

public sealed class TrackedVolumeSerializedData : IPresetRecord
{
    /// <summary>
    /// A new volume starts on the AttackStart track, while new particles and sounds start on
    /// PatternStart.
    /// </summary>
    public ECombatSoundTrack Track = ECombatSoundTrack.AttackStart;
    public string AnchorKey = "";
    public Vector3 LocalOffset = default;
    public float Radius = 1;
    public float StartNormalizedTime = 0.25f;
    public float EndNormalizedTime = 0.75f;
    public ETrackedVolumeHitPolicy HitPolicy = ETrackedVolumeHitPolicy.OncePerWindow;
    public float RepeatInterval = 0.5f;
    public int FixedDamage = 0;
    public float PercentScale = 1;
    public EStatusEffectType StatusEffectType = EStatusEffectType.None;
    public float StatusEffectDuration = 0;
    public float StatusEffectValue = 0;

    /// <summary>
    /// Radius and the two times are neighbouring floats; with the defaults they go in as 1, 0.25
    /// and 0.75.
    /// </summary>
    public TrackedVolumeSpec ToRuntime() =>
        new(
            Track,
            AnchorKey,
            LocalOffset,
            Radius,
            StartNormalizedTime,
            EndNormalizedTime,
            HitPolicy,
            RepeatInterval,
            new CombatDamageSpec(FixedDamage, PercentScale, StatusEffectType, StatusEffectDuration, StatusEffectValue)
        );

    /// <summary>
    /// The inverse of ToRuntime. The damage values are lifted out of spec.Damage, so a value added
    /// to that spec needs a line here as well.
    /// </summary>
    public static TrackedVolumeSerializedData FromRuntime(TrackedVolumeSpec spec) =>
        new()
        {
            Track = spec.Track,
            AnchorKey = spec.AnchorKey,
            LocalOffset = spec.LocalOffset,
            Radius = spec.Radius,
            StartNormalizedTime = spec.StartNormalizedTime,
            EndNormalizedTime = spec.EndNormalizedTime,
            HitPolicy = spec.HitPolicy,
            RepeatInterval = spec.RepeatInterval,
            FixedDamage = spec.Damage.FixedDamage,
            PercentScale = spec.Damage.PercentScale,
            StatusEffectType = spec.Damage.StatusEffectType,
            StatusEffectDuration = spec.Damage.StatusEffectDuration,
            StatusEffectValue = spec.Damage.StatusEffectValue,
        };
}

public sealed class ParticlePlaySerializedData : IPresetRecord
{
    public ECombatSoundTrack Track = ECombatSoundTrack.PatternStart;
    public float NormalizedTime = 0.5f;
    public EEffectType EffectType = EEffectType.Unknown;
    public bool AttachToEnemy = false;
    public string AnchorKey = "";
    public Vector3 LocalOffset = default;
    public Vector3 WorldOffset = default;
    public Vector3 LocalRotationOffset = default;
    public Vector3 WorldRotationOffset = default;
    public float AutoStopDelay = 0;

    /// <summary>
    /// Track is the first field but the last argument. Before it stand four vectors in a row, local
    /// and world offset and then local and world rotation, which the compiler cannot tell apart.
    /// </summary>
    public ParticlePlaySpec ToRuntime() =>
        new(
            NormalizedTime,
            EffectType,
            AttachToEnemy,
            AnchorKey,
            LocalOffset,
            WorldOffset,
            LocalRotationOffset,
            WorldRotationOffset,
            AutoStopDelay,
            Track
        );

    /// <summary>
    /// Makes a separate record, so changing its fields afterwards leaves the spec as it was.
    /// </summary>
    public static ParticlePlaySerializedData FromRuntime(ParticlePlaySpec spec) =>
        new()
        {
            Track = spec.Track,
            NormalizedTime = spec.NormalizedTime,
            EffectType = spec.EffectType,
            AttachToEnemy = spec.AttachToEnemy,
            AnchorKey = spec.AnchorKey,
            LocalOffset = spec.LocalOffset,
            WorldOffset = spec.WorldOffset,
            LocalRotationOffset = spec.LocalRotationOffset,
            WorldRotationOffset = spec.WorldRotationOffset,
            AutoStopDelay = spec.AutoStopDelay,
        };
}

public sealed class SoundPlaySerializedData : IPresetRecord
{
    public ECombatSoundTrack Track = ECombatSoundTrack.PatternStart;
    public float Time = 0;
    public string SoundKey = "";
    public float Volume = 0.8f;
    public float Pitch = 1;

    /// <summary>
    /// Time comes before the key, Volume and Pitch after it. The last two are both floats: the
    /// defaults go in as 0.8 and 1, in that order.
    /// </summary>
    public SoundPlaySpec ToRuntime() => new(Time, SoundKey, Volume, Pitch, Track);

    public static SoundPlaySerializedData FromRuntime(SoundPlaySpec spec) =>
        new()
        {
            Track = spec.Track,
            Time = spec.Time,
            SoundKey = spec.SoundKey,
            Volume = spec.Volume,
            Pitch = spec.Pitch,
        };
}
