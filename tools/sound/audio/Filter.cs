namespace Tallgrove.Sounds;

/// <summary>A state-variable filter: low, band and high pass at once, and it stays calm while its cutoff moves.</summary>
internal struct Filter
{
    private double _g;
    private double _damping;
    private double _scale;
    private double _state1;
    private double _state2;

    public double Low { get; private set; }
    public double Band { get; private set; }
    public double High { get; private set; }

    /// <summary>A quality of 0.7 is flat; higher ones ring at the cutoff.</summary>
    public void Tune(double cutoff, double quality)
    {
        _g = Math.Tan(Math.PI * Math.Clamp(cutoff, 10, Clip.Rate * .45) / Clip.Rate);
        _damping = 1 / quality;
        _scale = 1 / (1 + _g * (_g + _damping));
    }

    public void Feed(double input)
    {
        High = (input - (_g + _damping) * _state1 - _state2) * _scale;
        Band = _g * High + _state1;
        Low = _g * Band + _state2;
        _state1 = _g * High + Band;
        _state2 = _g * Band + Low;
    }
}
