/*
 * Plays the hunting round by itself: chase an enemy, walk to a nest when there is something to
 * deliver, wait there until it is taken, then hunt again. Each ready AutoPlay call first lets
 * CheckReturn switch to the way home, then gives one movement order through Hunt or Return.
 * OnUpdate also runs Deposit, so waiting in the nest does not depend on AutoPlay calls. The flags
 * and times below carry the state between calls. Init has to come first, as the policies and
 * callbacks are null until then.
 */
using System.Numerics;

namespace Tallgrove.Devtools;

/// <summary>Hunts, and carries home what it has got: to the nest, which is where meat and eggs are taken.</summary>
public sealed class AutoPlayHuntTask : AutoPlayTask
{
    private const int ORDER = 0;
    private const float SEARCH_RANGE = float.PositiveInfinity;
    private const double INITIAL_HUNT_DELAY = 0.5;
    private const double NEST_REST_DURATION = 0.5;
    private const double NEST_DEPOSIT_RETRY_DURATION = 1.5;
    /// <summary>
    /// Squared, so the creature counts as in the nest within 2 units of its centre.
    /// </summary>
    private const float NEST_ARRIVE_DISTANCE_SQR = 4;
    private const float NEST_LEAVE_MARGIN = 2;
    private const float NEST_LEAVE_DISTANCE_MIN = 6;
    /// <summary>
    /// Lies before any clock reading, so an unset _nestLeaveUntil never holds Return back.
    /// </summary>
    private const double UNSET = -1;

    private IAutoHuntTargetPolicy _targetPolicy = null!;
    private IAutoHuntDestPolicy _destPolicy = null!;
    private Func<string> _getBlockReason = null!;
    private Func<bool> _isInteractingBuilding = null!;
    private Func<bool> _isCargoFull = null!;
    private Func<SceneObject?> _findNest = null!;

    private ICharacter? _target;
    private SceneObject? _nest;
    private bool _isReturningToNest;
    /// <summary>
    /// Keeps Hunt from reporting the same interaction twice; OnUpdate clears it once an interaction
    /// has been seen and is over.
    /// </summary>
    private bool _isLeavingNest;
    private bool _hasObservedNestInteraction;
    /// <summary>
    /// True only after a move to _nest was ordered, so that an arrival somewhere else is not taken
    /// for one at the nest.
    /// </summary>
    private bool _hasNestDestination;
    private double _arrivedNestAt = UNSET;
    private double _nestLeaveUntil = UNSET;
    private double _huntAvailableAt;

    public override bool IsActive => IsActiveAndEnabled && Context is not null;

    public override bool IsReady
    {
        get
        {
            // The order matters: the block reason is asked for only once there is a context and
            // the first delay has passed. Reading the property also reports the reason as the
            // task's state.
            var obstacle =
                Context is null ? "플레이어 컨텍스트 없음"
                : Time.UnscaledNow < _huntAvailableAt ? "초기 온보딩 준비"
                : _getBlockReason();
            if (!string.IsNullOrEmpty(obstacle))
                Tell($"대기: {obstacle}");
            return string.IsNullOrEmpty(obstacle);
        }
    }

    /// <summary>
    /// True with a full cargo or while the context forbids hunting, which is the case of carrying
    /// an egg. Context must not be null here.
    /// </summary>
    private bool NeedsNest => !Context!.CanAutoHunt || _isCargoFull();

    public void Init(
        IAutoHuntContext context,
        IAutoHuntTargetPolicy targetPolicy,
        IAutoHuntDestPolicy destPolicy,
        Func<string> getBlockReason,
        Func<bool> isInteractingBuilding,
        Func<bool> isCargoFull,
        Func<SceneObject?> findNest
    )
    {
        (_targetPolicy, _destPolicy, _getBlockReason) = (targetPolicy, destPolicy, getBlockReason);
        (_isInteractingBuilding, _isCargoFull, _findNest) = (isInteractingBuilding, isCargoFull, findNest);
        // Reset leaves this time alone, so the delay counts once from Init and not after each
        // delivery.
        _huntAvailableAt = Time.UnscaledNow + INITIAL_HUNT_DELAY;
        Begin(context);
    }

