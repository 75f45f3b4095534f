/*
 * Runs the automatic hunt as a small state machine driven by Update. Once the stick has been still
 * long enough, Idle finds a target and StartRun fixes the centre of the circle; the run then moves
 * between Chase, Hunt and Search until CancelRun ends it. CheckTarget decides whether the target
 * is worth keeping, and only then Follow walks or stands. The policies choose target and
 * destination, and AutoHuntMovement passes on the orders. OnInputChanged and NotifyDamaged come in
 * from outside between updates. Release has to be called at the end, as the constructor registers
 * with InteractionHelper.
 */
using System.Numerics;

namespace Tallgrove.World;

/// <summary>
/// Hunts for a player who has let go of the stick, around the place where that was, until he touches it again. The biting itself
/// the dinosaur always does by itself: here it only gets to where there is something to bite, and back.
/// </summary>
public sealed class AutoHuntController
{
    /// <summary>
    /// Chase walks towards the target, Hunt stands within reach of it, Search has none and looks
    /// for the next. Idle alone means that there is no run; IsRunning rests on that.
    /// </summary>
    private enum EState
    {
        Idle = 0,
        Chase = 1,
        Hunt = 2,
        Search = 3,
    }

    private const float DEFAULT_IDLE_THRESHOLD = 1;
    private const float DEFAULT_RANGE = 1.5f;
    /// <summary>
    /// With a reach of 2, Hunt lasts until the distance is over 2.3. The slack keeps small steps of
    /// the prey from switching the state back and forth.
    /// </summary>
    private const float HUNT_EXIT_RANGE_RATIO = 1.15f;
    private const float SEARCH_INTERVAL = 1;
    private const float DEAL_DAMAGE_TIMEOUT = 2;
    private const float TARGET_OUTSIDE_THRESHOLD = 3;
    private const float SKIP_TARGET_DURATION = 3;
    private const float IDLE_TIME_FLUSH_INTERVAL = 60;

    private readonly IAutoHuntContext _context;
    private readonly IAutoHuntTargetPolicy _targetPolicy;
    private readonly IAutoHuntDestPolicy _destPolicy;
    private readonly Func<bool> _canStart;
    private readonly Func<bool> _canContinue;
    private readonly AutoHuntMovement _movement;
    private readonly AutoHuntSaveData? _saveData = SaveDataManager.GetData<AutoHuntSaveData>();
    private readonly float _idleThreshold = Read(RemoteConfig.AB_AUTOHUNT_IDLE_THRESHOLD, DEFAULT_IDLE_THRESHOLD);
    private readonly float _range = Read(RemoteConfig.AB_AUTOHUNT_RANGE, DEFAULT_RANGE);

    private EState _state;
    private bool _isInputActive;
    /// <summary>
    /// Until the first touch the idle timer stays at 0, so a freshly made controller does not set
    /// off by itself.
    /// </summary>
    private bool _hasEverInput;

    private float _idleTimer;
    private float _searchTimer;

    // ---- of one run
    private Vector3 _origin;
    private string _runId = "";
    private float _activeTime;
    private float _savedTime;
    private int _startKills;

    // ---- of one target
    private ICharacter? _currentTarget;
    private float _targetOutsideTimer;
    /// <summary>
    /// EnterChase sets this to the latest hit so far, so bites from before the chase do not count
    /// for the new target.
    /// </summary>
    private float _lastSeenDealDamageTime;
    private bool _hasDealtOnCurrentTarget;

    /// <summary>Who would not come back into the circle, and until when nobody looks at them.</summary>
    private readonly Dictionary<int, double> _skipTargetCache = [];

    public event Action<bool>? OnRunStateChanged;

    public bool IsRunning => _state != EState.Idle;
    public Vector3 Origin => _origin;
    public float Range => _range;

    public AutoHuntController(
        IAutoHuntContext context,
        IAutoHuntTargetPolicy targetPolicy,
        IAutoHuntDestPolicy destPolicy,
        Func<bool> canStart,
        Func<bool> canContinue
    )
    {
        (_context, _targetPolicy, _destPolicy, _canStart, _canContinue) = (context, targetPolicy, destPolicy, canStart, canContinue);
        _movement = new AutoHuntMovement(context);
        InteractionHelper.Register(CanInteract);
    }

    public void Release()
    {
        // Comes before the listeners are dropped, so that they still hear of the end of the run.
        CancelRun("Release");
        InteractionHelper.Unregister(CanInteract);
        OnRunStateChanged = null;
    }

