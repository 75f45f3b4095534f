/*
 * Moves the egg collector and does what the states of EggCollectorFSM ask for: walk, take an egg,
 * hand it over, sit beside it. StartCollecting gives him a job with a nest and a hatcher, both
 * marked as occupied until EndCollecting or a new reservation. StartEggCollector sends him to an
 * egg that wants care, or to his idle place. Init must come first, and SetShowing(true) before a
 * collecting job is accepted. The handlers may expire at any time, so they are checked again
 * before eggs change hands.
 */
using System.Numerics;

namespace Tallgrove.Eggs;

/// <summary>Carries eggs from nests to hatchers for the player, and looks after them there.</summary>
public sealed class EggCollector : BehaviourBase, IEggCollectorFSM
{
    private const float EGG_HATCHER_RADIUS = 4;
    private const float EGG_HATCHER_CARE_POSITION_RADIUS = 0.3f;
    private const float NEST_RADIUS = 4;
    /// <summary>
    /// Measured against Time.Now: a walk that lasts this long counts as finished, even if he is
    /// stuck.
    /// </summary>
    private const double LONGEST_WALK = 90;

    [Set]
    private float _speed = 10;

    [Set]
    private RaptorModel? _model = null;

    [Set]
    private NavAgent? _agent = null;

    [Set]
    private int _speechBubbleGroupID = -1;

    [Set]
    private SceneObject? _speechBubbleViewPoint = null;

    private readonly EggCollectorFSM _fsm = new();
    private Func<IEggHatcherBehaviourHandler?>? _getHandlerForCare;
    private SmartSpeechBubbleHandler? _speechBubbleHandler;

    // he may sit beside an egg whose place somebody else has chosen
    private IEggHatcherBehaviourHandler? _eggHatcherHandler;
    /// <summary>
    /// The hatcher that he himself has marked as occupied. It is kept apart from
    /// _eggHatcherHandler, so that he never frees one he only sits beside.
    /// </summary>
    private IEggHatcherBehaviourHandler? _reservedHatcher;
    private INestBehaviourHandler? _nestHandler;
    /// <summary>
    /// The egg he has taken and not yet handed over. It can outlive a job: StartCollecting then
    /// skips the nest.
    /// </summary>
    private Egg? _egg;
    private Vector3 _idlePosition;
    /// <summary>
    /// The target of the present walk, null between walks. A change of target restarts the clock in
    /// _walkBegan.
    /// </summary>
    private EMoveTarget? _walksTo;
    private double _walkBegan;
    private bool _isShowing;
    /// <summary>
    /// Remembered even without a speech bubble, so that SetShowing can apply it to the next one.
    /// </summary>
    private bool _isBlockedChat;

    /// <param name="getHandlerForCare">An egg that wants company.</param>
    public void Init(Func<IEggHatcherBehaviourHandler?> getHandlerForCare)
    {
        if (_fsm.IsInited)
            return;
        _getHandlerForCare = getHandlerForCare;
        _agent.Alive()?.Speed = _speed;
        _model.Alive()?.SetAnimatorController(EAnimUserType.Player); // friends carry nothing
        _fsm.Init(this);
    }

    public void Release()
    {
        // The states stop first. EndCollecting still needs the nest handler to free it, so the
        // references are cleared last.
        _fsm.Release();
        EndCollecting();
        ExpireSpeechBubble();
        (_getHandlerForCare, _nestHandler, _eggHatcherHandler) = (null, null, null);
    }

    public void SetIdlePosition(Vector3 position) => _idlePosition = position;

    public void SetShowing(bool isShowing)
    {
        _isShowing = isShowing;
        Object.SetActive(isShowing);
        // The old handler goes in either case, so showing him twice does not leave two of them.
        ExpireSpeechBubble();
        if (!isShowing)
            return;
        _speechBubbleHandler = SpeechBubbleManager.CreateSmartHandler(_speechBubbleGroupID, _speechBubbleViewPoint.Alive() ?? Object);
        SetBlockedChat(_isBlockedChat);
    }

    /// <summary>The player is busy, and wants quiet.</summary>
    public void SetBlockedChat(bool isBlocked)
    {
        _isBlockedChat = isBlocked;
        if (isBlocked)
            _speechBubbleHandler?.Stop();
        else
            _speechBubbleHandler?.Play();
    }

    public void Warp(Vector3 position) => _agent.Alive()?.Warp(position);