    public override int GetOrder() => ORDER;

    public override void AutoPlay(Action? onDone)
    {
        if (IsReady)
        {
            // A trip once begun is not judged again here; it goes on until Reset clears the flag.
            if (!_isReturningToNest)
                CheckReturn();
            if (_isReturningToNest)
                Return();
            else
                Hunt();
        }
        // Called even when the task was not ready and did nothing, so a caller waiting for it can
        // go on.
        onDone?.Invoke();
    }

    protected override void Reset()
    {
        (_target, _nest) = (null, null);
        _isReturningToNest = _isLeavingNest = _hasObservedNestInteraction = _hasNestDestination = false;
        _arrivedNestAt = _nestLeaveUntil = UNSET;
    }

    protected override void OnUpdate()
    {
        if (Context is null)
            return;
        if (_isReturningToNest)
            Deposit();
        else if (_isLeavingNest && _isInteractingBuilding())
            _hasObservedNestInteraction = true;
        else if (_isLeavingNest && _hasObservedNestInteraction)
            _isLeavingNest = _hasObservedNestInteraction = false;
    }

    private void Tell(string state) => Tell("AutoPlayHunt", state);

    // ---- in the field

    private void Hunt()
    {
        if (!_isLeavingNest && _isInteractingBuilding())
        {
            _isLeavingNest = _hasObservedNestInteraction = true;
            Tell("건물 상호작용 완료: 이탈 후 사냥 재개");
        }
        var position = Context!.Position;
        // The old target is kept while it lives, exists and may be chased, so the creature does
        // not switch whenever another enemy comes nearer.
        if (_target is not { IsDead: false } || !_target.Transform.Exists() || !_targetPolicy.CanChase(_target, position))
            _target = _targetPolicy.FindNearest(position, SEARCH_RANGE, position);
        if (!(_target.Alive()?.Transform).Exists(out var body))
        {
            Context.StopMovement();
            Tell("대기: 탐색 가능한 적 없음");
            return;
        }
        if (Context.IsInAttackRange(_target))
            Context.StopMovement();
        else
            Context.MoveToDestination(_destPolicy.GetChaseDestination(Context, _target!));
        Tell($"사냥: {body.Name}");
    }

    // ---- the way home

    private void CheckReturn()
    {
        string reason;
        if (NeedsNest)
            reason = Context!.CanAutoHunt ? "카고 가득 참: 둥지 복귀" : "알 운반 중: 둥지 복귀";
        else if (!PlayerZoneHelper.CanStand(Context!.Position))
            reason = "잠금 지역 이탈: 둥지로 이동";
        else
            return;
        _isReturningToNest = true;
        // Drops what is left of an earlier trip, so that Return orders a new move.
        ForgetDestination();
        Tell(reason);
    }

    private void Return()
    {
        _target = null;
        // EnterAgain has ordered a walk out of the nest; a new order now would cut it short.
        if (Time.UnscaledNow < _nestLeaveUntil)
            return;
        _nestLeaveUntil = UNSET;
        // With a full cargo, a nest that is still there and active is kept. With an egg,
        // CarryDestination is read again before each new order.
        if (!_nest.Exists() || !_nest.ActiveInHierarchy || !Context!.CanAutoHunt && !_hasNestDestination)
        {
            _nest = Context!.CanAutoHunt ? _findNest() : Context.CarryDestination;
            _hasNestDestination = false;
        }
        if (!_nest.Exists())
        {
            Context!.StopMovement();
            Tell("대기: 복귀 가능한 둥지 없음");
        }
        else if (_hasNestDestination && Context!.IsArrived)
            Deposit();
        else
        {
            _arrivedNestAt = UNSET;
            Context!.MoveToDestination(_nest.Position);
            _hasNestDestination = true;
        }
    }