    /// <summary>In whole seconds, over all runs.</summary>
    public static int GetTotalIdlePlaytime() => SaveDataManager.GetData<AutoHuntSaveData>()?.GetTotalTime() ?? 0;

    /// <summary>
    /// Zero, a negative value or none at all gives the default, so threshold and range are above 0.
    /// </summary>
    private static float Read(string key, float otherwise) => RemoteConfigCacher.GetFloat(key, 0) is > 0 and var value ? value : otherwise;

    /// <summary>Nobody pays or opens anything by running past it.</summary>
    private bool CanInteract() => !IsRunning;

    // ---- what happens to the dinosaur

    public void OnInputChanged(bool isInputActive)
    {
        _isInputActive = isInputActive;
        _idleTimer = 0;
        if (!isInputActive)
            return;
        _hasEverInput = true;
        CancelRun("Input");
    }

    public void NotifyDamaged(ICharacter attacker)
    {
        ICharacter? selected = null;
        if (IsRunning && _targetPolicy.TryPickOnDamaged(_currentTarget, attacker, _origin, _range, ref selected))
            EnterChase(selected!);
    }

    public void Update(float deltaTime)
    {
        if (_isInputActive)
            return;
        // Cancelling leaves the state at Idle, so the same frame counts no time and goes on into
        // Idle.
        if (IsRunning && (!_canContinue() || !_context.CanAutoHunt))
            CancelRun("Unavailable");
        if (IsRunning)
            CountTime(deltaTime);
        if (_state == EState.Idle)
            Idle(deltaTime);
        else if (_state == EState.Search)
            Search(deltaTime);
        else if (CheckTarget(deltaTime))
            Follow();
    }

    // ---- a run

    /// <summary>Whoever lets a great fight go on by itself wants to see how it ends.</summary>
    private void Idle(float deltaTime)
    {
        // One frame in which a condition fails throws away the whole wait.
        _idleTimer = _hasEverInput && _context.CanAutoHunt && !FieldAttention.IsGreatFight ? _idleTimer + deltaTime : 0;
        if (_idleTimer < _idleThreshold)
            return;
        if (_canStart() && FindNearest(_context.Position) is { } target)
            StartRun(target);
        // Comes after StartRun, which still reports the timer. If nobody was found, the next look
        // comes after another full threshold.
        _idleTimer = 0;
    }

    private void StartRun(ICharacter target)
    {
        _origin = _context.Position;
        _runId = AnalyticsHelper.Ids.New();
        _activeTime = 0;
        _savedTime = 0;
        _startKills = EventCollector.GetEventCount(EGlobalEventType.Kill);
        AnalyticsHelper.AutoHunt.SendEvent_AutoHuntStart(_runId, ZoneManager.GetCurStage(), _range, (int)_idleTimer);
        EnterChase(target);
        Guard.TellAll(OnRunStateChanged, true);
    }

    /// <param name="reason">Input, Unavailable, Death, Other or Release.</param>
    public void CancelRun(string reason)
    {
        if (!IsRunning)
            return;
        _movement.Stop();
        (_state, _currentTarget, _idleTimer) = (EState.Idle, null, 0);
        _skipTargetCache.Clear();
        SaveTime();
        var kills = Math.Max(EventCollector.GetEventCount(EGlobalEventType.Kill) - _startKills, 0);
        AnalyticsHelper.AutoHunt.SendEvent_AutoHuntEnd(_runId, ZoneManager.GetCurStage(), reason, kills, (int)_activeTime);
        // The state is Idle before the listeners are told, so IsRunning is already false for them.
        Guard.TellAll(OnRunStateChanged, false);
    }

    /// <summary>Who plays like this may do so for hours, and close the game in the middle.</summary>
    private void CountTime(float deltaTime)
    {
        _activeTime += deltaTime;
        // With 60.5 seconds counted and 0 saved, 60.5 go to the save data; a run that ends at 75
        // then adds the remaining 14.5.
        if (_activeTime - _savedTime >= IDLE_TIME_FLUSH_INTERVAL)
            SaveTime();
    }

    private void SaveTime()
    {
        _saveData?.AddTime(_activeTime - _savedTime);
        _savedTime = _activeTime;
    }

    /// <summary>
    /// Someone never skipped has the default 0 and passes. An expired entry may stay in the cache,
    /// since only its time is compared.
    /// </summary>
    private ICharacter? FindNearest(Vector3 centre) =>
        _targetPolicy.FindNearest(centre, _range, _context.Position) is { } target
        && _skipTargetCache.GetValueOrDefault(target.Transform!.InstanceId) <= Time.Now
            ? target
            : null;

