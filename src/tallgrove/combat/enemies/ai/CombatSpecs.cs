using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>One moment at which a blow lands, as a share of its clip.</summary>
public readonly record struct HitSpec(
    float NormalizedTime,
    int FixedDamage,
    float PercentScale,
    EStatusEffectType StatusEffectType,
    float StatusEffectDuration,
    float StatusEffectValue
)
{
    public float NormalizedTime { get; } = Math.Clamp(NormalizedTime, 0, 1);
}

/// <summary>What one touch of a volume or bang does.</summary>
public readonly record struct CombatDamageSpec(
    int FixedDamage,
    float PercentScale,
    EStatusEffectType StatusEffectType,
    float StatusEffectDuration,
    float StatusEffectValue
)
{
    public float StatusEffectDuration { get; } = MathF.Max(StatusEffectDuration, 0);

    public int CalcDamage(int statMin, int statMax) => Roll(FixedDamage, PercentScale, statMin, statMax);

    internal static int Roll(int fixedDamage, float percentScale, int statMin, int statMax) =>
        fixedDamage + (int)(percentScale * Dice.Range(statMin, statMax + 1));
}

/// <param name="NormalizedTime">Share of the phase's clip. What comes after 0.95 is never seen.</param>
/// <param name="AutoStopDelay">0: it ends by itself.</param>
public readonly record struct ParticlePlaySpec(
    float NormalizedTime,
    EEffectType EffectType,
    bool AttachToEnemy,
    string AnchorKey,
    Vector3 LocalOffset,
    Vector3 WorldOffset,
    Vector3 LocalRotationOffset,
    Vector3 WorldRotationOffset,
    float AutoStopDelay,
    ECombatSoundTrack Track
)
{
    public float NormalizedTime { get; } = Math.Clamp(NormalizedTime, 0, 1);
    public string AnchorKey { get; } = AnchorKey ?? "";
    public float AutoStopDelay { get; } = MathF.Max(AutoStopDelay, 0);
}

/// <param name="Time">Seconds after its track begins.</param>
public readonly record struct SoundPlaySpec(float Time, string SoundKey, float Volume, float Pitch, ECombatSoundTrack Track)
{
    public float Time { get; } = MathF.Max(Time, 0);
    public string SoundKey { get; } = SoundKey ?? "";
    public float Volume { get; } = Math.Clamp(Volume, 0, 1);
}

/// <summary>A sphere on a part of the body that hurts for a while.</summary>
public readonly record struct TrackedVolumeSpec(
    ECombatSoundTrack Track,
    string AnchorKey,
    Vector3 LocalOffset,
    float Radius,
    float StartNormalizedTime,
    float EndNormalizedTime,
    ETrackedVolumeHitPolicy HitPolicy,
    float RepeatInterval,
    CombatDamageSpec Damage
)
{
    public string AnchorKey { get; } = AnchorKey ?? "";
    public float Radius { get; } = MathF.Max(Radius, 0);
    public float StartNormalizedTime { get; } = Math.Clamp(StartNormalizedTime, 0, 1);
    public float EndNormalizedTime { get; } = Math.Clamp(EndNormalizedTime, 0, 1);
    public float RepeatInterval { get; } = MathF.Max(RepeatInterval, CombatHitThrottle.SHORTEST_INTERVAL);
}
