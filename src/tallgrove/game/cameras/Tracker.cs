/*
 * Keeps its object at a set angle and distance from a target object or a fixed point, moving there
 * at a limited speed or at once. For a glide, the object itself jumps to the new place and its
 * child is put back where the eye was; Glide then shrinks the child's local offset to zero. The
 * callback of the change waits in _onGlided until the glide ends or another change replaces it.
 * OnLateUpdate tracks first and glides afterwards; with Manual, tracking happens only when
 * Tracking is called or a change needs it.
 */
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>Carries the camera around whom it follows. A child of it carries the eye, so that a new target is glided to.</summary>
public sealed class Tracker : BehaviourBase
{
    /// <summary>
    /// Measured with Time.Real, whereas _glideTime adds up Time.Delta: a glide ends by this limit
    /// even if Delta stays at 0.
    /// </summary>
    private const double LONGEST_GLIDE = 5;

    /// <summary>When it follows by itself.</summary>
    public enum UpdateTime
    {
        Manual = 0,
        AfterUpdate = 1,
    }

    [Set]
    private UpdateTime _updateTime = UpdateTime.AfterUpdate;

    [Set]
    private SceneObject? _target = null;

    [Set]
    private float _azimuth = 0;

    [Set]
    private float _elevation = 60;

    [Set]
    private float _radius = 15;

    [Set]
    private Vector3 _beginOffset = default;

    [Set]
    private Vector3 _finishOffset = default;

    [Set]
    private bool _immediately = false;

    [Set]
    private float _moveSpeed = 3.5f;

    [Set]
    private bool _useChangeLerp = true;

    [Set]
    private float _changeUnitDist = 2;

    [Set]
    private float _changeTimePerUnit = 0.1f;

    [Set]
    private float _changeTime_Min = 0.5f;

    [Set]
    private float _changeTime_Max = 1.5f;

    [Set]
    private Curve _changeCurve = new(new CurveKey(0, 0), new CurveKey(1, 1));

    [Set]
    private SceneObject? _childRoot = null;

    [Set]
    private float _maxShakeTime = 0.09f;

    [Set]
    private float _shakeIntensity = 0.35f;

    [Set]
    private float _shakeSpeed = 30;

    private SceneObject? _defaultTarget;
    private Vector3 _targetPoint;
    private Vector3 _glideFrom;
    private bool _useTargetPoint;
    private bool _isShaking;
    private float _shakeTime;
    private float _glideTime;
    private float _glideLength;
    private double _glideBegan;
    private Action? _onGlided;

    /// <summary>The horizontal angle of the camera around its target, from 0 to 360.</summary>
    public float Azimuth
    {
        get => _azimuth;
        // Wraps in both directions: 370 becomes 10, and -30 becomes 330, because the floor of -30
        // / 360 is -1.
        set => _azimuth = value - MathF.Floor(value / 360) * 360;
    }

    /// <summary>0 looks from above, and just under 90 from the side.</summary>
    public float Elevation
    {
        get => _elevation;
        // Wraps and does not clamp: 90 becomes 0, and -10 becomes 80.
        set => _elevation = value - MathF.Floor(value / 90) * 90;
    }
    public float Radius
    {
        get => _radius;
        set => _radius = MathF.Max(value, 0);
    }
    public Vector3 BeginOffset
    {
        get => _beginOffset;
        set => _beginOffset = value;
    }
    public Vector3 FinishOffset
    {
        get => _finishOffset;
        set => _finishOffset = value;
    }
    /// <summary>
    /// Null while a point is followed, even though _target still holds the former object; HasTarget
    /// tells whether anything is followed.
    /// </summary>
    public SceneObject? Target => _useTargetPoint ? null : _target.Alive();
    public bool HasTarget => _useTargetPoint || _target.Exists();
    public Vector3 TargetPosition => _useTargetPoint ? _targetPoint : (_target.Alive() ?? Object).Position;
    public bool IsChangingTarget { get; private set; }

    public void SetDefaultTarget(SceneObject? tf) => _defaultTarget = tf;

    public void ChangeImmdiately(bool immediately) => _immediately = immediately;

    public void ChangeUpdateTime(UpdateTime updateTime) => _updateTime = updateTime;

    /// <param name="doneCallback">Once, also when another target replaces this one or there is none.</param>
    public void ChangeTarget(SceneObject? target, bool immediate, Action? doneCallback)
    {
        // The same object is no change only while it is really followed. After ChangeTargetPoint,
        // _target is still the old object, and the way back to it must stay open.
        if (!target.Exists() || !_useTargetPoint && target == _target)
        {
            Guard.TellAll(doneCallback);
            return;
        }
        (_useTargetPoint, _target) = (false, target);
        Change(immediate, doneCallback);
    }

