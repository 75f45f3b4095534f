/*
 * Gives the states of one machine their access to the enemy. Calls go straight through to the
 * shared context, which is passed in from outside, so what a state changes there, such as the path
 * or a marker, also shows to others that use it. What belongs to this object is the delegate that
 * reports the machine's selected config, and the expiry flag. A state fetches its config on entry
 * and works through the forwarded calls while it runs; releasing the context cuts off the source
 * of configs.
 */
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>What one machine's states see of <see cref="EnemySharedContext"/>, and how the state that runs is set.</summary>
public sealed class EnemySubStateContext(EnemySharedContext sharedContext, Func<EnemyStateConfig?>? onGetStateConfig) : IStateContext
{
    public bool IsExpired { get; set; }

    /// <summary>
    /// Cuts the tie to the machine behind the delegate. The shared context is left alone, because
    /// it is not this object's to release.
    /// </summary>
    public void Release() => (onGetStateConfig, IsExpired) = (null, true);

    /// <summary>
    /// Asks the machine at the time of the call, so the answer follows the latest selection; null
    /// before the first one and after Release.
    /// </summary>
    public EnemyStateConfig? GetStateConfig() => onGetStateConfig?.Invoke();

    public EnemySharedContext GetSharedContext() => sharedContext;

    public bool HasTarget() => sharedContext.HasTarget;

    public bool IsOwnerDead() => sharedContext.IsOwnerDead;

    public Vector3 GetPathOffset() => sharedContext.PathOffset;

    public IEnemyPresetBundle? GetStateBundle() => sharedContext.StateBundle;

    public void BreathAttackPsPlay() => sharedContext.BreathAttackPsPlay();

    public void BreathAttackPsStop() => sharedContext.BreathAttackPsStop();

    /// <summary>
    /// The speed goes through as given; a config's MoveSpeedScale is not applied here, so a state
    /// that wants it has to multiply it in first.
    /// </summary>
    public void MoveDestination(MovementModule.EMovementType type, Vector3 destination, float speed) =>
        sharedContext.MoveDestination(type, destination, speed);

    public void MoveDestinationNavOnly(Vector3 destination, float speed) => sharedContext.MoveDestinationNavOnly(destination, speed);

    public void SetNavMoveSpeed(float speed) => sharedContext.SetNavMoveSpeed(speed);

    public float GetRemainingNavDistance() => sharedContext.GetRemainingNavDistance();

    public void StopMovement() => sharedContext.StopMovement();

    public void SetModelHandler(CharacterModel.Handler? handler) => sharedContext.SetModelHandler(handler);

    public void PlayAnimation(AnimData data) => sharedContext.PlayAnimation(data);

    public PathHelper.Path? GetMovePath() => sharedContext.GetMovePath();

    public void SetPath(PathHelper.Path? path) => sharedContext.SetPath(path);

    public void SetPathOffset(Vector3 offset) => sharedContext.SetPathOffset(offset);

    public bool IsArrived() => sharedContext.IsArrived();

    public bool IsMoving() => sharedContext.IsMoving();

    public float GetRemainDistPercent() => sharedContext.GetRemainDistPercent();

    public void Warp(Vector3 position) => sharedContext.Warp(position);

    public float GetStatValue(EStatType type) => sharedContext.GetStatValue(type);

    public bool CheckTargetInAttackRange() => sharedContext.CheckTargetInAttackRange();

    public ICharacter? GetOwner() => sharedContext.GetOwner();

    public bool TryGetCombatVolumeAnchor(string key, out SceneObject? anchor) => sharedContext.TryGetCombatVolumeAnchor(key, out anchor);

    public ICharacter? GetTarget() => sharedContext.GetTarget();

    public float GetHpPercent() => sharedContext.GetHpPercent();

    /// <summary>
    /// Takes a hash, not a name. HashOf gives 0 for a missing name, so a state with an optional
    /// animation has to check for that first, as HasDetectAnim does.
    /// </summary>
    public void PlayAnimTrigger(int hash) => sharedContext.PlayAnimTrigger(hash);

    public float GetAnimNormalizedTime() => sharedContext.GetAnimNormalizedTime();

    public float GetAnimLength() => sharedContext.GetAnimLength();

    public int GetAnimHash() => sharedContext.GetAnimHash();

    public void ApplyDamage(int damage) => sharedContext.ApplyDamage(damage);

    public void ApplyStatusEffect(EStatusEffectType type, float duration, float value) =>
        sharedContext.ApplyStatusEffect(type, duration, value);

    public void LookAtTarget() => sharedContext.LookAtTarget();

    public void UpdateLookAtTargetSmooth(float degreesPerSecond) => sharedContext.UpdateLookAtTargetSmooth(degreesPerSecond);

    public void CapturePatternAim(bool rotateBodyTowardAim) => sharedContext.CapturePatternAim(rotateBodyTowardAim);

    public void ClearPatternAim() => sharedContext.ClearPatternAim();

    public void UpdatePatternAimFacing(float smoothDegreesPerSecond, float snapBelowAngle) =>
        sharedContext.UpdatePatternAimFacing(smoothDegreesPerSecond, snapBelowAngle);

    public bool TryGetPatternAimDir(out Vector3 direction) => sharedContext.TryGetPatternAimDir(out direction);

    public bool TryGetTargetDir(out Vector3 direction) => sharedContext.TryGetTargetDir(out direction);

