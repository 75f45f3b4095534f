namespace Tallgrove.UI;

/// <summary>A bar with a text. Its picture keeps its ends, however full it is.</summary>
public sealed partial class ProgressView : UIBase
{
    [Set]
    private bool _isReverseProgress = false;
    private float? _progress;

    public RectTransform rectTransform => Object.Rect!;

    /// <summary>0 to 1.</summary>
    public float Progress
    {
        get => _progress ?? 0;
        set
        {
            var progress = Math.Clamp(value, 0, 1);
            if (_progress == progress)
                return;
            _progress = progress;
            IMG_Fill.FillAmount = _isReverseProgress ? 1 - progress : progress;
        }
    }

    /// <summary>None for a bar whose layout has none.</summary>
    public Label? Label => TMP_Bar;

    public string? Text
    {
        get => Label.Alive()?.Text;
        set => Label.Alive()?.Text = value ?? "";
    }

    public Sprite? Bar
    {
        get => IMG_Fill.Sprite;
        set => IMG_Fill.Sprite = value;
    }
    public Colour BarColor
    {
        get => IMG_Fill.Colour;
        set => IMG_Fill.Colour = value;
    }

    public void SetTextActive(bool isActive) => TMP_Bar.Alive()?.Object.SetActive(isActive);

    public void ShowNormalMode() => SetNormalMode(true);

    public void HideNormalMode() => SetNormalMode(false);

    /// <summary>Its text stays.</summary>
    private void SetNormalMode(bool isShown) => IMG_Bg.Enabled = IMG_Fill.Enabled = isShown;
}
