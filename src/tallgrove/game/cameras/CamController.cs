/*
 * Decides how far the camera is from what it follows, and sends its tracker to other targets. Init
 * must come first; after that SetMovingPlayer and UpdateCon run every frame. GetTargetRadius picks
 * the wanted distance, an override before a zoom info, that before the walking distance, and the
 * default last, and UpdateCon eases towards it from the radius and time noted by BeginEase.
 * Changes of target go through Move, which calls back even without a tracker, so that no caller is
 * left waiting.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>Says from how far the camera looks, and takes it to other places and back.</summary>
public sealed class CamController : BehaviourBase
{
    private const float CHANGE_RADIUS_TOLERANCE = 0.00001f;
    private const float CHANGE_RADIUS_CONDITION_WAIT_TIME_ON_OUT = 0.75f;
    private const float MIN_RADIUS = 1;
    /// <summary>
    /// Limits the wait of the coroutines in real seconds, so a move that never reports its end
    /// can't hold up a sequence for good.
    /// </summary>
    private const double CHANGE_TARGET_TIMEOUT = 5;
    /// <summary>
    /// A squared distance: 17 away is 289 and counts as near, 18 away is 324 and counts as far.
    /// </summary>
    private const float FAR_SQR_DIST = 300;

    [Set]
    private Camera? _mainCamera = null;

    [Set]
    private Tracker? _tracker = null;

    [Set]
    private CullableDectecter? _cullableDectecter = null;

    [Set]
    private float _changeRadiusTime = 0.75f;

    /// <summary>
    /// Above 0 it replaces the chapter's distance for walking.
    /// </summary>
    [Set]
    private float _overrideForwardRaidus = -1;

    [Set]
    private Curve _changeRadiusCurve = new(new CurveKey(0, 0), new CurveKey(1, 1));

    private readonly List<CameraZoomInfo> _activeZoomInfos = [];
    private float _defaultRadius;
    private float _forwardRadius;
    /// <summary>
    /// Counts only above 0, so both the initial 0 and the -1 of ClearOverrideRadius mean none.
    /// </summary>
    private float _overrideRadius;
    private float _cachedRadius;
    private double _lastCachedRaidusAt;
    private double _nextAvaiableChangeRadiusAt;
    private bool _reserveChangeForward;
    private bool _isMovingPlayer;

    public bool IsChangingTarget => _tracker.Alive()?.IsChangingTarget ?? false;

    public void Init(SceneObject? defaultTarget)
    {
        CamContainer.RegistMainCamera(_mainCamera);
        CamContainer.RegistTracker(_tracker);
        CamContainer.RegistCamController(this);
        if (_mainCamera.Exists())
            Camera.Main = _mainCamera;
        if (!defaultTarget.Exists())
        {
            Log.Error("Default Target is null");
            return;
        }
        // Fills _defaultRadius from the chapter's def, so it has to run before the radius is set.
        // Setting it directly lets the chapter begin without an ease.
        RefreshCamRadius();
        SetRadius(_defaultRadius);
        _tracker.Alive()?.SetDefaultTarget(defaultTarget);
        ChangeTarget(defaultTarget, immediately: true, null);
        ZoneManager.RegistOnChangeMaxStage(RefreshCamRadius);
        _cullableDectecter.Alive()?.Init();
    }

    public void Release()
    {
        // Otherwise ZoneManager would go on calling a released controller.
        ZoneManager.UnregistOnChangeMaxStage(RefreshCamRadius);
        CamContainer.UnregistMainCamera();
        CamContainer.UnregistTracker();
        CamContainer.UnregistCamController();
        _cullableDectecter.Alive()?.Release();
        _activeZoomInfos.Clear();
        (_mainCamera, _tracker, _cullableDectecter) = (null, null, null);
    }

    /// <param name="doneCallback">Once, however it ends.</param>
    public void ChangeTarget(SceneObject? target, bool immediately, Action? doneCallback) =>
        Move(done => _tracker!.ChangeTarget(target, immediately, done), doneCallback);

    /// <summary>
    /// The tracker can't be null inside the function, because Move runs it only when there is one.
    /// </summary>
    public void ChangeTargetToDefault(Action? doneCallback) => Move(done => _tracker!.ChangeTargetDefault(false, done), doneCallback);

    /// <summary>Stays where it is when that can be seen from here.</summary>
    public void ChangeTargetIfFar(SceneObject? target, Action? doneCallback)
    {
        // The callback also runs when the camera stays or has no target, so callers can go on in
        // either case.
        if (target.Exists() && _tracker.Exists() && Vector3.DistanceSquared(_tracker.TargetPosition, target.Position) >= FAR_SQR_DIST)
            ChangeTarget(target, immediately: false, doneCallback);
        else
            Guard.TellAll(doneCallback);
    }

    public IEnumerator Co_ChangeTarget(SceneObject? target, bool immediately) =>
        Co_Move(done => _tracker!.ChangeTarget(target, immediately, done));

    public IEnumerator Co_ChangeTargetToDefault(bool immediately) => Co_Move(done => _tracker!.ChangeTargetDefault(immediately, done));

    public IEnumerator Co_ChangeTargetToPoint(Vector3 position, bool immediately) =>
        Co_Move(done => _tracker!.ChangeTargetPoint(position, immediately, done));

    public void ChangeTrackImmdiately(bool immediately) => _tracker.Alive()?.ChangeImmdiately(immediately);

    public void SetEnableTracker(bool enable) => _tracker.Alive()?.Enabled = enable;

    /// <summary>How far it is from a player who stands, and from one who walks.</summary>
    public (float Standing, float Moving) DEV_Distances =>
        (_defaultRadius, _overrideForwardRaidus > 0 ? _overrideForwardRaidus : _forwardRadius);

    public void Shaking() => _tracker.Alive()?.Shaking();

    public void SetDefaultRadius(float radius, bool immediate)
    {
        _defaultRadius = radius;
        if (immediate)
            SetRadius(radius);
    }

    public void OverrideRadius(float radius)
    {
        _overrideRadius = radius;
        BeginEase();
    }

    /// <summary>
    /// Worked out from the default of this moment; a later change of the default doesn't alter the
    /// override.
    /// </summary>
    public void OverrideRadiusByScale(float scale) => OverrideRadius(_defaultRadius * scale);

    public void ClearOverrideRadius() => OverrideRadius(-1);

    public void RegisterZoomInfo(CameraZoomInfo? info)
    {
        // An info is kept once however often it is registered, so a single UnregisterZoomInfo is
        // enough.
        if (info is null || _activeZoomInfos.Contains(info))
            return;
        _activeZoomInfos.Add(info);
        BeginEase();
    }

    public void UnregisterZoomInfo(CameraZoomInfo? info)
    {
        if (info is not null && _activeZoomInfos.Remove(info))
            BeginEase();
    }

    public void ClearZoomInfos()
    {
        if (_activeZoomInfos.Count == 0)
            return;
        _activeZoomInfos.Clear();
        BeginEase();
    }

    /// <summary>Every frame. Who has walked for a while sees further ahead.</summary>
    public void SetMovingPlayer(bool enable)
    {
        // The flag from the last frame tells the cases apart: starting to walk only sets a time,
        // stopping eases back at once, and walking on past that time eases out.
        var wasMoving = _isMovingPlayer;
        _isMovingPlayer = enable;
        if (enable && !wasMoving)
            (_reserveChangeForward, _nextAvaiableChangeRadiusAt) = (true, Time.Now + CHANGE_RADIUS_CONDITION_WAIT_TIME_ON_OUT);
        else if (!enable && wasMoving)
        {
            _nextAvaiableChangeRadiusAt = 0;
            BeginEase();
        }
        else if (enable && _reserveChangeForward && Time.Now >= _nextAvaiableChangeRadiusAt)
        {
            // Cleared so that the ease begins once. Begun anew in each frame, it would never get
            // anywhere.
            _reserveChangeForward = false;
            BeginEase();
        }
    }

    /// <summary>Every frame.</summary>
    public void UpdateCon()
    {
        if (!_tracker.Exists())
            return;
        // The lower bound keeps the camera from ending up inside its target when a radius is 0 or
        // missing.
        var target = MathF.Max(GetTargetRadius(), MIN_RADIUS);
        if (MathF.Abs(target - _tracker.Radius) < CHANGE_RADIUS_TOLERANCE)
            return;
        // The share is measured between the start of the ease and the target, not from the present
        // radius, so the curve alone sets the pace: from 10 to 14 a share of 0.5 gives 12.
        // Clamping stops a curve that goes beyond 1 from overshooting.
        var share = Math.Clamp(_changeRadiusCurve.At((float)(Time.Now - _lastCachedRaidusAt) / _changeRadiusTime), 0, 1);
        SetRadius(float.Lerp(_cachedRadius, target, share));
    }

    private void SetRadius(float radius)
    {
        _tracker.Alive()?.Radius = radius;
        // Culling depends on the same distance, so both are changed here together.
        _cullableDectecter.Alive()?.LookFrom(radius);
    }

    private float GetTargetRadius()
    {
        if (_overrideRadius > 0)
            return _overrideRadius;
        if (GetActiveZoomRadius() is > 0 and var zoom)
            return zoom;
        // Walking counts only after the wait: begun at 10.0, it leaves the default in force until
        // 10.75.
        if (!_isMovingPlayer || _nextAvaiableChangeRadiusAt >= Time.Now)
            return _defaultRadius;
        return _overrideForwardRaidus > 0 ? _overrideForwardRaidus : _forwardRadius;
    }

    private float GetActiveZoomRadius()
    {
        CameraZoomInfo? best = null;
        // Goes backwards, so that removing an expired info doesn't make it skip another. The
        // higher priority wins, then the larger radius: priority 2 with radius 8 beats 1 with 20,
        // but loses to 2 with 9.
        for (var i = _activeZoomInfos.Count - 1; i >= 0; i--)
        {
            var info = _activeZoomInfos[i];
            if (info.IsExpired)
                _activeZoomInfos.RemoveAt(i);
            else if (info.IsAvailable && (best is null || (info.Priority, info.Radius).CompareTo((best.Priority, best.Radius)) > 0))
                best = info;
        }
        return best?.Radius ?? -1;
    }

    private void RefreshCamRadius()
    {
        if (StaticsChapterPlayerView.GetCurrentDef() is not { } def)
            return;
        // Runs whenever the highest stage changes, so an unchanged distance must not restart an
        // ease under way.
        if (MathF.Abs(def.CamTrakerRadius - _defaultRadius) > CHANGE_RADIUS_TOLERANCE)
            BeginEase();
        (_defaultRadius, _forwardRadius) = (def.CamTrakerRadius, def.CamTrackerRadiusOnMove);
    }

    /// <summary>
    /// Starts from where the camera really is, so a new ease in the middle of another goes on
    /// without a jump.
    /// </summary>
    private void BeginEase() => (_cachedRadius, _lastCachedRaidusAt) = (_tracker.Alive()?.Radius ?? 0, Time.Now);

    private void Move(Action<Action?> move, Action? doneCallback)
    {
        if (_tracker.Exists())
            move(doneCallback);
        else
            Guard.TellAll(doneCallback);
    }

    private IEnumerator Co_Move(Action<Action?> move)
    {
        // This is no iterator: the move begins with the call itself, and the returned wait merely
        // watches the flag. Without a tracker the flag is set before the wait even starts.
        var isDone = false;
        Move(move, () => isDone = true);
        return CoroutineUtil.WaitForSecondsRealtimeOrUntil(CHANGE_TARGET_TIMEOUT, () => isDone);
    }
}
