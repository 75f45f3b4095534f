/*
 * Small looping or one-time motions for interface elements, each run by its own timer in OnUpdate
 * and set up through its fields. Places and alphas are mostly worked out from a rest value stored
 * at the start, not added up from frame to frame, so errors don't pile up. Several timers start
 * below zero, which makes the time up to zero a pause. The two generators only pass a call on to
 * the movers or floaters below them, and Angles2D turns angles into directions for both of those.
 */
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>Glows up and fades, with pauses of random length.</summary>
public sealed class UISimpleAlphaWithInterval : BehaviourBase
{
    /// <summary>
    /// Keeps the cycle above zero, because OnUpdate divides by it.
    /// </summary>
    private const float SHORTEST_CYCLE = 0.01f;

    [Set]
    private float _cycleMin = 1;

    [Set]
    private float _cycleMax = 2;

    [Set]
    private float _startSpreadMax = 0;

    [Set]
    private float _intervalMin = 0;

    [Set]
    private float _intervalMax = 0;

    private CanvasGroup? _canvasGroup;
    private float _orgAlpha = 1;
    private float _cycleDuration;
    private float _timer;

    protected override void OnStart()
    {
        _canvasGroup = Get<CanvasGroup>();
        if (!_canvasGroup.Exists())
            return;
        // The layout's alpha is the peak of the glow, not its start.
        _orgAlpha = _canvasGroup.Alpha;
        _cycleDuration = NextCycle();
        _timer = -Dice.Range(0, _startSpreadMax);
    }

    protected override void OnUpdate()
    {
        if (!_canvasGroup.Exists())
            return;
        var share = _timer / _cycleDuration;
        // A triangle: 0 at the start, full at half the cycle, 0 at the end, so a share of 0.25
        // gives half the alpha. During a pause the share is negative, and the clamp holds the
        // alpha at 0.
        _canvasGroup.Alpha = Math.Clamp(1 - MathF.Abs(share * 2 - 1), 0, 1) * _orgAlpha;
        _timer += Time.Delta;
        // Draws a new pause and a new length together, while the alpha is at or near zero, so the
        // change of pace makes no jump.
        if (_timer >= _cycleDuration)
            (_timer, _cycleDuration) = (-Dice.Range(_intervalMin, _intervalMax), NextCycle());
    }

    private float NextCycle() => Math.Max(Dice.Range(_cycleMin, _cycleMax), SHORTEST_CYCLE);
}

/// <summary>Bobs up and down for ever.</summary>
public sealed class UISimpleFloater_Loop : BehaviourBase
{
    [Set]
    private float _moveDistance = 50;

    [Set]
    private float _duration = 1;

    /// <summary>
    /// Played forwards on the way up and mirrored on the way down. It should run from 0 to 1, or
    /// the two halves don't meet.
    /// </summary>
    [Set]
    private Curve _movementCurve = new(new(0, 0), new(1, 1));

    [Set]
    private RectTransform _targetTransform = null!;

    private Vector2 _startPosition;
    private float _currentTime;

    protected override void OnStart() => _startPosition = _targetTransform.AnchoredPosition;

    protected override void OnUpdate()
    {
        // One round is twice _duration, which must be above zero. With the default distance,
        // duration and a straight curve, 0.5 s gives 25 up, and 1.25 s, on the way back, gives
        // 37.5.
        _currentTime = (_currentTime + Time.Delta) % (_duration * 2);
        var share = _movementCurve.At(_currentTime % _duration / _duration);
        _targetTransform.AnchoredPosition = _startPosition + new Vector2(0, _moveDistance * (_currentTime < _duration ? share : 1 - share));
    }
}

/// <summary>Slides from one place to another, waits, and begins again.</summary>
public sealed class UISimpleMover : BehaviourBase
{
    [Set]
    private RectTransform pointA = null!;

    [Set]
    private RectTransform pointB = null!;

    [Set]
    private float duration = 1;

    [Set]
    private float interval = 0.5f;

    [Set]
    private Curve movementCurve = new(new(0, 0), new(1, 1));

    private float _elapsed;

    protected override void OnUpdate()
    {
        // Both ends are read anew each frame, so they may move meanwhile. The cap at 1 holds the
        // element at pointB during the interval; then it jumps back to pointA. The defaults make a
        // round of 1.5 s.
        Object.Rect!.AnchoredPosition = Vector2.Lerp(
            pointA.AnchoredPosition,
            pointB.AnchoredPosition,
            movementCurve.At(Math.Min(_elapsed / duration, 1))
        );
        _elapsed += Time.Delta;
        if (_elapsed >= duration + interval)
            _elapsed = 0;
    }
}

/// <summary>Rises and fades, again and again, with pauses.</summary>
public sealed class UISimpleFloater : BehaviourBase
{
    private const float MIN_COOLDOWN = 1;
    private const float MAX_COOLDOWN = 3;
    /// <summary>
    /// Share of the flight spent on fading in, and again on fading out.
    /// </summary>
    private const float FADE = 0.2f;
    private const float SHORTEST_FLIGHT = 0.1f;

    [Set]
    private RectTransform _targetTransform = null!;

