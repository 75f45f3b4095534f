/*
 * Carries the settings of each kind of attack, as get-only values on top of the shared
 * CombatSubStateParams. Constructors do the tidying: null names become empty strings, and the
 * charge patterns also hold sizes, times and intervals within usable ranges, so that states can
 * read them without checking again. Types derived from ChargePatternParams add the clip names and
 * loop start from which ChargePatternCombatStateBase builds its phases. Area, dash and breath
 * settings are stored just as they are given.
 */
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>A blow on marked ground. The duration is the time of the mark.</summary>
/// <param name="areaWidth">Of a circle: degrees.</param>
public sealed class AreaAttackParams(
    CombatSubStateParams common,
    EAreaMarkerType areaShape,
    float areaWidth,
    float areaDistance,
    float readyLoopStart,
    Vector3 rangeOffsetLocal,
    float circleZOffset
) : CombatSubStateParams(common)
{
    public EAreaMarkerType AreaShape { get; } = areaShape;
    public float AreaWidth { get; } = areaWidth;
    public float AreaDistance { get; } = areaDistance;
    /// <summary>
    /// Not clamped here, unlike ChargeLoopStart; AttackPhase.WithTailLoopHold limits what it is
    /// given to 0.02 to 0.98.
    /// </summary>
    public float ReadyLoopStart { get; } = readyLoopStart;
    public Vector3 RangeOffsetLocal { get; } = rangeOffsetLocal;
    public float CircleZOffset { get; } = circleZOffset;
}

/// <summary>A charge along a marked lane.</summary>
/// <param name="strikeArrivalNormalized">When its clip should see it arrive; 0: it keeps its speed.</param>
public sealed class DashAttackParams(
    CombatSubStateParams common,
    float dashDistance,
    float dashWidth,
    float dashSpeed,
    float readyLoopStart,
    Vector3 rangeOffsetLocal,
    float strikeArrivalNormalized
) : CombatSubStateParams(common)
{
    public const string USUAL_ANIM_NAME = "DashAttack";

    public float DashDistance { get; } = dashDistance;
    public float DashWidth { get; } = dashWidth;
    public float DashSpeed { get; } = dashSpeed;
    public float ReadyLoopStart { get; } = readyLoopStart;
    public Vector3 RangeOffsetLocal { get; } = rangeOffsetLocal;
    public float StrikeArrivalNormalized { get; } = strikeArrivalNormalized;
}

/// <summary>Shoots at each hit's moment; with a clip for the shot, it aims first.</summary>
public sealed class RangedAttackParams(
    CombatSubStateParams common,
    EIngameObjectType projectileType,
    string? fireAnimName,
    string? fireCrossFadeStateName,
    float aimHoldSeconds,
    bool keepAimThroughCooldown
) : CombatSubStateParams(common)
{
    public EIngameObjectType ProjectileType { get; } = projectileType;
    public string FireAnimName { get; } = fireAnimName ?? "";
    /// <summary>
    /// Doubles as a switch: UsesAimFireSplit takes 0 to mean that there is no separate clip for the
    /// shot.
    /// </summary>
    public int FireAnimHash { get; } = HashOf(fireAnimName);
    /// <summary>
    /// Falls back to the clip name, then to an empty string. With clip "Fire" and no state name
    /// this is "Fire", and OwnCrossFadeStateName is empty; with state "Base.Fire" both give
    /// "Base.Fire".
    /// </summary>
    public string FireCrossFadeStateName { get; } =
        string.IsNullOrEmpty(fireCrossFadeStateName) ? fireAnimName ?? "" : fireCrossFadeStateName;

    /// <summary>Empty where it is that of the shot.</summary>
    internal string OwnCrossFadeStateName => FireCrossFadeStateName == FireAnimName ? "" : FireCrossFadeStateName;
    /// <summary>
    /// Zero and negative values are raised to 0.01, so the hold is never empty.
    /// </summary>
    public float AimHoldSeconds { get; } = MathF.Max(aimHoldSeconds, 0.01f);
    public bool KeepAimThroughCooldown { get; } = keepAimThroughCooldown;
    public bool UsesAimFireSplit => FireAnimHash != 0;
}

