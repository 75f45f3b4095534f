/*
 * Shows a nest's remaining seconds in a label that is rewritten when the whole second changes;
 * Nest shows, feeds and hides it.
 */
namespace Tallgrove.Eggs;

/// <summary>Counts down over a place in the field.</summary>
public sealed partial class GroundTimer : UIBase
{
    [Set]
    private Label? _timerText = null;

    /// <summary>
    /// -1 is no possible count, so the first SetTime writes the label.
    /// </summary>
    private int _shownSecs = -1;

    public bool IsEnableTimer { get; private set; }

    public void Init() => Hide();

    public void Show(float secs)
    {
        SetTime(secs);
        IsEnableTimer = true;
        Object.SetActive(true);
    }

    public void Hide()
    {
        IsEnableTimer = false;
        Object.SetActive(false);
    }

    public void SetTime(float secs)
    {
        // Rounding up turns 0.2 into 1, so 0 appears when the time is up; negative values become 0
        // as well.
        var whole = (int)MathF.Ceiling(Math.Max(secs, 0));
        if (whole == _shownSecs)
            return;
        _shownSecs = whole;
        var text = whole.ToTimerString(
            isContainZeroTime: false,
            isContainDay: false,
            isContainHour: true,
            isContainMin: true,
            isContainSec: true
        );
        _timerText.Alive()?.Text = text;
    }
}
