/*
 * Marks a straight lane during a ready phase and then sends the owner down it, hurting a target
 * found in the lane. OnReadyEnter fixes the lane's start, direction and length in world space, and
 * the marker, the run and the hit test all read those same fields. The strike phase ends on
 * arrival. Its speed is either constant or steered each frame so that arrival matches a moment of
 * the clip.
 */
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>Marks a lane, and runs along it.</summary>
public sealed class CombatState_DashAttack : CombatSubStateBase
{
    private const float MIN_DASH_HIT_RADIUS = 0.01f;
    private const float MIN_SYNC_NAV_SPEED = 0.05f;
    private const float MIN_STRIKE_TIME_EPS = 0.001f;
    private const float USUAL_SYNC_SPEED = 24;

    private float _clampedDistance;
    private Vector3 _dashTarget;
    private Vector3 _dashLaneBackWorld;
    private Vector3 _dashLaneForwardWorld = Vector3.UnitZ;
    private bool _dashStarted;
    private bool[] _dashHitDone = [];

    public override EEnemyCombatSubStateType StateKey => EEnemyCombatSubStateType.DashAttack;
    protected override bool ShouldRotateForAimCapture => DashParams is not null || base.ShouldRotateForAimCapture;
    /// <summary>
    /// Facing follows the aim only before the run. The strike phase completes on arrival, so it is
    /// left out and the body is not turned away from the lane.
    /// </summary>
    protected override bool ShouldApplyAimFacing => DashParams is null || CurrentPhase is { CompleteWhenArrived: false };
    protected override bool AllowParticles => DashParams is null || IsStriking;
    private DashAttackParams? DashParams => CombatParams as DashAttackParams;

    /// <summary>
    /// Shared by marker and hit test, so what is drawn is what hurts. A DashWidth of 3 gives 1.5;
    /// without one the owner's radius serves, never below MIN_DASH_HIT_RADIUS.
    /// </summary>
    private float HalfWidth =>
        DashParams is { DashWidth: > 0 and var width }
            ? width / 2
            : MathF.Max(_context!.GetStatValue(EStatType.Radius), MIN_DASH_HIT_RADIUS);

    protected override AttackPhase[] BuildPhases(CombatSubStateParams combatParams)
    {
        if (combatParams is not DashAttackParams dash)
            return PlainPhases(combatParams);
        return
        [
            new AttackPhase()
                .WithCrossFade("DashAttack.Ready")
                .WithSoundTrack(ECombatSoundTrack.ChargeStart)
                .WithDuration(ReadyDurationOf(dash))
                .WithTailLoopHold(dash.ReadyLoopStart)
                .WithShowRange()
                .WithOnPhaseEnter(OnReadyEnter)
                .WithOnPhaseUpdate(OnReadyUpdate),
            new AttackPhase()
                .WithCrossFade("DashAttack.Strike")
                .WithCompleteWhenArrived()
                .WithShowRange()
                .WithOnPhaseEnter(OnAttackEnter)
                .WithOnPhaseUpdate(OnAttackUpdate)
                .WithOnPhaseExit(OnAttackExit),
        ];
    }

    private void OnReadyEnter()
    {
        if (_context!.GetOwner() is not { } owner)
            return;
        _context.TryGetPatternAimDir(out _dashLaneForwardWorld);
        _dashLaneBackWorld = owner.Transform.ToWorld(DashParams!.RangeOffsetLocal) with { Y = owner.Transform.Position.Y };
        // The navigation mesh may cut the lane short. Marker, destination and hit test use this
        // shortened length, not DashDistance.
        _clampedDistance = _context.CalcNavMeshClampedDistance(_dashLaneBackWorld, _dashLaneForwardWorld, DashParams.DashDistance);
        _dashTarget = _dashLaneBackWorld + _dashLaneForwardWorld * _clampedDistance;
        ShowDashLaneMarker();
    }

    private void ShowDashLaneMarker() =>
        _context!.ShowDashLaneMarkerWorld(2 * HalfWidth, _clampedDistance, _dashLaneBackWorld, _dashLaneForwardWorld);

