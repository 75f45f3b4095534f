/*
 * Draws the loading screen and moves its bar. Show resets the state and makes it visible;
 * SetFillAmount records a target, and OnUpdate glides the drawn fill towards it, fades the groups
 * and, once the bar has been full for a while, calls Hide. The object stays active for a moment
 * after that, because OnUpdate does the fading. OnUpdate also publishes through
 * Graphics.IsFieldCovered whether the picture is opaque, which the splash waits for.
 */
namespace Tallgrove.Boot;

/// <summary>The picture, the bar that never runs back, and a line to smile at.</summary>
public sealed partial class LoadingView : UIBase
{
    private const string SAILING = "Flow/Sailing";
    private const float AUTO_DEACTIVATE_WAIT_TIME = 1;
    private const float AUTO_HIDE_WAIT_TIME = 1;
    private const float LONGEST_FIELD_WAIT_TIME = 5;
    private const float CHANGE_FILL_TOLERANCE = 0.001f;
    private const float FULL = 0.999f;
    private const float FADE_SECONDS = 0.3f;
    private const float LOW_SPEC_FADE_DURATION = 0.75f;

    [Set]
    private float _changeFillTime = 0.25f;

    [Set]
    private float _fillFX_MinWidth = 8;

    [Set]
    private float _fillFX_MaxWidth = 500;

    private SceneObject? _sailing;
    private float _fill;
    private float _cachedFillAmount;
    private double _lastSettedTargetFillAt;
    private double _lastUpdatedFillAt;
    private double _hideAt;
    /// <summary>
    /// Starts outside 0 to 100 so that the first 0% is written too.
    /// </summary>
    private int _shownPercent = -1;
    private bool _showsLowSpec;

    public bool IsShowing { get; private set; }
    public float TargetFillAmount { get; private set; }
    public bool HasMessage => TMP_Encouragement.Text.Length > 0;

    /// <param name="isSailing">From one shore to the other: then it shows the ship.</param>
    public void Show(string message, bool isSailing)
    {
        GO_Title.SetActive(!isSailing);
        _sailing.Alive()?.Destroy();
        _sailing = isSailing ? Assets.Load<SceneObject>(SAILING)?.Copy(GO_Picture) : null;
        (_cachedFillAmount, TargetFillAmount, _lastSettedTargetFillAt) = (0, 0, Time.UnscaledNow);
        ApplyFill(0);
        IsShowing = true;
        Object.SetActive(true);
        (CVG_Main.BlocksInput, CVG_Main.Interactable) = (true, true);
        CVG_LowSpec.Alpha = 0;
        _showsLowSpec = false;
        SetMessage(message);
    }

    public void SetMessage(string message) => TMP_Encouragement.Text = message;

    /// <summary>
    /// The glide starts over from what is drawn. With a target of 0.7, a call with 0.4 leaves the
    /// target at 0.7.
    /// </summary>
    public void SetFillAmount(float fill) =>
        // a bar never goes back
        (_cachedFillAmount, TargetFillAmount, _lastSettedTargetFillAt) = (_fill, Math.Max(fill, TargetFillAmount), Time.UnscaledNow);

    /// <summary>
    /// Returns false while the screen is hidden, and the notice is then not shown.
    /// </summary>
    public bool ShowLowSpecPanel(string title, string text)
    {
        (TMP_LowSpecTitle.Text, TMP_LowSpec.Text) = (title, text);
        return _showsLowSpec = IsShowing;
    }

    protected override void OnUpdate()
    {
        Fade(CVG_Main, IsShowing, FADE_SECONDS);
        Graphics.IsFieldCovered = CVG_Main.Alpha >= 1;
        Fade(CVG_LowSpec, IsShowing && _showsLowSpec, LOW_SPEC_FADE_DURATION);
        if (!IsShowing)
        {
            if (Time.UnscaledNow >= _hideAt + AUTO_DEACTIVATE_WAIT_TIME)
                Object.SetActive(false);
        }
        else if (_fill >= FULL)
        {
            GO_FillFX.SetActive(false);
            var full = Time.UnscaledNow - _lastUpdatedFillAt;
            // Counted from the last growth of the bar: 1 second as a rule, up to 5 while the field
            // is still coming.
            if (full >= (Graphics.IsFieldComing ? LONGEST_FIELD_WAIT_TIME : AUTO_HIDE_WAIT_TIME))
                Hide();
        }
        else if (TargetFillAmount > _fill + CHANGE_FILL_TOLERANCE)
        {
            var share = (float)Math.Clamp((Time.UnscaledNow - _lastSettedTargetFillAt) / _changeFillTime, 0, 1);
            // Going from 0.4 to 0.7, the bar stands at 0.55 after half of _changeFillTime.
            ApplyFill(Math.Max(_fill, float.Lerp(_cachedFillAmount, TargetFillAmount, share)));
            _lastUpdatedFillAt = Time.UnscaledNow;
        }
    }

    /// <summary>
    /// OnUpdate no longer runs now, so a covered field would stay reported.
    /// </summary>
    protected override void OnDisable() => Graphics.IsFieldCovered = false;

    /// <summary>
    /// Input is let through at once, before the fade has ended.
    /// </summary>
    private void Hide()
    {
        IsShowing = false;
        _hideAt = Time.UnscaledNow;
        (CVG_Main.BlocksInput, CVG_Main.Interactable) = (false, false);
    }

    private void ApplyFill(float fill)
    {
        _fill = fill;
        IMG_Fill.FillAmount = fill;
        GO_FillFX.SetActive(fill < FULL);
        RTF_FillFX.Width = float.Lerp(_fillFX_MinWidth, _fillFX_MaxWidth, Math.Clamp(fill, 0, 1));
        var percent = (int)MathF.Round(fill * 100);
        if (percent == _shownPercent)
            return;
        _shownPercent = percent;
        TMP_FillRate.Text = $"{percent}%";
    }

    /// <summary>
    /// The seconds are those of a full fade: at 0.3, a frame of 0.03 seconds changes the alpha by
    /// 0.1.
    /// </summary>
    private static void Fade(CanvasGroup group, bool isIn, float seconds) =>
        group.Alpha = Math.Clamp(group.Alpha + (isIn ? 1 : -1) * Time.UnscaledDelta / seconds, 0, 1);
}
