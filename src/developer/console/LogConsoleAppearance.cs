/*
 * Ties a slider to the console's opacity and a toggle to whether its background catches touches.
 * Bind must hand over the controls before OnCreate runs, which subscribes to them and applies
 * their present values.
 */
using System.Globalization;

namespace Tallgrove.Developer;

/// <summary>How much of the game is seen through the console, and whether it can be played below it.</summary>
public sealed class LogConsoleAppearance : BehaviourBase
{
    private const float PercentToAlpha = 0.01f;

    private CanvasGroup _group = null!;
    private Image[] _backgroundImages = [];
    private Slider _opacitySlider = null!;
    private Label _opacityValueText = null!;
    private Toggle _passThroughToggle = null!;
    private Action<bool>? _listeners;

    public bool IsPassThrough { get; private set; }

    public void Bind(CanvasGroup group, Image[] backgroundImages, Slider opacitySlider, Label opacityValueText, Toggle passThroughToggle)
    {
        _group = group;
        _backgroundImages = backgroundImages;
        _opacitySlider = opacitySlider;
        _opacityValueText = opacityValueText;
        _passThroughToggle = passThroughToggle;
    }

    /// <summary>
    /// A new listener is not told the present state and has to read IsPassThrough for it.
    /// </summary>
    public void AddBackgroundRaycastListener(Action<bool> listener) => _listeners += listener;

    public void RemoveBackgroundRaycastListener(Action<bool> listener) => _listeners -= listener;

    protected override void OnCreate()
    {
        _opacitySlider.Changed.Add(SetOpacity);
        // Changed reports later changes only, so the starting value is applied by hand.
        SetOpacity(_opacitySlider.Value);
        _passThroughToggle.Changed.Add(SetPassThrough);
        SetPassThrough(_passThroughToggle.IsOn);
    }

    private void SetOpacity(float percent)
    {
        // The label is rounded but the alpha is not: 54.6 gives 0.546 and "55%".
        _group.Alpha = percent * PercentToAlpha;
        _opacityValueText.Text = MathF.Round(percent).ToString(CultureInfo.InvariantCulture) + "%";
    }

    private void SetPassThrough(bool isPassThrough)
    {
        IsPassThrough = isPassThrough;
        foreach (var image in _backgroundImages)
            image.IsHit = !isPassThrough;
        // Told last, when the property and the images already agree with the new state.
        Guard.TellAll(_listeners, isPassThrough);
    }
}
