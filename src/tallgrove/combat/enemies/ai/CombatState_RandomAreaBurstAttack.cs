/*
 * Scatters timed explosions over a circle or rectangle, each with its own warning marker.
 * ShowChargeRangeMarker fixes the area's centre and axes, and OnAttackEnter then picks all
 * positions and times in advance. OnAttackUpdate takes each entry through warning, progress and
 * explosion by the phase's clock. The _bursts list owns the rented markers, so it is emptied
 * through ReturnAllBurstMarkers, on entering as well as on leaving the attack.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Tallgrove.Combat;

/// <summary>Bangs all over an area, each on a mark of its own.</summary>
public sealed class CombatState_RandomAreaBurstAttack : ChargePatternCombatStateBase
{
    private const int POSITION_ATTEMPTS = 12;
    private const float MARKER_HEIGHT_OFFSET = 0.2f;
    private const float FULL_CIRCLE = 360;

    /// <summary>
    /// A mutable struct kept in a list: change it through a ref into the list's span, since a
    /// change to a copy would be lost.
    /// </summary>
    private struct ScheduledBurst(Vector3 position, float warningStartTime, float explosionTime)
    {
        public readonly Vector3 Position = position;
        public readonly float WarningStartTime = warningStartTime;
        public readonly float ExplosionTime = explosionTime;
        public AreaMarker? WarningMarker = null;
        public bool WarningStarted = false;
        public bool Exploded = false;
    }

    private readonly List<ScheduledBurst> _bursts = [];
    private readonly HashSet<ICharacter> _targets = [];
    private Vector3 _areaCenterWorld;
    private Vector3 _areaRightWorld = Vector3.UnitX;
    private Vector3 _areaForwardWorld = Vector3.UnitZ;
    private bool _hasAreaBasis;
    /// <summary>
    /// Counted from the first explosion sound, not from the start of the whole list. -1 means none
    /// has played in this attack.
    /// </summary>
    private int _lastExplosionSoundIndex = -1;

    public override EEnemyCombatSubStateType StateKey => EEnemyCombatSubStateType.RandomAreaBurstAttack;
    private RandomAreaBurstAttackParams? BurstParams => CombatParams as RandomAreaBurstAttackParams;

    protected override float GetMinimumAttackDuration(CombatSubStateParams combatParams) =>
        (combatParams as RandomAreaBurstAttackParams)?.TotalAttackDuration ?? 0;

    /// <summary>Only settles where it will be: each bang has its own mark.</summary>
    protected override void ShowChargeRangeMarker() =>
        _hasAreaBasis = BurstParams is { } burst && _context!.GetOwner() is { } owner && TryCaptureAreaBasis(burst, owner);

    /// <summary>
    /// Returns false if the named anchor is missing or the direction is nearly vertical, and then
    /// no bursts are scheduled.
    /// </summary>
    private bool TryCaptureAreaBasis(RandomAreaBurstAttackParams burst, ICharacter owner)
    {
        Vector3 forward;
        if (burst.AreaAnchorKey == "")
        {
            if (!_context!.TryGetPatternAimDir(out forward))
                forward = owner.Transform.Forward;
        }
        else if (_context!.TryGetCombatVolumeAnchor(burst.AreaAnchorKey, out var anchor))
            (forward, _areaCenterWorld) = (anchor!.Forward, anchor.ToWorld(burst.AreaCenterOffset));
        else
        {
            TellMissingAnchor(owner, burst.AreaAnchorKey);
            return false;
        }
        forward.Y = 0;
        if (forward.LengthSquared() < 1e-4f)
            return false;
        _areaForwardWorld = Vector3.Normalize(forward);
        _areaRightWorld = Vector3.Cross(Vector3.UnitY, _areaForwardWorld);
        // Without an anchor the offset is turned by the flattened direction, so this has to wait
        // until that is known. An anchored centre was already set above from the anchor's own
        // transform.
        if (burst.AreaAnchorKey == "")
            _areaCenterWorld =
                owner.Transform.Position + Vector3.Transform(burst.AreaCenterOffset, Angles.Towards(_areaForwardWorld)!.Value);
        return true;
    }

    protected override void OnAttackEnter()
    {
        ReturnAllBurstMarkers();
        _lastExplosionSoundIndex = -1;
        if (!_hasAreaBasis || BurstParams is not { } burst)
            return;
        for (var i = 0; i < burst.BurstCount; i++)
            if (TryPickPosition(burst, out var position))
            {
                // Counts the bursts placed so far, not the attempts, so a skipped one leaves no
                // gap. With an interval of 0.5 and a delay of 1, the third warns at 1 and explodes
                // at 2.
                var warnAt = burst.SpawnInterval * _bursts.Count;
                _bursts.Add(new ScheduledBurst(position, warnAt, warnAt + burst.ExplosionDelay));
            }
        if (_bursts.Count < burst.BurstCount)
            Log.Warning(
                $"[CombatState_RandomAreaBurstAttack] 유효한 NavMesh 위치를 찾지 못해 폭발 {burst.BurstCount - _bursts.Count}개를 생략했습니다."
            );
    }

    /// <summary>Apart from the others if there is room.</summary>
    private bool TryPickPosition(RandomAreaBurstAttackParams burst, out Vector3 position)
    {
        position = _areaCenterWorld;
        var isFound = false;
        // Returns the first candidate with enough spacing. If no try achieves that, the last valid
        // one is used, so crowding alone does not drop a burst. Only a lack of valid candidates
        // gives false.
        for (var i = 0; i < POSITION_ATTEMPTS && TryPickLocalOffset(burst, out var offset); i++)
        {
            var candidate = _areaCenterWorld + _areaRightWorld * offset.X + _areaForwardWorld * offset.Y;
            // A sample distance of 0 or less skips the navigation mesh and takes the raw point.
            if (burst.NavMeshSampleDistance > 0)
            {
                if (Navigation.Nearest(candidate, burst.NavMeshSampleDistance) is not { } walkable)
                    continue;
                candidate = walkable;
            }
            // Snapping to walkable ground can push the point over the border, so it is checked
            // again.
            if (!IsBurstInsideArea(burst, candidate))
                continue;
            (position, isFound) = (candidate, true);
            if (IsFarEnoughFromExisting(burst, candidate))
                return true;
        }
        return isFound;
    }

    /// <summary>
    /// Shrinks the area by the explosion radius so that whole blasts fit inside. A 20 by 10
    /// rectangle with radius 2 leaves 8 and 3 to each side of the centre.
    /// </summary>
    private static Vector2 RoomOf(RandomAreaBurstAttackParams burst) =>
        (burst.AreaShape == EAreaMarkerType.Circle ? new Vector2(burst.AreaRadius) : burst.AreaSize / 2)
        - new Vector2(burst.ExplosionRadius);

    private static bool TryPickLocalOffset(RandomAreaBurstAttackParams burst, out Vector2 offset)
    {
        var room = RoomOf(burst);
        var (sin, cos) = MathF.SinCos(Dice.Range(0, MathF.Tau));
        // The square root spreads points evenly over the disc; a plain share would crowd the
        // centre. A share of 0.25 lands at half the radius.
        offset =
            burst.AreaShape == EAreaMarkerType.Circle
                ? new Vector2(cos, sin) * (room.X * MathF.Sqrt(Dice.Share))
                : new Vector2(Dice.Range(-room.X, room.X), Dice.Range(-room.Y, room.Y));
        // Negative room means the blast is bigger than the area. That ends the caller's loop at
        // once, as another roll would not help.
        return room is { X: >= 0, Y: >= 0 };
    }

    private bool IsBurstInsideArea(RandomAreaBurstAttackParams burst, Vector3 candidate)
    {
        var room = RoomOf(burst);
        var way = (candidate - _areaCenterWorld) with { Y = 0 };
        // The small margin keeps points on the very edge from failing through rounding.
        return burst.AreaShape == EAreaMarkerType.Circle
            ? way.Length() <= room.X + 0.001f
            : MathF.Abs(Vector3.Dot(way, _areaRightWorld)) <= room.X + 0.001f
                && MathF.Abs(Vector3.Dot(way, _areaForwardWorld)) <= room.Y + 0.001f;
    }

    private bool IsFarEnoughFromExisting(RandomAreaBurstAttackParams burst, Vector3 candidate)
    {
        foreach (var other in _bursts)
            if (((candidate - other.Position) with { Y = 0 }).Length() < burst.MinimumSpacing)
                return false;
        return true;
    }

    protected override void OnAttackUpdate()
    {
        // The conditions are checked again for each burst, so if the owner dies from one, the rest
        // of the loop stops.
        for (var i = 0; i < _bursts.Count && BurstParams is { } burst && _context!.GetOwner() is { IsDead: false }; i++)
            if (!_bursts[i].Exploded)
                Update(burst, ref CollectionsMarshal.AsSpan(_bursts)[i], PhaseTime);
    }

    private void Update(RandomAreaBurstAttackParams burst, ref ScheduledBurst bang, float time)
    {
        // Not exclusive with the explosion below: after a long frame, or with no delay, a burst
        // can warn and explode in the same update.
        if (!bang.WarningStarted && time >= bang.WarningStartTime)
        {
            bang.WarningStarted = true;
            bang.WarningMarker = _context!.RentAreaMarkerWorld(
                EAreaMarkerType.Circle,
                FULL_CIRCLE,
                burst.ExplosionRadius,
                bang.Position + Vector3.UnitY * MARKER_HEIGHT_OFFSET,
                _areaForwardWorld,
                circleZOffset: 0
            );
        }
        // Without a delay there is no progress to show, and the division would be by zero.
        if (burst.ExplosionDelay > 0)
            bang.WarningMarker.Alive()?.SetProgress(Math.Clamp((time - bang.WarningStartTime) / burst.ExplosionDelay, 0, 1));
        if (time < bang.ExplosionTime)
            return;
        // Set before any damage is dealt, so this burst is passed over in later updates.
        bang.Exploded = true;
        ReturnBurstMarker(ref bang);
        SpawnEffect(burst.ExplosionEffectType, bang.Position + Vector3.UnitY * burst.ExplosionEffectYOffset);
        PlayExplosionSound(burst);
        // The set is shared by all bursts, so targets of the one before must be cleared out.
        _targets.Clear();
        CombatTargetQuery.CollectSphere(bang.Position, burst.ExplosionRadius, _context!.GetOwner(), _targets);
        HurtAll(_targets, burst.Damage, bang.Position);
    }

    private static void SpawnEffect(EEffectType type, Vector3 position)
    {
        if (type == EEffectType.Unknown || !EffectPool.Get(type).Exists(out var effect))
            return;
        (effect.Object.Position, effect.Object.Rotation) = (position, Quaternion.Identity);
        effect.Play();
    }

    /// <summary>Never the same twice in a row.</summary>
    private void PlayExplosionSound(RandomAreaBurstAttackParams burst)
    {
        var first = 0;
        while (first < burst.Sounds.Count && burst.Sounds[first].Track != ECombatSoundTrack.BurstExplosion)
            first++;
        var count = burst.Sounds.Count - first; // the list is sorted, and this track is the last
        if (count == 0)
            return;
        // Rolls among one fewer and then steps over the last index, which keeps the others equally
        // likely. With 3 sounds and 1 played last, a roll of 0 stays 0 and a roll of 1 becomes 2.
        var index = Dice.Range(0, count > 1 && _lastExplosionSoundIndex >= 0 ? count - 1 : count);
        if (count > 1 && _lastExplosionSoundIndex >= 0 && index >= _lastExplosionSoundIndex)
            index++;
        _lastExplosionSoundIndex = index;
        var sound = burst.Sounds[first + index];
        AudioHelper.PlaySFX(sound.SoundKey, sound.Volume, sound.Pitch, delay: sound.Time);
    }

    protected override void OnAttackExit() => ReturnAllBurstMarkers();

    private void ReturnAllBurstMarkers()
    {
        // By ref, so that clearing the marker reaches the stored entry.
        foreach (ref var bang in CollectionsMarshal.AsSpan(_bursts))
            ReturnBurstMarker(ref bang);
        _bursts.Clear();
    }

    private void ReturnBurstMarker(ref ScheduledBurst bang)
    {
        // The marker is null if the warning has not begun or it was already returned. Clearing it
        // afterwards keeps the same marker from being handed back twice.
        _context!.ReturnAreaMarker(bang.WarningMarker);
        bang.WarningMarker = null;
    }
}