    public void ChangeTargetPoint(Vector3 point, bool immediate, Action? doneCallback)
    {
        (_useTargetPoint, _targetPoint) = (true, point);
        Change(immediate, doneCallback);
    }

    public void ChangeTargetDefault(bool immediate, Action? doneCallback) => ChangeTarget(_defaultTarget, immediate, doneCallback);

    public void Shaking()
    {
        // A call during a shake neither restarts nor prolongs it.
        if (!_isShaking)
            (_isShaking, _shakeTime) = (true, 0);
    }

    public void Tracking() => Tracking(_immediately);

    public void Tracking(bool immediately)
    {
        if (!HasTarget)
            return;
        // The rotation comes first, because the goal is reckoned from Object.Forward: _radius
        // behind the target, along the line of sight.
        Object.Rotation = Angles.ToRotation(new Vector3(90 - _elevation, -_azimuth, 0));
        var goal = TargetPosition + _beginOffset - Object.Forward * _radius;
        // The finish offset was added to the position last time, so it is taken off before the
        // step and added again after it; otherwise it would grow with each call.
        var place = Object.Position - _finishOffset;
        var way = goal - place;
        var step = _moveSpeed * Time.Delta;
        // At speed 3.5 and a Delta of 0.02 the step is 0.07. A goal no farther than that is taken
        // exactly, which prevents overshooting and keeps a zero vector out of Normalize.
        Object.Position = (immediately || way.Length() <= step ? goal : place + Vector3.Normalize(way) * step) + _finishOffset + Shake();
    }

    protected override void OnLateUpdate()
    {
        if (_updateTime == UpdateTime.AfterUpdate)
            Tracking();
        if (IsChangingTarget)
            Glide();
    }

    /// <summary>
    /// Whoever waits for the glide is told even if the tracker is switched off on the way.
    /// </summary>
    protected override void OnDisable() => EndGlide();

    private Vector3 Shake()
    {
        if (!_isShaking)
            return default;
        _shakeTime += Time.UnscaledDelta;
        _isShaking = _shakeTime <= _maxShakeTime;
        // The remainder keeps the phase below about 628, so that a float is still fine enough for
        // the sines. Nothing jumps when it wraps, since 100 turns times 1.7 or 2.3 are whole
        // turns.
        var phase = (float)(Time.Now * _shakeSpeed % (MathF.Tau * 100));
        return _shakeIntensity * new Vector3(MathF.Sin(phase * 1.7f), MathF.Sin(phase * 2.3f + 1), 0);
    }

    private void Change(bool immediate, Action? doneCallback)
    {
        // Taken out before _onGlided receives the new callback, and told only when the new state
        // stands.
        var replaced = Guard.Take(ref _onGlided);
        // Read before Tracking moves the object, which would carry the child along.
        var eye = _childRoot.Alive()?.Position;
        if (immediate || !_useChangeLerp || eye is null || !IsActiveAndEnabled)
        {
            IsChangingTarget = false;
            StencilMaskingManager.Refresh();
            _childRoot.Alive()?.LocalPosition = default;
            // Without a child or while inactive, the object does not jump here; later tracking
            // brings it to the target, but the callbacks are told at once.
            if (immediate || !_useChangeLerp)
                Tracking(immediately: true);
            Guard.TellAll(replaced);
            Guard.TellAll(doneCallback);
            return;
        }
        Tracking(immediately: true);
        _childRoot!.Position = eye.Value;
        _glideFrom = _childRoot.LocalPosition;
        // With the default values, 20 units take 1 second; 4 units would take 0.2 and are raised
        // to 0.5, and 60 would take 3 and are cut to 1.5.
        _glideLength = Math.Clamp(_glideFrom.Length() / _changeUnitDist * _changeTimePerUnit, _changeTime_Min, _changeTime_Max);
        (IsChangingTarget, _onGlided, _glideTime, _glideBegan) = (true, doneCallback, 0, Time.Real);
        StencilMaskingManager.Refresh();
        Guard.TellAll(replaced);
    }

    private void Glide()
    {
        _glideTime += Time.Delta;
        if (_glideTime >= _glideLength || !_childRoot.Exists() || Time.Real - _glideBegan > LONGEST_GLIDE)
            EndGlide();
        else
            _childRoot.LocalPosition = _glideFrom * (1 - Math.Clamp(_changeCurve.At(_glideTime / _glideLength), 0, 1));
    }

    private void EndGlide()
    {
        // Cleared before Refresh, which shows no subject while the target is changing.
        IsChangingTarget = false;
        StencilMaskingManager.Refresh();
        _childRoot.Alive()?.LocalPosition = default;
        Guard.TellOnce(ref _onGlided);
    }
}
