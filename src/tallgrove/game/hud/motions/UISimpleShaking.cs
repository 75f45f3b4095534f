/*
 * Two ways to shake an interface element, both fading out in a straight line over time.
 * UISimpleShaker turns it to and fro in repeated bursts until StopShake, while UISimpleVibrator
 * jolts its position once per StartVibrate and ends by itself. Both leave the element at rest when
 * stopped: the one at a turn of 0, the other at its remembered place.
 */
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>Wiggles again and again, each time until it has calmed down.</summary>
public sealed class UISimpleShaker : BehaviourBase
{
    [Set]
    private RectTransform _targetTransform = null!;

    /// <summary>Degrees to each side.</summary>
    [Set]
    private float _maxShakeIntensity = 3;

    [Set]
    private float _shakeDuration = 0.2f;

    [Set]
    private float _intensityDecreaseTime = 1;

    [Set]
    private float _intensityHoldTime = 1;

    private bool _isShaking;
    private float _timer;

    public void StartShake() => Begin(true);

    public void StopShake() => Begin(false);

    protected override void OnUpdate()
    {
        if (!_isShaking)
            return;
        // One round is the fading plus the hold time, 2 s by default. In the second part the
        // strength is cut off at 0, so the element rests before the next burst.
        _timer = (_timer + Time.Delta) % (_intensityDecreaseTime + _intensityHoldTime);
        var strength = _maxShakeIntensity * Math.Max(1 - _timer / _intensityDecreaseTime, 0);
        // At 0.05 s, a quarter of a swing, the defaults give 3 * 0.95 = 2.85 degrees.
        Turn(strength * MathF.Sin(MathF.Tau * _timer / _shakeDuration));
    }

    private void Begin(bool isShaking)
    {
        (_isShaking, _timer) = (isShaking, 0);
        Turn(0);
    }

    private void Turn(float angle) => _targetTransform.Object.LocalTurn = _targetTransform.Object.LocalTurn with { Z = angle };
}

/// <summary>Trembles, less and less.</summary>
public sealed class UISimpleVibrator : BehaviourBase
{
    private const float VIBRATE_INTERVAL = 0.02f;

    [Set]
    private RectTransform _targetTransform = null!;

    [Set]
    private float _intensityDecreaseTime = 0.5f;

    /// <summary>
    /// Where the element belongs, and also the sign that it trembles: null means at rest.
    /// </summary>
    private Vector2? _rest;
    private float _intensity;
    private float _elapsedTime;
    private float _vibrateTimer;

    /// <param name="intensity">How far it moves at first.</param>
    public void StartVibrate(float intensity)
    {
        // Kept if it trembles already; otherwise a second start would take a jolted position for
        // the rest.
        _rest ??= _targetTransform.AnchoredPosition;
        (_intensity, _elapsedTime, _vibrateTimer) = (intensity, 0, 0);
    }

    public void StopVibrate()
    {
        if (_rest is { } rest)
            _targetTransform.AnchoredPosition = rest;
        _rest = null;
    }

    protected override void OnUpdate()
    {
        if (_rest is not { } rest)
            return;
        _elapsedTime += Time.Delta;
        _vibrateTimer += Time.Delta;
        var strength = _intensity * (1 - _elapsedTime / _intensityDecreaseTime);
        // Written as a negation so that NaN, which a decrease time of 0 can yield, ends the
        // trembling too.
        if (!(strength > 0))
            StopVibrate();
        else if (_vibrateTimer >= VIBRATE_INTERVAL)
        {
            _vibrateTimer = 0;
            // Measured from the rest, so the jolts don't add up to a drift. An intensity of 10 has
            // shrunk to 5 each way after 0.25 s.
            _targetTransform.AnchoredPosition = rest + new Vector2(Dice.Range(-strength, strength), Dice.Range(-strength, strength));
        }
    }

    protected override void OnDisable() => StopVibrate();
}
