/*
 * Gives an enemy's states one place to ask about owner, target, movement and model, and to act on
 * them. Most calls go on to the modules and delegates passed to the constructor, with a harmless
 * default when one is null. The context itself remembers the path offset, the next blow of an
 * interrupted attack and a lazily built table of volume anchors. Release drops all these
 * references and sets IsExpired, after which the queries give their defaults.
 */
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>All that an enemy's mind knows of its body, and what it must not forget when it changes its mind.</summary>
public sealed partial class EnemySharedContext(
    IEnemyPresetBundle? stateBundle,
    MovementModule? movementModule,
    CharacterModel.Handler? modelHandler,
    PathHelper.Path? movePath,
    Func<EStatType, float>? onGetStatValue,
    Func<ICharacter?>? onGetTarget,
    Func<ICharacter?>? onGetOwner,
    Func<float>? onGetOwnerHP,
    Action<int>? onDealDamage,
    Action? onBreathAttackPsPlay,
    Action? onBreathAttackPsStop
) : IStateContext
{
    /// <summary>
    /// The least time, in seconds, that a recorded resume stays valid, so that a validity of zero
    /// or less still leaves a brief window.
    /// </summary>
    private const float SHORTEST_RESUME = 0.01f;

    private double _combatPatternResumeUntil;
    private int _combatPatternNextIndex;
    private Dictionary<string, SceneObject>? _combatVolumeAnchors;
    /// <summary>
    /// Keys found more than once. They are refused in lookups, although the first anchor with such
    /// a key is still in the dictionary.
    /// </summary>
    private readonly HashSet<string> _duplicateCombatVolumeAnchorKeys = new(StringComparer.Ordinal);

    public bool IsExpired { get; private set; }
    public IEnemyPresetBundle? StateBundle => stateBundle;
    public Vector3 PathOffset { get; private set; }
    /// <summary>
    /// GetTarget can also return a character that is dead but still exists, so death is checked
    /// separately here.
    /// </summary>
    public bool HasTarget => GetTarget() is { IsDead: false };
    /// <summary>
    /// Without the delegate, and so after Release, this is false: an unknown owner does not count
    /// as dead.
    /// </summary>
    public bool IsOwnerDead => onGetOwnerHP is not null && onGetOwnerHP() <= 0;

    /// <summary>Hide the marker first: it is not returned here.</summary>
    public void Release()
    {
        // Only the aim is cleared here, while the active marker stays rented.
        ClearPatternAim();
        ClearCombatPatternResume();
        (stateBundle, movementModule, modelHandler, movePath, onGetStatValue, onGetTarget) = (null, null, null, null, null, null);
        (onGetOwner, onGetOwnerHP, onDealDamage, onBreathAttackPsPlay, onBreathAttackPsStop) = (null, null, null, null, null);
        // Null, and not merely empty, makes the next lookup search the owner again. The duplicate
        // keys belong to the same search and go with it.
        _combatVolumeAnchors = null;
        _duplicateCombatVolumeAnchorKeys.Clear();
        IsExpired = true;
    }

    // ---- who

    public float GetStatValue(EStatType type) => onGetStatValue?.Invoke(type) ?? 0;

    /// <summary>
    /// Asked anew on each call, so the result can change from one call to the next. Take it once
    /// and test it for null.
    /// </summary>
    public ICharacter? GetOwner() => onGetOwner?.Invoke().Alive();

    public ICharacter? GetTarget() => onGetTarget?.Invoke().Alive();

    /// <summary>Between 0 and 1, despite the name.</summary>
    public float GetHpPercent()
    {
        var max = GetStatValue(EStatType.MaxHP);
        // 30 of 120 gives 0.25. Without a maximum above zero the result is 0, which also avoids
        // dividing by zero.
        return max > 0 ? Math.Clamp((onGetOwnerHP?.Invoke() ?? 0) / max, 0, 1) : 0;
    }

    /// <summary>Never for those who cannot hurt.</summary>
    public bool CheckTargetInAttackRange()
    {
        if (GetStatValue(EStatType.Damage_Min) <= 0 || GetTarget() is not { } target || GetOwner() is not { } owner)
            return false;
        var range = GetStatValue(EStatType.Range);
        // The target's radius counts towards the reach: a range of 2 and a radius of 0.5 hit up to
        // 2.5. Squares are compared, 6.25 here, to save the root. Height counts in the distance.
        var reach = range + target.Radius;
        return range > 0 && Vector3.DistanceSquared(owner.Transform.Position, target.Transform.Position) <= reach * reach;
    }

    // ---- legs

    public bool IsArrived() => movementModule?.IsArrived() ?? false;

    /// <summary>
    /// Without a movement module the questions here answer false or 0 and the orders do nothing.
    /// False from IsArrived therefore does not prove that the owner is on its way.
    /// </summary>
    public bool IsMoving() => movementModule?.IsMoving() ?? false;

    public float GetRemainDistPercent() => movementModule?.GetRemainDistPercent() ?? 0;

    public void Warp(Vector3 position) => movementModule?.Warp(position);

    public void MoveDestination(MovementModule.EMovementType type, Vector3 destination, float speed) =>
        movementModule?.MoveDestination(type, destination, speed);

    public void MoveDestinationNavOnly(Vector3 destination, float speed) => movementModule?.MoveDestinationNavOnly(destination, speed);

    public void SetNavMoveSpeed(float speed) => movementModule?.SetNavMoveSpeed(speed);

    public float GetRemainingNavDistance() => movementModule?.GetRemainingNavDistance() ?? 0;

    public void StopMovement() => movementModule?.StopMovement();

    public PathHelper.Path? GetMovePath() => movePath;

    public void SetPath(PathHelper.Path? path) => movePath = path;

    public void SetPathOffset(Vector3 offset) => PathOffset = offset;

    // ---- looks

    private CharacterModel.Handler? Model => modelHandler is { IsExpired: false } ? modelHandler : null;

    /// <summary>
    /// Takes effect with the next animation call, as nothing keeps a copy of the old handler.
    /// </summary>
    public void SetModelHandler(CharacterModel.Handler? handler) => modelHandler = handler;

    public void PlayAnimation(AnimData data) => modelHandler?.SetAnimationParams(data);

    public void PlayAnimTrigger(int hash) => Model?.SetAnimationParams(AnimData.CreateCustomTrigger(hash));

    /// <summary>
    /// 0 also stands for a missing or expired model, so it does not prove that an animation has
    /// just begun.
    /// </summary>
    public float GetAnimNormalizedTime() => Model?.CurrAnimNormalizedTime ?? 0;

    public float GetAnimLength() => Model?.CurrAnimLength ?? 0;

    public int GetAnimHash() => Model?.CurrAnimHash ?? 0;

    public void PlayCustomAttack(int hash) => Model?.PlayCustomAttack(hash);

    public void StopCustomAttack(int hash) => Model?.StopCustomAttack(hash);

    public void TransitionAnimState(int stateHash, float transitionDuration) => Model?.TransitionAnimState(stateHash, transitionDuration);

    public void ChangeAnimLength(int stateHash, float length) => Model?.ChangeAnimLength(stateHash, length);

    public void ResetAnimSpeed() => Model?.ResetAnimSpeed();

    public void PlayStateNormalized(int stateHash, float normalizedTime) => Model?.PlayStateNormalized(stateHash, normalizedTime);

    public void BreathAttackPsPlay() => onBreathAttackPsPlay?.Invoke();

    public void BreathAttackPsStop() => onBreathAttackPsStop?.Invoke();

    // ---- blows

    public void ApplyDamage(int damage) => onDealDamage?.Invoke(damage);

    /// <summary>
    /// The owner goes along as the source of the effect and may be null. Without a living target
    /// nothing happens.
    /// </summary>
    public void ApplyStatusEffect(EStatusEffectType type, float duration, float value) =>
        GetTarget().Alive()?.TryApplyStatusEffect(new StatusEffectParams(type, duration, value, GetOwner(), null));

    /// <summary>Whoever is drawn away from a fight goes on with the next blow when he is back in time.</summary>
    public void RecordCombatPatternResume(int nextIndex, float validitySeconds) =>
        (_combatPatternNextIndex, _combatPatternResumeUntil) = (nextIndex, Time.Now + MathF.Max(validitySeconds, SHORTEST_RESUME));

    /// <summary>
    /// Works once per record, because it clears the record whether or not it was in time. Index 2
    /// recorded at time 100 for 5 seconds gives true and 2 at 104, then false and 0 on a second
    /// call. A first call at 106 also gives false and 0.
    /// </summary>
    public bool TryConsumeCombatPatternResume(out int nextIndex)
    {
        // An end time of 0 means that nothing is recorded. The last moment itself still counts as
        // in time.
        var isInTime = _combatPatternResumeUntil > 0 && Time.Now <= _combatPatternResumeUntil;
        nextIndex = isInTime ? _combatPatternNextIndex : 0;
        ClearCombatPatternResume();
        return isInTime;
    }

    public void ClearCombatPatternResume() => (_combatPatternNextIndex, _combatPatternResumeUntil) = (0, 0);

    public bool TryGetCombatVolumeAnchor(string key, out SceneObject? anchor)
    {
        anchor = null;
        if (string.IsNullOrEmpty(key))
            return false;
        EnsureCombatVolumeAnchors();
        // A key used twice is treated as not found, since it is unclear which anchor is meant. An
        // anchor destroyed since the search is not found either.
        anchor = _duplicateCombatVolumeAnchorKeys.Contains(key) ? null : _combatVolumeAnchors!.GetValueOrDefault(key).Alive();
        return anchor.Exists();
    }

    private void EnsureCombatVolumeAnchors()
    {
        if (_combatVolumeAnchors is not null)
            return;
        // Set before the owner is looked up, so a search without an owner also leaves an empty
        // table that stays until Release. Keys are compared exactly, so case matters.
        _combatVolumeAnchors = new Dictionary<string, SceneObject>(StringComparer.Ordinal);
        if (GetOwner() is not { } owner)
            return;
        // The search runs once and includes inactive objects, so an anchor can be switched on
        // later. Anchors added after it are not seen.
        foreach (var anchor in owner.Transform.GetAllInChildren<CombatVolumeAnchor>(includeInactive: true))
            if (anchor.Key != "" && !_combatVolumeAnchors.TryAdd(anchor.Key, anchor.Object))
            {
                _duplicateCombatVolumeAnchorKeys.Add(anchor.Key);
                Log.Error($"[EnemySharedContext] 중복 CombatVolumeAnchor 키: '{anchor.Key}'");
            }
    }
}
