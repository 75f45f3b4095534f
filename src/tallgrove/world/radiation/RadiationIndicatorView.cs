/*
 * Shows the exposure as a pointer and a rounded number, and moves a light strip in a loop.
 * SetHazard sets a new target and switches arrows, colour and icon at once, while OnUpdate lets
 * angle and number glide there together. Both go through Show, which alone writes _shown, the
 * place from which the next glide starts. RadiationTiltLight works apart from the dial and takes
 * its place from the clock.
 */
using System.Globalization;
using System.Numerics;

namespace Tallgrove.World;

/// <summary>The dial. A tap explains it.</summary>
public sealed partial class RadiationIndicatorView : IngameButtonBase<RadiationIndicatorView.IngameButtonContext>
{
    public sealed class IngameButtonContext(Action onClickCallback) : IngameButtonContextBase(onClickCallback, null, null);

    private const float POINTER_ROTATE_DURATION = 0.5f;

    [Set]
    private Curve _dialAnimCurve = null!;

    private (float Angle, float Hazard) _shown;
    private (float Angle, float Hazard) _start;
    private (float Angle, float Hazard) _target;
    /// <summary>
    /// At the full duration no glide is running, so OnUpdate does nothing until SetHazard puts this
    /// back to 0.
    /// </summary>
    private float _time = POINTER_ROTATE_DURATION;
    /// <summary>
    /// No clamped exposure rounds to -1, so even a first value of 0 differs and gets written.
    /// </summary>
    private int _number = -1;
    private bool _isHazardInitialized;

    public override EButtonAlignType ButtonAlignType => EButtonAlignType.LeftTop;
    public override int RowIndex => 2;
    public override int ColIndex => 1;
    public override int PriorityOnStacked => 0;

    /// <param name="angle">Of the pointer.</param>
    public void SetHazard(in RadiationHazardViewData data, float angle, ExposureLevelVisual visual)
    {
        (_start, _target, _time) = (_shown, (angle, data.Hazard), _isHazardInitialized ? 0 : POINTER_ROTATE_DURATION);
        // The first value has nothing to glide from and is shown at once. Later calls start at
        // _shown, so one that comes in mid-glide goes on from where the pointer is.
        if (!_isHazardInitialized)
            Show(_target);
        _isHazardInitialized = true;
        IMG_Up.Object.SetActive(data.Trend == ERadiationHazardTrend.Increasing);
        IMG_Down.Object.SetActive(data.Trend == ERadiationHazardTrend.Decreasing);
        TMP_None.Object.SetActive(data.Trend == ERadiationHazardTrend.Steady);
        TMP_Hazard.Colour = visual.TextColor;
        IMG_Level.Object.SetActive(visual.LevelIconSprite is not null);
        IMG_Level.Sprite = visual.LevelIconSprite;
        if (BuildSetting.IS_DEV)
            TMP_Dev.Text = string.Create(
                CultureInfo.InvariantCulture,
                $"Density: {data.Density}\nAdaptation: {data.Adaptation:F1}\nHazardDelta: {data.HazardDelta:+0.##;-0.##;0}"
            );
    }

    protected override void OnUpdate()
    {
        if (_time >= POINTER_ROTATE_DURATION)
            return;
        _time += Time.Delta;
        // A curve that swings below 0 or above 1 is cut off here, so the pointer stays between
        // start and target.
        var share = Math.Clamp(_dialAnimCurve.At(_time / POINTER_ROTATE_DURATION), 0, 1);
        // The last step takes the target itself, so the glide ends exactly there even if the curve
        // does not end at 1.
        Show(
            _time < POINTER_ROTATE_DURATION
                ? (float.Lerp(_start.Angle, _target.Angle, share), float.Lerp(_start.Hazard, _target.Hazard, share))
                : _target
        );
    }

    private void Show((float Angle, float Hazard) value)
    {
        _shown = value;
        RTF_IndicatorPointer.Object.LocalTurn = new Vector3(0, 0, value.Angle);
        // The text is built only when the whole number changes, not on each frame of the glide.
        if ((int)MathF.Round(value.Hazard) is var hazard && hazard != _number)
            TMP_Hazard.Text = $"{_number = hazard}";
    }
}

/// <summary>A strip of light that glides over glass, again and again.</summary>
public sealed class RadiationTiltLight : BehaviourBase
{
    private const float MOVE_SPEED = 30;
    private const float START_POINT = -20;
    private const float END_POINT = 180;
    private const float TOTAL_DISTANCE = END_POINT - START_POINT;

    [Set]
    private Image? _image = null;

    [Set]
    private bool _isActive = false;

    private float _initialOffset;
    private double _startTime;

    public void Activate(bool active) => _isActive = active;

    public void SetImageColor(Colour colour) => _image.Alive()?.Colour = colour;

    protected override void OnStart() => (_initialOffset, _startTime) = (Object.LocalPosition.X, Time.Now);

    protected override void OnUpdate()
    {
        // The clock runs on while the light is off, so when switched on again it appears where it
        // would have been by then.
        if (!_isActive)
            return;
        // One lap is 200 units, about 6.7 seconds. From an offset of 10, 5 seconds give 180 and so
        // X = 160; 6 seconds give 210, which wraps to 10 and so X = -10.
        var way = (float)((Time.Now - _startTime) * MOVE_SPEED + _initialOffset - START_POINT) % TOTAL_DISTANCE;
        Object.LocalPosition = Object.LocalPosition with { X = way + START_POINT };
    }
}
