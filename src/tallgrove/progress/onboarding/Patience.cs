namespace Tallgrove.Progress;

/// <summary>How long a lesson waits for somebody who does other things instead. Whoever rests finds it as he has left it.</summary>
/// <param name="seconds">Of playing.</param>
public sealed class Patience(double seconds)
{
    private const double REST = 5;

    private double _left = seconds;
    private double _restsFrom;

    /// <summary>To be asked in each frame.</summary>
    public bool IsOver()
    {
        if (Input.Pointer.IsDown)
            _restsFrom = Time.UnscaledNow + REST;
        if (Time.UnscaledNow < _restsFrom)
            _left -= Time.UnscaledDelta;
        return _left <= 0;
    }
}