/// <summary>A cone that swings to and fro within a larger angle.</summary>
public sealed class BreathAttackParams(
    CombatSubStateParams common,
    float totalAngle,
    float sweepAngle,
    float sweepSpeed,
    float distance,
    float damageCycleTime,
    Vector3 rangeOffsetLocal,
    float breathFireEndNormalized
) : CombatSubStateParams(common)
{
    public float TotalAngle { get; } = totalAngle;
    public float SweepAngle { get; } = sweepAngle;
    public float SweepSpeed { get; } = sweepSpeed;
    public float Distance { get; } = distance;
    public float DamageCycleTime { get; } = damageCycleTime;
    public Vector3 RangeOffsetLocal { get; } = rangeOffsetLocal;
    public float BreathFireEndNormalized { get; } = breathFireEndNormalized;
}

/// <summary>Blows that are wound up first. The duration is that of the winding up.</summary>
public abstract class ChargePatternParams(
    CombatSubStateParams common,
    bool keepsVolumes,
    string? preChargeAnimStateName,
    string? postAttackAnimStateName,
    float chargeLoopStart
) : CombatSubStateParams(common, keepsVolumes)
{
    /// <summary>
    /// Lower limit that the derived types share for radii and for the expansion exponent.
    /// </summary>
    protected const float SMALLEST = 0.05f;

    /// <summary>
    /// Null becomes an empty string because BuildPhases leaves the phase out only for an empty
    /// name; null would pass its test.
    /// </summary>
    public string PreChargeAnimStateName { get; } = preChargeAnimStateName ?? "";
    public string PostAttackAnimStateName { get; } = postAttackAnimStateName ?? "";
    /// <summary>
    /// Stays strictly between 0 and 1, the range in which AttackPhase.UseTailLoopHold accepts a
    /// loop start.
    /// </summary>
    public float ChargeLoopStart { get; } = Math.Clamp(chargeLoopStart, 0.02f, 0.98f);
}

/// <summary>
/// The one charge pattern here that passes true for keepsVolumes; the other two deal damage from
/// settings of their own and pass false.
/// </summary>
public sealed class TrackedVolumeAttackParams(
    CombatSubStateParams common,
    string? preChargeAnimStateName,
    string? postAttackAnimStateName,
    float chargeLoopStart,
    float chargeRangeRadius
) : ChargePatternParams(common, true, preChargeAnimStateName, postAttackAnimStateName, chargeLoopStart)
{
    /// <summary>
    /// Sizes the circle that CombatState_TrackedVolumeAttack shows during the charge; the spheres
    /// have radii of their own.
    /// </summary>
    public float ChargeRangeRadius { get; } = MathF.Max(chargeRangeRadius, SMALLEST);
}

/// <summary>A breath that grows along a line.</summary>
public sealed class ProgressiveBreathAttackParams(
    CombatSubStateParams common,
    string? preChargeAnimStateName,
    string? postAttackAnimStateName,
    float chargeLoopStart,
    string? originAnchorKey,
    Vector3 localOffset,
    Vector3 localForward,
    bool useOwnerForward,
    float maxDistance,
    float startRadius,
    float endRadius,
    float startNormalizedTime,
    float endNormalizedTime,
    float expansionExponent,
    ETrackedVolumeHitPolicy hitPolicy,
    float repeatInterval,
    CombatDamageSpec damage
) : ChargePatternParams(common, false, preChargeAnimStateName, postAttackAnimStateName, chargeLoopStart)
{
    public string OriginAnchorKey { get; } = originAnchorKey ?? "";
    public Vector3 LocalOffset { get; } = localOffset;
    /// <summary>
    /// Stored with length 1, so (0, 0, 5) becomes (0, 0, 1). A vector of length 0.01 or less has no
    /// reliable direction and is replaced by the Z axis, which also avoids dividing by zero.
    /// </summary>
    public Vector3 LocalForward { get; } = localForward.LengthSquared() > 1e-4f ? Vector3.Normalize(localForward) : Vector3.UnitZ;
    public bool UseOwnerForward { get; } = useOwnerForward;
    /// <summary>
    /// Zero is allowed here, whereas both radii are kept at 0.05 or more.
    /// </summary>
    public float MaxDistance { get; } = MathF.Max(maxDistance, 0);
    public float StartRadius { get; } = MathF.Max(startRadius, SMALLEST);
    public float EndRadius { get; } = MathF.Max(endRadius, SMALLEST);
    /// <summary>
    /// Clip time as a share of the whole, so 1.4 becomes 1 and -0.2 becomes 0.
    /// </summary>
    public float StartNormalizedTime { get; } = Math.Clamp(startNormalizedTime, 0, 1);
    public float EndNormalizedTime { get; } = Math.Clamp(endNormalizedTime, 0, 1);
    public float ExpansionExponent { get; } = MathF.Max(expansionExponent, SMALLEST);
    public ETrackedVolumeHitPolicy HitPolicy { get; } = hitPolicy;
    /// <summary>
    /// Cannot go below the shortest interval that CombatHitThrottle names, whatever the data ask
    /// for.
    /// </summary>
    public float RepeatInterval { get; } = MathF.Max(repeatInterval, CombatHitThrottle.SHORTEST_INTERVAL);
    public CombatDamageSpec Damage { get; } = damage;
}