    [Set]
    private Image _targetImage = null!;

    [Set]
    private float _moveDistance = 50;

    [Set]
    private float _moveDistanceRandomOffset = 0;

    [Set]
    private float _moveDuration = 2;

    [Set]
    private float _moveDurationRandomOffset = 0;

    [Set]
    private float _moveAngleBase = 90;

    [Set]
    private float _moveAngleRandomOffset = 0;

    [Set]
    private float _horizontalAmplitude = 0;

    [Set]
    private float _horizontalFrequency = 1;

    [Set]
    private bool _enableRotation = false;

    [Set]
    private float _rotationSpeed = 0;

    private Vector2 _originalPosition;
    private Vector2 _moveDirection;
    private float _originalAlpha;
    private float _originalTurn;
    private float _timer;
    private float _currentMoveDistance;
    private float _currentMoveDuration = 1;

    public void Activate() => Enabled = true;

    /// <summary>
    /// Stops the updates without resetting timer, place or alpha, so Activate goes on from there.
    /// </summary>
    public void Deactivate() => Enabled = false;

    protected override void OnStart()
    {
        _originalPosition = _targetTransform.AnchoredPosition;
        // Must be read before the alpha is set to 0 below, or the image would stay invisible.
        _originalAlpha = _targetImage.Colour.A;
        _originalTurn = _targetTransform.Object.LocalTurn.Z;
        _targetImage.SetAlpha(0);
        Begin(Dice.Range(0, Dice.Range(MIN_COOLDOWN, MAX_COOLDOWN))); // so that not all fly at once
    }

    protected override void OnUpdate()
    {
        _timer += Time.Delta;
        if (_timer < 0)
            return;
        var share = _timer / _currentMoveDuration;
        if (share >= 1)
        {
            Begin(Dice.Range(MIN_COOLDOWN, MAX_COOLDOWN));
            // Begin has just made the timer negative, and so the share. This last write therefore
            // brings the alpha to 0, which must hold through the pause, since the waiting frames
            // return before they draw.
            share = _timer = Math.Min(_timer, 0);
        }
        // Swings at right angles to the flight. With a frequency of 1 it reaches the full
        // amplitude at a quarter of the way and is back on the line at the end; a fractional
        // frequency ends beside it.
        var sway =
            new Vector2(-_moveDirection.Y, _moveDirection.X) * (_horizontalAmplitude * MathF.Sin(MathF.Tau * _horizontalFrequency * share));
        _targetTransform.AnchoredPosition = _originalPosition + _moveDirection * (Math.Max(share, 0) * _currentMoveDistance) + sway;
        if (_enableRotation)
            _targetTransform.Object.LocalTurn = new Vector3(0, 0, _originalTurn + _rotationSpeed * _timer);
        // With a FADE of 0.2, a share of 0.1 gives half the alpha, 0.2 to 0.8 all of it, and 0.95
        // a quarter.
        _targetImage.SetAlpha(Math.Clamp(Math.Min(share, 1 - share) / FADE, 0, 1) * _originalAlpha);
    }

    /// <summary>
    /// Throws the dice for the next flight as a whole, so distance, duration and direction stay
    /// fixed while it lasts. The lower bound on the duration keeps the division in OnUpdate valid
    /// even if the random offset exceeds the base.
    /// </summary>
    private void Begin(float pause)
    {
        _timer = -pause;
        _currentMoveDistance = _moveDistance + Dice.Range(-_moveDistanceRandomOffset, _moveDistanceRandomOffset);
        _currentMoveDuration = Math.Max(SHORTEST_FLIGHT, _moveDuration + Dice.Range(-_moveDurationRandomOffset, _moveDurationRandomOffset));
        _moveDirection = Angles2D.Direction(_moveAngleBase + Dice.Range(-_moveAngleRandomOffset, _moveAngleRandomOffset));
    }
}

/// <summary>Flies along an arc that bends upwards.</summary>
public sealed class UISimpleBezierMover : BehaviourBase
{
    [Set]
    private RectTransform _targetTransform = null!;

    [Set]
    private Image? _targetImage = null;

    [Set]
    private float _moveAngle = 90;

    [Set]
    private float _moveDistance = 150;

    [Set]
    private float _arcHeightRatio = 0.25f;

    [Set]
    private float _duration = 1;

    [Set]
    private float _initialDelay = 0;

    [Set]
    private bool _loop = false;

    [Set]
    private bool _playOnEnable = true;

    [Set]
    private bool _enableFade = false;

    [Set]
    private bool _rotateToDirection = false;

    [Set]
    private float _fadeInStartRatio = 0;

    [Set]
    private float _fadeInEndRatio = 0.2f;

    [Set]
    private float _fadeOutStartRatio = 0.8f;

    [Set]
    private float _fadeOutEndRatio = 1;

    [Set]
    private float _rotationOffset = 0;

    private Vector2 _start;
    private float _originalAlpha;
    private float _timer;
    private bool _isAnimating;

    /// <summary>
    /// Also starts a running flight over. The element stays where it is until the delay has passed;
    /// Restart puts it back first.
    /// </summary>
    public void Play() => (_isAnimating, _timer) = (true, -_initialDelay);

