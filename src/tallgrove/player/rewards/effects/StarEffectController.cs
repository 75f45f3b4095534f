/*
 * Lets a set of stars twinkle in random turns. StarEffectController keeps the resting stars in
 * _listReady, and at random intervals takes one out and starts it with a random duration and
 * range. StarAnimation then moves, scales and fades itself by its curves and calls back when its
 * time is over, which puts it to rest and into the list again. Both run on unscaled time.
 */
using System.Numerics;

namespace Tallgrove.Player;

/// <summary>Stars that twinkle around something precious, now this one, now that one.</summary>
public sealed class StarEffectController : BehaviourBase
{
    [Set]
    private List<StarAnimation> _starAnimations = [];

    /// <summary>Between one star and the next.</summary>
    [Set]
    private float _minTickDuration = 0.2f;

    [Set]
    private float _maxTickDuration = 0.5f;

    [Set]
    private float _minRandDuration = 1;

    [Set]
    private float _maxRandDuration = 2;

    [Set]
    private float _minRandRange = 1;

    [Set]
    private float _maxRandRange = 2;

    private readonly List<StarAnimation> _listReady = [];
    private float _time;
    private float _tickDuration;

    protected override void OnEnable()
    {
        // Stars that were out when the effect was disabled are missing from the list, so it is
        // emptied and filled with the full set. Without the clearing, resting stars would be in it
        // twice.
        _listReady.Clear();
        foreach (var star in _starAnimations)
            Rest(star);
        _tickDuration = Dice.Range(_minTickDuration, _maxTickDuration);
    }

    protected override void OnUpdate()
    {
        _time += Time.UnscaledDelta;
        if (_time < _tickDuration)
            return;
        // Also reset when no star is ready, so the next try comes a whole interval later and not
        // on the next frame.
        _time = 0;
        if (_listReady.Count == 0)
            return;
        _tickDuration = Dice.Range(_minTickDuration, _maxTickDuration);
        var place = Dice.Range(0, _listReady.Count);
        var star = _listReady[place];
        // Taken out before it starts, so it cannot be drawn again until Rest returns it.
        _listReady.RemoveAt(place);
        star.Twinkle(Dice.Range(_minRandDuration, _maxRandDuration), Dice.Range(_minRandRange, _maxRandRange), Rest);
    }

    private void Rest(StarAnimation star)
    {
        star.Object.SetActive(false);
        _listReady.Add(star);
    }
}

/// <summary>One star: it travels a little while it comes and goes.</summary>
public sealed class StarAnimation : BehaviourBase
{
    [Set]
    private Graphic _graphic = null!;

    /// <summary>Where it travels, in degrees against the clock from above.</summary>
    [Set]
    private float _angle;

    [Set]
    private float _range = 1;

    [Set]
    private float _minRange = 0.6f;

    [Set]
    private float _timeBegin;

    [Set]
    private float _duration = 1;

    [Set]
    private bool _isLoop;

    [Set]
    private Curve _posCurve = new(new(0, 0), new(1, 1));

    [Set]
    private Curve _scaleCurve = new(new CurveKey(0, 1));

    [Set]
    private Curve _alphaCurve = new(new CurveKey(0, 1));

    private Action<StarAnimation>? _onDone;
    private Vector3 _startPos;
    private Vector3 _way;
    private float _time;

    /// <summary>
    /// The values are set before the object is switched on, because OnEnable draws the first frame
    /// from them.
    /// </summary>
    public void Twinkle(float duration, float range, Action<StarAnimation> onDone)
    {
        (_duration, _range, _onDone) = (duration, range, onDone);
        Object.SetActive(true);
    }

    protected override void OnCreate()
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(_angle));
        // An angle of 0 points up, (0, 1), and 90 points left, (-1, 0).
        _way = new Vector3(-sin, cos, 0);
        // Fixed once from the place where the star was laid out. Show always measures from here,
        // so repeated runs do not drift.
        _startPos = Object.LocalPosition + _way * _minRange;
    }

    protected override void OnEnable()
    {
        _time = _timeBegin;
        Object.LocalTurn = Object.LocalTurn with { Z = Dice.Range(0f, 360) };
        Show();
    }

    protected override void OnUpdate()
    {
        _time += Time.UnscaledDelta;
        if (_time >= _duration)
        {
            if (!_isLoop)
            {
                // A looping star does not get here and so does not report back.
                _onDone?.Invoke(this);
                return;
            }
            _time = 0;
        }
        Show();
    }

    private void Show()
    {
        // Runs from 0 towards 1 and feeds the three curves; _duration must be above 0.
        var share = _time / _duration;
        // With a range of 2 and a curve value of 0.5, the star stands 1 beyond its start.
        Object.LocalPosition = _startPos + _way * (_range * Math.Clamp(_posCurve.At(share), 0, 1));
        Object.LocalScale = new Vector3(_scaleCurve.At(share));
        _graphic.Colour = _graphic.Colour.WithAlpha(_alphaCurve.At(share));
    }
}