    public void PlayCustomAttack(int hash) => sharedContext.PlayCustomAttack(hash);

    /// <summary>
    /// The combat machine also makes this call on the shared context when a blow ends, with the
    /// hash from the config; a state that played another hash has to stop it itself.
    /// </summary>
    public void StopCustomAttack(int hash) => sharedContext.StopCustomAttack(hash);

    public void TransitionAnimState(int stateHash, float transitionDuration) =>
        sharedContext.TransitionAnimState(stateHash, transitionDuration);

    public void ChangeAnimLength(int stateHash, float length) => sharedContext.ChangeAnimLength(stateHash, length);

    public void ResetAnimSpeed() => sharedContext.ResetAnimSpeed();

    public void PlayStateNormalized(int stateHash, float normalizedTime) => sharedContext.PlayStateNormalized(stateHash, normalizedTime);

    public void ShowAreaMarker(EAreaMarkerType shape, float width, float distance, Vector3 rangeOffsetLocal, float circleZOffset) =>
        sharedContext.ShowAreaMarker(shape, width, distance, rangeOffsetLocal, circleZOffset);

    /// <summary>
    /// The two results fit the anchor and forward arguments of the world-space marker calls; they
    /// count only when this returns true.
    /// </summary>
    public bool TryGetRangeToTarget(Vector3 rangeOffsetLocal, out Vector3 anchorWorld, out Vector3 flatForward) =>
        sharedContext.TryGetRangeToTarget(rangeOffsetLocal, out anchorWorld, out flatForward);

    public void ShowDashLaneMarkerWorld(float width, float clippedDistance, Vector3 laneBackWorld, Vector3 laneForwardWorld) =>
        sharedContext.ShowDashLaneMarkerWorld(width, clippedDistance, laneBackWorld, laneForwardWorld);

    public void ShowAreaMarkerWorld(
        EAreaMarkerType shape,
        float width,
        float distance,
        Vector3 anchorWorld,
        Vector3 forwardWorld,
        float circleZOffset
    ) => sharedContext.ShowAreaMarkerWorld(shape, width, distance, anchorWorld, forwardWorld, circleZOffset);

    /// <summary>
    /// The caller must keep the marker to give it back through ReturnAreaMarker. The result may be
    /// null, and ReturnAreaMarker takes null as well.
    /// </summary>
    public AreaMarker? RentAreaMarkerWorld(
        EAreaMarkerType shape,
        float width,
        float distance,
        Vector3 anchorWorld,
        Vector3 forwardWorld,
        float circleZOffset
    ) => sharedContext.RentAreaMarkerWorld(shape, width, distance, anchorWorld, forwardWorld, circleZOffset);

    public void ReturnAreaMarker(AreaMarker? marker) => sharedContext.ReturnAreaMarker(marker);

    public void CaptureStrikeRange() => sharedContext.CaptureStrikeRange();

    public void ClearStrikeRange() => sharedContext.ClearStrikeRange();

    public void HideAreaMarker() => sharedContext.HideAreaMarker();

    /// <summary>
    /// Takes no marker argument, and neither do the width and rotation calls, so a rented marker
    /// cannot be named here.
    /// </summary>
    public void SetAreaMarkerProgress(float progress) => sharedContext.SetAreaMarkerProgress(progress);

    public void SetAreaMarkerWidth(float width) => sharedContext.SetAreaMarkerWidth(width);

    public void RotateAreaMarker(float degrees) => sharedContext.RotateAreaMarker(degrees);

    public void SyncAreaMarkerToTarget() => sharedContext.SyncAreaMarkerToTarget();

    public float CalcNavMeshClampedDistance(Vector3 origin, Vector3 direction, float maxDistance) =>
        sharedContext.CalcNavMeshClampedDistance(origin, direction, maxDistance);

    public void FireProjectile(IProjectileSource source, EIngameObjectType projectileType, Vector3 targetPosition, int damage) =>
        sharedContext.FireProjectile(source, projectileType, targetPosition, damage);

    /// <summary>
    /// The last three arguments come in the same order in the sector and rectangle forms. A hit
    /// without an effect carries None, 0 and 0, as the default hit in CombatSubStateParams does.
    /// </summary>
    public void ApplyAreaDamage(Vector3 center, float radius, int damage, EStatusEffectType type, float duration, float value) =>
        sharedContext.ApplyAreaDamage(center, radius, damage, type, duration, value);

    /// <summary>
    /// The angle comes before the radius; both are floats, so swapped arguments would compile and
    /// strike the wrong area.
    /// </summary>
    public void ApplySectorAreaDamage(
        Vector3 center,
        Vector3 centerDirection,
        float sectorAngle,
        float radius,
        int damage,
        EStatusEffectType type,
        float duration,
        float value
    ) => sharedContext.ApplySectorAreaDamage(center, centerDirection, sectorAngle, radius, damage, type, duration, value);

    /// <summary>
    /// Width comes before distance, as in the marker calls, so one pair of numbers can serve both
    /// the marker and the blow.
    /// </summary>
    public void ApplyRectAreaDamage(
        Vector3 center,
        Vector3 forward,
        float width,
        float distance,
        int damage,
        EStatusEffectType type,
        float duration,
        float value
    ) => sharedContext.ApplyRectAreaDamage(center, forward, width, distance, damage, type, duration, value);
}