    /// <summary>Stands in the nest until it has taken everything.</summary>
    private void Deposit()
    {
        // OnUpdate calls this on every update of the trip, so it has to sort out the cases where
        // the creature is still walking.
        if (!_hasNestDestination || !_nest.Exists() || !Context!.IsArrived)
            return;
        // The walk can end short of the nest: 3 units away gives 9, more than 4. Forgetting the
        // destination makes the next Return order the move again.
        if (DistanceSqr(Context.Position, _nest.Position) > NEST_ARRIVE_DISTANCE_SQR)
        {
            ForgetDestination();
            Tell("재이동: 둥지 미도달");
            return;
        }
        Context.StopMovement();
        // An exact comparison works because UNSET is only ever assigned, never calculated.
        if (_arrivedNestAt == UNSET)
        {
            _arrivedNestAt = Time.UnscaledNow;
            Tell("둥지 중앙 도착: 잠시 대기");
        }
        var rest = Time.UnscaledNow - _arrivedNestAt;
        // The rest comes before the check of the load, so the stay lasts at least 0.5 seconds.
        // With a load left, it waits until 1.5 seconds and then enters again.
        if (rest < NEST_REST_DURATION)
            return;
        if (!NeedsNest)
        {
            // Must precede the flags below, since Reset clears them too.
            Reset();
            (_isLeavingNest, _hasObservedNestInteraction) = (true, _isInteractingBuilding());
            Tell("둥지 복귀 완료: 사냥 재개 대기");
        }
        else if (rest < NEST_DEPOSIT_RETRY_DURATION)
            Tell("대기: 둥지 자원 전환 또는 알 전달");
        else
            EnterAgain(_nest);
    }

    /// <summary>The nest notices only who comes in, so the creature has to go out first.</summary>
    private void EnterAgain(SceneObject nest)
    {
        ForgetDestination();
        if (!Context!.CanAutoHunt && _findNest().Exists(out var other))
            _nest = nest = other;
        var distance = LeaveDistance(nest);
        // An eighth of a second for each unit, within bounds: 6 units give 0.75, raised to 0.8, 12
        // give 1.5 and 30 are cut to 2.5.
        _nestLeaveUntil = Time.UnscaledNow + Math.Clamp(distance * 0.125, 0.8, 2.5);
        // _hasNestDestination stays false on this walk, so Deposit does not take its end for an
        // arrival.
        Context.MoveToDestination(nest.Position + new Vector3(distance, 0, 0));
        Tell("재진입: 둥지 트리거 재시도");
    }

    private static float LeaveDistance(SceneObject nest)
    {
        const float far = 1000;
        var (aside, ahead) = (new Vector3(far, 0, 0), new Vector3(0, 0, far));
        var half = 0f;
        foreach (var collider in nest.GetAllInChildren<Collider>())
        {
            if (!collider.Enabled)
                continue;
            // The closest points to two spots far out on either side are the collider's outer
            // edges, so their difference is its width along X.
            var width = collider.ClosestPoint(nest.Position + aside).X - collider.ClosestPoint(nest.Position - aside).X;
            var depth = collider.ClosestPoint(nest.Position + ahead).Z - collider.ClosestPoint(nest.Position - ahead).Z;
            half = Math.Max(half, Math.Max(width, depth) / 2);
        }
        // A collider 10 wide and 6 deep gives half = 5 and a distance of 7; without an enabled
        // collider the minimum of 6 applies.
        return Math.Max(NEST_LEAVE_DISTANCE_MIN, NEST_LEAVE_MARGIN + half);
    }

    /// <summary>
    /// Both go together, so that the rest is timed afresh at the next arrival.
    /// </summary>
    private void ForgetDestination() => (_hasNestDestination, _arrivedNestAt) = (false, UNSET);
}
