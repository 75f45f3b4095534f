/*
 * Passes one snapshot of the exposure on to the dial and the screen edges. RadiationManager calls
 * Init once it is given the view, then UpdateHazardView after ticks and direct changes. The visual
 * config turns the level into colours and an icon, and level and share into a pointer angle.
 */
namespace Tallgrove.World;

/// <summary>What the player sees of the green air that he has breathed.</summary>
/// <param name="LevelShare">Of the way through the level.</param>
public readonly record struct RadiationHazardViewData(
    float Hazard,
    float LevelShare,
    int ExposureLevel,
    ERadiationHazardTrend Trend,
    int Density,
    float Adaptation,
    float HazardDelta
);

/// <summary>A dial on the main screen, and edges that glow.</summary>
public sealed partial class RadiationView : UIBase
{
    private static readonly System.Numerics.Vector3 s_cinematicStartScale = new(2, 2, 1);

    [Set]
    private RadiationVisualSO _visualConfig = null!;

    [Set]
    private RadiationIndicatorView _indicatorView = null!;

    [Set]
    private RadiationVignetteEffectView _vignetteEffectView = null!;

    public void Init(Action onClickIndicator)
    {
        _indicatorView.Init(new RadiationIndicatorView.IngameButtonContext(onClickIndicator));
        // The button manager holds on to these callbacks, so Release has to take the entry out
        // again.
        IngameButtonManager.AddButtonContext(
            EIngameButtonType.RadiationIndicator,
            _indicatorView.Object.SetActive,
            _indicatorView.SetAlpha,
            () => _indicatorView.RectTransformSelf,
            s_cinematicStartScale,
            _indicatorView
        );
    }

    public void UpdateHazardView(in RadiationHazardViewData data)
    {
        var visual = _visualConfig.GetLevelVisual(data.ExposureLevel);
        // The level picks the piece of the dial and the share the place in it: on a piece from 90
        // to -90 degrees, a share of 0.25 gives 45.
        _indicatorView.SetHazard(data, _visualConfig.GetPointerAngle(data.ExposureLevel, data.LevelShare), visual);
        _vignetteEffectView.ApplyExposureVisual(visual);
    }

    public void Release()
    {
        IngameButtonManager.RemoveButtonContext(EIngameButtonType.RadiationIndicator);
        _indicatorView.Alive()?.Release();
    }
}

/// <summary>Green edges of the screen.</summary>
public sealed partial class RadiationVignetteEffectView : UIBase
{
    /// <summary>
    /// All four edges take the same colour, and it changes at once, without a glide.
    /// </summary>
    public void ApplyExposureVisual(ExposureLevelVisual visual) =>
        IMG_Top_Vignette.Colour = IMG_Bottom_Vignette.Colour = IMG_Left_Vignette.Colour = IMG_Right_Vignette.Colour = visual.VignetteColor;
}