    /// <summary>Back to where its layout has it.</summary>
    public void Stop()
    {
        _isAnimating = false;
        _targetTransform.AnchoredPosition = _start;
        _targetImage.SetAlpha(_originalAlpha);
    }

    public void Restart()
    {
        Stop();
        Play();
    }

    /// <summary>
    /// Taken at creation, because OnEnable may start a flight and OnDisable goes back to these
    /// values.
    /// </summary>
    protected override void OnCreate() =>
        (_start, _originalAlpha) = (_targetTransform.AnchoredPosition, _targetImage.Alive()?.Colour.A ?? 1);

    protected override void OnEnable()
    {
        if (_playOnEnable)
            Play();
    }

    protected override void OnDisable() => Stop();

    protected override void OnUpdate()
    {
        if (!_isAnimating)
            return;
        _timer += Time.Delta;
        if (_timer < 0)
            return;
        // The remainder stays below _duration, so a looping flight doesn't reach a share of 1 and
        // goes on until Stop. The delay comes before the first round only, as the timer isn't made
        // negative again.
        if (_loop)
            _timer %= _duration;
        var share = Math.Min(_timer / _duration, 1);
        // Cleared before the last frame is drawn, which still lands exactly on the end. There the
        // element stays until Stop or another Play.
        _isAnimating = share < 1;
        Fly(share);
        if (!_enableFade)
            return;
        // By default a share of 0.1 is half faded in and 0.9 half faded out; the smaller of the
        // two values counts.
        var fadedIn = ShareOf(share, _fadeInStartRatio, _fadeInEndRatio);
        var fadedOut = ShareOf(share, _fadeOutStartRatio, _fadeOutEndRatio);
        _targetImage.SetAlpha(Math.Clamp(Math.Min(fadedIn, 1 - fadedOut), 0, 1) * _originalAlpha);
    }

    private void Fly(float share)
    {
        var way = Angles2D.Direction(_moveAngle) * _moveDistance;
        var before = _targetTransform.AnchoredPosition;
        // The added height is 0 at both ends and greatest halfway: 150 * 0.25 = 37.5 by default.
        // It goes straight up whatever the angle is.
        var place = _targetTransform.AnchoredPosition =
            _start + way * share + new Vector2(0, 4 * share * (1 - share) * _moveDistance * _arcHeightRatio);
        // Without movement there is no direction, and Atan2 would give 0 and snap the turn.
        if (!_rotateToDirection || before == place)
            return;
        var turn = float.RadiansToDegrees(MathF.Atan2(place.Y - before.Y, place.X - before.X)) + _rotationOffset;
        _targetTransform.Object.LocalTurn = new Vector3(0, 0, turn);
    }

    /// <summary>
    /// Not clamped when the range is real: 0.5 in a range of 0 to 0.2 gives 2.5, and the caller
    /// clamps. An empty or reversed range becomes a step at its end instead of a division by zero.
    /// </summary>
    private static float ShareOf(float value, float from, float to) =>
        to > from ? (value - from) / (to - from)
        : value >= to ? 1
        : 0;
}

/// <summary>Starts all flights below it as one.</summary>
public sealed class UISimpleBezierMoverGenerator : BehaviourBase
{
    [Set]
    private bool _autoPlayOnStart = true;

    /// <summary>
    /// Looks the movers up at each call, so those added later or switched off are reached too. Play
    /// resets their timers, which brings movers already under way into step, apart from their own
    /// delays.
    /// </summary>
    public void PlayAllMovers() =>
        Object.GetAllInChildren<UISimpleBezierMover>(includeInactive: true).ForEach(static mover => mover.Play());

    public void StopAllMovers() =>
        Object.GetAllInChildren<UISimpleBezierMover>(includeInactive: true).ForEach(static mover => mover.Stop());

    public void RestartAllMovers() =>
        Object.GetAllInChildren<UISimpleBezierMover>(includeInactive: true).ForEach(static mover => mover.Restart());

    protected override void OnStart()
    {
        if (_autoPlayOnStart)
            PlayAllMovers();
    }
}

/// <summary>Switches all that rise below it as one.</summary>
public sealed class UISimpleFloaterGenerator : BehaviourBase
{
    [Set]
    private bool _autoActivateOnStart = true;

    /// <summary>
    /// Only enables them; the random pauses of the floaters remain, so they don't rise together.
    /// </summary>
    public void ActivateAllFloaters() =>
        Object.GetAllInChildren<UISimpleFloater>(includeInactive: true).ForEach(static floater => floater.Activate());

    public void DeactivateAllFloaters() =>
        Object.GetAllInChildren<UISimpleFloater>(includeInactive: true).ForEach(static floater => floater.Deactivate());

    protected override void OnStart()
    {
        if (_autoActivateOnStart)
            ActivateAllFloaters();
    }
}

internal static class Angles2D
{
    /// <param name="degrees">Counted from the right, against the clock.</param>
    public static Vector2 Direction(float degrees)
    {
        // 0 gives (1, 0) and 90 gives (0, 1), which is up on the screen.
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees));
        return new Vector2(cos, sin);
    }
}
