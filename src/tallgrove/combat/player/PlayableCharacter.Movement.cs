/*
 * Moves the player by stick, by automatic hunting, by warp and by hop, and notices which zone he
 * stands in. The joypad context sets _isMoving and passes angles to UpdateMoveFactor, which turns
 * him, looks for a closed edge and gives one step to _movementModule. AutoHuntHandle sends a
 * destination to the same module and sets _isLed. EaseMovement ends such a walk on arrival or when
 * the stick is taken, and has the zone checked as he goes. A change of zone is passed to
 * ZoneManager.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Combat;

public sealed partial class PlayableCharacter
{
    private const float ROTATE_FACTOR = 15;
    private const float DIRECTION_FACTOR = 1.5f;
    private const float MOVE_DEGREE = 45;
    private const float ZONE_CHECK_INTERVAL = 0.1f;
    private const float ZONE_RAY_HEIGHT = 0.5f;
    private const float RAY_DISTANCE = 5;
    private const float HOP_TIME = 0.35f;
    private const float HOP_HEIGHT = 3;
    private const string WALK = "Walk";

    private static readonly int _layerLockZone = Layers.Find("LockZone");
    private static readonly LayerMask s_groundMask = LayerMask.Of("Ground");
    /// <summary>
    /// The ground is in the mask too, so that ground in front of a closed edge stops the ray first.
    /// </summary>
    private static readonly LayerMask s_obstacleMask = LayerMask.Of("LockZone", "Ground");

    private ZoneIdentifier _currentZoneIdentifier = ZoneIdentifier.None;
    private Routine? _hop;
    private float _zoneCheckTimer;
    private bool _isMoving;
    private bool _isLed;

    /// <summary>By the stick, or led: he looks where he goes, whomever he bites.</summary>
    private bool IsRunning => _isMoving || _movementModule is { } movement && movement.IsMoving();

    /// <summary>The stick's hand on the player.</summary>
    public sealed class JoypadInputContext(
        Func<bool>? checkIsValid,
        Action? beginControl,
        Action? endControl,
        Action<float>? updateMoveFactor,
        Action? finishMoveFactor
    ) : IJoypadInputContext
    {
        public bool IsValid => checkIsValid?.Invoke() ?? false;

        public void BeginControl() => beginControl?.Invoke();

        public void EndControl() => endControl?.Invoke();

        public void UpdateMoveFactor(float radian) => updateMoveFactor?.Invoke(radian);

        public void FinishMoveFactor() => finishMoveFactor?.Invoke();

        public void Release() =>
            (checkIsValid, beginControl, endControl, updateMoveFactor, finishMoveFactor) = (null, null, null, null, null);
    }

    /// <summary>
    /// Beginning and ending flip _isMoving and nothing else; the steps come from UpdateMoveFactor.
    /// Footprints need the flag, so control has to begin before the first step for them to show.
    /// </summary>
    public IJoypadInputContext CreateJoypadInputContext() =>
        new JoypadInputContext(
            () => !IsDestroyed && _isInitialize,
            () => _isMoving = true,
            () => _isMoving = false,
            UpdateMoveFactor,
            FinishMoveFactor
        );

    public IAutoHuntContext CreateAutoHuntContext() => new AutoHuntHandle(this);

    public bool TryWarp(Vector3 position)
    {
        // A hop still running would write its own position over the warp in the next frame.
        _hop?.Stop();
        _movementModule?.StopMovement();
        return _movementModule?.TryWarp(position) ?? false;
    }

    /// <summary>Out of the way of something that comes here.</summary>
    public void HopTo(Vector3 place)
    {
        if (!IsDead)
            _hop = StartRoutine(Co_Hop(Object.Position, place));
    }

    private IEnumerator Co_Hop(Vector3 from, Vector3 to)
    {
        // The middle point of the curve: a hop from (0,0,0) to (4,0,0) bends towards (2,3,0)
        // without reaching it.
        var top = (from + to) / 2 + new Vector3(0, HOP_HEIGHT, 0);
        for (var time = 0f; time < HOP_TIME; time += Time.Delta)
        {
            Object.Position = VectorExtensions.CalcBezier(from, top, to, time / HOP_TIME);
            yield return null;
        }
        // Emptied before TryWarp, which would otherwise stop the very routine that is calling it.
        _hop = null;
        // The loop ends before the curve is complete, so this sets him on the exact place.
        TryWarp(to);
        Guard.TellAll(OnMoveChangedEvent);
    }

    public void StopAnimIdleWalk()
    {
        SetAnimation(AnimData.CreateFloat(EAnimType.MoveSpeed, 0));
        _particleController.Alive()?.Stop(EParticleType.Move);
    }

    /// <summary>The whole way as long as the stick is held, wherever it points.</summary>
    private void UpdateMoveFactor(float radian)
    {
        if (IsDead)
            return;
        // Stick angle 0 becomes 45 degrees, about (0.71, 0, 0.71) on the ground.
        var (sin, cos) = MathF.SinCos(radian + float.DegreesToRadians(MOVE_DEGREE));
        // The way may be bent by Navigation first. If no turn comes of it, he keeps his facing;
        // otherwise a frame of 0.02 s turns him 0.3 of the rest.
        if (Angles.Towards(Navigation.PassBy(Object.Position, new(sin, 0, cos))) is { } yaw)
            Object.Rotation = Quaternion.Slerp(Object.Rotation, yaw, MathF.Min(ROTATE_FACTOR * Time.Delta, 1));
        if (_stat is null)
            return;
        // Asked after the turn, as it looks along the new facing. A closed edge makes the speed 0,
        // but the move and its event still go out.
        var speed = CheckUnlockZone() ? 0 : GetFinalStat(EStatType.Move_Speed);
        // He steps along his facing and not along the stick, so he walks a curve while he is still
        // turning.
        _movementModule?.MoveByDirection(MovementModule.EMovementType.Run, Object.Forward * speed * Time.Delta, speed);
        ShowFootprints();
        Guard.TellAll(OnMoveChangedEvent);
    }

    private void FinishMoveFactor()
    {
        _movementModule?.StopMovement();
        _particleController.Alive()?.Stop(EParticleType.Move);
    }

    /// <summary>
    /// Whoever is led stands where he has arrived, and crosses borders, too. Who hunts by himself has not come to see another land.
    /// </summary>
    private void EaseMovement()
    {
        // Clears the lead but doesn't stop the module, as the stick is moving him now.
        _isLed &= !_isMoving; // he has taken the stick
        // Without a module the answer is null, which counts as arrived, so the lead can't stay set
        // for good.
        if (_isLed && _movementModule?.IsArrived() != false)
        {
            _isLed = false;
            _movementModule?.StopMovement();
        }
        if (!IsDead && IsRunning && !IsLeftAlone)
            CheckZone();
    }

    /// <summary>Whether a closed edge lies ahead. Whoever is too young for it is told so.</summary>
    public bool CheckUnlockZone()
    {
        var place = Object.Position;
        // Looks from one unit up, slanting forward and down. The first thing hit must be a lock
        // zone that he would enter from here with this facing; ground or a way out doesn't count.
        if (
            !Physics.RayCast(place + Vector3.UnitY, Object.Forward - Object.Up, RAY_DISTANCE, s_obstacleMask, out var hit)
            || hit.Collider.Object.Layer != _layerLockZone
            || LockZone.Identify(hit.Collider) is not { } zone
            || !zone.IsWayIn(place, Object.Forward)
        )
            return false;
        // The level decides whether the notice goes out, not the result. Its place lies beyond the
        // hit: from 0 to a hit at 2, it is shown at 5.
        if (UserManager.Level < zone.RequireLevel)
            Guard.TellAll(OnTriggerObstacleEvent, hit.Point + (hit.Point - place) * DIRECTION_FACTOR, zone.RequireLevel);
        return true;
    }

    /// <summary>
    /// Starts half a unit up, so it finds ground down to 4.5 below him. With none there the answer
    /// is None.
    /// </summary>
    public ZoneIdentifier GetCurrentZoneIdentifier() =>
        Physics.RayCast(Object.Position + new Vector3(0, ZONE_RAY_HEIGHT, 0), -Vector3.UnitY, RAY_DISTANCE, s_groundMask, out var hit)
            ? Zone_Ground.GetZoneIdentifier(hit.Collider)
            : ZoneIdentifier.None;

    private void CheckZone()
    {
        _zoneCheckTimer += Time.Delta;
        // One ray in a tenth of a second is enough, and spares one in each frame.
        if (_zoneCheckTimer < ZONE_CHECK_INTERVAL)
            return;
        _zoneCheckTimer = 0;
        var zone = GetCurrentZoneIdentifier();
        // Without a valid zone the last one is kept, so crossing a gap and coming back doesn't
        // enter it again.
        if (zone.zoneId == -1 || zone == _currentZoneIdentifier)
            return;
        _currentZoneIdentifier = zone;
        ZoneManager.EnterZone(zone, true, WALK);
    }

    /// <summary>Steers the player while nobody holds the stick.</summary>
    public sealed class AutoHuntHandle(PlayableCharacter owner) : IAutoHuntContext
    {
        public bool CanAutoHunt => !owner.IsCarry;
        public float LastDealDamageTime => owner.LastDealDamageTime;
        public int LastDealDamageTargetId => owner.LastDealDamageTargetId;
        public Vector3 Position => owner.Object.Position;
        public SceneObject? CarryDestination => owner._eggHatcher.Alive()?.Object;
        /// <summary>
        /// Without a module he counts as arrived and not moving, so whoever waits for the end of a
        /// walk isn't kept waiting.
        /// </summary>
        public bool IsArrived => owner._movementModule?.IsArrived() ?? true;
        public bool IsMoving => owner._movementModule?.IsMoving() ?? false;

        public float GetAttackReach(ICharacter? target) => owner.GetAttackReach(target);

        /// <summary>
        /// The same measure as IsInRange, but for a character the caller names and not for the
        /// bitten target.
        /// </summary>
        public bool IsInAttackRange(ICharacter? target) =>
            target.Exists() && owner.Exists() && owner.SqrDistanceTo(target) <= MathF.Pow(GetAttackReach(target), 2);

        public void MoveToDestination(Vector3 destination)
        {
            if (!owner.Exists() || owner.IsDead)
                return;
            owner._movementModule?.MoveDestination(MovementModule.EMovementType.Run, destination, owner.GetFinalStat(EStatType.Move_Speed));
            // Set after the order is given, so EaseMovement knows that this walk has to be stopped
            // on arrival.
            owner._isLed = true;
        }

        public void StopMovement() => owner._movementModule?.StopMovement();
    }
}