    protected override void OnUpdate()
    {
        if (_fsm.CurrentStateKey == EggCollectorStateBase.StateType.Caring)
            LookAtEgg();
        _fsm.Update();
    }

    private void ExpireSpeechBubble()
    {
        _speechBubbleHandler?.Expire();
        _speechBubbleHandler = null;
    }

    // ---- jobs

    public void StartEggCollector()
    {
        if (!_fsm.IsInited)
            return;
        // Only a place to sit, so nothing is reserved. Without an egg to care for he goes to his
        // idle place.
        _eggHatcherHandler = _getHandlerForCare?.Invoke();
        _fsm.ChangeState(
            _eggHatcherHandler is null ? EggCollectorStateBase.StateType.MovingToIdle : EggCollectorStateBase.StateType.MovingForCare
        );
    }

    /// <summary>Only while he has nothing better to do. Whoever still carries an egg brings that one.</summary>
    public void StartCollecting(INestBehaviourHandler? nest, IEggHatcherBehaviourHandler? hatcher)
    {
        // The && binds tighter than the ||: a nest is needed only if he carries no egg, a live
        // hatcher in each case.
        if (
            !_isShowing
            || !_fsm.CanStartCollecting
            || !_egg.Exists() && nest is not { IsExpired: false }
            || hatcher is not { IsExpired: false }
        )
            return;
        // Must come before _eggHatcherHandler is replaced, because it ends the care at the old
        // hatcher.
        StopCaring();
        Reserve(_eggHatcherHandler = hatcher);
        // With an egg in his arms he needs no nest, so the one offered is left unoccupied for
        // others.
        _nestHandler = _egg.Exists() ? null : nest;
        _nestHandler?.SetOccupied(true);
        if (_egg.Exists())
            _fsm.ChangeState(EggCollectorStateBase.StateType.MovingToEggHatcher);
        else
            _fsm.StartCollecting();
    }

    public void EndCollecting()
    {
        Reserve(null);
        _nestHandler?.SetOccupied(false);
    }

    /// <summary>
    /// Frees the old hatcher before marking the new one. In the other order, reserving the same
    /// hatcher twice would leave it free.
    /// </summary>
    private void Reserve(IEggHatcherBehaviourHandler? hatcher)
    {
        _reservedHatcher?.SetOccupied(false);
        _reservedHatcher = hatcher;
        hatcher?.SetOccupied(true);
    }

    /// <summary>His time is over: what he carries goes into a hatcher that is free.</summary>
    public void StopCollectingForHide()
    {
        if (_egg.Exists())
        {
            // Looks for another hatcher if the reserved one is gone, was never set or has been
            // filled.
            if (_reservedHatcher is not { IsExpired: false } || _reservedHatcher.HasEgg())
                ChangeEggHatcherTarget(FindAnotherEmptyEggHatcher());
            // Checked again, since the search may have found nothing. He then keeps the egg, and
            // PullEgg is not called.
            if (_reservedHatcher is { IsExpired: false } hatcher && !hatcher.HasEgg())
                hatcher.ReceiveEgg(PullEgg()!);
        }
        // Both calls work on the handlers that are cleared below, so they have to come first.
        StopCaring();
        EndCollecting();
        (_eggHatcherHandler, _nestHandler) = (null, null);
    }

    // ---- walking

    private (Vector3 Place, float Radius)? Find(EMoveTarget target) =>
        target switch
        {
            EMoveTarget.EggHatcher when _eggHatcherHandler?.GetTransform() is { } hatcher => (hatcher.Position, EGG_HATCHER_RADIUS),
            EMoveTarget.EggHatcherCarePosition when _eggHatcherHandler?.GetCareTransform() is { } place => (
                place.Position,
                EGG_HATCHER_CARE_POSITION_RADIUS
            ),
            EMoveTarget.Nest when _nestHandler?.GetTransform() is { } nest => (nest.Position, NEST_RADIUS),
            EMoveTarget.IdlePosition => (_idlePosition, NEST_RADIUS),
            _ => null,
        };