    private void OnReadyUpdate() => _context!.SetAreaMarkerProgress(Math.Clamp(PhaseTime / CurrentPhase!.Duration, 0, 1));

    private void OnAttackEnter()
    {
        // Must match HitCount before the first update, as TryApplyDashHits indexes it by hit.
        Clear(ref _dashHitDone, DashParams!.HitCount);
        ShowDashLaneMarker();
        _context!.SetAreaMarkerProgress(1);
        _dashStarted = true;
        var speed = DashParams.DashSpeed;
        // With a timed arrival the run needs a starting speed even if DashSpeed is 0, because
        // later updates only adjust it. Without one, a speed of 0 gives no move order.
        if (DashParams.StrikeArrivalNormalized > 0)
            speed = MathF.Max(speed > 0 ? speed : USUAL_SYNC_SPEED, MIN_SYNC_NAV_SPEED);
        if (speed > 0)
            _context.MoveDestinationNavOnly(_dashTarget, speed);
    }

    private void OnAttackUpdate()
    {
        if (!_dashStarted)
            return;
        if (DashParams!.StrikeArrivalNormalized > 0)
            SyncNavSpeedToStrikeArrival(DashParams);
        // Hits are tested before arrival is checked, so the frame of arrival can still hurt. After
        // that _dashStarted is false and updates do nothing.
        TryApplyDashHits();
        if (IsRunning && _context!.IsArrived())
            _dashStarted = false;
    }

    private void OnAttackExit()
    {
        _context!.StopMovement();
        _dashStarted = false;
    }

    /// <summary>As fast as it takes to be there at the right moment of the clip.</summary>
    private void SyncNavSpeedToStrikeArrival(DashAttackParams dash)
    {
        var length = _context!.GetAnimLength();
        if (!IsStriking || length <= MIN_STRIKE_TIME_EPS)
            return;
        var rest = _context.GetRemainingNavDistance();
        // With 6 units left, arrival at 0.5, the clip at 0.25 and a length of 2 seconds, 0.5
        // seconds remain and the speed is 12.
        var secondsLeft = (Math.Clamp(dash.StrikeArrivalNormalized, 0, 1) - _context.GetAnimNormalizedTime()) * length;
        // Once the moment has passed, a dash without a speed limit covers the rest in about one
        // frame. A limited one goes on at DashSpeed until less than one frame's step is left, and
        // then drops to the minimum.
        var speed =
            secondsLeft > 0 ? rest / MathF.Max(secondsLeft, MIN_STRIKE_TIME_EPS)
            : dash.DashSpeed <= 0 ? rest / MathF.Max(Time.Delta, MIN_STRIKE_TIME_EPS)
            : rest > dash.DashSpeed * Time.Delta ? dash.DashSpeed
            : 0;
        if (dash.DashSpeed > 0)
            speed = MathF.Min(speed, dash.DashSpeed);
        _context.SetNavMoveSpeed(MathF.Max(speed, MIN_SYNC_NAV_SPEED));
    }

    private void TryApplyDashHits()
    {
        if (!IsStriking || !IsTargetInDashLane())
            return;
        // A hit that HitTarget reports as landed is not tried again in this dash. One that it
        // refuses gets another try next update.
        for (var i = 0; i < DashParams?.HitCount; i++)
            _dashHitDone[i] = _dashHitDone[i] || HitTarget(i);
    }

    private bool IsTargetInDashLane()
    {
        if (_context!.GetTarget() is not { IsDead: false } target)
            return false;
        // Measured from the lane's fixed start, not from the running body, so the target may stand
        // anywhere along the lane.
        var way = target.Transform.Position - _dashLaneBackWorld;
        var right = Vector3.Cross(Vector3.UnitY, _dashLaneForwardWorld);
        return Vector3.Dot(_dashLaneForwardWorld, way) is var along
            && along >= 0
            && along <= _clampedDistance
            && MathF.Abs(Vector3.Dot(right, way)) <= HalfWidth;
    }
}
