namespace Tallgrove.World;

/// <summary>How one exposure level looks on the main screen.</summary>
public sealed class ExposureLevelVisual
{
    [Set]
    private Colour _textColor = Colour.White;

    [Set]
    private Colour _vignetteColor = default;

    [Set]
    private Sprite? _levelIconSprite = null;

    public Colour TextColor => _textColor;
    public Colour VignetteColor => _vignetteColor;
    public Sprite? LevelIconSprite => _levelIconSprite;
}

/// <summary>The piece of the dial that belongs to one exposure level, in degrees.</summary>
public sealed class RadiationDialSegmentRange
{
    [Set]
    private float _startAngleZ = 90;

    [Set]
    private float _endAngleZ = -90;

    public float LerpPointerAngle(float share) => float.Lerp(_startAngleZ, _endAngleZ, Math.Clamp(share, 0, 1));
}

/// <summary>Looks of all exposure levels: a settings file.</summary>
public sealed class RadiationVisualSO
{
    [Set]
    private List<ExposureLevelVisual> _levelVisuals = [];

    [Set]
    private List<RadiationDialSegmentRange> _dialSegmentAngles = [];

    public ExposureLevelVisual GetLevelVisual(int level) => _levelVisuals[Math.Clamp(level, 0, _levelVisuals.Count - 1)];

    /// <summary>Each level has a piece of the dial, however wide it is.</summary>
    /// <param name="share">Of the way through that level.</param>
    public float GetPointerAngle(int level, float share) =>
        _dialSegmentAngles[Math.Clamp(level, 0, _dialSegmentAngles.Count - 1)].LerpPointerAngle(share);
}