/// <summary>Bangs at random points of an area, each with a mark of its own.</summary>
public sealed class RandomAreaBurstAttackParams(
    CombatSubStateParams common,
    string? preChargeAnimStateName,
    string? postAttackAnimStateName,
    float chargeLoopStart,
    string? areaAnchorKey,
    Vector3 areaCenterOffset,
    EAreaMarkerType areaShape,
    Vector2 areaSize,
    float areaRadius,
    int burstCount,
    float spawnInterval,
    float explosionDelay,
    float explosionRadius,
    float minimumSpacing,
    float navMeshSampleDistance,
    EEffectType explosionEffectType,
    float explosionEffectYOffset,
    CombatDamageSpec damage
) : ChargePatternParams(common, false, preChargeAnimStateName, postAttackAnimStateName, chargeLoopStart)
{
    public string AreaAnchorKey { get; } = areaAnchorKey ?? "";
    public Vector3 AreaCenterOffset { get; } = areaCenterOffset;
    /// <summary>
    /// Every shape but the circle turns into a rectangle, so readers have just two cases to handle.
    /// </summary>
    public EAreaMarkerType AreaShape { get; } = areaShape == EAreaMarkerType.Circle ? areaShape : EAreaMarkerType.Rectangle;
    /// <summary>
    /// Each side is limited by itself: (-3, 4) becomes (0, 4).
    /// </summary>
    public Vector2 AreaSize { get; } = Vector2.Max(areaSize, Vector2.Zero);
    public float AreaRadius { get; } = MathF.Max(areaRadius, 0);
    /// <summary>
    /// At least one burst, which also keeps the number of gaps in TotalAttackDuration from falling
    /// below 0.
    /// </summary>
    public int BurstCount { get; } = Math.Max(burstCount, 1);
    public float SpawnInterval { get; } = MathF.Max(spawnInterval, 0);
    public float ExplosionDelay { get; } = MathF.Max(explosionDelay, 0);
    public float ExplosionRadius { get; } = MathF.Max(explosionRadius, SMALLEST);
    public float MinimumSpacing { get; } = MathF.Max(minimumSpacing, 0);
    public float NavMeshSampleDistance { get; } = MathF.Max(navMeshSampleDistance, 0);
    public EEffectType ExplosionEffectType { get; } = explosionEffectType;
    public float ExplosionEffectYOffset { get; } = explosionEffectYOffset;
    public CombatDamageSpec Damage { get; } = damage;
    /// <summary>
    /// Time from the first mark to the last bang. Four bursts 0.5 s apart with a delay of 1.2 s
    /// have three gaps, so 1.2 + 1.5 = 2.7 s; a single burst takes just the delay.
    /// </summary>
    public float TotalAttackDuration => ExplosionDelay + SpawnInterval * (BurstCount - 1);
}