    /// <summary>A place that he cannot reach counts as reached, where his way ends: he must not stand there for ever.</summary>
    public bool MoveAndCheckFinished(EMoveTarget target)
    {
        // Without a place or an agent the walk counts as finished, so that the state can move on.
        if (Find(target) is not var (place, radius) || !_agent.Exists())
            return true;
        var isNew = _walksTo != target;
        if (isNew)
            (_walksTo, _walkBegan) = (target, Time.Now);
        var way = place - Object.Position;
        // Height is ignored, and the radius grows by one frame's step so that he does not run
        // past. With radius 4, speed 10 and a frame of 0.02, he is there below 4.2.
        var isThere = new Vector2(way.X, way.Z).Length() < radius + _speed * Time.Delta;
        // He walks on while he is not there, has time left and has a path. The first call for a
        // target forgives a missing path, as it may not be worked out yet, but SetDestination is
        // still called.
        if (
            !isThere
            && Time.Now - _walkBegan < LONGEST_WALK
            && (_agent.SetDestination(place) || isNew)
            && (isNew || _agent.HasPath || _agent.IsPathPending)
        )
            return false;
        _agent.ResetPath();
        // Forgotten, so that the next walk to the same target gets a new clock.
        _walksTo = null;
        return true;
    }

    private void LookAtEgg()
    {
        if (_eggHatcherHandler?.GetTransform() is { } hatcher)
            _agent.Alive()?.TurnTowards(hatcher.Position);
    }

    public void SetAnimData(AnimData data) => _model.Alive()?.SetAnimationParams(data);

    // ---- eggs

    public void CarryEggFromNest()
    {
        // The nest is asked only if there is a hatcher to bring the egg to. TryGiveEggToCollector
        // stands late in the chain because it hands the egg over.
        if (
            _eggHatcherHandler is not null
            && _nestHandler is { IsExpired: false } nest
            && nest.TryGiveEggToCollector(out var egg)
            && egg.Exists()
        )
        {
            _egg = egg;
            egg.Push(Object, false, HoldEgg);
            return;
        }
        _fsm.ChangeState(EggCollectorStateBase.StateType.MovingToIdle);
        // Frees the hatcher and the nest, so it must run before the references are cleared.
        EndCollecting();
        (_nestHandler, _eggHatcherHandler) = (null, null);
    }

    private void HoldEgg()
    {
        // Runs when the push is over, and the egg may be gone by then.
        if (!_egg.Exists())
            return;
        _model.Alive()?.SetEggTransform(_egg.Object);
        SetAnimData(AnimData.CreateBool(EAnimType.IsCarry, true));
    }

    /// <summary>
    /// Takes the egg off him and ends the carrying pose. Null if the egg no longer exists, but _egg
    /// is cleared either way.
    /// </summary>
    private Egg? PullEgg()
    {
        var egg = _egg.Alive();
        egg.Alive()?.StopPush();
        egg.Alive()?.Object.SetParent(null);
        SetAnimData(AnimData.CreateBool(EAnimType.IsCarry, false));
        _egg = null;
        return egg;
    }

    public void PullEggToHatcher()
    {
        // The hatcher is checked first. If it has expired PullEgg does not run, and the egg stays
        // in his arms for another job.
        if (_eggHatcherHandler is { IsExpired: false } hatcher && PullEgg() is { } egg)
            hatcher.ReceiveEgg(egg);
        EndCollecting();
    }

    /// <summary>
    /// An expired hatcher counts as empty, which also ends the caring state.
    /// </summary>
    public bool IsEggInEggHatcher() => _eggHatcherHandler is { IsExpired: false } hatcher && hatcher.HasEgg();

    public IEggHatcherBehaviourHandler? FindAnotherEmptyEggHatcher() =>
        EggHatcherManager.FindEmptyEggHatcherHandler(Chapter.CurrentChapter);

    /// <summary>
    /// False for a missing or expired hatcher, and then the old target and its reservation stay as
    /// they are.
    /// </summary>
    public bool ChangeEggHatcherTarget(IEggHatcherBehaviourHandler? hatcher)
    {
        if (hatcher is not { IsExpired: false })
            return false;
        Reserve(_eggHatcherHandler = hatcher);
        return true;
    }

    // ---- caring

    public void StartCaring()
    {
        SetAnimData(AnimData.CreateBool(EAnimType.IsCaring, true));
        _eggHatcherHandler?.SetCaring(true);
    }

    /// <summary>As long as he works for the player, eggs feel looked after wherever he is.</summary>
    public void StopCaring()
    {
        SetAnimData(AnimData.CreateBool(EAnimType.IsCaring, false));
        // The animation always ends, but the egg keeps its care while a collector is active in the
        // current chapter.
        if (_eggHatcherHandler is { IsExpired: false } hatcher && !EggCollectManager.IsEggCollectorActiveInField(Chapter.CurrentChapter))
            hatcher.SetCaring(false);
    }
}