    // ---- a target

    private void EnterChase(ICharacter target)
    {
        (_state, _currentTarget, _targetOutsideTimer) = (EState.Chase, target, 0);
        (_hasDealtOnCurrentTarget, _lastSeenDealDamageTime) = (false, _context.LastDealDamageTime);
    }

    private void LoseTarget()
    {
        _movement.Stop();
        if (FindNearest(_origin) is { } next)
            EnterChase(next);
        else
            EnterSearch();
    }

    /// <summary>False: it is not worth going on with this one.</summary>
    private bool CheckTarget(float deltaTime)
    {
        if (_currentTarget is not { IsDead: false } target || !target.Transform.Exists(out var body))
        {
            _movement.Stop();
            EnterSearch(); // it takes a breath after each kill
            return false;
        }
        // One moment back inside sets the timer to 0, so only 3 seconds on end outside count. The
        // target is then skipped for 3 seconds, which keeps LoseTarget from picking it again at
        // once.
        _targetOutsideTimer = CircleBounds.Contains(_origin, _range, body.Position) ? 0 : _targetOutsideTimer + deltaTime;
        if (_targetOutsideTimer >= TARGET_OUTSIDE_THRESHOLD)
            _skipTargetCache[body.InstanceId] = Time.Now + SKIP_TARGET_DURATION;
        else if (!HasStoppedHitting(body))
            return true;
        LoseTarget();
        return false;
    }

    /// <summary>Something stands between them, or it has found a place where nobody gets at it.</summary>
    private bool HasStoppedHitting(SceneObject target)
    {
        // A hit on somebody else also moves the time on, but does not set the flag. If the target
        // has been hit and the last hit was at 10, the result turns true at 12.
        var at = _context.LastDealDamageTime;
        if (at > _lastSeenDealDamageTime)
        {
            _lastSeenDealDamageTime = at;
            _hasDealtOnCurrentTarget |= target.InstanceId == _context.LastDealDamageTargetId;
        }
        return _hasDealtOnCurrentTarget && Time.Now - at >= DEAL_DAMAGE_TIMEOUT;
    }

    private void Follow()
    {
        var target = _currentTarget!;
        if (_state == EState.Hunt)
        {
            if (Vector3.Distance(_context.Position, target.Transform!.Position) > HUNT_EXIT_RANGE_RATIO * _context.GetAttackReach(target))
                _state = EState.Chase;
            return;
        }
        var destination = _destPolicy.GetChaseDestination(_context, target);
        // The way to the target is tested only when a new order is due, not in every frame.
        if (_movement.IsNew(destination) && !_targetPolicy.CanChase(target, _context.Position))
            LoseTarget();
        else if (!_movement.GoTo(destination) && _context is { IsMoving: false, IsArrived: true })
        {
            // An order given in this frame rules out Hunt, so it begins in a later one at the
            // earliest.
            _state = EState.Hunt;
            _movement.Stop();
        }
    }

    // ---- nobody there

    private void EnterSearch() => (_state, _currentTarget, _searchTimer) = (EState.Search, null, 0);

    private void Search(float deltaTime)
    {
        // Once it is inside the circle no new order follows, but the walk already ordered goes on
        // to the centre.
        if (!CircleBounds.Contains(_origin, _range, _context.Position))
            _movement.GoTo(_origin);
        _searchTimer += deltaTime;
        if (_searchTimer < SEARCH_INTERVAL)
            return;
        _searchTimer = 0;
        if (FindNearest(_origin) is { } target)
            EnterChase(target);
    }
}

/// <summary>Spares the dinosaur new orders for every small step of its prey.</summary>
public sealed class AutoHuntMovement(IAutoHuntContext context)
{
    /// <summary>
    /// Squared: a destination 2 away from the last gives 4 and is ignored, one 4 away gives 16 and
    /// is sent.
    /// </summary>
    private const float REFRESH_THRESHOLD_SQR = 9;

    private Vector3? _lastDestination;

    public bool IsNew(Vector3 destination) =>
        _lastDestination is not { } last || Vector3.DistanceSquared(destination, last) > REFRESH_THRESHOLD_SQR;

    /// <summary>False: it is on its way there already.</summary>
    public bool GoTo(Vector3 destination)
    {
        if (!IsNew(destination))
            return false;
        _lastDestination = destination;
        context.MoveToDestination(destination);
        return true;
    }

    public void Stop()
    {
        // If this were kept, the same destination would not count as new after a stop, and GoTo
        // would give no order.
        _lastDestination = null;
        context.StopMovement();
    }
}
