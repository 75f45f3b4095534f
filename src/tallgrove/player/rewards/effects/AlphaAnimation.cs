namespace Tallgrove.Player;

/// <summary>A light that swells and fades for ever.</summary>
public sealed class AlphaAnimation : BehaviourBase
{
    [Set]
    private bool _isYoYo;

    [Set]
    private float _start;

    [Set]
    private float _end = 1;

    [Set]
    private float _duration = 1;

    /// <summary>Counted on the clock, so that lights of one duration keep time.</summary>
    [Set]
    private float _startSec;

    [Set]
    private Image _light = null!;

    private TweenUtil.Token _token;

    protected override void OnEnable()
    {
        var timing = new TweenUtil.Params(TimeType.Unscale, _startSec) { isYoyo = _isYoYo, secDuration = _duration };
        _token = TweenUtil.LoopColor(_light, _light.Colour.WithAlpha(_start), _light.Colour.WithAlpha(_end), timing);
    }

    protected override void OnDisable() => _token.Stop();
}
