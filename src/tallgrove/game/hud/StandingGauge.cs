/*
 * Adds up the seconds handed to UpdateView and shows their share of _timeLength, bent by _curve,
 * as a filled image; ClearView must run before a new count, since the sum otherwise goes on
 * growing past full.
 */
namespace Tallgrove.Game;

/// <summary>Fills while the player stands there.</summary>
public abstract class StandingGauge : FieldSign
{
    [Set]
    private Image? _progress = null;

    [Set]
    private float _timeLength = 1;

    [Set]
    private Curve _curve = new(new CurveKey(0, 0), new CurveKey(1, 1));

    private float _elapsedSecs;

    public bool IsFull => _timeLength <= _elapsedSecs;

    public void UpdateView(float elapsedSecs)
    {
        _elapsedSecs += elapsedSecs;
        _progress.Alive()?.FillAmount = _curve.At(_elapsedSecs / _timeLength);
        Object.SetActive(true);
    }

    public void ClearView()
    {
        _elapsedSecs = 0;
        Object.SetActive(false);
    }
}
